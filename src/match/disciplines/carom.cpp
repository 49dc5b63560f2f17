#include "match/core/game_rebuild_bootstrap.h"
#include "match/disciplines/discipline.h"
#include "match/online/carom_table.h"
#include "match/results/match_result.h"

namespace {

// The server rolls the balls, judges and keeps the time: this side only shows it.
class CaromDiscipline final : public Discipline {
public:
    using Discipline::Discipline;

    bool IsOn(const PrototypeBall&, MatchTurn) const override { return true; }
    bool IsBreak() const override { return false; }
    void BeginStroke(rules::TableView&) override {}
    void CarryOut(const rules::Ruling&) override {}

    float TurnSeconds() const override { return Table().TurnSeconds(); }

    bool IsPlayedByServer() const override { return true; }
    void SitDown() override { Table().Bind(); }
    void Follow() override { Table().Follow(); }
    bool UpdateClock() override { return Table().UpdateClock(); }
    bool MayStrike() const override { return Table().CanShoot(); }
    bool ShowsAim() const override { return MayStrike(); } // nobody sees the other side's
    void Strike() override { Table().Strike(); }
    bool IsBusy() const override { return Table().IsBusy(); }
    bool GiveUp() override
    {
        if (match.result.IsMatchFinished()) return false;
        Table().GiveUp();
        return true;
    }

private:
    static CaromTable& Table() { return *CaromTable::Open(); }
};

} // namespace

std::unique_ptr<Discipline> PlayCarom(GameRebuildBootstrap& match) { return std::make_unique<CaromDiscipline>(match); }
