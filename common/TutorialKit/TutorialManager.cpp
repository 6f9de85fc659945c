/*
 * Runs a tutorial as a loop over its stages. Load builds the runner and calls SetUpStage, which
 * prepares the trigger and usually shows the stage; a touch, button or game action then leads to
 * NextStage, and DelayedAdvance waits before it sets up the next stage or ends. A non-null
 * _tutorial is what counts as running, while _triggeringNextStage blocks input between two stages.
 * Completion, failure and leaving all meet in End, which reads _state to tell them apart, so that
 * state has to be set first.
 */
#include "common/TutorialKit/TutorialManager.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/GameModes/GameModeInterface.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/TutorialKit/TutorialComponentFactory.h"
#include "common/TutorialKit/TutorialTarget.h"
#include "common/Values/Kept.h"
#include "common/Values/TextUtility.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Input/Input.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/Toggle.h"
#include "engine/View/Camera.h"

namespace Common {

static const Kept<std::string> Completed{TutorialManager::COMPLETED_KEY, MergeRule::Joined}; // between commas

static const std::string Tag = "<color=#FD6CFD>[Tutorial Manager] </color>";

static std::vector<std::string> CompletedTutorials() {
    return TextUtility::Split(Completed.Get(), ',');
}

void TutorialManager::OnCreated() {
    if (Instance() != nullptr)
        Log::Warning(Tag + "Instance of TutorialManager already exists. Destroying extra instance.");
    // An extra instance stops here, before it can subscribe to scene changes or load a table.
    if (!_instance.TakeOrDestroy(*this)) return;
    Owner().KeepAcrossScenes();
    Scenes::ActiveChanged().Add(this, &Self::OnSceneChanged);
    if (!_firstDescriptions.empty()) Initialize(_firstDescriptions);
}

void TutorialManager::OnSceneChanged(Scene*, Scene*) {
    Leave();
}

void TutorialManager::Leave() {
    if (!IsTutorialRunning()) return;
    // End reads this state: EXITED is the one ending that does not record the tutorial as
    // completed.
    _state = TutorialState::EXITED;
    End();
}

void TutorialManager::Initialize(const std::string& path) {
    // Drops a running tutorial without calling its end or failed listeners. If the new path has no
    // table, the previous one stays in force.
    Reset();
    if (const TutorialDataAsset* descriptions = Descriptions(path)) {
        _descriptions = descriptions;
    } else {
        Log::Warning(Tag + "No tutorial descriptions found at path " + path + ". Ignoring initialization...");
    }
}

void TutorialManager::Reset() {
    Forget();
    _state = TutorialState::NONE;
}

// Clears what belongs to one tutorial but leaves _state and _listeners alone, because End still
// needs both afterwards. Raising _stageNumber makes button callbacks that are still attached do
// nothing.
void TutorialManager::Forget() {
    StopAllRoutines();
    if (_runner != nullptr) _runner->Owner().Destroy();
    _tutorial = nullptr;
    _stageData = {};
    _stageIndex = _taps = 0;
    _stageNumber++;
    _checksTouches = _triggeringNextStage = _manualAdvance = _clickStarted = false;
    _advanceCondition = {};
    ReleaseButtons();
    _dynamicConfig.Reset();
    _stageStart.clear();
    _stageEnd.clear();
}

// ---- from start to end

bool TutorialManager::Load(const std::string& name, bool useManagerForMouseOverChecks) {
    const auto refuse = [](const std::string& why) {
        Log::Error(Tag + why);
        return false;
    };
    if (IsTutorialRunning()) return false;
    _state = TutorialState::LOADING;
    if (name.empty()) return refuse("Tutorial name is empty or null");
    if (_descriptions == nullptr) {
        Log::Warning(Tag + "Not set up yet, so delaying loading...");
        return refuse("No tutorial data loaded");
    }
    const auto found = std::ranges::find(_descriptions->Tutorials, name, &TutorialData::Name);
    if (found == _descriptions->Tutorials.end()) return refuse("No tutorial found by name of " + name);

    Log::Info(Tag + "Loading " + name + "...");
    // From here on the tutorial counts as running, which HasStages and ExitFromFailure below
    // depend on.
    _tutorial = &*found;
    _checksTouches = useManagerForMouseOverChecks;
    _runner = Instantiate(*_runnerTemplate, &Owner());
    _runner->Init(_descriptions->TutorialConfigData.CanvasSortOrder,
                  _descriptions->TutorialConfigData.TargetSortingLayer);
    Factory().Init(*_runner, _descriptions->TutorialConfigData);
    if (_skipButtonTemplate != nullptr)
        _skipButton = Factory().CreateSkipButton(*_skipButtonTemplate, [this] { ExitFromFailure(); });
    // A tutorial without stages still returns true: it did begin, and its failed and end listeners
    // have been called by then.
    if (!HasStages()) {
        ExitFromFailure();
        return true;
    }
    for (const TutorialGraphicData& graphic : _tutorial->GraphicInfos)
        Factory().CreateGraphic(graphic, _dynamicConfig.GetConfigurableGraphics())->OnTutorialBegin();
    _state = TutorialState::BEGIN;
    Report(*_tutorial, 0);
    _listeners.begin();
    // A begin listener may have ended the tutorial, and SetUpStage would then read through a null
    // _tutorial.
    if (IsTutorialRunning()) SetUpStage();
    return true;
}

std::vector<TutorialGraphic*> TutorialManager::Graphics() const {
    return _runner->GetComponentsInChildren<TutorialGraphic>(true);
}

void TutorialManager::SetUpStage() {
    // Works on a filled copy, so the table keeps its original words. This has to come before the
    // uses of Trigger(), which reads _stageData. No result means that the stage can't be filled,
    // and the tutorial ends.
    std::optional<TutorialStageData> data =
        _dynamicConfig.Fill(_tutorial->StageInfos[size_t(_stageIndex)], _stageIndex);
    if (!data) return ExitFromFailure();
    _stageData = std::move(*data);
    _stageNumber++;
    _stage = Factory().CreateStage(_stageData);
    _runner->ToggleRaycasters(!_stageData.ReturnNormalInputControl);
    for (TutorialGraphic* graphic : Graphics()) graphic->OnNextStageStart(_stageIndex);

    const TriggerType type = Trigger().TriggerType;
    _advanceCondition = {};
    _clickStarted = false;
    // Failed listeners that exist now are dropped when this stage advances. One added during stage
    // 0, with none there before, outlives that advance and goes at the end of stage 1.
    _hadFailedListeners = !_listeners.failed.IsEmpty();
    // Forgets a DoManualAdvance from an earlier stage, which would otherwise let this one pass at
    // once.
    if (Trigger().UseManualAdvance || type == TriggerType::MANUAL) _manualAdvance = false;
    if (type == TriggerType::BUTTON && !ListenToButtons()) return ExitFromFailure();
    if (type == TriggerType::MANUAL) _advanceCondition = [this] { return _manualAdvance; };
    // These two wait from the start of the stage instead of for a touch. IMMEDIATE has no
    // condition, as it was cleared above, so only WaitDuration holds it back.
    if (type == TriggerType::MANUAL || type == TriggerType::IMMEDIATE) StartRoutine(DelayedAdvance());
    _state = TutorialState::WAIT_FOR_INPUT;
    if (!_stageData.WaitForGraphicAnimations) ShowStage(false);
}

// Any one of the named widgets advances the stage, but all must be found: for "Play,Shop" a
// missing Shop fails the whole stage. Widgets already taken by then are released through Forget.
bool TutorialManager::ListenToButtons() {
    // ReleaseButtons doesn't detach this callback, so it compares numbers: one made in stage 3
    // does nothing once the count is 4.
    const auto fire = [this, stage = _stageNumber] {
        if (stage == _stageNumber) NextStage();
    };
    for (const std::string& name : TextUtility::Split(Trigger().TargetTriggerName, ',')) {
        const SceneObject* object = TutorialTarget::Find(name);
        Selectable* widget = object != nullptr ? object->GetComponent<Selectable>() : nullptr;
        if (widget == nullptr) return false;
        if (Button* button = As<Button>(widget)) button->click.Add(*_runner, fire);
        if (Toggle* toggle = As<Toggle>(widget)) toggle->changed.Add(*_runner, [fire](bool) { fire(); });
        // Each entry in _triggerButtons stands for one hold added here, and ReleaseButtons
        // destroys one for each entry, so the two steps must stay together.
        widget->AddComponent<TutorialHold>();
        _triggerButtons.push_back(widget);
    }
    return !_triggerButtons.empty();
}

void TutorialManager::ReleaseButtons() {
    // The list is emptied first, so that a second call, from Forget after NextStage, finds nothing
    // to release. Widgets destroyed in the meantime are null and passed over.
    for (const Selectable* widget : std::exchange(_triggerButtons, {})) {
        if (widget != nullptr) widget->GetComponent<TutorialHold>()->Destroy();
    }
}

void TutorialManager::ShowStage(bool showPostGraphicAnimations) {
    if (_stage == nullptr) return;
    if (!_stage->Show(showPostGraphicAnimations)) return ExitFromFailure();
    // Input counts again only now that the stage is visible; since NextStage it has been ignored.
    _triggeringNextStage = false;
    _skipTimer.Stop();
    if (!_stageData.DisableSkipButton) _skipTimer = StartRoutine(SkipTimer());
    // Calls a copy, because a listener may end the tutorial and so clear the map that holds the
    // original.
    Event<>{_stageStart[_stageIndex]}();
}

// Ignores any number but the awaited one: with 5 awaited, a call with 4 changes nothing. The
// condition is stored before NextStage, whose routine waits for it.
void TutorialManager::TriggerNextStage(int gameActionNumber, Condition advanceCondition) {
    if (!IsWaitingForPlayer() || gameActionNumber != GetGameActionTriggerValue()) return;
    _advanceCondition = std::move(advanceCondition);
    NextStage();
}

void TutorialManager::NextStage() {
    if (!IsWaitingForPlayer()) return;
    UnderFinger::EndDoubleClick();
    // Set before the listeners run, so that a second tap or a call from a listener can't advance
    // the same stage twice.
    _triggeringNextStage = true;
    const uint64_t stage = _stageNumber;
    Event<>{_stageEnd[_stageIndex]}();
    if (stage != _stageNumber) return; // a listener has ended it
    // With CleanAfterAdvance the stage stays on screen through the wait, and DelayedAdvance
    // removes it.
    if (!Trigger().CleanAfterAdvance) CleanUpStage();
    ReleaseButtons();
    if (_hadFailedListeners) _listeners.failed.Clear();
    // Replaces a condition passed to TriggerNextStage: the manual signal wins.
    if (Trigger().UseManualAdvance) _advanceCondition = [this] { return _manualAdvance; };
    ShowSkipButton(false);
    _taps = 0;
    StartRoutine(DelayedAdvance());
    // Recording completion at this stage means that a later Leave, which records nothing, can't
    // make the tutorial come back.
    if (!_stageData.FlagTutorialCompletedOnExit) return;
    if (!_tutorial->Repeateable) AddCompletedTutorial(_tutorial->Name);
    Event<>{_listeners.flaggedComplete}();
}

void TutorialManager::CleanUpStage() {
    for (TutorialGraphic* graphic : Graphics()) graphic->OnCurrStageEnd(_stageIndex);
    if (_stage != nullptr) _stage->CleanUp();
}

// The delay starts once the condition holds: a condition met after 2 seconds and a WaitDuration of
// 0.5 give 2.5 seconds. Cleaning comes before the index is raised, as the graphics are told which
// stage ended. With three stages, index 2 becomes 3 and the tutorial is complete.
Routine TutorialManager::DelayedAdvance() {
    if (_advanceCondition) co_await Until(_advanceCondition);
    co_await Seconds(Trigger().WaitDuration);
    if (Trigger().CleanAfterAdvance) CleanUpStage();
    if (size_t(++_stageIndex) == _tutorial->StageInfos.size()) {
        _state = TutorialState::COMPLETED;
        // Has to precede End, which clears the _tutorial it reads.
        ReportCompletion();
        End();
        co_return;
    }
    _state = TutorialState::ADVANCING;
    Report(*_tutorial, _stageIndex);
    SetUpStage();
}

void TutorialManager::ExitFromFailure() {
    if (!IsTutorialRunning()) return;
    _state = TutorialState::FAILED;
    // Sent before End, while the name and stage index are still there.
    AnalyticsManager::Instance()->SendTutorialSkipped(_tutorial->CustomGameModeName, _tutorial->Name,
                                                      _stageIndex);
    if (_stage != nullptr) _stage->CleanUp();
    End();
}

// All is over before the listeners hear of it, so that they may begin the next tutorial.
void TutorialManager::End() {
    // Forget sets the pointer to null, but the data belongs to the table, so this reference stays
    // usable below.
    const TutorialData& tutorial = *_tutorial;
    Forget();
    if (!tutorial.StageInfos.empty()) Report(tutorial, 0);
    // A failed or skipped tutorial is recorded too, so it isn't offered again.
    // AddCompletedTutorial ignores a name that a flagged stage has already recorded.
    if (_state != TutorialState::EXITED && !tutorial.Repeateable) AddCompletedTutorial(tutorial.Name);
    const bool hasFailed = _state == TutorialState::FAILED;
    if (!hasFailed) _state = TutorialState::NONE;
    // Taken out before the calls, so that listeners added for a following tutorial land in a fresh
    // set and aren't called here.
    Listeners listeners = std::exchange(_listeners, {});
    if (hasFailed) listeners.failed();
    if (hasFailed) listeners.flaggedComplete();
    listeners.end();
}

// ---- touches

// A dialog may lie over the tutorial: touches there are none of its business.
bool TutorialManager::WasTapped() const {
    if (_skipButton != nullptr && UnderFinger::WentDownOn(&_skipButton->Owner())) return false;
    return UnderFinger::WentDownOn(&_runner->Owner()) || UnderFinger::WentDownOn(nullptr);
}

void TutorialManager::OnFrame() {
    if (!IsTutorialRunning()) return;
    const auto isGone = [](const Selectable* widget) {
        return widget == nullptr || !widget->Owner().IsActive();
    };
    // With every awaited widget gone or inactive the player could not go on; one usable widget is
    // enough to continue. The empty check matters because all_of is true for an empty list.
    if (!_triggerButtons.empty() && std::ranges::all_of(_triggerButtons, isGone)) return ExitFromFailure();
    const bool isTap = WasTapped();
    // Equality makes the button appear once, on the 7th tap by default. NextStage sets the count
    // back to zero, and stages that disable skipping don't count.
    if (isTap && !_stageData.DisableSkipButton && ++_taps == _tapsToShowSkipButton) ShowSkipButton(true);
    if (_checksTouches) MouseOverHighlight();
    if (isTap && CompareTriggerType(TriggerType::SCREEN_CLICK)) NextStage();
}

bool TutorialManager::MouseOverHighlight() {
    if (!IsTutorialRunning()) return true;
    if (_triggeringNextStage) return false;
    if (_stage == nullptr) {
        Log::Error(Tag + "No stage exists");
        return true;
    }
    // Without darkening, a game action stage leaves the whole screen to the game.
    if (CompareTriggerType(TriggerType::GAME_ACTION) && !_stage->IsUsingDarkenedBackground()) return true;
    const bool isOpen = !Input::Touches().empty() && _stage->IsOpenAt(Input::Touches()[0].position);
    // Remembers where the press began until the finger lifts. With ConstrainClickToHighlightBounds
    // both press and release must be in an opening; otherwise the release alone decides.
    if (Input::FirstTouchBegan()) _clickStarted = isOpen && WasTapped();
    if (isOpen && Input::FirstTouchEnded() && CompareTriggerType(TriggerType::HIGHLIGHT_CLICK) &&
        (_clickStarted || !Trigger().ConstrainClickToHighlightBounds))
        NextStage();
    return isOpen;
}

bool TutorialManager::LetsThrough(Vector2 screen) const {
    if (!IsWaitingForPlayer() || _stage == nullptr || !_stage->IsOpenAt(screen)) return false;
    if (CompareTriggerType(TriggerType::GAME_ACTION)) return true;
    // Stages that await neither a game action nor a button have an empty list here, so nothing
    // passes.
    return std::ranges::any_of(_triggerButtons, [screen](const Selectable* widget) {
        return widget != nullptr && PointerEvents::ScreenRect(widget->Owner()).Contains(screen);
    });
}

Routine TutorialManager::SkipTimer() {
    co_await Seconds(_waitForSkipDuration);
    ShowSkipButton(!_stageData.DisableSkipButton);
}

void TutorialManager::ShowSkipButton(bool shown) {
    // Whether taps, the timer or an advance led here, a pending timer must not change the button
    // later.
    _skipTimer.Stop();
    if (_skipButton == nullptr) return;
    SceneObject& button = _skipButton->Owner();
    // Starts from the template's place each time, so that a position from an earlier stage doesn't
    // carry over.
    button.GetRect()->SetAnchoredPosition(_skipButtonTemplate->Owner().GetRect()->AnchoredPosition());
    if (shown && _stage != nullptr) _stage->SeatAboveSpeech(button);
    shown ? _skipButton->Show() : _skipButton->Hide();
}

// ---- questions

int TutorialManager::GetGameActionTriggerValue() const {
    return CompareTriggerType(TriggerType::GAME_ACTION) && !_triggeringNextStage ? Trigger().GameActionNumber
                                                                                 : -1;
}

std::string TutorialManager::GetButtonActionTriggerName() const {
    return CompareTriggerType(TriggerType::BUTTON) ? Trigger().TargetTriggerName : std::string();
}

std::string TutorialManager::GetGameType() const {
    // A game mode in play takes precedence over the name in the tutorial's data.
    if (GameModeInterface* mode = GameModeRuntimeManager::PeekMode()) return mode->GetGameName();
    return IsTutorialRunning() ? _tutorial->CustomGameModeName : std::string();
}

SceneObject* TutorialManager::CopiedOverlaysParent() const {
    return _runner != nullptr ? _runner->CopiedOverlaysParent() : nullptr;
}

Canvas* TutorialManager::MainCanvas() const {
    return _runner != nullptr ? _runner->GetComponent<Canvas>() : nullptr;
}

TutorialComponentFactory& TutorialManager::Factory() const {
    return *GetComponent<TutorialComponentFactory>();
}

Camera* TutorialManager::GameCamera() const {
    return _descriptions != nullptr
               ? TutorialUIElement::FindCamera(_descriptions->TutorialConfigData.CameraName)
               : nullptr;
}

Vector3 TutorialManager::GetGameCameraOffset() const {
    const Camera* camera = GameCamera();
    if (camera == nullptr) return {};
    const auto position = camera->Owner().Position();
    // Depth is left out: a camera at (3, 2, -10) gives (3, 2, 0).
    return {position.x, position.y, 0};
}

const TutorialDataAsset* TutorialManager::Descriptions(const std::string& path) const {
    if (path.empty()) return _descriptions;
    return Assets::Text("tables/" + path + ".json") ? Assets::Load<TutorialDataAsset>(path) : nullptr;
}

std::string TutorialManager::GetRunnableTutorialNameByLevel(int level, TutorialStartType startType,
                                                            const std::string& descriptionsPath) const {
    const TutorialDataAsset* descriptions = Descriptions(descriptionsPath);
    if (descriptions == nullptr) return {};
    for (const TutorialData& tutorial : descriptions->Tutorials) {
        // The first match decides and the search stops there: if A and B share level and start
        // type and A is completed, the answer is empty, not B.
        if (tutorial.RunLevel == level && tutorial.TutorialStartType == startType)
            return HasRunnableTutorialWithName(tutorial.Name, startType, descriptionsPath) ? tutorial.Name
                                                                                           : "";
    }
    Log::Warning(
        Tag +
        Format("Tutorial for Level {0} was not found in {1} with start type of {2}. Tutorial is not runnable",
               level, descriptionsPath.empty() ? _firstDescriptions : descriptionsPath, startType));
    return {};
}

bool TutorialManager::HasRunnableTutorialWithName(std::string_view name, TutorialStartType startType,
                                                  const std::string& descriptionsPath,
                                                  bool ignoreWarning) const {
    // Until a table is in force nothing is runnable, even with a path given, since Load searches
    // only _descriptions.
    const TutorialDataAsset* descriptions =
        _descriptions != nullptr ? Descriptions(descriptionsPath) : nullptr;
    if (descriptions == nullptr) return false;
    const auto found = std::ranges::find(descriptions->Tutorials, name, &TutorialData::Name);
    if (found == descriptions->Tutorials.end() || found->TutorialStartType != startType) {
        Log::Info(Format("No tutorial found with name {0} and type {1}", name, startType));
        return false;
    }
    if (!IsTutorialCompleted(name)) return true;
    if (!ignoreWarning)
        Log::Warning(Tag + Format("Tutorial {0} is already completed. Is not runnable", name));
    return false;
}

// ---- what is kept and told

bool TutorialManager::IsTutorialCompleted(std::string_view name) {
    // An empty name is never completed, whatever Split makes of an empty list.
    return !name.empty() && std::ranges::count(CompletedTutorials(), name) > 0;
}

void TutorialManager::AddCompletedTutorial(std::string_view name) {
    if (IsTutorialCompleted(name)) return;
    Log::Info(Tag + Format("Completed Tutorial {0}", name));
    const std::string before = Completed.Get();
    // Adding B to "A" stores "A,B". A name must not contain a comma, or it would be read back as
    // two.
    Completed.Set(before + (before.empty() ? "" : ",") + std::string(name));
}

void TutorialManager::DebugResetSpecificTutorials(std::string names) {
    names = TextUtility::TrimAllWhitespace(names);
    std::vector<std::string> completed = CompletedTutorials();
    // Resetting "A,C" in "A,B,C" leaves "B"; names that aren't in the list have no effect.
    for (const std::string& name : TextUtility::Split(names, ',')) std::erase(completed, name);
    const std::string rest = TextUtility::Join(completed, ",");
    Completed.Set(rest);
    Log::Info(Tag + "Reset " + names + ". Now Completed Tutorials: " + rest);
}

// Takes the tutorial as a parameter because End calls it after _tutorial is cleared. The index
// must be a valid stage, which is why End checks for an empty list first.
void TutorialManager::Report(const TutorialData& tutorial, int stageIndex) {
    const TriggerNextStageAction& trigger = tutorial.StageInfos[size_t(stageIndex)].TriggerNextStageAction;
    const std::string description =
        Format("Trigger to advance from stage number {0} is {1}\nTrigger button name is: {2}\nTrigger game "
               "action number is: {3}",
               stageIndex, trigger.TriggerType, trigger.TargetTriggerName, trigger.GameActionNumber);
    AnalyticsListeners(tutorial.Name, description, stageIndex, _state);
}

void TutorialManager::ReportCompletion() const {
    AnalyticsManager& analytics = *AnalyticsManager::Instance();
    const bool isInLevel = GameModeRuntimeManager::PeekMode() != nullptr;
    const std::string mode = GetGameType();
    // In a level it is the one being played: 4 completed gives 5. Elsewhere the table's RunLevel
    // is used.
    const int level =
        isInLevel ? ProgressionHandler::Instance()->GetLevelsCompleted(mode) + 1 : _tutorial->RunLevel;
    if (!mode.empty()) analytics.SendTutorialComplete(mode, level, _tutorial->Name);
    if (_tutorial->Name == FTUE_TUTORIAL_NAME) analytics.SendFTUEComplete();
}

DESCRIBE(TutorialManager) {
    Field<&Self::FTUE_TUTORIAL_NAME>();
    Field<&Self::_firstDescriptions>();
    Field<&Self::_runnerTemplate>();
    Field<&Self::_skipButtonTemplate>();
    Field<&Self::_waitForSkipDuration>();
    Field<&Self::_tapsToShowSkipButton>();
}

}
