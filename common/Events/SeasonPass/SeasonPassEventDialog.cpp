/*
 * Shows a season pass as a scrolling track of step panels and keeps it matched to the organizer,
 * which owns the progress. SetUpDialog has to find that organizer first; it then builds the panels
 * once, and UpdateAllPanels only refreshes them afterwards. OnFrame compares premium and expiry
 * with what was last drawn, refreshes on a change and ties the dialog to a running tutorial.
 * Popups, tutorial stages and offers call back later, so their callbacks first check that the
 * dialog, and where they need it the pass, still exists.
 */
#include "common/Events/SeasonPass/SeasonPassEventDialog.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/Showing.h"
#include "common/Events/SeasonPass/SeasonPassEventPanels.h"
#include "common/Events/SeasonPass/SeasonPassSideDialogs.h"
#include "common/Popups/PopupManager.h"
#include "common/Purchases/Shops.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Widgets/ScrollTargets.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

constexpr float ScrollSeconds = 1, TutorialPause = 0.5f;
constexpr int FirstStepStage = 3, ChasePrizeStage = 4; // of the pass's tutorial

// Does nothing without a running tutorial, so OpenDialog and SnapToPosition can call it in
// ordinary play as well.
static void AdvanceTutorial() {
    if (TutorialManager::IsRunning()) TutorialManager::Instance()->DoManualAdvance();
}

SeasonPassEventOrganizer* SeasonPassEventDialog::Pass() const {
    return _pass;
}

// The callback also stays silent when the dialog lives on but its pass is gone. Operations wrapped
// here, such as ShowPurchaseReminderDialog, can therefore dereference Pass() without a check of
// their own.
SeasonPassEventDialog::Action SeasonPassEventDialog::Later(void (SeasonPassEventDialog::*operation)()) {
    return [self = Ref(this), operation] {
        if (self != nullptr && self->Pass() != nullptr) (self.Get()->*operation)();
    };
}

void SeasonPassEventDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    BaseEventDialog::SetUpDialog(eventID, originIcon);
    // The id of another kind of event gives null here, and the dialog is destroyed before it has
    // any panels.
    _pass = dynamic_cast<SeasonPassEventOrganizer*>(Organizer());
    if (Pass() == nullptr) return DestroyDialog(true);
    CreatePanels(*Pass());
    UpdateAllPanels();
    ShopPageController* shop = ShopPageController::Instance();
    if (shop != nullptr && !Pass()->Progress().IsVipActive) shop->OnPassStart_SetActiveSeasonPassPanel();
}

void SeasonPassEventDialog::CreatePanels(SeasonPassEventOrganizer& pass) {
    SceneObject* track = _eventScrollView->Content();
    if (!pass.EventData().LoopingEventSteps().empty()) {
        _loopingPanel = Instantiate(*_loopingPrizePanel, track);
        _loopingPanel->SetUpPanel(pass, _chestDescriptionManager);
    }
    const auto& steps = pass.EventData().SeasonPassEventSteps();
    _stepPanels.resize(steps.size());
    // The looping prize is already in the track, so going backwards puts step 0 last, at the
    // bottom. Three steps give the order loop, 2, 1, 0, while _stepPanels stays indexed by step.
    // The test comes before the decrement because the counter is unsigned.
    for (size_t step = steps.size(); step-- > 0;) {
        SeasonPassEventStepPanel* panel = _stepPanels[step] = Instantiate(*_eventStepPanelTemplate, track);
        panel->Owner().SetName(_eventStepPanelTemplate->Name() + ToText(int(step)));
        panel->SetUpPanel(pass, int(step), *this, _chestDescriptionManager);
        // Only free rewards are searched. As the walk goes down, chase prizes on steps 4 and 9
        // leave the panel of step 4 here.
        if (std::ranges::any_of(steps[step].StepRewards, &EventRewardParameter::IsChasePrize))
            _chasePanel = panel;
    }
}

