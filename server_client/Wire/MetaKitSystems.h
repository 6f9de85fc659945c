#pragma once
#include "server_client/Wire/ServerClient.h"

namespace QuorNakama {

// The player's cohort on an event's board.
struct EventLeaderboard {
    struct Score {
        std::string Id, Username;
        int64_t Rank = 0;
        int64_t Value = 0;
    };

    int64_t Count = 0;
    int64_t MaxCount = 0;
    std::vector<Score> Scores;
    bool CanClaim = false;
};

// The meta-game kit: event boards, over four calls of the server (docs/server-calls.md). It has a client of its own
// and serves one session; it never signs anybody in. Its requests throw what the client's do.
class MetaKitSystems {
public:
    using Board = std::optional<EventLeaderboard>;

    MetaKitSystems(std::shared_ptr<ServerClient> client, SessionPointer session)
        : _client(std::move(client)), _session(std::move(session)) {}

    void AddEventLeaderboards() { _hasEventLeaderboards = true; }
    // Throws when there is no session.
    void Initialize();
    void Shutdown() { _isInitialized = false; }
    bool IsInitialized() const { return _isInitialized; }

    // Raised when the server stops answering the kit, and when it answers again.
    Event<bool> ConnectivityChanged;

    Task<RpcReply> Rpc(std::string id, std::string payload, RequestOptions options);

    Task<Board> RollEventLeaderboard(std::string id, CancelToken canceller);
    Task<Board> GetEventLeaderboard(std::string id, CancelToken canceller);
    Task<Board> ClaimEventLeaderboard(std::string id, CancelToken canceller);
    Task<Board> UpdateEventLeaderboard(std::string id, int64_t score, int64_t subscore,
                                       CancelToken canceller);

private:
    Task<Board> CallBoard(std::string action, Json payload, CancelToken canceller);
    void SetOnline(bool isOnline);

    std::shared_ptr<ServerClient> _client;
    SessionPointer _session;
    bool _hasEventLeaderboards = false;
    bool _isInitialized = false;
    bool _isOnline = true;
};

}
