/*
 * Lets scene data set how many steps the mode takes.
 */
#include "tests/common/GameModes/TestGameMode.h"

namespace Common {

DESCRIBE(TestGameMode) {
    Field<&Self::steps>();
}

}
