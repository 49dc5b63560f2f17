#pragma once

#include "server/player.h"

#include <chrono>
#include <string>
#include <sys/types.h>

// The real program, as a player's computer runs it.
class Program {
public:
    Program();
    ~Program();
    void Start();                        // waits until it listens
    int End(int signal);                 // the exit code, or minus the signal that ended it
    void Do(const std::string& command); // one of those that make trouble, see its --help
    std::string DiskAndLog() const;      // every byte that it wrote

    int port = 0;

private:
    std::string folder;
    pid_t process = 0;
    int console = -1;
};

class SocketPlayer : public Player {
public:
    explicit SocketPlayer(const Program& program);
    ~SocketPlayer() override;
    server::Reply Ask(const server::Request& request) override;
    void Connect() override;
    void Write(const std::string& text) override;
    std::optional<std::string> Read() override;
    void Cut() override;

    std::chrono::seconds patience{60}; // others may keep the machine busy

private:
    struct Socket;
    const Program& program;
    std::unique_ptr<Socket> socket;
};
