#include "app/Boot/Server/EventModules.h"

#include "app/Boot/Server/NakamaConnectionController.h"
#include "common/Events/EventManager.h"
#include "common/Events/RemoteEventRemoteConfig.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Core/Describe.h"
#include "player/Consent/DataCollectionManager.h"

namespace Snorb {

Task<InitializationModule::Result> InitializeEventManagerTemplate::InitializeInternal() {
    const bool isOnline = DataCollectionManager::IsDataCollectionEnabled();
    // An early question has brought one without events.
    if (EventManager::Exists()) EventManager::Instance()->Owner().Destroy();
    _eventManagerInstance =
        Instantiate(isOnline ? *_eventManagerTemplate : *_eventManagerTemplateOfflineMode);
    co_await NextFrame();
    co_return Result::Initialized;
}

DESCRIBE(InitializeEventManagerTemplate) {
    Field<&Self::_eventManagerTemplate>("eventManagerTemplate");
    Field<&Self::_eventManagerTemplateOfflineMode>("eventManagerTemplateOfflineMode");
}

Task<InitializationModule::Result> InitializeEventManager::InitializeInternal() {
    if (!co_await DataCollectionManager::WaitForConsent("InitializeEventManager", "event manager")) {
        RemoteEventRemoteConfig::MarkForRefresh(); // the calendar needs no server
        co_return Result::Initialized;
    }
    if (NakamaConnectionController::Instance()->HasInitialConnection())
        co_await RemoteConfiguration::Fetch(RefreshSource::COLD_BOOT);
    // Without a connection, too: the packaged definitions and the last that came are there.
    RemoteEventRemoteConfig::MarkForRefresh();
    co_await NextFrame(); // in which they are read
    co_return Result::Initialized;
}

DESCRIBE(InitializeEventManager) {}

}
