#pragma once
#include "server_client/Namespaces.h"

#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

namespace Engine {
class Json;
}

// What the game server takes and answers. Each From throws JsonError for a value of the wrong kind.
namespace QuorNakama {

// The server has answered, and the answer is no.
class ServerRefusal : public std::runtime_error {
public:
    ServerRefusal(int statusCode, int grpcStatusCode, const std::string& message)
        : std::runtime_error(message), StatusCode(statusCode), GrpcStatusCode(grpcStatusCode) {}

    // With its kind and both codes.
    std::string FullText() const;

    int StatusCode;
    int GrpcStatusCode;
};

// No answer came, or none that can be read. Whether the server has carried the request out is not known.
class ServerFailure : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

struct ServerUser {
    std::string Id, Username, DisplayName, AvatarUrl, Location, CreateTime, FacebookId, AppleId, GoogleId;
    bool Online = false;

    static ServerUser From(const Json& json);
};

struct ServerAccount {
    ServerUser User;
};

// What is none stays as it is.
struct AccountUpdate {
    std::optional<std::string> Username, DisplayName, AvatarUrl, Location;
};

struct StorageObjectId {
    std::string Collection, Key, UserId;
    std::string Version = {}; // of a deletion: no other one is deleted
};

struct StorageWrite {
    std::string Collection, Key, Value;
    // "*" asks that there be no such object yet. Without a version the object is overwritten unchecked.
    std::optional<std::string> Version;
    int PermissionRead = 1;
    int PermissionWrite = 1;
};

// The acknowledgement of a write is one without a value.
struct StorageObject {
    std::string Collection, Key, UserId, Value, Version, UpdateTime;

    static StorageObject From(const Json& json);
};

enum class LeaderboardOperator { NO_OVERRIDE = 0, BEST = 1, SET = 2, INCREMENT = 3, DECREMENT = 4 };

struct LeaderboardRecord {
    std::string LeaderboardId, OwnerId, Username;
    int64_t Score = 0;
    int64_t Rank = 0;

    static LeaderboardRecord From(const Json& json);
};

struct LeaderboardRecordList {
    std::vector<LeaderboardRecord> Records;      // the top of the board
    std::vector<LeaderboardRecord> OwnerRecords; // of those asked for, in an order that depends on the server

    static LeaderboardRecordList From(const Json& json);
};

struct RpcReply {
    std::string Id;
    std::string Payload;
};

// For the log.
std::string ToText(const RpcReply& reply);

}
