#include "app/Toasts/ToastService.h"

#include "app/Toasts/ToastOverlay.h"

namespace Snorb {

// The overlay is made for the first toast: most of the game's services lead to this one, and need no screen.
ToastOverlay& ToastService::Overlay() {
    if (_overlay == nullptr) _overlay = Instantiate(_overlayTemplate);
    return *_overlay;
}

void ToastService::ShowToast(const std::string& message) {
    Overlay().Show(message);
}

void ToastService::ShowToast(const DailyMission& dailyMission) {
    Overlay().Show(dailyMission);
}

void ToastService::ShowToast(const CollectionScoreEvent& collectionScoreEvent) {
    Overlay().Show(collectionScoreEvent);
}

}
