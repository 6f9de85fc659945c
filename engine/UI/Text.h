#pragma once
#include "engine/Graphics/TextLayout.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/UI/Graphic.h"

namespace Engine {

// A text on a canvas; with a WorldText beside it, in the world. In content "@level_complete" or
// "@Shop/free_offer" names a text of the selected locale; it follows the locale. What code sets as a plain
// text is shown as it is.
class Text : public Graphic {
    DESCRIBED(Text, Graphic)
public:
    Text();
    ~Text() override;

    // What is shown, in the selected locale, with its tags.
    const std::string& GetText() const;
    void SetText(std::string text);
    void SetText(LocalisedText text);
    // These fill the places of a localised text.
    void SetArguments(std::vector<TextArgument> arguments);
    void SetVariable(const std::string& name, int value);
    void SetVariable(const std::string& name, bool value);

    const std::string& Style() const { return _style; }
    void SetStyle(std::string style) { _style = std::move(style); }
    float Size() const { return _size; } // 0: that of the style
    void SetSize(float size) { _size = size; }
    float CurrentSize() const;
    // With a maximum the text takes the largest size that fits.
    float MinimumSize() const { return _minimumSize; }
    float MaximumSize() const { return _maximumSize; }
    void SetSizes(float minimum, float maximum);
    // Until a colour is set, that of the style.
    Color GetColor() const override;
    Color OutlineColor() const;
    void SetOutlineColor(Color color);

    // The room it takes when its lines may be so wide (0: as wide as they like).
    Vector2 PreferredSize(float width = 0) const;
    Rect Bounds() const; // round all letters, in the object's units
    // The link under a world place, counted from 0; -1 is none.
    int LinkAt(Vector3 world) const;
    const std::string& LinkId(int link) const;

    // For effects that move single letters: when the text has changed since its letters were set, they set
    // them anew and move them then. Until the next change they stay where they were put.
    bool HasChanged() const;
    void Rebuild();
    std::vector<TextLayout::Character>& Characters();

    void Draw(Painter& painter, Color visible) override;

private:
    LocalisedText& Reference();
    TextFormat Format() const;
    const TextLayout& Layout() const;
    void Resolve() const;

    std::string _text;
    LocalisedText _localised; // set by code
    bool _isPlain = false;    // "@" means itself
    std::string _style = "Body";
    float _size = 0, _minimumSize = 0, _maximumSize = 0;
    HorizontalAlign _align = HorizontalAlign::Center;
    VerticalAlign _verticalAlign = VerticalAlign::Middle;
    TextOverflow _end = TextOverflow::Visible;
    bool _wraps = true, _markup = true;
    float _lineSpacing = 1, _spacing = 0;
    Color _outlineColor;

    mutable std::string _shown, _shownSource, _shownLocale;
    mutable bool _isResolved = false;
    mutable std::unique_ptr<TextLayout> _layout;
    int _rebuiltVersion = 0; // that effects have seen
};

}
