/*
 * Sets up the remote configuration and asks for a fetch, which it awaits only if there was a
 * connection at the start. The fetch gives no result to check, so the boot goes on with whatever
 * values are in force.
 */
#include "app/Boot/InitializeRemoteServices.h"

#include "app/Boot/Server/NakamaConnectionController.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Core/Describe.h"

namespace Snorb {

Task<InitializationModule::Result> InitializeRemoteServices::InitializeInternal() {
    RemoteConfiguration::Initialize();
    const Task<void> fetch = RemoteConfiguration::Fetch(RefreshSource::COLD_BOOT);
    if (NakamaConnectionController::Instance()->HasInitialConnection()) co_await fetch;
    co_await NextFrame(); // in which the records are read
    co_return Result::Initialized;
}

DESCRIBE(InitializeRemoteServices) {}

}
