/*
 * Puts off the work of a changed inventory until the view can be seen. The events merely mark it
 * stale, and OnLateFrame rebuilds it once its canvas is enabled; a subclass that needs it sooner
 * calls BringUpToDate.
 */
#include "app/Collection/Index/CollectionView.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void CollectionView::OnCreated() {
    for (auto* event : {&InventoryService::OnPrizesChanged(), &InventoryService::OnPurchasedSnorbChanged(),
                        &InventoryService::OnSeasonPrizesChanged(),
                        &InventoryService::OnLastChancePrizesChanged(), &InventoryService::OnSnorbelsAdded()})
        event->Add(*this, [this](const PrizesChangedArgs&) { Invalidate(); });
    PKXProgressionHandler::OnProgressionLoad().Add(*this,
                                                   [this](const ProgressionLoadArgs&) { Invalidate(); });
}

void CollectionView::OnLateFrame() {
    if (_isStale && IsOnShownCanvas()) BringUpToDate();
}

bool CollectionView::IsOnShownCanvas() const {
    const Canvas* canvas = GetComponentInParent<Canvas>();
    return canvas != nullptr && canvas->IsEnabled();
}

// The mark is cleared before Rebuild runs. So Rebuild may itself reach this method without
// starting over, and an Invalidate during it holds for a later step.
void CollectionView::BringUpToDate() {
    if (std::exchange(_isStale, false)) Rebuild();
}

DESCRIBE(CollectionView) {
    Inject(&Self::_inventory, &Self::_resources);
}

}
