/*
 * Holds the steps that turn board pieces into bonus powerups. A caller pauses play, may await
 * UntilBoardRests, then awaits GivePowerup for each gift and sees to it that play resumes. Both
 * routines wait frame by frame, so the board can change between a caller's choice of tile and its
 * use.
 */
#include "match3/GameMode/StartBonus.h"

#include "common/Items/PowerupManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Sound/SoundManager.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Matching/Automatcher.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3::StartBonus {

void PausePlay() {
    if (HandlePlayerClicks* input = HandlePlayerClicks::Instance()) input->OnPauseGame();
    PowerupManager::Toggle(false);
}

void ResumePlay() {
    if (HandlePlayerClicks* input = HandlePlayerClicks::Instance()) input->OnResumeGame();
    PowerupManager::Toggle(true);
}

// Only after the automatcher has looked is a board that rests really at rest.
Routine UntilBoardRests(const Component& waiting) {
    // The callback added to PostRun may be called after this routine has ended. It holds the flag
    // weakly, so it then finds nothing to lock and does nothing.
    const auto rests = std::make_shared<bool>(false);
    const auto look = [seen = std::weak_ptr(rests)] {
        if (const auto rests = seen.lock()) *rests = Board::Instance()->IsBoardAtRest(true);
    };
    if (Automatcher* automatcher = Automatcher::Instance()) automatcher->PostRun.Add(waiting, look);
    while (!*rests) {
        co_await NextFrame();
        // Without an enabled automatcher no PostRun can be counted on, so the board is looked at
        // here each frame; otherwise the loop would never end.
        if (Automatcher::Instance() == nullptr || !Automatcher::Instance()->IsEnabled()) look();
    }
}

PieceType Upgraded(PieceType type) {
    const bool isSuper = ProgressionHandler::Instance()->IsSuperDiscoBallActive();
    return type == PieceType::DISCO && isSuper ? PieceType::SUPER_DISCO : type;
}

static Tile* FindPlace(Tile* chosen) {
    const Piece* piece = chosen != nullptr ? chosen->GetPiece() : nullptr;
    // The chosen tile is kept only if it still holds a colour piece at rest; a powerup, a moving
    // piece or an empty tile leads to a random other one.
    if (piece != nullptr && piece->IsColorPiece() && piece->IsAtRest()) return chosen;
    const std::vector<Tile*> others = Board::Instance()->GetRandomTilesWithBasicPiece(1);
    return others.empty() ? nullptr : others.front();
}

Routine GivePowerup(Ref<Tile> chosen, PieceType type, Object& source, int index) {
    Tile* place = FindPlace(chosen);
    // Each round searches again from the chosen tile. Once the board rests and still offers no
    // place, waiting cannot help, and the routine ends without sound or powerup.
    for (; place == nullptr && !Board::Instance()->IsBoardAtRest(); place = FindPlace(chosen))
        co_await NextFrame();
    if (place == nullptr) co_return;
    if (type == PieceType::ROCKET_HORIZONTAL) {
        // The horizontal type stands for a rocket in either direction until here.
        type = Piece::GetRandomRocket();
        SoundManager::TryPlay(SoundDictionary::ROCKET_BURST_FORMED);
    }
    if (type == PieceType::BOMB) SoundManager::TryPlay(SoundDictionary::BOMB_BURST_FORMED);
    if (type == PieceType::HELICOPTER) SoundManager::TryPlay(SoundDictionary::HELICOPTER_BURST_FORMED);
    if (IsDiscoType(type)) SoundManager::TryPlay(SoundDictionary::DISCO_BURST_FORMED);
    // Nothing is awaited since the place was found, so its piece is still there.
    place->GetPiece()->SetPieceFromBonus(type, &source, index);
}

}
