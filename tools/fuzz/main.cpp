// Hands odd data to everything that reads what strangers, servers and files bring, and names what breaks.
//
//   fuzz [--seconds N] [--first CASE] [--here] [json|records|server|socket|listener ...]
//
// Each target gets so many seconds (60) in processes of its own. A case is known by its number: with --here it is
// played alone in this process, for a debugger. It ends with 1 when anything went wrong.
#include "common/Posts/FeedPost.h"
#include "engine/Core/Describe.h"
#include "engine/Core/ErrorWatch.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Net/HttpListener.h"
#include "engine/Net/WebSocket.h"
#include "engine/Scene/Component.h"
#include "engine/Scene/World.h"
#include "engine/Text/Digest.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/Clock.h"
#include "local/Server/BuiltInServer.h"
#include "local/Server/BuiltInServerSettings.h"
#include "server_client/Wire/ServerRecords.h"

#include <csignal>
#include <cstdio>
#include <netinet/in.h>
#include <sys/mman.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Common;

namespace {

// Makes odd input from a case number, feeds it to a reader and counts the cases that end a
// process. Oddity draws from a random source seeded with that number, so a case can be played
// again. Sweep forks a child that plays case after case through Play while the parent waits; the
// number lies in shared memory, so the parent can name the case a child died in and start the next
// child behind it. A JsonError is a proper refusal, but a failed Require, another exception or a
// case that takes too long ends the child and counts.
constexpr unsigned MostSecondsOfACase = 10;

// Aborts instead of throwing, because Play swallows each JsonError, while Sweep sees the signal
// and counts the case as failed.
void Require(bool holds, const std::string& what) {
    if (holds) return;
    std::fprintf(stderr, "It does not hold that %s.\n", what.c_str());
    std::abort();
}

// ---- What is odd

struct Oddity {
    // Play seeds it with the case number. Everything below draws from it in turn, so one draw more
    // or less changes what later draws give, and a case number noted earlier then stands for other
    // input.
    RandomSource random;

    // True one time in `in`, as Range leaves out its upper end.
    bool Once(int in) { return random.Range(0, in) == 0; }
    template <size_t N>
    std::string Of(const char* const (&texts)[N]) {
        return texts[random.Range(0, int(N))];
    }

    // Gives at most `most` - 1 bytes of any value, zero and broken UTF-8 among them: Bytes(3) is
    // none, one or two.
    std::string Bytes(int most) {
        std::string bytes;
        for (int left = random.Range(0, most); left > 0; left--) bytes += char(random.Next());
        return bytes;
    }
    std::string Number() {
        static constexpr const char* Known[] = {"0",
                                                "1",
                                                "-1",
                                                "2",
                                                "12",
                                                "2147483647",
                                                "-2147483648",
                                                "4294967296",
                                                "9223372036854775807",
                                                "1e18",
                                                "-9223372036854775808",
                                                "18446744073709551616",
                                                "0.5",
                                                "-0.0",
                                                "1e38",
                                                "3.5e38",
                                                "1e308",
                                                "5e-324",
                                                "0.00000000000000000000000000000000e-325",
                                                "0e44",
                                                "1e999",
                                                "4102444800"};
        if (!Once(3)) return Of(Known);
        // Shifting by 0 to 63 bits makes small numbers as common as huge ones; unshifted, nearly
        // all would have close to twenty digits. A shift by 64 would be undefined and is out of
        // range.
        std::string digits = std::to_string(random.Next() >> random.Range(0, 64));
        // The place is never before the first digit, so the number keeps its whole part: "1234"
        // can become "12.034" or "1234.0".
        if (Once(2)) digits.insert(size_t(random.Range(1, int(digits.size()) + 1)), ".0");
        return digits + (Once(3) ? "e" + std::to_string(random.Range(-400, 400)) : "");
    }
    std::string Text() {
        static constexpr const char* Known[] = {"",
                                                "Pim",
                                                "0123456789",
                                                "*",
                                                "{}",
                                                "2026-01-01T12:00:00Z",
                                                "0001-01-01 00:00:00",
                                                "../../etc",
                                                "<size=900>",
                                                "\x1B[2J",
                                                "{0}",
                                                "progression",
                                                "a b",
                                                "\u0301\u0301\u202E",
                                                "-1",
                                                "00:00:00",
                                                "e30="};
        if (Once(20)) return std::string(size_t(random.Range(0, 5000)), 'x');
        return Once(8) ? Number() : Of(Known);
    }
    // Goes through Json so that quotes, control characters and the like are escaped and the result
    // is a well-formed text.
    std::string Quoted() { return Json(Text()).ToText(); }

