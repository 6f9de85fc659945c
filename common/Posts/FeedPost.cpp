/*
 * Turns the text fields of a post into values that the game can use, and maps the feed and profile
 * records to their JSON keys. The picture is kept only as text in Value: reading parses it,
 * setting writes it anew. Timestamps go through ParseTimeStampNumber, whose -1 becomes none in
 * ParseTimeStamp. FeedData filters and prints its posts by the same parsing.
 */
#include "common/Posts/FeedPost.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/DateTime.h"

namespace Common {

std::optional<PlacementData> FeedPost::ParsePlacementData(std::string_view json) const {
    const size_t first = json.find_first_not_of(" \t\r\n");
    // Empty text, or text that doesn't start an object, such as "null", gives none without a log
    // entry; only a failure inside an object is logged.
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
    // The limits are brought down to seconds, as bringing the number up to milliseconds could
    // overflow for a huge input. Thanks to this check, ParseTimeStamp converts only seconds within
    // DateTime's range.
    if (*seconds < DateTime::MinValue().UnixMilliseconds() / 1000 ||
        *seconds > DateTime::MaxValue().UnixMilliseconds() / 1000) {
        Log::Warning(Format("Failed to parse timestamp, value out of range: '{0}' -> '{1}'", text, *seconds));
        return -1;
    }
    return *seconds;
}

std::optional<std::string> FeedPost::ParseTimeStamp(std::string_view text) {
    const int64_t seconds = ParseTimeStampNumber(text);
    // A negative number counts as a failure here, so a time before 1970 gives none even where
    // ParseTimeStampNumber returns it; "0" still gives the start of 1970.
    return seconds < 0 ? std::nullopt : std::optional(ToText(DateTime::FromUnixSeconds(seconds)));
}

std::vector<FeedPost> FeedData::SafePosts() const {
    std::vector<FeedPost> safe;
    // Parses each picture just to test it. The posts kept are copies in their old order, with the
    // picture still as text.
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
    Field<&Self::Id>("id");
    Field<&Self::UserId>("user_id");
    Field<&Self::Slots>("slots");
    Field<&Self::Value>("value");
    Field<&Self::CreateTimeSec>("create_time_sec");
    Field<&Self::ExpiryTimeSec>("expiry_time_sec");
    Field<&Self::LikeCount>("like_count");
    Field<&Self::Category>("category");
}

DESCRIBE(FeedData) {
    Field<&Self::posts>();
    Field<&Self::cursorBase64Data>("cursor");
    Field<&Self::restarted>();
}

DESCRIBE(CreatePostResponsePayload) {
    Field<&Self::Post>("post");
}

DESCRIBE(PublicTopPostRequest) {
    Field<&Self::UserId>("user_id");
    Field<&Self::Limit>("limit");
}

DESCRIBE(PublicTopPostsData) {
    Field<&Self::Posts>("posts");
}

// The profile records spell their keys in camel case, unlike "user_id" and its like in the feed's.
DESCRIBE(PublicProfile) {
    Field<&Self::SquadPoints>("squadPoints");
}

DESCRIBE(UpdateSquadPointsRequest) {
    Field<&Self::SquadPoints>("squadPoints");
}

DESCRIBE(UpdateSquadPointsResponse) {
    Field<&Self::UserId>("userId");
    Field<&Self::SquadPoints>("squadPoints");
}

}
