/*
 * Sends the queued events in signed requests and mirrors the queue in a file. SendEvents picks a
 * count from the front, Post starts the request, and HandleZorvathResponse later removes that many
 * or leaves them for another try. _numberOfEventsCurrentlySending links the two ends: events may
 * be appended while a request runs, but the front of the list has to stay as it was. Initialize
 * comes first, since it sets the path and loads what an earlier run left behind.
 */
#include "common/Analytics/Zorvath/ZorvathDispatcher.h"

#include "common/Analytics/Zorvath/ZorvathEvents.h"
#include "common/Analytics/Zorvath/ZorvathRequest.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/UserFiles.h"
#include "engine/Text/Format.h"
#include "engine/Time/Stopwatch.h"

namespace Common {

static constexpr const char* NoCacheFile = "Event save file does not exist";

void ZorvathDispatcher::Initialize(ZorvathDispatcherConfig config,
                                   std::shared_ptr<ZorvathUserDataBase> userData) {
    // An empty path marks a first call. While the path is set, a further call takes the new
    // settings but doesn't load the file, which would append its events a second time.
    const bool isFirstTime = _savePath.empty();
    _savePath = config.CachedEventsFolder + "/" + CACHED_EVENTS_FILE_NAME;
    // The path and the formatter need config before it is moved into the base class below.
    _payloadFormatter.Initialize(config.AppId, config.AppSecret, AppInformation::GetPlatform(),
                                 AppInformation::GetVersion());
    ZorvathIntervalDispatcherBase::Initialize(std::move(config), std::move(userData));
    if (!isFirstTime) return;
    LoadProcess();
    // A deleted player is not spoken of any more, also not by what the end of the game still reports.
    DeviceStore::AddClearAction([self = Ref(this)] {
        // The clear action can outlive this component.
        if (self == nullptr) return;
        UserFiles::Delete(self->_savePath);
        // With the path empty, SaveProcess returns at once, so a pause or quit after this can't
        // write the file anew.
        self->_savePath.clear();
        self->_pendingEvents.clear();
    });
}

// ---- sending

bool ZorvathDispatcher::CanSendEvents() const {
    // The events being sent are still in the list, so a second request before the answer would
    // post the same ones again.
    return _numberOfEventsCurrentlySending == 0 && !_pendingEvents.empty();
}

void ZorvathDispatcher::SendEvents(bool ignoreMaxBatchSize, bool ignoreDebugDisable) {
    const ZorvathDebugManager* debug = ZorvathDebugManager::Instance();
    // Events held back stay in the list and are saved instead. DebugSendPendingEvents gets past
    // this, because it passes true for ignoreDebugDisable.
    if (!ignoreDebugDisable && debug != nullptr && debug->DisableAllEvents) return SaveProcess();

    // Set before the request starts, so that it is in place whenever the answer comes. With 120
    // events pending and a batch size of 50 it is 50, and 70 remain once those are taken.
    _numberOfEventsCurrentlySending = CountToSend(ignoreMaxBatchSize);
    try {
        SendOldest(_numberOfEventsCurrentlySending);
    } catch (const std::exception& exception) {
        // No answer will come to make way for the next request.
        _numberOfEventsCurrentlySending = 0;
        const bool lacksEvents = dynamic_cast<const ZorvathEventsMissingException*>(&exception) != nullptr;
        Log::Error(
            (lacksEvents ? "ZorvathRequest.ZorvathEventsMissingException: " : "ZorvathRequest.Exception: ") +
            std::string(exception.what()));
        ZorvathExternalLogger::LogException(exception);
    }
}

void ZorvathDispatcher::SendEvent(ZorvathEventBase& event) {
    Log::Info(Format("Sending event: {0}", event.ClassName()));
    Post(event.GetEventData(), _config.IngestionEndpoint);
}

// A batch is one object with the list of events under EVENTS_KEY, signed as a whole, whereas
// SendEvent posts the event's own map.
void ZorvathDispatcher::SendEventBatch(Batch events) {
    Json all = Json::Array(), data;
    for (const auto& event : events) all.Add(event->GetEventData());
    data.Set(EVENTS_KEY, std::move(all));
    Post(data, _config.BatchIngestionEndpoint);
}

// Returns without waiting for the answer; the routine hands it to HandleZorvathResponse when it
// arrives. What SignedFields or Send throws here ends up in the catch of SendEvents.
void ZorvathDispatcher::Post(const Json& data, const std::string& endpoint) {
    const Task<ZorvathResponse> request =
        ZorvathRequest::Send(_payloadFormatter.SignedFields(data), endpoint);
    StartRoutine([this, request]() -> Routine { HandleZorvathResponse(co_await request); });
}

void ZorvathDispatcher::HandleZorvathResponse(const ZorvathResponse& response) {
    // Zeroing the count first reopens CanSendEvents before ResponseReceived is raised, so a
    // listener can already send the next batch.
    const size_t count = std::exchange(_numberOfEventsCurrentlySending, 0);
    if (_pendingEvents.size() < count) {
        Log::Warning("Pending Events were removed while a request was being processed. This can happen when "
                     "the game is forced to shutdown.");
    }
    if (response.IsRejected())
        Log::Info(Format("Removing {0} events due to error: {1}", count, response.Error()));
    // Rejected events are removed just like accepted ones. If they stayed at the front, each later
    // batch would begin with them again.
    if (response.Success() || response.IsRejected()) {
        RemovePendingEvents(count);
    } else if (_pendingEvents.size() != _numberOfEventsSaved) {
        SaveProcess(); // they may have to wait longer than this run lasts
    }
    ResponseReceived(response);
    Log::Info(Format("HandleZorvathResponse() - Success: {0}", response.Success()));
}

void ZorvathDispatcher::RemovePendingEvents(size_t count) {
    if (_pendingEvents.size() < count) {
        Log::Info(Format("Tried to remove {0} but {1} were found.", count, _pendingEvents.size()));
        // Keeps the erase within the list: asked to remove 5 of 3, it removes 3.
        count = _pendingEvents.size();
    }
    _pendingEvents.erase(_pendingEvents.begin(), _pendingEvents.begin() + count);
    SaveProcess();
}

// ---- the cache

void ZorvathDispatcher::OnAppPaused(bool paused) {
    if (paused) SaveProcess();
}

// Rewrites the whole file from the list. Without a path, as before Initialize or after the
// account's data was cleared, it does nothing.
void ZorvathDispatcher::SaveProcess() {
    if (_savePath.empty()) return;
    UserFiles::WriteText(_savePath, SerializedEvents().ToText());
    _numberOfEventsSaved = _pendingEvents.size();
}

// Appends to the list without emptying it, so a caller that already holds the same events must
// clear them first, as DebugCacheProcess does.
void ZorvathDispatcher::LoadProcess() {
    Log::Info("Loading events from disk");
    if (!UserFiles::Exists(_savePath)) return Log::Info(NoCacheFile);

    const Stopwatch stopwatch = Stopwatch::StartNew();
    std::string failure;
    const Json entries = ReadCache(failure);
    if (entries.IsNull()) return Log::Info(failure);
    RestoreEvents(entries);
    Log::Info(Format("Loaded {0} events from disk in {1} ms", _pendingEvents.size(),
                     stopwatch.ElapsedMilliseconds()));
}

Json ZorvathDispatcher::ReadCache(std::string& failure) {
    try {
        Json entries = Json::Parse(UserFiles::ReadText(_savePath).value_or(""));
        // Well-formed JSON that is no list takes the same way as broken text, so callers need only
        // test for null. An empty list is not null and simply restores nothing.
        if (!entries.IsArray()) throw JsonError("expected a list");
        return entries;
    } catch (const JsonError& error) {
        UserFiles::SetAside(_savePath);
        failure = Format("Could not load pending events from disk: {0}", error.what());
        ZorvathExternalLogger::LogException(error);
        return {};
    }
}

Json ZorvathDispatcher::SerializedEvents() const {
    Json entries = Json::Array();
    for (const auto& event : _pendingEvents) {
        Json entry;
        // The event is stored as JSON text within the entry, so RestoreEvents parses it separately
        // and a broken one doesn't spoil the rest of the file.
        entry.Set("Data", event->Serialize().ToText());
        entry.Set("Type", event->ClassName());
        entries.Add(std::move(entry));
    }
    return entries;
}

void ZorvathDispatcher::RestoreEvents(const Json& entries) {
    for (const Json& entry : entries.Items()) {
        // The try is inside the loop so that a bad entry costs only itself. An event joins the
        // list after Restore has succeeded, never half filled, and a type that yields no event is
        // skipped.
        try {
            std::shared_ptr<ZorvathEventBase> event = MakeZorvathEvent(entry["Type"].AsText());
            if (event == nullptr) continue;
            event->Restore(Json::Parse(entry["Data"].AsText()));
            _pendingEvents.push_back(std::move(event));
        } catch (const JsonError& error) {
            Log::Error(Format("Zorvath Deserialization Error! \n{0}", error.what()));
        }
    }
}

// ---- for developers

static std::string Listing(std::string text, const Json& entries) {
    // Texts are shown as they are, since ToText would write them as JSON, with quotes and escapes.
    const auto plain = [](const Json& value) { return value.IsText() ? value.AsText() : value.ToText(); };
    text += ":\n[\n";
    for (const Json& entry : entries.Items())
        text += "Type: " + plain(entry["Type"]) + ", Data: " + plain(entry["Data"]) + ",\n\n";
    return text + "]";
}

void ZorvathDispatcher::DebugClearPendingEvents() {
    _pendingEvents.clear();
    // Without this, CanSendEvents would hold back new events until the answer for the cleared ones
    // came.
    _numberOfEventsCurrentlySending = 0;
}

// Takes the events through the file and back, so the list afterwards holds what a new run would
// load.
std::string ZorvathDispatcher::DebugCacheProcess() {
    SaveProcess();
    DebugClearPendingEvents();
    LoadProcess();
    return DebugPrintCacheFileContents();
}

std::string ZorvathDispatcher::DebugPrintCacheFileContents() {
    if (!UserFiles::Exists(_savePath)) return NoCacheFile;
    std::string failure;
    const Json entries = ReadCache(failure);
    if (entries.IsNull()) return failure;
    return entries.Size() == 0 ? "[]" : Listing("CACHED FILE CONTENTS", entries);
}

std::string ZorvathDispatcher::DebugSerializeProcessOnly() {
    const Json entries = SerializedEvents();
    // Three events become six if all can be restored; the copies carry the same uuid, because
    // Restore overwrites the one drawn at construction.
    RestoreEvents(entries);
    return Listing("SERIALIZED PENDING", entries);
}

void ZorvathDebugManager::OnCreated() {
    // Returning here keeps a disabled manager out of _instance, where SendEvents would look it up.
    if (!EnableDebugManager) return Owner().Destroy();
    _instance.Replace(*this);
}

void ZorvathDebugManager::ToggleDisableAllEvents(bool on) {
    if (EnableDebugManager) DisableAllEvents = on;
}

DESCRIBE(ZorvathDispatcher) {}

DESCRIBE(ZorvathDebugManager) {
    Field<&Self::EnableDebugManager>();
    Field<&Self::DisableAllEvents>();
    Operation<&Self::ToggleDisableAllEvents>();
}

}
