/*
 * Gives a screen some variety by chance. One component shows a few stickers with random picture,
 * place, tilt and size; the other starts an animator in a state drawn from a list. Both do without
 * when their lists are empty.
 */
#include "app/Widgets/RandomLooks.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"

namespace Snorb {

void RandomStickerPlacer::OnStarted() {
    // The upper bound is left out, so this gives 0, 1 or 2. Without sprites it must be 0, as there
    // would be nothing to draw from below.
    const int count = _stickerSprites.empty() ? 0 : Random::Range(0, 3);
    for (int i = 0; i < int(_stickerImages.size()); i++) {
        Image& sticker = *_stickerImages[size_t(i)];
        // Runs over all images, also those beyond the count, so that the ones left over are
        // hidden.
        sticker.Owner().SetActive(i < count);
        if (i >= count) continue;
        sticker.Owner().SetLocalPosition(FindPlace());
        sticker.SetSprite(_stickerSprites[size_t(Random::Range(0, int(_stickerSprites.size())))]);
        sticker.Owner().SetLocalEulerAngles({0, 0, float(Random::Range(-45, 45))});
        const float scale = Random::Range(1.0f, 2.0f);
        sticker.Owner().SetLocalScale({scale, scale, 1});
    }
}

Vector2 RandomStickerPlacer::FindPlace() const {
    constexpr int Tries = 22; // the last one is taken as it comes
    // Half the width less the margin, used for both axes: a square 1000 wide gives places from
    // -300 to 300.
    const float reach = Owner().GetRect()->Size().x / 2 - MARGIN;
    for (int tries = 1;; tries++) {
        const Vector2 place{Random::Range(-reach, reach), Random::Range(-reach, reach)};
        // Measured against the images where they are at this moment, hidden ones included.
        const auto isNear = [place](const Image* other) {
            return Distance(Vector2(other->Owner().LocalPosition()), place) < MARGIN;
        };
        // The limit ends the loop even where no place is far enough from the others; the stickers
        // may then overlap.
        if (tries == Tries || std::ranges::none_of(_stickerImages, isNear)) return place;
    }
}

void SkeletalAnimationRandomizer::OnCreated() {
    if (_randomizeOnAwake) InitializeStartingAnimation();
}

// May also be called by others when _randomizeOnAwake is off. A missing view or an empty name
// leaves the animator as it is, with a warning.
void SkeletalAnimationRandomizer::InitializeStartingAnimation() {
    if (_skeletonView == nullptr) return Log::Warning("The animated view of " + Name() + " is not assigned.");
    const std::string name = GetRandomAnimationName();
    if (name.empty()) return Log::Warning("No valid animation name found to set as starting animation!");
    _skeletonView->Play(name);
}

// Every entry is equally likely, so a name listed twice comes up twice as often.
std::string SkeletalAnimationRandomizer::GetRandomAnimationName() const {
    if (!_animationNames.empty())
        return _animationNames[size_t(Random::Range(0, int(_animationNames.size())))];
    Log::Warning("No animations available in AnimationNames list!");
    return {};
}

DESCRIBE(RandomStickerPlacer) {
    Field<&Self::_stickerImages>("stickerImages");
    Field<&Self::_stickerSprites>("stickerSprites");
}
DESCRIBE(SkeletalAnimationRandomizer) {
    Field<&Self::_skeletonView>();
    Field<&Self::_randomizeOnAwake>();
    Field<&Self::_animationNames>();
}

}
