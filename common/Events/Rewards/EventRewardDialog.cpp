/*
 * Shows the player's rewards as icons and, once they are accepted, sends them to the counters in
 * the menu. SetUpDialog stores the rewards and builds hidden icons; from then on animator states
 * and code take turns, a state calling a listener and the code answering with the next trigger.
 * The same rewards are tracked twice, in _cargo and in _unlanded, and both shrink as icons leave
 * or arrive. What is left in them when the dialog ends is settled in OnDoneDestroyDialog. The
 * tapped variant puts a reveal before the claim and leaves its icons in place, and the chest
 * variant dresses its chest before the common set-up.
 */
#include "common/Events/Rewards/EventRewardDialog.h"

#include "common/Events/EventManager.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Events/Screens/Showing.h"
#include "common/Events/Screens/X2MultiplierTimer.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Layout/LineLayout.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

namespace {

void PlayOnce(const std::string& sound, bool loop = false) {
    if (!sound.empty()) SoundManager::TryPlaySingle(sound, loop);
}

void FlyCoins(int amount, Vector3 from) {
    // The menu is looked up at each call instead of being captured, so coins that arrive after it
    // has gone are simply not counted on screen.
    const auto count = [](int coins) {
        if (MainMenuMetaController* menu = MainMenuMetaController::Instance())
            menu->AddToCoinText(coins, true);
    };
    const auto complete = [] {
        if (MainMenuMetaController* menu = MainMenuMetaController::Instance()) menu->CoinsCompleted();
    };
    RewardUIManager* flights = RewardUIManager::Instance();
    const RewardUIManager::CoinFlight flight{
        .onCoinCollect = count, .onComplete = complete, .position = from, .showText = true};
    // Without a flight manager, or when it starts no flight, the whole amount goes to the counter
    // in one step through the same callback.
    if (flights == nullptr || flights->SpawnCoinReward("default", amount, flight) == nullptr) count(amount);
}

// Makes the part of the menu that belongs to a reward react to its arrival. Coins and lives return
// early; the other types end at one of the two menu buttons.
void OnLanded(const EventRewardParameter& reward) {
    using enum EventRewardType;
    const EventRewardType type = reward.EventReward;
    if (type == Coins) {
        if (MainMenuMetaController* menu = MainMenuMetaController::Instance()) menu->UpdateCoinsText();
        return;
    }
    if (type == Lives || type == InfiniteLives) {
        NewLivesTimerManager::Instance()->UpdateState_Flourish();
        return;
    }
    // There is no return here: a multiplier starts its timer and then makes the level button
    // flourish as well.
    if (type == x2Multiplier && X2MultiplierTimer::Instance() != nullptr)
        X2MultiplierTimer::Instance()->StartTimer();
    if (MainMenuMetaController* menu = MainMenuMetaController::Instance())
        type == GreenCash || type == IdleSkin ? menu->FlourishIdleButton() : menu->FlourishLevelButton();
}

}

void IEventRewardDialog::SetUpChestDialog(EventRewardDialogDone onDoneAction,
                                          const EventRewardList& rewardsToGive,
                                          const LocalisedText& titleText,
                                          const RewardFlyToInfos& rewardFlyToInfos, bool animateMenuBar,
                                          std::string_view, ChestRewardType, std::string_view sourceKey) {
    // The chest's set key and type are dropped, so a caller can use the chest form of the call on
    // a dialog that has no chest.
    SetUpDialog(std::move(onDoneAction), rewardsToGive, titleText, rewardFlyToInfos, animateMenuBar,
                sourceKey);
}

void IEventRewardDialog::GiveCurrency3Rewards(BaseEventRewardIcon& rewardIcon) {
    EventManager::RewardsHandler()->GiveCurrency3Reward(rewardIcon, {});
}

// ---- the standard dialog

void EventRewardDialog::OnCreated() {
    // All rows start hidden, and SetUpRewards shows just those that receive an icon.
    for (const HorizontalLayout* row : _rewardRows) Show(row, false);
    IEventRewardDialog::OnCreated();
    if (AnimatorStateHandler* states = _eventRewardDialogAnimatorStateHandler) {
        states->AddListener(int(AnimatorStates::PopulateRewards), this, &Self::OnPopulateAnimateInRewards);
        states->AddListener(int(AnimatorStates::Done), this, &Self::OnDoneDestroyDialog);
    }
}

