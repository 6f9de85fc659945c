/*
 * Makes each effect by copying a template from the current game mode's settings, which are read
 * anew at every call. A missing template means no effect and no error. The methods differ mainly
 * in what the copy hangs from, and so in what it moves with.
 */
#include "match3/Effects/MatchEffectsFactory.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/Effects/MatchEffect.h"
#include "match3/GameMode/GameModeBase.h"

namespace Match3 {

namespace {

const Match3GameSettings& Settings() {
    return GameModeBase::Instance()->GameSettings();
}

SceneObject* Place(const SceneObject* source, SceneObject* parent, Vector3 pos) {
    return source != nullptr ? Instantiate(*source, CopyOptions{.parent = parent, .position = pos}) : nullptr;
}

}

void MatchEffectsFactory::CreateNormalMatchEffect(Vector3 pos, PieceType pieceType,
                                                  bool doColorMatchParticles) {
    const NormalMatchEffect* source = Settings().NormalMatchEffectTemplate;
    if (source == nullptr) return;
    NormalMatchEffect* effect =
        Instantiate(*source, CopyOptions{.parent = _matchEffectsParent, .position = pos});
    // Init first: Play switches on the children, which should start with the right look.
    effect->Init(pieceType, doColorMatchParticles);
    effect->Play();
}

void MatchEffectsFactory::CreatePowerupFormedEffect(SceneObject& pieceTransform, int overrideLayer) {
    const PowerupFormMatchEffect* source = Settings().PowerupMatchEffectTemplate;
    if (source == nullptr) return;
    // The copy hangs from the piece's object and so moves with it.
    PowerupFormMatchEffect* effect = Instantiate(*source, &pieceTransform);
    // NoOverride is the lowest int, which leaves 0 and negative layers free for use as real
    // values.
    if (overrideLayer != NoOverride) effect->Init(overrideLayer);
    effect->Play();
}

void MatchEffectsFactory::CreateHelicopterExplosionEffect(Vector3 pos) {
    // No parent here, unlike the crash effect below.
    Place(Settings().HelicopterExplosionEffectTemplate, nullptr, pos);
}

void MatchEffectsFactory::CreateHelicopterCrashEffect(Vector3 pos) {
    Place(Settings().HelicopterCrashEffectTemplate, _matchEffectsParent, pos);
}

void MatchEffectsFactory::CreateDiscoExplosionEffect(Vector3 localPos) {
    SceneObject* effect = Place(Settings().DiscoExplosionEffectTemplate, _matchEffectsParent, {});
    // The position is relative to the parent, so it is set after the copy has been attached.
    if (effect != nullptr) effect->SetLocalPosition(localPos);
}

// The caller gets the effect to keep hold of, or null if the settings have no template.
Effect* MatchEffectsFactory::CreatePowerupGlowEffect(SceneObject& targetParent) {
    const Effect* source = Settings().PowerupGlowEffectTemplate;
    return source != nullptr ? Instantiate(*source, &targetParent) : nullptr;
}

DESCRIBE(MatchEffectsFactory) {
    Field<&Self::_matchEffectsParent>();
}

}
