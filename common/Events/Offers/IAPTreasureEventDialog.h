#pragma once
#include "common/Events/Offers/IAPEventStepData.h"
#include "common/Events/Screens/BaseEventDialog.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
}

namespace Common {

class DingDongContainer_UI;
class IAPTreasureEventOrganizer;

// One offer of a chain. When it is taken its rewards pop out of it, and it goes. Its animator knows the three places.
class IAPTreasureEventItemPanel : public Component {
    DESCRIBED(IAPTreasureEventItemPanel, Component)

public:
    using Action = std::function<void()>;
    static constexpr int SHRINK_ANIMATOR_STATE = 0;

    // The first action is called when it has been taken, the second when it has made room.
    virtual void SetUpEventItemPanel(const IAPTreasureEventOrganizer& organizer, int step, int activeIndex,
                                     Action onStepSuccess, Action onStepComplete);
    // It moves up one place.
    void UpdateActiveState();
    void AllowButtonInteractivity(bool allowed);
    void ScaleInPanel();
    int StepIndex() const { return _stepIndex; }

protected:
    void OnFrame() override;
    virtual void ClaimReward();
    virtual void PurchaseProduct();

    std::string _eventID;
    int _stepIndex = 0;
    IAPEventStepData _step;

private:
    void ShowRewards();
    Routine AnimateProductPurchase();
    void ScaleOutPanel();

    Ref<Animator> _itemPanelAnimator;
    Ref<AnimatorStateHandler> _animatorHandler;
    Ref<SceneObject> _rewardParent;
    Vector2 _rewardSize{150, 150};
    std::vector<Ref<DingDongContainer_UI>> _dingDongContainers;
    std::string _dingDongSFX, _panelCloseSFX;
    Ref<Button> _purchaseButton;
    Ref<Text> _priceText;
    LocalisedText _freeText;
    Ref<SceneObject> _videoAdImage;

    std::string _analyticsSubsource;
    int _activeIndex = 0;
    bool _isTaken = false;
    Action _onStepSuccess;
};

// The next three offers of a treasure event.
class IAPTreasureEventDialog : public BaseEventDialog {
    DESCRIBED(IAPTreasureEventDialog, BaseEventDialog)

public:
    static constexpr size_t MAX_PANELS = 3;

    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;

private:
    void CreateEventPanels();
    void UpdateActivePanels();
    void OnStepComplete();

    Ref<SceneObject> _offerContentParent;
    Ref<IAPTreasureEventItemPanel> _IAPTreasureItemPanel;
    std::vector<Ref<IAPTreasureEventItemPanel>> _itemPanels; // the one that can be taken first
};

}
