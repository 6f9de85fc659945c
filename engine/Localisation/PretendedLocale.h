#pragma once
#include "engine/Core/AppStatic.h"

#include <string>

namespace Engine {

// For testers: unless it is empty, this stands in for the device's locale until the app ends.
inline AppStatic<std::string> pretendedLocale;

}
