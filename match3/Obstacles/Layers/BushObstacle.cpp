/*
 * Wears a bush down hit by hit and sows grass when it falls. OnHit keeps two counts: HitsRemaining
 * decides when OnMatch comes, while _hitsTaken picks the sprite and the effect. OnMatch must free
 * the tiles before SpreadGrass looks for places.
 */
#include "match3/Obstacles/Layers/BushObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/Layers/GrassObstacle.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void BushObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    HitsRemaining = MAX_HITS;
    ShowSprite();
}

void BushObstacle::ShowSprite() {
    // Once the sprites run out, the last one set stays.
    if (_hitsTaken < int(_bushSprites.size())) _bushRenderer->SetSprite(_bushSprites[size_t(_hitsTaken)]);
}

void BushObstacle::OnHit(int numHits) {
    HitsRemaining -= numHits;
    // The effect uses the count before this hit and the sprite the count after it: the first hit
    // shows effect 0, then sprite 1.
    ShowHitEffect(_onHitEffectTemplates, _hitsTaken++, Owner().Position());
    if (_changeSpriteOnHit) ShowSprite();
    if (HitsRemaining < 1) return OnMatch();
    _animator->SetTrigger(SHAKE_TRIGGER);
    SoundManager::TryPlaySingle(SoundDictionary::BUSH_HIT);
}

void BushObstacle::OnMatch() {
    SoundManager::TryPlaySingle(SoundDictionary::BUSH_MATCH);
    CountGoal();
    if (Tiles.empty()) return Log::Error(Name() + " is missing Tiles to spawn Grass");
    LeaveTiles(); // no grass grows under a bush
    SpreadGrass();
    Burst();
}

void BushObstacle::SpreadGrass() const {
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        const Vector2Int pos = tile->BoardPos();
        // Other obstacles may block grass too, and such tiles are passed over silently.
        if (!IsAdjacent(pos) || GrassObstacle::IsBlockedOn(*tile)) continue;
        // Where grass already grows, Grow sets it back to two layers. The bush's colour is handed
        // over as the goal colour, while the grass itself ends up with NONE.
        if (!GrassObstacle::Grow(*tile, ObstacleType::GRASS_2, PieceType::NONE, _colorType))
            Log::Error(Format("Could not create obstacle of type GRASS_2 at Tile_({0}, {1})", pos.x, pos.y));
    }
}

DESCRIBE(BushObstacle) {
    Field<&Self::_animator>();
    Field<&Self::_bushRenderer>();
    Field<&Self::_changeSpriteOnHit>();
    Field<&Self::_bushSprites>();
    Field<&Self::_onHitEffectTemplates>();
}

}
