/*
 * Holds an organizer for each loaded event and files it by state into one of several places.
 * Remote texts become definitions that either override a packaged event or stand beside it.
 * Initialize collects them, then Load makes an organizer for each new event and updates those it
 * knows through Refile, which files an organizer anew once its state has changed. Move takes an
 * organizer out of its old place before adding it to the next, so it is never in two at once.
 * CreateNew empties all this and has to be followed by Initialize.
 */
#include "common/Events/EventManager.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventLog.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Offers/IAPEventStepData.h"
#include "common/Events/RemoteEventRemoteConfig.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Events/Rewards/EventRewardIconDictionaryDataAsset.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/EventIconDictionaryDataAsset.h"
#include "common/Events/SeasonPass/SeasonPassEventDataAsset.h"
#include "common/Popups/PopupDialogDictionaryDataAsset.h"
#include "common/Progression/StatDescriptions.h"
#include "common/Values/Kept.h"
#include "engine/App/App.h"
#include "engine/Assets/Assets.h"
#include "engine/Time/Clock.h"

namespace Common {

namespace {

constexpr std::string_view Speaker = "EventManager";

// The texts of the events that were last made from them, by their ids.
const Kept<std::map<std::string, std::string>> RemoteTexts{"REMOTE_EVENTS"};

void Complain(std::string_view text) {
    Log::Error(EventLogLine(Speaker, text));
}

auto FindDefinition(std::vector<EventManager::Definition>& definitions, const std::string& eventID) {
    return std::ranges::find_if(definitions, [&](const auto& data) { return data->EventID() == eventID; });
}

bool HasRecord(const BaseEventDataAsset& eventData) {
    // A leaderboard event may have its record under the key of its mode, so both keys are tried.
    const std::string mode = eventData.LeaderboardModeEventId();
    return DeviceStore::Has(eventData.EventID()) ||
           (!mode.empty() && DeviceStore::Has(EventLeaderboardMode::DataKeyOf(mode)));
}

}

EventManager::EventManager() : _nextIdleSkinRewards(std::make_unique<NextIdleSkinRewards>()) {}
EventManager::~EventManager() = default;

void EventManager::OnCreated() {
    // If Take refuses this object, nothing below may run: it would load the saved data again and
    // subscribe a second time.
    if (!_instance.Take(*this)) return;
    Log::Info(EventLogLine(Speaker, "Current device time UTC: " + ToText(Clock::UtcNow())));
    CreateNew();
    FollowsPlayer::Arrived().Add(this, &Self::OnRunCountsArrived);
    // The callback may outlive this object, so it holds a reference that it can test.
    App::AtEnd([self = Ref(this)] {
        if (self != nullptr) self->ProcessIAPPayouts();
    });
}

void EventManager::OnStarted() {
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) cloud->SubscribeToIO(*this);
}

const EventIconDictionaryDataAsset* EventManager::EventIconDictionary() const {
    return _eventIconDictionary;
}

const PopupDialogDictionaryDataAsset* EventManager::EventDialogDictionary() const {
    return _eventDialogDictionary;
}

const EventGoalIconDictionaryDataAsset* EventManager::GoalIconDictionary() const {
    return _goalIconDictionary;
}

const SeasonPassSkinnableSpritesDictionary* EventManager::SeasonPassSprites() const {
    return _seasonPassSprites;
}

const EventRewardIconDictionaryDataAsset* EventManager::RewardIconDictionary() const {
    return _rewardIconDictionary;
}

CustomRewardsHandler* EventManager::GetCustomRewardsHandler() const {
    return _customRewardsHandler;
}

// The definitions and _lastConfigHash are kept. Initialize can therefore build the organizers
// again from them, even if the remote config hasn't changed and isn't collected anew.
void EventManager::CreateNew() {
    _initialized = false;
    // Restart has cancelled the old source, and later work needs one that isn't cancelled.
    _cancellationTokenSource = {};
    _places = {};
    _eventPriorityValues.clear();
    _nextIdleSkinRewards->Clear();
    _eventRunCount.LoadSaveData();
    _eventIAPSaveData = Kept<EventIAPResultsSaveData>(EVENT_IAP_RESULTS).Get();
}

