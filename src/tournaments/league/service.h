#pragma once

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "wire/league.h"

#include <string>

// What this device knows of the weekly league: its table, and whether the player waits for an opponent. It looks again
// every five seconds while somebody watches, and sees to the player's wishes one at a time. The server takes the fee,
// finds the opponent and counts the points.
class LegendWeeklyLeagueService final : public engine::Component {
public:
    static engine::Ref<LegendWeeklyLeagueService> Ensure();

    void SetRoomVisible(bool visible);
    void SetBoardVisible(bool visible);
    bool IsSeen() const { return roomVisible || boardVisible; }
    void Enter(); // when nothing speaks against it
    void CancelSearch();

    const WeeklyLeague* Data() const { return data ? &*data : nullptr; } // none before the first answer
    int64_t EntryFee() const { return data ? data->entryFee : WeeklyLeague{}.entryFee; }
    std::string LocalId() const;
    std::string TimeLeft() const; // "2d 05:07:09" to the week's end

    bool IsSearching() const { return searching; }
    bool IsEntering() const { return entering; } // the server hasn't answered yet
    bool IsBusy() const { return busy; }
    bool CanEnter() const;
    std::string EntryStatus() const;                     // why the player cannot enter now; empty when he can
    const std::string& Status() const { return status; } // what went wrong, in words for him
    engine::Event<> Changed;

    void Awake() override;
    void Update() override;

private:
    using Done = std::function<void(const std::string& data)>;
    void Refresh();
    void Ask(const std::string& operation, const std::string& payload, Done done, Done failed, bool isWish = true);
    void Act(const std::string& operation, Done done);
    bool Take(const std::string& answer); // false: it is none
    void Report(const std::string& trouble);

    std::optional<WeeklyLeague> data;
    std::string status;
    bool roomVisible = false, boardVisible = false, asking = false, busy = false, searching = false, entering = false;
    double nextPoll = 0, wordsStayUntil = 0;
    engine::Subscription events;
};
