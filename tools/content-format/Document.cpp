/*
 * Turns JSON text with comments into a tree of nodes in one forward pass, keeping each word letter
 * for letter instead of converting it. ReadValue and ReadParts call each other, one level deeper
 * for each nested bracket. SkipGap stands between the words: it hangs a comment on the value just
 * read or leaves it in _comments, where the next value, the closing bracket or the end of the
 * document picks it up. The methods share _place, which only moves forward, and _beginsLine. The
 * first mistake ends the pass with a SyntaxError.
 */
#include "tools/content-format/Document.h"

#include <algorithm>
#include <utility>

namespace {

class Reader {
public:
    explicit Reader(std::string_view text) : _text(text) {}

    Document ReadDocument() {
        Document document;
        SkipGap(nullptr);
        ReadValue(document.root);
        SkipGap(nullptr);
        if (_place < _text.size()) Fail("expected the end of the file");
        document.commentsBelow = TakeClosingComments();
        std::vector<std::string>& above = document.root.commentsAbove;
        if (!above.empty() && above.front().empty()) above.erase(above.begin());
        return document;
    }

private:
    char Next() const { return _place < _text.size() ? _text[_place] : '\0'; }

    [[noreturn]] void Fail(const std::string& message) const {
        throw SyntaxError(message, 1 + int(std::count(_text.begin(), _text.begin() + long(_place), '\n')));
    }

    // Passes spaces and comments. A comment on the line of the value before belongs to that value.
    void SkipGap(Node* before) {
        for (int breaks = 0;;) {
            if (Next() == '\n') {
                _beginsLine = true;
                // Only the second line end in a row adds the empty entry, so five blank lines
                // become one.
                if (++breaks == 2) _comments.emplace_back();
            }
            if (Next() == '\n' || Next() == ' ' || Next() == '\t' || Next() == '\r') {
                _place++;
                continue;
            }
            if (Next() != '/') return;
            std::string comment = ReadComment();
            if (before != nullptr && !_beginsLine && before->commentBeside.empty()) {
                before->commentBeside = std::move(comment);
            } else {
                _comments.push_back(std::move(comment));
            }
            breaks = 0;
        }
    }

    std::string ReadComment() {
        const std::string_view rest = _text.substr(_place);
        if (!rest.starts_with("//") && !rest.starts_with("/*")) Fail("expected a comment");
        const bool isBlock = rest.starts_with("/*");
        const size_t end = rest.find(isBlock ? "*/" : "\n");
        if (isBlock && end == rest.npos) Fail("the comment does not end");
        // The line end after a // comment stays unread, so that SkipGap still counts it and sets
        // _beginsLine.
        const std::string_view comment = rest.substr(0, isBlock ? end + 2 : end);
        _place += comment.size();
        return std::string(comment.substr(0, comment.find_last_not_of(" \t\r") + 1));
    }

    std::vector<std::string> TakeClosingComments() {
        while (!_comments.empty() && _comments.back().empty()) _comments.pop_back();
        return std::exchange(_comments, {});
    }

    std::string ReadWord() {
        const size_t begin = _place;
        if (Next() == '"') {
            // A backslash takes the next character with it, so the middle quote of "a\"b" does not
            // end the text.
            for (_place++; Next() != '"'; _place += Next() == '\\' && _place + 1 < _text.size() ? 2 : 1) {
                if (Next() == '\n' || Next() == '\0') Fail("the text does not end");
            }
            _place++;
        } else {
            // A separator right at _place leaves the word empty, as at the second comma of [1,,2],
            // and that fails below.
            _place = std::min(_text.find_first_of(" \t\r\n,:[]{}/\"", _place), _text.size());
        }
        if (_place == begin) Fail("expected a value");
        return std::string(_text.substr(begin, _place - begin));
    }

    void ReadValue(Node& node) {
        // Comments between a key and its value are still waiting here too, so they end up above
        // the key.
        node.commentsAbove = std::exchange(_comments, {});
        if (Next() == '{' || Next() == '[') {
            ReadParts(node);
        } else {
            node.word = ReadWord();
        }
        _beginsLine = false;
    }

    void ReadParts(Node& node) {
        node.kind = Next() == '{' ? Node::Kind::Object : Node::Kind::List;
        const char closer = Next() == '{' ? '}' : ']';
        _place++;
        _beginsLine = false;
        SkipGap(nullptr);
        if (!_comments.empty() && _comments.front().empty()) _comments.erase(_comments.begin());
        while (Next() != closer) {
            Node& part = node.parts.emplace_back();
            // Must be noted before ReadKey and ReadValue, which change _beginsLine.
            part.beginsLine = _beginsLine;
            if (node.kind == Node::Kind::Object) ReadKey(part);
            ReadValue(part);
            SkipGap(&part);
            if (Next() == closer) break;
            if (Next() != ',') Fail(std::string("expected a comma or ") + closer);
            _place++;
            // A comment behind the comma still belongs to the part before it. The loop then tests
            // for the closer again, so a comma after the last part is accepted.
            SkipGap(&part);
        }
        _place++;
        node.commentsAtEnd = TakeClosingComments();
    }

    void ReadKey(Node& node) {
        if (Next() != '"') Fail("expected a name in quotes");
        node.key = ReadWord();
        SkipGap(nullptr);
        if (Next() != ':') Fail("expected a colon");
        _place++;
        SkipGap(nullptr);
    }

    std::string_view _text;
    size_t _place = 0;
    std::vector<std::string> _comments; // that wait for the next value
    bool _beginsLine = true;
};

}

Document Document::Read(std::string_view text) {
    return Reader(text).ReadDocument();
}
