/*
 * Holds the content records for ready-made posts and the service that picks among them. A post's
 * record is wrapped in an asset, the registry refers to such assets in a general list, two lists
 * by season and a tutorial slot, and the service adds the current season to the lookup. The feed
 * gets a fresh FeedPost from the record, which itself stays unchanged.
 */
#pragma once
#include "app/Feed/FeedTables.h"
#include "common/Posts/FeedPost.h"

// The posts that come with the game: content/tables/Feed.

namespace Snorb {

class SeasonProgressService;

struct CuratedPlacementData {
    RECORD(CuratedPlacementData)
    std::vector<CuratedPlacedCharacter> Characters;
    std::vector<CuratedPlacedSticker> Stickers;
    std::string BackgroundId;
    // Content that gives no version counts as being of the current one.
    int DataVersion = PlacementData::CurrentDataVersion;

    PlacementData ConvertToPlacementData() const;
};

struct CuratedPost {
    RECORD(CuratedPost)
    static constexpr int MinLikeCount = 100, MaxLikeCount = 299;

    std::string Id;
    bool Enabled = true;
    std::string UserId;
    int64_t LikeCount = 0; // without any, a number is drawn each time
    Common::CustomCuratedPostType CustomCuratedPostType = Common::CustomCuratedPostType::None;
    CuratedPlacementData PlacementData;

    FeedPost CreateFeedPost() const;
    static int GetRandomLikeCount();
};

// Makes a post an asset of its own, so that several lists can refer to the same one.
class CuratedPostContainer : public DataAsset {
    DESCRIBED(CuratedPostContainer, DataAsset)
public:
    const CuratedPost& Post() const { return _post; }

private:
    CuratedPost _post;
};

struct PostBySeasonIndex {
    RECORD(PostBySeasonIndex)
    int Index = 0;
    Ref<CuratedPostContainer> Post;
};

class CuratedPostRegistry : public DataAsset {
    DESCRIBED(CuratedPostRegistry, DataAsset)
public:
    using Containers = std::vector<Ref<CuratedPostContainer>>;

    // Null when the content sets no tutorial post.
    const CuratedPostContainer* PimTutorialCuratedPost() const { return _pimTutorialCuratedPost; }
    const Containers& CuratedPostContainers() const { return _curatedPostContainers; }
    // Both season lookups return null for a season without a post, so callers must check.
    const CuratedPostContainer* GetNewSeasonCuratedPost(int seasonIndex) const;
    const CuratedPostContainer* GetSeasonCuratedPost(int seasonIndex) const;

protected:
    // Throws a ContentError when a season stands twice in the same list.
    void OnLoaded() override;

private:
    Ref<CuratedPostContainer> _pimTutorialCuratedPost;
    Containers _curatedPostContainers;
    // A season's index occurs at most once in each list once loading has succeeded.
    std::vector<PostBySeasonIndex> _newSeasonPosts, _seasonCuratedPosts;
};

// Which of them fit now. Those of the season are none while no season runs.
class CuratedPostService {
public:
    // Keeps references to both, so they must outlive the service.
    CuratedPostService(const CuratedPostRegistry& registry, SeasonProgressService& seasons)
        : _curatedPostRegistry(registry), _seasonProgressService(seasons) {}

    const CuratedPostRegistry::Containers& GetCuratedFeedContainerList() const {
        return _curatedPostRegistry.CuratedPostContainers();
    }
    const CuratedPostContainer* GetPimTutorialPost() const {
        return _curatedPostRegistry.PimTutorialCuratedPost();
    }
    const CuratedPostContainer* GetCurrentSeasonCuratedPost() const {
        return _curatedPostRegistry.GetSeasonCuratedPost(SeasonIndex());
    }
    const CuratedPostContainer* GetCurrentSeasonNewPost() const {
        return _curatedPostRegistry.GetNewSeasonCuratedPost(SeasonIndex());
    }

private:
    // The running season's index, or -1, which leads both season lookups to null.
    int SeasonIndex() const;

    const CuratedPostRegistry& _curatedPostRegistry;
    SeasonProgressService& _seasonProgressService;
};

}
