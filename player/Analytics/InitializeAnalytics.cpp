/*
 * Waits for the player's consent and then starts the analytics services one after another. The
 * in-house client comes first, because its start also yields the player id that the attribution
 * service is given next. The install and session events go out as part of that first step, before
 * the other services are started.
 */
#include "player/Analytics/InitializeAnalytics.h"

#include "common/Analytics/AnalyticsServices.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/ZorvathHandler.h"
#include "player/Consent/DataCollectionManager.h"

namespace Snorb {

Task<InitializationModule::Result> InitializeAnalytics::InitializeInternal() {
    // A refusal ends the coroutine before a service is touched. It still answers Initialized, so
    // declining does not count as a failed start.
    if (!co_await DataCollectionManager::WaitForConsent("InitializeAnalytics", "analytics"))
        co_return Result::Initialized;
    const std::string playerId = InitializeZorvathAnalytics();

    // The id is handed over before Initialize, so that the service has it from its start. It may
    // be empty.
    Attribution::SetCustomUserId(playerId);
    Attribution::Initialize();
    Log::Info("InitializeSingularAnalytics: Initialized Singular with user ID: " + playerId);

    SocialAppEvents::ActivateApp();
    Log::Info("InitializeFacebookAnalytics: Initialized Facebook SDK");

    ProductAnalytics::SetCollectionEnabled(true);
    co_return Result::Initialized;
}

std::string InitializeAnalytics::InitializeZorvathAnalytics() {
    CloudServiceHandler* server = CloudServiceHandler::Instance();
    const std::string playerId = CloudServiceHandler::OwnId();
    // Neither case stops the start: both are logged, and the empty id is passed on.
    if (server == nullptr) {
        Log::Info("InitializeZorvathAnalytics: Could not receive Nakama User ID from CloudServiceHandler!");
    } else if (playerId.empty()) {
        Log::Info("InitializeZorvathAnalytics: Received empty Nakama User ID from CloudServiceHandler!");
    }

    ZorvathHandler* handler = ZorvathHandler::CurrentZorvathHandlerInstance();
    if (handler == nullptr) {
        Log::Warning("InitializeZorvathAnalytics: Could not initialize Zorvath Handler!");
        return playerId;
    }
    // Must come before the events below, since ZorvathHandler::SendEvent drops what arrives while
    // there is no dispatcher.
    handler->Initialize(playerId);
    Log::Info("InitializeZorvathAnalytics: Initialized Zorvath Handler with user ID: " + playerId);
    SendInstallEvent();
    AnalyticsEventService::SendSessionBeginEvent(playerId);
    return playerId;
}

// At every start until the first level is won.
void InitializeAnalytics::SendInstallEvent() {
    if (ProgressionHandler::Instance()->GetLevelsCompleted("Match3") > 0) return;
    AnalyticsEventService::SendInstallEvent();
    AnalyticsEventService::SendPlayerDataEvent("");
}

DESCRIBE(InitializeAnalytics) {}

}
