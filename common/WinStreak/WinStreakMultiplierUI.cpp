/*
 * Shows the goal icon of the running collection event and a glow for its streak multiplier.
 * OnStarted begins polling for the icon, which ends once one is found, and sets the glow a single
 * time; after that the glow changes when a caller asks for it.
 */
#include "common/WinStreak/WinStreakMultiplierUI.h"

#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"

namespace Common {

bool ShowEventGoal(Image& image) {
    const BaseEventGoalIconParameter* goal = EventManager::Instance()->GetInGameCollectionEventGoalIcon(true);
    const Sprite* icon = goal != nullptr ? goal->GoalIcon() : nullptr;
    image.Owner().SetActive(icon != nullptr);
    if (icon != nullptr) image.SetSprite(icon);
    return icon != nullptr;
}

void WinStreakMultiplierUI::OnStarted() {
    StartRoutine(PollForGoalIconChanges());
    SetupGlow();
}

Routine WinStreakMultiplierUI::PollForGoalIconChanges() {
    // Tries at once, again after 1 second and then every 10 seconds until there is an icon.
    bool isDone = SetupGoalIcon();
    co_await Seconds(1);
    while (!isDone) {
        isDone = SetupGoalIcon();
        co_await Seconds(10);
    }
}

bool WinStreakMultiplierUI::SetupGoalIcon() {
    // Without an image there is nothing to wait for, so this counts as done and the polling ends.
    return _goalImage == nullptr || ShowEventGoal(*_goalImage);
}

void WinStreakMultiplierUI::SetupGlow() {
    SetGlow(_alwaysShowGlow || EventManager::Instance()->WinStreakMultiplierActive());
}

void WinStreakMultiplierUI::SetGlow(bool shown) {
    if (_activeGlow != nullptr) _activeGlow->SetActive(shown);
}

DESCRIBE(WinStreakMultiplierUI) {
    Field<&Self::_goalImage>();
    Field<&Self::_activeGlow>();
    Field<&Self::_alwaysShowGlow>();
}

}
