#include "app/Menu/AndroidBackButtonController.h"
#include "app/Navigation/MenuDialogs.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Snorb {

// The dialogs of the main menu, where they stand beside its screens.
class PKXInstantiatedPopupDialogController : public MenuDialogs {
    DESCRIBED(PKXInstantiatedPopupDialogController, MenuDialogs)
public:
    bool IsAnyScreenOpen() const override {
        const auto* screens = World::Find<MainMenuViewReferenceHelper>();
        return screens != nullptr && screens->IsAnyDialogOpen();
    }
};

DESCRIBE(PKXInstantiatedPopupDialogController) {}

}
