#include "match3/GameMode/TutorialGameActions.h"

#include "common/TutorialKit/TutorialManager.h"
#include "match3/Board/Board.h"
#include "match3/Collection/FlyToUIParent.h"

namespace Match3 {

void TellTutorial(TutorialGameActionKeys action) {
    TutorialManager* tutorial = TutorialManager::Instance();
    if (tutorial == nullptr) return;
    // Pieces that have just landed may match: it rests when it still does after the next look for matches.
    tutorial->TriggerNextStage(int(action), [wasAtRest = false]() mutable {
        const Board* board = Board::Instance();
        const FlyToUIParent* flights = FlyToUIParent::Instance();
        const bool isAtRest =
            board != nullptr && board->IsBoardAtRest() && (flights == nullptr || !flights->HasChildren());
        return std::exchange(wasAtRest, isAtRest) && isAtRest;
    });
}

}
