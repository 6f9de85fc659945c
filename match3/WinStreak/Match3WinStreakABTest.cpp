/*
 * Answers what the remote configuration says of win streak rewards, and keeps the event manager
 * told whether the streak multiplier is active. A new record or the arrival of a player's data
 * leads to Tell, which works out the state afresh. The static queries read the current config and
 * cope with there being none.
 */
#include "match3/WinStreak/Match3WinStreakABTest.h"

#include "common/Cloud/FollowsPlayer.h"
#include "common/Events/EventManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "match3/Levels/LevelConfigFile.h"

namespace Match3 {

static const RemoteCheck<Match3WinStreakRewards> tier{[](const Match3WinStreakRewards& tier) -> std::string {
    // Stops at the first piece name that level files don't know; metagame_reward_list is not
    // checked.
    for (const std::string& name : tier.reward_list) {
        if (LevelConfigFile::GetPieceType(name) == PieceType::NONE)
            return Format("reward_list: there is no piece \"{0}\"", name);
    }
    return "";
}};

void Match3WinStreakABTest::OnCreated() {
    RemoteConfigRecord::OnCreated();
    FollowsPlayer::Arrived().Add(this, &Self::Tell); // the streak may have changed on another computer
}

// The number of tiers is the longest streak that counts: with three tiers, a bonus streak of 3 or
// more is the maximum. Absent or empty rewards never count as reached.
bool Match3WinStreakABTest::AtMaxStreak() {
    const Match3WinStreakConfig* config = Current();
    return config != nullptr && config->rewards && !config->rewards->empty() &&
           ProgressionHandler::Instance()->GetBonusWinStreak() >= int(config->rewards->size());
}

const Match3WinStreakABTest::Tiers&
Match3WinStreakABTest::AdjustWinStreakRewards(const Tiers& defaultRewards) {
    const Match3WinStreakConfig* config = Current();
    // The result refers to the config's list or to the caller's own, so it must not outlive
    // either. A configured list that is empty still replaces the default.
    return config != nullptr && config->rewards ? *config->rewards : defaultRewards;
}

void Match3WinStreakABTest::TakeRecord() {
    RemoteConfigRecord::TakeRecord();
    // Ends a wait begun for an earlier record, so that two don't run side by side.
    StopAllRoutines();
    StartRoutine(TellEvents());
}

Routine Match3WinStreakABTest::TellEvents() {
    co_await Until([] { return EventManager::Exists(); }); // as the game starts it is made late
    Tell();
}

void Match3WinStreakABTest::Tell() {
    // Does nothing before the manager exists; TellEvents covers that case by waiting.
    if (EventManager::Exists()) EventManager::Instance()->SetWinStreakMultiplierActive(MultiplierActive());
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
