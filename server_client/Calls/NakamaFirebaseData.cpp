/*
 * Writes the push token, with the time it was taken, as one object in the signed-in player's
 * storage, and reads it back. Both directions use the same collection and key, and the record's
 * description gives the fields their names. Standard exceptions become warnings; a read then
 * answers none.
 */
#include "server_client/Calls/NakamaFirebaseData.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "server_client/Handler/NakamaHandler.h"

namespace QuorNakama {

// The time is taken here, when the record is made, not when it is written to the server.
CloudMessagingData::CloudMessagingData(std::string token)
    : Token(std::move(token)), Timestamp(Clock::UtcNow().UnixSeconds()) {}

DESCRIBE(CloudMessagingData) {
    Field<&Self::Token>("_token").alias = "token";
    Field<&Self::Timestamp>("_timestamp").alias = "timestamp";
}

Task<void> NakamaFirebaseData::SetFirebaseCloudMessagingData(CloudMessagingData data) {
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        co_await connection.Client()->WriteObjects(
            connection.Session, {{FirebaseDataCollection, CloudMessagingDataKey, ToJson(data)}});
        // The log tells of the write but leaves out the token itself.
        Log::Info("The cloud messaging token was written to the server's storage.");
    } catch (const std::exception& error) {
        Log::Warning(
            Format("Error while setting firebase cloud messaging data to Nakama storage: {0}", error.what()));
    }
}

Task<std::optional<CloudMessagingData>> NakamaFirebaseData::GetFirebaseCloudMessagingData() {
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        const std::string userId = connection.Session->UserId();
        const auto objects =
            co_await connection.Client()->ListObjects(connection.Session, FirebaseDataCollection, userId, 1);
        for (const StorageObject& object : objects) {
            // The listing asks for one object of the collection, not for a certain key, so key and
            // owner are both checked before the content is read.
            if (object.Key != CloudMessagingDataKey || object.UserId != userId) continue;
            CloudMessagingData data;
            FromJson(data, object.Value);
            co_return data;
        }
    } catch (const std::exception& error) {
        Log::Warning(Format("Error while getting firebase cloud messaging data from Nakama storage: {0}",
                            error.what()));
    }
    // Reached when no object matched as well as after a logged failure; the caller cannot tell the
    // two apart.
    co_return std::nullopt;
}

}
