/*
 * Carries out what each stage of a narrative asks of its dialogues, graphics and backgrounds:
 * show, hide, animate or nothing. SetUp copies the record of the stage into _data, and the later
 * steps work from that copy. Animated components track whether they are still animating, and plain
 * showing or hiding counts as done at once. The dialogue view's layout and scrolling are handled
 * here too.
 */
#include "common/Spare/Narrative/NarrativeComponents.h"

#include "common/Sound/SoundManager.h"
#include "common/Spare/Narrative/NarrativeManager.h"
#include "common/Spare/Narrative/NarrativeRunner.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/Tween.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

namespace {

using Does = NarrativeComponentState;

// A stage without a record gets one that does nothing.
template <class Data>
Data OfStage(const std::vector<Data>& stages, int stageIndex) {
    // The first record wins if a stage has several.
    const auto found = std::ranges::find(stages, stageIndex, &Data::StageIndex);
    return found != stages.end() ? *found : Data();
}

}

void NarrativeComponent::Show() {
    Owner().SetActive(true);
    // The object is already active when the callback runs.
    if (_onShow) _onShow();
}

void NarrativeAnimatedComponent::Show() {
    NarrativeComponent::Show();
    DoneAnimating();
}

void NarrativeAnimatedComponent::Hide() {
    NarrativeComponent::Hide();
    DoneAnimating();
}

void NarrativeAnimatedComponent::ResetDoneAnimating() {
    // Without an animator there is nothing to wait for, so the component never counts as
    // animating.
    _isAnimating = _animator != nullptr;
}

void NarrativeAnimatedComponent::Animate(const std::string& trigger) {
    Show();
    // Has to follow Show, which ends in DoneAnimating and would otherwise mark the new animation
    // as finished before it starts.
    ResetDoneAnimating();
    if (_animator != nullptr) _animator->SetTrigger(trigger);
}

void NarrativeAnimatedComponent::Play(Does state, const std::string& trigger) {
    if (state == Does::SHOW) Show();
    if (state == Does::HIDE) Hide();
    if (state == Does::ANIMATE) Animate(trigger);
}

void NarrativeDialogue::Begin() {
    NarrativeAnimatedComponent::Begin();
    // ANIMATE counts as appearing at the start of a stage but as leaving at its end, in
    // TriggerNext. A stage with ANIMATE at both ends therefore plays the show sound first and the
    // hide sound last.
    if (_data.StageBeginState != Does::NONE) Sound(_data.StageBeginState != Does::HIDE);
}

void NarrativeDialogue::TriggerNext() {
    NarrativeAnimatedComponent::TriggerNext();
    if (_data.StageEndState != Does::NONE) Sound(_data.StageEndState == Does::SHOW);
}

void NarrativeDialogue::Sound(bool shows) const {
    std::string sound = shows ? _showSoundOverride : _hideSoundOverride;
    // The component's own sound goes before the manager's. If neither names one, nothing plays.
    if (const NarrativeManager* manager = NarrativeManager::Instance(); manager != nullptr && sound.empty())
        sound = manager->GetSoundName(shows ? NarrativeSoundData::SoundTypes::DIALOGUE_SHOW
                                            : NarrativeSoundData::SoundTypes::DIALOGUE_HIDE);
    if (!sound.empty()) SoundManager::TryPlayRestart(sound);
}

void NarrativeGraphic::Show() {
    // Switches only the visual and leaves the component's own object as it is. The base Show is
    // not called, so _onShow does not run and DoneAnimating has to be called here.
    _visual->SetActive(true);
    DoneAnimating();
}

void NarrativeGraphic::Hide() {
    _visual->SetActive(false);
    DoneAnimating();
}

void NarrativeGraphic::SetUp(int stageIndex, Action) {
    _data = OfStage(_stages, stageIndex);
    // Stages without a record leave the graphic under its present parent; the default record's
    // PlaceInForeground would otherwise move it. With a record, a NarrativeRunner is needed among
    // the parents.
    if (std::ranges::count(_stages, stageIndex, &NarrativeAnimatedComponentData::StageIndex) > 0)
        GetComponentInParent<NarrativeRunner>()->SetGraphicParent(*this, _data.PlaceInForeground);
}

void NarrativeBackground::SetUp(int stageIndex, Action) {
    _data = OfStage(_stages, stageIndex);
    Play(_data.StageBeginState, _data.FadeInValues);
}

