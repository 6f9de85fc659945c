/*
 * Lets a screen start only the tutorials it lists itself, with the manager holding the final say
 * on each. A level is first turned into a name, and both ways of starting then pass the same
 * checks before anything reaches the manager. The debug components at the end undo completion,
 * which those checks read.
 */
#include "common/TutorialKit/TutorialHook.h"

#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Text.h"

namespace Common {

// Only the first row for a level counts, and the manager's own first HOOK tutorial for that level
// must bear the same name. With A listed here for level 3 but B in the manager's table, the answer
// is empty.
std::string TutorialHook::RunnableAt(int level) const {
    const auto row = std::ranges::find(_tutorials, level, &TutorialLevelNameInfo::RunLevel);
    const TutorialManager* manager = TutorialManager::Instance();
    if (manager == nullptr || row == _tutorials.end() || TutorialManager::IsTutorialCompleted(row->Name))
        return {};
    return manager->GetRunnableTutorialNameByLevel(level, TutorialStartType::HOOK) == row->Name ? row->Name
                                                                                                : "";
}

bool TutorialHook::StartTutorial(int level, TutorialStart how) {
    return StartTutorial(RunnableAt(level), std::move(how));
}

bool TutorialHook::StartTutorial(const std::string& name, TutorialStart how) {
    TutorialManager* manager = TutorialManager::Instance();
    if (manager == nullptr || manager->IsTutorialRunning() ||
        std::ranges::count(_tutorials, name, &TutorialLevelNameInfo::Name) == 0 ||
        !manager->HasRunnableTutorialWithName(name, TutorialStartType::HOOK))
        return false;
    // Handed over only after every check, since the manager would keep them for another tutorial,
    // and before Load, which calls the begin listeners and fills the first stage before it
    // returns.
    if (how.beginEvent) manager->TutorialBeginAddListener(std::move(how.beginEvent));
    if (how.endEvent) manager->TutorialEndAddListener(std::move(how.endEvent));
    if (how.onFlagCompleteEvent) manager->OnFlaggedCompleteAddListener(std::move(how.onFlagCompleteEvent));
    if (how.dynamicConfig) manager->SetDynamicConfig(std::move(*how.dynamicConfig));
    return manager->Load(name, how.useManagerForMouseOverChecks);
}

void DebugTutorialResetOption::Init(std::string tutorialName) {
    _tutorialName = std::move(tutorialName);
    Owner().SetName("DebugTutorialResetOption_" + _tutorialName);
    _label->SetText(_tutorialName);
}

void DebugTutorialResetOption::ResetTutorial() {
    TutorialManager::DebugResetSpecificTutorials(_tutorialName);
}

void DebugTutorialResetList::OnCreated() {
    for (const TutorialData& tutorial : _descriptions->Tutorials) {
        // Finishing a repeatable tutorial does not record it as completed, so there is nothing to
        // reset.
        if (tutorial.TutorialStartType == TutorialStartType::HOOK && !tutorial.Repeateable)
            Instantiate(*_optionTemplate, &Owner())->Init(tutorial.Name);
    }
}

DESCRIBE(TutorialLevelNameInfo) {
    Field<&Self::Name>();
    Field<&Self::RunLevel>();
}
DESCRIBE(TutorialHook) {
    Field<&Self::_tutorials>();
}
DESCRIBE(DebugTutorialResetOption) {
    Field<&Self::_label>();
    Operation<&Self::ResetTutorial>();
}
DESCRIBE(TestRunTutorial) {
    Field<&Self::_descriptions>();
    Field<&Self::_tutorialName>();
}
DESCRIBE(DebugTutorialResetList) {
    Field<&Self::_descriptions>();
    Field<&Self::_optionTemplate>();
}

}
