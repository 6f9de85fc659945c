#pragma once
#include "match3/Obstacles/BlockObstacle.h"

namespace Engine {
class Animator;
}

namespace Match3 {

// Each hit sends one item to the goal, one after another. When the goal has all it needs, every mailbox closes
// and stays.
class MailboxObstacle : public BlockObstacle {
    DESCRIBED(MailboxObstacle, BlockObstacle)
public:
    // Entering the number of SHRINKING sends the item, entering that of NONE ends it. CLOSE is a flag.
    enum class AnimationState { NONE, GROWING, SHRINKING, CLOSE };
    static constexpr std::string_view ANIMATE_MAILBOX = "ANIMATE_MAILBOX";

    void OnTileMatched(Object* source, int numHits) override;
    void OnAdjacentTileMatched(Match* match, int numHits) override;
    bool CanBeHit() const override;
    bool CanBeDestroyed() const override { return false; }
    bool CanAlwaysBeTargetedByHelicopters() const override { return true; }
    int CountsLeft() const override { return 0; }
    void OnHit(int numHits) override;
    void OnMatch() override;

protected:
    void OnCreated() override;
    void OnFrame() override;
    virtual void Close();

    std::string _onHitSfx;

private:
    bool IsGoalComplete() const;
    void CheckForClose();
    void ShowAnimation();
    void OnGrowComplete();
    void OnShrinkComplete();

    Ref<Animator> _animator;
    Ref<SceneObject> _spawnItemTemplate, _itemSpawnPos;
    int _queuedItems = 0; // hits that wait for the animation
    bool _closed = false, _isMatched = false;
    bool _playSingle = true; // the hits of rockets sound over one another
    AnimationState _currentState = AnimationState::NONE;
};

// A mailbox that goes when it closes.
class CookieJarObstacle : public MailboxObstacle {
    DESCRIBED(CookieJarObstacle, MailboxObstacle)
public:
    bool CanBeDestroyed() const override { return true; }
    void OnMatch() override;

protected:
    void OnCreated() override;
    void Close() override { OnMatch(); }

    std::string _onMatchSfx;
};

// A cookie jar that only powerups hit.
class UfoLauncherObstacle : public CookieJarObstacle {
    DESCRIBED(UfoLauncherObstacle, CookieJarObstacle)
public:
    bool YieldsOnlyToPowerups() const override { return true; }

protected:
    void OnCreated() override;
};

}
