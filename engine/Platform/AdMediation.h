#pragma once
#include "engine/Assets/Asset.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"
#include "engine/Tasks/Task.h"

namespace Engine {

enum class AdKind { Rewarded, Interstitial };

// Something that has happened to an advert.
struct AdNews {
    // Rewarded comes for a rewarded advert that was watched to its end, before or after its Closed.
    enum class What { Loaded, LoadFailed, Opened, ShowFailed, Rewarded, Closed };
    What what;
    AdKind kind;
    int showing = 0; // what Show answered; 0 for news of loading
};

// What one showing has earned.
struct AdImpression {
    std::optional<double> revenue; // US dollars
    std::string adNetwork, adUnit, instanceId, instanceName, auctionId;
};

class AdMediationSettings : public DataAsset {
    DESCRIBED(AdMediationSettings, DataAsset)
public:
    std::string appKey;
    bool enableAdapterDebug = false, enableIntegrationHelper = false;
};

// The service that brings adverts and plays them over the game. It holds one of each kind, and answers late. There
// is one from the boot to the end of the run.
class AdMediation : public Component {
    DESCRIBED(AdMediation, Component)
public:
    static AdMediation* Instance();

    virtual std::string PlatformName() const = 0;
    virtual void SetMetaData(std::string key, std::string value) = 0;
    virtual void Initialize(std::string_view appKey) = 0;

    virtual void Load(AdKind kind) = 0;
    virtual bool IsLoaded(AdKind kind) const = 0;
    // Answers the number by which all news of this showing go.
    virtual int Show(AdKind kind) = 0;
    virtual bool IsPlaying() const = 0;

    // For developers.
    virtual void SetAdaptersDebug(bool isOn) = 0;
    virtual void ValidateIntegration() = 0;
    virtual void LaunchTestSuite() = 0;

    Event<const AdNews&> OnNews;
    Event<const AdImpression&> OnImpression;

protected:
    void OnCreated() override;
};

// The service that asks the player whether adverts may be shown, where the law wants that. Its tasks answer what went
// wrong, if anything did.
class AdConsent : public Component {
    DESCRIBED(AdConsent, Component)
public:
    struct Error {
        int code;
        std::string message;
    };

    static AdConsent* Instance();

    virtual Task<std::optional<Error>> UpdateInformation() = 0;
    virtual Task<std::optional<Error>> ShowFormIfRequired() = 0;
    virtual bool CanRequestAds() const = 0;

protected:
    void OnCreated() override;
};

}
