#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"
#include "engine/Core/Math.h"

// Overlay tutorials are data alone: stages of highlights, arrows, popups and gestures, each of which waits for
// one trigger. Targets are active objects (TutorialTarget.h); "{0}" in a name or a text is filled from the
// TutorialDynamicConfig. Best example: content/tables/Match3TutorialDescriptions.json.

namespace Engine {
class SceneObject;
struct Sprite;
}

namespace Common {

enum class TutorialStartType { IMMEDIATE, HOOK };
enum class TriggerType { NONE, SCREEN_CLICK, BUTTON, GAME_ACTION, HIGHLIGHT_CLICK, MANUAL, IMMEDIATE };
enum class Side { Above, Right, Below, Left, Free };
enum class AnimationType { NONE, LINEAR_MOVEMENT, OSCILLATE, CUSTOM };
enum class AnimationSetting { LOOP, PING_PONG, ONCE_ONLY };
enum class TutorialUIElementType { NONE, HIGHLIGHT, POPUP, ARROW, GESTURE };

struct TriggerNextStageAction {
    RECORD(TriggerNextStageAction)
    Common::TriggerType TriggerType = Common::TriggerType::NONE;
    std::string TargetTriggerName; // buttons or toggles, with commas between them
    int GameActionNumber = 0;
    float WaitDuration = 0;
    bool UseManualAdvance = false;  // is waited for on top of the trigger
    bool CleanAfterAdvance = false; // the stage stays until the next one comes
    bool ConstrainClickToHighlightBounds = false;
};

struct TutorialElementData {
    RECORD(TutorialElementData)
    std::string TargetName, TargetCameraName;
    bool WaitForGraphicAnimation = false;
};

// A hole in the darkening. Touches get through it unless it blocks them.
struct TutorialHighlightData : TutorialElementData {
    RECORD(TutorialHighlightData, TutorialElementData)
    float Padding = 0, Opacity = 1;
    bool BlockInput = false, IncludeAllChildren = false, CheckIfInView = false;
};

struct TutorialArrowData : TutorialElementData {
    RECORD(TutorialArrowData, TutorialElementData)
    Side TargetSide = Side::Above;
    float Spacing = 0;
};

struct PopupPanelConfig {
    RECORD(PopupPanelConfig)
    Ref<Sprite> PanelImage;
    std::optional<std::vector<float>> InnerPadding; // left, right, top, bottom
    std::string FontKey;
    Vector2 Size{800, 175};
    float FixedFontSize = -1;
};

// Where a part of a popup lies.
struct TutorialPopupFreeStandData {
    RECORD(TutorialPopupFreeStandData)
    Vector2 AnchorMin{0.5f, 0.5f}, AnchorMax{0.5f, 0.5f}, Pivot{0.5f, 0.5f}, Position;
};

struct CharacterizationComponent {
    RECORD(CharacterizationComponent)
    Vector2 LocalPosition{-450, 0}, Size{300, 300};
    Vector2 AnchorMin{0.5f, 0.5f}, AnchorMax{0.5f, 0.5f}, Pivot{0.5f, 0.5f};
    Vector3 LocalScale{1, 1, 1};
    Ref<Sprite> Image;
    std::string TextData;
};

// Who speaks.
struct CharacterizationData {
    RECORD(CharacterizationData)
    enum CharacterizationType { None = 0, Bubble = 1, Nameplate = 2, Tail = 4 };
    int Components = None; // their sum
    CharacterizationComponent BubbleComponent, NameplateComponent{{-250, 100}, {200, 75}},
        TailComponent{{-250, 100}, {200, 75}, {0.5f, 0}, {0.5f, 0}, {0.5f, 1}};
};

struct TutorialPopupData : TutorialElementData {
    RECORD(TutorialPopupData, TutorialElementData)
    Side TargetSide = Side::Above;
    std::string Text; // itself, or "@Table/key"
    float Spacing = 0, SpacingLateral = 0;
    bool OverrideDefaultConfig = false;
    PopupPanelConfig OverrideConfig;
    bool UseTemplate = false, SetTemplateText = false;
    Ref<SceneObject> PopupTemplate;
    Common::CharacterizationData CharacterizationData;
    TutorialPopupFreeStandData FreeStandData;
};

struct TutorialGestureData : TutorialElementData {
    RECORD(TutorialGestureData, TutorialElementData)
    std::string DestinationName;
    Common::AnimationType AnimationType = Common::AnimationType::NONE;
    Common::AnimationSetting AnimationSetting = Common::AnimationSetting::LOOP;
    float Duration = 0, HideTime = 0;
    Vector2 SizeDelta{100, 100}, Offset;
    Common::Side Side = Common::Side::Above;
    Ref<SceneObject> CustomGestureTemplate;
    Ref<Sprite> CustomSprite;
};

struct TutorialStageData {
    RECORD(TutorialStageData)
    bool UseDarkenBackground = false;
    float DarkenedBackgroundAlpha = 0.6f;
    bool FlagTutorialCompletedOnExit = false;
    bool ReturnNormalInputControl = false; // the game below takes touches itself
    bool DisableSkipButton = false, WaitForGraphicAnimations = false;
    Common::TriggerNextStageAction TriggerNextStageAction;
    std::vector<TutorialHighlightData> HighlightInfos;
    std::vector<TutorialArrowData> ArrowInfos;
    std::vector<TutorialPopupData> PopupInfos;
    std::vector<TutorialGestureData> GestureInfos;
};

struct TutorialGraphicToggleData {
    RECORD(TutorialGraphicToggleData)
    enum class ToggleState { SHOW, HIDE, ANIMATE };
    enum class StageTriggers { ON_START, ON_END };
    enum class AnimationBehaviorType { NONE, ADVANCE_ON_EXIT, ADVANCE_ON_START, SHOW_STAGE };

