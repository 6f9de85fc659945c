#pragma once
#include "match3/Pieces/PieceVariant.h"

namespace Engine {
class SpriteRenderer;
struct Sprite;
}

namespace Match3 {

// A piece that takes several hits and looks worse after each. Those in this file differ only in sounds, but for the rock.
class MultiHitPieceVariant : public PieceVariant {
    DESCRIBED(MultiHitPieceVariant, PieceVariant)
public:
    static constexpr std::string_view RUN_TRIGGER = "RUN";

    void OnSelected() override { HitsRemaining = _numHits; } // a hit may come in the same step
    bool OnMatched(int numHits, Object* source, Match* match) override;

protected:
    // The hit with its picture and effect, where it is one that counts.
    bool CountHit(int numHits, Object* source, const Match* match);
    virtual void IncrementSprite();
    virtual std::string_view HitTrigger() const { return RUN_TRIGGER; }

    int _numHits = 2;
    std::vector<Ref<Sprite>> _visualsList;         // by the hits taken; the first is never shown
    std::vector<Ref<SceneObject>> _matchParticles; // of the first hit, the second ...
    Ref<SpriteRenderer> _rend;
    Ref<Animator> _animator;
    bool _changeSpriteThroughAnimation = false; // then the animator changes the picture
    int _particleHitCounter = 0;
    std::string _hitSoundKey, _matchSoundKey;
};

class VasePieceVariant : public MultiHitPieceVariant {
    DESCRIBED(VasePieceVariant, MultiHitPieceVariant)
protected:
    void OnCreated() override;
};

class OysterPieceVariant : public MultiHitPieceVariant {
    DESCRIBED(OysterPieceVariant, MultiHitPieceVariant)
protected:
    void OnCreated() override;
};

class PumpkinPieceVariant : public MultiHitPieceVariant {
    DESCRIBED(PumpkinPieceVariant, MultiHitPieceVariant)
protected:
    void OnCreated() override;
};

class SoapPieceVariant : public MultiHitPieceVariant {
    DESCRIBED(SoapPieceVariant, MultiHitPieceVariant)
protected:
    void OnCreated() override;
};

class TreasureBottlePieceVariant : public MultiHitPieceVariant {
    DESCRIBED(TreasureBottlePieceVariant, MultiHitPieceVariant)
protected:
    void OnCreated() override;
};

// First powerups must crack the rock; what is left of it takes hits of any kind.
class RockGemPieceVariant : public MultiHitPieceVariant {
    DESCRIBED(RockGemPieceVariant, MultiHitPieceVariant)
public:
    void OnSelected() override { HitsRemaining = _numBurstHits + _numMatchHits; }
    bool IsValidMatch(Match3::PieceType matchedColor) override;

protected:
    void OnCreated() override;

private:
    int _numBurstHits = 1, _numMatchHits = 1;
};

}
