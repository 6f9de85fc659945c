/*
 * Describes the data that tutorials are made of, so that steps, tutorials and the list of them can
 * be filled in from outside the code. A tutorial carries its trigger conditions and its steps, and
 * each kind of step has a type of its own. The only behaviour here is at loading, when a tutorial
 * asks for the check it names.
 */
#include "app/Tutorials/TutorialDefinition.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/SceneObject.h"
#include "player/Signals/Command.h"

namespace Snorb {

// Defined outside the class, so this file holds its one definition.
TutorialStepDefinition::~TutorialStepDefinition() = default;

void TutorialDefinition::OnLoaded() {
    // The check is optional, and an empty path means there is none to require. A path that is set
    // is requested together with the command type, so it has to name a command with a boolean
    // result.
    if (!TutorialCheckPath.empty()) Assets::Require(CommandWithBooleanResult::StaticType, TutorialCheckPath);
}

DESCRIBE(TutorialStepDefinition) {
    Field<&Self::BackgroundColor>();
    Field<&Self::AnalyticsStepName>();
    Field<&Self::AnalyticsStepNumber>();
}
DESCRIBE(TutorialGuideDefinition) {
    Field<&Self::TutorialButtonId>();
    Field<&Self::TutorialButtonWaitTime>();
}
// An empty description lists no fields of its own; such a step is told apart by its type alone.
DESCRIBE(TutorialWaitForButtonDefinition) {}
DESCRIBE(TutorialTriggerButtonDefinition) {}
DESCRIBE(TutorialDailyMissionTaskDefinition) {
    Field<&Self::TaskType>();
}
DESCRIBE(TutorialSeasonRewardClaimDefinition) {}
DESCRIBE(TutorialPlayerFeedCharacterDefinition) {}
DESCRIBE(TutorialCraftingCharacterDefinition) {}
DESCRIBE(TutorialSnorbFeedDragDefinition) {}
DESCRIBE(TutorialPlayerFeedDragDefinition) {
    Field<&Self::LocalizationKey>();
}
DESCRIBE(TutorialNarrativeDefinition) {
    Field<&Self::HighlightBackgroundColor>();
    Field<&Self::LocalizationKey>();
    Field<&Self::HighlightTargetId>();
    Field<&Self::SpriteToShow>();
    Field<&Self::ObjectToShow>();
    Field<&Self::LateDisable>();
}
DESCRIBE(TutorialNarrativeOfflineAlternateDefinition) {
    Field<&Self::OfflineLocalizationKey>();
}
DESCRIBE(TutorialRewardWaitDefinition) {
    Field<&Self::WaitTime>();
}
DESCRIBE(TutorialGiveSnorbelsDefinition) {
    Field<&Self::CharacterName>();
    Field<&Self::Size>();
}
DESCRIBE(TutorialOpenPopupDefinition) {
    Field<&Self::TutorialPopups>();
}
DESCRIBE(TutorialOpenProfilePopupDefinition) {}
DESCRIBE(TutorialSeasonPassOpenPurchasePopupDefinition) {}
// A new member of a tutorial has to be listed here as well, or the description does not know of
// it.
DESCRIBE(TutorialDefinition) {
    Field<&Self::Id>();
    Field<&Self::AnalyticsEventName>();
    Field<&Self::TriggerLevel>();
    Field<&Self::MaxTriggerLevel>();
    Field<&Self::TriggerMenu>();
    Field<&Self::ManuallyTriggered>();
    Field<&Self::DisableInOfflineMode>();
    Field<&Self::DisableWithoutConnection>();
    Field<&Self::ForceDisable>();
    Field<&Self::TutorialCheckPath>();
    Field<&Self::Steps>();
}
DESCRIBE(TutorialConfiguration) {
    Field<&Self::TutorialDefinitions>();
}

}
