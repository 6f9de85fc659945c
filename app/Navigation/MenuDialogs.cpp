#include "app/Navigation/MenuDialogs.h"

#include "common/Dialogs/InternetConnectionLostDialogController.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"

namespace Snorb {

SceneObject& MenuDialogs::CopyOf(std::string_view path) {
    Ref<SceneObject>& copy = _dialogs[std::string(path)];
    if (copy == nullptr) copy = Instantiate(Assets::RequireTemplate(path), {.parent = &Owner()});
    copy->SetActive(true); // some switch themselves off when they close
    return *copy;
}

BasePopupDialogController& MenuDialogs::Open(std::string_view path) {
    BasePopupDialogController& dialog = Dialog(path);
    dialog.OpenDialog();
    return dialog;
}

void MenuDialogs::Report(BasePopupDialogController& dialog) {
    std::erase_if(_reported, [&](const auto& earlier) { return earlier == nullptr || earlier == &dialog; });
    _reported.push_back(&dialog);
    OnDialogInstantiated(&dialog);
}

BasePopupDialogController* MenuDialogs::TopDialog() const {
    const auto top = std::find_if(_reported.rbegin(), _reported.rend(), [](const auto& dialog) {
        return dialog != nullptr && dialog->IsDialogShowing() && dialog->Owner().IsActive();
    });
    return top != _reported.rend() ? top->Get() : nullptr;
}

bool MenuDialogs::IsAnyDialogOpen() {
    const MenuDialogs* dialogs = Instance();
    return dialogs != nullptr && (dialogs->TopDialog() != nullptr || dialogs->IsAnyScreenOpen());
}

void MenuDialogs::AddOnHide(BasePopupDialogController& dialog, Action action) {
    if (!action) return;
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
    Report(Open("WinStreak/InfoDialog"));
}

DESCRIBE(MenuDialogs) {}

}
