/*
 * Puts a tutorial's pictures and stage elements on the screen and keeps them on their targets. A
 * stage is loaded first, which makes its elements through the factory, and is then shown in
 * passes: the elements that wait for a graphic's animation apart from the others. Afterwards the
 * late frames place the active elements again while their targets may still move, and the holes in
 * the dark background are cut anew. Graphics follow their table at the start and end of stages and
 * call back into TutorialManager, which also decides for the touch catcher what goes through.
 */
#include "common/TutorialKit/TutorialRunner.h"

#include "common/Transitions/ScreenFader.h"
#include "common/TutorialKit/TutorialComponentFactory.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/View/Screen.h"

namespace Common {

// ---- graphics

void TutorialGraphic::SetUp(const TutorialGraphicDataAsset& config,
                            const TutorialDynamicConfig::Graphics& graphics) {
    // Only the address is kept, so the asset must outlive the graphic. OnTutorialBegin and Apply
    // read it unchecked, so this has to run before them.
    _config = &config;
    UIRect& rect = *Owner().GetRect();
    rect.SetPivot(config.StartPivot);
    rect.SetAnchoredPosition(config.StartPosition);
    rect.SetSize(config.StartSize);
    for (const ConfigurableTutorialGraphic& part : _configurableGraphics) {
        // The part's key is put in upper case before the search, so the map's keys must be in
        // upper case too. A part that is given no sprite keeps the one it has.
        if (const auto given = graphics.find(ToUpper(part.GraphicKey)); given != graphics.end())
            part.TargetImage->SetSprite(given->second.Get());
    }
}

// Several rows may match the same stage and moment. They run in the table's order, and the last
// one stays in _activeToggle.
void TutorialGraphic::Apply(int stageIndex, TutorialGraphicToggleData::StageTriggers moment) {
    for (const TutorialGraphicToggleData& toggle : _config->ToggleData) {
        if (toggle.StageIndex != stageIndex || toggle.StageTrigger != moment) continue;
        // Kept before Animate, which reads it, and for ShowStage, which may be called much later,
        // when the animation gets there.
        _activeToggle = toggle;
        using enum TutorialGraphicToggleData::ToggleState;
        toggle.ToggleStatus == ANIMATE ? Animate() : Owner().SetActive(toggle.ToggleStatus == SHOW);
    }
}

void TutorialGraphic::Animate() {
    using enum TutorialGraphicToggleData::AnimationBehaviorType;
    AnimatorStateHandler* states = GetComponent<AnimatorStateHandler>();
    // Leaves before the object is switched on, so a graphic that can't be animated stays as
    // visible as it was.
    if (states == nullptr || _activeToggle.AnimateTriggerName.empty()) return;
    const int state = _activeToggle.AnimatorStateIndex;
    // The listeners are added before the trigger is set, so that the state can't come and go
    // unheard.
    if (_activeToggle.AnimationBehavior == ADVANCE_ON_START)
        states->AddListener(state, this, &Self::AdvanceTutorial);
    if (_activeToggle.AnimationBehavior == ADVANCE_ON_EXIT)
        states->AddListenerExit(state, this, &Self::AdvanceTutorial);
    Owner().SetActive(true);
    GetComponent<Animator>()->SetTrigger(_activeToggle.AnimateTriggerName);
}

void TutorialGraphic::ShowStage() {
    // The last toggle applied decides: under any other behaviour the call does nothing.
    if (_activeToggle.AnimationBehavior == TutorialGraphicToggleData::AnimationBehaviorType::SHOW_STAGE)
        TutorialManager::Instance()->ShowStage(true);
}

void TutorialGraphic::AdvanceTutorial() {
    TutorialManager::Instance()->DoManualAdvance();
}

// ---- a stage

void TutorialStage::Load(const TutorialStageData& data, TutorialComponentFactory& factory,
                         TutorialDarkBackground& darkenedBackground) {
    if (data.UseDarkenBackground) ScreenFader::Dissolve();
    _darkenedBackground = &darkenedBackground;
    darkenedBackground.Init(data.UseDarkenBackground, data.DarkenedBackgroundAlpha);
    const auto add = [&](TutorialUIElement* element) {
        // Only ever adds the wait: an element that asks for it by itself keeps it when the stage
        // does not.
        element->WaitForGraphicAnimation |= data.WaitForGraphicAnimations;
        _elements.emplace_back(element);
    };
    // Highlights come first in the list, so Show finds out that one has no target before it places
    // any arrow, popup or gesture of the same pass.
    for (const TutorialHighlightData& info : data.HighlightInfos) add(factory.CreateHighlight(info));
    for (const TutorialArrowData& info : data.ArrowInfos) add(factory.CreateArrow(info));
    for (const TutorialPopupData& info : data.PopupInfos) add(factory.CreatePopup(info));
    for (const TutorialGestureData& info : data.GestureInfos) add(factory.CreateGesture(info));
}

// Places one of the two groups. Only a highlight that can't be placed ends the pass, and then no
// holes are cut; another element without a target is passed over.
bool TutorialStage::Show(bool showPostGraphicAnimations) {
    Canvas::UpdateAll(); // targets may have been made in this step
    _screenSize = Screen::Size();
    _stepsToFit = 40;
    for (TutorialUIElement* element : _elements) {
        if (element->WaitForGraphicAnimation != showPostGraphicAnimations) continue;
        if (!Place(*element) && IsA<TutorialHighlight>(*element)) return false;
    }
    CutHoles();
    return true;
}

// The targets move when the window changes its shape, and some of them take a few steps over it. A new powerup still
// swells as its stage comes: only the highlights follow that, for a hand would begin its way again.
void TutorialStage::OnLateFrame() {
    // The exchange stores the new size and hands back the old one for the comparison. A change
    // sets 5, so all active elements are placed in this step and the next four; a further change
    // starts the count again.
    if (std::exchange(_screenSize, Screen::Size()) != Screen::Size()) _stepsToFollow = 5;
    const bool followAll = _stepsToFollow > 0;
    if (!followAll && _stepsToFit == 0) return;
    _stepsToFollow = std::max(_stepsToFollow - 1, 0);
    // Both counts run down together. From the 40 that Show sets, the highlights alone are followed
    // for 40 steps if the window keeps its size.
    _stepsToFit = std::max(_stepsToFit - 1, 0);
    bool hasMoved = false;
    for (TutorialUIElement* element : _elements) {
        if (element->Owner().IsActive() && (followAll || IsA<TutorialHighlight>(*element)))
            hasMoved |= Place(*element);
    }
    if (hasMoved) CutHoles();
}

bool TutorialStage::Place(TutorialUIElement& element) {
    // A gesture plays only once it has its place, and plays anew with each placing.
    if (element.SetToTarget() != TutorialUIElement::Status::SUCCESS) return false;
    if (TutorialGesture* gesture = As<TutorialGesture>(&element)) gesture->Play();
    return true;
}

// Gathers the holes of all highlights, not just of those that have moved, because the background
// is given the whole list each time. Each hole takes the opacity of its highlight.
void TutorialStage::CutHoles() {
    std::vector<std::pair<Rect, float>> holes;
    for (TutorialUIElement* element : _elements) {
        const TutorialHighlight* highlight = As<TutorialHighlight>(element);
        if (highlight == nullptr) continue;
        for (const Rect& hole : highlight->Holes()) holes.emplace_back(hole, highlight->Data().Opacity);
    }
    _darkenedBackground->SetHoles(std::move(holes));
}

bool TutorialStage::IsOpenAt(Vector2 screen) const {
    return std::ranges::any_of(_elements, [screen](TutorialUIElement* element) {
        const TutorialHighlight* highlight = As<TutorialHighlight>(element);
        // A highlight with BlockInput still has its hole in the background but lets no touch
        // through.
        return highlight != nullptr && highlight->Owner().IsActive() && !highlight->Data().BlockInput &&
               highlight->Contains(screen);
    });
}

// The first popup whose panel is active counts. Where there is none, the button stays where it is.
void TutorialStage::SeatAboveSpeech(SceneObject& button) const {
    constexpr float Overlap = 18;
    for (const TutorialUIElement* element : _elements) {
        for (const TutorialPopup* popup : element->GetComponentsInChildren<TutorialPopup>()) {
            if (!popup->Panel().IsActive()) continue;
            const Rect speech = PointerEvents::ScreenRect(popup->Panel());
            const Vector2 half = button.GetRect()->Size() / 2;
            // With speech that ends at 500 on the right and has its top at 300, a button of 100 by
            // 60 goes to 500 - 50 = 450 and 300 + 30 - 18 = 312: flush with the right end and 18
            // over the edge.
            const Vector2 place{speech.Right() - half.x, speech.Top() + half.y - Overlap};
            return button.SetPosition(PointerEvents::ToWorld(button, place));
        }
    }
}

void TutorialStage::Hide() {
    for (TutorialUIElement* element : _elements) element->Hide();
    _darkenedBackground->SetHoles({});
}

void TutorialStage::CleanUp() {
    ScreenFader::Dissolve();
    ToggleDarkenedBackground(false);
    // The list is emptied before the first element is destroyed, so whatever runs meanwhile finds
    // no element here that is already going.
    for (TutorialUIElement* element : std::exchange(_elements, {})) element->Owner().Destroy();
    Owner().Destroy();
}

// ---- the runner

void TutorialRunner::Init(int sortOrder, const std::string& sortingLayerName) {
    GetComponent<Canvas>()->SetSortingLayer(sortingLayerName);
    GetComponent<Canvas>()->SetSortingOrder(sortOrder);
}

bool TutorialTouchCatcher::Contains(Vector3 world) const {
    // Where the manager lets a touch through, the catcher claims not to be there, and the touch
    // can reach what lies beneath. The manager is asked in screen coordinates, the area in world
    // ones.
    return !TutorialManager::Instance()->LetsThrough(PointerEvents::ToScreen(Owner(), world)) &&
           TouchArea::Contains(world);
}

void TutorialHelperButton::Init(std::function<void()> onClickAction) {
    GetComponent<Button>()->click.Add(*this, std::move(onClickAction));
}

DESCRIBE(TutorialGraphic::ConfigurableTutorialGraphic) {
    Field<&Self::GraphicKey>();
    Field<&Self::TargetImage>();
}
DESCRIBE(TutorialGraphic) {
    Field<&Self::_configurableGraphics>();
    Operation<&Self::ShowStage>();
    Operation<&Self::AdvanceTutorial>();
}
DESCRIBE(TutorialStage) {}
DESCRIBE(TutorialHelperButton) {}
DESCRIBE(TutorialTouchCatcher) {}
DESCRIBE(TutorialRunner) {
    Field<&Self::_darkenedBackground>();
    Field<&Self::_touchCatcher>();
    Field<&Self::_stagesParent>();
    Field<&Self::_backgroundGraphicsParent>();
    Field<&Self::_foregroundGraphicsParent>();
    Field<&Self::_copiedOverlaysParent>();
    Field<&Self::_defaultCutoutsParent>();
    Field<&Self::_arrowsParent>();
    Field<&Self::_popupsParent>();
    Field<&Self::_gesturesParent>();
    Field<&Self::_skipButtonParent>();
}

}
