/*
 * Draws the main menu's tutorials: a dark frame with a hole, a pointing hand, spoken words and
 * gifts. The guide and narrative containers follow their targets in OnLateFrame, laying the frame
 * around the target's rectangle on every frame, so a target may move or scroll. Drag containers
 * build on the guide, adding a moving hand that fades. The guide alters the target's own image
 * while it is pointed at, and takes that back when it is disabled. If the target stays covered for
 * too long, the whole canvas is destroyed.
 */
#include "app/Tutorials/TutorialCanvas.h"

#include "app/Rewards/Icons/PKXRewardIcon.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Menu/HorizontalPageSwipingScrollRect.h"
#include "common/Transitions/ScreenFader.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Text.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Screen.h"

namespace Snorb {

// Also sets the pace of the drag hand's fading.
constexpr float FadeSeconds = 0.15f;

// What comes and goes does so gently. What moves meanwhile, sliding pages or what a finger drags, would be seen twice.
static void Dissolve(const Component& panel) {
    const auto* pages = World::Find<HorizontalPageSwipingScrollRect>();
    const bool isMoving = pages != nullptr && !pages->IsSwipeSettled();
    // A panel that is already partly or wholly transparent gets no dissolve, so callers may ask on
    // every frame.
    if (!isMoving && CanvasGroup::AlphaOf(panel.Owner()) == 1) ScreenFader::Dissolve(FadeSeconds);
}

static void Show(const Component& panel, bool shown) {
    // Nothing changes when the panel is already in that state, which spares a needless dissolve
    // when Disable is called on a hidden one.
    if (panel.Owner().ActiveSelf() == shown) return;
    Dissolve(panel);
    panel.Owner().SetActive(shown);
}

// ---- the frame

void TutorialFrame::Tint(Color color) {
    for (Image* part : {left, right, top, bottom, maskBackground, corners}) part->SetColor(color);
}

void TutorialFrame::Surround(Rect hole) {
    const auto lay = [](const Image& part, Vector2 from, Vector2 to) {
        UIRect& rect = *part.Owner().GetRect();
        rect.SetAnchorMin(from);
        rect.SetAnchorMax(to);
        rect.SetOffsets({}, {});
    };
    // The hole comes in screen pixels and becomes anchor fractions. On a screen of 1000 by 2000, a
    // hole at (200, 500) sized 300 by 400 gives x 0.2 to 0.5 and y 0.25 to 0.45.
    const Vector2 screen = Screen::Size();
    const float x0 = hole.x / screen.x, x1 = hole.Right() / screen.x, y0 = hole.y / screen.y,
                y1 = hole.Top() / screen.y;
    // The side panels take the full height, and top and bottom only the column between them, so
    // the translucent panels do not overlap and darken twice. An empty hole at the origin leaves
    // the right panel covering the whole screen.
    lay(*left, {0, 0}, {x0, 1});
    lay(*right, {x1, 0}, {1, 1});
    lay(*top, {x0, y1}, {x1, 1});
    lay(*bottom, {x0, 0}, {x1, y0});
    lay(*maskBackground, {x0, y0}, {x1, y1});
    lay(*corners, {x0, y0}, {x1, y1});
}

void TutorialFrame::Cover(bool isCovered) {
    maskBackground->Owner().SetActive(isCovered);
    corners->Owner().SetActive(!isCovered);
}

// ---- the hand

void TutorialGuideContainer::Enable(Color backgroundColor, TutorialButton& tutorialButton) {
    // Hides the container first, so that the previous target's shine and canvas are removed before
    // a new target is set.
    Disable();
    frame->Tint(backgroundColor);
    target = &tutorialButton;
    ToggleGuideVisible(true);
    using Helper = TutorialPointerDirectionHelper;
    guidePivot->SetLocalScale({float(Helper::GetScaleMultiplier(target->PointerDirection)), 1, 1});
    guidePivot->SetLocalEulerAngles({0, 0, float(Helper::GetRotation(target->PointerDirection))});
    GetComponent<CanvasGroup>()->SetShown(true);
    Show(*this, true);
    Image* image = target->Framed().GetComponent<Image>();
    // Lifting needs an image with a sprite. Without one the rectangle stays open and the corners
    // are drawn around it instead.
    const bool isMasked = target->ShouldUseMasking && image != nullptr && image->GetSprite() != nullptr;
    frame->Cover(isMasked);
    if (isMasked) Lift(*image);
    // Lays out frame and hand at once, so they are not seen at the previous target's place.
    OnLateFrame();
    StartRoutine(GiveWayWhenCovered());
}

bool TutorialGuideContainer::IsTargetCovered() const {
    // A target that is not ready does not count as covered, so waiting for it does not use up the
    // patience.
    return Target()->IsReady() && !Target()->IsInReach();
}

// Under a dialog the tutorial goes with its canvas, and comes again.
Routine TutorialGuideContainer::GiveWayWhenCovered() {
    constexpr float Patience = 2.5f;
    for (float covered = 0; covered < Patience;) {
        co_await NextFrame();
        // Only unbroken cover counts: after 2 seconds covered, a single free frame starts again
        // from 0. Having no target counts as free, so the target is set once the loop ends.
        covered = target != nullptr && IsTargetCovered() ? covered + Clock::StepSeconds() : 0;
    }
    Log::Info("The tutorial gives way: " + target->TutorialId + " is out of reach.");
    GetComponentInParent<TutorialCanvas>()->Owner().Destroy();
}

void TutorialGuideContainer::Lift(Image& image) {
    // An image with a canvas of its own keeps it as it is. Otherwise one is added, sorted one
    // above the tutorial's canvas, so the image stands over the dimming.
    if (image.GetComponent<Canvas>() == nullptr) {
        overlayCanvas = image.AddComponent<Canvas>();
        const Canvas& lesson = *Owner().GetComponentInParent<Canvas>();
        overlayCanvas->SetOverridesSorting(true);
        overlayCanvas->SetSortingLayerId(lesson.SortingLayerId());
        overlayCanvas->SetSortingOrder(lesson.SortingOrder() + 1);
    }
    // An image that shines already is left alone and not remembered, so its shine is not switched
    // off later.
    if (!target->ShouldUseShine || image.Shine() > 0) return;
    effect = &image;
    image.SetShine(1.6f);
}

void TutorialGuideContainer::Disable() {
    Show(*this, false);
    target = nullptr;
}

void TutorialGuideContainer::OnDisabled() {
    // Puts back the 0 from which Lift started, as it only touches images without a shine.
    if (effect != nullptr) effect->SetShine(0);
    if (overlayCanvas != nullptr) overlayCanvas->Destroy();
    effect = nullptr;
}

void TutorialGuideContainer::OnLateFrame() {
    if (target == nullptr) return;
    // The player may have left its page; the step waits a while for it to come back.
    if (!target->IsShown()) Dissolve(*this);
    GetComponent<CanvasGroup>()->SetShown(target->IsShown());
    const Rect hole = target->OnScreen();
    frame->Surround(hole);
    // The pointer offset is a share of the hole's size: for a hole of 200 by 100 centred on (500,
    // 300), an offset of (0.5, -0.5) puts the hand at (600, 250).
    HandleGuide(hole.Center() + target->PointerOffset * Vector2(hole.width, hole.height));
}

void TutorialGuideContainer::HandleGuide(Vector2 center) {
    guidePivot->SetPosition(PointerEvents::ToWorld(*guidePivot, center));
}

void TutorialDragContainer::SetDragActive(bool active) {
    // Call this after Enable, which makes the hand visible and tints the frame again. The fade is
    // started whether the hand is shown or hidden, provided the container is active.
    ToggleGuideVisible(active);
    if (Owner().IsActive()) StartRoutine(Fade());
}

// How far the hand has come stands in its animation's offset, from 0 to 1.
void TutorialDragContainer::OnLateFrame() {
    TutorialGuideContainer::OnLateFrame();
    const bool isDragging = _isDragging && _isDragging();
    // Moves by the share of the fade time that has passed: a frame of 0.03 seconds changes it by
    // 0.2, so the hand is gone after five such frames.
    _visibility = MoveTowards(_visibility, isDragging ? 0 : 1, float(Clock::StepSeconds()) / FadeSeconds);
    CanvasGroup& group = *GetComponent<CanvasGroup>();
    // The base has just set the group's visibility for this frame, so the factor applies to that
    // value and does not build up.
    group.SetAlpha(group.Alpha() * _visibility);
    const Ways ways = _ways && Target() != nullptr ? _ways() : Ways();
    // Without ways the hand stays where the base put it, on the target.
    if (ways.empty()) return;
    const float share = guidePivot->Children().front()->LocalPosition().y;
    // The share drops when the hand's animation starts over, say from 0.95 to 0.02, and that moves
    // on to the next way. The remainder below keeps the turn valid even when the number of ways
    // changes between frames.
    if (share < std::exchange(_share, share)) _turn++;
    const auto& [from, to] = ways[_turn % ways.size()];
    HandleGuide(Lerp(from, to, share));
}

// A gesture has no one control that must be foremost.
bool TutorialDragContainer::IsTargetCovered() const {
    const SceneObject* foremost = UnderFinger::At(Target()->OnScreen().Center());
    const auto* dialog =
        foremost != nullptr ? foremost->GetComponentInParent<BasePopupDialogController>() : nullptr;
    // Only a dialog that does not contain the target counts as cover. Anything else in front, or
    // nothing at all, leaves the gesture standing.
    return dialog != nullptr && !Target()->Owner().IsChildOf(dialog->Owner());
}

Routine TutorialDragContainer::Fade() {
    co_await Seconds(tutorialDragWaitTime);
    Dissolve(*this);
    ToggleGuideVisible(false);
    // Only the colour goes; the panels stay in place and go on taking touches around the hole.
    frame->Tint({0, 0, 0, 0});
}

void TutorialSwipeWithDescriptionContainer::SetDescriptionText(const std::string& tutorialDescription) {
    description->Owner().SetActive(true);
    description->SetText(TextUtility::Localise(tutorialDescription));
}

// ---- words

void TutorialNarrativeContainer::Enable(const std::string& narrative, Color backgroundColor,
                                        const Sprite* additionalSprite, const SceneObject* objectToShow) {
    // Also destroys the object shown with the previous words, so they do not pile up.
    Disable();
    narrativeText->SetText(TextUtility::Localise(narrative));
    background->SetColor(backgroundColor);
    imageToShow->SetSprite(additionalSprite);
    imageToShow->Owner().SetActive(additionalSprite != nullptr);
    Show(*this, true);
    if (objectToShow != nullptr) shownObject = Instantiate(*objectToShow, {.parent = objectToShowParent});
}

void TutorialNarrativeContainer::SetHighlight(Color highlightBackgroundColor,
                                              TutorialHighlightTarget* tutorialHighlight) {
    frame->Tint(highlightBackgroundColor);
    // Null is allowed and darkens the whole screen. Enable and Disable leave the highlight as it
    // was, so it has to be cleared here.
    highlightTarget = tutorialHighlight;
    OnLateFrame();
}

void TutorialNarrativeContainer::Disable() {
    Show(*this, false);
    if (shownObject != nullptr) shownObject->Destroy();
}

void TutorialNarrativeContainer::OnLateFrame() {
    const Rect hole = highlightTarget != nullptr ? highlightTarget->OnScreen() : Rect();
    frame->Surround(hole);
    // On a screen 2000 high, a hole centred at 600 is low, and the speaker moves up by
    // speakerAside. Without a highlight he stands below the middle.
    const bool isLow = highlightTarget != nullptr && hole.Center().y < Screen::Size().y / 2;
    speaker->GetRect()->SetAnchoredPosition({0, isLow ? speakerAside : -speakerAside});
}

// ---- rewards

void TutorialRewardWaitContainer::Enable(Color backgroundColor) {
    background->SetColor(backgroundColor);
    Owner().SetActive(true);
}

void TutorialFlyRewardHelper::Setup(const Sprite* characterSprite, std::function<void()> onComplete) {
    _onComplete = std::move(onComplete);
    RewardItemUI = Instantiate(*_rewardItemTemplate, &Owner());
    RewardItemUI->SetupSnorbel(characterSprite, false, CharacterSource{}, nullptr);
    RewardItemUI->FitInto(Owner());
    RewardItemUI->ImmediatelyHideIcon();
    RewardItemUI->ShowIcon(false);
}

void TutorialFlyRewardHelper::BeginFlyTo() {
    // The callback doubles as the sign that a flight is due. Taking it out means a second call
    // starts no second flight, and an empty callback means no flight at all.
    if (_onComplete) RewardItemUI->BeginFlyToEndPoint(collectionTarget, std::exchange(_onComplete, {}));
}

void TutorialGiveSnorbelsContainer::Enable(Color backgroundColor, const Sprite* characterSprite, int amount,
                                           std::function<void()> onComplete) {
    background->SetColor(backgroundColor);
    // A single Snorbel goes without a number; three show x3.
    amountText->Owner().SetActive(amount > 1);
    amountText->SetText("x" + ToText(amount));
    Show(*this, true);
    // This only prepares the reward and hands over the callback; the flight waits for BeginFlyTo.
    flyRewardHelper->Setup(characterSprite, std::move(onComplete));
}

void TutorialGiveSnorbelsContainer::Disable() {
    Show(*this, false);
}

DESCRIBE(TutorialFrame) {
    Field<&Self::left>();
    Field<&Self::right>();
    Field<&Self::top>();
    Field<&Self::bottom>();
    Field<&Self::maskBackground>();
    Field<&Self::corners>();
}
DESCRIBE(TutorialGuideContainer) {
    Field<&Self::frame>();
    Field<&Self::guidePivot>();
}
DESCRIBE(TutorialDragContainer) {
    Field<&Self::tutorialDragWaitTime>();
}
DESCRIBE(TutorialSwipeWithDescriptionContainer) {
    Field<&Self::description>();
}
DESCRIBE(TutorialNarrativeContainer) {
    Field<&Self::narrativeText>();
    Field<&Self::background>();
    Field<&Self::imageToShow>();
    Field<&Self::objectToShowParent>();
    Field<&Self::speaker>();
    Field<&Self::frame>();
    Field<&Self::speakerAside>();
}
DESCRIBE(TutorialRewardWaitContainer) {
    Field<&Self::background>();
}
DESCRIBE(TutorialFlyRewardHelper) {
    Field<&Self::_rewardItemTemplate>();
    Field<&Self::collectionTarget>();
    Operation<&Self::BeginFlyTo>();
}
DESCRIBE(TutorialGiveSnorbelsContainer) {
    Field<&Self::background>();
    Field<&Self::flyRewardHelper>();
    Field<&Self::amountText>();
}
DESCRIBE(TutorialCanvas) {
    Field<&Self::NarrativeContainer>();
    Field<&Self::GuideContainer>();
    Field<&Self::DragContainer>();
    Field<&Self::CraftDragContainer>();
    Field<&Self::SwipeWithDescriptionContainer>();
    Field<&Self::RewardWaitContainer>();
    Field<&Self::GiveSnorbels>();
}

}
