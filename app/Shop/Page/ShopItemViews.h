#pragma once
#include "app/Shop/SubtypeSceneObjectList.h"
#include "engine/Scene/Component.h"

namespace Engine {
struct PayoutDefinition;
}

namespace Snorb {

class SeasonProgressService;

// Beside an IAPShopItem: shows the kinds and amounts that its product pays.
class ShopItemView : public Component {
    DESCRIBED(ShopItemView, Component)
public:
    void UpdateView();

protected:
    void OnCreated() override;

private:
    static void SetupElements(const SubtypeSceneObjectList& entry, const PayoutDefinition& payout);

    // Of each list a payout takes the first entry whose subtype is a part of its own. The general ones are hidden
    // unless a payout takes them.
    std::vector<SubtypeSceneObjectList> _currencyObjects, _generalObjects, _boosterObjects, _lifeObjects;
};

// Shows the shop's way to the season pass while the pass can be bought.
class SeasonPassShopItemView : public Component {
    DESCRIBED(SeasonPassShopItemView, Component)
public:
    void ToggleActive(bool toggle);
    void OpenSeasonPass();

protected:
    void OnEnabled() override { UpdateView(); }
    void OnFrame() override { UpdateView(); }

private:
    void UpdateView();

    Ref<SceneObject> _toggleObject;
    SeasonProgressService* _seasons = nullptr;
};

}
