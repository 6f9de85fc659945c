/*
 * Shows the unused blue stars against the price of one pull, with a badge that counts the pulls
 * they pay for. It is filled on start and again at each state change of the area claw.
 */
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
    // Whole pulls only: 7 stars at a price of 3 give 2 on the badge, while the text reads 7/3. A
    // total of 0 gives no pulls, which avoids a division by zero.
    const int pulls = total > 0 ? current / total : 0;
    _progressText->Owner().SetActive(total > 0);
    _progressText->SetText(Format("{0}/{1}", current, total));
    _progressFill->SetFillAmount(total > 0 ? float(current) / float(total) : 0);
    _badgeNumberText->SetText(std::to_string(pulls));
    for (SceneObject* sign : {_progressFillComplete, _badge, _claimButton}) sign->SetActive(pulls > 0);
}

DESCRIBE(PluskModeButton) {
    Field<&Self::_badge>("badge");
    Field<&Self::_badgeNumberText>("badgeNumberText");
    Field<&Self::_progressText>("progressText");
    Field<&Self::_progressFill>("progressFill");
    Field<&Self::_progressFillComplete>("progressFillComplete");
    Field<&Self::_claimButton>("claimButton");
    Inject(&Self::_pluskModeService);
}

}
