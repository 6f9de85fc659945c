/*
 * Puts the sprites listed for a difficulty on the level's images. SkinForDifficulty goes through
 * the libraries that match, and Dress applies one pair, reporting whether it could. The settings
 * button's sprite is also passed on to the settings menu, if there is one.
 */
#include "match3/UI/LevelDifficultyUISwapper.h"

#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/Selectable.h"

namespace Match3 {

void LevelDifficultyUISwapper::SkinForDifficulty(LevelDifficulty difficulty) {
    for (const Library& library : _library) {
        // The search goes on after a match, so of two libraries for one difficulty the later
        // overwrites what they share.
        if (library.LevelDifficulty != difficulty) continue;
        for (const Pair& pair : library.ImageSpritePairs) Dress(pair);
        InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance();
        // Dress comes first in the condition, so the button gets its sprite even while no menu
        // exists.
        if (Dress(library.SettingsButtonPair) && menu != nullptr) {
            menu->SkinButtonBacking(InGameSettingsMenuController::SettingsButtonType::SETTINGS,
                                    library.SettingsButtonPair.SpriteAsset);
        }
    }
}

bool LevelDifficultyUISwapper::Dress(const Pair& pair) {
    if (pair.GameImage == nullptr || pair.SpriteAsset == nullptr) return false;
    // Where a Selectable sits on the image's object, the sprite goes to it instead of straight to
    // the image.
    Selectable* widget = pair.GameImage->GetComponent<Selectable>();
    widget != nullptr ? widget->SetSprite(pair.SpriteAsset) : pair.GameImage->SetSprite(pair.SpriteAsset);
    return true;
}

DESCRIBE(LevelDifficultyUISwapper::Pair) {
    Field<&Self::GameImage>();
    Field<&Self::SpriteAsset>();
}
DESCRIBE(LevelDifficultyUISwapper::Library) {
    Field<&Self::LevelDifficulty>();
    Field<&Self::ImageSpritePairs>();
    Field<&Self::SettingsButtonPair>();
}
DESCRIBE(LevelDifficultyUISwapper) {
    Field<&Self::_library>();
}

}
