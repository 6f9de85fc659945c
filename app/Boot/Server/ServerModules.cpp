/*
 * Runs the start-up steps that reach the game server, as coroutines that report a Result. They
 * hand over through singletons: one step instantiates the cloud handler, another subscribes the
 * player's progress to the cloud, a third initializes the handler, and the last waits for its load
 * and asks for the progression again. The order matters: without a handler the subscription is
 * skipped silently, and the initialization throws once consent is given.
 */
#include "app/Boot/Server/ServerModules.h"

#include "app/Boot/Server/NakamaConnectionController.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/Describe.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

using Result = InitializationModule::Result;

Task<Result> InitializeConnectionCheck::InitializeInternal() {
    if (const Result result = co_await InitializationTemplate::InitializeInternal();
        result != Result::Initialized) {
        Log::Error(Format("InitializeConnectionCheck: The watcher's template ended with {0}.", result));
        co_return result;
    }
    const Ref<NakamaConnectionController> watcher = NakamaConnectionController::Instance();
    // Either answer ends the wait, and Disconnected still leads to Initialized, so the game can
    // start offline. Without a watcher the loop ends at once, which is why the null check stands
    // after it.
    while (watcher && watcher->Status() == NakamaConnectionController::InternetStatus::Undetermined) {
        Log::Info("Waiting for Nakama connection status to be determined...");
        co_await NextFrame();
    }
    if (watcher == nullptr) {
        Log::Error("InitializeConnectionCheck: There is no NakamaConnectionController.");
        co_return Result::Error;
    }
    Log::Info(Format("Nakama connection status is {0}", watcher->Status()));
    co_return Result::Initialized;
}

DESCRIBE(InitializeConnectionCheck) {}

Task<Result> InitializeNakamaHandlerTemplate::InitializeInternal() {
    if (DataCollectionManager::IsDataCollectionEnabled()) {
        _nakamaHandlerInstance = Instantiate(*_nakamaHandlerTemplate);
        co_await NextFrame();
    } else {
        Log::Info("InitializeNakamaHandlerTemplate: Data collection is disabled. Skipping Nakama handler "
                  "initialization...");
    }
    co_return Result::Initialized;
}

DESCRIBE(InitializeNakamaHandlerTemplate) {
    Field<&Self::_nakamaHandlerTemplate>("nakamaHandlerTemplate");
}

Task<Result> InitializeCloudSubscription::InitializeInternal() {
    if (DataCollectionManager::IsDataCollectionDisabled()) {
        Log::Info("InitializeCloudSubscription: Data collection is disabled. Skipping cloud subscription "
                  "initialization...");
    } else if (CloudServiceHandler::Instance() != nullptr) {
        PKXProgressionHandler::Instance()->InitializeSubscription();
    }
    co_return Result::Initialized;
}

DESCRIBE(InitializeCloudSubscription) {}

Task<Result> InitializeCloudServices::InitializeInternal() {
    if (!co_await DataCollectionManager::WaitForConsent("InitializeCloudServices", "cloud services"))
        co_return Result::Initialized;
    const Ref<CloudServiceHandler> handler = CloudServiceHandler::Instance();
    // Consent has been given by now, so a handler is expected, and its absence ends the module
    // with an exception instead of a Result.
    if (handler == nullptr) throw std::runtime_error("There is no cloud service handler");
    co_await handler->Initialize();
    // The handler's own outcome is only logged; the module reports Initialized whatever it says.
    Log::Info(
        Format("InitializeCloudServices: Initialized Cloud Service Handler: {0}", handler->Initialized()));
    co_return Result::Initialized;
}

DESCRIBE(InitializeCloudServices) {}

Task<Result> InitializeDataLoad::InitializeInternal() {
    if (!co_await DataCollectionManager::WaitForConsent("InitializeDataLoad", "data load"))
        co_return Result::Initialized;
    // CloudIO is asked for anew on each frame, as it may still be null at first. The wait ends
    // only when its load is done.
    while (CloudServiceHandler::CloudIO() == nullptr || !CloudServiceHandler::CloudIO()->IsLoaded())
        co_await NextFrame();
    try {
        co_await CloudServiceHandler::CloudIO()->LoadDataAsync({"PROGRESSION"}, false);
    } catch (const std::exception&) {
        // The load has logged why. The game goes on with what the first one brought.
    }
    co_return Result::Initialized;
}

DESCRIBE(InitializeDataLoad) {}

}
