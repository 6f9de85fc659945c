/*
 * Plays the tutorial steps that depend on a control: presses, and the drags of crafting and the
 * feeds. StartTutorial finds the button and hands over to Run, which checks that the lesson
 * applies, puts a guide on the canvas where one is needed, and waits. Waiting for the player goes
 * through WaitFor, which also ends when the control goes away, so code after it can't assume that
 * the goal was met. What a lesson switches off comes back through GiveBack locals when the
 * coroutine ends or is destroyed.
 */
#include "app/Collection/Info/SnorbelViewButton.h"
#include "app/Crafting/CraftingCharacterCollection.h"
#include "app/Crafting/CraftingView.h"
#include "app/Feed/Editor/PostEditorCollection.h"
#include "app/Feed/Editor/PostEditorView.h"
#include "app/Feed/PlayerFeedPostList.h"
#include "app/Feed/Swiping/SwipeInputListeners.h"
#include "app/Missions/DailyMissionsDialog.h"
#include "app/Navigation/FeatureLock.h"
#include "app/Seasons/Pass/SeasonPassTrack.h"
#include "app/Tutorials/TutorialHandlers.h"
#include "app/Tutorials/TutorialService.h"
#include "common/TutorialKit/TutorialTarget.h"
#include "engine/Container/Container.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/CharacterResource.h"
#include "player/Crafting/CraftingService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Missions/DailyMission.h"

