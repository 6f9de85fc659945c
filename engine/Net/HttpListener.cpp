/*
 * Serves HTTP requests from this machine without a thread of its own: a task wakes once a frame,
 * accepts new sockets and moves each connection on as far as it goes without waiting. A connection
 * collects a head and a body, hands them to the handler, waits for its task and sends the answer,
 * then closes or gives its socket to the upgrade. The listener owns the shared state and the task
 * merely looks at it, so the task ends once the listener is gone.
 */
#include "engine/Net/HttpListener.h"

#include "engine/Text/Numbers.h"

#include <chrono>
#include <list>
#include <netinet/in.h>
#include <sstream>
#include <sys/socket.h>
#include <unistd.h>

namespace Engine {

namespace {

using Watch = std::chrono::steady_clock;

// The first is for one connection in one step, so that a large upload doesn't hold up the frame.
constexpr size_t MostBytesAtOnce = 1u << 20, LongestHead = 64u << 10, LongestBody = 16u << 20;
constexpr size_t MostConnections = 64;
constexpr std::chrono::seconds LongestTransfer(30); // of a request, and again of its answer

// Without its body.
HttpRequest ParseHead(const std::string& text) {
    HttpRequest request;
    std::istringstream head(text);
    std::string line;
    head >> request.method >> request.url;
    std::getline(head, line);
    while (std::getline(head, line)) {
        const size_t colon = line.find(':');
        const size_t value = line.find_first_not_of(' ', colon + 1);
        if (colon == line.npos || value == line.npos) continue;
        // The line still ends in \r, which the -1 cuts off: "Host: a\r" has 8 characters and its
        // value starts at 6, which leaves 1, the "a".
        request.headers.emplace_back(line.substr(0, colon), line.substr(value, line.size() - 1 - value));
    }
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

// One socket through its life. _answer tells the phase: without a task it is receiving, with a
// running one it waits, with a finished one it sends.
class Connection {
public:
    explicit Connection(int socket) : _socket(socket) {}
    Connection(const Connection&) = delete;
    ~Connection() {
        if (_socket >= 0) close(_socket);
    }

    bool IsReceiving() const { return _answer.Status() == TaskStatus::None; }

    // Does what can be done without waiting. False once it is over.
    bool Advance(const HttpListener::Handler& handler, const HttpListener::Upgrade& upgrade) {
        if (IsReceiving()) return Watch::now() < _end && Receive(handler);
        if (_answer.IsRunning()) return true;
        if (_unsent.empty()) {
            const HttpResponse response =
                _answer.IsCompleted() ? _answer.Result() : HttpResponse{.status = 500};
            if (response.status == 0) return false;
            _unsent = TextOf(response);
            _end = Watch::now() + LongestTransfer;
        }
        // Without MSG_NOSIGNAL a peer that has hung up would raise SIGPIPE, which ends the program
        // by default.
        const ssize_t sent = send(_socket, _unsent.data(), _unsent.size(), MSG_NOSIGNAL);
        if (sent < 0) return errno == EAGAIN && Watch::now() < _end;
        if (!_unsent.erase(0, size_t(sent)).empty()) return true;
        // The exchange leaves -1 behind, so the destructor doesn't close a socket that now belongs
        // to the upgrade.
        if (upgrade && _answer.IsCompleted() && _answer.Result().status == 101)
            upgrade(*_head, std::exchange(_socket, -1));
        return false;
    }

private:
    bool Receive(const HttpListener::Handler& handler) {
        char part[16384];
        ssize_t size = 0;
        for (size_t taken = 0; taken < MostBytesAtOnce; taken += size_t(size)) {
            size = recv(_socket, part, sizeof(part), 0);
            if (size <= 0) break;
            _received.append(part, size_t(size));
        }
        // A size of 0 means that the peer has closed its side. A request that is whole by then is
        // still answered, as isOpen counts just where something is lacking.
        const bool isOpen = size > 0 || (size < 0 && errno == EAGAIN);

        if (!_head) {
            const size_t end = _received.find("\r\n\r\n", _searched);
            // Three bytes back, as the blank line may come in two parts: after 100 bytes the next
            // search starts at 97.
            _searched = std::max<size_t>(_received.size(), 3) - 3;
            // Without an end yet, npos gives way to the size, so a head that doesn't finish is cut
            // off too.
            if (std::min(end, _received.size()) > LongestHead) return false;
            if (end == _received.npos) return isOpen;
            // Keeps the last header's line break, since ParseHead takes a \r off the line.
            _head = ParseHead(_received.substr(0, end + 2));
            _received.erase(0, end + 4);
            _length = ParseNumber<unsigned>(_head->Header("Content-Length")).value_or(0);
        }
        if (_length > LongestBody) return false;
        if (_received.size() < _length) return isOpen;
        HttpRequest request = *_head;
        request.body = _received.substr(0, _length);
        _received.clear();
        _answer = handler(std::move(request));
        return true;
    }

    int _socket;
    Watch::time_point _end = Watch::now() + LongestTransfer;
    std::string _received, _unsent;
    size_t _searched = 0, _length = 0;
    std::optional<HttpRequest> _head;
    Task<HttpResponse> _answer;
};

}

struct HttpListener::State {
    ~State() { close(socket); }

    int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    Handler handler;
    Upgrade upgrade;
    // Declared last and so destroyed first, while the handler that their tasks came from still
    // exists.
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
        // Held for this step alone: should the listener be let go of in the middle of it, the
        // state lasts until the step's end.
        const std::shared_ptr<State> state = weakState.lock();
        if (state == nullptr) co_return;
        std::list<Connection>& connections = state->connections;
        for (size_t left = MostConnections; left > 0; left--) {
            const int socket = accept4(state->socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
            if (socket < 0) break;
            connections.emplace_back(socket);
        }
        connections.remove_if(
            [&](Connection& connection) { return !connection.Advance(state->handler, state->upgrade); });
        // Whoever has not asked for anything by now makes room, the oldest first.
        while (connections.size() > MostConnections) {
            // The list is in order of arrival. Connections whose answer is in the making or on its
            // way are kept, even if that leaves more than the limit.
            const auto idle = std::ranges::find_if(connections, &Connection::IsReceiving);
            if (idle == connections.end()) break;
            connections.erase(idle);
        }
    }
}

}
