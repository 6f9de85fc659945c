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
    StartRoutine(Tween(FadeSeconds, Easing::Out, [this](float t) { _screen->SetAlpha(t); }));

    float left = _seconds;
    while (!_isLeft) {
        ShowTimeLeft(left, isForReward);
        co_await NextFrame();
        left = std::max(0.0f, left - float(Clock::StepSeconds()));
    }
    wasWatched = left == 0;
    co_await Tween(FadeSeconds, Easing::In, [this](float t) { _screen->SetAlpha(1 - t); });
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
    _skipButton->SetActive(!isOver && _seconds - seconds >= _secondsBeforeSkip);
    _closeButton->SetActive(isOver);

    LocalisedText status("Adverts", isOver ? (isForReward ? "reward_earned" : "film_over")
                                           : (isForReward ? "reward_in" : "film_ends_in"));
    status.SetArguments({int(std::ceil(seconds))});
    if (status.Text() != _status->GetText()) _status->SetText(std::move(status));
}

DESCRIBE(HouseFilm) {
    Field("star", &Self::star);
    Field("leftFriend", &Self::leftFriend);
    Field("rightFriend", &Self::rightFriend);
    Field("title", &Self::title);
    Field("line", &Self::line);
    Field("sky", &Self::sky);
    Field("ground", &Self::ground);
}

DESCRIBE(HouseFilms) {
    Field("films", &Self::films);
}

DESCRIBE(HouseFilmPlayer) {
    Field("_seconds", &Self::_seconds);
    Field("_secondsBeforeSkip", &Self::_secondsBeforeSkip);
    Field("_screen", &Self::_screen);
    Field("_sky", &Self::_sky);
    Field("_ground", &Self::_ground);
    Field("_star", &Self::_star);
    Field("_leftFriend", &Self::_leftFriend);
    Field("_rightFriend", &Self::_rightFriend);
    Field("_progress", &Self::_progress);
    Field("_title", &Self::_title);
    Field("_line", &Self::_line);
    Field("_status", &Self::_status);
    Field("_skipButton", &Self::_skipButton);
    Field("_closeButton", &Self::_closeButton);
    Operation("Leave", &Self::Leave);
}

}
