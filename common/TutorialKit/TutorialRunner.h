#pragma once
#include "common/TutorialKit/TutorialDynamicConfig.h"
#include "common/TutorialKit/TutorialElements.h"
#include "engine/UI/TouchArea.h"

namespace Common {

class TutorialComponentFactory;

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

// The elements of one stage. They are hidden until it is shown.
class TutorialStage : public Component {
    DESCRIBED(TutorialStage, Component)
public:
    void Load(const TutorialStageData& data, TutorialComponentFactory& factory,
              TutorialDarkBackground& darkenedBackground);
    // The elements that wait for a graphic's animation, or the others. False when a highlight has no target in view.
    bool Show(bool showPostGraphicAnimations);
    void Hide();
    void CleanUp();

    void ToggleDarkenedBackground(bool show) { _darkenedBackground->ToggleActive(show); }
    bool IsUsingDarkenedBackground() const { return _darkenedBackground->GetActiveState(); }
    bool IsOpenAt(Vector2 screen) const; // a highlight lies there that lets touches through
    // At the right end of what is said, where it hides nothing that the stage shows.
    void SeatAboveSpeech(SceneObject& button) const;

protected:
    void OnLateFrame() override;

private:
    static bool Place(TutorialUIElement& element);
    void CutHoles();

    std::vector<Ref<TutorialUIElement>> _elements; // highlights, arrows, popups, gestures
    Ref<TutorialDarkBackground> _darkenedBackground;

    Vector2 _screenSize;
    int _stepsToFollow = 0, _stepsToFit = 0;
};

// A button of the tutorial itself. Template: TutorialKit/Skip.
class TutorialHelperButton : public Component {
    DESCRIBED(TutorialHelperButton, Component)
public:
    void Init(std::function<void()> onClickAction);
    void Show() { Owner().SetActive(true); }
    void Hide() { Owner().SetActive(false); }
};

// Fills the screen and stops touches, but for those that the stage lets through.
class TutorialTouchCatcher : public TouchArea {
    DESCRIBED(TutorialTouchCatcher, TouchArea)
public:
    bool Contains(Vector3 world) const override;
};

// The canvas of one tutorial with all that stands on it. It goes when the tutorial ends. Template: TutorialKit/Runner.
class TutorialRunner : public Component {
    DESCRIBED(TutorialRunner, Component)
public:
    void Init(int sortOrder, const std::string& sortingLayerName);
    // Whether touches stop at the tutorial. The skip button always takes its own.
    void ToggleRaycasters(bool enabled) { _touchCatcher->SetActive(enabled); }

    // From back to front.
    TutorialDarkBackground& DarkenedBackground() const { return *_darkenedBackground; }
    SceneObject* CopiedOverlaysParent() const { return _copiedOverlaysParent; }
    SceneObject* BackgroundGraphicsParent() const { return _backgroundGraphicsParent; }
    SceneObject* StagesParent() const { return _stagesParent; }
    SceneObject* DefaultCutoutsParent() const { return _defaultCutoutsParent; }
    SceneObject* ArrowsParent() const { return _arrowsParent; }
    SceneObject* PopupsParent() const { return _popupsParent; }
    SceneObject* GesturesParent() const { return _gesturesParent; }
    SceneObject* ForegroundGraphicsParent() const { return _foregroundGraphicsParent; }
    SceneObject* SkipButtonParent() const { return _skipButtonParent; }

private:
    Ref<TutorialDarkBackground> _darkenedBackground;
    Ref<SceneObject> _touchCatcher, _copiedOverlaysParent, _backgroundGraphicsParent, _stagesParent,
        _defaultCutoutsParent, _arrowsParent, _popupsParent, _gesturesParent, _foregroundGraphicsParent,
        _skipButtonParent;
};

}
