#include "engine/Net/HttpListener.h"

#include "engine/Text/Numbers.h"

#include <list>
#include <netinet/in.h>
#include <sstream>
#include <sys/socket.h>
#include <unistd.h>

namespace Engine {

namespace {

constexpr size_t LongestRequest = 16u << 20;

// None while some of it is still to come.
std::optional<HttpRequest> ParseRequest(const std::string& text) {
    const size_t headEnd = text.find("\r\n\r\n");
    if (headEnd == text.npos) return std::nullopt;

    HttpRequest request;
    std::istringstream head(text.substr(0, headEnd + 2));
    std::string line;
    head >> request.method >> request.url;
    std::getline(head, line);
    while (std::getline(head, line)) {
        const size_t colon = line.find(':');
        const size_t value = line.find_first_not_of(' ', colon + 1);
        if (colon == line.npos || value == line.npos) continue;
        request.headers.emplace_back(line.substr(0, colon), line.substr(value, line.size() - 1 - value));
    }
    const size_t length = ParseNumber<unsigned>(request.Header("Content-Length")).value_or(0);
    if (text.size() < headEnd + 4 + length) return std::nullopt;
    request.body = text.substr(headEnd + 4, length);
    return request;
}

std::string TextOf(const HttpResponse& response) {
    std::string text = "HTTP/1.1 " + std::to_string(response.status) +
                       " \r\nConnection: " + (response.status == 101 ? "Upgrade" : "close") + "\r\n";
    for (const auto& [name, value] : response.headers) text += name + ": " + value + "\r\n";
    if (response.status != 101 && response.Header("Content-Length").empty())
        text += "Content-Length: " + std::to_string(response.body.size()) + "\r\n";
    return text + "\r\n" + response.body;
}

class Connection {
public:
    explicit Connection(int socket) : _socket(socket) {}
    Connection(const Connection&) = delete;
    ~Connection() {
        if (_socket >= 0) close(_socket);
    }

    // Does what can be done without waiting. False once it is over.
    bool Advance(const HttpListener::Handler& handler, const HttpListener::Upgrade& upgrade) {
        if (_answer.Status() == TaskStatus::None) return Receive(handler);
        if (_answer.IsRunning()) return true;
        if (_unsent.empty()) {
            const HttpResponse response =
                _answer.IsCompleted() ? _answer.Result() : HttpResponse{.status = 500};
            if (response.status == 0) return false;
            _unsent = TextOf(response);
        }
        const ssize_t sent = send(_socket, _unsent.data(), _unsent.size(), MSG_NOSIGNAL);
        if (sent < 0) return errno == EAGAIN;
        if (!_unsent.erase(0, size_t(sent)).empty()) return true;
        if (upgrade && _answer.IsCompleted() && _answer.Result().status == 101)
            upgrade(*ParseRequest(_received), std::exchange(_socket, -1));
        return false;
    }

private:
    bool Receive(const HttpListener::Handler& handler) {
        char part[16384];
        ssize_t size = 0;
        while (_received.size() <= LongestRequest && (size = recv(_socket, part, sizeof(part), 0)) > 0)
            _received.append(part, size_t(size));
        const bool isOpen = size < 0 && errno == EAGAIN;

        std::optional<HttpRequest> request = ParseRequest(_received);
        if (request) _answer = handler(std::move(*request));
        return request || isOpen;
    }

    int _socket;
    std::string _received, _unsent;
    Task<HttpResponse> _answer;
};

}

struct HttpListener::State {
    ~State() { close(socket); }

    int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    Handler handler;
    Upgrade upgrade;
    std::list<Connection> connections;
};

HttpListener::HttpListener(Handler handler, int port) : _state(std::make_shared<State>()) {
    sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    const int yes = 1;
    setsockopt(_state->socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
    if (bind(_state->socket, reinterpret_cast<sockaddr*>(&address), size) != 0 ||
        listen(_state->socket, 64) != 0)
        throw std::runtime_error("Can't listen on port " + std::to_string(port) + ".");
    getsockname(_state->socket, reinterpret_cast<sockaddr*>(&address), &size);
    _port = ntohs(address.sin_port);
    _state->handler = std::move(handler);
    Serve(_state);
}

HttpListener::~HttpListener() = default;

void HttpListener::OnUpgrade(Upgrade upgrade) {
    _state->upgrade = std::move(upgrade);
}

std::string HttpListener::Address() const {
    return "http://127.0.0.1:" + std::to_string(_port);
}

Task<void> HttpListener::Serve(std::weak_ptr<State> weakState) {
    while (true) {
        co_await NextFrame();
        const std::shared_ptr<State> state = weakState.lock();
        if (state == nullptr) co_return;
        for (int socket;
             (socket = accept4(state->socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;)
            state->connections.emplace_back(socket);
        state->connections.remove_if(
            [&](Connection& connection) { return !connection.Advance(state->handler, state->upgrade); });
    }
}

}
