#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/Tasks/Task.h"

// The player's own figures, which are read anew whenever they come into sight. Template: Profile/Statistics.

namespace Engine {
class Text;
}

namespace Snorb {

class CollectionScoreService;
class InventoryService;
class ResourceService;
class TopPostsContainer;
class WishlistService;

class CollectionStats : public Component {
    DESCRIBED(CollectionStats, Component)
protected:
    void OnEnabled() override;

private:
    Ref<Text> collectionScore, bonusScore, smallSizes, mediumSizes, largeSizes, totalSquad, snorbdexFound,
        snorbBought, snorblisted, backgrounds, stickers;
    InventoryService* _inventoryService = nullptr;
    WishlistService* _wishlistService = nullptr;
    ResourceService* _resourceService = nullptr;
    CollectionScoreService* _collectionScoreService = nullptr;
};

class PlayerStats : public Component {
    DESCRIBED(PlayerStats, Component)
protected:
    void OnEnabled() override;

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
