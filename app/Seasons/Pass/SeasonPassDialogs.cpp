/*
 * Fills and connects the dialogs around a season's start and end. The reward dialog sorts what is
 * open into a free and a premium list, claims it all in one call and then hands over to the token
 * dialog if the season can turn. The token dialog sends the player back while rewards are left;
 * otherwise it converts the tokens and changes the season. Both listen for a purchase of the
 * premium pass from their creation on, so their handlers first check that they are showing.
 */
#include "app/Seasons/Pass/SeasonPassDialogs.h"

#include "app/Navigation/SeasonDialogs.h"
#include "app/Seasons/Pass/SeasonPassPictures.h"
#include "app/Seasons/Pass/SeasonPassRewardItem.h"
#include "common/Popups/PopupManager.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

using Track = SeasonPassRewardType;

// ---- the intro

void SeasonPassIntroDialog::OpenDialog() {
    // The dialog opens before the season is looked up, so without a current season it still
    // appears, with its character images left as they were.
    BasePopupDialogController::OpenDialog();
    const auto season = _seasonProgressService->Current();
    if (season == nullptr)
        return Log::Error("SeasonPassIntroDialog: Current season is null. Cannot update character images!");
    UpdateSeasonCharacterImages(season->Index());
}

void SeasonPassIntroDialog::UpdateSeasonCharacterImages(int seasonId) {
    _pictures->ShowCharacters(seasonId, _seasonCharacterImages);
}

void SeasonPassIntroDialog::CloseDialog() {
    // Closing a dialog that is not showing must not start the tutorial, so each showing leads to
    // it once at most.
    if (!IsDialogShowing()) return;
    BasePopupDialogController::CloseDialog();
    _tutorials->PlayTutorial(SeasonPassTutorial);
}

// ---- the rewards that are left

void SeasonPassRewardHeader::Initialize(bool isClaimed, bool isVip) {
    // The two flags are combined so that exactly one of the four objects is active. An unclaimed
    // premium list, for example, turns on _vipRewardsUnclaimed and turns off the other three.
    _vipRewardsClaimed->SetActive(isVip && isClaimed);
    _vipRewardsUnclaimed->SetActive(isVip && !isClaimed);
    _freeRewardsClaimed->SetActive(!isVip && isClaimed);
    _freeRewardsUnclaimed->SetActive(!isVip && !isClaimed);
}

void SeasonPassRewardDialog::OnCreated() {
    BasePopupDialogController::OnCreated();
    SeasonPassService::OnSeasonPassVipPurchased().Add(this, &SeasonPassRewardDialog::OnVipPurchased);
}

void SeasonPassRewardDialog::OpenDialog() {
    // The lists, buttons and texts are set before the base class opens the dialog. The claim flag
    // is reset here as well, or a second opening of the same dialog could no longer pay.
    const bool isVip = InventoryService::IsSeasonPassVipActiveCache();
    _hasClaimedReward = false;
    PopulateSeasonPassRewards(isVip, false);
    ToggleSeasonPassUpsellContainer(isVip);
    const bool isForSale = _seasonPassService->BringsRewards();
    _purchaseButton->SetActive(isForSale); // nobody pays for nothing
    _skipText->SetText(LocalisedText("Seasons", isForSale ? "no_thanks" : "continue"));
    BasePopupDialogController::OpenDialog();
}

// Rebuilds both lists from the state of the pass at the time of the call. isVipActive decides how
// the rewards are divided, while isClaimed only changes the wording of the headers. Nothing is
// claimed here, so it can be called again after a purchase or a skip.
void SeasonPassRewardDialog::PopulateSeasonPassRewards(bool isVipActive, bool isClaimed) {
    const int seasonId = SeasonProgressService::SeasonIndexCache();
    Log::Info("Populate unclaimed season pass rewards for season: " + ToText(seasonId));
    std::vector<SeasonRewardDescription> free, vip;
    for (const Track track : {Track::Free, Track::Vip}) {
        for (const SeasonRewardDescription& reward :
             _resourceService->GetSeasonPassRewards(seasonId, track)) {
            const bool isClaimable = _seasonPassService->IsRewardClaimable(seasonId, track, reward.Id);
            // Without the pass, whatever is claimable goes to the free list, even from the premium
            // track, because the player gets it anyway. With the pass, claimable premium rewards
            // belong to the other list.
            if (isClaimable && !(isVipActive && track == Track::Vip)) free.push_back(reward);
            // The comparison serves two cases. With the pass, it keeps premium rewards that can be
            // claimed now. Without it, it keeps those that cannot be claimed yet but are unclaimed
            // and within reach if the player had the pass, which is what the last argument asks.
            if (track == Track::Vip && isClaimable == isVipActive &&
                !_seasonPassService->HasRewardBeenClaimed(seasonId, track, reward.Id) &&
                _seasonPassService->CanAffordReward(seasonId, track, reward.Id, true))
                vip.push_back(reward);
        }
    }
    // Bonus chests are merged into one entry per reward instead of one per chest: with 3 chests, a
    // reward of 50 is listed once as 150. They go to the premium list with or without the pass.
    if (const int chests = _seasonPassProgressService->GetBonusChestCount(seasonId); chests > 0) {
        for (EventRewardParameter reward : _resourceService->GetSeasonPassBonusChestRewards(seasonId)) {
            reward.RewardQuantity *= chests;
            vip.push_back({.EventRewardParameter = reward});
        }
    }
    // An owner of the pass sees the claimed wording from the start, since there is no offer to
    // decide on first.
    _freeHeader->Initialize(isClaimed || isVipActive, false);
    _vipHeader->Initialize(isClaimed || isVipActive, true);
    // Skip reads this to decide whether there is anything to show before paying.
    _hasAnyUnclaimedFreeRewards = !free.empty();
    ShowRewards(free, _freeItems, *_freeHeader, *_freeRewardContainer);
    ShowRewards(vip, _vipItems, *_vipHeader, *_vipRewardContainer);
}

