#pragma once
#include "common/Popups/PopupManager.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
class Text;
}

namespace Common {

// "+50" where a reward appears. It goes when its animator enters state 0.
class RewardUIEarnedText : public Component {
    DESCRIBED(RewardUIEarnedText, Component)
public:
    static constexpr const char* START_TRIGGER = "START";

    void Init(Vector3 position, const std::string& text, bool animateImmediately);
    void Animate();

protected:
    void OnCreated() override;

private:
    Ref<Text> _text;
    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    std::optional<PopupManager::Presentation> _presentation; // once it moves
};

}
