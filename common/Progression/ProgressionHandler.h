#pragma once
#include "common/Json/SerializeJSON.h"
#include "common/Progression/ProgressionSettings.h"
#include "common/Progression/StatDescriptions.h"
#include "common/Singletons/LastingSlot.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Time/DateTime.h"

namespace Engine {
struct Sprite;
}

namespace Common {

struct CurrencyChange;
class StatsCache;

enum class ProfileStatType {
    NONE = 0,
    FIRST_TRY_WINS = 1,
    LEVELS_WON = 2,
    BEST_WIN_STREAK = 3,
    ITEMS_1_COLLECTED = 4,
    CURRENCY_1_SPENT = 5,
    CURRENCY_2_SPENT = 6,
    EVENTS_COMPLETED = 7,
};

// What the player owns and has reached: lives, coins, stars, boosts, levels, streaks. What is kept lives in
// the device store and is read from there each time, so it is never out of date. Every change is written
// whether or not analytics is there to hear of it. It shows nothing and asks nobody: callers look first
// whether the player can pay.
//
// The source stands in one file for each concern: ProgressionHandler_Lives.cpp and so on.
class ProgressionHandler : public Component {
    DESCRIBED(ProgressionHandler, Component)
public:
    using Text = std::string_view;

    static ProgressionHandler* Instance() { return _instance.Get(); }
    // False while the services are made, and after the player was deleted.
    static bool Exists() { return _instance.Find() != nullptr; }

    static constexpr Text COINS_CURRENCY_NAME = "coins";
    static constexpr Text STARS_CURRENCY_NAME = "stars";
    static constexpr Text HEARTS_CURRENCY_NAME = "hearts";
    static constexpr Text COIN_CACHE = "CoinsCache";
    static constexpr Text CURRENCY_3 = "Currency3";

    // The start values and prices that content sets.
    static const ProgressionSettings& Settings() { return ProgressionSettings::Instance(); }

    // ---- What the game decides

    virtual void HandleProgression() = 0; // a level has ended, and its results stand in the stats cache
    virtual bool WasGameWon() = 0;
    virtual bool IsBonusWinStreakLocked(bool decrementLevelCheck) = 0;

    // ---- Currencies. Nothing happens for 0 coins or stars, nor when the player has too few.

    int GetNumCoins() const;
    void AddCoins(int coinsToAdd, Text source, Text subsource, int itemCount, Text details,
                  Text transactionId);
    void AddCoins(Text subsource, int coinsToAdd, Text source);
    void SpendCoins(int coinsToSpend, Text source, Text subsource, Text itemName, int itemCount, Text details,
                    Text transactionId);
    void SpendCoins(Text subsource, int coinsToSpend, Text source);

    static int GetNumStars();
    void AddStars(int starsToAdd, Text subsource);
    void SpendStars(int starsToSpend, Text subsource);

    // Spending more than there is leaves 0.
    virtual int GetCurrency2();
    virtual void AddCurrency2(int amount, Text source, Text subsource, Text itemName = {}, int itemCount = 0,
                              Text details = {}, Text transactionId = {});
    virtual void SpendCurrency2(int amount, Text source, Text subsource, Text itemName = {},
                                int itemCount = 0, Text details = {}, Text transactionId = {});

    virtual int GetCurrency3();
    virtual void AddCurrency3(int amount, Text source, Text subsource, Text itemName, int itemCount,
                              Text details, Text transactionId);
    virtual void SpendCurrency3(int amount, Text source, Text subsource, Text itemName, int itemCount,
                                Text details, Text transactionId);

    virtual int GetCurrencyCount(CurrencyType currencyType);
    virtual void AddCurrency(CurrencyType currencyType, int amount, Text source, Text subsource,
                             Text itemName, int itemCount, Text details, Text transactionId);
    virtual void SpendCurrency(CurrencyType currencyType, int amount, Text source, Text subsource,
                               Text itemName, int itemCount, Text details, Text transactionId);

    // The picture of the game's tokens; none for a game without them.
    virtual const Sprite* GetTokensSprite() { return nullptr; }

    // Coins that the player owns but that are still on their way to the counter.
    void AddToCoinCache(int amount);
    void RemoveFromCoinCache(int amount);
    void ClearCoinCache();
    int GetCoinsCacheValue() const;

    // ---- Lives

    int GetNumLives();
    virtual int GetMaxLives();
    // Adds, or takes where the number is negative. A life is not taken while infinite lives run.
    void UpdateLives(int livesToAdd, Text subsource, Text source = {}, Text transactionId = {},
                     Text details = {});
    void AddLivesWithMaximum(int livesToAdd, Text subsource);
    int RefillLivesCost() const { return Settings().RefillLivesCost; }
    bool CanAffordLivesRegen() const { return GetNumCoins() >= RefillLivesCost(); }
    void RefillLives(); // for coins; nothing happens when they don't suffice
    void RefillLives_Free(Text source, bool isFromExtraMoves);

