#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

class InventoryService;
class ResourceService;

// Shows something of the player's Snorbels. However often the inventory changes, it is rebuilt once, and only when it
// is about to be seen: the menu comes up without paying for pages that nobody opens.
class CollectionView : public Component {
    DESCRIBED(CollectionView, Component)
protected:
    void OnCreated() override;
    void OnLateFrame() override;
    virtual void Rebuild() = 0;

    void Invalidate() { _isStale = true; }
    void BringUpToDate();

    InventoryService* _inventory = nullptr;
    ResourceService* _resources = nullptr;

private:
    bool IsOnShownCanvas() const;

    bool _isStale = true;
};

}
