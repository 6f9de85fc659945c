#include "common/Rewards/Views/RewardUIEarnedText.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Common {

void RewardUIEarnedText::OnCreated() {
    _animatorStateHandler->AddListener(0, [owner = Ref(&Owner())] {
        if (owner != nullptr) owner->Destroy();
    });
}

void RewardUIEarnedText::Init(Vector3 position, const std::string& text, bool animateImmediately) {
    Owner().SetPosition(position);
    _text->SetText(text);
    if (animateImmediately) Animate();
}

void RewardUIEarnedText::Animate() {
    _presentation.emplace();
    _animator->SetTrigger(START_TRIGGER);
}

DESCRIBE(RewardUIEarnedText) {
    Field<&Self::_text>();
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
}

}
