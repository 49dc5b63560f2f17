// The game server under load, on real sockets: script clients aim and play as phones do, twenty times a second each
// way.
#include "figures.h"

#include "engine/data/clock.h"
#include "server/game_server.h"
#include "server/net/network.h"
#include "server/store/schema.h"
#include "wire/packet.h"
#include "wire/rules_number.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/websocket.hpp>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace asio = boost::asio;
namespace beast = boost::beast;
using Time = std::chrono::steady_clock;

namespace {

double Milliseconds(Time::duration span) { return std::chrono::duration<double, std::milli>(span).count(); }

double ResidentMegabytes(const std::string& process = "self")
{
    std::ifstream file("/proc/" + process + "/statm");
    long pages = 0;
    file >> pages >> pages;
    return double(pages) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

// A table of sixteen balls, about as long as the game writes it.
const std::string& Table()
{
    static const std::string table = [] {
        std::string text = R"({"turnSeat":0,"playerScore":0,"opponentScore":0,"balls":[)";
        for (int ball = 0; ball < 16; ++ball)
            text += (ball ? "," : "") + std::string(R"({"number":)") + std::to_string(ball) +
                    R"(,"x":-1.2345678,"y":0.7654321,"vx":3.1415927,"vy":-2.7182818,"spin":0.5,"potted":false})";
        return text + "]}";
    }();
    return table;
}

struct Load {
    double pace = 1; // how much faster than people
    bool takeDelays = true;
    Time::time_point measureFrom, stop;
    std::vector<double> delays;
    long came = 0, missing = 0, matches = 0;
    std::vector<std::unique_ptr<class Phone>> phones;
};

// One of two phones that play each other, match after match. Delays are taken within this process, by the number that
// each message carries.
class Phone {
public:
    Phone(asio::io_context& io, Load& load, int level) : io(io), load(load), level(level), socket(io) {}

    asio::awaitable<void> Play(int port, std::string ticket, std::string idToken, double startAfter)
    {
        co_await Pause(startAfter);
        auto& stream = beast::get_lowest_layer(socket);
        co_await stream.async_connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)},
                                      asio::use_awaitable);
        stream.socket().set_option(asio::ip::tcp::no_delay(true));
        co_await socket.async_handshake("127.0.0.1", "/ws", asio::use_awaitable);
        PoolOnlinePacket auth;
        auth.type = "auth";
        auth.ticket = std::move(ticket);
        co_await Send(auth);
        PoolOnlinePacket hello;
        hello.type = "hello";
        hello.rulesNumber = RulesNumber;
        hello.authToken = std::move(idToken);
        co_await Send(hello);
        beast::flat_buffer buffer;
        while (Time::now() < load.stop) {
            co_await socket.async_read(buffer, asio::use_awaitable);
            const std::string_view text(static_cast<const char*>(buffer.data().data()), buffer.size());
            const auto packet = engine::FromJson<PoolOnlinePacket>(text);
            buffer.consume(buffer.size());
            co_await Answer(*packet);
        }
    }

