#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
class Camera;
class Canvas;
}

namespace Match3 {

class Board;
class ShakeTransformEffect;

// The board on the screen: where each tile lies, how the cameras see it, and the layers into which pieces and
// powerups move while something happens to them. Objects in the firing layers keep the board from resting.
// All layers share one origin and scale, since pieces move in local coordinates.
class BoardView : public Component {
    DESCRIBED(BoardView, Component)
public:
    enum class MainUIAnimationStates { NONE, INITIAL_SHOW, HIDEBOTTOM, HIDETOP, SHOWBOTTOM, SHOWTOP };

    // The middle of that cell; the grid's lower left corner is the origin.
    Vector2 GetTileRestPos(Vector2Int tile) const;
    void CenterOnCamera();
    // The same for every level.
    void ZoomCamera();
    Camera* GetTopCamera() const;
    int GetUISortingLayer() const; // DrawLayer::NotSet without a canvas

    void AddChildToFormingPowerups(SceneObject& child) { Move(child, _formingPowerupsParent); }
    void AddChildToFiringNonDiscoPowerups(SceneObject& child) { Move(child, _firingNonDiscoPowerupsParent); }
    void AddChildToFiringDiscoPowerups(SceneObject& child) { Move(child, _firingDiscoPowerupsParent); }
    void AddChildToPiecesParent(SceneObject& child) { Move(child, _piecesParent); }
    void AddChildToPowerupParent(SceneObject& child) { Move(child, _powerupParent); }
    void AddChildToExplodingObstaclesParent(SceneObject& child) { Move(child, _explodingObstaclesParent); }
    // For an obstacle that is at work where it stands: the board does not rest before the mark is destroyed.
    SceneObject& AddBusyMark();

    bool HasFiringPowerups() const;
    bool FiringNonDiscoPowerups() const { return HasChildren(_firingNonDiscoPowerupsParent); }
    bool FiringDiscoPowerups() const { return HasChildren(_firingDiscoPowerupsParent); }
    bool FormingPowerups() const { return HasChildren(_formingPowerupsParent); }
    bool HasExplodingObstacles() const { return HasChildren(_explodingObstaclesParent); }

    void Shake();
    void ClearGrid();
    // Once for each name.
    void AddUniqueObjectToBoard(const SceneObject& blueprint, const std::string& name);

    void InitialShowUI();
    void HideBottomUI() { TriggerUI(MainUIAnimationStates::HIDEBOTTOM); }
    void HideTopUI() { TriggerUI(MainUIAnimationStates::HIDETOP); }
    void ShowBottomUI() { TriggerUI(MainUIAnimationStates::SHOWBOTTOM); }
    void ShowTopUI() { TriggerUI(MainUIAnimationStates::SHOWTOP); }
    // Out of sight until the borders are built.
    void HideBoard();
    void SetTileBorders();

private:
    // More children than these in the powerup layer are powerups that still fly.
    static constexpr int PermanentPowerupChildren = 3;

    static void Move(SceneObject& child, SceneObject* layer);
    static bool HasChildren(const SceneObject* layer) { return layer->ChildCount() > 0; }
    void TriggerUI(MainUIAnimationStates state);
    Routine GenerateTileBorders();

    Ref<Board> _board;
    float _tileWidth = 1, _tileHeight = 1, _tileSpacingX = 0, _tileSpacingY = 0;
    Rect _boardRect{0, 0, 1, 1}; // the board's place, in shares of the screen
    Ref<SceneObject> _centeringParent;
    Ref<SceneObject> _formingPowerupsParent, _firingNonDiscoPowerupsParent, _firingDiscoPowerupsParent;
    Ref<SceneObject> _explodingObstaclesParent, _powerupParent, _piecesParent, _gridParent;
    Ref<ShakeTransformEffect> _shaker;
    std::vector<Ref<Camera>> _camerasToScale;
    Ref<Camera> _topCamera;
    Ref<Canvas> _mainUICanvas;
    Ref<Animator> _mainUIAnimator;
    Vector3 _defaultPosition;
    bool _doResetPosition = false;
};

}
