/*
 * Plays a push service inside the process. Requests wait a moment, can be made to fail by the
 * settings, and then change the token or the topics, against which Deliver checks an address
 * before it raises MessageReceived.
 */
#include "local/Notifications/LocalPush.h"

#include "engine/Core/Describe.h"
#include "engine/Text/Digest.h"

namespace Local {

static constexpr double AnswerMilliseconds = 100;

// Static and holding a Ref, because the service can go during the delay. The exception then ends
// the awaiting method before it touches its members.
Task<void> LocalPush::Answer(Ref<LocalPush> self, std::string step) {
    co_await Delay(AnswerMilliseconds);
    if (self == nullptr) throw TaskCancelled();
    if (localPushSettings->fails.contains(step)) throw PushError("Unknown", "The settings say so.");
}

Task<PushMessaging::DependencyStatus> LocalPush::CheckAndFixDependencies() {
    co_await Delay(AnswerMilliseconds);
    co_return localPushSettings->isAvailable ? DependencyStatus::Available
                                             : DependencyStatus::UnavailableDisabled;
}

Task<void> LocalPush::DeleteToken() {
    co_await Answer(this, "token");
    _token.clear();
}

Task<std::string> LocalPush::GetToken() {
    co_await Answer(this, "token");
    // The token stays the same until DeleteToken clears it.
    if (_token.empty()) _token = NewGuid();
    co_return _token;
}

Task<void> LocalPush::Subscribe(std::string topic) {
    co_await Answer(this, topic);
    _topics.insert(std::move(topic));
}

Task<void> LocalPush::RequestPermission() {
    return Answer(this, "permission");
}

bool LocalPush::Deliver(const std::string& to, const PushMessage& message) {
    // Without the first check an empty address would match the token while none has been handed
    // out.
    if (to.empty() || (to != _token && !_topics.contains(to))) return false;
    MessageReceived(message);
    return true;
}

DESCRIBE(LocalPushSettings) {
    Field<&Self::isAvailable>();
    Field<&Self::fails>();
}
SETTINGS_SECTION(LocalPushSettings, localPushSettings, "local.push");

DESCRIBE(LocalPush) {}

}
