#pragma once
#include "common/Analytics/Zorvath/ZorvathDispatcher.h"
#include "engine/Text/Digest.h"

namespace Snorb {

// For a dispatcher with one endpoint and no app to sign for. The game's own is set up by ZorvathHandler.
struct ZorvathGlobalDispatcherConfig : ZorvathDispatcherConfig {
    ZorvathGlobalDispatcherConfig(std::string ingestionEndpoint, int maxBatchSize,
                                  float sendEventsIntervalSeconds, const Type& analyticsDispatcherType)
        : ZorvathDispatcherConfig{.IngestionEndpoint = ingestionEndpoint,
                                  .BatchIngestionEndpoint = ingestionEndpoint,
                                  .MaxBatchSize = maxBatchSize,
                                  .SendEventsIntervalSeconds = sendEventsIntervalSeconds,
                                  .CachedEventsFolder = "CachedEvents"},
          AnalyticsDispatcherType(&analyticsDispatcherType) {}

    static const Type& DispatcherType() { return ZorvathDispatcher::StaticType; }

    std::string Id = NewGuid();
    const Type* AnalyticsDispatcherType;
};

}
