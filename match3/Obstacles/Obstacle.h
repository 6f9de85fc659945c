#pragma once
#include "common/Events/EventGoals.h"
#include "engine/Scene/Component.h"
#include "match3/Board/Directions.h"
#include "match3/Goals/GoalType.h"
#include "match3/Obstacles/ObstacleInfo.h"

namespace Match3 {

class Match;
class Tile;

// Everything that blocks, covers or lies under the pieces of one or more tiles. ObstacleFactory makes it from
// the template of its type; it removes itself when it has been hit often enough. Kinds override only what
// they need; SafeObstacle is the plainest example.
class Obstacle : public Component {
    DESCRIBED(Obstacle, Component)
public:
    virtual ObstacleType GetObstacleType() const { return _obstacleType; }
    virtual void SetObstacleType(ObstacleType type) { _obstacleType = type; }
    virtual PieceType GetColorType() const { return _colorType; }
    virtual void SetColorType(PieceType color) { _colorType = color; }
    virtual void SetIgnoreColorTypes(std::vector<PieceType> types) { _ignoreColorTypes = std::move(types); }
    virtual const std::vector<PieceType>& GetIgnoreColorTypes() const { return _ignoreColorTypes; }

    // A hit on one of its own tiles, and one from a match beside it.
    virtual void OnTileMatched(Object* source, int numHits) = 0;
    virtual void OnAdjacentTileMatched(Match* match, int numHits) = 0;
    virtual bool BlocksFalling() const = 0;
    virtual bool BlocksMatching() const { return false; }
    virtual ObstacleLayer GetObstacleLayer() const { return ObstacleLayer::NONE; }
    virtual void SetSettings(const ObstacleInfo& info);
    virtual bool CanBeHit() const { return true; }
    virtual bool CanBeDestroyed() const { return true; }
    virtual bool DoesDevalueHelicopterMultiTarget() const { return true; }
    virtual bool CanAlwaysBeTargetedByHelicopters() const { return false; }
    virtual DamageStates GetDamageState() const { return DamageState; }
    virtual bool IsValidSpawnLocation(const Tile& tile) const { return true; }
    virtual bool IsGrass() const { return false; }
    virtual bool IsStrip() const { return false; } // each hit frees a tile
    virtual void OnHit(int numHits) = 0;
    virtual void OnMatch() = 0; // it is done
    virtual void SpawnIn() {}   // it came during play
    // True when a rocket-bomb's rocket was dealt with, whether or not it did harm.
    virtual bool HandleRocketBombHits(Object* source);
    // Matches do nothing to it; it takes powerups and consumables.
    virtual bool YieldsOnlyToPowerups() const { return false; }
    // For who plans a move: whether a match of that colour beside it would do it any harm.
    virtual bool FeelsMatchBeside(PieceType color) const { return false; }
    // The goal that hits on it serve, and how much of that it still holds.
    virtual GoalType GetGoalType() const { return _goalType; }
    virtual int CountsLeft() const { return 1; }
    // Neither comes on its tiles when something breaks beside it.
    virtual bool BlocksGrassSpawning() const { return _blocksGrassSpawning; }
    virtual bool BlocksHoneySpawning() const { return _blocksHoneySpawning; }

    int HitsRemaining = 0;
    Directions Direction = Directions::NONE;
    std::vector<Ref<Tile>> Tiles; // the first is its anchor
    Match3::DamageStates DamageState = Match3::DamageStates::NONE;
    bool HideTile = false;

