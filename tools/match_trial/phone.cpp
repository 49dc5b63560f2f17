#include "phone.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>

#include <csignal>
#include <fcntl.h>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

namespace asio = boost::asio;
using Stream = asio::local::stream_protocol;

Phone::Phone(asio::io_context& io, Clockwork& time, size_t side, const std::string& folder, const int& serverPort)
    : name(side == 0 ? "Ann" : "Ben"), door(io, time, serverPort), io(io), time(time),
      place(Clockwork::Server + 1 + side), folder(folder + "/" + name), socket(io)
{
    door.turned = [this](bool isShut) { isShut ? BeginAbsence() : EndAbsence(); };
}

Phone::~Phone() { Close(); }

void Phone::Open(const std::string& cup, int level, bool again)
{
    const std::string order = engine::ToJson(Order{"rich " + name, folder, cup, level, door.Port(), again, tricks});
    time.Expect(place);
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) throw std::runtime_error("no socket");
    process = fork();
    if (process == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        const int log = open((folder + ".log").c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
        const int game = dup(ends[1]); // it may have the very number that it shall get
        for (const int output : {STDOUT_FILENO, STDERR_FILENO}) dup2(log, output);
        dup2(game, TrialSocket);
        for (int file = TrialSocket + 1; file < 1024; ++file) close(file);
        execl("/proc/self/exe", "match-trial", PlayOption, order.c_str(), nullptr);
        _exit(127);
    }
    close(ends[1]);
    socket = Stream::socket(io, Stream(), ends[0]);
    asio::co_spawn(io, Listen(), asio::detached);
}

asio::awaitable<void> Phone::Listen()
{
    const pid_t from = process;
    std::string text;
    boost::system::error_code error;
    while (true) {
        const size_t size = co_await asio::async_read_until(socket, asio::dynamic_buffer(text), '\n',
                                                            asio::redirect_error(asio::use_awaitable, error));
        if (error || process != from) co_return;
        const std::string line = text.substr(0, size);
        text.erase(0, size);
        const auto word = engine::FromJson<Word>(line);
        if (!word) throw std::runtime_error("a game speaks in riddles: " + line);
        if (word->what != word::Asleep) {
            heard(*word);
            continue;
        }
        program.isStopped = true;
        kill(process, SIGSTOP);
        time.After(std::exchange(sleeps, 0), [this, from] {
            EndAbsence();
            if (process != from) return;
            program.isStopped = false;
            kill(process, SIGCONT);
            Say({.wakes = true});
        });
    }
}

void Phone::Say(const Wish& wish)
{
    const std::string line = engine::ToJson(wish) + "\n";
    boost::system::error_code error;
    if (IsOpen()) asio::write(socket, asio::buffer(line), error); // it may just have been closed
}

void Phone::Sleep(double seconds)
{
    if (!IsOpen() || sleeps > 0 || program.isStopped) return;
    sleeps = seconds;
    BeginAbsence();
    Say({.sleeps = true});
}

void Phone::SpoilClock(double seconds)
{
    program.aheadNs = 600 * SharedTime::Second;
    time.After(seconds, [this] { program.aheadNs = 0; });
}

void Phone::Close()
{
    if (!IsOpen()) return;
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
    process = 0;
    time.Forget(place);
    if (std::exchange(sleeps, 0) > 0) EndAbsence(); // he was about to put it aside
    boost::system::error_code error;
    socket.close(error);
}

bool Phone::HasCrashed()
{
    if (!IsOpen() || waitpid(process, nullptr, WNOHANG) == 0) return false;
    process = 0;
    return true;
}

void Phone::BeginAbsence()
{
    if (hindrances++ == 0) absences.push_back({time.Now(), 1e9});
}

void Phone::EndAbsence()
{
    if (--hindrances == 0) absences.back().to = time.Now();
}
