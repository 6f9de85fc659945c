#pragma once
#include "common/TutorialKit/TutorialDynamicConfig.h"
#include "common/TutorialKit/TutorialElements.h"

namespace Engine {
class Button;
}

namespace Common {

// A picture that stays for a whole tutorial, such as its guide. It is shown, hidden or animated at the stages that
// its table names, and its animation may show the stage or move the tutorial on.
class TutorialGraphic : public Component {
    DESCRIBED(TutorialGraphic, Component)
public:
    struct ConfigurableTutorialGraphic {
        RECORD(ConfigurableTutorialGraphic)
        std::string GraphicKey;
        Ref<Image> TargetImage;
    };

    virtual void SetUp(const TutorialGraphicDataAsset& config,
                       const TutorialDynamicConfig::Graphics& configurableGraphics);
    void OnTutorialBegin() { Owner().SetActive(!_config->HideOnStart); }
    void OnNextStageStart(int stageIndex) {
        Apply(stageIndex, TutorialGraphicToggleData::StageTriggers::ON_START);
    }
    void OnCurrStageEnd(int stageIndex) {
        Apply(stageIndex, TutorialGraphicToggleData::StageTriggers::ON_END);
    }
    void ShowStage();
    void AdvanceTutorial();

private:
    void Apply(int stageIndex, TutorialGraphicToggleData::StageTriggers moment);
    void Animate();

    std::vector<ConfigurableTutorialGraphic> _configurableGraphics;
    const TutorialGraphicDataAsset* _config = nullptr;
    TutorialGraphicToggleData _activeToggle;
};

// The elements of one stage, which are its children. They are hidden until it is shown.
class TutorialStage : public Component {
    DESCRIBED(TutorialStage, Component)
public:
    void Load(const TutorialStageData& data, const TutorialConfigData& config,
              TutorialDarkBackground& darkenedBackground);
    // The elements that wait for a graphic's animation, or the others. False when a highlight has no target in view.
    bool Show(bool showPostGraphicAnimations);
    void CleanUp();

    bool IsUsingDarkenedBackground() const { return _darkenedBackground->GetActiveState(); }
    bool IsOpenAt(Vector2 screen) const; // a highlight lies there that lets touches through

private:
    Ref<TutorialHighlight> _highlightTemplate;
    Ref<TutorialArrow> _arrowTemplate;
    Ref<TutorialPopup> _popupTemplate;
    Ref<TutorialGesture> _gestureTemplate;
    Ref<TutorialDarkBackground> _darkenedBackground;
};

// The canvas of one tutorial with all that stands on it. It goes when the tutorial ends. Template: TutorialKit/Runner.
class TutorialRunner : public Component {
    DESCRIBED(TutorialRunner, Component)
public:
    void Init(int sortOrder, const std::string& sortingLayerName);
    // Whether touches stop at the tutorial. The skip button always takes its own.
    void ToggleRaycasters(bool enabled) { _touchCatcher->SetActive(enabled); }
    TutorialStage* CreateStage(const TutorialStageData& data, const TutorialConfigData& config);
    TutorialGraphic* CreateGraphic(const TutorialGraphicData& data,
                                   const TutorialDynamicConfig::Graphics& graphics);
    Button* SkipButton() const; // hidden at first
    SceneObject* CopiedOverlaysParent() const { return _copiedOverlaysParent; }

private:
    Ref<TutorialStage> _stageTemplate;
    Ref<TutorialDarkBackground> _darkenedBackground;
    Ref<SceneObject> _touchCatcher, _stagesParent, _backgroundGraphicsParent, _foregroundGraphicsParent,
        _copiedOverlaysParent;
    Ref<Button> _skipButton;
};

}
