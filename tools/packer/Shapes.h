#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Packing {

// The definitions of content/shapes.svg. A picture is given only those that it uses, so that it is drawn anew
// only when one of these changes.
class Shapes {
public:
    Shapes() = default;
    // What stands between <defs> and </defs>, without comments.
    explicit Shapes(std::string_view definitions);

    // A <defs> element of one line with what the picture refers to, and what that refers to.
    std::string For(std::string_view picture) const;

private:
    std::vector<std::string> _elements;
};

struct Reference {
    std::string_view id;
    size_t position;
};
// All url(#id) and href="#id" of a text.
std::vector<Reference> ReferencesIn(std::string_view text);
bool Defines(std::string_view text, std::string_view id);

}
