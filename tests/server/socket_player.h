#pragma once

#include "server/player.h"
#include "server/program.h"

#include <chrono>
#include <string>

class SocketPlayer : public Player {
public:
    explicit SocketPlayer(const Program& program);
    ~SocketPlayer() override;
    server::Reply Ask(const server::Request& request) override;
    void Connect() override;
    void Write(const std::string& text) override;
    std::optional<std::string> Read() override;
    void Cut() override;
    bool IsConnected() const;

    std::string origin;                         // the page that it says it belongs to
    std::chrono::milliseconds patience{60'000}; // others may keep the machine busy

private:
    struct Socket;
    const Program& program;
    std::unique_ptr<Socket> socket;
};
