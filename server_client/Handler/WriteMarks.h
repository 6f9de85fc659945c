#pragma once
#include "engine/Core/Json.h"

#include <functional>
#include <map>

namespace QuorNakama {

using namespace Engine;

// Whose writes are in a value. Each write draws a number, higher than all before it of that computer, and leaves it in
// the value; whoever writes next passes on the last dozen of everybody. Two copies that look alike prove nothing: a
// computer knows its own write by these numbers, also under later ones of others, and a server that has gone back to an
// earlier copy by those that are missing.
//
// They are drawn, not counted, since a profile may be copied, and then two computers sign with one name until they meet
// (KnownCopy::Recognise). Older games know only a count for each name, and pass on what else stands here.
class WriteMarks {
public:
    static constexpr const char* Member = "Writes"; // of a value

    WriteMarks() = default;
    explicit WriteMarks(const Json& member);
    static WriteMarks Of(const Json& value) { return WriteMarks(value[Member]); }
    Json ToJson() const;

    // For the next write of this computer, which is its `count`th.
    void Sign(const std::string& writer, int count);
    void Add(const WriteMarks& others);

    // Whether the last write that is signed so in `sent` is here.
    bool HasWriteOf(const std::string& writer, const WriteMarks& sent) const;
    // Whether a write of that name is here that `others` lacks.
    bool HasMoreOf(const std::string& name, const WriteMarks& others) const;

    enum class Age {
        Later,   // all that was known is in it
        Earlier, // it was known before
        Parted,  // something was written on top of an earlier one
    };
    Age SinceKnown(const WriteMarks& known) const;
    // Whether these are just the writes that both have: what was so signed is the copy from which they have parted.
    bool AreCommonTo(const WriteMarks& a, const WriteMarks& b) const;

private:
    struct Writer {
        int64_t count = 0;
        std::vector<int64_t> drawn; // the latest last
        int64_t Latest() const { return drawn.empty() ? 0 : drawn.back(); }
    };
    const Writer& Find(const std::string& writer) const;
    bool Lacks(const std::string& writer, int64_t number) const;
    bool HasAny(const std::function<bool(const std::string&, int64_t)>& isMeant) const;
    bool HasMoreThan(const WriteMarks& others) const;

    std::map<std::string, Writer> _writers;
};

}
