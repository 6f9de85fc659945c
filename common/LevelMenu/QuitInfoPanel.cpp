#include "common/LevelMenu/QuitInfoPanel.h"

#include "common/Progression/ProgressionHandler.h"
#include "common/Services/IEventRewardIcon.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

void LivesQuitInfoPanel::Show() {
    QuitInfoPanel::Show();
    const bool isLimited =
        !ProgressionHandler::Exists() ||
        ProgressionHandler::Instance()->HasInfiniteTimeExpired(StatDescriptions::INFINITE_LIVES_END_TIME);
    if (_limitedLifePanel != nullptr) _limitedLifePanel->SetActive(isLimited);
    if (_infiniteLifePanel != nullptr) _infiniteLifePanel->SetActive(!isLimited);
}

bool WinStreakQuitInfoPanel::DoDisplay() {
    if (!ProgressionHandler::Exists() || ProgressionHandler::Instance()->IsBonusWinStreakLocked(false))
        return false;
    _currWinStreak = ProgressionHandler::Instance()->GetTempCachedBonusWinStreak();
    return _currWinStreak > 0;
}

void WinStreakQuitInfoPanel::Show() {
    QuitInfoPanel::Show();
    const int steps = _winStreakGraphicTransform->ChildCount();
    for (int i = 0; i < steps; i++) {
        _winStreakGraphicTransform->Child(i)->SetActive(i == std::min(_currWinStreak, steps) - 1);
    }
    if (_buddysBoostText != nullptr) _buddysBoostText->SetVariable("isFull", _currWinStreak >= steps);
}

// ---- events

bool EventProgressQuitInfoPanel::DoDisplay() {
    _progress.reset();
    if (IEventManager* events = IEventManager::Instance()) {
        for (const LevelEventProgress& progress : events->GetLevelProgress()) {
            if (!_progress && IsWorthMentioning(progress)) _progress = progress;
        }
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
    if (!_progress) return;
    _currentCollectionGoalImage->SetSprite(_progress->icon);
    _eventStepProgressText->SetText(AmountText());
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
    const std::string goal = std::to_string(_progress->completedStep);
    return goal + "/" + goal;
}

void EventRewardQuitInfoPanel::Show() {
    EventProgressQuitInfoPanel::Show();
    if (!_progress || _rewardIconParent == nullptr || _rewardIconTemplate == nullptr) return;
    _rewardIconParent->DestroyChildren();
    auto* icon = Instantiate(*_rewardIconTemplate, _rewardIconParent.Get())->GetComponent<IEventRewardIcon>();
    if (icon == nullptr) return;
    const Vector2 size = _rewardIconParent->GetRect()->Size();
    icon->SetIcon(_progress->reward, true);
    icon->SetIconScale(size.x, size.y);
}

DESCRIBE(EventProgressQuitInfoPanel) {
    Field("_currentCollectionGoalImage", &Self::_currentCollectionGoalImage);
    Field("_eventStepProgressText", &Self::_eventStepProgressText);
    Field("_eventStepProgressBlurb", &Self::_eventStepProgressBlurb);
    Field("_lossString", &Self::_lossString);
}
DESCRIBE(EventRewardQuitInfoPanel) {
    Field("_rewardIconParent", &Self::_rewardIconParent);
    Field("_rewardIconTemplate", &Self::_rewardIconTemplate);
}
DESCRIBE(QuitInfoPanel) {}
DESCRIBE(LivesQuitInfoPanel) {
    Field("_infiniteLifePanel", &Self::_infiniteLifePanel);
    Field("_limitedLifePanel", &Self::_limitedLifePanel);
}
DESCRIBE(WinStreakQuitInfoPanel) {
    Field("_winStreakGraphicTransform", &Self::_winStreakGraphicTransform);
    Field("buddysBoostText", &Self::_buddysBoostText);
}

}
