/*
 * Shows a coin in its piece's colour when selected, and on a hit launches a flying coin from the
 * piece's position towards the coin goal.
 */
#include "match3/Pieces/Variants/CoinPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/GoalFlyers.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void CoinPieceVariant::OnSelected() {
    PieceColorSubvariant::Show(GetPiece()->GetColorType(), _colorSubvariants);
}

bool CoinPieceVariant::OnMatched(int, Object*, Match*) {
    const Match3::PieceType color = GetPiece()->GetColorType();
    const SceneObject* source = GameModeBase::Instance()->GameSettings().CoinTemplate;
    SceneObject* coin =
        FlyToUIParent::Launch(source, GoalType::COIN, GetPiece()->Owner().Position(), 1, color);
    // Without a flyer there is nothing to colour and no sound is played, but the hit still counts:
    // the result is true either way.
    if (coin == nullptr) return true;
    coin->GetComponent<FlyingCoin>()->SetColorSubvariant(color);
    SoundManager::TryPlayRestart(SoundDictionary::END_GAME_SPAWN_COIN);
    return true;
}

DESCRIBE(CoinPieceVariant) {
    Field<&Self::_colorSubvariants>();
}

}
