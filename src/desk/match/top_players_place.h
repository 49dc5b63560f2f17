#pragma once

// Where the best players stand below the table: away from their usual place, in units of the match's page, and how
// large. Authors set it.
struct TopPlayersPlace {
    static constexpr float Farthest = 2000, Smallest = 0.25f, Largest = 3;
    float x = 0, y = 0, size = 1;
    bool operator==(const TopPlayersPlace&) const = default;

    static TopPlayersPlace Saved();
    void Save() const;
};
