/*
 * Gives match effects the look of a piece type and starts them by switching on their children. The
 * look has to be set before the children start, so Init comes before Play, except in the
 * recolorer, whose Init does both. Each effect destroys itself once it has no children left.
 */
#include "match3/Effects/MatchEffect.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"

namespace Match3 {

void MatchEffect::Play() {
    for (SceneObject* child : Owner().Children()) child->SetActive(true);
}

void MatchEffect::OnFrame() {
    // Children that are switched off still count, so an effect waiting for Play is not ended
    // early.
    if (Owner().ChildCount() == 0) Owner().Destroy();
}

void NormalMatchEffect::Init(PieceType pieceType, bool doColorMatchParticles) {
    const auto info = std::find_if(_normalMatchInfos.begin(), _normalMatchInfos.end(),
                                   [=](const auto& candidate) { return candidate._pieceType == pieceType; });
    if (pieceType == PieceType::NONE || info == _normalMatchInfos.end()) return;
    _brokenPiecesSystem->SetSprite(info->_sprite);
    if (_firstMoment != nullptr) _firstMoment->SetSprite(info->_sprite);
    // An empty list of shades leaves the scraps as the template has them.
    if (_scrapsSystem != nullptr && !info->_shades.empty()) _scrapsSystem->SetStartColors(info->_shades);
    // The halo is coloured only if the caller asks for it and this effect does not refuse.
    if (doColorMatchParticles && !ignoreColorMatchParticles) _haloRenderer->SetStartColor(info->_color);
}

void PieceTypeParticleRecolorer::Init(PieceType colorType) {
    for (const PieceTypeParticleRecolorInfo& info : _recolorInfos) {
        const auto pair = std::find_if(info.EffectsLibrary.begin(), info.EffectsLibrary.end(),
                                       [=](const auto& entry) { return entry.PieceType == colorType; });
        for (ParticleEffect* particles : info.ParticlesToRecolor) {
            // The colour is set before playing, so the first particles have it. A type missing
            // from the library still plays, in the template's colour.
            if (pair != info.EffectsLibrary.end()) particles->SetStartColor(pair->Color);
            particles->Play();
        }
    }
}

DESCRIBE(MatchEffect) {}
DESCRIBE(PieceTypeNormalMatchInfo) {
    Field<&Self::_pieceType>();
    Field<&Self::_sprite>();
    Field<&Self::_color>();
    Field<&Self::_shades>();
}
DESCRIBE(NormalMatchEffect) {
    Field<&Self::_normalMatchInfos>();
    Field<&Self::_brokenPiecesSystem>();
    Field<&Self::_haloRenderer>();
    Field<&Self::_scrapsSystem>();
    Field<&Self::_firstMoment>();
    Field<&Self::ignoreColorMatchParticles>();
}
DESCRIBE(PowerupFormMatchEffect) {
    Field<&Self::sortingGroup>();
}
DESCRIBE(PieceTypeParticleRecolorInfo) {
    Field<&Self::EffectsLibrary>();
    Field<&Self::ParticlesToRecolor>();
}
DESCRIBE(PieceTypeParticleRecolorer) {
    Field<&Self::_recolorInfos>();
}

}