void EventRewardDialog::SetUpDialog(EventRewardDialogDone onDoneAction, const EventRewardList& rewardsToGive,
                                    const LocalisedText& titleText, const RewardFlyToInfos& rewardFlyToInfos,
                                    bool animateMenuBar, std::string_view) {
    _onDoneAction = std::move(onDoneAction);
    // _rewards stays whole for the done callback, while _unlanded loses an entry whenever a reward
    // has reached its counter.
    _unlanded = _rewards = rewardsToGive;
    _cargo = Cargo(_rewards);
    _rewardFlyToInfos = rewardFlyToInfos;
    _animateMenuBar = animateMenuBar;
    _isAccepted = false;
    Write(_eventTitleText, titleText);
    SetUpRewards(); // which may leave fewer
    Write(_rewardText, _rewardString, {_rewards.size()});
}

// The row follows from the icons made so far, not from the reward's index, so a reward without a
// template leaves no gap. With 3 icons per row, the sixth icon goes to row 5 / 3 = 1. With two
// rows a seventh finds 6 / 3 = 2 and ends the loop; it gets no icon but stays in _cargo and
// _unlanded until the dialog ends. _maxIconsPerRow must be above zero.
void EventRewardDialog::SetUpRewards() {
    for (const EventRewardParameter& reward : _rewards) {
        const size_t row = _rewardIcons.size() / size_t(_maxIconsPerRow);
        if (row >= _rewardRows.size()) break;
        if (BaseEventRewardIcon::TemplateOf(reward) == nullptr) continue;
        Show(_rewardRows[row], true);
        BaseEventRewardIcon* icon = BaseEventRewardIcon::CreateUnscaled(reward, _rewardRows[row]->Owner());
        icon->ImmediatelyHideIcon();
        _rewardIcons.push_back(icon);
    }
}

void EventRewardDialog::OpenDialog() {
    _eventRewardDialogAnimator->SetTrigger(_showRewardDialogTrigger);
    PlayOnce(_dialogShowSfx);
    IEventRewardDialog::OpenDialog();
}

// Shows one icon every 0.1 seconds and allows the claim only after the last, so three icons delay
// it by about 0.3 seconds. Each icon is tested when its turn comes, because it may have been
// destroyed during the waits.
Routine EventRewardDialog::AnimateInRewards() {
    for (size_t i = 0; i < _rewardIcons.size(); i++) {
        if (_rewardIcons[i] != nullptr) _rewardIcons[i]->ShowIcon(false);
        co_await Seconds(0.1f);
    }
    _eventRewardDialogAnimator->SetTrigger(_allowRewardClaimTrigger);
}

void EventRewardDialog::PlaySFXAnimationEvent(const std::string& sfxName) {
    if (!sfxName.empty()) SoundManager::TryPlayRestart(sfxName);
}

// Walks the grid breadth first from the last icon, going up and to the left. With 5 icons in rows
// of 3 it starts at 4, which adds 2 (the end of the row above) and 3; then 2 adds 1, and 3 adds 0,
// giving 4, 2, 3, 1, 0.
std::vector<int> EventRewardDialog::ShimmerOrder(int iconCount, int iconsPerRow) {
    if (iconCount == 0) return {};
    std::vector<int> order{iconCount - 1};
    // Indexes above the first row come out negative and are dropped. An icon can be reached both
    // from its right and from below, so without the count it would shimmer twice.
    const auto visit = [&](int index) {
        if (index >= 0 && std::ranges::count(order, index) == 0) order.push_back(index);
    };
    // The list is both the queue and the result. It grows inside the loop, so it must be walked by
    // index: an iterator could become invalid when the vector reallocates.
    for (size_t next = 0; next < order.size(); next++) {
        const int index = order[next], column = index % iconsPerRow;
        // From a short last row to the end of the one above.
        visit(next == 0 ? index - column - 1 : index - iconsPerRow);
        if (column > 0) visit(index - 1);
    }
    return order;
}

Routine EventRewardDialog::ShimmerIcons() {
    for (const int index : ShimmerOrder(int(_rewardIcons.size()), _maxIconsPerRow)) {
        // Tested again after each wait, so that the shimmer stops once the player has accepted and
        // the icons begin to leave.
        if (_isAccepted) co_return;
        if (BaseEventRewardIcon* icon = _rewardIcons[size_t(index)]) icon->Shimmer();
        co_await Seconds(_rewardIconShimmerDelay);
    }
}

