/*
 * Decides whether the survey or its teaser may appear and remembers what was seen. The
 * configuration record does the judging, and the two stages differ there only by the level they
 * ask for. The flags live in saved values and not in the service, so its instances share them.
 */
#include "player/Shop/PlayerSurveyService.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Consent/LocaleUtility.h"
#include "player/Features/FeatureFlags.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

static const RemoteRecord<PlayerSurveyConfig> surveys{"*PlayerSurvey*"};
// Merging takes the higher value, so true wins over false and a survey that was seen stays seen.
static const Kept<bool> IsSeen{PlayerSurveyService::PlayerSurveySaveKey, MergeRule::Higher};
static const Kept<bool> IsTeaserSeen{PlayerSurveyService::PlayerSurveyTeaserSaveKey};

bool PlayerSurveyConfig::RunsInPlayersCountry() const {
    // The country code must stand in the list exactly as written; an empty list means no country
    // at all.
    return std::ranges::count(LocalesToShowIn, LocaleUtility::GetCountryCode()) > 0;
}

bool PlayerSurveyConfig::CanBeShown(int levelUnlock) const {
    // The level counts completed ones: an unlock at 20 needs 20 completed, not the 20th begun.
    return FeatureFlags::PlayerSurvey && DataCollectionManager::IsDataCollectionEnabled() && Enabled &&
           PKXProgressionHandler::Instance()->Match3LevelsCompleted() >= levelUnlock &&
           RunsInPlayersCountry() && IsOpen();
}

std::optional<PlayerSurveyConfig> PlayerSurveyService::GetPlayerSurveyConfig() const {
    return surveys.Find();
}

bool PlayerSurveyService::CanShowPlayerSurvey() const {
    const std::optional<PlayerSurveyConfig> config = GetPlayerSurveyConfig();
    return config && config->RunsInPlayersCountry();
}

void PlayerSurveyService::SetPlayerSurveySeen(bool isTeaser) {
    // With no survey configured there is nothing to have seen, and both flags stay as they are.
    if (!GetPlayerSurveyConfig()) return;
    if (!isTeaser) IsSeen.Set(true);
    IsTeaserSeen.Set(true);
}

bool PlayerSurveyService::IsPlayerSurveySeen(bool isTeaser) const {
    return (isTeaser ? IsTeaserSeen : IsSeen).Get();
}

DESCRIBE(PlayerSurveyConfig) {
    Field<&Self::Id>("_id");
    Field<&Self::Enabled>("_enabled");
    Field<&Self::LevelUnlock>("_levelUnlock");
    Field<&Self::TeaserLevelUnlock>("_teaserLevelUnlock");
    Field<&Self::LocalesToShowIn>("_localesToShowIn");
    Field<&Self::TermsConditionsUrl>("_termsConditionsUrl");
    Field<&Self::SurveyUrl>("_surveyUrl");
    Field<&Self::TeaserText>("_teaserText");
}

}
