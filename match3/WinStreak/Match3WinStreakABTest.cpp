#include "match3/WinStreak/Match3WinStreakABTest.h"

#include "common/Events/EventManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Match3 {

bool Match3WinStreakABTest::AtMaxStreak() {
    const Match3WinStreakConfig* config = Current();
    return config != nullptr && config->rewards &&
           ProgressionHandler::Instance()->GetBonusWinStreak() >= int(config->rewards->size());
}

const Match3WinStreakABTest::Tiers&
Match3WinStreakABTest::AdjustWinStreakRewards(const Tiers& defaultRewards) {
    const Match3WinStreakConfig* config = Current();
    return config != nullptr && config->rewards ? *config->rewards : defaultRewards;
}

bool Match3WinStreakABTest::ParseRecord(const std::string& json) {
    if (!RemoteConfigRecord::ParseRecord(json)) return false;
    StopAllRoutines();
    StartRoutine(TellEvents());
    return true;
}

Routine Match3WinStreakABTest::TellEvents() {
    co_await Until([] { return EventManager::Exists(); }); // as the game starts it is made late
    EventManager::Instance()->SetWinStreakMultiplierActive(MultiplierActive());
}

DESCRIBE(Match3WinStreakRewards) {
    Field<&Self::reward_list>();
    Field<&Self::metagame_reward_list>();
}

DESCRIBE(Match3WinStreakConfig) {
    Field<&Self::use_alternate_system>();
    Field<&Self::rewards>();
}

DESCRIBE(Match3WinStreakABTest) {}

}
