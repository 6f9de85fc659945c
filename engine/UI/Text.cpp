/*
 * Works out the string to show and passes it with a format to the layout that measures and draws
 * it. Setters only store values; Resolve looks the string up when it is needed and keeps it.
 * Measuring, drawing and letter effects all go through Layout, which brings the layout up to date
 * first.
 */
#include "engine/UI/Text.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Fonts.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Localisation/Localisation.h"

namespace Engine {

// A colour that nobody has set: that of the style is used.
static constexpr Color OfStyle(-1, -1, -1, 1);
// Only red is tested, so a change of alpha alone leaves a colour unset.
static bool IsSet(Color color) {
    return color.r >= 0;
}

Text::Text() : _outlineColor(OfStyle) {
    // The colour belongs to the base class, so it cannot stand in the initialiser list.
    color = OfStyle;
}
Text::~Text() = default;

void Text::SetText(std::string text) {
    _text = std::move(text);
    _localised = {};
    _isPlain = true;
    _isResolved = false;
}

void Text::SetText(LocalisedText text) {
    _localised = std::move(text);
    _isResolved = false;
}

// What arguments and variables fill: the text named by content until code sets another.
LocalisedText& Text::Reference() {
    // Content "@level_complete" becomes a reference to level_complete the first time; after that
    // _localised is no longer empty, and later calls add to the same one.
    if (_localised.IsEmpty() && !_isPlain && _text.starts_with('@'))
        _localised = LocalisedText(std::string_view(_text).substr(1));
    // Callers change the returned text after this flag is cleared, which works because nothing
    // resolves in between.
    _isResolved = false;
    return _localised;
}

void Text::SetArguments(std::vector<TextArgument> arguments) {
    Reference().SetArguments(std::move(arguments));
}

void Text::SetVariable(const std::string& name, int value) {
    Reference().SetVariable(name, value);
}

void Text::SetVariable(const std::string& name, bool value) {
    Reference().SetVariable(name, value);
}

// Looks the text up again when its source or the locale is another than before.
void Text::Resolve() const {
    // _localised is not compared here, so whoever changes it must clear _isResolved. A change of
    // _text or of the locale is noticed without the flag.
    if (_isResolved && _shownSource == _text && _shownLocale == Localisation::Locale()) return;
    _isResolved = true;
    _shownSource = _text;
    _shownLocale = Localisation::Locale();
    // A text set by code goes before the content. A lone "@" names nothing and is shown as it is.
    if (!_localised.IsEmpty()) {
        _shown = _localised.Text();
    } else if (!_isPlain && _text.size() > 1 && _text[0] == '@') {
        _shown = LocalisedText(std::string_view(_text).substr(1)).Text();
    } else {
        _shown = _text;
    }
}

const std::string& Text::GetText() const {
    Resolve();
    return _shown;
}

void Text::SetSizes(float minimum, float maximum) {
    _minimumSize = minimum;
    _maximumSize = maximum;
}

Color Text::GetColor() const {
    if (IsSet(color)) return color;
    const Color own = Fonts::Game().Style(_style).color;
    // An unset colour still carries a fade: a style alpha of 0.8 with an alpha of 0.5 here gives
    // 0.4.
    return own.WithAlpha(own.a * color.a);
}

Color Text::OutlineColor() const {
    return IsSet(_outlineColor) ? _outlineColor : Fonts::Game().Style(_style).outlineColor;
}
void Text::SetOutlineColor(Color value) {
    _outlineColor = value;
}

TextFormat Text::Format() const {
    TextFormat format;
    format.style = &Fonts::Game().Style(_style);
    format.size = _size;
    format.minimumSize = _minimumSize;
    format.maximumSize = _maximumSize;
    format.horizontal = _align;
    format.vertical = _verticalAlign;
    format.overflow = _end;
    format.wrap = _wraps;
    format.markup = _markup;
    format.lineSpacing = _lineSpacing;
    format.spacing = _spacing;
    // Who fades a text through its colour keeps the two tones of its style.
    const Color own = format.style->color;
    // Alpha is kept out of the format; Draw passes it on separately.
    if (IsSet(color) && color.WithAlpha(1) != own.WithAlpha(1)) format.color = color.WithAlpha(1);
    if (IsSet(_outlineColor)) format.outlineColor = _outlineColor;
    return format;
}

const TextLayout& Text::Layout() const {
    Resolve();
    if (_layout == nullptr) _layout = std::make_unique<TextLayout>(Fonts::Game(), &Sprites::Game());
    // Handing over everything on each call means that setters for size, style or alignment need no
    // flag of their own.
    _layout->Set(_shown, Format(), LocalRect());
    return *_layout;
}

float Text::CurrentSize() const {
    return Layout().Size();
}
Vector2 Text::PreferredSize(float width) const {
    return Layout().PreferredSize(width);
}
Rect Text::Bounds() const {
    return Layout().Bounds();
}
int Text::LinkAt(Vector3 world) const {
    return Layout().LinkAt(Owner().ToLocal(world));
}
const std::string& Text::LinkId(int link) const {
    return Layout().LinkId(link);
}

bool Text::HasChanged() const {
    return Layout().Version() != _rebuiltVersion;
}

void Text::Rebuild() {
    // Called for its effect: it creates _layout if there is none and gives it the current text
    // before the letters are set.
    Layout();
    _layout->Rebuild();
    // Noted after the rebuild, so that a version raised by the rebuild itself does not count as a
    // change in HasChanged.
    _rebuiltVersion = _layout->Version();
}

std::vector<TextLayout::Character>& Text::Characters() {
    Layout();
    return _layout->Characters();
}

void Text::Draw(Painter& painter, Color visible) {
    // White, because the letters get their colour from the format or the style; only the alpha of
    // visible is used.
    painter.Draw(Layout(), Owner().World(), {1, 1, 1, visible.a});
}

DESCRIBE(Text) {
    FoundOnOwnObject();
    Field<&Self::_text>("text");
    Field<&Self::_localised>("localised").isHidden = true;
    Field<&Self::_isPlain>("isPlain").isHidden = true;
    Field<&Self::_style>("style");
    Field<&Self::_size>("size");
    Field<&Self::_minimumSize>("minimumSize");
    Field<&Self::_maximumSize>("maximumSize");
    Field<&Self::_align>("align");
    Field<&Self::_verticalAlign>("verticalAlign");
    Field<&Self::_end>("end");
    Field<&Self::_wraps>("wraps");
    Field<&Self::_markup>("markup");
    Field<&Self::_lineSpacing>("lineSpacing");
    Field<&Self::_spacing>("spacing");
    Field<&Self::_outlineColor>("outlineColor");
}

}
