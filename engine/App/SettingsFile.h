#pragma once
#include <string>

namespace Engine {

// A file that the settings name: a relative path counts from the folder of the settings file.
std::string FileOfSettings(const std::string& path);

}
