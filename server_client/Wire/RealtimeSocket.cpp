/*
 * Opens one socket at a time through the client and reads it every 250 milliseconds until it is
 * closed or released.
 */
#include "server_client/Wire/RealtimeSocket.h"

#include "engine/Net/WebSocket.h"

namespace QuorNakama {

// The game acts on none of the server's messages.
static Task<void> KeepReading(std::weak_ptr<WebSocket> weakLine) {
    while (true) {
        co_await Delay(250);
        // The loop owns the socket only while it reads; after Close or a new Connect it ends by
        // itself at its next turn.
        const std::shared_ptr<WebSocket> line = weakLine.lock();
        if (line == nullptr || !line->IsOpen()) co_return;
        line->Receive();
    }
}

Task<void> RealtimeSocket::Connect(SessionPointer session, bool appearOnline, double timeoutSeconds,
                                   std::string language) {
    Close();
    _line =
        co_await _client->OpenSocket(std::move(session), appearOnline, timeoutSeconds, std::move(language));
    KeepReading(_line);
}

bool RealtimeSocket::IsConnected() const {
    return _line != nullptr && _line->IsOpen();
}

void RealtimeSocket::Close() {
    if (const auto line = std::exchange(_line, nullptr)) line->Close();
}

}
