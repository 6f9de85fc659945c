#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// A page of the QuitPanelController: one thing that the player loses when he leaves a level.
class QuitInfoPanel : public Component {
    DESCRIBED(QuitInfoPanel, Component)
public:
    virtual void Show() { Owner().SetActive(true); }
    virtual void Hide() { Owner().SetActive(false); }
    virtual bool DoDisplay() { return true; } // asked before it is shown
};

// A life, unless he has them without end.
class LivesQuitInfoPanel : public QuitInfoPanel {
    DESCRIBED(LivesQuitInfoPanel, QuitInfoPanel)
public:
    void Show() override;

private:
    Ref<SceneObject> _infiniteLifePanel, _limitedLifePanel;
};

// His win streak, as one of the children of the graphic: the last is the full one.
class WinStreakQuitInfoPanel : public QuitInfoPanel {
    DESCRIBED(WinStreakQuitInfoPanel, QuitInfoPanel)
public:
    bool DoDisplay() override;
    void Show() override;

private:
    Ref<SceneObject> _winStreakGraphicTransform;
    int _currWinStreak = 0;
};

}
