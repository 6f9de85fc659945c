/*
 * Calls the operations that content has bound to an event, passing the event's first argument as
 * Json to those without a constant one; the caller makes sure that bindings is not null.
 */
#include "engine/Core/Event.h"

#include "engine/Core/Binding.h"
#include "engine/Core/Log.h"

namespace Engine {

void EventBase::CallBindings(const Argument& argument) const {
    Json given;
    switch (argument.kind) {
    case Argument::None:
        break;
    case Argument::Flag:
        given = Json(argument.number != 0);
        break;
    case Argument::Whole:
        given = Json(int64_t(argument.number));
        break;
    case Argument::Number:
        given = Json(argument.number);
        break;
    case Argument::Text:
        given = Json(argument.text);
        break;
    }
    // Keeps the list alive, since an operation may destroy the event.
    const auto all = bindings;
    for (const Binding& binding : *all) {
        Object* target = binding.target;
        if (target == nullptr) continue;
        // An argument that does not fit is logged, and the remaining bindings still run.
        try {
            binding.operation->call(*target, binding.hasArgument ? binding.argument : given);
        } catch (const JsonError& error) {
            Log::Error("The argument of " + target->GetType().Name() + "." + binding.operation->name +
                       " does not fit: " + error.what());
        }
    }
}

}
