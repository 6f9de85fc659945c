#pragma once
#include "common/Events/Screens/BaseEventDialog.h"
#include "common/Events/Screens/EventWidgets.h"
#include "engine/Localisation/LocalisedText.h"

namespace Common {

class CollectionEventOrganizer;
class TopPrizeUIController;
struct BaseEventStepData;

// One step in the timeline of a collection event, which runs from the bottom to the top.
class CollectionEventStepPanel : public Component {
    DESCRIBED(CollectionEventStepPanel, Component)

public:
    struct Place {
        int step = 0, activeIndex = 0, firstStep = 0, lastStep = 0;
        bool reverseCount = false, showTopPrize = false;

        int Number() const { return reverseCount ? lastStep - step + 1 : step + 1; }
    };

    virtual void SetUpCollectionStepPanel(const BaseEventStepData& stepData, Place place);
    // For laying the timeline out: logs whether the step is locked, and where its top edge is.
    void OnButtonPress();

private:
    Ref<SceneObject> _activeStepGlow, _completedStepCountBacking, _inProgressStepCountBacking;
    Ref<Text> _completedStepCountText, _inProgressStepCountText;
    Ref<SceneObject> _topHalfTimeline, _bottomHalfTimeline, _rewardIconParent, _checkmarkImage, _lockImage,
        _topPrizeBanner;
};

// What a collection event's two dialogs both show: the current step, and the leaderboard's greatest prize. Each can
// open the other in its place.
class CollectionEventSummaryDialog : public BaseEventDialog {
    DESCRIBED(CollectionEventSummaryDialog, BaseEventDialog)

public:
    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
    void OpenStartingDialog() { Swap(true); }
    void OpenEventDialog() { Swap(false); }

protected:
    virtual void SetUpFor(const CollectionEventOrganizer& event) = 0;

private:
    void Swap(bool toStartingDialog);

    EventMeter _eventStepProgress;
    Ref<Image> _currentCollectionGoalImage;
    Ref<SceneObject> _rewardIconParent;
    Ref<TopPrizeUIController> _leaderboardPrizeController;
    Ref<Text> _seasonPassEventNameText;
};

// All steps, with the current one in the middle.
class CollectionEventDialog : public CollectionEventSummaryDialog {
    DESCRIBED(CollectionEventDialog, CollectionEventSummaryDialog)

protected:
    void SetUpFor(const CollectionEventOrganizer& event) override;

private:
    Ref<ScrollView> _eventScrollView;
    Ref<CollectionEventStepPanel> _collectionStepPanel;
    bool _reverseCount = false;
};

// The introduction.
class CollectionEventStartingDialog : public CollectionEventSummaryDialog {
    DESCRIBED(CollectionEventStartingDialog, CollectionEventSummaryDialog)

protected:
    void SetUpFor(const CollectionEventOrganizer& event) override;
    virtual std::string CreateEventDescription(const CollectionEventOrganizer& event) const;

private:
    Ref<SceneObject> _grandPrizeRewardIconParent;
    Ref<Text> _eventDescription;
    // With the step's goal, the goal's name, the reward's quantity and its name.
    LocalisedText _eventDescriptionString;
};

}
