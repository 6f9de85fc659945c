/*
 * Walks down the active objects from the renderer's own and draws the effects of each object
 * before those of its children, unless a canvas lies above.
 */
#include "engine/Effects/EffectRenderer.h"

#include "engine/Core/Describe.h"
#include "engine/Effects/Effect.h"
#include "engine/UI/Canvas.h"

namespace Engine {

static void DrawEffects(const SceneObject& object, Painter& painter) {
    if (!object.ActiveSelf()) return;
    for (Component* component : object.Components()) {
        Effect* effect = As<Effect>(component);
        if (effect != nullptr && effect->IsActiveAndEnabled()) effect->Draw(painter, effect->GetColor());
    }
    for (int i = 0; i < object.ChildCount(); i++) {
        const SceneObject& child = *object.Child(i);
        // Such a child is left out with all below it, as its own renderer draws them; otherwise
        // they would show twice.
        if (child.GetComponent<EffectRenderer>() == nullptr) DrawEffects(child, painter);
    }
}

void EffectRenderer::Draw(Painter& painter, const Camera*) {
    if (GetComponentInParent<Canvas>() == nullptr) DrawEffects(Owner(), painter);
}

DESCRIBE(EffectRenderer) {}

}
