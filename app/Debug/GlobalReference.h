#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Component.h"

#include <map>

namespace Snorb {

// Makes a component of one scene known to others by a name. The latest of a name counts.
class GlobalReference : public Component {
    DESCRIBED(GlobalReference, Component)
public:
    // None where there is none of that name, or of another class.
    template <class T>
    static T* Get(std::string_view name) {
        const auto found = _all->find(name);
        return found != _all->end() ? As<T>(found->second.Get()) : nullptr;
    }

protected:
    void OnCreated() override;

private:
    static inline AppStatic<std::map<std::string, Ref<Component>, std::less<>>> _all;
    std::string name; // empty: that of the object
    Ref<Component> component;
};

}
