#include "server_client/Handler/KnownCopy.h"

#include "common/Cloud/WireText.h"
#include "engine/Store/Credentials.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Compression.h"
#include "engine/Text/Digest.h"

namespace QuorNakama {

namespace {

constexpr std::string_view Agreed = "_AGREED", Sent = "_SENT", Writes = "_WRITES", Arriving = "_ARRIVING";
constexpr const char* WritesMember = "Writes"; // of a value: how many each computer has made
constexpr const char* PackedMember = "Packed"; // the rest of a value that a server would find too large
constexpr size_t MostBytesUnpacked = 150'000;

}

std::string KnownCopy::Version() const {
    return DeviceStore::GetText(_versionKey);
}

std::string KnownCopy::Stored() const {
    return DeviceStore::GetText(Key(Agreed));
}

Json KnownCopy::WithoutMarks(std::string_view value) {
    const Json marked = Wire::ParseOrNull(value);
    if (const Json* packed = marked.Find(PackedMember); packed != nullptr && packed->IsText())
        return Wire::ParseOrNull(Uncompress(FromBase64(packed->AsText()).value_or("")));
    if (marked.Find(WritesMember) == nullptr) return marked;
    Json plain = Json::Object();
    for (const auto& [name, member] : marked.Members()) {
        if (name != WritesMember) plain.Set(name, member);
    }
    return plain;
}

std::string KnownCopy::PlainText(const std::string& value) {
    const Json plain = WithoutMarks(value);
    return plain.IsNull() ? value : plain.ToText();
}

bool KnownCopy::IsKnown() const {
    return DeviceStore::Has(Key(Agreed));
}

void KnownCopy::Begin(std::string_view value) {
    DeviceStore::SetText(Key(Agreed), value);
}

void KnownCopy::Agree(const std::string& version, std::string_view value) {
    DeviceStore::SetText(_versionKey, version);
    DeviceStore::SetText(Key(Agreed), value);
    DeviceStore::Delete(Key(Sent));
}

void KnownCopy::Bring(const std::string& version, std::string_view value) {
    DeviceStore::SetText(Key(Arriving), version);
    DeviceStore::SetText(Key(Agreed), value);
}

std::optional<KnownCopy::Arrival> KnownCopy::TakeArrival() {
    if (!DeviceStore::Has(Key(Arriving))) return std::nullopt;
    const Arrival arrival{DeviceStore::GetText(Key(Arriving)), DeviceStore::GetText(Key(Agreed))};
    DeviceStore::Delete(Key(Arriving));
    return arrival;
}

void KnownCopy::SetMissing() {
    Forget();
    DeviceStore::SetText(_versionKey, "*");
}

void KnownCopy::Forget() {
    DeviceStore::Delete(_versionKey);
    for (const std::string_view what : {Agreed, Sent}) DeviceStore::Delete(Key(what));
}

bool KnownCopy::HasUnansweredWrite(const StorageObjectInfo& object) {
    return DeviceStore::Has(KnownCopy(object).Key(Sent));
}

int KnownCopy::WriteNumber() const {
    return DeviceStore::GetCount(Key(Writes));
}

std::string KnownCopy::Send(std::string_view value) {
    const int number = WriteNumber() + 1;
    Json written = Wire::ParseOrNull(value);
    if (!written.IsObject()) return std::string(value); // the server will refuse it
    if (value.size() > MostBytesUnpacked) {
        written = Json::Object();
        written.Set(PackedMember, ToBase64(Compress(value)));
    }
    Json writes = Wire::ParseOrNull(Stored())[WritesMember];
    writes.Set(DeviceId::Alias(), number);
    written.Set(WritesMember, std::move(writes));
    const std::string text = written.ToText();
    DeviceStore::SetInt(Key(Writes), number);
    DeviceStore::SetText(Key(Sent), text);
    return text;
}

void KnownCopy::Recognise(const Json& there) {
    const std::string sent = DeviceStore::GetText(Key(Sent));
    if (sent.empty()) return;
    if (there[WritesMember][DeviceId::Alias()] == Json(WriteNumber()))
        DeviceStore::SetText(Key(Agreed), sent);
    DeviceStore::Delete(Key(Sent));
}

}
