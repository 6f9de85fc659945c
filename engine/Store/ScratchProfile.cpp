/*
 * Makes a uniquely named temporary folder and removes it on destruction.
 */
#include "engine/Store/ScratchProfile.h"

#include <cstdlib>
#include <filesystem>

namespace Engine {

ScratchProfile::ScratchProfile() : _folder(std::filesystem::temp_directory_path() / "snorbels-XXXXXX") {
    // mkdtemp writes the real name over the X's in place.
    if (mkdtemp(_folder.data()) == nullptr) throw std::system_error(errno, std::generic_category(), _folder);
}

ScratchProfile::~ScratchProfile() {
    std::error_code ignored;
    std::filesystem::remove_all(_folder, ignored);
}

}
