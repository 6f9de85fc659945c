#include "common/TutorialKit/TutorialRunner.h"

#include "common/TutorialKit/TutorialManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

// ---- graphics

void TutorialGraphic::SetUp(const TutorialGraphicDataAsset& config,
                            const TutorialDynamicConfig::Graphics& graphics) {
    _config = &config;
    UIRect& rect = *Owner().GetRect();
    rect.SetPivot(config.StartPivot);
    rect.SetAnchoredPosition(config.StartPosition);
    rect.SetSize(config.StartSize);
    for (const ConfigurableTutorialGraphic& part : _configurableGraphics) {
        if (const auto given = graphics.find(ToUpper(part.GraphicKey)); given != graphics.end())
            part.TargetImage->SetSprite(given->second.Get());
    }
}

void TutorialGraphic::Apply(int stageIndex, TutorialGraphicToggleData::StageTriggers moment) {
    for (const TutorialGraphicToggleData& toggle : _config->ToggleData) {
        if (toggle.StageIndex != stageIndex || toggle.StageTrigger != moment) continue;
        _activeToggle = toggle;
        using enum TutorialGraphicToggleData::ToggleState;
        toggle.ToggleStatus == ANIMATE ? Animate() : Owner().SetActive(toggle.ToggleStatus == SHOW);
    }
}

void TutorialGraphic::Animate() {
    using enum TutorialGraphicToggleData::AnimationBehaviorType;
    AnimatorStateHandler* states = GetComponent<AnimatorStateHandler>();
    if (states == nullptr || _activeToggle.AnimateTriggerName.empty()) return;
    const int state = _activeToggle.AnimatorStateIndex;
    if (_activeToggle.AnimationBehavior == ADVANCE_ON_START)
        states->AddListener(state, this, &Self::AdvanceTutorial);
    if (_activeToggle.AnimationBehavior == ADVANCE_ON_EXIT)
        states->AddListenerExit(state, this, &Self::AdvanceTutorial);
    Owner().SetActive(true);
    GetComponent<Animator>()->SetTrigger(_activeToggle.AnimateTriggerName);
}

void TutorialGraphic::ShowStage() {
    if (_activeToggle.AnimationBehavior == TutorialGraphicToggleData::AnimationBehaviorType::SHOW_STAGE)
        TutorialManager::Instance()->ShowStage(true);
}

void TutorialGraphic::AdvanceTutorial() {
    TutorialManager::Instance()->DoManualAdvance();
}

// ---- a stage

void TutorialStage::Load(const TutorialStageData& data, const TutorialConfigData& config,
                         TutorialDarkBackground& darkenedBackground) {
    _darkenedBackground = &darkenedBackground;
    darkenedBackground.Init(data.UseDarkenBackground, data.DarkenedBackgroundAlpha);
    // Their names must differ from those of their targets, which are looked for later.
    const auto add = [&](const auto& source, const auto& info, const char* kind) {
        auto* element = Instantiate(source, {.parent = &Owner(), .active = false});
        element->Init(info, config);
        element->WaitForGraphicAnimation |= data.WaitForGraphicAnimations;
        element->Owner().SetName(info.TargetName.substr(info.TargetName.rfind('/') + 1) + kind);
    };
    for (const TutorialHighlightData& info : data.HighlightInfos)
        add(*_highlightTemplate, info, "_Highlight");
    for (const TutorialArrowData& info : data.ArrowInfos) add(*_arrowTemplate, info, "_Arrow");
    for (const TutorialPopupData& info : data.PopupInfos) add(*_popupTemplate, info, "_Popup");
    for (const TutorialGestureData& info : data.GestureInfos) {
        const SceneObject* custom = info.CustomGestureTemplate;
        add(custom != nullptr ? *custom->GetComponent<TutorialGesture>() : *_gestureTemplate, info,
            "_Gesture");
    }
}

