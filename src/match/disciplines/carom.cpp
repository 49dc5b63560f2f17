#include "match/core/game_rebuild_bootstrap.h"
#include "match/disciplines/discipline.h"
#include "match/online/carom_table.h"

namespace {

// The server rolls the balls, judges and keeps the time: this side only shows it.
class CaromDiscipline final : public Discipline {
public:
    using Discipline::Discipline;

    bool IsOn(const PrototypeBall&, MatchTurn) const override { return true; }
    bool IsBreak() const override { return false; }
    void BeginStroke(rules::TableView&) override {}
    void CarryOut(const rules::Ruling&) override {}

    float TurnSeconds() const override { return CaromTable::Open()->TurnSeconds(); }
};

} // namespace

std::unique_ptr<Discipline> PlayCarom(GameRebuildBootstrap& match) { return std::make_unique<CaromDiscipline>(match); }
