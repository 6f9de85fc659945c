#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Assets.h"

namespace Common {

// Finds settings tables by the name of their class. The caller keeps what it got.
class DataAssetExtensions {
public:
    // The table of that name, or of the class's name where none is given. A missing one is none, or a new one
    // with its default values where the description says InstantiateDefault.
    template <class T>
    static T* LoadResource(std::string_view name = {}) {
        return static_cast<T*>(LoadResource(T::StaticType, name));
    }
    static DataAsset* LoadResource(const Type& type, std::string_view name);

    // A table that no file has filled. It lives to the end of the run.
    static DataAsset& MakeDefault(const Type& type);
};

}
