/*
 * Plays the payout of rewards that the player's balance already contains. Present first cuts off
 * whatever is still being shown, then either leaves the rewards to a dialog or sends icons flying.
 * Each reward counts as one open item; when the last has landed, the panel closes after a short
 * delay and runs the close callback. Landings arrive later through callbacks, so each is tied to
 * the number of its presentation and does nothing once a newer one has begun.
 */
#include "app/RewardRoad/RewardRoadClaimPresentation.h"

#include "app/Navigation/DialogCommands.h"
#include "app/Navigation/RewardDialogs.h"
#include "app/Rewards/Flights/FlyingRewardIconManager.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Inventory/InventoryService.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

using Kinds = EventRewardParameterExtensions;

// An id without a step changes nothing: the current presentation goes on and the callback is not
// run.
void RewardRoadClaimPresentation::Setup(int rewardId, const SceneObject& icons, Action onCloseCallback) {
    if (const auto step = _rewardRoadService->GetReward(rewardId))
        Present(step->StepRewards, std::move(onCloseCallback), &icons);
}

void RewardRoadClaimPresentation::Present(const std::vector<EventRewardParameter>& rewards,
                                          Action onCloseCallback, const SceneObject* icons) {
    // These steps detach the previous presentation before anything new is shown. Stopping the
    // routines keeps a waiting CloseSoon from hiding the new content, the raised number turns away
    // late landings, and the cargo still under way is settled. The callback of a presentation cut
    // off this way is not run.
    StopAllRoutines();
    _presentations++;
    _cargo.Land();
    _content->SetActive(false);
    if (rewards.empty() || OpensDialog(rewards, onCloseCallback)) return;

    _onClose = std::move(onCloseCallback);
    for (SceneObject* part :
         {_coinsCounter, _keysCounter, _cashCounter, _ticketCounter, _eventBonusCounter, _eventBonusIncrease})
        part->SetActive(false);
    _content->SetActive(true);
    // Set in full before the loop, because a reward without quantity is counted off inside it at
    // once. With no coins and five keys the count goes from 2 to 1 immediately, and the keys take
    // it to 0; counting up along the way would reach 0 too early.
    _rewardTypesToCollect = int(rewards.size());
    for (int i = 0; i < int(rewards.size()); i++) {
        const EventRewardParameter& reward = rewards[size_t(i)];
        // Rewards beyond the last icon start from that one: with 3 children, reward index 4 uses
        // child 2. The object must have at least one child.
        if (icons != nullptr)
            _start->SetPosition(icons->Child(std::min(i, icons->ChildCount() - 1))->Position());
        const std::optional<Currency> currency = CurrencyOf(reward);
        reward.RewardQuantity <= 0 ? OnKindCollected()
        : currency                 ? FlyCurrency(*currency, reward)
                                   : FlyOther(reward);
    }
}

// When this returns true, the dialog has been given the callback and the counters here stay
// unused.
bool RewardRoadClaimPresentation::OpensDialog(const std::vector<EventRewardParameter>& rewards,
                                              const Action& onClose) const {
    // The pair is checked before the loop, which would pick just one of the two and leave the
    // other without a dialog.
    if (std::ranges::any_of(rewards, Kinds::IsBackgroundReward) &&
        std::ranges::any_of(rewards, Kinds::IsStickerReward)) {
        RewardDialogs::Instance()->InstantiateBackgroundAndStickerRewardDialog(
            rewards, [onClose](auto...) { onClose(); },
            EventDialogFactory::Instance()->GetRewardFlyToInfosForCurrentPage());
        return true;
    }
    // The first sticker, background or Snorbels reward decides; the command is given that one
    // alone.
    for (const EventRewardParameter& reward : rewards) {
        if (!Kinds::IsStickerReward(reward) && !Kinds::IsBackgroundReward(reward) &&
            !Kinds::IsSnorbelsReward(reward))
            continue;
        _openNewItemDialogCommand->Execute(reward, onClose);
        return true;
    }
    return false;
}

// The result pairs a reward with its counter and the way its icons fly; nullopt sends it to
// FlyOther. Coins and cash are bundled by their multipliers, while the rest keep one icon per
// unit, so 3 keys fly as 3 icons.
std::optional<RewardRoadClaimPresentation::Currency>
RewardRoadClaimPresentation::CurrencyOf(const EventRewardParameter& reward) const {
    const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    if (reward.EventReward == EventRewardType::Coins)
        return Currency{_coinsCounter, player.GetNumCoins(), RewardType::Coins, COIN_MULTIPLIER};
    if (reward.EventReward == EventRewardType::GreenCash)
        return Currency{_cashCounter, player.GetNumGreenCash(), RewardType::GreenCash, CASH_MULTIPLIER};
    if (reward.CustomReward == "Key")
        return Currency{_keysCounter, _inventoryService->KeyCurrency(), RewardType::Keys};
    if (reward.CustomReward == "Ticket")
        return Currency{_ticketCounter, _inventoryService->LastChanceCurrency(), RewardType::Custom};
    if (reward.CustomReward == "EventBonus")
        return Currency{_eventBonusCounter, _inventoryService->EventBonus(), RewardType::BonusScore};
    return std::nullopt;
}

