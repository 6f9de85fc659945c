#include "player/Rewards/InitializeAdminRewards.h"

#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Rewards/AdminService.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb {

Task<InitializationModule::Result> InitializeAdminRewards::InitializeInternal() {
    if (!co_await DataCollectionManager::WaitForConsent("InitializeAdminRewards", "admin rewards"))
        co_return Result::Initialized;
    QuorNakama::NakamaHandler* server = QuorNakama::NakamaHandler::Instance();
    if (server == nullptr || !server->Connection().IsSignedIn()) co_return Result::Initialized;

    if (AdminService* admin = Container::App().Find<AdminService>()) {
        co_await admin->Load();
    } else {
        Log::Warning("InitializeAdminRewards: AdminService not found in scene context.");
    }
    co_return Result::Initialized;
}

DESCRIBE(InitializeAdminRewards) {}

}
