#pragma once
#include "common/TutorialKit/TutorialRunner.h"

namespace Common {

// Turns a tutorial's records into what is seen, each under its parent in the runner. It stands beside the manager,
// which has filled in the records' words by then.
class TutorialComponentFactory : public Component {
    DESCRIBED(TutorialComponentFactory, Component)
public:
    void Init(TutorialRunner& tutorialRunner, const TutorialConfigData& config);

    TutorialStage* CreateStage(const TutorialStageData& data);
    // These are hidden until they are set to their targets.
    TutorialHighlight* CreateHighlight(const TutorialHighlightData& data);
    TutorialArrow* CreateArrow(const TutorialArrowData& data);
    TutorialPopup* CreatePopup(const TutorialPopupData& data);
    TutorialGesture* CreateGesture(const TutorialGestureData& data);

    TutorialGraphic* CreateGraphic(const TutorialGraphicData& data,
                                   const TutorialDynamicConfig::Graphics& configurableGraphics);
    TutorialHelperButton* CreateSkipButton(const TutorialHelperButton& source,
                                           std::function<void()> onClickAction);
    // Switched off in every build, like the manager's debug operations.
    TutorialHelperButton* CreateDebugButton(const std::function<void()>&) { return nullptr; }

private:
    template <class Element, class Data>
    Element* CreateElement(const Element& source, const Data& data, SceneObject* parent, const char* suffix);

    Ref<TutorialStage> _stageTemplate;
    Ref<TutorialHighlight> _highlightTemplate;
    Ref<TutorialArrow> _arrowTemplate;
    Ref<TutorialPopup> _popupTemplate;
    Ref<TutorialGesture> _gestureTemplate;
    Ref<TutorialRunner> _runner;
    const TutorialConfigData* _config = nullptr;
};

}
