/*
 * Plays the peer of an accepted WebSocket over a local socket pair, writing raw frames and letting
 * the socket take them in through Receive. One test checks that a flood of messages arrives whole,
 * the other that a peer which never reads gets dropped.
 */
#include "engine/Net/WebSocket.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace Engine;

namespace {

// The peer writes its frames by hand, masked with noughts. What does not fit is not sent.
struct WebSocketTest : testing::Test {
    WebSocketTest() {
        int ends[2] = {};
        EXPECT_EQ(socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0, ends), 0);
        line = WebSocket::Accept(ends[0]);
        peer = ends[1];
    }
    ~WebSocketTest() override { close(peer); }

    bool Send(const std::string& frames) {
        return send(peer, frames.data(), frames.size(), MSG_NOSIGNAL) == ssize_t(frames.size());
    }

    std::shared_ptr<WebSocket> line;
    int peer = -1;
};

}

TEST_F(WebSocketTest, TakesInSoMuchAtOnceAndTheRestLater) {
    // 0x81 is a whole text frame; 0xFE sets the mask bit and says a 16-bit length follows, here
    // 0x2710 = 10000. The explicit 8 keeps the four noughts of the mask in the string.
    const std::string message = std::string("\x81\xFE\x27\x10\0\0\0\0", 8) + std::string(10000, 'x');
    size_t sent = 0, received = 0;
    for (int round = 0; round < 100; round++) {
        if (Send(message)) sent++;
        const std::vector<std::string> messages = line->Receive();
        received += messages.size();
    }
    EXPECT_EQ(sent, 100u);
    EXPECT_EQ(received, sent);
    EXPECT_TRUE(line->IsOpen());
}

TEST_F(WebSocketTest, LeavesAPeerThatAsksAndNeverListens) {
    std::string pings;
    // An empty masked ping. The peer reads no answers, so they pile up until the line gives up.
    for (int i = 0; i < 1000; i++) pings += std::string("\x89\x80\0\0\0\0", 6);
    for (int round = 0; round < 1000 && line->IsOpen(); round++) {
        Send(pings);
        line->Receive();
    }
    EXPECT_FALSE(line->IsOpen());
}
