#pragma once
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Rewards/EventRewardIconDescription.h"
#include "common/Rewards/GachaBoxes.h"
#include "common/Rewards/Views/RewardTimeSuffixes.h"

namespace Engine {
class Text;
}

namespace Common {

// The usual icon: "x3", "2,500" for coins, or a time.
class InfiniteOrFixedEventRewardIcon : public BaseEventRewardIcon {
    DESCRIBED(InfiniteOrFixedEventRewardIcon, BaseEventRewardIcon)

public:
    void SetIcon(const EventRewardParameter& reward, bool showText) override;
    void SetTextPosition(TextPosition textPosition) override;
    // For counting up: it never shows more than the reward is.
    void SetRewardQuantityDisplay(int quantity);
    void IncrementDisplayedQuantity(int amount);

private:
    Ref<SceneObject> _fixedRewardParent, _infiniteRewardParent;
    Ref<Text> _fixedRewardText, _infiniteRewardText;
    RewardTimeSuffixes _suffixes;
    int _displayedQuantity = 0;
};

// Doubled event progress, with its time.
class MultiplierEventRewardIcon : public BaseEventRewardIcon {
    DESCRIBED(MultiplierEventRewardIcon, BaseEventRewardIcon)

public:
    void SetIcon(const EventRewardParameter& reward, bool showText) override;

private:
    Ref<SceneObject> _infiniteRewardParent;
    Ref<Text> _infiniteRewardText;
    RewardTimeSuffixes _suffixes;
};

class GreenCashEventRewardIcon : public BaseEventRewardIcon {
    DESCRIBED(GreenCashEventRewardIcon, BaseEventRewardIcon)

public:
    void SetIcon(const EventRewardParameter& reward, bool showText) override;

private:
    Ref<Text> _amountText;
};

// A closed chest. Given a description, a tap tells what is in it.
class ChestEventRewardIcon : public BaseEventRewardIcon {
    DESCRIBED(ChestEventRewardIcon, BaseEventRewardIcon)

public:
    // Fitted into the slot; none for a type without an icon.
    static ChestEventRewardIcon* Create(ChestRewardType type, SceneObject& slot);

    void SetIcon(const EventRewardParameter&, bool) override {}
    // None for an icon that has no panel.
    EventRewardIconDescription* SetUpDescriptionPanel(const EventRewardList& rewards, Canvas* parentCanvas,
                                                      EventRewardIconDescription::CornerAnchor defaultAnchor);

private:
    Ref<EventRewardIconDescription> _descriptionTemplate, _eventRewardDescriptionInstance;
    Ref<SceneObject> _descriptionParent;
};

// The box in which a dialog shows the greatest prize.
class TopPrizeUIController : public Component {
    DESCRIBED(TopPrizeUIController, Component)

public:
    void Init(const EventRewardParameter* reward); // nothing happens for none

private:
    Ref<SceneObject> _skinPrizeRewardParent, _skinPrizeRewardIconParent;
    Ref<SceneObject> _nonSkinPrizeRewardParent, _nonSkinPrizeRewardIconParent;
};

}
