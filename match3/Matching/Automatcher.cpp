/*
 * Runs one pass over the board per late frame, and a cascade is the sum of such passes.
 * OnLateFrame stays idle without a board or while the end game skips; otherwise Run handles the
 * matches, then either reshuffles or lets the hints go on, and PostRun tells the listeners.
 */
#include "match3/Matching/Automatcher.h"

#include "engine/Core/Describe.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Input/Match3HintManager.h"
#include "match3/Matching/MatchCalculator.h"
#include "match3/Matching/MatchHandler.h"
#include "match3/Matching/NoMovesRemainingCalculator.h"

namespace Match3 {

void Automatcher::OnLateFrame() {
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    if (mode == nullptr || !mode->HasBoard()) return;
    const EndGameManager* endGame = EndGameManager::Instance();
    if (endGame != nullptr && endGame->DoSkip) return;
    Run();
    PostRun();
}

// Needs a running GameModeMatch3, which ShouldWaitForLargerMatches reads without a check.
void Automatcher::Run() {
    const MatchList matches = MatchCalculator::Instance()->CalcAutoMatches(ShouldWaitForLargerMatches());
    // Nobody swapped anything here, hence the empty list.
    MatchHandler::Instance()->HandleMatches(matches, {}, true);
    NoMovesRemainingCalculator& moves = *NoMovesRemainingCalculator::Instance();
    if (moves.NeedsReshuffle()) {
        moves.Shuffle(SHUFFLE_ATTEMPTS, false, true, false);
    } else if (Match3HintManager* hints = Match3HintManager::Instance()) {
        hints->RunHints();
    }
}

bool Automatcher::ShouldWaitForLargerMatches() const {
    const GameModeMatch3& mode = *GameModeMatch3::Instance();
    return mode.HasGoalsRemaining() || mode.GameSettings().WaitForMatchesInPostGame;
}

DESCRIBE(Automatcher) {
    Field<&Self::SHUFFLE_ATTEMPTS>();
}

}
