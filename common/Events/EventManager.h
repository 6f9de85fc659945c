#pragma once
#include "common/Cloud/ICloudIOServiceSubscriber.h"
#include "common/Events/EventRecords.h"
#include "common/Events/EventTypes.h"
#include "common/Singletons/LastingSlot.h"
#include "engine/Tasks/CancelToken.h"

namespace Common {

class BaseEventDataAsset;
class BaseEventOrganizer;
class CollectionEventOrganizer;
class CustomRewardsHandler;
class EventGoalIconDictionaryDataAsset;
class EventIconDictionaryDataAsset;
class EventRewardIconDictionaryDataAsset;
class NextIdleSkinRewards;
class PopupDialogDictionaryDataAsset;
class SeasonPassSkinnableSpritesDictionary;
struct BaseEventGoalIconParameter;
struct LeaderboardModeCollectionEventData;

// The owner of all live events. It makes an organizer for each definition, files it by its state, and while the
// main menu shows takes one step of a fixed cycle each frame: update, complete, queue, expire, end, start. Levels,
// purchases and the cloud reach the events through it. Whoever asks before the boot has made it finds one without events.
//
// The source stands in one file for each concern: EventManager_Loop.cpp and so on.
class EventManager : public Component, public ICloudIOServiceSubscriber {
    DESCRIBED(EventManager, Component)

public:
    using Organizers = std::vector<std::shared_ptr<BaseEventOrganizer>>;
    using Definition = std::shared_ptr<const BaseEventDataAsset>;
    // Names of goal types; none means all.
    using GoalFilter = std::optional<std::vector<std::string>>;

    enum class EventUpdateState {
        None,
        ActivateRunningEvents,
        UpdateRunningEvents,
        PostUpdateRunningEvents,
        EndCompletedEvents,
        CheckPendingEvents,
        CheckExpiredEvents,
        EndExpiredEvents,
        StartQueuedEvents,
    };

    static constexpr const char* SUBSCRIBER_KEY = "EVENTS";
    static constexpr const char* EVENTS_COLLECTION_NAME = "events";
    static constexpr std::string_view EVENTS_VERSION_NAME = "{0}_VERSION";
    static constexpr std::string_view LEADERBOARD_MODE_DATA_PREFIX = "LeaderboardMode";
    static constexpr std::string_view LAST_GAME_EVENT_PROGRESS = "LAST_GAME_EVENT_PROGRESS";
    static constexpr std::string_view EVENT_IAP_RESULTS = "EVENT_IAP_RESULTS";
    static constexpr float TIME_DELAY_BETWEEN_PRIORITIES = 0.25f, TIME_DELAY_INTERNAL_PRIORITIES = 0.2f;

    EventManager();
    ~EventManager() override;
    static EventManager* Instance() { return _instance.Get(); }
    static bool Exists() { return _instance.Find() != nullptr; }

    // ---- Its tables
    const EventIconDictionaryDataAsset* EventIconDictionary() const;
    const PopupDialogDictionaryDataAsset* EventDialogDictionary() const;
    const EventGoalIconDictionaryDataAsset* GoalIconDictionary() const;
    const EventRewardIconDictionaryDataAsset* RewardIconDictionary() const;
    const SeasonPassSkinnableSpritesDictionary* SeasonPassSprites() const; // may be none
    CustomRewardsHandler* GetCustomRewardsHandler() const;
    static CustomRewardsHandler* RewardsHandler() { return Instance()->GetCustomRewardsHandler(); }
    const EventRunCountSaveData& EventRunCount() const { return _eventRunCount; }
    NextIdleSkinRewards& GetNextIdleSkinRewards() { return *_nextIdleSkinRewards; }
    const std::vector<LeaderboardModeCollectionEventData>& EventLeaderboardDatas() const {
        return _eventLeaderboardDatas;
    }

    // ---- Loading
    bool IsInitialized() const { return _initialized; }
    void Initialize(bool reinitialize);
    // Whether the definitions are those of the configuration that is in force.
    bool LocalDataMatchesRemote() const;
    // One more beside those of its template.
    void AddLocalEvent(BaseEventDataAsset& eventData);
    // Forgets all that the player has reached in events.
    void Restart();

    // ---- For the main menu
    void SetUpRunningEvents(); // it has opened
    void RunEventUpdates();    // the events may show what is new
    void PauseEventUpdates(bool onMainMenu);
    EventUpdateState UpdateState() const { return _currentEventUpdateState; }
    bool IsUpdatingRunningEvents() const;
    bool IsShowingProgress() const; // and the rewards that it has brought
    // Either holds the updates back.
    void NotifyIconsMoved(bool onscreen) { _areIconsOnscreen = onscreen; }
    void PauseUpdateRunningEvents(bool paused) { _pauseUpdateRunningEvents = paused; }
    // The won level that the icons are showing; none at other times.
    const EventLastGameProgressData* LastGameProgressDataInstance() const {
        return _lastGameProgress ? &*_lastGameProgress : nullptr;
    }

