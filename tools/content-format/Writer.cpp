/*
 * Lays a document out as text, choosing for each node between one line and several. InOneLine
 * gives the short form, Fits measures it against the room left in the current line, and WriteValue
 * falls back to WriteBroken, which goes through WritePart to WriteValue again for the nested
 * parts. Everything is appended to _text, and the current column is measured from its last line,
 * so the order of the calls decides what still fits. The whole runs twice, the second time on its
 * own output.
 */
#include "tools/content-format/Writer.h"

#include <algorithm>
#include <optional>

namespace {

constexpr size_t Step = 2;
constexpr size_t SmallRecord = 66; // records of a list share their lines up to this width

size_t Width(std::string_view text) {
    // Counts characters instead of bytes: in UTF-8 every byte after a character's first has the
    // form 10xxxxxx and is passed over, so "é" with its two bytes counts 1.
    return size_t(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

std::string Key(const Node& node) {
    return node.key.empty() ? "" : node.key + ": ";
}

// None if a comment stands inside.
std::optional<std::string> InOneLine(const Node& node) {
    if (node.kind == Node::Kind::Word) return Key(node) + node.word;
    if (!node.commentsAtEnd.empty()) return {};
    std::string inner;
    for (const Node& part : node.parts) {
        const std::optional<std::string> text = InOneLine(part);
        // Only comments of the parts matter here. Those above or beside the node itself are
        // written by whoever writes the node.
        if (!text || !part.commentsAbove.empty() || !part.commentBeside.empty()) return {};
        inner += (inner.empty() ? "" : ", ") + *text;
    }
    if (node.kind == Node::Kind::List) return Key(node) + "[" + inner + "]";
    return Key(node) + (inner.empty() ? "{}" : "{ " + inner + " }");
}

bool HoldsObjects(const Node& node) {
    return std::ranges::any_of(node.parts, [](const Node& part) {
        // An empty object doesn't count, so a list such as [{}, {}] may still share its line.
        return (part.kind == Node::Kind::Object && !part.parts.empty()) || HoldsObjects(part);
    });
}

bool IsTableOfWords(const Node& node) {
    // The test for beginsLine also rules out an empty object, for which all_of alone would hold.
    return node.kind == Node::Kind::Object && std::ranges::any_of(node.parts, &Node::beginsLine) &&
           std::ranges::all_of(node.parts, [](const Node& part) { return part.word.starts_with('"'); });
}

// Whether it stands alone in its line even where there is room for more.
bool StandsAlone(const Node& node) {
    const std::optional<std::string> text = InOneLine(node);
    if (!text || HoldsObjects(node)) return true;
    if (node.kind != Node::Kind::Object) return false;
    // Only objects without a key, the records of a list, are judged by name and width; one with a
    // key may share its line.
    const bool isNamed = !node.parts.empty() && node.parts.front().key == "\"name\"";
    return node.key.empty() && (isNamed || Width(*text) > SmallRecord);
}

class Writer {
public:
    std::string WriteDocument(const Document& document) {
        WriteComments(document.root.commentsAbove, 0);
        NewLine(0);
        if (IsTableOfWords(document.root)) {
            WriteTableOfWords(document.root);
        } else {
            WriteValue(document.root, 0, 0);
        }
        WriteComments(document.commentsBelow, 0);
        return _text + "\n";
    }

private:
    // In the first line rfind gives npos, and adding 1 wraps it to 0, so the whole text is
    // measured.
    size_t Column() const { return Width(std::string_view(_text).substr(_text.rfind('\n') + 1)); }

    bool Fits(const Node& node, size_t more) const {
        const std::optional<std::string> text = InOneLine(node);
        return text && Column() + Width(*text) + more <= LineWidth;
    }

    void NewLine(size_t indent) {
        if (!_text.empty()) _text += '\n';
        _text.append(indent, ' ');
    }

    // What is too long for its line moves to the front of the next one.
    void WriteComments(std::vector<std::string> lines, size_t indent) {
        for (size_t i = 0; i < lines.size(); i++) {
            // Looks for the last blank that leaves at most LineWidth - indent bytes before it.
            // With an indent of 4 that is position 116 or earlier.
            const size_t cut = lines[i].rfind(' ', LineWidth - indent);
            // Only // comments are split. A cut at position 2 is the blank right after the
            // slashes: it would leave a bare "//" and push the same text on for ever.
            if (indent + Width(lines[i]) > LineWidth && lines[i].starts_with("//") &&
                cut != std::string::npos && cut > 2) {
                const std::string rest = "//" + lines[i].substr(cut);
                lines[i].erase(lines[i].find_last_not_of(' ', cut) + 1);
                // The rest flows into the next comment line if that is plain running text. One
                // indented further keeps its shape, and the rest gets a line of its own, which the
                // loop then examines in turn.
                if (i + 1 < lines.size() && lines[i + 1].starts_with("// ") && lines[i + 1][3] != ' ') {
                    lines[i + 1].replace(0, 2, rest);
                } else {
                    lines.insert(lines.begin() + long(i) + 1, rest);
                }
            }
            NewLine(lines[i].empty() ? 0 : indent);
            _text += lines[i];
        }
    }

    // `after`: the width of the comma and brackets that follow it in its last line.
    void WriteValue(const Node& node, size_t indent, size_t after) {
        // A word without a key is written even where it is too long, since no other line would
        // give it more room.
        if (Fits(node, after) || (node.kind == Node::Kind::Word && node.key.empty())) {
            _text += *InOneLine(node);
        } else if (node.kind == Node::Kind::Word) {
            _text += node.key + ":";
            NewLine(indent + Step);
            _text += node.word;
        } else {
            WriteBroken(node, indent, after);
        }
    }

    void WriteBroken(const Node& node, size_t indent, size_t after) {
        const bool isObject = node.kind == Node::Kind::Object;
        const std::string closer = isObject ? "}" : "]";
        const bool closesBelow =
            !node.commentsAtEnd.empty() || (!node.parts.empty() && !node.parts.back().commentBeside.empty());
        _text += Key(node) + (isObject ? "{" : "[");
        bool isLineOpen = false;
        for (const Node& part : node.parts) {
            const bool isFirst = &part == &node.parts.front(), isLast = &part == &node.parts.back();
            // The last part must leave room for a blank and the closer besides what its parent
            // already needs: 2 inside the root, 4 one level deeper. If the closer goes to its own
            // line, nothing follows the part.
            const size_t behind = !isLast ? 1 : closesBelow ? 0 : after + 2;
            const bool joins =
                isFirst
                    ? node.key.empty()
                    : isLineOpen && !StandsAlone(part) &&
                          Fits(part, 1 + behind + Width(part.commentBeside) + !part.commentBeside.empty());
            // A part that stands alone also closes its line to the next one.
            isLineOpen = WritePart(part, indent + Step, behind, joins, isLast) && !StandsAlone(part);
        }
        WriteComments(node.commentsAtEnd, indent + Step);
        if (closesBelow) NewLine(indent);
        _text += closesBelow ? closer : " " + closer;
    }

    void WriteTableOfWords(const Node& node) {
        _text += "{";
        bool isLineOpen = false;
        for (const Node& part : node.parts) {
            const bool isLast = &part == &node.parts.back();
            // The 2 is the blank before the part and the comma behind it.
            const bool joins = isLineOpen && !part.beginsLine && Fits(part, 2);
            isLineOpen = WritePart(part, Step, !isLast, joins, isLast);
        }
        WriteComments(node.commentsAtEnd, Step);
        _text += "\n}";
    }

    // Answers whether another part may follow in its line.
    bool WritePart(const Node& part, size_t indent, size_t behind, bool joins, bool isLast) {
        if (joins && part.commentsAbove.empty()) {
            _text += ' ';
        } else {
            WriteComments(part.commentsAbove, indent);
            NewLine(indent);
        }
        // Must be measured before WriteValue, which moves the column.
        const bool fits = Fits(part, behind);
        WriteValue(part, indent, behind);
        // The comma goes before the comment, as a // comment would swallow it.
        if (!isLast) _text += ',';
        if (part.commentBeside.empty()) return fits;
        if (Column() + 1 + Width(part.commentBeside) <= LineWidth) {
            _text += ' ' + part.commentBeside;
        } else {
            WriteComments({part.commentBeside}, indent);
        }
        // Nothing may follow a comment in its line, or it would become part of it.
        return false;
    }

    std::string _text;
};

}

std::string Write(const Document& document) {
    // A comment that had to leave its line belongs to the next value from then on.
    return Writer().WriteDocument(Document::Read(Writer().WriteDocument(document)));
}
