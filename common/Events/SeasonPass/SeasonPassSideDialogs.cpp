/*
 * Holds the dialogs around the season pass: the offer of the premium pass, the purchase reminder,
 * the list of rewards claimed at once, the starting screen and the instructions. The offer has the
 * most state: its occasion says where it was opened and what to call afterwards, and its purchase
 * state decides whether leaving it uses or keeps the paid moves. It outlives scenes, so it lets go
 * of its occasion when the scene changes. The other dialogs mostly arrange what they show and then
 * close.
 */
#include "common/Events/SeasonPass/SeasonPassSideDialogs.h"

#include "common/Adverts/AdsProviderBase.h"
#include "common/Analytics/AnalyticsManager.h"
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Rewards/EventRewardDialog.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/Showing.h"
#include "common/Events/SeasonPass/SeasonPassEventOrganizer.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Progression/PaidMoves.h"
#include "common/Purchases/IAPManager.h"
#include "common/Purchases/IAPShopItem.h"
#include "common/Rewards/MergedRewards.h"
#include "common/TutorialKit/TutorialHook.h"
#include "common/Widgets/TimerView.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

// ---- the premium pass

void EventDialogFactory::CreatePremiumPassUnlockDialog(std::string_view key,
                                                       const BaseEventOrganizer& organizer) {
    PremiumPassUnlockDialog* older = PremiumPassUnlockDialog::Instance();
    const auto* source = As<PremiumPassUnlockDialog>(DialogTemplate(key));
    // Nothing is made without a template or for a pass that isn't running. An existing dialog is
    // replaced only while the pass has not started; after that it stays.
    if (source == nullptr || !organizer.IsRunning() || (older != nullptr && organizer.IsStarted())) return;
    // The old one goes first, since a new one that finds the instance taken destroys itself in
    // OnCreated.
    if (older != nullptr) older->DestroyDialog(false);
    Instantiate(*source);
}

void PremiumPassUnlockDialog::OnCreated() {
    // A second dialog must stop here, before it registers any callbacks.
    if (!_instance.TakeOrDestroy(*this)) return;
    BaseEventDialog::OnCreated();
    _buyButton->SetPurchaseSuccessCallback([this] { OnPurchaseComplete(); });
    // However late the store approves it, it pays what is reached.
    _buyButton->SetPurchaseAttemptCallback([this] {
        // The reached premium rewards are worked out at the moment of the attempt, not when the
        // dialog opens, so progress made in between is included.
        if (const auto* pass = dynamic_cast<SeasonPassEventOrganizer*>(Organizer()))
            IAPManager::Instance()->SetOrder(_buyButton->ProductID, pass->GetReachedVipRewards());
    });
    Scenes::ActiveChanged().Add(*this, [this](Scene*, Scene*) { OnSceneChanged(); });
    Owner().KeepAcrossScenes();
}

void PremiumPassUnlockDialog::Offer(const std::string& eventID, Occasion occasion) {
    // The event is set first, because Organizer() is asked for that event's pass just below.
    SetUpDialog(eventID, nullptr);
    // The argument is moved from here on, so everything below reads _occasion.
    _occasion = std::move(occasion);
    if (auto* pass = dynamic_cast<SeasonPassEventOrganizer*>(Organizer())) {
        pass->PassPurchasedWithExtraMoves = _occasion.showExtraMovesRibbon;
        _buyButton->ProductID = pass->EventData().VipPassProductID();
        _buyButton->UpdateText();
        Show(_loopingStepsParent, !pass->EventData().LoopingEventSteps().empty());
    }
    _buyButton->SetIAPAnalytics(_occasion.analyticsItemType, _occasion.analyticsItemName,
                                _occasion.analyticsSource, _occasion.analyticsSubsource);
    // Without the ribbon the button is set to 0, so that moves from an earlier offer aren't sold
    // along with this one.
    _buyButton->Moves = _occasion.showExtraMovesRibbon ? _occasion.numExtraMoves : 0;
    Show(_extraMovesParent, _occasion.showExtraMovesRibbon);
    Write(_extraMovesText, "+" + ToText(_occasion.numExtraMoves));
    OpenDialog();
}

