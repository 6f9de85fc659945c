/*
 * Shuffles the board without a target. OnClick sends a null tile to HandlePlayerClicks, and Use
 * ignores its tile, spends the item and waits for the animation. At DONE the routine restores the
 * cameras, waits for the board, shuffles, and only then completes and reports.
 */
#include "match3/Consumables/ShuffleConsumable.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Consumables/ConsumablesScreen.h"
#include "match3/GameMode/StartBonus.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Matching/NoMovesRemainingCalculator.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void ShuffleConsumable::OnClick() {
    HandlePlayerClicks::Instance()->UseConsumable(nullptr);
}

void ShuffleConsumable::Use(Tile*) {
    if (ConsumablesScreen* screen = ConsumablesScreen::Instance()) screen->HideButKeepDepth();
    SoundManager::TryPlay(SoundDictionary::GRINDER_SHOW);
    _animationHandler->AddListener(int(AnimationStates::DONE), [this] { StartRoutine(Shuffle()); });
    // Spent before the shuffle, which starts only when the animation reaches DONE.
    Spend();
}

// An obstacle that was still at work may have set the board going: what is breaking can't be dealt.
Routine ShuffleConsumable::Shuffle() {
    if (_darkBackground != nullptr) _darkBackground->SetActive(false);
    if (ConsumablesScreen* screen = ConsumablesScreen::Instance()) screen->Hide();
    co_await StartBonus::UntilBoardRests(*this);
    NoMovesRemainingCalculator::Instance()->Shuffle(SHUFFLE_ATTEMPTS, true, false, false);
    // Has to follow the shuffle: the consumable is still needed while the routine waits for the
    // board.
    Complete();
    ReportUse();
}

DESCRIBE(ShuffleConsumable) {
    Field<&Self::SHUFFLE_ATTEMPTS>();
    Field<&Self::_animationHandler>();
    Field<&Self::_darkBackground>();
}

}
