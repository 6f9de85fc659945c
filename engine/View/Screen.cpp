/*
 * Holds the screen's size and safe area per app, starting with 1080 by 1920 and the whole screen.
 */
#include "engine/View/Screen.h"

#include "engine/Core/AppStatic.h"

namespace Engine {

static AppStatic<Vector2> size{[] { return Vector2(1080, 1920); }};
static AppStatic<Rect> safeArea{[] { return Rect(0, 0, 1, 1); }};

Vector2 Screen::Size() {
    return *size;
}
void Screen::SetSize(Vector2 value) {
    *size = value;
}
Rect Screen::SafeArea() {
    return *safeArea;
}
void Screen::SetSafeArea(Rect shares) {
    *safeArea = shares;
}

}
