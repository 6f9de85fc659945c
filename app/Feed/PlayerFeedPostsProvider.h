#pragma once
#include "app/Feed/CuratedPosts.h"
#include "app/Feed/Swiping/SocialSwipeFeedList.h"
#include "engine/Tasks/Task.h"

namespace Snorb {

class ITutorials;
class DailyCoinsService;
class ResourceService;

// How a page of the feed is mixed.
class PlayerFeedSettings : public DataAsset {
    DESCRIBED(PlayerFeedSettings, DataAsset)
public:
    int MaxSameCharactersCountInRow() const { return _maxSameSameCharactersCountInRow; }
    int GetCharacterFrequency(CharacterSource source) const; // -1 where it has none

protected:
    void OnLoaded() override;

private:
    int _maxSameSameCharactersCountInRow = 2;
    std::vector<CharacterSourceFrequency> _characterSourceFrequencies;
};

// Fetches the feed page by page, from where this device last stopped. It drops what can't be shown, mixes the rest for
// variety, and adds the player's newest post and the game's own. Its list owns it.
class PlayerFeedPostsProvider : public ISocialSwipeFeedProvider<FeedPost>,
                                public std::enable_shared_from_this<PlayerFeedPostsProvider> {
public:
    using Posts = std::vector<FeedPost>;

    static constexpr const char* PlayerFeedSettingsPath = "GameData/PlayerFeedSettings";
    static constexpr const char* FEED_CURSOR_PLAYER_PREFS_KEY = "FEED_CURSOR";
    static constexpr float CuratedPostAppearChance = 0.5f;
    static constexpr size_t CuratedPostAppearIndex = 4, NewSeasonAppearIndex = 3, TutorialPostAppearIndex = 1;

    PlayerFeedPostsProvider(DailyCoinsService& dailyCoins, ResourceService& resources,
                            CuratedPostService& curatedPosts, ITutorials& tutorials);

    void GetData(int count, Callback callback, ErrorCallback errorCallback) override;
    Posts SortFeedPostList(const Posts& posts);
    int TryInsertCuratedPosts(Posts& page) const;

private:
    struct Candidate {
        const FeedPost* post;
        std::vector<CharacterSource> sources; // one for each character
    };
    using Candidates = std::vector<Candidate>;

    static Task<void> Fetch(std::shared_ptr<PlayerFeedPostsProvider> self, int count, Callback callback,
                            ErrorCallback errorCallback);
    Posts MakePage(Posts posts);
    const FeedPost& TakeNext(Candidates& candidates);
    bool HasDueSource(const Candidate& candidate);

    const PlayerFeedSettings& _playerFeedSettings;
    DailyCoinsService& _dailyCoinsService;
    ResourceService& _resourceService;
    CuratedPostService& _curatedPostService;
    ITutorials& _tutorials;

    std::map<CharacterSource, int> _characterSourceCount;
    int _previousPostsCharacterCount = -1, _sameCharacterCountAmountInARow = 0;
};

}
