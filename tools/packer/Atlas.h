#pragma once
#include "engine/Content/Pictures.h"

namespace Packing {

class SvgPicture;

// Places the drawn pictures of one group on as few pages as will hold them. A large picture gets a page of
// its own.
class Atlas {
public:
    static constexpr int MostPixels = 2048; // a side of a page, for the sake of old phones
    static constexpr int Padding = 2; // repeats the edge of each picture, so that smooth scaling stays inside

    // Writes place and page into the pictures.
    explicit Atlas(const std::vector<SvgPicture*>& pictures);

    std::vector<Engine::PagePixels> pages;

private:
    void AddAlone(SvgPicture& picture);
    // Answers those that found no room.
    std::vector<SvgPicture*> AddPage(const std::vector<SvgPicture*>& pictures);
};

}
