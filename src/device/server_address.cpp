#include "device/server_address.h"

#include "engine/data/log.h"

#include <cstdlib>

namespace {

constexpr std::string_view Plain = "ws://", Secure = "wss://";

// host:port
std::string_view HostOf(std::string_view socket)
{
    const size_t start = socket.find("//") + 2;
    return socket.substr(start, socket.find('/', start) - start);
}

bool IsLocal(std::string_view socket)
{
    const std::string_view host = HostOf(socket);
    for (const std::string_view own : {"127.0.0.1", "localhost", "[::1]"})
        if (host == own || (host.starts_with(own) && host[own.size()] == ':')) return true;
    return false;
}

std::string UrlOf(std::string_view socket, std::string_view path)
{
    return (socket.starts_with(Secure) ? "https://" : "http://") + std::string(HostOf(socket)) + std::string(path);
}

} // namespace

std::string GameServerAddress::Checked(std::string_view socket)
{
    if (socket.starts_with(Secure) || IsLocal(socket)) return std::string(socket);
    const bool isPlain = socket.starts_with(Plain);
    return std::string(Secure) + std::string(isPlain ? socket.substr(Plain.size()) : socket);
}

const std::string& GameServerAddress::Socket()
{
    static std::string wanted, address;
    const char* set = std::getenv("VANTREL_SERVER");
    if (!set || !*set) set = "ws://127.0.0.1:8787/ws";
    if (wanted == set) return address;
    wanted = set;
    address = Checked(wanted);
    if (address != wanted) engine::LogWarning("Accounts travel encrypted only: the game server is " + address);
    return address;
}

std::string GameServerAddress::Url(std::string_view path) { return UrlOf(Socket(), path); }

std::string GameServerAddress::SecondUrl(std::string_view path)
{
    const char* set = std::getenv("VANTREL_SECOND_SERVER");
    return set && *set ? UrlOf(Checked(set), path) : "";
}

bool GameServerAddress::IsThisComputer() { return IsLocal(Socket()); }
