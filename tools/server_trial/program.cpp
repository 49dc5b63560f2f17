#include "program.h"

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

void Program::Start()
{
    std::filesystem::create_directories(folder);
    int out[2];
    if (pipe(out) != 0) throw std::runtime_error("no pipe");
    process = fork();
    if (process == 0) {
        dup2(out[1], STDOUT_FILENO);
        if (!std::freopen((folder + "/log").c_str(), "a", stderr)) _exit(127);
        for (int file = 3; file < 1024; ++file) close(file);
        execl(path.c_str(), path.c_str(), "--port", std::to_string(port).c_str(), "--test-sign-in", "--data",
              folder.c_str(), "--do", "hurry 50", nullptr);
        _exit(127);
    }
    close(out[1]);
    std::string line;
    for (char c; read(out[0], &c, 1) == 1 && c != '\n';) line += c;
    close(out[0]);
    if (line.find("listening") == line.npos) throw std::runtime_error("the server did not start: " + line);
    port = std::stoi(line.substr(line.rfind(':') + 1));
}

void Program::Kill()
{
    if (process == 0) return;
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
    process = 0;
}
