#pragma once
#include <string>

namespace Packing {

// Draws packed pictures with their names side by side, so that anyone can look at them. "PREFIX@64" scales
// them to fit 64 pixels. False when there are none.
bool DrawContactSheet(const std::string& packFolder, std::string prefix, const std::string& png);

}
