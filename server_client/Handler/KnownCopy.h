#pragma once
#include "common/Cloud/ICloudIOServiceSubscriber.h"

namespace QuorNakama {

using namespace Common;

// The last copy of one object that this computer and the server agreed on, with its version. What differs from it was
// changed here since.
//
// Each copy holds the number of each computer's last write that is in it. By its own number a computer finds out that a
// write without an answer has arrived.
//
// Members that this game does not know are written back as they came. A value too large for a server is packed.
class KnownCopy {
public:
    explicit KnownCopy(const StorageObjectInfo& object) : _versionKey(object.VersionKey) {}

    // "*" where the server is known to hold none; empty where nothing is known.
    std::string Version() const;
    bool IsKnown() const;
    static bool HasUnansweredWrite(const StorageObjectInfo& object);
    // Whether the value is the agreed one. Members that it lacks do not count.
    bool Says(const Json& value) const;

    // A copy as its owner wrote it; null for one that can't be read.
    static Json Plain(std::string_view copy);
    // Whether all that is in the server's copy is here already: it is an earlier one, or a late write of this computer.
    bool Includes(const Json& copy) const;
    // The copy from which the device's and that one were both changed, for a merge: empty if they were begun apart, null if
    // it is unknown.
    Json OriginOf(const Json& copy) const;

    // A record that nobody has changed yet: what a new player begins with.
    void Begin(std::string_view value);
    // The server holds this now.
    void Agree(const std::string& version, std::string_view copy);
    // Keeps what the server holds for a player who is new on this computer, until the next load takes it, even after a
    // restart without a network.
    void Bring(const std::string& version, std::string_view copy);
    struct Arrival {
        std::string version, value;
    };
    std::optional<Arrival> TakeArrival();
    // The server holds none. If one comes again, as an event's does, each computer has begun it anew.
    void SetMissing();

    // The value as it is to be written. Until Agree the write counts as unanswered.
    std::string PrepareWrite(std::string_view value);

private:
    std::string Key(std::string_view what) const { return _versionKey + std::string(what); }
    Json Stored(std::string_view what) const;

    std::string _versionKey;
};

}
