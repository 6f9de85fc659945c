#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

// What a powerup's glow offers the piece that wears it.
class PowerupGlow : public Component {
    DESCRIBED(PowerupGlow, Component)
public:
    virtual void Play() = 0; // goes on when it plays already
    virtual void Clear() = 0;
};

// Makes the effects of matches from the templates of the level's settings. A level may do without it, and
// without any of the templates.
class MatchEffectsFactory : public Component {
    DESCRIBED(MatchEffectsFactory, Component)
public:
    static constexpr int NoOverride = INT32_MIN;
    static MatchEffectsFactory* Instance() { return _instance.Get(); }

    virtual void CreateNormalMatchEffect(Vector3 pos, PieceType pieceType, bool doColorMatchParticles) = 0;
    virtual void CreatePowerupFormedEffect(SceneObject& pieceTransform, int overrideLayer) = 0;
    virtual void CreateHelicopterExplosionEffect(Vector3 pos) = 0;
    virtual void CreateHelicopterCrashEffect(Vector3 pos) = 0;
    virtual void CreateDiscoExplosionEffect(Vector3 pos) = 0;
    virtual PowerupGlow* CreatePowerupGlowEffect(SceneObject& targetParent) = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<MatchEffectsFactory> _instance;
};

}
