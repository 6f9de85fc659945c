#pragma once
// What nearly every source of the game reads first: the engine's core and what most screens use of it, which
// seldom change. Sources include what they use all the same.
#include "engine/Precompiled.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/Tween.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Event.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Tasks/Task.h"
#include "engine/Tasks/Wait.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/Time/DateTime.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/View/SpriteRenderer.h"

#include <deque>
#include <span>
#include <variant>

namespace Engine::Detail {

// Never called. What it uses is instantiated once, here, and not in each source: that is a third of their time.
inline void InstantiateTheUsual(Component& component) {
    const auto list = []<class T>(std::vector<T> values) {
        std::vector<T> others = values;
        others = values;
        others.push_back(values.front());
        others.push_back(T());
        others.erase(others.begin());
        values = std::move(others);
    };
    list(std::vector<std::string>{""});
    list(std::vector<int>{0});
    list(std::vector<Ref<SceneObject>>{});
    list(std::vector<std::vector<std::string>>{});
    const auto maybe = []<class T>(T value) {
        std::optional<T> one = value, other = one;
        other = one;
        other = value;
        one = std::move(other);
    };
    maybe(std::string());
    maybe(0);
    maybe(0.f);
    maybe(false);
    maybe(DateTime());
    std::map<std::string, std::string>()[""] = std::string("") + "" + std::to_string(0);
    std::map<std::string, int>()[""] = 0;
    std::set<std::string>().insert("");
    Event<> event;
    event.Add(component, [] {});
    event();
    std::function<void()>() = [] {};
    std::function<void(bool)>([](bool) {})(true);
    Format("", 0);
    Format("", 0.f, std::string());
    Format("", 0, std::string_view(), "");
}

}
