/*
 * Keeps a line of UTF-8 text with a caret counted in bytes, and lets typed letters and keys change
 * both during an edit. Typing, erasing and SetText all meet in Change, which cuts the text to the
 * limit, places the caret, redraws and tells the listeners last. The edit begins in OnSelected and
 * ends in OnDeselected; Activate, Deactivate and the keys only ask PointerEvents for another
 * selection. The caret must stand between letters, never inside one, so it moves by Before and
 * After.
 */
#include "engine/UI/Widgets/TextField.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Markup.h"
#include "engine/Input/Input.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Text.h"

namespace Engine {

namespace {

constexpr int BlinkSteps = 32;
constexpr std::string_view Dot = "\u2022";

// Counts letters with their accents as one, as players do.
int CountLetters(std::string_view text) {
    int count = 0;
    for (size_t place = 0; place < text.size();) count += !IsMark(NextLetter(text, place));
    return count;
}

std::string WithoutControls(std::string_view text) {
    std::string result;
    for (const char c : text) {
        // Where char is signed, the bytes of letters beyond ASCII are negative; without the cast
        // they would be dropped as controls.
        if (uint8_t(c) >= 32 && c != 127) result += c;
    }
    return result;
}

}

void TextField::OnCreated() {
    if (_label != nullptr && _label->Owner().GetRect() != nullptr) {
        // Read before Show, since PlaceCaret moves the label relative to this start.
        _labelStart = _label->Owner().GetRect()->AnchoredPosition().x;
    }
    _place = _text.size();
    Show();
}

// Steps over one letter and the marks behind it. For "e", a combining accent of two bytes and "a",
// After(0) is 3: the "a" is read too, but place stays before it.
size_t TextField::After(size_t place) const {
    if (place >= _text.size()) return _text.size();
    NextLetter(_text, place);
    for (size_t next = place; next < _text.size(); place = next) {
        if (!IsMark(NextLetter(_text, next))) break;
    }
    return place;
}

// Walks from the start, as marks belong to the letter before them. In "abc" the letter before 2
// begins at 1; before 0 there is only 0. The place must not lie beyond the end, where After stands
// still and the walk would not finish.
size_t TextField::Before(size_t place) const {
    size_t before = 0;
    for (size_t next = After(0); next < place; next = After(next)) before = next;
    return before;
}

void TextField::SetText(std::string text) {
    text = WithoutControls(text);
    if (text == _text) return;
    // Taken before the move: the order in which arguments are evaluated is not fixed, so the text
    // might be empty by then.
    const size_t end = text.size();
    Change(std::move(text), end);
}

void TextField::Change(std::string text, size_t caret) {
    if (text == _text) return;
    _text = std::move(text);
    if (_limit > 0) {
        size_t end = 0;
        // Cuts by whole letters, so that no accent is parted from its letter.
        for (int i = 0; i < _limit && end < _text.size(); i++) end = After(end);
        _text.resize(end);
    }
    _place = std::min(caret, _text.size());
    Show();
    // A copy, because a listener may call SetText and so change _text while it still reads its
    // argument.
    changed(std::string(_text));
}

void TextField::Type(const std::string& letters) {
    std::string typed = WithoutControls(letters);
    // What does not fit is left out at the caret, not at the end of what was there.
    while (_limit > 0 && !typed.empty() && CountLetters(_text + typed) > _limit) {
        do {
            const uint8_t last = uint8_t(typed.back());
            typed.pop_back();
            // Bytes of the form 10xxxxxx continue a letter, so they go together with the one that
            // began it: all three of a euro sign leave in one round.
            if ((last & 0xC0) != 0x80) break; // the first byte of a letter
        } while (!typed.empty());
    }
    if (typed.empty()) return;
    std::string text = _text;
    text.insert(_place, typed);
    Change(std::move(text), _place + typed.size());
}

// Nothing happens where from equals to, as with Delete at the end of the text: Change finds it
// unaltered.
void TextField::Erase(size_t from, size_t to) {
    std::string text = _text;
    text.erase(from, to - from);
    Change(std::move(text), from);
}

// ---- editing

void TextField::Activate() {
    if (IsInteractable()) PointerEvents::Select(&Owner());
}

void TextField::Deactivate() {
    if (IsSelected()) PointerEvents::Select(nullptr);
}

void TextField::OnPointerClick(PointerEvent& event) {
    _place = _text.size();
    Show();
}

void TextField::OnSelected() {
    if (!IsInteractable()) return;
    _isEditing = true;
    _isCancelled = false;
    _textBefore = _text;
    _place = _text.size();
    Input::SetTextWanted(true);
    Show();
    selected();
}

void TextField::OnDeselected() {
    // Cleared first, so that a second call does nothing, Show hides the caret and the listeners
    // find the edit ended.
    if (!std::exchange(_isEditing, false)) return;
    Input::SetTextWanted(false);
    // If this alters the text, changed is heard before endEdit, which then carries the old text.
    if (_isCancelled) SetText(_textBefore);
    Show();
    endEdit(std::string(_text));
    deselected();
}

void TextField::OnKeys() {
    if (!_isEditing) return;
    if (!IsInteractable()) return Deactivate();
    const size_t before = _place;
    if (!Input::TypedText().empty()) Type(Input::TypedText());
    if (Input::WentDown(Key::Backspace) && _place > 0) Erase(Before(_place), _place);
    if (Input::WentDown(Key::Delete)) Erase(_place, After(_place));
    if (Input::WentDown(Key::Left)) _place = Before(_place);
    if (Input::WentDown(Key::Right)) _place = After(_place);
    if (Input::WentDown(Key::Home)) _place = 0;
    if (Input::WentDown(Key::End)) _place = _text.size();
    // Edits have restarted the blinking through Show; this does it for moves that leave the text
    // alone.
    if (_place != before) _blink = 0;

    // Set before Deactivate, since OnDeselected decides by it whether the old text comes back.
    _isCancelled = Input::WentDown(Key::Back);
    if (!_isCancelled && !Input::WentDown(Key::Enter)) return;
    Input::Consume(Key::Back);
    Input::Consume(Key::Enter);
    Deactivate();
    if (!_isCancelled) submitted();
}

// ---- what is seen

void TextField::Show() {
    _blink = 0;
    if (_placeholder != nullptr) _placeholder->SetActive(_text.empty());
    if (_caret != nullptr) _caret->SetActive(_isEditing);
    if (_label == nullptr) return;
    std::string shown = _text;
    if (_isPassword) {
        shown.clear();
        for (int i = CountLetters(_text); i > 0; i--) shown += Dot;
    }
    _label->SetText(std::move(shown));
    PlaceCaret();
}

void TextField::OnLateFrame() {
    if (!_isEditing || _caret == nullptr) return;
    // Shown for 32 calls and hidden for the next 32. Show sets the count to 0, so the caret is
    // visible right after an edit.
    _caret->SetActive(_blink++ / BlinkSteps % 2 == 0);
    PlaceCaret();
}

// Long texts move so that the caret stays in the field.
void TextField::PlaceCaret() {
    UIRect* rect = _label->Owner().GetRect();
    if (_caret == nullptr || rect == nullptr) return;
    // The label's places are bytes of what it shows. Behind two hidden letters the caret is at 6,
    // as a dot takes three bytes, however many the letters themselves take.
    const size_t place = _isPassword ? size_t(CountLetters(_text.substr(0, _place))) * Dot.size() : _place;
    const Rect room = rect->LocalRect();
    float x = _text.empty() ? room.x : _label->Bounds().x;
    for (const TextLayout::Character& letter : _label->Characters()) {
        if (letter.place < place) x = letter.corners[2].x;
    }
    Vector3 position = _caret->LocalPosition();
    position.x = x;
    _caret->SetLocalPosition(position);
    // With the room ending at 300 and the caret at 340, the label goes 40 to the left of its
    // start. It is reckoned from _labelStart, so repeated calls don't add up, and without an edit
    // the label returns there.
    const float overflow = _isEditing ? std::max(x - room.Right(), 0.0f) : 0;
    rect->SetAnchoredPosition({_labelStart - overflow, rect->AnchoredPosition().y});
}

DESCRIBE(TextField) {
    Field<&Self::_text>("text");
    Field<&Self::_limit>("limit");
    Field<&Self::_isPassword>("password");
    Field<&Self::_label>("label");
    Field<&Self::_placeholder>("placeholder");
    Field<&Self::_caret>("caret");
    Field<&Self::changed>();
    Field<&Self::endEdit>();
    Field<&Self::selected>();
    Field<&Self::deselected>();
    Field<&Self::submitted>();
    Operation<&Self::SetText>();
    Operation<&Self::Activate>();
}

}
