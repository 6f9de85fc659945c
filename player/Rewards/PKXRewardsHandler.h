#pragma once
#include "common/Events/Rewards/CustomRewardsHandler.h"

namespace Snorb {

class BackgroundDataService;
class InventoryService;
class ResourceService;
class StickerDataService;

// Pays the custom rewards into the inventory. The game has no skins and no third currency.
class PKXRewardsHandler : public CustomRewardsHandler {
    DESCRIBED(PKXRewardsHandler, CustomRewardsHandler)
public:
    using Text = std::string_view;

    bool Knows(Reward reward) const override;
    bool IsOfUse(Reward reward) const override;
    void GiveCustomEventReward(Reward customReward) override {
        GiveCustomEventReward(customReward, "", "", "", true);
    }
    // Of a background, a sticker or a Snorbel it gives one, whatever the quantity.
    void GiveCustomEventReward(Reward customReward, Text source, Text subsource, Text details,
                               bool invokeOnChangeAction);

    bool IsIdleRewardUnlockable(Reward) override { return false; }
    void PresentIdleEventReward(Reward, Text, Text) override {}
    bool HasIdleRewardBeenGiven(Reward) override { return false; }
    bool IsCustomRewardUnlockable(Reward) override { return false; }
    bool HasCustomRewardBeenGiven(Reward) override { return false; }
    void QueueIdleEventReward(Reward, Text, Text) override {}
    void GiveCurrency3Reward(BaseEventRewardIcon&, std::function<void()>) override {}

private:
    InventoryService* _inventoryService = nullptr;
    ResourceService* _resourceService = nullptr;
    BackgroundDataService* _backgrounds = nullptr;
    StickerDataService* _stickers = nullptr;
};

}
