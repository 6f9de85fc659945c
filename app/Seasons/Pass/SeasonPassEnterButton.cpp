/*
 * Runs the button that leads into the season pass: it shows progress, time left and the number of
 * claimable rewards, and picks what a press opens. Changes of the currency, claims and a purchase
 * of the premium pass trigger a refresh, which ends in ShowSeason; the frame check adds the moment
 * the season ends. ShowSeason also stores the season that the press and the analytics rely on
 * later. A new season takes a separate path, through a routine that waits its turn and then tries
 * the intro.
 */
#include "app/Seasons/Pass/SeasonPassEnterButton.h"

#include "app/Navigation/SeasonDialogs.h"
#include "app/Seasons/Pass/SeasonPassView.h"
#include "app/Widgets/TimerText.h"
#include "common/Popups/PopupManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

// Reward 0 of the free track stands for the first step.
static bool IsFirstRewardClaimed(int seasonId) {
    return SeasonPassProgressService::IsRewardClaimed(seasonId, SeasonPassRewardType::Free, 0);
}

void SeasonPassEnterButton::OnStarted() {
    RefreshOn(InventoryService::OnSeasonPassCurrencyChanged());
    RefreshOn(SeasonPassService::OnRewardClaimed());
    RefreshOn(SeasonPassService::OnSeasonPassVipPurchased());
    SeasonProgressService::OnSeasonChanged().Add(*this, [this](const SeasonChangedArgs&) {
        if (FeatureLockService().IsFeatureUnlocked(Feature::SeasonPass)) StartRoutine(AnnounceSeason());
    });
    SeasonView::OnStarted();
}

// The season is not passed along: TryShowIntro looks it up after the wait, as it may have changed
// by then.
Routine SeasonPassEnterButton::AnnounceSeason() {
    co_await Until([] { return PopupManager::Instance()->IsTurnOfNews(); });
    TryShowIntro();
}

void SeasonPassEnterButton::OnFrame() {
    // Refreshes only when the ending differs from what is shown. ShowSeason has to store the new
    // value in _showsEnd, or this would refresh on every frame.
    if (HasSeasonPassEnded() != _showsEnd) Refresh();
}

void SeasonPassEnterButton::ShowSeason(const Season& season) {
    _season = _seasonProgressService->Current();
    _showsEnd = season.Ended();
    _counterText->Init("", season.EndTimestamp());
    const float progress = _seasonPassProgressService->GetSeasonPassRewardProgress(season.Index());
    const int claimable = _seasonPassProgressService->GetClaimableRewardCount(season.Index());
    // Progress of 0 with something to claim is drawn as a full bar. With 2 claimable rewards, 0
    // becomes 1 but 0.4 stays 0.4; with none claimable, 0 stays 0.
    SetProgress(claimable > 0 && progress == 0 ? 1 : progress, _showsEnd, false);
    SetBadge(claimable);
}

void SeasonPassEnterButton::SetProgress(float progress, bool hasEnded, bool hideCompletedText) {
    Log::Info(Format("SeasonPassEnterButton Setting progress='{0}' ended='{1}'", progress, hasEnded));
    // An ended season shows an empty bar and never the complete picture, whatever the progress
    // was.
    _progressFill->SetFillAmount(hasEnded ? 0 : progress);
    _progressFillComplete->SetActive(!hasEnded && progress >= 1);
    _finishedButton->SetActive(hasEnded && !hideCompletedText);
    if (hasEnded) _openButton->SetActive(false);
}

void SeasonPassEnterButton::SetBadge(int claimableRewardCount) {
    _badge->SetActive(claimableRewardCount > 0);
    _openButton->SetActive(claimableRewardCount > 0);
    _badgeNumberText->SetText(ToText(claimableRewardCount));
}

bool SeasonPassEnterButton::HasUnclaimedSeasonPassRewards() const {
    // Without a stored season the answer is no, so this can be asked before the first refresh.
    return _season != nullptr && _seasonPassProgressService->GetClaimableRewardCount(_season->Index()) > 0;
}

// True only exactly at the first threshold; a player who is already past it no longer counts as
// starting.
bool SeasonPassEnterButton::IsAtFirstStep(int seasonId) const {
    return _seasonPassProgressService->IsExactlyAtMilestoneRewardThreshold(seasonId, 0);
}

void SeasonPassEnterButton::TryShowIntro() {
    const auto season = _seasonProgressService->Current();
    if (season == nullptr) return Log::Warning("No current season found, cannot show intro dialog.");
    if (season->Ended() || season->Progress._introShown || !IsAtFirstStep(season->Index())) return;
    // The last three values are constants because the check above has already settled them.
    Log::Info(Format("Showing season pass intro dialog for season '{0}' has shown intro '{1}' has ended "
                     "'{2}' at milestone '{3}'",
                     season->SeasonRemoteConfig.id, false, false, true));
    // Marked before the look at the first reward, so a player who has already claimed it counts as
    // having seen the intro, though it is not opened.
    _seasonProgressService->MarkIntroShown();
    if (!IsFirstRewardClaimed(season->Index())) ShowSeasonPassIntroDialog();
}

void SeasonPassEnterButton::ShowSeasonPassIntroDialog() {
    if (auto* dialogs = SeasonDialogs::Instance()) dialogs->InstantiateSeasonPassIntroDialog();
}

void SeasonPassEnterButton::OpenSeasonPass() {
    SeasonPassView& page = *World::Find<SeasonPassView>();
    if (_season == nullptr) {
        Log::Info("Waiting for RemoteConfig to load season data, cannot open season pass yet.");
        return page.CloseSeasonPass();
    }
    auto& dialogs = *SeasonDialogs::Instance();
    // While the season cannot turn, the press opens the normal page. After that, an owner of the
    // pass with nothing to claim goes straight to the tokens. Everyone else gets the reward
    // dialog, including a player without the pass who has nothing to claim, as it also carries the
    // premium offer.
    if (!_seasonProgressService->CanTurn()) {
        page.ShowSeasonPass();
        TrySendSeasonPassOpenEventAnalytics();
    } else if (InventoryService::IsSeasonPassVipActiveCache() && !HasUnclaimedSeasonPassRewards()) {
        dialogs.InstantiateSeasonPassTokenConversionDialog();
    } else {
        dialogs.InstantiateSeasonPassRewardDialog();
    }
}

// Needs a stored season, which OpenSeasonPass has checked before calling. The open event goes out
// each time, the start event only during a tutorial, at the first step and with the first reward
// unclaimed.
void SeasonPassEnterButton::TrySendSeasonPassOpenEventAnalytics() const {
    const std::string passId = AnalyticsEventService::GetAnalyticsCurrentSeasonId();
    AnalyticsEventService::SendSeasonPassOpenEvent(passId, InventoryService::IsSeasonPassVipActiveCache());
    if (_tutorials->IsPlayingTutorial() && IsAtFirstStep(_season->Index()) &&
        !IsFirstRewardClaimed(_season->Index()))
        AnalyticsEventService::SendSeasonPassStartEvent(passId);
}

DESCRIBE(SeasonPassEnterButton) {
    Inject(&Self::_tutorials, &Self::_seasonPassProgressService);
    Field<&Self::_counterText>("counterText");
    Field<&Self::_badge>("badge");
    Field<&Self::_badgeNumberText>("badgeNumberText");
    Field<&Self::_progressFill>("progressFill");
    Field<&Self::_progressFillComplete>("progressFillComplete");
    Field<&Self::_openButton>("openButton");
    Field<&Self::_finishedButton>("finishedButton");
    Operation<&Self::OpenSeasonPass>();
}

}
