#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// A JSON value as its author wrote it: the very letters of its numbers and texts, and the comments round it.
struct Node {
    enum class Kind { Word, List, Object };

    Kind kind = Kind::Word;
    std::string key;  // with its quotes; empty in a list
    std::string word; // a number, a text with its quotes, true, false or null
    std::vector<Node> parts;

    std::vector<std::string> commentsAbove; // an empty one is a blank line
    std::string commentBeside;
    std::vector<std::string> commentsAtEnd; // after its last part
    bool beginsLine = false;
};

struct SyntaxError : std::runtime_error {
    SyntaxError(const std::string& message, int line) : std::runtime_error(message), line(line) {}
    int line;
};

struct Document {
    // Throws SyntaxError.
    static Document Read(std::string_view text);

    Node root;
    std::vector<std::string> commentsBelow;
};
