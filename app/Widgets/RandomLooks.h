#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
class Image;
struct Sprite;
}

namespace Snorb {

// Scatters up to two stickers over its square, as a player might have.
class RandomStickerPlacer : public Component {
    DESCRIBED(RandomStickerPlacer, Component)
public:
    static constexpr float MARGIN = 200; // from the edges and from one another

protected:
    void OnStarted() override;

private:
    Vector2 FindPlace() const;

    std::vector<Ref<Image>> _stickerImages;
    std::vector<Ref<Sprite>> _stickerSprites;
};

// Lets a character begin with one of several states of its animator.
class SkeletalAnimationRandomizer : public Component {
    DESCRIBED(SkeletalAnimationRandomizer, Component)
public:
    void InitializeStartingAnimation();
    std::string GetRandomAnimationName() const; // empty where there is none

protected:
    void OnCreated() override;

private:
    Ref<Animator> _skeletonView;
    bool _randomizeOnAwake = true;
    std::vector<std::string> _animationNames{"WinningScreen 3 more_v01", "WinningScreen 3 more_v02",
                                             "WinningScreen 3 more_v03", "WinningScreen 3 more_v04"};
};

}
