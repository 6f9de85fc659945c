#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Net/Http.h"

namespace Snorb {

// The end of an account: analytics forgets the player, then the game server, then the device. A step that fails
// stops it, so that the player can try again while the ids are still known.
class AccountDeletion {
public:
    static Task<void> Run();

    static Task<HttpResponse> ForgetUserData(const std::string& userId);
    static std::string GenerateForgetUserDataToken(std::string_view appId, std::string_view userId,
                                                   int64_t timestamp, std::string_view appSecret);
};

// Lets the player confirm it by typing a word. It is made for one attempt, and shows at once.
class DeleteUserDialogController : public BasePopupDialogController {
    DESCRIBED(DeleteUserDialogController, BasePopupDialogController)
public:
    static constexpr std::string_view ConfirmationFieldTarget = "DELETE";

    void SetCallback(Action onDeleteAction); // the first one stays
    void OnValueChanged(std::string value);
    void CloseDialog() override { DestroyDialog(true); }

protected:
    void OnCreated() override;

private:
    void Confirm();

    Ref<Button> _confirmButton;
    Action _onDeleteAction;
};

// Stands in the scene that follows a deletion. It takes down all that lives as long as the game, so that nothing
// writes any more, and empties the store.
class DeleteAll : public Component {
    DESCRIBED(DeleteAll, Component)
protected:
    void OnStarted() override;

private:
    std::vector<Ref<SceneObject>> _excludeObjects;
};

// The last screen, from which the game can only be closed.
class DeleteAccountFinished : public Component {
    DESCRIBED(DeleteAccountFinished, Component)
public:
    void Quit();
};

}
