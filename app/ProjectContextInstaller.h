#pragma once
#include "common/Namespaces.h"
#include "engine/Container/Installer.h"

namespace Snorb {

class AdBreakOverlay;
class BackgroundDataContainer;
class BackgroundSpriteRegistry;
class CharacterSourceDescriptions;
class ChestRewardsContainer;
class CollectionScorePointRewards;
class CraftingSettings;
class CuratedPostRegistry;
class DailyMissionRotation;
class EventProgressAdsConfigList;
class LastChanceInfoDescriptions;
class PromoRegistry;
class RewardIconRegistry;
class RewardRoadDataContainer;
class SeasonClawBalanceDataContainer;
class SeasonInfoDescriptions;
class StickerDataContainer;
class StickerSpriteRegistry;
class ToastOverlay;
class TutorialCanvas;

// The composition root: the one place that says which services, tables and commands can be asked for. It only
// binds; whatever it binds is made when first asked for, or at once where it has a role or is Eager.
class ProjectContextInstaller : public Installer {
    DESCRIBED(ProjectContextInstaller, Installer)
public:
    void InstallBindings(Container& container) override;

private:
    void BindSignals(Container& container);
    void BindRegistries(Container& container);
    void BindServices(Container& container);
    void BindCommands(Container& container);

    // The tables and templates that services are given; content/templates/Boot/ProjectContext.json names them.
    Ref<BackgroundSpriteRegistry> _backgroundRegistry;
    Ref<StickerSpriteRegistry> _stickerRegistry;
    Ref<BackgroundDataContainer> _backgroundDataContainer;
    Ref<StickerDataContainer> _stickerDataContainer;
    Ref<CharacterSourceDescriptions> _characterSourceDescriptions;
    Ref<CollectionScorePointRewards> _collectionScorePointRewards;
    Ref<RewardIconRegistry> _rewardIconRegistry;
    Ref<TutorialCanvas> _tutorialCanvas;
    Ref<ToastOverlay> _toastOverlayTemplate;
    Ref<CuratedPostRegistry> _curatedPostRegistry;
    Ref<CraftingSettings> _craftingSettings;
    Ref<ChestRewardsContainer> _chestRewardsContainer;
    Ref<RewardRoadDataContainer> _rewardRoadRewards;
    Ref<AdBreakOverlay> _adBreakOverlayTemplate;
    Ref<EventProgressAdsConfigList> _eventProgressAdsConfigs;
    Ref<PromoRegistry> _promoRegistry;
    Ref<DailyMissionRotation> _dailyMissionRotation;
    Ref<SeasonClawBalanceDataContainer> _seasonClawBalanceDataContainer;
    Ref<SeasonInfoDescriptions> _seasonInfoDescriptions;
    Ref<LastChanceInfoDescriptions> _lastChanceInfoDescriptions;
};

}
