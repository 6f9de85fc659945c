#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Goals/LevelGoal.h"

namespace Engine {
class Text;
}

namespace Match3 {

class LevelGoalUI;

// The displays of a level's goals, in rows. A level that nobody looks at may do without, and a goal may have
// no display: what would fly there counts at once.
class LevelGoalsUI : public Component {
    DESCRIBED(LevelGoalsUI, Component)
public:
    static LevelGoalsUI* Instance() { return _instance.Get(); }

    void Init(const std::vector<LevelGoal>& goals, bool animateOn);
    void Clear();
    LevelGoalUI* GetGoalUI(GoalType type) const;
    void SetText(std::string text); // the line above the goals
    void Flourish(GoalType type);

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    bool BeginsRow(size_t index) const;

    static inline InstanceSlot<LevelGoalsUI> _instance;
    int _maxColumns = 2; // 0: all in one row, -1: one in each
    Ref<SceneObject> _uiParent;
    Ref<LevelGoalUI> _goalDisplayTemplate;
    Ref<SceneObject> _groupTemplate;
    Ref<Text> _text;
    std::vector<Ref<LevelGoalUI>> _goalDisplays;
    int groupCounter = 0;
};

}
