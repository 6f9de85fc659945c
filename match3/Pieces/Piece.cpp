/*
 * Runs one piece on the board: what it is, which tiles it holds, and what swaps, matches and
 * blasts do to it. The type picks one of several variants, and that variant supplies shape and
 * special behaviour. Events fill in a state object and then enter it; the guards before that
 * decide whether the piece reacts at all. Piece and tile point to each other, so moves and removal
 * must update both sides. A big duck is a group of tethered pieces, set up by its master and moved
 * as one.
 */
#include "match3/Pieces/Piece.h"

#include "common/Progression/InGameStats.h"
#include "common/Progression/WinStreakManager.h"
#include "common/States/StateMachine.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Effects/Effect.h"
#include "engine/Time/Clock.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Effects/MatchEffectsFactory.h"
#include "match3/GameMode/BoostManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/StatDescriptions.h"
#include "match3/Matching/MatchHandler.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/PieceFactory.h"
#include "match3/Pieces/PieceHintController.h"
#include "match3/Pieces/PieceMover.h"
#include "match3/Pieces/PieceVariant.h"
#include "match3/Pieces/PowerupFormAnimationController.h"
#include "match3/Pieces/States/PieceStates.h"
#include "match3/Pieces/Variants/DuckPieceVariant.h"
#include "match3/Powerups/BurstsDataManager.h"