bool TutorialStage::Show(bool showPostGraphicAnimations) {
    Canvas::UpdateAll(); // targets may have been made in this step
    std::vector<std::pair<Rect, float>> holes;
    for (const SceneObject* child : Owner().Children()) {
        TutorialUIElement* element = child->GetComponent<TutorialUIElement>();
        const TutorialHighlight* highlight = As<TutorialHighlight>(element);
        if (element->WaitForGraphicAnimation == showPostGraphicAnimations) {
            const bool isPlaced = element->SetToTarget() == TutorialUIElement::Status::SUCCESS;
            if (highlight != nullptr && !isPlaced) return false;
            if (TutorialGesture* gesture = As<TutorialGesture>(element); gesture != nullptr && isPlaced)
                gesture->Play();
        }
        if (highlight == nullptr) continue;
        for (const Rect& hole : highlight->Holes()) holes.emplace_back(hole, highlight->Data().Opacity);
    }
    _darkenedBackground->SetHoles(std::move(holes));
    return true;
}

bool TutorialStage::IsOpenAt(Vector2 screen) const {
    return std::ranges::any_of(GetComponentsInChildren<TutorialHighlight>(),
                               [screen](const TutorialHighlight* highlight) {
                                   return !highlight->Data().BlockInput && highlight->Contains(screen);
                               });
}

void TutorialStage::CleanUp() {
    _darkenedBackground->ToggleActive(false);
    Owner().Destroy();
}

// ---- the runner

void TutorialRunner::Init(int sortOrder, const std::string& sortingLayerName) {
    GetComponent<Canvas>()->SetSortingLayer(sortingLayerName);
    GetComponent<Canvas>()->SetSortingOrder(sortOrder);
}

TutorialStage* TutorialRunner::CreateStage(const TutorialStageData& data, const TutorialConfigData& config) {
    TutorialStage* stage = Instantiate(*_stageTemplate, _stagesParent.Get());
    stage->Load(data, config, *_darkenedBackground);
    return stage;
}

TutorialGraphic* TutorialRunner::CreateGraphic(const TutorialGraphicData& data,
                                               const TutorialDynamicConfig::Graphics& graphics) {
    SceneObject* parent = data.IsInForeground ? _foregroundGraphicsParent : _backgroundGraphicsParent;
    TutorialGraphic* graphic =
        Instantiate(*data.TutorialGraphicTemplate->GetComponent<TutorialGraphic>(), parent);
    graphic->SetUp(*data.Config, graphics);
    return graphic;
}

Button* TutorialRunner::SkipButton() const {
    return _skipButton;
}

DESCRIBE(TutorialGraphic::ConfigurableTutorialGraphic) {
    Field("GraphicKey", &Self::GraphicKey);
    Field("TargetImage", &Self::TargetImage);
}
DESCRIBE(TutorialGraphic) {
    Field("_configurableGraphics", &Self::_configurableGraphics);
    Operation("ShowStage", &Self::ShowStage);
    Operation("AdvanceTutorial", &Self::AdvanceTutorial);
}
DESCRIBE(TutorialStage) {
    Field("_highlightTemplate", &Self::_highlightTemplate);
    Field("_arrowTemplate", &Self::_arrowTemplate);
    Field("_popupTemplate", &Self::_popupTemplate);
    Field("_gestureTemplate", &Self::_gestureTemplate);
}
DESCRIBE(TutorialRunner) {
    Field("_stageTemplate", &Self::_stageTemplate);
    Field("_darkenedBackground", &Self::_darkenedBackground);
    Field("_touchCatcher", &Self::_touchCatcher);
    Field("_stagesParent", &Self::_stagesParent);
    Field("_backgroundGraphicsParent", &Self::_backgroundGraphicsParent);
    Field("_foregroundGraphicsParent", &Self::_foregroundGraphicsParent);
    Field("_copiedOverlaysParent", &Self::_copiedOverlaysParent);
    Field("_skipButton", &Self::_skipButton);
}

}
