/*
 * Settles during the boot whether data may be collected. One module initializes the stored choice,
 * the other decides it for the player at hand. A player who isn't new is passed through without a
 * question, while a new one is led through the start-up dialogs, and the boot is held until they
 * are finished.
 */
#include "app/Consent/ConsentModules.h"

#include "app/Account/PlayerChange.h"
#include "app/Consent/StartupDialogController.h"
#include "engine/Core/Describe.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Save/PKXProgressionHandler.h"
#include "server_client/Calls/NakamaAgeAnalytic.h"
#include "server_client/Handler/NakamaKeyReference.h"

namespace Snorb {

Task<InitializationModule::Result> InitializeDataCollection::InitializeInternal() {
    DataCollectionManager::Initialize();
    co_return Result::Initialized;
}

DESCRIBE(InitializeDataCollection) {}

// New means no level won and, if PlayerChange has news, that the news is of a newcomer. Zero
// levels with news of a player who is no newcomer asks nothing.
Task<InitializationModule::Result> InitializeAgeVerification::InitializeInternal() {
    // Who has just signed in has answered, even where his levels have yet to come here. But a new account has none.
    const bool isNew =
        ProgressionHandler::Instance()->GetLevelsCompleted(PKXProgressionHandler::GameMode) == 0 &&
        (!PlayerChange::IsNews() || PlayerChange::IsNewcomer());
    if (!RequireAgeVerificationOnFirstLoad || !isNew) {
        // Only a status that is still pending is settled here. One already decided stays as it is.
        if (DataCollectionManager::CurrentDataCollectionStatus() ==
            DataCollectionManager::DataCollectionStatus::Pending)
            DataCollectionManager::SetDataCollectionEnabled(true);
        co_return Result::Initialized;
    }

    auto* dialogs = World::Find<StartupDialogController>(true);
    if (dialogs == nullptr) throw std::runtime_error("There are no start-up dialogs");
    dialogs->Owner().SetActive(true);
    dialogs->OpenAgeVerificationDialog();
    while (!StartupDialogController::IsStartupDialogFlowComplete()) co_await NextFrame();

    // Read only after the wait, because the answer is stored midway through the dialogs.
    const bool isOldEnough = StartupDialogController::IsOverAgeRequirement();
    if (!isOldEnough)
        co_await NakamaAgeAnalytic::SendCollectionDisabledAnalytic(
            _keyReference ? _keyReference->GetNakamaKey() : std::nullopt);
    DataCollectionManager::SetDataCollectionEnabled(isOldEnough);
    co_return Result::Initialized;
}

DESCRIBE(InitializeAgeVerification) {
    Field<&Self::_keyReference>();
}

}
