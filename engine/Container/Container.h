#pragma once
#include "engine/Container/Injection.h"
#include "engine/Core/Object.h"

#include <functional>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

namespace Engine {

class SceneObject;

// Something is asked for that nobody bound, that needs itself, or that is asked for in a way it can't be had.
class ContainerError : public std::logic_error {
    using std::logic_error::logic_error;
};

// Roles that a single takes by deriving from them. One with a role is made when the container is built.
class Initializable {
public:
    virtual ~Initializable() = default;
    virtual void Initialize() = 0; // once, when all singles with a role are made
};
class Tickable {
public:
    virtual ~Tickable() = default;
    virtual void Tick() = 0; // once a step, before the components' hooks
};
class Disposable {
public:
    virtual ~Disposable() = default;
    virtual void Dispose() = 0; // at the end of the run, last made first; all others are still there
};

// Makes the game's services and hands them to whoever needs them. A service is a plain class that says what
// it needs by its constructor, and nothing else:
//
//   class ToastService {
//   public:
//       ToastService(ToastOverlay& overlay, InventoryService& inventory, AdminService* admin);
//
//   container.Single<ToastService>(*overlayTemplate).As<IToasts>();
//   container.Single<InventoryService>();
//   container.Transient<OpenLinkCommand>();
//   container.Build();
//   container.Get<ToastService>().Show("...");
//
// T& must be bound; T* is none where nothing is; std::shared_ptr<T> is how a transient is taken, made for its
// taker alone. Arguments given with a binding come first in the constructor, whatever else is bound.
//
// Scene components and data assets list members or methods in their description, which are filled before the
// created hook of every copy, scene and added component, once the app's container is built:
//
//   DESCRIBE(WishlistDialog) { Inject(&Self::_wishlist, &Self::_signals, &Self::_openLink); }
//
// The container owns its singles and destroys them in reverse order of making.
class Container {
    struct Binding;

public:
    Container();
    ~Container();
    Container(const Container&) = delete;
    Container& operator=(const Container&) = delete;

    // That of the running app: ticked by each step, injects each loaded scene, ends with the run.
    static Container& App();
    // The same, but none until it is built.
    static Container* Built();

    template <class T>
    class Bound {
    public:
        // Found under these interfaces, too.
        template <class... I>
        Bound& As() {
            (_container.Offer(Detail::TypeOfService<I>, _binding,
                              [](void* made) -> void* { return static_cast<I*>(static_cast<T*>(made)); }),
             ...);
            return *this;
        }
        // Found under these interfaces, but not as the class itself.
        template <class... I>
        Bound& OnlyAs() {
            _container.Withdraw(Detail::TypeOfService<T>);
            return As<I...>();
        }
        // Made when the container is built: for singles that listen rather than being asked.
        Bound& Eager() {
            _binding.eager = true;
            return *this;
        }

    private:
        friend class Container;
        Bound(Container& container, Binding& binding) : _container(container), _binding(binding) {}
        Container& _container;
        Binding& _binding;
    };

    // A ready object that somebody else owns.
    template <class T>
    Bound<T> Instance(T& object) {
        Binding& binding = Add<T>(nullptr);
        binding.instance = std::shared_ptr<void>(std::shared_ptr<void>(), static_cast<void*>(&object));
        if constexpr (std::derived_from<T, Object>) binding.object = object.Id();
        return Bound<T>(*this, binding);
    }
    // Made once, when it is first asked for.
    template <class T, class... Given>
    Bound<T> Single(Given&&... given) {
        Binding& binding = Add<T>(Maker<T>(std::forward<Given>(given)...));
        if constexpr (std::derived_from<T, Initializable>)
            binding.initializable = [](void* t) -> Initializable* { return static_cast<T*>(t); };
        if constexpr (std::derived_from<T, Tickable>)
            binding.tickable = [](void* t) -> Tickable* { return static_cast<T*>(t); };
        if constexpr (std::derived_from<T, Disposable>)
            binding.disposable = [](void* t) -> Disposable* { return static_cast<T*>(t); };
        return Bound<T>(*this, binding);
    }
    // Made anew for each that asks.
    template <class T, class... Given>
    Bound<T> Transient(Given&&... given) {
        Binding& binding = Add<T>(Maker<T>(std::forward<Given>(given)...));
        binding.transient = true;
        return Bound<T>(*this, binding);
    }

