/*
 * Keeps the loaded scenes and works off requests to load or unload them. Load and Unload merely
 * queue; RunPending takes the queue and serves it in order, while SetActive works at once. A load
 * builds its objects first, then adds the scene, removes the old ones if asked to, and wakes the
 * new objects last. Remove needs a second scene to hand the active role to, which is why the last
 * one can't be unloaded. The kept scene stands outside the list, so Find, Loaded and Count pass it
 * over and Searched adds it.
 */
#include "engine/Scene/Scenes.h"

#include "engine/Assets/ObjectLoader.h"
#include "engine/Container/Installer.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"

namespace Engine {

namespace {

// A load or an unload waiting for RunPending; the mode has no meaning for an unload.
struct Request {
    bool isLoad;
    std::string key;
    LoadMode mode = LoadMode::Single;
    Scenes::Done done;
};

struct State {
    std::vector<std::unique_ptr<Scene>> scenes;
    std::unique_ptr<Scene> kept;
    // Points into scenes, or is null until a scene has been made active.
    Scene* active = nullptr;
    std::vector<Request> requests;
    // The queue is swapped out while it is worked off, so IsBusy can't tell from it alone.
    bool isRunning = false;
    Event<Scene*, Scene*> activeChanged;
    Event<Scene*> loaded, unloaded;
};

AppStatic<State> state;

}

void Scenes::Load(std::string key, LoadMode mode, Done done) {
    state->requests.push_back({true, std::move(key), mode, std::move(done)});
}

void Scenes::Unload(std::string key, std::function<void(LoadStatus)> done) {
    // The wrapper drops the scene and checks for an empty callback, so RunPending can call done of
    // an unload without asking.
    state->requests.push_back(
        {false, std::move(key), {}, [done = std::move(done)](LoadStatus status, Scene*) {
             if (done) done(status);
         }});
}

bool Scenes::IsBusy() {
    return !state->requests.empty() || state->isRunning;
}

Scene* Scenes::Find(std::string_view name) {
    for (const auto& scene : state->scenes) {
        // Names need not be unique, as a key can be loaded twice; the one loaded earlier is found.
        if (scene->_name == name) return scene.get();
    }
    return nullptr;
}

std::vector<Scene*> Scenes::Loaded() {
    std::vector<Scene*> all;
    for (const auto& scene : state->scenes) all.push_back(scene.get());
    return all;
}

int Scenes::Count() {
    return int(state->scenes.size());
}

Scene& Scenes::Active() {
    if (state->active == nullptr) {
        // Makes a scene without a name when none is active, so objects can be created before
        // anything is loaded. ActiveChanged is not raised for it.
        state->scenes.push_back(std::make_unique<Scene>());
        state->active = state->scenes.back().get();
    }
    return *state->active;
}

void Scenes::SetActive(Scene& scene) {
    Scene* before = state->active;
    if (before == &scene) return;
    state->active = &scene;
    // Raised after the change, so listeners already get the new scene from Active. The former one
    // is null if there was none.
    state->activeChanged(before, &scene);
}

Event<Scene*, Scene*>& Scenes::ActiveChanged() {
    return state->activeChanged;
}
Event<Scene*>& Scenes::SceneLoaded() {
    return state->loaded;
}
Event<Scene*>& Scenes::SceneUnloaded() {
    return state->unloaded;
}

Scene& Scenes::Kept() {
    if (state->kept == nullptr) state->kept = std::make_unique<Scene>();
    return *state->kept;
}

std::vector<Scene*> Scenes::Searched() {
    std::vector<Scene*> all = Loaded();
    all.insert(all.begin(), &Kept());
    return all;
}

// Needs another scene in the list if this one is active. RunPending sees to that by counting
// before an unload, and by adding the new scene before it removes old ones.
void Scenes::Remove(Scene& scene) {
    // First, so that what its objects leave behind has a home.
    if (state->active == &scene) {
        const auto other = std::find_if(state->scenes.begin(), state->scenes.end(),
                                        [&scene](const auto& s) { return s.get() != &scene; });
        SetActive(**other);
    }
    // Goes over a copy, as Destroy takes each root out of the scene's list.
    for (SceneObject* root : std::vector(scene._roots)) root->Destroy();
    const auto isIt = [&scene](const auto& other) { return other.get() == &scene; };
    const auto found = std::find_if(state->scenes.begin(), state->scenes.end(), isIt);
    // Taken out of the list but held to the end of the function, so listeners of SceneUnloaded can
    // still use the scene while Find no longer returns it.
    const std::unique_ptr<Scene> gone = std::move(*found);
    state->scenes.erase(found);
    state->unloaded(&scene);
}

// Called as a step begins. What a callback asks for waits for the next one.
void Scenes::RunPending() {
    std::vector<Request> requests;
    requests.swap(state->requests);
    state->isRunning = true;
    for (const Request& request : requests) {
        if (!request.isLoad) {
            Scene* scene = Find(request.key);
            const bool works = scene != nullptr && state->scenes.size() > 1;
            if (works) {
                Remove(*scene);
            } else {
                Log::Error("Can't unload the scene " + request.key +
                           (scene == nullptr ? ": it is not loaded" : ": it is the last one"));
            }
            request.done(works ? LoadStatus::Succeeded : LoadStatus::Failed, nullptr);
            continue;
        }
        std::vector<SceneObject*> roots;
        try {
            // Built before anything is changed, so content that can't be loaded leaves the present
            // scenes standing and the queue goes on.
            roots = ObjectLoader::LoadScene(request.key);
        } catch (const ContentError& error) {
            Log::Error("Can't load the scene " + request.key + ": " + error.what());
            if (request.done) request.done(LoadStatus::Failed, nullptr);
            continue;
        }
        // Gathered before the new scene joins the list, else that would be removed along with the
        // others.
        std::vector<Scene*> before = request.mode == LoadMode::Single ? Loaded() : std::vector<Scene*>();
        state->scenes.push_back(std::make_unique<Scene>());
        Scene& scene = *state->scenes.back();
        scene._name = request.key;
        // Before the old scenes go, so that objects created without a parent by their last hooks
        // land in the new one.
        if (request.mode == LoadMode::Single) SetActive(scene);
        for (Scene* old : before) Remove(*old);
        for (SceneObject* root : roots) {
            // Must come before the hooks run, since RefreshActive treats whatever is asleep as
            // inactive.
            root->VisitTree([](SceneObject& object) { object._asleep = false; });
            root->Enter(nullptr, &scene);
            if (root->GetRect() != nullptr) World::ReportResize(*root);
        }
        Installer::Prepare(roots);
        // With all roots in one call, the created hooks of the whole scene run before the first
        // enabled one, and each root already stands in the scene. Refreshing root by root would
        // mix the two.
        SceneObject::WakeUp(roots);
        state->loaded(&scene);
        if (request.done) request.done(LoadStatus::Succeeded, &scene);
    }
    state->isRunning = false;
}

void Scenes::DestroyEverything(const std::vector<SceneObject*>& exceptions) {
    std::vector<SceneObject*> roots;
    for (const Scene* scene : Searched())
        roots.insert(roots.end(), scene->_roots.begin(), scene->_roots.end());
    // The oldest last, and the kept ones after all others: they are asked to the end.
    for (auto root = roots.rbegin(); root != roots.rend(); ++root) {
        // Exceptions are compared with roots only, so naming a child doesn't spare it. A root that
        // an earlier hook has destroyed already is passed over by Destroy itself.
        if (std::find(exceptions.begin(), exceptions.end(), *root) == exceptions.end()) (*root)->Destroy();
    }
}

// Requests still waiting are dropped without a call to their callbacks, and the listeners of the
// three events go, too.
void Scenes::Reset() {
    *state = State();
}

DESCRIBE(Scene) {}

}
