/*
 * Turns bindings into living services and hands them out by type. Until Build is called, bindings
 * are only collected and offered under their types; from then on a request goes through FindOffer
 * to GetInstance for a single or to Create for a transient. Constructors ask for their own needs
 * in the same way, so making recurses, with _making as the stack of what is under way. _made keeps
 * the finished singles in order, and End walks it backwards.
 */
#include "engine/Container/Container.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"

namespace Engine {

namespace {

AppStatic<std::unique_ptr<Container>> app;

}

// Cuts the type out of the signature's text: one that ends in "[T = ToastService]" gives
// "ToastService". This relies on "T = " standing before the type and on a single character
// following it.
std::string Detail::NameOfService(const ServiceType& type) {
    std::string_view name = type.signature();
    name.remove_prefix(name.find("T = ") + 4);
    return std::string(name.substr(0, name.size() - 1));
}

void* Detail::FindService(Container& container, const ServiceType& type, bool required) {
    const Container::Offered* offer = container.FindOffer(type, required);
    if (offer == nullptr) return nullptr;
    // A bare pointer or reference owns nothing, so nobody would destroy a transient handed out
    // this way.
    if (offer->binding->transient) {
        const std::string name = NameOfService(type);
        throw ContainerError(name + " is made anew for each that asks: take it as std::shared_ptr<" + name +
                             ">" + container.Wanting());
    }
    // The instance is kept as a pointer to its own class. An interface may lie at another address
    // within it, so each offer brings its own cast.
    return offer->cast(container.GetInstance(*offer->binding));
}

std::shared_ptr<void> Detail::ShareService(Container& container, const ServiceType& type) {
    const Container::Offered* offer = container.FindOffer(type, true);
    if (!offer->binding->transient) { // the container alone decides when its singles end
        // Shares no ownership: the pointer has no count, and dropping it destroys nothing.
        return std::shared_ptr<void>(std::shared_ptr<void>(), FindService(container, type, true));
    }
    const std::shared_ptr<void> made = container.Create(*offer->binding);
    // Points to the interface but shares the count of the whole object, which is thus destroyed as
    // the class it was made as.
    return std::shared_ptr<void>(made, offer->cast(made.get()));
}

Container::Container() {
    Instance(*this);
}

Container::~Container() {
    End();
}

// While services say goodbye, all others can still be asked for.
void Container::End() {
    for (auto made = _made.rbegin(); made != _made.rend(); ++made) {
        if ((*made)->disposable != nullptr) (*made)->disposable((*made)->instance.get())->Dispose();
    }
    // These point into the singles that are destroyed next.
    _tickables.clear();
    while (!_made.empty()) {
        Binding& last = *_made.back();
        _made.pop_back();
        last.instance = nullptr;
    }
}

Container& Container::App() {
    if (*app == nullptr) {
        *app = std::make_unique<Container>();
        World::AddWork(World::Phase::Input, [] { (*app)->Tick(); });
        // End runs while the app's container can still be reached, so a service may call App() in
        // Dispose. The destructor calls End again and finds nothing left to do.
        World::AddWork(World::Phase::Quit, [] {
            (*app)->End();
            *app = nullptr;
        });
    }
    return **app;
}

Container* Container::Built() {
    return *app != nullptr && (*app)->_isBuilt ? app->get() : nullptr;
}

// ---- binding

Container::Binding& Container::Add(const ServiceType& type, std::function<std::shared_ptr<void>()> make) {
    if (_isBuilt)
        throw ContainerError("The container is built, " + Detail::NameOfService(type) + " comes too late");
    // Each binding has its own allocation, as _offers, _made, _making and Bound hold on to its
    // address while this list grows.
    _bindings.push_back(std::make_unique<Binding>(Binding{.type = &type, .make = std::move(make)}));
    return *_bindings.back();
}

// The latest binding of a class or interface wins, so that a test can put something else in its place.
void Container::Offer(const ServiceType& type, Binding& binding, void* (*cast)(void*)) {
    _offers[&type] = {&binding, cast};
}

void Container::Withdraw(const ServiceType& type) {
    _offers.erase(&type);
}

void Container::Build() {
    // The flag is set before anything is made, since the constructors' requests pass through
    // FindOffer, which refuses them until then.
    if (std::exchange(_isBuilt, true)) throw ContainerError("The container is built only once");
    std::set<const Binding*> offered; // what a later binding has replaced is never made
    for (const auto& [type, offer] : _offers) offered.insert(offer.binding);
    std::vector<Initializable*> initializables;
    for (const auto& binding : _bindings) {
        const bool hasRole = binding->initializable != nullptr || binding->tickable != nullptr ||
                             binding->disposable != nullptr;
        if (binding->transient || (!binding->eager && !hasRole) || !offered.contains(binding.get())) continue;
        // May return a single that an earlier one's constructor has already caused to be made.
        // Initialize and Tick therefore follow the order of binding, not that of making.
        void* single = GetInstance(*binding);
        if (binding->initializable != nullptr) initializables.push_back(binding->initializable(single));
        if (binding->tickable != nullptr) _tickables.push_back(binding->tickable(single));
    }
    for (Initializable* initializable : initializables) initializable->Initialize();
}

void Container::Tick() {
    for (Tickable* tickable : _tickables) tickable->Tick();
}

// ---- making

const Container::Offered* Container::FindOffer(const ServiceType& type, bool required) const {
    if (!_isBuilt)
        throw ContainerError(Detail::NameOfService(type) + " is asked for before the container is built");
    const auto found = _offers.find(&type);
    if (found != _offers.end()) return &found->second;
    if (required) throw ContainerError("Nothing is bound for " + Detail::NameOfService(type) + Wanting());
    return nullptr;
}

// ", needed by ..." for messages.
std::string Container::Wanting() const {
    // The innermost service is the one whose constructor asks, so it is named rather than the
    // object being injected.
    if (!_making.empty()) return ", needed by " + Detail::NameOfService(*_making.back()->type);
    return _injecting != nullptr ? ", needed by " + _injecting->GetType().FullName() : "";
}

void* Container::GetInstance(Binding& binding) {
    // The stored pointer can't tell that its object is gone, so the object is looked up by its id.
    if (binding.object != 0 && Object::Find(binding.object) == nullptr)
        throw ContainerError(Detail::NameOfService(*binding.type) + " was destroyed" + Wanting());
    if (binding.instance == nullptr) {
        binding.instance = Create(binding);
        // Comes after Create, so that the singles its constructor asked for stand before it and
        // outlive it in End. If Create throws, nothing is recorded and the next request tries
        // again.
        _made.push_back(&binding);
    }
    return binding.instance.get();
}

std::shared_ptr<void> Container::Create(Binding& binding) {
    // With A, B under way and A asked for again, the message reads "A needs B needs A". Makers
    // before the first A are left out, as they aren't part of the circle.
    if (std::find(_making.begin(), _making.end(), &binding) != _making.end()) {
        std::string circle;
        for (auto maker = std::find(_making.begin(), _making.end(), &binding); maker != _making.end();
             ++maker) {
            circle += Detail::NameOfService(*(*maker)->type) + " needs ";
        }
        throw ContainerError("Services need each other: " + circle + Detail::NameOfService(*binding.type));
    }
    struct Making {
        std::vector<Binding*>& making;
        // Runs when make throws, too. Inject and TryAll catch such errors and carry on, and a
        // leftover entry would look like a circle to them.
        ~Making() { making.pop_back(); }
    } making{_making};
    _making.push_back(&binding);
    return binding.make();
}

// ---- scene objects

void Container::Inject(Object& object) {
    const std::vector<Injection>& injections = object.GetType().Injections();
    if (injections.empty()) return;
    const Object* outer = std::exchange(_injecting, &object);
    for (const Injection& injection : injections) {
        // Caught one by one, so that a missing service doesn't keep the object from getting the
        // others.
        try {
            injection(*this, object);
        } catch (const ContainerError& error) {
            const Component* component = As<Component>(&object);
            Log::Error((component != nullptr ? component->Owner().Path() + ": " : "") + error.what());
        }
    }
    _injecting = outer;
}

void Container::Inject(SceneObject& tree) {
    for (Component* component : tree.GetComponentsInChildren<Component>(true)) Inject(*component);
}

std::vector<std::string> Container::Missing(const Type& type) const {
    std::vector<std::string> missing;
    // Looks only at the offers, so unlike a request this also works before Build.
    for (const Type* each = &type; each != nullptr; each = each->Base()) {
        for (const ServiceType* service : each->WantedServices()) {
            if (!_offers.contains(service)) missing.push_back(Detail::NameOfService(*service));
        }
    }
    return missing;
}

std::vector<std::string> Container::TryAll() {
    std::vector<std::string> mistakes;
    for (const auto& binding : _bindings) {
        try {
            // A transient is dropped at once, while a single stays made and is ended with the
            // others. Bindings that a later one has replaced are tried as well.
            binding->transient ? Create(*binding).get() : GetInstance(*binding);
        } catch (const ContainerError& error) {
            mistakes.push_back(error.what());
        }
    }
    return mistakes;
}

}