namespace Snorb {

namespace {

// What a step takes from the player comes back also when its tutorial is cut short.
struct GiveBack {
    // Runs whenever an object dies, so a copy would run it a second time, and an unnamed temporary
    // would run it at once. Keep these as named locals for as long as the lesson lasts.
    std::function<void()> action;
    ~GiveBack() { action(); }
};

// The caller must pass a view that exists. Only the action tests for null, because the view may be
// gone by the time the button is to come back.
template <class View>
GiveBack HideCloseButton(Ref<View> view) {
    view->SetCloseButtonVisible(false);
    return {[view] {
        if (view != nullptr) view->SetCloseButtonVisible(true);
    }};
}

}

// ---- finding the control, and waiting

Routine TutorialButtonHandler::StartTutorial(TutorialCanvas& canvas, ResourceService&,
                                             const TutorialStepDefinition* definition) {
    _canvas = &canvas;
    _step = dynamic_cast<const TutorialGuideDefinition*>(definition);
    if (_step == nullptr) co_return Log::Error("TutorialGuideDefinition is null");
    // A control that is found but not ready keeps the search going until the time is up. It is
    // then handed to Run all the same, where the lesson's own checks decide.
    for (float time = 0; time < WaitTime(); time += Clock::StepSeconds()) {
        _button = TutorialButton::Find<TutorialButton>(
            _step->TutorialButtonId, [this](const TutorialButton& button) { return Suits(button); });
        if (_button != nullptr && IsReady()) break;
        co_await NextFrame();
    }
    // The control can disappear before the frame ends, so the test for null stands after this
    // wait.
    if (_button != nullptr) co_await EndOfFrame();
    if (_button == nullptr)
        co_return Log::Error(Format("TutorialButton is null after {0} seconds", WaitTime()));
    co_await Run();
}

bool TutorialButtonHandler::CanBePressed() const {
    if (!IsReady()) Log::Info("TutorialButton is null or not interactable");
    return IsReady();
}

// isDone is taken by value, because the coroutine keeps asking it over many frames.
Routine TutorialButtonHandler::WaitFor(std::function<bool()> isDone) {
    // Only an unbroken absence counts: after 1.5 seconds out of reach, one ready frame sets the
    // time back to 0, while 2 seconds on end finish the wait. The null test has to precede
    // IsReady, which dereferences the button.
    for (float away = 0; !isDone() && _button != nullptr && away < FixedWaitTime;) {
        away = IsReady() ? 0 : away + Clock::StepSeconds();
        co_await NextFrame();
    }
}

Routine TutorialButtonHandler::WaitForPress() {
    // The button may call back after this routine has gone, so the flag is shared and not a plain
    // local.
    const auto isPressed = std::make_shared<bool>();
    _button->AddCallback([isPressed] { *isPressed = true; });
    co_await WaitFor([isPressed] { return *isPressed; });
}

// ---- presses

Routine TutorialGuideHandler::Run() {
    if (!IsWanted() || !CanBePressed()) co_return;
    // Fetched before the press, which may take the button away. The later tests for null notice
    // that.
    const Ref lock = _button->GetButton()->GetComponent<FeatureLockButton>();
    // The hold stays on the button until Run is left, so it also covers the wait for the server
    // below.
    const Ref hold = _button->GetButton()->AddComponent<TutorialHold>();
    const GiveBack list{[hold] {
        if (hold != nullptr) hold->Destroy();
    }};
    _canvas->GuideContainer->Enable(_step->BackgroundColor, *_button);
    co_await WaitForPress();
    co_await NextFrame();
    _canvas->GuideContainer->Disable();
    // Without a lock, or with one that is not asking the server a frame after the press, the step
    // ends here.
    if (lock == nullptr || !lock->IsAskingServer()) co_return;
    // The lesson stays where it is until the screen opens.
    _canvas->RewardWaitContainer->Enable({0, 0, 0, 0});
    // A lock that has gone ends the wait as well, so a destroyed button can't hold the tutorial
    // up.
    co_await Until([&lock] { return lock == nullptr || !lock->IsAskingServer(); });
    _canvas->RewardWaitContainer->Disable();
}

Routine TutorialWaitForButtonHandler::Run() {
    if (CanBePressed()) co_await WaitForPress();
}

Routine TutorialTriggerButtonHandler::Run() {
    // What the click sets off is not waited for. A following step with a control searches for it
    // over its own wait time.
    if (CanBePressed()) _button->GetButton()->Click();
    co_return;
}

// The step is skipped, with a line in the log, if the button carries no mission row, if the row's
// task type differs from the step's, or if the mission is already completed.
bool TutorialDailyMissionTaskHandler::IsWanted() const {
    const auto* row = _button->Argument<DailyMissionsTaskButton>();
    if (row == nullptr) {
        Log::Info("TutorialButton has no daily mission");
        return false;
    }
    const DailyMissionTaskType type = row->Mission().TaskData().taskType;
    const DailyMissionTaskType wanted =
        dynamic_cast<const TutorialDailyMissionTaskDefinition*>(_step)->TaskType;
    if (type != wanted) {
        Log::Info(Format("Daily mission task button's DailyMissionTaskType is {0} and should be {1}", type,
                         wanted));
        return false;
    }
    if (row->Mission().Completed()) Log::Info("Daily mission task is completed. Skip this step.");
    return !row->Mission().Completed();
}

// A button without a reward group, or with one that the tutorial can't claim, ends the step before
// the guide is shown.
bool TutorialSeasonPassRewardClaimHandler::IsWanted() const {
    const auto* group = _button->Argument<SeasonRewardGroup>();
    return group != nullptr && group->IsTutorialClaimable();
}

// Both the post and the character have to match. Other buttons with the same id are passed over,
// so the search goes on until the right one appears or the time is up. The null tests come first,
// as a button may lack either argument or have no character yet.
bool TutorialPlayerFeedCharacterHandler::Suits(const TutorialButton& button) const {
    const auto* post = button.Argument<PlayerFeedPostElement>();
    const auto* view = button.Argument<SnorbelViewButton>();
    return post != nullptr && post->PostId() == TutorialPostId && view != nullptr &&
           view->GetCharacterResource() != nullptr && view->GetCharacterResource()->Name == TutorialCharacter;
}

// With swiping left on, the player could move the post and its button away from under the guide.
// The local outlives the awaited base Run, so swiping returns only after the guide is done.
Routine TutorialPlayerFeedCharacterHandler::Run() {
    const Ref swipes = _button->Argument<SocialCanvasSwipeFeedInputListener>();
    if (swipes != nullptr) swipes->SetEnabled(false);
    const GiveBack swiping{[swipes] {
        if (swipes != nullptr) swipes->SetEnabled(true);
    }};
    co_await TutorialGuideHandler::Run();
}

// ---- gestures

Routine TutorialCraftingCreateHandler::Run() {
    const Ref view = _button->Argument<CraftingView>();
    if (view == nullptr) co_return Log::Error("CraftingView is null");
    if (view->IsOpen()) view->Open(); // the player may have come by a Snorbel whose cards alone are shown
    // Checked before the hand appears, since without cards the player could not do what it shows.
    if (!view->HasCards()) co_return Log::Warning("There is nothing to craft. Skip this step.");
    TutorialDragContainer& hand = *_canvas->CraftDragContainer;
    hand.Enable(_step->BackgroundColor, *_button);
    // The hand may ask after the view has gone, and gets empty Ways then.
    hand.Lead([view] { return view != nullptr ? view->WaysToMachine() : TutorialDragContainer::Ways(); });
    const GiveBack closeButton = HideCloseButton(view);

    // The listeners go with this object.
    SceneObject* listener = SceneObject::Create("Crafting", &_canvas->Owner());
    const auto isCrafted = std::make_shared<bool>();
    // The guide shows only while the machine is empty: it goes when something is put in and
    // returns when the machine is emptied again.
    CraftingCharacterCollection::OnCraftingCollectionSlotsChanged().Add(
        *listener, [&hand, view] { hand.ToggleGuideVisible(view->IsMachineEmpty()); });
    // On reaching CanCraft the hand goes, but the step continues. It is over when the machine
    // leaves Done for a state other than CanCraft, which sets isCrafted and lets WaitFor finish.
    CraftingService::OnStateChanged().Add(
        *listener, [&hand, isCrafted, canvas = _canvas](const CraftingStateChangeArgs& change) {
            const auto* crafted = Container::App().Get<ResourceService>().GetCharacter(
                Container::App().Get<CraftingService>().CurrentCharacterName());
            // Followed at each change, so later words name the character last found in the
            // machine. If there is none, the earlier name stands.
            if (crafted != nullptr) canvas->Subject = crafted->Name;
            if (change.NewState == CraftingMachineState::CanCraft) return hand.Disable();
            *isCrafted |= change.PreviousState == CraftingMachineState::Done;
        });
    co_await WaitFor([isCrafted] { return *isCrafted; });
    // Ends both subscriptions before the hand is put away. A later change could otherwise bring
    // the guide back.
    listener->Destroy();
    hand.Disable();
}

Routine TutorialSnorbFeedDragHandler::Run() {
    const Ref cards = _button->Argument<PostEditorCollection>();
    const Ref view = _button->Argument<PostEditorView>();
    if (cards == nullptr) co_return Log::Error("SwipeInputSnorbCollection is null");
    if (view == nullptr) co_return Log::Error("PostEditorView is null");
    // Otherwise the player would be asked for a drag that can't be done, with the close button
    // about to be hidden.
    if (cards->CurrentTab() != PostEditorCollection::TabType::Character || !cards->HasCards())
        co_return Log::Warning("No Snorbels are on show. Skip this step.");
    TutorialDragContainer& hand = *_canvas->DragContainer;
    hand.Enable(_step->BackgroundColor, *_button);
    const GiveBack closeButton = HideCloseButton(view);
    hand.SetDragActive(!cards->Active());
    hand.FadeWhile([cards] { return cards != nullptr && cards->Active(); });
    // A collection that has gone counts as done, so closing the editor does not hold the step.
    co_await WaitFor([cards] { return cards == nullptr || cards->AnyCharacterPlaced(); });
    hand.Disable();
}

Routine TutorialPlayerFeedDragHandler::Run() {
    const Ref list = _button->Argument<PlayerFeedPostList>();
    const Ref swipes = _button->Argument<SocialCanvasSwipeFeedInputListener>();
    if (swipes == nullptr) co_return Log::Error("SocialCanvasSwipeFeedInputListener is null");
    // The list may be missing from the start or go during a wait. The lesson then runs without
    // switching anything.
    const auto allowSnorbels = [list](bool allowed) {
        if (list == nullptr) return;
        list->SetInitialCharacterButtonState(allowed);
        list->ToggleCharacterButtons(allowed);
    };
    TutorialSwipeWithDescriptionContainer& hand = *_canvas->SwipeWithDescriptionContainer;
    hand.Enable(_step->BackgroundColor, *_button);
    hand.SetDescriptionText(dynamic_cast<const TutorialPlayerFeedDragDefinition*>(_step)->LocalizationKey);
    // A drag may already be under way when the step begins, so the first state is set here, and
    // FadeWhile follows the changes from then on.
    hand.SetDragActive(!swipes->IsDragging());
    hand.FadeWhile([swipes] { return swipes != nullptr && swipes->IsDragging(); });
    allowSnorbels(false);
    const GiveBack snorbels{[allowSnorbels] { allowSnorbels(true); }};
    // The starting index is read below, so the first page has to be there before that.
    co_await Until([list] { return list == nullptr || !list->IsAwaitingFirstPage(); });
    // Remembered for the end: whether the control was still within reach when the waiting for the
    // first page was over.
    const bool hasAnswerCome = _button != nullptr && IsReady();

    SceneObject* listener = SceneObject::Create("Swiping", &_canvas->Owner());
    const auto isSwiped = std::make_shared<bool>();
    swipes->OnSwipeForward.Add(*listener, [isSwiped] { *isSwiped = true; });
    const int first = list != nullptr ? list->CurrentDataIndex() : 0;
    // Either sign is enough: a forward swipe, or an index above the starting one. From index 0,
    // reaching 1 counts, while staying at 0 does not.
    const auto isNextPostSeen = [=] {
        return *isSwiped || (list != nullptr && list->CurrentDataIndex() > first);
    };
    co_await WaitFor(isNextPostSeen);
    listener->Destroy();
    hand.Disable();
    // Asked again, because WaitFor also ends when the control has gone.
    if (isNextPostSeen()) co_return;
    // The rest is about the next post: without one the tutorial is complete. Who has left before the server answered
    // has seen nothing of it.
    auto& tutorials = Container::App().Get<TutorialService>();
    // Has to come before AbandonTutorial, which empties the current id and destroys the canvas
    // this routine runs on.
    if (hasAnswerCome) TutorialService::SetTutorialComplete(tutorials.CurrentTutorialId());
    tutorials.AbandonTutorial();
    co_await NextFrame(); // which does not come
}

}
