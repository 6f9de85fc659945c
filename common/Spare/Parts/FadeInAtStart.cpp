/*
 * Asks the ScreenFader to fade the app in when the component starts, over the time set in its
 * field.
 */
#include "common/Spare/Parts/FadeInAtStart.h"

#include "common/Transitions/ScreenFader.h"
#include "engine/Core/Describe.h"

namespace Common {

void FadeInAtStart::OnStarted() {
    ScreenFader::FadeInApplication(FadeInTimeInSeconds);
}

DESCRIBE(FadeInAtStart) {
    Field<&Self::FadeInTimeInSeconds>();
}

}
