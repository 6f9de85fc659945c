#pragma once
#include "common/Singletons/InitializableSceneComponent.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"

namespace Common {

// Base of managers of which one lives at a time, for the whole run: the first one wins, and a later one
// destroys its own object. A class whose description says InstantiateDefault is made when it is first asked
// for.
//
//   class IconManager : public SceneSingleton<IconManager> {
//       DESCRIBED(IconManager, SceneSingleton<IconManager>)
//
// Those that follow another rule keep an InstanceSlot.
template <class T>
class SceneSingleton : public InitializableSceneComponent {
public:
    // None, and a warning, when there is none.
    static T* Instance() {
        if (T* instance = *_instance) return instance;
        if (T::StaticType.MadeOnDemand()) {
            if (!*_isOver && !World::IsQuitting())
                *_instance = SceneObject::Create()->template AddComponent<T>();
            return *_instance;
        }
        Log::Warning(Format("{0} Instance is null", T::StaticType.FullName()));
        return nullptr;
    }
    // Makes and logs nothing.
    static bool Exists() { return *_instance != nullptr; }

    bool Initialized() override { return Instance() != nullptr; }

protected:
    virtual bool KeepAcrossScenes() const { return true; }

    // False for one that came too late: its object is gone then, and its own set-up must not run.
    bool SetInstance() {
        T* self = static_cast<T*>(this);
        if (*_instance != nullptr && *_instance != self) {
            Owner().Destroy();
            return false;
        }
        *_instance = self;
        if (KeepAcrossScenes()) Owner().KeepAcrossScenes();
        return true;
    }

    void OnCreated() override { SetInstance(); }

    void OnDestroyed() override {
        if (*_instance != static_cast<T*>(this)) return;
        *_instance = nullptr;
        // The run ends: who asks for it now does not bring it back.
        if (KeepAcrossScenes()) *_isOver = true;
    }

private:
    static inline AppStatic<Ref<T>> _instance;
    static inline AppStatic<bool> _isOver;
};

}
