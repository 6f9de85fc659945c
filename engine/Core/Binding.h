#pragma once
#include "engine/Core/Event.h"
#include "engine/Core/Json.h"
#include "engine/Core/Type.h"

namespace Engine {

// One listener that content has bound to an event: an operation of some object, with a constant argument where the
// file names one.
struct Binding {
    Ref<Object> target;
    const Operation* operation = nullptr;
    bool hasArgument = false;
    Json argument;
};

}
