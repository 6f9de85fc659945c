#pragma once
#include "common/RemoteConfig/ABTesting_Base.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

// Holds one record of the remote configuration and reads it anew when asked to, in the next frame. What
// cannot depend on the record's class stands here; see RemoteConfigRecord.
class RemoteConfigComponent : public ABTesting_Base {
    DESCRIBED(RemoteConfigComponent, ABTesting_Base)
public:
    // For whoever brings a new configuration.
    static void MarkAllForRefresh();

protected:
    struct Rules {
        // Read once for each configuration; others are read whenever asked.
        bool oncePerAssignment = false;
        bool reportsTest = true;
    };
    explicit RemoteConfigComponent(const Rules& rules) : _rules(rules) {}

    void UpdateTest() override;

    // Takes the record that is in force.
    virtual void TakeRecord() = 0;
    virtual const ABTestCommonInfo* TestInfo() const = 0;

    bool _refreshConfigData = true;

private:
    Rules _rules;
    std::optional<std::string> _lastConfigHash;
};

// Base of the record components, with the class itself, whose KEY is the record's, and the record:
//   class PromoShopRemoteConfig : public RemoteConfigRecord<PromoShopRemoteConfig, PromoShopConfig>
// The first instance of each class wins; a later one destroys its object.
template <class T, class Data>
class RemoteConfigRecord : public RemoteConfigComponent {
public:
    static T* Instance() { return _instance.Get(); }
    static void MarkForRefresh() {
        if (T* instance = Instance()) instance->_refreshConfigData = true;
    }

    // None until one was read: then whoever asks does what the game does by itself.
    const Data* Config() const { return _config ? &*_config : nullptr; }

protected:
    using RemoteConfigComponent::RemoteConfigComponent;

    void OnCreated() override { _instance.TakeOrDestroy(static_cast<T&>(*this)); }
    void TakeRecord() override { _config = _source.Find(); }
    const ABTestCommonInfo* TestInfo() const override { return Config(); }

    std::optional<Data> _config;

private:
    static inline const RemoteRecord<Data> _source{T::KEY};
    static inline InstanceSlot<T> _instance;
};

}
