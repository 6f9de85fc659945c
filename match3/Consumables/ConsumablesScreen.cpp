/*
 * Tells the player what the chosen consumable does and puts other cameras behind the board while
 * he aims. OnCreated saves the depth of each listed camera, Show lowers them for a consumable that
 * needs a target, and Hide restores the saved values. HideButKeepDepth takes away only the panel,
 * so a sweep or a shuffle can play its opening with the cameras as they are and call Hide later.
 */
#include "match3/Consumables/ConsumablesScreen.h"

#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Items/PowerupManager.h"
#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/View/Camera.h"
#include "match3/Consumables/ShuffleConsumable.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Input/RaycastTile.h"

namespace Match3 {

static void CloseBar() {
    if (PowerupManager* bar = PowerupManager::Instance()) bar->ToggleAllSelectables(false, true);
}

// Null both when the game mode has no settings and when its library has no entry for this NumKey.
// Show then logs an error and opens nothing.
static const BoosterOrPowerupInfo* InfoOf(const Consumable& consumable) {
    const auto* library = GameModeSettings::GetBoosterAndPowerupGameModeSettings(
        GameModeMatch3::GAME_MODE, GameModeRuntimeManager::Instance().GameModeVariant);
    if (library == nullptr) return nullptr;
    return FindBy(library->PowerupLibrary, &BoosterOrPowerupInfo::NumKey, consumable.NumKey());
}

void ConsumablesScreen::OnCreated() {
    _instance.Replace(*this);
    // Saved by index: depth i belongs to camera i. Hide relies on this, so the list of cameras
    // must not change afterwards.
    for (const Camera* camera : _camerasToPushBack) _cameraDepths.push_back(camera->Depth());
}

void ConsumablesScreen::Show(Consumable& consumable) {
    TutorialManager* tutorial = TutorialManager::Instance();
    // Without a tutorial this stays empty, which is why ShowForTutorial can use the manager
    // without a null check.
    const std::string awaitedButton = tutorial != nullptr ? tutorial->GetButtonActionTriggerName() : "";
    if (EqualsIgnoreCase(awaitedButton, "HAMMER")) return CloseBar(); // that tutorial says it all itself
    const BoosterOrPowerupInfo* info = InfoOf(consumable);
    if (info == nullptr)
        return Log::Error("Missing powerup info for powerup with NumKey " +
                          std::to_string(consumable.NumKey()));

    _parent->SetActive(true);
    _topPanelObject->SetActive(true);
    _nameText->SetText(info->Name);
    _descriptionText->SetText(info->Description);
    _image->SetSprite(info->Texture);
    CloseBar();
    InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance();
    if (menu != nullptr && menu->IsOpen()) menu->OnCloseSettings();

    const bool isShuffle = IsA<ShuffleConsumable>(consumable);
    _consumableButton->Owner().SetActive(isShuffle);
    // Cleared first, since Show may run again without a Hide between. A listener left over would
    // answer the click for an earlier consumable too.
    _consumableButton->click.Clear();
    if (isShuffle) {
        _consumableButton->click.Add(As<ShuffleConsumable>(&consumable), &ShuffleConsumable::OnClick);
    } else {
        // Each camera gets a depth of its own, so their order among themselves stays fixed: from
        // -1, three cameras get -1, -2 and -3.
        for (size_t i = 0; i < _camerasToPushBack.size(); i++)
            _camerasToPushBack[i]->SetDepth(_cameraDepthBelowTiles - float(i));
    }
    if (!awaitedButton.empty()) ShowForTutorial(awaitedButton);
}

// A tutorial darkens everything but its own copies.
void ConsumablesScreen::ShowForTutorial(const std::string& awaitedButton) {
    TutorialManager& tutorial = *TutorialManager::Instance();
    // The listener may outlive this screen, so it holds a Ref that it can test, not a bare
    // pointer.
    tutorial.AddTutorialFailedListener([self = Ref(this)] {
        if (self != nullptr) self->Hide();
    });
    if (awaitedButton != "ARROW" && awaitedButton != "CANNON") return; // the two brooms
    // Copied while the original is still active, then the original is hidden so that the text
    // doesn't stand there twice.
    _tutorialTopPanel = Instantiate(*_topPanelObject, tutorial.CopiedOverlaysParent());
    _topPanelObject->SetActive(false);
}

void ConsumablesScreen::Hide() {
    for (size_t i = 0; i < _camerasToPushBack.size(); i++) _camerasToPushBack[i]->SetDepth(_cameraDepths[i]);
    HideButKeepDepth();
}

void ConsumablesScreen::HideButKeepDepth() {
    _consumableButton->click.Clear();
    _parent->SetActive(false);
    if (_tutorialTopPanel != nullptr) _tutorialTopPanel->Destroy();
}

bool AimingCover::Contains(Vector3 world) const {
    // A point over a tile counts as outside the cover, so that touch is left to the board.
    return RaycastTile::At(world) == nullptr && TouchArea::Contains(world);
}

DESCRIBE(AimingCover) {}
DESCRIBE(ConsumablesScreen) {
    Field<&Self::_parent>();
    Field<&Self::_topPanelObject>();
    Field<&Self::_nameText>();
    Field<&Self::_descriptionText>();
    Field<&Self::_image>();
    Field<&Self::_consumableButton>();
    Field<&Self::_camerasToPushBack>();
    Field<&Self::_cameraDepthBelowTiles>();
}

}
