/*
 * Makes the visible objects of a tutorial by copying templates and placing the copies under
 * parents that the runner names. Init has to come first, since the creating methods read the
 * runner, and CreateElement the config as well. Highlights, arrows, popups and gestures share
 * CreateElement and differ in template, parent and name suffix. Graphics and the skip button get
 * their template with the call.
 */
#include "common/TutorialKit/TutorialComponentFactory.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Common {

void TutorialComponentFactory::Init(TutorialRunner& tutorialRunner, const TutorialConfigData& config) {
    _runner = &tutorialRunner;
    // Only the address is kept, so the config must live as long as elements are made from it.
    _config = &config;
}

TutorialStage* TutorialComponentFactory::CreateStage(const TutorialStageData& data) {
    TutorialStage* stage = Instantiate(*_stageTemplate, _runner->StagesParent());
    // The stage gets the factory itself, through which it can have its elements made.
    stage->Load(data, *this, _runner->DarkenedBackground());
    return stage;
}

// ---- a stage's elements

template <class Element, class Data>
Element* TutorialComponentFactory::CreateElement(const Element& source, const Data& data, SceneObject* parent,
                                                 const char* suffix) {
    // The copy starts inactive, so that Init and the new name are in place before it can be seen.
    // The name is the last part of the target's path: "Menu/Play" gives "Play_Highlight". Without
    // a slash, rfind gives npos, adding 1 wraps round to 0, and the whole name is used.
    Element* element = Instantiate(source, {.parent = parent, .active = false});
    element->Init(data, *_config);
    // Its name must differ from that of its target, which is looked for later.
    element->Owner().SetName(data.TargetName.substr(data.TargetName.rfind('/') + 1) + suffix);
    return element;
}

TutorialHighlight* TutorialComponentFactory::CreateHighlight(const TutorialHighlightData& data) {
    return CreateElement(*_highlightTemplate, data, _runner->DefaultCutoutsParent(), "_Highlight");
}

TutorialArrow* TutorialComponentFactory::CreateArrow(const TutorialArrowData& data) {
    return CreateElement(*_arrowTemplate, data, _runner->ArrowsParent(), "_Arrow");
}

TutorialPopup* TutorialComponentFactory::CreatePopup(const TutorialPopupData& data) {
    return CreateElement(*_popupTemplate, data, _runner->PopupsParent(), "_Popup");
}

TutorialGesture* TutorialComponentFactory::CreateGesture(const TutorialGestureData& data) {
    const SceneObject* custom = data.CustomGestureTemplate;
    // A custom object must carry a TutorialGesture, as the result is dereferenced. Without a
    // custom one the common template serves.
    return CreateElement(custom != nullptr ? *custom->GetComponent<TutorialGesture>() : *_gestureTemplate,
                         data, _runner->GesturesParent(), "_Gesture");
}

// ---- what stays for the whole tutorial

TutorialGraphic*
TutorialComponentFactory::CreateGraphic(const TutorialGraphicData& data,
                                        const TutorialDynamicConfig::Graphics& configurableGraphics) {
    SceneObject* parent =
        data.IsInForeground ? _runner->ForegroundGraphicsParent() : _runner->BackgroundGraphicsParent();
    // Both the template's TutorialGraphic and the Config below are dereferenced, so a record must
    // have them. Unlike the elements, the copy is not made inactive.
    TutorialGraphic* graphic =
        Instantiate(*data.TutorialGraphicTemplate->GetComponent<TutorialGraphic>(), parent);
    graphic->SetUp(*data.Config, configurableGraphics);
    return graphic;
}

TutorialHelperButton* TutorialComponentFactory::CreateSkipButton(const TutorialHelperButton& source,
                                                                 std::function<void()> onClickAction) {
    // Inactive at first, so that the click action is set before anyone can press the button.
    TutorialHelperButton* button =
        Instantiate(source, {.parent = _runner->SkipButtonParent(), .active = false});
    button->Init(std::move(onClickAction));
    return button;
}

// Only the templates are described. Runner and config come through Init.
DESCRIBE(TutorialComponentFactory) {
    Field<&Self::_stageTemplate>();
    Field<&Self::_highlightTemplate>();
    Field<&Self::_arrowTemplate>();
    Field<&Self::_popupTemplate>();
    Field<&Self::_gestureTemplate>();
}

}
