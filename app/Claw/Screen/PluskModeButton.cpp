#include "app/Claw/Screen/PluskModeButton.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Claw/PluskModeService.h"

namespace Snorb {

void PluskModeButton::OnStarted() {
    Refresh();
    ClawMachineService::OnStateChanged().Add(*this, [this](const StateChangeArgs&) { Refresh(); });
}

void PluskModeButton::Refresh() {
    Owner().SetActive(PluskModeService::IsPluskModeActive());
    SetProgress(_pluskModeService->UnusedStars(), PluskModeService::PluskModeRewardStarRequirement);
}

void PluskModeButton::SetProgress(int current, int total) {
    const int pulls = total > 0 ? current / total : 0;
    _progressText->Owner().SetActive(total > 0);
    _progressText->SetText(Format("{0}/{1}", current, total));
    _progressFill->SetFillAmount(total > 0 ? float(current) / float(total) : 0);
    _badgeNumberText->SetText(std::to_string(pulls));
    for (SceneObject* sign : {_progressFillComplete, _badge, _claimButton}) sign->SetActive(pulls > 0);
}

DESCRIBE(PluskModeButton) {
    Field("badge", &Self::_badge);
    Field("badgeNumberText", &Self::_badgeNumberText);
    Field("progressText", &Self::_progressText);
    Field("progressFill", &Self::_progressFill);
    Field("progressFillComplete", &Self::_progressFillComplete);
    Field("claimButton", &Self::_claimButton);
    Inject(&Self::_pluskModeService);
}

}
