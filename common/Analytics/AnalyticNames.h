/*
 * Fixes the texts of event names, parameter keys and common parameter values as compile-time
 * constants, so that code shares one spelling. The name of a constant and its text are separate
 * things, and several of them differ. Renaming a constant touches code alone, while changing a
 * text starts a new name in the collected data and cuts it off from the old one. Snake case and
 * camel case stand side by side, and comparing string views is exact, so each text has to stay as
 * it is, letter for letter.
 */
#pragma once
#include <string_view>

namespace Common {

// The names of events, as the analysis knows them.
struct AnalyticEvents {
    static constexpr std::string_view TUTORIAL_COMPLETE = "tutorial_complete";
    static constexpr std::string_view TUTORIAL_STEP_COMPLETE = "tutorial_step_complete";
    static constexpr std::string_view TUTORIAL_STEP_START = "tutorial_step_start";
    // This text is the beginning of both the start and the complete event above, so compare whole
    // names: a test with starts_with would catch all three.
    static constexpr std::string_view TUTORIAL_STEP = "tutorial_step";
    // The text ends in "skip", not in "skipped" like the constant.
    static constexpr std::string_view TUTORIAL_SKIPPED = "tutorial_skip";
    static constexpr std::string_view LEVEL_END = "level_end";
    static constexpr std::string_view LEVEL_START = "level_start";
    static constexpr std::string_view LEVEL_CONTINUE = "level_continue";
    static constexpr std::string_view LEVEL_LOST = "level_lost";
    static constexpr std::string_view LEVEL_EXIT = "level_exit";
    // Has no "level_" in front, unlike the level events around it, so a filter on that prefix
    // misses it.
    static constexpr std::string_view LEVEL_RESET = "reset";
    // The dialog is recorded as "level_failed". It is an event apart from LEVEL_LOST, so look for
    // this text, not for the constant's name, when reading data.
    static constexpr std::string_view LEVEL_CONTINUE_DIALOG_SHOWN = "level_failed";
    static constexpr std::string_view EARN_VIRTUAL_CURRENCY = "earn_virtual_currency";
    static constexpr std::string_view SPEND_VIRTUAL_CURRENCY = "spend_virtual_currency";
    static constexpr std::string_view OUT_OF_LIVES = "out_of_lives";
    static constexpr std::string_view LIFE_LOST = "life_lost";
    static constexpr std::string_view IDLE_BUSINESS_UPGRADED = "idle_business_upgraded";
    static constexpr std::string_view IDLE_REWARD_COLLECTED = "idle_reward_collected";
    static constexpr std::string_view IDLE_ITEM_PURCHASED = "idle_item_purchased";
    static constexpr std::string_view CRASH_REPORT = "crash_report";
    static constexpr std::string_view NAKAMA_REPORT = "nakama_report";
    static constexpr std::string_view PROMO_SEEN = "promo_seen";
    static constexpr std::string_view FIRST_STORE_VISIT = "first_store_visit";
    // Begins with the whole text of FIRST_STORE_VISIT, so a search by prefix for that one finds
    // this one too. The text also shortens the constant's name: "24h_install".
    static constexpr std::string_view FIRST_STORE_VISIT_WITHIN_24HOURS_OF_INSTALL =
        "first_store_visit_within_24h_install";
    // From here to idleItemRewarded the texts are camel case; with gain_powerup they go back to
    // snake case.
    static constexpr std::string_view SEASON_MILESTONE_COMPLETE = "seasonMilestoneComplete";
    static constexpr std::string_view SEASON_LOOPING_MILESTONE_COMPLETE = "seasonLoopingMilestoneComplete";
    static constexpr std::string_view SEASON_PASS_COMPLETE = "seasonPassComplete";
    static constexpr std::string_view SEASON_PASS_OPEN = "seasonPassOpen";
    static constexpr std::string_view SEASON_PASS_START = "seasonPassStart";
    static constexpr std::string_view VOTE_CONTEST = "voteContest";
    static constexpr std::string_view EVENT_COMPLETE = "eventComplete";
    static constexpr std::string_view EVENT_MILESTONE_COMPLETE = "eventMilestoneComplete";
    static constexpr std::string_view SWITCH_AREA = "switchArea";
    static constexpr std::string_view MENU_BUTTON = "menuButton";
    static constexpr std::string_view EVENT_LEADERBOARD_REWARD = "eventLeaderboardReward";
    // Camel case, though idle_item_purchased from the same family is snake case. A query over both
    // needs both spellings.
    static constexpr std::string_view IDLE_ITEM_REWARDED = "idleItemRewarded";
    static constexpr std::string_view GAIN_POWERUP = "gain_powerup";
    static constexpr std::string_view USE_POWERUP = "use_powerup";
    static constexpr std::string_view GAIN_BOOSTER = "gain_booster";
    static constexpr std::string_view USE_BOOSTER = "use_booster";
    static constexpr std::string_view SWEEPSTAKES = "sweepstakes";
    static constexpr std::string_view SESSION_BEGIN = "session_begin";
    static constexpr std::string_view SESSION_END = "session_end";
    static constexpr std::string_view VIDEO_AD_START = "video_ad_start";
    static constexpr std::string_view VIDEO_AD_COMPLETE = "video_ad_complete";
    // Error, unavailable and failed are three outcomes with a name each. AnalyticsManager likewise
    // has a separate method for each of them, so they should not be merged into one.
    static constexpr std::string_view VIDEO_AD_ERROR = "video_ad_error";
    static constexpr std::string_view VIDEO_AD_UNAVAILABLE = "video_ad_unavailable";
    static constexpr std::string_view VIDEO_AD_FAILED = "video_ad_failed";
    // The text writes out what the constant shortens.
    static constexpr std::string_view RAF_REWARDED = "refer_a_friend_rewarded";
    static constexpr std::string_view GACHA = "gacha";
};

// Those of their parameters, and the sources and types that stand in them.
struct AnalyticParams {
    // These three recur together: many methods of AnalyticsManager take a source, a subsource and
    // details, from the general to the particular.
    static constexpr std::string_view SOURCE = "source";
    static constexpr std::string_view SUBSOURCE = "subsource";
    static constexpr std::string_view DETAILS = "details";
    static constexpr std::string_view GAME_MODE = "game_mode";
    static constexpr std::string_view TUTORIAL_STAGE = "tutorial_stage";
    static constexpr std::string_view TUTORIAL_NAME = "tutorial_name";
    static constexpr std::string_view LEVEL_INDEX = "level_index";
    static constexpr std::string_view VIRTUAL_CURRENCY_NAME = "virtual_currency_name";
    static constexpr std::string_view VALUE = "value";
    static constexpr std::string_view IDLE_BUSINESS_NAME = "idle_business_name";
    static constexpr std::string_view DATA = "data";
    static constexpr std::string_view MESSAGE = "message";
    static constexpr std::string_view RESTART_COUNT = "restart_count";
    static constexpr std::string_view PROMO_ID = "promo_id";
    static constexpr std::string_view EVENT_ID = "event_id";
    static constexpr std::string_view QUANTITY = "quantity";
    static constexpr std::string_view TOTAL = "total";
    static constexpr std::string_view POWERUP_NAME = "powerup_name";
    static constexpr std::string_view BOOSTER_NAME = "booster_name";
    static constexpr std::string_view WIN_STREAK = "win_streak";
    static constexpr std::string_view REWARD_TIER = "reward_tier";
    static constexpr std::string_view LEADERBOARD_STANDING = "leaderboard_standing";
    static constexpr std::string_view USER_INFO = "user_info";
    static constexpr std::string_view CHANGE_USERNAME = "change_username";
    static constexpr std::string_view CHANGE_ACCOUNT = "change_account";
    static constexpr std::string_view NEW_GAME = "new_game";
    static constexpr std::string_view SEASON_COLLECTION_GACHA = "seasonCollectionGacha";
    static constexpr std::string_view MAIN_COLLECTION_GACHA = "mainCollectionGacha";
    // The constants ending in _SOURCE are values to put under a key such as SOURCE; they are not
    // keys themselves.
    static constexpr std::string_view MAIN_GAME_SOURCE = "mainGame";
    static constexpr std::string_view GAMEPLAY_SOURCE = "gameplay";
    // Upper case, unlike the other sources, and so not equal to "iap".
    static constexpr std::string_view IAP_SOURCE = "IAP";
    static constexpr std::string_view TUTORIAL_SOURCE = "tutorial";
    static constexpr std::string_view DEBUG_SOURCE = "debug";
    static constexpr std::string_view HARD_CURRENCY_TYPE = "hardCurrency";
    static constexpr std::string_view SOFT_CURRENCY_TYPE = "softCurrency";
    static constexpr std::string_view SPECIAL_CURRENCY_TYPE = "specialCurrency";
    // Life, booster and power-up go by a bare word, while the three types above end in "Currency".
    // Code cannot tell a currency type by that ending.
    static constexpr std::string_view LIFE_CURRENCY_TYPE = "life";
    static constexpr std::string_view BOOSTER_CURRENCY_TYPE = "booster";
    // Has a capital U, while "powerup_name" and the power-up events are all lower case. The two
    // spellings do not compare equal.
    static constexpr std::string_view POWERUP_CURRENCY_TYPE = "powerUp";
    // A pattern and not a finished key: {0} has to be filled by Format first. Filled with
    // "softCurrency" it gives "softCurrency_ITEM_TYPE".
    static constexpr std::string_view CURRENCY_TYPE_CONTEXT_KEY = "{0}_ITEM_TYPE";
    static constexpr std::string_view OUT_OF_LIVES_OFFER_ID = "outOfLivesOfferId";
    static constexpr std::string_view FREEIUM_REWARD_AD_SOURCE = "freemiumRewardAd";
    static constexpr std::string_view INCREMENTAL_REWARD_AD_SOURCE = "incrementalRewardAd";
    static constexpr std::string_view OUT_OF_LIVES_AD_SOURCE = "outOfLivesAd";
    // The five infinite texts share one pattern, "infinite", then the thing, then "Ad". In the one
    // for TNT the thing keeps its capitals.
    static constexpr std::string_view INFINITE_LIFE_AD_SOURCE = "infiniteLifeAd";
    static constexpr std::string_view INFINITE_ROCKET_AD_SOURCE = "infiniteRocketAd";
    static constexpr std::string_view INFINITE_TNT_AD_SOURCE = "infiniteTNTAd";
    static constexpr std::string_view INFINITE_PROPELLER_AD_SOURCE = "infinitePropellerAd";
    static constexpr std::string_view INFINITE_RAINBOW_AD_SOURCE = "infiniteRainbowAd";
    static constexpr std::string_view INTERSTITIAL_AD_SOURCE = "interstitialAd";
    static constexpr std::string_view INTERSTITIAL_REWARDED_AD = "interstitialRewardedAd";
    // The three times of day start with a capital and do not mention an advert, so the text alone
    // does not tell what it is about.
    static constexpr std::string_view MORNING_AD = "Morning";
    static constexpr std::string_view AFTERNOON_AD = "Afternoon";
    static constexpr std::string_view EVENING_AD = "Evening";
    static constexpr std::string_view ADBREAK_SESSION_RESUME = "sessionResume";
    // The constants speak of streaks, the texts of a single level: "levelFail" and "levelWin".
    // Neither equals an event name such as "level_failed" or "level_lost".
    static constexpr std::string_view LOSESTREAK_AD_BREAK = "levelFail";
    static constexpr std::string_view WINSTREAK_AD_BREAK = "levelWin";
};

}
