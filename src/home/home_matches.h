#pragma once

#include "engine/ui/widgets.h"

#include <functional>
#include <string>

class NormalMatchResultV181;
class ReferenceMatchWaitViewV178;

// How matches begin and end at a home, whatever its page looks like: the search for an opponent, what the server calls
// the player to, the result, and the new level that may follow it. All of it is shown in the home's picture.
class HomeMatches final : public engine::Component {
public:
    struct Doors {
        std::function<void(bool alone)> showRoomAlone; // players stand before it
        std::function<void(const std::string&)> showTrouble;
        std::function<void()> goToLeague;
    };
    explicit HomeMatches(Doors doors) : doors(std::move(doors)) {}
    void Update() override;

    static void RememberLevel(int level); // the home stands there again the next time
    static int FirstPosition();           // where a home opens: there, or at the league after a match of it
    void ShowResult();                    // of the match that the player comes from, if any
    void PlayWin(int level);
    bool IsSearching() const { return bool(search); }
    bool HasPlayers() const { return search || result; }

private:
    void AwaitMatchWithoutFee(bool isOfLeague);
    void EndSearch(const std::string& trouble);

    Doors doors;
    engine::Ref<ReferenceMatchWaitViewV178> search;
    bool isFree = false; // what the search leads to: it costs nothing
    engine::Ref<NormalMatchResultV181> result;
    float nextLevelLook = 0;
};
