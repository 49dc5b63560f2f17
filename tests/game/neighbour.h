#pragma once

#include "game/random_fingers.h"
#include "server/socket_player.h"

#include <string>

// Somebody else at the same server, without a plan either: he takes a seat opposite whoever looks for a player, chats,
// gives up, and wants to play once more.
class Neighbour {
public:
    Neighbour(const Program& server, RandomFingers& fingers) : phone(server), fingers(fingers) {}
    void Listen(int level); // he waits for somebody there
    void Act();

private:
    void Hear(const std::string& text);
    void Ask(const std::string& event, const TournamentRequest& request);
    void Chat();
    void GiveUp();

    SocketPlayer phone;
    RandomFingers& fingers;
    int searched = 0; // the level where he waits for somebody
    bool isPlaying = false;
    std::string played; // the last match
};
