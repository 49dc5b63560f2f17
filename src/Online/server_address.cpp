#include "Online/server_address.h"

#include <cstdlib>

const std::string& GameServerAddress::Socket()
{
    static const std::string address = [] {
        const char* set = std::getenv("VANTREL_SERVER");
        return std::string(set && *set ? set : "ws://127.0.0.1:8787/ws");
    }();
    return address;
}

std::string GameServerAddress::Url(std::string_view path)
{
    const std::string& socket = Socket();
    const bool secure = socket.starts_with("wss://");
    const size_t start = socket.find("//") + 2;
    return (secure ? "https://" : "http://") + socket.substr(start, socket.find('/', start) - start) +
           std::string(path);
}

bool GameServerAddress::IsThisComputer()
{
    const std::string& socket = Socket();
    for (const char* host : {"//127.0.0.1", "//localhost", "//[::1]"})
        if (socket.find(host) != socket.npos) return true;
    return false;
}
