#pragma once

#include "server/matches/referee.h"
#include "wire/packet.h"

#include <optional>
#include <utility>

// A stroke as its phone tells it, and what it does.
struct ToldStroke {
    PoolOnlinePacket shot;
    server::TurnEnd end;
};

// How the table lies for whoever is to play, as his phone tells it when he strikes.
inline PoolOnlineTableState TableForStroke(const server::Referee& referee, const server::Match& match)
{
    PoolOnlineTableState table = referee.TableOf(match);
    table.cueBallInHandV1165 = false;
    table.cueBallInHandOwnerSeatV1165 = -1;
    return table;
}

// None: nobody may strike so there.
inline std::optional<ToldStroke> PlayStroke(const server::Referee& referee, const server::Match& match,
                                            PoolOnlinePacket shot)
{
    auto end = referee.Play(match, shot);
    if (!end) return std::nullopt;
    return ToldStroke{std::move(shot), std::move(*end)};
}
