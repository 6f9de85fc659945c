/*
 * Deletes a player's account in steps that each wait for the one before: analytics is asked to
 * forget the user, then the game server deletes the account, and only a failure brings control
 * back to tell the player. The rest is what surrounds that run. A dialog holds back the confirming
 * action until the right word is typed, and a component in a later scene destroys the living
 * objects, clears the device store and loads the final screen. The server's authentication status
 * is the shared state by which the run follows the deletion.
 */
#include "app/Account/AccountDeletion.h"

#include "app/Account/SignInStatusDialogs.h"
#include "app/Account/SignInSteps.h"
#include "app/Navigation/AccountDialogs.h"
#include "common/Analytics/AnalyticsServices.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "engine/App/App.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Net/Url.h"
#include "engine/Scene/Scenes.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Digest.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Consent/DataCollectionManager.h"

namespace Snorb {

static void TellFailure() {
    SignInSteps::TellFailure("delete_failed");
}

Task<void> AccountDeletion::Run() {
    const Ref<CloudServiceHandler> server = CloudServiceHandler::Instance();
    // Without a server object or consent to data collection, only the device is cleared. This
    // branch comes before the account check, so it also works when no user id is known.
    if (server == nullptr || !DataCollectionManager::IsDataCollectionEnabled()) {
        DeviceStore::DeleteAll();
        co_return Scenes::Load("Scenes/DeleteAccountCleanUp", LoadMode::Single);
    }
    // Only the account that is shown, never one that stands in for it.
    if (server->GetUserId().empty() || server->GetUserId() != DeviceStore::Account()) co_return TellFailure();
    // Nobody signs in or out meanwhile.
    AccountDialogs::Instance()->InstantiateSignInWithGoogleStatusDialog(LoginStatus::LoggingIn);
    // An empty endpoint skips this step and the deletion goes on. A configured endpoint that
    // answers with an error ends the run before the game server is touched, so the account is
    // still there for another attempt.
    if (!analyticsSettings->deletionEndpoint.empty()) {
        Log::Info("Begin deleting Zorvath user data");
        const HttpResponse response = co_await ForgetUserData(server->GetUserId());
        if (!response.IsSuccess()) {
            Log::Error("Failed to delete Zorvath user data: " + response.ErrorText());
            co_return TellFailure();
        }
        Log::Info("Zorvath user data deletion request sent successfully");
    } else if (!analyticsSettings->ingestionEndpoint.empty()) {
        Log::Warning("The settings name no endpoint at which analytics could forget the player.");
    }
    Log::Info("Begin deleting Nakama user data");
    // The reference is tested on every call because the service can disappear between two frames.
    // A vanished service counts as no longer deleting, which ends the loop below.
    const auto isDeleting = [server] {
        return server != nullptr && server->AuthenticationService()->GetAuthStatus() == AuthStatus::DELETING;
    };
    if (server == nullptr) co_return;
    // The status is set before the request, so the first test of the loop already finds DELETING.
    // In the other order the loop could end at once and report a failure.
    server->AuthenticationService()->SetAuthStatus(AuthStatus::DELETING);
    server->AuthenticationService()->DeleteAccount();
    while (isDeleting()) co_await NextFrame(); // with success the game ends meanwhile
    // Getting here with the service still alive means that the status has left DELETING while the
    // game goes on, which is taken as a failure.
    if (server != nullptr) TellFailure();
}

Task<HttpResponse> AccountDeletion::ForgetUserData(const std::string& userId) {
    const AnalyticsSettings& service = *analyticsSettings;
    // The time is read once and used in both the token and the body. Two readings could differ by
    // a second, and the signed text would then not match the fields sent.
    const int64_t timestamp = Clock::UtcNow().UnixSeconds();
    Log::Info(Format("Asking analytics to forget user {0} at {1}", userId, timestamp));
    return Http::Send({.method = "POST",
                       .url = service.deletionEndpoint,
                       .headers = {{"Content-Type", "application/x-www-form-urlencoded"},
                                   {"x-auth", GenerateForgetUserDataToken(service.appId, userId, timestamp,
                                                                          service.appSecret)}},
                       .body = Url::ToQuery(
                           {{"app", service.appId}, {"userId", userId}, {"timestamp", ToText(timestamp)}})});
}

std::string AccountDeletion::GenerateForgetUserDataToken(std::string_view appId, std::string_view userId,
                                                         int64_t timestamp, std::string_view appSecret) {
    // The secret serves as the key and is also appended to the signed text, with no separator
    // after the timestamp. For app "a", user "u1", time 100 and secret "k" the text is
    // "app=a&userId=u1&timestamp=100k". The order of the fields is part of the signature.
    return HmacSha256(appSecret,
                      Format("app={0}&userId={1}&timestamp={2}{3}", appId, userId, timestamp, appSecret));
}

void DeleteUserDialogController::OnCreated() {
    BasePopupDialogController::OnCreated();
    // The button starts disabled because no text has been entered yet; OnValueChanged is what
    // enables it.
    _confirmButton->SetInteractable(false);
    _confirmButton->click.Add(this, &Self::Confirm);
    OpenDialog();
}

void DeleteUserDialogController::SetCallback(Action onDeleteAction) {
    if (_onDeleteAction)
        return Log::Warning(
            "DeleteUserDialogController: SetCallback called multiple times, ignoring subsequent calls.");
    _onDeleteAction = std::move(onDeleteAction);
}

void DeleteUserDialogController::OnValueChanged(std::string value) {
    Log::Info("Delete confirmation input value '" + value + "'");
    if (value.empty()) Log::Warning("Delete confirmation input is null or too short");
    // The comparison is exact, so "delete" and "DELETE " leave the button disabled. It runs on
    // every change, so typing on after "DELETE" disables the button again.
    _confirmButton->SetInteractable(value == ConfirmationFieldTarget);
}

void DeleteUserDialogController::Confirm() {
    // The action is moved into a local first because CloseDialog destroys this dialog, after which
    // its members must not be read.
    const Action action = std::move(_onDeleteAction);
    CloseDialog();
    if (action) action();
}

void DeleteAll::OnStarted() {
    Log::Info("DeleteAll: Deleting all objects, also those that are kept across scenes.");
    // The objects go before the store is cleared; otherwise one that saves while being destroyed
    // could put data back into the emptied store.
    Scenes::DestroyEverything({_excludeObjects.begin(), _excludeObjects.end()});
    Log::Info("DeleteAll: All objects deleted.");
    DeviceStore::DeleteAll();
    // Services still run, and some save when the game ends.
    DeviceStore::Close();
    Log::Info("DeleteAll: The device store was cleared.");
    Scenes::Load("Scenes/DeleteAccountFinished", LoadMode::Single);
}

void DeleteAccountFinished::Quit() {
    App::Quit();
}

DESCRIBE(DeleteUserDialogController) {
    Field<&Self::_confirmButton>();
    Operation<&Self::OnValueChanged>();
}
DESCRIBE(DeleteAll) {
    Field<&Self::_excludeObjects>();
}
DESCRIBE(DeleteAccountFinished) {
    Operation<&Self::Quit>();
}

}
