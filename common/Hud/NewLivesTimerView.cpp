/*
 * Follows the lives timer every frame and shows either a countdown or the label for full lives.
 * The time is written each frame, but the count and the pictures are redrawn only when the timer's
 * state differs from the one last shown. Creation runs one such frame at once, so the widget
 * starts out filled in.
 */
#include "common/Hud/NewLivesTimerView.h"

#include "common/Time/Countdown.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

std::string NewLivesTimerView::TimeText(TimeSpan time) {
    // Cut to whole seconds before the form is chosen, so form and digits agree. 3725 seconds give
    // 1 hour, 2 minutes and 5 seconds, which reads 01:02:05.
    time = TimeSpan::FromSeconds(Countdown::SecondsOf(time));
    if (time.Days() > 0)
        return Format(DAYS_FORMAT, time.Days(), time.Hours(), time.Minutes(), time.Seconds());
    if (time.Hours() > 0) return Format(HOURS_FORMAT, time.Hours(), time.Minutes(), time.Seconds());
    return Format(MINUTES_FORMAT, time.Minutes(), time.Seconds());
}

void NewLivesTimerView::OnFrame() {
    const NewLivesTimerManager& timer = *NewLivesTimerManager::Instance();
    const LivesTimerState& state = timer.LivesState();
    // A running regeneration takes precedence over infinite lives; with neither, the full label is
    // shown.
    if (state.LivesRegenRunning()) {
        ShowTime(timer.GetLivesRegenTimeRemaining());
    } else if (state.InfiniteLivesRunning) {
        ShowTime(timer.GetInfiniteLivesTimeRemaining());
    } else {
        ShowOnly(_livesFullText);
    }
    // The kept state is empty at first, so the first pass always draws.
    if (_livesState != state) ShowState(state);
}

void NewLivesTimerView::ShowTime(TimeSpan time) {
    Text* label = time.Days() > 0    ? _livesTimerTextDays
                  : time.Hours() > 0 ? _livesTimerTextHours
                                     : _livesTimerTextMinutes;
    ShowOnly(label);
    if (label != nullptr) label->SetText(TimeText(time));
}

void NewLivesTimerView::ShowOnly(const Text* shown) {
    for (Text* label : {_livesTimerTextDays, _livesTimerTextHours, _livesTimerTextMinutes, _livesFullText}) {
        // Compares labels, not slots: one label used in several slots gets the same answer each
        // time and does not switch itself off. If the wanted label is none, those present are all
        // hidden.
        if (label != nullptr) label->Owner().SetActive(label == shown);
    }
}

void NewLivesTimerView::ShowState(const LivesTimerState& state) {
    _livesState = state;
    const auto show = [](const Component* part, bool isShown) {
        if (part != nullptr) part->Owner().SetActive(isShown);
    };
    show(_livesText, !state.InfiniteLivesRunning && (_showTextForZeroLives || state.NumLives != 0));
    if (_livesText != nullptr) _livesText->SetText(std::to_string(state.NumLives));
    // Runs once per change of state, not once per frame, because OnFrame calls this only for a new
    // state.
    if (state.Flourish) Pulse(false);
    // With a maximum of 5, the full picture stands for 5 or more, the partial one for 1 to 4, and
    // the empty one for 0.
    show(_fullLivesImage, state.NumLives >= state.MaxLives);
    show(_partialLivesImage, state.NumLives > 0 && state.NumLives < state.MaxLives);
    show(_noLivesImage, state.NumLives < 1);
    show(_infiniteLivesImage, state.InfiniteLivesRunning);
}

DESCRIBE(NewLivesTimerView) {
    Field<&Self::_livesTimerTextDays>();
    Field<&Self::_livesTimerTextHours>();
    Field<&Self::_livesTimerTextMinutes>();
    Field<&Self::_livesFullText>();
    Field<&Self::_showTextForZeroLives>();
    Field<&Self::_livesText>();
    Field<&Self::_fullLivesImage>();
    Field<&Self::_partialLivesImage>();
    Field<&Self::_noLivesImage>();
    Field<&Self::_infiniteLivesImage>();
}

}
