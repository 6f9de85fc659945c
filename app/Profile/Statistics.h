#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/Tasks/Task.h"

// The player's own figures. Template: Profile/Statistics.

namespace Engine {
class Text;
}

namespace Snorb {

class CollectionScoreService;
class InventoryService;
class ResourceService;
class TopPostsContainer;
class WishlistService;

// They follow what he gets while they are open: others' profiles, from which he may buy a Snorbel, lie over them.
class KeptStats : public Component {
    DESCRIBED(KeptStats, Component)
protected:
    void OnFrame() override;
    virtual void Show() = 0;

private:
    int64_t _asOf = -1; // the device store's changes
};

class CollectionStats : public KeptStats {
    DESCRIBED(CollectionStats, KeptStats)
protected:
    void Show() override;

private:
    Ref<Text> collectionScore, bonusScore, smallSizes, mediumSizes, largeSizes, totalSquad, snorbdexFound,
        snorbBought, snorblisted, backgrounds, stickers;
    InventoryService* _inventoryService = nullptr;
    WishlistService* _wishlistService = nullptr;
    ResourceService* _resourceService = nullptr;
    CollectionScoreService* _collectionScoreService = nullptr;
};

class PlayerStats : public KeptStats {
    DESCRIBED(PlayerStats, KeptStats)
protected:
    void Show() override;

private:
    Ref<Text> firstTryWins, bestWinStreak, levelsWon, eventsCompleted;
};

// From the server. Without an answer, or without posts, it stays as it is.
class SocialStats : public Component {
    DESCRIBED(SocialStats, Component)
public:
    static constexpr int HistoryLimit = 100;

protected:
    void OnEnabled() override { UpdatePosts(); }

private:
    Task<void> UpdatePosts();

    Ref<TopPostsContainer> topPostContainer;
    Ref<Text> totalPosts, totalLikes, totalMagnets, totalSnorblists;
};

}
