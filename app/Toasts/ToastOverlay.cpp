#include "app/Toasts/ToastOverlay.h"

#include "app/Collection/NewItems/NewCharacterDialog.h"
#include "app/Toasts/DailyMissionToast.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Crafting/CraftingService.h"
#include "player/Missions/DailyMission.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

void ToastOverlay::OnCreated() {
    Owner().KeepAcrossScenes();
}

// What waits lets a pull, a craft and the presentation of a Snorbel end.
static bool IsStageTaken() {
    using enum ClawMachineState;
    const ClawMachineState claw = Container::App().Get<ClawMachineService>().State();
    return !(claw == Disabled || claw == PendingPull || claw == AreaComplete || claw == EndlessMode) ||
           Container::App().Get<CraftingService>().State() > CraftingMachineState::CanCraft ||
           World::Find<NewCharacterDialog>() != nullptr;
}

void ToastOverlay::OnFrame() {
    if (_currentToast != nullptr && MainMenuInputController::Instance() == nullptr)
        OnToastDismissed(*_currentToast); // none follows into a level
    if (!_toastQueue.empty() && !IsStageTaken()) ShowQueuedToast();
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
        if (waiting != nullptr && waiting->Mission() == &dailyMission) waiting->Owner().Destroy();
    }
    Enqueue(*_dailyMissionToast, dailyMission);
}

void ToastOverlay::ShowQueuedToast() {
    if (_currentToast != nullptr || MainMenuInputController::Instance() == nullptr) return;
    std::erase_if(_toastQueue, [](const Ref<ToastBaseView>& toast) {
        const auto* mission = As<DailyMissionToast>(toast.Get());
        const bool isOver =
            mission != nullptr && (mission->Mission() == nullptr || mission->Mission()->Completed());
        if (isOver) toast->Owner().Destroy();
        return toast == nullptr;
    });
    if (_toastQueue.empty()) return;
    _currentToast = _toastQueue.front();
    _toastQueue.pop_front();
    _currentToast->Show();
}

void ToastOverlay::OnToastDismissed(ToastBaseView& view) {
    view.Owner().Destroy();
    _currentToast = nullptr;
    ShowQueuedToast();
}

// ---- squad points

void ToastOverlay::Show(const CollectionScoreEvent& collectionScoreEvent) {
    const std::optional<CollectionScoreEvent> earlier =
        std::exchange(_collectionScoreEvent, collectionScoreEvent);
    if (earlier)
        _collectionScoreEvent->changeAmount += earlier->changeAmount;
    else
        StartRoutine(Gather());
}

// They lie in the menu, under what the player opens there.
static bool IsMenuInSight() {
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    return menu != nullptr && menu->IsMainMenuOnTop() && !PopupManager::Instance()->IsPopupOpen() &&
           !IsStageTaken();
}

// The toast is made when it can be shown: until then more points may come, and what they have reached may be claimed.
Routine ToastOverlay::Gather() {
    const PopupManager::Presentation presentation;
    co_await Seconds(CS_WAIT_TIME);
    // The tutorial of the reward road tells of the score first.
    const bool isToldElsewhere = _tutorials->MayStillCome(REWARD_ROAD_TUTORIAL_ID);
    if (!isToldElsewhere) co_await Until([this] { return _currentToast == nullptr && IsMenuInSight(); });
    const CollectionScoreEvent event = *std::exchange(_collectionScoreEvent, std::nullopt);
    if (isToldElsewhere) co_return;
    Enqueue(*_collectionScoreToast, event);
    co_await Until([toast = _currentToast] { return toast == nullptr; });
}

DESCRIBE(ToastOverlay) {
    Inject(&Self::_tutorials);
    Field<&Self::_overlaySafeArea>();
    Field<&Self::_dailyMissionToast>("dailyMissionToast");
    Field<&Self::_textToast>("textToast");
    Field<&Self::_collectionScoreToast>("collectionScoreToast");
}

}