private:
    asio::awaitable<void> Pause(double seconds)
    {
        asio::steady_timer timer(io, std::chrono::microseconds(int64_t(seconds * 1e6)));
        co_await timer.async_wait(asio::use_awaitable);
    }

    asio::awaitable<void> Send(const PoolOnlinePacket& packet)
    {
        const std::string text = engine::ToJson(packet);
        co_await socket.async_write(asio::buffer(text), asio::use_awaitable);
    }

    PoolOnlinePacket InMatch(const char* type)
    {
        PoolOnlinePacket packet;
        packet.type = type;
        packet.matchId = packet.match_id = matchId;
        packet.fromSeat = seat;
        return packet;
    }

    asio::awaitable<void> Answer(const PoolOnlinePacket& packet)
    {
        if (packet.type == "helloAck" || packet.status == "endMatch") {
            PoolOnlinePacket join;
            join.type = "joinMatch";
            join.level = level;
            co_await Send(join);
        } else if (packet.status == "getInfo") {
            matchId = packet.matchId;
            seat = packet.seat;
            turns = 0;
            expected = -1;
            other = load.phones[size_t(std::stoi(packet.opponentName.substr(5)))].get(); // "rich 12"
            co_await Send(InMatch("ready"));
        } else if ((packet.type == "startMatch" || packet.type == "switchPlayer") && packet.turnSeat == seat) {
            co_await TakeTurn();
        } else if (packet.type == "movestick" || packet.type == "shotState") {
            ++load.came;
            const int number = packet.type == "shotState" ? packet.seq : int(packet.cueX);
            if (expected >= 0 && number != expected) ++load.missing;
            expected = number + 1;
            const auto now = Time::now();
            if (load.takeDelays && now > load.measureFrom)
                load.delays.push_back(Milliseconds(now - other->sentAt[size_t(number) % 64]));
        }
    }

    // One second of play, at twice the rate of a phone, since the waiting player may not speak; then the other's turn.
    asio::awaitable<void> TakeTurn()
    {
        const std::string stroke = std::to_string(seat) + "_" + std::to_string(number);
        for (int i = 0; i < 40; ++i) {
            const bool isRolling = i >= 20;
            if (i == 20) {
                PoolOnlinePacket shot = InMatch("shot");
                shot.idshoot = stroke;
                co_await Send(shot);
            }
            PoolOnlinePacket packet = InMatch(isRolling ? "shotState" : "movestick");
            packet.cueX = float(number);
            packet.seq = number;
            if (isRolling) packet.idshoot = stroke, packet.stateJson = Table();
            sentAt[size_t(number++) % 64] = Time::now();
            co_await Send(packet);
            co_await Pause(0.027 / load.pace); // what is more than 40 a second, the server drops
        }
        if (++turns == 20) {
            ++load.matches;
            PoolOnlinePacket win = InMatch("gameWin");
            win.winnerSeat = int(load.matches % 2);
            co_await Send(win);
            co_return;
        }
        PoolOnlinePacket handOff = InMatch("switchPlayer");
        handOff.turnSeat = 1 - seat;
        handOff.idshoot = stroke;
        handOff.stateJson = Table();
        co_await Send(handOff);
    }

    asio::io_context& io;
    Load& load;
    int level;
    const Phone* other = nullptr;
    beast::websocket::stream<beast::tcp_stream> socket;
    std::string matchId;
    int seat = 0, turns = 0, number = 0, expected = 0;
    std::array<Time::time_point, 64> sentAt;
};

// Runs so many pairs for so long against a fresh server, whose clock keeps the clients' pace.
void Run(Load& load, int pairs, double warmUp, double seconds, const std::function<void()>& atMeasuring = {})
{
    const std::string folder = std::filesystem::temp_directory_path() / ("vantrel-bench-" + std::to_string(getpid()));
    std::filesystem::remove_all(folder);
    {
        const int64_t begin = engine::UnixMilliseconds();
        const auto begun = Time::now();
        server::GameServer game({folder, "assets", true, true}, [=, pace = load.pace] {
            return begin + int64_t(Milliseconds(Time::now() - begun) * pace);
        });
        server::Network network(game, "127.0.0.1", 0);
        const int port = network.Port();

        asio::io_context io(1);
        load.measureFrom = Time::now() + std::chrono::milliseconds(int(warmUp * 1000));
        load.stop = load.measureFrom + std::chrono::milliseconds(int(seconds * 1000));
        for (int i = 0; i < pairs * 2; ++i) {
            const auto account = game.signIns.Exchange({"test:rich " + std::to_string(i), ""});
            const std::string ticket = game.signIns.NewTicket(*game.signIns.Check(account->idToken));
            load.phones.push_back(std::make_unique<Phone>(io, load, 1 + i / 2 % 16));
            asio::co_spawn(io, load.phones.back()->Play(port, ticket, account->idToken, 0.002 * i),
                           [](std::exception_ptr) {});
        }
        asio::steady_timer measuring(io, load.measureFrom);
        measuring.async_wait([&](boost::system::error_code) {
            if (atMeasuring) atMeasuring();
        });
        std::thread serving([&] { network.Run(); });
        io.run_until(load.stop);
        network.Stop();
        serving.join();
        load.phones.clear(); // before the context that their sockets belong to
    }
    std::filesystem::remove_all(folder);
}

double Percentile(std::vector<double>& values, double part)
{
    if (values.empty()) return -1;
    const auto at = values.begin() + long(double(values.size() - 1) * part);
    std::nth_element(values.begin(), at, values.end());
    return *at;
}

} // namespace

// Two hundred matches at once: the median time from one phone to the other.
void Relay(benchmark::State& state)
{
    for (auto _ : state) {
        Load load;
        Run(load, 200, 3, 10);
        state.SetIterationTime(Percentile(load.delays, 0.5) / 1000);
        state.counters["p99_ms"] = Percentile(load.delays, 0.99);
        state.counters["messages"] = double(load.came);
        state.counters["missing"] = double(load.missing);
    }
}
BENCHMARK(Relay)->Name("server.relay")->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// Ten minutes of play, packed into twenty seconds: how much memory it leaves behind after its first fifth.
void Memory(benchmark::State& state)
{
    for (auto _ : state) {
        Load load{.pace = 30, .takeDelays = false};
        double settled = 0;
        const auto begin = Time::now();
        Run(load, 10, 4, 16, [&] { settled = ResidentMegabytes(); });
        state.SetIterationTime(std::chrono::duration<double>(Time::now() - begin).count());
        state.counters["growth_MB"] = ResidentMegabytes() - settled;
        state.counters["matches"] = double(load.matches);
        state.counters["missing"] = double(load.missing);
    }
}
BENCHMARK(Memory)->Name("server.memory")->UseManualTime()->Iterations(1)->Unit(benchmark::kSecond);