// A running tutorial outranks expiry: the activate button may then show even after the end, and
// the claim-all button stays hidden. _showsVip and _showsEnd keep what was drawn, for OnFrame to
// compare.
void SeasonPassEventDialog::UpdateAllPanels() {
    const bool isTutorial = TutorialManager::IsRunning();
    _showsVip = Pass()->Progress().IsVipActive;
    _showsEnd = Pass()->IsExpired();
    Show(_activateButton, !_showsVip && (isTutorial || !_showsEnd));
    Show(_activeButton, _showsVip && !isTutorial && !_showsEnd);
    Show(_claimAllButton, _showsEnd && !isTutorial);
    Show(_timer, !_showsEnd);
    for (SeasonPassEventStepPanel* panel : _stepPanels) panel->UpdateStatus();
    if (_loopingPanel != nullptr) _loopingPanel->UpdateStatus();
}

void SeasonPassEventDialog::OpenDialog() {
    BaseEventDialog::OpenDialog();
    const SeasonPassEventOrganizer* pass = Pass();
    if (pass == nullptr) return;
    // A height of 0 counts as not scrolled yet, so coming back from the instructions keeps the
    // place the player had scrolled to. The cap is for a finished track: index 30 among 30 panels
    // becomes 29.
    if (_eventScrollView->Content()->GetRect()->AnchoredPosition().y == 0)
        FocusViewOnStep(
            *_stepPanels[std::min(size_t(pass->GetCurrentEventStepIndex()), _stepPanels.size() - 1)], true);
    AdvanceTutorial();
    if (pass->EventInstance().ShouldRemindVipPurchase() && !pass->IsExpired()) {
        PopupManager::Instance()->AddPopupToQueue(
            pass->EventData().PurchaseReminderDialogKey(), [self = Ref(this)] { return self != nullptr; },
            Later(&Self::ShowPurchaseReminderDialog), true, true);
    }
    AnalyticsManager::Instance()->SendEventSeasonPassOpen(pass->EventData().AnalyticsID(),
                                                          pass->Progress().IsVipActive);
}

void SeasonPassEventDialog::OnFrame() {
    BaseEventDialog::OnFrame();
    const SeasonPassEventOrganizer* pass = Pass();
    if (pass == nullptr) return CloseDialog();
    if (pass->Progress().IsVipActive != _showsVip || pass->IsExpired() != _showsEnd) UpdateAllPanels();
    // The order of the tests matters: the flag is spent only once a tutorial runs, so one that
    // starts while the dialog is open is still followed, and its listeners are added once.
    if (TutorialManager::IsRunning() && !std::exchange(_didAddTutorialListener, true)) FollowTutorial();
}

// ---- the view

void SeasonPassEventDialog::FocusViewOnStep(const SeasonPassEventStepPanel& panel, bool doImmediately) {
    if (doImmediately) return ScrollTargets::JumpTo(*_eventScrollView, panel.Owner());
    StartRoutine(SnapToPosition(ScrollTargets::PlaceFor(*_eventScrollView, panel.Owner())));
}

void SeasonPassEventDialog::FocusOnChasePanel() {
    if (_chasePanel != nullptr) return FocusViewOnStep(*_chasePanel, false);
    // Without a chase panel there is nothing to scroll to, but the tutorial still needs the
    // advance that ends the routine.
    StartRoutine(SnapToPosition(std::nullopt));
}

// A null height skips the scrolling and keeps the pause. FocusViewOnStep without doImmediately
// ends here too, so it also moves a running tutorial on.
Routine SeasonPassEventDialog::SnapToPosition(std::optional<float> height) {
    UIRect& content = *_eventScrollView->Content()->GetRect();
    const float from = content.AnchoredPosition().y;
    if (height)
        co_await Tween(ScrollSeconds, Easing::Linear,
                       [&](float t) { content.SetAnchoredPosition({0, Lerp(from, *height, t)}); });
    co_await Seconds(TutorialPause);
    AdvanceTutorial();
}

