#pragma once
#include "engine/Tasks/Task.h"

namespace Engine {

// One end of a line for text messages. Nothing here blocks and nothing runs by itself: whoever holds an end calls
// Receive now and then, which also answers the peer's pings. Letting go of it hangs up.
class WebSocket {
public:
    // To an http or https address; certificates are checked. The task fails with a text that is fit for the log.
    static Task<std::shared_ptr<WebSocket>> Connect(std::string url, double timeoutSeconds);
    // The server's end of a connection whose handshake has been answered. It owns the system's socket.
    static std::shared_ptr<WebSocket> Accept(int socket);
    // What a server answers to a handshake's key.
    static std::string AcceptKey(std::string_view key);
    // Two ends within this program.
    static std::pair<std::shared_ptr<WebSocket>, std::shared_ptr<WebSocket>> Pair();

    virtual ~WebSocket() = default;

    virtual bool IsOpen() const = 0;
    virtual void Send(std::string_view text) = 0;
    virtual void Ping() {}
    // The messages that have come since the last call.
    virtual std::vector<std::string> Receive() = 0;
    virtual void Close() = 0;
};

}
