/*
 * Makes, keeps and opens the main menu's dialogs. Open and the templated Dialog both go through
 * CopyOf, which fills the map by template path.
 */
#include "app/Navigation/MenuDialogs.h"

#include "common/Dialogs/InternetConnectionLostDialogController.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"

namespace Snorb {

SceneObject& MenuDialogs::CopyOf(std::string_view path) {
    Ref<SceneObject>& copy = _dialogs[std::string(path)];
    // This fills the map's own entry; if the template is missing, the entry stays empty and the
    // next call tries again.
    if (copy == nullptr) copy = Instantiate(Assets::RequireTemplate(path), {.parent = &Owner()});
    copy->SetActive(true); // some switch themselves off when they close
    return *copy;
}

BasePopupDialogController& MenuDialogs::Open(std::string_view path) {
    BasePopupDialogController& dialog = Dialog(path);
    dialog.OpenDialog();
    return dialog;
}

void MenuDialogs::AddOnHide(BasePopupDialogController& dialog, Action action) {
    if (!action) return;
    // Each call wraps the last: after adding A and then B, hiding runs A, then B.
    dialog.SetOnHideDialog([earlier = dialog.OnHideDialog(), action = std::move(action)] {
        if (earlier) earlier();
        action();
    });
}

void MenuDialogs::InstantiateInternetConnectionLostDialog(const void* source) {
    Dialog<InternetConnectionLostDialogController>("Dialogs/ConnectionLost").OpenDialog(source);
}

void MenuDialogs::InstantiateWinStreakInfoDialog() {
    Log::Info("Try to open win streak info");
    Open("WinStreak/InfoDialog");
}

DESCRIBE(MenuDialogs) {}

}
