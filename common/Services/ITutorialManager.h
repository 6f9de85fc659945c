#pragma once
#include "common/Services/OptionalService.h"

namespace Engine {
class SceneObject;
}

namespace Common {

// One thing that a tutorial stage points at.
struct TutorialHighlightData {
    std::string TargetName;
    bool BlockInput = false;
};

// The runner of tutorials. While there is none, no tutorial runs.
class ITutorialManager : public OptionalService<ITutorialManager> {
public:
    virtual bool IsTutorialRunning() = 0;
    // Something happened that the current stage may wait for; it goes on once the condition answers true.
    virtual void TriggerNextStage(int gameActionNumber, std::function<bool()> advanceCondition) = 0;
    // The action that the current stage waits for, or -1.
    virtual int GetGameActionTriggerValue() = 0;
    virtual std::vector<TutorialHighlightData> GetCurrStageHighlightDatas() = 0;
    // Whether the pointer may do something where it is.
    virtual bool MouseOverHighlight() = 0;
    // The name of the button that the current stage waits for, or nothing.
    virtual std::string GetButtonActionTriggerName() { return {}; }
    virtual void TutorialFailedAddListener(std::function<void()> callback) {}
    // What stands under it is seen over the tutorial's shade.
    virtual SceneObject* CopiedOverlaysParent() { return nullptr; }

    static bool IsRunning() { return Instance() != nullptr && Instance()->IsTutorialRunning(); }
};

}
