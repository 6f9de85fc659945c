/*
 * Shows and hides the two full-screen claw pages and leads the player between the season's page
 * and the season pass. The shared behaviour reaches its machine through Machine(), which each page
 * answers with its own service, and each page subscribes the shared state handler to that service
 * when it starts. A pull in progress locks the page: until it is over, requests to change the tab
 * or to close are dropped. Once a prize is pending, the page closes itself after a short wait, and
 * the prize's dialog takes over.
 */
#include "app/Seasons/Claw/ClawPages.h"

#include "app/Seasons/Pass/SeasonPassView.h"
#include "common/Menu/MainMenuInputController.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "player/Inventory/InventoryService.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonClawMachineService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

// Opening during a pull still shows the page, but both tab changes are then dropped and it keeps
// the tab it had.
void ClawPage::Open(bool isCollectionTabActive) {
    // The tab that it was left on is shown anew.
    if (!IsVisible()) SetActiveTab(false);
    GetComponent<Canvas>()->SetEnabled(true);
    Machine().Refresh(); // for what was earned or spent in a level, or on the player's other computer
    SetActiveTab(isCollectionTabActive);
    // Comes after the refresh, so it works on the machine's current state.
    Machine().IntroducePrize();
}

void ClawPage::SetActiveTab(bool isCollectionTabActive) {
    // The lock sits here, not in the callers, so Open and Initialize are held back by it too.
    if (DisableInput()) return;
    _collectionTabContainer->SetActive(isCollectionTabActive);
    _collectionContainer->SetActive(isCollectionTabActive);
    _clawMachineTabContainer->SetActive(!isCollectionTabActive);
    _clawMachineContainer->SetEnabled(!isCollectionTabActive);
}

void ClawPage::Close() {
    if (!DisableInput()) GetComponent<Canvas>()->SetEnabled(false);
}

bool ClawPage::IsVisible() const {
    return GetComponent<Canvas>()->IsEnabled();
}

void ClawPage::OnClawMachineStateChanged(const PrizeClawStateChangeArgs& args) {
    if (args.NewState == PrizeClawState::PendingPrize) StartRoutine(CloseSoon());
}

// The machine stands behind the capsule until the prize's dialog covers it.
Routine ClawPage::CloseSoon() {
    // The counter is compared before it is lowered: 60 checks fail and the 61st, at 0, ends the
    // wait. Leaving the home page ends it sooner.
    co_await Until([stepsLeft = 60]() mutable {
        return stepsLeft-- == 0 || !MainMenuInputController::Instance()->IsMainMenuOnHomePage();
    });
    // The prize may have been claimed during the wait, for instance when there was none to
    // present. The page then has no reason to give way and stays.
    if (Machine().State() == PrizeClawState::PendingPrize) Close();
}

// ---- the season's

void SeasonCollectionView::OnStarted() {
    SeasonClawMachineService::OnStateChanged().Add(this, &SeasonCollectionView::OnClawMachineStateChanged);
    // Listeners to the page's own event hear of the new season before the page goes back to the
    // claw's tab.
    SeasonProgressService::OnSeasonChanged().Add(*this, [this](const SeasonChangedArgs&) {
        OnSeasonChanged();
        Initialize();
    });
}

void SeasonCollectionView::Initialize() {
    SetActiveTab(false);
}

void SeasonCollectionView::OnFrame() {
    // Asked every frame, so the button follows the pass going on or off sale without an event.
    _vipButton->SetActive(SeasonProgressService::IsPassForSale());
}

PrizeClawMachine& SeasonCollectionView::Machine() const {
    return *_seasonClawMachineService;
}

// ---- the last chance's

void LastChanceView::OnStarted() {
    LastChanceClawMachineService::OnStateChanged().Add(this, &LastChanceView::OnClawMachineStateChanged);
}

PrizeClawMachine& LastChanceView::Machine() const {
    return *_lastChanceClawMachineService;
}

// ---- between the two screens

void SeasonCollectionAndPassSwitcher::OpenSeasonPage(bool isCollectionTabActive) {
    // The pass is closed before the claw page opens, so the two screens do not overlap.
    World::Find<SeasonPassView>()->CloseSeasonPass();
    World::Find<SeasonCollectionView>()->Open(isCollectionTabActive);
}

void SeasonCollectionAndPassSwitcher::OpenSeasonPass() {
    SeasonCollectionView& page = *World::Find<SeasonCollectionView>();
    // Close would silently do nothing during a pull, and the pass would then open over a page that
    // is still there. Hence the test before either screen is touched.
    if (page.DisableInput()) return;
    page.CloseSeasonCollection();
    World::Find<SeasonPassView>()->ShowSeasonPass();
}

void SeasonCollectionAndPassSwitcher::OpenSeasonPassVipModal() {
    OpenSeasonPass();
    // OpenSeasonPass may have turned back because of a pull. The purchase modal opens only if the
    // pass is really on screen.
    if (SeasonPassView* pass = World::Find<SeasonPassView>(); pass->IsVisible())
        pass->OpenSeasonPassPurchaseModal();
}

DESCRIBE(ClawPage) {
    Field<&Self::_clawMachineTabContainer>("clawMachineTabContainer");
    Field<&Self::_collectionTabContainer>("collectionTabContainer");
    Field<&Self::_clawMachineContainer>("clawMachineContainer");
    Field<&Self::_collectionContainer>("collectionContainer");
    Operation<&Self::SetActiveTab>();
    Operation<&Self::Close>();
}
DESCRIBE(SeasonCollectionView) {
    Inject(&Self::_seasonClawMachineService);
    Field<&Self::_vipButton>("vipButton");
}
DESCRIBE(LastChanceView) {
    Inject(&Self::_lastChanceClawMachineService);
}
DESCRIBE(SeasonCollectionAndPassSwitcher) {
    Operation<&Self::OpenSeasonClaw>();
    Operation<&Self::OpenSeasonCollection>();
    Operation<&Self::OpenSeasonPass>();
    Operation<&Self::OpenSeasonPassVipModal>();
}

}
