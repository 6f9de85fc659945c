#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Text;
}

// Neither opens while its campaign has nothing to show.
namespace Snorb {

class PlayerSurveyService;
class PreRegService;
class RewardIconRegistryService;
class TimerText;

// Announces the survey, and later leads to it.
class PlayerSurveyDialogController : public BasePopupDialogController {
    DESCRIBED(PlayerSurveyDialogController, BasePopupDialogController)
public:
    static constexpr const char *AnalyticsAcceptSource = "accept", *AnalyticsDismissSource = "dismiss";
    static constexpr const char *AnalyticsSubsource = "Dovrie contest",
                                *AnalyticsSubsourceTeaser = "Dovrie contest teaser";

    void OpenDialog() override;
    void CloseDialog() override;
    void OpenTermsAndConditions();
    // The player's number is appended to the link.
    void OpenSurveyLink();

private:
    Ref<TimerText> _timerText;
    Ref<SceneObject> _termsAndConditionsButton, _surveyButton;
    Ref<Text> _unlockText;
    PlayerSurveyService* _playerSurveyService = nullptr;
    std::string _termsAndConditionsUrl, _surveyUrl, _analyticsSubsource;
};

// The welcome gift.
class PreRegDialogController : public BasePopupDialogController {
    DESCRIBED(PreRegDialogController, BasePopupDialogController)
public:
    void OpenDialog() override;
    void ClaimReward();

private:
    Ref<SceneObject> _rewardParent, _packItemTemplate;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;
    PreRegService* _preRegService = nullptr;
};

}
