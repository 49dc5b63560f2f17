#pragma once

#include <string>
#include <string_view>

// Where the game server is. One setting, the socket's address, leads to everything that it serves.
struct GameServerAddress {
    static const std::string& Socket();                 // ws://host:port/ws
    static std::string Url(std::string_view path = {}); // http://host:port + path
    static bool IsThisComputer();
};
