#include "app/Tutorials/TutorialDefinition.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/SceneObject.h"
#include "player/Signals/Command.h"

namespace Snorb {

TutorialStepDefinition::~TutorialStepDefinition() = default;

void TutorialDefinition::OnLoaded() {
    if (!TutorialCheckPath.empty()) Assets::Require(CommandWithBooleanResult::StaticType, TutorialCheckPath);
}

DESCRIBE(TutorialStepDefinition) {
    Field("BackgroundColor", &Self::BackgroundColor);
    Field("AnalyticsStepName", &Self::AnalyticsStepName);
    Field("AnalyticsStepNumber", &Self::AnalyticsStepNumber);
}
DESCRIBE(TutorialGuideDefinition) {
    Field("TutorialButtonId", &Self::TutorialButtonId);
    Field("TutorialButtonWaitTime", &Self::TutorialButtonWaitTime);
}
DESCRIBE(TutorialWaitForButtonDefinition) {}
DESCRIBE(TutorialTriggerButtonDefinition) {}
DESCRIBE(TutorialDailyMissionTaskDefinition) {
    Field("TaskType", &Self::TaskType);
}
DESCRIBE(TutorialSeasonRewardClaimDefinition) {}
DESCRIBE(TutorialPlayerFeedCharacterDefinition) {}
DESCRIBE(TutorialCraftingCharacterDefinition) {}
DESCRIBE(TutorialSnorbFeedDragDefinition) {}
DESCRIBE(TutorialPlayerFeedDragDefinition) {
    Field("LocalizationKey", &Self::LocalizationKey);
}
DESCRIBE(TutorialNarrativeDefinition) {
    Field("HighlightBackgroundColor", &Self::HighlightBackgroundColor);
    Field("LocalizationKey", &Self::LocalizationKey);
    Field("HighlightTargetId", &Self::HighlightTargetId);
    Field("SpriteToShow", &Self::SpriteToShow);
    Field("ObjectToShow", &Self::ObjectToShow);
    Field("LateDisable", &Self::LateDisable);
}
DESCRIBE(TutorialNarrativeOfflineAlternateDefinition) {
    Field("OfflineLocalizationKey", &Self::OfflineLocalizationKey);
}
DESCRIBE(TutorialRewardWaitDefinition) {
    Field("WaitTime", &Self::WaitTime);
}
DESCRIBE(TutorialGiveSnorbelsDefinition) {
    Field("CharacterName", &Self::CharacterName);
    Field("Size", &Self::Size);
}
DESCRIBE(TutorialOpenPopupDefinition) {
    Field("TutorialPopups", &Self::TutorialPopups);
}
DESCRIBE(TutorialOpenProfilePopupDefinition) {}
DESCRIBE(TutorialSeasonPassOpenPurchasePopupDefinition) {}
DESCRIBE(TutorialDefinition) {
    Field("Id", &Self::Id);
    Field("AnalyticsEventName", &Self::AnalyticsEventName);
    Field("TriggerLevel", &Self::TriggerLevel);
    Field("MaxTriggerLevel", &Self::MaxTriggerLevel);
    Field("TriggerMenu", &Self::TriggerMenu);
    Field("ManuallyTriggered", &Self::ManuallyTriggered);
    Field("DisableInOfflineMode", &Self::DisableInOfflineMode);
    Field("DisableWithoutConnection", &Self::DisableWithoutConnection);
    Field("ForceDisable", &Self::ForceDisable);
    Field("TutorialCheckPath", &Self::TutorialCheckPath);
    Field("Steps", &Self::Steps);
}
DESCRIBE(TutorialConfiguration) {
    Field("TutorialDefinitions", &Self::TutorialDefinitions);
}

}
