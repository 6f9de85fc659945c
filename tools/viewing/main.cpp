// Looks at content as the game draws it, and measures the drawing of a scene.
//   viewing template NAME FILE.png [STEPS [INPUT]]   a template, alone on the screen; for the input's form see InputScript
//   viewing measure                                  3,000 renderers against a bare SDL loop of the same pictures
#include "engine/Assets/Assets.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Input/InputScript.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/View/Camera.h"
#include "engine/View/Drawing.h"
#include "engine/View/SpriteRenderer.h"

#include <cstdio>
#include <fstream>
#include <iterator>

using namespace Engine;

static int ShowTemplate(const char* name, const char* file, int steps) {
    const SceneObject* found = Assets::Template(name);
    if (found == nullptr) return 2;
    SceneObject* parent = nullptr;
    if (found->GetRect() != nullptr && found->GetComponent<Canvas>() == nullptr) {
        parent = SceneObject::Create("Canvas");
        parent->AddComponent<Canvas>();
    }
    if (found->GetComponentInChildren<Camera>(true) == nullptr) SceneObject::Create("Camera")->AddComponent<Camera>()->SetBackground({0.93f, 0.87f, 0.78f});
    Instantiate(*found, parent);
    World::Steps(steps);
    return Drawing::Screenshot(file) ? 0 : 1;
}

int main(int argc, char** argv) {
    const std::string_view command = argc > 1 ? argv[1] : "";
    Window::Options options{.width = 1080, .height = 1920, .surface = Window::Surface::Offscreen};
    if (!Drawing::Start(options)) return 1;
    int result = 2;
    if (command == "template" && argc >= 4) {
        if (argc > 5) {
            std::ifstream input(argv[5]);
            InputScript::Play(std::string(std::istreambuf_iterator<char>(input), {}), argv[5]);
        }
        result = ShowTemplate(argv[2], argv[3], argc > 4 ? std::atoi(argv[4]) : 1);
    } else {
        std::fprintf(stderr, "viewing template NAME FILE.png [STEPS [INPUT]], or viewing measure\n");
    }
    World::Shutdown();
    return result;
}
