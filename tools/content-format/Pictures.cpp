#include "tools/content-format/Pictures.h"

#include <algorithm>
#include <vector>

namespace {

constexpr size_t Width = 120, MoreIndent = 4;

// How good a place is for a new line to begin, from none to the best.
enum class Break { None, InValue, BetweenAttributes, BetweenTags };

// For each character: whether a line may begin there.
std::vector<Break> BreaksIn(std::string_view svg) {
    std::vector<Break> breaks(svg.size());
    bool isInTag = false, isOutline = false;
    char quote = 0;
    for (size_t at = 0; at < svg.size(); at++) {
        const char c = svg[at];
        const bool beginsWord = at > 0 && svg[at - 1] == ' ' && c != ' ';
        if (quote != 0) {
            if (c == quote)
                quote = 0;
            else if (isOutline && beginsWord)
                breaks[at] = Break::InValue;
        } else if (isInTag) {
            if (c == '"' || c == '\'') {
                quote = c;
                isOutline = svg.substr(0, at).ends_with(" d=") || svg.substr(0, at).ends_with(" points=");
            } else if (c == '>') {
                isInTag = false;
            } else if (beginsWord && c != '/') {
                breaks[at] = Break::BetweenAttributes;
            }
        } else if (svg.substr(at).starts_with("<!--")) {
            breaks[at] = Break::BetweenTags;
            for (const size_t end = std::min(svg.find("-->", at), svg.size() - 1); at < end; at++)
                if (svg[at] == ' ' && svg[at + 1] != ' ') breaks[at + 1] = Break::InValue;
        } else if (c == '<') {
            breaks[at] = Break::BetweenTags;
            isInTag = true;
        }
    }
    return breaks;
}

// Where the next line begins, of one that has so much room: at the best place in its second half, or else at the
// nearest there is. The line's end if there is none.
size_t NextBreak(const std::vector<Break>& breaks, size_t begin, size_t end, size_t room) {
    if (end - begin <= room) return end;
    size_t best = 0;
    for (size_t at = begin + 1; at <= begin + room; at++) {
        if (breaks[at] == Break::None) continue;
        if (best < begin + room / 2 || breaks[at] >= breaks[best]) best = at;
    }
    if (best != 0) return best;
    for (best = begin + room; best < end && breaks[best] == Break::None;) best++;
    return best;
}

}

std::string WrapPicture(std::string_view svg) {
    for (const char* keeps : {"<text", "<style", "<![CDATA["}) {
        if (svg.find(keeps) != svg.npos) return std::string(svg);
    }
    const std::vector<Break> breaks = BreaksIn(svg);
    std::string wrapped;
    for (size_t begin = 0; begin < svg.size();) {
        const size_t end = std::min(svg.find('\n', begin), svg.size());
        const size_t lineIndent = std::min(svg.find_first_not_of(' ', begin), end) - begin;
        size_t indent = lineIndent;
        for (begin += indent; begin < end; indent = std::min(lineIndent + MoreIndent, Width / 2)) {
            const size_t next = NextBreak(breaks, begin, end, Width - std::min(indent, Width / 2));
            std::string_view piece = svg.substr(begin, next - begin);
            while (piece.ends_with(' ')) piece.remove_suffix(1);
            wrapped.append(indent, ' ').append(piece).append(next < end ? "\n" : "");
            begin = next;
        }
        wrapped += '\n';
        begin = end + 1;
    }
    return wrapped;
}
