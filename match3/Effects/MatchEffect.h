#pragma once
#include "engine/Effects/ParticleEffect.h"
#include "engine/View/Layered.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
class SpriteRenderer;
}

namespace Match3 {

// An effect made of child objects that end by themselves. It ends with the last of them.
class MatchEffect : public Component {
    DESCRIBED(MatchEffect, Component)
public:
    void Play(); // shows the children

protected:
    void OnFrame() override;
};

struct PieceTypeNormalMatchInfo {
    RECORD(PieceTypeNormalMatchInfo)
    PieceType _pieceType = PieceType::NONE;
    Ref<Sprite> _sprite;        // of the fragments
    Color _color;               // of the halo
    std::vector<Color> _shades; // of the scraps
};

// A matched piece breaks into bits of itself, in its own colour.
class NormalMatchEffect : public MatchEffect {
    DESCRIBED(NormalMatchEffect, MatchEffect)
public:
    // Before Play. A type that is not listed keeps the look of the template.
    void Init(PieceType pieceType, bool doColorMatchParticles);

private:
    std::vector<PieceTypeNormalMatchInfo> _normalMatchInfos;
    Ref<ParticleEffect> _brokenPiecesSystem, _haloRenderer, _scrapsSystem;
    Ref<SpriteRenderer> _firstMoment; // takes the piece's place until the particles are seen, a frame later
    bool ignoreColorMatchParticles = false; // the halo keeps its colour
};

class PowerupFormMatchEffect : public MatchEffect {
    DESCRIBED(PowerupFormMatchEffect, MatchEffect)
public:
    void Init(int sortingOrder) { sortingGroup->SetSortingOrder(sortingOrder); }

private:
    Ref<SortingGroup> sortingGroup;
};

struct PieceTypeParticleRecolorInfo {
    RECORD(PieceTypeParticleRecolorInfo)
    std::vector<PieceTypeColorPair> EffectsLibrary;
    std::vector<Ref<ParticleEffect>> ParticlesToRecolor;
};

// Of obstacles that burst in a colour of their own.
class PieceTypeParticleRecolorer : public MatchEffect {
    DESCRIBED(PieceTypeParticleRecolorer, MatchEffect)
public:
    void Init(PieceType colorType); // and plays

private:
    std::vector<PieceTypeParticleRecolorInfo> _recolorInfos;
};

}