void SeasonPassRewardDialog::ShowRewards(const std::vector<SeasonRewardDescription>& rewards,
                                         TemplateList<SeasonPassRewardItem>& items,
                                         SeasonPassRewardHeader& header, SceneObject& container) {
    const int seasonId = SeasonProgressService::SeasonIndexCache();
    // An empty list takes its header and container away with it, so no heading stands over
    // nothing.
    header.Owner().SetActive(!rewards.empty());
    container.SetActive(!rewards.empty());
    items.Fill(*_rewardItemTemplate, container, rewards,
               [&](SeasonPassRewardItem& item, const SeasonRewardDescription& reward) {
                   item.Initialize(_pictures->PictureOf(seasonId, reward),
                                   SeasonPassPictures::CaptionOf(reward),
                                   SeasonPassPictures::IsMarkedEndless(reward));
               });
}

void SeasonPassRewardDialog::ToggleSeasonPassUpsellContainer(bool isVipActive) {
    // Exactly one of the two containers is shown: the offer, or the prompt to go on. Skip passes
    // true without a purchase, just to get the prompt.
    _tapToContinueContainer->SetActive(isVipActive);
    _upsellButtonContainer->SetActive(!isVipActive);
}

void SeasonPassRewardDialog::Skip() {
    // With no free rewards there is no page to show in between, so declining the offer goes
    // straight on to the claim.
    if (!_hasAnyUnclaimedFreeRewards) return Continue();
    ToggleSeasonPassUpsellContainer(true);
    PopulateSeasonPassRewards(false, true);
    // Hidden after the lists are filled, because ShowRewards turns the premium header and
    // container on again whenever that list is not empty.
    _vipHeader->Owner().SetActive(false);
    _vipRewardContainer->SetActive(false);
}

void SeasonPassRewardDialog::OnVipPurchased() {
    if (!IsDialogShowing()) return;
    ToggleSeasonPassUpsellContainer(true);
    // The pass now counts as active, so premium rewards that were only on offer move to the
    // claimable side of the same list. The payment itself still waits for Continue.
    PopulateSeasonPassRewards(true, true);
}

void SeasonPassRewardDialog::Continue() {
    // The flag is set before the claim, so a second call only logs and does not pay again.
    if (std::exchange(_hasClaimedReward, true)) {
        Log::Error("Season pass unclaimed rewards already claimed!");
    } else {
        _seasonProgressService->ClaimAllUnclaimedSeasonPassRewards();
    }
    CloseDialog();
    // Asked after the claim, so the answer reflects the state the claim leaves behind.
    if (_seasonProgressService->CanTurn())
        SeasonDialogs::Instance()->InstantiateSeasonPassTokenConversionDialog();
}

// ---- the tokens that are left

void SeasonPassTokenConversionDialog::OnCreated() {
    BasePopupDialogController::OnCreated();
    SeasonPassService::OnSeasonPassVipPurchased().Add(this, &SeasonPassTokenConversionDialog::OnVipPurchased);
}

// Tells whether the reward dialog has to come before the tokens are converted. As long as the
// season cannot turn the answer is no, whatever is claimable.
bool SeasonPassTokenConversionDialog::HasRewardsLeft() const {
    const int seasonId = SeasonProgressService::SeasonIndexCache();
    // The first premium step is for everybody, but only counted for who has the pass.
    return _seasonProgressService->CanTurn() &&
           (_seasonPassProgressService->GetClaimableRewardCount(seasonId) > 0 ||
            _seasonPassService->IsRewardClaimable(seasonId, Track::Vip, 0));
}

void SeasonPassTokenConversionDialog::OnVipPurchased() {
    if (!IsDialogShowing() || !HasRewardsLeft()) return;
    CloseDialog();
    SeasonDialogs::Instance()->InstantiateSeasonPassRewardDialog();
}

