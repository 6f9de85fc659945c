/*
 * Data and reader for advert breaks: the struct gives the defaults, and the component has
 * RemoteConfigRecord fill it from the record named by KEY. Config() is null until a record was
 * read, and the three switches start as false, so whoever asks must handle both cases.
 */
#pragma once
#include "common/RemoteConfig/RemoteConfigRecord.h"
#include "common/Rewards/EventRewardParameter.h"

namespace Common {

struct AdbreakConfig : ABTestCommonInfo {
    RECORD(AdbreakConfig, ABTestCommonInfo)
    int nonpayer_level_min = 100;
    int win_count_cutoff = 5;
    int lose_count_cutoff = 5;
    int session_resume_time_seconds = 180;
    // An optional keeps a reward that was left out apart from one that was given, so look whether
    // it is there before use.
    std::optional<EventRewardParameter> winstreak_watch_ad_reward;
    int winstreak_reward_cap = 0;
    std::optional<EventRewardParameter> losestreak_watch_ad_reward;
    int losestreak_reward_cap = 0;
    std::optional<EventRewardParameter> session_resume_watch_ad_reward;
    int session_resume_reward_cap = 0;
    int overall_reward_cap = 0;
    int reward_cap_refresh_rate = 0;
    int occurrence_cap_seconds = 900;
    int autowatch_time_seconds = 1;
    bool session_resume_break_enabled = false;
    bool win_streak_break_enabled = false;
    bool lose_streak_break_enabled = false;
};

// When the game pauses for an advert, and what watching it earns.
class AdbreakRemoteConfig : public RemoteConfigRecord<AdbreakRemoteConfig, AdbreakConfig> {
    DESCRIBED(AdbreakRemoteConfig, RemoteConfigRecord<AdbreakRemoteConfig, AdbreakConfig>)
public:
    static constexpr const char* KEY = "AdbreakRemoteConfig";
    // Being marked again under an unchanged assignment hash reads nothing. reportsTest keeps its
    // default of true, so a read is also reported.
    AdbreakRemoteConfig() : RemoteConfigRecord({.oncePerAssignment = true}) {}
};

}
