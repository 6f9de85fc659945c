#include "common/Dialogs/DialogFrame.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

DESCRIBE(DialogFrame) {
    Field("closeButton", &Self::closeButton);
    Field("dim", &Self::dim);
    Field("closesOnDim", &Self::closesOnDim);
}

}
