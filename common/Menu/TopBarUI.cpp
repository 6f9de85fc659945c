/*
 * Sets the lives, coins and stars once at the start and keeps them current in two ways. Coins and
 * stars grow by the amounts passed to the two Add methods, while lives and their countdown are
 * read from the timer each frame.
 */
#include "common/Menu/TopBarUI.h"

#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/UI/CounterUI.h"
#include "common/Time/Countdown.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Common {

void TopBarUI::Refresh() {
    if (NewLivesTimerManager* timer = NewLivesTimerManager::Instance()) {
        timer->UpdateState();
        // Set before ShowLives compares the numbers, so the first display doesn't pulse as if
        // lives had been won.
        if (_lives != nullptr) _lives->SetNumber(timer->LivesState().NumLives, false);
        ShowLives();
    }
    if (!ProgressionHandler::Exists()) return;
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    // With 500 coins owned and 40 in the cache the bar starts at 460; AddToCoinText brings the
    // rest.
    if (_coins != nullptr) _coins->SetNumber(player.GetNumCoins() - player.GetCoinsCacheValue(), false);
    if (_stars != nullptr) _stars->SetNumber(player.GetNumStars(), false);
}

void TopBarUI::Add(CounterUI* counter, int value, bool animate) {
    if (counter == nullptr) return;
    counter->Add(value, animate);
    counter->Pulse();
}
void TopBarUI::AddToCoinText(int value, bool animate) {
    Add(_coins, value, animate);
}
void TopBarUI::AddToStarText(int value, bool animate) {
    Add(_stars, value, animate);
}

void TopBarUI::ShowLives() {
    const NewLivesTimerManager* timer = NewLivesTimerManager::Instance();
    if (timer == nullptr) return;
    const LivesTimerState& state = timer->LivesState();
    if (_lives != nullptr && _lives->Number() != state.NumLives) {
        if (state.NumLives > _lives->Number()) _lives->Pulse();
        _lives->SetNumber(state.NumLives, false);
    }
    // Infinite lives hide a running refill; with neither, the zero span selects the text for full
    // lives.
    ShowLivesTime(state.InfiniteLivesRunning  ? timer->GetInfiniteLivesTimeRemaining()
                  : state.LivesRegenRunning() ? timer->GetLivesRegenTimeRemaining()
                                              : TimeSpan());
}

void TopBarUI::ShowLivesTime(TimeSpan left) {
    const int seconds = Countdown::SecondsOf(left);
    // Stores the new second while comparing, so the text is set only when the second changes.
    if (_livesTime == nullptr || std::exchange(_shownSeconds, seconds) == seconds) return;
    if (seconds == 0) return _livesTime->SetText(LocalisedText("Hud", "lives_full"));
    _livesTime->SetText(Countdown::Text(seconds));
}

DESCRIBE(TopBarUI) {
    Field("_coins", &Self::_coins);
    Field("_stars", &Self::_stars);
    Field("_lives", &Self::_lives);
    Field("_livesTime", &Self::_livesTime);
}

}
