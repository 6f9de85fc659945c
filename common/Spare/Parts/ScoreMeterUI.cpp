/*
 * Shows the level's score as a bar with tier marks and as a number. Init builds the row of marks,
 * and UpdateMeter measures a score against the last threshold. With _autoUpdate on, both
 * components read the score from InGameStats each frame, so that instance must exist by then.
 */
#include "common/Spare/Parts/ScoreMeterUI.h"

#include "common/Progression/InGameStats.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Layout/LayoutElement.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Slider.h"

namespace Common {

static int LevelScore() {
    return InGameStats::Instance()->StatsCache().Get<int>(ScoreMeterUI::SCORE_KEY);
}

// Fills the row with a spacer and an icon for each threshold, replacing earlier ones. Thresholds
// must rise, since each spacer's width comes from the distance to the threshold before.
void ScoreMeterUI::Init(std::vector<int> scoreThresholds) {
    _scoreThresholds = std::move(scoreThresholds);
    _tierIconsParent->DestroyChildren();
    std::vector<LayoutElement*> spacers;
    float iconsShare = 0; // in hundredths of the bar
    for (size_t i = 0; i < _scoreThresholds.size(); i++) {
        const CopyOptions inRow{.parent = _tierIconsParent};
        spacers.push_back(Instantiate(*_meterSpacerTemplate, inRow)->GetComponent<LayoutElement>());
        // An icon without a LayoutElement takes no share of the bar.
        if (const auto* icon = Instantiate(*_meterIconTemplate, inRow)->GetComponent<LayoutElement>())
            iconsShare += std::max(icon->Flexible().x, 0.0f);
    }
    const float room = 100 - Clamp(iconsShare, 0, 100);
    for (size_t i = 0; i < spacers.size(); i++) {
        const int way = _scoreThresholds[i] - (i > 0 ? _scoreThresholds[i - 1] : 0);
        // With thresholds 10, 100 and 1000 and icons that take 15 in all, room is 85 and the
        // spacers get 0.85, 7.65 and 76.5. The lower bound of 1 avoids dividing by zero.
        spacers[i]->SetFlexible(
            {room * float(way) / float(std::max(_scoreThresholds.back(), 1)), spacers[i]->Flexible().y});
    }
}

void ScoreMeterUI::UpdateMeter(int currScore) {
    // A score of 500 against a last threshold of 1000 gives 0.5. Without thresholds the bar stays
    // as it is.
    if (!_scoreThresholds.empty())
        ShowProgress(float(currScore) / float(std::max(_scoreThresholds.back(), 1)));
}

void ScoreMeterUI::ShowProgress(float val) {
    // A score beyond the last threshold shows a full bar.
    if (_progressMeter != nullptr) _progressMeter->SetValue(Clamp01(val));
}

void ScoreMeterUI::OnFrame() {
    if (_autoUpdate) UpdateMeter(LevelScore());
}

void ScoreTextUI::UpdateText(int score) {
    _text->SetText(std::to_string(score));
}

void ScoreTextUI::OnFrame() {
    if (_autoUpdate) UpdateText(LevelScore());
}

DESCRIBE(ScoreMeterUI) {
    Field<&Self::_meterSpacerTemplate>();
    Field<&Self::_meterIconTemplate>();
    Field<&Self::_tierIconsParent>();
    Field<&Self::_progressMeter>();
    Field<&Self::_autoUpdate>();
    Field<&Self::_scoreThresholds>();
}
DESCRIBE(ScoreTextUI) {
    Field<&Self::_text>();
    Field<&Self::_autoUpdate>();
}

}
