/*
 * Finds the reader for a key, fills records from JSON and looks for mistakes in them. Records and
 * checks are static objects that link themselves into two lists as they are constructed. Of picks
 * the record with the strongest claim to a key; Read fills it and, when asked to report, looks for
 * unread members and then runs the checks. InForce gathers the texts that belong to one record.
 */
#include "common/RemoteConfig/RemoteRecord.h"

#include "common/Json/SubclassConverter.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Rewards/Reward.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"

#include <climits>

namespace Common {

namespace {

constexpr std::string_view Quantity = "RewardQuantity";

// constinit makes both heads null before any constructor runs, so records and checks in other
// files can link themselves in whatever order they are built.
constinit const RemoteRecordBase* firstRecord = nullptr;
constinit const RemoteCheckBase* firstCheck = nullptr;

JsonOptions Options() {
    // Static because the options hold a pointer to it after this function has returned.
    static SubclassConverter rewards(&Reward::StaticType);
    return {.ignoreCase = true, .converters = {&rewards}};
}

const Field* FindField(const Type& type, std::string_view name) {
    const auto found = std::ranges::find_if(
        type.Fields(), [name](const Field& field) { return EqualsIgnoreCase(field.name, name); });
    return found != type.Fields().end() ? &*found : nullptr;
}

// A reward or its quantity that is left out means 1. Beside a member that nobody reads it is misspelt.
bool LacksReward(const Type& type, const Json& json) {
    return std::ranges::any_of(type.Fields(), [&json](const Field& field) {
        // A field counts as a reward if its type has a quantity itself. A reward in an optional
        // has another kind and doesn't count.
        const bool isReward =
            field.value->kind == ValueKind::Record && FindField(*field.value->type, Quantity) != nullptr;
        return (isReward || EqualsIgnoreCase(field.name, Quantity)) &&
               std::ranges::none_of(json.Members(), [&field](const auto& member) {
                   return EqualsIgnoreCase(member.first, field.name);
               });
    });
}

void FindUnknown(const ValueType& type, const Json& json, const RemoteRecordBase::Unknown& unknown) {
    if (type.kind == ValueKind::Record) {
        for (const auto& [name, member] : json.Members()) {
            if (const Field* field = FindField(*type.type, name)) {
                FindUnknown(*field->value, member, unknown);
                continue;
            }
            std::string known;
            for (const Field& field : type.type->Fields()) known += " " + field.name;
            const JsonError mistake(Format("nobody reads \"{0}\", expected one of:{1}", name, known),
                                    member.Line());
            // Where RewardQuantity is the one reward field, {"RewardQuantty": 5} throws, as the
            // reward would quietly be 1. With RewardQuantity given as well, the odd member is only
            // reported.
            if (LacksReward(*type.type, json)) throw mistake;
            unknown(mistake);
        }
    } else if (type.kind == ValueKind::Optional && !json.IsNull()) {
        FindUnknown(*type.element, json, unknown);
    } else if (type.kind == ValueKind::List && json.IsArray()) {
        for (const Json& item : json.Items()) FindUnknown(*type.element, item, unknown);
    }
}

// Throws JsonError.
void FindMistakes(const ValueType& type, const void* value) {
    if (type.kind == ValueKind::Record) {
        // The record's own checks come before those of its fields, and the first mistake ends the
        // search.
        if (const std::string mistake = RemoteCheckBase::MistakeIn(*type.type, value); !mistake.empty())
            throw JsonError(mistake);
        for (const Field& field : type.type->Fields()) {
            try {
                FindMistakes(*field.value, field.In(value));
            } catch (const JsonError& error) {
                // Each level puts its field in front, so a bad id in a carousel reads
                // "offer_groups: product_ids: there is no product ...". The place in a list is not
                // told.
                throw JsonError(field.name + ": " + error.what());
            }
        }
    } else if (type.kind == ValueKind::Optional || type.kind == ValueKind::List) {
        // The callback captures nothing, so the element's type travels through the untyped
        // pointer. The casts serve the signature of each; the value is only read.
        type.each(const_cast<void*>(value), const_cast<ValueType*>(type.element),
                  [](void* element, const void*, void* item) {
                      FindMistakes(*static_cast<const ValueType*>(element), item);
                  });
    }
}

}

// ---- records

RemoteRecordBase::RemoteRecordBase(std::string_view key)
    : _key(key), _next(std::exchange(firstRecord, this)) {}

// The longest word counts, and of two the first.
int RemoteRecordBase::Claim(std::string_view key) const {
    // A key without a star must match exactly, case included, and beats any pattern. A pattern
    // such as *Offer* loses its first and last character and ignores case.
    if (!_key.starts_with('*')) return key == _key ? INT_MAX : -1;
    const std::string word = ToLower(_key.substr(1, _key.size() - 2));
    const size_t at = ToLower(key).find(word);
    // "*Offer*" claims "DailyOffer" with 5000 - 5 = 4995. The limit of 999 lets a longer word win
    // wherever it stands: six letters give at least 5001.
    return at == std::string::npos ? -1 : int(word.size() * 1000 - std::min<size_t>(at, 999));
}

const RemoteRecordBase* RemoteRecordBase::Of(std::string_view key) {
    const RemoteRecordBase* best = nullptr;
    int claim = -1;
    for (const RemoteRecordBase* record = firstRecord; record != nullptr; record = record->_next) {
        // Of equal claims the first in the list stays, which is the record constructed last.
        // Starting from -1 leaves null where nobody claims the key.
        if (record->Claim(key) > claim) claim = (best = record)->Claim(key);
    }
    return best;
}

void RemoteRecordBase::Read(const Type& type, void* record, const Json& json, const Unknown& unknown) {
    ReadRecord(type, record, json, Options());
    // Without a callback the record is just filled, and neither unread members nor mistakes are
    // looked for.
    if (!unknown) return;
    const ValueType value{.kind = ValueKind::Record, .type = &type};
    // Unread members come first, so they are reported even if a mistake then throws.
    FindUnknown(value, json, unknown);
    FindMistakes(value, record);
}

Json RemoteRecordBase::Parse(const std::string& text) {
    // Text without a brace or bracket is no object or list, so it becomes a JSON text as it stands
    // and isn't parsed.
    return text.find_first_of("{[") != text.npos ? Json::Parse(text) : Json(text);
}

std::vector<Json> RemoteRecordBase::InForce() const {
    std::vector<std::string> keys{std::string(_key)};
    if (_key.starts_with('*')) {
        keys = RemoteConfiguration::Keys();
        // A pattern gets just the keys that it wins, so a key with a stronger claimant isn't read
        // twice.
        std::erase_if(keys, [this](const std::string& key) { return Of(key) != this; });
    }
    std::vector<Json> records;
    for (const std::string& key : keys) {
        const std::string text = RemoteConfigStrings::GetString(key);
        if (!text.empty()) records.push_back(Parse(text));
    }
    return records;
}

// ---- checks

RemoteCheckBase::RemoteCheckBase(const Type& type) : _type(type), _next(std::exchange(firstCheck, this)) {}

std::string RemoteCheckBase::MistakeIn(const Type& type, const void* record) {
    for (const RemoteCheckBase* check = firstCheck; check != nullptr; check = check->_next) {
        // A check for a base type also runs on the types derived from it.
        if (!type.IsA(check->_type)) continue;
        if (std::string mistake = check->Ask(record); !mistake.empty()) return mistake;
    }
    return {};
}

}
