#pragma once
#include "common/Cloud/ICloudIOServiceSubscriber.h"

namespace QuorNakama {

using namespace Common;

// What this computer knows of one object on the server: its version, and the copy that both last agreed on. Whatever
// differs from that copy was changed here since. It lasts until the server has confirmed another one, also over a
// restart, and belongs to the account that plays.
//
// Each copy says whose writes are in it: one number for each computer, that of its last write. By that alone a computer
// knows a write of its own that was never answered, also where another one has gone on from it.
//
// Members that this game does not know stay in the copy and go along with the next write. A value that is too large for a
// server travels packed.
class KnownCopy {
public:
    explicit KnownCopy(const StorageObjectInfo& object) : _versionKey(object.VersionKey) {}

    // "*" where the server is known to hold none; empty where nothing is known.
    std::string Version() const;
    bool IsKnown() const;
    static bool HasUnansweredWrite(const StorageObjectInfo& object);
    // Whether the agreed copy says the same, and nothing of it has changed.
    bool Says(const Json& value) const;

    // A copy as its owner wrote it; null for one that can't be read.
    static Json Plain(std::string_view copy);
    // Whether all that is in the server's copy is here already: it is an earlier one, or a late write of this computer.
    bool Includes(const Json& copy) const;
    // What the device's copy and that one have both grown from, for a merge: empty where they were begun apart, null where
    // nobody can tell.
    Json OriginOf(const Json& copy) const;

    // A record that nobody has changed yet: what a new player begins with.
    void Begin(std::string_view value);
    // The server holds this now.
    void Agree(const std::string& version, std::string_view copy);
    // What the server holds of an account that is only now coming to this computer. Until Take it lies beside the player's
    // things, so that a game that ends in between finds it without a network, too.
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
