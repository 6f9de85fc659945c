#pragma once
#include "common/Posts/FeedPost.h"
#include "engine/Core/AppStatic.h"
#include "engine/Tasks/Task.h"
#include "server_client/Wire/ServerRecords.h"

namespace QuorNakama {

// The server's calls for the feed of posts. Each hands back the reply as it came, or none when the call failed for
// whatever reason; none throws. An empty cursor asks for the first page.
class NakamaPlayerFeed {
public:
    static constexpr const char* PlayerFeedListRPC = "player_feed_list";
    static constexpr const char* PlayerFeedLikeRPC = "player_feed_like";
    static constexpr const char* PlayerFeedCreateRPC = "player_feed_create";
    static constexpr const char* PlayerFeedHistoryRPC = "player_feed_history";
    static constexpr const char* PublicTopPostsRPC = "public_top_posts";
    static constexpr const char* DebugPlayerFeedFillRPC = "debug_player_feed_fill";
    static constexpr int MinLimit = 5;
    static constexpr int MaxLimit = 100;

    using Reply = std::optional<RpcReply>;

    // The payload is a FeedData.
    static Task<Reply> PlayerFeedListAsync(int limit, std::string cursor);
    static Task<Reply> PlayerFeedHistoryAsync(int limit, std::string cursor);
    static Task<bool> PlayerFeedLikeAsync(std::string id);
    // A CreatePostResponsePayload.
    static Task<Reply> PlayerFeedCreateAsync(PlacementData value, int64_t expiryTimeSec, int slots,
                                             int64_t monetizingExpiryTimeSec, int maxCharacterSize);
    // A PublicTopPostsData.
    static Task<Reply> PublicTopPostsAsync(std::string nakamaUserId, int limit);
    static Task<void> DebugPlayerFeedFillAsync(int count);

    // Of the last post that was created in this run.
    static const Reply& LatestOwnPostResponse() { return *_latestOwnPostResponse; }
    static std::optional<CreatePostResponsePayload> LatestOwnPostPayload();

    static int SafeLimit(int limit) { return std::clamp(limit, MinLimit, MaxLimit); }
    static int SafeRandomLimit();

private:
    static inline AppStatic<Reply> _latestOwnPostResponse;
};

}
