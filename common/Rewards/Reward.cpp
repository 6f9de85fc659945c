/*
 * Carries the steps common to all rewards: Purchase checks CanPurchase before it calls the class's
 * own GrantTo, and SameAs checks the class before SameAsInternal.
 */
#include "common/Rewards/Reward.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

bool Reward::Purchase(std::string_view source, std::string_view subsource, std::string_view itemName,
                      int itemCount, std::string_view details, std::string_view transactionId) const {
    if (!CanPurchase()) {
        Log::Error(GetRewardType() + " can't be granted");
        return false;
    }
    GrantTo(*ProgressionHandler::Instance(),
            {source, subsource, itemName, itemCount, details, transactionId});
    return true;
}

bool Reward::SameAs(const Reward& other) const {
    // The order matters, as implementations of SameAsInternal cast the other reward without a
    // check.
    return &GetType() == &other.GetType() && SameAsInternal(other);
}

void Reward::InvokePurchaseCallback() {
    // Calls a copy, so the callback may replace itself through AddPurchaseCallback while it runs.
    if (const auto callback = _purchaseCallback) callback(*this);
}

DESCRIBE(Reward) {}
DESCRIBE(NonChestReward) {}

}
