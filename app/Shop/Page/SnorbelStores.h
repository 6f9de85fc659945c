#pragma once
#include "common/Namespaces.h"
#include "engine/Time/DateTime.h"
#include "engine/UI/TemplateList.h"

namespace Engine {
class Button;
class Image;
class SignalBus;
class Text;
}

// The shop's two sections that sell Snorbels for green cash.
namespace Snorb {

struct CharacterResource;
class InventoryService;
class LimitedTimeStoreService;
class PurchaseCharacterCommand;
class ResourceService;

// One Snorbel with its price. A tap on the card tells more about it.
class SnorbPurchaseCard : public Component {
    DESCRIBED(SnorbPurchaseCard, Component)
public:
    using Bought = std::function<void(const CharacterResource&)>;

    // The callback follows a purchase that went through, and no other.
    void Setup(const CharacterResource& character, bool claimed, Bought onPurchaseCallback);
    void Purchase();
    // To the tab that sells it.
    void ReturnToStore() const;

protected:
    void OnCreated() override;
    void OnEnabled() override { UpdateButton(); }

private:
    bool IsLocked() const;
    bool CanBuy() const;
    void ShowOwned();
    void UpdateButton();
    void OpenInfo();
    std::function<void()> WayBack();

    Ref<Image> _characterImage;
    Ref<SceneObject> _claimedText, _newTag, _lockedContainer, _unlockedContainer, _ownedContainer;
    Ref<Button> _purchaseButton, _cardButton;
    Ref<Text> _nameText, _priceText, _ownedText, _levelUnlockText;
    InventoryService* _inventoryService = nullptr;
    ResourceService* _resourceService = nullptr;
    std::shared_ptr<PurchaseCharacterCommand> _purchaseCharacterCommand;

    const CharacterResource* _character = nullptr;
    bool _isClaimed = false;
    Bought _onPurchase;
};

// All that are always for sale, in the order in which they unlock.
class PermanentSnorbelsStoreView : public Component {
    DESCRIBED(PermanentSnorbelsStoreView, Component)
public:
    void UpdateStoreItems();

protected:
    void OnEnabled() override { UpdateStoreItems(); }
    void OnStarted() override;

private:
    Ref<SnorbPurchaseCard> _cardTemplate;
    Ref<SceneObject> _cardParent;
    ResourceService* _resourceService = nullptr;
    std::shared_ptr<PurchaseCharacterCommand> _purchaseCharacterCommand;
    TemplateList<SnorbPurchaseCard> _cards;
};

// The offers of the limited-time store, and the time until the next ones.
class ShopSnorbItemView : public Component {
    DESCRIBED(ShopSnorbItemView, Component)
public:
    static constexpr const char* DaysFormat = "{0:D2}D {1:D2}H {2:D2}M {3:D2}S";
    static constexpr const char* HoursFormat = "{0:D1}H {1:D2}M";
    static constexpr const char* MinutesFormat = "{0:D1}M {1:D2}S";
    static std::string FormatTime(TimeSpan remaining);

    void UpdateStoreItems();
    void DEBUG_ResetTimer();

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    void Claimed(const CharacterResource& character);

    Ref<Text> _refreshText;
    std::vector<Ref<SnorbPurchaseCard>> _purchaseCards;
    ResourceService* _resourceService = nullptr;
    LimitedTimeStoreService* _limitedTimeStoreService = nullptr;
    SignalBus* _signalBus = nullptr;
    std::shared_ptr<PurchaseCharacterCommand> _purchaseCharacterCommand;
    int _secondsShown = -1;
};

}
