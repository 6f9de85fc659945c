/*
 * Gives the player's boosts their places on the board. StartBoosts pauses play, keeps the list and
 * looks for tiles, at once if the board rests, otherwise once PlaceWhenAtRest has seen it settle.
 * Place then turns the pieces one by one and ends in OnCompleteSpawn. While _waitForValidTile is
 * set the list has no tiles yet, and DoDelayedBoosts may try again.
 */
#include "match3/GameMode/Match3BoostManager.h"

#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/WinStreakManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/StartBonus.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

using namespace StartBonus;

namespace {
void TellWinStreak(bool didWait) {
    if (WinStreakManager* streak = WinStreakManager::Instance()) streak->DidWaitForBoosters = didWait;
}

// A name that matches none of the three numbered stats gives NONE, which Place logs and passes
// over. A rocket is asked for as horizontal; GivePowerup picks its direction.
PieceType PieceOf(std::string_view boost) {
    using Code = Match3BoostManager::BoosterCode;
    const auto isBoost = [boost](Code code) {
        return boost == Common::StatDescriptions::Numbered(Common::StatDescriptions::NUM_BOOST, int(code));
    };
    if (isBoost(Code::ROCKET)) return PieceType::ROCKET_HORIZONTAL;
    if (isBoost(Code::BOMB)) return PieceType::BOMB;
    return isBoost(Code::DISCO) ? PieceType::DISCO : PieceType::NONE;
}

}

void Match3BoostManager::Reset() {
    // Routines stop first, so that no wait or half-done placing goes on after the flag is cleared.
    StopAllRoutines();
    _waitForValidTile = false;
    BoostManager::Reset();
}

void Match3BoostManager::StartBoosts(std::vector<std::string> allBoosts) {
    PausePlay();
    if (allBoosts.empty()) {
        TellWinStreak(false);
        return OnCompleteSpawn();
    }
    _allBoosts = std::move(allBoosts);
    if (!Board::Instance()->IsBoardAtRest(false)) {
        Postpone();
        return DoDelayedBoosts();
    }
    if (TryPlace(true)) return;
    Postpone();
    ResumePlay();
}

void Match3BoostManager::Postpone() {
    _waitForValidTile = true;
    TellWinStreak(true);
}

void Match3BoostManager::DoDelayedBoosts() {
    // A second call during the wait would start another routine and place the same list twice.
    if (!_waitForValidTile || _waiting.IsRunning()) return;
    PausePlay();
    _waiting = StartRoutine(PlaceWhenAtRest());
}

Routine Match3BoostManager::PlaceWhenAtRest() {
    co_await UntilBoardRests(*this);
    // On failure _waitForValidTile stays set, so a later DoDelayedBoosts tries the same list
    // again.
    if (!TryPlace(false)) ResumePlay();
}

bool Match3BoostManager::TryPlace(bool waitsFirst) {
    const std::vector<Tile*> tiles = Board::Instance()->GetRandomTilesWithBasicPiece(int(_allBoosts.size()));
    if (tiles.empty()) return false;
    _waitForValidTile = false;
    StartRoutine(Place({tiles.begin(), tiles.end()}, waitsFirst));
    return true;
}

Routine Match3BoostManager::Place(std::vector<Ref<Tile>> tiles, bool waitsFirst) {
    if (waitsFirst) co_await NextFrame();
    // The tiles found set the count: with three boosts and two tiles, the third boost is not
    // placed.
    for (size_t i = 0; i < tiles.size(); i++) {
        const PieceType type = PieceOf(_allBoosts[i]);
        if (type != PieceType::NONE) {
            co_await GivePowerup(tiles[i], Upgraded(type), *this, int(i));
        } else {
            Log::Error("No boost of " + _allBoosts[i] + " found.");
        }
        co_await Seconds(_delayBetweenSpawns);
    }
    OnCompleteSpawn();
}

void Match3BoostManager::OnCompleteSpawn() {
    _waitForValidTile = false;
    BoostManager::OnCompleteSpawn();
}

void Match3BoostManager::UseBoost(int boostNum, int numToUse) {
    ProgressionHandler::Instance()->UseBoost(boostNum, numToUse);
}

DESCRIBE(Match3BoostManager) {
    Field<&Self::_delayBetweenSpawns>();
}

}
