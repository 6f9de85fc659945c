/*
 * Fetches the remote configuration, checks it record by record, puts it in force and keeps it for
 * the next run. All of it works on one shared State, which RemoteConfigStrings reads. Initialize
 * puts the kept answer in force; Fetch starts Ask, which reads the source, applies the members,
 * writes the kept file and raises the event. PutInForce is the one place that changes the texts
 * and their hash, and it marks the readers afterwards.
 */
#include "common/RemoteConfig/RemoteConfiguration.h"

#include "common/RemoteConfig/RemoteConfigRecord.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/App/SettingsFile.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Net/Http.h"
#include "engine/Net/Url.h"
#include "engine/Scene/World.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/UserFiles.h"
#include "engine/Text/Digest.h"
#include "engine/Time/Clock.h"

namespace Common {

SETTINGS_SECTION(std::string, remoteConfigurationSource, "remoteConfiguration");

namespace {

constexpr std::string_view PackagedFolder = "remote/", PackagedEnding = ".json";
constexpr const char* KeptFile = "remoteConfiguration.json";
constexpr double MostSecondsToWait = 3; // the last good answer does until the new one comes
constexpr double SecondsToGetOld = 1800;

struct State {
    std::map<std::string, std::string> texts;
    std::string hash = "packaged";
    // Held here and not by the caller, so that several calls of Fetch share one request and it can
    // outlast their wait.
    Task<void> request;
    double patienceEndsAt = 0;        // in real seconds, as the next
    std::optional<double> answeredAt; // the last good answer
    std::set<std::string> told;       // in this run
    Event<bool> fetchCompleted;
};
AppStatic<State> state;

// These two throw where there is no good answer.
Task<std::string> ReadSource(std::string source) {
    if (Url::IsHttp(source)) {
        HttpResponse response = co_await Http::Send({.url = source});
        if (!response.IsSuccess()) throw std::runtime_error(response.ErrorText());
        co_return std::move(response.body);
    }
    const std::string file = FileOfSettings(source);
    const auto text =
        PrivateFile::Exists(file) ? PrivateFile::Read(file) : std::nullopt; // no device without end
    // A JsonError goes through Tell in Ask, which says it once per run; a failed HTTP answer is a
    // runtime_error and is logged each time.
    if (!text) throw JsonError("The file can't be read");
    co_return *text;
}

using Teller = void (*)(LogLevel level, const std::string& text, int line);

// Each mistake once, with its place where that is a file. An address may hold a secret. Whoever runs a source sees all of
// them without asking for the log.
void Tell(LogLevel level, const std::string& text, int line) {
    // The text alone is compared, so the same mistake on another line is not told again.
    if (!state->told.insert(text).second) return;
    const std::string& source = *remoteConfigurationSource;
    Log::Write(source.empty() ? level : LogLevel::Error,
               Format("{0}{1}: {2}",
                      source.empty() || source.find("://") != source.npos ? "The remote configuration"
                                                                          : FileOfSettings(source),
                      line > 0 ? Format(":{0}", line) : "", text));
}

// Whether a record that has come is of use.
bool IsOfUse(const std::string& key, const Json& value, Teller tell) {
    const RemoteRecordBase* record = RemoteRecordBase::Of(key);
    if (record == nullptr)
        tell(LogLevel::Warning, Format("nobody reads a record called {0}", key), value.Line());
    // A record without a reader is still put in force, with no more than the warning.
    if (record == nullptr) return true;

    // A record given as text is parsed by itself, so its errors count lines within that text. The
    // line of the whole value is told instead.
    const auto lineOf = [&](const JsonError& error) { return value.IsText() ? value.Line() : error.line; };
    try {
        record->Check(value.IsText() ? RemoteRecordBase::Parse(value.AsText()) : value,
                      [&](const JsonError& unknown) {
                          tell(LogLevel::Warning, Format("{0}: {1}", key, unknown.what()), lineOf(unknown));
                      });
        return true;
    } catch (const JsonError& error) {
        tell(LogLevel::Error, Format("{0} stays as it was. {1}", key, error.what()), lineOf(error));
        return false;
    }
}

void PutInForce(const Json& members, RefreshSource source, Teller tell) {
    // Keys that are missing from the new members are dropped and fall back to the packaged record.
    // If A and B were in force, and a bad A and a good C come, the old A and the new C remain.
    std::map<std::string, std::string> before = std::exchange(state->texts, {});
    for (const auto& [key, value] : members.Members()) {
        if (IsOfUse(key, value, tell))
            state->texts[key] = value.IsText() ? value.AsText() : value.ToText();
        else if (auto kept = before.extract(key))
            state->texts.insert(std::move(kept));
    }
    // The map is sorted, so the same texts give the same hash in whatever order the source lists
    // them. It must be set before the readers are marked, since they compare it to decide whether
    // to read.
    state->hash = state->texts.empty() ? "packaged" : Md5(ToJson(state->texts));

    RemoteConfigComponent::MarkAllForRefresh();
    for (RemoteConfigInterface* reader : World::FindAll<RemoteConfigInterface>())
        reader->MarkForRefresh(source);
}

Json ParseMembers(const std::string& text) {
    Json members = Json::Parse(text);
    if (!members.IsObject()) throw JsonError("It is no JSON object");
    return members;
}

}

std::optional<std::string> RemoteConfigStrings::Find(std::string_view key) {
    // This map can be searched only with a std::string, hence the copy of the key.
    if (const auto found = state->texts.find(std::string(key)); found != state->texts.end())
        return found->second;
    return Assets::Text(std::string(PackagedFolder).append(key).append(PackagedEnding));
}

const std::string& RemoteConfigStrings::AssignmentHash() {
    return state->hash;
}

void RemoteConfiguration::Initialize() {
    Json members = Json::Object();
    // Without a source the kept file is ignored, even if an earlier run left one.
    if (const auto kept = remoteConfigurationSource->empty() ? std::nullopt : UserFiles::ReadText(KeptFile)) {
        try {
            members = ParseMembers(*kept);
        } catch (const JsonError&) {
            // A file that can't be parsed is moved out of the way, and the run starts with the
            // packaged records.
            UserFiles::SetAside(KeptFile);
        }
    }
    PutInForce(members, RefreshSource::COLD_BOOT,
               [](LogLevel, const std::string&, int) {}); // the source tells
}

Task<void> RemoteConfiguration::Fetch(RefreshSource source) {
    // A call during a request joins it: its own source is not used and the wait is not extended.
    // If the request began at 100 s, a call at 102 s waits until 103 s at most. A slower answer is
    // still applied when it comes.
    if (!state->request.IsRunning()) {
        state->patienceEndsAt = Clock::RealSeconds() + MostSecondsToWait;
        state->request = Ask(source);
    }
    while (state->request.IsRunning() && Clock::RealSeconds() < state->patienceEndsAt) co_await NextFrame();
}

Task<void> RemoteConfiguration::Ask(RefreshSource source) {
    std::optional<Json> members;
    try {
        // Without a source the empty object stands for a good answer: nothing is applied, but the
        // event reports true.
        members = ParseMembers(
            remoteConfigurationSource->empty() ? "{}" : co_await ReadSource(*remoteConfigurationSource));
    } catch (const JsonError& error) {
        Tell(LogLevel::Error, error.what(), error.line);
    } catch (const std::runtime_error& error) {
        Log::Warning(std::string("The remote configuration was not fetched: ") + error.what());
    }
    if (members && !remoteConfigurationSource->empty()) {
        state->answeredAt = Clock::RealSeconds();
        Apply(*members, source);
        // Written after Apply, so the file holds what is in force, including old texts kept in
        // place of refused records, and not the raw answer.
        UserFiles::WriteText(KeptFile, ToJson(state->texts));
    }
    // Raised last, so that listeners find the new texts. The record components are only marked by
    // then.
    state->fetchCompleted(members.has_value());
}

void RemoteConfiguration::KeepUp() {
    const std::optional<double> answeredAt = state->answeredAt;
    // A failed request leaves answeredAt as it was, so the next call asks again. After an answer
    // at 100 s, the source is asked from 1900 s on.
    if (!remoteConfigurationSource->empty() &&
        (!answeredAt || Clock::RealSeconds() - *answeredAt >= SecondsToGetOld))
        Fetch(RefreshSource::REFOCUS);
}

Event<bool>& RemoteConfiguration::FetchCompleted() {
    return state->fetchCompleted;
}

void RemoteConfiguration::Apply(const Json& members, RefreshSource source) {
    PutInForce(members, source, &Tell);
}

std::vector<std::string> RemoteConfiguration::Keys() {
    std::set<std::string> keys;
    for (const auto& [key, text] : state->texts) keys.insert(key);
    // "remote/Foo.json" has 15 characters; without the 7 in front and the 5 at the end, "Foo" is
    // left. The set joins it with a fetched record of the same key.
    for (const std::string& name : Assets::Names(PackagedFolder))
        keys.insert(
            name.substr(PackagedFolder.size(), name.size() - PackagedFolder.size() - PackagedEnding.size()));
    return {keys.begin(), keys.end()};
}

}
