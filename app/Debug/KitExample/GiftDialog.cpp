/*
 * Pays a reward through PKXGiveReward first, then spawns its flight and closes the dialog, so the
 * payment does not hang on the animation.
 */
#include "app/Debug/KitExample/GiftDialog.h"

#include "app/Debug/MadeUpPlayer.h"
#include "app/Navigation/MenuDialogs.h"
#include "app/Rewards/Flights/PKXRewardSpawnManager.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "engine/Core/Describe.h"
#include "engine/Journeys/Journey.h"
#include "player/Rewards/PKXGiveReward.h"

namespace Snorb {

void GiftDialog::OnCreated() {
    BasePopupDialogController::OnCreated();
    BaseEventRewardIcon::Create(_reward, *_slot);
}

void GiftDialog::Claim() {
    // Without this, a claim that comes while the dialog is not showing would pay the reward.
    if (!IsDialogShowing()) return;
    PKXGiveReward::Give(_reward, "example", "gift");
    PKXRewardSpawnManager::Instance()->SpawnReward(_reward, {}, nullptr);
    CloseDialog();
}

SHOWCASE(Gift) {
    EnterMenu(driver);
    MenuDialogs::Instance()->Open("Examples/Gift");
}

DESCRIBE(GiftDialog) {
    Field<&Self::_reward>("reward");
    Field<&Self::_slot>("slot");
    Operation<&Self::Claim>();
}

}