    // Gives the lives that the time since the last one has earned; true when there were any.
    bool RegenerateLives();
    DateTime GetLivesRegenerationStartTime();
    bool HasLifeRegenerationTimeExpired();
    TimeSpan GetLivesRegenerationTimeRemaining();
    DateTime GetLivesRegenerationEndTime(); // when all lives will be there

    // Takes the life that a level costs.
    void PrepareToEnterLevel(Text gameMode, Text source);
    // Lives were endless when it began, or have become so in it. They may have come to an end since.
    bool WasLevelFree() const;
    bool HasPlayedLevelThisSession() const { return _hasPlayedLevelThisSession; }
    std::string GetLastGameMode() const;
    void SetLastGameMode(Text gameMode); // by it the live events know whether a level is one of theirs

    // ---- Boosts before a level, powerups within it, by number from 1

    int GetBoostCount(int boostNum) const;
    void UpdateBoost(int boostNum, int boostsToAdd, Text source, Text subsource, Text transactionId,
                     Text details);
    void UpdateBoost(int boostNum, int boostsToAdd, Text subsource) {
        UpdateBoost(boostNum, boostsToAdd, {}, subsource, {}, {});
    }
    void UseBoost(int boostNum, int numToUse);
    static Event<int>& OnBoostUsed() { return *_boostUsed; }
    void UnlockBoost(int boostNum, int boostsToAward);     // once for each number
    virtual std::string BoostNumberToItemID(int boostNum); // its name in analytics

    int GetPowerupCount(int powerupNum) const;
    void UpdatePowerup(int powerupNum, int powerupsToAdd, Text source, Text subsource, Text transactionId,
                       Text details);
    void UpdatePowerup(int powerupNum, int powerupsToAdd, Text subsource) {
        UpdatePowerup(powerupNum, powerupsToAdd, {}, subsource, {}, {});
    }
    void UsePowerup(int powerupNum, int numToUse);
    void UnlockPowerup(int powerupNum, int powerupsToAward);
    virtual std::string PowerupNumberToItemID(int powerupNum);

    // ---- Things that are free for a while: INFINITE_LIVES_END_TIME, INFINITE_BOOST_END_TIME + number,
    // INFINITE_POWERUP_END_TIME + number, X2_MULTIPLIER_END_TIME

    // Adds to the time that is left.
    void SetInfiniteEndTime(Text itemKey, int infiniteDurationMinutes, Text source, Text subsource,
                            Text transactionId = {}, Text details = {});
    DateTime GetInfiniteEndTime(Text itemKey) const;
    bool HasInfiniteTimeExpired(Text itemKey) const;

    // ---- Levels

    static std::string GetProgressKey(Text gameMode);
    virtual int GetLevelsCompleted(Text gameMode);
    virtual void SetLevelsCompleted(Text gameMode, int levels);
    virtual int GetMaxLevel(Text gameMode);
    virtual int Debug_GetMaxLevel();
    // After the last level the game goes on with random ones.
    virtual bool IsInRandomMode(Text gameMode);
    void SetStartedRandomMode(Text gameMode, bool started);
    bool GetStartedRandomMode(Text gameMode) const;
    virtual void SetRandomLevel(Text gameMode); // draws a new one
    virtual int GetRandomLevel();
    virtual bool IsInSpecialMode(Text gameMode) { return false; }

    // ---- Paying out a level. UpdateCoinMeta pays its coins, in the currency that their colour stands for; called
    // again, it pays what has been added since. The two below it call it, too.

    virtual std::pair<CurrencyType, int> GetLevelReward();
    virtual void UpdateCoinMeta();
    virtual void UpdateMetaProgression();
    virtual void UpdateEndOfContentMetaProgression();
    virtual void UpdateEventsProgress() {}
    virtual void OnCoinAnimationComplete(int amount) {}
    virtual void AddGreenCash(int amount, Text source, Text subsource, bool delayForUI) {}
    virtual void ApplyGreenCashFromCache(int amount) {}

    // ---- Streaks. While a level runs the stored win streaks are 0, so that a level that never ends counts as lost.

