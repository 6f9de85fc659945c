/*
 * Shows a single collection as a grid of items with its completion state, and pays out the
 * completion reward. Initialize fills the section and hooks the claim button to Claim; from then
 * on OnFrame pushes fresh counts into the completion view, so nothing has to announce a change.
 * Claim gives the rewards and records the claim, then starts SaveAndPresent, which waits for the
 * cloud before it shows the rewards. Whether the collection is claimed is not stored here but read
 * from CollectionManager, which must therefore exist while a collection is shown.
 */
#include "common/Spare/Collection/CollectionSection.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/ICloudIOService.h"
#include "common/Cloud/Receipt.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "common/Spare/Collection/CollectionManager.h"
#include "common/Spare/Collection/ItemViews.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

// ---- completion

void CollectionCompletionRewardUI::OnCreated() {
    ClaimButton->click.Add(*this, [this] {
        // Calls a copy, so the running function stays alive even if it replaces OnClaimClicked.
        if (const auto claim = OnClaimClicked) claim();
    });
}

void CollectionCompletionRewardUI::Initialize(ChestRewardType chestRewardType, std::string chestSetKey) {
    _chestRewardType = chestRewardType;
    // The argument is empty after the move, so the look-ups below use the member.
    _chestSetKey = std::move(chestSetKey);
    const RewardUIManager* looks = RewardUIManager::Instance();
    // Without a chest or its visuals, the images keep the sprites that they have.
    if (chestRewardType == ChestRewardType::None || looks == nullptr ||
        !looks->GetGachaBoxComponents(_chestSetKey))
        return;
    const Sprite* closed =
        looks->GetGachaBoxVisual(_chestSetKey, chestRewardType, GachaBoxVisualPieceType::CLOSED);
    for (Image* image : _chestImages) {
        if (closed != nullptr) image->SetSprite(closed);
    }
}

void CollectionCompletionRewardUI::UpdateUI(int collectedCount, int totalCount, bool claimed) {
    const bool hasChest = _chestRewardType != ChestRewardType::None, isFull = collectedCount == totalCount;
    // A collection without a chest never waits for a claim: once full, it goes straight to the
    // completed group.
    const bool isWaiting = hasChest && !claimed;
    if (hasChest) _inProgressChest->SetActive(isWaiting);
    // Exactly one of these four groups is active. At 3 of 10 it is the text, or the bar if there
    // is a chest; at 10 of 10 it is the claim group while a chest waits, otherwise the completed
    // one.
    _progressTextGroup->SetActive(!isFull && !hasChest);
    _progressBarGroup->SetActive(!isFull && hasChest);
    _readyToClaimGroup->SetActive(isFull && isWaiting);
    _completedGroup->SetActive(isFull && !isWaiting);

    const std::string count = Format("{0}/{1}", collectedCount, totalCount);
    _progressText->SetText(count);
    _completedText->SetText(_completedTextTag + " " + count);
    // The divisor is at least 1, so an empty collection gives 0 instead of a division by zero.
    _progressBar->SetFillAmount(float(collectedCount) / float(std::max(totalCount, 1)));
    _progressBarText->SetText(Format("{0} / {1}", collectedCount, totalCount));
}

// ---- the section

float CollectionSection::CalculateGridHeight(int itemCount) {
    // Four items to a row, rounded up, with gaps only between rows: 9 items make 3 rows and a
    // height of 3 * 240 + 2 * 80 = 880.
    const int rows = (itemCount + 3) / 4;
    return float(rows * 240 + (rows - 1) * 80);
}

CollectionCompletionRewardUI& CollectionSection::Completion() const {
    // Searched for on each call and dereferenced unchecked, so the section needs such a component
    // among its children.
    return *GetComponentInChildren<CollectionCompletionRewardUI>(true);
}

void CollectionSection::Initialize(SingleCollection& collection, std::string analyticsSource,
                                   std::string analyticsDetails, std::string_view rewardSource,
                                   Action onClaimRewards, Action onFinishRewards) {
    const int count = collection.GetTotalItemCount();
    if (_adjustSize) {
        Owner().SetLocalPosition({});
        Owner().GetRect()->SetHeight(CalculateHeight(count));
    }
    _collection = &collection;
    _analyticsSource = std::move(analyticsSource);
    _analyticsDetails = std::move(analyticsDetails);
    _onClaimRewards = std::move(onClaimRewards);
    _onFinishRewards = std::move(onFinishRewards);
    if (_collectionNameText != nullptr) _collectionNameText->SetText(collection.GetDisplayName());
    if (_collectionIcon != nullptr)
        _collectionIcon->Owner().SetActive(collection.GetCollectionIcon() != nullptr);
    // Assigned rather than added, so initializing the section again does not make one click claim
    // twice.
    Completion().OnClaimClicked = [this] { Claim(); };
    _rewardsParent->GetRect()->SetHeight(CalculateGridHeight(count));
    CollectionItemIcon::CreateAll(collection, rewardSource, *_rewardsParent);
    // Brings the completion view up to date now instead of at the next frame.
    OnFrame();
    _notifier->SetActive(false);
}

