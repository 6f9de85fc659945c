/*
 * Declares the parts a narrative stage is played with: animated dialogues and graphics on one
 * branch, fading backgrounds on the other, both behind the same steps. A runner sets a part up for
 * a stage and then calls its further steps, which act on the data held in _data. IsAnimating and
 * IsFading tell the runner whether a part is still busy, and the narrative goes on only when all
 * are at rest.
 */
#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/UI/Layout/LayoutGroup.h"

// What a narrative is made of. Each part says in its data what it does at the start and the end of a stage, and when.

namespace Engine {
class Animator;
class Image;
class ScrollView;
}

namespace Common {

enum class NarrativeComponentState { NONE = 0, SHOW = 1, HIDE = 2, ANIMATE = 3 };

class NarrativeComponent : public Component {
    DESCRIBED(NarrativeComponent, Component)
public:
    using Action = std::function<void()>;

    virtual void Show();
    virtual void Hide() { Owner().SetActive(false); }
    // The action may be empty, as the runner hands an empty one to backgrounds, so it needs a test
    // before it is called.
    virtual void SetUp(int stageIndex, Action onShow) = 0;
    virtual void Begin() {}
    virtual void TriggerNext() {}
    virtual void End() {}

protected:
    Action _onShow;
};

struct NarrativeAnimatedComponentData {
    RECORD(NarrativeAnimatedComponentData)
    int StageIndex = 0;
    bool PlaceInForeground = false;
    NarrativeComponentState StageBeginState{}, StageEndState{};
    // Parts with equal orders act together, and the next order waits until they have come to rest.
    // The orders of a stage must start at 0 and have no gap: with parts at 0, 1 and 3 the walk
    // ends at 2, and the part at 3 is passed over.
    int StageBeginOrder = 0, StageEndOrder = 0;
    std::string StageBeginAnimationTrigger, StageEndAnimationTrigger;
};

class NarrativeAnimatedComponent : public NarrativeComponent {
    DESCRIBED(NarrativeAnimatedComponent, NarrativeComponent)
public:
    void Show() override;
    void Hide() override;
    void Begin() override { Play(_data.StageBeginState, _data.StageBeginAnimationTrigger); }
    void TriggerNext() override { Play(_data.StageEndState, _data.StageEndAnimationTrigger); }
    int GetPriorityOrder(bool getBeginOrder) const {
        return getBeginOrder ? _data.StageBeginOrder : _data.StageEndOrder;
    }

    void Animate(const std::string& trigger);
    void DoneAnimating() { _isAnimating = false; } // the animation's last event
    void ResetDoneAnimating();
    // An inactive part counts as at rest, so one that is switched off while its flag is still set
    // does not hold up the runner.
    bool IsAnimating() const { return Owner().IsActive() && _isAnimating; }

protected:
    NarrativeAnimatedComponentData _data; // of the current stage

private:
    void Play(NarrativeComponentState state, const std::string& trigger);

    Ref<Animator> _animator;
    bool _isAnimating = false;
};

// The words of one stage.
class NarrativeDialogue : public NarrativeAnimatedComponent {
    DESCRIBED(NarrativeDialogue, NarrativeAnimatedComponent)
public:
    enum class DialogueType { NONE = 0, SPEECH = 1, THOUGHT = 2 };

    // The index is not needed: the runner picks the dialogue by stage, so one dialogue serves one
    // stage.
    void SetUp(int, Action onShow) override { _onShow = std::move(onShow); }
    void Begin() override;
    void TriggerNext() override;

private:
    void Sound(bool shows) const;

    std::string _showSoundOverride, _hideSoundOverride;
};

// A character or a thing that may take part in every stage.
class NarrativeGraphic : public NarrativeAnimatedComponent {
    DESCRIBED(NarrativeGraphic, NarrativeAnimatedComponent)
public:
    void Show() override;
    void Hide() override;
    void SetUp(int stageIndex, Action onShow) override;

private:
    Ref<SceneObject> _visual;
    std::vector<NarrativeAnimatedComponentData> _stages;
};

struct FadeValues {
    RECORD(FadeValues)
    Color startColor, endColor;
    float Duration = 0;
};

struct NarrativeBackgroundData {
    RECORD(NarrativeBackgroundData)
    int StageIndex = 0, Order = 0;
    NarrativeComponentState StageBeginState{}, StageEndState{};
    FadeValues FadeInValues, FadeOutValues;
};

class NarrativeBackground : public NarrativeComponent {
    DESCRIBED(NarrativeBackground, NarrativeComponent)
public:
    void SetUp(int stageIndex, Action onShow) override;
    // Fades with the data of the stage that has just ended. The runner leaves this out after the
    // last stage, where Exit takes its place.
    void End() override { Play(_data.StageEndState, _data.FadeOutValues); }
    void Exit();
    int Order() const { return _data.Order; }
    bool IsFading() const { return _isFading; }

protected:
    // The runner asks for Order before it calls SetUp, so _data needs a value from the start: the
    // first stage's, or the exit data when there are no stages.
    void OnCreated() override { _data = _stages.empty() ? _onExit : _stages.front(); }
    // A fade cut off by disabling must not leave the flag set, or CanAdvance would stay false.
    void OnDisabled() override { _isFading = false; }

private:
    void Play(NarrativeComponentState state, const FadeValues& fade);

    Ref<Image> _image;
    std::vector<NarrativeBackgroundData> _stages;
    NarrativeBackgroundData _onExit, _data;
    bool _isFading = false;
};

// The scroll view in which dialogues stand under each other.
class NarrativeDialogueViewConfig : public Component {
    DESCRIBED(NarrativeDialogueViewConfig, Component)
public:
    void FlowFromTop();
    void SnapToBottom();

private:
    Ref<SceneObject> _dialogueRect;
    Ref<ScrollView> _scrollView;
    Alignment _flowFromTopAnchor = Alignment::UpperCenter;
    Border _flowFromTopPadding;
    bool _adjustDialogueViewStretch = false;
    Vector2 _adjustedLeftBottom, _adjustedRightTop;
};

}
