#pragma once
#include "common/Progression/ProgressionSettings.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
struct Sprite;
class Text;
}

namespace Common {

// What a screen shows of one currency. Highlighted, its canvas is on.
class CurrencyUI : public Component {
    DESCRIBED(CurrencyUI, Component)
public:
    Common::CurrencyType CurrencyType = Common::CurrencyType::NONE;

    void ShowHighlight() { Highlight(true); }
    void HideHighlight() { Highlight(false); }

private:
    void Highlight(bool on);
};

// Chooses which of a screen's currencies are seen, or stand out.
class CurrencyUIOptions : public Component {
    DESCRIBED(CurrencyUIOptions, Component)
public:
    using Types = std::vector<CurrencyType>;

    void Show(CurrencyType currencyType) { Show(Types{currencyType}); }
    void Show(const Types& currencyTypes);
    void Highlight(CurrencyType currencyType) { Highlight(Types{currencyType}); }
    void Highlight(const Types& currencyTypes);
    void HideAll() { Show(Types()); }

private:
    std::vector<Ref<CurrencyUI>> _currencyUIs;
};

// The face of a button that buys: a price, and the picture of what it is paid with.
class PurchaseButtonDisplay : public Component {
    DESCRIBED(PurchaseButtonDisplay, Component)
public:
    void SetText(std::string text);
    void SetIcon(const Sprite* sprite); // none hides it

private:
    Ref<Image> _icon;
    Ref<Text> _text;
};

}