bool EventRewardDialog::BeginAccepting() {
    // The exchange sets the flag and reads its old value in one step, so a second tap neither
    // repeats the sound nor starts a second FlyRewards.
    if (std::exchange(_isAccepted, true)) return false;
    _eventRewardDialogAnimator->SetTrigger(_waitForFlyingRewardsTrigger);
    PlayOnce(_acceptRewardSfx);
    return true;
}

void EventRewardDialog::AcceptRewards() {
    if (!BeginAccepting()) return;
    for (HorizontalLayout* row : _rewardRows)
        row->SetEnabled(false); // icons keep their places while others leave
    StartRoutine(FlyRewards());
}

// With a list of targets, every icon goes through Fly and the exit waits until nothing is in
// flight. With an empty list the icons hide where they are, 0.1 seconds suffice, and their rewards
// stay in _cargo and _unlanded for OnDoneDestroyDialog.
Routine EventRewardDialog::FlyRewards() {
    const bool flies = !_rewardFlyToInfos.empty();
    for (BaseEventRewardIcon* icon : _rewardIcons) {
        if (icon != nullptr) flies ? Fly(*icon) : icon->HideIcon(false);
    }
    co_await (flies ? Until([this] { return !HasFlyingRewards(); }) : Seconds(0.1f));
    _eventRewardDialogAnimator->SetTrigger(_exitRewardDialogTrigger);
}

// The dialog waits until its rows are empty, so every icon must leave, with or without a place to go to.
void EventRewardDialog::Fly(BaseEventRewardIcon& icon) {
    // A copy, because the icon may be destroyed before the last use below and the landing callback
    // keeps the reward still longer.
    const EventRewardParameter reward = icon.RewardParameters();
    const auto target =
        std::ranges::find(_rewardFlyToInfos, reward.EventReward, &EventRewardTypeFlyToInfo::RewardType);
    SceneObject* destination = target != _rewardFlyToInfos.end() ? target->Destination.Get() : nullptr;

    if (reward.EventReward == EventRewardType::Coins) {
        // FlyCoins does its own counting, so coins must not be landed again at the end. This
        // removes all equal coin rewards at once; a second equal icon finds none left here and
        // still sends its own coins.
        std::erase(_unlanded, reward);
        FlyCoins(reward.RewardQuantity, icon.Owner().Position());
        _cargo.Land(reward);
        return icon.HideAndDestroy();
    }
    if (reward.EventReward == EventRewardType::Currency_3) {
        // The handler may destroy the icon or move it to another parent. In either case it has
        // taken the icon over, and this method must not touch it again; the null test comes first
        // because the owner of a destroyed icon cannot be asked. The reward then stays in _cargo
        // and _unlanded until the dialog ends.
        const Ref<BaseEventRewardIcon> handed = &icon;
        const SceneObject* row = icon.Owner().Parent();
        GiveCurrency3Rewards(icon);
        if (handed == nullptr || icon.Owner().Parent() != row) return;
    }
    // An arrival may come after the dialog has gone or has already settled its leftovers. Only a
    // reward still in _unlanded is landed, and it is removed first, so the menu reacts once for
    // each. Of two equal rewards, each arrival removes one.
    const auto land = [self = Ref(this), reward] {
        if (self == nullptr) return;
        const auto own = std::ranges::find(self->_unlanded, reward);
        if (own == self->_unlanded.end()) return;
        self->_unlanded.erase(own);
        OnLanded(reward);
    };
    if (destination != nullptr) {
        icon.BeginFlyToEndPoint(destination, land);
        // The cargo is landed as soon as the flight begins, while the menu's reaction waits for
        // the arrival. Without a destination both happen at once below.
        return _cargo.Land(reward);
    }
    icon.HideAndDestroy();
    _cargo.Land(reward);
    land();
}

// Coins fly without an icon in the rows, so the flight manager is asked too. A row counts as busy
// as long as it has any child.
bool EventRewardDialog::HasFlyingRewards() {
    const RewardUIManager* flights = RewardUIManager::Instance();
    return (flights != nullptr && flights->HasActiveRewards()) ||
           std::ranges::any_of(_rewardRows,
                               [](const HorizontalLayout* row) { return row->Owner().ChildCount() > 0; });
}

