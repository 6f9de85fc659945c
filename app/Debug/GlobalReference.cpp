/*
 * On creation, files the chosen component, or itself if none is set, in the map that Get searches.
 */
#include "app/Debug/GlobalReference.h"

#include "engine/Core/Describe.h"

namespace Snorb {

void GlobalReference::OnCreated() {
    (*_all)[name.empty() ? Owner().Name() : name] = component != nullptr ? component.Get() : this;
}

DESCRIBE(GlobalReference) {
    Field<&Self::name>();
    Field<&Self::component>();
}

}
