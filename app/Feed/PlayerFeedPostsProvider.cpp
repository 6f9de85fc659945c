/*
 * Fetches pages of posts from the server and turns each into the order the player sees. Fetch
 * follows a kept cursor, cuts and parses the reply, and hands it to MakePage, which drops unusable
 * posts, mixes the rest by background, puts the player's latest own post in front and adds curated
 * ones. The mixing also watches how many Snorbels the posts have and which sources they come from;
 * those counts are members, so they carry over from page to page. GetData needs the provider to be
 * owned by a shared_ptr.
 */
#include "app/Feed/PlayerFeedPostsProvider.h"

#include "common/Values/Kept.h"
#include "common/Values/Lists.h"
#include "engine/Assets/ContentError.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Text/Format.h"
#include "player/Features/FeatureFlags.h"
#include "player/Inventory/BaseSheetDataContainer.h"
#include "player/Inventory/ResourceService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Tutorials/ITutorials.h"
#include "server_client/Calls/NakamaPlayerFeed.h"

namespace Snorb {

namespace {

bool CanBeShown(const FeedPost& post) {
    Log::Info("Post category: " + post.Category);
    const std::optional<PlacementData> picture = post.GetPlacementData();
    if (!picture) {
        Log::Warning("Skipped player feed post with invalid placement data: '" + post.Value + "'");
    } else if (picture->DataVersionMismatch()) {
        Log::Warning(Format("Skipped player feed post with old data version: '{0}'", picture->DataVersion));
    }
    return picture && !picture->DataVersionMismatch();
}

// The page must already reach beyond the index, so an insertion lands before an existing post and
// Insert can rely on a last post. Chance is drawn only for a page that is long enough.
bool ComesUp(const PlayerFeedPostsProvider::Posts& page, size_t index) {
    return page.size() > index && Random::Value() <= PlayerFeedPostsProvider::CuratedPostAppearChance;
}

bool Insert(PlayerFeedPostsProvider::Posts& page, size_t index, const CuratedPostContainer* container) {
    // False tells the caller that nothing was added, which lets it try another container.
    if (container == nullptr || !container->Post().Enabled) return false;
    FeedPost post = container->Post().CreateFeedPost();
    // A curated post takes its times from the page's last post. That is why the page must not be
    // empty here.
    post.CreateTimeSec = page.back().CreateTimeSec;
    post.ExpiryTimeSec = page.back().ExpiryTimeSec;
    page.insert(page.begin() + std::ptrdiff_t(index), std::move(post));
    return true;
}

}

int PlayerFeedSettings::GetCharacterFrequency(CharacterSource source) const {
    const auto* found =
        FindBy(_characterSourceFrequencies, &CharacterSourceFrequency::CharacterSource, source);
    // The -1 means that the source has no limit; HasDueSource passes over negative frequencies.
    return found != nullptr ? found->Frequency : -1;
}

void PlayerFeedSettings::OnLoaded() {
    for (const CharacterSourceFrequency& row : _characterSourceFrequencies) {
        // A lookup by source yields a single row, so a second one for the same source would go
        // unheeded. Loading fails instead.
        if (std::ranges::count(_characterSourceFrequencies, row.CharacterSource,
                               &CharacterSourceFrequency::CharacterSource) > 1)
            throw ContentError("PlayerFeedSettings", 0,
                               Format("{0} has two frequencies", row.CharacterSource));
    }
}

PlayerFeedPostsProvider::PlayerFeedPostsProvider(DailyCoinsService& dailyCoins, ResourceService& resources,
                                                 CuratedPostService& curatedPosts, ITutorials& tutorials)
    : _playerFeedSettings(RequireTable<PlayerFeedSettings>(PlayerFeedSettingsPath)),
      _dailyCoinsService(dailyCoins), _resourceService(resources), _curatedPostService(curatedPosts),
      _tutorials(tutorials) {}

void PlayerFeedPostsProvider::GetData(int count, Callback callback, ErrorCallback errorCallback) {
    // The coroutine is static and holds this pointer itself, so the provider lives until the
    // answer has been handled.
    Fetch(shared_from_this(), count, std::move(callback), std::move(errorCallback));
}

Task<void> PlayerFeedPostsProvider::Fetch(std::shared_ptr<PlayerFeedPostsProvider> self, int count,
                                          Callback callback, ErrorCallback errorCallback) {
    const std::string cursor = Kept<std::string>(FEED_CURSOR_PLAYER_PREFS_KEY).Get();
    if (!cursor.empty())
        Log::Info("Trying to fetch next player feed data page with cursor: '" + cursor + "'");
    const auto reply = co_await NakamaPlayerFeed::PlayerFeedListAsync(count, cursor);
    if (!reply)
        co_return errorCallback(
            Format("Failed to get player feed page count: '{0}', cursor: '{1}'", count, cursor));

    FeedData data;
    try {
        FromJson(data, reply->Payload);
    } catch (const JsonError&) {
        co_return errorCallback(
            Format("Failed to parse player feed page response count: '{0}', cursor: '{1}', payload: '{2}'",
                   count, cursor, reply->Payload));
    }
    // Stored only after the reply could be parsed, so an unreadable page is asked for again. It is
    // stored before MakePage, so a page that fails there is not fetched a second time.
    Kept<std::string>(FEED_CURSOR_PLAYER_PREFS_KEY).Set(data.cursorBase64Data);
    // Not every server heeds the limit.
    data.posts.resize(std::min(data.posts.size(), size_t(NakamaPlayerFeed::SafeLimit(count))));

    Posts page;
    try {
        page = self->MakePage(std::move(data.posts));
    } catch (const std::exception& error) {
        co_return errorCallback(
            Format("Failed to get player feed data page error: '{0}', count: '{1}'", error.what(), count));
    }
    callback(std::move(page));
}

PlayerFeedPostsProvider::Posts PlayerFeedPostsProvider::MakePage(Posts posts) {
    // Filtering comes first, so the sorting and its counters see only posts that will be shown.
    std::erase_if(posts, std::not_fn(CanBeShown));
    Posts page = SortFeedPostList(posts);
    if (DailyCoinsService::HasLatestOwnPost()) {
        if (const std::optional<FeedPost> own = _dailyCoinsService.TryGetLatestOwnPost()) {
            Log::Info("Inserting latest own post to feed: '" +
                      own->GetPlacementData().value_or(PlacementData()).PrintCharacters() + "'");
            // Inserted after the sorting, so the own post stays in front and leaves the counts of
            // Snorbels and sources untouched.
            page.insert(page.begin(), *own);
            _dailyCoinsService.HandleOwnPost(&*own);
        } else {
            Log::Warning("Failed to insert latest own post to feed");
        }
    }
    // The call inside the log line does the inserting, so removing the log would also remove the
    // curated posts.
    Log::Info(Format("Inserted {0} curated posts to page", TryInsertCuratedPosts(page)));
    return page;
}

// One post of each background in turn, until none is left.
PlayerFeedPostsProvider::Posts PlayerFeedPostsProvider::SortFeedPostList(const Posts& posts) {
    using Group = std::pair<std::string, Candidates>;
    // A vector keeps the backgrounds in the order in which they first appear, and the rounds below
    // follow it.
    std::vector<Group> groups;
    for (const FeedPost& post : posts) {
        const PlacementData picture = post.GetPlacementData().value_or(PlacementData());
        Group* group = FindBy(groups, &Group::first, picture.SafeBackgroundId());
        // Growing the vector can move the groups, so the pointer is looked up anew for each post
        // and not kept.
        if (group == nullptr) group = &groups.emplace_back(picture.SafeBackgroundId(), Candidates());
        // The candidate points into posts, which must stay unchanged until the sorting is done. It
        // gets one source per placed character, so the number of sources is also the number of
        // Snorbels.
        Candidate& candidate = group->second.emplace_back(Candidate{&post, {}});
        for (const PlacedCharacter& character : picture.Characters)
            candidate.sources.push_back(_resourceService.GetCharacterSource(character.Id));
    }

    Posts sorted;
    // Each round takes one post from every group that still has some. With A, B, C on one
    // background and D on another, the order is A, D, B, C as long as TakeNext finds no reason to
    // pass over the first.
    while (sorted.size() < posts.size()) {
        for (auto& [background, candidates] : groups) {
            if (!candidates.empty()) sorted.push_back(TakeNext(candidates));
        }
    }
    return sorted;
}

// Expects at least one candidate. It starts from the first, and two rules may move the choice: too
// many posts in a row with the same number of Snorbels, and then a source that is due.
const FeedPost& PlayerFeedPostsProvider::TakeNext(Candidates& candidates) {
    const auto isLikeTheLast = [this](const Candidate& candidate) {
        return std::ssize(candidate.sources) == _previousPostsCharacterCount;
    };
    auto chosen = candidates.begin();
    // With a limit of 2, two repeats of a three-Snorbel post and candidates of 3, 3 and 1, the
    // last is chosen and the streak is 0. If all have three, the first stays chosen and the streak
    // begins again at 1.
    if (_sameCharacterCountAmountInARow >= _playerFeedSettings.MaxSameCharactersCountInRow()) {
        if (const auto other = std::ranges::find_if_not(candidates, isLikeTheLast); other != candidates.end())
            chosen = other;
        _sameCharacterCountAmountInARow = 0;
    }
    // Has to run before _previousPostsCharacterCount is overwritten below, since the comparison is
    // with the post before.
    _sameCharacterCountAmountInARow = isLikeTheLast(*chosen) ? _sameCharacterCountAmountInARow + 1 : 0;

    // HasDueSource resets counters as it checks. The search ends at the first due candidate, so
    // sources of later candidates keep their counts.
    const auto due = std::ranges::find_if(
        candidates, [this](const Candidate& candidate) { return HasDueSource(candidate); });
    if (due != candidates.end()) chosen = due;

    for (const CharacterSource source : chosen->sources) _characterSourceCount[source]++;
    _previousPostsCharacterCount = int(chosen->sources.size());
    // Taken before the erase, which invalidates chosen. The post itself lies in the caller's list
    // and stays valid.
    const FeedPost& post = *chosen->post;
    candidates.erase(chosen);
    return post;
}

// The sources that are due begin their count anew.
bool PlayerFeedPostsProvider::HasDueSource(const Candidate& candidate) {
    bool isDue = false;
    for (const CharacterSource source : candidate.sources) {
        const int frequency = _playerFeedSettings.GetCharacterFrequency(source);
        // With a frequency of 3, a count of 4 makes the source due and sets it to 0; TakeNext then
        // counts the chosen post, which makes it 1. A second Snorbel of that source in the same
        // post finds 0 and changes nothing.
        if (frequency < 0 || _characterSourceCount[source] <= frequency) continue;
        _characterSourceCount[source] = 0;
        isDue = true;
    }
    return isDue;
}

int PlayerFeedPostsProvider::TryInsertCuratedPosts(Posts& page) const {
    // During a tutorial its own post is the sole candidate and chance plays no part; the result
    // converts to 0 or 1.
    if (_tutorials.IsPlayingTutorial())
        return page.size() > TutorialPostAppearIndex &&
               Insert(page, TutorialPostAppearIndex, _curatedPostService.GetPimTutorialPost());

    int inserted = 0;
    const auto& general = _curatedPostService.GetCuratedFeedContainerList();
    if (FeatureFlags::ShowCuratedPostsInFeed && ComesUp(page, CuratedPostAppearIndex) && !general.empty()) {
        const auto index = size_t(Random::Range(0, 4));
        // The drawn index may lie beyond a short list, in which case nothing is inserted: with two
        // posts, a draw of 2 adds none.
        inserted += index < general.size() && Insert(page, CuratedPostAppearIndex, general[index]);
    }
    const auto insertSeasons = [&](bool isShown, const CuratedPostContainer* container) {
        return isShown && ComesUp(page, NewSeasonAppearIndex) &&
               Insert(page, NewSeasonAppearIndex, container);
    };
    // The second call runs only if the first inserted nothing, be it for its flag, chance, a
    // missing container or a disabled post. It then draws its own chance, and at most one season
    // post joins the page.
    inserted += insertSeasons(FeatureFlags::ShowNewSeasonPostsInFeed,
                              _curatedPostService.GetCurrentSeasonNewPost()) ||
                insertSeasons(FeatureFlags::ShowGeneralSeasonPostsInFeed,
                              _curatedPostService.GetCurrentSeasonCuratedPost());
    return inserted;
}

DESCRIBE(PlayerFeedSettings) {
    Field<&Self::_maxSameSameCharactersCountInRow>();
    Field<&Self::_characterSourceFrequencies>();
}

}