void PremiumPassUnlockDialog::OpenDialog() {
    BaseEventDialog::OpenDialog();
    // Reset at each opening, so a dialog that showed a purchase before begins with the offer
    // again.
    _dialogState = State::PRE_PURCHASE;
    Write(_upsellText,
          AdsProviderBase::InterstitialsAreEnabled() ? _freePlayerContentString : _paidPlayerContentString);
    UpdateView();
}

void PremiumPassUnlockDialog::OnFrame() {
    if (!IsDialogShowing()) return;
    BaseEventDialog::OnFrame();
    // Redrawn each frame, because the time runs down and the pass can expire while the dialog is
    // open.
    UpdateView();
}

void PremiumPassUnlockDialog::UpdateView() {
    const bool isBought = _dialogState == State::POST_PURCHASE;
    const BaseEventOrganizer* pass = Organizer();
    Show(_prePurchaseParent, !isBought);
    Show(_postPurchaseParents, isBought);
    // After the purchase the close buttons are off, which leaves the continue button as the way
    // out and lets it hand over the moves.
    isBought ? DisableCloseButtons() : EnableCloseButtons();
    // Without an organizer neither the offer nor the expired text is shown.
    const bool isSold = pass != nullptr && !pass->IsExpired();
    Show(_buyButton, isSold);
    Show(_timeLeft, isSold);
    if (isSold && _timeLeft != nullptr) _timeLeft->UpdateTimerText(pass->GetRemainingTime());
    Show(_expiredBlurbParent, pass != nullptr && !isSold);
}

// Moves for which no level waits are kept.
void PremiumPassUnlockDialog::OnPurchaseComplete() {
    _dialogState = State::POST_PURCHASE;
    const int moves = _buyButton->TakePaidMoves();
    // A purchase may be approved after the dialog was closed, or come from an offer without moves.
    // No level waits for them then, and all of them are kept.
    const bool isAwaited = IsDialogShowing() && _occasion.showExtraMovesRibbon;
    // The level gets as many as its offer has named.
    const int awaited = isAwaited ? std::min(moves, _occasion.numExtraMoves) : 0;
    // If 5 moves were paid and the offer named 3, the level is lent 3 and 2 are kept. The two
    // amounts always add up to what was paid.
    PaidMoves::Lend(awaited);
    PaidMoves::Keep(moves - awaited);
}

void PremiumPassUnlockDialog::OnContinueClicked() {
    if (_occasion.showExtraMovesRibbon) PaidMoves::Use(); // the level gets them now
    // Taking the callback out of the occasion does two things: it can't run twice, and HideDialog
    // finds it empty and so doesn't put the moves back as unused.
    if (const Action activate = std::exchange(_occasion.onActivatePremium, {})) activate();
    HideDialog();
}

void PremiumPassUnlockDialog::HideDialog() {
    // Occasion and state are emptied before any callback runs. A callback that hides or reopens
    // the dialog therefore doesn't meet the old ones.
    const Occasion occasion = std::exchange(_occasion, {});
    // Who closes it without going on keeps the moves.
    if (std::exchange(_dialogState, State::NONE) == State::POST_PURCHASE && occasion.onActivatePremium)
        PaidMoves::KeepUnused();
    if (occasion.onCloseDefault) occasion.onCloseDefault();
    BaseEventDialog::HideDialog();
    // A nested offer leaves the pass marked as open and the menu's input as it was, for whoever
    // opened it to settle.
    if (occasion.isNested) return;
    if (BaseEventOrganizer* pass = Organizer()) pass->SetDialogIsOpen(false);
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) menu->EnableMainMenuInput();
}

void PremiumPassUnlockDialog::OnSceneChanged() {
    // Emptied before hiding, so HideDialog calls nothing that belongs to the scene just left. An
    // empty occasion also doesn't count as nested unless that is its default.
    _occasion = {};
    if (IsDialogShowing()) HideDialog();
}

// ---- the reminder

void SeasonPassEventPurchaseReminderDialog::OnCreated() {
    BaseEventDialog::OnCreated();
    // The first screen is brought up by the same method that the button uses to go on.
    ProgressDialog();
}

void SeasonPassEventPurchaseReminderDialog::SetReminderIndex(int index) {
    // The index chooses the pair of texts and the last digit the screen: index 2 reads
    // UI_PP_PurchaseReminder_2_1 here and UI_PP_PurchaseReminder_2_2 below.
    Write(_screen1Text, LocalisedText(_stringTableName, Format("UI_PP_PurchaseReminder_{0}_1", index)));
    Write(_screen2Text, LocalisedText(_stringTableName, Format("UI_PP_PurchaseReminder_{0}_2", index)));
}

