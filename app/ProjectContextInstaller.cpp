/*
 * Registers with the container what the rest of the program can ask for, in four steps: the signal
 * bus, the tables, the services and the commands. The tables and templates come in through the
 * described fields. Some are bound for anyone to request, some are passed straight to the one
 * service that works with them, and a few go both ways. Services are shared single instances,
 * while commands are transient. A new service or command needs a line here before it can be
 * requested from this container.
 */
#include "app/ProjectContextInstaller.h"

#include "app/Account/PlayerChange.h"
#include "app/Adverts/AdBreakService.h"
#include "app/Adverts/EventProgressAdsService.h"
#include "app/Adverts/TimeOfDayAdsService.h"
#include "app/Claw/BonusLevelService.h"
#include "app/Crafting/CraftCharacterCommand.h"
#include "app/Feed/CuratedPosts.h"
#include "app/Feed/Post/Likes.h"
#include "app/Navigation/DialogCommands.h"
#include "app/Navigation/NavigationCommands.h"
#include "app/Profile/Wording/BadWordFilterService.h"
#include "app/Rewards/Dialogs/AdminRewardsDialogController.h"
#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "app/Seasons/Claw/SeasonCollections.h"
#include "app/Seasons/Pass/SeasonPassClaims.h"
#include "app/Seasons/Pass/SeasonPassPictures.h"
#include "app/Shop/PreRegService.h"
#include "app/Toasts/ToastOverlay.h"
#include "app/Toasts/ToastService.h"
#include "app/Tutorials/TutorialCanvas.h"
#include "app/Tutorials/TutorialService.h"
#include "engine/Container/Container.h"
#include "engine/Container/SignalBus.h"
#include "engine/Core/Describe.h"
#include "player/Claw/AreaService.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Claw/NextPullServices.h"
#include "player/Claw/PluskModeService.h"
#include "player/Claw/PrizeService.h"
#include "player/Claw/ProgressService.h"
#include "player/Collection/CharacterLists.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Collection/CollectionScorePointRewards.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Collection/ItemServices.h"
#include "player/Collection/SeenService.h"
#include "player/Crafting/CraftingService.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Leaderboards/LeaderboardService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Missions/DailyMissionCommands.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Profile/ProfileService.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "player/Rewards/AdminService.h"
#include "player/Rewards/ChestRewards.h"
#include "player/Save/SaveProgressionCommand.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonClawMachineService.h"
#include "player/Seasons/SeasonDescriptionService.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonPassRewards.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "player/Shop/PlayerSurveyService.h"
#include "player/Shop/PromoService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

// Each reference must be filled before InstallBindings runs, since the bindings below dereference
// them without a check. A new table therefore needs three things: a member, a line here and an
// entry in the template.
DESCRIBE(ProjectContextInstaller) {
    Field<&Self::_backgroundRegistry>();
    Field<&Self::_stickerRegistry>();
    Field<&Self::_backgroundDataContainer>();
    Field<&Self::_stickerDataContainer>();
    Field<&Self::_characterSourceDescriptions>();
    Field<&Self::_collectionScorePointRewards>();
    Field<&Self::_rewardIconRegistry>();
    Field<&Self::_tutorialCanvas>();
    Field<&Self::_toastOverlayTemplate>();
    Field<&Self::_curatedPostRegistry>();
    Field<&Self::_craftingSettings>();
    Field<&Self::_chestRewardsContainer>();
    Field<&Self::_rewardRoadRewards>();
    Field<&Self::_adBreakOverlayTemplate>();
    Field<&Self::_eventProgressAdsConfigs>();
    Field<&Self::_promoRegistry>();
    Field<&Self::_dailyMissionRotation>();
    Field<&Self::_seasonClawBalanceDataContainer>();
    Field<&Self::_seasonInfoDescriptions>();
    Field<&Self::_lastChanceInfoDescriptions>();
}

