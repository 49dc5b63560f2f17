#pragma once

#include <string>
#include <sys/types.h>

// For tools, which may be started anywhere: the server reads the project's assets from the folder in which it begins.
// False: they are nowhere, which it says.
bool EnterProject();

// The real game server, as a player's computer runs it, with a folder of its own. It may be ended and started again, on
// the same port and with the same accounts.
class Program {
public:
    explicit Program(std::string order = "hurry 20", bool bareClients = true); // one of those in its --help
    ~Program();
    Program(const Program&) = delete;

    void Start();                        // waits until it listens
    int End(int signal);                 // the exit code, or minus the signal that ended it
    void Hold(bool on);                  // it answers nobody
    void FillDisk(bool on) const;        // no file of it grows any more
    bool HasEnded() const;               // by itself
    void Do(const std::string& command); // another order
    std::string DiskAndLog() const;      // every byte that it wrote
    std::string StartAnother() const;    // in the same folder: what that one says until it ends

    int port = 0;
    const std::string folder;
    bool keepsFolder = false; // for whoever wants to know what went wrong

private:
    const std::string order;
    const bool bareClients; // scripts play there that tell no table
    pid_t process = 0;
    int console = -1;
};
