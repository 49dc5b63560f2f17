// Whole sessions with the real program over real sockets.
#include "server/socket_player.h"

#include <gmock/gmock.h>

#include <chrono>
#include <csignal>
#include <sys/resource.h>
#include <thread>

namespace {

constexpr const char* Table = R"({"turnSeat":0,"balls":[{"number":1}]})";

double WorkOfEndedPrograms() // in seconds
{
    rusage used{};
    getrusage(RUSAGE_CHILDREN, &used);
    return double(used.ru_utime.tv_sec + used.ru_stime.tv_sec) +
           double(used.ru_utime.tv_usec + used.ru_stime.tv_usec) / 1e6;
}

} // namespace

TEST(ServerProgram, ABotMatchFromSignInToReceipt)
{
    Program program;
    SocketPlayer ann(program);
    EXPECT_THAT(ann.Ask({"GET", "/api/public/client-policy?v=1", "", ""}).body,
                testing::StartsWith(R"({"ok":true,"enabled":false)"));
    EXPECT_EQ(ann.Ask({"GET", "/api/game/gwstate", "", ""}).status, 404);
    ann.SignIn("Ann");
    const std::string here = "127.0.0.1:" + std::to_string(program.port);
    for (const auto& [origin, pictures] : {std::pair("https://" + here, "https://" + here), // behind a certificate
                                           {"https://elsewhere.example", "http://" + here},
                                           {"", "http://" + here}}) {
        ann.origin = origin;
        EXPECT_THAT(ann.Hello().catalogJson, testing::HasSubstr("\"" + pictures + "/art/")) << origin;
    }
    ann.Await("levelEconomy");
    ann.Write(std::string(HeartbeatText));
    EXPECT_THAT(ann.Read().value_or(""), testing::StartsWith(R"({"type":"pong","serverTime":)"));
    ann.Search(1);
    ann.Await("queueStatus", "waiting");
    ann.Send("playBot");
    ann.TakeSeat(ann.Await("statusMatch", "getInfo"));
    ann.Send("ready");
    ann.Await("startMatch");
    ann.Stroke(0, "s1", Table);
    ann.Win(0);
    EXPECT_EQ(ann.Await("walletSettled").coins, 1010);
    EXPECT_EQ(program.End(SIGTERM), 0);

    // Neither the disk nor the log tells a token.
    const std::string written = program.DiskAndLog();
    EXPECT_THAT(written, testing::HasSubstr(ann.account.userId));
    EXPECT_THAT(written, testing::Not(testing::HasSubstr(ann.account.refreshToken)));
    EXPECT_THAT(written, testing::Not(testing::HasSubstr(ann.account.idToken)));
}

TEST(ServerProgram, TwoPeoplePlayOnThroughALostLinkAndAKilledServer)
{
    Program program;
    SocketPlayer ann(program), ben(program);
    ann.Enter("rich Ann");
    ben.Enter("rich Ben");
    ann.Search(5);
    ann.Await("queueStatus", "waiting");
    ben.Search(5);
    ann.TakeSeat(ann.Await("statusMatch", "getInfo"));
    ben.TakeSeat(ben.Await("statusMatch", "getInfo"));
    EXPECT_EQ(ann.match.opponentName, "rich Ben");
    ann.Send("ready");
    ben.Send("ready");
    const int first = ann.Await("startMatch").turnSeat;
    SocketPlayer &shooter = first == 0 ? ann : ben, &other = first == 0 ? ben : ann;
    ben.Await("startMatch");
    shooter.Stroke(1 - first, "s1", Table);
    EXPECT_EQ(other.Await("shot").power, 1.1f);
    EXPECT_EQ(other.Await("switchPlayer").stateJson, Table);

    const auto comeBack = [&](SocketPlayer& player) {
        player.Hello();
        EXPECT_EQ(player.coins, 4'999'750); // the fee, once
        player.Send("resumeMatch");
        const auto resumed = player.Await("statusMatch", "resumeMatch");
        EXPECT_EQ(resumed.turnSeat, 1 - first);
        EXPECT_EQ(resumed.stateJson, Table);
    };
    other.Cut(); // in the middle of his own turn
    comeBack(other);

    EXPECT_EQ(program.End(SIGKILL), -SIGKILL);
    program.Start();
    comeBack(shooter);
    comeBack(other);
    PoolOnlinePacket surrender = Player::Packet("gameWin");
    surrender.giveup = true;
    surrender.reason = "GIVE UP";
    shooter.Send(surrender);
    EXPECT_EQ(other.Await("statusMatch", "endMatch").winnerSeat, 1 - first);
    EXPECT_EQ(other.Await("walletSettled").coins, 5'000'250);
    EXPECT_EQ(shooter.Await("walletSettled").coins, 4'999'750);

    EXPECT_EQ(program.End(SIGKILL), -SIGKILL);
    program.Start();
    other.Hello();
    EXPECT_EQ(other.coins, 5'000'250);
    EXPECT_EQ(other.winnerPoints, 1'000'250);
}

TEST(ServerProgram, LongMessagesLeaveTheTimeToAllOthers)
{
    Program program;
    SocketPlayer ann(program);
    ann.Enter("Ann");
    const double before = WorkOfEndedPrograms();
    std::string things = R"({"type":"thing","things":[{})";
    while (things.size() < LongestMessage - 20) things += ",{}";
    const auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < 10; ++i) ann.Write(things + "]}");
    ann.Write(std::string(HeartbeatText));
    ann.Await("pong");
    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - begin;
    program.End(SIGTERM);
    EXPECT_LT(WorkOfEndedPrograms() - before, took.count() / 2);
}

// A thousand of them would take the memory from all others.
TEST(ServerProgram, APhoneThatDoesNotReadIsCutOff)
{
    Program program;
    SocketPlayer ann(program);
    ann.Enter("Ann");
    PoolOnlinePacket hello = Player::Packet("hello");
    hello.authToken = ann.account.idToken;
    constexpr int Hellos = 450; // each is answered with the shop's whole list
    for (int i = 0; i < Hellos; ++i) {
        if (i % 150 == 149) std::this_thread::sleep_for(std::chrono::seconds(1));
        ann.Send(hello);
    }
    ann.patience = std::chrono::seconds(2);
    int answers = 0;
    while (ann.Read()) ++answers;
    EXPECT_LT(answers, Hellos);
}

TEST(ServerProgram, ASecondOneInTheSameFolderLeavesAllAsItIs)
{
    Program program;
    SocketPlayer ann(program);
    ann.Enter("Ann");
    ann.Search(1);
    ann.Await("queueStatus", "waiting");
    ann.Send("playBot");
    ann.TakeSeat(ann.Await("statusMatch", "getInfo"));
    const std::string said = program.StartAnother();
    EXPECT_THAT(said, testing::HasSubstr("another server works in this folder"));
    EXPECT_THAT(said, testing::Not(testing::HasSubstr("listening")));
    ann.Send("ready");
    ann.Await("startMatch");
}