void NarrativeBackground::Exit() {
    // The exit record takes the place of the stage's before End runs.
    _data = _onExit;
    End();
}

void NarrativeBackground::Play(Does state, const FadeValues& fade) {
    if (state == Does::SHOW) Show();
    if (state == Does::HIDE) Hide();
    // ANIMATE does not activate the object, so a hidden background does not fade. A fade asked for
    // while another runs is dropped, not queued.
    if (state != Does::ANIMATE || !Owner().IsActive() || _isFading || fade.Duration <= 0) return;
    _isFading = true;
    // The fade is captured by value because the routine outlives this call and the reference
    // passed in. At share 0.5 the colour is halfway between the two, and share 1 lets the next
    // fade start.
    StartRoutine(Tween(fade.Duration, Easing::Linear, [this, fade](float share) {
        _image->SetColor(Lerp(fade.startColor, fade.endColor, share));
        _isFading = share < 1;
    }));
}

void NarrativeDialogueViewConfig::FlowFromTop() {
    SceneObject& content = *_scrollView->Content();
    // Anchors and pivot all sit at the top centre, so the content keeps its upper edge and grows
    // downwards as lines are added.
    content.GetRect()->SetAnchorMin({0.5f, 1});
    content.GetRect()->SetAnchorMax({0.5f, 1});
    content.GetRect()->SetPivot({0.5f, 1});
    // The right and top values change sign on the way: {10, 20} is passed as {-10, -20}.
    if (_adjustDialogueViewStretch)
        _dialogueRect->GetRect()->SetOffsets(_adjustedLeftBottom, _adjustedRightTop * -1.f);
    if (auto* layout = content.GetComponent<LayoutGroup>()) {
        layout->SetChildAlignment(_flowFromTopAnchor);
        layout->SetPadding(_flowFromTopPadding);
    }
}

void NarrativeDialogueViewConfig::SnapToBottom() {
    // Brings the layout up to date first; otherwise the scroll position would be worked out from
    // the content's old height.
    Canvas::UpdateAll();
    _scrollView->SetNormalizedPosition({0, 0});
}

DESCRIBE(NarrativeComponent) {}

DESCRIBE(NarrativeAnimatedComponentData) {
    Field<&Self::StageIndex>();
    Field<&Self::PlaceInForeground>();
    Field<&Self::StageBeginState>();
    Field<&Self::StageEndState>();
    Field<&Self::StageBeginOrder>();
    Field<&Self::StageEndOrder>();
    Field<&Self::StageBeginAnimationTrigger>();
    Field<&Self::StageEndAnimationTrigger>();
}

DESCRIBE(NarrativeAnimatedComponent) {
    Field<&Self::_data>();
    Field<&Self::_animator>();
    Operation<&Self::DoneAnimating>();
    Operation<&Self::ResetDoneAnimating>();
}

DESCRIBE(NarrativeDialogue) {
    Field<&Self::_showSoundOverride>();
    Field<&Self::_hideSoundOverride>();
}

// SetUp finds the entry of _stages by its StageIndex, not by its place in the list.
DESCRIBE(NarrativeGraphic) {
    Field<&Self::_visual>();
    Field<&Self::_stages>();
}

DESCRIBE(FadeValues) {
    Field<&Self::startColor>();
    Field<&Self::endColor>();
    Field<&Self::Duration>();
}

DESCRIBE(NarrativeBackgroundData) {
    Field<&Self::StageIndex>();
    Field<&Self::Order>();
    Field<&Self::StageBeginState>();
    Field<&Self::StageEndState>();
    Field<&Self::FadeInValues>();
    Field<&Self::FadeOutValues>();
}

// Exit uses _onExit directly, so the StageIndex in that record is not looked up.
DESCRIBE(NarrativeBackground) {
    Field<&Self::_image>();
    Field<&Self::_stages>();
    Field<&Self::_onExit>();
}

DESCRIBE(NarrativeDialogueViewConfig) {
    Field<&Self::_dialogueRect>();
    Field<&Self::_scrollView>();
    Field<&Self::_flowFromTopAnchor>();
    Field<&Self::_flowFromTopPadding>();
    Field<&Self::_adjustDialogueViewStretch>();
    Field<&Self::_adjustedLeftBottom>();
    Field<&Self::_adjustedRightTop>();
}

}
