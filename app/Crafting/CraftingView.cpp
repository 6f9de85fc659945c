/*
 * Switches the crafting canvas on and off and has the card collection start afresh each time.
 * Whether the screen is open is read from the canvas itself, and the questions about cards and
 * slots go straight to the collection.
 */
#include "app/Crafting/CraftingView.h"

#include "app/Crafting/CraftingCharacterCollection.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "player/Crafting/CraftingService.h"
#include "player/Features/FeatureFlags.h"

namespace Snorb {

void CraftingView::OnCreated() {
    if (!FeatureFlags::CraftingMode) Owner().SetActive(false);
}

void CraftingView::Open(std::string_view characterName) {
    ScreenFader::Dissolve();
    _craftingPageCanvas->SetEnabled(true);
    _craftingCharacterCollection->Initialize();
    // Comes after Initialize, which builds the strip anew, so that the filter meets the new cards.
    _craftingCharacterCollection->FilterCardsByCharacter(characterName);
}

void CraftingView::Close() {
    // Initialize empties the machine, which must not happen under a running craft.
    if (_craftingService->State() > CraftingMachineState::CanCraft) return;
    // Closing a screen that is not open still resets the collection, but without a fade.
    if (IsOpen()) ScreenFader::Dissolve();
    _craftingPageCanvas->SetEnabled(false);
    _craftingCharacterCollection->Initialize();
    _craftingCharacterCollection->DropCardsToCome();
}

bool CraftingView::HasCards() const {
    return _craftingCharacterCollection->HasCards();
}

bool CraftingView::IsMachineEmpty() const {
    return _craftingCharacterCollection->NumberOfCharactersOnMachine() == 0;
}

std::vector<std::pair<Vector2, Vector2>> CraftingView::WaysToMachine() const {
    return _craftingCharacterCollection->WaysToMachine();
}

bool CraftingView::IsOpen() const {
    return _craftingPageCanvas->IsEnabled();
}

DESCRIBE(CraftingView) {
    Inject(&Self::_craftingService);
    Field<&Self::_craftingCharacterCollection>();
    Field<&Self::_closeButton>();
    Field<&Self::_craftingPageCanvas>();
    Operation<&Self::Close>();
}

}
