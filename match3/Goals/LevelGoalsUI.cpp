/*
 * Builds the goal displays in rows under one parent and finds them again by goal type. Init makes
 * a new row from its template wherever BeginsRow says so and puts the next displays into it. It
 * forgets old displays without destroying their rows, so Clear comes before a second Init.
 */
#include "match3/Goals/LevelGoalsUI.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Layout/SizeFitter.h"
#include "engine/UI/Text.h"
#include "match3/Goals/LevelGoalUI.h"

namespace Match3 {

void LevelGoalsUI::Init(const std::vector<LevelGoal>& goals, bool animateOn) {
    _goalDisplays.clear();
    SceneObject* row = nullptr;
    for (size_t i = 0; i < goals.size(); i++) {
        if (BeginsRow(i)) {
            row = Instantiate(*_groupTemplate, _uiParent.Get());
            row->SetName("GoalsGroup" + std::to_string(++groupCounter));
        }
        LevelGoalUI* display = Instantiate(*_goalDisplayTemplate, row);
        // Rows below the first are as high as there is room.
        AspectFitter* fitter = display->GetComponent<AspectFitter>();
        // The counter is already 1 while the first row is being filled, so only later rows change
        // their fitter.
        if (groupCounter > 1 && fitter != nullptr) fitter->SetMode(AspectFitter::Mode::WidthFollows);
        _goalDisplays.push_back(display);
        display->Show(goals[i], animateOn);
    }
}

bool LevelGoalsUI::BeginsRow(size_t index) const {
    // With two columns and five goals, indexes 0, 2 and 4 begin rows. A negative number is caught
    // before the modulo, and zero leaves index 0 as the only beginning.
    return index == 0 || _maxColumns < 0 || (_maxColumns > 0 && index % size_t(_maxColumns) == 0);
}

void LevelGoalsUI::Clear() {
    groupCounter = 0;
    _goalDisplays.clear();
    _uiParent->DestroyChildren();
}

LevelGoalUI* LevelGoalsUI::GetGoalUI(GoalType type) const {
    for (LevelGoalUI* display : _goalDisplays) {
        // The first display of a type wins, so goals that differ only in colour share the answer.
        if (display != nullptr && display->GoalType() == type) return display;
    }
    return nullptr;
}

void LevelGoalsUI::SetText(std::string text) {
    if (_text != nullptr) _text->SetText(std::move(text));
}

void LevelGoalsUI::Flourish(GoalType type) {
    if (LevelGoalUI* display = GetGoalUI(type)) display->Flourish();
}

DESCRIBE(LevelGoalsUI) {
    Field<&Self::_maxColumns>();
    Field<&Self::_uiParent>();
    Field<&Self::_goalDisplayTemplate>();
    Field<&Self::_groupTemplate>();
    Field<&Self::_text>();
}

}
