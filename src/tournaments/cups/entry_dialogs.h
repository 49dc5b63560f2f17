#pragma once

#include "tournaments/cups/overlay.h"
#include "wire/tournaments.h"

// Asks once more before the entry fee is paid. Terms that the server has changed meanwhile are shown again instead of
// being taken as agreed.
class CupEntryDialog final : public CupDialog {
public:
    explicit CupEntryDialog(std::string definition, bool hasChanged = false)
        : definition(std::move(definition)), hasChanged(hasChanged)
    {
    }

private:
    void Build() override;
    void Follow() override;
    void Confirm();

    std::string definition;
    bool hasChanged;
    LegendTournamentCup terms;
    engine::Ref<engine::Object> confirm;
};

// Before the first match leaving gives the fee back; later it is a defeat.
class CupLeaveDialog final : public CupDialog {
    void Build() override;
    void Follow() override;
    engine::Ref<engine::Object> leave;
};
