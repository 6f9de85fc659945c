#pragma once
#include "common/Cloud/IAuthenticationService.h"
#include "common/Cloud/ICloudIOService.h"
#include "common/Cloud/ILeaderboardService.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

// Of a line for the server client's log. Only errors are printed.
enum class MessageType { NONE = 0, WARNING = 1, ERROR = 2 };

// A signed-in player, as the handler's own kind of server has it.
class CloudSession {
public:
    virtual ~CloudSession() = default;
};

// How often a request that got no answer is sent again. The wait doubles with each try.
struct RetryConfiguration {
    int BaseDelayMs = 1;
    int MaxRetries = 0;
    std::function<void()> RetryListener;
};

// The one road from the game to its server, whichever server that is. There is no handler where no data may be
// collected: whoever finds none does without.
class CloudServiceHandler : public Component {
    DESCRIBED(CloudServiceHandler, Component)
public:
    enum class OnlineState { UNKNOWN = 0, ONLINE = 1, OFFLINE = 2 };
    // OTHER: nothing was sent, since no account is connected.
    enum class StatusCode { NONE = 0, SUCCESS = 1, FAIL = 2, OTHER = 3 };
    // A call is made by the server's HTTP key, by the player's session, or through the meta-game kit.
    enum class RpcSignature { NONE = 0, HTTP = 1, SESSION = 2, OTHER = 3 };
    // Who began a connection check. Only the address counts.
    using Source = const void*;
    using Action = std::function<void()>;

    // None for a player whose data may not be collected, and until the boot has made it.
    static CloudServiceHandler* Instance() { return _instance.Get(); }
    // The id of the player whose things are here, also while there is no connection. Empty until a new one has one.
    static std::string OwnId();
    // The instance's cloud save, or none.
    static ICloudIOService* CloudIO() {
        return Instance() != nullptr ? Instance()->CloudIOService() : nullptr;
    }

    IAuthenticationService* AuthenticationService() const { return _authenticationService; }
    ICloudIOService* CloudIOService() const { return _cloudIOService; }
    ILeaderboardService* LeaderboardService() const { return _leaderboardService; }

    // Whether the server answered when it was last asked. That does not yet mean that the player is signed in.
    virtual OnlineState OnlineStatus() const { return _onlineStatus; }
    virtual void SetOnlineStatus(OnlineState status) { _onlineStatus = status; }
    // The first attempt to connect has ended, however it went.
    bool Initialized() const { return _initialized; }

    virtual Task<void> Initialize() = 0;
    virtual Task<void> InitializeCloudServiceAsync(bool doTryRefresh) = 0;

    virtual std::string GetUsername() = 0;
    virtual Task<StatusCode> ChangeUsername(std::string newName) = 0;
    virtual std::string GetUserId() = 0;
    virtual std::string GetUserJoinDate() = 0;

    // Takes that session, or renews the present one where none is given.
    virtual Task<bool> RefreshSessionAsync(std::shared_ptr<CloudSession> newSession) = 0;
    // Signs in anew when the session can't be renewed much longer. To be awaited before a call.
    virtual Task<void> HandleRefreshExpirationAsync() = 0;

    // Asks the server now and, if that fails and the check is continuous, again and again. While such a check goes on
    // another one ends at once and none of its actions is ever called. Any action may be empty.
    virtual Task<void> RunConnectionCheckAsync(bool runContinuousCheck, Source source,
                                               Action preCheckFailAction, Action isOnlineAction,
                                               Action firstCheckFailAction, bool attemptConnectOnSuccess) = 0;
    virtual void StopConnectionCheck(Source source, Action stopAction, bool checkSource) = 0;
    virtual Routine ConnectionCheckRunner(Source source, Action firstFailAction,
                                          bool attemptConnectOnSuccess) = 0;
    virtual Task<OnlineState> HasInternetConnectionAsync() = 0;
    // For a player who waits for the answer: asks the server now, also while a check goes on, and connects to it.
    Task<bool> ReachNow(Source source);
    virtual Task<void> OnConnectionReachedAsync(Source source, bool attemptConnectOnSuccess,
                                                bool forceStopConnectionCheck) = 0;

    // The answer's payload; none where no call was made. Throws when the call fails.
    virtual Task<std::optional<std::string>> RpcAsync(RpcSignature rpcSignature, std::string id,
                                                      std::string payload,
                                                      std::optional<RetryConfiguration> retryConfiguration,
                                                      CancelToken canceller);

    // After the account was deleted: the handler can be initialized again.
    virtual void Reset();

protected:
    void OnCreated() override;

    IAuthenticationService* _authenticationService = nullptr;
    ICloudIOService* _cloudIOService = nullptr;
    ILeaderboardService* _leaderboardService = nullptr;
    bool _initialized = false;
    std::vector<Action> _isOnlineAction;
    bool _lockHandleRefreshExpiration = false;

private:
    static inline InstanceSlot<CloudServiceHandler> _instance;
    OnlineState _onlineStatus = OnlineState::UNKNOWN;
};

}
