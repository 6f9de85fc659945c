/*
 * Finds out whether the game server answers and brings the connection back once it does. A check
 * sends one health request; success leads to OnConnectionReachedAsync, and failure can start a
 * routine that repeats the check after waits from a table. OnFrame and the return from a pause
 * enter the same path. The ticker, the table index, the source and the waiting online actions are
 * shared state, which StopConnectionCheck clears together when it ends a routine.
 */
#include "server_client/Handler/NakamaHandler.h"

#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "server_client/Handler/NakamaDataManager.h"
#include "server_client/Handler/NakamaKeyReference.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

static constexpr ServerLog serverLog{NakamaHandler::LOG_CODE};

Task<CloudServiceHandler::OnlineState> NakamaHandler::HasInternetConnectionAsync() {
    if (_keyReference == nullptr) {
        serverLog.Error("No nakama key reference. Cannot be online");
        co_return OnlineState::OFFLINE;
    }
    _operationStartTime = Clock::GameSeconds();
    const RetryConfiguration once{1, 0, [] { serverLog.Info("Attempting to Retry Health Check"); }};
    // The key is asked for on each check, so a changed server is taken up here; without one a
    // default key is used.
    const auto client = MakeClient(_keyReference->GetNakamaKey().value_or(NakamaKey()));

    // Only a server that keeps silent is asked a second time.
    AnyTask call;
    // The first pass always runs, the second only if the first call was cancelled. A call that
    // fails in another way ends the loop after one request, and two silent ones end it after two.
    for (int attempt = 0; attempt == 0 || (attempt < 2 && call.IsCancelled()); attempt++) {
        call = RpcAsync(RpcSignature::HTTP, HEALTH_CHECK_RPC, {}, once, client->CancelAfter(5000));
        co_await call;
    }
    if (call.IsCancelled()) client->TellOfFault("it keeps silent");
    const OnlineState result = call.IsCompleted() ? OnlineState::ONLINE : OnlineState::OFFLINE;
    serverLog.Info(
        Format("Online status: {0}. Total HEALTHCHECK time: {1}s", result, SecondsSinceOperationStart()));
    co_return result;
}

Task<void> NakamaHandler::RunConnectionCheckAsync(bool runContinuousCheck, Source source,
                                                  Action preCheckFailAction, Action isOnlineAction,
                                                  Action firstCheckFailAction, bool attemptConnectOnSuccess) {
    if (_connectionCheckRoutine.IsRunning()) {
        serverLog.Info("Already running a connection check");
        co_return;
    }
    serverLog.Info("Running connection check...");
    // Stored before the check is awaited, because OnConnectionReachedAsync runs the actions from
    // this list.
    if (isOnlineAction) _isOnlineAction.push_back(std::move(isOnlineAction));

    SetOnlineStatus(co_await HasInternetConnectionAsync());
    if (OnlineStatus() == OnlineState::ONLINE)
        co_return co_await OnConnectionReachedAsync(source, attemptConnectOnSuccess, false);

    serverLog.Info("Connection check pre-failed; running pre-failed operation.");
    if (preCheckFailAction) preCheckFailAction();
    if (runContinuousCheck) {
        StartConnectionCheck(source, std::move(firstCheckFailAction), attemptConnectOnSuccess);
    } else {
        // With no routine to follow, the actions are dropped; otherwise a later, unrelated
        // connection would run them.
        _isOnlineAction.clear();
        serverLog.Info("Connection Check Ended...");
    }
}

void NakamaHandler::StartConnectionCheck(Source source, Action firstFailAction,
                                         bool attemptConnectOnSuccess) {
    _connectionCheckRoutine.Stop(); // of two checks that failed side by side, the later one goes on
    // The table index is left as it is, so a routine that replaces another goes on with the wait
    // that one had reached.
    _connectionCheckTicker = 0;
    _connectionCheckRoutineSource = source;
    _connectionCheckRoutine =
        StartRoutine(ConnectionCheckRunner(source, std::move(firstFailAction), attemptConnectOnSuccess));
}

Routine NakamaHandler::ConnectionCheckRunner(Source source, Action firstFailAction,
                                             bool attemptConnectOnSuccess) {
    bool isFirstCheck = true;
    while (OnlineStatus() != OnlineState::ONLINE) {
        size_t& index = _backgroundConnectionCheckTimerIndex;
        if (_connectionCheckTicker >= BACKGROUND_CONNECTION_CHECK_TIMERS[index]) {
            serverLog.Info("Delayed Connection Check");
            SetOnlineStatus(co_await HasInternetConnectionAsync());
            // Reset after the await, so a wake-up that HandlePause puts in during the check is
            // answered by that check.
            _connectionCheckTicker = 0;
            // Moves on one entry per check and then stays on the last: with three entries the
            // index goes 0, 1, 2, 2.
            index = std::min(index + 1, std::size(BACKGROUND_CONNECTION_CHECK_TIMERS) - 1);
            // The flag is cleared whatever the check found, so the action can run only after the
            // first delayed check, not after later ones.
            if (std::exchange(isFirstCheck, false) && OnlineStatus() != OnlineState::ONLINE) {
                serverLog.Info("Connection Check initial failure. Running First Fail Action.");
                if (firstFailAction) firstFailAction();
            }
        }
        _connectionCheckTicker += float(Clock::StepSeconds());
        co_await NextFrame();
    }
    co_await AnyTask(OnConnectionReachedAsync(source, attemptConnectOnSuccess, false));
    StopConnectionCheck(source, {}, false); // where that failed before it could
}

