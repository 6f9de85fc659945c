/*
 * Turns posts written as content into the feed posts the game shows, and finds the one that
 * belongs to a season. The registry checks its season lists when it is loaded, so that a later
 * lookup by index has one possible answer. The service supplies that index from the running
 * season.
 */
#include "app/Feed/CuratedPosts.h"

#include "common/Values/Lists.h"
#include "engine/Assets/ContentError.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Text/Format.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

namespace {

// Copies the fields that characters and stickers share. The returned reference holds only until
// the list grows again, so the callers set their one remaining field, Type or Scale, at once.
template <class Placed, class Curated>
Placed& AddPlaced(std::vector<Placed>& list, const Curated& curated) {
    Placed& placed = list.emplace_back();
    placed.Id = curated.Id;
    placed.PostId = curated.PostId;
    placed.X = curated.X;
    placed.Y = curated.Y;
    placed.Order = curated.Order;
    placed.AngleZ = curated.AngleZ;
    return placed;
}

// Null both when the season has no entry and when its entry names no post.
const CuratedPostContainer* PostOf(const std::vector<PostBySeasonIndex>& posts, int seasonIndex) {
    const PostBySeasonIndex* found = FindBy(posts, &PostBySeasonIndex::Index, seasonIndex);
    return found != nullptr ? found->Post.Get() : nullptr;
}

}

PlacementData CuratedPlacementData::ConvertToPlacementData() const {
    PlacementData data{.BackgroundId = BackgroundId, .DataVersion = DataVersion};
    for (const CuratedPlacedCharacter& character : Characters)
        AddPlaced(data.Characters, character).Type = character.Type;
    for (const CuratedPlacedSticker& sticker : Stickers)
        AddPlaced(data.Stickers, sticker).Scale = sticker.Scale;
    return data;
}

FeedPost CuratedPost::CreateFeedPost() const {
    FeedPost post{.Id = Id,
                  .UserId = UserId,
                  .LikeCount = LikeCount > 0 ? LikeCount : GetRandomLikeCount(),
                  .CuratedPostType = CustomCuratedPostType};
    post.SetPlacementData(PlacementData.ConvertToPlacementData());
    return post;
}

int CuratedPost::GetRandomLikeCount() {
    return Random::Range(MinLikeCount, MaxLikeCount);
}

const CuratedPostContainer* CuratedPostRegistry::GetNewSeasonCuratedPost(int seasonIndex) const {
    return PostOf(_newSeasonPosts, seasonIndex);
}

const CuratedPostContainer* CuratedPostRegistry::GetSeasonCuratedPost(int seasonIndex) const {
    return PostOf(_seasonCuratedPosts, seasonIndex);
}

void CuratedPostRegistry::OnLoaded() {
    for (const auto* posts : {&_newSeasonPosts, &_seasonCuratedPosts}) {
        for (const PostBySeasonIndex& post : *posts) {
            // The count includes the entry itself, so 1 is normal and 2 a duplicate. The lists are
            // checked apart: season 3 may stand once in each.
            if (std::ranges::count(*posts, post.Index, &PostBySeasonIndex::Index) > 1)
                throw ContentError("CuratedPostRegistry", 0,
                                   Format("season {0} has two posts of one kind", post.Index));
        }
    }
}

int CuratedPostService::SeasonIndex() const {
    // The current season is asked for only when one was found. Otherwise -1 goes to the lookup,
    // which finds nothing as long as no entry carries that index; 0 would match an entry left at
    // its default.
    const bool runs = _seasonProgressService.State() == SeasonProgressServiceState::SeasonFound;
    return runs ? _seasonProgressService.Current()->Index() : -1;
}

DESCRIBE(CuratedPlacementData) {
    Field<&Self::Characters>();
    Field<&Self::Stickers>();
    Field<&Self::BackgroundId>();
    Field<&Self::DataVersion>();
}

DESCRIBE(CuratedPost) {
    Field<&Self::Id>();
    Field<&Self::Enabled>();
    Field<&Self::UserId>();
    Field<&Self::LikeCount>();
    Field<&Self::CustomCuratedPostType>();
    Field<&Self::PlacementData>();
}

DESCRIBE(CuratedPostContainer) {
    Field<&Self::_post>();
}

DESCRIBE(PostBySeasonIndex) {
    // Both fields are registered under names that differ from their members'.
    Field<&Self::Index>("_index");
    Field<&Self::Post>("_post");
}

DESCRIBE(CuratedPostRegistry) {
    Field<&Self::_pimTutorialCuratedPost>();
    Field<&Self::_curatedPostContainers>();
    Field<&Self::_newSeasonPosts>();
    Field<&Self::_seasonCuratedPosts>();
}

}
