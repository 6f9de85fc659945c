#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "common/TutorialKit/TutorialDynamicConfig.h"
#include "common/TutorialKit/TutorialState.h"

namespace Engine {
class Camera;
class Canvas;
class Scene;
class Selectable;
}

namespace Common {

class TutorialComponentFactory;
class TutorialGraphic;
class TutorialHelperButton;
class TutorialRunner;
class TutorialStage;

// Plays one overlay tutorial at a time, stage by stage, and keeps the list of those that are completed. Whatever
// goes wrong ends the tutorial as if it was skipped, so that nobody is ever locked in. It lives as long as the game.
class TutorialManager : public Component {
    DESCRIBED(TutorialManager, Component)
public:
    using Action = std::function<void()>;
    using Condition = std::function<bool()>;
    static constexpr const char* COMPLETED_KEY = "ALL_TUTORIALS_COMPLETED";

    // None where a level runs by itself: nobody teaches there.
    static TutorialManager* Instance() { return _instance.Get(); }
    static bool IsRunning() { return Instance() != nullptr && Instance()->IsTutorialRunning(); }
    static bool IsTutorialWithNameRunning(std::string_view name) {
        return IsRunning() && Instance()->GetCurrTutorialName() == name;
    }

    // Takes the table at this path. Listeners for a tutorial's begin and end stay.
    void Initialize(const std::string& path);
    void Reset();
    // Begins it, whether or not it was completed before. Without the flag it is the board that asks for touches.
    bool Load(const std::string& name, bool useManagerForMouseOverChecks);
    void ExitFromFailure(); // what the skip button does
    void Leave();           // ends it unlearnt
    void SetDynamicConfig(TutorialDynamicConfig config) { _dynamicConfig = std::move(config); }
    TutorialDynamicConfig& DynamicConfig() { return _dynamicConfig; }

    // ---- what the game tells it
    void TriggerNextStage(int gameActionNumber, Condition advanceCondition = {});
    void DoManualAdvance() { _manualAdvance |= IsTutorialRunning(); }
    void ShowStage(bool showPostGraphicAnimations);
    // Whether the touch may reach the game.
    bool MouseOverHighlight();
    // Whether touches at this place go through the tutorial: in its openings to what lies in the world, or to the awaited
    // button and no other.
    bool LetsThrough(Vector2 screen) const;

    // ---- the running tutorial
    bool IsTutorialRunning() const { return _tutorial != nullptr; }
    TutorialState State() const { return _state; }
    std::string GetCurrTutorialName() const { return IsTutorialRunning() ? _tutorial->Name : std::string(); }
    int GetCurrStageIndex() const { return _stageIndex; }
    bool HasStages() const { return IsTutorialRunning() && !_tutorial->StageInfos.empty(); }
    bool IsWaitingForPlayer() const { return IsTutorialRunning() && !_triggeringNextStage; }
    bool CompareTriggerType(TriggerType type) const {
        return IsTutorialRunning() && Trigger().TriggerType == type;
    }
    int GetGameActionTriggerValue() const;          // -1 unless one is awaited
    std::string GetButtonActionTriggerName() const; // likewise empty
    const std::vector<TutorialHighlightData>& GetCurrStageHighlightDatas() const {
        return _stageData.HighlightInfos;
    }
    std::string GetGameType() const;
    SceneObject* CopiedOverlaysParent() const; // what stands under it is seen over the darkening
    Engine::Canvas* MainCanvas() const;
    TutorialComponentFactory& Factory() const;
    Engine::Camera* GameCamera() const; // the one that the table names
    Vector3 GetGameCameraOffset() const;

    // ---- Listeners belong to the next tutorial that ends.
    void TutorialBeginAddListener(Action action) { _listeners.begin.Add(std::move(action)); }
    void TutorialEndAddListener(Action action) { _listeners.end.Add(std::move(action)); }
    void OnFlaggedCompleteAddListener(Action action) { _listeners.flaggedComplete.Add(std::move(action)); }
    void AddTutorialFailedListener(Action action) { _listeners.failed.Add(std::move(action)); }
    void TutorialStageStartAddListener(int stageIndex, Action action) {
        _stageStart[stageIndex].Add(std::move(action));
    }
    void TutorialStageEndAddListener(int stageIndex, Action action) {
        _stageEnd[stageIndex].Add(std::move(action));
    }
    // With the tutorial's name, a description of its stage, the stage's index and the state.
    Event<std::string_view, std::string_view, int, TutorialState> AnalyticsListeners;

    // ---- Which may run. Without a path they ask the table of Initialize.
    std::string GetRunnableTutorialNameByLevel(int level, TutorialStartType startType,
                                               const std::string& descriptionsPath = {}) const;
    bool HasRunnableTutorialWithName(std::string_view name, TutorialStartType startType,
                                     const std::string& descriptionsPath = {},
                                     bool ignoreWarning = false) const;
    static bool IsTutorialCompleted(std::string_view name);
    static void AddCompletedTutorial(std::string_view name);
    static void DebugResetSpecificTutorials(std::string names); // with commas between them
    // These are switched off in every build.
    void DebugLoadData() {}
    void DebugForceEnd() {}
    void DebugForceNextStage() {}
    void DebugResetAllCompletedTutorials() {}
    void CreateDebugCompleteButton() {}

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    struct Listeners {
        Event<> begin, end, flaggedComplete, failed;
    };

    const TriggerNextStageAction& Trigger() const { return _stageData.TriggerNextStageAction; }
    const TutorialDataAsset* Descriptions(const std::string& path) const;
    std::vector<TutorialGraphic*> Graphics() const;
    void SetUpStage();
    bool ListenToButtons();
    void ReleaseButtons();
    void NextStage();
    Routine DelayedAdvance();
    void CleanUpStage();
    void End();
    void Forget();
    void Report(const TutorialData& tutorial, int stageIndex);
    void ReportCompletion() const;
    bool WasTapped() const;
    void ShowSkipButton(bool shown);
    Routine SkipTimer();
    void OnSceneChanged(Scene*, Scene*);

    static inline InstanceSlot<TutorialManager> _instance;

    std::string FTUE_TUTORIAL_NAME = "Level1";
    std::string _firstDescriptions; // in force until a game mode names its own
    Ref<TutorialRunner> _runnerTemplate;
    Ref<TutorialHelperButton> _skipButtonTemplate; // without it no tutorial can be skipped
    float _waitForSkipDuration = 10;
    int _tapsToShowSkipButton = 7;

    const TutorialDataAsset* _descriptions = nullptr;
    const TutorialData* _tutorial = nullptr;
    TutorialState _state = TutorialState::NONE;
    Ref<TutorialRunner> _runner;
    Ref<TutorialStage> _stage;
    Ref<TutorialHelperButton> _skipButton;
    TutorialStageData _stageData; // with its words filled in
    int _stageIndex = 0, _taps = 0;
    uint64_t _stageNumber = 0; // of all stages so far: a button's listener knows by it that its own is over
    bool _checksTouches = false, _triggeringNextStage = false, _manualAdvance = false, _clickStarted = false;
    bool _hadFailedListeners = false;
    Condition _advanceCondition;
    std::vector<Ref<Selectable>> _triggerButtons;
    RoutineHandle _skipTimer;
    TutorialDynamicConfig _dynamicConfig;
    Listeners _listeners;
    std::map<int, Event<>> _stageStart, _stageEnd;
};

}
