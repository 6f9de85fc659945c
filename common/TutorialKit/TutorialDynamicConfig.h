#pragma once
#include "common/TutorialKit/TutorialData.h"

namespace Common {

struct TutorialUIElementTargetConfig {
    int StageIndex = 0, ElementIndex = 0;
    std::vector<std::string> ReplaceableWords;
};

// What the code that starts a tutorial puts into its placeholders, so that one record serves many situations.
class TutorialDynamicConfig {
public:
    using Words = std::vector<std::string>;
    using WordsByStage = std::map<int, Words>;
    using Targets = std::vector<TutorialUIElementTargetConfig>;
    using Graphics = std::map<std::string, Ref<Sprite>>;

    void SetReplaceablePopupText(WordsByStage words) { _popupText = std::move(words); }
    void SetReplaceableTargetTriggerText(WordsByStage words) { _triggerText = std::move(words); }
    void SetReplaceableUIElementTargetWords(std::map<TutorialUIElementType, Targets> targets) {
        _targets = std::move(targets);
    }
    void SetConfigurableGraphics(const Graphics& graphics);
    const Graphics& GetConfigurableGraphics() const { return _graphics; } // by keys in upper case

    // These append to what is there.
    void AddReplaceablePopupText(int stageIndex, const Words& words);
    void AddReplaceableTargetTriggerText(int stageIndex, const Words& words);
    void AddReplaceableUIElementTargetWords(TutorialUIElementType configType, const Targets& configurables);

    const Words* GetCurrentReplaceablePopupText(int stageIndex) const;
    const Words* GetCurrentReplaceableTargetTriggerText(int stageIndex) const;
    const Words* GetCurrentReplaceableUIElementTargetWords(int stageIndex, int elementIndex,
                                                           TutorialUIElementType configType) const;
    void Reset() { *this = {}; }

    // The stage with its words filled in; none where they leave a placeholder unfilled.
    std::optional<TutorialStageData> Fill(TutorialStageData stage, int stageIndex) const;

private:
    WordsByStage _popupText, _triggerText;
    std::map<TutorialUIElementType, Targets> _targets;
    Graphics _graphics;
};

}
