#pragma once
#include "engine/Core/Object.h"
#include "engine/Tasks/Task.h"
#include "server_client/Namespaces.h"

namespace QuorNakama {

// The token by which push messages reach this device. Never log it.
struct CloudMessagingData {
    RECORD(CloudMessagingData)

    CloudMessagingData() = default;
    // Of this moment.
    explicit CloudMessagingData(std::string token);

    std::string Token;
    int Timestamp = 0; // Unix seconds
};

// Keeps that token on the game server, which sends the messages. Failures are only logged.
class NakamaFirebaseData {
public:
    static constexpr const char* FirebaseDataCollection = "firebase_data";
    static constexpr const char* CloudMessagingDataKey = "cloud_messaging_data";

    // Nobody needs to wait for it.
    static Task<void> SetFirebaseCloudMessagingData(CloudMessagingData data);
    static Task<std::optional<CloudMessagingData>> GetFirebaseCloudMessagingData();
};

}
