/*
 * Lists the fields of the ad break settings, from limits and rewards to the switches for three
 * kinds of break, so that they can be handled by name; it neither checks the values nor acts on
 * them.
 */
#include "common/RemoteConfig/AdbreakRemoteConfig.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(AdbreakConfig) {
    Field<&Self::nonpayer_level_min>();
    Field<&Self::win_count_cutoff>();
    Field<&Self::lose_count_cutoff>();
    Field<&Self::session_resume_time_seconds>();
    Field<&Self::winstreak_watch_ad_reward>();
    Field<&Self::winstreak_reward_cap>();
    Field<&Self::losestreak_watch_ad_reward>();
    Field<&Self::losestreak_reward_cap>();
    Field<&Self::session_resume_watch_ad_reward>();
    Field<&Self::session_resume_reward_cap>();
    Field<&Self::overall_reward_cap>();
    Field<&Self::reward_cap_refresh_rate>();
    Field<&Self::occurrence_cap_seconds>();
    Field<&Self::autowatch_time_seconds>();
    Field<&Self::session_resume_break_enabled>();
    Field<&Self::win_streak_break_enabled>();
    Field<&Self::lose_streak_break_enabled>();
}
// It has no fields of its own to describe; the settings are in AdbreakConfig.
DESCRIBE(AdbreakRemoteConfig) {}

}
