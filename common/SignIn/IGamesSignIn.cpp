/*
 * Turns the callback-style answers of the games service into tasks that end even when the service
 * stays silent. Each question wraps a TaskSource in the callback and lets AnswerOf wait for it up
 * to a limit. Asking for a code first makes sure that the player is signed in.
 */
#include "common/SignIn/IGamesSignIn.h"

namespace Common {

constexpr double SilentPatience = 5'000, PlayersPatience = 120'000; // the player takes his time to answer

template <class T>
static Task<T> AnswerOf(TaskSource<T> source, double patience, T otherwise) {
    // AnyTask waits for the end, whether by answer or by timeout; Result is read only after an
    // answer, so a timeout yields otherwise.
    const Task<T> waiting = source.GetTask().WithTimeout(patience);
    co_await AnyTask(waiting);
    co_return waiting.IsCompleted() ? waiting.Result() : otherwise;
}

Task<IGamesSignIn::SignInStatus> IGamesSignIn::AskWhoPlays(bool mayAsk) {
    if (Instance() == nullptr) co_return SignInStatus::InternalError;
    TaskSource<SignInStatus> source;
    const Answer answer = [source](SignInStatus status) mutable { source.SetResult(status); };
    mayAsk ? Instance()->ManuallyAuthenticate(answer) : Instance()->Authenticate(answer);
    co_return co_await AnswerOf(source, mayAsk ? PlayersPatience : SilentPatience,
                                SignInStatus::InternalError);
}

Task<std::string> IGamesSignIn::AskForCode() {
    if (Instance() == nullptr) co_return "";
    // Signs in silently, so a request for a code never prompts the player. Both waits can add up:
    // 5,000 + 5,000 = 10,000.
    if (!Instance()->IsAuthenticated() && co_await AskWhoPlays(false) != SignInStatus::Success) co_return "";
    TaskSource<std::string> source;
    Instance()->RequestServerSideAccess(
        false, [source](std::string code) mutable { source.SetResult(std::move(code)); });
    co_return co_await AnswerOf(source, SilentPatience, std::string());
}

}