// Without tokens there is nothing to tell, and the season turns unseen.
void SeasonPassTokenConversionDialog::OpenDialog() {
    // Either early return leaves this dialog unopened, as the base class is only called at the
    // end. Rewards are checked before tokens because changing the season must not pass over
    // something still to be claimed.
    if (HasRewardsLeft()) return SeasonDialogs::Instance()->InstantiateSeasonPassRewardDialog();
    if (_inventoryService->CurrentSeasonCurrency() == 0) return _seasonProgressService->ChangeSeason();
    Initialize();
    ShowClaim(false);
    BasePopupDialogController::OpenDialog();
}

void SeasonPassTokenConversionDialog::Initialize() {
    const int tokens = _inventoryService->CurrentSeasonCurrency();
    _hasClaimedReward = false;
    // Kept in a field so that the cash that flies in Claim is the same amount as the texts show.
    _cashAmount = SeasonProgressService::GetTokenToCashConversionAmount(tokens);
    _tokenAmountText->SetText(ToText(tokens, "N0"));
    _cashAmountText->SetText(ToText(_cashAmount, "N0"));
    _claimCashAmountText->SetText(ToText(_cashAmount, "N0"));
}

void SeasonPassTokenConversionDialog::ShowClaim(bool isShown) {
    _collectPage->SetActive(!isShown);
    _claimPage->SetActive(isShown);
}

// Pays at most once for each Initialize. The order matters: the conversion is claimed while the
// old season is still current, then the dialog goes away, and the season changes last.
void SeasonPassTokenConversionDialog::Claim() {
    if (std::exchange(_hasClaimedReward, true))
        return Log::Error("Season pass token to cash conversion reward already claimed!");
    // Held in a local because the last call comes after DestroyDialog, when the dialog's own
    // fields should no longer be read.
    SeasonProgressService& seasons = *_seasonProgressService;
    if (!seasons.CanTurn()) return CloseDialog(); // the tokens are kept
    // The next season is announced once the cash has landed.
    const auto presentation = std::make_shared<PopupManager::Presentation>();
    // The callback is empty on purpose. Its capture keeps the presentation alive for as long as
    // the callback is held, beyond the end of this method.
    RewardUIManager::Instance()->SpawnReward("default", RewardUIManager::RewardType::CURRENCY_2, _cashAmount,
                                             {.onComplete = [presentation] {}});
    seasons.ClaimTokenToCashConversionReward();
    CloseDialog();
    DestroyDialog(true);
    seasons.ChangeSeason();
}

// The service pointers start as null and no method here assigns them, so a service that a dialog
// uses has to be listed in its Inject.
DESCRIBE(SeasonPassIntroDialog) {
    Inject(&Self::_tutorials, &Self::_seasonProgressService, &Self::_pictures);
    Field<&Self::_seasonCharacterImages>("seasonCharacterImages");
}
DESCRIBE(SeasonPassEndReminderDialog) {}
DESCRIBE(SeasonPassRewardHeader) {
    Field<&Self::_vipRewardsClaimed>("vipRewardsClaimed");
    Field<&Self::_vipRewardsUnclaimed>("vipRewardsUnclaimed");
    Field<&Self::_freeRewardsClaimed>("freeRewardsClaimed");
    Field<&Self::_freeRewardsUnclaimed>("freeRewardsUnclaimed");
}
DESCRIBE(SeasonPassRewardDialog) {
    Inject(&Self::_resourceService, &Self::_seasonPassService, &Self::_seasonPassProgressService,
           &Self::_seasonProgressService, &Self::_pictures);
    Field<&Self::_freeRewardContainer>("freeRewardContainer");
    Field<&Self::_vipRewardContainer>("vipRewardContainer");
    Field<&Self::_tapToContinueContainer>("tapToContinueContainer");
    Field<&Self::_upsellButtonContainer>("upsellButtonContainer");
    Field<&Self::_purchaseButton>("purchaseButton");
    Field<&Self::_skipText>("skipText");
    Field<&Self::_freeHeader>("freeHeader");
    Field<&Self::_vipHeader>("vipHeader");
    Field<&Self::_rewardItemTemplate>("rewardItemTemplate");
    Operation<&Self::Skip>();
    Operation<&Self::Continue>();
}
DESCRIBE(SeasonPassTokenConversionDialog) {
    Inject(&Self::_inventoryService, &Self::_seasonPassService, &Self::_seasonPassProgressService,
           &Self::_seasonProgressService);
    Field<&Self::_tokenAmountText>("tokenAmountText");
    Field<&Self::_cashAmountText>("cashAmountText");
    Field<&Self::_claimCashAmountText>("claimCashAmountText");
    Field<&Self::_collectPage>("collectPage");
    Field<&Self::_claimPage>("claimPage");
    Operation<&Self::Collect>();
    Operation<&Self::Claim>();
}

}
