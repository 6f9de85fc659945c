/*
 * Gathers the game's compile-time constants in one struct that also inherits
 * Common::StatDescriptions and Match3::StatDescriptions, so code can reach three sets through one
 * name. A name declared here hides the same name in a base; one that both bases declare and this
 * struct does not can't be used without saying which base is meant.
 */
#pragma once
#include "common/Progression/StatDescriptions.h"
#include "match3/GameMode/StatDescriptions.h"

namespace Snorb {

// The game's own keys and words, beside those of the kit and the board. Stored or sent, so never renamed.
struct StatDescriptions : Common::StatDescriptions, Match3::StatDescriptions {
    static constexpr Key GAME_MODE = "Match3";
    static constexpr Key BONUS_LEVEL_GAME_MODE_VARIANT = "Bonus";
    // The second key begins with the whole of the first, so a test by prefix for RANDOM_MODE would
    // match both; compare whole keys.
    static constexpr Key RANDOM_MODE = "RandomMode", RANDOM_MODE_ADDITIONAL = "RandomMode_Additional";
    // Agrees with the four zeros with which ProgressionSaveData::Powerups starts, so the two have
    // to change together.
    static constexpr int NUM_TYPES_OF_POWERUPS = 4;

    static constexpr Key NUM_GREEN_CASH = "NUM_GREEN_CASH";
    static constexpr Key NUM_BLUE_STARS = "NUM_BLUE_STARS";
    static constexpr Key NUM_WISHLIST_SLOTS = "NUM_WISHLIST_SLOTS";
    static constexpr Key INTERSTITIAL_DISABLED_BECAUSE_IAP = "INTERSTITIAL_DISABLED_BECAUSE_IAP";

    static constexpr Key NUM_MAGNETS = "NUM_MAGNETS";
    static constexpr Key MAGNET_REGEN_START_TIME = "MAGNET_REGEN_START_TIME";
    static constexpr Key MAGNETIZED_SNORB_NAME = "MAGNETIZED_SNORB_NAME";
    static constexpr Key MAGNETIZED_SNORB_SOURCE = "MAGNETIZED_SNORB_SOURCE";

    static constexpr Key PROFILE_STAT_DATA = "PROFILE_STAT_DATA";
    static constexpr int PROFILE_TUTORIAL_LEVEL = 10;
    static constexpr int MIN_USERNAME_LENGTH = 5;
    static constexpr Key GLOBAL_LEADERBOARD = "global_leaderboard";
    static constexpr Key GLOBAL_WIN_STREAK_LEADERBOARD = "global_win_streak_leaderboard";

    // The words in the ids of custom rewards.
    static constexpr Key CUSTOM_REWARD_SEASON_CURRENCY = "SeasonCurrency";
    // The constant's type is also called Key; here "Key" is only the word in a reward's id.
    static constexpr Key CUSTOM_REWARD_KEY = "Key";
    static constexpr Key CUSTOM_REWARD_TICKET = "Ticket";
    static constexpr Key CUSTOM_REWARD_EVENT_BONUS = "EventBonus";
    static constexpr Key CUSTOM_REWARD_SEASON_TOKEN = "SeasonToken";
    static constexpr Key CUSTOM_REWARD_BACKGROUND = "Background";
    static constexpr Key CUSTOM_REWARD_STICKER = "Sticker";
    static constexpr Key CUSTOM_REWARD_SNORBELS = "Snorbels";
    static constexpr Key CUSTOM_REWARD_CHEST = "Chest";
    static constexpr Key CUSTOM_REWARD_SQUAD_POINT = "SquadPoint";
};

}
