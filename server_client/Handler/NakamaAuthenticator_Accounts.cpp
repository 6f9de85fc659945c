/*
 * Moves the running game from one player account to another, ties sign-in providers to an account
 * or takes them off, and deletes accounts on the server. Switching and logging out share one path:
 * reach the server, save what is open, set the status to LOGGING, sign in, and let Enter exchange
 * session and drawer before Reload fetches the records. Link stays with the signed-in account and
 * only attaches an identity to it. Both switches put the status back to NONE on failure too, and
 * rethrow only after that.
 */
#include "server_client/Handler/NakamaAuthenticator.h"

#include "common/Analytics/AnalyticsManager.h"
#include "engine/Core/Log.h"
#include "engine/Scene/Scenes.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Drawers.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "server_client/Calls/SavePlayerPrefs.h"
#include "server_client/Handler/NakamaDataManager.h"
#include "server_client/Handler/NakamaHandler.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

static constexpr ServerLog serverLog{NakamaAuthenticator::LOG_CODE};

static NakamaHandler& Handler() {
    return *NakamaHandler::Instance();
}

// The player may go on at another device. A server that takes nothing is given up after some seconds.
static Task<void> SaveBeforeLeaving() {
    // Both flags have to be there. If the internet goes, or the session is not that of the
    // device's account, the wait ends at once, since no save could succeed.
    constexpr int Connected = NakamaDataManager::HAS_INTERNET | NakamaDataManager::HAS_NAKAMA_CONNECTION;
    const Ref<NakamaDataManager> data = &Handler().DataManager();
    const double end = Clock::GameSeconds() + 20;
    // IsStillSaving is asked only once the data is loaded, and it begins the save itself, so this
    // loop drives the saving and does not merely watch it. The limit is 20 seconds of game time.
    while (data->CompareSetupStatus(Connected) && (!data->IsLoaded() || data->IsStillSaving()) &&
           Clock::GameSeconds() < end) {
        co_await Delay(25);
        // Nobody completes this task source, so the coroutine stays here and does not go back to
        // the loop condition, which would use the null reference.
        if (data == nullptr) co_await TaskSource<void>().GetTask(); // as a request whose owner is gone
    }
}

Task<bool> NakamaAuthenticator::TryLinkFacebook(std::string accessToken, bool importFriends) {
    return TryLink({AuthTypes::FACEBOOK, std::move(accessToken), importFriends});
}

Task<bool> NakamaAuthenticator::TryLinkApple(std::string token) {
    return TryLink({AuthTypes::APPLE, std::move(token)});
}

Task<bool> NakamaAuthenticator::TryLinkGoogle(std::string token) {
    return TryLink({AuthTypes::GOOGLE, std::move(token)});
}

Task<bool> NakamaAuthenticator::TryLinkDevice(std::string token) {
    return TryLink({AuthTypes::DEVICE, std::move(token)});
}

bool NakamaAuthenticator::CanLink(const Identity& identity) {
    // Only an empty token is refused here. Whether the server accepts it shows at the sign-in.
    if (!identity.token.empty()) return true;
    serverLog.Error(
        Format("Cannot Link {0}. {1}", identity.Provider(),
               identity.type == AuthTypes::FACEBOOK ? "Access token is invalid" : "Token is missing"));
    return false;
}

// After a failed sign-in the game counts as offline, so the server is asked again.
static Task<bool> IsServerReached() {
    // A connection that is signed in skips the check. Otherwise the online status is renewed
    // first, because an old one could make a server that is back look unreachable.
    if (!Handler().Connection().IsSignedIn())
        Handler().SetOnlineStatus(co_await Handler().HasInternetConnectionAsync());
    co_return NakamaAuthenticator::IsClientSetup();
}

