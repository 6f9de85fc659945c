#include "common/Lives/OutOfLivesDialogController.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Features/FeatureLockService.h"
#include "player/Seasons/SeasonProgressService.h"

// The kit's dialogs of lives, which tell analytics of a refill. Only content names them.
namespace Snorb {

static void RefillAndReport(const std::function<void()>& refill) {
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    const bool canAfford = player.CanAffordLivesRegen();
    refill();
    if (canAfford)
        AnalyticsEventService::SendSpendCurrencyEvent(player.RefillLivesCost(), 0, EventRewardType::Coins,
                                                      "gameplay", "heartRefill");
}

// That of the main menu.
class PKXOutOfLivesDialogController : public OutOfLivesDialogController {
    DESCRIBED(PKXOutOfLivesDialogController, OutOfLivesDialogController)
public:
    void RefillLives() override {
        RefillAndReport([this] { OutOfLivesDialogController::RefillLives(); });
    }
};

// That over a lost level. It shows no offers with the season pass to who can't use one.
class PKXInGameOutOfLivesDialogController : public InGameOutOfLivesDialogController {
    DESCRIBED(PKXInGameOutOfLivesDialogController, InGameOutOfLivesDialogController)
public:
    void OpenDialog() override {
        InGameOutOfLivesDialogController::OpenDialog();
        const bool canUsePass = SeasonProgressService::IsPassForSale() &&
                                FeatureLockService().IsFeatureUnlocked(_seasonPassFeatureLockId);
        if (!_seasonPassProductId.empty() && !canUsePass) _promo.Show(false);
    }
    void RefillLives() override {
        RefillAndReport([this] { InGameOutOfLivesDialogController::RefillLives(); });
    }

private:
    std::string _seasonPassProductId, _seasonPassFeatureLockId; // no product: its offers do without the pass
};

DESCRIBE(PKXOutOfLivesDialogController) {}

DESCRIBE(PKXInGameOutOfLivesDialogController) {
    Field<&Self::_seasonPassProductId>();
    Field<&Self::_seasonPassFeatureLockId>();
}

}
