#include "match3/GameMode/TutorialGameActions.h"

#include "common/TutorialKit/TutorialManager.h"
#include "match3/Board/Board.h"

namespace Match3 {

void TellTutorial(TutorialGameActionKeys action) {
    TutorialManager* tutorial = TutorialManager::Instance();
    if (tutorial == nullptr) return;
    tutorial->TriggerNextStage(int(action), [] {
        const Board* board = Board::Instance();
        return board != nullptr && board->IsBoardAtRest();
    });
}

}