void EventManager::Initialize(bool reinitialize) {
    if (_initialized && !reinitialize) return;
    ApplyRemoteEventOverrides();
    // Comes before Load, which uses the number of completed levels to decide whether an event is
    // still locked.
    UpdateLevelsCompleted();

    std::vector<Definition> packaged; // they belong to Assets
    // Pairing an empty owner with the plain pointer gives a shared pointer that never deletes the
    // asset.
    for (const BaseEventDataAsset* eventData : _localEvents) packaged.emplace_back(Definition(), eventData);
    // Load makes these organizers again from their definitions, so an event that is no longer
    // dormant finds its proper place.
    At(Place::Inactive).clear();
    // No event comes up twice in these three lists through an override, as Override takes the
    // packaged definition out of _localEvents.
    Load(_remoteEvents);
    Load(_overriddenEvents);
    Load(packaged);
    SortOrganizers();
    FinishLoad();
    _initialized = true;
}

void EventManager::AddLocalEvent(BaseEventDataAsset& eventData) {
    _localEvents.push_back(&eventData);
    // Before Initialize it is enough to note the event, since Initialize loads the whole list. The
    // pointer owns nothing, so the asset has to outlive its use here.
    if (_initialized) Load({Definition(Definition(), &eventData)});
}

// Events of a new week join an open menu. Those that are known already change when it opens next.
void EventManager::FollowCalendar() {
    IEventCalendar* calendar = IEventCalendar::Instance();
    // The new hash is stored while the old one is compared, so the next call with the same
    // calendar returns here.
    if (calendar == nullptr || std::exchange(_lastCalendarHash, calendar->Hash()) == calendar->Hash()) return;
    const std::optional<std::string> loadedHash = _lastConfigHash;
    ApplyRemoteEventOverrides();
    // The organizers that exist still follow the old definitions. With the old hash back in place,
    // LocalDataMatchesRemote goes on telling that there is something to apply.
    _lastConfigHash = loadedHash;
    for (const Definition& eventData : _remoteEvents) {
        // Events that have an organizer are left alone, and those that are over already aren't
        // worth one.
        if (GetEventOrganizerFromAll(eventData->EventID()) == nullptr &&
            eventData->GetEndTimeFormatted() > EventTime::Now())
            Load({eventData});
    }
}

void EventManager::Restart() {
    _currentEventUpdateState = EventUpdateState::None;
    _currentUpdateIndex = _deletionIndex = 0;
    _didUpdateRunningTick = _isDeleting = false;
    // Work under way is cancelled before the records it may use are deleted.
    _cancellationTokenSource.Cancel();
    ResetPriorityParameters();
    DeleteLastLevelEventProgress();
    EventRunCountSaveData::DeleteData();
    DeviceStore::Delete(StatDescriptions::X2_MULTIPLIER_END_TIME);
    // Has to come before CreateNew, which empties the places and with them the way to these
    // organizers. Inactive is not among them, so CleanEvent isn't called for events that wait
    // there.
    for (const Place place :
         {Place::Running, Place::Completed, Place::Expired, Place::Queued, Place::Pending}) {
        for (const auto& organizer : At(place)) organizer->CleanEvent();
    }
    CreateNew();
    Initialize(true);
}

// ---- remote definitions

bool EventManager::LocalDataMatchesRemote() const {
    return _lastConfigHash == RemoteEventRemoteConfig::CurrentHash();
}

void EventManager::ApplyRemoteEventOverrides() {
    RemoteEventRemoteConfig* config = RemoteEventRemoteConfig::Instance();
    if (config == nullptr)
        return Complain("Remote Event Remote Config instance is null!\nDoes it exist in ProgramStartup?");
    // With an unchanged config the definitions read before stay in use, which is what Restart
    // relies on.
    if (LocalDataMatchesRemote()) return;
    config->Collect();
    _lastConfigHash = RemoteEventRemoteConfig::CurrentHash();

    _eventLeaderboardDatas.clear();
    for (const std::string& text : config->LeaderboardConfigs()) {
        // A text that can't be parsed is left out, and the others still count.
        if (auto mode = ParseEventRecord<LeaderboardModeCollectionEventData>(text))
            _eventLeaderboardDatas.push_back(std::move(*mode));
    }
    // The store is emptied here and ApplyRemoteEvent fills it again, so what is read back below
    // holds only the events accepted from this config.
    const std::map<std::string, std::string> before = RemoteTexts.Take();
    for (const std::string& text : config->EventConfigs()) ApplyRemoteEvent(text);
    // An event that is told of no more goes on for who has begun it, and as long as the game stays open.
    const std::map<std::string, std::string> told = RemoteTexts.Get();
    for (const auto& [id, text] : before) {
        const bool hasBegun = DeviceStore::Has(id);
        const bool isKnown = hasBegun || GetEventOrganizerFromAll(id) != nullptr;
        // Applying the old text puts it back into the store as well, so it is there at the next
        // change of config. An event that is merely known, but not begun, has to pass the check of
        // its prizes again.
        if (isKnown && !told.contains(id) && RemoteEventRemoteConfig::IsOfUse(text))
            ApplyRemoteEvent(text, hasBegun);
    }
}

