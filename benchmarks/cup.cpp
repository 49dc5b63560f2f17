// What a cup costs the phones in it.
#include "engine/data/digest.h"
#include "figures.h"
#include "server/game_server.h"
#include "wire/avatar.h"
#include "wire/packet.h"
#include "wire/rules_number.h"

#include <filesystem>
#include <memory>
#include <set>
#include <unistd.h>

namespace {

constexpr int Players = 8;

struct Phone : server::Link {
    Phone() : Link("bench") {}
    void Send(std::string text) override
    {
        bytes += text.size();
        heard += text;
    }
    void Close() override {}
    size_t bytes = 0;
    std::string heard;
};

// Half of them show a photo, as large as phones send them, the others a portrait of the game's own.
std::string AvatarOf(int player)
{
    AvatarSyncPacket avatar;
    avatar.plusLayers = {{"avatar_pic", {200, 218}, 2, 2, 2, 0, false}, {"avatar_royalHat"}, {"avatar_starEyes"}};
    avatar.baseAvatarId = "Select/Male/Tom";
    if (player % 2) avatar.photoImageBase64 = engine::Base64("\x89PNG\r\n" + std::string(6'000, char('a' + player)));
    return engine::ToJson(avatar);
}

// The photos that it has read of and doesn't know yet.
size_t FetchPhotos(server::GameServer& game, Phone& phone, std::set<std::string>& known)
{
    constexpr size_t Digest = 64;
    size_t bytes = 0;
    for (size_t at = 0; (at = phone.heard.find(PhotoAddress, at)) != phone.heard.npos; ++at)
        if (const std::string address = phone.heard.substr(at, PhotoAddress.size() + Digest);
            known.insert(address).second)
            bytes += game.Answer({"GET", address, "", ""}).body.size();
    phone.heard.clear();
    return bytes;
}

} // namespace

// One who waits gets every change of the cup, asks for it every five seconds, and sees the others' faces for the first
// time.
void CupData(benchmark::State& state)
{
    const std::string folder = std::filesystem::temp_directory_path() / ("vantrel-cup-" + std::to_string(getpid()));
    std::filesystem::remove_all(folder);
    {
        int64_t now = 1'800'000'000'000;
        server::GameServer game({folder, "assets", true}, [&] { return now; });
        std::vector<std::unique_ptr<Phone>> phones;
        const auto say = [&](Phone& phone, const std::string& text) { game.sessions.Received(phone, text); };
        for (auto _ : state) {
            for (int i = 0; i < Players; ++i) {
                Phone& phone = *phones.emplace_back(std::make_unique<Phone>());
                const auto account = game.signIns.Exchange({"test:player " + std::to_string(i), ""});
                PoolOnlinePacket auth, hello;
                auth.type = "auth";
                auth.ticket = game.signIns.NewTicket(*game.signIns.Check(account->idToken));
                hello.type = "hello";
                hello.rulesNumber = RulesNumber;
                hello.authToken = account->idToken;
                hello.avatarPayload = AvatarOf(i);
                game.sessions.Opened(phone);
                say(phone, engine::ToJson(auth));
                say(phone, engine::ToJson(hello));
            }
            Phone& waiting = *phones.front();
            waiting.bytes = 0;
            waiting.heard.clear();
            std::set<std::string> known;
            size_t photos = 0;
            for (int half = 0; half < 120; ++half, now += 500) {
                if (half < Players)
                    say(*phones[size_t(half)], R"({"id":1,"event":"joinTournament","data":{"cup":"super8"}})");
                if (half % 10 == 0) say(waiting, R"({"id":2,"event":"getTournaments","data":{}})");
                if (half % 20 == 0)
                    for (const auto& phone : phones) say(*phone, std::string(HeartbeatText));
                game.clock.RunDueTasks();
                photos += FetchPhotos(game, waiting, known);
            }
            if (known.size() != Players / 2) state.SkipWithError("faces are missing");
            state.SetIterationTime(double(waiting.bytes + photos) / 1e6); // kilobytes, as milliseconds
            state.counters["faces_KB"] = double(photos) / 1000;
            state.SetLabel("KB");
        }
        for (const auto& phone : phones) game.sessions.Closed(*phone);
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(CupData)->Name("cup.data")->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

int main(int argc, char** argv) { return PrintFigures(argc, argv); }
