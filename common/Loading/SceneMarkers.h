#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// What stands here helps testers to cheat: players never see it.
class DestroyOnCheatsDisabled : public Component {
    DESCRIBED(DestroyOnCheatsDisabled, Component)
protected:
    void OnCreated() override;
};

// What stands here helps those who build the scene: it is gone when the scene is played.
class EditorOnlySceneObject : public Component {
    DESCRIBED(EditorOnlySceneObject, Component)
protected:
    void OnCreated() override { Owner().Destroy(); }
};

}
