#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Goals/LevelGoal.h"

namespace Engine {
class Text;
}

namespace Match3 {

class LevelGoalUI;

// The displays of a level's goals, in rows. A level that nobody looks at may do without.
class LevelGoalsUI : public Component {
    DESCRIBED(LevelGoalsUI, Component)
public:
    static LevelGoalsUI* Instance() { return _instance.Get(); }

    void Init(const std::vector<LevelGoal>& goals, bool animateOn);
    void Clear();
    LevelGoalUI* GetGoalUI(GoalType type) const; // the first of that type
    void SetText(const std::string& text);
    void Flourish(GoalType type);

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<LevelGoalsUI> _instance;
    int _maxColumns = 2; // 0: all in one row
    Ref<SceneObject> _uiParent, _groupTemplate;
    Ref<LevelGoalUI> _goalDisplayTemplate;
    Ref<Text> _text;
    std::vector<Ref<LevelGoalUI>> _goalDisplays;
    int _groupCounter = 0;
};

}
