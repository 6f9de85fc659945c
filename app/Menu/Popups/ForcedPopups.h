#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Component.h"
#include "engine/Tasks/Routine.h"

namespace Engine {
class SignalBus;
}

namespace Snorb {

class ITutorials;
class ClawMachineService;
class DailyMissionsService;
class FeatureLockService;
class InventoryService;
class PlayerSurveyService;
class PreRegService;
class PromoService;
class SeasonPassProgressService;
class SeasonPassService;
class SeasonProgressService;
class TimeOfDayAdsService;
struct DailyMissionUpdatedSignal;

// Which popups the player has been shown, kept on the device.
struct PopupProgress {
    RECORD(PopupProgress)
    static constexpr const char* PopupProgressKey = "PopupProgress";

    struct TimeOfDayPopupProgress {
        RECORD(TimeOfDayPopupProgress)
        std::optional<std::string> _lastId;
        int _lastTimestamp = 0;
    };

    std::string _lastStartedEventId, _eventLeaderboardTeaserShownId, _eventLeaderboardEnteredId;
    int _lastDailyGoalCompletedTimestamp = 0;
    TimeOfDayPopupProgress _timeOfDayAdProgress;

    // A new one, saved at once, where there is none that can be read.
    static PopupProgress Load();
    void Save() const;
};

// The popups that the player did not ask for. Once each time the menu comes up, when the claw machine is at rest and it is
// the turn of news, these come by rank. If there are none and the player comes from a level, one offer may follow: a
// trickle. ForcedPopupConfig holds the switches and the limits.
class ForcedPopups : public Component {
    DESCRIBED(ForcedPopups, Component)
public:
    static constexpr float ForcedPopupDelay = 0.5f;

    void OpenForcedPopups() { StartRoutine(Run()); }
    // The menu has come to rest, and they have begun.
    bool MainMenuLoaded() const { return _mainMenuLoaded; }

protected:
    void OnStarted() override;

private:
    enum class Trickle { EndlessDeals, InitialOffer, DailyMissions, OutOfLivesUpsell };
    // It lasts for one run of the game.
    struct Trickles {
        int shownInSession = 0, lastLevel = 0;
        std::set<Trickle> shown;
    };

    Routine Run();
    Routine OpenCampaigns();
    Routine OpenSeasonEnd();
    // These answer whether nothing may follow them.
    bool OpenSeasonNews();
    bool OpenEventNews();
    void OpenTrickle();
    bool OpenEndlessDeals();
    bool OpenInitialOffer();
    bool OpenTimeOfDayAd();
    bool OpenDailyMissions();
    bool OpenOutOfLivesUpsell();

    bool HasSeason() const;
    static bool IsNew(Trickle trickle) { return !_trickles->shown.contains(trickle); }
    static void Record(Trickle trickle);
    void UpdateDailyGoalTimestamp(const DailyMissionUpdatedSignal& signal);

    static AppStatic<Trickles> _trickles;

    SignalBus* _signalBus = nullptr;
    ClawMachineService* _clawMachineService = nullptr;
    FeatureLockService* _featureLockService = nullptr;
    InventoryService* _inventoryService = nullptr;
    SeasonProgressService* _seasonProgressService = nullptr;
    SeasonPassProgressService* _seasonPassProgressService = nullptr;
    SeasonPassService* _seasonPassService = nullptr;
    DailyMissionsService* _dailyMissionsService = nullptr;
    PromoService* _promoService = nullptr;
    PreRegService* _preRegService = nullptr;
    PlayerSurveyService* _playerSurveyService = nullptr;
    TimeOfDayAdsService* _timeOfDayAdsService = nullptr;

    int _popupsShown = 0;
    bool _mainMenuLoaded = false;
    ITutorials* _tutorials = nullptr;
};

}
