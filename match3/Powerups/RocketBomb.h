#pragma once
#include "engine/Scene/Component.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
class Animator;
class SortingGroup;
}

namespace Match3 {

class Piece;
class Tile;

// A rocket and a bomb run into each other; where they meet, three rows and three columns of rockets go off.
class RocketBomb : public Component {
    DESCRIBED(RocketBomb, Component)
public:
    // The runs are named like the animator's triggers; DONE is the number of its last state.
    enum class AnimationState {
        NONE,
        LEFT_TO_RIGHT_RUN,
        RIGHT_TO_LEFT_RUN,
        TOP_TO_BOTTOM_RUN,
        BOTTOM_TO_TOP_RUN,
        DONE
    };

    void Init(Tile& powerTile, Piece& matchedPiece);
    // Whichever comes to the front: 0 the upper or left one.
    void SetSortingGroupLayers(int bottomRightOnTop);

protected:
    void OnCreated() override;

private:
    void CreatePowerups();

    Ref<Animator> _animator;
    Ref<SortingGroup> _topLeftSortingGroup, _bottomRightSortingGroup;
    int _topLayerValue = 1, _botLayerValue = 0;
    std::vector<PieceTypeSceneObjectPair> _topLeftVisualObjects, _bottomRightVisualObjects;
    Vector2Int _boardPos;
};

}
