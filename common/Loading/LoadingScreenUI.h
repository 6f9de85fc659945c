#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Localisation/LocalisedText.h"

#include <deque>

namespace Engine {
class Canvas;
class Image;
class Text;
}

namespace Common {

// What the player sees while the game boots: a bar that runs after the steps that are done, a line that says
// what is being done, and a meter for downloads. The latest view counts, and goes on from where the one
// before it stood. It only shows: who loads something tells it.
class LoadingScreenUI : public Component {
    DESCRIBED(LoadingScreenUI, Component)
public:
    struct LoadingStep {
        RECORD(LoadingStep)
        int progress = 0; // how far it moves the bar
        LocalisedText text;
        bool parallel = false; // moves the bar when it ends, not when it begins
    };

    static LoadingScreenUI* Instance() { return _instance.Get(); }

    // Steps by their number in the list; any other number moves the bar by one.
    void StartLoadingStep(int step, bool parallel = false);
    void FinishParallelLoadingStep(int step);
    void ShowLoadingProgress(LoadingStep step, bool parallel = false);
    void ParallelLoadingProgressComplete(const LoadingStep&) {} // for who keeps the steps himself
    // A scene has arrived. After the last one (no name means it, too) the bar may fill up.
    void LoadingComplete(std::string_view sceneName);
    void ShowComplete();

    void ShowDownloadProgress(float currentMB, float totalMB);
    void DownloadComplete(bool immediate);

    void UpdateLoadingProgress();

    const std::deque<LoadingStep>& LoadingStepQueue() const { return _loadingStepQueue; }
    int CurrentLoadingAmount() const { return _currentLoadingAmount; }
    static int TargetLoadingAmount() { return *_targetLoadingAmount; }
    static void SetTargetLoadingAmount(int amount) { *_targetLoadingAmount = amount; }

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    void RaiseTarget(int amount);
    void ShowNextStep();
    void MoveBar();
    void ShowMeter(bool isDownload);

    static inline InstanceSlot<LoadingScreenUI> _instance;
    static inline AppStatic<int> _targetLoadingAmount;
    static inline AppStatic<LocalisedText> _lastText;

    Ref<Canvas> _canvas;
    Ref<SceneObject> _loadingParent, _downloadParent;
    Ref<Text> _loadingText, _loadingProgressText, _downloadProgressText;
    Ref<Image> _loadingProgressFill, _downloadProgressFill;
    int _loadingProgressGoal = 100;
    float _loadingProgressRate = 30; // a second
    float _loadingStepMinDuration = 0.25f;
    std::vector<LoadingStep> _loadingSteps;
    bool _adaptLoadingParentPosByAspect = false;
    float _wideAspectLoadingYPos = 15, _tallAspectLoadingYPos = 120;
    std::string _lastSceneName = "MainMenuScene";
    float _downloadFinishedDelay = 0.1f;

    std::deque<LoadingStep> _loadingStepQueue;
    int _currentLoadingAmount = 0;
    float _loadingProgressRemainder = 0; // of a whole unit
    double _nextLoadingChangeTime = 0;
    float _downloadFinishedDelayRemaining = 0;
    bool _targetIsLast = false;
};

}
