#pragma once

#include <string>
#include <sys/types.h>

// The real server program, which may be killed and started again on the same port and folder.
class Program {
public:
    Program(std::string path, std::string folder) : path(std::move(path)), folder(std::move(folder)) {}
    ~Program() { Kill(); }
    Program(const Program&) = delete;

    void Start(); // waits until it listens
    void Kill();
    int Port() const { return port; }

private:
    std::string path, folder;
    int port = 0;
    pid_t process = 0;
};