    // Ends the binding and makes the singles that have a role or are eager. Only then can anything be asked
    // for.
    void Build();
    void Tick();

    // These throw ContainerError where nothing is bound; Find answers none.
    template <class T>
    T& Get() {
        return *Detail::Find<T>(*this, true);
    }
    template <class T>
    T* Find() {
        return Detail::Find<T>(*this, false);
    }
    // The way to have a transient from outside.
    template <class T>
    std::shared_ptr<T> Share() {
        return Detail::Injected<>{*this};
    }
    // An object that is not bound, from the given arguments followed by what the container has.
    template <class T, class... Given>
    std::unique_ptr<T> Make(Given&&... given) {
        return std::unique_ptr<T>(Construct<T>(std::forward<Given>(given)...));
    }

    // Fills what the object's description lists. What is missing is logged, and left as it is.
    void Inject(Object& object);
    void Inject(SceneObject& tree);

    // The services that the class or one of its bases wants and nothing binds, by name. Makes none of them.
    std::vector<std::string> Missing(const Type& type) const;
    // Makes one of everything that is bound, and answers what stood in the way.
    std::vector<std::string> TryAll();

private:
    friend void* Detail::FindService(Container&, const ServiceType&, bool);
    friend std::shared_ptr<void> Detail::ShareService(Container&, const ServiceType&);

    struct Binding {
        const ServiceType* type;
        std::function<std::shared_ptr<void>()> make;
        bool transient = false, eager = false;
        std::shared_ptr<void> instance;
        uint64_t object = 0; // of an instance that may be destroyed behind our back
        Initializable* (*initializable)(void*) = nullptr;
        Tickable* (*tickable)(void*) = nullptr;
        Disposable* (*disposable)(void*) = nullptr;
    };
    struct Offered {
        Binding* binding;
        void* (*cast)(void*);
    };

    template <class T>
    Binding& Add(std::function<std::shared_ptr<void>()> make) {
        Binding& binding = Add(Detail::TypeOfService<T>, std::move(make));
        Offer(Detail::TypeOfService<T>, binding, [](void* made) { return made; });
        return binding;
    }

    // The longest constructor counts, as far as the arguments after the given ones are classes.
    template <class T, size_t Count = 12, class... Given>
    T* Construct(Given&&... given) {
        const auto construct = [&]<size_t... I>(std::index_sequence<I...>) -> T* {
            if constexpr (requires {
                              T(std::forward<Given>(given)...,
                                ((void)I, std::declval<Detail::Injected<T>>())...);
                          }) {
                return new T(std::forward<Given>(given)..., ((void)I, Detail::Injected<T>{*this})...);
            } else {
                static_assert(Count > 0, "No constructor takes the given arguments first and then T&, T*, "
                                         "std::shared_ptr<T>, ...");
                return Construct<T, Count - 1>(std::forward<Given>(given)...);
            }
        };
        if constexpr (std::is_aggregate_v<T> && Count > 0) {
            return Construct<T, 0>(std::forward<Given>(given)...); // its fields are no arguments
        } else {
            return construct(std::make_index_sequence<Count>());
        }
    }
    // Refers to arguments that are named objects, and keeps the others.
    template <class T, class... Given>
    std::function<std::shared_ptr<void>()> Maker(Given&&... given) {
        return [this, arguments = std::tuple<Given...>(std::forward<Given>(given)...)]() mutable {
            return std::shared_ptr<void>(std::apply(
                [this](auto&... a) { return std::shared_ptr<T>(this->Construct<T>(a...)); }, arguments));
        };
    }

    Binding& Add(const ServiceType& type, std::function<std::shared_ptr<void>()> make);
    void Offer(const ServiceType& type, Binding& binding, void* (*cast)(void*));
    void Withdraw(const ServiceType& type);
    const Offered* FindOffer(const ServiceType& type, bool required) const;
    void* GetInstance(Binding& binding);
    std::shared_ptr<void> Create(Binding& binding);
    std::string Wanting() const;
    void End();

    std::vector<std::unique_ptr<Binding>> _bindings;
    std::unordered_map<const ServiceType*, Offered> _offers;
    std::vector<Binding*> _making; // innermost last
    std::vector<Binding*> _made;   // singles, in order of making
    std::vector<Tickable*> _tickables;
    const Object* _injecting = nullptr;
    bool _isBuilt = false;
};

}
