#include "match3/GameMode/TutorialGameActions.h"

#include "common/Services/ITutorialManager.h"
#include "match3/Board/Board.h"

namespace Match3 {

void TellTutorial(TutorialGameActionKeys action) {
    ITutorialManager* tutorial = ITutorialManager::Instance();
    if (tutorial == nullptr) return;
    tutorial->TriggerNextStage(int(action), [] {
        const Board* board = Board::Instance();
        return board != nullptr && board->IsBoardAtRest();
    });
}

}
