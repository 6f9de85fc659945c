/*
 * Runs a ball through two phases, one frame at a time. First SendBeams picks a random piece of the
 * target colour at intervals and puts it on hold, until the time or the fruitless searches run
 * out. Finish then either clears the held pieces at once, or sorts them so that later frames can
 * fire them as powerups. The list of held pieces links the two phases. Colours entered in
 * BurstsDataManager have to be given back, by Finish or, when the ball goes early, by OnDestroyed.
 */
#include "match3/Powerups/DiscoBall.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Effects/ParticleEffect.h"
#include "engine/Effects/Trail.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Effects/DiscoLine.h"
#include "match3/Effects/MatchEffectsFactory.h"
#include "match3/Obstacles/Blocks/CupboardObstacle.h"
#include "match3/Obstacles/JellyManager.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/BurstsDataManager.h"
#include "match3/Powerups/PowerupsFactory.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void DiscoBall::Init() {
    _lineSpawnTimer = _timeBetweenLineSpawn;
    PlaceOnTile();
    Tile* tile = OwnTile();
    _myPiece = tile != nullptr ? tile->GetPiece() : nullptr;
    // This call replaces a NONE in TargetColor with the colour it picks, so the ball's own piece
    // can get its colour only afterwards.
    AddTargetColor(TargetColor);
    if (_myPiece != nullptr) _myPiece->SetColorType(TargetColor);
    _spreadJelly = HasJelly(tile);
    _startSoundId = SuperDiscoActive ? SoundDictionary::SUPER_DISCO_START : SoundDictionary::DISCO_START;
    SoundManager::TryPlay(_startSoundId);
    Match(BoardPos, _destroyEvent, nullptr, true);
}

// A colour that was asked for is taken even when another ball has it.
void DiscoBall::AddTargetColor(PieceType color) {
    // The search yields NONE when all colours are taken. The ball then finds no tile and ends when
    // its extra checks or its lifetime are used up.
    BurstsDataManager& bursts = *BurstsDataManager::Instance();
    TargetColor = color != PieceType::NONE ? color : bursts.GetMostNumerousPieceColor();
    bursts.AddTargetedDiscoColor(TargetColor);
    _allTargetedColors.push_back(TargetColor);
    ShowColor(TargetColor);
}

void DiscoBall::ShowColor(PieceType color) {
    const auto found = _colors.find(color);
    if (found == _colors.end()) return;
    // Each picture keeps its own alpha, so tinting doesn't make a faded one opaque.
    for (SpriteRenderer* picture : _tintedPictures) {
        picture->SetColor(found->second.WithAlpha(picture->GetColor().a));
    }
    for (ParticleEffect* effect : _tintedEffects) effect->SetStartColor(found->second);
}

void DiscoBall::OnFrame() {
    const BoardView& view = Board::Instance()->GetBoardView();
    if (!_isFinished) {
        // The timers run down only inside SendBeams, so the ball's lifetime stands still while
        // other powerups fire.
        if (!view.FiringNonDiscoPowerups()) SendBeams(float(Clock::StepSeconds()));
        return;
    }
    // After a plain clearing the state is still NONE, and the ball goes on the next frame. With
    // powerups it is FIRING until the list is through, then COMPLETE, which keeps the ball until
    // the other powerups have stopped.
    switch (_burstTriggeringState) {
    case BurstTriggeringState::NONE:
        (*_destroyEvent)();
        Owner().Destroy();
        break;
    case BurstTriggeringState::FIRING:
        TriggerPowerups();
        break;
    case BurstTriggeringState::COMPLETE:
        if (!view.FiringNonDiscoPowerups()) Owner().Destroy();
        break;
    }
}

// ---- beams

void DiscoBall::SendBeams(float step) {
    // With the default times, a ball that finds nothing from the start loses no check during the
    // first second. After that two misses, 0.1 s apart, use up both checks, the grace time of 0.25
    // s runs, and Finish follows. A ball that keeps finding pieces stops sending after 5 s and
    // gets the same grace time.
    _maxLifetime -= step;
    _minLifetime -= step;
    _lineSpawnTimer -= step;
    if (_maxLifetime <= 0 || _numExtraChecks == 0) {
        _graceTime -= step;
        if (_graceTime <= 0) Finish();
        return;
    }
    if (_lineSpawnTimer > 0) return;
    // The timer restarts at the full interval and drops any overshoot, so even a long frame sends
    // one beam at most.
    _lineSpawnTimer = _timeBetweenLineSpawn;
    if (Tile* tile = GetTileOfPieceType(TargetColor)) {
        CreateDiscoLine(*tile);
    } else if (SuperDiscoActive) {
        // Clearing the flag limits this to one extra colour. The first colour is still entered as
        // taken, so the search passes over it. This turn costs no extra check.
        SuperDiscoActive = false;
        AddTargetColor(PieceType::NONE);
    } else if (_minLifetime <= 0) {
        _numExtraChecks--;
    }
}

