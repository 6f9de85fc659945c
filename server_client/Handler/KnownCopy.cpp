#include "server_client/Handler/KnownCopy.h"

#include "common/Cloud/WireText.h"
#include "engine/Store/Credentials.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Compression.h"
#include "engine/Text/Digest.h"
#include "engine/Time/Clock.h"

namespace QuorNakama {

namespace {

constexpr std::string_view Agreed = "_AGREED", Sent = "_SENT", Writes = "_WRITES", Arriving = "_ARRIVING",
                           Behind = "_BEHIND", Earlier = "_EARLIER", Rested = "_RESTED", SentIn = "_SENT_IN",
                           Signer = "_SIGNER", GivenUp = "_GIVEN_UP";
constexpr std::string_view Signed =
    "_SIGNED"; // the marks of a copy that was forgotten: their numbers never go back
constexpr std::string_view BegunAnew = "{}";   // the agreed copy of what was deleted
constexpr const char* PackedMember = "Packed"; // the rest of a value that a server would find too large
constexpr size_t MostBytesUnpacked = 150'000;
constexpr int MostRemembered = 8; // of the server's latest copies, and of those that have rested there

Json WithoutMarks(const Json& marked) {
    if (const Json* packed = marked.Find(PackedMember); packed != nullptr && packed->IsText())
        return Wire::ParseOrNull(Uncompress(FromBase64(packed->AsText()).value_or("")));
    if (marked.Find(WriteMarks::Member) == nullptr) return marked;
    Json plain = Json::Object();
    for (const auto& [name, member] : marked.Members()) {
        if (name != WriteMarks::Member) plain.Set(name, member);
    }
    return plain;
}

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

Json KnownCopy::Stored() const {
    return Wire::ParseOrNull(DeviceStore::GetText(Key(Agreed)));
}

Json KnownCopy::Value() const {
    return WithoutMarks(Stored());
}

Json KnownCopy::Origin() const {
    const std::string version = Version();
    const bool isFirst = !IsKnown() && (version.empty() || version == "*") && Marks({}).ToJson().Size() == 0;
    return isFirst ? Json::Object() : Value();
}

std::string KnownCopy::Place(std::string_view list, int number) const {
    return Key(list) + std::to_string(number % MostRemembered);
}

void KnownCopy::Remember(std::string_view marked, std::string_view list) {
    const int count = DeviceStore::GetCount(Key(list));
    if (DeviceStore::GetText(Place(list, count)) == marked)
        return; // read again, it would push an earlier one out
    DeviceStore::SetInt(Key(list), count + 1);
    DeviceStore::SetText(Place(list, count + 1), marked);
}

void KnownCopy::Drop(std::string_view list) {
    for (const std::string& key : DeviceStore::KeysLike(Key(list) + "*")) DeviceStore::Delete(key);
}

void KnownCopy::GiveUpSent() {
    if (const std::string sent = DeviceStore::GetText(Key(Sent)); !sent.empty()) {
        // What waits there longest arrives first. Where there are too many, the latest gives way.
        DeviceStore::SetInt(Key(GivenUp), std::min(DeviceStore::GetCount(Key(GivenUp)), MostRemembered - 1));
        Remember(sent, GivenUp);
    }
    DeviceStore::Delete(Key(Sent));
}

void KnownCopy::RememberRested() {
    const int hour = int(Clock::UtcNow().UnixSeconds() / 3600);
    if (std::abs(hour - DeviceStore::GetInt(Key(SentIn))) > 1)
        Remember(DeviceStore::GetText(Place(Earlier, DeviceStore::GetCount(Key(Earlier)))), Rested);
    DeviceStore::SetInt(Key(SentIn), hour);
}

Json KnownCopy::OriginWith(const Json& marked) const {
    const WriteMarks here = Marks(Stored()), there = WriteMarks::Of(marked);
    for (const std::string_view list : {Earlier, Rested}) {
        const int count = DeviceStore::GetCount(Key(list));
        for (int i = count; i > std::max(count - MostRemembered, 0); i--) {
            const Json copy = Wire::ParseOrNull(DeviceStore::GetText(Place(list, i)));
            if (copy.IsObject() && WriteMarks::Of(copy).AreCommonTo(here, there)) return WithoutMarks(copy);
        }
    }
    return {};
}

Json KnownCopy::Plain(std::string_view value) {
    return WithoutMarks(Wire::ParseOrNull(value));
}

Json KnownCopy::Completed(Json value) const {
    return Complete(std::move(value), Value());
}

bool KnownCopy::Says(const Json& value) const {
    const Json agreed = Value();
    return Wire::Sorted(Complete(value, agreed)) == Wire::Sorted(agreed);
}

bool KnownCopy::Holds(const Json& marked) const {
    return Wire::Sorted(Stored()) == Wire::Sorted(marked);
}

WriteMarks KnownCopy::Marks(const Json& agreed) const {
    WriteMarks marks(Wire::ParseOrNull(DeviceStore::GetText(Key(Signed))));
    marks.Add(WriteMarks::Of(agreed));
    return marks;
}

WriteMarks::Age KnownCopy::AgeOf(const Json& marked) const {
    return WriteMarks::Of(marked).SinceKnown(Marks(Stored()));
}

bool KnownCopy::IsKnown() const {
    return DeviceStore::Has(Key(Agreed));
}

void KnownCopy::Begin(std::string_view value) {
    DeviceStore::SetText(Key(Agreed), value);
}

void KnownCopy::Agree(const std::string& version, std::string_view value) {
    Remember(value, Earlier);
    std::string agreed(value);
    bool isWhole = true;
    if (value != DeviceStore::GetText(Key(Sent))) { // its own writes have it all
        const Json before = Stored(), marked = Wire::ParseOrNull(value), there = WithoutMarks(marked);
        Json whole = Complete(there, WithoutMarks(before));
        isWhole = whole == there;
        if (isWhole) whole = marked;
        WriteMarks marks = Marks(before);
        marks.Add(WriteMarks::Of(marked));
        agreed = whole.Set(WriteMarks::Member, marks.ToJson()).ToText();
    }
    DeviceStore::SetText(_versionKey, version);
    DeviceStore::SetText(Key(Agreed), agreed);
    DeviceStore::Delete(Key(Sent));
    DeviceStore::Delete(Key(Behind));
    Drop(GivenUp); // the server would refuse them now
    if (!isWhole) Outdo(version);
}

void KnownCopy::Outdo(const std::string& version) {
    DeviceStore::SetText(_versionKey, version);
    DeviceStore::SetInt(Key(Behind), 1);
}

bool KnownCopy::IsServerBehind() const {
    return DeviceStore::Has(Key(Behind));
}

void KnownCopy::Bring(const std::string& version, std::string_view value) {
    DeviceStore::SetText(Key(Arriving), version);
    DeviceStore::SetText(Key(Agreed), value);
}

std::optional<KnownCopy::Arrival> KnownCopy::TakeArrival() {
    if (!DeviceStore::Has(Key(Arriving))) return std::nullopt;
    const Arrival arrival{DeviceStore::GetText(Key(Arriving)), DeviceStore::GetText(Key(Agreed))};
    for (const std::string_view what : {Arriving, Agreed}) DeviceStore::Delete(Key(what));
    return arrival;
}

void KnownCopy::SetMissing() {
    GiveUpSent();
    DeviceStore::SetText(Key(Signed), Marks(Stored()).ToJson().ToText());
    if (DeviceStore::GetText(Key(Agreed)) != BegunAnew) DeviceStore::Delete(Key(Agreed));
    DeviceStore::Delete(Key(Behind));
    DeviceStore::SetText(_versionKey, "*");
}

void KnownCopy::Forget() {
    SetMissing();
    Begin(BegunAnew);
    DeviceStore::Delete(_versionKey);
    for (const std::string_view list : {Earlier, Rested, GivenUp}) Drop(list);
}

bool KnownCopy::HasUnansweredWrite(const StorageObjectInfo& object) {
    return DeviceStore::Has(KnownCopy(object).Key(Sent));
}

std::string KnownCopy::Send(std::string_view value) {
    RememberRested();
    const Json agreed = Stored();
    Json written = Complete(Wire::ParseOrNull(value), WithoutMarks(agreed));
    if (!written.IsObject()) return std::string(value); // the server will refuse it
    if (const std::string whole = written.ToText(); whole.size() > MostBytesUnpacked) {
        written = Json::Object();
        written.Set(PackedMember, ToBase64(Compress(whole)));
    }
    const int number = DeviceStore::GetCount(Key(Writes)) + 1;
    WriteMarks marks = Marks(agreed);
    marks.Sign(Name(), number);
    written.Set(WriteMarks::Member, marks.ToJson());
    const std::string text = written.ToText();
    DeviceStore::SetInt(Key(Writes), number);
    DeviceStore::SetText(Key(Sent), text);
    return text;
}

void KnownCopy::Recognise(const Json& marked) {
    const WriteMarks there = WriteMarks::Of(marked);
    GiveUpSent();
    const int count = DeviceStore::GetCount(Key(GivenUp));
    for (int i = count; i > std::max(count - MostRemembered, 0); i--) {
        const std::string sent = DeviceStore::GetText(Place(GivenUp, i));
        if (!there.HasWriteOf(Name(), WriteMarks::Of(Wire::ParseOrNull(sent)))) continue;
        DeviceStore::SetText(Key(Agreed), sent);
        Remember(sent, Earlier);
        Drop(GivenUp);
        break;
    }
    // Another computer has a copy of this profile, or had this one before.
    if (there.HasMoreOf(Name(), Marks(Stored()))) DeviceStore::SetText(Key(Signer), NewGuid().substr(0, 8));
}

std::string KnownCopy::Name() const {
    const std::string name = DeviceStore::GetText(Key(Signer));
    return name.empty() ? DeviceId::Alias() : name;
}

}
