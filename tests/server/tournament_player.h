#pragma once

#include "server/player.h"
#include "wire/tournaments.h"

#include <gtest/gtest.h>

// Two players who ask for cups, the league and the like, each question answered at once.
class TournamentTest : public testing::Test {
protected:
    template <class Data>
    struct Told {
        std::string event;
        Data data;
        RECORD(Told, event, data)
    };
    struct Failure {
        std::string error;
        RECORD(Failure, error)
    };

    template <class Data>
    Data Ask(Player& player, const std::string& event, const TournamentRequest& request = {})
    {
        const std::string id = std::to_string(++asked);
        player.Write("{\"id\":" + id + ",\"event\":\"" + event + "\",\"data\":" + engine::ToJson(request) + "}");
        while (const auto text = player.Read())
            if (text->find("\"id\":" + id + ",") != text->npos) return engine::FromJson<Told<Data>>(*text)->data;
        ADD_FAILURE() << "no answer to " << event;
        return {};
    }
    int64_t Coins(Player& player) { return player.Hello().coins; }

    Rooms rooms;
    DirectPlayer ann{rooms}, ben{rooms};
    int asked = 0;
};
