#pragma once
#include "common/Dialogs/BaseInstantiatedPopupDialogController.h"
#include "common/Singletons/InstanceSlot.h"

namespace Snorb {

// Opens the main menu's dialogs. Each is made from its template when it is first asked for, and used again as
// long as the menu stands.
//
//   MenuDialogs::Instance()->Open("Examples/Gift");
//
// or, if it must be set up first:
//
//   auto& dialog = MenuDialogs::Instance()->Dialog<NewCharacterDialog>("Collection/NewCharacter");
//   dialog.SetUpDialog(snorbel, onDone);
//   dialog.OpenDialog();
class MenuDialogs : public BaseInstantiatedPopupDialogController {
    DESCRIBED(MenuDialogs, BaseInstantiatedPopupDialogController)
public:
    using Action = std::function<void()>;

    // None outside the main menu.
    static MenuDialogs* Instance() { return _instance.Get(); }

    // The one copy of that template, made now unless it is there. A path that names none throws ContentError.
    template <class T = BasePopupDialogController>
    T& Dialog(std::string_view path) {
        return *CopyOf(path).template GetComponentInChildren<T>(true);
    }
    // For those that need no set-up.
    BasePopupDialogController& Open(std::string_view path);
    // It stays, and runs again whenever the dialog hides later.
    static void AddOnHide(BasePopupDialogController& dialog, Action action);
    // Whether a whole screen lies over the menu's pages. The main menu knows them.
    virtual bool IsAnyScreenOpen() const { return false; }

    void InstantiateInternetConnectionLostDialog(const void* source);
    void InstantiateWinStreakInfoDialog();

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }

private:
    SceneObject& CopyOf(std::string_view path);

    static inline InstanceSlot<MenuDialogs> _instance;

    std::map<std::string, Ref<SceneObject>, std::less<>> _dialogs; // by template
};

// Base of the classes by which one feature opens its dialogs for everybody else, each by an operation of its own:
//
//   FeedDialogs::Instance()->InstantiateFeedErrorDialog();
//
// They are declared in this folder, and stand in the feature's.
template <class Feature>
class DialogsOf {
public:
    using Action = MenuDialogs::Action;

    // None outside the main menu.
    static Feature* Instance() {
        static Feature dialogs; // keeps nothing
        return MenuDialogs::Instance() != nullptr ? &dialogs : nullptr;
    }

protected:
    template <class T>
    T& Dialog(std::string_view path) {
        return MenuDialogs::Instance()->Dialog<T>(path);
    }
    BasePopupDialogController& Open(std::string_view path) { return MenuDialogs::Instance()->Open(path); }
};

}
