/*
 * Shows a Snorbel on the stand of its size and plays its idles and reactions. SetSprite picks one
 * image and stand, while the animation methods pass through Play, which draws a new speed each
 * time, apart from SetRandomIdleAnimation, which only sets the animator's number. An idle chosen
 * while the animator is inactive is remembered and applied at start.
 */
#include "app/Collection/Cards/SingleSnorbelView.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/UI/Image.h"

namespace Snorb {

static const std::string& AnyOf(const std::vector<std::string>& states) {
    // The upper bound is taken as exclusive: three states give 0 to 2. The list must not be empty.
    return states[size_t(Random::Range(0, int(states.size())))];
}

void SingleSnorbelView::SetSprite(const Sprite* sprite, PlacementType size) {
    // A sticker is let through on purpose: it matches no size below, so all images and stands go
    // dark.
    if (size != PlacementType::Sticker && !PlacementTypeExtensions::IsCharacter(size))
        size = PlacementType::CharacterSmall;
    Image* const images[] = {smallImage, mediumImage, largeImage, extraLargeImage};
    // Stands are matched to images by position, so the children must follow the order of
    // CharacterSizes, one for each.
    const std::vector<SceneObject*> stands = _stands->Children();
    for (size_t i = 0; i < std::size(images); i++) {
        const bool isShown = size == PlacementTypeExtensions::CharacterSizes[i];
        images[i]->SetEnabled(isShown);
        images[i]->SetSprite(isShown ? sprite : nullptr);
        stands[i]->SetActive(isShown);
    }
    _sparkles->SetActive(size == PlacementType::CharacterExtraLarge);
}

void SingleSnorbelView::SetIdleAnimation(int index) {
    _currentIdle = index;
    if (animator->IsActiveAndEnabled()) ApplyIdle();
}

void SingleSnorbelView::ApplyIdle() {
    animator->SetInteger("Idle", _currentIdle);
    // Index 2 plays the second entry, idleAnimations[1]. With 0, -1 or an index past the end, the
    // state named by the animator is played instead, from a random point.
    const bool isKnown = _currentIdle >= 1 && _currentIdle <= int(idleAnimations.size());
    Play(isKnown ? idleAnimations[size_t(_currentIdle - 1)] : animator->StateName(), Random::Range(0.f, 1.f));
}

void SingleSnorbelView::SetRandomIdleAnimation() {
    // The choice is not remembered in _currentIdle, so a later ApplyIdle sets the number back.
    animator->SetInteger("Idle", Random::Range(1, int(idleAnimations.size()) + 1));
}

void SingleSnorbelView::PlayRandomIdle() {
    const std::string& idle = AnyOf(idleAnimations);
    Play(idle, Random::Range(0.f, 1.f));
}

void SingleSnorbelView::PlayRandomReaction() {
    // Reactions start at 0 to be seen whole, where idles begin at a random point.
    Play(AnyOf(reactionAnimations), 0);
}

void SingleSnorbelView::Play(std::string_view state, float from) {
    animator->SetSpeed(Random::Range(AnimationSpeedMin, AnimationSpeedMax));
    if (!state.empty()) animator->Play(std::string(state), from);
}

DESCRIBE(SingleSnorbelView) {
    Field<&Self::animator>();
    Field<&Self::idleAnimations>();
    Field<&Self::reactionAnimations>();
    Field<&Self::smallImage>();
    Field<&Self::mediumImage>();
    Field<&Self::largeImage>();
    Field<&Self::extraLargeImage>();
    Field<&Self::_stands>();
    Field<&Self::_sparkles>();
    Operation<&Self::SetRandomIdleAnimation>();
    Operation<&Self::PlayRandomIdle>();
    Operation<&Self::PlayRandomReaction>();
}

}
