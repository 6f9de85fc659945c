#include "app/Shop/InitializeIAPManager.h"

#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPManager.h"
#include "engine/Core/Describe.h"

namespace Snorb {

Task<InitializationModule::Result> InitializeIAPManager::InitializeInternal() {
    // Lives are counted from here on: what the store brings comes on top of those that came back while the game was closed.
    ProgressionHandler::Instance()->RegenerateLives();
    NewLivesTimerManager::Instance()->UpdateState();
    IAPManager::Instance()->Initialize();
    Log::Info("InitializeIAPManager: Initialized IAP Manager");
    co_return Result::Initialized;
}

DESCRIBE(InitializeIAPManager) {}

}
