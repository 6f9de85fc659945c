/*
 * Looks up the points for a source and size in two steps, first the source, then the size within
 * it. After loading, the same lookup is used to prove that no entry is hidden behind an earlier
 * one.
 */
#include "player/Collection/CollectionScorePointRewards.h"

#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"

namespace Snorb {

const CharacterPointAmount*
CollectionScorePointRewards::GetCollectionScorePoints(CharacterSource characterSource,
                                                      PlacementType size) const {
    const auto* source =
        FindBy(_collectionRewardDescriptions, &CollectionScorePoints::CharacterSource, characterSource);
    const auto* points =
        source != nullptr ? FindBy(source->PointsBySize, &CharacterSizePoints::size, size) : nullptr;
    return points != nullptr ? &points->PointAmounts : nullptr;
}

void CollectionScorePointRewards::OnLoaded() {
    for (const CollectionScorePoints& source : _collectionRewardDescriptions) {
        for (const CharacterSizePoints& points : source.PointsBySize) {
            // The lookup stops at the first match, so comparing addresses shows whether this very
            // entry is reachable. If a source is listed twice, the sizes of the second entry are
            // sought in the first, which gives another address or null, and the check fails.
            Require(GetCollectionScorePoints(source.CharacterSource, points.size) == &points.PointAmounts,
                    NameOf(source.CharacterSource), "the source, or one of its sizes, stands there twice");
        }
    }
}

DESCRIBE(CharacterPointAmount) {
    Field<&Self::NewCharacterPointAmount>();
    Field<&Self::DuplicateCharacterPointAmount>();
}

DESCRIBE(CharacterSizePoints) {
    Field<&Self::size>();
    Field<&Self::PointAmounts>();
}

DESCRIBE(CollectionScorePoints) {
    Field<&Self::CharacterSource>();
    Field<&Self::PointsBySize>();
}

DESCRIBE(CollectionScorePointRewards) {
    Field<&Self::_collectionRewardDescriptions>();
}

}
