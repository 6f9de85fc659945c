#pragma once
#include "player/Shop/Campaigns.h"

namespace Snorb {

// A survey for the players of some countries, which a teaser announces some levels earlier.
struct PlayerSurveyConfig : CampaignWindow {
    RECORD(PlayerSurveyConfig, CampaignWindow)
    std::string Id = "Survey";
    bool Enabled = false;
    int LevelUnlock = 0, TeaserLevelUnlock = 0;
    std::vector<std::string> LocalesToShowIn = {"US", "CA", "GB"};
    std::string TermsConditionsUrl, SurveyUrl, TeaserText;

    bool RunsInPlayersCountry() const;
    bool CanBeShown(int levelUnlock) const;
    bool CanBeShown() const { return CanBeShown(LevelUnlock); }
    bool CanTeaserBeShown() const { return CanBeShown(TeaserLevelUnlock); }
};

// Finds the survey, and remembers which of its two stages the player has seen.
class PlayerSurveyService {
public:
    static constexpr const char* PlayerSurveySaveKey = "PlayerSurvey";
    static constexpr const char* PlayerSurveyTeaserSaveKey = "PlayerSurveyTeaser";

    // That of the last remote key that fits, read anew.
    std::optional<PlayerSurveyConfig> GetPlayerSurveyConfig() const;
    // By the country alone.
    bool CanShowPlayerSurvey() const;

    // Who has seen the survey needs no teaser.
    void SetPlayerSurveySeen(bool isTeaser);
    bool IsPlayerSurveySeen(bool isTeaser) const;
};

}
