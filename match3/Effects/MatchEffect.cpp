#include "match3/Effects/MatchEffect.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"

namespace Match3 {

void MatchEffect::Play() {
    for (SceneObject* child : Owner().Children()) child->SetActive(true);
}

void MatchEffect::OnFrame() {
    if (Owner().ChildCount() == 0) Owner().Destroy();
}

void NormalMatchEffect::Init(PieceType pieceType, bool doColorMatchParticles) {
    const auto info = std::find_if(_normalMatchInfos.begin(), _normalMatchInfos.end(),
                                   [=](const auto& candidate) { return candidate._pieceType == pieceType; });
    if (pieceType == PieceType::NONE || info == _normalMatchInfos.end()) return;
    _brokenPiecesSystem->SetSprite(info->_sprite);
    if (_firstMoment != nullptr) _firstMoment->SetSprite(info->_sprite);
    if (_scrapsSystem != nullptr && !info->_shades.empty()) _scrapsSystem->SetStartColors(info->_shades);
    if (doColorMatchParticles && !ignoreColorMatchParticles) _haloRenderer->SetStartColor(info->_color);
}

void PieceTypeParticleRecolorer::Init(PieceType colorType) {
    for (const PieceTypeParticleRecolorInfo& info : _recolorInfos) {
        const auto pair = std::find_if(info.EffectsLibrary.begin(), info.EffectsLibrary.end(),
                                       [=](const auto& entry) { return entry.PieceType == colorType; });
        for (ParticleEffect* particles : info.ParticlesToRecolor) {
            if (pair != info.EffectsLibrary.end()) particles->SetStartColor(pair->Color);
            particles->Play();
        }
    }
}

DESCRIBE(MatchEffect) {}
DESCRIBE(PieceTypeNormalMatchInfo) {
    Field("_pieceType", &Self::_pieceType);
    Field("_sprite", &Self::_sprite);
    Field("_color", &Self::_color);
    Field("_shades", &Self::_shades);
}
DESCRIBE(NormalMatchEffect) {
    Field("_normalMatchInfos", &Self::_normalMatchInfos);
    Field("_brokenPiecesSystem", &Self::_brokenPiecesSystem);
    Field("_haloRenderer", &Self::_haloRenderer);
    Field("_scrapsSystem", &Self::_scrapsSystem);
    Field("_firstMoment", &Self::_firstMoment);
    Field("ignoreColorMatchParticles", &Self::ignoreColorMatchParticles);
}
DESCRIBE(PowerupFormMatchEffect) {
    Field("sortingGroup", &Self::sortingGroup);
}
DESCRIBE(PieceTypeParticleRecolorInfo) {
    Field("EffectsLibrary", &Self::EffectsLibrary);
    Field("ParticlesToRecolor", &Self::ParticlesToRecolor);
}
DESCRIBE(PieceTypeParticleRecolorer) {
    Field("_recolorInfos", &Self::_recolorInfos);
}

}
