#pragma once

#include <memory>
#include <string>

namespace server {

class GameServer;

// One port for HTTP and the WebSocket, and the thread that everything runs on: the rooms behind it need no locks.
class Network {
public:
    Network(GameServer& server, const std::string& address, int port);
    ~Network();

    int Port() const;
    void Run();  // until the process is asked to end, or Stop
    void Stop(); // from any thread
    void ReadConsole();

private:
    struct State;
    std::unique_ptr<State> state;
};

} // namespace server