// The callback may destroy the dialog, so all that is needed afterwards is copied to locals first.
// Emptying _onDoneAction and _unlanded makes a second call harmless to the event, for instance
// when CloseDialog is followed by the Done state: the callback runs once.
void EventRewardDialog::OnDoneDestroyDialog() {
    const Ref<EventRewardDialog> self = this;
    const Cargo cargo = _cargo;
    const bool fliesNext = _nextRewardPresentationType == EventRewardPresentationType::SLOTTED;
    const EventRewardList unlanded = std::exchange(_unlanded, {});
    if (const EventRewardDialogDone done = std::exchange(_onDoneAction, {}))
        done(_nextRewardPresentationType, _rewards, EventRewardDialogDoneStatus::NONE);
    cargo.Land();
    // With SLOTTED the leftovers get no reaction from the menu here, though their cargo has been
    // landed. Otherwise, of two rewards with one already landed, just the other is handled.
    if (!fliesNext) std::ranges::for_each(unlanded, OnLanded);
    if (self != nullptr) DestroyDialog(false);
}

// ---- tapped open

void InteractableEventRewardDialog::SetUpDialog(EventRewardDialogDone onDoneAction,
                                                const EventRewardList& rewardsToGive,
                                                const LocalisedText& titleText,
                                                const RewardFlyToInfos& rewardFlyToInfos, bool animateMenuBar,
                                                int stepIndex, std::string_view sourceKey) {
    // Picks the inherited overload by its six arguments. That one calls the virtual SetUpRewards,
    // so the icons still go to this class's own parents.
    SetUpDialog(std::move(onDoneAction), rewardsToGive, titleText, rewardFlyToInfos, animateMenuBar,
                sourceKey);
    _inputButton->click.Add(this, &Self::OnRevealRewards);
    // Keeps an early tap from sending the input trigger before the animator has reached Idle.
    _inputButton->SetInteractable(false);
    Write(_actionText, _actionString);
    Write(_tapToClaimText, _tapToClaimString);
    Show(_actionText, true);
    Show(_tapToClaimText, false);
    Show(_rewardText, false);

    AnimatorStateHandler& states = *_eventRewardDialogAnimatorStateHandler;
    states.AddListener(int(AdditionalAnimatorStates::RevealComplete), this, &Self::RevealStateComplete);
    states.AddListener(int(AnimatorStates::ShowRewardDialog), [this, stepIndex] {
        _eventRewardDialogAnimator->SetInteger(_stepStartIntName, stepIndex);
    });
    // In this class only this listener turns the button on. OnRevealRewards turns it off, so the
    // tap that claims has to wait until Idle is entered again.
    states.AddListener(int(AnimatorStates::Idle), [this] { _inputButton->SetInteractable(true); });
}

// Each reward keeps the place of its index, so one without an icon leaves its parent hidden and
// the next does not move up. The loop runs over the parents rather than the rewards in order to
// hide the unused ones: with four parents and two rewards, parents 2 and 3 are hidden. Rewards
// beyond the last parent get no icon.
void InteractableEventRewardDialog::SetUpRewards() {
    for (size_t i = 0; i < _rewardParents.size(); i++) {
        const size_t row = i / size_t(_maxIconsPerRow);
        if (row < _rewardRows.size() && i < _rewards.size()) Show(_rewardRows[row], true);
        BaseEventRewardIcon* icon =
            i < _rewards.size() ? BaseEventRewardIcon::Create(_rewards[i], *_rewardParents[i]) : nullptr;
        Show(_rewardParents[i], icon != nullptr);
        if (icon == nullptr) continue;
        icon->ImmediatelyHideIcon();
        _rewardIcons.push_back(icon);
    }
}

void InteractableEventRewardDialog::OnRevealRewards() {
    _eventRewardDialogAnimator->SetTrigger(_onInputTrigger);
    PlayOnce(_actionSfx, _loopActionSfx);
    _inputButton->SetInteractable(false);
}

void InteractableEventRewardDialog::RevealStateComplete() {
    Show(_actionText, false);
    Show(_tapToClaimText, true);
    // The same button first reveals and then claims. If the old listener stayed, the claiming tap
    // would also send the input trigger and play the action sound again.
    _inputButton->click.Remove(this, &Self::OnRevealRewards);
    _inputButton->click.Add(this, &Self::AcceptRewards);
    _eventRewardDialogAnimator->SetTrigger(_startPopulateRewardsTrigger);
    // A looping sound would go on after the reveal; one that plays once is left to finish.
    if (_loopActionSfx) SoundManager::Instance()->Stop(_actionSfx);
    PlayOnce(_rewardShowSfx);
}

