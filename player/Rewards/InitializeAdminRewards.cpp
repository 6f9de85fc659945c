/*
 * Begins loading the waiting gifts once consent is given, and holds up the start only while a
 * signed-in player's load is within its time limit. Every way out reports Initialized, so missing
 * gifts do not stop the game.
 */
#include "player/Rewards/InitializeAdminRewards.h"

#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Rewards/AdminService.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb {

// Also for who has started without a connection.
static Task<void> LoadOnceSignedIn(AdminService& admin) {
    while (!NakamaHandler::HasSession()) co_await NextFrame();
    co_await admin.Load();
}

Task<InitializationModule::Result> InitializeAdminRewards::InitializeInternal() {
    if (!co_await DataCollectionManager::WaitForConsent("InitializeAdminRewards", "admin rewards"))
        co_return Result::Initialized;
    AdminService* admin = Container::App().Find<AdminService>();
    if (admin == nullptr) {
        Log::Warning("InitializeAdminRewards: AdminService not found in scene context.");
        co_return Result::Initialized;
    }
    // Begun before the session is checked, so that the gifts are also asked for when the player
    // signs in later.
    const Task<void> loading = LoadOnceSignedIn(*admin);
    if (NakamaHandler::HasSession()) {
        const auto client = NakamaHandler::SignedInConnection().Client();
        // The cancellation bounds the wait, so a slow server can't hold the start.
        co_await AnyTask(loading.WithCancel(client->CancelAfter(2000)));
    }
    co_return Result::Initialized;
}

DESCRIBE(InitializeAdminRewards) {}

}
