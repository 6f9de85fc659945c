#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "engine/Core/Type.h"

#include <functional>
#include <optional>

namespace Common {

// Something that the player can get, and that knows how to grant itself. Tables, scenes and saved records
// hold it as a std::shared_ptr<Reward> with the name of its class (see SubclassConverter). It shows nothing:
// that is the business of the reward screens.
class Reward : public Object {
    DESCRIBED(Reward, Object)
public:
    // The name of the reward's class, by which it is stored.
    const std::string& GetRewardType() const { return GetType().Name(); }
    // The reward as events describe theirs; none for what they can't.
    virtual std::optional<EventRewardParameter> GetEventRewardParameter() const = 0;

    // Whether Purchase would grant it whole. A chest asks all that it holds before it grants the first.
    virtual bool CanPurchase() const { return true; }
    // Grants it once more. False, and nothing has been granted, where that can't be.
    virtual bool Purchase(std::string_view source, std::string_view subsource, std::string_view itemName,
                          int itemCount, std::string_view details, std::string_view transactionId) const;

    bool SameAs(const Reward& other) const;

    // What collections ask of a reward that stands for one of their items.
    virtual std::string GetName() const { return "Unknown"; }
    virtual bool IsCollected() const { return false; }
    virtual bool IsFulyUpgraded() const { return IsCollected(); }
    virtual int GetFilterCatetory() const { return 0; }
    virtual bool IsPurchasable() const { return true; }
    virtual int GetMaxUpgradeCount() const { return 1; }

    // One callback: another one takes its place.
    void AddPurchaseCallback(std::function<void(Reward&)> callback) {
        _purchaseCallback = std::move(callback);
    }
    void InvokePurchaseCallback();

protected:
    // Where the reward is credited, as analytics wants to know it.
    struct Grant {
        std::string_view source, subsource, itemName;
        int itemCount;
        std::string_view details, transactionId;
    };
    // Called only when CanPurchase has answered true.
    virtual void GrantTo(class ProgressionHandler& progression, const Grant& grant) const = 0;
    // The other reward is of the same class.
    virtual bool SameAsInternal(const Reward& other) const = 0;

private:
    friend class ChestReward;
    std::function<void(Reward&)> _purchaseCallback;
};

// What a chest may hold.
class NonChestReward : public Reward {
    DESCRIBED(NonChestReward, Reward)
};

}
