#pragma once
#include "common/Analytics/Zorvath/ZorvathEventBase.h"
#include "engine/Scene/Component.h"

#include <span>

namespace Common {

struct ZorvathDispatcherConfig {
    std::string IngestionEndpoint, BatchIngestionEndpoint;
    std::string AppId, AppSecret;
    int MaxBatchSize = 50;
    float SendEventsIntervalSeconds = 5;
    std::string CachedEventsFolder; // among the UserFiles
};

// Stamps the events that are logged and keeps them in order until they are sent. When that is and where they go is
// left to its subclasses.
class ZorvathDispatcherBase : public Component {
    DESCRIBED(ZorvathDispatcherBase, Component)
public:
    virtual void Initialize(ZorvathDispatcherConfig config, std::shared_ptr<ZorvathUserDataBase> userData);
    virtual void Cleanup() {}

    virtual void LogEvent(std::shared_ptr<ZorvathEventBase> event);
    void LogEvents(const ZorvathEvents& events);
    // All of them at once, unless hundreds have gathered: then the oldest.
    void SendPendingEvents(bool ignoreDebugDisable);
    const ZorvathEvents& GetPendingEvents() const { return _pendingEvents; }
    void UpdatePendingEvents(const std::function<void(ZorvathEvents&)>& action);

protected:
    using Batch = std::span<const std::shared_ptr<ZorvathEventBase>>;

    virtual bool CanSendEvents() const { return !_pendingEvents.empty(); }
    // Here they leave the list as they go, and are not tried again.
    virtual void SendEvents(bool ignoreMaxBatchSize, bool ignoreDebugDisable);
    virtual void SendEvent(ZorvathEventBase& event) = 0;
    virtual void SendEventBatch(Batch events) = 0;

    size_t CountToSend(bool ignoreMaxBatchSize) const;
    void SendOldest(size_t count);

    ZorvathDispatcherConfig _config;
    ZorvathEvents _pendingEvents; // oldest first

private:
    std::shared_ptr<ZorvathUserDataBase> _userData;
};

// Sends each event as it is logged.
class ZorvathImmediateDispatcherBase : public ZorvathDispatcherBase {
    DESCRIBED(ZorvathImmediateDispatcherBase, ZorvathDispatcherBase)
public:
    void LogEvent(std::shared_ptr<ZorvathEventBase> event) override;
};

// Sends a batch every few seconds of game time.
class ZorvathIntervalDispatcherBase : public ZorvathDispatcherBase {
    DESCRIBED(ZorvathIntervalDispatcherBase, ZorvathDispatcherBase)
public:
    static constexpr float MIN_SEND_EVENTS_INTERVAL_SECONDS = 1;

    void Initialize(ZorvathDispatcherConfig config, std::shared_ptr<ZorvathUserDataBase> userData) override;
    void Cleanup() override { _sending.Stop(); }
    // From the next wait on.
    void DebugChangeInterval(float seconds) {
        _interval = std::max(seconds, MIN_SEND_EVENTS_INTERVAL_SECONDS);
    }

private:
    Routine SendEventsLoop();

    RoutineHandle _sending;
    float _interval = MIN_SEND_EVENTS_INTERVAL_SECONDS;
};

}
