/*
 * Answers which goals must wait for others, and starts the music named after the game mode.
 */
#include "match3/GameMode/GameModeBase.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"

namespace Match3 {

bool GameModeBase::IsGoalHeldBack(GoalType type) {
    const auto isOpen = [](GoalType other) { return Instance()->HasGoalRemaining(other, PieceType::NONE); };
    if (type == GoalType::HONEY) return isOpen(GoalType::HONEYPOT);
    // Either one is enough: with the bushes done and a potted plant open, grass still waits.
    return type == GoalType::GRASS && (isOpen(GoalType::BUSH) || isOpen(GoalType::POTTEDPLANT));
}

void GameModeBase::PlayMusic() {
    SoundManager::Instance()->SwapMusicTracks(GetGameName(), 0);
}

DESCRIBE(GameModeBase) {}

}
