#pragma once
#include "common/Cloud/ICloudIOServiceSubscriber.h"

namespace QuorNakama {

// What this device has written to the server without hearing back, also where the game ended first. Found there later,
// it is the device's own earlier copy and no conflict. Only digests of the last few values of each object are kept.
class UnansweredWrites {
public:
    static void Add(const Common::StorageObjectInfo& written);
    static void Forget(const Common::StorageObjectInfo& object);
    static bool Has(const Common::StorageObjectInfo& object, std::string_view value);
};

}
