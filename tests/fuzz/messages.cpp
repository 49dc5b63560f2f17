// Whatever a phone sends, the server neither falls nor moves money that isn't its sender's. Each line of the input is
// one message of a player in the middle of a match; "@" in it stands for the match's id. ./tests/fuzz/run starts it.
#include "engine/data/digest.h"
#include "server/game_server.h"
#include "wire/packet.h"
#include "wire/rules_number.h"

#include <cstdlib>
#include <filesystem>
#include <unistd.h>

namespace {

struct Cable : server::Link {
    Cable() : Link("fuzz") {}
    void Send(std::string text) override
    {
        const auto packet = engine::FromJson<PoolOnlinePacket>(text);
        if (!packet && !text.starts_with("{\"event\"")) std::abort();
        if (packet && packet->status == "getInfo") matchId = packet->matchId;
    }
    void Close() override { closed = true; }
    std::string matchId;
    bool closed = false;
};

class Duel {
public:
    Duel()
    {
        std::filesystem::remove_all(folder);
        server = std::make_unique<server::GameServer>(server::GameServer::Place{folder, "assets", true, true},
                                                      [this] { return now += 20; });
        for (int i = 0; i < 2; ++i) accounts[i] = *server->signIns.Exchange({i ? "test:rich b" : "test:rich a", ""});
    }

    void Play(std::string_view input)
    {
        for (int i = 0; i < 2; ++i)
            if (!cables[i] || cables[i]->closed) Connect(i);
        for (auto& cable : cables) server->sessions.Received(*cable, R"({"type":"joinMatch","level":5})");
        for (auto& cable : cables) Speak(*cable, R"({"type":"ready","matchId":"@"})");

        const int64_t before = server->accounts.Find(accounts[1].userId)->coins;
        while (!input.empty()) {
            const size_t end = std::min(input.find('\n'), input.size());
            Speak(*cables[0], input.substr(0, end));
            input.remove_prefix(std::min(end + 1, input.size()));
        }
        // The other one has neither paid nor won more than one match.
        const int64_t change = server->accounts.Find(accounts[1].userId)->coins - before;
        if (change != 0 && change != 500 && change != -250) std::abort();
        // End it, whoever's turn it is.
        Speak(*cables[0], R"({"type":"gameWin","matchId":"@","giveup":true})");
        server->clock.RunDueTasks();
    }

private:
    void Connect(int i)
    {
        if (cables[i]) server->sessions.Closed(*cables[i]);
        cables[i] = std::make_unique<Cable>();
        server->sessions.Opened(*cables[i]);
        const auto renewed = server->signIns.Refresh({accounts[i].refreshToken});
        PoolOnlinePacket packet;
        packet.type = "auth";
        packet.ticket = server->signIns.NewTicket(*server->signIns.Check(renewed->idToken));
        server->sessions.Received(*cables[i], engine::ToJson(packet));
        packet.type = "hello";
        packet.rulesNumber = RulesNumber;
        packet.authToken = renewed->idToken;
        server->sessions.Received(*cables[i], engine::ToJson(packet));
    }
    void Speak(Cable& cable, std::string_view line)
    {
        std::string text(line);
        for (size_t at; (at = text.find('@')) != text.npos;) text.replace(at, 1, cable.matchId);
        if (!cable.closed) server->sessions.Received(cable, text);
    }

    std::string folder = "/dev/shm/vantrel-fuzz-" + std::to_string(getpid());
    int64_t now = 1'800'000'000'000;
    std::unique_ptr<server::GameServer> server;
    ResponseBody accounts[2];
    std::unique_ptr<Cable> cables[2];
};

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    static Duel duel;
    duel.Play({reinterpret_cast<const char*>(data), size});
    return 0;
}
