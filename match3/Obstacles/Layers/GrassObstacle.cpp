/*
 * Grows grass on tiles and strips it layer by layer. Grow reuses the grass of a tile or has the
 * factory make it, sets its type and colour, and starts the spawn animation. The animation state
 * links the two halves: hits are ignored until the animator reports FINISHED. HitsRemaining also
 * says how many layers are showing.
 */
#include "match3/Obstacles/Layers/GrassObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/BreakablePiece.h"
#include "match3/Obstacles/Collectors/CoverObstacle.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// ---- where it grows

GrassObstacle* GrassObstacle::On(const Tile& tile) {
    for (Obstacle* obstacle : tile.GetObstacles()) {
        if (auto* grass = As<GrassObstacle>(obstacle)) return grass;
    }
    return nullptr;
}

bool GrassObstacle::IsBlockedOn(const Tile& tile) {
    return tile.IsMissingTile() || std::ranges::any_of(tile.GetObstacles(), [](const Obstacle* obstacle) {
               return obstacle->BlocksGrassSpawning();
           });
}

bool GrassObstacle::Grow(const Tile& tile, ObstacleType grassType, PieceType color, PieceType goalColor) {
    GrassObstacle* grass = On(tile);
    if (grass == nullptr) {
        const Vector2Int pos = tile.BoardPos();
        grass = As<GrassObstacle>(
            ObstacleFactory::Instance()->CreateObstacle(grassType, goalColor, pos.x, pos.y));
        if (grass == nullptr) return false;
        // Entered for newly made grass alone; grass that was there before keeps its count. OnMatch
        // makes the opposite entry when the grass goes.
        grass->CountGoal(-1);
    }
    // Must come before SpawnIn, because SetObstacleType sets the state to FINISHED and would undo
    // SPAWN, leaving the new grass open to hits while it still grows.
    grass->SetTypeAndColor(grassType, color);
    grass->SpawnIn();
    return true;
}

void GrassObstacle::OnCreated() {
    StatesOf(*_animator).AddListener(int(AnimationState::FINISHED), this, &GrassObstacle::OnFinished);
}

void GrassObstacle::SpawnIn() {
    _animationState = AnimationState::SPAWN;
    _animator->SetBool(NameOf(AnimationState::SPAWN), true);
}

void GrassObstacle::OnFinished() {
    // Lowered again so that a later Grow on this grass can raise it anew.
    _animator->SetBool(NameOf(AnimationState::SPAWN), false);
    _animationState = AnimationState::FINISHED;
}

// ---- how it looks

void GrassObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    // Other types leave the hits as they are.
    if (type == ObstacleType::GRASS) HitsRemaining = 1;
    if (type == ObstacleType::GRASS_2) HitsRemaining = 2;
    // GRASS_2 passes true to layers 0 and 1 and false to the ones above; GRASS passes true to
    // layer 0 alone.
    for (int i = 0; i < int(_pieces.size()); i++) _pieces[size_t(i)]->Init(i < HitsRemaining);
    // Under a curtain the layers have to move down, or the grass would be drawn in front of it.
    if (GetTile()->HasObstacle(ObstacleType::CURTAIN))
        ChangeSortOrder(CoverObstacle::BEHIND_OBSTACLE_HIGHEST_LAYER_ORDER);
    _animationState = AnimationState::FINISHED;
}

void GrassObstacle::SetColorType(PieceType color) {
    _colorType = color;
    for (BreakablePiece* layer : _pieces) layer->SetColor(color);
}

void GrassObstacle::SetTypeAndColor(ObstacleType grassType, PieceType color) {
    SetObstacleType(grassType);
    SetColorType(color);
}

void GrassObstacle::ChangeSortOrder(int highestOrder) {
    // Runs from the last layer to the first, so the last lies on top. With three layers and a
    // highest order of 10 they get 10, 9 and 8, and layer 0 is the lowest.
    for (auto layer = _pieces.rbegin(); layer != _pieces.rend(); ++layer)
        (*layer)->ChangeSortOrder(highestOrder--);
}

void GrassObstacle::ResetSortOrder() {
    for (BreakablePiece* layer : _pieces) layer->ResetSortOrder();
}

// ---- hits

void GrassObstacle::OnTileMatched(Object* source, int numHits) {
    if (DefaultCheckForAllowHit(source)) OnHit(numHits);
}

void GrassObstacle::OnHit(int numHits) {
    // A hit during the spawn animation is lost: it makes no sound and isn't made up for later.
    if (_animationState != AnimationState::FINISHED) return;
    SoundManager::TryPlaySingle(SoundDictionary::MATCH_GRASS);
    HitsRemaining -= numHits;
    if (HitsRemaining < 1) return OnMatch();
    // The hits left are the index of the layer that has just lost its hit: from 2 to 1 breaks
    // _pieces[1]. Layer 0 isn't broken here, since the last hit goes to OnMatch.
    if (HitsRemaining < int(_pieces.size())) _pieces[size_t(HitsRemaining)]->Break();
}

void GrassObstacle::OnMatch() {
    CountGoal();
    // A colour without an entry in the list simply shows no effect; the grass is counted and
    // leaves all the same.
    if (const auto* effect = PieceTypeSceneObjectPair::GetPairFromList(_colorType, _matchEffectTemplates))
        ShowEffect(effect->SceneObject, Owner().Position());
    CountAndLeave();
}

DESCRIBE(GrassObstacle) {
    Field<&Self::_pieces>();
    Field<&Self::_animator>();
    Field<&Self::_matchEffectTemplates>();
}

}
