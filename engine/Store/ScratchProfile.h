#pragma once
#include <string>

namespace Engine {

// An empty folder for a player who is only made up. It goes, with all in it, when this does.
class ScratchProfile {
public:
    ScratchProfile();
    ~ScratchProfile();
    ScratchProfile(const ScratchProfile&) = delete;

    const std::string& Folder() const { return _folder; }

private:
    std::string _folder;
};

}