void CollectionSection::OnFrame() {
    // Frames before Initialize have no collection and are skipped.
    if (_collection != nullptr)
        Completion().UpdateUI(GetUnlockedCount(), _collection->GetTotalItemCount(), IsClaimed());
}

void CollectionSection::OnDisabled() {
    // The tooltip is a shared singleton and would otherwise stay on screen after the section is
    // gone.
    if (CollectionItemTooltip::Exists()) CollectionItemTooltip::Instance()->Hide();
}

void CollectionSection::SetCollectionSeen() {
    CollectionManager::Instance()->OnCollectionSeen(*_collection);
    _notifier->SetActive(false);
}

void CollectionSection::ToggleButton(bool interactable) {
    Completion().ClaimButton->SetInteractable(interactable);
}

bool CollectionSection::IsClaimed() const {
    // The section pays out a single time, so one collected reward already means claimed.
    return CollectionManager::Instance()->GetRewardsCollected(_collection->GetCollectionID()) > 0;
}

bool CollectionSection::IsReadyToClaim() const {
    return _collection != nullptr && !IsClaimed() && GetUnlockedCount() >= _collection->GetTotalItemCount();
}

// Names for analytics only; types without a special name use the name of the enum value.
static std::string CurrencyName(EventRewardType type) {
    if (type == EventRewardType::Currency_3) return "tokens";
    return type == EventRewardType::GreenCash ? "cash" : std::string(NameOf(type));
}

void CollectionSection::Claim() {
    // Checked again at the click. The claim is recorded below before anything is awaited, so a
    // second click ends here.
    if (!IsReadyToClaim()) return;
    if (_onClaimRewards) _onClaimRewards();
    const SingleCollectionConfig& config = _collection->Config();
    const std::vector<EventRewardParameter> rewards = config.GetCompletionRewardsOld();
    // A named local, so it exists until Claim returns and spans all the gifts below.
    const Receipt receipt(Format("Collection_{0}", config.CollectionID));
    for (const EventRewardParameter& reward : rewards) {
        AnalyticsManager::Instance()->SendEarnCollectionCompletionReward(
            CurrencyName(reward.EventReward), _analyticsSource, NameOf(config.GetChestRewardType()),
            _analyticsDetails);
        GiveReward::Give(reward, _analyticsSource, _analyticsDetails, "");
    }
    // Recorded even if the list of rewards was empty.
    CollectionManager::Instance()->OnCollectionRewardCollected(config.CollectionID);
    SaveAndPresent(rewards, _onFinishRewards);
}

// Takes its arguments by value: the coroutine can outlive Claim, whose local list would be gone
// after the first wait.
Task<void> CollectionSection::SaveAndPresent(std::vector<EventRewardParameter> rewards, Action onFinish) {
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) {
        co_await cloud->SaveDataByRewardType(rewards, true, false, true);
        // Looked up after the wait, during which the manager may have disappeared.
        if (CollectionManager::Exists()) co_await CollectionManager::Instance()->SaveToRemote();
    }
    // Accepts whatever arguments the dialog passes to its callback, and can also be called with
    // none.
    const auto done = [onFinish](auto&&...) {
        if (onFinish) onFinish();
    };
    EventDialogFactory* dialogs = EventDialogFactory::Instance();
    // With no factory there is nothing to present, so the caller is told at once that the rewards
    // are finished.
    if (dialogs == nullptr) co_return done();
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    dialogs->CreateChestEventRewardDialog(done, rewards, {}, false, "PRESENT", ChestRewardType::None,
                                          menu != nullptr ? menu->GetCurrentPageName() : "default");
}

void CollectionDisplay::Show(const SingleCollection& collection, std::string_view rewardSource) {
    // Only the items, without completion state or claiming.
    CollectionItemIcon::CreateAll(collection, rewardSource, *_itemsParent);
}

DESCRIBE(CollectionCompletionRewardUI) {
    Field<&Self::ClaimButton>();
    Field<&Self::_progressTextGroup>();
    Field<&Self::_progressBarGroup>();
    Field<&Self::_readyToClaimGroup>();
    Field<&Self::_completedGroup>();
    Field<&Self::_inProgressChest>();
    Field<&Self::_progressText>();
    Field<&Self::_progressBarText>();
    Field<&Self::_completedText>();
    Field<&Self::_progressBar>();
    Field<&Self::_chestImages>();
    Field<&Self::_completedTextTag>();
    Field<&Self::_chestSetKey>();
    Field<&Self::_chestRewardType>();
}
// The collection, callbacks and analytics strings are not listed, since Initialize supplies them
// at run time.
DESCRIBE(CollectionSection) {
    Field<&Self::_rewardsParent>();
    Field<&Self::_notifier>();
    Field<&Self::_headerParent>();
    Field<&Self::_collectionNameText>();
    Field<&Self::_collectionIcon>();
    Field<&Self::_adjustSize>();
    Operation<&Self::SetCollectionSeen>();
}
DESCRIBE(CollectionDisplay) {
    Field<&Self::_itemsParent>();
}

}
