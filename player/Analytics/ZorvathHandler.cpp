/*
 * Sets up the in-house analytics dispatcher once and passes events to it. Initialize adds the
 * dispatcher as a component and subscribes to the tutorials; from then on OnFrame pushes what is
 * pending, while the static senders find the dispatcher through the shared instance slot. Ordinary
 * events are dropped as long as there is no dispatcher, but loading events wait in a queue.
 * Pausing and quitting share one flag, which keeps the end of a session from being reported twice.
 */
#include "player/Analytics/ZorvathHandler.h"

#include "common/Analytics/AnalyticsServices.h"
#include "common/Analytics/Zorvath/ZorvathDispatcher.h"
#include "common/Analytics/Zorvath/ZorvathEvents.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Describe.h"
#include "engine/Platform/AdMediation.h"
#include "engine/Time/Stopwatch.h"
#include "player/Analytics/AnalyticsEventService.h"

namespace Snorb {

// Kept outside the component, so that loading stages can be timed and queued before a handler
// exists.
static AppStatic<ZorvathEvents> loadingEventQueue;
static AppStatic<Stopwatch> loadingSegmentTimer;

Json ZorvathUserData::GetUserData() {
    // Asked again at each call for as long as the id is empty, so an id that arrives late still
    // gets into the data.
    if (id.empty()) id = CloudServiceHandler::OwnId(); // a new player gets one later
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // Outside the random mode this is the level after the last one won: with 12 completed it
    // reports 13.
    level =
        player.IsInRandomMode("Match3") ? player.GetRandomLevel() : player.GetLevelsCompleted("Match3") + 1;
    return ZorvathUserDataBase::GetUserData();
}

void ZorvathHandler::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

void ZorvathHandler::Initialize(std::string playerID) {
    // Just the component that holds the slot may start the client, and a repeated call changes
    // nothing.
    if (_instance.Get() != this || _isInitialized) return;
    if (_storeConfigSettings == nullptr) return Log::Error("Missing Store Config Settings for Zorvath");
    // Set after the check for missing settings, so that such a call can be repeated, but before
    // the check for the endpoint. IsInitialized can therefore be true while Dispatcher answers
    // null.
    _isInitialized = true;

    const AnalyticsSettings& service = *analyticsSettings;
    if (service.ingestionEndpoint.empty())
        return Log::Info("Zorvath stays off: the settings name no endpoint.");

    Log::Info("Initializing Zorvath...");
    const auto userData = std::make_shared<ZorvathUserData>();
    userData->id = std::move(playerID);
    _dispatcher = AddComponent<ZorvathDispatcher>();
    _dispatcher->Initialize({.IngestionEndpoint = service.ingestionEndpoint,
                             .BatchIngestionEndpoint = service.batchIngestionEndpoint.empty()
                                                           ? service.ingestionEndpoint
                                                           : service.batchIngestionEndpoint,
                             .AppId = service.appId,
                             .AppSecret = service.appSecret,
                             .MaxBatchSize = _storeConfigSettings->MaxBatchSize,
                             .SendEventsIntervalSeconds = _storeConfigSettings->SendEventsIntervalSeconds,
                             .CachedEventsFolder = _storeConfigSettings->CachedEventsFolder},
                            userData);
    if (TutorialManager* tutorials = TutorialManager::Instance())
        tutorials->AnalyticsListeners.Add(*this, &TutorialEventFunc);
}

void ZorvathHandler::OnFrame() {
    _currentDelayTime += Clock::StepSeconds();
    if (_currentDelayTime < DelayTimer) return;
    // Subtracts the interval instead of setting zero, so the remainder counts towards the next
    // push: 0.95 s plus a step of 0.1 s pushes and leaves 0.05 s. After one long frame the
    // following frames push once each until less than a second is left.
    _currentDelayTime -= DelayTimer;
    if (_dispatcher != nullptr) _dispatcher->SendPendingEvents(false);
}

// Before the dispatcher, which then writes down what waits. A level and an advert go on after a pause, and the session with
// them.
void ZorvathHandler::OnAppPaused(bool paused) {
    // Coming back sets the flag to false again, so a later quit reports the end of the resumed
    // session.
    _hasSessionEnded =
        paused && MainMenuInputController::Instance() != nullptr && !AdMediation::Instance()->IsPlaying();
    if (_hasSessionEnded) AnalyticsEventService::SendSessionEndEvent();
}

void ZorvathHandler::OnAppQuit() {
    if (!_hasSessionEnded) AnalyticsEventService::SendSessionEndEvent();
}

ZorvathDispatcher* ZorvathHandler::Dispatcher() const {
    return _dispatcher;
}

ZorvathDispatcher* ZorvathHandler::LiveDispatcher() {
    return _instance.Get() != nullptr ? _instance.Get()->Dispatcher() : nullptr;
}

void ZorvathHandler::SendEvent(std::shared_ptr<ZorvathEventBase> event) {
    if (event != nullptr && LiveDispatcher() != nullptr) LiveDispatcher()->LogEvent(std::move(event));
}

void ZorvathHandler::BeginLoadingSegment() {
    loadingSegmentTimer->Restart();
}

// Queues the stage with its time in milliseconds, then hands over the whole queue if a dispatcher
// exists. The exchange leaves an empty queue behind, so a stage is not handed over twice.
void ZorvathHandler::SendLoadingEvent(std::string_view loadingStage) {
    const auto event = std::make_shared<ActionEvent>();
    event->Initialize("loading", loadingStage, ToText(loadingSegmentTimer->ElapsedMilliseconds()), "");
    loadingSegmentTimer->Reset();
    loadingEventQueue->push_back(event);
    if (ZorvathDispatcher* dispatcher = LiveDispatcher())
        dispatcher->LogEvents(std::exchange(*loadingEventQueue, {}));
}

void ZorvathHandler::TutorialEventFunc(std::string_view name, std::string_view, int step,
                                       TutorialState state) {
    using enum TutorialState;
    // Other states of a tutorial are not reported.
    if (state != BEGIN && state != COMPLETED && state != FAILED && state != EXITED) return;
    const auto event = std::make_shared<TutorialEvent>();
    // The step is reported counting from 1. Completed, failed and exited tutorials all become
    // Finished, so the report does not tell them apart.
    event->Initialize(name, "", step + 1,
                      state == BEGIN ? QuestProgressionState::Beginning : QuestProgressionState::Finished);
    SendEvent(event);
}

DESCRIBE(ZorvathConfigSettings) {
    Field<&Self::MaxBatchSize>();
    Field<&Self::SendEventsIntervalSeconds>();
    Field<&Self::CachedEventsFolder>();
}

DESCRIBE(ZorvathHandler) {
    // The dispatcher is not described, as Initialize creates it in code.
    Field<&Self::_storeConfigSettings>();
}

}