    std::string Value(int depth = 0) {
        static constexpr const char* Plain[] = {"null", "true", "false", "[]", "{}"};
        // Kinds 6 and 7 are the array and the object, which hold further values. From depth 4 on
        // they can't be drawn, and that ends the recursion.
        const int kind = random.Range(0, depth < 4 ? 8 : 6);
        if (kind < 2) return Quoted();
        if (kind < 5) return Number();
        if (kind < 6) return Of(Plain);
        std::string items;
        // Keys come from the same short list as other texts, so an object can hold one key twice.
        for (int left = random.Range(0, 4); left > 0; left--)
            items += (items.empty() ? "" : ",") + (kind == 6 ? "" : Quoted() + ":") + Value(depth + 1);
        return kind == 6 ? "[" + items + "]" : "{" + items + "}";
    }

    // What such a field would take, and now and then something else.
    std::string For(const ValueType& type, int depth = 0) {
        // The limit on depth is needed for types that contain themselves. Beyond it Value is past
        // its own limit too, and gives a value without members.
        if (Once(30) || depth > 5) return Value(depth);
        const auto listed = [&](const auto& item) {
            std::string items;
            for (int left = random.Range(0, 4); left > 0; left--)
                items += (items.empty() ? "" : ",") + item();
            return items;
        };
        switch (type.kind) {
        case ValueKind::Bool:
            return Once(2) ? "true" : "false";
        case ValueKind::Integer:
        case ValueKind::Real:
            return Number();
        case ValueKind::Text:
            return Quoted();
        case ValueKind::Enumeration: {
            const auto& members = type.enumeration().Members();
            return Json(members[size_t(random.Range(0, int(members.size())))].name).ToText();
        }
        case ValueKind::Record:
        case ValueKind::Pointer:
            // Goes on with the fields of the type pointed to. The depth grows here and not in the
            // overload for a Type, which hands it on as it is.
            return For(*type.type, depth + 1);
        case ValueKind::List:
        case ValueKind::Set:
            return "[" + listed([&] { return For(*type.element, depth + 1); }) + "]";
        case ValueKind::Map:
            return "{" + listed([&] { return Quoted() + ":" + For(*type.element, depth + 1); }) + "}";
        case ValueKind::Optional:
            return For(*type.element, depth + 1);
        default:
            return Value(depth);
        }
    }
    // Leaves out about a quarter of the fields, so readers also meet records in which something is
    // missing.
    std::string For(const Type& type, int depth = 0) {
        std::string members;
        for (const Field& field : type.Fields()) {
            if (Once(4)) continue;
            members +=
                (members.empty() ? "" : ",") + Json(field.name).ToText() + ":" + For(*field.value, depth);
        }
        return "{" + members + "}";
    }

