#pragma once
#include "common/Namespaces.h"
#include "common/Posts/PlacementType.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
class Image;
struct Sprite;
}

namespace Snorb {

// One Snorbel on the stand of its size, alive: it idles, and reacts when asked to, each at a pace of its own so that
// neighbours never move in step. Template: Collection/Snorbel, 512 x 512; scale it rather than resize it.
class SingleSnorbelView : public Component {
    DESCRIBED(SingleSnorbelView, Component)
public:
    static constexpr float AnimationSpeedMin = 0.8f, AnimationSpeedMax = 1.2f;

    // A sticker shows nothing; what is no size counts as small.
    void SetSprite(const Sprite* sprite, PlacementType size);

    // Idles count from 1; 0 stands still.
    void SetIdleAnimation(int index);
    void SetRandomIdleAnimation();
    void PlayRandomIdle();
    void PlayRandomReaction();

protected:
    void OnStarted() override { ApplyIdle(); }

private:
    void ApplyIdle();
    void Play(std::string_view state, float from);

    Ref<Animator> animator;
    std::vector<std::string> idleAnimations, reactionAnimations;
    Ref<Image> smallImage, mediumImage, largeImage, extraLargeImage;
    Ref<SceneObject> _stands, _sparkles; // the first has one child for each size
    int _currentIdle = -1;
};

}
