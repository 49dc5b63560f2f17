#include "server/net/network.h"
#include "server/options.h"

#include <cstdio>
#include <exception>

int main(int argc, char** argv)
{
    int exitCode = 0;
    const auto options = server::ReadOptions(argc, argv, exitCode);
    if (!options) return exitCode;
    try {
        server::GameServer game({options->data, options->assets, options->testSignIn});
        for (const std::string& command : options->commands)
            if (!game.Do(command)) {
                std::fprintf(stderr, "not understood: %s. See --help\n", command.c_str());
                return 2;
            }
        server::Network network(game, options->address, options->port);
        std::printf("listening on %s:%d\n", options->address.c_str(), network.Port());
        std::fflush(stdout);
        if (options->console) network.ReadConsole();
        network.Run();
    } catch (const std::exception& e) {
        std::fprintf(stderr, "vantrel-server: %s\n", e.what());
        return 1;
    }
    return 0;
}
