#pragma once
#include "app/Adverts/AdBreakConfig.h"
#include "engine/Scene/Component.h"

namespace Snorb {

class AdBreakDialogController;

// Counts the requests for an advert break, and opens one when a run of wins or of losses is long enough. Its object is
// switched off: it works by calls alone.
class AdBreakOverlay : public Component {
    DESCRIBED(AdBreakOverlay, Component)
public:
    using Action = std::function<void()>;
    static constexpr std::string_view AdBreaksShownKey = "AdBreaksShown";

    void ShowAdBreakDialog(AdBreakType type, Action onCloseCallback);

protected:
    void OnCreated() override;

private:
    bool AreBreaksAllowed();
    // Counts the request.
    bool IsAdBreakTriggerFulfilled(const AdBreak& adBreak);

    Ref<AdBreakConfig> _adBreakConfig;
    Ref<AdBreakDialogController> _adBreakDialogTemplate, _adBreakDialogInstance;
    int _winStreakCounter = 0, _lossStreakCounter = 0; // since the last break
    std::optional<bool> _remoteToggle;                 // read with the first request
};

// The way to an advert break, on the way into a level.
class AdBreakService {
public:
    using Action = std::function<void()>;

    explicit AdBreakService(const AdBreakOverlay& overlayTemplate);

    // The callback always runs: when the break and its film are over, or at once when there is none.
    static void ShowAdBreakDialog(AdBreakType type, Action onCloseCallback = {});

    // How many there were since the no-ads offer was last made. It is saved.
    static int AdBreaksShown();
    static void IncrementAdBreakCounter();
    static void ResetCounters();
};

}