    int GetBonusWinStreak() const; // feeds the bonus at a level's start
    int GetTotalWinStreak();
    int GetBonusLossStreak() const;
    void SetAndCacheWinStreaks(); // a level starts
    void CacheWinStreaks();       // one that can't be lost
    void SetAndCacheLossStreaks();
    void ResetCachedWinStreaks(); // a level starts again
    void ResetCachedLossStreaks();
    int GetTempCachedBonusWinStreak() const { return _tempCachedBonusWinStreak; }
    int GetTempCachedTotalWinstreak() const { return _tempCachedTotalWinStreak; }
    int GetTempCachedBonusLosStreak() const { return _tempCachedBonusLossStreak; }
    virtual void SetWinStreaks(bool didWin); // a level has ended
    virtual void SetLossStreaks(bool didWin);

    // ---- The super disco ball, which some wins activate

    bool IsSuperDiscoBallActive() const { return _isSuperDiscoBallActive; }
    void SetSuperDiscoBallActive(bool isActive) { _isSuperDiscoBallActive = isActive; }
    bool IsSuperDiscoBallUnlocked() const { return _isSuperDiscoBallUnlocked; }
    void SetSuperDiscoBallFeatureUnlocked(bool isUnlocked) { _isSuperDiscoBallUnlocked = isUnlocked; }
    bool IsSuperDiscoBallFeatureUnlocked();
    bool IsSuperDiscoBallNewlyUnlocked(); // true once
    int GetSuperDiscoBallNumWinsTowardActive() const;
    void SetSuperDiscoBallNumWinsTowardActive(int numWins);
    void UpdateSuperDiscoBallActiveStatus();
    // The menu counts a won level, also where the game has ended before.
    void PromiseSuperDiscoBallWin();
    bool TakeSuperDiscoBallWin();
    void IncrementSuperDiscoBallWinStreak();
    void HandleLossSuperDiscoBall();
    void CheckResetSuperDisco();
    void SetSuperDiscoBallIsTutorialShown(bool isShown);
    bool GetSuperDiscoBallIsTutorialShown() const;

    // ---- Smaller things

    void AddOneTimePurchase(Text productId);
    std::string GetOneTimePurchases() const; // joined by commas
    std::set<std::string> GetOneTimePurchasesHashSet() const;
    void SetReferAFriendTime(DateTime date);
    DateTime GetReferAFriendTime() const;
    void SetHintsEnabled(bool enabled);
    bool GetHintsEnabled() const;
    virtual int GetSeasonsCollectionPageStartLevel() { return 10; }

    virtual void AddProfileStatValue(ProfileStatType statType, int value) {}
    virtual void SetProfileStatValue(ProfileStatType statType, int value) {}
    virtual int GetProfileStatValue(ProfileStatType statType) { return 0; }
    virtual void SetProfileAvatar(Text avatarName) {}
    virtual std::string GetProfileAvatar() { return {}; }

    // ---- Saved records that hold rewards and other values of abstract classes

    template <class T>
    static std::string ToJson(const T& value) {
        return SerializeJSON::ToJson(value, GetJsonConverters());
    }
    template <class T>
    static T FromJson(Text json, T defaultVal = {}) {
        return SerializeJSON::FromJson<T>(json, std::move(defaultVal), GetJsonConverters());
    }
    static SerializeJSON::Converters GetJsonConverters();
    static SerializeJSON::Converters GetDefaultConverters();

protected:
    void OnCreated() override;
    virtual void SetCurrency2(int balance);
    virtual SerializeJSON::Converters GetConvertersInternal() { return GetDefaultConverters(); }
    // The device store was emptied: what is held in memory goes, too.
    virtual void OnStoreCleared();
    // Called with each share of a level's coins as it is paid.
    virtual void OnLevelCoinsPaid(int coins) {}
    static StatsCache& LevelStats();
    static int LevelStat(Text key);
    void PayLevelLives(Text subsource, Text source);

    // What a running level's win goes on with.
    int _tempCachedBonusWinStreak = 0, _tempCachedTotalWinStreak = 0;

private:
    static void SendEarn(const CurrencyChange& change);
    static void SendSpend(const CurrencyChange& change);
    static std::pair<CurrencyType, int> Exchange(int coins); // of the level

    void EarnCoins(CurrencyChange change);
    void PayCoins(CurrencyChange change);
    void ChangeItems(const std::string& key, int change, CurrencyChange report);
    static void SaveStatsToCloud();

    TimeSpan LifeInterval() const;
    void StartLivesRegeneration(DateTime start);
    void UpgradeLivesRecords();

    static inline LastingSlot<ProgressionHandler> _instance{"Boot/Progress"};
    static inline AppStatic<Event<int>> _boostUsed;
    bool _hasPlayedLevelThisSession = false;
    DateTime _levelStartTime;
    int _tempCachedBonusLossStreak = 0;
    bool _isSuperDiscoBallActive = false, _isSuperDiscoBallUnlocked = false;
};

}