Task<bool> NakamaAuthenticator::TryLink(Identity identity) {
    if (!CanLink(identity)) co_return false;
    const bool isFacebook = identity.type == AuthTypes::FACEBOOK;
    if (!co_await IsServerReached()) {
        serverLog.Error("Cannot Link " + identity.Provider() + ". Nakama Connection not set" +
                        (isFacebook ? Format(". Internet connection: {0}", Handler().OnlineStatus()) : ""));
        co_return false;
    }
    serverLog.Info(isFacebook ? "Trying to link with Facebook"
                              : "Trying to Link with " + identity.Provider());

    // Has to come before LOGGING is set: under that status nothing is saved, and the wait would
    // run to its limit.
    co_await SaveBeforeLeaving();
    _authStatus = AuthStatus::LOGGING;
    // The task is kept and awaited through AnyTask, which does not throw when it fails. That way
    // the status is reset first, and a failure comes out only where the result is read.
    const Task<bool> switching = SwitchAccount(std::move(identity));
    co_await AnyTask(switching);
    _authStatus = AuthStatus::NONE; // however it ended: until then nothing is saved
    co_return switching.Result();
}

// Whether a new identity of that kind is another player's: the account has one already, or its player has signed out.
bool NakamaAuthenticator::IsAnothersAccount(AuthTypes type) {
    // Say the account has a Facebook identity and Google is asked for. While the player is signed
    // in by Facebook the answer is false, and Google may be linked. If he has signed out, so that
    // the type is DEVICE, the Facebook identity alone makes it true. Without a loaded account it
    // is false.
    const auto& account = Handler().Connection().Account;
    return account && std::ranges::any_of(Providers, [&](AuthTypes provider) {
               return (provider == type || AuthType() == AuthTypes::DEVICE) &&
                      !IdentityOf(account->User, provider).empty();
           });
}

Task<bool> NakamaAuthenticator::SwitchAccount(Identity identity) {
    // Whoever was never connected gets his account first: without one he could not come back to what is here.
    if (DeviceStore::Account().empty())
        Stay(co_await AuthenticateWithDevice(Handler().Connection().Client()));
    // Noted before the switch, because Enter changes the account in the store and Reload compares
    // the two.
    const std::string currUserId = DeviceStore::Account();
    co_await WaitForSaves();
    const bool isDevice = identity.type == AuthTypes::DEVICE;
    // Another computer may have linked it since.
    if (!isDevice && Handler().Connection().IsSignedIn()) co_await AnyTask(Handler().ReadAccount());
    _authStatus = AuthStatus::LOGGING; // a save that had to reconnect has cleared it

    // Decides what happens to an identity that the server does not know yet. A device token is
    // refused, so a mistyped one makes no empty account. Another player's identity gets an account
    // of its own, and otherwise it is added to the current one.
    const Unknown unknown = isDevice                           ? Unknown::Refuse
                            : IsAnothersAccount(identity.type) ? Unknown::Create
                                                               : Unknown::Link;
    const SignIn result = co_await SignInWith(Handler().Connection().Client(), identity, unknown);
    // No session means that there is no other account to enter. The sign-in may still have
    // succeeded, and then the player stays where he is.
    if (result.session == nullptr) {
        if (result.success && identity.type == AuthTypes::FACEBOOK) _onFacebookConnectAction();
        co_return result.success;
    }
    // The lambda refers to locals of this coroutine. They live long enough because Enter is
    // awaited here.
    co_return co_await Enter(result.session, currUserId, [&] {
        SetAndAddLinkedAuthType(identity.type);
        if (isDevice) SetDeviceId(identity.token); // or the next start would switch back
    });
}

