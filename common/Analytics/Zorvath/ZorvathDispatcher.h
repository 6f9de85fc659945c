#pragma once
#include "common/Analytics/Zorvath/ZorvathDispatcherBase.h"
#include "common/Analytics/Zorvath/ZorvathRequestPayloadFormatter.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

class ZorvathResponse;

// Posts events to the analytics service, one request at a time. An event leaves the list only when the service has
// taken it or refused it for good, and the list is kept in a file, so that it outlives the run.
class ZorvathDispatcher : public ZorvathIntervalDispatcherBase {
    DESCRIBED(ZorvathDispatcher, ZorvathIntervalDispatcherBase)
public:
    static constexpr const char* CACHED_EVENTS_FILE_NAME = "cachedZorvathEvents.json";
    static constexpr const char* EVENTS_KEY = "events";

    void Initialize(ZorvathDispatcherConfig config, std::shared_ptr<ZorvathUserDataBase> userData) override;
    void RemovePendingEvents(size_t count);

    ZorvathRequestPayloadFormatter& PayloadFormatter() { return _payloadFormatter; }
    Event<const ZorvathResponse&> ResponseReceived;

    void DebugClearPendingEvents();
    void DebugSendPendingEvents() { SendPendingEvents(true); }
    // These answer a listing of the entries.
    std::string DebugCacheProcess(); // saves, clears and loads
    std::string DebugPrintCacheFileContents();
    std::string DebugSerializeProcessOnly(); // appends a copy of each event

protected:
    bool CanSendEvents() const override;
    void SendEvents(bool ignoreMaxBatchSize, bool ignoreDebugDisable) override;
    void SendEvent(ZorvathEventBase& event) override;
    void SendEventBatch(Batch events) override;

    void OnAppPaused(bool paused) override;
    void OnAppQuit() override { SaveProcess(); }

private:
    void Post(const Json& data, const std::string& endpoint);
    void HandleZorvathResponse(const ZorvathResponse& response);

    void SaveProcess();
    void LoadProcess();
    Json SerializedEvents() const;
    void RestoreEvents(const Json& entries);
    // Null for a file that can't be read; it is set aside.
    Json ReadCache(std::string& failure);

    ZorvathRequestPayloadFormatter _payloadFormatter;
    std::string _savePath;
    size_t _numberOfEventsCurrentlySending = 0; // from the front of the list
    size_t _numberOfEventsSaved = 0;
};

// Lets a developer hold events back and look into the dispatcher. One that is not enabled destroys its object.
class ZorvathDebugManager : public Component {
    DESCRIBED(ZorvathDebugManager, Component)
public:
    static ZorvathDebugManager* Instance() { return _instance.Get(); }

    void Initialize(ZorvathDispatcher& dispatcher) { _dispatcher = &dispatcher; }
    // None unless it is enabled and was given one.
    ZorvathDispatcher* Dispatcher() const { return EnableDebugManager ? _dispatcher.Get() : nullptr; }
    void ToggleDisableAllEvents(bool on);

    bool EnableDebugManager = false;
    bool DisableAllEvents = false;

protected:
    void OnCreated() override;

private:
    Ref<ZorvathDispatcher> _dispatcher;
    static inline InstanceSlot<ZorvathDebugManager> _instance;
};

// For whoever wants to hear of the exceptions that the client has caught.
class ZorvathExternalLogger {
public:
    using Listener = std::function<void(const std::exception&)>;

    static ListenerId AddListener(Listener listener) { return _logExceptionAction->Add(std::move(listener)); }
    static void RemoveListener(ListenerId id) { _logExceptionAction->Remove(id); }
    static void ClearAllActions() { _logExceptionAction->Clear(); }
    static void LogException(const std::exception& exception) { (*_logExceptionAction)(exception); }

private:
    static inline AppStatic<Event<const std::exception&>> _logExceptionAction;
};

}
