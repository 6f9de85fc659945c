#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Pieces/PieceType.h"

namespace Engine {
class Effect;
}

namespace Match3 {

// Makes the effects of matches from the templates of the level's settings. They follow what the pieces and
// powerups decide, and end by themselves. A level may do without the factory, and without any of the
// templates.
class MatchEffectsFactory : public Component {
    DESCRIBED(MatchEffectsFactory, Component)
public:
    static constexpr int NoOverride = INT32_MIN;
    static MatchEffectsFactory* Instance() { return _instance.Get(); }

    void CreateNormalMatchEffect(Vector3 pos, PieceType pieceType, bool doColorMatchParticles);
    void CreatePowerupFormedEffect(SceneObject& pieceTransform, int overrideLayer);
    void CreateHelicopterExplosionEffect(Vector3 pos);
    void CreateHelicopterCrashEffect(Vector3 pos);
    void CreateDiscoExplosionEffect(Vector3 localPos);
    Effect* CreatePowerupGlowEffect(SceneObject& targetParent);

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<MatchEffectsFactory> _instance;
    Ref<SceneObject> _matchEffectsParent;
};

}