    // Each "~" of a pattern becomes a value. Then a few bytes may change.
    std::string Filled(std::string_view pattern) {
        std::string text;
        // Starting at depth 2 leaves room for two levels of nesting, which keeps requests short.
        for (const char letter : pattern) text += letter == '~' ? Value(2) : std::string(1, letter);
        return text;
    }
    // Three texts in four stay whole, since most damage would be refused by the parser and never
    // reach the code behind it. The others get three changes: a byte gives way to none, one or two
    // random ones, or up to 20 bytes from further ahead are repeated. A text that has become empty
    // ends the loop, as there is no place left to draw.
    std::string Damaged(std::string text) {
        for (int left = Once(4) ? 3 : 0; left > 0 && !text.empty(); left--) {
            const auto at = size_t(random.Range(0, int(text.size())));
            Once(2) ? text.replace(at, 1, Bytes(3)) : text.insert(at, text.substr(at / 2, 20));
        }
        return text;
    }
};

// ---- Who reads it. A JsonError is the right answer to much.

void ReadJson(Oddity& odd) {
    const Json json = Json::Parse(odd.Damaged(odd.Value()));
    Require(Json::Parse(json.ToText()) == json, "the value comes back as it was: " + json.ToText());
}

template <class T>
void ReadPlain(Oddity& odd) {
    T record, back;
    // A refusal here leaves through Play. What was accepted is written and read once more, but not
    // compared.
    FromJson(record, odd.Damaged(odd.For(T::StaticType)));
    FromJson(back, ToJson(record));
}

void ReadRecords(Oddity& odd) {
    // Collected once in each process. Abstract types can't be created, and components are left
    // out.
    static const std::vector<const Type*> types = [] {
        std::vector<const Type*> made;
        std::ranges::copy_if(Type::All(), std::back_inserter(made), [](const Type* type) {
            return !type->IsAbstract() && !type->IsA(Component::StaticType);
        });
        return made;
    }();
    if (odd.Once(10)) return ReadPlain<FeedData>(odd);
    if (odd.Once(10)) return ReadPlain<PlacementData>(odd);
    const Type& type = *types[size_t(odd.random.Range(0, int(types.size())))];
    const std::unique_ptr<Object> record(type.Create()), back(type.Create());
    ReadRecord(type, record.get(), Json::Parse(odd.Damaged(odd.For(type))));
    const std::string written = WriteRecord(type, record.get()).ToText();
    // The first read may refuse its odd input, but what WriteRecord made must be readable. Without
    // this catch Play would take the JsonError for a proper refusal, and the case would pass.
    try {
        ReadRecord(type, back.get(), Json::Parse(written));
    } catch (const JsonError& error) {
        Require(false, "a " + type.Name() + " can be read again: " + error.what());
    }
}

void AskServer(Oddity& odd) {
    // Those of server calls are texts in which the payload stands.
    static constexpr const char* Requests[] = {
        R"(PUT /v2/account {"username":~,"display_name":~,"avatar_url":~,"location":~})",
        R"(POST /v2/account/authenticate/device {"id":~})",
        R"(POST /v2/account/session/refresh {"token":~})",
        R"(POST /v2/account/link/facebook {"token":~})",
        R"(GET /v2/user?ids=~&usernames=~ )",
        R"(GET /v2/friend?limit=~&cursor=~ )",
        R"(POST /v2/storage {"object_ids":[{"collection":"c","key":"k","user_id":~},~]})",
        R"(PUT /v2/storage {"objects":[{"collection":"c","key":~,"value":~,"version":~,"permission_read":~}]})",
        R"(PUT /v2/storage {"objects":[{"collection":"c","key":"k","value":"{\"a\":1e18}","permission_write":~}]})",
        R"(PUT /v2/storage/delete {"object_ids":[{"collection":"c","key":~,"version":~}]})",
        R"(GET /v2/storage/c/~?limit=~&cursor=~ )",
        R"(POST /v2/leaderboard/squad_points {"score":~,"subscore":~,"operator":~,"metadata":~})",
        R"(GET /v2/leaderboard/squad_points?limit=~&cursor=~&owner_ids=~ )",
        R"(POST /v2/rpc/add_mass_rewards {"rewards":~,"value":~})",
        R"(POST /v2/rpc/claim_rewards {"ids":~})",
        R"(POST /v2/rpc/update_public_squad_points {"squadPoints":~})",
        R"(POST /v2/rpc/player_feed_list {"limit":~,"cursor":~})",
        R"(POST /v2/rpc/player_feed_create {"value":"{\"characters\":[{\"id\":\"Pim\"}]}","expiry_time_sec":~,"slots":~})",
        R"(POST /v2/rpc/player_feed_history {"limit":~,"cursor":~})",
        R"(POST /v2/rpc/player_feed_like {"id":~})",
        R"(POST /v2/rpc/public_top_posts {"user_id":~,"limit":~})",
        R"(POST /v2/rpc/event_leaderboard_roll {"event_id":~,"score":~,"tier":~})",
        R"(POST /v2/rpc/event_leaderboard_get {"event_id":~,"id":~})",
        R"(POST /v2/rpc/event_leaderboard_update {"event_id":~,"id":~,"score":~})",
        R"(POST /v2/rpc/event_leaderboard_claim {"event_id":~,"id":~})"};
    auto& server = Local::BuiltInServer::Running();
    static const std::string serverKey = "Basic " + ToBase64(server.ServerKey() + ":");
    // Signs in once in each process; later cases share the session and whatever earlier ones left
    // on the server.
    static const std::string token = Json::Parse(server
                                                     .Answer({"POST",
                                                              "/v2/account/authenticate/device",
                                                              {{"Authorization", serverKey}},
                                                              R"({"id":"0123456789"})"})
                                                     .body)["token"]
                                         .AsText();
    const std::string request = odd.Damaged(odd.Filled(odd.Of(Requests)));
    // Splits at the first two spaces: method, address, body. Damage can remove them. Without any,
    // npos + 1 is 0, so the method is empty and the address starts at the front; without a second
    // one, the body begins behind the last byte and is empty.
    const size_t address = request.find(' ') + 1,
                 body = std::min(request.find(' ', address), request.size() - 1);
    HttpRequest sent{request.substr(0, address), request.substr(address, body - address)};
    // The method was cut with its space, which is absent when the request had none.
    if (sent.method.ends_with(' ')) sent.method.pop_back();
    sent.body = request.substr(body + 1);
    if (sent.url.starts_with("/v2/rpc/")) sent.body = Json(sent.body).ToText();
    // Signing in and refreshing are done with the server key, all else with the token of the
    // session.
    const bool needsKey = sent.url.find("/authenticate/") != sent.url.npos || sent.url.ends_with("/refresh");
    sent.headers = {{"Authorization", needsKey ? serverKey : "Bearer " + token}};

    ErrorWatch errors;
    const Json answer = Json::Parse(server.Answer(sent).body);
    // An answer that reports an error is fine. Only a logged error with this beginning fails the
    // case.
    for (const std::string& error : errors.Take())
        Require(!error.starts_with("The built-in server failed"),
                "the server can answer " + request + ": " + error);
    // The client's readers get the answer whatever was asked, so they also meet shapes meant for
    // others. Each has its own try, or the first refusal would keep the rest from reading. The
    // plus turns the lambdas into plain function pointers, as a list needs one common type.
    for (const auto& read : {+[](const Json& json) { QuorNakama::ServerUser::From(json); },
                             +[](const Json& json) { QuorNakama::StorageObject::From(json); },
                             +[](const Json& json) { QuorNakama::LeaderboardRecordList::From(json); }}) {
        try {
            read(answer);
        } catch (const JsonError&) {
        }
    }
}

