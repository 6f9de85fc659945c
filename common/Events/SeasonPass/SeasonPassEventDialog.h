#pragma once
#include "common/Events/Rewards/EventRewardIconDescription.h"
#include "common/Events/Screens/BaseEventDialog.h"

namespace Engine {
class ScrollView;
}

namespace Common {

class SeasonPassEventOrganizer;
class SeasonPassEventStepPanel;
class SeasonPassLoopingPrizePanel;

// The track of a season pass, read from the bottom up, with the looping prize at its top. After the end one button
// claims all. Template: Events/SeasonPass/Dialog.
class SeasonPassEventDialog : public BaseEventDialog {
    DESCRIBED(SeasonPassEventDialog, BaseEventDialog)

public:
    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
    void OpenDialog() override;
    void UpdateAllPanels();
    void UnlockVIPPass() { UpdateAllPanels(); }
    void FocusViewOnStep(const SeasonPassEventStepPanel& panel, bool doImmediately);
    void FocusOnChasePanel();
    void ShowPurchaseReminderDialog();

    void OnActivateButtonPress();
    void OnInfoButtonPress();
    void OnClaimAllRewards();
    // For a game that lets its third currency fly.
    virtual void OnClaimCurrency3(const EventRewardParameter& reward, SceneObject& spawnParent) {}

protected:
    void OnFrame() override;

private:
    SeasonPassEventOrganizer* Pass() const;
    void CreatePanels(SeasonPassEventOrganizer& pass);
    void FollowTutorial();
    Routine SnapToPosition(std::optional<float> height);
    // Runs the operation unless the dialog is gone by then.
    Action Later(void (SeasonPassEventDialog::*operation)());

    Ref<ScrollView> _eventScrollView;
    Ref<SceneObject> _activateButton, _activeButton, _claimAllButton, _timer;
    Ref<SeasonPassEventStepPanel> _eventStepPanelTemplate;
    Ref<SeasonPassLoopingPrizePanel> _loopingPrizePanel;
    std::string _analyticsItemType, _analyticsItemName, _analyticsSubsource;

    Ref<SeasonPassEventOrganizer> _pass;
    std::vector<Ref<SeasonPassEventStepPanel>> _stepPanels;
    Ref<SeasonPassEventStepPanel> _chasePanel;
    Ref<SeasonPassLoopingPrizePanel> _loopingPanel;
    EventRewardIconDescriptionManager _chestDescriptionManager;
    bool _didAddTutorialListener = false, _showsVip = false, _showsEnd = false;
};

}
