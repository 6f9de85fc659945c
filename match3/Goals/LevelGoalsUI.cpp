#include "match3/Goals/LevelGoalsUI.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Text.h"
#include "match3/Goals/LevelGoalUI.h"

namespace Match3 {

void LevelGoalsUI::Init(const std::vector<LevelGoal>& goals, bool animateOn) {
    Clear();
    SceneObject* row = nullptr;
    for (size_t i = 0; i < goals.size(); i++) {
        const bool isFull = _maxColumns < 0 || (_maxColumns > 0 && i % size_t(_maxColumns) == 0);
        if (row == nullptr || isFull) {
            row = Instantiate(*_groupTemplate.Get(), CopyOptions{.parent = _uiParent});
            row->SetName("GoalsGroup" + std::to_string(++_groupCounter));
        }
        _goalDisplays.push_back(Instantiate(*_goalDisplayTemplate.Get(), row));
        _goalDisplays.back()->Show(goals[i], animateOn);
    }
}

void LevelGoalsUI::Clear() {
    _groupCounter = 0;
    _goalDisplays.clear();
    _uiParent->DestroyChildren();
}

LevelGoalUI* LevelGoalsUI::GetGoalUI(GoalType type) const {
    for (LevelGoalUI* display : _goalDisplays) {
        if (display != nullptr && display->GoalType() == type) return display;
    }
    return nullptr;
}

void LevelGoalsUI::SetText(const std::string& text) {
    if (_text != nullptr) _text->SetText(text);
}

void LevelGoalsUI::Flourish(GoalType type) {
    if (LevelGoalUI* display = GetGoalUI(type)) display->Flourish();
}

DESCRIBE(LevelGoalsUI) {
    Field("_maxColumns", &Self::_maxColumns);
    Field("_uiParent", &Self::_uiParent);
    Field("_groupTemplate", &Self::_groupTemplate);
    Field("_goalDisplayTemplate", &Self::_goalDisplayTemplate);
    Field("_text", &Self::_text);
}

}
