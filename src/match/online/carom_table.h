#pragma once

#include "match/core/match_types.h"
#include "online/cups/carom_match.h"

class CaromSigns;

// A carom cup's match at this table. Nothing is simulated or judged here: the player aims as on any table, and what his
// stroke does comes back from the server as pictures of the balls.
class CaromTable final : public engine::Component {
public:
    explicit CaromTable(GameRebuildBootstrap& match) : match(match) {}
    static Ref<CaromTable> Open(); // none on all other tables
    static bool IsAnnounced();     // the next table shall be one

    void Awake() override;
    void Bind();        // when the table stands
    void Follow();      // each frame
    bool UpdateClock(); // whether the turn's player may act
    float TurnSeconds() const { return cup ? cup->ShotSeconds() : 30; }
    bool IsBusy() const { return shown.has_value() || (cup && cup->Busy()); }
    bool CanShoot() const { return cup && !shown && cup->CanShoot(); }
    void Strike(); // as aim, power and spin stand
    void GiveUp();
    int64_t Fee() const;
    RariviZavevivaraVtats StatsOf(MatchTurn side) const; // up to the last stroke that was seen

private:
    struct Playback {
        LegendTournamentCaromShot shot;
        double seconds = 0;
        size_t nextEvent = 0;
    };
    void SoundStrike(const LegendTournamentCaromShot& shot) const;
    void ShowShot();
    void ShowContact(const LegendTournamentCaromEvent& contact);
    void PlaceBalls(const std::vector<LegendTournamentVector>& from, const std::vector<LegendTournamentVector>& to,
                    float share);
    void Apply(); // whose turn it is, and how it stands
    void TakeOver(const RariviZavevivaraVtats& told, MatchTurn side);
    void Leave(LegendTournamentCarom::End end);

    GameRebuildBootstrap& match;
    Ref<LegendTournamentCarom> cup;
    Ref<CaromSigns> signs;
    std::optional<Playback> shown;
    PerSide<RariviZavevivaraVtats> counted;
    int64_t turnAt = -1;
    size_t take = 0; // of a contact's sound: never the same twice running
};
