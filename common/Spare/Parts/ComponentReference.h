#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Tasks/Task.h"

namespace Common {

// Names a template that carries a T, and counts the copies that were made of it and not yet released.
template <class T>
class ComponentReference {
public:
    using Handle = Task<Ref<T>>;

    explicit ComponentReference(std::string path) : _path(std::move(path)) {}

    // In world space the copy keeps the template's placement as one in the world, else as one under the
    // parent.
    Handle InstantiateAsync(SceneObject* parent = nullptr, bool instantiateInWorldSpace = false) {
        CopyOptions options{.parent = parent};
        if (instantiateInWorldSpace) {
            if (const SceneObject* source = Assets::Template(_path))
                options.position = source->LocalPosition();
        }
        return Make(options, {});
    }
    Handle InstantiateAsync(Vector3 position, Quaternion rotation, SceneObject* parent = nullptr) {
        return Make({.parent = parent, .position = position}, rotation);
    }

    // Destroys the copy. A copy that is gone already is an error and counts no more.
    void Release(const Handle& handle) {
        if (!handle.IsCompleted() || !handle.Result()) {
            Log::Error("[ComponentReference] Attempted to release a handle that was not valid");
            return;
        }
        handle.Result()->Owner().Destroy();
        _numReferences--;
    }

    int NumReferences() const { return _numReferences; }
    static bool ValidateAsset(const SceneObject& object) { return object.GetComponent<T>() != nullptr; }

private:
    Handle Make(CopyOptions options, std::optional<Quaternion> rotation) {
        const SceneObject* source = Assets::Template(_path);
        if (source == nullptr || !ValidateAsset(*source))
            throw std::runtime_error("There is no such template: " + _path);
        SceneObject* copy = Instantiate(*source, options);
        if (rotation) copy->SetRotation(*rotation);
        _numReferences++;
        co_return copy->GetComponent<T>();
    }

    std::string _path;
    int _numReferences = 0;
};

}
