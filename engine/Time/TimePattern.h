#pragma once
#include <charconv>
#include <string>
#include <string_view>

namespace Engine {

// Walks over a pattern such as "dd/MM/yyyy h:mm tt" or "d\.hh\:mm\:ss", one token at a time: a run of the
// same letter, or one character that stands for itself. Shared by the date-times and the spans.
class TimePattern {
public:
    struct Token {
        char letter = 0; // 0: a literal
        int length = 0;
        char literal = 0;
    };

    TimePattern(std::string_view pattern, std::string_view letters) : _rest(pattern), _letters(letters) {}

    bool Next(Token& token) {
        while (!_rest.empty()) {
            const char c = _rest.front();
            if (c == '\'' || c == '"') {
                _rest.remove_prefix(1);
                _quote = _quote == 0 ? c : _quote == c ? 0 : _quote;
                continue;
            }
            if (_quote == 0 && c == '%') {
                _rest.remove_prefix(1);
                continue;
            }
            if (_quote == 0 && c == '\\' && _rest.size() > 1) {
                token = {0, 1, _rest[1]};
                _rest.remove_prefix(2);
                return true;
            }
            if (_quote != 0 || _letters.find(c) == _letters.npos) {
                token = {0, 1, c};
                _rest.remove_prefix(1);
                return true;
            }
            const auto end = std::min(_rest.find_first_not_of(c), _rest.size());
            token = {c, static_cast<int>(end), 0};
            _rest.remove_prefix(end);
            return true;
        }
        return false;
    }

    static std::string Padded(std::int64_t number, int width) {
        std::string digits = std::to_string(number);
        if (static_cast<int>(digits.size()) < width) digits.insert(0, width - digits.size(), '0');
        return digits;
    }

    // The first digits of a second's fraction in 100 ns; a run of F leaves out the zeros at the end.
    static std::string Fraction(int hundredNanoseconds, Token token) {
        std::string digits = Padded(hundredNanoseconds, 7).substr(0, std::min(token.length, 7));
        while (token.letter == 'F' && digits.ends_with('0')) digits.pop_back();
        return digits;
    }

    // Takes between least and most digits off the front of the text.
    static bool TakeNumber(std::string_view& text, int least, int most, int& number) {
        int length = 0;
        number = 0;
        while (length < most && length < static_cast<int>(text.size()) && text[length] >= '0' &&
               text[length] <= '9') {
            number = number * 10 + (text[length++] - '0');
        }
        text.remove_prefix(length);
        return length >= least;
    }

    static bool TakeFraction(std::string_view& text, Token token, int& hundredNanoseconds) {
        const std::size_t before = text.size();
        const int most = std::min(token.length, 7);
        if (!TakeNumber(text, token.letter == 'F' ? 0 : most, most, hundredNanoseconds)) return false;
        for (std::size_t i = before - text.size(); i < 7; i++) hundredNanoseconds *= 10;
        return true;
    }

private:
    std::string_view _rest;
    std::string_view _letters;
    char _quote = 0;
};

}
