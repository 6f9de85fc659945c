#include "server_client/Handler/WriteMarks.h"

#include <algorithm>
#include <random>

namespace QuorNakama {

namespace {

constexpr std::string_view Drawn = ".drawn"; // after a writer's name
constexpr size_t MostKept = 12;
constexpr int64_t LargestStep = 1 << 30, MostDrawn = int64_t(1) << 62; // room for billions of writes

}

WriteMarks::WriteMarks(const Json& member) {
    if (!member.IsObject()) return;
    for (const auto& [name, value] : member.Members()) {
        if (value.GetKind() == Json::Kind::Integer) _writers[name].count = value.AsInteger();
        if (!value.IsArray() || !name.ends_with(Drawn)) continue;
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
        if (drawn.size() > MostKept) drawn.erase(drawn.begin(), drawn.end() - MostKept);
    }
}

bool WriteMarks::HasWriteOf(const std::string& writer, const WriteMarks& sent) const {
    const Writer &here = Find(writer), &there = sent.Find(writer);
    // An older game has sent it.
    if (there.drawn.empty()) return there.count != 0 && here.count == there.count;
    return std::ranges::count(here.drawn, there.Latest()) > 0;
}

bool WriteMarks::HasLaterThan(const WriteMarks& others) const {
    return std::ranges::any_of(_writers, [&](const auto& entry) {
        return entry.second.Latest() > others.Find(entry.first).Latest();
    });
}

WriteMarks::Age WriteMarks::SinceKnown(const WriteMarks& known) const {
    // A count may begin anew, and a game that is older still leaves out all marks.
    if (_writers.empty() || !known.HasLaterThan(*this)) return Age::Later;
    const bool hasNewCount = std::ranges::any_of(
        _writers, [&](const auto& entry) { return entry.second.count > known.Find(entry.first).count; });
    return hasNewCount || HasLaterThan(known) ? Age::Parted : Age::Earlier;
}

bool WriteMarks::AreCommonTo(const WriteMarks& a, const WriteMarks& b) const {
    const auto isIn = [](const Writer& writer, int64_t number) {
        return std::ranges::binary_search(writer.drawn, number);
    };
    const bool areInBoth = std::ranges::all_of(_writers, [&](const auto& entry) {
        const int64_t latest = entry.second.Latest();
        return latest == 0 || (isIn(a.Find(entry.first), latest) && isIn(b.Find(entry.first), latest));
    });
    return areInBoth && std::ranges::none_of(a._writers, [&](const auto& entry) {
               const Writer &own = Find(entry.first), &other = b.Find(entry.first);
               return std::ranges::any_of(entry.second.drawn, [&](int64_t number) {
                   return number > own.Latest() && isIn(other, number);
               });
           });
}

}
