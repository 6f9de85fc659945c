#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Events/EventTypes.h"
#include "common/Rewards/GachaBoxes.h"
#include "engine/Localisation/LocalisedText.h"

namespace Common {

class BaseEventRewardIcon;

// Where in the main menu one kind of reward flies to.
struct EventRewardTypeFlyToInfo {
    RECORD(EventRewardTypeFlyToInfo)
    EventRewardType RewardType = EventRewardType::None;
    Ref<SceneObject> Destination;
};

using RewardFlyToInfos = std::vector<EventRewardTypeFlyToInfo>;

// Base of the dialogs that show rewards which the player has been paid. When it is over it says so, and goes.
class IEventRewardDialog : public BasePopupDialogController {
    DESCRIBED(IEventRewardDialog, BasePopupDialogController)

public:
    // An empty title leaves the template's.
    virtual void SetUpDialog(EventRewardDialogDone onDoneAction, const EventRewardList& rewardsToGive,
                             const LocalisedText& titleText, const RewardFlyToInfos& rewardFlyToInfos,
                             bool animateMenuBar, std::string_view sourceKey) = 0;
    virtual void SetUpChestDialog(EventRewardDialogDone onDoneAction, const EventRewardList& rewardsToGive,
                                  const LocalisedText& titleText, const RewardFlyToInfos& rewardFlyToInfos,
                                  bool animateMenuBar, std::string_view chestSetKey,
                                  ChestRewardType chestType, std::string_view sourceKey);

protected:
    virtual void GiveCurrency3Rewards(BaseEventRewardIcon& rewardIcon);

    EventRewardDialogDone _onDoneAction;
};

}
