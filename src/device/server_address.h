#pragma once

#include <string>
#include <string_view>

// Where the game server is. One setting, the socket's address, leads to everything that it serves.
struct GameServerAddress {
    static const std::string& Socket();                 // ws://host:port/ws
    static std::string Url(std::string_view path = {}); // http://host:port + path
    // The same from the host that VANTREL_SECOND_SERVER names, for what is public; empty when there is none.
    static std::string SecondUrl(std::string_view path);
    static bool IsThisComputer();
    // The address with encryption, which only a server on this computer can do without: all that the game asks carries
    // the account's token.
    static std::string Checked(std::string_view socket);
};
