#pragma once
#include "match3/Board/TileBorder.h"

namespace Engine {
class HitBox;
class SpriteRenderer;
}

namespace Match3 {

// One corner of a tile's border: a picture, a hit box for the lines that look for a corner, and the places
// where its own lines begin.
class TileBorderCorner : public Component {
    DESCRIBED(TileBorderCorner, Component)
public:
    using CornerType = TileBorder::CornerType;
    using DrawDirection = TileBorder::DrawDirection;
    struct DrawPoint {
        RECORD(DrawPoint)
        DrawDirection Direction = DrawDirection::UP;
        Ref<SceneObject> Point;
    };

    TileBorder* BorderManager() const { return _borderManager; }
    CornerType GetCornerType() const { return _cornerType; }
    const std::vector<DrawPoint>& GetDrawPoints() const { return _drawPoints; }
    SceneObject* GetDrawPoint(DrawDirection direction) const;
    void RemoveDrawPoint(DrawDirection direction); // no line will start that way
    // Where the edge goes on for who walks round the board clockwise.
    DrawDirection ClockwiseDirection() const;
    bool IsFlipped() const { return _isFlipped; }

    void Show() { Owner().SetActive(true); }
    void Hide() { Owner().SetActive(false); }
    void FlipXY(); // inside out
    // Into the middle of a hole, since the edge belongs to the tiles round it.
    void Pinch(float stretchAmount, bool doGrowTopBorders);
    void GrowScale(Vector3 growVector);
    void ShowBacking(bool showOnlyBacking);

protected:
    void OnCreated() override;

private:
    static constexpr float BASE_PIXEL_SIZE = 32; // for which the corners are drawn
    Vector2 Outward() const;                     // (-1, 1) at the top left
    float ToUnits(float pixels) const;

    Ref<TileBorder> _borderManager;
    CornerType _cornerType = CornerType::NONE;
    std::vector<DrawPoint> _drawPoints;
    Ref<SpriteRenderer> _myRenderer;
    Ref<HitBox> _myCollider;
    Ref<SceneObject> _cornerBacking; // fills what the round corner of a hole leaves open
    float _actualPixelSize = BASE_PIXEL_SIZE;
    bool _doAutospace = true; // it places itself outside its tile; else content has done it
    float _offset = 0;        // its size in board units
    bool _isFlipped = false;
};

}
