/*
 * Turns the game's analytics calls into ProductAnalytics::LogEvent calls, each with an event name
 * from AnalyticEvents and a short list of named parameters. The methods keep no state and don't
 * depend on one another, so they can be called in any order. Several take more arguments than they
 * log; what is missing from a parameter list does not reach this service. SendFirstIapStoreVisit
 * is the one that first works something out, choosing its event by the age of the install.
 */
#include "player/Analytics/FirebaseAnalyticsPlatform.h"

#include "common/Analytics/AnalyticNames.h"
#include "common/Analytics/AnalyticsServices.h"
#include "engine/Core/Describe.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Time/Clock.h"

namespace Snorb {

void FirebaseAnalyticsPlatform::SendEventTutorialStep(Text gameMode, int levelIndex, Text tutorialName,
                                                      int tutorialStageIndex, bool starting) {
    ProductAnalytics::LogEvent(AnalyticEvents::TUTORIAL_STEP_COMPLETE,
                               {{"game_mode", gameMode},
                                {"level_index", levelIndex},
                                {"tutorial_name", tutorialName},
                                {"tutorial_stage", tutorialStageIndex}});
}

// Carries the same keys as the step event apart from the stage, so steps and completion can be
// joined on the tutorial's name.
void FirebaseAnalyticsPlatform::SendTutorialComplete(Text gameMode, int levelIndex, Text tutorialName) {
    ProductAnalytics::LogEvent(
        AnalyticEvents::TUTORIAL_COMPLETE,
        {{"game_mode", gameMode}, {"level_index", levelIndex}, {"tutorial_name", tutorialName}});
}

// Goes out as LEVEL_END, with no outcome or score among its parameters.
void FirebaseAnalyticsPlatform::SendLevelComplete(Text gameMode, int levelIndex) {
    ProductAnalytics::LogEvent(AnalyticEvents::LEVEL_END,
                               {{"game_mode", gameMode}, {"level_index", levelIndex}});
}

// The win streak is accepted but not logged.
void FirebaseAnalyticsPlatform::SendLevelStart(Text gameMode, int levelIndex, int winStreak) {
    ProductAnalytics::LogEvent(AnalyticEvents::LEVEL_START,
                               {{"game_mode", gameMode}, {"level_index", levelIndex}});
}

// The offer goes under "outOfLivesOfferId", a key spelled unlike the snake_case ones beside it;
// reports that read it depend on that spelling.
void FirebaseAnalyticsPlatform::SendLevelContinue(Text gameMode, int levelIndex, Text offerId) {
    ProductAnalytics::LogEvent(
        AnalyticEvents::LEVEL_CONTINUE,
        {{"game_mode", gameMode}, {"level_index", levelIndex}, {"outOfLivesOfferId", offerId}});
}

void FirebaseAnalyticsPlatform::SendLevelExit(Text gameMode, int levelIndex) {
    ProductAnalytics::LogEvent(AnalyticEvents::LEVEL_EXIT,
                               {{"game_mode", gameMode}, {"level_index", levelIndex}});
}

// Logs just the currency and the amount. Source, balance, item and transaction are dropped, so
// they can't be recovered from this event.
void FirebaseAnalyticsPlatform::SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource,
                                                        int amount, int balance, Text itemType,
                                                        Text itemSubtype, Text itemName, int itemCount,
                                                        Text details, Text transactionId) {
    ProductAnalytics::LogEvent(AnalyticEvents::EARN_VIRTUAL_CURRENCY,
                               {{"virtual_currency_name", currencyName}, {"value", amount}});
}

// Mirrors SendEarnVirtualCurrency. The amount is passed as given, and the event name alone tells
// spending from earning.
void FirebaseAnalyticsPlatform::SendSpendVirtualCurrency(Text currencyName, Text source, Text subsource,
                                                         int amount, int balance, Text itemType,
                                                         Text itemSubtype, Text itemName, int itemCount,
                                                         Text details, Text transactionId) {
    ProductAnalytics::LogEvent(AnalyticEvents::SPEND_VIRTUAL_CURRENCY,
                               {{"virtual_currency_name", currencyName}, {"value", amount}});
}