// By chance; one that still falls only where none rests.
Tile* DiscoBall::GetTileOfPieceType(PieceType color) const {
    if (color == PieceType::NONE) return nullptr;
    std::vector<Tile*> resting, falling;
    for (Tile* tile : Board::Instance()->GetAllTiles()) {
        const Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr;
        if (piece == nullptr || piece->GetPieceType() != color || piece->IsObstaclePiece()) continue;
        if (!piece->IsValidPowerupTarget() || tile->ObstacleBlocksMatching()) continue;
        (piece->IsAtRest() ? resting : falling).push_back(tile);
    }
    std::vector<Tile*>& candidates = !resting.empty() ? resting : falling;
    if (candidates.empty()) return nullptr;
    Random::Shuffle(candidates);
    return candidates.front();
}

void DiscoBall::CreateDiscoLine(Tile& tile) {
    // The hold comes first and doesn't depend on the line, so a ball without a line template still
    // does its work.
    EnterDiscoHold(*tile.GetPiece());
    if (_discoLineTemplate == nullptr) return;
    SceneObject* line = Instantiate(*_discoLineTemplate, CopyOptions{.parent = &Owner()});
    line->GetComponent<DiscoLine>()->SetUp(tile);
    const auto color = _colors.find(TargetColor);
    if (color == _colors.end()) return;
    const Color end = color->second.WithAlpha(0);
    for (Trail* trail : line->GetComponentsInChildren<Trail>())
        trail->SetColors({Color(), color->second, end});
}

void DiscoBall::EnterDiscoHold(Piece& piece) {
    // For rockets the direction is drawn anew for each piece and handed to it. TriggerPowerup
    // later asks the piece for its type, because PowerupToBecome holds only the latest draw.
    if (IsPowerup(PowerupToBecome)) {
        RandomizeRocketPowerup();
        piece.OnDiscoHold(PowerupToBecome, this);
    } else {
        piece.OnDiscoHold(TargetColor, this);
    }
    if (_spreadJelly) SpreadJelly(piece.GetTile(), JellySpawnOrigin::DISCO);
    _allTargetedPieces.push_back(&piece);
}

void DiscoBall::RandomizeRocketPowerup() {
    if (PowerupToBecome == PieceType::ROCKET_VERTICAL || PowerupToBecome == PieceType::ROCKET_HORIZONTAL)
        PowerupToBecome = Piece::GetRandomRocket();
}

// ---- the end

void DiscoBall::Finish() {
    // The beams were created as children of the ball, so they are hidden here too.
    for (SceneObject* child : Owner().Children()) child->SetActive(false);
    ReleaseColors();
    if (IsPowerup(PowerupToBecome)) {
        PreparePowerups();
    } else {
        ClearHeldPieces();
    }
    // From here on OnDestroyed leaves the colours and the start sound alone. Another ball may have
    // taken the same colour by then, and a second release would free it under that ball.
    _isFinished = true;
    SoundManager::Instance()->Stop(_startSoundId);
    SoundManager::TryPlay(SoundDictionary::DISCO_EXPLODE_ID);
    if (MatchEffectsFactory* effects = MatchEffectsFactory::Instance())
        effects->CreateDiscoExplosionEffect(Owner().LocalPosition());
}

void DiscoBall::ReleaseColors() {
    BurstsDataManager* bursts = BurstsDataManager::Instance();
    for (const PieceType color : std::exchange(_allTargetedColors, {})) {
        if (bursts != nullptr) bursts->RemoveTargetedDiscoColor(color);
    }
}

// As if each of them had been matched.
void DiscoBall::ClearHeldPieces() {
    // The keyword class is needed because the function Match hides the type of that name. All
    // neighbours but cupboards get this one match, so they see the ball as a single event.
    const auto match = std::make_shared<class Match>();
    if (Tile* tile = OwnTile()) match->Tiles.push_back(tile);
    _allTargetedPieces.push_back(_myPiece);
    for (const Ref<Piece>& piece : _allTargetedPieces) {
        Tile* tile = piece != nullptr ? piece->GetTile() : nullptr;
        if (tile == nullptr) continue;
        tile->MatchObstacles(this, 1);
        HitNeighbours(*tile, piece->GetPieceType(), match);
        // The hits on obstacles and neighbours can have side effects on the board, so the Ref is
        // asked again before the piece is used.
        if (piece == nullptr) continue;
        piece->SetColorMatchParticles(true);
        MatchIgnoreObstacles(piece, nullptr, nullptr, 1, false);
        if (piece != nullptr) piece->ReleaseFrom(*this); // a cover that came meanwhile may have shielded it
    }
}

