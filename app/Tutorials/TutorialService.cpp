/*
 * Decides which tutorial is due, plays its steps in turn and records what is finished. Tick
 * watches the menu's page and passes a new one to OnPageChanged, which starts the first definition
 * that IsDue accepts. Events come in by other ways: AddManualTutorialToQueue leaves the tutorial
 * waiting for its page, while PlayTutorial starts it at once if its check allows. Run is a
 * coroutine on the canvas instance, so destroying the canvas cuts the tutorial short. When one
 * completes, the page is forgotten and asked about again, which lets the next one follow.
 */
#include "app/Tutorials/TutorialService.h"

#include "app/Menu/PKXMainMenuMetaController.h"
#include "app/Tutorials/TutorialCanvas.h"
#include "app/Tutorials/TutorialHandlers.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/Values/Kept.h"
#include "engine/Assets/Assets.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/UI/UnderFinger.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Signals/Command.h"

namespace Snorb {

static const std::vector<Ref<TutorialDefinition>>& Definitions() {
    return TutorialConfiguration::Instance().TutorialDefinitions;
}

// A tutorial without a path passes. The command is injected and executed as a copy, which leaves
// the loaded asset as it was.
static bool PassesCheck(const TutorialDefinition& tutorial) {
    if (tutorial.TutorialCheckPath.empty()) return true;
    const auto check = Assets::Copy(*Assets::Load<CommandWithBooleanResult>(tutorial.TutorialCheckPath));
    Container::App().Inject(*check);
    return check->Execute();
}

// One flag for each tutorial id, set while it is queued. The constructor rebuilds the queue from
// these flags, so the two have to change together.
static const KeptEach<bool> IsWaiting{TutorialService::MANUAL_TUTORIAL_QUEUE_FORMAT};

// Only a reported OFFLINE counts as lacking. Without a handler, or in another state, the tutorial
// may run.
static bool LacksConnection(const TutorialDefinition& tutorial) {
    const CloudServiceHandler* server = CloudServiceHandler::Instance();
    return tutorial.DisableWithoutConnection && server != nullptr &&
           server->OnlineStatus() == CloudServiceHandler::OnlineState::OFFLINE;
}

TutorialService::TutorialService(const TutorialCanvas& tutorialCanvas, ResourceService& resourceService,
                                 InventoryService& inventoryService, DailyMissionsService& missions)
    : _tutorialCanvas(tutorialCanvas), _resourceService(resourceService),
      _inventoryService(inventoryService) {
    // The queue returns in the order of the definitions, not in that of adding. This changes
    // nothing for IsDue, which asks only whether an id is in it.
    for (const TutorialDefinition* tutorial : Definitions()) {
        if (tutorial->ManuallyTriggered && IsWaiting(tutorial->Id).Get())
            _manualTutorialQueue.push_back(tutorial->Id);
    }
    missions.FirstSetReached.Add(
        [this] { AddManualTutorialToQueue(TutorialIDs::FirstMissionsCompleteTutorialId); });
    missions.SecondSetBegun.Add([this] {
        // Who has claimed the first set by himself has nothing left to be led to.
        RemoveManualTutorialFromQueue(TutorialIDs::FirstMissionsCompleteTutorialId);
        PlayTutorial(TutorialIDs::NewMissionsUnlockedId);
    });
    missions.TutorialSetsDone.Add(this, &TutorialService::OnMissionSetsDone);
}

// ---- questions

std::string_view TutorialService::CurrentTutorialId() const {
    // The canvas is tested because destroying it ends the routine before that can clear the id.
    // The returned view points into _currentTutorialId and holds only until that changes.
    return _tutorialCanvasInstance != nullptr ? std::string_view(_currentTutorialId) : std::string_view();
}

const TutorialDefinition* TutorialService::GetDefinition(std::string_view id) {
    for (const TutorialDefinition* tutorial : Definitions()) {
        if (tutorial->Id == id) return tutorial;
    }
    return nullptr;
}

bool TutorialService::MayStillCome(std::string_view id) const {
    const TutorialDefinition* tutorial = GetDefinition(id);
    return tutorial != nullptr &&
           PKXProgressionHandler::Instance()->Match3LevelsCompleted() <= tutorial->MaxTriggerLevel;
}

// Compares trigger levels and not ids. With automatic tutorials at levels 0, 3 and 7, last is 7,
// and a tutorial whose own level is 7 counts. Manual and force-disabled ones do not raise the
// maximum.
bool TutorialService::IsLastTutorial(std::string_view id) {
    int last = 0;
    for (const TutorialDefinition* tutorial : Definitions()) {
        if (!tutorial->ManuallyTriggered && !tutorial->ForceDisable)
            last = std::max(last, tutorial->TriggerLevel);
    }
    return GetDefinition(id) != nullptr && GetDefinition(id)->TriggerLevel == last;
}

bool TutorialService::IsQueued(std::string_view id) const {
    return std::ranges::count(_manualTutorialQueue, id) > 0;
}

bool TutorialService::IsTutorialQueued() const {
    // Queued tutorials that are already complete do not count. An empty queue gives false, as
    // all_of holds for an empty range.
    return !std::ranges::all_of(_manualTutorialQueue, IsTutorialComplete);
}

bool TutorialService::IsDue(const TutorialDefinition& tutorial, const std::string& page) const {
    // Being queued is an extra condition. The page, the levels and the other tests below apply to
    // manual tutorials as well.
    if (tutorial.ManuallyTriggered && !IsQueued(tutorial.Id)) return false;
    if (std::ranges::count(_abandoned, tutorial.Id) > 0) return false;
    if (tutorial.TriggerMenu != page || tutorial.ForceDisable) return false;
    if (tutorial.DisableInOfflineMode && !DataCollectionManager::IsDataCollectionEnabled()) return false;
    const int levels = PKXProgressionHandler::Instance()->Match3LevelsCompleted();
    // With 5 and 8 the tutorial is due from 5 to 8 completed levels. With 5 and 0 there is no end,
    // and it stays due from 5 on.
    const bool hasEnd = tutorial.MaxTriggerLevel >= tutorial.TriggerLevel;
    if (levels < tutorial.TriggerLevel || (hasEnd && levels > tutorial.MaxTriggerLevel)) return false;
    // The check loads and runs a command, so it comes after the plain comparisons.
    return !IsTutorialComplete(tutorial.Id) && PassesCheck(tutorial) && !LacksConnection(tutorial);
}

// ---- starting one

void TutorialService::Tick() {
    const MainMenuInputController* input = MainMenuInputController::Instance();
    const PKXMainMenuMetaController* menu = PKXMainMenuMetaController::Instance();
    if (menu == nullptr) _abandoned.clear(); // they come again after the next level
    // With the page forgotten, the same page counts as new once the menu is ready and it is the
    // lessons' turn again.
    if (menu == nullptr || !menu->MainMenuLoaded() || !PopupManager::Instance()->IsTurnOfLessons())
        return _currentPageName.reset();
    if (!Input::Touches().empty()) return; // the finger may be about to open something
    // Without the comparison, the definitions would be gone through at each tick and not once for
    // each arrival on a page.
    if (IsPlayingTutorial() || _currentPageName == input->GetCurrentPageName()) return;
    // Stored before the call: a tutorial that finished at once would reset it through
    // OnTutorialComplete, and storing it afterwards would undo that.
    _currentPageName = input->GetCurrentPageName();
    OnPageChanged(input->GetCurrentPageName());
}

void TutorialService::OnPageChanged(const std::string& page) {
    for (const TutorialDefinition* tutorial : Definitions()) {
        // One start is enough. Others that are due get their turn when this one completes and the
        // page is asked about again.
        if (IsDue(*tutorial, page)) return StartTutorial(*tutorial);
    }
}

// Page, levels, ForceDisable and an earlier completion do not matter here, only the check. If that
// fails, the tutorial is queued unless it is complete, and IsDue then applies in full.
void TutorialService::PlayTutorial(std::string_view id) {
    const TutorialDefinition* tutorial = GetDefinition(id);
    if (tutorial == nullptr) return;
    PassesCheck(*tutorial) ? StartTutorial(*tutorial) : AddManualTutorialToQueue(id);
}

void TutorialService::AbandonTutorial() {
    if (!IsPlayingTutorial()) return;
    // IsDue refuses what is in _abandoned until Tick finds the menu gone. Nothing is marked as
    // complete here. The canvas goes last, since the routine running on it may be the caller.
    _abandoned.push_back(std::exchange(_currentTutorialId, {}));
    _tutorialCanvasInstance->Owner().Destroy();
}

void TutorialService::AddManualTutorialToQueue(std::string_view id) {
    if (GetDefinition(id) == nullptr || IsTutorialComplete(id)) return;
    if (!IsQueued(id)) _manualTutorialQueue.emplace_back(id);
    IsWaiting(id).Set(true);
    // Tick does not ask again about a page it has noted, so the question is put here. If none is
    // noted, Tick will come to it by itself.
    if (!IsPlayingTutorial() && _currentPageName) OnPageChanged(std::string(*_currentPageName));
}

void TutorialService::RemoveManualTutorialFromQueue(std::string_view id) {
    // The flag goes with the entry, or the constructor would queue the tutorial again.
    if (std::erase(_manualTutorialQueue, id) > 0) IsWaiting(id).Delete();
}

void TutorialService::OnMissionSetsDone() {
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    if (menu != nullptr && menu->GetCurrentPageName() == "HomePage")
        AddManualTutorialToQueue(TutorialIDs::TutorialMissionsCompleteTutorialId);
}

// ---- playing it

void TutorialService::StartTutorial(const TutorialDefinition& tutorial) {
    // A canvas left over from an earlier tutorial is used again, so a new one is made only after
    // the last was destroyed.
    if (_tutorialCanvasInstance == nullptr) _tutorialCanvasInstance = Instantiate(_tutorialCanvas);
    _currentTutorialId = tutorial.Id;
    _tutorialCanvasInstance->StartRoutine(Run(tutorial));
}

Routine TutorialService::Run(const TutorialDefinition& tutorial) {
    // Held through all the steps, and released with the coroutine if the tutorial is cut short.
    auto presentation = std::make_optional<PopupManager::Presentation>();
    for (const std::shared_ptr<TutorialStepDefinition>& step : tutorial.Steps) {
        // Asked before each step, as the connection may drop midway. The tutorial is then neither
        // complete nor abandoned and keeps its place in the queue, so IsDue can accept it later.
        if (LacksConnection(tutorial)) { // it comes again later
            _currentTutorialId.clear();
            co_return _tutorialCanvasInstance->Owner().Destroy();
        }
        const std::unique_ptr<ITutorialHandler> handler =
            TutorialHandlerFactory::GetTutorialHandler(step.get());
        if (auto* giver = dynamic_cast<TutorialGiveSnorbelHandler*>(handler.get()))
            giver->Initialize(_inventoryService);
        co_await handler->StartTutorial(*_tutorialCanvasInstance, _resourceService, step.get());
        UnderFinger::EndDoubleClick();
        // Skipped steps are reported too, as a handler does not tell how it ended. A null step has
        // nothing to report.
        if (step != nullptr && !tutorial.AnalyticsEventName.empty() && !step->AnalyticsStepName.empty())
            AnalyticsEventService::SendTutorialProgressEvent(
                tutorial.AnalyticsEventName, step->AnalyticsStepName, step->AnalyticsStepNumber);
    }
    // Released before OnTutorialComplete, whose Tick asks the PopupManager whether it is the
    // lessons' turn.
    presentation.reset();
    if (_currentTutorialId == tutorial.Id)
        _currentTutorialId.clear(); // its last press may have begun another
    RemoveManualTutorialFromQueue(tutorial.Id);
    // Recorded before the page is asked about again, or IsDue could find this same tutorial still
    // due.
    SetTutorialComplete(tutorial.Id);
    if (IsLastTutorial(tutorial.Id)) AnalyticsEventService::SendTutorialCompleteEvent();
    if (!IsPlayingTutorial()) OnTutorialComplete();
}

void TutorialService::OnTutorialComplete() {
    // Where its last step has opened a dialog, the next one waits for that to close.
    _currentPageName.reset();
    Tick();
}

}
