#pragma once
#include "engine/Content/Palette.h"
#include "engine/Content/Pictures.h"
#include "tools/packer/Mistakes.h"

namespace Packing {

// One drawing: reads an SVG file, puts the palette's colours and the shared definitions in, and draws it.
//   fill="@blue.dark"                a colour by its name in content/palette.json
//   filter="url(#shadow)"            a definition of content/shapes.svg
//   <svg data-border="40 40 40 40"   nine-slice border: left bottom right top, or one number for all
//        data-pixels-per-unit="128"  default 100
//        data-trim="no"              keep the empty edge
class SvgPicture {
public:
    SvgPicture(std::string path, std::string name, std::string text);

    // Adds to the mistakes and answers false when something is wrong.
    bool Draw(const Engine::Palette& palette, const std::string& shapes, Mistakes& mistakes);

    // Replaces the names of colours, and comments by blanks; all lines keep their numbers.
    static bool PutColors(std::string& text, const std::string& path, const Engine::Palette& palette,
                          Mistakes& mistakes);

    // Name, sizes and border; the place on a page is the atlas' business.
    Engine::Picture picture;
    // The visible rectangle only: picture.width times picture.height.
    std::vector<uint32_t> pixels;

private:
    bool ReadSettings(Mistakes& mistakes);
    bool CheckTags(Mistakes& mistakes) const;
    bool CheckReferences(const std::string& shapes, Mistakes& mistakes) const;
    bool Rasterise(const std::string& shapes, Mistakes& mistakes);
    void Trim();

    std::string _path;
    std::string _text;
    size_t _rootEnd = 0; // just behind the root's start tag
    bool _trim = true;
};

}
