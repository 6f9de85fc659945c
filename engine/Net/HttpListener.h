#pragma once
#include "engine/Net/Http.h"

namespace Engine {

// A small HTTP server on 127.0.0.1, for tests and for what is built in. It works between the steps of the world and
// never blocks, so its handler may touch game state and take its time. One request to a connection.
class HttpListener {
public:
    // A response with status 0 hangs up without a word. A "Content-Length" of its own is sent as it stands.
    using Handler = std::function<Task<HttpResponse>(HttpRequest)>;
    // After a response with status 101: takes over the system's socket, which does not block.
    using Upgrade = std::function<void(const HttpRequest&, int socket)>;

    // Port 0 takes a free one. Throws when the port can't be had.
    explicit HttpListener(Handler handler, int port = 0);
    ~HttpListener();
    HttpListener(const HttpListener&) = delete;

    void OnUpgrade(Upgrade upgrade);
    int Port() const { return _port; }
    // "http://127.0.0.1:41234"
    std::string Address() const;

private:
    struct State;
    static Task<void> Serve(std::weak_ptr<State> weakState);

    std::shared_ptr<State> _state;
    int _port = 0;
};

}
