/*
 * Fills a cabinet with coloured bottles and takes them out one at a time. The list of standing
 * bottles is the state that matters: FindBottle searches it both to tell whether a match is felt
 * and to choose the bottle that goes. The cabinet bursts when the list is empty, whatever
 * HitsRemaining says.
 */
#include "match3/Obstacles/Blocks/PotionsObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Effects/MatchEffect.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void PotionBottle::SetColor(PieceType color, const Sprite* sprite) {
    _color = color;
    if (sprite != nullptr) _rend->SetSprite(sprite);
}

void PotionsObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    HitsRemaining = MAX_HITS;
}

void PotionsObstacle::SetColorType(PieceType color) {
    static constexpr PieceType Mixed[MAX_HITS] = {PieceType::RED, PieceType::GREEN, PieceType::YELLOW,
                                                  PieceType::BLUE};
    _colorType = color;
    if (_potions.empty()) return Log::Error("No potions have been set");
    for (size_t i = 0; i < _potions.size(); i++) {
        // NONE asks for the mixed set, dealt out by position; a fifth bottle would be red again,
        // as 4 % 4 is 0.
        const PieceType own = color == PieceType::NONE ? Mixed[i % MAX_HITS] : color;
        const auto* pair = PieceTypeSpritePair::GetPairFromList(own, _potionSpriteLib);
        if (pair == nullptr)
            return Log::Error("Could not find PieceTypeSpritePair for PieceType " + std::string(NameOf(own)));
        _potions[i]->SetColor(own, pair->_sprite);
    }
}

int PotionsObstacle::FindBottle(PieceType color) const {
    for (size_t i = 0; i < _potions.size(); i++) {
        if (_potions[i]->Color() == color) return int(i);
    }
    return -1;
}

void PotionsObstacle::OnHit(int numHits, PieceType color) {
    if (_potions.empty()) return Log::Error("Potion Cabinet hit with zero potions");
    // With 4 left a hit of 3 takes one bottle and a hit of 4 tries for all. The number is fixed
    // before the loop, since RemoveBottle shortens the list.
    for (size_t left = numHits < HitsRemaining ? 1 : _potions.size(); left > 0; left--) RemoveBottle(color);
}

void PotionsObstacle::RemoveBottle(PieceType color) {
    // A powerup takes one at random, a match the first of its colour. If a strong match runs out
    // of its colour, the remaining rounds do nothing.
    const int index = IsPowerup(color) ? Random::Range(0, int(_potions.size())) : FindBottle(color);
    if (index < 0) return;
    PotionBottle& bottle = *_potions[size_t(index)];
    // The colour and position are read while the bottle is still in the list; the index means
    // another bottle after the erase.
    ShowEffect(_onPotionMatchedEffectTemplate, bottle.Owner().Position(), bottle.Color());
    bottle.OnMatched();
    SoundManager::TryPlayRestart(SoundDictionary::POTIONS_HIT);
    CountGoal();
    _potions.erase(_potions.begin() + index);
    HitsRemaining--;
    if (_potions.empty()) OnMatch();
}

void PotionsObstacle::OnMatch() {
    SoundManager::TryPlaySingle(SoundDictionary::POTIONS_MATCH);
    Burst();
}

DESCRIBE(PotionBottle) {
    Field<&Self::_rend>();
    Field<&Self::_color>();
}
DESCRIBE(PotionsObstacle) {
    Field<&Self::_potions>();
    Field<&Self::_potionSpriteLib>();
    Field<&Self::_onPotionMatchedEffectTemplate>();
}

}
