/*
 * Shows a text near a given place, runs its animation and destroys its object when the animator
 * reaches state 0.
 */
#include "common/Rewards/Views/RewardUIEarnedText.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Text.h"

namespace Common {

void RewardUIEarnedText::OnCreated() {
    _animatorStateHandler->AddListener(0, [owner = Ref(&Owner())] {
        if (owner != nullptr) owner->Destroy();
    });
}

void RewardUIEarnedText::Init(Vector3 position, const std::string& text, bool animateImmediately) {
    _text->SetText(text);
    // All of it is on the screen, also while it swells.
    const SceneObject& screen = GetComponentInParent<Canvas>()->RootCanvas().Owner();
    // The 0.65 leaves each side 0.15 of the text's width for swelling. On a screen 1000 wide, a
    // text of 200 may stand up to 500 - 130 = 370 from the middle; one that is too wide gets 0.
    const float room = std::max(0.f, screen.GetRect()->Size().x / 2 - 0.65f * _text->PreferredSize().x);
    Vector3 place = screen.ToLocal(position);
    place.x = std::clamp(place.x, -room, room);
    Owner().SetPosition(screen.ToWorld(place));
    if (animateImmediately) Animate();
}

void RewardUIEarnedText::Animate() {
    // Held as a member, so the presentation lasts until this component goes.
    _presentation.emplace();
    _animator->SetTrigger(START_TRIGGER);
}

DESCRIBE(RewardUIEarnedText) {
    Field<&Self::_text>();
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
}

}
