#pragma once

#include "engine/ui/build.h"

#include <array>
#include <string>
#include <vector>

// The player's own page: what the game knows of the player, and the picture that others see.
class PoolMyProfileOverlay final : public engine::Component {
public:
    static engine::Ref<engine::Object> OpenMyProfile(); // on a canvas of its own, which closing destroys
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    enum class ProfileTab { Profile, Avatar };
    void BuildFrame();
    void BuildProfileTab();
    void SetTab(ProfileTab tab);
    void AddCountrySelector(float y);
    void StepCountry(int by);
    void RefreshProfileData();

    engine::Ref<engine::Object> root, profileContent, avatarContent;
    std::array<engine::Ref<ui::Text>, 2> tabs;
    std::vector<engine::Ref<ui::Text>> values; // row by row
    engine::Ref<ui::Image> countryFlag;
    float nextRefresh = 0;
};
