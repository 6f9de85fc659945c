/*
 * Draws the text it refers to as part of the layered world, and nothing while that text is unset
 * or inactive.
 */
#include "engine/View/WorldText.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Engine {

void WorldText::Draw(Painter& painter, const Camera*) {
    if (_text != nullptr && _text->IsActiveAndEnabled()) _text->Draw(painter, _text->GetColor());
}

DESCRIBE(WorldText) {
    Field<&Self::_text>("text");
}

}
