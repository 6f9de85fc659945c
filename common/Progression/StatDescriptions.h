#pragma once
#include "common/Namespaces.h"

#include <string>
#include <string_view>

namespace Common {

// The keys under which the kit keeps the player's progress in the device store and a level's results in the
// StatsCache. Some stand for a total in the one and for this level's share in the other. Stored, so never
// renamed.
struct StatDescriptions {
    using Key = std::string_view;

    static constexpr Key GAME_TYPE = "GAME_TYPE";
    static constexpr Key GAME_VARIANT = "GAME_VARIANT";
    static constexpr Key LAST_GAME_MODE = "LAST_GAME_MODE";
    static constexpr Key LEVELS_COMPLETED_SUFFIX = "_LEVELS_COMPLETED"; // after the game mode in capitals
    static constexpr Key NUM_LIVES = "NUM_LIVES";
    static constexpr Key LIVES_REGEN_START_TIME = "LIVES_REGEN_START_TIME";
    static constexpr Key INFINITE_LIVES_END_TIME = "INFINITE_LIVES_END_TIME";
    static constexpr Key NUM_STARS = "NUM_STARS";
    static constexpr Key NUM_COINS = "NUM_COINS";
    static constexpr Key NUM_COINS_PAID = "NUM_COINS_PAID"; // of the level's NUM_COINS
    static constexpr Key COIN_CURRENCY_VARIANT = "COIN_CURRENCY_VARIANT";
    static constexpr Key RANDOM_LEVEL = "RANDOM_LEVEL";
    static constexpr Key STARTED_RANDOM_MODE = "STARTED_RANDOM_MODE"; // after the game mode as it is and "_"
    static constexpr Key ONE_TIME_PURCHASES = "ONE_TIME_PURCHASES";
    static constexpr Key BONUS_WIN_STREAK = "WIN_STREAK";
    static constexpr Key BONUS_LOSS_STREAK = "LOSS_STREAK";
    static constexpr Key TOTAL_WIN_STREAK = "TOTAL_WIN_STREAK";
    static constexpr Key X2_MULTIPLIER_END_TIME = "X2_MULTIPLIER_END_TIME";
    static constexpr Key HINTS_ENABLED = "HINTS_ENABLED";
    static constexpr Key NUM_COINS_SPENT = "NUM_COINS_SPENT";
    static constexpr Key REFER_A_FRIEND_TIME = "REFER_A_FRIEND_TIME";
    static constexpr Key AD_BREAK_TIME = "AD_BREAK";
    static constexpr Key NUM_CURRENCY_2 = "NUM_CURRENCY_2";
    static constexpr Key SUPER_DISCO_BALL_NUM_WINS_TOWARD_ACTIVE_KEY =
        "SUPER_DISCO_BALL_NUM_WINS_TOWARD_ACTIVE_KEY";
    static constexpr Key SUPER_DISCO_BALL_IS_TUTORIAL_SHOWN_KEY = "SUPER_DISCO_BALL_IS_TUTORIAL_SHOWN_KEY";

    // These stand before the number of the boost or powerup, see Numbered.
    static constexpr Key NUM_BOOST = "NUM_BOOST";
    static constexpr Key NUM_POWERUP = "NUM_POWERUP";
    static constexpr Key UNLOCKED_BOOST = "UNLOCKED_BOOST";
    static constexpr Key UNLOCKED_POWERUP = "UNLOCKED_POWERUP";
    static constexpr Key INFINITE_BOOST_END_TIME = "INFINITE_BOOST_END_TIME";
    static constexpr Key INFINITE_POWERUP_END_TIME = "INFINITE_POWERUP_END_TIME";

    // Names that are no keys of a value.
    static constexpr Key DEFAULT_REWARDS_KEY = "default"; // where rewards come from if nobody says
    static constexpr Key DEFAULT_GAME_MODE = "MATCH3";    // the mode whose completed levels unlock features
    static constexpr Key PROFILE_TUTORIAL = "ProfileTutorial";
    static constexpr Key ACTIVATE_COLLECTION_EVENT_LEADERBOARD_MODE_TUTORIAL =
        "ActiveCollectionEventLeaderboardModeTutorial";

    static std::string Numbered(Key prefix, int number) {
        return std::string(prefix) + std::to_string(number);
    }
};

}
