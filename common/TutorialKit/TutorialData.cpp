/*
 * Describes the fields of the tutorial records to the engine and checks one rule once an asset is
 * loaded. The records nest: the asset has a config and its tutorials, a tutorial has StageInfos
 * and GraphicInfos, and a stage has its trigger and the infos of highlights, arrows, popups and
 * gestures. The blocks go from the inner records to the outer ones. OnLoaded belongs to the
 * outermost and sees all tutorials of its asset together.
 */
#include "common/TutorialKit/TutorialData.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/SceneObject.h"

namespace Common {

// Names must be unique within one asset; the same name in another asset is not noticed here. The
// comparison is exact, so "Intro" and "intro" are two names, while two empty ones clash.
void TutorialDataAsset::OnLoaded() {
    std::set<std::string> names;
    for (const TutorialData& tutorial : Tutorials) {
        // insert tells in its second value whether the name was new. With A, B, A the third
        // tutorial throws, and the message names A.
        if (!names.insert(tutorial.Name).second)
            throw JsonError("two tutorials are called " + tutorial.Name, 1);
    }
}

// The fields are given as member pointers, so renaming a member without changing its line here
// does not compile. A member without a line is simply not described.
DESCRIBE(TriggerNextStageAction) {
    Field<&Self::TriggerType>();
    Field<&Self::TargetTriggerName>();
    Field<&Self::GameActionNumber>();
    Field<&Self::WaitDuration>();
    Field<&Self::UseManualAdvance>();
    Field<&Self::CleanAfterAdvance>();
    Field<&Self::ConstrainClickToHighlightBounds>();
}
DESCRIBE(TutorialElementData) {
    // The factory reads this from highlight, arrow, popup and gesture data alike, though their own
    // blocks do not list it. It may be a path with slashes, of which the last part names the
    // element made for it.
    Field<&Self::TargetName>();
    Field<&Self::TargetCameraName>();
    Field<&Self::WaitForGraphicAnimation>();
}
DESCRIBE(TutorialHighlightData) {
    Field<&Self::Padding>();
    Field<&Self::Opacity>();
    Field<&Self::BlockInput>();
    Field<&Self::IncludeAllChildren>();
    Field<&Self::CheckIfInView>();
}
DESCRIBE(TutorialArrowData) {
    Field<&Self::TargetSide>();
    Field<&Self::Spacing>();
}
DESCRIBE(PopupPanelConfig) {
    Field<&Self::PanelImage>();
    Field<&Self::InnerPadding>();
    Field<&Self::FontKey>();
    Field<&Self::Size>();
    Field<&Self::FixedFontSize>();
}
DESCRIBE(TutorialPopupFreeStandData) {
    Field<&Self::AnchorMin>();
    Field<&Self::AnchorMax>();
    Field<&Self::Pivot>();
    Field<&Self::Position>();
}
DESCRIBE(CharacterizationComponent) {
    Field<&Self::LocalPosition>();
    Field<&Self::Size>();
    Field<&Self::AnchorMin>();
    Field<&Self::AnchorMax>();
    Field<&Self::Pivot>();
    Field<&Self::LocalScale>();
    Field<&Self::Image>();
    Field<&Self::TextData>();
}
DESCRIBE(CharacterizationData) {
    Field<&Self::Components>();
    Field<&Self::BubbleComponent>();
    Field<&Self::NameplateComponent>();
    Field<&Self::TailComponent>();
}
DESCRIBE(TutorialPopupData) {
    Field<&Self::TargetSide>();
    Field<&Self::Text>();
    Field<&Self::Spacing>();
    Field<&Self::SpacingLateral>();
    Field<&Self::OverrideDefaultConfig>();
    Field<&Self::OverrideConfig>();
    Field<&Self::UseTemplate>();
    Field<&Self::SetTemplateText>();
    Field<&Self::PopupTemplate>();
    // Behind Self:: this is the member, not the type of the same name described above. The same
    // goes for TriggerNextStageAction, PopupPanelConfig and TutorialConfigData further down.
    Field<&Self::CharacterizationData>();
    Field<&Self::FreeStandData>();
}
DESCRIBE(TutorialGestureData) {
    Field<&Self::DestinationName>();
    Field<&Self::AnimationType>();
    Field<&Self::AnimationSetting>();
    Field<&Self::Duration>();
    Field<&Self::HideTime>();
    Field<&Self::SizeDelta>();
    Field<&Self::Offset>();
    Field<&Self::Side>();
    // May be left empty: the factory then takes its own gesture template.
    Field<&Self::CustomGestureTemplate>();
    Field<&Self::CustomSprite>();
}
DESCRIBE(TutorialStageData) {
    Field<&Self::UseDarkenBackground>();
    Field<&Self::DarkenedBackgroundAlpha>();
    Field<&Self::FlagTutorialCompletedOnExit>();
    Field<&Self::ReturnNormalInputControl>();
    Field<&Self::DisableSkipButton>();
    Field<&Self::WaitForGraphicAnimations>();
    Field<&Self::TriggerNextStageAction>();
    Field<&Self::HighlightInfos>();
    Field<&Self::ArrowInfos>();
    Field<&Self::PopupInfos>();
    Field<&Self::GestureInfos>();
}
DESCRIBE(TutorialGraphicToggleData) {
    Field<&Self::ToggleStatus>();
    Field<&Self::StageTrigger>();
    Field<&Self::StageIndex>();
    Field<&Self::AnimateTriggerName>();
    Field<&Self::AnimatorStateIndex>();
    Field<&Self::AnimationBehavior>();
}
DESCRIBE(TutorialGraphicDataAsset) {
    Field<&Self::HideOnStart>();
    Field<&Self::StartPivot>();
    Field<&Self::StartPosition>();
    Field<&Self::StartSize>();
    Field<&Self::ToggleData>();
}
DESCRIBE(TutorialGraphicData) {
    // CreateGraphic uses this and Config without asking whether they are set, so a graphic's
    // record needs both, and the template a TutorialGraphic on its object.
    Field<&Self::TutorialGraphicTemplate>();
    Field<&Self::Config>();
    // Chooses between two parents in the runner, one for the foreground and one for the
    // background.
    Field<&Self::IsInForeground>();
}
DESCRIBE(TutorialData) {
    Field<&Self::Name>();
    Field<&Self::RunLevel>();
    Field<&Self::CustomGameModeName>();
    Field<&Self::SpecificCameraName>();
    Field<&Self::Repeateable>();
    Field<&Self::TutorialStartType>();
    Field<&Self::StageInfos>();
    Field<&Self::GraphicInfos>();
}
// The factory takes one such record in Init and passes it to each highlight, arrow, popup and
// gesture it makes, so a change here reaches them all.
DESCRIBE(TutorialConfigData) {
    Field<&Self::CameraName>();
    Field<&Self::TargetSortingLayer>();
    Field<&Self::CanvasSortOrder>();
    Field<&Self::PopupConstraintsX>();
    Field<&Self::PopupConstraintsY>();
    Field<&Self::ArrowImage>();
    Field<&Self::GestureImage>();
    Field<&Self::ArrowSize>();
    Field<&Self::PopupPanelConfig>();
}
DESCRIBE(TutorialDataAsset) {
    Field<&Self::TutorialConfigData>();
    Field<&Self::Tutorials>();
}

}
