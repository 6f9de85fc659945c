#pragma once
#include "engine/Scene/Component.h"
#include "match3/Board/Directions.h"
#include "match3/Obstacles/ObstacleType.h"

namespace Match3 {

class Match;
class Obstacle;
class Piece;
class TileBorder;
class TileHintController;

// One cell of the board: at most one piece and, in the order in which they came, its obstacles. TileFactory
// makes it. It passes hits on to its obstacles and never moves or breaks a piece.
class Tile : public Component {
    DESCRIBED(Tile, Component)
public:
    Vector2Int BoardPos() const { return _boardPos; }
    void SetBoardPos(Vector2Int pos) { _boardPos = pos; }
    Piece* GetPiece() const;
    void SetPiece(Piece* piece);

    bool IsMissingTile() const { return _isMissingTile; }
    void SetMissingTile(bool isMissing);
    // Whether a piece may come to lie here, by falling or by a swap: not in a hole, not in what blocks falling,
    // and not where a spawner stands.
    bool CanHoldPiece() const;
    // Something that flies is to land here, so nothing may fall in.
    bool IsClaimedByFlyingGem = false;
    bool IsClaimedBySpawningGem = false;

    float StretchAmount() const { return _stretchAmount; }
    void StretchImage(); // upwards, under an open top
    void HideImage();
    void ToggleMask(bool isOn);
    void SetBorder();
    TileBorder* GetBorder() const;

    bool HasObstacle() const { return !_obstacles.empty(); }
    bool HasObstacle(ObstacleType type) const { return GetObstacle(type) != nullptr; }
    Obstacle* GetObstacle(ObstacleType type) const;
    const std::vector<Ref<Obstacle>>& GetObstacles() const { return _obstacles; }
    void AddObstacle(Obstacle& obstacle);
    void RemoveObstacle(Obstacle& obstacle);
    void RemoveObstacle(ObstacleType type);
    bool ObstacleBlocksFalling() const {
        return !_obstacles.empty() && GetTopFallBlockingObstacle() != nullptr;
    }
    bool ObstacleBlocksMatching() const {
        return !_obstacles.empty() && GetTopMatchBlockingObstacle() != nullptr;
    }
    Obstacle* GetTopFallBlockingObstacle() const;
    Obstacle* GetTopMatchBlockingObstacle() const;
    // The one that is hit first: what blocks matching, else what blocks falling, else the oldest, jelly last.
    Obstacle* GetObstacleOnTop() const;
    void MatchObstacles(Object* source, int numHits);
    void MatchAllObstacles(Object* source, int numHits);
    void MatchObstaclesAdjacent(Match* match, int numHits);

    // What a match asks of the tiles above it. Unlike the board's own question it does not care what moves
    // here where nothing more can come.
    bool IsAtRest() const;

    // Nothing happens in levels without hints.
    void BuildHintBorders(const std::vector<Tile*>& tiles);
    void TogglePieceHighlight(bool turnOn);
    void ShimmyPiece(Directions direction);
    void TurnOffHintEffects();

protected:
    void OnStarted() override;

private:
    TileHintController* Hints() const;

    Vector2Int _boardPos;
    Ref<Piece> _piece;
    std::vector<Ref<Obstacle>> _obstacles;
    bool _isMissingTile = false;
    Ref<SceneObject> _image;
    float _stretchAmount = 0.2f; // in board units
    Ref<TileBorder> _tileBorder;
    Ref<SceneObject> _spriteMask;
    Ref<TileHintController> _hintController;
};

}
