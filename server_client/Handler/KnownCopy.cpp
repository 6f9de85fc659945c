/*
 * Remembers on the device what this player's copy of a stored object was when device and server
 * last agreed, and what was sent since. Each copy carries a table with the number of every
 * writer's last write, and comparing two tables shows which copy builds on which. PrepareWrite
 * numbers and records a write, Agree settles it, and Includes and OriginOf judge a copy that comes
 * from the server. Bring and TakeArrival hand over a copy that has arrived but is not yet taken
 * in.
 */
#include "server_client/Handler/KnownCopy.h"

#include "common/Cloud/WireText.h"
#include "engine/Store/Credentials.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Compression.h"
#include "engine/Text/Digest.h"
#include "engine/Time/Clock.h"

namespace QuorNakama {

namespace {

constexpr std::string_view Agreed = "_AGREED", Sent = "_SENT", Writes = "_WRITES", Arriving = "_ARRIVING";
constexpr const char* WritersMember = "Writes"; // the number of each one's last write
constexpr const char* PackedMember = "Packed";  // the rest of a value that a server would find too large
constexpr size_t MostBytesUnpacked = 150'000;
constexpr int64_t MostWrites = INT32_MAX; // a larger number is damaged

using Writers = std::map<std::string, int64_t>;

Writers WritersOf(const Json& copy) {
    Writers writers;
    if (!copy[WritersMember].IsObject()) return writers;
    for (const auto& [name, number] : copy[WritersMember].Members()) {
        // Staying below the largest int leaves room for PrepareWrite to add one to a number from a
        // copy. Entries of another kind are skipped, as if that writer had never written.
        if (number.GetKind() == Json::Kind::Integer && number.AsInteger() < MostWrites)
            writers[name] = number.AsInteger();
    }
    return writers;
}

// Whether the first table knows every write in the second. {A:5, B:2} has all of {A:4}, but not of
// {A:4, C:1}. An empty second table is covered by any.
bool HasAllOf(const Writers& writers, const Writers& others) {
    return std::ranges::all_of(others, [&](const auto& other) {
        const auto found = writers.find(other.first);
        return found != writers.end() && found->second >= other.second;
    });
}

Json WithoutWriters(const Json& copy) {
    // A packed copy holds its whole value in this one member, with the writers beside it, so
    // unpacking already leaves them out.
    if (const Json* packed = copy.Find(PackedMember); packed != nullptr && packed->IsText())
        return Wire::ParseOrNull(Uncompress(FromBase64(packed->AsText()).value_or("")));
    if (copy.Find(WritersMember) == nullptr) return copy;
    Json plain = Json::Object();
    for (const auto& [name, member] : copy.Members()) {
        if (name != WritersMember) plain.Set(name, member);
    }
    return plain;
}

// Fills in what the value lacks from the agreed copy, so that members this value does not mention
// survive a write. Only the top level is filled, and a member set to null comes back with its
// agreed content.
Json Complete(Json value, const Json& agreed) {
    if (!value.IsObject() || !agreed.IsObject()) return value;
    for (const auto& [name, member] : agreed.Members()) {
        if (value[name].IsNull() && !member.IsNull()) value.Set(name, member);
    }
    return value;
}

}

std::string KnownCopy::Version() const {
    return DeviceStore::GetText(_versionKey);
}

bool KnownCopy::IsKnown() const {
    return DeviceStore::Has(Key(Agreed));
}

bool KnownCopy::HasUnansweredWrite(const StorageObjectInfo& object) {
    return DeviceStore::Has(KnownCopy(object).Key(Sent));
}

Json KnownCopy::Stored(std::string_view what) const {
    return Wire::ParseOrNull(DeviceStore::GetText(Key(what), "{}"));
}

bool KnownCopy::Says(const Json& value) const {
    const Json agreed = WithoutWriters(Stored(Agreed));
    // The value is completed just as PrepareWrite would do it, so this tells whether writing it
    // would change anything. Sorting makes the order of members irrelevant.
    return Wire::Sorted(Complete(value, agreed)) == Wire::Sorted(agreed);
}

Json KnownCopy::Plain(std::string_view copy) {
    return WithoutWriters(Wire::ParseOrNull(copy));
}

bool KnownCopy::Includes(const Json& copy) const {
    const Writers there = WritersOf(copy), agreed = WritersOf(Stored(Agreed));
    // With {A:5, B:2} agreed, a copy with {A:5, B:1} is older and included, while {A:5, B:3} has
    // news. Equal tables answer false. The sent copy is asked too, since a write may have reached
    // the server without its answer reaching the device.
    return there != agreed && (HasAllOf(agreed, there) || HasAllOf(WritersOf(Stored(Sent)), there));
}

Json KnownCopy::OriginOf(const Json& copy) const {
    const Writers there = WritersOf(copy);
    const Json sent = Stored(Sent), agreed = Stored(Agreed);
    // The sent copy is the later base, so it is tried first. The size check matters because a
    // missing one reads as an empty object, whose empty table any copy would cover.
    if (sent.Size() > 0 && HasAllOf(there, WritersOf(sent))) return WithoutWriters(sent);
    // Null means that the copy was made without knowing the agreed one, so there is no common
    // origin to compare with.
    return HasAllOf(there, WritersOf(agreed)) ? WithoutWriters(agreed) : Json();
}

void KnownCopy::Begin(std::string_view value) {
    DeviceStore::SetText(Key(Agreed), value);
}

void KnownCopy::Agree(const std::string& version, std::string_view copy) {
    DeviceStore::SetText(_versionKey, version);
    DeviceStore::SetText(Key(Agreed), copy);
    // The write is answered now, so HasUnansweredWrite turns false.
    DeviceStore::Delete(Key(Sent));
}

void KnownCopy::Bring(const std::string& version, std::string_view copy) {
    // The version waits under its own key and leaves Version unchanged until the arrival has been
    // dealt with.
    DeviceStore::SetText(Key(Arriving), version);
    DeviceStore::SetText(Key(Agreed), copy);
}

std::optional<KnownCopy::Arrival> KnownCopy::TakeArrival() {
    if (!DeviceStore::Has(Key(Arriving))) return std::nullopt;
    const Arrival arrival{DeviceStore::GetText(Key(Arriving)), DeviceStore::GetText(Key(Agreed))};
    // An arrival is handed out once. The agreed copy goes with it, so IsKnown is false until
    // Begin, Bring or Agree stores one again.
    for (const std::string_view what : {Arriving, Agreed}) DeviceStore::Delete(Key(what));
    return arrival;
}

void KnownCopy::SetMissing() {
    // In Nakama, a write with the version "*" succeeds only where no object exists yet. The count
    // of writes is kept, so numbering goes on from there.
    DeviceStore::SetText(_versionKey, "*");
    for (const std::string_view what : {Agreed, Sent}) DeviceStore::Delete(Key(what));
}

std::string KnownCopy::PrepareWrite(std::string_view value) {
    const Json agreed = Stored(Agreed);
    Json written = Complete(Wire::ParseOrNull(value), WithoutWriters(agreed));
    if (!written.IsObject()) return std::string(value); // the server will refuse it
    // The size is taken before the writers are added: 150,000 bytes stay plain, one more is
    // packed.
    if (const std::string whole = written.ToText(); whole.size() > MostBytesUnpacked) {
        written = Json::Object();
        written.Set(PackedMember, ToBase64(Compress(whole)));
    }
    // Starting from the agreed table and raising only this device's number makes the new copy
    // cover the agreed one.
    Writers writers = WritersOf(agreed);
    int64_t& number = writers[DeviceId::Alias()];
    // It never goes back: where nothing is counted yet, as after an account's deletion, the time lies ahead of any before.
    number = std::max(number, int64_t(DeviceStore::GetCount(Key(Writes), Clock::UtcNow().UnixSeconds()))) + 1;
    DeviceStore::SetInt(Key(Writes), int(number));
    Json member = Json::Object();
    for (const auto& [name, last] : writers) member.Set(name, last);
    written.Set(WritersMember, std::move(member));
    const std::string text = written.ToText();
    // Recorded before the text is handed out, so that the write can be recognised later even if
    // its answer is lost.
    DeviceStore::SetText(Key(Sent), text);
    return text;
}

}
