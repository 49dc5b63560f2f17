#pragma once

#include "engine/net/http.h"
#include "home/top_players/weekly_details.h"

#include <array>
#include <functional>

// Three banners with the best players of the running week. A tap tells what their place will be paid.
class VRXWeeklyTop3RewardButtonsV1 final : public engine::Component {
public:
    VRXWeeklyTop3RewardButtonsV1(engine::Ref<engine::Object> window, std::function<void()> viewRanking,
                                 float apart = 120)
        : window(window), viewRanking(std::move(viewRanking)), apart(apart)
    {
    }
    void Awake() override;
    void Update() override;

private:
    struct Banner {
        engine::Ref<ui::Text> name, line, initial;
        engine::Ref<engine::Object> box, face;
        std::string shown; // whose avatar
    };
    void TakeAnswer();
    void RefreshLeaderNames();
    static void ShowFace(Banner& banner, const std::string& userId);
    void OpenDetails(int rank);
    void FollowDetails();

    engine::Ref<engine::Object> window;
    std::function<void()> viewRanking;
    float apart; // from one banner's middle to the next one's
    std::array<Banner, 3> banners;
    WeeklyState current;
    engine::Ref<WeeklyRewardDetails> details;
    int openRank = 0;
    engine::HttpTransfer transfer;
    bool asking = false;
    float nextPoll = 0, nextRefresh = 0;
};
