#pragma once
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "player/Save/ClearAction.h"
#include "player/Seasons/Season.h"

namespace Snorb {

struct ProgressionLoadArgs;
class BackgroundDataService;
class InventoryService;
class ResourceService;
class SeasonPassService;
class StickerDataService;

// Which season the player is in. A season that has ended stays the current one until the main menu has handed out what
// is left of it and calls ChangeSeason. There is no season until SeasonProgressServiceInitializer has had it read the
// schedule: views look at State, and listen to the two events.
class SeasonProgressService {
public:
    static constexpr const char* SeasonProgressKeyBase = "SeasonProgress_";
    static constexpr const char* CurrentSeasonRunIdKey = "CurrentSeasonRunId";
    static constexpr const char* CurrentSeasonRunKey = "CurrentSeasonRun"; // follows the player
    static constexpr double TokenToCashConversionMultiplier = 0.5;
    static constexpr int TokenToCashConversionMaxAmount = 2500;

    SeasonProgressService(SeasonPassService& seasonPass, InventoryService& inventory,
                          ResourceService& resources, StickerDataService& stickers,
                          BackgroundDataService& backgrounds);
    ~SeasonProgressService();

    static Event<const SeasonChangedArgs&>& OnSeasonChanged() { return *_seasonChanged; }
    static Event<const SeasonRemoteConfigReadArgs&>& OnSeasonRemoteConfigRead() { return *_remoteConfigRead; }

    // The current season's id for code that has no service at hand; -1 while there is none.
    static int SeasonIndexCache() { return *_seasonIndexCache; }
    static bool ValidSeasonIndexCache() { return SeasonIndexCache() >= 0; }
    // The current season, whose rest is still to be handed out.
    static bool IsOver();
    // The premium pass, which the player lacks: until the season's last second. Whoever offers it asks in every frame.
    static bool IsPassForSale();
    // To whom its page is open, too: for who offers it elsewhere.
    static bool IsPassOffered();
    static int MaxSeasonIndex() { return SeasonTypeExtensions::Total() - 1; }

    SeasonProgressServiceState State() const { return _state; }
    void SetState(SeasonProgressServiceState state) { _state = state; }
    void InvalidateState() { _state = SeasonProgressServiceState::UnInitialized; }
    // None until one was found.
    std::shared_ptr<const Season> Current() const;
    // The current one where none follows.
    std::shared_ptr<const Season> Next() const;
    SeasonType CurrentSeasonType() const {
        return _current != nullptr ? _current->SeasonType : SeasonType::None;
    }
    // Its Snorbels, stickers and backgrounds.
    int GetCollectionTarget(int seasonId) const;

    // A new player for whom no season runs yet tries again later.
    void Initialize();
    // With reset, the running season takes the place of the player's; with load, the saved run and its progress count.
    void LoadFromRemote(bool save, bool reset, bool load);

    // ---- The end of a season, in this order. Each refuses to run before it.

    // It has ended, and another runs: in between nothing is settled.
    bool CanTurn() const;
    void ClaimAllUnclaimedSeasonPassRewards();
    // Takes the tokens and pays for them, if CanTurn.
    void ClaimTokenToCashConversionReward();
    static int GetTokenToCashConversionAmount(int tokenAmount);
    void ChangeSeason();
    // The same change at any time.
    void ResetSeason() { LoadFromRemote(true, true, false); }

    // ---- What is remembered of the current run

    bool ClaimPrize();
    void MarkIntroShown() { Mark(&SeasonProgress::_introShown); }
    void MarkEndReminderShown() { Mark(&SeasonProgress::_endReminderShown); }

    static bool HasSavedData() { return !SavedSeasonRunId().empty(); }
    static std::string SavedSeasonRunId();
    void Save() const;
    void SaveCurrentSeasonRunId() const;
    void ClearSave() const;

private:
    bool Follow(int seasonStart);
    void OnRecordLoaded(const ProgressionLoadArgs& args);
    bool HasEnded(const char* refusal) const;
    const SeasonRemoteConfig* FindRun(const SeasonsRemoteConfig& schedule);
    bool FindUnlistedRun();
    void Enter(const SeasonRemoteConfig& run);
    void GoOnWithoutSeason();
    void SetCurrent(const SeasonRemoteConfig& run, SeasonProgress progress);
    void TurnTo(const SeasonRemoteConfig& run);
    void Mark(bool SeasonProgress::* flag);
    void Forget();

    static inline AppStatic<Event<const SeasonChangedArgs&>> _seasonChanged;
    static inline AppStatic<Event<const SeasonRemoteConfigReadArgs&>> _remoteConfigRead;
    static inline AppStatic<int> _seasonIndexCache{[] { return -1; }};
    static inline AppStatic<DateTime> _seasonEndCache{&DateTime::MaxValue}; // until it is known

    SeasonPassService& _seasonPass;
    InventoryService& _inventory;
    ResourceService& _resources;
    StickerDataService& _stickers;
    BackgroundDataService& _backgrounds;

    SeasonProgressServiceState _state = SeasonProgressServiceState::UnInitialized;
    std::shared_ptr<Season> _current, _next;
    std::string _currentSeasonRunId;
    SeasonRemoteConfig _unlistedRun;
    ClearAction _onStoreCleared{[this] { Forget(); }};
};

}