// Another player's things are read before anything changes here. Then his session and his drawer come at once, without a
// wait in between. `remember` notes the way in, for the next start.
Task<bool> NakamaAuthenticator::Enter(SessionPointer session, std::optional<std::string> reloadFrom,
                                      std::function<void()> remember) {
    const Task<ServerAccount> account = Handler().Connection().Client()->GetAccount(session);
    co_await AnyTask(account);
    bool isReady = account.IsCompleted();
    // His own, by another way in.
    const bool isHere = Drawers::IsOpenOneOf(session->UserId());
    std::vector<StorageObject> records;
    if (isReady && !isHere) {
        const auto reading = Handler().DataManager().ReadNewcomer(session);
        co_await AnyTask(reading);
        isReady = reading.IsCompleted();
        if (isReady) records = reading.Result();
    }
    // Nothing has been taken or remembered up to here, so a failed read leaves the player in his
    // old account.
    if (!isReady) {
        serverLog.Error("The other account could not be entered");
        co_return false;
    }
    // Has to be read before Take, which brings in a session of its own.
    const bool wasSignedIn = NakamaHandler::HasSession();
    Handler().Take(session, account.Result());
    remember();
    if (isHere) {
        DeviceStore::NameDrawer(session->UserId());
        NoteAccount();
        const NakamaGameConnection& connection = Handler().Connection();
        // Connects only where there was no session before.
        if (!wasSignedIn) co_await Handler().TryConnect(connection.Client(), connection.Socket(), true);
    } else {
        AnalyticsManager::Instance()->SendSyncId("change_account",
                                                 Handler().GetUserId() + "_" + Handler().GetUsername());
        Handler().DataManager().Enter(session->UserId(), records);
    }
    // Comes last, because it loads for the account whose session and drawer are now in place.
    // Without a value the caller wants no reload.
    if (reloadFrom) co_await Reload(*reloadFrom);
    co_return true;
}

// Begins no save and has no time limit, unlike SaveBeforeLeaving. It only lets the running and
// queued saves end, so that none of them is cut by the change of account.
Task<void> NakamaAuthenticator::WaitForSaves() {
    const Ref<NakamaAuthenticator> self = this;
    while (Handler().CloudIOService()->IsSaving()) {
        co_await Delay(25);
        if (self == nullptr) co_await TaskSource<void>().GetTask(); // as a request whose owner is gone
    }
}

Task<void> NakamaAuthenticator::Reload(std::string currUserId) {
    // The preferences belong to the player who left. Whoever comes back to the same account by
    // another way in keeps them.
    if (currUserId != DeviceStore::Account()) SavePlayerPrefs::DeleteAll();
    co_await Handler().CloudIOService()->ReloadDataAsync();
}

Task<bool> NakamaAuthenticator::LinkFacebook(std::string accessToken, bool importFriends) {
    return Link({AuthTypes::FACEBOOK, std::move(accessToken), importFriends});
}

Task<bool> NakamaAuthenticator::LinkApple(std::string token) {
    return Link({AuthTypes::APPLE, std::move(token)});
}

Task<bool> NakamaAuthenticator::LinkGoogle(std::string token) {
    return Link({AuthTypes::GOOGLE, std::move(token)});
}

Task<bool> NakamaAuthenticator::Link(Identity identity) {
    if (!CanLink(identity)) co_return false;
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        // AnyTask holds a failure back, so the account can be looked at before the failure is
        // believed.
        const AnyTask linking = connection.Client()->Link(connection.Session, identity.type, identity.token,
                                                          identity.importFriends);
        co_await linking;
        if (!linking.IsCompleted()) {
            // The answer may have been lost: a code that has done its work is refused the second time.
            const ServerAccount account = co_await connection.Client()->GetAccount(connection.Session);
            // If the identity is on the account, the link has worked in spite of the error, and
            // the method goes on as after a success. If it is not, the first error is thrown and
            // ends in the catch below.
            if (IdentityOf(account.User, identity.type).empty()) linking.ThrowUnlessCompleted();
        }
        SetAndAddLinkedAuthType(identity.type);
        co_await Handler().ReadAccount();
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error authenticating with {0}: {1}", identity.Provider(), error.what()));
        co_return false;
    }
    serverLog.Info("Successfully linked " + identity.Provider() +
                   " authentication to existing player account");
    co_return true;
}

Task<void> NakamaAuthenticator::UnlinkFacebook(std::string accessToken) {
    if (accessToken.empty())
        co_return serverLog.Error("Cannot authenticate Facebook. Access token is invalid");
    if (!IsClientSetup()) co_return serverLog.Error("Cannot Unlink Facebook. Nakama Connection not set");
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        co_await connection.Client()->Unlink(connection.Session, AuthTypes::FACEBOOK, accessToken);
        // The provider no longer leads to this account, so the next sign-in has to go by the
        // device. This is noted only after the server has agreed.
        SetAuthType(AuthTypes::DEVICE);
        co_await Handler().ReadAccount();
        serverLog.Info("Successfully unlinked Facebook authentication to existing player account");
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error unlinking with Facebook: {0}", error.what()));
    }
}