void EventManager::ApplyRemoteEvent(const std::string& text, bool hasBegun) {
    const std::shared_ptr<BaseEventDataAsset> made = RemoteEventRemoteConfig::Read(text);
    // An override ends here: it isn't written to RemoteTexts and its prizes aren't checked.
    if (Override(made)) return;

    const bool sells = As<IAPEventDataAsset>(made.get()) || As<SeasonPassEventDataAsset>(made.get());
    const auto isOfUse = [this](const EventRewardParameter& prize) {
        return _customRewardsHandler == nullptr || _customRewardsHandler->IsOfUse(prize);
    };
    // A single prize of no use is enough to leave out an event that sells. Whoever has begun it
    // keeps it, and without a handler every prize counts as useful.
    if (sells && !hasBegun && !std::ranges::all_of(made->Prizes(), isOfUse))
        return Log::Info(
            EventLogLine(Speaker, Format("The event {0} sells what this player can't use", made->EventID())));
    const auto known = FindDefinition(_remoteEvents, made->EventID());
    // A definition is replaced only by one of the same type. Organizers such as
    // StepGoalEventOrganizer cast their data without a check, so another type under the same id
    // would break them.
    if (known == _remoteEvents.end()) {
        _remoteEvents.push_back(made);
    } else if (&(*known)->GetType() == &made->GetType()) {
        *known = made;
    } else {
        return Complain(
            Format("The remote event '{0}' is skipped: one of another kind has that id", made->EventID()));
    }
    // Reached only by accepted definitions; those left out above are not remembered.
    std::map<std::string, std::string> texts = RemoteTexts.Get();
    texts[made->EventID()] = text;
    RemoteTexts.Set(texts);
    RemoteEventRemoteConfig::SendAnalytic(made->ABTestInfo());
}

bool EventManager::Override(const Definition& made) {
    // Looked up first, because after the first override the packaged event is no longer in
    // _localEvents.
    if (const auto known = FindDefinition(_overriddenEvents, made->EventID());
        known != _overriddenEvents.end()) {
        *known = made;
        return true;
    }
    const auto packaged = std::ranges::find_if(_localEvents, [&](const BaseEventDataAsset* data) {
        return data != nullptr && data->EventID() == made->EventID();
    });
    // The id belongs to no packaged event, so the caller treats it as a remote event of its own.
    if (packaged == _localEvents.end()) return false;
    _overriddenEvents.push_back(made);
    // Without this, Initialize would load the packaged definition after the override and undo it.
    _localEvents.erase(packaged);
    return true;
}

// ---- organizers

void EventManager::Load(const std::vector<Definition>& eventsToLoad) {
    for (size_t i = 0; i < eventsToLoad.size(); i++) {
        if (eventsToLoad[i].get() == nullptr) {
            Complain(Format("The event at Element {0} is missing!", i));
            // A missing entry is reported with its index, and the rest still load.
            continue;
        }
        const Definition& eventData = eventsToLoad[i];
        // Each priority is listed once, however many events share it; FinishLoad sorts the list.
        if (std::ranges::count(_eventPriorityValues, eventData->PriorityOrder()) == 0)
            _eventPriorityValues.push_back(eventData->PriorityOrder());

        if (BaseEventOrganizer* known = GetEventOrganizerFromAll(eventData->EventID())) {
            Refile(*known, [&] {
                // Who has yet to begin it follows the latest dates.
                known->IsStarted() ? known->ReloadOrganizer(eventData) : known->CreateOrganizer(eventData);
                // Needed after either call, as both may set the state anew without regard to the
                // levels completed.
                known->ForceLockedEventToPending(_totalLevelsCompleted);
            });
        } else if (!eventData->IsDormant() || HasRecord(*eventData)) {
            // A dormant event gets here only if the device has a record of it; otherwise it has no
            // organizer at all.
            AddOrganizerToCollection(CreateEventOrganizer(eventData));
        }
    }
}

