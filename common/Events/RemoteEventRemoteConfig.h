#pragma once
#include "common/RemoteConfig/ABTesting_Base.h"
#include "common/Singletons/InstanceSlot.h"
#include "common/Singletons/OptionalService.h"

namespace Common {

class BaseEventDataAsset;

// Events that the game schedules by itself. It speaks as the remote configuration does, which has the last word.
class IEventCalendar : public OptionalService<IEventCalendar> {
public:
    // Changes whenever the texts do.
    virtual std::string Hash() = 0;
    virtual std::vector<std::pair<std::string, std::string>> TextsByKey() = 0;
};

// Collects the texts that define events and their leaderboards.
// Its first refresh has the event manager load its events.
class RemoteEventRemoteConfig : public ABTesting_Base {
    DESCRIBED(RemoteEventRemoteConfig, ABTesting_Base)

public:
    static RemoteEventRemoteConfig* Instance() { return _instance.Get(); }
    // The configuration has been fetched.
    static void MarkForRefresh();
    // Names the texts that are in force.
    static std::string CurrentHash();
    // Whether an event's text that an earlier version has taken is still of use, and what it makes: one of the game's own
    // events with other members, or a new one.
    static bool IsOfUse(const std::string& text);
    static std::shared_ptr<BaseEventDataAsset> Read(const std::string& text);
    static void SendAnalytic(const ABTestCommonInfo& testData) { SendAB_Analytic(&testData); }

    void RefreshConfig();
    // Takes the texts anew if they have changed.
    void Collect();

    const std::vector<std::string>& EventConfigs() const { return _eventConfigs; }
    const std::vector<std::string>& LeaderboardConfigs() const { return _leaderboardConfigs; }

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }
    void UpdateTest() override;

private:
    void Add(std::string_view key, std::string text);

    static inline InstanceSlot<RemoteEventRemoteConfig> _instance;

    bool _refreshConfigData = false;
    std::vector<std::string> _eventConfigs, _leaderboardConfigs;
    std::optional<std::string> _lastConfigHash;
};

}
