#pragma once
#include "engine/Core/JsonForm.h"
#include "engine/Core/Object.h"

namespace Engine {

// For what only content sets.
inline void SetFields(Object& object, std::string_view json) {
    ReadRecord(object.GetType(), &object, Json::Parse(json));
}

}
