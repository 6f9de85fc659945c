/*
 * Carries text messages over WebSocket without blocking. Connect has curl open the line, does the
 * handshake by hand, a bit in each frame, and passes the line to a FramedSocket, which lets wslay
 * cut and join the frames; Accept wraps a socket whose handshake is done in the same way. Streams
 * hide the difference between a system socket and curl. Once a stream fails or the peer closes,
 * FramedSocket lets go of it, and an empty _stream is what closed means there. Pair joins two ends
 * in memory, without a stream or frames.
 */
#include "engine/Net/WebSocket.h"

#include "engine/App/Device.h"
#include "engine/Net/NetworkActivity.h"
#include "engine/Net/Url.h"
#include "engine/Text/Digest.h"

#include <chrono>
#include <curl/curl.h>
#include <openssl/rand.h>
#include <openssl/sha.h>
#include <sys/socket.h>
#include <unistd.h>
#include <wslay/wslay.h>

namespace Engine {

namespace {

constexpr size_t LongestMessage = 1u << 20;
constexpr size_t LongestHandshake = 16384;
// What comes faster waits for the next call. Whoever takes no answers, or asks for more than anybody needs, is left.
constexpr size_t MostBytesAtOnce = 1u << 18, MostWaitingAnswers = 1000;

// Bytes to and from a peer. Both directions answer how many were moved: 0 for none just now, -1 once it is over.
class Stream {
public:
    virtual ~Stream() = default;
    virtual ssize_t Read(void* data, size_t size) = 0;
    virtual ssize_t Write(const void* data, size_t size) = 0;
};

class AcceptedStream : public Stream {
public:
    explicit AcceptedStream(int socket) : _socket(socket) {}
    ~AcceptedStream() override { close(_socket); }

    ssize_t Read(void* data, size_t size) override { return Moved(recv(_socket, data, size, 0)); }
    ssize_t Write(const void* data, size_t size) override {
        return Moved(send(_socket, data, size, MSG_NOSIGNAL));
    }

private:
    // recv answers 0 when the peer has hung up, so 0 becomes -1 here and EAGAIN becomes 0.
    static ssize_t Moved(ssize_t count) { return count > 0 ? count : count < 0 && errno == EAGAIN ? 0 : -1; }