// The order groups the bindings by kind. Services are bound after the tables, so a table is
// already registered when a service that is made at once comes up.
void ProjectContextInstaller::InstallBindings(Container& container) {
    BindSignals(container);
    BindRegistries(container);
    BindServices(container);
    BindCommands(container);
}

void ProjectContextInstaller::BindSignals(Container& container) {
    // The bus is built and filled as a local first, so that it already knows its signals when it
    // is moved into the container. After the move, signals must not be used here any more.
    SignalBus signals;
    DeclareSignals(signals);
    container.Single<SignalBus>(std::move(signals));
}

// These tables exist already, so the container is given the objects themselves and creates
// nothing. Tables that are missing from this list, such as the chest rewards or the season claw
// balance, reach only the service they are passed to in BindServices and cannot be requested by
// type.
void ProjectContextInstaller::BindRegistries(Container& container) {
    container.Instance(*_backgroundRegistry);
    container.Instance(*_stickerRegistry);
    container.Instance(*_backgroundDataContainer);
    container.Instance(*_stickerDataContainer);
    container.Instance(*_characterSourceDescriptions);
    container.Instance(*_rewardIconRegistry);
    container.Instance(*_craftingSettings);
    container.Instance(*_rewardRoadRewards);
    container.Instance(*_seasonInfoDescriptions);
    container.Instance(*_lastChanceInfoDescriptions);
    container.Instance(*_dailyMissionRotation);
    container.Instance(*_curatedPostRegistry);
    container.Instance(*_promoRegistry);
}

// Each service is bound as a single instance, so everyone who asks shares its state. Arguments in
// the parentheses are handed to the service when it is made; the others are given none here.
void ProjectContextInstaller::BindServices(Container& container) {

    // ---- what the player owns
    container.Single<ResourceService>();
    container.Single<FeatureLockService>();
    container.Single<InventoryService>();
    container.Single<CloudProgressionService>();
    container.Single<PlayerChange>();
    // This table is not bound on its own, so the service is its only way out to the rest of the
    // program.
    container.Single<CollectionScoreService>(*_collectionScorePointRewards);
    container.Single<WishlistService>();
    container.Single<FavoriteService>();
    container.Single<SeenService>();
    container.Single<BackgroundDataService>();
    container.Single<StickerDataService>();
    // The registry is also bound as an instance, so the service and anyone who asks for the table
    // directly work with the same object. The same holds for the stickers below.
    container.Single<BackgroundRegistryService>(*_backgroundRegistry);
    container.Single<StickerRegistryService>(*_stickerRegistry);
    container.Single<CharacterSourceDescriptionService>();
    container.Single<CraftingService>();
    container.Single<ChestRewardService>(*_chestRewardsContainer);
    container.Single<RewardRoadService>();
    container.Single<RewardRoadProgressService>();
    container.Single<AdminService>();

    // ---- the claw machines
    container.Single<AreaService>();
    container.Single<NextAreaPullService>();
    container.Single<NextSeasonPullService>();
    container.Single<NextLastChancePullService>();
    container.Single<ProgressService>();
    container.Single<PluskModeService>();
    container.Single<PrizeService>();
    container.Single<ClawMachineService>();
    container.Single<SeasonClawMachineService>(*_seasonClawBalanceDataContainer);
    container.Single<LastChanceClawMachineService>();
    container.Single<BonusLevelService>();

    // ---- seasons
    container.Single<SeasonProgressService>();
    container.Single<SeasonPassProgressService>();
    // Eager makes it exist from the start. Without it, a service that nobody has requested yet
    // would not be there to do its work.
    container.Single<SeasonPassService>().Eager();
    container.Single<SeasonDescriptionService>();
    container.Single<SeasonPassPictures>();
    container.Single<SeasonPassClaims>().Eager();
    container.Single<SeasonCollectionCounter>();
    container.Single<LastChanceDescriptionService>();

    // ---- the feed and profiles
    container.Single<ProfileService>();
    // Can be requested only through the interface, so the code that checks names does not depend
    // on this filter and another one can take its place by changing this line. Asking for
    // BadWordFilterService itself finds nothing.
    container.Single<BadWordFilterService>().OnlyAs<IProfanityFilterService>();
    container.Single<LeaderboardService>();
    container.Single<PlayerFeedService>();
    container.Single<CuratedPostService>(*_curatedPostRegistry);

    // ---- shop, adverts and the daily loop
    container.Single<PromoService>(*_promoRegistry);
    container.Single<LimitedTimeStoreService>();
    container.Single<PreRegService>();
    container.Single<PlayerSurveyService>();
    // The overlay is handed over as a template and is not bound, so other code has to go through
    // the service.
    container.Single<AdBreakService>(*_adBreakOverlayTemplate).Eager();
    container.Single<TimeOfDayAdsService>();
    container.Single<EventProgressAdsService>(*_eventProgressAdsConfigs).Eager();
    // The rotation is bound as an instance as well, so it can also be read without the service.
    container.Single<DailyMissionsService>(*_dailyMissionRotation).Eager();
    container.Single<DailyCoinsService>().Eager();

    // ---- the menu
    container.Single<RewardIconRegistryService>();
    // Unlike OnlyAs, As adds the interface and keeps the class itself available, so both requests
    // lead to the same service.
    container.Single<TutorialService>(*_tutorialCanvas).As<ITutorials>();
    container.Single<AdminRewardsOffer>();
    container.Single<ToastService>(*_toastOverlayTemplate);
}

