#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "player/Inventory/CharacterSource.h"
#include "player/Signals/Command.h"

namespace Common {
struct FeedPost;
}

// Ways to the main menu's dialogs. Outside the menu they open nothing.
namespace Snorb {

class BackgroundRegistryService;
class CharacterSourceDescriptionService;
class DailyMissionsService;
class InventoryService;
class ResourceService;
class StickerRegistryService;
struct CharacterResource;

// Not for an id without a picture.
class OpenNewBackgroundDialogWithIdCommand : public Command<std::string> {
public:
    explicit OpenNewBackgroundDialogWithIdCommand(BackgroundRegistryService& registry)
        : _backgroundRegistryService(registry) {}
    void Execute(std::string rewardId) override;

private:
    BackgroundRegistryService& _backgroundRegistryService;
};

class OpenNewStickerDialogWithIdCommand : public Command<std::string> {
public:
    explicit OpenNewStickerDialogWithIdCommand(StickerRegistryService& registry)
        : _stickerRegistryService(registry) {}
    void Execute(std::string rewardId) override;

private:
    StickerRegistryService& _stickerRegistryService;
};

// Presents a background, a sticker or a Snorbel that has been paid. For anything else the action is never run.
class OpenNewItemDialogCommand : public Command<const EventRewardParameter&, std::function<void()>> {
public:
    OpenNewItemDialogCommand(ResourceService& resources, InventoryService& inventory,
                             CharacterSourceDescriptionService& descriptions)
        : _resourceService(resources), _inventoryService(inventory),
          _characterSourceDescriptionService(descriptions) {}
    void Execute(const EventRewardParameter& rewardParameter, std::function<void()> onClose) override;

private:
    ResourceService& _resourceService;
    InventoryService& _inventoryService;
    CharacterSourceDescriptionService& _characterSourceDescriptionService;
};

class OpenSourceCollectionDialogCommand : public Command<CharacterSource, int> {
public:
    void Execute(CharacterSource value, int seasonId) override;
};

// Of that collection event; of the current one for an empty id, or one that repeats.
class OpenLeaderboardRewardsDialogCommand : public Command<std::string> {
public:
    void Execute(std::string value) override;
};

class OpenLeaderboardRewardsDialogAction
    : public BaseAction<OpenLeaderboardRewardsDialogCommand, std::string> {
    DESCRIBED(OpenLeaderboardRewardsDialogAction, Component)
};

// A new post goes straight to the feed.
class ShowNewPostCommand : public Command<const FeedPost&, std::function<void()>> {
public:
    void Execute(const FeedPost&, std::function<void()> callback) override {
        if (callback) callback();
    }
};

// Buys a small Snorbel for green cash and presents it. Nothing happens for one that is too dear or has no price;
// whether it is on offer, the caller has asked.
class PurchaseCharacterCommand : public Command<const CharacterResource&, std::function<void()>> {
public:
    using Action = std::function<void()>;

    PurchaseCharacterCommand(InventoryService& inventory, ResourceService& resources,
                             CharacterSourceDescriptionService& descriptions, DailyMissionsService& missions)
        : _inventoryService(inventory), _resourceService(resources),
          _characterSourceDescriptionService(descriptions), _dailyMissionsService(missions) {}

    void Execute(const CharacterResource& character, Action onDone) override {
        Buy(character, std::move(onDone));
    }
    // The same, counted for the daily missions: as a purchase in the feed, or in a store.
    void Execute(const CharacterResource& character, Action onDone, bool enableForFindTask);
    // Only counts a purchase that a store has made itself.
    void Execute(const CharacterResource& character, Action onDone, bool enableForFindTask,
                 CharacterSource source);

private:
    bool Buy(const CharacterResource& character, Action onDone);

    InventoryService& _inventoryService;
    ResourceService& _resourceService;
    CharacterSourceDescriptionService& _characterSourceDescriptionService;
    DailyMissionsService& _dailyMissionsService;
};

}
