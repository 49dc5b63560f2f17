// The lists of the best, and what a week's first three are paid.
#include "engine/data/clock.h"
#include "server/two_at_table.h"

#include <gmock/gmock.h>

TEST_F(ServerRooms, TheBestOfTheDayTheWeekAndOfAllTime)
{
    using engine::DayMs;
    rooms.now = 21'000 / 7 * 7 * DayMs + 3 * 3'600'000; // three o'clock on a Thursday
    rooms.Restart();
    const auto list = [&](const std::string& period) {
        PoolOnlinePacket ask = Player::Packet("leaderboardRequest");
        ask.status = period;
        ann.Send(ask);
        const auto read = engine::FromJson<LeaderboardPayloadV86>(ann.Await("leaderboardData").stateJson);
        EXPECT_EQ(read->previous, period.ends_with(":previous"));
        EXPECT_TRUE(std::is_sorted(read->rows.begin(), read->rows.end(),
                                   [](auto& a, auto& b) { return a.winnerCount > b.winnerCount; }));
        return *read;
    };
    const auto own = [&](const std::string& period) {
        for (const auto& row : list(period).rows)
            if (row.userId == ann.account.userId) return row.winnerCount;
        return int64_t(-1);
    };
    Start(5);
    End(0);
    const int64_t gained = own("daily");
    EXPECT_GT(gained, 0);
    EXPECT_EQ(own("weekly"), gained);
    EXPECT_EQ(own("daily:previous"), 0);
    EXPECT_EQ(list("alltime").rows[0].displayName, "rich Ann");

    rooms.now += DayMs; // Friday
    EXPECT_EQ(own("daily"), 0);
    EXPECT_EQ(own("daily:previous"), gained);
    EXPECT_EQ(own("weekly"), gained);

    const auto week = engine::FromJson<WeeklyState>(ann.Ask({"GET", "/api/public/weekly-top3-rewards", "", ""}).body);
    EXPECT_EQ(week->leaders.size(), 3u);
    EXPECT_FALSE(week->frozen);
    EXPECT_THAT(week->period->weekKey, testing::StartsWith("2027-"));

    PoolOnlinePacket ask = Player::Packet("topAvatarRequest");
    const std::string bot = list("alltime").rows[2].userId;
    ask.stateJson = engine::ToJson(TopAvatarRequestV1225659{{bot, "nobody"}});
    ann.Send(ask);
    const auto avatars = engine::FromJson<TopAvatarResponseV1225659>(ann.Await("topAvatarData").stateJson);
    EXPECT_THAT(avatars->rows.at(0).avatarPayload, testing::HasSubstr("avatar_"));
    EXPECT_EQ(avatars->rows.at(1).avatarPayload, "");
}

TEST_F(ServerRooms, TheBestOfAWeekArePaidOnce)
{
    using engine::DayMs;
    rooms.now = 21'000 / 7 * 7 * DayMs + 60'000;
    rooms.Restart();
    Start(13);
    End(0);
    rooms.now += 7 * DayMs - 5 * 60'000; // the week is locked: what is won now counts for the next
    for (int match = 0; match < 2; ++match) {
        Start(13);
        End(1);
    }
    rooms.Pass(120);
    ann.Everything();
    const int64_t coins = ann.coins;
    const auto pay = [&] {
        rooms.Restart();
        ann.Hello();
        return ann.coins - coins;
    };
    EXPECT_EQ(pay(), 0);
    rooms.now += 3'600'000;
    EXPECT_EQ(pay(), 10'000);
    EXPECT_EQ(pay(), 10'000);
    const auto row = rooms.server->rankings.Best("weekly", false, ben.account.userId).rows[0];
    EXPECT_EQ(row.displayName, "rich Ben");
    ben.Hello();
    const int64_t before = ben.coins;
    rooms.now += 20 * DayMs; // the server is off when his week ends, and the next one, too
    rooms.Restart();
    EXPECT_EQ(ben.Hello().coins, before + 10'000);
    rooms.server->Do("ban rich Ben");
    rooms.Pass(6);
    EXPECT_NE(rooms.server->rankings.Best("weekly", false, ann.account.userId).rows[0].displayName, "rich Ben");
}
