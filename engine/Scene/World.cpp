/*
 * Drives the running scene in fixed steps: a component that begins to run is queued, started once,
 * and then called through one list for each per-frame hook its class overrides. It passes through
 * Run twice, first to wait in toStart and then, from StartNew, to join the lists. Destruction has
 * two stages as well: FreeLater notes an object, and FreeDestroyed deletes it at the end of a step
 * or of the run. Size changes are gathered by ReportResize until UpdateLayout passes them on. The
 * shared state lies in one app static, so Shutdown resets the statics last.
 */
#include "engine/Scene/World.h"

#include "engine/Container/Container.h"
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Scenes.h"
#include "engine/Tasks/Routines.h"
#include "engine/Tasks/Tasks.h"
#include "engine/Time/Clock.h"

namespace Engine {

namespace {

// The running components whose class overrides one of the per-frame hooks, in order of creation. Components may join
// and leave while the list is run: who joins waits for the next run, who leaves is skipped at once.
class FrameList {
public:
    struct Entry {
        uint64_t order;
        Component* component;
    };

    // Goes to a list of its own, so that a hook that creates components can't reallocate _entries
    // under the loop in Run.
    void Add(uint64_t order, Component& component) { _added.push_back({order, &component}); }

    // Looks among the waiting first: a component switched off and on during a run has an emptied
    // entry in _entries and a new one here, both with the same number, and it is the new one that
    // must go.
    void Remove(uint64_t order) {
        const auto isIt = [order](const Entry& entry) { return entry.order == order; };
        const auto waiting = std::find_if(_added.begin(), _added.end(), isIt);
        if (waiting != _added.end()) {
            _added.erase(waiting);
            return;
        }
        const auto found = std::lower_bound(_entries.begin(), _entries.end(), order,
                                            [](const Entry& entry, uint64_t o) { return entry.order < o; });
        if (found == _entries.end() || found->order != order) return;
        // Emptied, not erased, so the index of a run in progress stays right and the list stays
        // sorted for the search above.
        found->component = nullptr;
        _hasGaps = true;
    }

