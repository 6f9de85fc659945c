/*
 * Runs one film on the screen. Cast fills in its pictures and words, Play counts the seconds down
 * frame by frame, and ShowTimeLeft turns what is left into the bar, the buttons and the status.
 * The loop ends only when Leave has set _isLeft, so a finished film stays up until it is closed.
 * Nothing sets _isLeft back, so a player serves for one film.
 */
#include "local/Adverts/HouseFilmPlayer.h"

#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Time/Clock.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Local {

Routine HouseFilmPlayer::Play(const HouseFilm& film, bool isForReward, bool& wasWatched) {
    constexpr float FadeSeconds = 0.2f;
    Cast(film);
    // The fade in runs beside the countdown, while the fade out below is awaited, so that the
    // caller doesn't destroy the player before it ends.
    StartRoutine(Tween(FadeSeconds, Easing::Out, [this](float t) { _screen->SetAlpha(t); }));

    float left = _seconds;
    while (!_isLeft) {
        ShowTimeLeft(left, isForReward);
        co_await NextFrame();
        // The clamp makes the end exactly 0, which the comparisons with 0 here and in ShowTimeLeft
        // need: 0.01 left and a step of 0.02 give 0.
        left = std::max(0.0f, left - float(Clock::StepSeconds()));
    }
    wasWatched = left == 0;
    co_await Tween(FadeSeconds, Easing::In, [this](float t) { _screen->SetAlpha(1 - t); });
}

bool HouseFilmPlayer::LeaveAfterEnd() {
    // ShowTimeLeft activates this button only once the time is over, so its state tells whether
    // the film has ended.
    if (!_closeButton->ActiveSelf()) return false;
    Leave();
    return true;
}

void HouseFilmPlayer::Cast(const HouseFilm& film) {
    _sky->SetColor(film.sky);
    _ground->SetColor(film.ground);
    _star->SetSprite(film.star);
    _leftFriend->SetSprite(film.leftFriend);
    _rightFriend->SetSprite(film.rightFriend);
    _title->SetText(film.title);
    _line->SetText(film.line);
}

void HouseFilmPlayer::ShowTimeLeft(float seconds, bool isForReward) {
    const bool isOver = seconds == 0;
    _progress->SetFillAmount(1 - seconds / _seconds);
    // With 8 seconds in all and 2 before the skip, 6 left fill the bar to 0.25 and bring up the
    // skip button.
    _skipButton->SetActive(!isOver && _seconds - seconds >= _secondsBeforeSkip);
    _closeButton->SetActive(isOver);

    LocalisedText status("Adverts", isOver ? (isForReward ? "reward_earned" : "film_over")
                                           : (isForReward ? "reward_in" : "film_ends_in"));
    // Rounded up, so 0.3 seconds still show as 1 and 0 appears only at the end.
    status.SetArguments({int(std::ceil(seconds))});
    // This runs every frame, but the words change about once a second.
    if (status.Text() != _status->GetText()) _status->SetText(std::move(status));
}

DESCRIBE(HouseFilm) {
    Field<&Self::star>();
    Field<&Self::leftFriend>();
    Field<&Self::rightFriend>();
    Field<&Self::title>();
    Field<&Self::line>();
    Field<&Self::sky>();
    Field<&Self::ground>();
}

DESCRIBE(HouseFilms) {
    Field<&Self::films>();
}

DESCRIBE(HouseFilmPlayer) {
    Field<&Self::_seconds>();
    Field<&Self::_secondsBeforeSkip>();
    Field<&Self::_screen>();
    Field<&Self::_sky>();
    Field<&Self::_ground>();
    Field<&Self::_star>();
    Field<&Self::_leftFriend>();
    Field<&Self::_rightFriend>();
    Field<&Self::_progress>();
    Field<&Self::_title>();
    Field<&Self::_line>();
    Field<&Self::_status>();
    Field<&Self::_skipButton>();
    Field<&Self::_closeButton>();
    Operation<&Self::Leave>();
}

}
