#pragma once
#include "common/Cloud/ICloudIOServiceSubscriber.h"
#include "common/Progression/PropertyBasedProgressionHandler.h"
#include "player/Inventory/InventoryArgs.h"
#include "player/Save/SaveRecords.h"

namespace Snorb {

// The game's own store: levels, green cash, magnets, claimed rewards and the profile's figures, on top of what the kit
// keeps. It pays out a finished level, and it is the one who sends the save records to the cloud and hands those that
// come back to their owners. Its source stands in one file for each concern.
class PKXProgressionHandler : public PropertyBasedProgressionHandler, public ICloudIOServiceSubscriber {
    DESCRIBED(PKXProgressionHandler, PropertyBasedProgressionHandler)
public:
    static constexpr Text GameMode = "Match3";
    static constexpr Text REWARD_ROAD_REWARDS_CLAIMED_NAME = "RewardRoadRewardsClaimed";
    static constexpr Text SEASON_PASS_REWARDS_CLAIMED_NAME = "SeasonPassRewardsClaimed";
    static constexpr const char* SUBSCRIBER_KEY = "PROGRESSION";
    static constexpr const char* PROGRESSION_COLLECTION_NAME = "progression";
    static constexpr const char* PROGRESSION_VERSION_NAME = "{0}_VERSION";
    static constexpr const char* SAVE_GAME_NAME = "SaveGame";

    static PKXProgressionHandler* Instance();

    static Event<>& OnLevelCleared() { return _events->levelCleared; } // before the level is counted
    static Event<>& OnLevelPaid() { return _events->levelPaid; } // after that; again when its end brings more
    static Event<>& OnLevelFailed() { return _events->levelFailed; }
    static Event<int>& OnGreenCashChanged() { return _events->cashChanged; } // by so much
    static Event<const IntValueChangedArgs&>& OnGreenCashAmountChanged() {
        return _events->cashAmountChanged;
    }
    static Event<const ProgressionLoadArgs&>& OnProgressionLoad() { return _events->progressionLoad; }
    // Of a record that has changed on two computers: the last copy that both knew, the one here and the one there.
    static Event<const Json&, const Json&, const Json&>& OnMerge() { return _events->merge; }
    // The cloud asks for keyed records: their owners put in how they stand now.
    static Event<SaveContainer&>& OnRecordsWanted() { return _events->recordsWanted; }
    static Event<const MagnetsChangedArgs&>& OnMagnetAmountChanged() { return _events->magnetAmountChanged; }
    static Event<const MagnetActivatedArgs&>& OnMagnetActivated() { return _events->magnetActivated; }

    bool LoadDebugLevel = false; // the debug tools ask for one

    // ---- Levels. The game mode's name may come in any letter case.

    int Match3LevelsCompleted() const;
    void SetMatch3LevelsCompleted(int levels);
    int RandomModeLevelsCompleted() const;
    void SetRandomModeLevelsCompleted(int levels);
    const std::string& CurrentArea() { return Get(_currentArea, {}, "CurrentArea"); }
    void SetCurrentArea(std::string area) { Set(_currentArea, std::move(area), "CurrentArea"); }

    bool InRandomMode() { return Match3LevelsCompleted() >= GetMaxLevel(GameMode); }
    bool IsInRandomMode(Text gameMode) override;
    int GetLevelsCompleted(Text gameMode) override;
    void SetLevelsCompleted(Text gameMode, int levels) override;
    // Until the player has completed enough levels; the one that he has just won may not count yet.
    bool IsBonusWinStreakLocked(bool decrementLevelCheck) override;
    int GetMaxLives() override;

    // Whether there is a life for it.
    bool CanEnterLevel();
    // Takes the life that the next level costs, and puts the win streak at stake.
    void PrepareToEnterNextLevel();

    // ---- The end of a level. All is paid inside the call; only the cloud is waited for.

    void HandleProgression() override;
    bool WasGameWon() override;
    static bool IsBonusLevel(); // the one that is played or was the last
    void UpdateMetaProgression() override;
    void UpdateEndOfContentMetaProgression() override;

    // ---- Green cash. Nothing happens for an amount of 0, nor when the player has too little.

    int GetNumGreenCash() const;
    void AddGreenCash(int amount, Text source, Text subsource, bool delayForUI) override;
    void AddGreenCash(int amount, Text source, Text subsource, bool delayForUI, bool sendCurrencyAnalytics);
    void SpendGreenCash(int cashToSpend, Text source, Text subsource, Text details, bool sendAnalytics);
    void ApplyGreenCashFromCache(int amount) override { AddGreenCash(amount, "", "", false); }
    static int GetLevelCash(); // of the level that was won

    // It is what the kit calls the second currency.
    int GetCurrency2() override { return GetNumGreenCash(); }

    void CapPowerups(); // at 99 each
    int GetNumWishlistSlots() const;
    void AddWishlistSlots(int wishlistSlotsToAdd); // only while they stay below the bound
    bool GetInterstitialDisabledBecauseIAP() const;
    void SetInterstitialDisabledBecauseIAP(bool disabled);

    // ---- Claimed rewards, in the two lists named above. They travel with the main record.

    bool HasRewardBeenClaimed(Text key, Text reward) const;
    Task<void> SetRewardClaimed(Text key, Text reward);
    Task<void> SetRewardUnclaimed(Text key, Text reward);
    // Adds those of a list from the cloud.
    void UpdateRewards(Text key, Text raw);