    int _socket;
};

// The HTTP library finds the host and sees to the encryption; it is told to send no request.
class DialledStream : public Stream {
public:
    explicit DialledStream(const std::string& origin) {
        curl_easy_setopt(_handle, CURLOPT_URL, origin.c_str());
        curl_easy_setopt(_handle, CURLOPT_CONNECT_ONLY, 1L);
        curl_easy_setopt(_handle, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(_handle, CURLOPT_QUICK_EXIT, 1L); // whoever lets go of it waits for no name server
        curl_easy_setopt(_handle, CURLOPT_TCP_KEEPALIVE, 1L); // else a line that has died stays open
        curl_easy_setopt(_handle, CURLOPT_TCP_KEEPINTVL, 10L);
        // The Upgrade header belongs to HTTP/1.1; HTTP/2, which TLS might else agree on, doesn't
        // have it.
        curl_easy_setopt(_handle, CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
        // Has a proxy pass the bytes through, as the frames are not requests that it could
        // forward.
        curl_easy_setopt(_handle, CURLOPT_HTTPPROXYTUNNEL, 1L);
        if (origin.starts_with("http://127.0.0.1:")) curl_easy_setopt(_handle, CURLOPT_NOPROXY, "*");
#if CURL_AT_LEAST_VERSION(8, 20, 0)
        curl_multi_setopt(_multi, CURLMOPT_QUICK_EXIT, 1L); // newer versions read CURLOPT_QUICK_EXIT here
#endif
        curl_multi_add_handle(_multi, _handle);
    }
    ~DialledStream() override {
        // curl wants this order: the easy handle leaves the multi handle before either is cleaned
        // up.
        curl_multi_remove_handle(_multi, _handle);
        curl_easy_cleanup(_handle);
        curl_multi_cleanup(_multi);
    }

    // True once the connection stands; throws when there is none to be had.
    bool Dial() {
        int count = 0;
        curl_multi_perform(_multi, &count);
        // The message comes out once. After a true, another call would find none and answer false,
        // so Connect remembers the success.
        const CURLMsg* message = curl_multi_info_read(_multi, &count);
        if (message != nullptr && message->data.result != CURLE_OK)
            throw std::runtime_error(curl_easy_strerror(message->data.result));
        return message != nullptr;
    }
    ssize_t Read(void* data, size_t size) override {
        const CURLcode code = curl_easy_recv(_handle, data, size, &size);
        return Moved(code, size);
    }
    ssize_t Write(const void* data, size_t size) override {
        const CURLcode code = curl_easy_send(_handle, data, size, &size);
        return Moved(code, size);
    }

private:
    static ssize_t Moved(CURLcode code, size_t count) {
        return code == CURLE_AGAIN ? 0 : code == CURLE_OK && count > 0 ? ssize_t(count) : -1;
    }

    CURL* _handle = curl_easy_init();
    CURLM* _multi = curl_multi_init();
};

// wslay keeps the state of the frames and calls back into this object through the pointer given to
// it, so the object has to stay where it is. The callbacks use _stream unchecked: wslay is asked
// to send or receive only while it is there, and it is let go of after wslay has returned.
class FramedSocket : public WebSocket {
public:
    FramedSocket(std::unique_ptr<Stream> stream, bool isServer) : _stream(std::move(stream)) {
        const wslay_event_callbacks callbacks{.recv_callback = &Read,
                                              .send_callback = &Write,
                                              .genmask_callback = &MakeMask,
                                              .on_msg_recv_callback = &OnMessage};
        (isServer ? wslay_event_context_server_init : wslay_event_context_client_init)(&_frames, &callbacks,
                                                                                       this);
        wslay_event_config_set_max_recv_msg_length(_frames, LongestMessage);
    }
    ~FramedSocket() override { wslay_event_context_free(_frames); }

    bool IsOpen() const override { return _stream != nullptr; }
    void Send(std::string_view text) override { Queue(WSLAY_TEXT_FRAME, text); }
    void Ping() override { Queue(WSLAY_PING, ""); }

    std::vector<std::string> Receive() override {
        // The order counts: reading queues the answers to pings and to a close, Flush sends them,
        // and just then is a stream dropped that has nothing more to read. Messages that came
        // before the end are still handed out.
        _bytesLeft = MostBytesAtOnce;
        if (IsOpen() && wslay_event_recv(_frames) != 0) _stream = nullptr;
        Flush();
        if (!wslay_event_want_read(_frames)) _stream = nullptr;
        return std::exchange(_received, {});
    }

    void Close() override {
        wslay_event_queue_close(_frames, 0, nullptr, 0);
        Flush();
        _stream = nullptr;
    }

private:
    void Queue(uint8_t kind, std::string_view text) {
        const wslay_event_msg message{kind, reinterpret_cast<const uint8_t*>(text.data()), text.size()};
        wslay_event_queue_msg(_frames, &message);
        Flush();
    }
    void Flush() {
        // What the stream doesn't take now stays queued in wslay for the next Send, Ping or
        // Receive, and is no error.
        if (IsOpen() && wslay_event_send(_frames) != 0) _stream = nullptr;
    }

    // wslay's callbacks answer -1 both for none just now and for the end, and the error set here
    // tells them apart: WOULDBLOCK ends the call in peace, CALLBACK_FAILURE makes it fail, on
    // which the stream is dropped.
    static ssize_t Report(wslay_event_context_ptr frames, ssize_t count) {
        if (count > 0) return count;
        wslay_event_set_error(frames, count == 0 ? WSLAY_ERR_WOULDBLOCK : WSLAY_ERR_CALLBACK_FAILURE);
        return -1;
    }
    static ssize_t Read(wslay_event_context_ptr frames, uint8_t* data, size_t size, int, void* context) {
        auto& self = *static_cast<FramedSocket*>(context);
        if (wslay_event_get_queued_msg_count(frames) > MostWaitingAnswers) return Report(frames, -1);
        size = std::min(size, self._bytesLeft);
        // With the share used up this answers 0, as if nothing had come, and wslay stops until the
        // next Receive.
        const ssize_t count = size > 0 ? self._stream->Read(data, size) : 0;
        self._bytesLeft -= size_t(std::max<ssize_t>(count, 0));
        return Report(frames, count);
    }
    static ssize_t Write(wslay_event_context_ptr frames, const uint8_t* data, size_t size, int, void* self) {
        return Report(frames, static_cast<FramedSocket*>(self)->_stream->Write(data, size));
    }
    // Used by the client's end alone, whose frames the protocol wants masked with fresh random
    // bytes.
    static int MakeMask(wslay_event_context_ptr, uint8_t* mask, size_t size, void*) {
        return RAND_bytes(mask, int(size)) == 1 ? 0 : -1;
    }
    static void OnMessage(wslay_event_context_ptr, const wslay_event_on_msg_recv_arg* message, void* self) {
        // Pings, pongs and closes come by here too, as do binary messages; these are dropped.
        if (message->opcode != WSLAY_TEXT_FRAME) return;
        static_cast<FramedSocket*>(self)->_received.emplace_back(message->msg,
                                                                 message->msg + message->msg_length);
    }

    std::unique_ptr<Stream> _stream;
    wslay_event_context_ptr _frames = nullptr;
    std::vector<std::string> _received;
    size_t _bytesLeft = 0; // of what this call may take in
};

class PairedSocket : public WebSocket {
public:
    bool IsOpen() const override { return !peer.expired(); }
    void Send(std::string_view text) override {
        if (const auto other = peer.lock()) other->_received.emplace_back(text);
    }
    std::vector<std::string> Receive() override { return std::exchange(_received, {}); }
    void Close() override {
        if (const auto other = std::exchange(peer, {}).lock()) other->peer.reset();
    }

    // Weak, so that the ends don't keep each other alive: when one is let go of, the other sees
    // the line as closed.
    std::weak_ptr<PairedSocket> peer;

private:
    std::vector<std::string> _received;
};

std::string NewHandshakeKey() {
    std::string bytes(16, '\0');
    RAND_bytes(reinterpret_cast<uint8_t*>(bytes.data()), int(bytes.size()));
    return ToBase64(bytes);
}

// Reads no further than the head's end: what follows are messages.
bool ReadHead(Stream& stream, std::string& head) {
    // head keeps what has come, so a false means: call again with the same string.
    while (!head.ends_with("\r\n\r\n")) {
        char next = 0;
        const ssize_t count = stream.Read(&next, 1);
        if (count == 0) return false;
        if (count < 0 || head.size() > LongestHandshake) throw std::runtime_error("The handshake broke off");
        head += next;
    }
    return true;
}

bool WriteRest(Stream& stream, std::string& text) {
    // Once the request is out, the later calls in Connect's loop stop here; an empty write could
    // be taken for the end of the line.
    if (text.empty()) return true;
    const ssize_t count = stream.Write(text.data(), text.size());
    if (count < 0) throw std::runtime_error("The handshake broke off");
    return text.erase(0, size_t(count)).empty();
}

}

Task<std::shared_ptr<WebSocket>> WebSocket::Connect(std::string url, double timeoutSeconds) {
    // IsHttp lets no blank or line break through, so the address can't break up the lines of the
    // request.
    if (!Url::IsHttp(url) || !Device::IsInternetReachable()) throw std::runtime_error("No connection");
    const size_t host = url.find("//") + 2;
    const size_t path = std::min(url.find('/', host), url.size());
    const std::string key = NewHandshakeKey();
    std::string request = "GET " + (path < url.size() ? url.substr(path) : "/") +
                          " HTTP/1.1\r\nHost: " + url.substr(host, path - host) +
                          "\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n" +
                          "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: " + key + "\r\n\r\n";

    const NetworkActivity activity;
    using Watch = std::chrono::steady_clock;
    const auto end = Watch::now() + std::chrono::duration<double>(timeoutSeconds);
    auto stream = std::make_unique<DialledStream>(url.substr(0, path));
    std::string head;
    // Each round takes up where the last one stopped: isConnected, request and head keep the
    // progress, and && keeps the order.
    for (bool isConnected = false;; co_await NextFrame()) {
        isConnected = isConnected || stream->Dial();
        if (isConnected && WriteRest(*stream, request) && ReadHead(*stream, head)) break;
        if (Watch::now() > end) throw TaskTimedOut();
    }
    // The answer to the key shows that the peer understood this very handshake.
    if (!head.starts_with("HTTP/1.1 101") || head.find(AcceptKey(key)) == head.npos)
        throw std::runtime_error("The handshake was refused");
    co_return std::make_shared<FramedSocket>(std::move(stream), false);
}

std::shared_ptr<WebSocket> WebSocket::Accept(int socket) {
    return std::make_shared<FramedSocket>(std::make_unique<AcceptedStream>(socket), true);
}

std::string WebSocket::AcceptKey(std::string_view key) {
    const std::string text = std::string(key) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11"; // fixed by RFC 6455
    std::string digest(SHA_DIGEST_LENGTH, '\0');
    SHA1(reinterpret_cast<const uint8_t*>(text.data()), text.size(),
         reinterpret_cast<uint8_t*>(digest.data()));
    return ToBase64(digest);
}

std::pair<std::shared_ptr<WebSocket>, std::shared_ptr<WebSocket>> WebSocket::Pair() {
    const auto first = std::make_shared<PairedSocket>(), second = std::make_shared<PairedSocket>();
    first->peer = second;
    second->peer = first;
    return {first, second};
}

}
