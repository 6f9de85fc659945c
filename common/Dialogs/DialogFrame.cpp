/*
 * Describes the two buttons and the flag that a frame holds.
 */
#include "common/Dialogs/DialogFrame.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

DESCRIBE(DialogFrame) {
    Field<&Self::closeButton>();
    Field<&Self::dim>();
    Field<&Self::closesOnDim>();
}

}