std::string Frame(Oddity& odd) {
    // Two thirds are control frames: 8 closes, 9 is a ping and 10 a pong. The rest take any of the
    // sixteen opcodes, reserved ones included.
    const int opcode = odd.Once(3) ? odd.random.Range(0, 16) : odd.random.Range(8, 11);
    std::string payload = odd.Once(2) ? odd.Text() : odd.Bytes(130),
                head(1, char((odd.Once(6) ? 0 : 0x80) | opcode));
    // Now and then the length is a random one that the payload doesn't match.
    const auto size = odd.Once(30) ? odd.random.Next() : uint64_t(payload.size());
    const int bytes = size < 126 ? 0 : size < 65536 ? 2 : 8;
    // Lengths below 126 stand in this byte; 126 and 127 announce two or eight more bytes, highest
    // first. A payload of 200 bytes gives 126 and then 0x00 0xC8. The top bit says that the frame
    // is masked, and is sometimes left out.
    head += char((odd.Once(30) ? 0 : 0x80) | (bytes == 0 ? int(size) : bytes == 2 ? 126 : 127));
    for (int at = bytes - 1; at >= 0; at--) head += char(size >> (at * 8));
    return head + std::string(4, '\0') + payload;
}

void UseSocket(Oddity& odd) {
    int ends[2];
    Require(socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0, ends) == 0, "there are sockets");
    const std::shared_ptr<WebSocket> line = WebSocket::Accept(ends[0]);
    for (int left = odd.random.Range(1, 20); left > 0; left--) {
        const std::string frame = odd.Damaged(Frame(odd));
        // The socket doesn't block, so a full buffer cuts or drops a frame instead of hanging the
        // case. Without MSG_NOSIGNAL, writing to a line that has already closed would kill the
        // process and count as a failure.
        send(ends[1], frame.data(), frame.size(), MSG_NOSIGNAL);
        for (const std::string& message : line->Receive()) line->Send(message);
    }
    close(ends[1]);
    // Reads what is still waiting until the end is noticed. The bound turns a line that never
    // closes into a failed Require.
    for (int left = 1000; left > 0 && line->IsOpen(); left--) line->Receive();
    Require(!line->IsOpen(), "a line ends with its peer");
}

void UseListener(Oddity& odd) {
    static constexpr const char* Requests[] = {
        "GET /~ HTTP/1.1\r\nA: ~\r\n\r\n", "POST / HTTP/1.1\r\nContent-Length: ~\r\n\r\n~",
        "PUT / HTTP/1.1\r\ncontent-length: 12\r\nContent-Length: ~\r\n:\r\n\r\n~~~~~", "~\r\n\r\n",
        "\r\n\r\n\r\n"};
    // Made by the first case in a process and kept for those after it. It answers at once and puts
    // the address into a header, so odd text also passes through the writing of responses.
    static HttpListener listener([](HttpRequest request) {
        TaskSource<HttpResponse> answer;
        answer.SetResult(HttpResponse{200, request.body, {{"Url", request.url}}});
        return answer.GetTask();
    });
    const sockaddr_in address{.sin_family = AF_INET,
                              .sin_port = htons(uint16_t(listener.Port())),
                              .sin_addr = {htonl(INADDR_LOOPBACK)}};
    const int client = socket(AF_INET, SOCK_STREAM, 0);
    Require(connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0, "it listens");
    const std::string request = odd.Damaged(odd.Filled(odd.Of(Requests)));
    // Half of the requests arrive in two pieces with a step between them, so the listener has to
    // keep an unfinished one. Otherwise the second piece is empty.
    const size_t half = odd.Once(2) ? request.size() / 2 : request.size();
    send(client, request.data(), half, MSG_NOSIGNAL);
    World::Step();
    send(client, request.data() + half, request.size() - half, MSG_NOSIGNAL);
    World::Step();
    close(client);
}

