#pragma once
#include "engine/Scene/Component.h"

namespace Engine {
class CanvasGroup;
class Image;
struct ProductMetadata;
struct Sprite;
class Text;
}

namespace Local {

using namespace Engine;

// The practice store's own screen, which rises over the game: the product, its price, and that no money is taken.
class PurchaseSheet : public Component {
    DESCRIBED(PurchaseSheet, Component)
public:
    // Ends when the player has answered and the sheet has gone down again.
    Routine Ask(const ProductMetadata& product, const Sprite* picture, bool& isAgreed);
    void Answer(bool agrees);

private:
    void SetRisen(float share);

    Ref<CanvasGroup> _dim, _panel;
    Ref<Image> _picture;
    Ref<Text> _title, _description, _price;
    std::optional<bool> _answer;
};

}
