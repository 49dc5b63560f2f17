#pragma once

#include "device/transaction_ledger.h"
#include "engine/ui/build.h"

#include <array>

// The player's own page: what the game knows of the player, what has been won and spent, and the picture that others
// see. Whoever writes into the ledger may do so by this name.
class PoolMyProfileOverlay final : public engine::Component, public TransactionLedger {
public:
    static engine::Ref<engine::Object> OpenMyProfile(); // on a canvas of its own, which closing destroys
    void Awake() override;

private:
    enum class ProfileTab { Profile, Transactions, Avatar };
    void BuildTabs();
    void SetTab(ProfileTab tab);

    engine::Ref<engine::Object> root;
    std::array<engine::Ref<engine::Object>, 3> contents;
    std::array<engine::Ref<ui::Text>, 3> tabs;
};
