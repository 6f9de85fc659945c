#pragma once
#include "common/Json/ReadableList.h"
#include "common/Posts/PlacementData.h"

// What the game server's feed and profile calls take and answer (docs/server-calls.md).
namespace Common {

enum class CustomCuratedPostType { None = 0, SeasonPromo = 1, NewSeasonOnNow = 2 };

// One post as the server stores it. Nothing here throws: what can't be read is logged and answered with none or -1.
struct FeedPost {
    RECORD(FeedPost)

    std::string Id;
    std::string UserId;
    int Slots = 0;
    std::string Value;         // the picture, as JSON
    std::string CreateTimeSec; // Unix seconds
    std::string ExpiryTimeSec;
    int64_t LikeCount = 0;
    std::string Category;
    CustomCuratedPostType CuratedPostType = CustomCuratedPostType::None; // never sent

    // Parsed anew by every call.
    std::optional<PlacementData> GetPlacementData() const { return ParsePlacementData(Value); }
    void SetPlacementData(const PlacementData& data);
    bool ValidPlacementData() const { return GetPlacementData().has_value(); }

    std::optional<std::string> CreateTimeStamp() const { return ParseTimeStamp(CreateTimeSec); }
    int64_t CreateTimeStampNumber() const { return ParseTimeStampNumber(CreateTimeSec); }
    std::optional<std::string> ExpiryTimeStamp() const { return ParseTimeStamp(ExpiryTimeSec); }
    int64_t ExpiryTimeStampNumber() const { return ParseTimeStampNumber(ExpiryTimeSec); }

    std::optional<PlacementData> ParsePlacementData(std::string_view json) const;
    static std::optional<std::string> ParseTimeStamp(std::string_view text);
    static int64_t ParseTimeStampNumber(std::string_view text);
};

// A page of the feed, or of the player's own posts.
struct FeedData {
    RECORD(FeedData)

    ReadableList<FeedPost> posts;
    std::string cursorBase64Data;
    bool restarted = false;

    bool HasNext() const { return !cursorBase64Data.empty(); }
    // Those whose picture can be read.
    std::vector<FeedPost> SafePosts() const;
    void ValidatePosts() { posts = SafePosts(); }
    std::string PrintCharacters() const;
};

struct CreatePostResponsePayload {
    RECORD(CreatePostResponsePayload)
    std::optional<FeedPost> Post;
};

struct PublicTopPostRequest {
    RECORD(PublicTopPostRequest)
    std::string UserId;
    int Limit = 0;
};

struct PublicTopPostsData {
    RECORD(PublicTopPostsData)
    ReadableList<FeedPost> Posts;
};

struct PublicProfile {
    RECORD(PublicProfile)
    int SquadPoints = 0;
};

struct UpdateSquadPointsRequest {
    RECORD(UpdateSquadPointsRequest)
    int SquadPoints = 0;
};

struct UpdateSquadPointsResponse {
    RECORD(UpdateSquadPointsResponse)
    std::string UserId;
    int SquadPoints = 0;
};

}
