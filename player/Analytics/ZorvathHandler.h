#pragma once
#include "common/Analytics/Zorvath/ZorvathEventBase.h"
#include "common/Singletons/InstanceSlot.h"
#include "common/TutorialKit/TutorialState.h"
#include "engine/Assets/Asset.h"

namespace Common {
class ZorvathDispatcher;
}

namespace Snorb {

// How the in-house analytics client works. Where it sends and how it signs stands in the settings.
class ZorvathConfigSettings : public DataAsset {
    DESCRIBED(ZorvathConfigSettings, DataAsset)
public:
    int MaxBatchSize = 50;
    float SendEventsIntervalSeconds = 5;
    std::string CachedEventsFolder = "CachedTestEvents";
};

// Says which level the player would play next.
class ZorvathUserData : public ZorvathUserDataBase {
public:
    Json GetUserData() override;
};

// Owns the in-house analytics client and pushes what is pending once a second. Until it is initialized, and for good
// where the settings name no endpoint, events are dropped.
class ZorvathHandler : public Component {
    DESCRIBED(ZorvathHandler, Component)
public:
    static constexpr float DelayTimer = 1;

    static ZorvathHandler* CurrentZorvathHandlerInstance() { return _instance.Get(); }

    void Initialize(std::string playerID);
    bool IsInitialized() const { return _isInitialized; }
    ZorvathDispatcher* Dispatcher() const;

    static void SendEvent(std::shared_ptr<ZorvathEventBase> event);

    // Times a stage of the start. Its report waits for the first one that finds the client set up.
    static void BeginLoadingSegment();
    static void SendLoadingEvent(std::string_view loadingStage);

    // Listens to the tutorials that are laid over a level. The step counts from 0.
    static void TutorialEventFunc(std::string_view name, std::string_view description, int step,
                                  TutorialState state);

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnAppPaused(bool paused) override;
    void OnAppQuit() override;

private:
    static ZorvathDispatcher* LiveDispatcher();

    Ref<ZorvathConfigSettings> _storeConfigSettings;
    Ref<ZorvathDispatcher> _dispatcher;
    bool _isInitialized = false, _hasSessionEnded = false;
    double _currentDelayTime = 0;

    static inline InstanceSlot<ZorvathHandler> _instance;
};

}
