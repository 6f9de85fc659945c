/*
 * Splits a block of shared SVG definitions into its outermost elements and picks those that a
 * picture needs, following the references among them. The ids found are views into the searched
 * text, which must outlive them.
 */
#include "tools/packer/Shapes.h"

namespace Packing {

std::vector<Reference> ReferencesIn(std::string_view text) {
    std::vector<Reference> references;
    for (size_t at = text.find('#'); at != text.npos; at = text.find('#', at + 1)) {
        const std::string_view before = text.substr(0, at);
        if (!before.ends_with("url(") && !before.ends_with("href=\"")) continue;
        references.push_back({text.substr(at + 1, text.find_first_of(")\"", at) - at - 1), at});
    }
    return references;
}

bool Defines(std::string_view text, std::string_view id) {
    return text.find(" id=\"" + std::string(id) + "\"") != text.npos;
}

Shapes::Shapes(std::string_view definitions) {
    int depth = 0;
    size_t begin = 0;
    for (size_t at = definitions.find('<'); at != definitions.npos; at = definitions.find('<', at + 1)) {
        const size_t end = definitions.find('>', at);
        if (end == definitions.npos) break;
        if (depth == 0) begin = at;
        // A closing tag leaves a level, a self-closing one keeps it, an opening one enters it:
        // "<g><path/></g>" gives 1, 1, 0 and is stored as one element.
        depth += definitions[at + 1] == '/' ? -1 : definitions[end - 1] == '/' ? 0 : 1;
        if (depth != 0) continue;
        std::string& element = _elements.emplace_back(definitions.substr(begin, end + 1 - begin));
        std::ranges::replace(element, '\n', ' ');
    }
}

std::string Shapes::For(std::string_view picture) const {
    std::vector<bool> isUsed(_elements.size());
    std::set<std::string_view> sought;
    for (std::vector<Reference> open = ReferencesIn(picture); !open.empty();) {
        const std::string_view id = open.back().id;
        open.pop_back();
        // An id is followed once, so definitions that refer to each other cannot loop for ever.
        if (!sought.insert(id).second) continue;
        const auto found =
            std::ranges::find_if(_elements, [id](const std::string& e) { return Defines(e, id); });
        if (found == _elements.end()) continue;
        isUsed[size_t(found - _elements.begin())] = true;
        std::ranges::copy(ReferencesIn(*found), std::back_inserter(open));
    }
    std::string used;
    // Goes by the order of the definitions, not of the references, so equal needs give equal text.
    for (size_t i = 0; i < _elements.size(); i++) {
        if (isUsed[i]) used += _elements[i];
    }
    return "<defs>" + used + "</defs>";
}

}