// What comes only once does so for all of the player's computers.
void EventManager::OnRunCountsArrived() {
    _eventRunCount.LoadSaveData();
    // Goes through a copy of the list, because Refile may take organizers out of Pending while the
    // loop runs.
    for (const auto& organizer : Organizers(At(Place::Pending))) {
        // An event begun on this device goes on, and one without a counted run has nothing new to
        // learn.
        if (organizer->IsStarted() || _eventRunCount.GetRunCount(organizer->EventID()) == 0) continue;
        Refile(*organizer, [&] {
            // Created again from the same definition, so that the run count just loaded is taken
            // into account.
            organizer->CreateOrganizer(organizer->SharedEventData());
            organizer->ForceLockedEventToPending(_totalLevelsCompleted);
        });
    }
}

std::shared_ptr<BaseEventOrganizer> EventManager::CreateEventOrganizer(const Definition& eventData) const {
    // What an earlier run was still to show does not belong to a new one.
    if (!DeviceStore::Has(eventData->EventID()) && CustomRewardsHandler::HasIdlePayout(eventData->EventID()))
        CustomRewardsHandler::RemoveIdlePayout(eventData->EventID());
    // The definition chooses the type of its organizer, which then has to be set up before its
    // lock can be judged.
    const std::shared_ptr<BaseEventOrganizer> organizer = eventData->NewOrganizer();
    organizer->CreateOrganizer(eventData);
    organizer->ForceLockedEventToPending(_totalLevelsCompleted);
    return organizer;
}

void EventManager::AddOrganizerToCollection(const std::shared_ptr<BaseEventOrganizer>& organizer) {
    // A run counts from its beginning on, also if its first dialog was never closed.
    if (organizer->IsStarted() && _eventRunCount.GetRunCount(organizer->EventID()) == 0)
        _eventRunCount.AddRun(organizer->EventID());

    switch (organizer->CurrentState()) {
    // Both states are filed under Pending here.
    case EventState::Pending:
    case EventState::Queued:
        return Move(organizer, Place::Pending);
    case EventState::Running:
        return Move(organizer, Place::Running);
    case EventState::Expired:
        return Move(organizer, Place::Expired);
    case EventState::Completed:
        return Move(organizer, Place::Completed);
    case EventState::Inactive:
    case EventState::Dormant: // its record waits until the operator brings it back
        return Move(organizer, Place::Inactive);
    default:
        return;
    }
}

// The change has to happen inside the callback, as the states before and after it are compared. If
// they are equal, the organizer keeps its place and its icon.
void EventManager::Refile(BaseEventOrganizer& organizer, const std::function<void()>& change) {
    const EventState before = organizer.CurrentState();
    change();
    if (organizer.CurrentState() == before) return;

    // One that runs is ended by the menu alone: a level that still counts for it may be open.
    const bool isRunning =
        Find({Place::Running}, [&](const auto& event) { return &event == &organizer; }) != nullptr;
    // Such an event stays among the running ones and has its state set back. A dormant one is the
    // exception and is moved away at once.
    if (isRunning && organizer.CurrentState() == EventState::Expired &&
        !organizer.BaseEventData().IsDormant())
        return organizer.ResetRunningEventState();
    // Take hands over the shared pointer, which keeps the organizer alive while it is in no place.
    AddOrganizerToCollection(Take(organizer));
    // Only running and expired events keep their icon after a move.
    if (organizer.CurrentState() != EventState::Running && organizer.CurrentState() != EventState::Expired)
        organizer.DestroyEventIcon();
}

void EventManager::Move(const std::shared_ptr<BaseEventOrganizer>& organizer, Place to) {
    const std::shared_ptr<BaseEventOrganizer> held = organizer; // the caller may name it by its old place
    // Also fine for a new organizer that is in no place yet: Take then finds nothing and its
    // result isn't used.
    Take(*held);
    At(to).push_back(held);
}

