#pragma once
#include "engine/Scene/Component.h"
#include "match3/Goals/GoalType.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
class Image;
struct Sprite;
}

// What flies to the goals: each of these stands beside a FlyToGoalUI and starts it.
namespace Match3 {

class FlyToGoalUI;

class FlyingCoin : public Component {
    DESCRIBED(FlyingCoin, Component)
public:
    void SetColorSubvariant(PieceType color); // before its first frame

protected:
    void OnStarted() override;

private:
    Ref<FlyToGoalUI> _flyToUI;
    std::vector<PieceColorSubvariant> _colorSubvariants;
    PieceType _colorType = PieceType::NONE;
};

// A duck of either size.
class FlyingDuck : public Component {
    DESCRIBED(FlyingDuck, Component)
public:
    void Init(const Sprite* sprite, GoalType goalType);

private:
    Ref<FlyToGoalUI> _flyToUI;
    Ref<Image> _image;
};

class FlyingFrog : public Component {
    DESCRIBED(FlyingFrog, Component)
protected:
    void OnStarted() override;

private:
    Ref<FlyToGoalUI> _flyToUI;
};

// Anything whose template names its goal.
class GoalTypeFlyToGoalUI : public Component {
    DESCRIBED(GoalTypeFlyToGoalUI, Component)
protected:
    void OnStarted() override;

private:
    Ref<FlyToGoalUI> _flyToUI;
    GoalType _goalType = GoalType::NONE;
};

}
