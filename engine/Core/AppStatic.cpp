/*
 * Links each static into one list as it is constructed; ResetAll walks it, newest first.
 */
#include "engine/Core/AppStatic.h"

namespace Engine {

// Null before any constructor runs, whichever file a static stands in.
static constinit AppStaticBase* first = nullptr;

AppStaticBase::AppStaticBase() : _next(first) {
    first = this;
}

void AppStaticBase::ResetAll() {
    for (AppStaticBase* item = first; item != nullptr; item = item->_next) item->Reset();
}

}
