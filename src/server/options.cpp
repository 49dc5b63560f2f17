#include "server/options.h"

#include "server/game_server.h"

#include <charconv>
#include <cstdio>
#include <cstring>

namespace server {

namespace {

constexpr const char* Help = R"(vantrel-server: the local game server

  --port N          the port for HTTP and WebSocket (8787); 0 takes a free one
  --listen ADDRESS  127.0.0.1 unless told otherwise. Games on other computers want encryption:
                    a web server with a certificate must stand in front, and pass on their Host header
  --data DIR        where accounts and matches are kept (data/server)
  --assets DIR      the game's assets (assets)
  --test-sign-in    accept sign-in tokens of the form test:<name>
  --bare-clients    let scripts play that tell no table, and believe them: not where people play
  --do COMMAND      carry out one of the commands below at the start; may be given several times
  --console         read such commands from standard input while running
  --help            this text

Commands, for trying out how the game takes trouble:
)";

} // namespace

std::optional<Options> ReadOptions(int argc, char** argv, int& exitCode)
{
    Options options;
    exitCode = 0;
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        if (name == "--help") {
            std::printf("%s%s", Help, GameServer::CommandHelp().c_str());
            return std::nullopt;
        }
        if (name == "--test-sign-in") {
            options.testSignIn = true;
            continue;
        }
        if (name == "--bare-clients") {
            options.bareClients = true;
            continue;
        }
        if (name == "--console") {
            options.console = true;
            continue;
        }
        const char* value = i + 1 < argc ? argv[++i] : nullptr;
        bool understood = value != nullptr;
        if (value && name == "--port") {
            const auto read = std::from_chars(value, value + std::strlen(value), options.port);
            understood = read.ec == std::errc() && *read.ptr == 0 && options.port >= 0 && options.port <= 65535;
        } else if (value && name == "--listen") {
            options.address = value;
        } else if (value && name == "--data") {
            options.data = value;
        } else if (value && name == "--assets") {
            options.assets = value;
        } else if (value && name == "--do") {
            options.commands.push_back(value);
        } else {
            understood = false;
        }
        if (understood) continue;
        std::fprintf(stderr, "not understood: %s. See --help\n", name.c_str());
        exitCode = 2;
        return std::nullopt;
    }
    return options;
}

} // namespace server
