#pragma once

#include "match/core/match_types.h"

// Where every ball stands before the first shot. An online match racks by its id, so that both devices agree.
class Rack {
public:
    explicit Rack(GameRebuildBootstrap& match) : match(match) {}

    struct Place {
        int number;
        Vec2 position;
    };
    void InitializeOpeningRack(std::string matchId = {});              // empty: a random one
    const std::vector<Place>& OpeningPlaces() const { return places; } // in the order in which balls are made
    uint32_t Luck() const;                                             // of this match, alike for all who play it
    Vec2 CueBallStart() const { return places.front().position; }
    Vec2 OpeningPlaceOf(int number) const;
    void RepositionBallsAtConfiguredStartPoints();
    void ApplyManualBallStartPositions(); // the same rack where the table's marks now are; the balls go along

    // The file that gives 9-ball's rack its place for all players, with this level's where its mark now is or, without
    // a place of its own, where the cloth has it printed. False when balls would stand in the rails.
    static constexpr const char* NineBallFile = "NineBallRackLayoutV1169.json";
    bool WriteNineBallFile(bool hasPlace) const;

private:
    void PlaceBalls();

    GameRebuildBootstrap& match;
    std::string shuffle; // decides which ball lies where
    bool isShared = false;
    std::vector<Place> places;
};
