/*
 * Breaks a statue piece by piece from the end of its list and counts it once, when the last hit is
 * used up. SetObstacleType reads HitsRemaining and does not set it, so the count has to be there
 * before the call.
 */
#include "match3/Obstacles/Blocks/OwlStatueObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/Obstacles/BreakablePiece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void OwlStatueObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    if (int(_pieces.size()) < HitsRemaining) {
        Log::Error("Missing sprite for OwlStatue " + std::to_string(HitsRemaining));
    } else if (HitsRemaining > 0) {
        for (int i = 0; i < int(_pieces.size()); i++) _pieces[size_t(i)]->Init(i < HitsRemaining);
    } else {
        Log::Error("OwlStatue cannot have " + std::to_string(HitsRemaining) + " hits remaining!");
    }
}

void OwlStatueObstacle::OnHit(int numHits) {
    // With 5 left a hit of 2 breaks pieces 4 and 3. The limit keeps the index inside the list when
    // there are fewer pieces than hits.
    const int before = std::min(HitsRemaining, int(_pieces.size()));
    HitsRemaining -= numHits;
    if (HitsRemaining < 1) return OnMatch();
    SoundManager::TryPlaySingle(SoundDictionary::OWL_STATUE_HIT);
    for (int i = HitsRemaining; i < before; i++) _pieces[size_t(i)]->Break();
}

void OwlStatueObstacle::OnMatch() {
    CountGoal();
    SoundManager::TryPlaySingle(SoundDictionary::OWL_STATUE_MATCH);
    Burst();
}

DESCRIBE(OwlStatueObstacle) {
    Field<&Self::_pieces>();
}

}
