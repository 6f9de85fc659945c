#pragma once
#include "common/Events/EventTypes.h"
#include "engine/Scene/Component.h"

// What the dialogs and the shop's panels that sell a promotion share.
namespace Snorb {

class RewardIconRegistryService;
struct PromoConfigScriptableData;

namespace PromoSale {

enum class Outcome { Success, Failure, Deferred };

// One copy of the slot for each reward that has an icon, in place of what the row held. Where that has no room for all,
// they are smaller.
void ShowRewards(const EventRewardList& rewards, SceneObject& row, const SceneObject& slot,
                 RewardIconRegistryService& icons, bool showCustomAmounts = true);

// As the store writes it. What the store does not know, or not yet, has no price.
std::string Price(const PromoConfigScriptableData& promo);

// The store must exist. A seller that is gone by then hears nothing.
void Purchase(const PromoConfigScriptableData& promo, Component& seller, std::function<void(Outcome)> onEnd);

}

}
