#pragma once
#include "engine/Content/Palette.h"
#include "engine/Content/Pictures.h"
#include "tools/packer/Mistakes.h"

namespace Packing {

class Cache;
class Shapes;

// One drawing: reads an SVG file, puts the palette's colours and the shared definitions in, and draws it.
//   fill="@blue.dark"                a colour by its name in content/palette.json
//   filter="url(#shadow)"            a definition of content/shapes.svg
//   <svg data-border="40 40 40 40"   nine-slice border: left bottom right top, or one number for all
//        data-pixels-per-unit="128"  default 100
//        data-trim="no"              keep the empty edge
// A picture of 192 pixels or more that has no border also gets smaller sizes.
class SvgPicture {
public:
    SvgPicture(std::string path, std::string name, std::string text);

    // These add to the mistakes and answer false when something is wrong. The first one is quick.
    bool Prepare(const Engine::Palette& palette, const Shapes& shapes, Mistakes& mistakes);
    bool Draw(const Cache& cache, Mistakes& mistakes);

    // Of all that decides how the prepared picture looks.
    uint64_t Key() const;
    // Such a one comes and goes on its own, and so does each of its sizes.
    bool IsLarge() const;

    // Replaces the names of colours, and comments by blanks; all lines keep their numbers.
    static bool PutColors(std::string& text, const std::string& path, const Engine::Palette& palette,
                          Mistakes& mistakes);

    // Name, sizes and border; the place on a page is the atlas' business.
    Engine::Picture picture;
    // The visible rectangle, then the same half as wide and high, and so on.
    std::vector<Engine::PagePixels> sizes;

private:
    bool ReadSettings(Mistakes& mistakes);
    bool CheckTags(Mistakes& mistakes) const;
    bool CheckReferences(Mistakes& mistakes) const;
    std::optional<Engine::PagePixels> Rasterise(Mistakes& mistakes) const;
    Engine::PagePixels Trim(Engine::PagePixels whole);
    int SmallerSizes() const;

    std::string _path;
    std::string _text, _shapes;
    size_t _rootEnd = 0; // just behind the root's start tag
    bool _trim = true;
};

}