    // ---- The profile's figures

    // Made when it is first asked for, and anew when the stored one is damaged.
    ProfileStatData GetProfileStatData();
    void SetProfileStatData(const ProfileStatData& statData);
    void AddProfileStatValue(ProfileStatType statType, int value) override;
    void SetProfileStatValue(ProfileStatType statType, int value) override; // the best streak only grows
    int GetProfileStatValue(ProfileStatType statType) override;
    void SetProfileAvatar(Text avatarName) override;
    std::string GetProfileAvatar() override { return GetProfileStatData().AvatarName; }
    void SetProfileNameSet(bool nameSet);
    bool GetProfileNameSet() { return GetProfileStatData().NameSet; }

    // ---- Magnets. One aims a claw machine at one Snorbel, until that drops or the next magnet is due.

    int MaxMagnets() const { return _maxMagnets; }
    int MaxMagnetPulls() const { return _maxMagnetPulls; } // the last of them never fails
    TimeSpan MagnetPeriod() const { return TimeSpan::FromMinutes(_minutesForMagnetRegen); }
    int GetNumMagnets() const;
    void AddMagnets(int magnetsToAdd);
    void SpendMagnet(int magnetsToSpend);
    // Gives those that the time has earned; true when there were any.
    bool RegenerateMagnets();
    DateTime GetMagnetRegenerationStartTime() const;
    TimeSpan GetMagnetRegenerationTimeRemaining() const; // negative when overdue
    bool HasMagnetRegenerationTimeExpired() const {
        return GetMagnetRegenerationTimeRemaining() <= TimeSpan();
    }

    void MagnetizeSnorb(const std::string& characterName, CharacterSource source);
    std::string MagnetizedSnorbName() const; // empty for none
    CharacterSource MagnetizedSnorbSource() const;
    bool IsMagnetActive(CharacterSource source) const;
    // How a magnetized pull went. Success ends the hunt.
    void MagnetSuccess();
    void MagnetFailure();

    // ---- The cloud

    SaveContainer& GetSaveContainer() { return _saveContainer; }
    // Where the build and the remote toggle allow it.
    void InitializeSubscription();
    // Keeps a keyed record in the place of the one before, and begins to send it.
    void Save(std::shared_ptr<BaseProgressionSaveData> saveData);
    // Sends all records, once this step is over.
    Task<void> SaveProgression();
    Task<void> SaveAllDataToRemote(bool reloadIfSaveFails, bool ignoreVersion, bool checkDiff);

    std::string GetSubscriberKey() override { return SUBSCRIBER_KEY; }
    Task<void> SaveSingleDataToRemote(std::string dataKey, bool reloadIfSaveFails, bool ignoreVersion,
                                      bool checkDiff) override;
    std::optional<StorageObjectInfo> GetSingleStorageObjectInfo(const std::string& dataKey,
                                                                bool checkDiff) override;
    std::vector<StorageObjectInfo> GetStorageObjectInfos(bool includeData, bool checkDiff) override;
    void UpdateLocalSaveData(const std::string& dataKey, const std::string& jsonData, bool isReload) override;
    std::string GetVersionKey(const std::string& baseKey) override;
    bool CompareData(const std::string& key, const std::string& data1, const std::string& data2) override;
    Json MergeData(const std::string& key, const Json& before, const Json& here, const Json& there) override;

protected:
    void OnCreated() override;
    void OnStoreCleared() override;
    void SetCurrency2(int balance) override;
    void OnLevelCoinsPaid(int coins) override; // a level brings as much green cash

private:
    void PayOutLevel(int levelsWon);
    static Task<void> SaveAfterLevel(Ref<PKXProgressionHandler> self, bool checkConnection);

    void ChangeGreenCash(int change);
    ProfileStatData CreateProfileStatData();

    void SetMagnetRegenerationStartTime(DateTime time);
    void SetMagnetizedSnorb(Text name, CharacterSource source);
    void ReportMagnets();

    ProgressionSaveData BuildMainRecord();
    void ApplyMainRecord(const ProgressionSaveData& record);
    SaveContainer::Records CurrentRecords();
    static Task<void> Send(std::vector<StorageObjectInfo> objects, bool reloadIfSaveFails,
                           bool ignoreVersion);
    StorageObjectInfo Describe(const std::string& key, std::string data);

    struct Events {
        Event<> levelCleared, levelPaid, levelFailed;
        Event<int> cashChanged;
        Event<const IntValueChangedArgs&> cashAmountChanged;
        Event<const ProgressionLoadArgs&> progressionLoad;
        Event<const Json&, const Json&, const Json&> merge;
        Event<SaveContainer&> recordsWanted;
        Event<const MagnetsChangedArgs&> magnetAmountChanged;
        Event<const MagnetActivatedArgs&> magnetActivated;
    };
    static inline AppStatic<Events> _events;

    int _maxMagnets = 1, _startingMagnets = 1, _minutesForMagnetRegen = 720, _maxMagnetPulls = 4;
    int _startingWishlistSlots = 2, _maxWishlistSlots = 6;
    int _startingCash = 0;

    std::optional<std::string> _currentArea;
    // Screens ask for them in every frame, and a list may be very long.
    struct Claims {
        int64_t asOf = -1; // of the device store's changes
        std::string text;
        std::set<std::string, std::less<>> rewards;
    };
    mutable std::map<std::string, Claims, std::less<>> _claims;
    SaveContainer _saveContainer;
};

}
