/*
 * Checks requests, name look-ups and the small server against peers that refuse, fall silent or
 * misbehave, and that addresses survive escaping. Http::Send returns a Task at once; the answer
 * arrives while the world is stepped, which Await does until the task ends. The servers from
 * RecordingServer are served by the same steps, so the test's own thread must not block while it
 * waits for one. One test runs a bare socket server on a thread instead, and a replaced
 * getaddrinfo plays a name server that doesn't answer.
 */
#include "engine/Net/Url.h"
#include "engine/Net/WebSocket.h"
#include "tests/engine/Net/Network.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace Engine;

namespace {

// For the name "slow.test" alone.
std::atomic<bool> isNameServerSilent = false;
// How many look-ups of "slow.test" are waiting right now.
std::atomic<int> lookUps = 0;

HttpResponse Await(const Task<HttpResponse>& task) {
    // Even a request that is refused at once, like the one for a file, must answer later and not
    // within Send.
    EXPECT_TRUE(task.IsRunning());
    EXPECT_TRUE(StepUntilReceived([&] { return !task.IsRunning(); }));
    return task.Result();
}

}

// Stands before the system's own.
int getaddrinfo(const char* name, const char* service, const addrinfo* wanted, addrinfo** found) {
    // RTLD_NEXT finds the next function of this name after the program's own, which is the
    // system's.
    static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, __func__));
    if (name == nullptr || name != std::string_view("slow.test")) return real(name, service, wanted, found);
    // Look-ups for IPv6 alone count as 0, so a caller that asks twice still adds 1.
    const int count = wanted->ai_family != AF_INET6; // some ask for each kind of address
    lookUps += count;
    // Gives up after 1000 * 10 ms = 10 seconds, so that no thread waits for ever.
    for (int i = 0; i < 1000 && isNameServerSilent; i++)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    lookUps -= count;
    return EAI_AGAIN;
}

TEST(Http, CarriesARequestAndItsAnswer) {
    RecordingServer server;
    server.answer = {404, "not here", {{"X-Reason", "gone"}}};
    const std::string body(300'000, 'x');

    const HttpResponse response = Await(Http::Send(
        {"PUT", server.listener.Address() + "/a?key=secret", {{"Authorization", "Bearer t"}}, body}));

    ASSERT_EQ(server.requests.size(), 1u);
    EXPECT_EQ(server.requests[0].method, "PUT");
    EXPECT_EQ(server.requests[0].url, "/a?key=secret");
    EXPECT_EQ(server.requests[0].Header("authorization"), "Bearer t");
    // Compared within EXPECT_TRUE, as EXPECT_EQ would print both bodies of 300,000 characters on
    // failure.
    EXPECT_TRUE(server.requests[0].body == body);
    EXPECT_EQ(response.body, "not here");
    EXPECT_EQ(response.Header("x-reason"), "gone");
    // A 404 is an answer that arrived, so its status and body can be read like those of any other.
    EXPECT_EQ(response.ErrorText(), "HTTP 404");
}

TEST(Http, AnswersWhateverGoesWrong) {
    RecordingServer server;
    const std::string url = server.listener.Address();
    // This server is gone at the end of the line, and its port with it, while the first server
    // lives on at another one.
    const std::string closed = RecordingServer().listener.Address();
    // Sends the https requests to the recording server as their proxy. Its 403 refuses the tunnel;
    // its 200 grants it, but no TLS handshake follows. The empty no_proxy makes sure that nothing
    // is exempt.
    setenv("https_proxy", url.c_str(), 1);
    setenv("no_proxy", "", 1);
    const struct {
        const char* what;
        HttpRequest request;
        HttpResponse answer;
        HttpFailure failure;
    } cases[] = {
        {"nobody listens", {.url = closed}, {}, HttpFailure::NoConnection},
        {"hangs up", {.url = url}, {}, HttpFailure::Broken},
        {"cut off", {.url = url}, {200, "half", {{"Content-Length", "8"}}}, HttpFailure::Broken},
        {"a proxy refuses", {.url = "https://far.test"}, {403}, HttpFailure::NoConnection},
        {"no handshake", {.url = "https://far.test"}, {200}, HttpFailure::Broken},
        {"huge", {.url = url, .longestAnswer = 100}, {200, std::string(101, 'x')}, HttpFailure::TooLong},
        {"a file", {.url = "file:///etc/hostname"}, {}, HttpFailure::BadRequest},
        {"a header in a header",
         {.url = url, .headers = {{"A", "1\r\nB: 2"}}},
         {200},
         HttpFailure::BadRequest},
    };
    for (const auto& test : cases) {
        server.answer = test.answer;
        const HttpResponse response = Await(Http::Send(test.request));
        EXPECT_EQ(response.failure, test.failure) << test.what;
        EXPECT_FALSE(response.IsSuccess()) << test.what;
    }
    unsetenv("https_proxy");
    // Later tests go past any proxy.
    setenv("no_proxy", "*", 1);
}

TEST(Http, AServerThatHangsHoldsUpNobody) {
    RecordingServer server;
    server.hangs = true;
    CancelSource cancel;
    const Task<HttpResponse> cancelled = Http::Send({.url = server.listener.Address()}, cancel.Token());
    Http::Send(
        {.url = server.listener.Address(), .timeoutSeconds = 3600}); // still under way when the app ends

    // Runs out of time while the two requests before it still hang, so requests don't wait for
    // each other.
    EXPECT_EQ(Await(Http::Send({.url = server.listener.Address(), .timeoutSeconds = 0.05})).failure,
              HttpFailure::TimedOut);
    cancel.Cancel();
    EXPECT_EQ(Await(cancelled).failure, HttpFailure::Cancelled);
}

TEST(Http, AConnectionThatHasDiedUnnoticedHoldsUpNobody) {
    const int server = socket(AF_INET, SOCK_STREAM, 0);
    // Port 0 lets the system choose one; getsockname then tells which.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&address), size), 0);
    getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);
    listen(server, 8);
    std::thread answersOnceOnEach([server] {
        std::vector<int> clients;
        // Answers the first request of each connection and then falls silent. The sockets stay
        // open in the list, so the client gets no sign that its connection is useless.
        for (int client = 0; (client = accept(server, nullptr, nullptr)) >= 0; clients.push_back(client)) {
            char request[1000];
            constexpr std::string_view Answer = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
            recv(client, request, sizeof(request), 0);
            send(client, Answer.data(), Answer.size(), MSG_NOSIGNAL);
        }
        for (const int client : clients) close(client);
    });
    const HttpRequest request{.url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)),
                              .timeoutSeconds = 2};
    EXPECT_EQ(Await(Http::Send(request)).status, 200);
    std::this_thread::sleep_for(std::chrono::milliseconds(2100));
    // Sent down the old connection, this would get no answer and time out after 2 seconds. After
    // the pause a new connection has to be opened.
    EXPECT_EQ(Await(Http::Send(request)).status, 200);
    // Makes the waiting accept fail, which ends the thread's loop. Only after the join is the
    // socket closed, so the thread never uses a closed one.
    shutdown(server, SHUT_RDWR);
    answersOnceOnEach.join();
    close(server);
}

