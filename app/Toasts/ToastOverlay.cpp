/*
 * Queues toasts and shows them one after another while the main menu exists. Enqueue() builds the
 * view at once and puts it in _toastQueue; ShowQueuedToast() moves one to _currentToast, and
 * OnToastDismissed() frees that place and asks for the next. OnFrame() asks again too, since the
 * turn of the toasts may come without a new one being added. Squad points are summed in
 * _collectionScoreEvent by way of Gather() before they join the queue.
 */
#include "app/Toasts/ToastOverlay.h"

#include "app/Toasts/DailyMissionToast.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "engine/Core/Describe.h"
#include "player/Missions/DailyMission.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

void ToastOverlay::OnCreated() {
    // The queue thus outlives a level, and what still waited is shown back in the menu.
    Owner().KeepAcrossScenes();
}

void ToastOverlay::OnFrame() {
    if (_currentToast != nullptr && MainMenuInputController::Instance() == nullptr)
        OnToastDismissed(*_currentToast); // none follows into a level
    ShowQueuedToast();
}

// ---- the queue

template <class View, class Data>
void ToastOverlay::Enqueue(const View& source, const Data& data) {
    View* view = Instantiate(source, _overlaySafeArea.Get());
    view->Setup(data, [this, view] { OnToastDismissed(*view); });
    _toastQueue.push_back(view);
    ShowQueuedToast();
}

void ToastOverlay::Show(const std::string& message) {
    Enqueue(*_textToast, message);
}

void ToastOverlay::Show(const DailyMission& dailyMission) {
    for (ToastBaseView* toast : _toastQueue) {
        const auto* waiting = As<DailyMissionToast>(toast);
        // The older toast is destroyed but its entry stays, as erasing would upset the loop.
        // ShowQueuedToast() sweeps out such entries, which then compare equal to null.
        if (waiting != nullptr && waiting->Mission() == &dailyMission) waiting->Owner().Destroy();
    }
    Enqueue(*_dailyMissionToast, dailyMission);
}

void ToastOverlay::ShowQueuedToast() {
    if (_toastQueue.empty() || _currentToast != nullptr || MainMenuInputController::Instance() == nullptr)
        return;
    // Drops mission toasts whose mission is gone or completed, and entries destroyed earlier. This
    // must come before the search below, which dereferences each entry.
    std::erase_if(_toastQueue, [](const Ref<ToastBaseView>& toast) {
        const auto* mission = As<DailyMissionToast>(toast.Get());
        const bool isOver =
            mission != nullptr && (mission->Mission() == nullptr || mission->Mission()->Completed());
        if (isOver) toast->Owner().Destroy();
        return toast == nullptr;
    });
    // With a mission ahead of a text while a popup is open, the text is picked and the mission
    // keeps its place. Once it is the toasts' turn, the front entry wins.
    const auto next = std::ranges::find_if(_toastQueue, [](const auto& toast) {
        return IsA<TextToast>(*toast) || PopupManager::Instance()->IsTurnOfToasts();
    });
    if (next == _toastQueue.end()) return;
    // Copied before the erase, which makes the iterator invalid, and set before Show(), so the
    // place already counts as taken.
    _currentToast = *next;
    _toastQueue.erase(next);
    _currentToast->Show();
}

void ToastOverlay::OnToastDismissed(ToastBaseView& view) {
    view.Owner().Destroy();
    // Must be cleared before the next call, which returns at once while a toast is current.
    _currentToast = nullptr;
    ShowQueuedToast();
}

// ---- squad points

void ToastOverlay::Show(const CollectionScoreEvent& collectionScoreEvent) {
    // Only the first event starts a routine; later ones add to it. A gain of 5 and then 3 gives
    // the newer event with a changeAmount of 8.
    const std::optional<CollectionScoreEvent> earlier =
        std::exchange(_collectionScoreEvent, collectionScoreEvent);
    if (earlier)
        _collectionScoreEvent->changeAmount += earlier->changeAmount;
    else
        StartRoutine(Gather());
}

// The toast is made when it can be shown: until then more points may come, and what they have reached may be claimed.
Routine ToastOverlay::Gather() {
    co_await Seconds(CS_WAIT_TIME);
    // The tutorial of the reward road tells of the score first.
    const bool isToldElsewhere = _tutorials->MayStillCome(REWARD_ROAD_TUTORIAL_ID);
    if (!isToldElsewhere)
        co_await Until(
            [this] { return _currentToast == nullptr && PopupManager::Instance()->IsTurnOfToasts(); });
    // Taken out only now, so points that came during the waits are included. It is emptied even
    // when no toast follows: otherwise later events would only add to it and start no new routine.
    const CollectionScoreEvent event = *std::exchange(_collectionScoreEvent, std::nullopt);
    if (!isToldElsewhere) Enqueue(*_collectionScoreToast, event);
}

DESCRIBE(ToastOverlay) {
    Inject(&Self::_tutorials);
    Field<&Self::_overlaySafeArea>();
    Field<&Self::_dailyMissionToast>("dailyMissionToast");
    Field<&Self::_textToast>("textToast");
    Field<&Self::_collectionScoreToast>("collectionScoreToast");
}

}
