#pragma once
#include "common/Singletons/SceneSingleton.h"
#include "engine/Assets/Asset.h"
#include "engine/View/RenderTexture.h"

namespace Engine {
class Camera;
}

namespace Snorb {

struct AnimatedCharacterObject {
    RECORD(AnimatedCharacterObject)
    std::string CharacterName;
    Ref<Engine::SceneObject> SceneObject; // the template of its figure
};

// The Snorbels that have an animated figure of their own.
class AnimatedCharactersLibraryDataAsset : public DataAsset {
    DESCRIBED(AnimatedCharactersLibraryDataAsset, DataAsset)
public:
    std::vector<AnimatedCharacterObject> CharacterLibrary;

    const AnimatedCharacterObject* GetAnimatedCharacterTemplate(std::string_view characterName) const;
};

// Films a character's animated template into a texture, each with a camera of its own. It keeps them to its end.
class SnorbRenderTextureManager : public SceneSingleton<SnorbRenderTextureManager> {
    DESCRIBED(SnorbRenderTextureManager, SceneSingleton<SnorbRenderTextureManager>)
public:
    RenderTexture* GetTextureOfCharacter(const std::string& characterName); // none without a template

protected:
    void OnCreated() override;

private:
    Vector3 snorbCameraOffset{0, 1.75f, 0}, instantiatedSnorbOffset{4, 0, 0};
    int renderTextureWidth = 256, renderTextureHeight = 256;
    Ref<AnimatedCharactersLibraryDataAsset> animatedCharactersLibraryDataAsset;
    Ref<Camera> _cameraTemplate;
    std::map<std::string, std::unique_ptr<RenderTexture>> _snorbTextures;
};

}
