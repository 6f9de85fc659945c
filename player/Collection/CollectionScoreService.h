#pragma once
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Tasks/Task.h"
#include "player/Inventory/InventoryCharacter.h"
#include "player/Signals/Command.h"

namespace Snorb {

class BackgroundDataService;
class CollectionScorePointRewards;
class StickerDataService;

struct CollectionScoreEvent {
    int changeAmount = 0;
    int currentScore = 0; // after the change
};

// The player's squad points: a running total to which everything collected adds, and along which the reward road leads.
class CollectionScoreService {
public:
    CollectionScoreService(const CollectionScorePointRewards& points, BackgroundDataService& backgrounds,
                           StickerDataService& stickers,
                           std::shared_ptr<Command<const CollectionScoreEvent&>> showToast);

    static Event<int>& OnCollectionScoreGained() { return *_gained; }

    int CollectionScore() const;
    void AddCollectionScore(int amount);
    // The owned ones are those before this one: the first of a name and size brings more than a duplicate.
    void AddCollectionScoreForCharacter(std::string_view characterName, CharacterSource characterSource,
                                        const std::vector<InventoryCharacter>& ownedCharacters,
                                        PlacementType size);
    void AddCollectionScoreForBackground(std::string_view backgroundId);
    void AddCollectionScoreForSticker(std::string_view stickerId);

    // Takes over a larger total from the player's public profile, so that a new device loses nothing.
    static Task<void> Validate();
    void ClearSave();

private:
    static constexpr double GatheringSeconds = 1.2;

    static Task<void> Report();

    static inline AppStatic<Event<int>> _gained;
    Task<void> _report;
    const CollectionScorePointRewards& _points;
    BackgroundDataService& _backgrounds;
    StickerDataService& _stickers;
    std::shared_ptr<Command<const CollectionScoreEvent&>> _showToast;
};

}
