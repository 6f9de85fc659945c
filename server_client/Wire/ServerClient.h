#pragma once
#include "engine/Core/Json.h"
#include "engine/Net/Http.h"
#include "engine/Net/Url.h"
#include "server_client/Wire/NakamaKey.h"
#include "server_client/Wire/ServerRecords.h"
#include "server_client/Wire/ServerSession.h"

namespace Engine {
class WebSocket;
}

namespace QuorNakama {

// For one request. Without retry settings it takes the client's.
struct RequestOptions {
    std::optional<RetryConfiguration> retry;
    CancelToken canceller;
};

// Speaks the game server's protocol, to a server on the network or to the one built in. It knows nothing of the game.
//
// A request that fails throws ServerRefusal, ServerFailure or TaskCancelled; no text of theirs holds a key or a token.
// One that got no answer is sent again, unless it has waited its full time. Sessions are renewed as they run out.
class ServerClient : public std::enable_shared_from_this<ServerClient> {
public:
    // Once the owner is gone, no request of this client ever ends: who waits for one need not look whether it still
    // lives.
    static std::shared_ptr<ServerClient> Create(NakamaKey key, const Object* owner = nullptr);

    double TimeoutSeconds = 10;
    RetryConfiguration GlobalRetryConfiguration;

    // "http://example.org:7350"
    std::string Address() const;
    // Is cancelled after that time: the game's for the built-in server, the device's for any other.
    CancelToken CancelAfter(double milliseconds) const;
    // Writes to the log what keeps this server from being used: once a run, since the game asks again and again.
    void TellOfFault(const std::string& fault) const;

    // The identity is a device's id or a provider's token. Only Facebook has friends to import.
    Task<SessionPointer> Authenticate(AuthTypes type, std::string identity, bool create,
                                      bool importFriends = false);
    Task<void> Link(SessionPointer session, AuthTypes type, std::string identity, bool importFriends = false);
    Task<void> Unlink(SessionPointer session, AuthTypes type, std::string identity);
    Task<void> RefreshSession(SessionPointer session);

    Task<ServerAccount> GetAccount(SessionPointer session);
    Task<void> UpdateAccount(SessionPointer session, AccountUpdate update);
    Task<void> DeleteAccount(SessionPointer session);
    Task<std::vector<ServerUser>> GetUsers(SessionPointer session, std::vector<std::string> ids);
    Task<std::vector<ServerUser>> ListMutualFriends(SessionPointer session, int limit,
                                                    RequestOptions options = {});

    // An empty payload is none.
    Task<RpcReply> Rpc(SessionPointer session, std::string id, std::string payload = {},
                       RequestOptions options = {});
    Task<RpcReply> RpcByHttpKey(std::string id, std::string payload = {}, RequestOptions options = {});

    using Objects = std::vector<StorageObject>;
    Task<Objects> ReadObjects(SessionPointer session, std::vector<StorageObjectId> ids);
    Task<Objects> ListObjects(SessionPointer session, std::string collection, std::string userId, int limit);
    // Writes and deletions are all or nothing.
    Task<Objects> WriteObjects(SessionPointer session, std::vector<StorageWrite> objects,
                               RequestOptions options = {});
    Task<void> DeleteObjects(SessionPointer session, std::vector<StorageObjectId> ids,
                             RequestOptions options = {});

    Task<LeaderboardRecord> WriteLeaderboardRecord(SessionPointer session, std::string id, int64_t score,
                                                   LeaderboardOperator how);
    Task<LeaderboardRecordList> ListLeaderboardRecords(SessionPointer session, std::string id,
                                                       std::vector<std::string> ownerIds, int limit,
                                                       RequestOptions options = {});
    Task<LeaderboardRecordList> ListLeaderboardRecordsAroundOwner(SessionPointer session, std::string id,
                                                                  std::string ownerId, int limit,
                                                                  RequestOptions options = {});

    Task<std::shared_ptr<WebSocket>> OpenSocket(SessionPointer session, bool appearOnline,
                                                double timeoutSeconds, std::string language);

private:
    struct Request {
        std::string method, path;
        Url::Pairs query;
        std::optional<Json> body;
        RequestOptions options;
    };

    ServerClient(NakamaKey key, const Object* owner);
    bool IsBuiltIn() const;
    Task<Json> SendWithKey(Request request);
    Task<Json> SendWithSession(SessionPointer session, Request request);
    Task<Json> Send(Request request, std::string authorization);
    Task<HttpResponse> HandOver(HttpRequest request, CancelToken canceller);
    Task<void> Renew(SessionPointer session);
    Task<void> HaltUnlessOwned() const;

    NakamaKey _key;
    std::optional<Ref<Object>> _owner;
};

}
