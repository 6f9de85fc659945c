#pragma once
#include "common/RemoteConfig/RemoteConfigRecord.h"

namespace Match3 {

// What one tier of the win streak brings.
struct Match3WinStreakRewards {
    RECORD(Match3WinStreakRewards)
    std::vector<std::string> reward_list;          // pieces, as level files name them
    std::vector<std::string> metagame_reward_list; // not the level's business
};

struct Match3WinStreakConfig : ABTestCommonInfo {
    RECORD(Match3WinStreakConfig, ABTestCommonInfo)
    bool use_alternate_system = false; // steps, of which the last multiplies event goals
    std::optional<std::vector<Match3WinStreakRewards>> rewards; // none: the level's own
};

// What the remote configuration says of win streaks. Without it they are a gift that grows three times.
class Match3WinStreakABTest : public RemoteConfigRecord<Match3WinStreakABTest, Match3WinStreakConfig> {
    DESCRIBED(Match3WinStreakABTest, RemoteConfigRecord<Match3WinStreakABTest, Match3WinStreakConfig>)
public:
    using Tiers = std::vector<Match3WinStreakRewards>;
    static constexpr const char* KEY = "Match3WinStreak";
    Match3WinStreakABTest() : RemoteConfigRecord(Rules()) {}

    static const Match3WinStreakConfig* Current() {
        return Instance() != nullptr ? Instance()->Config() : nullptr;
    }
    static bool UseAlternateSystem() { return Current() != nullptr && Current()->use_alternate_system; }
    static bool AtMaxStreak();
    static bool MultiplierActive() { return UseAlternateSystem() && AtMaxStreak(); }
    static const Tiers& AdjustWinStreakRewards(const Tiers& defaultRewards);
    void NotifyGameContinued() const { SendAB_AnalyticExecution(Config()); }

protected:
    void OnCreated() override;
    void TakeRecord() override;

private:
    Routine TellEvents();
    void Tell();
};

}