// Each neighbour is hit once by the whole ball; only a cupboard feels every piece that goes beside it.
void DiscoBall::HitNeighbours(const Tile& tile, PieceType type, const MatchPtr& match) {
    for (Tile* neighbour : Board::Instance()->GetAdjacentTiles(tile)) {
        // The set lasts for the whole ball. Where a box lies between two held pieces, the first of
        // them hits it and the second finds its id here and passes on. A cupboard in that place
        // isn't entered, and is hit twice.
        if (_hitTiles->contains(neighbour->Id())) continue;
        Piece* piece = neighbour->GetPiece();
        if (piece != nullptr && piece->IsObstaclePiece()) {
            piece->OnAdjacentTileMatched(type, match);
            _hitTiles->insert(neighbour->Id());
        }
        Obstacle* obstacle = neighbour->GetObstacleOnTop();
        if (obstacle == nullptr) continue;
        if (As<CupboardObstacle>(obstacle) != nullptr) {
            // A separate match with just this tile tells the cupboard which place was cleared,
            // instead of the ball's.
            class Match own;
            own.Tiles.push_back(&tile);
            obstacle->OnAdjacentTileMatched(&own, 1);
        } else {
            obstacle->OnAdjacentTileMatched(match.get(), 1);
            _hitTiles->insert(neighbour->Id());
        }
    }
}

// ---- becoming powerups

void DiscoBall::PreparePowerups() {
    RandomizeRocketPowerup();
    if (_myPiece != nullptr) _myPiece->SetPieceType(PowerupToBecome);
    _allTargetedPieces.push_back(_myPiece);
    // Has to come before the sort, whose order looks at the piece behind each entry. The ball's
    // own piece, just added, may be null as well.
    std::erase(_allTargetedPieces, nullptr);
    const auto order = [](const Ref<Piece>& piece) { // from the top, and there from the left
        const Vector2Int pos = Board::Instance()->GetBoardPos(*piece);
        // Pairs compare by their first part, so the larger y wins: (3, 5) gives (-5, 3) and goes
        // before (0, 4), which gives (-4, 0).
        return std::pair(-pos.y, pos.x);
    };
    std::stable_sort(_allTargetedPieces.begin(), _allTargetedPieces.end(),
                     [&](const Ref<Piece>& a, const Ref<Piece>& b) { return order(a) < order(b); });
    _burstTriggeringState = BurstTriggeringState::FIRING;
}

// Bombs all at once, everything else one a step.
void DiscoBall::TriggerPowerups() {
    do {
        // The body runs once even for an empty list, hence the check in here. Twelve rockets take
        // twelve frames, twelve bombs a single one.
        if (_triggerCounter < _allTargetedPieces.size()) TriggerPowerup(_triggerCounter++);
    } while (PowerupToBecome == PieceType::BOMB && _triggerCounter < _allTargetedPieces.size());
    if (_triggerCounter >= _allTargetedPieces.size()) _burstTriggeringState = BurstTriggeringState::COMPLETE;
}

void DiscoBall::TriggerPowerup(size_t index) {
    Piece* piece = _allTargetedPieces[index];
    if (piece == nullptr) return;
    // The ball's own tile was matched in Init with the destroy event still open. Firing it comes
    // first, and the powerup then starts from BoardPos without the checks made for other pieces.
    if (piece == _myPiece) {
        (*_destroyEvent)();
        CreatePowerup(BoardPos, PowerupToBecome);
        return;
    }
    Tile* tile = piece->GetTile();
    if (tile == nullptr || piece->IsBeingConsumed()) return;
    // Honey may have set on it since the beam came. That takes the hit, and the powerup stays for later.
    if (tile->ObstacleBlocksMatching()) {
        piece->ReleaseFrom(*this);
        return tile->MatchObstacles(this, 1);
    }
    CreatePowerup(tile->BoardPos(), piece->GetPieceType());
}

void DiscoBall::CreatePowerup(Vector2Int boardPos, PieceType type) {
    PowerupsFactory& factory = *PowerupsFactory::Instance();
    switch (type) {
    case PieceType::ROCKET_VERTICAL:
        factory.CreateVerticalRocket(boardPos, nullptr, false);
        break;
    case PieceType::ROCKET_HORIZONTAL:
        factory.CreateHorizontalRocket(boardPos, nullptr, false);
        break;
    case PieceType::BOMB:
        // All bombs of this ball share one hit set, so where their blasts overlap each can see
        // what another has hit already.
        factory.CreateBomb(boardPos, _hitTiles, this);
        break;
    case PieceType::HELICOPTER:
        factory.CreateHelicopter(boardPos, PieceType::NONE, false, 0);
        break;
    default:
        break;
    }
}

// With the level, perhaps, before it could finish.
void DiscoBall::OnDestroyed() {
    // A finished ball has stopped its sound and released its colours in Finish.
    if (!_isFinished) {
        SoundManager::Instance()->Stop(_startSoundId);
        ReleaseColors();
    }
    Powerup::OnDestroyed();
}

DESCRIBE(DiscoBall) {
    Field<&Self::_discoLineTemplate>();
    Field<&Self::_maxLifetime>();
    Field<&Self::_minLifetime>();
    Field<&Self::_graceTime>();
    Field<&Self::_timeBetweenLineSpawn>();
    Field<&Self::_numExtraChecks>();
    Field<&Self::_colors>();
    Field<&Self::_tintedPictures>();
    Field<&Self::_tintedEffects>();
}

}