    template <class Call>
    void Run(const Call& call) {
        if (_hasGaps && !_isRunning) {
            std::erase_if(_entries, [](const Entry& entry) { return entry.component == nullptr; });
            _hasGaps = false;
        }
        if (!_added.empty()) {
            const auto earlier = [](const Entry& a, const Entry& b) { return a.order < b.order; };
            std::sort(_added.begin(), _added.end(), earlier);
            const auto middle = ptrdiff_t(_entries.size());
            _entries.insert(_entries.end(), _added.begin(), _added.end());
            // Only a component that comes back with an old number needs the merge: 3 joining 1, 4,
            // 7 must give 1, 3, 4, 7, while 8 and 9 are already right at the end.
            if (middle > 0 && _entries[size_t(middle) - 1].order > _added.front().order) {
                std::inplace_merge(_entries.begin(), _entries.begin() + middle, _entries.end(), earlier);
            }
            _added.clear();
        }
        _isRunning = true;
        for (size_t i = 0; i < _entries.size(); i++) {
            if (_entries[i].component != nullptr) call(*_entries[i].component);
        }
        _isRunning = false;
    }

private:
    std::vector<Entry> _entries, _added;
    bool _hasGaps = false, _isRunning = false;
};

struct State {
    // Order numbers start at 1, as lastOrder is raised before use; 0 marks a component that has
    // none yet.
    uint64_t step = 0, lastOrder = 0;
    bool isQuitting = false;
    FrameList frame, animate, late, draw;
    std::vector<Ref<Component>> toStart;
    std::vector<Object*> destroyed;
    std::vector<Ref<SceneObject>> resized;
    // Refilled by each SearchRoots, which hands out a reference to it.
    std::vector<SceneObject*> roots;
    std::map<World::Phase, std::vector<void (*)()>> work;
};

AppStatic<State> state;

void DoWork(World::Phase phase) {
    // Runs over a copy, since work may add more work to its own phase; that waits for the phase's
    // next turn.
    for (void (*work)() : std::vector(state->work[phase])) work();
}

// What came first ends last, since what came later may rest on it.
void EndWork() {
    // The list is taken out first, so work that is added to Quit while this runs is not called.
    std::vector<void (*)()> works = std::exchange(state->work[World::Phase::Quit], {});
    for (auto work = works.rbegin(); work != works.rend(); ++work) (*work)();
}

}

void World::Step() {
    Clock::Advance(StepSeconds);
    state->step++;

    DoWork(Phase::Input);
    // Comes before StartNew, so that components which begin to run here are started and get their
    // frame hooks in this same step.
    Scenes::RunPending();
    Tasks::RunFinished();

    StartNew();
    state->frame.Run([](Component& component) { component.OnFrame(); });
    Routines::RunFrame();
    state->animate.Run([](Component& component) { component.OnAnimate(); });
    state->late.Run([](Component& component) { component.OnLateFrame(); });

    DoWork(Phase::Layout);
    // After the late hooks, so that sizes changed there are reported before OnBeforeDraw.
    UpdateLayout();
    state->draw.Run([](Component& component) { component.OnBeforeDraw(); });
    DoWork(Phase::Draw);

    Routines::RunEndOfFrame();
    DoWork(Phase::End);
    FreeDestroyed();
}

uint64_t World::StepNumber() {
    return state->step;
}
// Hashes byte by byte in the manner of 64-bit FNV-1a. The order of the tree counts, and so does
// the smallest difference in a coordinate, as its raw bytes go in.
uint64_t World::Fingerprint() {
    uint64_t hash = 14695981039346656037ull;
    const auto add = [&hash](const void* bytes, size_t size) {
        for (size_t i = 0; i < size; i++)
            hash = (hash ^ static_cast<const uint8_t*>(bytes)[i]) * 1099511628211ull;
    };
    for (SceneObject* root : SearchRoots()) {
        root->VisitTree([&](SceneObject& object) {
            const Vector3 place = object.Position();
            const bool active = object.IsActive();
            add(object._name.data(), object._name.size());
            add(&place, sizeof(place));
            add(&active, sizeof(active));
        });
    }
    return hash;
}

bool World::IsQuitting() {
    return state->isQuitting;
}
void World::AddWork(Phase phase, void (*work)()) {
    state->work[phase].push_back(work);
}

std::vector<Component*> World::NotStarted() {
    std::vector<Component*> components;
    for (const Ref<Component>& reference : state->toStart) {
        Component* component = reference;
        // The queue isn't cleaned when a component stops or is destroyed, so both are sorted out
        // here, as in StartNew.
        if (component != nullptr && component->_running && !component->_started)
            components.push_back(component);
    }
    return components;
}

void World::Run(Component& component) {
    // The number is given once and kept, so a component that is switched off and on again returns
    // to its old place in the lists.
    if (component._order == 0) component._order = ++state->lastOrder;
    const Type& type = component.GetType();
    if (!component._started) {
        state->toStart.push_back(&component);
        return;
    }
    if (type.Has(Hook::OnFrame)) state->frame.Add(component._order, component);
    if (type.Has(Hook::OnAnimate)) state->animate.Add(component._order, component);
    if (type.Has(Hook::OnLateFrame)) state->late.Add(component._order, component);
    if (type.Has(Hook::OnBeforeDraw)) state->draw.Add(component._order, component);
}

// Must test the same hooks as Run: a list joined there but not left here would go on calling a
// stopped component.
void World::Stop(Component& component) {
    if (!component._started) return; // StartNew looks whether it still runs
    const Type& type = component.GetType();
    if (type.Has(Hook::OnFrame)) state->frame.Remove(component._order);
    if (type.Has(Hook::OnAnimate)) state->animate.Remove(component._order);
    if (type.Has(Hook::OnLateFrame)) state->late.Remove(component._order);
    if (type.Has(Hook::OnBeforeDraw)) state->draw.Remove(component._order);
}

// What started hooks create is started in the same step, too.
void World::StartNew() {
    while (!state->toStart.empty()) {
        std::vector<Ref<Component>> components;
        // Swapped out, because OnStarted may queue more components while this batch is walked; the
        // outer loop then takes those.
        components.swap(state->toStart);
        for (const Ref<Component>& reference : components) {
            Component* component = reference;
            // A component stopped and run again before its start is queued twice; _started lets
            // the second entry pass.
            if (component == nullptr || !component->_running || component->_started) continue;
            // Set before Run, which would otherwise put the component back into the queue instead
            // of the lists, and this loop would not end.
            component->_started = true;
            Run(*component); // before the hook, which may switch it off and on again
            component->OnStarted();
        }
    }
}

// Takes the object over for deletion, so it must come from new and be handed in only once.
void World::FreeLater(Object& object) {
    state->destroyed.push_back(&object);
}

void World::FreeDestroyed() {
    while (!state->destroyed.empty()) { // destructors may destroy more
        std::vector<Object*> objects;
        objects.swap(state->destroyed);
        for (Object* object : objects) delete object;
    }
}

// The object must have a _rect. The _listed mark keeps it from standing in the list twice, however
// often its size changes before the next layout.
void World::ReportResize(SceneObject& object) {
    if (object._rect->_listed) return;
    object._rect->_listed = true;
    state->resized.push_back(&object);
}

// Brings a sleeping copy into the scene.
SceneObject* World::Place(SceneObject& copy, std::string name, const CopyOptions& options) {
    copy._name = std::move(name);
    const bool asleep = options.parent != nullptr && options.parent->_asleep; // a template grows
    copy.VisitTree([asleep](SceneObject& object) { object._asleep = asleep; });
    copy.Enter(options.parent, options.parent != nullptr ? options.parent->_scene : &Scenes::Active());
    // Only after Enter, since a place in the world depends on the parent that the copy now has.
    if (options.position) copy.SetPosition(*options.position);
    if (copy._rect != nullptr) ReportResize(copy);
    // Cleared before RefreshActive, so that a copy wanted inactive isn't switched on first.
    if (!options.active) copy._activeSelf = false;
    if (Container* services = Container::Built(); services != nullptr && !asleep) services->Inject(copy);
    if (options.prepare) options.prepare(copy);
    Ref<SceneObject> reference = &copy; // a hook may destroy it
    copy.RefreshActive();
    return reference;
}

void World::UpdateLayout() {
    const auto report = [](auto& self, SceneObject& object) -> void {
        UIRect* rect = object.GetRect();
        if (rect == nullptr) return;
        const Vector2 size = rect->Size();
        // An unchanged size ends the descent here; a child further down that changed by itself has
        // to be listed by its own ReportResize.
        if (size == rect->_reportedSize) return;
        // Noted before the hooks run, so that a size they change again differs from it and is
        // reported in a later round.
        rect->_reportedSize = size;
        // A copy, as a hook may add or remove components of this object.
        for (Component* component : std::vector(object._components)) {
            if (component->_running && component->GetType().Has(Hook::OnRectChanged))
                component->OnRectChanged();
        }
        for (SceneObject* child : object.Children()) self(self, *child);
    };
    // Layouts answer a new size by giving their children new sizes; two that contradict each other must not hang us.
    for (int round = 0; round < 16 && !state->resized.empty(); round++) {
        std::vector<Ref<SceneObject>> objects;
        objects.swap(state->resized);
        for (const Ref<SceneObject>& object : objects) {
            if (object == nullptr) continue;
            // Unmarked before the hooks run, else a resize from within them would be dropped.
            object->_rect->_listed = false;
            report(report, *object);
        }
    }
}

// The result holds until the next call, so don't run hooks while walking it: one that searches
// would refill it. FindAll gathers its own list first for this reason.
const std::vector<SceneObject*>& World::SearchRoots() {
    state->roots.clear();
    for (const Scene* scene : Scenes::Searched()) {
        state->roots.insert(state->roots.end(), scene->_roots.begin(), scene->_roots.end());
    }
    return state->roots;
}

// The first answer for an active object, in tree order.
template <class Answer>
SceneObject* World::FindActive(const Answer& answer) {
    const auto search = [&answer](auto& self, SceneObject& object) -> SceneObject* {
        // An inactive object hides everything below it, so its children aren't visited.
        if (!object.IsActive()) return nullptr;
        if (SceneObject* found = answer(object)) return found;
        for (SceneObject* child : object._children) {
            if (SceneObject* found = self(self, *child)) return found;
        }
        return nullptr;
    };
    for (SceneObject* root : SearchRoots()) {
        if (SceneObject* found = search(search, *root)) return found;
    }
    return nullptr;
}

// For "Canvas/Panel" the name is "Canvas", and FindChild gets "Panel". Without a slash the name is
// the whole path and the object itself is the answer. If one Canvas has no active Panel, the
// search goes on to the next.
SceneObject* World::FindObject(std::string_view path) {
    const std::string_view name = path.substr(0, path.find('/'));
    return FindActive([&](SceneObject& object) -> SceneObject* {
        if (object._name != name) return nullptr;
        SceneObject* found =
            name.size() == path.size() ? &object : object.FindChild(path.substr(name.size() + 1));
        return found != nullptr && found->IsActive() ? found : nullptr;
    });
}

// Hooks may destroy what is still to come; its memory lives on to the end of the step.
void World::SetPaused(bool paused) {
    for (Component* component : FindAll<Component>()) {
        // Asked again for each, since the hook of an earlier component may have stopped this one.
        if (component->_running && component->GetType().Has(Hook::OnAppPaused))
            component->OnAppPaused(paused);
    }
}

void World::SetFocused(bool focused) {
    for (Component* component : FindAll<Component>()) {
        if (component->_running && component->GetType().Has(Hook::OnAppFocused))
            component->OnAppFocused(focused);
    }
}

void World::Shutdown() {
    // Set first, so that quit hooks and destructors already see that the run is ending.
    state->isQuitting = true;
    for (Component* component : FindAll<Component>()) {
        if (component->_created && !component->_destroyed && component->GetType().Has(Hook::OnAppQuit))
            component->OnAppQuit();
    }
    Scenes::DestroyEverything();
    FreeDestroyed();
    EndWork();
    Scenes::DestroyEverything(); // what the work has made
    FreeDestroyed();
    Scenes::Reset();
    // Last, because all the steps above still use state, which is itself such a static.
    AppStaticBase::ResetAll();
}

}