// The general arguments get specific keys here: source becomes "promo_id", subsource "event_id"
// and details "data".
void FirebaseAnalyticsPlatform::SendPromoEventSeen(Text source, Text subsource, Text details) {
    ProductAnalytics::LogEvent(AnalyticEvents::PROMO_SEEN,
                               {{"promo_id", source}, {"event_id", subsource}, {"data", details}});
}

void FirebaseAnalyticsPlatform::SendLeaderboardEventComplete(Text source, Text rewardTier,
                                                             Text leaderboardStanding) {
    ProductAnalytics::LogEvent(
        AnalyticEvents::EVENT_LEADERBOARD_REWARD,
        {{"source", source}, {"reward_tier", rewardTier}, {"leaderboard_standing", leaderboardStanding}});
}

// Logged under IDLE_ITEM_REWARDED, so look for that event, not for a leaderboard one, when tracing
// these prizes.
void FirebaseAnalyticsPlatform::SendLeaderboardPrizesCollected(Text source, Text subsource) {
    ProductAnalytics::LogEvent(AnalyticEvents::IDLE_ITEM_REWARDED,
                               {{"source", source}, {"subsource", subsource}});
}

// Doesn't check that this is the first visit; the caller has to call it only then.
void FirebaseAnalyticsPlatform::SendFirstIapStoreVisit(Text viewLocation) {
    const std::optional<DateTime> launch = DateTime::Parse(DeviceStore::GetText("FIRST_LAUNCH_DATE"));
    // A launch date that is missing or can't be parsed counts as not the first day. The limit is
    // exclusive: 23.5 hours after launch is still the first day, 24 hours is not.
    const bool isFirstDay = launch && (Clock::UtcNow() - *launch).TotalHours() < 24;
    ProductAnalytics::LogEvent(isFirstDay ? AnalyticEvents::FIRST_STORE_VISIT_WITHIN_24HOURS_OF_INSTALL
                                          : AnalyticEvents::FIRST_STORE_VISIT,
                               {{"data", viewLocation}});
}

// Neither the source nor isInfinite is logged, so timed and counted powerups look the same in this
// event.
void FirebaseAnalyticsPlatform::SendGainPowerup(Text source, Text powerupName, int quantityGained,
                                                int totalPowerups, bool isInfinite) {
    ProductAnalytics::LogEvent(
        AnalyticEvents::GAIN_POWERUP,
        {{"powerup_name", powerupName}, {"quantity", quantityGained}, {"total", totalPowerups}});
}

// Uses the same keys as SendGainPowerup, so gains and uses of a powerup can be compared by name.
void FirebaseAnalyticsPlatform::SendUsePowerup(Text source, Text powerupName, int quantityUsed,
                                               int totalPowerups, bool isInfinite) {
    ProductAnalytics::LogEvent(
        AnalyticEvents::USE_POWERUP,
        {{"powerup_name", powerupName}, {"quantity", quantityUsed}, {"total", totalPowerups}});
}

// The item goes under "booster_name" rather than "powerup_name", which keeps boosters and powerups
// apart even where the other keys match.
void FirebaseAnalyticsPlatform::SendGainBooster(Text source, Text boosterName, int quantityGained,
                                                int totalBoosters, bool isInfinite) {
    ProductAnalytics::LogEvent(
        AnalyticEvents::GAIN_BOOSTER,
        {{"booster_name", boosterName}, {"quantity", quantityGained}, {"total", totalBoosters}});
}

// The quantity is logged as given, with no sign to mark it as a loss; USE_BOOSTER conveys that.
void FirebaseAnalyticsPlatform::SendUseBooster(Text source, Text boosterName, int quantityUsed,
                                               int totalBoosters, bool isInfinite) {
    ProductAnalytics::LogEvent(
        AnalyticEvents::USE_BOOSTER,
        {{"booster_name", boosterName}, {"quantity", quantityUsed}, {"total", totalBoosters}});
}

// Logs all of its arguments, each under its own name.
void FirebaseAnalyticsPlatform::SendMenuButtonClicked(Text source, Text subsource, Text details) {
    ProductAnalytics::LogEvent(AnalyticEvents::MENU_BUTTON,
                               {{"source", source}, {"subsource", subsource}, {"details", details}});
}

// The empty body describes no fields or operations, as the class has none to offer here.
DESCRIBE(FirebaseAnalyticsPlatform) {}

}
