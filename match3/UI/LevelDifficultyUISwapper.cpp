#include "match3/UI/LevelDifficultyUISwapper.h"

#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"

namespace Match3 {

void LevelDifficultyUISwapper::SkinForDifficulty(LevelDifficulty difficulty) {
    for (const Library& library : _library) {
        if (library.LevelDifficulty != difficulty) continue;
        for (const Pair& pair : library.ImageSpritePairs) Dress(pair);
        InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance();
        if (Dress(library.SettingsButtonPair) && menu != nullptr) {
            menu->SkinButtonBacking(InGameSettingsMenuController::SettingsButtonType::SETTINGS,
                                    library.SettingsButtonPair.SpriteAsset);
        }
    }
}

bool LevelDifficultyUISwapper::Dress(const Pair& pair) {
    if (pair.GameImage == nullptr || pair.SpriteAsset == nullptr) return false;
    pair.GameImage->SetSprite(pair.SpriteAsset);
    return true;
}

DESCRIBE(LevelDifficultyUISwapper::Pair) {
    Field("GameImage", &Self::GameImage);
    Field("SpriteAsset", &Self::SpriteAsset);
}
DESCRIBE(LevelDifficultyUISwapper::Library) {
    Field("LevelDifficulty", &Self::LevelDifficulty);
    Field("ImageSpritePairs", &Self::ImageSpritePairs);
    Field("SettingsButtonPair", &Self::SettingsButtonPair);
}
DESCRIBE(LevelDifficultyUISwapper) {
    Field("_library", &Self::_library);
}

}
