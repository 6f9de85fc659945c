/*
 * Calls the server's remote procedures for the feed of posts. Each public call builds a JSON
 * payload and hands it to Call, which turns standard exceptions into an empty reply. Payloads of
 * replies are passed on unread, except that the last successful creation is kept for the run and
 * can be parsed on demand. Only the feed list tries again, and only after the server has refused a
 * cursor.
 */
#include "server_client/Calls/NakamaPlayerFeed.h"

#include "common/Cloud/WireText.h"
#include "common/Json/SerializeJSON.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Text/Format.h"
#include "server_client/Handler/NakamaHandler.h"

namespace QuorNakama {

// With isRefused given, a failure also tells whether the server itself turned the call down or
// something else went wrong, such as the connection. The flag is left alone on success, so the
// caller must set it to false first.
static Task<NakamaPlayerFeed::Reply> Call(std::string id, std::string payload,
                                          std::shared_ptr<bool> isRefused = nullptr) {
    Log::Info("Attempting to call: " + id + (id == NakamaPlayerFeed::PublicTopPostsRPC ? "" : "..."));
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        // The id is passed as a copy or reference and not moved, because both log lines below
        // still need it; the payload is not used again.
        RpcReply reply = co_await connection.Client()->Rpc(connection.Session, id, std::move(payload));
        Log::Info(Format("{0} called successfully: {1}", id, reply));
        co_return reply;
    } catch (const std::exception& error) {
        Log::Info(Format("Error in: {1}: {0}", error.what(), id));
        if (isRefused != nullptr) *isRefused = dynamic_cast<const ServerRefusal*>(&error) != nullptr;
        co_return std::nullopt;
    }
}

static std::string PagePayload(int limit, const std::string& cursor) {
    // The first page is asked for with a null cursor, not an empty text: a limit of 20 gives
    // {"limit":20,"cursor":null}.
    return Wire::ObjectOf({{"limit", limit}, {"cursor", cursor.empty() ? Json() : Json(cursor)}}).ToText();
}

Task<NakamaPlayerFeed::Reply> NakamaPlayerFeed::PlayerFeedListAsync(int limit, std::string cursor) {
    const auto isRefused = std::make_shared<bool>(false);
    // SafeLimit brings the limit into the allowed range first: 3 becomes 5, and 250 becomes 100.
    Reply reply = co_await Call(PlayerFeedListRPC, PagePayload(SafeLimit(limit), cursor), isRefused);
    // The device may have kept it from another server, or from before this one began anew.
    if (*isRefused && !cursor.empty())
        reply = co_await Call(PlayerFeedListRPC, PagePayload(SafeLimit(limit), ""));
    // Reached with no reply when the first call failed for another reason than a refused cursor,
    // or when the second attempt failed too. There is no third.
    if (!reply) Log::Info("Nakama error while fetching feed list. Cache is empty, returning null.");
    co_return reply;
}

Task<NakamaPlayerFeed::Reply> NakamaPlayerFeed::PlayerFeedHistoryAsync(int limit, std::string cursor) {
    // Unlike the feed list, this sends the limit unclamped and does not retry with an empty
    // cursor.
    return Call(PlayerFeedHistoryRPC, PagePayload(limit, cursor));
}

Task<bool> NakamaPlayerFeed::PlayerFeedLikeAsync(std::string id) {
    // Any reply counts as success; its payload is not looked at.
    co_return (co_await Call(PlayerFeedLikeRPC, Wire::ObjectOf({{"id", id}}).ToText())).has_value();
}

Task<NakamaPlayerFeed::Reply> NakamaPlayerFeed::PlayerFeedCreateAsync(PlacementData value,
                                                                      int64_t expiryTimeSec, int slots,
                                                                      int64_t monetizingExpiryTimeSec,
                                                                      int maxCharacterSize) {
    const Json payload = Wire::ObjectOf({{"expiry_time_sec", expiryTimeSec},
                                         {"slots", slots},
                                         {"value", value.ToJsonText()},
                                         {"monetizing_expiry_time_sec", monetizingExpiryTimeSec},
                                         {"max_character_size", maxCharacterSize}});
    Reply reply = co_await Call(PlayerFeedCreateRPC, payload.ToText());
    // A failed creation leaves the previous post's response in place.
    if (reply) *_latestOwnPostResponse = reply;
    co_return reply;
}

Task<NakamaPlayerFeed::Reply> NakamaPlayerFeed::PublicTopPostsAsync(std::string nakamaUserId, int limit) {
    return Call(PublicTopPostsRPC, ToJson(PublicTopPostRequest{std::move(nakamaUserId), limit}));
}

Task<void> NakamaPlayerFeed::DebugPlayerFeedFillAsync(int count) {
    co_await Call(DebugPlayerFeedFillRPC, Wire::ObjectOf({{"count", count}}).ToText());
}

// None if no post was created in this run, or if the kept payload cannot be read as the expected
// type.
std::optional<CreatePostResponsePayload> NakamaPlayerFeed::LatestOwnPostPayload() {
    if (!LatestOwnPostResponse()) return std::nullopt;
    return SerializeJSON::TryFromJson<CreatePostResponsePayload>(LatestOwnPostResponse()->Payload);
}

int NakamaPlayerFeed::SafeRandomLimit() {
    // Uses the same bounds that SafeLimit clamps to.
    return Random::Range(MinLimit, MaxLimit);
}

}
