#pragma once
#include "common/Popups/PopupManager.h"
#include "player/Crafting/CraftingService.h"

// The upper half of the crafting screen. All of it follows the service's state.

namespace Engine {
class Animator;
class CanvasGroup;
class Image;
class Text;
}

namespace Snorb {

class CharacterSizeIndicator;
class CraftCharacterCommand;
class ResourceService;
class SingleSnorbelView;

// Shows the machine in each state, and runs the craft when its animation has come that far.
class CraftingMachine : public Component {
    DESCRIBED(CraftingMachine, Component)
public:
    void UpdateVisibility(CraftingMachineState state);
    void Collect(); // the grown Snorbel need not stand there longer
    void CraftingAnimationDone();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnStateChanged(const CraftingStateChangeArgs& args) { UpdateVisibility(args.NewState); }

    Ref<Animator> _craftingAnimator;
    Ref<SceneObject> _craftButton, _machineText, _readyToCraftText;
    Ref<Image> _characterToCome; // in its glass
    Ref<SingleSnorbelView> _characterToCraft;
    Ref<Text> _characterName;
    Ref<CharacterSizeIndicator> _grownSize;
    std::vector<Ref<SceneObject>> _newSizeIndicators;

    CraftingService* _craftingService = nullptr;
    ResourceService* _resourceService = nullptr;
    InventoryService* _inventoryService = nullptr;
    std::shared_ptr<CraftCharacterCommand> _craftCharacterCommand;
    std::optional<PopupManager::Presentation> _presentation; // of a craft
    bool _isNew = false; // the player had none of that size when the craft began
};

// Turns the animation's events into the service's steps.
class CraftingAnimationEvents : public Component {
    DESCRIBED(CraftingAnimationEvents, Component)
public:
    void StartToCraft() { _craftingService->StartToCraft(); }
    void StartToCraftDone() { _craftingService->StartToCraftDone(); }
    void CraftingDone() { _craftingService->CraftingDone(); }
    void SizeCrafted() { _craftingService->SizeCrafted(); }
    void PlaySound(const std::string& id);

private:
    CraftingService* _craftingService = nullptr;
};

// Brings the machine nearer while it works.
class CraftingMachineZoom : public Component {
    DESCRIBED(CraftingMachineZoom, Component)
public:
    static constexpr float ZoomSpeed = 5, ZoomedScale = 1.4f;

protected:
    void OnStarted() override;

private:
    void OnStateChanged(const CraftingStateChangeArgs& args);
    Routine Zoom(Vector3 scale, Vector3 position);

    Vector3 _zoomOffset{0, -384, 0};
};

// Hides its group in the listed states, or, negated, in all others.
class OnCraftingMachineStateHider : public Component {
    DESCRIBED(OnCraftingMachineStateHider, Component)
protected:
    void OnStarted() override;

private:
    void OnStateChanged(const CraftingStateChangeArgs& args);

    Ref<CanvasGroup> _canvasGroup;
    std::vector<CraftingMachineState> _hideUiStates;
    bool _negate = false;
};

}
