/*
 * Runs a toast from set-up to farewell. Setup stores the callback and hides the content; Play then
 * waits, slides the content in, lets Stay hold it, slides it out and ends in Dismiss, which runs
 * the callback. The score toast fits into this through two overrides: OnSlidingIn darkens the
 * background, and Stay flies the points, counts the bar up and may offer a claim. Setup has to
 * come before Play, which relies on the numbers and the callback it stores.
 */
#include "app/Toasts/ToastViews.h"

#include "common/Flights/FlyToTargetUI.h"
#include "common/Sound/SoundManager.h"
#include "common/Values/Sums.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Slider.h"
#include "player/RewardRoad/RewardRoadService.h"

namespace Snorb {

void ToastBaseView::Begin(Action callback) {
    _callback = std::move(callback);
    // Hidden now, because Play switches it on only after the show delay.
    if (_contentContainer != nullptr) _contentContainer->SetActive(false);
}

Routine ToastBaseView::Play() {
    co_await Seconds(_showDelay);
    _contentContainer->SetActive(true);
    // The resting place is wherever the container stands now, and the offset is added to it. With
    // the default offset of -1000 a container resting at x 0 starts at -1000, is at -500 when t is
    // 0.5, and leaves the same way.
    const Vector3 rest = _contentContainer->LocalPosition(), away = rest + Vector3(_initialOffset);
    co_await Tween(_slideTime, Easing::Linear, [&](float t) {
        _contentContainer->SetLocalPosition(away + (rest - away) * t);
        OnSlidingIn(t);
    });
    co_await Stay();
    co_await Tween(_slideTime, Easing::Linear,
                   [&](float t) { _contentContainer->SetLocalPosition(rest + (away - rest) * t); });
    Dismiss();
}

Routine ToastBaseView::Stay() {
    co_await Seconds(_toastDisplayTime);
}

void ToastBaseView::Dismiss() {
    // The callback is taken out before it runs, so a second Dismiss, even one made from inside the
    // callback, finds nothing to call.
    if (const Action callback = std::exchange(_callback, {})) callback();
}

void TextToast::Setup(const std::string& message, Action callback) {
    Begin(std::move(callback));
    _messageText->SetText(message);
}

// ---- squad points

void CollectionScoreToast::Setup(const std::string& message, Action callback) {
    Begin(std::move(callback));
    _scoreChange->SetText(message);
}

void CollectionScoreToast::Setup(const CollectionScoreEvent& data, Action callback) {
    // The text overload stores the callback and hides the content, so it must not be repeated
    // below.
    Setup(Format("+{0:N0}", data.changeAmount), std::move(callback));
    _currentScore = data.currentScore;
    _changeAmount = data.changeAmount;
    const int before = _currentScore - _changeAmount;

    const int reached = _rewardRoadProgressService->LatestRewardRoadReward().Id,
              count = _rewardRoadService->GetRewardCount();
    const auto required = [this](int id) { return _rewardRoadService->GetReward(id)->CurrencyRequired; };
    // The search compares with the score before the gain, so the bar starts in the step the player
    // was in. Say 45 points bring the score to 120, reward 2 is the latest reached, and rewards 3
    // and 4 of 5 need 50 and 100. Before is 75, next moves from 3 to 4, and the bar runs from 50
    // to 100, starting at 75.
    int next = reached + 1; // which may have cost some of these points already
    while (next < count && required(next) <= before) next++;
    const bool isAtEnd = next >= count;
    // Past the last reward the requirement is put beyond the final score: 120 points with a gain
    // of 45 give 165, which the count in Stay does not reach, so no claim is offered.
    _nextScoreRequirement = isAtEnd ? SaturatedSum(_currentScore, _changeAmount) : required(next);
    _progressbar->SetRange(float(isAtEnd ? _currentScore : required(next - 1)), float(_nextScoreRequirement));
    _backgroundImage->SetColor(_transparentColor);
    DrawScore(before);
}

void CollectionScoreToast::DrawScore(int score) {
    _progressbar->SetValue(float(score));
    _progressText->SetText(ToText(score, "N0"));
}

void CollectionScoreToast::OnSlidingIn(float share) {
    _backgroundImage->SetColor(Lerp(_transparentColor, _overlayColor, share));
}

void CollectionScoreToast::FlyScore() {
    SoundManager::TryPlayIfSet(_scoreAppearSoundId);
    SceneObject& score = _scoreFlyingUI->Owner();
    score.SetActive(true);
    score.SetPosition(_rewardSource->Position());
    _scoreFlyingUI->Init(_rewardTarget, false);
    // The sound id is copied into the callback, which therefore does not need this toast to be
    // alive when the flight ends.
    _scoreFlyingUI->SetCompleteCallback(
        [sound = _scoreCollectedSoundId] { SoundManager::TryPlayIfSet(sound); });
    _scoreFlyingUI->StartAnimation();
}

Routine CollectionScoreToast::Stay() {
    co_await Seconds(_scoreFlyingDelay);
    if (_changeAmount > 0) FlyScore();
    co_await Seconds(_scoreFlyTime);
    // Takes the darkening back along the same path, from share 1 to 0, before the count begins.
    co_await Tween(_slideTime, Easing::Linear, [this](float t) { OnSlidingIn(1 - t); });

    bool isClaimable = false;
    // Counts one point per frame and ends exactly on the current score: a gain of 45 up to 120
    // draws 76 to 120 over 45 frames. A gain of zero or less skips the loop.
    for (int left = _changeAmount; left-- > 0;) {
        const int score = _currentScore - left;
        DrawScore(score);
        // The exchange lets the trigger fire once only, though every later score also meets the
        // requirement.
        if (score >= _nextScoreRequirement && !std::exchange(isClaimable, true))
            _animator->SetTrigger("Claim");
        co_await NextFrame();
    }
    if (isClaimable) {
        co_await Seconds(_upArrowDisplayTime);
        // The animator is stopped first, so that it cannot write over the arrow and the button set
        // by hand below.
        _animator->SetEnabled(false);
        _upArrow->SetActive(false);
        _progressbar->SetValue(_progressbar->Minimum());
        _progressText->SetText("");
        _claimButton->SetActive(true);
    }
    // The usual display time comes on top of everything above.
    co_await ToastBaseView::Stay();
}

DESCRIBE(ToastBaseView) {
    Field<&Self::_toastDisplayTime>("toastDisplayTime");
    Field<&Self::_contentContainer>("contentContainer");
    Field<&Self::_showDelay>();
    Field<&Self::_slideTime>();
    Field<&Self::_initialOffset>();
}
DESCRIBE(TextToast) {
    Field<&Self::_messageText>("messageText");
}
DESCRIBE(CollectionScoreToast) {
    Field<&Self::_scoreFlyingDelay>("scoreFlyingDelay");
    Field<&Self::_scoreFlyTime>();
    Field<&Self::_upArrowDisplayTime>();
    Field<&Self::_progressbar>("progressbar");
    Field<&Self::_progressText>("progressText");
    Field<&Self::_scoreChange>("scoreChange");
    Field<&Self::_claimButton>("claimButton");
    Field<&Self::_upArrow>();
    Field<&Self::_rewardTarget>("rewardTarget");
    Field<&Self::_rewardSource>("rewardSource");
    Field<&Self::_backgroundImage>();
    Field<&Self::_scoreFlyingUI>("scoreFlyingUI");
    Field<&Self::_animator>();
    Field<&Self::_scoreAppearSoundId>("scoreAppearSoundId");
    Field<&Self::_scoreCollectedSoundId>("scoreCollectedSoundId");
    Field<&Self::_transparentColor>();
    Field<&Self::_overlayColor>();
    // Both pointers are null until injected, and the Setup that takes an event uses them
    // unchecked.
    Inject(&Self::_rewardRoadService, &Self::_rewardRoadProgressService);
}

}
