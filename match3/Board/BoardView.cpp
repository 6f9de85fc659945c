/*
 * Places the grid on the screen, sizes the cameras for it, and holds the layers that pieces and
 * powerups move through. The layers double as state: whether powerups fire or obstacles explode is
 * read from the number of children, so moving an object into a layer or destroying it changes what
 * Board::IsBoardAtRest answers. A board hidden by HideBoard comes back at the end of the routine
 * that SetTileBorders starts.
 */
#include "match3/Board/BoardView.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/View/Camera.h"
#include "engine/View/Screen.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Board/TileBorder.h"
#include "match3/Effects/ShakeTransformEffect.h"
#include "match3/GameMode/GameModeBase.h"

namespace Match3 {

// ---- where things lie

Vector2 BoardView::GetTileRestPos(Vector2Int tile) const {
    // With tiles 1 wide and a spacing of 0.1, column 3 has its middle at 0.5 + 1.1 * 3 = 3.8.
    return {_tileWidth * 0.5f + (_tileWidth + _tileSpacingX) * float(tile.x),
            _tileHeight * 0.5f + (_tileHeight + _tileSpacingY) * float(tile.y)};
}

void BoardView::ZoomCamera() {
    // For the largest board, so that pieces are as large in one level as in the next.
    const Vector2Int most = GameModeBase::Instance()->GameSettings().MaxBoardSize;
    // A row of n tiles has only n - 1 gaps.
    const Vector2 extent(_tileWidth * float(most.x) + _tileSpacingX * float(most.x - 1),
                         _tileHeight * float(most.y) + _tileSpacingY * float(most.y - 1));
    const Vector2 screen = Screen::Size();
    // The axis that needs more world units per pixel of its share sets the zoom, so the other one
    // fits too. A camera's size is half the height it sees: for an extent of 9 by 9 on 1080 x 1920
    // with a full-screen rect, the width decides and gives 1920 / 1080 * 9 * 0.5 = 8, which shows
    // 16 by 9 units.
    const bool widthDecides =
        extent.x / (_boardRect.width * screen.x) > extent.y / (_boardRect.height * screen.y);
    // A little more than half leaves a margin over and under the board.
    const float size = widthDecides ? screen.y / screen.x * extent.x * 0.5f / _boardRect.width
                                    : 0.535f * extent.y / (_boardRect.height * Screen::SafeArea().height);
    for (Camera* camera : _camerasToScale) camera->SetSize(size);
}

void BoardView::CenterOnCamera() {
    // Must come first, since the offset below is worked out from the camera's new size.
    ZoomCamera();
    const float width = _tileWidth * float(_board->Width()) + _tileSpacingX * float(_board->Width() - 1);
    const float height = _tileHeight * float(_board->Height()) + _tileSpacingY * float(_board->Height() - 1);
    // The grid's origin is its lower left corner, so half its extent is taken off to put its
    // middle on the parent.
    _centeringParent->SetLocalPosition({-0.5f * width, -0.5f * height});
    const Camera* camera = Camera::Main();
    if (camera == nullptr) return;
    const Vector2 screen = Screen::Size(), center = _boardRect.Center() - Vector2(0.5f, 0.5f);
    // Turns shares of the screen into world units. With a size of 8, a rect centred at 0.6 of the
    // height lifts the board by 0.1 * 16 = 1.6.
    Owner().SetLocalPosition(Vector2(center.x * screen.x / screen.y, center.y) * (2 * camera->Size()));
}

Camera* BoardView::GetTopCamera() const {
    return _topCamera;
}

int BoardView::GetUISortingLayer() const {
    return _mainUICanvas != nullptr ? _mainUICanvas->SortingLayerId() : DrawLayer::NotSet;
}

// ---- layers

void BoardView::Move(SceneObject& child, SceneObject* layer) {
    // Keeps the child's place in the world, so it does not jump when it changes layers.
    child.SetParent(layer, Placement::KeepWorld);
}

// Powerups that are still forming are not counted here; FormingPowerups tells of them.
bool BoardView::HasFiringPowerups() const {
    return FiringNonDiscoPowerups() || FiringDiscoPowerups() ||
           _powerupParent->ChildCount() > PermanentPowerupChildren;
}

SceneObject& BoardView::AddBusyMark() {
    SceneObject& mark = *SceneObject::Create("Busy");
    // An empty object is enough, because HasExplodingObstacles only counts children.
    AddChildToExplodingObstaclesParent(mark);
    return mark;
}

void BoardView::ClearGrid() {
    for (SceneObject* group : _gridParent->Children()) group->DestroyChildren();
    // The permanent children come first and stay. With five children, the one at index 3 is
    // destroyed twice over, which relies on Destroy taking it out of the list at once.
    while (_powerupParent->ChildCount() > PermanentPowerupChildren)
        _powerupParent->Child(PermanentPowerupChildren)->Destroy();
}

void BoardView::AddUniqueObjectToBoard(const SceneObject& blueprint, const std::string& name) {
    if (_centeringParent->FindChild(name) != nullptr) return;
    SceneObject* copy =
        Instantiate(blueprint, CopyOptions{.parent = _centeringParent, .position = Vector3()});
    // The check above finds the copy by this name next time.
    copy->SetName(name);
}

// ---- showing

void BoardView::Shake() {
    if (_shaker != nullptr) _shaker->Begin();
}

void BoardView::InitialShowUI() {
    if (_mainUIAnimator != nullptr)
        _mainUIAnimator->SetBool(NameOf(MainUIAnimationStates::INITIAL_SHOW), true);
}

void BoardView::TriggerUI(MainUIAnimationStates state) {
    if (_mainUIAnimator != nullptr) _mainUIAnimator->SetTrigger(NameOf(state));
}

void BoardView::HideBoard() {
    _doResetPosition = true;
    _defaultPosition = Owner().Position();
    Owner().SetPosition({_defaultPosition.x, _defaultPosition.y, 1000});
}

void BoardView::SetTileBorders() {
    StartRoutine(GenerateTileBorders());
}

Routine BoardView::GenerateTileBorders() {
    // A copy, because Init may rebuild the board's own list during the wait for the next frame.
    const std::vector<Ref<Tile>> tiles = _board->GetAllTiles();
    for (Tile* tile : tiles) tile->SetBorder();
    for (Tile* tile : tiles) {
        if (TileBorder* border = tile->GetBorder()) border->AdjustCorner();
    }
    co_await NextFrame();
    for (Tile* tile : tiles) { // some may have gone with a retry
        if (TileBorder* border = tile != nullptr ? tile->GetBorder() : nullptr) {
            border->GenerateLines(!tile->IsMissingTile());
        }
    }
    // The flag is cleared as it is read, so building borders again without HideBoard leaves the
    // board where it is.
    if (std::exchange(_doResetPosition, false)) Owner().SetPosition(_defaultPosition);
}

DESCRIBE(BoardView) {
    Field<&Self::_board>();
    Field<&Self::_tileWidth>();
    Field<&Self::_tileHeight>();
    Field<&Self::_tileSpacingX>();
    Field<&Self::_tileSpacingY>();
    Field<&Self::_boardRect>();
    Field<&Self::_centeringParent>();
    Field<&Self::_formingPowerupsParent>();
    Field<&Self::_firingNonDiscoPowerupsParent>();
    Field<&Self::_firingDiscoPowerupsParent>();
    Field<&Self::_explodingObstaclesParent>();
    Field<&Self::_powerupParent>();
    Field<&Self::_piecesParent>();
    Field<&Self::_gridParent>();
    Field<&Self::_shaker>();
    Field<&Self::_camerasToScale>();
    Field<&Self::_topCamera>();
    Field<&Self::_mainUICanvas>();
    Field<&Self::_mainUIAnimator>();
}

}
