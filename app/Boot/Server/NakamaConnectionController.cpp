/*
 * Polls the game server and keeps the outcome as a status that can be read without waiting.
 * OnCreated starts the endless routine Watch only if this object became the instance; each round
 * awaits Ask, stores the answer, raises the event on a change and then sleeps.
 */
#include "app/Boot/Server/NakamaConnectionController.h"

#include "engine/Core/Describe.h"
#include "server_client/Handler/NakamaKeyReference.h"
#include "server_client/Wire/ServerClient.h"

namespace Snorb {

void NakamaConnectionController::OnCreated() {
    if (SetInstance()) StartRoutine(Watch());
}

Routine NakamaConnectionController::Watch() {
    while (true) {
        const InternetStatus status =
            co_await Ask() ? InternetStatus::Connected : InternetStatus::Disconnected;
        if (_initialStatus == InternetStatus::Undetermined) _initialStatus = status;
        // The new status is stored before the event goes out, so a listener that reads Status()
        // sees the value it was handed.
        if (std::exchange(_status, status) != status) {
            OnInternetStatusChanged(status);
            Log::Info(Format("Internet connection status changed: {0}", status));
        }
        co_await Seconds(CHECK_INTERVAL_SECONDS);
    }
}

Task<bool> NakamaConnectionController::Ask() {
    const std::optional<NakamaKey> key = _nakamaKey->GetNakamaKey();
    // A missing key counts as disconnected.
    if (!key) co_return false;
    const auto client = ServerClient::Create(*key);
    const RetryConfiguration once{1, 0, [] { Log::Info("Attempting to retry check internet connection"); }};
    const AnyTask call = client->RpcByHttpKey(RPC_ID, {}, {once, client->CancelAfter(5000)});
    co_await call;
    co_return call.IsCompleted();
}

DESCRIBE(NakamaConnectionController) {
    Field<&Self::_nakamaKey>();
}

}
