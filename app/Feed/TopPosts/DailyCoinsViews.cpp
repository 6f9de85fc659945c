/*
 * Draws the daily coin goals from the state of DailyCoinsService. A DailyCoinsView draws itself
 * once on start and again whenever OnTasksUpdated fires, asking the service anew each time instead
 * of keeping a copy. DailyCoinsPage closes the circle: each frame it compares the statuses of the
 * share tasks with those it saw last and fires that event when one differs, which catches changes
 * that come with time alone.
 */
#include "app/Feed/TopPosts/DailyCoinsViews.h"

#include "app/Feed/Editor/PostEditorCanvas.h"
#include "app/Widgets/TimerText.h"
#include "common/Values/Lists.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Inventory/BaseSheetDataContainer.h"

namespace Snorb {

void DailyCoinsView::OnStarted() {
    DailyCoinsService::OnTasksUpdated().Add(*this, [this](const TasksUpdatedArgs&) { Draw(); });
    Draw();
}

void TimerContainer::Draw(const ShareTask& task, int endOfDay) {
    const bool unlocks = task.Status() == DailyTaskStatus::PendingUnlock;
    child->SetActive(unlocks || task.Status() == DailyTaskStatus::PendingRewards);
    if (!child->ActiveSelf()) return;
    // All goals begin anew with the day.
    const bool isTooLate = unlocks && task.UnlockTimestamp() >= endOfDay;
    // An unlock at or after the end of the day is too late: with endOfDay 1000, a timestamp of
    // 1000 is refused and 999 still counts down. The countdown is switched off while the Text
    // beside it holds the fixed message, and a later Draw can switch it on again. A wait for
    // results is never too late.
    timerText->SetEnabled(!isTooLate);
    if (isTooLate) return timerText->GetComponent<Text>()->SetText(LocalisedText("Feed/too_late"));
    timerText->Init(LocalisedText("Feed", unlocks ? "unlocks" : "results").Text(),
                    unlocks ? task.UnlockTimestamp() : task.ResultsTimestamp());
    timerText->SetText(true);
    Log::Info(Format("Setting task timer visible, status: '{0}'", task.Status()));
}

void ShareTaskButton::Draw() {
    const auto& looks =
        RequireTable<SharePostTaskContainer>("DailyCoins/SharePostTasks").sharePostTaskDataList;
    const std::optional<ShareTask> task = _dailyCoinsService->GetTask(shareTaskIndex);
    // The index must be known to both the service and the table of looks. A negative one turns
    // huge as size_t and fails the second test. On failure the button keeps its last look.
    if (!task || size_t(shareTaskIndex) >= looks.size())
        return Log::Warning(Format("SharePostTaskData not found for index {0}", shareTaskIndex));
    const SharePostTaskData& look = looks[size_t(shareTaskIndex)];
    const bool isDisabled = task->Disabled(),
               showsResults = task->Status() == DailyTaskStatus::PendingRewards;

    GetComponent<Button>()->SetInteractable(!isDisabled);
    badgeIcon->SetSprite(isDisabled ? look.disabledIcon : look.enabledIcon);
    badgeIcon->SetGrey(isDisabled);
    background->SetSprite(isDisabled ? taskUIValues->disabledBackground : taskUIValues->enabledBackground);
    for (Text* text : {topTaskText, bottomTaskText, postInfoText}) {
        text->SetColor(isDisabled ? taskUIValues->disabledTextColor : look.textColor);
        text->SetArguments({look.slots});
    }
    // Goal text and post info trade places by the status alone, whatever isDisabled says.
    taskTextContainer->SetActive(!showsResults);
    postInfoContainer->SetActive(showsResults);
    viewButton->SetActive(showsResults);
    timerContainer->Draw(*task, _dailyCoinsService->AllTasksResetTimestamp());
}

void PaidPostText::Draw() {
    const int characters = _dailyCoinsService->PaidCharacterCount();
    Text& text = *GetComponent<Text>();
    // With no paid characters to name, the text is hidden rather than showing a 0.
    text.SetEnabled(characters > 0);
    text.SetArguments({DailyCoinsService::CoinsPerGoal, characters});
}

void MagnetTaskButton::Draw() {
    const bool isOpen = _dailyCoinsService->FirstShareTaskCompleted();
    GetComponent<Button>()->SetInteractable(isOpen);
    background->SetSprite(isOpen ? taskUIValues->enabledBackground : taskUIValues->disabledBackground);
    for (Text* text : {topTaskText, bottomTaskText})
        text->SetColor(isOpen ? taskUIValues->enabledTextColor : taskUIValues->disabledTextColor);
}

void TaskCoins::Draw() {
    const auto* task =
        FindBy(RequireTable<TasksContainer>("DailyCoins/Tasks").taskDataList, &TaskData::taskType, taskType);
    // A type without a row in the table leaves the coins as they were.
    if (task == nullptr) return Log::Warning(Format("TaskData not found for type {0}", taskType));
    coinsText->SetText(Format("+{0}", task->coinsReward));
    coinsText->SetOutlineColor(taskUIValues->coinsTextOutlineColor);
    // Coins vanish on completion, the same condition that shows TaskCheckMarkIcon.
    coinsContainer->SetActive(!IsCompleted());
    coinsBackground->SetSprite(IsDisabled() ? taskUIValues->disabledCoinsBackground
                                            : taskUIValues->enabledCoinsBackground);
}

void PostInteractions::Draw() {
    const std::optional<ShareTask> task = _dailyCoinsService->GetTask(taskIndex);
    interactionPanel->SetActive(task && task->Status() == DailyTaskStatus::PendingRewards);
}

void DailyCoinsProgressBar::Draw() {
    const int done = _dailyCoinsService->CompletedGoals();
    label->SetArguments({done, DailyCoinsService::TotalGoals});
    // The cast keeps the division fractional: with 1 of 4 goals done the fill would be 0.25.
    barFill->SetFillAmount(float(done) / DailyCoinsService::TotalGoals);
}

void AllTasksTimer::Draw() {
    TimerText& timer = *GetComponent<TimerText>();
    // Read again at each Draw, so that a moved reset time reaches the countdown.
    timer.Init("", _dailyCoinsService->AllTasksResetTimestamp());
    timer.SetText(true);
}

DailyTaskStatus DailyCoinsPage::GetTaskStatus(int index) const {
    // Indexes out of range answer Locked and never reach GetTask. Within the range its result is
    // used directly, so the service must hold a task for each index below TotalShareTasks.
    const bool exists = index >= 0 && index < DailyCoinsService::TotalShareTasks;
    return exists ? _dailyCoinsService->GetTask(index)->Status() : DailyTaskStatus::Locked;
}

void DailyCoinsPage::OnFrame() {
    const PostEditorCanvas* editor = PostEditorCanvas::Instance();
    // Comes before the statuses are read, so that what it changes shows in the same frame. A
    // missing editor counts as hidden.
    _dailyCoinsService->FollowDay(editor != nullptr && editor->IsVisible());
    const auto before = _shown;
    for (size_t index = 0; index < _shown.size(); index++) _shown[index] = GetTaskStatus(int(index));
    // _shown already holds the new statuses, so one change fires once; without the comparison the
    // views would redraw every frame.
    if (_shown != before) DailyCoinsService::OnTasksUpdated()(TasksUpdatedArgs::RefreshUI());
}

DESCRIBE(DailyCoinsView) {
    Inject(&Self::_dailyCoinsService);
}

// taskUIValues is declared in this base too, but it is listed by TaskCoins, the subclass that
// reads it.
DESCRIBE(TaskView) {
    Field<&Self::taskType>();
}

DESCRIBE(TimerContainer) {
    Field<&Self::timerText>();
    Field<&Self::child>();
}

DESCRIBE(ShareTaskButton) {
    Field<&Self::shareTaskIndex>();
    Field<&Self::taskUIValues>();
    Field<&Self::background>();
    Field<&Self::badgeIcon>();
    Field<&Self::topTaskText>();
    Field<&Self::bottomTaskText>();
    Field<&Self::postInfoText>();
    Field<&Self::taskTextContainer>();
    Field<&Self::postInfoContainer>();
    Field<&Self::viewButton>();
    Field<&Self::timerContainer>();
    Operation<&Self::OnClick>();
}

DESCRIBE(PaidPostText) {}

DESCRIBE(MagnetTaskButton) {
    Field<&Self::taskUIValues>();
    Field<&Self::background>();
    Field<&Self::topTaskText>();
    Field<&Self::bottomTaskText>();
}

DESCRIBE(TaskCoins) {
    Field<&Self::taskUIValues>();
    Field<&Self::coinsContainer>();
    Field<&Self::coinsBackground>();
    Field<&Self::coinsText>();
}

DESCRIBE(TaskLockIcon) {
    Field<&Self::lockIcon>();
}

DESCRIBE(TaskCheckMarkIcon) {
    Field<&Self::checkMarkIcon>();
}

DESCRIBE(PostInteractions) {
    Field<&Self::taskIndex>();
    Field<&Self::interactionPanel>();
}

DESCRIBE(DailyCoinsProgressBar) {
    Field<&Self::barFill>();
    Field<&Self::label>();
}

DESCRIBE(AllTasksTimer) {}

DESCRIBE(DailyCoinsPage) {
    Inject(&Self::_dailyCoinsService);
}

}
