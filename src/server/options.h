#pragma once

#include <optional>
#include <string>
#include <vector>

namespace server {

struct Options {
    int port = 8787;
    std::string address = "127.0.0.1"; // loopback: tokens travel in the clear
    std::string data = "data/server", assets = "assets";
    bool testSignIn = false, bareClients = false, console = false;
    std::vector<std::string> commands; // carried out before the first player comes
};

// None when the program should end: after --help, or after telling what is wrong with the command line.
std::optional<Options> ReadOptions(int argc, char** argv, int& exitCode);

} // namespace server
