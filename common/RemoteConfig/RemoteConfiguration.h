#pragma once
#include "common/Namespaces.h"
#include "engine/App/Settings.h"
#include "engine/Core/Event.h"
#include "engine/Tasks/Task.h"

namespace Engine {
class Json;
}

namespace Common {

// "remoteConfiguration": a file or an http(s) address.
extern SettingsSection<std::string> remoteConfigurationSource;

enum class RefreshSource { COLD_BOOT, REFOCUS, REQUESTED, OTHER };

// A component that reads the remote configuration, and wants to know when there is a new one.
class RemoteConfigInterface {
public:
    virtual void MarkForRefresh(RefreshSource source) = 0;

protected:
    ~RemoteConfigInterface() = default;
};

// Brings the configuration that is read through RemoteConfigStrings: a JSON object from the source that the settings
// name, whose members lie over the packaged records of content/remote. The last good answer is kept for runs without
// one. Without a source, the packaged records are all there is.
class RemoteConfiguration {
public:
    // Puts the kept answer in force.
    static void Initialize();
    // Asks the source, and waits 3 s at most. Until a good answer comes, what is in force stays.
    static Task<void> Fetch(RefreshSource source = RefreshSource::REQUESTED);
    // The same, as soon as the last good answer is old.
    static void KeepUp();
    // After every fetch, with whether there was an answer.
    static Event<bool>& FetchCompleted();

    // Puts these members in force in place of those before, and has the records read anew.
    static void Apply(const Json& members, RefreshSource source = RefreshSource::OTHER);

    // Of all that is in force, in order of their bytes.
    static std::vector<std::string> Keys();

private:
    static Task<void> Ask(RefreshSource source);
};

}