// The weekly list, asked for when the kept one is too old, with two thousand players who have all played this week and
// the last.
void TopThree(benchmark::State& state)
{
    using engine::DayMs;
    const std::string folder = std::filesystem::temp_directory_path() / ("vantrel-list-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    int64_t now = engine::UnixMilliseconds() / (7 * DayMs) * 7 * DayMs + 6 * DayMs;
    const auto time = [&] { return now; };
    {
        server::Database database(folder + "/server.db");
        server::PrepareTables(database);
        server::Clock clock(time);
        server::Accounts accounts(database, clock);
        server::Transaction transaction(database);
        for (int i = 0; i < 2000; ++i) {
            const std::string userId = accounts.Enter("player " + std::to_string(i)).userId;
            for (int day = 0; day < 14; ++day)
                server::Rankings::NoteGain(database, userId, now - day * DayMs, 25 + i % 97);
        }
        transaction.Commit();
    }
    {
        server::GameServer game({folder, "assets", true}, time);
        for (auto _ : state) {
            now += 10'000;
            const auto begin = Time::now();
            const auto reply = game.Answer({"GET", "/api/public/weekly-top3-rewards", "", ""});
            state.SetIterationTime(Milliseconds(Time::now() - begin) / 1000);
            if (reply.status != 200) state.SkipWithError("no list");
        }
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(TopThree)->Name("server.top3")->UseManualTime()->Iterations(200)->Unit(benchmark::kMillisecond);

// What the server, in a process of its own, needs for each player who has said hello and then does nothing.
void IdleLink(benchmark::State& state)
{
    constexpr int Links = 400;
    const std::string folder = std::filesystem::temp_directory_path() / ("vantrel-idle-" + std::to_string(getpid()));
    int out[2];
    if (pipe(out) != 0) return state.SkipWithError("no pipe");
    const pid_t process = fork();
    if (process == 0) {
        server::GameServer game({folder, "assets", true});
        server::Network network(game, "127.0.0.1", 0);
        std::string tokens = std::to_string(network.Port());
        for (int i = 0; i < Links; ++i) {
            const std::string idToken = game.signIns.Exchange({"test:player " + std::to_string(i), ""})->idToken;
            tokens += " " + game.signIns.NewTicket(*game.signIns.Check(idToken)) + " " + idToken;
        }
        std::ofstream("/proc/self/fd/" + std::to_string(out[1])) << tokens;
        close(out[1]);
        network.Run();
        _exit(0);
    }
    close(out[1]);
    std::string told;
    for (char part[4096]; const ssize_t size = read(out[0], part, sizeof part);) told.append(part, size_t(size));
    close(out[0]);
    std::istringstream tokens(told);
    int port = 0;
    tokens >> port;

    for (auto _ : state) {
        asio::io_context io;
        std::vector<std::unique_ptr<beast::websocket::stream<beast::tcp_stream>>> links;
        double before = 0;
        for (int i = 0; i < Links; ++i) {
            if (i == Links / 4) before = ResidentMegabytes(std::to_string(process)); // what all share is there
            auto& link = *links.emplace_back(std::make_unique<beast::websocket::stream<beast::tcp_stream>>(io));
            beast::get_lowest_layer(link).connect(
                {asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)});
            link.handshake("127.0.0.1", "/ws");
            PoolOnlinePacket auth, hello;
            auth.type = "auth";
            hello.type = "hello";
            hello.rulesNumber = RulesNumber;
            tokens >> auth.ticket >> hello.authToken;
            hello.avatarPayload = "{\"photoImageBase64\":\"" + std::string(50'000, 'x') + "\"}";
            beast::flat_buffer buffer;
            for (const PoolOnlinePacket& packet : {auth, hello}) {
                link.write(asio::buffer(engine::ToJson(packet)));
                link.read(buffer);
            }
        }
        const double megabytes = ResidentMegabytes(std::to_string(process)) - before;
        state.SetIterationTime(megabytes / (Links - Links / 4)); // kilobytes, as milliseconds
        state.SetLabel("KB");
    }
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
    std::filesystem::remove_all(folder);
}
BENCHMARK(IdleLink)->Name("server.idle_link")->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

int main(int argc, char** argv) { return PrintFigures(argc, argv); }
