/*
 * Keeps the starting link for whoever asks later, and the event for links that come afterwards.
 */
#include "engine/App/LaunchLinks.h"

#include "engine/Core/AppStatic.h"

namespace Engine {

namespace {

AppStatic<std::string> first;
AppStatic<Event<std::string>> opened;

}

const std::string& LaunchLinks::First() {
    return *first;
}
void LaunchLinks::SetFirst(std::string url) {
    *first = std::move(url);
}
Event<std::string>& LaunchLinks::Opened() {
    return *opened;
}

}
