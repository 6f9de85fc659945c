#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"

namespace Common {

// Base of the interfaces through which the kit speaks to the game's larger services. Nobody may have taken
// the role yet, or ever: then Instance answers none, and the caller does without. The class that plays it
// says so with TakeRole, and LeaveRole when its object is destroyed.
template <class Interface>
class OptionalService {
public:
    static Interface* Instance() { return *_instance; }

    void TakeRole() { *_instance = static_cast<Interface*>(this); }
    void LeaveRole() {
        if (*_instance == this) *_instance = nullptr;
    }

protected:
    OptionalService() = default;
    virtual ~OptionalService() { LeaveRole(); }

private:
    static inline AppStatic<Interface*> _instance;
};

}
