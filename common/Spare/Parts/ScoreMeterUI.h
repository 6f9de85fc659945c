#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Slider;
class Text;
}

namespace Common {

// The level's score as a bar with a mark at each threshold. The marks' parent is a row that sets widths.
class ScoreMeterUI : public Component {
    DESCRIBED(ScoreMeterUI, Component)
public:
    static constexpr std::string_view SCORE_KEY = "SCORE";

    void Init(std::vector<int> scoreThresholds);
    void UpdateMeter(int currScore);
    void ShowProgress(float val);

protected:
    void OnFrame() override;

private:
    Ref<SceneObject> _meterSpacerTemplate, _meterIconTemplate, _tierIconsParent;
    Ref<Slider> _progressMeter;
    bool _autoUpdate = false; // follows the level's stats
    std::vector<int> _scoreThresholds{10, 100, 1000};
};

// The same as a number.
class ScoreTextUI : public Component {
    DESCRIBED(ScoreTextUI, Component)
public:
    void UpdateText(int score);

protected:
    void OnFrame() override;

private:
    Ref<Text> _text;
    bool _autoUpdate = false;
};

}