void SeasonPassEventDialog::FollowTutorial() {
    TutorialManager& tutorial = *TutorialManager::Instance();
    DisableCloseButtons();
    // Also when the pass is gone by then.
    tutorial.TutorialEndAddListener([self = Ref(this)] {
        if (self != nullptr) self->EnableCloseButtons();
    });
    tutorial.TutorialStageEndAddListener(ChasePrizeStage, Later(&Self::FocusOnChasePanel));
    // Its words promise the step, also to whoever goes no further.
    tutorial.TutorialStageStartAddListener(FirstStepStage, [self = Ref(this)] {
        if (self != nullptr && self->Pass() != nullptr) self->Pass()->CompleteFirstStep();
    });
    // OnFrame does not watch the tutorial, so the step completed above and the buttons chosen for
    // a tutorial need these two refreshes.
    tutorial.TutorialStageEndAddListener(FirstStepStage, Later(&Self::UpdateAllPanels));
    tutorial.TutorialEndAddListener(Later(&Self::UpdateAllPanels));
}

// ---- the buttons

void SeasonPassEventDialog::ShowPurchaseReminderDialog() {
    SeasonPassEventOrganizer& pass = *Pass();
    // Read before the record moves on below. The record is saved before the dialog is created, so
    // it has moved on even if no dialog comes up.
    const int number = pass.EventInstance().GetReminderIndex();
    pass.Progress().LastVipReminderIndex = pass.Progress().LastCompletedStepIndex;
    pass.EventInstance().Save();
    auto* reminder =
        As<SeasonPassEventPurchaseReminderDialog>(EventDialogFactory::Instance()->CreateEventDialog(
            pass.EventData().PurchaseReminderDialogKey(), _eventID, _originIcon, false));
    if (reminder == nullptr) return;
    reminder->SetReminderIndex(number);
    reminder->OnFinishReminder = Later(&Self::OnActivateButtonPress);
}

void SeasonPassEventDialog::OnActivateButtonPress() {
    PremiumPassUnlockDialog* offer = PremiumPassUnlockDialog::Instance();
    if (offer == nullptr) return;
    offer->Offer(_eventID, {.analyticsItemType = _analyticsItemType,
                            .analyticsItemName = _analyticsItemName,
                            .analyticsSubsource = _analyticsSubsource,
                            .isNested = true,
                            .onActivatePremium = Later(&Self::UnlockVIPPass)});
    // FollowTutorial may have disabled them. Once the offer is made, the dialog can be closed even
    // while the tutorial runs.
    EnableCloseButtons();
}

void SeasonPassEventDialog::OnInfoButtonPress() {
    // This dialog is hidden and not closed, because the instructions reopen the same object
    // through OpenDialog.
    EventDialogFactory::Instance()->OpenSeasonPassInstructionDialog(_eventID, Later(&Self::OpenDialog));
    HideDialog(true);
}

void SeasonPassEventDialog::OnClaimAllRewards() {
    // Taken before CloseDialog, so that the claim does not have to read a member of a dialog that
    // is closing.
    const Ref<SeasonPassEventOrganizer> pass = Pass();
    CloseDialog();
    if (pass != nullptr) pass->CollectAllRewards();
}

// The references that SetUpDialog and CreatePanels fill at run time, such as _pass and
// _stepPanels, are not listed.
DESCRIBE(SeasonPassEventDialog) {
    Field<&Self::_eventScrollView>();
    Field<&Self::_activateButton>();
    Field<&Self::_activeButton>();
    Field<&Self::_claimAllButton>();
    Field<&Self::_timer>();
    Field<&Self::_eventStepPanelTemplate>();
    Field<&Self::_loopingPrizePanel>();
    Field<&Self::_analyticsItemType>();
    Field<&Self::_analyticsItemName>();
    Field<&Self::_analyticsSubsource>();
    Operation<&Self::OnActivateButtonPress>();
    Operation<&Self::UpdateAllPanels>();
    Operation<&Self::OnInfoButtonPress>();
    Operation<&Self::OnClaimAllRewards>();
}

}
