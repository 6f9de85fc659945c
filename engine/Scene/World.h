#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

struct CopyOptions {
    SceneObject* parent = nullptr;   // keeps the source's local placement
    std::optional<Vector3> position; // in the world
    bool active = true;              // else switched off before any hook runs
    // Runs when the fields are filled and injected, and no hook has run.
    std::function<void(SceneObject&)> prepare;
};

// The running scene's clockwork: knows which components want which hook, steps them, and frees what was destroyed.
// Scenes (engine/Scene/Scenes.h) decides what is in it.
class World {
public:
    static constexpr double StepSeconds = 1.0 / 60;

    // One step of 1/60 s, in the fixed order that ARCHITECTURE.md describes.
    static void Step();
    static void Steps(int count) {
        for (int i = 0; i < count; i++) Step();
    }
    // Counts the steps since the start.
    static uint64_t StepNumber();
    // A number for what the scenes hold now: names, placements and switches of all objects. Equal runs end with equal ones.
    static uint64_t Fingerprint();

    // Ends the run: quit hooks, then everything is destroyed, then all statics of the app are as new.
    static void Shutdown();
    static bool IsQuitting();
    static void SetPaused(bool paused); // the app went to the background or came back
    static void SetFocused(bool focused);

    // Searches all loaded scenes, in tree order.
    template <class T>
    static T* Find(bool includeInactive = false);
    template <class T>
    static std::vector<T*> FindAll(bool includeInactive = false);
    // An active object by name, or by path from any active one: "Canvas/Panel".
    static SceneObject* FindObject(std::string_view path);

    // Called by the layout phase of every step, before drawing and without a display too.
    static void UpdateLayout();

    // More work in a step, for engine modules that are no components: run in order of adding.
    // Quit comes once, when the run ends and all objects are gone, but every static still stands; there the order is
    // reversed.
    enum class Phase { Input, Layout, Draw, End, Quit };
    static void AddWork(Phase phase, void (*work)());
    // Those that were created or switched on for the first time in this step, and run from the next on.
    static std::vector<Component*> NotStarted();

private:
    friend class Component;
    friend class SceneObject;
    friend class Scenes;
    friend class UIRect;
    friend SceneObject* Instantiate(const SceneObject& source, const CopyOptions& options);

    static const std::vector<SceneObject*>& SearchRoots(); // of all scenes
    template <class Answer>
    static SceneObject* FindActive(const Answer& answer);
    static void Run(Component& component); // joins the lists that its class needs
    static void Stop(Component& component);
    static void FreeLater(Object& object);
    static void ReportResize(SceneObject& object);
    static SceneObject* Place(SceneObject& copy, std::string name, const CopyOptions& options);
    static void StartNew();
    static void FreeDestroyed();
};

// Copies a template or a live object with everything below it; references inside the tree then point at the copies.
// When the call returns, fields, injection, created and enabled are done. The copy is called like its source with "Clone"
// added. A component stands for its object.
SceneObject* Instantiate(const SceneObject& source, const CopyOptions& options = {});
template <class T>
    requires(!std::same_as<T, SceneObject>)
T* Instantiate(const T& source, const CopyOptions& options = {});
template <class T>
T* Instantiate(const T& source, SceneObject* parent) {
    return Instantiate(source, CopyOptions{.parent = parent});
}

template <class T>
T* World::Find(bool includeInactive) {
    for (SceneObject* root : SearchRoots()) {
        if (T* found = root->GetComponentInChildren<T>(includeInactive)) return found;
    }
    return nullptr;
}

template <class T>
std::vector<T*> World::FindAll(bool includeInactive) {
    std::vector<T*> all;
    for (SceneObject* root : SearchRoots()) {
        const std::vector<T*> found = root->GetComponentsInChildren<T>(includeInactive);
        all.insert(all.end(), found.begin(), found.end());
    }
    return all;
}

template <class T>
    requires(!std::same_as<T, SceneObject>)
T* Instantiate(const T& source, const CopyOptions& options) {
    // The component stands at the same place among its object's components.
    const std::vector<Component*>& siblings = source.Owner().Components();
    const auto index = std::find(siblings.begin(), siblings.end(), &source) - siblings.begin();
    const SceneObject* copy = Instantiate(source.Owner(), options);
    return static_cast<T*>(copy->Components()[size_t(index)]);
}

}
