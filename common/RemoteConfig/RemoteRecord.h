#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Json.h"
#include "engine/Core/Type.h"

#include <functional>
#include <optional>

namespace Common {

// A record that the remote configuration may bring. Whoever reads it declares it, and so says what it is checked against
// when it comes: what is in force is always of use, and nobody else looks for mistakes.
//
//   static const RemoteRecord<StorePaths> storePaths{"StorePaths"};
//   static const RemoteRecord<PreRegConfig> gifts{"*PreReg*"}; // each key with that word, in any letter case
class RemoteRecordBase {
public:
    // Hears of each member that a record does not know. Only a record that is being checked has one.
    using Unknown = std::function<void(const JsonError& mistake)>;

    // Who reads the record of that key; none where nobody does.
    static const RemoteRecordBase* Of(std::string_view key);
    // Throws JsonError for one that is of no use.
    virtual void Check(const Json& record, const Unknown& unknown) const = 0;

    static void Read(const Type& type, void* record, const Json& json, const Unknown& unknown);
    // A text may hold the record, or be one.
    static Json Parse(const std::string& text);

protected:
    explicit RemoteRecordBase(std::string_view key);
    RemoteRecordBase(const RemoteRecordBase&) = delete;
    ~RemoteRecordBase() = default;

    std::vector<Json> InForce() const; // in the keys' order

private:
    int Claim(std::string_view key) const;

    std::string_view _key;
    const RemoteRecordBase* _next;
};

template <class T>
class RemoteRecord : public RemoteRecordBase {
public:
    using Reader = T (*)(const Json& json, const Unknown& unknown);

    explicit RemoteRecord(std::string_view key, Reader read = &ReadPlain)
        : RemoteRecordBase(key), _read(read) {}

    // The game's own is there where no other has come.
    std::vector<T> All() const {
        std::vector<T> all;
        for (const Json& json : InForce()) all.push_back(_read(json, {}));
        return all;
    }
    std::optional<T> Find() const {
        std::vector<T> all = All();
        return all.empty() ? std::nullopt : std::optional(std::move(all.back()));
    }
    T Get() const { return Find().value_or(T()); }

    void Check(const Json& record, const Unknown& unknown) const override { _read(record, unknown); }

private:
    static T ReadPlain(const Json& json, const Unknown& unknown) {
        T record;
        Read(T::StaticType, &record, json, unknown);
        return record;
    }

    Reader _read;
};

// Why a record of that class is of no use, wherever a remote record holds one; an empty text where all is well.
//   static const RemoteCheck<OfferGroup> group{[](const OfferGroup& group) { return Mistakes::InProduct(...); }};
class RemoteCheckBase {
public:
    static std::string MistakeIn(const Type& type, const void* record);

protected:
    explicit RemoteCheckBase(const Type& type);
    ~RemoteCheckBase() = default;
    virtual std::string Ask(const void* record) const = 0;

private:
    const Type& _type;
    const RemoteCheckBase* _next;
};

template <class T>
class RemoteCheck : RemoteCheckBase {
public:
    explicit RemoteCheck(std::string (*ask)(const T& record)) : RemoteCheckBase(T::StaticType), _ask(ask) {}

private:
    std::string Ask(const void* record) const override {
        if constexpr (std::derived_from<T, Object>) {
            return _ask(*static_cast<const T*>(static_cast<const Object*>(record)));
        } else {
            return _ask(*static_cast<const T*>(record));
        }
    }

    std::string (*_ask)(const T& record);
};

}
