#pragma once
#include "engine/Scene/Component.h"
#include "player/Collection/CollectionScoreService.h"

namespace Common {
class FlyToTargetUI;
}

namespace Engine {
class Animator;
class Image;
class Slider;
class Text;
}

namespace Snorb {

class RewardRoadProgressService;
class RewardRoadService;

// One toast. It is made when it is queued, and is out of sight until it is shown.
class ToastBaseView : public Component {
    DESCRIBED(ToastBaseView, Component)
public:
    using Action = std::function<void()>;

    // The callback is run when it has gone.
    virtual void Setup(const std::string& message, Action callback) = 0;
    void Show() { StartRoutine(Play()); }
    virtual void Dismiss();

protected:
    void Begin(Action callback);
    // While it stands on the screen.
    virtual Routine Stay();
    virtual void OnSlidingIn(float share) {}

    float _toastDisplayTime = 1, _slideTime = 0.5f;

private:
    Routine Play();

    Ref<SceneObject> _contentContainer;
    float _showDelay = 0;
    Vector2 _initialOffset{-1000, 0};
    Action _callback;
};

template <class T>
class ToastViewWithData : public ToastBaseView {
public:
    using ToastBaseView::Setup;
    virtual void Setup(const T& data, Action callback) = 0;
};

class TextToast : public ToastBaseView {
    DESCRIBED(TextToast, ToastBaseView)
public:
    void Setup(const std::string& message, Action callback) override;

private:
    Ref<Text> _messageText;
};

// Squad points fly into a bar that leads to the next step of the reward road.
class CollectionScoreToast : public ToastViewWithData<CollectionScoreEvent> {
    DESCRIBED(CollectionScoreToast, ToastBaseView)
public:
    void Setup(const std::string& message, Action callback) override;
    void Setup(const CollectionScoreEvent& data, Action callback) override;

protected:
    Routine Stay() override;
    void OnSlidingIn(float share) override;

private:
    void FlyScore();
    void DrawScore(int score);

    float _scoreFlyingDelay = 0.5f, _scoreFlyTime = 0.5f, _upArrowDisplayTime = 1;
    Ref<Slider> _progressbar;
    Ref<Text> _progressText, _scoreChange;
    Ref<SceneObject> _claimButton, _upArrow, _rewardTarget, _rewardSource;
    Ref<Image> _backgroundImage;
    Ref<FlyToTargetUI> _scoreFlyingUI;
    Ref<Animator> _animator;
    std::string _scoreAppearSoundId, _scoreCollectedSoundId;
    Color _transparentColor{0, 0, 0, 0}, _overlayColor{0, 0, 0, 0.5f};
    RewardRoadService* _rewardRoadService = nullptr;
    RewardRoadProgressService* _rewardRoadProgressService = nullptr;

    int _currentScore = 0, _changeAmount = 0, _nextScoreRequirement = 0;
};

}
