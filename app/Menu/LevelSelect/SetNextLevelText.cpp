/*
 * Writes the current level of the game mode with one of two localised texts.
 */
#include "app/Menu/LevelSelect/SetNextLevelText.h"

#include "common/GameModes/GameModeInterface.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void SetNextLevelText::SetLevelText() {
    const int level = GameModeInterface::GetCurrentLevel(std::string(PKXProgressionHandler::GameMode));
    // Level 12 takes the prefix; zero or less takes the random text. The number is passed as an
    // argument either way.
    _levelNumber->SetText(level > 0 ? _levelPrefix : _randomMode);
    _levelNumber->SetArguments({level});
}

DESCRIBE(SetNextLevelText) {
    Field<&Self::_levelNumber>();
    Field<&Self::_levelPrefix>();
    Field<&Self::_randomMode>();
}

}
