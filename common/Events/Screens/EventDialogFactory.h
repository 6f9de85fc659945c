#pragma once
#include "common/Events/Rewards/IEventRewardDialog.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

class BaseEventDialog;
class BaseEventIcon;
class BaseEventOrganizer;
class EventRewardDialog;
class InteractableEventRewardDialog;

// Where rewards fly to while one page of the main menu is in view.
struct EventRewardTypeFlyToInfoSet {
    RECORD(EventRewardTypeFlyToInfoSet)
    std::string SetKey; // the page's name, in any letter case
    Common::RewardFlyToInfos RewardFlyToInfos;
};

// Makes all that events show in the main menu: their icons, in the slot across the top or in a column at either
// side, their dialogs and their reward dialogs. It stands in the menu's scene, and the icons go with it.
class EventDialogFactory : public Component {
    DESCRIBED(EventDialogFactory, Component)

public:
    using Action = std::function<void()>;

    static EventDialogFactory* Instance() { return _instance.Get(); }

    // ---- Icons. A key without a template is logged and gets a plain icon, as it does a plain dialog.
    BaseEventIcon* CreateIcon(std::string_view iconKey, const std::string& eventID, IconLocation location,
                              int preferredIconSlot);
    void RemoveIcon(const BaseEventIcon& icon);
    // Shrinks both columns until the longer one fits. The height counts for the top slot alone.
    void ScaleIcons(IconLocation location, float progressBarHeight);
    void OrderIcons();
    // Other buttons may stand in the columns, too.
    SceneObject* LeftSideIconsParent() const { return _leftSideEventIconParent; }
    SceneObject* RightSideIconsParent() const { return _rightSideEventIconParent; }
    SceneObject* RewardsUIParent() const { return _rewardsUIParent; } // above all of the menu

    // ---- Dialogs. They are open when the call returns, unless they have closed themselves.
    BaseEventDialog* CreateEventDialog(std::string_view eventDialogKey, const std::string& eventID,
                                       BaseEventIcon* originIcon, bool wasAutoStarted);
    BaseEventDialog* SwapToStartingDialog(std::string_view startingDialogKey, const std::string& eventID,
                                          Action onStartingDialogClose, BaseEventIcon* originIcon,
                                          BaseEventDialog* pairedDialog);
    BaseEventDialog* SwapToEventDialog(std::string_view eventDialogKey, const std::string& eventID,
                                       Action onEventDialogClose, BaseEventIcon* originIcon,
                                       BaseEventDialog* pairedDialog);
    void OpenSeasonPassInstructionDialog(const std::string& eventID, Action onCloseCallback);
    void OpenEventLeaderboardInstructionDialog(const std::string& eventID,
                                               std::string_view instructionsDialogKey,
                                               const std::string& score, const std::string& rank,
                                               Action onCloseCallback);
    // Makes the one that outlives scenes, closed, for a pass that runs.
    static void CreatePremiumPassUnlockDialog(std::string_view key, const BaseEventOrganizer& organizer);
    void OpenStageSelectDialog();

    // ---- Reward dialogs
    void CreateEventRewardDialog(EventRewardDialogDone onDoneAction, const EventRewardList& rewardsToGive,
                                 const LocalisedText& titleText, bool animateMenuBar,
                                 std::string_view sourceKey);
    void CreateInteractableEventRewardDialog(EventRewardDialogDone onDoneAction,
                                             const EventRewardList& rewardsToGive,
                                             const LocalisedText& titleText, bool animateMenuBar,
                                             int stepIndex, std::string_view sourceKey);
    void CreateChestEventRewardDialog(EventRewardDialogDone onDoneAction,
                                      const EventRewardList& rewardsToGive, const LocalisedText& titleText,
                                      bool animateMenuBar, std::string_view chestSetKey,
                                      ChestRewardType chestType, std::string_view sourceKey);
    void CreateSeasonPassEventRewardDialog(EventRewardDialogDone onDoneAction,
                                           std::string_view rewardDialogKey,
                                           const EventRewardList& rewardsToGive,
                                           const LocalisedText& titleText, bool animateMenuBar,
                                           std::string_view sourceKey);
    const IEventRewardDialog* RewardDialogTemplate(EventRewardPresentationType type) const;

    // A page without a set of its own has the first.
    const RewardFlyToInfos& GetRewardFlyToInfos(std::string_view setKey) const;
    const RewardFlyToInfos& GetRewardFlyToInfosForCurrentPage() const;

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }

private:
    void RetireEndedBars();
    static BasePopupDialogController* DialogTemplate(std::string_view key);
    BaseEventDialog* OpenEventDialog(const BaseEventDialog* source, const std::string& eventID,
                                     BaseEventIcon* originIcon,
                                     const std::function<void(BaseEventDialog&)>& prepare);
    const BaseEventDialog* EventDialogTemplate(std::string_view key) const;
    void OpenRewardDialog(const IEventRewardDialog& source, EventRewardDialogDone onDoneAction,
                          const EventRewardList& rewards, const LocalisedText& titleText, bool animateMenuBar,
                          std::string_view sourceKey);

    static inline InstanceSlot<EventDialogFactory> _instance;

    Ref<BasePopupDialogController> _stageSelectDialogController;
    Ref<EventRewardDialog> _eventRewardDialogTemplate;
    Ref<InteractableEventRewardDialog> _interactableEventRewardDialogTemplate;
    Ref<IEventRewardDialog> _chestEventRewardDialogTemplate;
    Ref<BaseEventDialog> _seasonPassInstructionsDialogTemplate, _plainDialogTemplate;
    Ref<BaseEventIcon> _plainIconTemplate;

    Ref<SceneObject> _pagesCanvasRect, _parentEventLayoutGroupRect, _progressBarParent,
        _leftSideEventIconParent, _rightSideEventIconParent, _rewardsUIParent;
    std::vector<Ref<SceneObject>> _featureColumns; // below the events' icons, whose size they share
    int _iconHeight = 215, _iconSpacing = 15;
    RewardFlyToInfos _rewardFlyToInfos;
    std::vector<EventRewardTypeFlyToInfoSet> _rewardFlyToInfoLibrary;

    std::vector<Ref<BaseEventIcon>> _leftSideIcons, _rightSideIcons;
    float _progressBarTotalHeight = 0;
};

}
