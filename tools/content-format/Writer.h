#pragma once
#include "tools/content-format/Document.h"

constexpr size_t LineWidth = 120;

// The one way in which content is laid out. What fits into a line stands in one. Elsewhere plain values share
// their lines, each nested thing has lines of its own, and closing brackets gather at the end of the last one.
// A table of words (texts, the palette) keeps its author's lines. Only a single text that is longer than a
// line makes a longer one.
std::string Write(const Document& document);