void SeasonPassEventPurchaseReminderDialog::ProgressDialog() {
    // The index is raised before it is compared. With two screens, 0 and 1 are shown and 2 closes
    // the dialog; an empty list closes it as soon as the index reaches 0.
    if (++_dialogStepIndex >= int(_stepParents.size())) return CloseDialog();
    for (size_t i = 0; i < _stepParents.size(); i++) Show(_stepParents[i], int(i) == _dialogStepIndex);
}

void SeasonPassEventPurchaseReminderDialog::CloseDialog() {
    // Copied first, so that it can still be called if closing takes this dialog and its members
    // away.
    const Action finish = OnFinishReminder;
    BaseEventDialog::CloseDialog();
    if (finish) finish();
}

// All that was claimed at once, each kind once.
class SeasonPassEventRewardDialog : public EventRewardDialog {
    DESCRIBED(SeasonPassEventRewardDialog, EventRewardDialog)

public:
    void OpenDialog() override {
        EventRewardDialog::OpenDialog();
        if (_itemsScrollView == nullptr) return;
        // A short list stands in the middle, a long one begins at the top.
        Canvas::UpdateAll();
        // Sizes are read only after the canvas update above, as the icons have just been added and
        // the old layout would give the wrong height.
        UIRect& content = *_itemsScrollView->Content()->GetRect();
        const float room = _itemsScrollView->Viewport()->GetRect()->Size().y;
        const bool isLong = content.Size().y > room;
        // In a room of 600, a list of 900 gets its pivot at the top and is raised by 300, so its
        // top edge meets the viewport's. A list of 400 keeps its pivot in the middle at 0. Both
        // count on the content being anchored at the middle of the viewport.
        content.SetPivot({content.Pivot().x, isLong ? 1 : 0.5f});
        content.SetAnchoredPosition({0, isLong ? room / 2 : 0});
    }

    // Nothing flies out of the list, whose edge would cut it off.
    void AcceptRewards() override {
        // When the base refuses to begin, the icons stay and no exit animation starts.
        if (!BeginAccepting()) return;
        for (BaseEventRewardIcon* icon : _rewardIcons) icon->HideIcon(false);
        _eventRewardDialogAnimator->SetTrigger(_exitRewardDialogTrigger);
    }

protected:
    void SetUpRewards() override {
        // Merging and removing come before the base's set-up, so that it works with the shortened
        // list. The extra lives limit is left out of this list, as it isn't shown as an item.
        _rewards = MergedRewards(_rewards);
        std::erase_if(_rewards, [](const EventRewardParameter& reward) {
            return reward.EventReward == EventRewardType::ExtraMaxLives;
        });
        EventRewardDialog::SetUpRewards();
    }

private:
    // Optional: without it the dialog opens as its base does, and the list isn't placed.
    Ref<ScrollView> _itemsScrollView;
};

// The first screen of a run. It may lead into a tutorial.
class SeasonPassEventStartingDialog : public BaseEventDialog {
    DESCRIBED(SeasonPassEventStartingDialog, BaseEventDialog)

public:
    // The key under which the tutorial's configuration carries the character's sprite.
    static constexpr const char* HeroCharacter = "HeroCharacter";

    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override {
        using enum SeasonPassEventDataAsset::IdleSkinLocation;
        BaseEventDialog::SetUpDialog(eventID, originIcon);
        // CENTER shows the layout for three characters alone. BEHIND shows the one for two
        // together with the one behind. Any other place, or no pass, shows only the one for two.
        const auto middle = Pass() != nullptr ? Pass()->EventData().GetMiddleCharacterLocation() : NONE;
        Show(_behindCharacterLayoutParent, middle == STARTING_DIALOG_BEHIND);
        Show(_twoCharacterLayoutParent, middle != STARTING_DIALOG_CENTER);
        Show(_threeCharacterLayoutParent, middle == STARTING_DIALOG_CENTER);
    }

