/*
 * Checks that TimeSync takes its time from a server's answer, keeps running when the device clock
 * is changed, and falls back on the device time when the answer is unusable. TimeServer plays the
 * server on the loopback address in its own thread, and MakeClock creates a TimeSync aimed at its
 * port. Clock::DriveBySteps ties time to world steps, so the expected times are exact.
 */
#include "common/Time/TimeSync.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace Common;

namespace {

// Says one thing to whoever connects, or nothing at all.
class TimeServer {
public:
    explicit TimeServer(std::optional<std::string> answer) : _socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        // The port is still zero, so the system picks a free one, which getsockname reads back
        // below.
        bind(_socket, reinterpret_cast<sockaddr*>(&address), sizeof(address));
        listen(_socket, 1);
        socklen_t size = sizeof(address);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        _port = ntohs(address.sin_port);
        // Without an answer nobody calls accept, but the listening socket still lets a client
        // connect. That client then waits until its own time limit.
        if (!answer) return;
        _thread = std::thread([this, text = *answer] {
            const int client = accept(_socket, nullptr, nullptr);
            if (client < 0) return;
            // The client may hang up before a long answer is through. Without MSG_NOSIGNAL,
            // writing to the closed connection could end the whole process with a signal.
            send(client, text.data(), text.size(), MSG_NOSIGNAL);
            close(client);
        });
    }
    ~TimeServer() {
        // Wakes a thread that still waits in accept, so that join can return. The join is needed
        // because destroying a joinable thread terminates the program.
        shutdown(_socket, SHUT_RDWR);
        if (_thread.joinable()) _thread.join();
        close(_socket);
    }
    int Port() const { return _port; }

private:
    int _socket, _port = 0;
    std::thread _thread;
};

TimeSync& MakeClock(int port = 1) {
    Assets::AddFile("templates/Clock.json", Format(R"({ "name": "Clock", "components": { "TimeSync": {
                        "_timeServer": "127.0.0.1", "_timeServerPort": {0}, "_timeServerSeconds": 0.3 } } })",
                                                   port));
    return *Instantiate(*Assets::Template("Clock"))->GetComponent<TimeSync>();
}

}

TEST(TimeSync, DoesNotFollowThePlayersHandOnTheClock) {
    Clock::DriveBySteps(DateTime(2025, 6, 1, 12));
    TimeSync& time = MakeClock();
    // Sixty steps make one second. The 600 after the jump to 2030 add ten more, giving 12:00:11 as
    // if the device clock had not been touched.
    World::Steps(60);
    EXPECT_EQ(time.ServerSyncedTime(), DateTime(2025, 6, 1, 12, 0, 1));
    Clock::SetUtcNow(DateTime(2030, 1, 1));
    World::Steps(600);
    EXPECT_EQ(time.ServerSyncedTime(), DateTime(2025, 6, 1, 12, 0, 11));
    TimeSync* second = &MakeClock();
    EXPECT_NE(second, &time);
    // The first one stays the instance, and the second lives on beside it.
    EXPECT_EQ(TimeSync::Instance(), &time);
    EXPECT_FALSE(second->Owner().IsDestroyed());
}

TEST(TimeSync, OnlyATimeMovesTheClock) {
    // The first answer yields 2025-01-01 12:00. The others fail in turn by being cut short, by a
    // month 13, by their length and by silence.
    const struct {
        std::optional<std::string> answer;
        const char* reason; // empty: it moves
    } cases[] = {
        {"\n60676 25-01-01 12:00:00 00 0 0 100.0 UTC *\n", ""},
        {"\n60676 25-01-01", "The answer is too short"},
        {"\n60676 25-13-01 12:00:00 00 0 0", "The answer holds no time"},
        {std::string(100000, 'x'), "The server says too much"},
        {{}, "The server took too long"},
    };
    const DateTime now(2025, 6, 1);
    for (const auto& c : cases) {
        LogCapture log;
        Clock::DriveBySteps(now);
        const TimeServer server(c.answer);
        TimeSync& time = MakeClock(server.Port());
        const Task<void> asked = time.GetServerTime();
        while (asked.IsRunning()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // the game goes on meanwhile
            World::Step();
        }
        const std::string reason = c.reason;
        // A failed request leaves the synced time equal to the device time.
        const DateTime expected = reason.empty() ? DateTime(2025, 1, 1, 12) : time.DeviceTime();
        EXPECT_EQ(time.ServerSyncedTime(), expected) << c.answer.value_or("silence").substr(0, 60);
        const std::string error =
            "<color=blue>[TimeSync]</color> Failed to get server time, reason: " + reason;
        EXPECT_EQ(log.Has(error), !reason.empty()) << error;
        // Clears the world between cases, so that the next one begins without the previous
        // TimeSync.
        World::Shutdown();
    }
}

TEST(TimeSync, TimesOfTesters) {
    EXPECT_TRUE(TimeSync::IsValidTime(""));
    // The day comes first, as 31 cannot be a month.
    EXPECT_TRUE(TimeSync::IsValidTime("31/12/2024 7:00 AM"));
    EXPECT_FALSE(TimeSync::IsValidTime("2024-12-31"));
    // The hour is on a twelve-hour clock without a leading zero: 19:05 becomes 7:05 PM.
    EXPECT_EQ(TimeSync::FormatTime(DateTime(2025, 1, 1, 19, 5)), "01/01/2025 7:05 PM");
}
