/*
 * Takes a box of coloured sticks from its first hit to its blast. SetObstacleType sorts the sticks
 * by colour into _breakablePartitions, which from then on decides which matches are felt and which
 * sticks OnHit can break. When HitsRemaining reaches zero only the ticking down is started; the
 * animator's DONE state then calls OnMatch, which launches the blast and removes the box.
 */
#include "match3/Obstacles/Blocks/DynamiteBoxObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Obstacles/Blocks/DynamiteBoxBomb.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// ---- one stick

void DynamiteBreakablePiece::OnCreated() {
    LowerFlagAfter(*_animator, int(AnimationState::SHAKE), NameOf(AnimationState::SHAKE));
}

void DynamiteBreakablePiece::SetColor(PieceType color) {
    BreakablePiece::SetColor(color);
    ShowColor(*_fuseRend, color, _fusePieceTypeSpritePairs);
}

void DynamiteBreakablePiece::Break() {
    _animator->SetTrigger(NameOf(AnimationState::BREAK));
    ShowBreakEffect();
}

void DynamiteBreakablePiece::Shake() {
    _animator->SetBool(NameOf(AnimationState::SHAKE), true);
}

// ---- the box

void DynamiteBoxObstacle::OnCreated() {
    StatesOf(*_animator).AddListener(int(AnimatorState::DONE), this, &DynamiteBoxObstacle::OnMatch);
    LowerFlagAfter(*_animator, int(AnimatorState::HIT), NameOf(AnimatorState::HIT));
}

void DynamiteBoxObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    // The count is fixed and not summed up, so the libraries must hold eight sticks between them
    // for the last break to bring it to zero.
    HitsRemaining = STICKS;
    for (const DynamiteBreakablePieceLibrary& library : _pieceLibraries) {
        for (DynamiteBreakablePiece* stick : library.BreakablePieces) {
            stick->SetColor(library.ColorType);
            stick->Init(true);
            _breakablePartitions[library.ColorType].push_back(stick);
        }
    }
}

void DynamiteBoxObstacle::OnHit(int numHits, PieceType color) {
    if (_pieceLibraries.empty()) return Log::Error("Dynamite Box hit with zero dynamites!!!");
    // A small hit breaks one stick however strong it is, and one that exceeds the count goes for
    // all: with 8 left a 3 breaks one, with 2 left it breaks both. A plain colour still reaches
    // only its own sticks.
    for (int left = numHits <= HitsRemaining ? 1 : HitsRemaining; left > 0; left--) OnDynamiteMatched(color);
}

PieceType DynamiteBoxObstacle::GetRandomColor() const {
    if (_breakablePartitions.empty()) return PieceType::NONE;
    return std::next(_breakablePartitions.begin(), Random::Range(0, int(_breakablePartitions.size())))->first;
}

void DynamiteBoxObstacle::OnDynamiteMatched(PieceType color) {
    // A powerup draws one of the colours left, without regard to how many sticks each has. A
    // colour that isn't found, NONE included, breaks nothing.
    const auto found = _breakablePartitions.find(IsPowerup(color) ? GetRandomColor() : color);
    if (found == _breakablePartitions.end()) return;
    std::vector<Ref<DynamiteBreakablePiece>>& sticks = found->second;
    sticks.front()->Break();
    SoundManager::TryPlaySingle(SoundDictionary::DYNAMITE_BOX_HIT);
    CountGoal();
    sticks.erase(sticks.begin());
    // FeelsMatchBeside only asks whether the colour is present, and front() needs a stick, so an
    // emptied list has to go. The reference to it is dead after this.
    if (sticks.empty()) _breakablePartitions.erase(found);
    if (--HitsRemaining < 1) return OnFullyMatched();
    _animator->SetBool(NameOf(AnimatorState::HIT), true);
    for (const auto& [ownColor, standing] : _breakablePartitions) {
        for (DynamiteBreakablePiece* stick : standing) stick->Shake();
    }
}

void DynamiteBoxObstacle::OnFullyMatched() {
    KeepBoardBusy();
    SoundManager::TryPlayRestart(SoundDictionary::DYNAMITE_BOX_MATCH);
    _animator->SetTrigger(NameOf(AnimatorState::TICK_DOWN));
}

void DynamiteBoxObstacle::OnMatch() {
    LeaveTiles();
    // Without a template the box bursts with no blast.
    if (const DynamiteBoxBomb* blueprint = _explosionEffectTemplate) {
        DynamiteBoxBomb& blast = *Instantiate(*blueprint);
        Board::Instance()->GetBoardView().AddChildToFiringNonDiscoPowerups(blast.Owner());
        blast.Init(Owner().Position(), Tiles);
    }
    Burst();
}

DESCRIBE(DynamiteBreakablePiece) {
    Field<&Self::_fuseRend>();
    Field<&Self::_fusePieceTypeSpritePairs>();
    Field<&Self::_animator>();
}
DESCRIBE(DynamiteBreakablePieceLibrary) {
    Field<&Self::ColorType>();
    Field<&Self::BreakablePieces>();
}
DESCRIBE(DynamiteBoxObstacle) {
    Field<&Self::_pieceLibraries>();
    Field<&Self::_animator>();
    Field<&Self::_explosionEffectTemplate>();
}

}
