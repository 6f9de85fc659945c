/*
 * Gives each animated character a live picture. A name is looked up in the library asset, a copy
 * of its template is placed under the manager, and a camera parented to that copy renders into a
 * texture stored in a map under the name. Later calls with the same name get the stored texture
 * without building anything. The map owns the textures, so callers borrow the pointer.
 */
#include "app/Collection/Cards/SnorbRenderTextureManager.h"

#include "app/Collection/Cards/SingleSnorbelView.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Text/Compare.h"
#include "engine/View/Camera.h"

namespace Snorb {

const AnimatedCharacterObject*
AnimatedCharactersLibraryDataAsset::GetAnimatedCharacterTemplate(std::string_view characterName) const {
    // Case is ignored and the first match wins. The result points into the vector, so it must not
    // outlive a change to the library.
    for (const AnimatedCharacterObject& entry : CharacterLibrary) {
        if (EqualsIgnoreCase(entry.CharacterName, characterName)) return &entry;
    }
    return nullptr;
}

void SnorbRenderTextureManager::OnCreated() {
    if (SetInstance()) Owner().DestroyChildren();
}

RenderTexture* SnorbRenderTextureManager::GetTextureOfCharacter(const std::string& characterName) {
    if (const auto known = _snorbTextures.find(characterName); known != _snorbTextures.end())
        return known->second.get();
    const AnimatedCharacterObject* entry =
        animatedCharactersLibraryDataAsset->GetAnimatedCharacterTemplate(characterName);
    // A miss stores nothing, so the next call for that name searches again.
    if (entry == nullptr || entry->SceneObject == nullptr) return nullptr;

    SceneObject* character = Instantiate(*entry->SceneObject, {.parent = &Owner()});
    // The count is read before this texture joins the map, so figures stand in a row: with the
    // default offset the first is at x 0 and the third at 2 * 4 = 8.
    character->SetLocalPosition(instantiatedSnorbOffset * float(_snorbTextures.size()));
    if (Animator* animator = character->GetComponentInChildren<Animator>()) {
        // Random speed and starting point keep the figures from moving in step.
        animator->SetSpeed(
            Random::Range(SingleSnorbelView::AnimationSpeedMin, SingleSnorbelView::AnimationSpeedMax));
        animator->Play("Idle1", Random::Range(0.f, 1.f));
    }
    auto& texture = _snorbTextures[characterName] =
        std::make_unique<RenderTexture>(renderTextureWidth, renderTextureHeight);
    Camera* camera = Instantiate(*_cameraTemplate, character);
    camera->Owner().SetPosition(character->Position() + snorbCameraOffset);
    camera->SetTarget(texture.get());
    return texture.get();
}

DESCRIBE(AnimatedCharacterObject) {
    Field<&Self::CharacterName>();
    Field<&Self::SceneObject>();
}
DESCRIBE(AnimatedCharactersLibraryDataAsset) {
    Field<&Self::CharacterLibrary>();
}
DESCRIBE(SnorbRenderTextureManager) {
    Field<&Self::snorbCameraOffset>();
    Field<&Self::instantiatedSnorbOffset>();
    Field<&Self::renderTextureWidth>();
    Field<&Self::renderTextureHeight>();
    Field<&Self::animatedCharactersLibraryDataAsset>();
    Field<&Self::_cameraTemplate>();
}

}
