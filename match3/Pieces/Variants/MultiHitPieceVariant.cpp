/*
 * Counts hits on a piece down to its break and shows the damage on the way. OnMatched hands each
 * hit to CountHit, which moves two counters: HitsRemaining falls by the strength of the hit and
 * decides the break, while _particleHitCounter rises by one and picks the picture and the effect.
 * HitsRemaining must have been set by OnSelected before the first hit. The kinds further down fill
 * in their sounds, and the rock also limits what may hit it.
 */
#include "match3/Pieces/Variants/MultiHitPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// True only for the hit that breaks the piece. A refused hit leaves counters, animation and sound
// alone.
bool MultiHitPieceVariant::OnMatched(int numHits, Object* source, Match* match) {
    if (!CountHit(numHits, source, match)) return false;
    const bool breaks = HitsRemaining < 1;
    if (!breaks) _animator->SetTrigger(HitTrigger());
    SoundManager::TryPlayRestart(breaks ? _matchSoundKey : _hitSoundKey);
    return breaks;
}

bool MultiHitPieceVariant::CountHit(int numHits, Object* source, const Match* match) {
    if (!AcceptHit(source, match)) return false;
    _particleHitCounter++;
    // May fall below zero: a hit of 3 with 2 left gives -1, which is why the break is tested as
    // less than 1.
    HitsRemaining -= numHits;
    if (!_changeSpriteThroughAnimation) IncrementSprite();
    // The first hit has raised the counter to 1, so it takes effect 0 but picture 1. Hits past the
    // end of either list show nothing new.
    const size_t effect = size_t(_particleHitCounter) - 1;
    if (effect < _matchParticles.size() && _matchParticles[effect] != nullptr)
        Instantiate(*_matchParticles[effect], CopyOptions{.position = Owner().Position()});
    return true;
}

void MultiHitPieceVariant::IncrementSprite() {
    const size_t picture = size_t(_particleHitCounter);
    if (picture < _visualsList.size()) _rend->SetSprite(_visualsList[picture]);
}

// ---- the kinds

void VasePieceVariant::OnCreated() {
    MultiHitPieceVariant::OnCreated();
    _hitSoundKey = SoundDictionary::VASE_HIT;
    _matchSoundKey = SoundDictionary::VASE_MATCH;
}
void OysterPieceVariant::OnCreated() {
    MultiHitPieceVariant::OnCreated();
    _hitSoundKey = SoundDictionary::OYSTER_HIT;
    _matchSoundKey = SoundDictionary::OYSTER_MATCH;
}
void PumpkinPieceVariant::OnCreated() {
    MultiHitPieceVariant::OnCreated();
    _hitSoundKey = SoundDictionary::PUMPKIN_HIT;
    _matchSoundKey = SoundDictionary::PUMPKIN_MATCH;
}
void SoapPieceVariant::OnCreated() {
    MultiHitPieceVariant::OnCreated();
    _hitSoundKey = SoundDictionary::SOAP_HIT;
    _matchSoundKey = SoundDictionary::SOAP_MATCH;
}
void TreasureBottlePieceVariant::OnCreated() {
    MultiHitPieceVariant::OnCreated();
    _hitSoundKey = SoundDictionary::TREASURE_BOTTLE_HIT;
    _matchSoundKey = SoundDictionary::TREASURE_BOTTLE_MATCH;
}
void RockGemPieceVariant::OnCreated() {
    MultiHitPieceVariant::OnCreated();
    _hitSoundKey = SoundDictionary::ROCK_GEM_HIT;
    _matchSoundKey = SoundDictionary::ROCK_GEM_MATCH;
}

// With one burst hit set, a fresh rock has 0 >= 1 and takes powerups only; after one counted hit 1
// >= 1 lets any type in. Hits are counted here, not their strength.
bool RockGemPieceVariant::IsValidMatch(Match3::PieceType matchedColor) {
    return _particleHitCounter >= _numBurstHits || IsPowerup(matchedColor);
}

DESCRIBE(MultiHitPieceVariant) {
    Field<&Self::_numHits>();
    Field<&Self::_visualsList>();
    Field<&Self::_matchParticles>();
    Field<&Self::_rend>();
    Field<&Self::_animator>();
    Field<&Self::_changeSpriteThroughAnimation>();
}
DESCRIBE(VasePieceVariant) {}
DESCRIBE(OysterPieceVariant) {}
DESCRIBE(PumpkinPieceVariant) {}
DESCRIBE(SoapPieceVariant) {}
DESCRIBE(TreasureBottlePieceVariant) {}
DESCRIBE(RockGemPieceVariant) {
    Field<&Self::_numBurstHits>();
    Field<&Self::_numMatchHits>();
}

}
