#include "common/RemoteConfig/AdbreakRemoteConfig.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(AdbreakConfig) {
    Field("nonpayer_level_min", &Self::nonpayer_level_min);
    Field("win_count_cutoff", &Self::win_count_cutoff);
    Field("lose_count_cutoff", &Self::lose_count_cutoff);
    Field("session_resume_time_seconds", &Self::session_resume_time_seconds);
    Field("winstreak_watch_ad_reward", &Self::winstreak_watch_ad_reward);
    Field("winstreak_reward_cap", &Self::winstreak_reward_cap);
    Field("losestreak_watch_ad_reward", &Self::losestreak_watch_ad_reward);
    Field("losestreak_reward_cap", &Self::losestreak_reward_cap);
    Field("session_resume_watch_ad_reward", &Self::session_resume_watch_ad_reward);
    Field("session_resume_reward_cap", &Self::session_resume_reward_cap);
    Field("overall_reward_cap", &Self::overall_reward_cap);
    Field("reward_cap_refresh_rate", &Self::reward_cap_refresh_rate);
    Field("occurrence_cap_seconds", &Self::occurrence_cap_seconds);
    Field("autowatch_time_seconds", &Self::autowatch_time_seconds);
    Field("session_resume_break_enabled", &Self::session_resume_break_enabled);
    Field("win_streak_break_enabled", &Self::win_streak_break_enabled);
    Field("lose_streak_break_enabled", &Self::lose_streak_break_enabled);
}
DESCRIBE(AdbreakRemoteConfig) {}

}
