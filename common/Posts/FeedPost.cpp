#include "common/Posts/FeedPost.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/DateTime.h"

namespace Common {

std::optional<PlacementData> FeedPost::ParsePlacementData(std::string_view json) const {
    const size_t first = json.find_first_not_of(" \t\r\n");
    if (first == json.npos || json[first] != '{') return std::nullopt;
    try {
        PlacementData data;
        FromJson(data, json);
        return data;
    } catch (const JsonError& error) {
        Log::Error(
            Format("Failed to deserialize PlacementData for post id '{0}', error: {1}", Id, error.what()));
        return std::nullopt;
    }
}

void FeedPost::SetPlacementData(const PlacementData& data) {
    Value = data.ToJsonText();
    Log::Info("Set PlayerFeedPostData from PlacementData: '" + Value + "'");
}

int64_t FeedPost::ParseTimeStampNumber(std::string_view text) {
    if (text.empty()) return -1;
    const std::optional<int64_t> seconds = ParseNumber<int64_t>(text);
    if (!seconds) {
        Log::Warning(Format("Failed to parse timestamp from: '{0}'", text));
        return -1;
    }
    if (*seconds < DateTime::MinValue().UnixMilliseconds() / 1000 ||
        *seconds > DateTime::MaxValue().UnixMilliseconds() / 1000) {
        Log::Warning(Format("Failed to parse timestamp, value out of range: '{0}' -> '{1}'", text, *seconds));
        return -1;
    }
    return *seconds;
}

std::optional<std::string> FeedPost::ParseTimeStamp(std::string_view text) {
    const int64_t seconds = ParseTimeStampNumber(text);
    return seconds < 0 ? std::nullopt : std::optional(ToText(DateTime::FromUnixSeconds(seconds)));
}

std::vector<FeedPost> FeedData::SafePosts() const {
    std::vector<FeedPost> safe;
    std::ranges::copy_if(posts, std::back_inserter(safe), &FeedPost::ValidPlacementData);
    return safe;
}

std::string FeedData::PrintCharacters() const {
    std::string text = posts.empty() ? "POSTS LIST EMPTY" : "";
    for (const FeedPost& post : posts) {
        const std::optional<PlacementData> data = post.GetPlacementData();
        text += data ? data->PrintCharacters() + ", " : "PLACEMENT DATA NULL";
    }
    return text;
}

DESCRIBE(FeedPost) {
    Field("id", &Self::Id);
    Field("user_id", &Self::UserId);
    Field("slots", &Self::Slots);
    Field("value", &Self::Value);
    Field("create_time_sec", &Self::CreateTimeSec);
    Field("expiry_time_sec", &Self::ExpiryTimeSec);
    Field("like_count", &Self::LikeCount);
    Field("category", &Self::Category);
}

DESCRIBE(FeedData) {
    Field("posts", &Self::posts);
    Field("cursor", &Self::cursorBase64Data);
    Field("restarted", &Self::restarted);
}

DESCRIBE(CreatePostResponsePayload) {
    Field("post", &Self::Post);
}

DESCRIBE(PublicTopPostRequest) {
    Field("user_id", &Self::UserId);
    Field("limit", &Self::Limit);
}

DESCRIBE(PublicTopPostsData) {
    Field("posts", &Self::Posts);
}

DESCRIBE(PublicProfile) {
    Field("squadPoints", &Self::SquadPoints);
}

DESCRIBE(UpdateSquadPointsRequest) {
    Field("squadPoints", &Self::SquadPoints);
}

DESCRIBE(UpdateSquadPointsResponse) {
    Field("userId", &Self::UserId);
    Field("squadPoints", &Self::SquadPoints);
}

}