// Repairs only what is lacking: no client means the whole start, a missing session or account
// means signing in, and a closed socket alone is just opened again. The waiting actions run after
// that, so an error thrown by the repair keeps them from running.
Task<void> NakamaHandler::OnConnectionReachedAsync(Source source, bool attemptConnectOnSuccess,
                                                   bool forceStopConnectionCheck) {
    serverLog.Info("Connection has been reached");
    if (_start.IsRunning()) co_await AnyTask(_start); // rather than to sign in beside it
    if (_connection.Client() == nullptr) {
        co_await InitializeCloudServiceAsync(true);
    } else if (attemptConnectOnSuccess && !(_connection.Session && _connection.Account)) {
        if (_connection.Socket() == nullptr)
            Log::Error(Format("Socket is null for client {0}", _connection.Client()->Address()));
        co_await TryConnect(_connection.Client(), _connection.Socket(), true);
    } else if (_connection.IsSignedIn() && _connection.Socket() && !_connection.Socket()->IsConnected()) {
        OpenSocket(_connection.Socket(), _connection.Session); // the server was started anew
    }
    // The list is emptied before the actions run, so one that adds a new action does not change
    // the list being walked.
    for (const Action& action : std::exchange(_isOnlineAction, {})) action();
    StopConnectionCheck(source, {}, !forceStopConnectionCheck);
}

// With checkSource set, only the source that started the routine can stop it. Nothing is reset
// when no routine runs.
void NakamaHandler::StopConnectionCheck(Source source, Action stopAction, bool checkSource) {
    if (!_connectionCheckRoutine.IsRunning()) return;
    if (checkSource && source != _connectionCheckRoutineSource) return;
    serverLog.Info("Connection Check Stopped");
    if (stopAction) stopAction();
    // The member is emptied before Stop, as the call may come from the routine itself by way of
    // OnConnectionReachedAsync.
    std::exchange(_connectionCheckRoutine, {}).Stop();
    _connectionCheckTicker = 0;
    _backgroundConnectionCheckTimerIndex = 0;
    _connectionCheckRoutineSource = nullptr;
    _isOnlineAction.clear();
}

void NakamaHandler::OnFrame() {
    if (NakamaLogger* logger = NakamaLogger::Instance()) logger->DoClearStoreMessages();
    // A provider that has failed is asked again as long as nobody is signed in, and a server that has hung up.
    const bool isCutOff =
        !_connection.IsSignedIn() || (_connection.Socket() && _connection.Socket()->HasBroken());
    const bool isWaiting = _initialized && !_initializing && isCutOff && _connection.Client() != nullptr &&
                           !_connectionCheckRoutine.IsRunning();
    if (!isWaiting) {
        // Pushed ahead on every frame without trouble, so the first attempt comes a full interval
        // after the trouble begins.
        _nextSignIn = Clock::GameSeconds() + SecondsBetweenSignIns;
    } else if (Clock::GameSeconds() >= _nextSignIn) {
        // Set before the check starts, since no routine runs during that first request and the
        // next frame would start another.
        _nextSignIn = Clock::GameSeconds() + SecondsBetweenSignIns;
        RunConnectionCheckAsync(true, this, {}, {}, {}, true);
    }
}

void NakamaHandler::OnAppPaused(bool paused) {
    if (!_initialized)
        return serverLog.Warning("Changing focus/pause while not initialized. Ignoring operations");
    if (_focusAndPauseChanging)
        return serverLog.Warning("Focus/Pause is already changing. Ignoring PAUSE operations");
    _focusAndPauseChanging = true;
    serverLog.Info(Format("Pause changed to {0}", paused));
    Task<void>([this, paused]() -> Task<void> {
        // Wrapped in AnyTask so that a failure still reaches the line that clears the flag;
        // otherwise later pause changes would all be ignored.
        co_await AnyTask(HandlePause(paused));
        _focusAndPauseChanging = false;
    });
}

Task<void> NakamaHandler::HandlePause(bool pause) {
    if (pause) {
        _dataManager->OnAppPause();
    } else if (_connectionCheckRoutine.IsRunning()) {
        _connectionCheckTicker = 9999; // longer than any wait
    } else {
        SetOnlineStatus(co_await HasInternetConnectionAsync());
        if (OnlineStatus() != OnlineState::ONLINE) co_return;
        co_await WaitForServices();
        // Forced, so that a routine which another source started during the awaits above is
        // stopped too.
        co_await OnConnectionReachedAsync(this, true, true);
    }
}

void NakamaHandler::OnAppQuit() {
    _dataManager->OnAppPause();
    if (OnlineStatus() == OnlineState::ONLINE && _connection.Socket()) _connection.Socket()->Close();
}

}
