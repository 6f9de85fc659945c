#pragma once
#include "common/TutorialKit/TutorialDynamicConfig.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Text;
}

namespace Common {

struct TutorialLevelNameInfo {
    RECORD(TutorialLevelNameInfo)
    std::string Name;
    int RunLevel = 0;
};

// How a hook starts its tutorial. All of it may be left out.
struct TutorialStart {
    std::function<void()> beginEvent, endEvent, onFlagCompleteEvent;
    bool useManagerForMouseOverChecks = true;
    std::optional<TutorialDynamicConfig> dynamicConfig;
};

// The tutorials that a screen may start, each until it is completed. It starts none by itself; the calls answer
// whether one has begun.
class TutorialHook : public Component {
    DESCRIBED(TutorialHook, Component)
public:
    bool StartTutorial(int level, TutorialStart how = {});
    bool StartTutorial(const std::string& name, TutorialStart how = {});
    bool StartFirstTutorial(TutorialStart how = {}) {
        return !_tutorials.empty() && StartTutorial(_tutorials[0].RunLevel, std::move(how));
    }
    bool IsFirstTutorialRunnable() const {
        return !_tutorials.empty() && !RunnableAt(_tutorials[0].RunLevel).empty();
    }
    const std::vector<TutorialLevelNameInfo>& Tutorials() const { return _tutorials; }

private:
    std::string RunnableAt(int level) const;

    std::vector<TutorialLevelNameInfo> _tutorials;
};

// A tester's button that lets one tutorial run again.
class DebugTutorialResetOption : public Component {
    DESCRIBED(DebugTutorialResetOption, Component)
public:
    void Init(std::string tutorialName);
    void ResetTutorial();

private:
    Ref<Text> _label;
    std::string _tutorialName;
};

// Notes which tutorial a scene is there to try. It starts nothing.
class TestRunTutorial : public Component {
    DESCRIBED(TestRunTutorial, Component)
private:
    Ref<TutorialDataAsset> _descriptions;
    std::string _tutorialName;
};

// Fills its object with a reset button for every tutorial that comes only once.
class DebugTutorialResetList : public Component {
    DESCRIBED(DebugTutorialResetList, Component)
protected:
    void OnCreated() override;

private:
    Ref<TutorialDataAsset> _descriptions;
    Ref<DebugTutorialResetOption> _optionTemplate;
};

}
