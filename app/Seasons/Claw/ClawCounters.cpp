// The bars and numbers of the two claw pages.
#include "app/Seasons/Claw/SeasonCollections.h"
#include "app/Seasons/Widgets/CountBar.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "player/Rewards/CoinsUtility.h"
#include "player/Seasons/SeasonClawMachineService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

constexpr float CurrencyBarWidth = 470, CollectionBarWidth = 634, MinCollectionBarWidth = 68;

// The tokens on their way to the next pull.
class PullCurrencyBar : public CountBar {
    DESCRIBED(PullCurrencyBar, CountBar)
public:
    PullCurrencyBar() : CountBar(CurrencyBarWidth) {}

protected:
    void OnStarted() override {
        // Takes any arguments and ignores them, so one function can serve three events with
        // different contents. The figures are read from the services each time, which also lets
        // the plain call below set the bar at the start.
        const auto show = [this](const auto&...) {
            UpdateBar(_inventoryService->CurrentSeasonCurrency(), _seasonClawMachineService->PrizePerPull());
        };
        _signalBus->On<SeasonPassUpdatedSignal>().Add(*this, show);
        // The bar shows tokens against the price of a pull, so it is also redrawn on events other
        // than a change in the tokens.
        SeasonClawMachineService::OnStateChanged().Add(*this, show);
        SeasonProgressService::OnSeasonRemoteConfigRead().Add(*this, show);
        show();
    }

private:
    InventoryService* _inventoryService = nullptr;
    SeasonClawMachineService* _seasonClawMachineService = nullptr;
    SignalBus* _signalBus = nullptr;
};

// Writes the tokens into the text of its own object.
class SeasonTokenText : public Component {
    DESCRIBED(SeasonTokenText, Component)
protected:
    void OnStarted() override {
        const auto show = [this](const auto&...) {
            GetComponent<Text>()->SetText(ToText(_inventoryService->CurrentSeasonCurrency(), "N0"));
        };
        _signalBus->On<SeasonPassUpdatedSignal>().Add(*this, show);
        show();
    }

private:
    InventoryService* _inventoryService = nullptr;
    SignalBus* _signalBus = nullptr;
};

// How much of the season's Snorbels, stickers and backgrounds the player has.
class SeasonCollectionBar : public CountBar {
    DESCRIBED(SeasonCollectionBar, CountBar)
public:
    SeasonCollectionBar() : CountBar(CollectionBarWidth, MinCollectionBarWidth) {}

    // Runs on each enabling and on each change of the collection, so it has to bear being
    // repeated: the bar is simply redrawn, and the prize depends on ClaimPrize.
    void UpdateProgress() {
        const auto season = _seasonProgressService->Current();
        // Between seasons the bar is left as it was.
        if (season == nullptr) return;
        const int collected = _collection->CountOf(*season);
        UpdateBar(collected, season->Target());
        // The order matters, since ClaimPrize does more than ask: it comes last, so nothing is
        // claimed while the flag is off or the goal is not reached. With a target of 20, 19
        // collected stops at the second test and 20 goes on to the claim. A refused claim ends
        // here without coins, and that is the one guard against paying again the next time the bar
        // is enabled.
        if (!FeatureFlags::SeasonCollectionCompletionRewards || collected < season->Target() ||
            !_seasonProgressService->ClaimPrize())
            return;
        // Reached only after a successful claim.
        CoinsUtility::Add(season->CoinPrize(), "Season Collection UI");
        Log::Info("SeasonCollectionBar: Prize claimed: " + ToText(season->CoinPrize()));
    }

protected:
    void OnEnabled() override {
        // Paired with the Remove in OnDisabled; otherwise each enabling would add another
        // listener.
        InventoryService::OnStickerBackgroundCollectionChanged().Add(this,
                                                                     &SeasonCollectionBar::UpdateProgress);
        // Catches up with what was collected while the bar was disabled and not listening.
        UpdateProgress();
    }
    void OnDisabled() override {
        InventoryService::OnStickerBackgroundCollectionChanged().Remove(this,
                                                                        &SeasonCollectionBar::UpdateProgress);
    }

private:
    SeasonProgressService* _seasonProgressService = nullptr;
    SeasonCollectionCounter* _collection = nullptr;
};

