/*
 * Lets the player pick a booster before a level, as a toggle that is locked, empty, counted,
 * chosen or free for a time. SetUp finds the booster and decides whether it is unlocked; Refresh
 * derives the state from the player's stock, and Enter alone sets the state and all visuals that
 * hang on it. Clicks come back through OnChanged, while OnFrame keeps the countdown going and
 * leads back to Refresh when it runs out.
 */
#include "match3/Dialogs/BoosterToggle.h"

#include "common/GameModes/BoosterAndPowerupSettings.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Time/Countdown.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Toggle.h"

namespace Match3 {

using State = BoosterToggle::BoosterToggleState;

void BoosterToggle::OnCreated() {
    _toggle->changed.Add(this, &BoosterToggle::OnChanged);
}

void BoosterToggle::SetUp(int level, int boosterNum, const std::vector<BoosterOrPowerupInfo>& library) {
    _boosterNum = boosterNum;
    const auto info =
        std::find_if(library.begin(), library.end(),
                     [boosterNum](const BoosterOrPowerupInfo& item) { return item.NumKey == boosterNum; });
    if (info == library.end())
        return Log::Error("Cannot find booster info for booster number " + std::to_string(boosterNum));
    _boosterImage->SetSprite(info->Texture);
    // Without a progression the booster counts as locked, so Refresh, which needs one, is not
    // reached.
    if (level < info->Level || !ProgressionHandler::Exists()) return Enter(State::LOCKED);
    // Also later than at that very level: he may have won it without ever being asked.
    if (!info->SkipUnlock)
        ProgressionHandler::Instance()->UnlockBoost(boosterNum, info->NumAwardedAfterUnlock);
    Refresh();
}

// Each booster has its own end time, kept under a key with its number.
std::string BoosterToggle::InfiniteKey() const {
    return Common::StatDescriptions::Numbered(Common::StatDescriptions::INFINITE_BOOST_END_TIME, _boosterNum);
}

void BoosterToggle::Refresh() {
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    const int count = player.GetBoostCount(_boosterNum);
    _counterText->SetText(std::to_string(count));
    // Free time goes before the stock: with 0 left but time still running the booster is INFINITE,
    // not EMPTY.
    if (!player.HasInfiniteTimeExpired(InfiniteKey())) return Enter(State::INFINITE);
    Enter(count > 0 ? State::COUNT : State::EMPTY);
}

void BoosterToggle::Enter(State state) {
    // Set before the toggle is touched below, because a change of the toggle leads to OnChanged,
    // which goes by the state. With the new state in place it finds nothing to do.
    _state = state;
    _activeVisuals->SetActive(state != State::LOCKED);
    _lockVisual->SetActive(state == State::LOCKED);
    _timeBanner->SetActive(state == State::INFINITE);
    _counter->SetActive(state == State::COUNT || state == State::EMPTY);
    _checkmark->SetActive(state == State::ACTIVE);
    // EMPTY, LOCKED and INFINITE cannot be clicked, the last because it is on anyway.
    _toggle->SetInteractable(state == State::COUNT || state == State::ACTIVE);
    // What costs nothing comes along by itself.
    _toggle->SetOn(state == State::INFINITE || state == State::ACTIVE);
    if (state == State::INFINITE) ShowTime();
}

void BoosterToggle::OnChanged(bool isOn) {
    if (isOn && _state == State::COUNT) Enter(State::ACTIVE);
    // Switching off reads the stock again instead of assuming COUNT, as it may have changed
    // meanwhile.
    if (!isOn && _state == State::ACTIVE) Refresh();
}

void BoosterToggle::OnFrame() {
    if (_state == State::INFINITE) ShowTime();
}

void BoosterToggle::ShowTime() {
    const int seconds = Countdown::SecondsOf(
        ProgressionHandler::Instance()->GetInfiniteEndTime(InfiniteKey()) - Clock::UtcNow());
    // The text is set only when the second changes, not in each frame. The new value is stored
    // before Refresh below, so if that enters INFINITE again with the same second, the nested call
    // ends here.
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    _timerText->SetText(Countdown::Text(seconds));
    if (seconds <= 0) Refresh();
}

// Also true for a booster with free time, which the player did not choose himself.
bool BoosterToggle::IsToggleOn() const {
    return _toggle->IsOn();
}

void BoosterToggle::ToggleOff() {
    // A booster with free time stays on; only a chosen one is taken back.
    if (_state == State::ACTIVE) _toggle->SetOn(false);
}

DESCRIBE(BoosterToggle) {
    Field("_toggle", &Self::_toggle);
    Field("_boosterImage", &Self::_boosterImage);
    Field("_activeVisuals", &Self::_activeVisuals);
    Field("_lockVisual", &Self::_lockVisual);
    Field("_timeBanner", &Self::_timeBanner);
    Field("_counter", &Self::_counter);
    Field("_checkmark", &Self::_checkmark);
    Field("_counterText", &Self::_counterText);
    Field("_timerText", &Self::_timerText);
}

}
