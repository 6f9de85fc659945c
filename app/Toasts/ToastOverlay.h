#pragma once
#include "engine/Scene/Component.h"
#include "player/Collection/CollectionScoreService.h"

#include <deque>

namespace Snorb {

class CollectionScoreToast;
class DailyMission;
class DailyMissionToast;
class ITutorials;
class TextToast;
class ToastBaseView;

// Shows the toasts one at a time in the main menu, and holds nothing up. Texts come at once, over whatever is open; missions
// and squad points wait for their turn, and lie under whatever opens. Of one mission only the newest waits, and squad
// points that come close together make one toast.
class ToastOverlay : public Component {
    DESCRIBED(ToastOverlay, Component)
public:
    static constexpr float CS_WAIT_TIME = 1.2f;
    static constexpr const char* REWARD_ROAD_TUTORIAL_ID = "TUTORIAL_REWARD_ROAD_1";

    void Show(const std::string& message);
    void Show(const DailyMission& dailyMission);
    void Show(const CollectionScoreEvent& collectionScoreEvent);

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    template <class View, class Data>
    void Enqueue(const View& source, const Data& data);
    void ShowQueuedToast();
    void OnToastDismissed(ToastBaseView& view);
    Routine Gather();

    ITutorials* _tutorials = nullptr;
    Ref<SceneObject> _overlaySafeArea;
    Ref<TextToast> _textToast;
    Ref<DailyMissionToast> _dailyMissionToast;
    Ref<CollectionScoreToast> _collectionScoreToast;

    std::deque<Ref<ToastBaseView>> _toastQueue;
    Ref<ToastBaseView> _currentToast;
    std::optional<CollectionScoreEvent> _collectionScoreEvent; // while gathering
};

}
