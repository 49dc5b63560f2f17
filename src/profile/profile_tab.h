#pragma once

#include "engine/ui/build.h"

#include <functional>
#include <vector>

class CountryList;

// What the game knows of the player, row by row, and the picture that others see. Its object is as large as the
// profile's window.
class ProfileTab final : public engine::Component {
public:
    // What asks for something covers the whole window.
    ProfileTab(engine::Ref<engine::Object> window, std::function<void()> openAvatar)
        : window(window), openAvatar(std::move(openAvatar))
    {
    }
    void Awake() override;
    void OnEnable() override { nextRefresh = 0; }
    void OnDisable() override;
    void Update() override;

private:
    void AddRows();
    engine::Ref<ui::Text> AddLevelStar(engine::Ref<engine::Object> cell);
    void AddPicture();
    void AddCountrySelector(engine::Ref<engine::Object> cell);
    void ToggleCountryDropdown();
    void AddMatchMoney(engine::Ref<engine::Object> cell, bool won);
    void RefreshMatchMoney();
    void StepCountry(int by);
    void RefreshProfileData();

    engine::Ref<engine::Object> window;
    std::function<void()> openAvatar;
    std::vector<engine::Ref<ui::Text>> values; // row by row
    engine::Ref<ui::Image> countryFlag;
    engine::Ref<CountryList> countries;
    struct MatchMoney { // behind a number of matches, as near as its digits allow
        bool won;
        engine::Ref<ui::Text> count, amount;
        engine::Ref<engine::Object> coin;
    };
    std::vector<MatchMoney> matchMoney;
    float nextRefresh = 0;
};
