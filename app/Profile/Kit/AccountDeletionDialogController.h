#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Image;
struct Sprite;
class TextField;
}

namespace Snorb {

// Deleting an account in three pages: a word to type, the wait, and the farewell. Whoever opens it does the deleting, and
// says how that went under the status key. Template: Profile/Kit/Deletion.
class AccountDeletionDialogController : public BasePopupDialogController {
    DESCRIBED(AccountDeletionDialogController, BasePopupDialogController)
public:
    enum class DeletionStatus { NONE = 0, IN_PROGRESS = 1, SUCCESS = 2 };

    static constexpr const char* DELETE_STATUS_KEY = "AccountDeletionStatus";
    static constexpr std::string_view DELETE_KEY = "DELETE";

    // The action stores SUCCESS when it is done, or NONE when it has failed.
    static void SetStatus(DeletionStatus status);
    void OnOpen(Action onDeleteAction);
    void OnDeleteAccountClick();
    void OnExitSuccessPage(std::string sceneToLaunch);

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnAppQuit() override;
    virtual void ResetDeviceStore(bool isQuittingApp);

private:
    static DeletionStatus Status();

    Ref<SceneObject> _accountDeletionPage, _deletionInProgressPage, _deletionSuccessPage;
    Ref<Button> _deleteAccountButton;
    Ref<TextField> _inputField;
    Ref<Image> _inputFieldIcon;
    Ref<Sprite> _canDeleteSprite, _cannotDeleteSprite;

    Action _onDeleteAction;
};

}
