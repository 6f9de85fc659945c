/*
 * Holds the score table as nested records: a source has a list of sizes, and each size a pair of
 * amounts, one for a new Snorbel and one for a duplicate.
 */
#pragma once
#include "common/Posts/PlacementType.h"
#include "player/Inventory/BaseSheetDataContainer.h"
#include "player/Inventory/CharacterSource.h"

namespace Snorb {

// A record that is not filled in gives 10 points for a new Snorbel and 3 for a duplicate.
struct CharacterPointAmount {
    RECORD(CharacterPointAmount)
    int NewCharacterPointAmount = 10;
    int DuplicateCharacterPointAmount = 3;
};

struct CharacterSizePoints {
    RECORD(CharacterSizePoints)
    PlacementType size = PlacementType::CharacterSmall;
    CharacterPointAmount PointAmounts;
};

struct CollectionScorePoints {
    RECORD(CollectionScorePoints)
    Snorb::CharacterSource CharacterSource = Snorb::CharacterSource::All;
    std::vector<CharacterSizePoints> PointsBySize;
};

// The collection score that a Snorbel brings, by its source and size.
class CollectionScorePointRewards : public BaseSheetDataContainer {
    DESCRIBED(CollectionScorePointRewards, BaseSheetDataContainer)
public:
    // Null when the source or the size is not listed. The pointer leads into the table, so it must
    // not outlive it.
    const CharacterPointAmount* GetCollectionScorePoints(CharacterSource characterSource,
                                                         PlacementType size) const;

protected:
    void OnLoaded() override;

private:
    std::vector<CollectionScorePoints> _collectionRewardDescriptions;
};

}
