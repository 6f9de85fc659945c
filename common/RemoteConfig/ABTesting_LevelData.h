#pragma once
#include "common/RemoteConfig/ABTesting_Base.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

// Some levels of a game mode. A level of -1 stands for all.
struct LevelOverrideSelector {
    RECORD(LevelOverrideSelector)
    int from = -1, to = -1;
    std::vector<int> level;
    std::string variant;

    // Which variant it names makes no difference, only that it names one.
    bool AppliesTo(std::string_view requested) const { return variant.empty() == requested.empty(); }
    bool Lists(int levelNumber) const;
    bool Spans(int levelNumber) const { return from <= levelNumber && levelNumber <= to; }
};

struct LevelOverrideDesc : LevelOverrideSelector {
    RECORD(LevelOverrideDesc, LevelOverrideSelector)
    int move_percent = 100, move_adjust = 0;
};

struct LevelOverrideCoinColorType : LevelOverrideSelector {
    RECORD(LevelOverrideCoinColorType, LevelOverrideSelector)
    std::string coin_color_type = "NONE";
};

// The three layouts that the record has had.
struct LevelOverrideInfo : ABTestCommonInfo {
    RECORD(LevelOverrideInfo, ABTestCommonInfo)
    std::vector<int> level;
    int move_percent = 100, move_adjust = 0;
};

struct LevelOverrideInfoEx : ABTestCommonInfo {
    RECORD(LevelOverrideInfoEx, ABTestCommonInfo)
    std::string ex_version;
    std::vector<LevelOverrideDesc> _data;
};

struct LevelOverrideInfoEx_2 : LevelOverrideInfoEx {
    RECORD(LevelOverrideInfoEx_2, LevelOverrideInfoEx)
    int balance_version = 1;
    std::vector<LevelOverrideCoinColorType> coin_color_overrides;
};

// A test that changes the moves of levels and the colour of their coins without new level files. Without an instance
// or a readable record, levels are as their files say.
class ABTesting_LevelData : public ABTesting_Base, public RemoteConfigInterface {
    DESCRIBED(ABTesting_LevelData, ABTesting_Base)
public:
    static ABTesting_LevelData* CurrentABTesting_LevelDataInstance() { return _instance.Get(); }

    void MarkForRefresh(RefreshSource source = RefreshSource::OTHER) override { _refreshConfigData = true; }

    // Of several entries for a level, the last one decides its moves and the first one its coins.
    static int AdjustMoveCount(int levelNumber, std::string_view variant, int defaultMoveCount);
    static std::string AdjustCoinColor(int levelNumber, std::string_view variant, std::string coinColorType);
    static int GetBalanceVersion();

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }
    void UpdateTest() override;

private:
    static const LevelOverrideInfoEx_2* Current();

    bool _refreshConfigData = false;
    std::optional<LevelOverrideInfoEx_2> _levelOverrideData;

    static inline InstanceSlot<ABTesting_LevelData> _instance;
};

// Which balancing of the levels the player has: the packaged one, or a later one of the running test.
class BalanceVersionAnalyticsManager : public Component {
    DESCRIBED(BalanceVersionAnalyticsManager, Component)
public:
    static BalanceVersionAnalyticsManager* CurrentInstance() { return _instance.Get(); }
    static int GetBalanceVersion();

protected:
    void OnCreated() override;

private:
    std::string _localBalanceVersionFile; // of the content
    int _localBalanceVersion = 0;

    static inline InstanceSlot<BalanceVersionAnalyticsManager> _instance;
};

}
