/*
 * Looks up a host, tries its addresses in turn and collects what the first one that connects sends
 * until it hangs up. It blocks, and so runs on a worker. One deadline, set before the look-up,
 * counts for connecting and reading together; a failure is thrown and fails the task.
 */
#include "engine/Net/TextQuery.h"

#include "engine/Tasks/Workers.h"

#include <fcntl.h>
#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace Engine {

namespace {

using Time = std::chrono::steady_clock;

constexpr size_t LongestAnswer = 4096;

struct Socket {
    explicit Socket(int handle) : handle(handle) {}
    Socket(const Socket&) = delete;
    ~Socket() {
        if (handle >= 0) close(handle);
    }
    int handle;
};

void WaitFor(const Socket& socket, short event, Time::time_point end) {
    pollfd wanted{socket.handle, event, 0};
    // Rounded up: 0.4 ms left would else become 0 and end the wait early.
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(end - Time::now()).count();
    if (left <= 0 || poll(&wanted, 1, int(left)) <= 0) throw std::runtime_error("The server took too long");
}

// A refusal answers false, so that Query tries the next address; a timeout throws out of the whole
// query, as the deadline is shared.
bool Connect(const Socket& socket, const addrinfo& address, Time::time_point end) {
    if (socket.handle < 0) return false;
    fcntl(socket.handle, F_SETFL, O_NONBLOCK);
    if (connect(socket.handle, address.ai_addr, address.ai_addrlen) == 0) return true;
    if (errno != EINPROGRESS) return false;
    WaitFor(socket, POLLOUT, end);
    // Writable means that the attempt is over, not that it worked: SO_ERROR tells.
    int error = 0;
    socklen_t size = sizeof(error);
    getsockopt(socket.handle, SOL_SOCKET, SO_ERROR, &error, &size);
    return error == 0;
}

std::string ReadAll(const Socket& socket, Time::time_point end) {
    std::string answer;
    char part[512];
    // An answer of exactly 4096 bytes passes, as the loop goes round once more to see the end;
    // 4097 is too long.
    while (answer.size() <= LongestAnswer) {
        WaitFor(socket, POLLIN, end);
        const ssize_t size = recv(socket.handle, part, sizeof(part), 0);
        if (size < 0) throw std::runtime_error("The connection broke");
        if (size == 0) return answer;
        answer.append(part, size_t(size));
    }
    throw std::runtime_error("The server says too much");
}

std::string Query(const std::string& host, int port, double seconds) {
    const auto end = Time::now() + std::chrono::milliseconds(int(seconds * 1000));
    addrinfo wanted{};
    // Else an address would be listed again for other kinds of socket.
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) {
        throw std::runtime_error("There is no server " + host);
    }
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> addresses(found, freeaddrinfo);
    for (const addrinfo* address = found; address != nullptr; address = address->ai_next) {
        const Socket socket(::socket(address->ai_family, address->ai_socktype, address->ai_protocol));
        if (Connect(socket, *address, end)) return ReadAll(socket, end);
    }
    throw std::runtime_error("The server " + host + " does not answer");
}

}

Task<std::string> QueryText(std::string host, int port, double seconds) {
    return RunOnWorker([host = std::move(host), port, seconds] { return Query(host, port, seconds); });
}

}
