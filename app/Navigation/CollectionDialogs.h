#pragma once
#include "app/Navigation/MenuDialogs.h"
#include "common/Posts/PlacementType.h"
#include "player/Inventory/CharacterSource.h"

namespace Common {
struct EventRewardParameter;
}

namespace Snorb {

struct BackgroundData;
struct CharacterResource;
struct CharacterSourceDescription;
struct SnorbelsInfoSettings;
struct StickerData;

// A Snorbel that the player has just got, and how.
struct NewSnorbel {
    const CharacterResource& character;
    CharacterSource source = CharacterSource::All;
    const CharacterSourceDescription* sourceDescription = nullptr;
    int owned = 1;                            // copies, with this one
    PlacementType size = PlacementType::None; // one above the smallest was crafted
    bool isPurchased = false;                 // it comes in no capsule
    bool wasHunted = false, isCaught = false; // with a magnet, and by it
};

class CollectionDialogs : public DialogsOf<CollectionDialogs> {
public:
    void InstantiateSnorbInfoDialog(const SnorbelsInfoSettings& settings, bool openFromFeed);
    void InstantiateSnorbdexCollectionDialog(CharacterSource characterSource, int seasonId);
    void InstantiateNewSnorbDialog(const NewSnorbel& snorbel, Action onDoneAction);
    void InstantiateNewBackgroundDialog(const EventRewardParameter& rewardParameter, Action onClose);
    void InstantiateNewBackgroundDialog(const std::string& rewardId);
    void InstantiateNewStickerDialog(const EventRewardParameter& rewardParameter, Action onClose);
    void InstantiateNewStickerDialog(const std::string& rewardName);
    void InstantiateBackgroundInfoDialog(const BackgroundData& backgroundData);
    void InstantiateStickerInfoDialog(const StickerData& stickerData);
    void InstantiateWishlistDialog();
};

}