void RewardRoadClaimPresentation::FlyCurrency(const Currency& currency, const EventRewardParameter& reward) {
    Text& text = *currency.counter->GetComponentInChildren<Text>(true);
    // The balance already includes the reward. It therefore goes into the cargo before the first
    // show(), which asks Cargo how much of that balance has landed.
    _cargo.Add({reward});
    const auto show = [&text, currency, reward] {
        text.SetText(ToText(Cargo::Landed(currency.balance, reward.EventReward, reward.CustomReward), "N0"));
    };
    currency.counter->SetActive(true);
    show();
    text.SetColor(_currencyDefaultColor);

    // Rounds up so that a remainder gets an icon too: 250 coins at 100 per icon make (250 + 99) /
    // 100 = 3.
    const int icons = (reward.RewardQuantity + currency.perIcon - 1) / currency.perIcon;
    // The number of icons still flying sits behind a shared pointer, so that copies of the
    // callback count down together. Only the last landing counts the reward off.
    const Action onLanding = WhileCurrent([=, this, &text, missing = std::make_shared<int>(icons)] {
        EventRewardParameter part = reward;
        part.RewardQuantity = currency.perIcon; // the last icon carries what is left
        _cargo.Land(part);
        show();
        text.SetColor(_currencyHighlightColor);
        if (currency.counter == _eventBonusCounter) _eventBonusIncrease->SetActive(true);
        if (--*missing == 0) OnKindCollected();
    });
    // This kind of flight is shared by custom rewards, so the reward's own name has to go along.
    if (currency.flight == RewardType::Custom) {
        _flyingRewardIconManager->StartFlyingIconsEffect(currency.flight, reward.CustomReward, icons,
                                                         onLanding);
    } else {
        _flyingRewardIconManager->StartFlyingIconsEffect(currency.flight, icons, onLanding);
    }
}

void RewardRoadClaimPresentation::FlyOther(const EventRewardParameter& reward) {
    Log::Info(
        Format("Claimed RR reward type: {0} no specific handling for this type. Using generic presentation.",
               reward.EventReward));
    _flyingRewardIconManager->StartFlyingIconsEffect(
        reward, WhileCurrent([this, hasLanded = std::make_shared<bool>()] {
            // Only the first landing counts, however often the effect calls back. A second one
            // would count off another reward that is still flying.
            if (!std::exchange(*hasLanded, true)) OnKindCollected();
        }));
}

// The number is captured when the action is wrapped: one wrapped in presentation 4 does nothing
// once _presentations is 5. The Ref check covers a component that has gone in the meantime.
RewardRoadClaimPresentation::Action RewardRoadClaimPresentation::WhileCurrent(Action action) {
    return
        [self = Ref<RewardRoadClaimPresentation>(this), number = _presentations, action = std::move(action)] {
            if (self != nullptr && self->_presentations == number) action();
        };
}

void RewardRoadClaimPresentation::OnKindCollected() {
    if (--_rewardTypesToCollect == 0) StartRoutine(CloseSoon());
}

Routine RewardRoadClaimPresentation::CloseSoon() {
    co_await Seconds(_claimPresentationCloseDelay);
    _content->SetActive(false);
    // The callback is moved out of the member before it runs, so it can run only once and may
    // itself begin a presentation that stores a new one.
    if (const Action onClose = std::exchange(_onClose, {})) onClose();
}

DESCRIBE(RewardRoadClaimPresentation) {
    Inject(&Self::_rewardRoadService, &Self::_inventoryService, &Self::_openNewItemDialogCommand);
    Field<&Self::_content>();
    Field<&Self::_coinsCounter>();
    Field<&Self::_keysCounter>();
    Field<&Self::_cashCounter>();
    Field<&Self::_ticketCounter>();
    Field<&Self::_eventBonusCounter>();
    Field<&Self::_eventBonusIncrease>();
    Field<&Self::_start>();
    Field<&Self::_flyingRewardIconManager>();
    Field<&Self::_claimPresentationCloseDelay>();
    Field<&Self::_currencyHighlightColor>();
    Field<&Self::_currencyDefaultColor>();
}

}
