/*
 * Decides for each page whether the player has something to lose here, and fills in the page's
 * texts and pictures. DoDisplay comes before Show, because it stores what Show then draws: the
 * streak or the event progress. The two event pages share one path, in which LevelProgressOf
 * gathers the numbers, IsWorthMentioning picks the event and AmountText and NamedAmount word it.
 * The reward page overrides only those choices and adds an icon.
 */
#include "common/LevelMenu/QuitInfoPanel.h"

#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

// A level of a variant, such as a bonus level, is entered without a life and can't end a streak.
static bool IsFreeLevel() {
    return !GameModeRuntimeManager::Instance().GameModeVariant.empty();
}

void LivesQuitInfoPanel::Show() {
    QuitInfoPanel::Show();
    const bool isLimited = !ProgressionHandler::Instance()->WasLevelFree();
    // The three conditions exclude one another and a free level goes first, so exactly one of them
    // holds whatever WasLevelFree says.
    if (_limitedLifePanel != nullptr) _limitedLifePanel->SetActive(isLimited && !IsFreeLevel());
    if (_infiniteLifePanel != nullptr) _infiniteLifePanel->SetActive(!isLimited && !IsFreeLevel());
    if (_freeLevelPanel != nullptr) _freeLevelPanel->SetActive(IsFreeLevel());
}

bool WinStreakQuitInfoPanel::DoDisplay() {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    if (player.IsBonusWinStreakLocked(false)) return false;
    _currWinStreak = player.GetTempCachedBonusWinStreak();
    // A cached streak of 4 over a stored 3 brings up the page; 3 over 3 has nothing to lose and is
    // skipped.
    return _currWinStreak > player.GetBonusWinStreak() && !IsFreeLevel(); // what is stored stays
}

void WinStreakQuitInfoPanel::Show() {
    QuitInfoPanel::Show();
    const int steps = _winStreakGraphicTransform->ChildCount();
    for (int i = 0; i < steps; i++) {
        // With 5 children a streak of 2 lights child 1, and a streak of 7 is capped to 5 and
        // lights child 4. A streak of 0 gives -1, so no child is lit.
        _winStreakGraphicTransform->Child(i)->SetActive(i == std::min(_currWinStreak, steps) - 1);
    }
    if (_buddysBoostText != nullptr) _buddysBoostText->SetVariable("isFull", _currWinStreak >= steps);
}

// ---- events

static LevelEventProgress LevelProgressOf(const CollectionEventOrganizer& event) {
    LevelEventProgress progress;
    if (const BaseEventGoalIconParameter* goal = EventGoalIconDictionaryDataAsset::Of(event)) {
        progress.icon = goal->GoalIcon();
        progress.goalName = goal->GoalName();
    }
    progress.collected = InGameStats::Instance()->StatsCache().Get<int>(event.EventData().EventGoal());
    const CollectionEventStepData& step = event.Step(event.GetCurrentEventStepIndex());
    // Unless all three conditions hold, completedStep stays 0, and that keeps the reward page from
    // being shown for this event.
    if (!event.IsFinalStepCompleted() && event.WillProgressCompleteStep(progress.collected) &&
        !step.StepRewards.empty()) {
        progress.completedStep = step.StepGoal;
        // Only the first reward of a step is shown, however many it has.
        progress.reward = step.StepRewards.front();
    }
    return progress;
}

bool EventProgressQuitInfoPanel::DoDisplay() {
    // Forgets the answer of an earlier call, so that Show can't draw an event that no longer
    // counts.
    _progress.reset();
    const EventManager::GoalFilter goals = EventManager::GetGameModeEventGoals(EventGameModeTypes::Match3);
    for (const CollectionEventOrganizer* event :
         EventManager::Instance()->GetRunningCollectionEventOrganizers(goals)) {
        const LevelEventProgress progress = LevelProgressOf(*event);
        // The first event that qualifies wins; later ones are still read but don't replace it.
        if (!_progress && IsWorthMentioning(progress)) _progress = progress;
    }
    return _progress.has_value();
}

bool EventProgressQuitInfoPanel::IsWorthMentioning(const LevelEventProgress& progress) const {
    return progress.collected > 0;
}

std::string EventProgressQuitInfoPanel::AmountText() const {
    return std::to_string(_progress->collected);
}

void EventProgressQuitInfoPanel::Show() {
    // Without a DoDisplay that found an event there is nothing to draw, and the page isn't
    // activated.
    if (!_progress) return;
    _currentCollectionGoalImage->SetSprite(_progress->icon);
    _eventStepProgressText->SetText(AmountText());
    // Works on a copy, since the number goes into the name and the name into the sentence: "{0}
    // acorns" with 12 becomes "12 acorns", which then fills the place in _lossString.
    LocalisedText name = _progress->goalName;
    name.SetArguments({NamedAmount()});
    _eventStepProgressBlurb->SetText(_lossString);
    _eventStepProgressBlurb->SetArguments({name});
    QuitInfoPanel::Show();
}

bool EventRewardQuitInfoPanel::IsWorthMentioning(const LevelEventProgress& progress) const {
    return progress.completedStep > 0;
}

std::string EventRewardQuitInfoPanel::AmountText() const {
    // Shows the step as just reached: a goal of 20 reads "20/20", even if 23 were collected.
    const std::string goal = std::to_string(_progress->completedStep);
    return goal + "/" + goal;
}

void EventRewardQuitInfoPanel::Show() {
    EventProgressQuitInfoPanel::Show();
    // The base method returns early without progress, but control still comes back here, so the
    // check is needed again before the reward is read.
    if (!_progress || _rewardIconParent == nullptr) return;
    // Clears the icon of an earlier Show, or the icons would pile up.
    _rewardIconParent->DestroyChildren();
    BaseEventRewardIcon::Create(_progress->reward, *_rewardIconParent);
}

DESCRIBE(EventProgressQuitInfoPanel) {
    Field<&Self::_currentCollectionGoalImage>();
    Field<&Self::_eventStepProgressText>();
    Field<&Self::_eventStepProgressBlurb>();
    Field<&Self::_lossString>();
}
DESCRIBE(EventRewardQuitInfoPanel) {
    Field<&Self::_rewardIconParent>();
}
DESCRIBE(QuitInfoPanel) {}
DESCRIBE(LivesQuitInfoPanel) {
    Field<&Self::_infiniteLifePanel>();
    Field<&Self::_limitedLifePanel>();
    Field<&Self::_freeLevelPanel>();
}
DESCRIBE(WinStreakQuitInfoPanel) {
    Field<&Self::_winStreakGraphicTransform>();
    Field<&Self::_buddysBoostText>("buddysBoostText");
}

}