// Does not start AnimateInRewards: here ShowRewardsAnimationEvent brings in the icons all
// together, so the claim can be allowed at once.
void InteractableEventRewardDialog::OnPopulateAnimateInRewards() {
    Show(_rewardText, true);
    _eventRewardDialogAnimator->SetTrigger(_allowRewardClaimTrigger);
}

void InteractableEventRewardDialog::ShowRewardsAnimationEvent() {
    for (BaseEventRewardIcon* icon : _rewardIcons)
        icon->ShowIcon(false, BaseEventRewardIcon::IdleSparkleType::GLOW);
    DiagonalRewardShimmer();
}

// ---- out of a chest

void ChestEventRewardDialog::SetUpChestDialog(EventRewardDialogDone onDoneAction,
                                              const EventRewardList& rewardsToGive,
                                              const LocalisedText& titleText,
                                              const RewardFlyToInfos& rewardFlyToInfos, bool animateMenuBar,
                                              std::string_view chestSetKey, ChestRewardType chestType,
                                              std::string_view sourceKey) {
    // The loop does not stop at a match, so if several sets fit the key, ignoring case, the last
    // one that has this chest type decides the look. If none fits, the chest keeps the look it
    // had.
    for (const GachaBoxComponentSet& set : _chestLibrary->GachaBoxComponentSets) {
        const GachaBoxComponents* look =
            EqualsIgnoreCase(set.SetKey, chestSetKey) ? set.GetGachaComponents(chestType) : nullptr;
        if (look != nullptr) _chest->Init(look->Visuals, "");
    }
    SetUpDialog(std::move(onDoneAction), rewardsToGive, titleText, rewardFlyToInfos, animateMenuBar,
                sourceKey);
}

DESCRIBE(EventRewardTypeFlyToInfo) {
    Field<&Self::RewardType>();
    Field<&Self::Destination>();
}

DESCRIBE(IEventRewardDialog) {}

// What belongs to a single showing, such as _rewards, _unlanded and _isAccepted, is not listed,
// since SetUpDialog fills it.
DESCRIBE(EventRewardDialog) {
    Field<&Self::_eventRewardDialogAnimator>();
    Field<&Self::_eventRewardDialogAnimatorStateHandler>();
    Field<&Self::_showRewardDialogTrigger>();
    Field<&Self::_allowRewardClaimTrigger>();
    Field<&Self::_exitRewardDialogTrigger>();
    Field<&Self::_waitForFlyingRewardsTrigger>();
    Field<&Self::_rewardIconShimmerDelay>();
    Field<&Self::_eventTitleText>();
    Field<&Self::_rewardText>();
    Field<&Self::_rewardString>();
    Field<&Self::_maxIconsPerRow>();
    Field<&Self::_rewardRows>();
    Field<&Self::_nextRewardPresentationType>();
    Field<&Self::_dialogShowSfx>();
    Field<&Self::_rewardShowSfx>();
    Field<&Self::_acceptRewardSfx>();
    Operation<&Self::AcceptRewards>();
    Operation<&Self::DiagonalRewardShimmer>();
    Operation<&Self::PlaySFXAnimationEvent>();
}

// OnRevealRewards and RevealStateComplete are not operations here, because the code itself
// attaches them to the button and to the animator state.
DESCRIBE(InteractableEventRewardDialog) {
    Field<&Self::_rewardParents>();
    Field<&Self::_onInputTrigger>();
    Field<&Self::_stepStartIntName>();
    Field<&Self::_startPopulateRewardsTrigger>();
    Field<&Self::_tapToClaimText>();
    Field<&Self::_actionText>();
    Field<&Self::_tapToClaimString>();
    Field<&Self::_actionString>();
    Field<&Self::_inputButton>();
    Field<&Self::_actionSfx>();
    Field<&Self::_loopActionSfx>();
    Operation<&Self::ShowRewardsAnimationEvent>();
}

DESCRIBE(ChestEventRewardDialog) {
    Field<&Self::_chestLibrary>();
    Field<&Self::_chest>();
}

}
