#pragma once
#include "engine/Scene/Component.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class FlyToGoalUI;

struct FlyingPieceUIInfo {
    RECORD(FlyingPieceUIInfo)
    Match3::PieceType PieceType = Match3::PieceType::NONE;
    Ref<Engine::SceneObject> SceneObject;
    Vector2 StartSize{-1000, -1000}; // else that of the template stays

    bool IsDefaultStartSize() const { return StartSize == Vector2(-1000, -1000); }
};

// A matched piece on its way to its goal's display.
class FlyingPieceUI : public Component {
    DESCRIBED(FlyingPieceUI, Component)
public:
    void Init(PieceType pieceType); // and takes off

private:
    Ref<FlyToGoalUI> _flyToUI;
    std::vector<FlyingPieceUIInfo> _visuals;
};

}
