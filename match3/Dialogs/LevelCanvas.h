#pragma once
#include "engine/UI/Canvas.h"
#include "engine/View/Camera.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"

namespace Match3::LevelCanvas {

// Puts the canvas into the level's view, among what else lies there.
inline void ShowInLevel(Canvas& canvas) {
    const Board* board = Board::Instance();
    Camera* top = board != nullptr ? board->GetBoardView().GetTopCamera() : nullptr;
    canvas.SetKind(CanvasKind::Camera);
    canvas.SetWorldCamera(top != nullptr ? top : Camera::Main());
}

}
