/*
 * Plays one craft on the screen in step with the service. Events in the animation call the
 * service's steps through CraftingAnimationEvents, the service announces its new state, and the
 * machine, the zoom and the hider each answer that on their own. The machine's answer drives the
 * animator again, which closes the circle. The craft command itself runs in the middle of it, at
 * SizeCrafted.
 */
#include "app/Crafting/CraftingMachine.h"

#include "app/Collection/Cards/CardBadges.h"
#include "app/Collection/Cards/SingleSnorbelView.h"
#include "app/Crafting/CraftCharacterCommand.h"
#include "common/Sound/SoundManager.h"
#include "common/Values/Extensions.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Time/Clock.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Collection/CharacterResource.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

using enum CraftingMachineState;

void CraftingMachine::OnEnabled() {
    _craftingService->Refresh(); // a craft that the last menu left half done is no craft
    CraftingService::OnStateChanged().Add(this, &Self::OnStateChanged);
}

void CraftingMachine::OnDisabled() {
    CraftingService::OnStateChanged().Remove(this, &Self::OnStateChanged);
}

void CraftingMachine::UpdateVisibility(CraftingMachineState state) {
    // This and the comparisons below rest on the order of the enum: the states after CanCraft are
    // those of a running craft. Each of them replaces the presentation with a new one, and it is
    // let go only when the state falls back to CanCraft or lower.
    state > CanCraft ? void(_presentation.emplace()) : _presentation.reset();
    _machineText->SetActive(state == Disabled);
    _readyToCraftText->SetActive(state == CanCraft);
    _craftButton->SetActive(state == Disabled || state == CanCraft);
    _characterToCome->SetEnabled(state == CanCraft);

    const std::string name = _craftingService->CurrentCharacterName();
    const PlacementType size = _craftingService->CurrentSize();
    // Without a name there is nobody to look up, and the pictures and texts of the last Snorbel
    // stay as they were.
    const CharacterResource* character = name.empty() ? nullptr : _resourceService->GetCharacter(name);
    if (character != nullptr) {
        const PlacementType newSize = Extensions::Next(size);
        const PlacementType shownSize = state < Done ? size : newSize; // he comes as he was, and grows
        _characterToCraft->SetSprite(character->GetSpriteBySize(shownSize), shownSize);
        _characterToCome->SetSprite(character->GetSpriteBySize(newSize));
        _grownSize->Setup(newSize);
        _characterName->SetText(character->Name);
        // Asked before the craft command runs, because afterwards the new Snorbel could be counted
        // too. The answer is kept for the later states of the same craft.
        if (state == StartToCraft) _isNew = _inventoryService->GetOwnedCharacterAmount(name, newSize) == 0;
    }
    // _isNew keeps its value after the craft, so the test of the state is what hides the marks
    // again.
    for (SceneObject* mark : _newSizeIndicators) mark->SetActive(_isNew && state >= Crafting);

    // Leaves before the CanCraft flag is written, so the animator keeps its old value until the
    // next state change.
    if (state == StartToCraft) return _craftingAnimator->SetTrigger("Craft");
    _craftingAnimator->SetBool("CanCraft", state == CanCraft);
    if (state == Done) _characterToCraft->PlayRandomReaction();
    if (state != SizeCrafted) return;
    if (character == nullptr)
        return Log::Error("Can't craft character becuase " + name + " CharacterResource is Null.");
    // The command gets the size before growth, not newSize. Each call with SizeCrafted runs it, so
    // UpdateVisibility must not be called in that state merely to draw again.
    _craftCharacterCommand->Execute({character, size}, {});
}

// Moves only the animation on; the service hears nothing until CraftingAnimationDone.
void CraftingMachine::Collect() {
    _craftingAnimator->SetTrigger("Collect");
}

void CraftingMachine::CraftingAnimationDone() {
    _craftingAnimator->SetTrigger("Done");
    _craftingService->Done();
}

// ---- around it

void CraftingAnimationEvents::PlaySound(const std::string& id) {
    SoundManager::TryPlay(id);
}

void CraftingMachineZoom::OnStarted() {
    CraftingService::OnStateChanged().Add(this, &Self::OnStateChanged);
}

void CraftingMachineZoom::OnStateChanged(const CraftingStateChangeArgs& args) {
    // Other states leave a running zoom alone, so the machine stays near from Crafting until
    // Disabled.
    if (args.NewState != Crafting && args.NewState != Disabled) return;
    // Two zooms at once would pull the same object towards different goals.
    StopAllRoutines();
    StartRoutine(args.NewState == Crafting ? Zoom({ZoomedScale, ZoomedScale, 1}, _zoomOffset)
                                           : Zoom({1, 1, 1}, {}));
}

// Covers a share of the remaining way in each frame, so it starts fast and slows down. At 60
// frames a second the share is 5/60, and a scale of 1 goes to about 1.033, then 1.064, on its way
// to 1.4.
Routine CraftingMachineZoom::Zoom(Vector3 scale, Vector3 position) {
    while ((Owner().LocalScale() - scale).Length() > 0.001f) {
        co_await NextFrame();
        // Clamped so that a frame longer than 0.2 seconds lands on the goal instead of beyond it.
        const float share = Clamp01(float(Clock::StepSeconds()) * ZoomSpeed);
        Owner().SetLocalScale(Lerp(Owner().LocalScale(), scale, share));
        Owner().SetLocalPosition(Lerp(Owner().LocalPosition(), position, share));
    }
    // The loop watches the scale alone. When that is within 0.001, a move of 384 still lacks about
    // 0.7, so both are set exactly here.
    Owner().SetLocalScale(scale);
    Owner().SetLocalPosition(position);
}

void OnCraftingMachineStateHider::OnStarted() {
    CraftingService::OnStateChanged().Add(this, &Self::OnStateChanged);
}

void OnCraftingMachineStateHider::OnStateChanged(const CraftingStateChangeArgs& args) {
    // A listed state gives true on the right: with _negate false the two differ and the group
    // hides, with _negate true they agree and it shows. With an empty list and no negation it is
    // shown in every state.
    _canvasGroup->SetShown(_negate == (std::ranges::count(_hideUiStates, args.NewState) > 0));
}

DESCRIBE(CraftingMachine) {
    Inject(&Self::_craftingService, &Self::_resourceService, &Self::_inventoryService,
           &Self::_craftCharacterCommand);
    Field<&Self::_craftingAnimator>();
    Field<&Self::_craftButton>();
    Field<&Self::_machineText>();
    Field<&Self::_readyToCraftText>();
    Field<&Self::_characterToCome>();
    Field<&Self::_characterToCraft>();
    Field<&Self::_characterName>();
    Field<&Self::_grownSize>();
    Field<&Self::_newSizeIndicators>();
    Operation<&Self::Collect>();
    Operation<&Self::CraftingAnimationDone>();
}
DESCRIBE(CraftingAnimationEvents) {
    Inject(&Self::_craftingService);
    Operation<&Self::StartToCraft>();
    Operation<&Self::StartToCraftDone>();
    Operation<&Self::CraftingDone>();
    Operation<&Self::SizeCrafted>();
    Operation<&Self::PlaySound>();
}
DESCRIBE(CraftingMachineZoom) {
    Field<&Self::_zoomOffset>();
}
DESCRIBE(OnCraftingMachineStateHider) {
    Field<&Self::_canvasGroup>();
    Field<&Self::_hideUiStates>();
    Field<&Self::_negate>();
}

}
