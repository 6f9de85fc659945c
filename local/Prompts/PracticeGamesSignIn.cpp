/*
 * Plays a games service from a stored agreement, the settings and a prompt. Silent and manual
 * sign-in share SignIn and differ in whether it may ask the player. The agreement is kept in
 * Credentials, so later sign-ins need no question, while _isAuthenticated starts as false with
 * each new object and must be set before RequestServerSideAccess gives out a code.
 */
#include "local/Prompts/PracticeGamesSignIn.h"

#include "engine/App/Device.h"
#include "engine/Core/Describe.h"
#include "engine/Store/Credentials.h"
#include "local/Prompts/PracticePrompt.h"
#include "local/Server/Accounts.h"

namespace Local {

namespace {

using Outcome = PracticeSignInSettings::Outcome;

constexpr std::string_view AgreedKey = "practice-sign-in";

}

Routine PracticeGamesSignIn::SignIn(bool mayAsk, Answer answer) {
    bool hasAgreed = Credentials::Get(AgreedKey).has_value();
    // That nobody is signed in, the device knows without asking anywhere.
    co_await (hasAgreed || mayAsk ? Seconds(practiceSignInSettings->answerSeconds) : NextFrame());
    const Outcome outcome = practiceSignInSettings->outcome;
    // The callback is not called at all, so the caller waits on.
    if (outcome == Outcome::NeverAnswer) co_return;
    // This leaves _isAuthenticated as it was, so an earlier sign-in outlasts a failed attempt.
    if (outcome == Outcome::Refuse || !Device::IsInternetReachable())
        co_return answer(SignInStatus::InternalError);
    // A silent attempt without an agreement skips the question and ends as Canceled.
    if (!hasAgreed && mayAsk) {
        hasAgreed = co_await PracticePrompt::Ask(*_promptTemplate);
        if (hasAgreed) Credentials::Set(AgreedKey, "agreed");
    }
    _isAuthenticated = hasAgreed;
    answer(hasAgreed ? SignInStatus::Success : SignInStatus::Canceled);
}

void PracticeGamesSignIn::RequestServerSideAccess(bool, std::function<void(std::string)> callback) {
    StartRoutine([this, callback = std::move(callback)]() -> Routine {
        co_await Seconds(practiceSignInSettings->answerSeconds);
        const Outcome outcome = practiceSignInSettings->outcome;
        // An empty text tells the caller that there is no code.
        if (!_isAuthenticated || outcome == Outcome::NoCode) co_return callback({});
        callback(outcome == Outcome::BadCode
                     ? "expired"
                     : Accounts::PracticeToken(AuthTypes::GOOGLE, practiceSignInSettings->identity));
    });
}

DESCRIBE(PracticeSignInSettings) {
    Field<&Self::outcome>();
    Field<&Self::identity>();
    Field<&Self::revoked>();
    Field<&Self::transferred>();
    Field<&Self::answerSeconds>();
}
SETTINGS_SECTION(PracticeSignInSettings, practiceSignInSettings, "local.signIn");

DESCRIBE(PracticeGamesSignIn) {
    Field<&Self::_promptTemplate>();
}

}
