#pragma once
#include "match3/Obstacles/ObstacleInfo.h"
#include "match3/Powerups/BezierPath.h"
#include "match3/Powerups/HelicopterTargetManager.h"
#include "match3/Powerups/Powerup.h"

namespace Engine {
class Animator;
class SortingGroup;
}

namespace Match3 {

class HelicopterFerriedBurst;

// Hits its tile and a moment later the neighbours, then flies in a curve to the place where it is of most use
// and hits that, or drops there what it carries. On its way it looks again whether the target is still worth
// it. Without a target it crashes.
class Helicopter : public Powerup, public IHelicopter {
    DESCRIBED(Helicopter, Powerup)
public:
    static constexpr float MATCH_DELAY_DURATION = 0.06666667f; // seconds until the neighbours are hit
    static constexpr float HIT_DISTANCE = 0.15f;
    static constexpr std::string_view SHRINK = "Shrink", POWERUP_FERRY_BOOL = "PowerupFerry";
    static constexpr int FINISH_ANIMATION_STATE = 0;

    PieceType PowerupToFerry = PieceType::NONE;
    bool HitAdjacent = false;
    unsigned SpawnOffsetIndex = 0; // of the way that it glides first; beyond the list: none

    void Init();
    const HelicopterTarget* Target() const { return _target.get(); }
    bool IsTargetLocked() const { return _isTargetLocked; }
    // Whichever comes to the front: 0 the helicopter.
    void SetSortingGroupLayers(int ferriedOnTop);

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    static constexpr int MAX_CHANGES_OF_COURSE = 6;

    // ---- taking off
    void ShowFerriedPowerup();
    Routine Glide();
    Routine HitAdjacentTilesLater();
    void RegisterAdjacentTiles();
    void HitAdjacentTiles();
    template <class Visit>
    void VisitAdjacentTiles(const Visit& visit);
    void InitialCalculation();
    Routine TurnFirst(Vector2 direction);

    // ---- flying
    void PlotCourse(Vector2 from, bool isInitial);
    void ReassessTarget();
    void ReleaseTarget(const HelicopterTarget& target);
    void ReleaseCoveredTiles(const HelicopterTarget& target); // by what it carries
    void FollowPath();
    void FollowMovingTarget();
    void ApproachTarget();
    SceneObject* ChooseFinalTarget() const;
    void MoveTowards(Vector2 position);
    float NextDistance();
    void LookTowards(Vector2 direction);
    Routine Turn(Vector2 direction);
    void Lean(Vector2 movement);

    // ---- the end
    void OnShrunk() { _doneShrinking = true; }
    void OnHitTarget();
    bool DropPowerup();
    Tile* FindTileToHit() const;
    void PlaySoundAndDestroy(bool isCrash);

    // ---- what the template says; board units and seconds
    std::vector<Vector3> _splitSpawnOffsets;
    Ref<HelicopterFerriedBurst> _helicopterFerriedBurstTemplate;
    Ref<SceneObject> _ferriedPowerupVisualObject;
    std::vector<PieceTypeSceneObjectPair> _ferriedPowerupInfo;
    Ref<SortingGroup> _helicopterSortingGroup, _ferriedPowerupSortingGroup;
    int _topLayerValue = 1, _botLayerValue = 0;
    float _startSpeed = 1, _acceleration = 1, _maxSpeed = 12;
    float _minSpeed = 5, _deceleration = 1, _slowSpeedDistance = 0.5f; // near the target
    int _numSteps = 30;
    float _reassessPercent = 0.85f, _lockinPercent = 0.95f;
    Vector2 _curveXRange{1.5f, 2.5f}, _curveYRange{1.5f, 2.5f};
    float _turnDuration = 0.15f, _turnSpeed = 1, _turnSpeedFast = 10;
    Ref<SceneObject> _leaningView; // tilts and looks where it flies, when the helicopter itself doesn't turn
    float _lean = 0;               // degrees for each board unit a second

    Ref<HelicopterTargetManager> _targetingSystem;
    Ref<Animator> _animator;
    Ref<HelicopterFerriedBurst> _helicopterFerriedBurst;
    BezierPath _path;
    HelicopterTargetPtr _target;
    Ref<SceneObject> _finalTarget;
    Vector2 _spawnPos, _destPos;
    float _moveSpeed = 0, _leanNow = 0;
    int _currentWaypointIndex = 0, _changesOfCourse = 0, _timesToRetryInitialCalculation = 4;
    bool _isTargetLocked = false, _isDoingInitialTurn = true, _doneShrinking = false, _spreadJelly = false;
    std::string _soundEffectKey;
    RoutineHandle _turn;
    DestroyEvent _destroyEvent = std::make_shared<Event<>>();
};

// Shows what a helicopter carries, and follows it.
class HelicopterFerriedBurst : public Component {
    DESCRIBED(HelicopterFerriedBurst, Component)
public:
    void Setup(PieceType type, const SceneObject& target);

protected:
    void OnLateFrame() override { Follow(); }

private:
    void Follow();
    std::vector<PieceTypeSceneObjectPair> _ferriedPowerupInfo;
    Ref<SceneObject> _target;
};

}