std::shared_ptr<BaseEventOrganizer> EventManager::Take(const BaseEventOrganizer& organizer) {
    for (Organizers& events : _places) {
        const auto found = std::ranges::find(events, &organizer, &std::shared_ptr<BaseEventOrganizer>::get);
        if (found == events.end()) continue;
        // Copied before the erase, which destroys the element and could otherwise delete the
        // organizer with it.
        const std::shared_ptr<BaseEventOrganizer> taken = *found;
        events.erase(found);
        return taken;
    }
    return nullptr;
}

BaseEventOrganizer* EventManager::Find(std::initializer_list<Place> places,
                                       const std::function<bool(const BaseEventOrganizer&)>& test) const {
    // The places are searched in the order given, so the caller decides which match wins.
    for (const Place place : places) {
        for (const auto& organizer : At(place)) {
            if (test(*organizer)) return organizer.get();
        }
    }
    return nullptr;
}

void EventManager::SortOrganizers() {
    SortExpiredOrganizers();
    // What ends soonest comes first, while pending events go by their start. The sort is stable,
    // so events with equal times keep their order.
    std::ranges::stable_sort(At(Place::Running), {}, &BaseEventOrganizer::EndTime);
    std::ranges::stable_sort(At(Place::Queued), {}, &BaseEventOrganizer::EndTime);
    std::ranges::stable_sort(At(Place::Pending), {}, &BaseEventOrganizer::StartTime);
}

void EventManager::SortExpiredOrganizers() {
    // False sorts before true, hence the negations: events that finish their ending automatically
    // come first, and within each group those that can be rescheduled lead.
    std::ranges::stable_sort(At(Place::Expired), {}, [](const auto& organizer) {
        return std::pair(!organizer->FinishesEndingAutomatically(), !organizer->CanReschedule());
    });
}

void EventManager::FinishLoad() {
    // Load adds priorities in the order it meets them, so they are sorted once all lists are
    // through.
    std::ranges::sort(_eventPriorityValues);
    for (const Place place :
         {Place::Running, Place::Completed, Place::Expired, Place::Queued, Place::Pending})
        TraceEvents(Speaker, Format("{0}: {1}", place, At(place).size()));
}

void EventManager::RescheduleEvent(const Definition& eventToReschedule) {
    // A dormant event gets no further run.
    if (eventToReschedule->IsDormant()) return;
    const std::shared_ptr<BaseEventOrganizer> organizer = CreateEventOrganizer(eventToReschedule);
    // What comes only once has no next run.
    organizer->IsPastEndTime() ? Move(organizer, Place::Inactive) : AddOrganizerToCollection(organizer);
}

void EventManager::Debug_PrintAllOrganizers() const {
    std::string text = "All Organizers:";
    // Goes through every place, Inactive included, which the summary in FinishLoad leaves out.
    for (const Place place : ValuesOf<Place>()) {
        text += Format("\n{0}: [", place);
        for (const auto& organizer : At(place)) text += organizer->EventID() + ", ";
        text += "]";
    }
    Log::Info(EventLogLine(Speaker, text));
}

void EventManager::Debug_LogStateChange() {
    // The previous state is updated also when nothing is logged, so that logging picks up
    // correctly after a reset.
    const EventUpdateState state = _currentEventUpdateState,
                           previous = std::exchange(_previousEventUpdateState, state);
    // Returning to None allows logging again, and since the count is cleared before the test, that
    // change itself is traced.
    if (state == EventUpdateState::None) _updateLoopCount = 0;
    if (state == previous || _updateLoopCount > 1) return;
    TraceEvents(Speaker, Format("Current State: {0} | Previous State: {1}", state, previous));
    if (state != EventUpdateState::StartQueuedEvents) return;
    // The first arrival at StartQueuedEvents sets the count to 1 and announces one more cycle. The
    // second sets it to 2, after which the test above keeps silent until the state is None again.
    TraceEvents(Speaker, ++_updateLoopCount == 1
                             ? "Event update loop completed one full cycle, logging one more cycle"
                             : "Done logging event update loop");
}

DESCRIBE(EventManager) {
    Field<&Self::_localEvents>();
    Field<&Self::_eventIconDictionary>();
    Field<&Self::_eventDialogDictionary>();
    Field<&Self::_goalIconDictionary>();
    Field<&Self::_rewardIconDictionary>();
    Field<&Self::_seasonPassSprites>();
    Field<&Self::_customRewardsHandler>();
}

}
