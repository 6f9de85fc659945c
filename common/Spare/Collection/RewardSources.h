#pragma once
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Type.h"

namespace Engine {
struct Sprite;
}

namespace Common {

class CollectionItem;

// Where an item of a collection can be had, and how often. Sources are looked up, and counted in the save, by
// the name of their kind.
class RewardSource : public Object {
    DESCRIBED(RewardSource, Object)
public:
    static constexpr const char* UNAVAILABLE = "UNAVAILABLE";

    int CountAvailable = 0;

    virtual std::string GetSourceType() const { return GetType().Name(); }
    virtual std::shared_ptr<RewardSource> Clone() const = 0;
    virtual std::string GetName() const { return "UKNOWN"; }
    virtual std::string GetTooltip() const { return "UNKNOWN SOURCE"; }
    virtual bool CanGoToUI() const { return false; }
    virtual void GoToUI() const {}
};
using RewardSourcePtr = std::shared_ptr<RewardSource>;

// A price in one currency. The kit has none of its own: the game that uses it brings one for each currency.
class CurrencyRewardSource : public RewardSource {
    DESCRIBED(CurrencyRewardSource, RewardSource)
public:
    int Amount = 0;

    virtual bool CanAfford() const = 0;
    virtual void Spend() const = 0;
    virtual const Sprite* GetIcon() const = 0;
    virtual std::string GetCantAffordText() const = 0;
    virtual CurrencyType GetCurrencyType() const = 0;
};

class PurchaseableRewardSource : public RewardSource {
    DESCRIBED(PurchaseableRewardSource, RewardSource)
public:
    std::shared_ptr<CurrencyRewardSource> Cost;
    bool IsInfiniteItem = false;

    virtual bool IsAvailable(const CollectionItem& item) const { return true; }
    // Its own cost, else the manager's usual one.
    std::shared_ptr<CurrencyRewardSource> GetCurrencyReward() const;
};

// Bought in the collection itself.
class CollectionRewardSource : public PurchaseableRewardSource {
    DESCRIBED(CollectionRewardSource, PurchaseableRewardSource)
public:
    static constexpr const char* SOURCE = "CollectionRewardSource";

    RewardSourcePtr Clone() const override; // which is never infinite
    std::string GetName() const override { return "Collections"; }
};

class LevelLockedRewardSource : public RewardSource {
    DESCRIBED(LevelLockedRewardSource, RewardSource)
public:
    int UnlockLevel = 0;

    RewardSourcePtr Clone() const override;
    std::string GetTooltip() const override;
};

class AlreadyOwnedRewardSource : public RewardSource {
    DESCRIBED(AlreadyOwnedRewardSource, RewardSource)
public:
    RewardSourcePtr Clone() const override { return std::make_shared<AlreadyOwnedRewardSource>(); }
};

class UnavailableRewardSource : public RewardSource {
    DESCRIBED(UnavailableRewardSource, RewardSource)
public:
    RewardSourcePtr Clone() const override { return std::make_shared<UnavailableRewardSource>(); }
};

}
