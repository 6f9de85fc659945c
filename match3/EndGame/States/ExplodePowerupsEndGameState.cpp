/*
 * Fires the powerups left on a won board one at a time and turns each into coins that fly to the
 * display. OnStateUpdate looks for the next powerup that is ready, and moves on through
 * SkipFanfare once the board has rested long enough without one. OnTileExploded books the coins as
 * pending, and a routine sends them off singly. TakePendingCoins hands over those that have not
 * left when the celebration is cut short.
 */
#include "match3/EndGame/States/ExplodePowerupsEndGameState.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "engine/View/Camera.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/GoalFlyers.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceFactory.h"

namespace Match3 {

void ExplodePowerupsEndGameState::OnEnter() {
    PieceFactory::Instance()->SetFanfareValidPieceTypes();
    _timeUntilExplosion = _timeBetweenExplosions;
    _timeToProgress = _timeBeforeProgress;
}

void ExplodePowerupsEndGameState::OnStateUpdate() {
    if (Skips()) return;
    const float step = float(Clock::StepSeconds());
    _secondsLeft -= step;
    // From here FindNextPowerup returns null, so the rest countdown below can run out even if
    // powerups remain.
    if (_secondsLeft <= 0) _endGameManager->DoSkip = true; // the board comes to rest
    // Runs on below zero while no powerup is ready, so one that turns up after a long pause fires
    // at once.
    _timeUntilExplosion -= step;
    if (Piece* powerup = FindNextPowerup()) {
        _timeToProgress = _timeBeforeProgress;
        if (_timeUntilExplosion > 0) return;
        _timeUntilExplosion = _timeBetweenExplosions;
        powerup->OnBroken(true, PieceType::NONE, nullptr, nullptr);
    } else if (Board::Instance()->IsBoardAtRest()) {
        _timeToProgress -= step;
        if (_timeToProgress <= 0) _endGameManager->SkipFanfare(); // pays for what could not be fired
    } else {
        // Movement restarts the countdown: only unbroken rest counts.
        _timeToProgress = _timeBeforeProgress;
    }
}

// Those under a chain or honey can't be fired: waiting for them would never end.
Piece* ExplodePowerupsEndGameState::FindNextPowerup() const {
    if (_endGameManager->DoSkip) return nullptr;
    const Board& board = *Board::Instance();
    for (int y = board.Height() - 1; y >= 0; y--) {
        for (const Tile* tile : board.GetRowOfTiles(y)) {
            Piece* piece = tile->GetPiece();
            if (piece == nullptr || !piece->CanFire() || !piece->IsAtRest()) continue;
            // A piece changed at 10 s is passed over until 10.25 s with the default.
            // _timeBeforeProgress has to stay longer than this wait, or a resting board could end
            // the step before a fresh powerup is ready.
            if (float(Clock::GameSeconds()) - piece->LastPieceTypeChangeTime() >= _timeBeforeExploding)
                return piece;
        }
    }
    return nullptr;
}

// ---- coins

void ExplodePowerupsEndGameState::OnTileExploded(Tile& tile) {
    Piece* piece = tile.GetPiece();
    if (piece == nullptr || !piece->IsPowerup() || HasPaidFor(*piece)) return;
    // Remembered before the coins are booked, so a second report of the same piece pays nothing.
    _paidPowerups.push_back(piece);
    const int coins = EndGameManager::GetPowerupCoinValue(piece->GetPieceType());
    _pendingCoins += coins;
    StartRoutine(SpawnCoins(tile.Owner().Position(), coins));
}

bool ExplodePowerupsEndGameState::HasPaidFor(const Piece& powerup) const {
    return std::find(_paidPowerups.begin(), _paidPowerups.end(), &powerup) != _paidPowerups.end();
}

int ExplodePowerupsEndGameState::TakePendingCoins() {
    // The routines stop first; otherwise they would still send coins that the caller has already
    // been given. With 5 booked and 2 sent, this returns 3.
    StopAllRoutines();
    return std::exchange(_pendingCoins, 0);
}

Routine ExplodePowerupsEndGameState::SpawnCoins(Vector3 place, int count) {
    for (int i = 0; i < count; i++) {
        _pendingCoins--;
        SpawnCoin(place);
        co_await Seconds(_timeBetweenCoins);
    }
}

void ExplodePowerupsEndGameState::SpawnCoin(Vector3 place) {
    SoundManager::TryPlayRestart("end_game_spawn_coin");
    EndGameManager& endGame = *EndGameManager::Instance();
    SceneObject* coinTemplate = GameModeBase::Instance()->GameSettings().CoinTemplate;
    FlyToUIParent* flights = FlyToUIParent::Instance();
    const Camera* camera = Camera::Main();
    // With no way to show a flight the coin is counted directly, so the total stays right.
    if (coinTemplate == nullptr || flights == nullptr || camera == nullptr) return endGame.AddCoins(1);
    SceneObject* coin = Instantiate(*coinTemplate, {.parent = &flights->Owner()});
    if (FlyingCoin* look = coin->GetComponentInChildren<FlyingCoin>(true))
        look->SetColorSubvariant(GameModeMatch3::Instance()->GetCoinColorType());
    place += Vector3(Random::Range(-0.25f, 0.25f), Random::Range(-0.25f, 0.25f));
    const Vector3 onScreen = camera->WorldToScreen(place);
    const Vector2 middle = camera->PixelSize() * 0.5f;
    // Screen pixels are turned into an offset from the middle: on a 1000 by 2000 screen, (700,
    // 900) becomes (200, -100).
    coin->SetLocalPosition({onScreen.x - middle.x, onScreen.y - middle.y, 0});
    // The size of one world unit in pixels, so that the coin matches the scale of the board.
    const Vector3 unit = camera->WorldToScreen({1, 1, 0}) - camera->WorldToScreen({0, 0, 0});
    if (UIRect* rect = coin->GetRect()) rect->SetSize({unit.x, unit.y});
}

DESCRIBE(ExplodePowerupsEndGameState) {
    Field<&Self::_timeBetweenExplosions>();
    Field<&Self::_timeBeforeProgress>();
    Field<&Self::_timeBeforeExploding>();
    Field<&Self::_timeBetweenCoins>();
}

}