    int Width() const { return _width; }
    int Height() const { return _height; }
    bool UsesHelpers() const { return _usesHelpers; }
    bool DoPositionInCenter() const { return _doPositionInCenter; }
    Match3::Tile* GetTile() const;

protected:
    static bool IsPowerupOrConsumable(Object* source);
    // The usual rules for hits on its tiles and from the side. True: the caller deals the hit.
    bool AcceptsTileHit(Object* source);
    bool AcceptsSideHit(const Match* match);
    // One source hits an obstacle once, over all its tiles; of a helicopter each arrival counts.
    bool DefaultCheckForAllowHit(Object* source);
    void TryAddToHitters(const Object& source) { _hitters[source.Id()]++; }
    // One match hits an obstacle once from the side. True for the first time.
    bool TryAddMatch(const Match& match);
    bool IsAdjacent(Vector2Int origin) const;
    void CountGoal(int amount = 1) const; // in its colour
    void CountObstacleMatched();          // for live events
    void RemoveHelicopterTarget();
    void LeaveTiles();    // they are free, but it is still seen
    void TakeAway();      // off its tiles and out of the scene
    void CountAndLeave(); // the same at the end of a match
    void KeepBoardBusy(); // the board does not rest before it is gone
    // One for each tile but the first, in their order. The parent lies at the obstacle's own origin.
    template <class Helper>
    std::vector<Ref<Helper>> CreateHelpers(ObstacleType helperType, SceneObject* parent) {
        std::vector<Ref<Helper>> helpers;
        for (size_t i = 1; i < Tiles.size(); i++) {
            if (Helper* helper = As<Helper>(CreateHelper(helperType, i, parent))) helpers.push_back(helper);
        }
        return helpers;
    }
    // Which of the cells round one of its tiles it covers, by column and row.
    std::array<std::array<bool, 3>, 3> GetAdjacencyMatrix(const Match3::Tile& tile) const;

    ObstacleType _obstacleType = ObstacleType::NONE;
    PieceType _colorType = PieceType::NONE;
    GoalType _goalType = GoalType::NONE;
    int _width = 1, _height = 1;
    bool _doPositionInCenter = true;
    std::vector<PieceType> _ignoreColorTypes;
    int _rocketBombComboHitLimit = 2;
    bool _usesHelpers = false;
    std::map<uint64_t, int> _hitters; // by id, since sources go and addresses come again
    std::vector<uint64_t> _matches;

private:
    Obstacle* CreateHelper(ObstacleType helperType, size_t tileIndex, SceneObject* parent);

    Match3EventGoalTypes _eventGoal = Match3EventGoalTypes::None;
    bool _blocksGrassSpawning = false, _blocksHoneySpawning = false;
};

// Stands for a larger obstacle on its other tiles: hits go to the parent.
class HelperObstacle : public Obstacle {
    DESCRIBED(HelperObstacle, Obstacle)
public:
    Ref<Obstacle> ParentObstacle;

    ObstacleType GetObstacleType() const override { return ParentObstacle->GetObstacleType(); }
    PieceType GetColorType() const override { return ParentObstacle->GetColorType(); }
    const std::vector<PieceType>& GetIgnoreColorTypes() const override {
        return ParentObstacle->GetIgnoreColorTypes();
    }
    void OnTileMatched(Object* source, int numHits) override {
        ParentObstacle->OnTileMatched(source, numHits);
    }
    void OnAdjacentTileMatched(Match* match, int numHits) override {
        ParentObstacle->OnAdjacentTileMatched(match, numHits);
    }
    bool BlocksFalling() const override { return ParentObstacle->BlocksFalling(); }
    // Also asked after a hit that has ended the parent.
    bool BlocksMatching() const override {
        return ParentObstacle != nullptr && ParentObstacle->BlocksMatching();
    }
    bool FeelsMatchBeside(PieceType color) const override { return ParentObstacle->FeelsMatchBeside(color); }
    GoalType GetGoalType() const override { return ParentObstacle->GetGoalType(); }
    int CountsLeft() const override { return 0; }
    bool BlocksGrassSpawning() const override { return ParentObstacle->BlocksGrassSpawning(); }
    bool BlocksHoneySpawning() const override { return ParentObstacle->BlocksHoneySpawning(); }
    bool IsStrip() const override { return ParentObstacle->IsStrip(); }
    ObstacleLayer GetObstacleLayer() const override { return ParentObstacle->GetObstacleLayer(); }
    bool CanBeHit() const override { return ParentObstacle->CanBeHit(); }
    DamageStates GetDamageState() const override { return ParentObstacle->GetDamageState(); }
    void OnHit(int) override {}
    void OnMatch() override {}
    void DoDestroy();
};

}
