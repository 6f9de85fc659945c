#pragma once
#include "server_client/Handler/NakamaGameConnection.h"

namespace QuorNakama {

class NakamaAuthenticator;
class NakamaDataManager;
class NakamaKeyReference;
class NakamaLeaderboardManager;

// The game's handler: connects to the game server, keeps the player signed in, and watches for the server while it is
// away. Every failure to connect ends offline, where the game plays on with what the device has. It stands on one
// object with its three services (content/templates/Boot/NakamaHandler.json).
class NakamaHandler : public CloudServiceHandler {
    DESCRIBED(NakamaHandler, CloudServiceHandler)
public:
    static constexpr const char* LOG_CODE = "<color=#77DD77>[NakamaHandler] </color>";
    static constexpr float BACKGROUND_CONNECTION_CHECK_TIMERS[] = {5, 5, 10, 10, 15, 30, 60};
    static constexpr double SecondsBetweenSignIns = 20;
    static constexpr double SecondsOfPatience = 6; // of a player who looks at the loading screen
    static constexpr const char* HEALTH_CHECK_RPC = "healthcheck";
    static constexpr const char* AUTH_TOKEN_KEY = "nakama.authToken";
    static constexpr const char* REFRESH_TOKEN_KEY = "nakama.refreshToken";

    // None where there is no handler, or one of another kind.
    static NakamaHandler* Instance();
    // For a call that needs the player: throws ServerFailure unless there is a client and a session.
    static NakamaGameConnection& SignedInConnection();
    static bool HasSession() { return Instance() != nullptr && Instance()->_connection.IsSignedIn(); }

    NakamaGameConnection& Connection() { return _connection; }
    NakamaAuthenticator& Authenticator() const;
    NakamaDataManager& DataManager() const;

    // ---- Connection and session
    Task<void> Initialize() override;
    Task<void> InitializeCloudServiceAsync(bool doTryRefresh) override;
    Task<void> TryConnect(std::shared_ptr<ServerClient> client, std::shared_ptr<RealtimeSocket> socket,
                          bool doTryRefresh);
    Task<bool> RefreshSessionAsync(std::shared_ptr<CloudSession> newSession) override;
    // From now on the game speaks to the server as that player.
    void Take(SessionPointer session, std::optional<ServerAccount> account);
    Task<void> HandleRefreshExpirationAsync() override;
    virtual Task<void> WaitForServices() { co_return; }
    void Logout();

    // ---- The watch
    Task<OnlineState> HasInternetConnectionAsync() override;
    Task<void> RunConnectionCheckAsync(bool runContinuousCheck, Source source, Action preCheckFailAction,
                                       Action isOnlineAction, Action firstCheckFailAction,
                                       bool attemptConnectOnSuccess) override;
    Routine ConnectionCheckRunner(Source source, Action firstFailAction,
                                  bool attemptConnectOnSuccess) override;
    Task<void> OnConnectionReachedAsync(Source source, bool attemptConnectOnSuccess,
                                        bool forceStopConnectionCheck) override;
    void StopConnectionCheck(Source source, Action stopAction, bool checkSource) override;

    // ---- Calls. They throw TaskCancelled, or a plain error with the message of whatever went wrong.
    Task<std::optional<std::string>> RpcAsync(RpcSignature rpcSignature, std::string id, std::string payload,
                                              std::optional<RetryConfiguration> retryConfiguration,
                                              CancelToken canceller) override;
    Task<std::optional<RpcReply>> RpcMetaKitAsync(std::string id, std::string payload,
                                                  std::optional<RetryConfiguration> retryConfig,
                                                  CancelToken canceller);

    // ---- The account. Without a connected one the texts are empty.
    bool IsConnectedToAccount() const;
    std::string GetUsername() override { return OwnUser().Username; }
    std::string GetDisplayName() { return OwnUser().DisplayName; }
    std::string GetAvatarURL() { return OwnUser().AvatarUrl; }
    std::string GetUserId() override { return OwnUser().Id; }
    std::string GetUserJoinDate() override { return OwnUser().CreateTime; }
    Task<StatusCode> ChangeUsername(std::string newName) override;
    Task<StatusCode> ChangeDisplayName(std::string newName);
    Task<StatusCode> ChangeAvatarURL(std::string newAvatarURL);
    virtual Task<void> OnUpdateUsername() { co_return; }
    // It may have been changed by the player's other computer.
    Task<void> ReadAccount();
    void PrintProfile();
    void PrintThirdPartyLinks();

    // ---- Other players. None without a connected account; these throw what the client does.
    using Users = std::optional<std::vector<ServerUser>>;
    Task<Users> GetUsers(std::vector<std::string> userIds);
    // Those who are asked for within one step travel together.
    Task<std::optional<ServerUser>> GetUser(std::string userId);
    Task<std::optional<std::string>> GetDisplayName(std::string otherPlayerId);
    Task<std::optional<std::string>> GetAvatarURL(std::string otherPlayerId);

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnAppPaused(bool paused) override;
    void OnAppQuit() override;

private:
    bool CanInitialize();
    Task<void> Connect(bool doTryRefresh);
    Task<void> SetInitStatus(bool success);
    std::shared_ptr<ServerClient> MakeClient(const NakamaKey& key);
    Task<SessionPointer> RestoreSession(std::shared_ptr<ServerClient> client);
    Task<SessionPointer> CreateSession(std::shared_ptr<ServerClient> client);
    static Task<void> OpenSocket(std::shared_ptr<RealtimeSocket> socket, SessionPointer session);
    Task<void> EnterWithSession(std::shared_ptr<ServerClient> client, std::shared_ptr<RealtimeSocket> socket,
                                SessionPointer session);
    Task<bool> SignInAnew();
    void KeepRenewable(ServerSession& session);
    static Task<SessionPointer> SuccessorOf(Ref<NakamaHandler> handler, std::string userId);
    Task<SessionPointer> CreateSessionOf(std::string userId);
    std::string_view AuthTypeName() const;
    float SecondsSinceOperationStart() const;

    void StartConnectionCheck(Source source, Action firstFailAction, bool attemptConnectOnSuccess);
    Task<void> HandlePause(bool pause);

    const ServerUser& OwnUser() const;
    Task<StatusCode> ChangeAccount(AccountUpdate update, std::optional<std::string> newName);
    Task<Users> GetWithOthers(const std::string& userId);

    NakamaGameConnection _connection;
    Ref<NakamaKeyReference> _keyReference;
    Ref<NakamaDataManager> _dataManager;
    Ref<NakamaAuthenticator> _authenticator;
    Ref<NakamaLeaderboardManager> _leaderboardManager;

    float _connectionCheckTicker = 0;
    RoutineHandle _connectionCheckRoutine;
    Source _connectionCheckRoutineSource = nullptr;
    size_t _backgroundConnectionCheckTimerIndex = 0;

    std::vector<std::string> _askedFor; // by GetUser in this step
    Task<Users> _answer;

    Task<void> _start;     // may go on beside the game
    Task<bool> _signingIn; // anew, in place of a session that has run out
    bool _initializing = false;
    bool _focusAndPauseChanging = false;
    double _operationStartTime = 0, _refreshLockEnd = 0, _nextSignIn = 0;
};

}
