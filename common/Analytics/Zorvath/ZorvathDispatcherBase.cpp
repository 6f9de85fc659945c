/*
 * Keeps the list of logged events and decides how many go at a time and when. LogEvent stamps and
 * appends; SendEvents takes a count from CountToSend and lets SendOldest pass that many from the
 * front to SendEvent or SendEventBatch, which subclasses supply. The immediate variant sends
 * within LogEvent, while the interval variant runs a routine that Initialize starts.
 */
#include "common/Analytics/Zorvath/ZorvathDispatcherBase.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

namespace Common {

static constexpr size_t MostAtOnce = 200; // in one request

void ZorvathDispatcherBase::Initialize(ZorvathDispatcherConfig config,
                                       std::shared_ptr<ZorvathUserDataBase> userData) {
    _config = std::move(config);
    _userData = std::move(userData);
}

void ZorvathDispatcherBase::LogEvent(std::shared_ptr<ZorvathEventBase> event) {
    Log::Info(Format("Logging Event: {0}", event->ClassName()));
    // The user data is asked for now, not when sending, so the event shows the player as of this
    // moment.
    event->Initialize(Clock::UtcNow().UnixMilliseconds(),
                      _userData != nullptr ? _userData->GetUserData() : Json());
    _pendingEvents.push_back(std::move(event));
}

void ZorvathDispatcherBase::LogEvents(const ZorvathEvents& events) {
    for (const auto& event : events) LogEvent(event);
}

void ZorvathDispatcherBase::SendPendingEvents(bool ignoreDebugDisable) {
    if (CanSendEvents()) SendEvents(true, ignoreDebugDisable);
}

void ZorvathDispatcherBase::UpdatePendingEvents(const std::function<void(ZorvathEvents&)>& action) {
    if (action) action(_pendingEvents);
}

void ZorvathDispatcherBase::SendEvents(bool ignoreMaxBatchSize, bool) {
    const size_t count = CountToSend(ignoreMaxBatchSize);
    SendOldest(count);
    // Reached only if SendOldest didn't throw; otherwise the events stay in the list.
    _pendingEvents.erase(_pendingEvents.begin(), _pendingEvents.begin() + count);
}

size_t ZorvathDispatcherBase::CountToSend(bool ignoreMaxBatchSize) const {
    return std::min(_pendingEvents.size(),
                    ignoreMaxBatchSize ? MostAtOnce : size_t(std::max(_config.MaxBatchSize, 1)));
}

void ZorvathDispatcherBase::SendOldest(size_t count) {
    if (count == 1) SendEvent(*_pendingEvents.front());
    // The batch is a view into _pendingEvents, valid only while the list isn't changed.
    if (count > 1) SendEventBatch(Batch(_pendingEvents).first(count));
}

void ZorvathImmediateDispatcherBase::LogEvent(std::shared_ptr<ZorvathEventBase> event) {
    ZorvathDispatcherBase::LogEvent(std::move(event));
    SendEvents(false, false);
}

void ZorvathIntervalDispatcherBase::Initialize(ZorvathDispatcherConfig config,
                                               std::shared_ptr<ZorvathUserDataBase> userData) {
    ZorvathDispatcherBase::Initialize(std::move(config), std::move(userData));
    if (_sending.IsRunning()) {
        Log::Warning("ZorvathDispatcher is initializing twice! Make sure it is only initialized once, or "
                     "DeInitialize the dispatcher first!");
        // Otherwise two loops would run side by side.
        _sending.Stop();
    }
    DebugChangeInterval(_config.SendEventsIntervalSeconds);
    _sending = StartRoutine(SendEventsLoop());
}

Routine ZorvathIntervalDispatcherBase::SendEventsLoop() {
    while (true) {
        if (CanSendEvents()) SendEvents(false, false);
        // The interval is read anew on each pass, which is how DebugChangeInterval takes effect.
        co_await Seconds(_interval);
    }
}

DESCRIBE(ZorvathDispatcherBase) {}
DESCRIBE(ZorvathImmediateDispatcherBase) {}
DESCRIBE(ZorvathIntervalDispatcherBase) {}

}
