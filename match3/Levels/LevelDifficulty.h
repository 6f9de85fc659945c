#pragma once
#include "common/Namespaces.h"

namespace Match3 {

// Level files hold the numbers.
enum class LevelDifficulty { NONE, EASY, MEDIUM, DIFFICULT, BONUS };

}
