#pragma once
#include "common/Spare/Narrative/NarrativeComponents.h"
#include "engine/Core/Event.h"

namespace Engine {
class Camera;
}

namespace Common {

// The root of one narrative: stage i shows dialogue i. Its states (NarrativeStates.cpp) call the steps; those that take
// an order answer whether any part had it.
class NarrativeRunner : public Component {
    DESCRIBED(NarrativeRunner, Component)
public:
    Event<> entered, exited;

    void Init(Camera* camera);
    bool IsSetup() const { return _isSetup; }
    bool IsOver() const { return _stageIndex >= int(_dialogues.size()); }
    bool CanAdvance() const; // nothing fades or animates
    void SetGraphicParent(NarrativeGraphic& graphic, bool pushToForeground);

    void Enter();
    bool SetUpStage(int order);
    bool BeginStage(int order) { return RunAnimated(order, true); }
    bool TriggerNext(int order) { return RunAnimated(order, false); }
    void EndStage();
    bool Exit(int order);
    void CompleteExit();

private:
    bool RunAnimated(int order, bool begins);

    Ref<SceneObject> _backgroundGraphicParent, _foregroundGraphicParent, _skipButtonParent;
    std::vector<Ref<NarrativeBackground>> _backgrounds;
    std::vector<Ref<NarrativeDialogue>> _dialogues;
    std::vector<Ref<NarrativeGraphic>> _graphics;
    Ref<NarrativeDialogueViewConfig> _dialogueViewConfig;
    bool _flowTextFromTop = false;

    bool _isSetup = false;
    int _stageIndex = 0;
    std::vector<Ref<NarrativeAnimatedComponent>> _animated; // of the current stage
};

}