TEST(Http, ANameServerThatHangsHoldsUpNobody) {
    isNameServerSilent = true;
    const Task<std::shared_ptr<WebSocket>> line = WebSocket::Connect("http://slow.test", 0.05);
    Http::Send({.url = "http://slow.test"}); // still under way when the app ends
    // The connection has given up after its 0.05 seconds although its look-up is still stuck.
    EXPECT_TRUE(StepUntilReceived([&] { return lookUps == 2 && !line.IsRunning(); }));
    EXPECT_TRUE(line.IsFailed());
    World::Shutdown();
    // Still 2, so the shutdown didn't wait for the look-ups; they are let go only in the next
    // line.
    EXPECT_EQ(lookUps, 2);
    isNameServerSilent = false;
}

TEST(Http, RudeClientsHoldUpNobody) {
    RecordingServer server;
    const sockaddr_in address{.sin_family = AF_INET,
                              .sin_port = htons(uint16_t(server.listener.Port())),
                              .sin_addr = {htonl(INADDR_LOOPBACK)}};
    const auto connect = [&] {
        const int client = socket(AF_INET, SOCK_STREAM, 0);
        EXPECT_EQ(::connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof(address)), 0);
        // Lets the server accept this client before the next one comes.
        World::Step();
        return client;
    };
    const auto isLeft = [](int client) {
        char byte = 0;
        // Reading 0 bytes means that the server has closed the connection; EAGAIN means that it is
        // open and has nothing to say.
        return recv(client, &byte, 1, MSG_DONTWAIT) >= 0 || errno != EAGAIN;
    };
    std::vector<int> idle;
    for (int i = 0; i < 200; i++) idle.push_back(connect());
    const int endless = connect();
    // Sends header lines without ever ending the headers, until the server drops the client. The
    // sending must not block, as the server runs in this thread's steps, and writing to a closed
    // connection must not raise SIGPIPE.
    for (const std::string line = "a: " + std::string(9000, 'b') + "\r\n"; !isLeft(endless); World::Step())
        send(endless, line.data(), line.size(), MSG_DONTWAIT | MSG_NOSIGNAL);

    EXPECT_EQ(Await(Http::Send({.url = server.listener.Address()})).status, 200);
    // More than half of the 200 silent clients had to make room.
    EXPECT_GT(std::ranges::count_if(idle, isLeft), 100);
    for (const int client : idle) close(client);
    close(endless);
}

TEST(Url, PairsSurviveAQuery) {
    const Url::Pairs pairs = {{"a b", "1&2=3+4%"}, {"é", ""}};
    // "&", "=", "+" and "%" inside a value are escaped, or it would be split or changed on
    // reading. "é" is escaped as its two UTF-8 bytes, and an empty value keeps its "=".
    EXPECT_EQ(Url::ToQuery(pairs), "a%20b=1%262%3D3%2B4%25&%C3%A9=");
    EXPECT_EQ(Url::ParseQuery(Url::ToQuery(pairs)), pairs);
    // "+" is read as a space, while a "%" without two hex digits stays as it is.
    EXPECT_EQ(Url::Unescape("a+b%zz%4"), "a b%zz%4");
}