// Full with the first ticket.
class LastChanceCurrencyBar : public CountBar {
    DESCRIBED(LastChanceCurrencyBar, CountBar)
public:
    LastChanceCurrencyBar() : CountBar(CurrencyBarWidth) {}

protected:
    void OnStarted() override {
        const auto show = [this](const auto&...) { UpdateBar(_inventoryService->LastChanceCurrency(), 1); };
        // Tickets have a signal of their own; the season pass signal that the token displays use
        // isn't heard here.
        _signalBus->On<LastChanceCurrencyUpdatedSignal>().Add(*this, show);
        show();
    }

private:
    InventoryService* _inventoryService = nullptr;
    SignalBus* _signalBus = nullptr;
};

// Writes the tickets into the text of its own object.
class LastChanceCurrencyHeaderBar : public Component {
    DESCRIBED(LastChanceCurrencyHeaderBar, Component)
protected:
    void OnStarted() override {
        const auto show = [this](const auto&...) {
            GetComponent<Text>()->SetText(ToText(_inventoryService->LastChanceCurrency()));
        };
        _signalBus->On<LastChanceCurrencyUpdatedSignal>().Add(*this, show);
        show();
    }

private:
    InventoryService* _inventoryService = nullptr;
    SignalBus* _signalBus = nullptr;
};

// Says where the next tickets come from.
class TicketHint : public Component {
    DESCRIBED(TicketHint, Component)
protected:
    // The words are chosen when the object is enabled, so a ticket claimed while the hint is
    // showing doesn't change them until it is enabled again.
    void OnEnabled() override {
        // The first case that fits wins. An unclaimed ticket on the road gives "no_tickets",
        // whether or not the season pass is unlocked. With none on the road, an unlocked pass
        // gives "no_tickets_season", and a locked one "no_tickets_left".
        const char* words = IsAnyOnTheRoad() ? "no_tickets"
                            : FeatureLockService().IsFeatureUnlocked(Feature::SeasonPass)
                                ? "no_tickets_season"
                                : "no_tickets_left";
        GetComponent<Text>()->SetText(LocalisedText("Seasons", words));
    }

private:
    // Looks for a step that isn't claimed yet and has a ticket among its rewards; steps the player
    // hasn't reached count too, since they can still bring one. The id has to be exactly "Ticket",
    // and the amount plays no part. An empty road gives false.
    bool IsAnyOnTheRoad() const {
        for (int step = 0; step < _road->GetRewardCount(); step++) {
            const auto rewards = _road->GetReward(step)->StepRewards;
            if (_road->GetStatus(step) != RewardRoadStatus::Claimed &&
                std::ranges::count(rewards, "Ticket", &EventRewardParameter::CustomReward) > 0)
                return true;
        }
        return false;
    }

    RewardRoadService* _road = nullptr;
};

// The last chance has no collection goal yet, so this bar stays empty and its page keeps it switched off.
class LastChanceCollectionBar : public CountBar {
    DESCRIBED(LastChanceCollectionBar, CountBar)
public:
    static constexpr int CollectionTargetMax = 14;

    LastChanceCollectionBar() : CountBar(CollectionBarWidth, MinCollectionBarWidth) {}

protected:
    void OnEnabled() override { UpdateBar(0, CollectionTargetMax); }
};

// Inject is what fills the service pointers, which start as null. A service added to one of these
// classes has to be listed in its block too, and can't be used in the constructor.
DESCRIBE(PullCurrencyBar) {
    Inject(&Self::_inventoryService, &Self::_seasonClawMachineService, &Self::_signalBus);
}
DESCRIBE(SeasonTokenText) {
    Inject(&Self::_inventoryService, &Self::_signalBus);
}
DESCRIBE(SeasonCollectionBar) {
    Inject(&Self::_seasonProgressService, &Self::_collection);
}
DESCRIBE(LastChanceCurrencyBar) {
    Inject(&Self::_inventoryService, &Self::_signalBus);
}
DESCRIBE(LastChanceCurrencyHeaderBar) {
    Inject(&Self::_inventoryService, &Self::_signalBus);
}
DESCRIBE(TicketHint) {
    Inject(&Self::_road);
}
DESCRIBE(LastChanceCollectionBar) {}

}
