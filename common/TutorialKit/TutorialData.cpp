#include "common/TutorialKit/TutorialData.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/SceneObject.h"

namespace Common {

void TutorialDataAsset::OnLoaded() {
    std::set<std::string> names;
    for (const TutorialData& tutorial : Tutorials) {
        if (!names.insert(tutorial.Name).second)
            throw JsonError("two tutorials are called " + tutorial.Name, 1);
    }
}

DESCRIBE(TriggerNextStageAction) {
    Field("TriggerType", &Self::TriggerType);
    Field("TargetTriggerName", &Self::TargetTriggerName);
    Field("GameActionNumber", &Self::GameActionNumber);
    Field("WaitDuration", &Self::WaitDuration);
    Field("UseManualAdvance", &Self::UseManualAdvance);
    Field("CleanAfterAdvance", &Self::CleanAfterAdvance);
    Field("ConstrainClickToHighlightBounds", &Self::ConstrainClickToHighlightBounds);
}
DESCRIBE(TutorialElementData) {
    Field("TargetName", &Self::TargetName);
    Field("TargetCameraName", &Self::TargetCameraName);
    Field("WaitForGraphicAnimation", &Self::WaitForGraphicAnimation);
}
DESCRIBE(TutorialHighlightData) {
    Field("Padding", &Self::Padding);
    Field("Opacity", &Self::Opacity);
    Field("BlockInput", &Self::BlockInput);
    Field("IncludeAllChildren", &Self::IncludeAllChildren);
    Field("CheckIfInView", &Self::CheckIfInView);
}
DESCRIBE(TutorialArrowData) {
    Field("TargetSide", &Self::TargetSide);
    Field("Spacing", &Self::Spacing);
}
DESCRIBE(PopupPanelConfig) {
    Field("PanelImage", &Self::PanelImage);
    Field("InnerPadding", &Self::InnerPadding);
    Field("FontKey", &Self::FontKey);
    Field("Size", &Self::Size);
    Field("FixedFontSize", &Self::FixedFontSize);
}
DESCRIBE(TutorialPopupFreeStandData) {
    Field("AnchorMin", &Self::AnchorMin);
    Field("AnchorMax", &Self::AnchorMax);
    Field("Pivot", &Self::Pivot);
    Field("Position", &Self::Position);
}
DESCRIBE(CharacterizationComponent) {
    Field("LocalPosition", &Self::LocalPosition);
    Field("Size", &Self::Size);
    Field("AnchorMin", &Self::AnchorMin);
    Field("AnchorMax", &Self::AnchorMax);
    Field("Pivot", &Self::Pivot);
    Field("LocalScale", &Self::LocalScale);
    Field("Image", &Self::Image);
    Field("TextData", &Self::TextData);
}
DESCRIBE(CharacterizationData) {
    Field("Components", &Self::Components);
    Field("BubbleComponent", &Self::BubbleComponent);
    Field("NameplateComponent", &Self::NameplateComponent);
    Field("TailComponent", &Self::TailComponent);
}
DESCRIBE(TutorialPopupData) {
    Field("TargetSide", &Self::TargetSide);
    Field("Text", &Self::Text);
    Field("Spacing", &Self::Spacing);
    Field("SpacingLateral", &Self::SpacingLateral);
    Field("OverrideDefaultConfig", &Self::OverrideDefaultConfig);
    Field("OverrideConfig", &Self::OverrideConfig);
    Field("UseTemplate", &Self::UseTemplate);
    Field("SetTemplateText", &Self::SetTemplateText);
    Field("PopupTemplate", &Self::PopupTemplate);
    Field("CharacterizationData", &Self::CharacterizationData);
    Field("FreeStandData", &Self::FreeStandData);
}
DESCRIBE(TutorialGestureData) {
    Field("DestinationName", &Self::DestinationName);
    Field("AnimationType", &Self::AnimationType);
    Field("AnimationSetting", &Self::AnimationSetting);
    Field("Duration", &Self::Duration);
    Field("HideTime", &Self::HideTime);
    Field("SizeDelta", &Self::SizeDelta);
    Field("Offset", &Self::Offset);
    Field("Side", &Self::Side);
    Field("CustomGestureTemplate", &Self::CustomGestureTemplate);
    Field("CustomSprite", &Self::CustomSprite);
}
DESCRIBE(TutorialStageData) {
    Field("UseDarkenBackground", &Self::UseDarkenBackground);
    Field("DarkenedBackgroundAlpha", &Self::DarkenedBackgroundAlpha);
    Field("FlagTutorialCompletedOnExit", &Self::FlagTutorialCompletedOnExit);
    Field("ReturnNormalInputControl", &Self::ReturnNormalInputControl);
    Field("DisableSkipButton", &Self::DisableSkipButton);
    Field("WaitForGraphicAnimations", &Self::WaitForGraphicAnimations);
    Field("TriggerNextStageAction", &Self::TriggerNextStageAction);
    Field("HighlightInfos", &Self::HighlightInfos);
    Field("ArrowInfos", &Self::ArrowInfos);
    Field("PopupInfos", &Self::PopupInfos);
    Field("GestureInfos", &Self::GestureInfos);
}
DESCRIBE(TutorialGraphicToggleData) {
    Field("ToggleStatus", &Self::ToggleStatus);
    Field("StageTrigger", &Self::StageTrigger);
    Field("StageIndex", &Self::StageIndex);
    Field("AnimateTriggerName", &Self::AnimateTriggerName);
    Field("AnimatorStateIndex", &Self::AnimatorStateIndex);
    Field("AnimationBehavior", &Self::AnimationBehavior);
}
DESCRIBE(TutorialGraphicDataAsset) {
    Field("HideOnStart", &Self::HideOnStart);
    Field("StartPivot", &Self::StartPivot);
    Field("StartPosition", &Self::StartPosition);
    Field("StartSize", &Self::StartSize);
    Field("ToggleData", &Self::ToggleData);
}
DESCRIBE(TutorialGraphicData) {
    Field("TutorialGraphicTemplate", &Self::TutorialGraphicTemplate);
    Field("Config", &Self::Config);
    Field("IsInForeground", &Self::IsInForeground);
}
DESCRIBE(TutorialData) {
    Field("Name", &Self::Name);
    Field("RunLevel", &Self::RunLevel);
    Field("CustomGameModeName", &Self::CustomGameModeName);
    Field("SpecificCameraName", &Self::SpecificCameraName);
    Field("Repeateable", &Self::Repeateable);
    Field("TutorialStartType", &Self::TutorialStartType);
    Field("StageInfos", &Self::StageInfos);
    Field("GraphicInfos", &Self::GraphicInfos);
}
DESCRIBE(TutorialConfigData) {
    Field("CameraName", &Self::CameraName);
    Field("TargetSortingLayer", &Self::TargetSortingLayer);
    Field("CanvasSortOrder", &Self::CanvasSortOrder);
    Field("PopupConstraintsX", &Self::PopupConstraintsX);
    Field("PopupConstraintsY", &Self::PopupConstraintsY);
    Field("ArrowImage", &Self::ArrowImage);
    Field("GestureImage", &Self::GestureImage);
    Field("ArrowSize", &Self::ArrowSize);
    Field("PopupPanelConfig", &Self::PopupPanelConfig);
}
DESCRIBE(TutorialDataAsset) {
    Field("TutorialConfigData", &Self::TutorialConfigData);
    Field("Tutorials", &Self::Tutorials);
}

}
