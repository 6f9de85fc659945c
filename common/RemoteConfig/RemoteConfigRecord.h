#pragma once
#include "common/RemoteConfig/ABTesting_Base.h"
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
        const char* key;
        // Read once for each configuration; one that lacks the key leaves the record of the one before in
        // force. Others are read whenever asked, and a missing key leaves no record.
        bool oncePerAssignment = false;
        // An unreadable text leaves the record before it in force.
        bool keepsWhenUnreadable = false;
        bool reportsTest = true;
    };
    explicit RemoteConfigComponent(const Rules& rules) : _rules(rules) {}

    void UpdateTest() override;

    virtual void ClearRecord() = 0;
    virtual bool ParseRecord(const std::string& json) = 0; // false for an unreadable text
    virtual const ABTestCommonInfo* TestInfo() const = 0;
    static bool Read(const Type& type, void* record, const std::string& json);

    bool _refreshConfigData = true;

private:
    void Refresh();

    Rules _rules;
    std::optional<std::string> _lastConfigHash;
};

// Base of the record components, with the class itself and its record:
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
    void ClearRecord() override { _config.reset(); }
    bool ParseRecord(const std::string& json) override {
        Data data;
        if (!Read(Data::StaticType, &data, json)) return false;
        _config = std::move(data);
        return true;
    }
    const ABTestCommonInfo* TestInfo() const override { return Config(); }

    std::optional<Data> _config;

private:
    static inline InstanceSlot<T> _instance;
};

}
