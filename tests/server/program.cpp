#include "server/program.h"

#include <csignal>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// Beside this program, or a folder above.
std::string PathOfServer()
{
    const fs::path here = fs::canonical("/proc/self/exe").parent_path(), beside = here / "vantrel-server";
    return fs::exists(beside) ? beside : here.parent_path() / "vantrel-server";
}

} // namespace

bool EnterProject()
{
    const fs::path project = fs::canonical("/proc/self/exe").parent_path() / "../..";
    if (fs::is_directory(project / "assets")) fs::current_path(project);
    const bool isThere = fs::is_directory("assets");
    if (!isThere) std::fputs("The game's files are missing: start this in the folder that holds assets.\n", stderr);
    return isThere;
}

Program::Program(std::string order, bool bareClients)
    : folder(fs::temp_directory_path() / ("vantrel-server-" + std::to_string(getpid()))), order(std::move(order)),
      bareClients(bareClients)
{
    fs::remove_all(folder);
    fs::create_directories(folder);
    Start();
}

Program::~Program()
{
    if (process) End(SIGKILL);
    if (!keepsFolder) fs::remove_all(folder);
}

void Program::Start()
{
    const std::string path = PathOfServer(), wanted = std::to_string(port);
    int out[2], in[2];
    if (pipe2(out, O_CLOEXEC) != 0 || pipe2(in, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    process = fork();
    if (process == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL); // whoever crashes leaves no server behind
        dup2(out[1], STDOUT_FILENO);
        dup2(in[0], STDIN_FILENO);
        if (!std::freopen((folder + "/log").c_str(), "a", stderr)) _exit(127);
        for (int file = 3; file < 1024; ++file) close(file); // its parent's sockets are none of its business
        execl(path.c_str(), path.c_str(), "--port", wanted.c_str(), "--test-sign-in", "--data", folder.c_str(), "--do",
              order.c_str(), "--console", bareClients ? "--bare-clients" : nullptr, nullptr);
        _exit(127);
    }
    close(out[1]);
    close(in[0]);
    console = in[1];
    std::string line;
    for (char c; read(out[0], &c, 1) == 1 && c != '\n';) line += c;
    close(out[0]);
    if (line.find("listening") == line.npos) throw std::runtime_error("the server did not start: " + line);
    port = std::stoi(line.substr(line.rfind(':') + 1));
}

int Program::End(int signal)
{
    kill(process, signal);
    int status = 0;
    waitpid(process, &status, 0);
    process = 0;
    close(console);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -WTERMSIG(status);
}

void Program::Hold(bool on) { kill(process, on ? SIGSTOP : SIGCONT); }

void Program::FillDisk(bool on) const
{
    const rlimit longest{on ? 0 : RLIM_INFINITY, RLIM_INFINITY};
    prlimit(process, RLIMIT_FSIZE, &longest, nullptr);
}

bool Program::HasEnded() const
{
    siginfo_t end{};
    return waitid(P_PID, id_t(process), &end, WEXITED | WNOHANG | WNOWAIT) == 0 && end.si_pid == process;
}

void Program::Do(const std::string& command)
{
    const std::string line = command + "\n";
    if (write(console, line.data(), line.size()) < 0) throw std::runtime_error("the server doesn't listen");
}

std::string Program::StartAnother() const
{
    const std::string order = "timeout 5 '" + PathOfServer() + "' --port 0 --data '" + folder + "' 2>&1";
    std::string said;
    FILE* output = popen(order.c_str(), "r");
    for (int c; output && (c = std::fgetc(output)) != EOF;) said += char(c);
    if (output) pclose(output);
    return said;
}

std::string Program::DiskAndLog() const
{
    std::string all;
    for (const auto& entry : fs::directory_iterator(folder)) {
        std::ifstream file(entry.path(), std::ios::binary);
        all.append(std::istreambuf_iterator<char>(file), {});
    }
    return all;
}
