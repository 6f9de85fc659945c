#pragma once
#include "engine/Scene/Component.h"
#include "match3/Pieces/PieceType.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
}

namespace Match3 {

class Match;
class Piece;
class VariantExplodeAnimationSystem;

// How a piece of one type looks, which tiles it covers and how it takes hits. Every piece has one for each
// type and keeps exactly one of them active. Colours and powerups use this class itself, most obstacle pieces
// a subclass.
class PieceVariant : public Component {
    DESCRIBED(PieceVariant, Component)
public:
    static constexpr int ROCKET_BOMB_COMBO_HIT_LIMIT = 2;
    enum class RocketBombHitStatus { HIT, NO_HIT, NOT };

    Match3::PieceType PieceType = Match3::PieceType::NONE;
    bool FallsDiagonally = true;
    bool MatchOnAdjacent = false; // a match beside it hits it
    bool IsSwipable = true;
    int HitsRemaining = 1;

    int Width() const { return _width; }
    int Height() const { return _height; }
    const std::vector<Vector2Int>& PieceShapeOffsets() const;
    Match3::Piece* GetPiece() const;

    // What the level file says of this one piece.
    virtual void SetExtraDetails(int startState, const std::vector<std::string>& extraDetails) {}
    virtual void OnSelected() {} // the piece has just taken this type
    // A hit arrives. True: the piece breaks now.
    virtual bool OnMatched(int numHits, Object* source, Match* match) { return true; }
    // Whether a match of this type may hit at all. Powerups don't ask.
    virtual bool IsValidMatch(Match3::PieceType matchedColor) { return true; }
    virtual bool CanBeHit() { return true; }
    virtual bool DoesDevalueHelicopterMultiTarget() { return true; }
    virtual bool HasBeenHit() const { return false; } // of one that forgets its hits
    // What plays while the piece goes; none: it goes at once.
    virtual VariantExplodeAnimationSystem* GetVariantExplodeAnimationSystem() { return nullptr; }
    virtual void OnSwapped(bool forceSwap) {}
    virtual void OnReachedRest() {}
    virtual void OnFalling() {}
    virtual bool IsIndestructible() { return false; }

protected:
    void OnCreated() override;

    // For those that count their hits: one source or match hits a piece once, of a helicopter each arrival
    // counts, and a rocket-bomb's rockets share their hits.
    bool AcceptHit(Object* source, const Match* match);
    void TryAddToHitters(const Object& source) { _hitters[source.Id()]++; }
    bool DefaultCheckForAllowHit(Object& source);
    RocketBombHitStatus HandleRocketBombHits(Object& source);
    bool IsAdjacent(Vector2Int origin) const;
    // For those that the bottom of the board collects: nothing but holes lies below that many of its columns,
    // and nothing keeps it.
    bool HasReachedBottom(int columns = 1) const;
    bool IsShut() const;                           // a chain or a curtain keeps it as it is
    void FitCollider(int width, int height) const; // for one that covers so many tiles

    int _width = 1, _height = 1;
    std::vector<Vector2Int> _pieceShape; // empty: its own tile alone
    std::vector<uint64_t> _matches;      // that have hit it already, by id
    std::map<uint64_t, int> _hitters;    // every source by id, and how often it hit
    mutable Ref<Match3::Piece> _piece;
};

// The animation that plays while a broken piece goes. The piece may be destroyed when the animator enters the
// state with the number EXPLODE_STATE.
class VariantExplodeAnimationSystem : public Component {
    DESCRIBED(VariantExplodeAnimationSystem, Component)
public:
    static constexpr std::string_view START_TRIGGER_NAME = "START";

    virtual void StartAnimator();
    virtual void AddListenerToExplode(std::function<void()> action);
    virtual void PlaySound() = 0;

protected:
    int EXPLODE_STATE = 0;
    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    std::string _customMatchSoundId; // in place of the usual one
};

}
