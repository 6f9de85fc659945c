#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Scene/Component.h"

namespace Engine {
struct Sprite;
class Image;
class Text;
}

namespace Common {

// A page of the QuitPanelController: one thing that the player loses when he leaves a level.
class QuitInfoPanel : public Component {
    DESCRIBED(QuitInfoPanel, Component)
public:
    virtual void Show() { Owner().SetActive(true); }
    virtual void Hide() { Owner().SetActive(false); }
    virtual bool DoDisplay() { return true; } // asked before it is shown
};

// A life, unless he has them without end or the level is a free one.
class LivesQuitInfoPanel : public QuitInfoPanel {
    DESCRIBED(LivesQuitInfoPanel, QuitInfoPanel)
public:
    void Show() override;

private:
    Ref<SceneObject> _infiniteLifePanel, _limitedLifePanel, _freeLevelPanel;
};

// His win streak, as one of the children of the graphic: the last is the full one.
class WinStreakQuitInfoPanel : public QuitInfoPanel {
    DESCRIBED(WinStreakQuitInfoPanel, QuitInfoPanel)
public:
    bool DoDisplay() override;
    void Show() override;

private:
    Ref<SceneObject> _winStreakGraphicTransform;
    Ref<Text> _buddysBoostText; // may tell by its variable isFull whether the last step is reached
    int _currWinStreak = 0;
};

// What the running level has brought for one event so far. Who leaves the level loses it.
struct LevelEventProgress {
    const Sprite* icon = nullptr;
    LocalisedText goalName; // with a place for the number: "{0} acorns"
    int collected = 0;
    int completedStep = 0;       // the goal of the event's step that this would complete; 0: of none
    EventRewardParameter reward; // of that step
};

// What he has collected in this level for an event.
class EventProgressQuitInfoPanel : public QuitInfoPanel {
    DESCRIBED(EventProgressQuitInfoPanel, QuitInfoPanel)
public:
    bool DoDisplay() override; // remembers what Show is to show
    void Show() override;

protected:
    virtual bool IsWorthMentioning(const LevelEventProgress& progress) const;
    virtual std::string AmountText() const;
    virtual int NamedAmount() const { return _progress->collected; }

    std::optional<LevelEventProgress> _progress;

private:
    Ref<Image> _currentCollectionGoalImage;
    Ref<Text> _eventStepProgressText, _eventStepProgressBlurb;
    LocalisedText _lossString; // with a place for the goal's name
};

// The reward that it would have earned him.
class EventRewardQuitInfoPanel : public EventProgressQuitInfoPanel {
    DESCRIBED(EventRewardQuitInfoPanel, EventProgressQuitInfoPanel)
public:
    void Show() override;

private:
    bool IsWorthMentioning(const LevelEventProgress& progress) const override;
    std::string AmountText() const override;
    int NamedAmount() const override { return _progress->completedStep; }

    Ref<SceneObject> _rewardIconParent;
};

}