    // ---- For levels
    void PrepareForInGameEvents(); // one starts
    bool IsGoalTypeInRunningCollectionEvent(std::string_view goalType) const;
    bool IsGoalTypeInRunningCollectionEvent(Match3EventGoalTypes goalType) const;
    void SaveLastLevelEventProgress(std::string_view baseModifierKeyString); // it is won; its difficulty
    std::optional<EventLastGameProgressData> GetLastLevelEventProgress() const;
    void SetUpLastLevelEventProgress();
    void DeleteLastLevelEventProgress();
    void UpdateLevelsCompleted();
    bool WinStreakMultiplierActive() const { return _winStreakMultiplierActive; }
    void SetWinStreakMultiplierActive(bool active) { _winStreakMultiplierActive = active; }
    // None for a mode without goals.
    static GoalFilter GetGameModeEventGoals(EventGameModeTypes gameMode);
    static GoalFilter GetGameModeEventGoals(std::string_view gameMode);

    // ---- For purchases. A result is kept until its event has heard of it.
    void SaveIAPResults(std::string iapID, bool success, std::string productID);
    bool HasIAPResultsFor(std::string_view iapID) const;
    bool OwesPurchase() const; // whether something that was paid for waits for its event
    // Whether one of its events still offers the product, and no purchase of it waits to be paid.
    bool IsForSale(std::string_view iapID, std::string_view productID) const;
    bool CanSeasonPassVIPBeUnlocked(std::string_view eventID, std::string_view productID) const;
    int GetExtraMaxLives() const;

    // ---- Look-ups
    const Organizers& RunningEventOrganizers() const { return At(Place::Running); }
    const Organizers& PendingEventOrganizers() const { return At(Place::Pending); }
    // Among the queued, running and expired ones.
    BaseEventOrganizer* GetEventOrganizer(std::string_view eventID) const;
    static BaseEventOrganizer* FindOrganizer(std::string_view eventID);
    // Among the pending and completed ones, too.
    BaseEventOrganizer* GetEventOrganizerFromAll(std::string_view eventID) const;
    BaseEventOrganizer* GetEventOrganizerByLeaderboardID(std::string_view leaderboardId) const;
    BaseEventOrganizer* GetEventOrganizerByIapID(std::string_view iapID) const;
    BaseEventOrganizer* FindSeller(std::string_view iapID, std::string_view productID) const;
    std::vector<BaseEventOrganizer*> GetSeasonPassOrganizers(bool checkExpired, bool checkQueued) const;
    std::vector<CollectionEventOrganizer*>
    GetRunningCollectionEventOrganizers(const GoalFilter& goals = {}) const;
    std::vector<EventGoalSubTypePair> GetRunningCollectionEventGoalTypes(const GoalFilter& goals = {}) const;
    std::vector<CollectionEventOrganizer*>
    GetRunningChasePrizeEventOrganizers(bool unobtainedPrizesOnly) const;
    EventRewardList GetRunningChaseEventPrizes(bool unobtainedOnly) const;
    // Of the first running collection event that is played in levels.
    const BaseEventGoalIconParameter* GetInGameCollectionEventGoalIcon(bool requireSprite) const;
    EventRewardList GetNextIdleSkinRewardParameters() const;
    BaseEventOrganizer* GetRunningIdleSkinPromo(std::string_view businessName,
                                                std::string_view decorationName,
                                                std::string_view skinName) const;

    // ---- For testers
    void Debug_PrintAllOrganizers() const;
    // Call it once a frame: it logs the steps of the first two cycles of each visit to the menu.
    void Debug_LogStateChange();

    // ---- The cloud
    static Task<void> SaveEventsToCloud(); // nothing happens without a server
    std::string GetSubscriberKey() override { return SUBSCRIBER_KEY; }
    Task<void> SaveSingleDataToRemote(std::string dataKey, bool reloadIfSaveFails, bool ignoreVersion,
                                      bool checkDiff) override;
    Task<void> SaveAllDataToRemote(bool reloadIfSaveFails, bool ignoreVersion, bool checkDiff);
    std::optional<StorageObjectInfo> GetSingleStorageObjectInfo(const std::string& dataKey,
                                                                bool checkDiff) override;
    std::vector<StorageObjectInfo> GetStorageObjectInfos(bool includeData, bool checkDiff) override;
    void UpdateLocalSaveData(const std::string& dataKey, const std::string& jsonData, bool isReload) override;
    std::string GetVersionKey(const std::string& baseKey) override;
    Json MergeData(const std::string& key, const Json& before, const Json& here, const Json& there) override;
    bool CompareData(const std::string& key, const std::string& data1, const std::string& data2) override;

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    // Where an event stands. Those that are deleted have ended, and only the server still has their records.
    enum class Place { Running, Completed, Expired, Queued, Pending, Inactive, Deleting };
    static constexpr size_t NumPlaces = size_t(Place::Deleting) + 1;

    // A pause that begins when it is first asked for.
    struct Pause {
        std::optional<double> end;
        bool IsOver(float seconds);
    };

