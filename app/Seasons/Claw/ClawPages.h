#pragma once
#include "engine/Scene/Component.h"
#include "player/Claw/PrizeClawMachine.h"

namespace Engine {
class Canvas;
}

namespace Snorb {

class LastChanceClawMachineService;
class SeasonClawMachineService;

// A whole screen with two tabs: a claw machine, and what there is to win in it. While the claw is at work it neither
// closes nor changes its tab; then it gives way to the prize's dialog. It stands on the object of its canvas.
class ClawPage : public Component {
    DESCRIBED(ClawPage, Component)
public:
    void Open(bool isCollectionTabActive);
    void SetActiveTab(bool isCollectionTabActive);
    void Close();
    bool IsVisible() const;
    bool DisableInput() const { return PrizeClawStateExtensions::OnGoingPull(Machine().State()); }

protected:
    void OnClawMachineStateChanged(const PrizeClawStateChangeArgs& args);
    virtual PrizeClawMachine& Machine() const = 0;

private:
    Routine CloseSoon();

    Ref<SceneObject> _clawMachineTabContainer, _collectionTabContainer, _collectionContainer;
    Ref<Canvas> _clawMachineContainer; // only its canvas goes off: the machine must hear of its service
};

// Template: Seasons/Claw/SeasonPage.
class SeasonCollectionView : public ClawPage {
    DESCRIBED(SeasonCollectionView, ClawPage)
public:
    Event<> OnSeasonChanged;

    void Initialize();
    void CloseSeasonCollection() { Close(); }

protected:
    void OnStarted() override;
    void OnFrame() override;
    PrizeClawMachine& Machine() const override;

private:
    Ref<SceneObject> _vipButton;
    SeasonClawMachineService* _seasonClawMachineService = nullptr;
};

// Template: Seasons/Claw/LastChancePage.
class LastChanceView : public ClawPage {
    DESCRIBED(LastChanceView, ClawPage)
protected:
    void OnStarted() override;
    PrizeClawMachine& Machine() const override;

private:
    LastChanceClawMachineService* _lastChanceClawMachineService = nullptr;
};

// For the buttons that lead from one of a season's two screens to the other.
class SeasonCollectionAndPassSwitcher : public Component {
    DESCRIBED(SeasonCollectionAndPassSwitcher, Component)
public:
    void OpenSeasonClaw() { OpenSeasonPage(false); }
    void OpenSeasonCollection() { OpenSeasonPage(true); }
    void OpenSeasonPass();
    void OpenSeasonPassVipModal();

private:
    static void OpenSeasonPage(bool isCollectionTabActive);
};

}
