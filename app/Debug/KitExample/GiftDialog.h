#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Rewards/EventRewardParameter.h"

namespace Snorb {

// The shortest dialog that pays, to be copied. It pays at its claim, at once and in full. What flies afterwards only shows
// it, and the counter waits for it by itself.
class GiftDialog : public BasePopupDialogController {
    DESCRIBED(GiftDialog, BasePopupDialogController)
public:
    void Claim();

protected:
    void OnCreated() override;

private:
    EventRewardParameter _reward;
    Ref<SceneObject> _slot;
};

}