    void CreateNew();
    void FollowCalendar();
    void ApplyRemoteEventOverrides();
    void ApplyRemoteEvent(const std::string& text, bool hasBegun = false);
    bool Override(const Definition& made);
    void Load(const std::vector<Definition>& eventsToLoad);
    void OnRunCountsArrived();
    std::shared_ptr<BaseEventOrganizer> CreateEventOrganizer(const Definition& eventData) const;
    const Organizers& At(Place place) const { return _places[size_t(place)]; }
    Organizers& At(Place place) { return _places[size_t(place)]; }
    void Move(const std::shared_ptr<BaseEventOrganizer>& organizer, Place to);
    std::shared_ptr<BaseEventOrganizer> Take(const BaseEventOrganizer& organizer); // it stands nowhere then
    BaseEventOrganizer* Find(std::initializer_list<Place> places,
                             const std::function<bool(const BaseEventOrganizer&)>& test) const;
    void AddOrganizerToCollection(const std::shared_ptr<BaseEventOrganizer>& organizer);
    // Changes it, and files it anew if its state is another then.
    void Refile(BaseEventOrganizer& organizer, const std::function<void()>& change);
    void SortOrganizers();
    void SortExpiredOrganizers();
    void FinishLoad();
    void RescheduleEvent(const Definition& eventToReschedule);

    void RunStep();
    void ActivateRunningEvents();
    void DisableMainMenuInputForStartingEvents();
    void PromoteBegun();
    void CountLastLevel();
    static bool Counts(const EventLastGameProgressData& level, const BaseEventOrganizer& organizer);
    void MoveActiveEventsToDormant(Place place);
    void FastForwardGameEventProgress(const Organizers& organizers);
    void CheckForMetaEventUpdates(const Organizers& organizers);
    void UpdateRunningEvents();
    void FinishUpdatingRunningEvents();
    bool UpdateOrganizer(const std::shared_ptr<BaseEventOrganizer>& organizer);
    void ResetPriorityParameters();
    void UpdateCurrentPriority(const Organizers& organizers);
    void PostUpdateRunningEvents();
    void EndCompletedEvents();
    void CheckPendingEvents();
    bool CanQueue(const BaseEventOrganizer& organizer) const;
    void CheckExpiredEvents();
    void EndExpiredEvents();
    void Replace(const std::shared_ptr<BaseEventOrganizer>& ended); // by its next run
    void StartQueuedEvents();
    void Promote(const std::shared_ptr<BaseEventOrganizer>& organizer);
    void ProcessIAPPayouts();

    std::vector<StorageObjectInfo> ExportSaveData(const Organizers& organizersToExport, bool includeData);
    Organizers SavedOrganizers() const;
    Task<void> DeleteEventRemoteData();

    static inline LastingSlot<EventManager> _instance{"Events/Framework"};

    std::vector<Ref<BaseEventDataAsset>> _localEvents;
    Ref<EventIconDictionaryDataAsset> _eventIconDictionary;
    Ref<PopupDialogDictionaryDataAsset> _eventDialogDictionary;
    Ref<EventGoalIconDictionaryDataAsset> _goalIconDictionary;
    Ref<EventRewardIconDictionaryDataAsset> _rewardIconDictionary;
    Ref<SeasonPassSkinnableSpritesDictionary> _seasonPassSprites;
    Ref<CustomRewardsHandler> _customRewardsHandler;

    std::vector<Definition> _overriddenEvents, _remoteEvents;
    std::vector<LeaderboardModeCollectionEventData> _eventLeaderboardDatas;
    std::optional<std::string> _lastConfigHash;
    std::string _lastCalendarHash;
    bool _initialized = false;

    std::array<Organizers, NumPlaces> _places;
    int _totalLevelsCompleted = 0;

    EventUpdateState _currentEventUpdateState = EventUpdateState::None;
    EventUpdateState _previousEventUpdateState = EventUpdateState::None; // as last logged
    int _updateLoopCount = 0;
    bool _calledRunEventUpdates = false, _didUpdateRunningTick = false;
    bool _areIconsOnscreen = true, _pauseUpdateRunningEvents = false;

    // Running events are updated in groups of one priority, the lowest first.
    std::vector<int> _eventPriorityValues;
    std::optional<size_t> _currentPriorityIndex;
    Organizers _currentPriorityEventOrganizers;
    size_t _currentUpdateIndex = 0;
    bool _advancePriority = false, _usePriorityDelays = true;
    Pause _betweenPriorities, _withinPriority;

    std::optional<EventLastGameProgressData> _lastGameProgress;
    bool _isCurrentGameModeInRunningCollectionEvents = false, _winStreakMultiplierActive = false;
    EventRunCountSaveData _eventRunCount;
    EventIAPResultsSaveData _eventIAPSaveData;
    std::vector<std::string> _unclaimedIapIDs; // reported once
    std::unique_ptr<NextIdleSkinRewards> _nextIdleSkinRewards;

    CancelSource _cancellationTokenSource;
    bool _isDeleting = false;
    size_t _deletionIndex = 0;
    Pause _afterFailedDeletion;
};

}
