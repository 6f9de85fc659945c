// The home page's ways to the two claw pages.
#include "app/Seasons/Claw/ClawPages.h"
#include "app/Seasons/Claw/SeasonCollections.h"
#include "app/Seasons/Pass/SeasonPassEnterButton.h"
#include "app/Widgets/TimerText.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Seasons/SeasonClawMachineService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

// Its badge counts the pulls that the tokens pay for.
class SeasonEnterButton : public SeasonView {
    // ShowSeason draws everything here from live service data, so a refresh may come at any time
    // and in any order.
    DESCRIBED(SeasonEnterButton, SeasonView)
public:
    // The false picks the claw machine's tab, not the collection's, whatever the method's name
    // suggests.
    void OpenSeasonCollection() { World::Find<SeasonCollectionView>()->Open(false); }
    // A public way to the redraw, for SeasonEnterButtonHider, which calls it after switching the
    // button on.
    void HandleSeasonPassProgressChanged() { Refresh(); }

protected:
    void OnStarted() override {
        // The first two events change what the collection counter adds up: the season's prizes,
        // and its stickers and backgrounds. The claw's state event covers the number of pulls.
        RefreshOn(InventoryService::OnSeasonPrizesChanged());
        RefreshOn(InventoryService::OnStickerBackgroundCollectionChanged());
        RefreshOn(SeasonPassService::OnRewardClaimed());
        RefreshOn(SeasonClawMachineService::OnStateChanged());
        RefreshOn(_signalBus->On<SeasonPassUpdatedSignal>());
        // The base starts last, so the subscriptions above are already in place when it runs.
        SeasonView::OnStarted();
    }

    void ShowSeason(const Season& season) override {
        _counterText->Init("", season.EndTimestamp());
        const int pulls = _seasonClawMachineService->GetAvailablePulls();
        // With no pull to spend, both the badge and the open button go, so a badge with 0 is not
        // seen.
        _badge->SetActive(pulls > 0);
        _openButton->SetActive(pulls > 0);
        _badgeNumberText->SetText(ToText(pulls));
        // A season without a target hides the text, which would otherwise read 0/0.
        _collectionProgressText->Owner().SetActive(season.Target() > 0);
        // The count is capped at the target: 32 items owned against a target of 30 read 30/30, and
        // 12 read 12/30.
        _collectionProgressText->SetText(
            Format("{0}/{1}", std::min(_collection->CountOf(season), season.Target()), season.Target()));
    }

private:
    Ref<TimerText> _counterText;
    Ref<SceneObject> _badge, _openButton;
    Ref<Text> _badgeNumberText, _collectionProgressText;
    SeasonClawMachineService* _seasonClawMachineService = nullptr;
    SeasonCollectionCounter* _collection = nullptr;
    SignalBus* _signalBus = nullptr;
};

// Shows the season's two buttons while there is a season and the player has come far enough for it.
class SeasonEnterButtonHider : public Component {
    DESCRIBED(SeasonEnterButtonHider, Component)
public:
    // Safe to repeat with the same value: the config event calls it again on each read. The
    // buttons are switched on before they are brought up to date, and a closed season ends the
    // work early.
    void Initialize(bool active) {
        _seasonEnterButton->Owner().SetActive(active);
        _seasonPassEnterButton->Owner().SetActive(active);
        if (!active) return;
        // The button may have been off while its numbers changed, so it is redrawn whenever it is
        // shown.
        _seasonEnterButton->HandleSeasonPassProgressChanged();
        _seasonPassEnterButton->Initialize();
    }

protected:
    void OnStarted() override {
        // A config read can bring a season or take it away, so the condition is worked out anew
        // for each event, not remembered.
        SeasonProgressService::OnSeasonRemoteConfigRead().Add(
            *this, [this](const SeasonRemoteConfigReadArgs&) {
                Log::Info(std::string("SeasonEnterButtonHider setting buttons as ") +
                          (IsOpen() ? "visible" : "hidden"));
                Initialize(IsOpen());
            });
        // The event tells of later reads only; a config that was read before this component
        // started is covered by this call.
        Initialize(IsOpen());
    }

private:
    bool IsOpen() const {
        // The season is tested first, so the feature lock is not asked while there is none.
        return _seasonProgressService->State() == SeasonProgressServiceState::SeasonFound &&
               FeatureLockService().IsFeatureUnlocked(Feature::SeasonPass);
    }

    Ref<SeasonEnterButton> _seasonEnterButton;
    Ref<SeasonPassEnterButton> _seasonPassEnterButton;
    SeasonProgressService* _seasonProgressService = nullptr;
};

// Its badge counts the tickets.
class LastChanceEnterButton : public Component {
    DESCRIBED(LastChanceEnterButton, Component)
public:
    void OpenLastChance() { World::Find<LastChanceView>()->Open(false); }

protected:
    void OnStarted() override {
        // The signal's content is ignored; ShowPulls reads the amount from the inventory, so the
        // first drawing and later ones share one source.
        _signalBus->On<LastChanceCurrencyUpdatedSignal>().Add(*this, [this](const auto&) { ShowPulls(); });
        ShowPulls();
    }

private:
    void ShowPulls() {
        // One ticket counts as one pull, with no conversion: 3 tickets show 3, and at 0 both the
        // badge and the claim button are hidden.
        const int pulls = _inventoryService->LastChanceCurrency();
        _badge->SetActive(pulls > 0);
        _claimButton->SetActive(pulls > 0);
        _badgeNumberText->SetText(ToText(pulls));
    }

    Ref<SceneObject> _badge, _claimButton;
    Ref<Text> _badgeNumberText;
    InventoryService* _inventoryService = nullptr;
    SignalBus* _signalBus = nullptr;
};

DESCRIBE(SeasonEnterButton) {
    // These pointers start as null and are used without a check in OnStarted and ShowSeason, so
    // they must be filled before the component starts.
    Inject(&Self::_seasonClawMachineService, &Self::_collection, &Self::_signalBus);
    Field<&Self::_counterText>("counterText");
    Field<&Self::_badge>("badge");
    Field<&Self::_badgeNumberText>("badgeNumberText");
    Field<&Self::_collectionProgressText>("collectionProgressText");
    Field<&Self::_openButton>("openButton");
    Operation<&Self::OpenSeasonCollection>();
}
DESCRIBE(SeasonEnterButtonHider) {
    Inject(&Self::_seasonProgressService);
    Field<&Self::_seasonEnterButton>();
    Field<&Self::_seasonPassEnterButton>();
}
DESCRIBE(LastChanceEnterButton) {
    Inject(&Self::_inventoryService, &Self::_signalBus);
    Field<&Self::_badge>("badge");
    Field<&Self::_badgeNumberText>("badgeNumberText");
    Field<&Self::_claimButton>();
    Operation<&Self::OpenLastChance>();
}

}
