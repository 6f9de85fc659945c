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

class CollectionDialogs : public DialogsOf<CollectionDialogs> {
public:
    void InstantiateSnorbInfoDialog(const SnorbelsInfoSettings& settings, bool openFromFeed);
    void InstantiateSnorbdexCollectionDialog(CharacterSource characterSource, int seasonId);
    void InstantiateNewSnorbDialog(const CharacterResource& character, Action onDoneAction,
                                   CharacterSource characterSource,
                                   const CharacterSourceDescription* sourceDescription, bool magnetActive,
                                   int characterCount, bool magnetizedPullSuccess, bool purchased,
                                   PlacementType placementType);
    void InstantiateNewBackgroundDialog(const EventRewardParameter& rewardParameter, Action onClose);
    void InstantiateNewBackgroundDialog(const std::string& rewardId);
    void InstantiateNewStickerDialog(const EventRewardParameter& rewardParameter, Action onClose);
    void InstantiateNewStickerDialog(const std::string& rewardName);
    void InstantiateBackgroundInfoDialog(const BackgroundData& backgroundData);
    void InstantiateStickerInfoDialog(const StickerData& stickerData);
    void InstantiateWishlistDialog();
};

}
