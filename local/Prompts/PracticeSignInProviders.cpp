/*
 * Plays two sign-in providers from the same settings, each with a stored agreement of its own. A
 * sign-in passes through Reach, which waits and tests whether the provider answers, and Agree,
 * which asks the player where no agreement counts; TokenOf then supplies the token.
 * PracticeAppleSignIn reports failure by throwing, while after PracticeFacebookSignIn's LogIn the
 * caller has to look at IsLoggedIn or Token.
 */
#include "local/Prompts/PracticeSignInProviders.h"

#include "engine/App/Device.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Store/Credentials.h"
#include "local/Prompts/PracticeGamesSignIn.h"
#include "local/Prompts/PracticePrompt.h"
#include "local/Server/Accounts.h"

namespace Local {

namespace {

using Outcome = PracticeSignInSettings::Outcome;

constexpr std::string_view PhoneKey = "practice-phone-sign-in", NetworkKey = "practice-network-sign-in";

// The revoked setting hides a stored agreement without deleting it, so it counts again once the
// setting is off.
bool HasAgreed(std::string_view key) {
    return !practiceSignInSettings->revoked && Credentials::Get(key).has_value();
}

// False when the provider refuses or can't be reached.
Task<bool> Reach() {
    // About 32 years, so in practice the task never answers. Otherwise 0.1 seconds become 100
    // milliseconds.
    constexpr double ForEverMilliseconds = 1e12;
    co_await Delay(practiceSignInSettings->outcome == Outcome::NeverAnswer
                       ? ForEverMilliseconds
                       : practiceSignInSettings->answerSeconds * 1000);
    co_return Device::IsInternetReachable() && practiceSignInSettings->outcome != Outcome::Refuse;
}

Task<bool> Agree(std::string_view key, Ref<PracticePrompt> prompt) {
    // A null prompt means that the player may not be asked.
    if (!HasAgreed(key) && prompt != nullptr && co_await PracticePrompt::Ask(*prompt))
        Credentials::Set(key, "agreed");
    // Read again instead of using the prompt's answer: while revoked is on, a fresh yes is stored
    // but the result is still false.
    co_return HasAgreed(key);
}

std::string TokenOf(AuthTypes provider) {
    if (practiceSignInSettings->outcome == Outcome::NoCode) return "";
    return practiceSignInSettings->outcome == Outcome::BadCode
               ? "expired"
               : Accounts::PracticeToken(provider, practiceSignInSettings->identity);
}

}

void PracticeAppleSignIn::OnCreated() {
    TakeRole();
    // A setting that is already on at the start raises no event.
    _wasRevoked = practiceSignInSettings->revoked;
}

void PracticeAppleSignIn::OnFrame() {
    const bool isRevoked = practiceSignInSettings->revoked;
    // The exchange comes first so that it runs every frame and the event is raised once per change
    // from off to on. Credentials is asked directly, since HasAgreed is already false by then.
    if (isRevoked != std::exchange(_wasRevoked, isRevoked) && isRevoked && Credentials::Get(PhoneKey))
        CredentialsRevoked();
}

Task<IAppleSignIn::Credential> PracticeAppleSignIn::SignIn(Ref<PracticePrompt> prompt) {
    // That nobody is signed in, the device knows without asking anywhere.
    if (prompt == nullptr && !HasAgreed(PhoneKey)) throw std::runtime_error("NotHandled");
    // Three failures can be told apart: NotHandled comes at once, Failed after the wait, and
    // TaskCancelled when there is no agreement in the end.
    if (!co_await Reach()) throw std::runtime_error("Failed");
    if (!co_await Agree(PhoneKey, prompt)) throw TaskCancelled();
    co_return Credential{practiceSignInSettings->identity, TokenOf(AuthTypes::APPLE)};
}

Task<IAppleSignIn::CredentialState> PracticeAppleSignIn::GetCredentialState(std::string user) {
    if (!co_await Reach()) throw std::runtime_error("Failed");
    // Revoked wins over transferred where both are set. After that the user must match too: with
    // the identity "player", a question about another name gives NotFound.
    if (practiceSignInSettings->revoked) co_return CredentialState::Revoked;
    if (practiceSignInSettings->transferred) co_return CredentialState::Transferred;
    co_return HasAgreed(PhoneKey) && user == practiceSignInSettings->identity ? CredentialState::Authorized
                                                                              : CredentialState::NotFound;
}

void PracticeAppleSignIn::Forget() {
    // The next sign-in has to ask again.
    Credentials::Delete(PhoneKey);
}

Task<void> PracticeFacebookSignIn::Initialize() {
    const Ref self(this);
    co_await NextFrame();
    if (self != nullptr) _isInitialized = true;
}

void PracticeFacebookSignIn::SetDataProcessingOptions(std::vector<std::string> options, int, int) {
    for (const std::string& option : options) Log::Info("The practice network keeps to " + option);
}

void PracticeFacebookSignIn::ActivateApp() {
    Log::Info("The practice network is told that the game is in use");
}

bool PracticeFacebookSignIn::IsLoggedIn() {
    return HasAgreed(NetworkKey);
}

Task<void> PracticeFacebookSignIn::LogIn(std::vector<std::string>, bool) {
    // Copied before the wait, so that the member isn't read after the object may have gone.
    const Ref<PracticePrompt> prompt = _promptTemplate;
    if (co_await Reach()) co_await Agree(NetworkKey, prompt);
}

std::string PracticeFacebookSignIn::Token(bool) {
    // Empty both when nobody is logged in and when the settings ask for no code.
    return IsLoggedIn() ? TokenOf(AuthTypes::FACEBOOK) : "";
}

void PracticeFacebookSignIn::LogOut() {
    Credentials::Delete(NetworkKey);
}

DESCRIBE(PracticeAppleSignIn) {
    Field<&Self::_promptTemplate>();
}

DESCRIBE(PracticeFacebookSignIn) {
    Field<&Self::_promptTemplate>();
}

}
