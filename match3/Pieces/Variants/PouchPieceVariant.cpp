/*
 * Turns a piece into a powerup that was drawn beforehand, instead of breaking it. SetExtraDetails
 * makes the draw, OnMatched counts the hits, and the last one calls Reveal, which changes the type
 * of the same piece. OnMatched returns false throughout, so it never reports a break.
 */
#include "match3/Pieces/Variants/PouchPieceVariant.h"

#include "common/Progression/ProgressionHandler.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Pieces/ObstaclePieceGoalTracker.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void PouchPieceVariant::SetExtraDetails(int, const std::vector<std::string>& extraDetails) {
    using Type = Match3::PieceType;
    std::vector<Type> candidates;
    for (const std::string& name : extraDetails) {
        // Names that are no powerup are dropped; if nothing remains, the default list below takes
        // over.
        if (const Type type = LevelConfigFile::GetPieceType(name); IsPowerup(type))
            candidates.push_back(type);
    }
    if (candidates.empty()) {
        const bool isSuper = ProgressionHandler::Instance()->IsSuperDiscoBallActive();
        candidates = {Type::ROCKET_VERTICAL, Type::ROCKET_HORIZONTAL, Type::BOMB, Type::HELICOPTER,
                      isSuper ? Type::SUPER_DISCO : Type::DISCO};
    }
    // The list cannot be empty here. A name given twice takes two places in it: of bomb, bomb and
    // rocket, two of the three draws are bombs.
    _burstTypeToBecome = candidates[size_t(Random::Range(0, int(candidates.size())))];
}

bool PouchPieceVariant::OnMatched(int numHits, Object* source, Match* match) {
    if (_matched || !CountHit(numHits, source, match)) return false;
    if (HitsRemaining < 1) {
        SoundManager::TryPlayRestart(SoundDictionary::POUCH_MATCH);
        Reveal();
    } else {
        _animator->SetTrigger(RUN_TRIGGER);
        // The special sound belongs to the second counted hit alone, and only where one is set.
        const bool isSecond = _particleHitCounter == 2 && !_secondPouchHitSFX.empty();
        SoundManager::TryPlayRestart(isSecond ? _secondPouchHitSFX : SoundDictionary::POUCH_HIT);
    }
    return false;
}

// One that is on its way goes on as it does.
void PouchPieceVariant::Reveal() {
    // Raised before the type changes, so that any hit arriving from now on is turned away by
    // OnMatched and CanBeHit.
    _matched = true;
    ObstaclePieceGoalTracker::Instance()->IncrementNumActive(PieceType, -1);
    Piece& piece = *GetPiece();
    piece.SetPieceType(_burstTypeToBecome);
    if (piece.IsAtRest()) piece.OnReachedRest();
}

DESCRIBE(PouchPieceVariant) {
    Field<&Self::_secondPouchHitSFX>();
}

}
