#pragma once
#include "common/Progression/WinStreakManager.h"
#include "match3/Pieces/PieceTypePairs.h"
#include "match3/WinStreak/Match3WinStreakABTest.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
}

namespace Match3 {

class IntSpriteLibrarySwapper;
class Tile;

// Gives the player what his wins in a row have earned, once his boosts stand: a gift opens, and each powerup in it
// flies onto an ordinary piece. Where no piece is free for them, they come after a later move.
class Match3WinStreakManager : public WinStreakManager {
    DESCRIBED(Match3WinStreakManager, WinStreakManager)
public:
    // SHOW and REMOVE are the animator's triggers, SPAWNING and DONE numbers of its states.
    enum class AnimationState { NONE, SHOW, SPAWNING, REMOVE, DONE };

    bool UseAlternateSystem() override;
    bool MultiplierActive() override { return Match3WinStreakABTest::MultiplierActive(); }
    void GiveStreakBonus() override;
    void DoDelayedStreakBonus() override;
    void NotifyGameContinued() override;
    void CelebrateInGameStreakMax(SceneObject* flyingUIOrigin, float delaySeconds) override;
    void OnComplete() override;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    static std::vector<PieceType> GetPieceTypeRewards(const Match3WinStreakRewards& tier);
    void PrepareVisuals(int tier);
    bool ChooseTiles();
    Routine ShowWhenAtRest();
    void Enter(AnimationState state);
    void DoSpawnBursts();
    Routine SpawnBursts();
    Routine Fly(Ref<Tile> tile, PieceType type);
    SceneObject* TakeVisual(PieceType type);

    bool _use_alternate_system = false;
    std::vector<Match3WinStreakRewards> _rewards; // from a streak of 1 on; the last is for all longer ones
    Ref<SceneObject> _visualParent;
    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    Ref<IntSpriteLibrarySwapper> _trayLibrarySwapper, _clocheLibrarySwapper;
    std::vector<PieceTypeTemplateParentSet> _burstObjects;
    float _delayBetweenSpawns = 0.25f, _arcAmount = 5, _flyDuration = 0.75f;

    AnimationState _animationState = AnimationState::NONE;
    bool _waitForValidTile = false;
    RoutineHandle _waiting;
    std::vector<PieceType> _currGiftList;
    std::vector<Ref<Tile>> _targetTiles;
    int _spawningCount = 0;
    std::vector<PieceTypeSceneObjectPair> _activeRewards; // in the tray
};

}
