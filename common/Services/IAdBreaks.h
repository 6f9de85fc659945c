#pragma once
#include "common/Services/OptionalService.h"

namespace Common {

enum class AdBreakType { SessionResume, LevelFail, LevelWon };

// Adverts between two levels.
class IAdBreaks : public OptionalService<IAdBreaks> {
public:
    // The callback runs when it closes, or at once when none is due.
    virtual void ShowAdBreakDialog(AdBreakType type, std::function<void()> onClose) = 0;

    // The same where there may be no adverts.
    static void Show(AdBreakType type, std::function<void()> onClose) {
        if (IAdBreaks* adBreaks = Instance()) return adBreaks->ShowAdBreakDialog(type, std::move(onClose));
        onClose();
    }
};

}
