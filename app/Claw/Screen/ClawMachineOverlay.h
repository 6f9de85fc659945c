#pragma once
#include "common/Popups/PopupManager.h"
#include "player/Claw/ClawMachineService.h"

namespace Engine {
class Animator;
class Image;
}

namespace Snorb {

class BonusLevelService;
class CharacterSourceDescriptionService;
struct CharacterResource;
class ChestRewardService;
class DailyCoinsService;
class DailyMissionsService;
struct MagnetActivatedArgs;
class ResourceService;

// The area claw as the player sees it: it turns the service's states into buttons, animations and dialogs, and decides
// nothing itself. It is made anew with every menu and takes up whatever state it finds. A prize, and the rewards of an
// area, are presented once however often their state is entered.
class ClawMachineOverlay : public Component {
    DESCRIBED(ClawMachineOverlay, Component)
public:
    // The last one that was shown.
    static ClawMachineState CurrentState() { return *_currentState; }

    void Pull() { _clawMachine->Pull(); }
    void OpenBonusLevel();
    void OnNextAreaButtonPressed();

    InventoryService* DebugGetInventoryService() const { return _inventory; }
    ResourceService* DebugGetResourceService() const { return _resources; }
    NextAreaPullService* DebugGetNextAreaPullService() const { return _nextPull; }
    ClawMachineService* DebugClawMachineService() const { return _clawMachine; }

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    void UpdateVisibility(ClawMachineState state);
    void UpdateMagnetUI();
    void OnMagnetActivated(const MagnetActivatedArgs& args);
    const CharacterResource* Prize() const;
    Routine PresentPrize();
    bool IsBonusLevelDue() const;
    Routine PresentAreaRewards();
    Routine OpenChest(bool isBonusChest);
    void DrawCurtain(bool isDrawn);

    static inline AppStatic<ClawMachineState> _currentState;

    Ref<SceneObject> _claw; // what shows of it only while it is at work
    Ref<Animator> _clawAnimator;
    Ref<Image> _clawPrizeImage, _magnetizedCharacterImage;
    Ref<SceneObject> _pullButton, _areaCompleteText, _bonusLevelButton, _magnetPullContainer;
    Ref<SceneObject> _curtainTemplate, _curtain; // between the chests

    ClawMachineService* _clawMachine = nullptr;
    InventoryService* _inventory = nullptr;
    NextAreaPullService* _nextPull = nullptr;
    ResourceService* _resources = nullptr;
    ChestRewardService* _chests = nullptr;
    BonusLevelService* _bonusLevel = nullptr;
    CharacterSourceDescriptionService* _sourceDescriptions = nullptr;
    DailyMissionsService* _missions = nullptr;
    DailyCoinsService* _dailyCoins = nullptr;

    bool _magnetizedPullSuccess = false;
    bool _magnetActivated = false; // and not yet shown
    RoutineHandle _areaRewards;
    std::optional<PopupManager::Presentation> _presentation; // of a pull, or of a new area's machine
};

}
