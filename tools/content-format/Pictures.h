#pragma once
#include <string>
#include <string_view>

// Breaks the long lines of an SVG text where that can't change a pixel: between two tags, between attributes, at a
// blank of a comment, and at a blank of an outline ("d", "points"). All else stays as it was drawn. A text with words
// or a style sheet of its own, in which blanks may count, is left alone.
std::string WrapPicture(std::string_view svg);
