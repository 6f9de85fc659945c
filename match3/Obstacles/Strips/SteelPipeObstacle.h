#pragma once
#include "match3/Obstacles/Strips/IceMachineObstacle.h"
#include "match3/Obstacles/Strips/IceMachineView.h"

namespace Match3 {

// An ice machine that only powerups hit.
class SteelPipeObstacle : public IceMachineObstacle {
    DESCRIBED(SteelPipeObstacle, IceMachineObstacle)
public:
    bool YieldsOnlyToPowerups() const override { return true; }

protected:
    void OnCreated() override;
};

// Its sparks come from the side of the socket on which the pipe goes in.
class SteelPipeView : public IceMachineView {
    DESCRIBED(SteelPipeView, IceMachineView)
protected:
    void CreateOnHitParticles(Directions direction) override;

private:
    Ref<SceneObject> _onHitParticleSpawnPointPositive, _onHitParticleSpawnPointNegative;
    Directions _positiveDir = Directions::NONE, _negativeDir = Directions::NONE;
    bool _usingDirectionalParticles = false; // made to fly to the right, and turned along the pipe
};

// A socket that the view has turned round would be lit from the wrong side: this gives it a picture of its own.
class SteelPipeObstacleOverride : public Component {
    DESCRIBED(SteelPipeObstacleOverride, Component)
protected:
    void OnStarted() override;

private:
    Ref<SpriteRenderer> _crusherSpriteRenderer;
    Ref<Sprite> _mirroredSprite;
    Ref<SceneObject> _crusherTransform, _crusherMaskTransform;
};

}
