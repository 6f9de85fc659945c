/*
 * Builds widgets from template text on the test screen and gives access to their parts by path.
 * Make has to come first, since Part and TextOf look below the object it made last.
 */
#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/UI/Text.h"
#include "tests/engine/UI/ScreenFixture.h"

// A screen on which widgets are made from the text of a template.
class WidgetTest : public Engine::ScreenTest {
protected:
    template <class T>
    T& Make(const std::string& text) {
        const std::unique_ptr<Engine::SceneObject> source(Engine::ObjectLoader::ReadTemplate(text, "test"));
        // The copy hangs on the canvas and gets one step to start before the test sees it.
        made = Engine::Instantiate(*source, {.parent = canvas});
        Steps(1);
        // The widget may sit on a child, active or not. The template must contain one, as the
        // result is used without a check.
        return *made->GetComponentInChildren<T>(true);
    }
    Engine::SceneObject& Part(const char* path) const { return *made->FindChild(path); }
    std::string TextOf(const char* path) const { return Part(path).GetComponent<Engine::Text>()->GetText(); }
    static void Steps(int count) {
        while (count-- > 0) Engine::World::Step();
    }

    Engine::SceneObject* made = nullptr;
};
