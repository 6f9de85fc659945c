#pragma once
#include "app/Tutorials/TutorialDefinition.h"
#include "engine/Container/Container.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

class DailyMissionsService;
class InventoryService;
class ResourceService;
class TutorialCanvas;

// Plays the main menu's tutorials, step by step on a canvas of their own. Whenever a page comes to rest it starts the
// first one that is due there. Those of the levels are TutorialManager's.
class TutorialService : public ITutorials, public Tickable {
public:
    static constexpr const char* MANUAL_TUTORIAL_QUEUE_FORMAT = "ManualTutorialQueue_{0}";

    TutorialService(const TutorialCanvas& tutorialCanvas, ResourceService& resourceService,
                    InventoryService& inventoryService, DailyMissionsService& missions);

    std::string_view CurrentTutorialId() const override;
    bool IsTutorialQueued() const override;
    bool MayStillCome(std::string_view id) const override;
    static const TutorialDefinition* GetDefinition(std::string_view id);
    static bool IsLastTutorial(std::string_view id);

    void PlayTutorial(std::string_view id) override;
    void AbandonTutorial() override;
    // It waits for its page, also over a restart.
    void AddManualTutorialToQueue(std::string_view id);
    void RemoveManualTutorialFromQueue(std::string_view id);
    void OnPageChanged(const std::string& page);
    void Tick() override;

private:
    void OnMissionSetsDone();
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
    std::vector<std::string> _manualTutorialQueue, _abandoned;
};

}
