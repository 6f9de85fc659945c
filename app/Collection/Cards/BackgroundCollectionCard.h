#pragma once
#include "app/Collection/Cards/ItemCard.h"

namespace Engine {
class Image;
struct Sprite;
}

namespace Snorb {

struct BackgroundData;
class BackgroundDataService;

// A background for posts: chosen with a press where the player has it, else bought or waited for. Template:
// Collection/BackgroundCard.
class BackgroundCollectionCard : public ItemCard {
    DESCRIBED(BackgroundCollectionCard, ItemCard)
public:
    using Action = std::function<void()>;

    void Initialize(std::string id, const Sprite* sprite, Action callback, Action purchaseCallback);
    const std::string& Id() const { return _id; }
    bool Owned() const;
    void SetPlaced(bool isPlaced) { placedImage->SetActive(isPlaced); }
    void OnClicked();
    void OnPurchaseClicked();

protected:
    void OnCashChanged(int) override;

private:
    void Show();

    Ref<Image> backgroundImage;
    BackgroundDataService* _backgroundDataService = nullptr;
    const BackgroundData* _backgroundData = nullptr;
    std::string _id;
    Action _callback, _purchaseCallback;
};

}
