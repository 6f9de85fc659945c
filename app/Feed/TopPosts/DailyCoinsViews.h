#pragma once
#include "app/Missions/DailyCoinsData.h"
#include "engine/Scene/Component.h"
#include "player/Missions/DailyCoinsService.h"

// The goals of the daily coins, called tasks in the code, as the page of the top posts shows them. Templates: Feed/Goal,
// Feed/ShareGoal.

namespace Engine {
class Image;
class Text;
}

namespace Snorb {

class TimerText;

// Base of what shows something of the goals: it draws itself when it starts, and after every change.
class DailyCoinsView : public Component {
    DESCRIBED(DailyCoinsView, Component)
protected:
    void OnStarted() override;
    virtual void Draw() = 0;

    DailyCoinsService* _dailyCoinsService = nullptr;
};

// Base of the parts of a goal's row, which belong to the goal that the row names.
class TaskView : public DailyCoinsView {
    DESCRIBED(TaskView, DailyCoinsView)
protected:
    bool IsDisabled() const { return _dailyCoinsService->TaskDisabled(taskType); }
    bool IsCompleted() const { return _dailyCoinsService->TaskCompleted(taskType); }

    DailyTaskType taskType = DailyTaskType::None;
    Ref<TaskUIValues> taskUIValues;
};

// The wait of a share task, while there is one.
class TimerContainer : public Component {
    DESCRIBED(TimerContainer, Component)
public:
    void Draw(const ShareTask& task, int endOfDay);

private:
    Ref<TimerText> timerText;
    Ref<SceneObject> child;
};

class ShareTaskButton : public DailyCoinsView {
    DESCRIBED(ShareTaskButton, DailyCoinsView)
protected:
    void Draw() override;

private:
    void OnClick() { _dailyCoinsService->ClickShareTask(shareTaskIndex); }

    int shareTaskIndex = 0;
    Ref<TaskUIValues> taskUIValues;
    Ref<Image> background, badgeIcon;
    Ref<Text> topTaskText, bottomTaskText, postInfoText;
    Ref<SceneObject> taskTextContainer, postInfoContainer, viewButton;
    Ref<TimerContainer> timerContainer;
};

// Beside a Text of the editor: which post would be paid now.
class PaidPostText : public DailyCoinsView {
    DESCRIBED(PaidPostText, DailyCoinsView)
protected:
    void Draw() override;
};

// It opens with the first post of the day.
class MagnetTaskButton : public DailyCoinsView {
    DESCRIBED(MagnetTaskButton, DailyCoinsView)
protected:
    void Draw() override;

private:
    Ref<TaskUIValues> taskUIValues;
    Ref<Image> background;
    Ref<Text> topTaskText, bottomTaskText;
};

class TaskCoins : public TaskView {
    DESCRIBED(TaskCoins, TaskView)
protected:
    void Draw() override;

private:
    Ref<SceneObject> coinsContainer;
    Ref<Image> coinsBackground;
    Ref<Text> coinsText;
};

class TaskLockIcon : public TaskView {
    DESCRIBED(TaskLockIcon, TaskView)
protected:
    void Draw() override { lockIcon->SetActive(IsDisabled()); }

private:
    Ref<SceneObject> lockIcon;
};

class TaskCheckMarkIcon : public TaskView {
    DESCRIBED(TaskCheckMarkIcon, TaskView)
protected:
    void Draw() override { checkMarkIcon->SetActive(IsCompleted()); }

private:
    Ref<SceneObject> checkMarkIcon;
};

// Shown while a shared post waits for its results.
class PostInteractions : public DailyCoinsView {
    DESCRIBED(PostInteractions, DailyCoinsView)
protected:
    void Draw() override;

private:
    int taskIndex = 0;
    Ref<SceneObject> interactionPanel;
};

class DailyCoinsProgressBar : public DailyCoinsView {
    DESCRIBED(DailyCoinsProgressBar, DailyCoinsView)
protected:
    void Draw() override;

private:
    Ref<Image> barFill;
    Ref<Text> label;
};

// Beside a TimerText: the time until the goals begin anew.
class AllTasksTimer : public DailyCoinsView {
    DESCRIBED(AllTasksTimer, DailyCoinsView)
protected:
    void Draw() override;
};

// Has the rows drawn anew when a wait ends, and brings the goals of a new day.
class DailyCoinsPage : public Component {
    DESCRIBED(DailyCoinsPage, Component)
public:
    void CheatSkipShareTaskTimer(int index) { _dailyCoinsService->CheatSkipShareTaskTimer(index); }
    DailyTaskStatus GetTaskStatus(int index) const;

protected:
    void OnFrame() override;

private:
    DailyCoinsService* _dailyCoinsService = nullptr;
    std::array<DailyTaskStatus, DailyCoinsService::TotalShareTasks> _shown{};
};

}
