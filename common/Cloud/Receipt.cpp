#include "common/Cloud/Receipt.h"

#include "common/Cloud/ICloudIOServiceSubscriber.h"
#include "common/Cloud/Merging.h"
#include "common/Cloud/WireText.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Store/Credentials.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

namespace Common {

namespace {

constexpr size_t MostKept = 200;     // what a keen player claims in three weeks
constexpr const char* Mark = "Mark"; // when, and by which computer

std::map<std::string, std::string> Records() {
    std::map<std::string, std::string> records;
    if (auto* player = dynamic_cast<ICloudIOServiceSubscriber*>(ProgressionHandler::Instance())) {
        for (StorageObjectInfo& info : player->GetStorageObjectInfos(true, false))
            records.emplace(info.Key, std::move(info.Data));
    }
    return records;
}

std::string KeyOf(std::string_view record) {
    return Format("Receipts_{0}", record);
}

// Amounts by their difference, lists by what is new, a FreeTime by the end that it would have without earlier gifts. Null for
// nothing.
Json Gain(const Json& before, const Json& after) {
    if (after == before) return {};
    if (after.IsNumber()) return after.AsNumber() - (before.IsNumber() ? before.AsNumber() : 0);
    Json gain;
    if (after.IsObject()) {
        for (const auto& [name, value] : after.Members()) {
            const FreeTime free(after, name), earlier(before, name);
            if (free.begun > DateTime::MinValue() && free.end > earlier.end)
                gain.Set(name, ToText(free.end - std::max(earlier.end - free.begun, TimeSpan::Zero())));
            if (Json part = Gain(before[name], value); !part.IsNull()) gain.Set(name, std::move(part));
        }
    } else if (after.IsArray()) {
        const bool hasPlaces = IsListOfNumbers(after);
        for (size_t place = 0; place < after.Size(); place++) {
            const Json& item = after.Items()[place];
            if (hasPlaces) {
                gain.Add(Gain(ItemAt(before, place), item));
            } else if (item != ItemAt(before, place) &&
                       (!before.IsArray() || std::ranges::count(before.Items(), item) == 0)) {
                gain.Add(item);
            }
        }
    }
    return gain;
}

// An amount that is unknown stays so. Of a FreeTime, both payments are over at the later of their ends.
Json Sum(const Json& known, const Json& gain, const Json& there) {
    if (gain.IsNumber() && known.IsNumber()) return known.AsNumber() + gain.AsNumber();
    if (gain.IsText()) return Later(known, Later(gain, there));
    if (gain.IsObject() && known.IsObject()) {
        Json sum = known;
        for (const auto& [name, part] : gain.Members()) sum.Set(name, Sum(known[name], part, there[name]));
        return sum;
    }
    if (!gain.IsArray()) return known;
    if (IsListOfNumbers(known)) {
        Json sum = Json::Array();
        for (size_t place = 0; place < known.Size(); place++)
            sum.Add(Sum(known.Items()[place], ItemAt(gain, place), {}));
        return sum;
    }
    // A record that is sent while a gift is paid has its item, and the receipt follows: both know that item already.
    const auto holds = [](const Json& list, const Json& item) {
        return list.IsArray() && std::ranges::count(list.Items(), item) > 0;
    };
    Json all = known.IsArray() ? known : Json::Array();
    for (const Json& item : gain.Items()) {
        if (!holds(known, item) || !holds(there, item)) all.Add(item);
    }
    return all;
}

// Where one computer has paid more, the player had earned more there.
Json PaidByBoth(const Json& paid, const Json& there) {
    if (paid.IsNumber() && there.IsNumber() && paid.AsNumber() > 0)
        return std::min(paid.AsNumber(), there.AsNumber());
    if (!paid.IsObject()) return paid;
    Json both = paid;
    for (const auto& [name, part] : paid.Members()) both.Set(name, PaidByBoth(part, there[name]));
    return both;
}

// Earlier versions left null in the place of one that another computer had dropped: that is the first to go.
Json WithoutOldest(const Json& receipts) {
    std::vector<Json::Member> all = receipts.Members();
    std::ranges::sort(all, std::greater(), [](const Json::Member& one) {
        if (one.second.IsNull()) return std::pair(false, std::string());
        return std::pair(one.first.starts_with(Receipt::Bought), one.second[Mark].ToText());
    });
    all.resize(std::min(all.size(), MostKept));
    Json kept;
    for (Json::Member& one : all) kept.Set(std::move(one.first), std::move(one.second));
    return kept;
}

}

Receipt::Receipt(std::string gift) : _gift(std::move(gift)), _before(Records()) {}

Receipt::~Receipt() {
    const bool isKnown = IsKnown(_gift);
    for (const auto& [record, after] : Records()) {
        if (after == _before[record]) continue;
        Json paid = Gain(Wire::ParseOrNull(_before[record]), Wire::ParseOrNull(after));
        if (paid.IsNull()) continue;
        Json receipts = Of(record);
        const std::string mark = Format("{0} {1}", Clock::UtcNow().UnixSeconds(), DeviceId::Alias());
        receipts.Set(_gift, Wire::ObjectOf({{Mark, mark}, {Paid, std::move(paid)}}));
        DeviceStore::SetText(KeyOf(record), WithoutOldest(receipts).ToText());
    }
    if (!isKnown) OnFirstPaid()(_gift);
}

bool Receipt::IsKnown(const std::string& gift) {
    return std::ranges::any_of(Records(),
                               [&](const auto& record) { return Of(record.first).Find(gift) != nullptr; });
}

Json Receipt::Of(std::string_view record) {
    Json receipts = Wire::ParseOrNull(DeviceStore::GetText(KeyOf(record)));
    return receipts.IsObject() ? receipts : Json();
}

void Receipt::Restore(std::string_view record, const Json& receipts) {
    if (receipts.IsObject()) DeviceStore::SetText(KeyOf(record), WithoutOldest(receipts).ToText());
}

Json Receipt::AddPaidTwice(const Json& before, const Json& here, const Json& there) {
    const Json& receipts = here[Member];
    if (!before.IsObject() || !receipts.IsObject()) return before;
    Json known = before;
    for (const auto& [gift, receipt] : receipts.Members()) {
        const Json& paidThere = there[Member][gift];
        const Json &mine = receipt[Mark], &theirs = paidThere[Mark], &old = before[Member][gift][Mark];
        if (theirs.IsNull() || mine == theirs || mine == old || theirs == old) continue;
        const Json both = PaidByBoth(receipt[Paid], paidThere[Paid]);
        known = Sum(known, both, paidThere[Paid]);
        OnTakenBack()(both);
    }
    return known;
}

}
