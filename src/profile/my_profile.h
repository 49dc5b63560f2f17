#pragma once

#include "engine/ui/build.h"
#include "profile/transaction_ledger.h"

#include <array>
#include <string>
#include <vector>

// The player's own page: what the game knows of the player, what has been won and spent, and the picture that others
// see. Whoever writes into the ledger may do so by this name.
class PoolMyProfileOverlay final : public engine::Component, public TransactionLedger {
public:
    static engine::Ref<engine::Object> OpenMyProfile(); // on a canvas of its own, which closing destroys
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    enum class ProfileTab { Profile, Transactions, Avatar };
    void BuildFrame();
    void BuildProfileTab();
    void SetTab(ProfileTab tab);
    void AddCountrySelector(float y);
    void AddMatchMoney(float y, bool won);
    void RefreshMatchMoney();
    void StepCountry(int by);
    void RefreshProfileData();

    engine::Ref<engine::Object> root, profileContent, transactionsContent, avatarContent;
    std::array<engine::Ref<ui::Text>, 3> tabs;
    std::vector<engine::Ref<ui::Text>> values; // row by row
    engine::Ref<ui::Image> countryFlag;
    engine::Ref<ui::Text> countryName;
    struct MatchMoney { // behind a number of matches, as near as its digits allow
        bool won;
        engine::Ref<ui::Text> count, amount;
        engine::Ref<engine::Object> coin;
    };
    std::vector<MatchMoney> matchMoney;
    float nextRefresh = 0;
};
