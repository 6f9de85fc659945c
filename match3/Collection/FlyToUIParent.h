#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Goals/GoalType.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class FlyToGoalUI;

// Holds everything that flies to the goals, beside whatever content puts here for good. A level is not judged
// before the last flyer has landed.
class FlyToUIParent : public Component {
    DESCRIBED(FlyToUIParent, Component)
public:
    static FlyToUIParent* Instance() { return _instance.Get(); }

    // Sets a copy of a flyer on a place of the board, so many tiles large. Where nothing can fly, its goal
    // counts at once and none is answered.
    static SceneObject* Launch(const SceneObject* blueprint, GoalType goal, Vector3 from, float tiles = 1,
                               PieceType color = PieceType::NONE);
    void Clear(); // what still flies counts for nothing

    bool HasChildren() const { return !GetFlyers().empty(); } // that fly
    // Who can't wait lets each of them Arrive.
    std::vector<FlyToGoalUI*> GetFlyers() const;
    // Purple pieces have a place of their own while a magic hat is in the level.
    SceneObject* GetMagicHatFlyToUIParent() const { return _magicHatFlyToUIParent; }
    bool HasMagicHatGems() const { return GetNumMagicHatGems() > 0; }
    int GetNumMagicHatGems() const;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<FlyToUIParent> _instance;
    Ref<SceneObject> _magicHatFlyToUIParent;
};

}
