/*
 * Turns the marks in a value into a count and a list of drawn numbers for each writer's name, and
 * back into JSON. Sign draws the next number and puts it in through Add, which merges two sets,
 * removes duplicates and trims each list it touches. SinceKnown and AreCommonTo compare by way of
 * Lacks, which does not count a number as missing when trimming may have dropped it. The lists
 * must stay in ascending order, since the latest number is read from the end and Lacks uses a
 * binary search.
 */
#include "server_client/Handler/WriteMarks.h"

#include <algorithm>
#include <random>

namespace QuorNakama {

namespace {

constexpr std::string_view Drawn = ".drawn"; // after a writer's name
constexpr size_t MostKept = 12;
// Numbers from 2^62 up are dropped on reading, so the latest one plus a step of at most 2^30 stays
// far from the end of int64_t.
constexpr int64_t LargestStep = 1 << 30, MostDrawn = int64_t(1) << 62; // room for billions of writes

}

WriteMarks::WriteMarks(const Json& member) {
    if (!member.IsObject()) return;
    for (const auto& [name, value] : member.Members()) {
        if (value.GetKind() == Json::Kind::Integer) _writers[name].count = value.AsInteger();
        if (!value.IsArray() || !name.ends_with(Drawn)) continue;
        // A member "pc.drawn" goes to the writer "pc", the same entry that takes its count from a
        // plain integer "pc".
        std::vector<int64_t>& drawn = _writers[name.substr(0, name.size() - Drawn.size())].drawn;
        for (const Json& number : value.Items()) {
            if (number.GetKind() == Json::Kind::Integer && number.AsInteger() < MostDrawn)
                drawn.push_back(number.AsInteger());
        }
        std::ranges::sort(drawn);
    }
}

Json WriteMarks::ToJson() const {
    Json member = Json::Object();
    for (const auto& [name, writer] : _writers) {
        if (writer.count != 0) member.Set(name, writer.count);
        if (writer.drawn.empty()) continue;
        Json numbers = Json::Array();
        for (const int64_t number : writer.drawn) numbers.Add(number);
        member.Set(name + std::string(Drawn), std::move(numbers));
    }
    return member;
}

const WriteMarks::Writer& WriteMarks::Find(const std::string& writer) const {
    static const Writer none;
    const auto found = _writers.find(writer);
    return found != _writers.end() ? found->second : none;
}

void WriteMarks::Sign(const std::string& writer, int count) {
    // Not from the game's numbers, which are the same for the same seed.
    static std::random_device chance;
    WriteMarks next;
    // The remainder is 0 to 2^30 - 1, so after 100 comes a number from 101 to 100 + 2^30.
    next._writers[writer].drawn = {Find(writer).Latest() + 1 + chance() % LargestStep};
    Add(next);
    _writers[writer].count = count;
}

void WriteMarks::Add(const WriteMarks& others) {
    for (const auto& [name, other] : others._writers) {
        auto& [count, drawn] = _writers[name];
        if (other.count != 0) count = other.count;
        drawn.insert(drawn.end(), other.drawn.begin(), other.drawn.end());
        std::ranges::sort(drawn);
        drawn.erase(std::unique(drawn.begin(), drawn.end()), drawn.end());
        // The smallest go first: of 14 numbers the first two are erased.
        if (drawn.size() > MostKept) drawn.erase(drawn.begin(), drawn.end() - MostKept);
    }
}

bool WriteMarks::HasWriteOf(const std::string& writer, const WriteMarks& sent) const {
    const Writer &here = Find(writer), &there = sent.Find(writer);
    // An older game has sent it.
    if (there.drawn.empty()) return there.count != 0 && here.count == there.count;
    return std::ranges::count(here.drawn, there.Latest()) > 0;
}

bool WriteMarks::Lacks(const std::string& writer, int64_t number) const {
    const std::vector<int64_t>& drawn = Find(writer).drawn;
    // With twelve numbers from 50 to 160, a missing 40 may have been trimmed and is not held
    // against this copy, but a missing 55 is.
    const bool mayBeForgotten = drawn.size() >= MostKept && number < drawn.front();
    return !mayBeForgotten && !std::ranges::binary_search(drawn, number);
}

bool WriteMarks::HasAny(const std::function<bool(const std::string&, int64_t)>& isMeant) const {
    return std::ranges::any_of(_writers, [&](const auto& entry) {
        return std::ranges::any_of(entry.second.drawn,
                                   [&](int64_t number) { return isMeant(entry.first, number); });
    });
}

bool WriteMarks::HasMoreThan(const WriteMarks& others) const {
    return HasAny([&](const auto& writer, int64_t number) { return others.Lacks(writer, number); });
}

bool WriteMarks::HasMoreOf(const std::string& name, const WriteMarks& others) const {
    return HasAny(
        [&](const auto& writer, int64_t number) { return writer == name && others.Lacks(writer, number); });
}

WriteMarks::Age WriteMarks::SinceKnown(const WriteMarks& known) const {
    // A count may begin anew, and a game that is older still leaves out all marks.
    if (_writers.empty() || !known.HasMoreThan(*this)) return Age::Later;
    const bool hasNewCount = std::ranges::any_of(
        _writers, [&](const auto& entry) { return entry.second.count > known.Find(entry.first).count; });
    // If 5 and 9 are known, then 5 alone is Earlier, 5 and 7 is Parted, and 5, 9 and 12 has
    // already returned Later.
    return hasNewCount || HasMoreThan(known) ? Age::Parted : Age::Earlier;
}

bool WriteMarks::AreCommonTo(const WriteMarks& a, const WriteMarks& b) const {
    // A write that both have and this lacks puts this before the point of parting. It is asked
    // from both sides, as either list may have trimmed the number.
    const auto haveMore = [this](const WriteMarks& one, const WriteMarks& other) {
        return one.HasAny([&](const auto& writer, int64_t number) {
            return Lacks(writer, number) && !other.Lacks(writer, number);
        });
    };
    return !HasMoreThan(a) && !HasMoreThan(b) && !haveMore(a, b) && !haveMore(b, a);
}

}
