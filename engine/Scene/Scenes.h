#pragma once
#include "engine/Core/Event.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

enum class LoadMode { Single, Additive };
enum class LoadStatus { Pending, Succeeded, Failed };

// A loaded scene: a name and the objects without a parent. Scenes owns it.
class Scene final : public Object {
    DESCRIBED(Scene, Object)
public:
    const std::string& Name() const { return _name; }
    const std::vector<SceneObject*>& Roots() const { return _roots; }

private:
    friend class SceneObject;
    friend class Scenes;
    friend class Sight;
    friend class World;
    std::string _name;
    std::vector<SceneObject*> _roots;
};

// Loads scenes by key and knows which are there. A load or unload never completes inside the call, and every outcome is
// reported. There is always an active scene: new objects without a parent stand in it.
class Scenes {
public:
    // Single replaces everything but kept objects.
    using Done = std::function<void(LoadStatus status, Scene* scene)>;
    static void Load(std::string key, LoadMode mode, Done done = {});
    // Destroys the scene with its objects. Fails for a scene that is not loaded or is the last one.
    static void Unload(std::string key, std::function<void(LoadStatus)> done = {});
    static bool IsBusy(); // a load or unload is under way

    static Scene* Find(std::string_view name); // the loaded scene of that name
    static std::vector<Scene*> Loaded();
    static int Count();
    static Scene& Active();
    static void SetActive(Scene& scene);

    static Event<Scene*, Scene*>& ActiveChanged(); // from, to
    static Event<Scene*>& SceneLoaded();
    static Event<Scene*>& SceneUnloaded();

    // Everything goes, kept objects too, but for those listed.
    static void DestroyEverything(const std::vector<SceneObject*>& exceptions = {});

private:
    friend class SceneObject;
    friend class Sight;
    friend class World;
    static Scene& Kept();                  // home of objects that survive scene changes
    static std::vector<Scene*> Searched(); // loaded scenes and the kept ones
    static void RunPending();
    static void Reset();
    static void Remove(Scene& scene);
};

}
