#pragma once
#include "app/Collection/Cards/SnorbCollectionCard.h"
#include "app/Collection/Dragging/DraggableCollection.h"
#include "common/Posts/PlacementData.h"
#include "player/Inventory/PostEditorFilters.h"

namespace Engine {
class Button;
}

namespace Snorb {

class BackgroundCollectionCard;
class BackgroundDataService;
class FavoriteService;
class InventoryService;
class PlayerFeedBackgroundSwitcher;
class PostEditorView;
struct PrizesChangedArgs;
class ResourceService;
class StickerDataService;

// Composes a post: the strip with its three tabs, and what is dragged from it onto the picture. Each card of a Snorbel
// is one copy that the player owns; a sticker's can be used again and again. The cards are made when the editor opens.
class PostEditorCollection : public DraggableCollection {
    DESCRIBED(PostEditorCollection, DraggableCollection)
public:
    enum class TabType { Background = 0, Character = 1, Sticker = 2 };

    static constexpr int MaxCharacterAmount = 24, MaxStickerAmount = 48;
    static constexpr float SnorbDefaultScale = 0.8775f, StickerDefaultScale = 1;

    // With what the player owns now, and an empty picture.
    void Begin();
    // Empties the picture and returns to the first tab.
    void ResetPost();
    void ShowTab(TabType tab);
    TabType CurrentTab() const { return _currentTabType; }
    bool HasCards() const; // on this tab, of those that the player wants to see
    // The cards of those names come first, in that order; the others follow as they stood.
    void SortCards(const std::vector<std::string>& characterNames);

    // The picture as it stands; what was placed last lies in front.
    PlacementData GetPlacementData() const;
    int CharacterCount() const { return Count(CardType::Character); }
    int StickerCount() const { return Count(CardType::Sticker); }
    bool AnyCharacterPlaced() const { return CharacterCount() > 0; }
    std::map<std::string, int> PlacedCharacterAmounts() const; // by the ids of their cards

    void StartDragging(SceneObject& buttonTransform, SnorbCollectionCard& card, bool forceStartDrag) override;
    bool CanStartDraggingExisting(SceneObject& draggedSnorb, SnorbCollectionCard& card) const override;
    void StopDragging() override;
    void SetRemoveLayoutVisible(bool visible, bool active) override;

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    void CreateSnorbCollectionCards();
    void CreateStickerCards();
    void CreateBackgroundCards();
    void ChooseBackground(BackgroundCollectionCard& card);
    void SortCards();
    void ShowCards();
    void OnFiltersChanged(const PostEditorFilters& filters);
    void OnSnorbCollectionUpdated(const PrizesChangedArgs&) { _isStale = true; }

    std::vector<DraggableItem*> PlacedItems() const;
    int Count(CardType type) const;
    bool IsTabOf(CardType type) const;

    std::vector<Ref<DraggableItem>> _characterTemplates; // one for each size
    Ref<DraggableItem> _stickerTemplate;
    Ref<SnorbCollectionCard> _characterCardTemplate, _stickerCardTemplate;
    Ref<BackgroundCollectionCard> _backgroundCardTemplate;
    Ref<SceneObject> dragTargetParent; // the picture: what lies on it counts from its middle
    Ref<SceneObject> shareButton, _noCardsHint;
    std::vector<Ref<SceneObject>> _hints; // what can be done, one for each tab
    Ref<Button> backgroundTabButton;
    Ref<PlayerFeedBackgroundSwitcher> playerFeedBackgroundSwitcher;
    Ref<PostEditorView> postEditorView;

    InventoryService* _inventoryService = nullptr;
    ResourceService* _resourceService = nullptr;
    FavoriteService* _favoriteService = nullptr;
    BackgroundDataService* _backgroundDataService = nullptr;
    StickerDataService* _stickerDataService = nullptr;

    Ref<BackgroundCollectionCard> _lastActiveBackgroundCard;
    TabType _currentTabType = TabType::Background;
    PostEditorFilters _currentFilters;
    bool _currentFavoriteFilterStatus = false;
    bool _isStale = false; // the inventory has changed, maybe several times in this step
};

}
