#include "common/Loading/LoadingManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/Component.h"
#include "engine/Text/Format.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

// Stands in the main menu and has the seasons read: after a level at once, else when the remote configuration has had time
// to come.
class SeasonProgressServiceInitializer : public Component {
    DESCRIBED(SeasonProgressServiceInitializer, Component)
protected:
    void OnStarted() override {
        if (!DataCollectionManager::IsDataCollectionEnabled())
            return Log::Info("Data collection is disabled. Skipping SeasonProgressService initialization "
                             "with RemoteConfig data.");
        if (_seasons->State() != SeasonProgressServiceState::SeasonFound)
            return void(StartRoutine(InitializeSoon()));
        Log::Info("SeasonProgressService already initialized");
        TurnUnseenSeason();
    }

private:
    static constexpr float InitialDelay = 3, RetryDelay = 1;

    Routine InitializeSoon() {
        if (!LoadingManager::Instance()->WasOnGameModeScene()) {
            Log::Info(Format(" Trying to initialize SeasonProgressService in {0} seconds", InitialDelay));
            co_await Seconds(InitialDelay);
        }
        // Between two seasons there is none for a new player, and he gets the next one when it begins.
        for (_seasons->Initialize(); _seasons->State() != SeasonProgressServiceState::SeasonFound;
             _seasons->Initialize()) {
            Log::Info(Format("Retrying to initialize SeasonProgressService in {0} seconds", RetryDelay));
            co_await Seconds(RetryDelay);
        }
        Log::Info("SeasonProgressService initialized successfully");
        TurnUnseenSeason();
    }

    // For who has not come as far as the pass, seasons change unseen.
    void TurnUnseenSeason() {
        if (!_seasons->CanTurn() || FeatureLockService().IsFeatureUnlocked(Feature::SeasonPass)) return;
        if (_inventory->GetSeasonCurrency() > 0) _seasons->ClaimTokenToCashConversionReward();
        _seasons->ChangeSeason();
    }

    SeasonProgressService* _seasons = nullptr;
    InventoryService* _inventory = nullptr;
};

DESCRIBE(SeasonProgressServiceInitializer) {
    Inject(&Self::_seasons, &Self::_inventory);
}

}
