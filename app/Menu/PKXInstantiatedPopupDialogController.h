#pragma once
#include "app/Inventory/CharacterSource.h"
#include "common/Dialogs/BaseInstantiatedPopupDialogController.h"
#include "common/Posts/PlacementType.h"
#include "common/Rewards/EventRewardParameter.h"
#include "common/Singletons/InstanceSlot.h"

#include <deque>

namespace Common {
enum class EventRewardDialogDoneStatus;
enum class EventRewardPresentationType;
struct EventRewardTypeFlyToInfo;
struct FeedPost;
}

namespace Snorb {

class TutorialService;

enum class CurrencyToUse;
enum class LoginStatus;
enum class SinglePostViewContext;
struct BackgroundData;
struct CharacterResource;
struct CharacterSourceDescription;
struct ChestRewardData;
struct EventId;
struct SnorbelsInfoSettings;
struct StickerData;

// Opens the main menu's dialogs. Each is made from its template when it is first asked for, and used again as
// long as the menu stands. Some are reported when they open: popups that come by themselves wait for those, and
// the back key closes them. Besides, it runs actions that must wait until nothing else is going on.
//
// A new dialog needs no line here. Its feature opens it where it is wanted:
//
//   auto& dialogs = *PKXInstantiatedPopupDialogController::Instance();
//   dialogs.Report(dialogs.Open("Examples/Gift"));
//
// or, if it must be set up first:
//
//   auto& dialog = dialogs.Dialog<SquadPointLeaderboardDialog>("RewardRoad/Leaderboard");
//   dialog.SetUpDialog();
//   dialog.OpenDialog();
//   dialogs.Report(dialog);
//
// The operations named after a dialog are defined in its feature's folder, mostly in a source named after this
// class.
class PKXInstantiatedPopupDialogController : public BaseInstantiatedPopupDialogController {
    DESCRIBED(PKXInstantiatedPopupDialogController, BaseInstantiatedPopupDialogController)
public:
    using Action = std::function<void()>;
    using Rewards = std::vector<EventRewardParameter>;
    using RewardsDone =
        std::function<void(EventRewardPresentationType, const Rewards&, EventRewardDialogDoneStatus)>;
    using FlyTargets = std::vector<EventRewardTypeFlyToInfo>;

    // None outside the main menu.
    static PKXInstantiatedPopupDialogController* Instance() { return _instance.Get(); }

    // ---- any dialog
    // The one copy of that template, made now unless it is there. A path that names none throws ContentError.
    template <class T = BasePopupDialogController>
    T& Dialog(std::string_view path) {
        return *CopyOf(path).template GetComponentInChildren<T>(true);
    }
    // For those that need no set-up.
    BasePopupDialogController& Open(std::string_view path);
    void Report(BasePopupDialogController& dialog);

    Event<BasePopupDialogController*> OnDialogInstantiated;
    // Of the reported dialogs that show, the one that was opened last; or none.
    BasePopupDialogController* TopDialog() const;

    // One runs in each step in which no popup is open and no tutorial plays. They end with the menu.
    void AddtoQueue(Action action) { _actionQueue.push_back(std::move(action)); }

    // ---- the menu
    void InstantiateInternetConnectionLostDialog(const void* source);
    void InstantiateWinStreakInfoDialog();
    void InstantiateAdminRewardsDialog();

    // ---- rewards
    void InstantiateRewardChestDialog(ChestRewardData reward, RewardsDone onHideAction,
                                      FlyTargets flytargets);
    void InstantiateCommonRewardChestDialog(ChestRewardData reward, RewardsDone onHideAction,
                                            FlyTargets flytargets);
    void InstantiateAreaRewardDialog(Rewards eventRewardParameters, RewardsDone onHideAction,
                                     FlyTargets flytargets);
    void InstantiateBackgroundAndStickerRewardDialog(Rewards eventRewardParameters, RewardsDone onHideAction,
                                                     FlyTargets flytargets);