// Transient gives each request a new object, so a command can hold the state of one run without
// disturbing another. Whatever has to last between runs belongs in a service.
void ProjectContextInstaller::BindCommands(Container& container) {
    container.Transient<SaveProgressionCommand>();
    container.Transient<DailyMissionLikePostCommand>();
    container.Transient<DailyMissionMagnetCommand>();
    container.Transient<DailyMissionSnorbelFoundCommand>();
    container.Transient<DailyMissionPostOnFeedCommand>();
    container.Transient<GoToPlayerFeedCommand>();
    container.Transient<GoToPostEditorCommand>();
    container.Transient<OpenLevelMenuCommand>();
    container.Transient<CraftCharacterCommand>();
    container.Transient<ClaimAdminRewardsCommand>();
    container.Transient<PurchaseCharacterCommand>();
    container.Transient<GoToPageCommand>();
    container.Transient<GoToStoreCommand>();
    container.Transient<GoToPermanentStoreCommand>();
    container.Transient<GoToSeasonPassCommand>();
    container.Transient<HideSeasonPassCommand>();
    container.Transient<GoToSeasonPassClawCommand>();
    container.Transient<GoToLastChanceClawCommand>();
    container.Transient<ShowPlayerFeedCommand>();
    container.Transient<HidePlayerFeedCommand>();
    container.Transient<ShowMagnetActivatedCommand>();
    container.Transient<ShowNewPostCommand>();
    container.Transient<OpenLinkCommand>();
    container.Transient<OpenNewItemDialogCommand>();
    container.Transient<OpenNewBackgroundDialogWithIdCommand>();
    container.Transient<OpenNewStickerDialogWithIdCommand>();
    container.Transient<OpenSourceCollectionDialogCommand>();
    container.Transient<OpenLeaderboardRewardsDialogCommand>();
    container.Transient<ShowTextToastCommand>();
    // Requested by the argument they take, so the caller needs to know the mission or the score
    // event but not the toast. The argument type is all that tells these two apart, so a second
    // command bound for the same one would compete with it.
    container.Transient<ShowDailyMissionToastCommand>().OnlyAs<Command<const DailyMission&>>();
    container.Transient<ShowCollectionScoreToastCommand>().OnlyAs<Command<const CollectionScoreEvent&>>();
    container.Transient<GoToCraftingCommand>();
    container.Transient<HideCraftingCommand>();
}

}
