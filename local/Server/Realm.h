#pragma once
#include "common/Cloud/WireText.h"
#include "engine/Net/Url.h"
#include "engine/Net/WebSocket.h"
#include "local/Server/Database.h"

#include <list>

namespace Local {

// All that the built-in server keeps, and the few things that each of its parts needs.
class Realm {
public:
    // An empty path keeps it in memory.
    explicit Realm(const std::string& path);

    Database db;
    // The open sockets of players.
    struct Presence {
        std::string userId;
        std::shared_ptr<WebSocket> socket;
        bool isShown;
    };
    std::list<Presence> presences;
    // A provider's code is spent also by a request that is then refused.
    std::set<std::string> spentCodes;

    // The server's times are Unix milliseconds.
    static int64_t Now();
    static constexpr int64_t Hour = 3'600'000;
    static constexpr int64_t Day = 24 * Hour;
    // "2024-03-05T17:04:09Z"
    static std::string TimeText(const Json& time);

    // Drawn at random when it is first asked for, and kept.
    std::string Secret(const char* name);
    // Whole numbers by name; 0 at first.
    int64_t Counter(const char* name);
    void SetCounter(const char* name, int64_t value);
    // In the form of a UUID, and like the seeds the same in every equal run: they are no secrets.
    std::string NewId();
    static std::string IdOf(std::string_view text);
    static uint64_t SeedOf(std::string_view text);
};

// One request, as the part that answers it sees it.
struct Call {
    Realm& realm;
    Database& db;
    std::string userId, username;   // of its token; empty without one
    std::vector<std::string> names; // what stood for the stars of its route
    Url::Pairs query;
    Json body; // of a server call: its payload

    std::vector<std::string> QueryList(std::string_view name) const;
    std::string Query(std::string_view name) const;
    // The query's limit, or a refusal where it is not between 1 and the most.
    int Limit(int most, int otherwise) const;
};

// Ends a request with a no, and undoes what it has done.
class Refusal : public std::runtime_error {
public:
    Refusal(Wire::Code code, const std::string& message) : std::runtime_error(message), code(code) {}
    int HttpStatus() const;

    Wire::Code code;
};

// An answer's object, which leaves out what is 0, false or empty.
Json Sparse(std::initializer_list<Json::Member> members);
// A 64-bit number, which an answer writes as a text.
Json Wide(int64_t number);

}