    void OnStartButtonPress() {
        if (SeasonPassEventOrganizer* pass = Pass()) {
            // Cleared and saved at once, because the organizer goes by this flag when it says
            // whether the starting dialog should open.
            pass->Progress().ShowStartingDialog = false;
            pass->EventInstance().Save();
            // The tutorial is for a pass without a completed step; index 0 means that the first is
            // still in progress. It also needs a hook and a tutorial's name.
            if (_tutorialHook != nullptr && !_tutorialToPlay.empty() && pass->GetCurrentStepIndex() == 0)
                StartTutorial(pass->EventData());
            AnalyticsManager::Instance()->SendEventSeasonPassStart(pass->EventData().AnalyticsID());
        }
        // Closes even when there is no pass, so the player is never held here.
        CloseDialog();
    }

private:
    SeasonPassEventOrganizer* Pass() const { return dynamic_cast<SeasonPassEventOrganizer*>(Organizer()); }

    void StartTutorial(const SeasonPassEventDataAsset& pass) const {
        const SeasonPassSkinnableSpritesDictionary* sprites = EventManager::Instance()->SeasonPassSprites();
        const std::string& key = pass.TutorialCharacterSpriteKey();
        // A pass without a sprite of its own in the dictionary, or a missing dictionary, falls
        // back to the graphic set on this dialog.
        Sprite* hero = sprites != nullptr && sprites->HasTutorialCharacterSprite(key)
                           ? sprites->GetTutorialCharacterSprite(key)
                           : _heroGraphic.Get();
        TutorialDynamicConfig config;
        config.SetConfigurableGraphics({{HeroCharacter, hero}});
        // When the tutorial ends, the events are saved to the cloud, so what was done during it is
        // stored there too.
        _tutorialHook->StartTutorial(_tutorialToPlay, {.endEvent = [] { EventManager::SaveEventsToCloud(); },
                                                       .dynamicConfig = config});
    }

    Ref<SceneObject> _behindCharacterLayoutParent, _twoCharacterLayoutParent, _threeCharacterLayoutParent;
    Ref<Sprite> _heroGraphic;
    Ref<TutorialHook> _tutorialHook;
    std::string _tutorialToPlay;
};

class SeasonPassInstructionsDialog : public BaseEventDialog {
    DESCRIBED(SeasonPassInstructionsDialog, BaseEventDialog)

public:
    void OnContinueClicked() { CloseDialog(); }
};

// One of the things that the premium pass brings.
class PremiumPassOption : public Component {
    DESCRIBED(PremiumPassOption, Component)

protected:
    // Written once, when the component is created.
    void OnCreated() override { Write(_descriptionText, _itemDescription); }

private:
    Ref<Text> _descriptionText;
    LocalisedText _itemDescription;
};

// The occasion and the purchase state aren't registered: Offer and OpenDialog set them for each
// showing.
DESCRIBE(PremiumPassUnlockDialog) {
    Field<&Self::_buyButton>();
    Field<&Self::_expiredBlurbParent>();
    Field<&Self::_extraMovesParent>();
    Field<&Self::_extraMovesText>();
    Field<&Self::_loopingStepsParent>();
    Field<&Self::_prePurchaseParent>();
    Field<&Self::_postPurchaseParents>();
    Field<&Self::_upsellText>();
    Field<&Self::_timeLeft>();
    Field<&Self::_freePlayerContentString>();
    Field<&Self::_paidPlayerContentString>();
    Operation<&Self::OnContinueClicked>();
}
DESCRIBE(SeasonPassEventPurchaseReminderDialog) {
    Field<&Self::_stepParents>();
    Field<&Self::_stringTableName>();
    Field<&Self::_screen1Text>();
    Field<&Self::_screen2Text>();
    Operation<&Self::ProgressDialog>();
}
DESCRIBE(SeasonPassEventRewardDialog) {
    Field<&Self::_itemsScrollView>();
}
DESCRIBE(SeasonPassEventStartingDialog) {
    Field<&Self::_behindCharacterLayoutParent>();
    Field<&Self::_twoCharacterLayoutParent>();
    Field<&Self::_threeCharacterLayoutParent>();
    Field<&Self::_heroGraphic>();
    Field<&Self::_tutorialHook>();
    Field<&Self::_tutorialToPlay>();
    Operation<&Self::OnStartButtonPress>();
}
DESCRIBE(SeasonPassInstructionsDialog) {
    Operation<&Self::OnContinueClicked>();
}
DESCRIBE(PremiumPassOption) {
    Field<&Self::_descriptionText>();
    Field<&Self::_itemDescription>();
}

}
