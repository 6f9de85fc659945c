#pragma once
#include "common/Cloud/ICloudIOServiceSubscriber.h"
#include "server_client/Handler/WriteMarks.h"

namespace QuorNakama {

using namespace Common;

// What this computer knows of one object on the server: its version, and the copy that both last agreed on. Whatever
// differs from that copy was changed here since. It lasts until the server has confirmed another one, also over a
// restart, and belongs to the account that plays.
//
// A write may arrive without an answer, or when it was given up, and another computer may go on from it before this one
// looks again: by its marks (WriteMarks) this one finds it. Members that this game does not know, or that another one has
// left out, stay in the copy and go along with the next write. A value that is too large for a server travels packed.
class KnownCopy {
public:
    explicit KnownCopy(const StorageObjectInfo& object) : _versionKey(object.VersionKey) {}

    // "*" where the server is known to hold none; empty where nothing is known.
    std::string Version() const;
    // As its owner wrote it. Null where nothing is known.
    Json Value() const;
    // What both copies have grown from, for a merge: empty where they were begun apart, null where nobody can tell.
    Json Origin() const;
    // The same where both have written on top of an earlier copy. Null if that is too long ago.
    Json OriginWith(const Json& marked) const;
    // The same of any value; null for one that can't be read.
    static Json Plain(std::string_view value);
    bool IsKnown() const;
    static bool HasUnansweredWrite(const StorageObjectInfo& object);

    // With what only the agreed copy has: what a record does not say is unknown, and not nothing.
    Json Completed(Json value) const;
    // Whether the agreed copy says the same, and nothing of it has changed.
    bool Says(const Json& value) const;

    // `marked` is what the server turned out to hold. An unanswered write that is in it was the last agreement. Where
    // somebody else has signed with this computer's name, it takes a new one.
    void Recognise(const Json& marked);
    // Whether that is the agreed copy itself, and not one that looks like it.
    bool Holds(const Json& marked) const;
    WriteMarks::Age AgeOf(const Json& marked) const;

    // A record that nobody has changed yet: what a new player begins with.
    void Begin(std::string_view value);
    // The server holds this now.
    void Agree(const std::string& version, std::string_view value);
    // The server holds a version that has less than what is known here. The next write replaces it.
    void Outdo(const std::string& version);
    bool IsServerBehind() const;
    // What the server holds of an account that is only now coming to this computer. Until Take it lies beside the player's
    // things, so that a game that ends in between finds it without a network, too.
    void Bring(const std::string& version, std::string_view value);
    struct Arrival {
        std::string version, value;
    };
    std::optional<Arrival> TakeArrival();
    // The server holds none; what is here is all there is.
    void SetMissing();
    // It was deleted there, and nobody needs it here: only the marks of its writes stay. If it comes again, as an event
    // does, each computer has begun it anew.
    void Forget();

    // The value as it is to be written. Until Agree the write counts as unanswered.
    std::string Send(std::string_view value);

private:
    std::string Key(std::string_view what) const { return _versionKey + std::string(what); }
    std::string Name() const; // with which it signs
    Json Stored() const;
    WriteMarks Marks(const Json& agreed) const;
    std::string Place(std::string_view list, int number) const;
    void Remember(std::string_view marked, std::string_view list);
    void Drop(std::string_view list);
    // It may still arrive, as long as the server holds the version that it was to replace.
    void GiveUpSent();
    // What the server has held while nobody played is what it is set back to, most likely.
    void RememberRested();

    std::string _versionKey;
};

}
