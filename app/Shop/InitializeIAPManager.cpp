#include "app/Shop/InitializeIAPManager.h"

#include "common/Purchases/IAPManager.h"
#include "engine/Core/Describe.h"

namespace Snorb {

Task<InitializationModule::Result> InitializeIAPManager::InitializeInternal() {
    IAPManager::Instance()->Initialize();
    Log::Info("InitializeIAPManager: Initialized IAP Manager");
    co_return Result::Initialized;
}

DESCRIBE(InitializeIAPManager) {}

}