    // ---- the account
    void InstantiateSaveProgressDialog();
    void InstantiateSignInWithAppleStatusDialog(LoginStatus status);
    void InstantiateSignInWithFacebookDialog(LoginStatus status);
    void InstantiateSignInWithGoogleStatusDialog(LoginStatus status);
    void InstantiateAccountDeletionDialog(Action onDeleteAction);

    // ---- the claw machine
    void InstantiateAreaCompleteDialog();
    void InstantiateAreaUnlockedDialog(Action onHideDialog);
    void InstantiateMagnetInfoDialog();

    // ---- the collection
    void InstantiateSnorbInfoDialog(const SnorbelsInfoSettings& settings, bool openFromFeed);
    void InstantiateSnorbdexCollectionDialog(CharacterSource characterSource, int seasonId);
    void InstantiateNewSnorbDialog(const CharacterResource& character, Action onDoneAction,
                                   CharacterSource characterSource,
                                   const CharacterSourceDescription* sourceDescription, bool magnetActive,
                                   int characterCount, bool magnetizedPullSuccess, bool purchased,
                                   PlacementType placementType);
    void InstantiateNewBackgroundDialog(const EventRewardParameter& rewardParameter, Action onClose);
    void InstantiateNewBackgroundDialog(const std::string& rewardId);
    void InstantiateNewStickerDialog(const EventRewardParameter& rewardParameter, Action onClose);
    void InstantiateNewStickerDialog(const std::string& rewardName);
    void InstantiateBackgroundInfoDialog(const BackgroundData& backgroundData);
    void InstantiateStickerInfoDialog(const StickerData& stickerData);
    void InstantiateWishlistDialog();

    // ---- seasons and the reward road
    void InstantiateSeasonPassIntroDialog();
    void InstantiateSeasonPassEndReminderDialog();
    void InstantiateSeasonPassRewardDialog();
    void InstantiateSeasonPassTokenConversionDialog();
    void InstantiateRewardRoadDialog();
    void InstantiateSquadPointLeaderboardDialog();

    // ---- live events
    void InstantiateEventLeaderboardDialog(const EventId& eventId);
    void InstantiateOneTimeLeaderboardRewardsDialog(const std::string& collectionEventId);

    // ---- the feed and profiles
    void InstantiatePlayerFeedSearchDialog(const FeedPost& feedPost);
    void InstantiateSinglePostDialog(const FeedPost& feedPost, const std::string& text, Action callback,
                                     SinglePostViewContext context);
    void InstantiateNewTopPostDialog(const FeedPost& feedPost, Action callback);
    void InstantiateFeedErrorDialog();
    void InstantiatePlayerProfileDialog(const std::string& userId);
    void InstantiateOfficialProfileDialog(const std::string& userId);

    // ---- the shop, offers and adverts
    void InstantiateShopDialog();
    void InstantiateBackgroundShopDialog(const std::string& backgroundId, Action onPurchaseCallback,
                                         CurrencyToUse currencyToUse, const std::string& source,
                                         const std::string& subsource);
    void InstantiateStickerShopDialog(const std::string& stickerId, Action onPurchaseCallback,
                                      CurrencyToUse currencyToUse, const std::string& source,
                                      const std::string& subsource);
    void InstantiateNoAdsOfferDialog(Action onPurchaseSuccess = {}, Action onPurchaseFailed = {},
                                     Action onPurchaseDeferred = {});
    void InstantiateInitialOfferDialog();
    void InstantiateTimeOfDayAdsDialog();
    void InstantiatePlayerSurveyDialog();
    void InstantiatePreRegRewardDialog();

    // ---- missions
    void InstantiateDailyMissionsDialog();

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }
    void OnLateFrame() override;

private:
    // It stays, and runs again whenever the dialog hides later.
    static void AddOnHide(BasePopupDialogController& dialog, Action action);
    SceneObject& CopyOf(std::string_view path);

    static inline InstanceSlot<PKXInstantiatedPopupDialogController> _instance;

    std::map<std::string, Ref<SceneObject>, std::less<>> _dialogs; // by template
    std::vector<Ref<BasePopupDialogController>> _reported;         // the latest last
    std::deque<Action> _actionQueue;
    TutorialService* _tutorialService = nullptr;
};

}
