#pragma once

#include "engine/ui/build.h"
#include "home/top_players/ranking.h"

#include <array>
#include <string>
#include <vector>

// The best players of a day, a week or of all time, five or six cards a page, in the order in which one reads. It asks
// for fresh lists by itself while it is seen, and fills the width of its object.
class VantrelGlobalTopPlayersDonorV114 final : public engine::Component {
public:
    void Awake() override;
    void Update() override;

    void ShowCardsAPage(int count); // 5 or 6
    void Select(ranking::Tab tab, const std::string& period, bool previous);

private:
    struct Card {
        engine::Ref<engine::Object> object, face;
        std::string userId, payload; // whose avatar is shown
    };
    void Build();
    ui::Centre At(float x, float y, float w, float h) const; // of the sheet on which the page is drawn
    void BuildChoices();
    void BuildPeriods();
    void BuildPages();
    void RefreshChoices();
    std::vector<LeaderboardRowV86> Rows() const;
    void ShowPage();
    void RefreshCards();
    void MakeNextCard();
    void TurnPage(int by);
    Card MakeCard(const LeaderboardRowV86& row, int rank, int place);
    void RefreshFaces();
    void FollowCountry();

    ranking::Tab tab = ranking::Tab::World;
    std::string period = period::Ever, country;
    bool showsPrevious = false, fromRight = false;
    int page = 0, cardsAPage = 5;

    engine::Ref<engine::Object> root, cardsRoot, previousArrow, nextArrow;
    std::array<engine::Ref<ui::Image>, 3> tabs;
    std::array<engine::Ref<ui::Image>, 2> results;
    std::array<engine::Ref<ui::Text>, 3> periods;
    engine::Ref<ui::Image> flag;
    std::array<engine::Ref<engine::Object>, 3> lines; // below the chosen period
    engine::Ref<ui::Text> timer, nobody;
    std::vector<Card> cards;
    size_t cardsMade = 0;                 // of this page, as the list is now
    std::vector<LeaderboardRowV86> shown; // of all pages
    std::vector<std::string> nearby;      // players on this page and the next, for their avatars
    engine::Subscription changed, newFriends;
    float nextPoll = 0, slideFrom = 0, slideSince = -10, chosenAt = 0;
};