// ---- Playing

struct Target {
    std::string_view name;
    void (*play)(Oddity&);
};
constexpr Target Targets[] = {{"json", ReadJson},
                              {"records", ReadRecords},
                              {"server", AskServer},
                              {"socket", UseSocket},
                              {"listener", UseListener}};

void Play(const Target& target, uint64_t number) {
    Oddity odd{RandomSource(number)};
    // Each case sets the alarm anew, which replaces the last one. When it goes off, SIGALRM ends
    // the process, and Sweep reports the case like a crash.
    alarm(MostSecondsOfACase);
    try {
        target.play(odd);
    } catch (const JsonError&) {
    }
}

// Answers how many cases have failed. `number` lies in memory that the processes share.
int Sweep(const Target& target, uint64_t first, int seconds, uint64_t& number) {
    const time_t end = time(nullptr) + seconds;
    int failed = 0;
    for (number = first; time(nullptr) < end; number++) {
        // A child plays many cases, as a fork for each would be slow. If it dies in case 57, the
        // shared number still says 57; the parent reports that, the loop adds one, and the next
        // child begins with 58.
        const pid_t child = fork();
        if (child == 0) {
            for (; time(nullptr) < end; number++) Play(target, number);
            // Leaves without running the exit handlers and destructors of statics that the child
            // has from its parent.
            _exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        // The child ended by itself because the time was up. Leaving here skips the increment, so
        // number - first is the count of cases played.
        if (status == 0) break;
        failed++;
        std::printf("%s, case %llu: %s\n", target.name.data(), (unsigned long long)number,
                    WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "it ends the process");
        // Emptied before the next fork, or the child would inherit the waiting text as well.
        std::fflush(stdout);
    }
    std::printf("%s: %llu cases, %d failed\n", target.name.data(), (unsigned long long)(number - first),
                failed);
    std::fflush(stdout);
    return failed;
}

}

int main(int argc, char** argv) {
    int seconds = 60;
    uint64_t first = 1;
    bool isHere = false;
    std::vector<const Target*> chosen;
    for (int i = 1; i < argc; i++) {
        const std::string_view word = argv[i];
        const auto* target = std::ranges::find(Targets, word, &Target::name);
        if (word == "--here") {
            isHere = true;
        } else if (word == "--seconds" && i + 1 < argc) {
            // A number that can't be read leaves the default. As the last word, without a number,
            // the option falls through to the usage text.
            seconds = ParseNumber<int>(argv[++i]).value_or(seconds);
        } else if (word == "--first" && i + 1 < argc) {
            first = ParseNumber<uint64_t>(argv[++i]).value_or(first);
        } else if (target != std::end(Targets)) {
            chosen.push_back(target);
        } else {
            std::fputs("Usage: fuzz [--seconds N] [--first CASE] [--here] "
                       "[json|records|server|socket|listener ...]\n",
                       stderr);
            return 2;
        }
    }
    if (chosen.empty())
        for (const Target& target : Targets) chosen.push_back(&target);

    Log::SetPrinted(LogLevel::Exception);
    // Time moves with the steps of the world, so a case doesn't depend on the hour at which it is
    // played. Sweep measures its seconds with time() instead.
    Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
    // About 34 years, so the token that AskServer fetches once doesn't run out.
    Local::builtInServerSettings->tokenSeconds = 1 << 30;
    // An ordinary variable would be copied by fork, and the parent would never see how far the
    // child had come.
    auto* number = static_cast<uint64_t*>(
        mmap(nullptr, sizeof(uint64_t), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    int failed = 0;
    for (const Target* target : chosen) {
        if (isHere) {
            // Without a fork the failure happens in this very process, where a debugger can stop
            // at it.
            Play(*target, first);
        } else {
            failed += Sweep(*target, first, seconds, *number);
        }
    }
    return failed == 0 ? 0 : 1;
}
