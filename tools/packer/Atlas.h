#pragma once
#include "engine/Content/Pictures.h"

namespace Packing {

// Places pictures that are seen together on as few pages as will hold them.
class Atlas {
public:
    static constexpr int MostPixels = 1024; // a side of a shared page: it must come in within one step
    static constexpr int Padding = 2; // repeats the edge of each picture, so that smooth scaling stays inside

    // Without `shares` each gets a page of its own, as does one that is too long for a shared page.
    Atlas(const std::vector<const Engine::PagePixels*>& pictures, bool shares);

    std::vector<Engine::PagePixels> pages;
    std::map<const Engine::PagePixels*, Engine::PagePlace> places;

private:
    using List = std::vector<const Engine::PagePixels*>;

    void AddAlone(const Engine::PagePixels& picture);
    // Answers those that found no room.
    List AddPage(const List& pictures);
};

}