Task<void> NakamaAuthenticator::LogOutOfThirdPartyServiceAsync(bool saveAndReload) {
    if (!co_await IsServerReached()) co_return;
    if (saveAndReload) co_await SaveBeforeLeaving();
    _authStatus = AuthStatus::LOGGING;
    const AnyTask returning = ReturnToDeviceAccount(saveAndReload);
    // Does not throw, so the status is reset before a failure goes on to the caller two lines
    // below.
    co_await returning;
    _authStatus = AuthStatus::NONE;
    returning.ThrowUnlessCompleted();
    serverLog.Info("Logged out of third party service");
}

Task<void> NakamaAuthenticator::ReturnToDeviceAccount(bool saveAndReload) {
    const std::string currUserId = DeviceStore::Account();
    if (saveAndReload) co_await WaitForSaves();
    // Set again, as in SwitchAccount: a save that ended during the wait may have cleared it.
    _authStatus = AuthStatus::LOGGING;

    const std::string home = Drawers::Home();
    const SessionPointer session = co_await AuthenticateAtHome(Handler().Connection().Client());
    // If the account has no drawer yet and the home drawer is open, that drawer gets the account's
    // name. What was played there stays with it and is not left behind under another name.
    if (const std::string account = session->UserId();
        !DeviceStore::HasDrawer(account) && Drawers::IsOpenOneOf(home))
        DeviceStore::NameDrawer(account);
    const auto reloadFrom = saveAndReload ? std::optional(currUserId) : std::nullopt;
    // The login data has to go before the type changes, since AuthType() would then answer DEVICE.
    // Enter runs this only once the account has been read, so after a failure the player can still
    // sign in by his provider.
    const bool hasEntered = co_await Enter(session, reloadFrom, [this] {
        RemoveLoginData(AuthType());
        SetAuthType(AuthTypes::DEVICE);
    });
    if (!hasEntered) throw ServerFailure("The player is still signed in");
}

// The account lives on, and must be saved: whoever began its deletion has stopped the saves.
static void GiveUpDeletion() {
    Handler().Authenticator().SetAuthStatus(AuthStatus::NONE);
    Handler().DataManager().ResumeSaveTasks();
}

void NakamaAuthenticator::DeleteAccount() {
    Task<void>([this]() -> Task<void> {
        try {
            // The session is renewed before anything is deleted. If that fails, the account is
            // untouched and the saves go on.
            co_await Handler().HandleRefreshExpirationAsync();
        } catch (const std::exception&) {
            GiveUpDeletion();
            throw;
        }
        TryDeleteAccount();
    });
}

// Whether the server has lost that account. If signing in to ask makes a new one, that is deleted.
static Task<bool> IsGone(std::string account) {
    const NakamaAuthenticator::Client client = Handler().Connection().Client();
    const SessionPointer session = co_await Handler().Authenticator().AuthenticateBy(client, AuthTypes::NONE);
    // Without a session nothing can be said about the account, so the answer is no and the caller
    // keeps its first error. An empty list means that the server knows no such user.
    if (session == nullptr || !(co_await client->GetUsers(session, {account})).empty()) co_return false;
    if (session->IsOfNewAccount()) co_await client->DeleteAccount(session);
    co_return true;
}

Task<void> NakamaAuthenticator::TryDeleteAccount() {
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        const AnyTask deleting = connection.Client()->DeleteAccount(connection.Session);
        co_await deleting;
        // The server may have deleted the account while its answer was lost. The error counts only
        // if the account is still there.
        if (!deleting.IsCompleted() && !co_await IsGone(connection.Session->UserId()))
            deleting.ThrowUnlessCompleted();
        Log::Info("Nakama user data deleted");
        Handler().Logout();
        OnDeleteAccount();
        DeviceStore::SetInt("AccountDeletionStatus", 2);
        serverLog.Info("Deleted account");
        DeviceStore::DeleteAll();
        Scenes::Load("Scenes/DeleteAccountCleanUp", LoadMode::Single);
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error deleting account: {0}", error.what()));
        GiveUpDeletion();
    }
}

}