    ToggleState ToggleStatus = ToggleState::SHOW;
    StageTriggers StageTrigger = StageTriggers::ON_START;
    int StageIndex = 0;
    std::string AnimateTriggerName;
    int AnimatorStateIndex = 0;
    AnimationBehaviorType AnimationBehavior = AnimationBehaviorType::NONE;
};

class TutorialGraphicDataAsset : public DataAsset {
    DESCRIBED(TutorialGraphicDataAsset, DataAsset)
public:
    bool HideOnStart = true;
    Vector2 StartPivot, StartPosition, StartSize;
    std::vector<TutorialGraphicToggleData> ToggleData;
};

struct TutorialGraphicData {
    RECORD(TutorialGraphicData)
    Ref<SceneObject> TutorialGraphicTemplate;
    Ref<TutorialGraphicDataAsset> Config;
    bool IsInForeground = false;
};

struct TutorialData {
    RECORD(TutorialData)
    std::string Name;
    int RunLevel = 0;
    std::string CustomGameModeName, SpecificCameraName; // the kit itself does not read the camera
    bool Repeateable = true; // else it is recorded as completed, and hooks no longer find it
    Common::TutorialStartType TutorialStartType = Common::TutorialStartType::IMMEDIATE;
    std::vector<TutorialStageData> StageInfos;
    std::vector<TutorialGraphicData> GraphicInfos;
};

struct TutorialConfigData {
    RECORD(TutorialConfigData)
    std::string CameraName = "main"; // that shows targets in the world
    int CanvasSortOrder = 40;
    std::string TargetSortingLayer = "Lessons";
    Vector2 PopupConstraintsX{0, 1}, PopupConstraintsY{0, 1}; // shares of the screen
    Ref<Sprite> ArrowImage, GestureImage;                     // they point right and up
    Vector2 ArrowSize{180, 144};
    Common::PopupPanelConfig PopupPanelConfig;
};

class TutorialDataAsset : public DataAsset {
    DESCRIBED(TutorialDataAsset, DataAsset)
public:
    Common::TutorialConfigData TutorialConfigData;
    std::vector<TutorialData> Tutorials;

protected:
    void OnLoaded() override; // refuses a name that stands twice
};

}
