#pragma once
#include "engine/Container/Injection.h"
#include "engine/Core/Event.h"

namespace Engine {

// Carries notices between services and views that need not know each other. A signal is a plain record; the
// composition root declares each. Bound as a single, and taken like any other service:
//
//   struct FlourishSignal { int targetType; };
//   bus.Declare<FlourishSignal>();
//   bus.On<FlourishSignal>().Add(this, &FlourishSubscriber::OnFlourish);  // void OnFlourish(const FlourishSignal&)
//   bus.On<FlourishSignal>().Remove(this, &FlourishSubscriber::OnFlourish);
//   bus.Fire(FlourishSignal{1});
//
// Subscribers are called inside Fire, by the rules of every Event.
class SignalBus {
public:
    template <class S>
    void Declare() {
        _signals.try_emplace(&Detail::TypeOfService<S>, std::make_shared<Event<const S&>>());
    }

    // A signal that nobody declared is logged as an error; its subscribers are never called.
    template <class S>
    Event<const S&>& On() {
        if (void* event = Find(Detail::TypeOfService<S>, true)) return *static_cast<Event<const S&>*>(event);
        static Event<const S&> nowhere;
        nowhere.Clear();
        return nowhere;
    }
    template <class S>
    void Fire(const S& signal) {
        if (void* event = Find(Detail::TypeOfService<S>, true))
            (*static_cast<Event<const S&>*>(event))(signal);
    }
    // Silent when nobody declared the signal.
    template <class S>
    void TryFire(const S& signal) {
        if (void* event = Find(Detail::TypeOfService<S>, false))
            (*static_cast<Event<const S&>*>(event))(signal);
    }

private:
    void* Find(const ServiceType& type, bool required) const;

    std::unordered_map<const ServiceType*, std::shared_ptr<void>> _signals;
};

}
