#pragma once
#include "engine/Scene/SceneObject.h"

namespace Engine {

// Copies object trees: creates everything first, then copies the described fields, and points references inside the
// tree at the copies. Used by Instantiate and, for templates inside templates, by the loader.
class Copier {
public:
    // The copy is asleep and stands nowhere yet.
    SceneObject* Copy(const SceneObject& source);
    // Of a record or an asset, which belongs to no tree. None for one that can't be made.
    Object* CopyAlone(const Object& source);
    // Hands the fields of a component to the one that takes its place, as far as that has them, and points the
    // references of the tree at the heir.
    void Bequeath(const Component& old, Component& heir, SceneObject& tree);

private:
    SceneObject* CopyObject(const SceneObject& source);
    void CopyFields(const Object& from, Object& to);
    void CopyRecord(const Type& type, const void* from, void* to);
    void CopyValue(const ValueType& type, const void* from, void* to);
    void Remap(const ValueType& type, void* value);
    void Remember(const Object& source, Object& copy);
    Object* CopyOf(const Object& source) const;

    std::vector<std::pair<const Object*, Object*>> _copies;
};

}
