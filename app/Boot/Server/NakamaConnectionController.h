#pragma once
#include "common/Singletons/SceneSingleton.h"
#include "server_client/Namespaces.h"

namespace QuorNakama {
class NakamaKeyReference;
}

namespace Snorb {

// Tells at any moment, without a wait, whether the game server answered when it was last asked. It asks twice a minute,
// with a client of its own and in nobody's name.
class NakamaConnectionController : public SceneSingleton<NakamaConnectionController> {
    DESCRIBED(NakamaConnectionController, SceneSingleton<NakamaConnectionController>)
public:
    enum class InternetStatus { Undetermined = 0, Disconnected = 1, Connected = 2 };
    static constexpr float CHECK_INTERVAL_SECONDS = 30;
    static constexpr const char* RPC_ID = "healthcheck";

    Event<InternetStatus> OnInternetStatusChanged;

    InternetStatus Status() const { return _status; }
    bool HasConnection() const { return _status == InternetStatus::Connected; }
    // The first answer of this run.
    InternetStatus InitialStatus() const { return _initialStatus; }
    bool HasInitialConnection() const { return _initialStatus == InternetStatus::Connected; }

protected:
    void OnCreated() override;

private:
    Routine Watch();
    Task<bool> Ask();

    Ref<NakamaKeyReference> _nakamaKey;
    InternetStatus _status = InternetStatus::Undetermined;
    InternetStatus _initialStatus = InternetStatus::Undetermined;
};

}
