#pragma once
#include "engine/Net/HttpListener.h"
#include "engine/Scene/World.h"

#include <thread>

// Steps the world until something has come over the network, which takes time on the real clock. False if it never
// comes.
inline bool StepUntilReceived(const std::function<bool()>& hasCome) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!hasCome()) {
        if (std::chrono::steady_clock::now() > end) return false;
        Engine::World::Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

// A server that remembers what it was asked, and gives the answer that the test has laid out.
struct RecordingServer {
    std::vector<Engine::HttpRequest> requests;
    Engine::HttpResponse answer{.status = 200};
    bool hangs = false;

    Engine::HttpListener listener{[this](Engine::HttpRequest request) {
        requests.push_back(std::move(request));
        Engine::TaskSource<Engine::HttpResponse> source;
        if (!hangs) source.SetResult(answer);
        return source.GetTask();
    }};
};
