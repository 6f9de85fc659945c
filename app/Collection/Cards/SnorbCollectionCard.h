#pragma once
#include "app/Collection/Cards/ItemCard.h"
#include "common/Posts/PlacementType.h"
#include "player/Collection/ItemData.h"
#include "player/Inventory/CharacterSource.h"

namespace Engine {
class Image;
class SignalBus;
}

namespace Snorb {

class CharacterSizeIndicator;
struct CharacterSourceDescription;
struct SeasonPassUpdatedSignal;
struct SeenCharactersUpdated;
class StickerDataService;

enum class CardType { Character, Sticker };
enum class CardState { Default, Placed, Selected, Searchable };

// One Snorbel or sticker in a strip or in the index. It only shows; whoever lists it gives it its press or its
// drag. Templates: Collection/Card (the index's), Collection/StripCard and Collection/StickerCard.
class SnorbCollectionCard : public ItemCard {
    DESCRIBED(SnorbCollectionCard, ItemCard)
public:
    using Action = std::function<void()>;

    // Without a size, a card that shows one reads it from its id.
    void Initialize(std::string id, const Sprite* sprite, bool canPlaceMultiple = false,
                    Action purchaseCallback = {}, CharacterSource characterSource = CharacterSource::All,
                    const CharacterSourceDescription* sourceDescription = nullptr,
                    PlacementType placementType = PlacementType::None, int ownedAmount = 1);
    void SetupSticker(const std::string& id);

    const std::string& CharacterId() const { return characterId; }
    const Sprite* CharacterSprite() const;
    float ScaleMultiplier() const { return scaleMultiplier; } // of an item dragged again; not used
    CardType GetCardType() const { return cardType; }
    PlacementType GetPlacementType() const { return _placementType; }
    bool Owned() const { return _owned; }
    std::string GetCharacterName() const; // of an id like "snorb-pim-3-m", else empty
    bool ContainsCharacter(std::string_view characterName) const;

    CardState State() const { return _state; }
    void SetState(CardState state);
    void SetSelected(bool selected);
    void SetForcedSelected(bool selected); // also while it is placed
    void SetPlaced(bool placed) {
        SetState(placed && !_canPlaceMultiple ? CardState::Placed : CardState::Default);
    }
    void SetSearchable(bool searchable) { SetState(searchable ? CardState::Searchable : CardState::Default); }
    void SetVIP(bool isVip);
    void SetLeaderboard(bool isLeaderboard);
    void SetAmount(int amount);

    bool HasEnoughCurrencyToPurchase(const ItemData& data) const;
    static CurrencyToUse GetCurrencyToUse(const ItemData& data) { return data.CurrencyToUse(); }
    void UpdatePurchaseButtonState();
    void OnPurchaseClicked();

protected:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnCashChanged(int) override;

private:
    void ShowSource(const CharacterSourceDescription& source);
    bool IsStickerOwned() const;
    void OnSeasonPassUpdated(const SeasonPassUpdatedSignal&) { UpdatePurchaseButtonState(); }
    void OnSeen(const SeenCharactersUpdated& signal);

    std::string characterId;
    CardType cardType = CardType::Character;
    Ref<Image> characterImage;
    Color characterLockedColor{0.5f, 0.5f, 0.5f, 1};
    Ref<SceneObject> selectedImage, vipImage, leaderboardImage;
    Ref<Text> amountText;
    Ref<SceneObject> amountObject, searchObject, ownedBackground, notOwnedBackground;
    float scaleMultiplier = 1;
    Ref<CharacterSizeIndicator> _sizeIndicator;
    std::vector<float> _scales; // of its picture, from small to extra large; none: all are drawn alike
    bool isTag = false;         // it takes the colours of its source
    Ref<Image> topUIGradient, topForeground, bottomBackground, pattern, separatorImage;
    bool initializeOnStart = true;

    StickerDataService* _stickerDataService = nullptr;
    SignalBus* _signalBus = nullptr;
    CardState _state = CardState::Default;
    bool _canPlaceMultiple = false, _owned = true;
    PlacementType _placementType = PlacementType::None;
    Action _purchaseCallback;
    const ItemData* _target = nullptr; // of a sticker
};

}
