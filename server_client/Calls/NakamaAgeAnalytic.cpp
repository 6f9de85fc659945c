/*
 * Makes a single call to the server by its HTTP key, with no player session. A missing key or a
 * standard exception is logged as an error and goes no further.
 */
#include "server_client/Calls/NakamaAgeAnalytic.h"

#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "server_client/Wire/ServerClient.h"

namespace QuorNakama {

Task<void> NakamaAgeAnalytic::SendCollectionDisabledAnalytic(std::optional<NakamaKey> nakamaKey) {
    if (!nakamaKey)
        co_return Log::Error("SendCollectionDisabledAnalytics: Nakama key is null, cannot send analytics!");
    try {
        // Whatever Create returns lives until this full expression ends, and so until the awaited
        // call is over.
        co_await ServerClient::Create(*nakamaKey)->RpcByHttpKey(RPC_NAME);
        Log::Info("SendCollectionDisabledAnalytics: Successfully sent the collection disabled analytics to "
                  "Nakama!");
    } catch (const std::exception& error) {
        Log::Error(
            Format("SendCollectionDisabledAnalytics: Exception: {0} | StackTrace: none", error.what()));
    }
}

}
