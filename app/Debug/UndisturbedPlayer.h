#pragma once

namespace Snorb {

// Whether a made-up player is spared the popups that come by themselves, also after a driver's restart.
void LeaveUndisturbed(bool isUndisturbed);

}
