/*
 * Shows the level's cash on the counter at start, and hides its own object in a bonus level.
 */
#include "app/Level/LevelCash.h"

#include "common/Widgets/CounterUI.h"
#include "engine/Core/Describe.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void LevelCash::OnStarted() {
    Owner().SetActive(!PKXProgressionHandler::IsBonusLevel());
    GetComponent<CounterUI>()->SetNumber(PKXProgressionHandler::GetLevelCash(), true);
}

DESCRIBE(LevelCash) {}

}
