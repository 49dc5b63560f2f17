#include "server/socket_player.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;

Program::Program() : folder(BUILD_FOLDER "/test-program-" + std::to_string(getpid()))
{
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    Start();
}

Program::~Program()
{
    if (process) End(SIGKILL);
    std::filesystem::remove_all(folder);
}

void Program::Start()
{
    int out[2], in[2];
    if (pipe(out) != 0 || pipe(in) != 0) throw std::runtime_error("no pipe");
    process = fork();
    if (process == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL); // a test that crashes leaves no server behind
        dup2(out[1], STDOUT_FILENO);
        dup2(in[0], STDIN_FILENO);
        close(in[1]);
        std::freopen((folder + "/log").c_str(), "a", stderr);
        close(out[0]);
        execl(BUILD_FOLDER "/vantrel-server", "vantrel-server", "--port", "0", "--test-sign-in", "--data",
              folder.c_str(), "--assets", SOURCE_FOLDER "/assets", "--do", "hurry 20", "--console", nullptr);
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

void Program::Do(const std::string& command)
{
    const std::string line = command + "\n";
    if (write(console, line.data(), line.size()) < 0) throw std::runtime_error("the server doesn't listen");
}

std::string Program::DiskAndLog() const
{
    std::string all;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        std::ifstream file(entry.path(), std::ios::binary);
        all.append(std::istreambuf_iterator<char>(file), {});
    }
    return all;
}

struct SocketPlayer::Socket {
    asio::io_context io;
    beast::websocket::stream<beast::tcp_stream> stream{io};
    beast::flat_buffer buffer;
};

SocketPlayer::SocketPlayer(const Program& program) : program(program) {}
SocketPlayer::~SocketPlayer() = default;

server::Reply SocketPlayer::Ask(const server::Request& request)
{
    asio::io_context io;
    beast::tcp_stream stream(io);
    stream.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(program.port)});
    http::request<http::string_body> message(http::string_to_verb(request.method), request.path, 11);
    message.set(http::field::host, "127.0.0.1");
    if (!request.idToken.empty()) message.set(http::field::authorization, "Bearer " + request.idToken);
    message.body() = request.body;
    message.prepare_payload();
    http::write(stream, message);
    beast::flat_buffer buffer;
    http::response<http::string_body> answer;
    http::read(stream, buffer, answer);
    return {int(answer.result_int()), answer.body()};
}

void SocketPlayer::Connect()
{
    socket = std::make_unique<Socket>();
    beast::get_lowest_layer(socket->stream)
        .connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(program.port)});
    socket->stream.handshake("127.0.0.1:" + std::to_string(program.port), "/ws");
}

void SocketPlayer::Write(const std::string& text)
{
    beast::error_code error; // a closed link shows when something is awaited
    socket->stream.write(asio::buffer(text), error);
}

std::optional<std::string> SocketPlayer::Read()
{
    beast::get_lowest_layer(socket->stream).expires_after(patience);
    bool came = false;
    socket->stream.async_read(socket->buffer, [&](beast::error_code error, size_t) { came = !error; });
    socket->io.restart();
    socket->io.run();
    if (!came) return std::nullopt;
    std::string text = beast::buffers_to_string(socket->buffer.data());
    socket->buffer.clear();
    return text;
}

void SocketPlayer::Cut() { beast::get_lowest_layer(socket->stream).close(); }
