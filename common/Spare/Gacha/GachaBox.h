#pragma once
#include "common/Spare/Collection/Collection.h"

// Boxes whose prizes are drawn when they are granted: each slot draws one prize from one of its weighted pools.

namespace Common {

class GachaBox;
struct GachaSlot;

// How often an item of a collection is meant to be won from boxes.
class GachaRewardSource : public RewardSource {
    DESCRIBED(GachaRewardSource, RewardSource)
public:
    static constexpr const char* SOURCE = "GachaRewardSource";

    bool IsInfiniteItem = false;
    std::string DisplayName = "Season Gacha";

    std::string GetName() const override { return DisplayName; }
    RewardSourcePtr Clone() const override;
};

class GachaPrizePool : public Object {
    DESCRIBED(GachaPrizePool, Object)
public:
    virtual int GetAvailableCount(const GachaBox& box) const = 0;
    virtual RewardPtr ChooseReward(const GachaBox& box, bool includeAllOptions) const = 0;
};

// Draws any item of a collection, however often it was won, and counts it there.
class CollectionGachaPrizePool : public GachaPrizePool {
    DESCRIBED(CollectionGachaPrizePool, GachaPrizePool)
public:
    std::shared_ptr<CollectionFilter> Filter;

    virtual const Collection* GetCollection() const = 0;
    int GetAvailableCount(const GachaBox&) const override { return int(Items().size()); }
    RewardPtr ChooseReward(const GachaBox& box, bool includeAllOptions) const override;
    static std::vector<CollectionItem>
    GetAvailableItems(const GachaBox& box, std::vector<CollectionItem> items, bool includeAllItems);

private:
    std::vector<CollectionItem> Items() const;
};

class MainCollectionGachaPrizePool : public CollectionGachaPrizePool {
    DESCRIBED(MainCollectionGachaPrizePool, CollectionGachaPrizePool)
public:
    Common::CollectionDescription CollectionDescription;

    const Collection* GetCollection() const override;
};

// What a slot gives when none of its pools has anything.
class GachaEndOfContentBehavior : public Object {
    DESCRIBED(GachaEndOfContentBehavior, Object)
public:
    virtual RewardPtr GetReward(const GachaBox& box, const GachaSlot& slot) const = 0;
};

class NoRewardEndOfContentBehavior : public GachaEndOfContentBehavior {
    DESCRIBED(NoRewardEndOfContentBehavior, GachaEndOfContentBehavior)
public:
    RewardPtr GetReward(const GachaBox&, const GachaSlot&) const override { return nullptr; }
};

class SingleRewardGachaEndOfContent : public GachaEndOfContentBehavior {
    DESCRIBED(SingleRewardGachaEndOfContent, GachaEndOfContentBehavior)
public:
    RewardPtr Reward;

    RewardPtr GetReward(const GachaBox&, const GachaSlot&) const override { return Reward; }
};

struct GachaPoolWeight {
    RECORD(GachaPoolWeight)
    int Weight = 100;
    std::shared_ptr<GachaPrizePool> PrizePool;
};

struct GachaSlot {
    RECORD(GachaSlot)
    std::shared_ptr<GachaEndOfContentBehavior> EndOfContentBehavior;
    std::vector<GachaPoolWeight> Pools;

    RewardPtr RollReward(const GachaBox& box, bool includeAllOptions) const;
    const GachaPrizePool* ChoosePool(const GachaBox& box, bool includeAllOptions) const;
    static bool IsPoolAvailable(const GachaBox& box, const GachaPrizePool& pool, bool includeAllOptions) {
        return includeAllOptions || pool.GetAvailableCount(box) > 0;
    }
};

struct GachaBoxImages {
    RECORD(GachaBoxImages)
    std::string BoxIcon;
};

struct GachaBoxConfig {
    RECORD(GachaBoxConfig)
    std::string GachaName, DisplayName = "Unknown Box";
    std::string BoxImageKey = "Gift"; // of its icon, and of its animation
    std::optional<GachaBoxImages> Images;
    std::vector<GachaSlot> Slots;
};

class GachaBox {
public:
    GachaBoxConfig Config;

    std::vector<RewardPtr> RollRewards() const; // at most one for each slot
    std::string GetName() const { return Config.GachaName.empty() ? "Unknown" : Config.GachaName; }
    const std::string& GetDisplayName() const { return Config.DisplayName; }
    const Sprite* GetBoxIcon() const;
    bool HasRewardLeft(const CollectionItem& item) const;
};

}
