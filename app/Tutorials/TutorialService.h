#pragma once
#include "app/Tutorials/TutorialDefinition.h"
#include "engine/Container/Container.h"
#include "player/Claw/ClawMachineService.h"

namespace Snorb {

class DailyMissionsService;
class InventoryService;
class ResourceService;
class TutorialCanvas;

// Plays the main menu's tutorials, step by step on a canvas of their own. Whenever a page comes to rest it starts the
// first one that is due there. Those of the levels are TutorialManager's.
class TutorialService : public Tickable {
public:
    static constexpr const char* TUTORIAL_COMPLETED_PLAYER_PREFS_FORMAT = "TutorialCompleted_{0}";
    static constexpr const char* MANUAL_TUTORIAL_QUEUE_FORMAT = "ManualTutorialQueue_{0}";

    TutorialService(const TutorialCanvas& tutorialCanvas, ResourceService& resourceService,
                    InventoryService& inventoryService, DailyMissionsService& missions);
    ~TutorialService() override;

    // One whose canvas goes with its scene is over, and not complete.
    bool IsPlayingTutorial() const { return !CurrentTutorialId().empty(); }
    std::string_view CurrentTutorialId() const;
    bool IsTutorialQueued() const { return !_manualTutorialQueue.empty(); }
    static bool IsTutorialComplete(std::string_view id);
    static const TutorialDefinition* GetDefinition(std::string_view id);
    static bool IsLastTutorial(std::string_view id);

    // Now, whatever its conditions say; it is queued if its check fails.
    void PlayTutorial(std::string_view id);
    // Ends the one that plays, for what it leads through has failed. It comes again in another run.
    void AbandonTutorial();
    // It waits for its page, also over a restart.
    void AddManualTutorialToQueue(std::string_view id);
    void RemoveManualTutorialFromQueue(std::string_view id);
    void OnPageChanged(const std::string& page);
    void Tick() override;

private:
    void OnClawMachineStateChanged(const StateChangeArgs& args) { _currentClawMachineState = args.NewState; }
    void OnMissionSetsDone();
    bool IsBusy() const;
    bool IsQueued(std::string_view id) const;
    bool IsDue(const TutorialDefinition& tutorial, const std::string& page) const;
    void StartTutorial(const TutorialDefinition& tutorial);
    Routine Run(const TutorialDefinition& tutorial);
    void OnTutorialComplete();

    const TutorialCanvas& _tutorialCanvas;
    ResourceService& _resourceService;
    InventoryService& _inventoryService;
    Ref<TutorialCanvas> _tutorialCanvasInstance;
    std::string _currentTutorialId;
    std::optional<std::string> _currentPageName;
    ClawMachineState _currentClawMachineState = ClawMachineState::Disabled;
    std::vector<std::string> _manualTutorialQueue, _abandoned;
};

}
