#pragma once
#include "common/Singletons/DataAssetExtensions.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"

namespace Common {

// Base of settings tables of which there is one, named after its class: content/tables/<Class>.json. Without
// that file all values are the defaults.
template <class T>
class SingletonDataAsset : public DataAsset {
public:
    static const T& Instance() {
        if (*_instance == nullptr) {
            const std::string& name = T::StaticType.Name();
            *_instance = Assets::Load<T>(name);
            if (*_instance == nullptr) {
                Log::Info("There is no tables/" + name + ".json: its default values are used.");
                *_instance = static_cast<T*>(&DataAssetExtensions::MakeDefault(T::StaticType));
            }
        }
        return **_instance;
    }

private:
    static inline AppStatic<Ref<T>> _instance;
};

}