namespace Match3 {

void Piece::OnCreated() {
    _animator = GetComponent<Animator>();
    _pieceMover = GetComponentInChildren<PieceMover>(true);
    _powerupFormAnimationController = GetComponentInChildren<PowerupFormAnimationController>(true);
}

PieceMover& Piece::GetPieceMover() const {
    return *_pieceMover;
}
Animator& Piece::GetAnimator() const {
    return *_animator;
}
StateMachine& Piece::GetStateMachine() const {
    return *_stateMachine;
}
PowerupFormAnimationController* Piece::GetPowerupFormAnimationController() const {
    return _powerupFormAnimationController;
}

// ---- what it is

PieceType Piece::GetRandomRocket() {
    // Range leaves out its upper end, so this draws 0 or 1.
    return Random::Range(0, 2) == 1 ? PieceType::ROCKET_HORIZONTAL : PieceType::ROCKET_VERTICAL;
}

// A piece without a variant could do nothing, so a type that has none yet becomes a colour.
PieceType Piece::WithVariant(PieceType type) const {
    // A big duck may have no variant of its own yet: SetPieceType turns the small duck's variant
    // into it.
    const bool growsUp = type == PieceType::BIGDUCK && GetVariantOfType(PieceType::DUCK) != nullptr;
    if (type == PieceType::NONE || growsUp || GetVariantOfType(type) != nullptr) return type;
    Log::Error("There is no variant for the piece " + std::string(NameOf(type)));
    // The 1 is added because the upper end is left out; without it PURPLE would never be drawn.
    return PieceType(Random::Range(int(PieceType::BLUE), int(PieceType::PURPLE) + 1));
}

void Piece::SetPieceType(PieceType type) {
    type = WithVariant(type);
    // The old type is kept for the pouch below, whose reveal plays only when it turns into a
    // powerup.
    const PieceType before = std::exchange(_pieceInfo.PieceType, type);
    _lastPieceTypeChangeTime = float(Clock::GameSeconds());
    if (PowerupFormAnimationController* forming = _powerupFormAnimationController;
        forming != nullptr && Match3::IsPowerup(type)) {
        if (AnimatorOverrider* overrider = forming->GetAnimatorOverrider()) overrider->Set(type);
        if (before == PieceType::POUCH) forming->AnimatePouchReveal();
    }
    for (PieceVariant* variant : _variants) {
        const bool growsUp = type == PieceType::BIGDUCK && variant->PieceType == PieceType::DUCK;
        // The variant is renamed for good, so a later lookup finds it under BIGDUCK and no longer
        // under DUCK. OnSelected is skipped for this change.
        if (growsUp) variant->PieceType = PieceType::BIGDUCK;
        const bool isCurrent = variant->PieceType == type;
        if (isCurrent) _currentVariant = variant;
        variant->Owner().SetActive(isCurrent);
        if (isCurrent && !growsUp) variant->OnSelected();
    }
}

void Piece::SetPieceInfo(PieceType type, PieceType color, int startState,
                         const std::vector<std::string>& extraDetails) {
    // The order matters: the colour is in place before the type's variant is selected, and the
    // details go to the variant which that selection has made current.
    SetColorType(color);
    SetPieceType(type);
    SetPieceExtraDetails(startState, extraDetails);
}

void Piece::SetPieceInfo(const PieceInfo& info) {
    SetPieceInfo(info.PieceType, info.ColorType, info.StartState, info.ExtraDetails);
}

void Piece::SetPieceExtraDetails(int startState, const std::vector<std::string>& extraDetails) {
    if (PieceVariant* variant = _currentVariant) variant->SetExtraDetails(startState, extraDetails);
}

PieceVariant* Piece::GetCurrentPieceVariant() const {
    return _currentVariant;
}

PieceVariant* Piece::GetVariantOfType(PieceType type) const {
    for (PieceVariant* variant : _variants) {
        if (variant->PieceType == type) return variant;
    }
    return nullptr;
}

// OnExplodedByPowerup ignores blasts on these pieces. A polar bear can change its answer, so its
// variant is asked each time.
bool Piece::IsIndestructibleObstaclePiece() const {
    switch (GetPieceType()) {
    case PieceType::DUCK:
    case PieceType::BIGDUCK:
    case PieceType::FROG:
        return true;
    case PieceType::POLARBEAR:
        return _currentVariant->IsIndestructible();
    default:
        return false;
    }
}

// ---- where it is

const std::vector<Vector2Int>& Piece::GetShapeOffsets() const {
    // Static, because a reference to it is returned.
    static const std::vector<Vector2Int> One{{0, 0}};
    const PieceVariant* variant = _currentVariant;
    return variant != nullptr ? variant->PieceShapeOffsets() : One;
}
int Piece::Width() const {
    return _currentVariant != nullptr ? _currentVariant->Width() : 1;
}
int Piece::Height() const {
    return _currentVariant != nullptr ? _currentVariant->Height() : 1;
}
bool Piece::FallDiagonally() const {
    return _currentVariant == nullptr || _currentVariant->FallsDiagonally;
}

// Holds a null for an offset at which the board has no tile, so callers check each entry. A piece
// that is off the board has none.
std::vector<Tile*> Piece::GetAllTiles() const {
    std::vector<Tile*> tiles;
    if (_tile == nullptr) return tiles;
    for (const Vector2Int offset : GetShapeOffsets()) {
        tiles.push_back(Board::Instance()->GetTile(_tile->BoardPos() + offset));
    }
    return tiles;
}

// All or nothing. For a piece 2 wide and 2 high at (3, 4) it gives (3, 4), (3, 5), (4, 4) and (4,
// 5); if one of them is missing, the piece is destroyed and the list comes back empty.
std::vector<Tile*> Piece::GetTilesToOccupy(const Tile& startTile) {
    std::vector<Tile*> tiles;
    const Vector2Int start = startTile.BoardPos();
    for (int column = 0; column < Width(); column++) {
        for (int row = 0; row < Height(); row++) {
            Tile* tile = Board::Instance()->GetTile(start + Vector2Int(column, row));
            if (tile == nullptr) {
                Log::Error("Cannot find tile with position (" + std::to_string(start.x) + "," +
                           std::to_string(start.y) + ") to place the " + std::string(NameOf(GetPieceType())) +
                           " Piece.");
                Owner().Destroy();
                return {};
            }
            tiles.push_back(tile);
        }
    }
    return tiles;
}

Tile* Piece::GetTile() const {
    return _tile;
}

// Changes the piece's side alone; the tile's pointer is up to the caller. A null tile is allowed
// only without the immediate position, as aligning reads the tile.
void Piece::SetTile(Tile* tile, bool setPosImmediate) {
    _tile = tile;
    if (setPosImmediate) AlignWithTile();
}

void Piece::AlignWithTile() {
    Owner().SetLocalPosition(_tile->Owner().LocalPosition());
}

void Piece::MoveToTile(Tile& nextTile, bool setPositionImmediate) {
    // A master tethered to nothing but itself still moves the ordinary way.
    if (_tetheredPieces.size() > 1) return MoveGroupToTile(nextTile, setPositionImmediate);
    if (Tile* old = _tile) {
        // The old tiles are released before SetTile, because GetAllTiles counts from the current
        // one.
        for (Tile* tile : GetAllTiles()) {
            if (tile != nullptr) tile->SetPiece(nullptr);
        }
        // Releases the piece's own tile even if the shape's offsets leave out (0, 0).
        old->SetPiece(nullptr);
    }
    SetTile(&nextTile, setPositionImmediate);
    for (Tile* tile : GetAllTiles()) {
        if (tile != nullptr) tile->SetPiece(this);
    }
}

// The others are not seen, so they are there at once.
void Piece::MoveGroupToTile(Tile& nextTile, bool setPositionImmediate) {
    // Taken before a member moves, since this piece's tile changes in the loop below. The board
    // must have a tile at every shifted place.
    const Vector2Int way = nextTile.BoardPos() - _tile->BoardPos();
    // All tiles are released before one is taken. With a way of (0, -1) the member on (2, 4) moves
    // to (2, 3); releasing in the same loop, the member that stood there could wipe the newcomer
    // out.
    for (const Piece* member : _tetheredPieces) member->_tile->SetPiece(nullptr);
    for (Piece* member : _tetheredPieces) {
        Tile* tile = Board::Instance()->GetTile(member->_tile->BoardPos() + way);
        member->SetTile(tile, setPositionImmediate || member != this);
        tile->SetPiece(member);
    }
}

// ---- what it does

template <class State>
bool Piece::IsIn() const {
    // Compares the exact class, so a state derived from the one asked for doesn't count. With no
    // state the answer is false.
    const Common::State* state = _stateMachine->CurrentState();
    return state != nullptr && &state->GetType() == &State::StaticType;
}

// The machine's states are few, and the one of a class is asked for all the time.
template <class State>
State& Piece::Find() const {
    return *_stateMachine->GetState<State>();
}

bool Piece::IsAtRest() const {
    // A piece that has not entered a state yet counts as resting.
    return _stateMachine->CurrentState() == nullptr || IsIn<RestingPieceState>();
}
bool Piece::IsFalling() const {
    return IsIn<FallingPieceState>();
}
bool Piece::IsShuffling() const {
    return IsIn<ShufflingPieceState>();
}
bool Piece::IsSpawningOrServing() const {
    return IsIn<SpawningPieceState>() || IsIn<ServingPieceState>();
}
bool Piece::IsInHold() const {
    return IsIn<HoldPieceState>();
}
bool Piece::IsInHoldBySource(const Object* source) const {
    // The hold state is reused and keeps its last source after the hold ends, so being in hold has
    // to be checked first.
    return IsInHold() && Find<HoldPieceState>().Source == source;
}
bool Piece::IsInDiscoHold() const {
    return IsInHold() && Find<HoldPieceState>().IsDisco;
}
// Being matched is not included: OnBroken still works on a matched piece, and OnExplodedByPowerup
// handles that case itself.
bool Piece::IsBeingConsumed() const {
    return IsFormingPowerup() || IsIn<ExplodingPieceState>();
}
bool Piece::IsBeingMatched() const {
    return IsIn<MatchedPieceState>();
}
bool Piece::IsFormingPowerup() const {
    return IsIn<FormingPowerupPieceState>();
}
bool Piece::IsMasterPieceInPowerupForming() const {
    return IsFormingPowerup() && Find<FormingPowerupPieceState>().IsMasterPiece;
}

bool Piece::IsInteractable() const {
    return _currentVariant != nullptr && _currentVariant->IsSwipable && IsAtRest();
}
bool Piece::CanBeHit() const {
    return _currentVariant != nullptr && _currentVariant->CanBeHit();
}
bool Piece::CanBreak() const {
    return _tile != nullptr && !_tile->ObstacleBlocksMatching() && !IsSpawningOrServing() &&
           !IsBeingConsumed();
}
// The flag keeps a powerup that has gone off from firing again while its piece is still on the
// board.
bool Piece::CanFire() const {
    return IsPowerup() && !_spawnedPowerup && CanBreak();
}
bool Piece::IsLocked() const {
    return _tile != nullptr && _tile->HasObstacle(ObstacleType::CHAIN);
}
bool Piece::IsDiscoAndCannotFire() const {
    // Asks for a single tile, as it only matters whether there is one.
    return IsDiscoType() && Board::Instance()->GetRandomTilesWithBasicPiece(1).empty();
}

std::string Piece::StateName() const {
    const Common::State* state = _stateMachine->CurrentState();
    return state != nullptr ? state->GetType().Name() : "none";
}

// ---- what happens to it

template <class State>
void Piece::Enter(State& state) {
    _stateMachine->SetState(&state);
}

// The fields are set before Enter, so that the state starts with them. As the object is used again
// for the next swap, one left out here would keep its old value.
void Piece::OnSwapped(Tile& destTile, bool isMasterPiece, bool forceSwap, bool triggerMoveComplete,
                      bool usedMove) {
    auto& state = Find<SwappingPieceState>();
    state.DestTile = &destTile;
    state.IsMasterPiece = isMasterPiece;
    state.ForceSwap = forceSwap;
    state.TriggerMoveComplete = triggerMoveComplete;
    state.UsedMove = usedMove;
    Enter(state);
    if (PieceVariant* variant = _currentVariant) variant->OnSwapped(forceSwap);
}

void Piece::OnErrorMatch() {
    // A late call, after the swap has given way to another state, changes nothing.
    if (IsIn<SwappingPieceState>()) Enter(Find<ErrorMatchState>());
}

void Piece::OnReachedRest() {
    Enter(Find<RestingPieceState>());
    if (PieceVariant* variant = _currentVariant) variant->OnReachedRest();
}

void Piece::OnFalling(bool resetFallSpeed) {
    auto& state = Find<FallingPieceState>();
    state.ResetFallSpeed = resetFallSpeed;
    Enter(state);
    if (PieceVariant* variant = _currentVariant) variant->OnFalling();
}

void Piece::OnHold(bool finishFall, Object* source, HoldPieceShowDingDong showDingDong) {
    // The first holder keeps the piece; a second one can neither take it over nor release it.
    if (IsInHold()) return;
    auto& state = Find<HoldPieceState>();
    state.Source = source;
    // Clears what an earlier OnDiscoHold may have left in the shared state.
    state.NewPieceType = PieceType::NONE;
    state.IsDisco = state.NotifyReplacedByPowerupForEvents = false;
    state.FinishFall = finishFall;
    state.ShowDingDong = showDingDong;
    Enter(state);
}

void Piece::OnDiscoHold(PieceType newPieceType, Object* source) {
    if (IsInHold()) return;
    auto& state = Find<HoldPieceState>();
    // A new type that has an event goal as a powerup is reported for events and rings on entering;
    // others do neither.
    const bool becomesPowerup =
        PieceCollectionManager::GetEventGoalType_Powerup(newPieceType) != Match3EventGoalTypes::Unknown;
    state.Source = source;
    state.NewPieceType = newPieceType;
    state.IsDisco = state.FinishFall = true;
    state.NotifyReplacedByPowerupForEvents = becomesPowerup;
    state.ShowDingDong = becomesPowerup ? HoldPieceShowDingDong::OnEnter : HoldPieceShowDingDong::DontShow;
    Enter(state);
}

void Piece::ReleaseFrom(const Object& source) {
    // A release from anyone but the holder, or after the hold is over, is ignored.
    if (IsInHoldBySource(&source)) OnReachedRest();
}

void Piece::OnServe() {
    Enter(Find<ServingPieceState>());
}

void Piece::OnPendingSpawn() {
    auto& state = Find<SpawningPieceState>();
    state.SpawnFromPending = true;
    Enter(state);
}

void Piece::OnShuffled() {
    Enter(Find<ShufflingPieceState>());
}

void Piece::OnMatched(Piece* matchedPiece, MatchPtr match, bool isAutomatch) {
    // A cover that blocks matching keeps the piece from being matched, and a piece that is already
    // exploding or forming a powerup isn't pulled back out of it.
    if ((_tile != nullptr && _tile->ObstacleBlocksMatching()) || IsBeingConsumed()) return;
    _match = std::move(match);
    _wasAutomatched = isAutomatch;
    auto& state = Find<MatchedPieceState>();
    state.MatchedPiece = matchedPiece;
    Enter(state);
}

void Piece::OnFormedPowerup(MatchPtr match, Tile& destTile, bool isAutomatch, bool formBurstCombo) {
    // Kept here as well as in the state, because CheckObstacleHitsAdjacent passes the piece's own
    // match on.
    _match = match;
    _wasAutomatched = isAutomatch;
    auto& state = Find<FormingPowerupPieceState>();
    state.Match = std::move(match);
    state.DestTile = &destTile;
    state.FormBurstCombo = formBurstCombo;
    Enter(state);
}

// CanBreak also guarantees a tile for the obstacle hits further down. A powerup goes off instead
// of breaking. Other pieces ask their variant, which can refuse the type or take the hit and stay;
// only then do the obstacles get hit and the explosion start.
void Piece::OnBroken(bool triggerAdjacentObstacles, PieceType hitType, MatchPtr match, Object* source) {
    if (!CanBreak()) return;
    if (IsPowerup()) return SpawnPowerup();
    // Without a type the piece is treated as hit by its own kind.
    if (hitType == PieceType::NONE) hitType = GetPieceType();
    if (PieceVariant* variant = _currentVariant) {
        if (!variant->IsValidMatch(hitType) || !variant->OnMatched(1, source, match.get())) return;
    }
    auto& state = Find<ExplodingPieceState>();
    state.VariantAnimatorSystem =
        _currentVariant != nullptr ? _currentVariant->GetVariantExplodeAnimationSystem() : nullptr;
    CheckObstacleHits(_tile, triggerAdjacentObstacles);
    Enter(state);
}

void Piece::OnExplodedByPowerup(Vector2Int sourcePos, Object* source, std::shared_ptr<Event<>> destroyEvent,
                                int numHits, bool doColorMatchSfx) {
    if (_tile != nullptr && _tile->ObstacleBlocksMatching()) {
        const Obstacle& shield = *_tile->GetTopMatchBlockingObstacle();
        // The blast must be stronger than the cover to reach the piece: with 1 hit remaining, a
        // blast of 1 stops here and one of 2 goes on. A cover that can't be hit stops them all.
        if (!shield.CanBeHit() || shield.HitsRemaining >= numHits) return;
    }
    if (IsIndestructibleObstaclePiece() || IsSpawningOrServing() || IsBeingConsumed()) return;
    // A matched colour piece is already on its way out, and a second explosion would run over the
    // match.
    if (IsBeingMatched() && IsColorPiece()) return;
    if (IsIn<SwappingPieceState>()) Find<SwappingPieceState>().OnExploded();
    // The source's own piece goes now; another powerup may have sunk into its place meanwhile.
    const bool isFiring = _spawnedPowerup || IsBeingMatched() || IsInDiscoHold();
    // A powerup on (3, 3) struck from (5, 3) goes off and stays on its tile. A blast whose source
    // is (3, 3) then finds it firing, and passes on to the explosion below.
    if (IsPowerup() && _tile != nullptr && (_tile->BoardPos() != sourcePos || !isFiring)) {
        // Under a cover it would spend its blast on that, and stay unseen.
        if (!_tile->ObstacleBlocksMatching()) SpawnPowerup();
        return;
    }
    PieceVariant* variant = _currentVariant;
    // The variant gets the full number of hits, not what a cover left over. If it withstands them,
    // the piece stays.
    if (variant != nullptr && !variant->OnMatched(numHits, source, nullptr)) return;
    auto& state = Find<ExplodingPieceState>();
    state.DestroyEvent = std::move(destroyEvent);
    state.VariantAnimatorSystem = variant != nullptr ? variant->GetVariantExplodeAnimationSystem() : nullptr;
    state.DoColorMatchSfx = doColorMatchSfx;
    Enter(state);
}

void Piece::OnAdjacentTileMatched(PieceType pieceType, MatchPtr match) {
    if (_currentVariant != nullptr && _currentVariant->MatchOnAdjacent) {
        // False, so that a neighbour broken this way doesn't go on to break its own neighbours.
        OnBroken(false, pieceType, std::move(match), nullptr);
    }
}

void Piece::SetPieceFromBonus(PieceType powerupType, Object* source, int indexer) {
    // Before the type changes, so that the piece counts as what it was and not as the new powerup.
    NotifyMatched();
    SetPieceType(powerupType);
    const bool isOfStreak = As<WinStreakManager>(source) != nullptr;
    PowerupFormAnimationController* forming = _powerupFormAnimationController;
    if (forming != nullptr && (isOfStreak || As<BoostManager>(source) != nullptr)) {
        // Asked of the variant that SetPieceType has just made current, so the powerup's own
        // sprites are lifted.
        forming->Lift(_currentVariant->GetComponentsInChildren<SpriteRenderer>(true), indexer);
        isOfStreak ? forming->AnimateWinStreakSpawn() : forming->AnimateBoosterSpawn();
    }
    _notifiedMatched = false; // so that a real match counts later
}

// ---- what it does to others

void Piece::CheckObstacleHits(Tile* tile, bool triggerAdjacentObstacles) {
    CheckObstacleHitTile(tile);
    if (triggerAdjacentObstacles) CheckObstacleHitsAdjacent(tile);
}

void Piece::CheckObstacleHitTile(Tile* tile) {
    // Obstacle pieces don't hit obstacles when they go, here or on the tiles around them.
    if (tile != nullptr && !IsObstaclePiece()) tile->MatchObstacles(this, 1);
}

void Piece::CheckObstacleHitsAdjacent(Tile* tile) {
    if (tile == nullptr || IsObstaclePiece()) return;
    // A copy of its own keeps the match alive through the loop, even if a neighbour's reaction
    // replaces the piece's.
    const MatchPtr match = _match;
    for (Tile* adjacent : Board::Instance()->GetAdjacentTiles(*tile)) {
        if (Piece* piece = adjacent->GetPiece()) piece->OnAdjacentTileMatched(GetPieceType(), match);
        adjacent->MatchObstaclesAdjacent(match.get(), 1);
    }
}

void Piece::Hide() {
    for (PieceVariant* variant : _variants) variant->Owner().SetActive(false);
}

void Piece::SpawnPowerup() {
    // The flag is set before the powerup is made, so if its blast comes back to this piece the
    // second call ends here.
    if (std::exchange(_spawnedPowerup, true)) return;
    Hide();
    MatchHandler::Instance()->CreatePowerup(_tile, nullptr);
}

void Piece::RemoveFromBoard() {
    BurstsDataManager::Instance()->RemoveHelicopterTarget(*this);
    for (Tile* tile : GetAllTiles()) {
        // Another piece may have taken the tile by now, and it must not be cleared away.
        if (tile != nullptr && tile->GetPiece() == this) tile->SetPiece(nullptr);
    }
    // Comes after the loop, which needs the tile to find the others. The position can't be aligned
    // to a null tile, hence false.
    SetTile(nullptr, false);
    Owner().Destroy();
}

void Piece::NotifyMatched(Tile* spawnTile) {
    // A piece counts once, however many ways lead here; SetPieceFromBonus alone resets this.
    if (std::exchange(_notifiedMatched, true)) return;
    if (spawnTile == nullptr) spawnTile = _tile;
    InGameStats::Count(StatDescriptions::GetPieceMatchedStat(GetPieceType()), 1);
    // The statistic above counts without a tile too, but the collection needs a place.
    if (spawnTile != nullptr)
        PieceCollectionManager::Instance()->NofityMatch(_pieceInfo, *spawnTile, Owner().Position());
}

// ---- looks

// Two that can be combined. A chained one can't be swapped.
void Piece::EvaluateGlowForAdjacentPowerups() {
    if (!_usePowerupGlowParticles || !IsPowerup() || _tile == nullptr) return;
    const auto canBeCombined = [](const Tile* tile) {
        return tile->GetPiece() != nullptr && tile->GetPiece()->IsPowerup() &&
               !tile->ObstacleBlocksMatching();
    };
    const std::vector<Tile*> neighbours = Board::Instance()->GetAdjacentTiles(*_tile);
    // The piece's own tile is tested as well, so a powerup under a cover doesn't glow beside a
    // free one.
    if (canBeCombined(_tile) && std::ranges::any_of(neighbours, canBeCombined)) return ActivatePowerupGlow();
    DeactivatePowerupGlow();
}

void Piece::ActivatePowerupGlow() {
    // Made on first use and kept for later.
    if (_powerupGlowSystem == nullptr) {
        MatchEffectsFactory* effects = MatchEffectsFactory::Instance();
        if (effects != nullptr) _powerupGlowSystem = effects->CreatePowerupGlowEffect(*_viewParent);
    }
    if (_powerupGlowSystem == nullptr) {
        Log::Warning("No Powerup Glow Particle System defined in the GameSettings. Turning off powerup glow "
                     "particles.");
        // Stops EvaluateGlowForAdjacentPowerups at its first check from now on, so the warning
        // isn't repeated for this piece.
        _usePowerupGlowParticles = false;
        return;
    }
    _powerupGlowSystem->Play();
}

void Piece::DeactivatePowerupGlow() {
    if (Effect* glow = _powerupGlowSystem) {
        glow->Stop();
        glow->Clear();
    }
}

// Null while hints are switched off or no game mode exists, which turns both calls below into
// no-ops.
PieceHintController* Piece::Hints() const {
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    return mode != nullptr && mode->HintSystemEnabled() ? _hintController.Get() : nullptr;
}

void Piece::ToggleHintHighlight(bool turnOn) {
    if (PieceHintController* hints = Hints()) hints->ToggleHintHighlight(turnOn);
}
void Piece::HintShimmy(Directions direction) {
    if (PieceHintController* hints = Hints()) hints->HintShimmy(direction);
}

void Piece::SetColorMatchParticles(bool show) {
    // Set ahead of time: the piece doesn't enter the state here, and the value waits for its
    // explosion.
    Find<ExplodingPieceState>().DoColorMatchParticles = show;
}

// ---- big ducks

bool Piece::SetupDuckVariant(Piece& masterPiece) {
    // Called on the master with itself, it fills the other tiles and calls itself on each piece
    // there with the master, which takes the lower branch. A duck of 2 by 2 ends with four
    // tethered pieces, the master first. Pieces that aren't ducks have nothing to set up and
    // succeed.
    const PieceType type = GetPieceType();
    if (type != PieceType::DUCK && type != PieceType::BIGDUCK) return true;
    DuckPieceVariant& duck = *As<DuckPieceVariant>(_currentVariant);
    duck.SetSize(type);
    if (type == PieceType::DUCK) {
        duck.InitLittleDuck();
        return true;
    }
    if (&masterPiece == this) {
        AddTetheredPiece(*this);
        const std::vector<Tile*> tiles = GetTilesToOccupy(*_tile);
        // GetTilesToOccupy has already destroyed the piece; false tells the caller not to use it.
        if (tiles.empty()) return false;
        for (Tile* tile : tiles) {
            if (tile == _tile) continue;
            Piece* member = tile->GetPiece();
            if (member == nullptr) {
                member = PieceFactory::Instance()->InstantiatePiece();
                // Placed before it becomes a BIGDUCK, so that it doesn't claim tiles by a big
                // duck's shape.
                member->MoveToTile(*tile, true);
            }
            member->SetPieceType(PieceType::BIGDUCK);
            member->SetupDuckVariant(*this);
        }
    } else {
        _masterPiece = &masterPiece;
        masterPiece.AddTetheredPiece(*this);
    }
    duck.InitBigDuck(masterPiece);
    return true;
}

// The animator, the mover and the forming controller are not listed, because OnCreated looks them
// up.
DESCRIBE(Piece) {
    Field<&Self::_viewParent>();
    Field<&Self::_stateMachine>();
    Field<&Self::_variants>();
    Field<&Self::_usePowerupGlowParticles>();
    Field<&Self::_hintController>();
}

}
