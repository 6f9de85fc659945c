#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"

namespace Common {

// The lighter base of single components: the instance is looked up in the loaded scenes when it is first
// asked for, and does not outlive its scene unless the class itself sees to it.
template <class T>
class SingletonComponent : public Component {
public:
    static T* Instance() {
        if (*_instance == nullptr) *_instance = World::Find<T>();
        if (*_instance == nullptr) {
            Log::Warning(Format("[SingletonComponent] Returning null instance for component of type {0}.",
                                T::StaticType.FullName()));
        }
        return *_instance;
    }
    // Neither searches nor logs.
    static bool Exists() { return *_instance != nullptr; }

    // False for one that came too late; its object is gone then.
    bool SetInstance() {
        T* own = GetComponent<T>();
        if (*_instance != nullptr && *_instance != own) {
            Log::Warning("[SingletonComponent] Instance already set for type " + T::StaticType.FullName());
            Owner().Destroy();
            return false;
        }
        *_instance = own;
        return true;
    }

protected:
    void OnCreated() override { SetInstance(); }

private:
    static inline AppStatic<Ref<T>> _instance;
};

}
