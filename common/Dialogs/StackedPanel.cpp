/*
 * Fades a panel while another open one is drawn over it, and back when that one closes. Each panel
 * follows its canvas every late frame and enters itself in a list that all panels share, which
 * IsCovered compares with the draw order.
 */
#include "common/Dialogs/StackedPanel.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"

namespace Common {

namespace {

// Eight frames from full to gone: seven reach 0.98, and the eighth stops at 1.
constexpr float FadePerStep = 0.14f;
AppStatic<std::vector<Ref<StackedPanel>>> openPanels;

}

void StackedPanel::OnEnabled() {
    _canvas = GetComponentInParent<Canvas>();
}

void StackedPanel::OnLateFrame() {
    SetOpen(_canvas != nullptr && _canvas->IsEnabled());
    const bool isCovered = _isOpen && IsCovered();
    if (!isCovered && _faded == 0) return;
    // One that is closed while it is covered leaves unseen.
    if (_isOpen) _faded = MoveTowards(_faded, isCovered ? 1 : 0, FadePerStep);
    _group->SetAlpha(1 - _faded);
}

void StackedPanel::SetOpen(bool isOpen) {
    if (std::exchange(_isOpen, isOpen) == isOpen) return;
    // Panels that were destroyed are cleared out here too, and removing this one first keeps it
    // from being listed twice.
    std::erase_if(*openPanels, [this](const auto& panel) { return panel == nullptr || panel.Get() == this; });
    if (!isOpen) return;
    openPanels->push_back(this);
    // It may have been closed while faded, and must not start out invisible.
    if (std::exchange(_faded, 0) > 0) _group->SetAlpha(1);
}

bool StackedPanel::IsCovered() const {
    if (openPanels->size() < 2) return false;
    const std::vector<Canvas*> order = Canvas::InDrawOrder();
    const auto own = std::ranges::find(order, _canvas.Get());
    // Only canvases drawn after this one count, so two panels on the same canvas never cover each
    // other.
    return own != order.end() && std::ranges::any_of(*openPanels, [&](const Ref<StackedPanel>& other) {
               // A dialog that lies inside this one would fade with it.
               return other != nullptr && !other->Owner().IsChildOf(Owner()) &&
                      std::find(own + 1, order.end(), other->_canvas.Get()) != order.end();
           });
}

DESCRIBE(StackedPanel) {
    Field<&Self::_group>();
}

}
