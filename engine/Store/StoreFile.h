#pragma once
#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <variant>

struct sqlite3;

namespace Engine {

// One SQLite file of the device store. SQLite notices a torn file but not a changed letter, so each write also
// leaves a checksum of all entries. An SQL tool that changes entries takes the checksum away, and is believed.
class StoreFile {
public:
    using Value = std::variant<int, float, std::string>;
    using Values = std::unordered_map<std::string, Value>;

    struct Contents {
        Values values;
        int64_t writes = 0; // how many there have been; 0 if unknown
    };
    struct Result {
        enum Kind { Done, Absent, Damaged, DiskFull, Failed } kind = Done;
        std::string reason;
    };

    explicit StoreFile(std::string path);
    ~StoreFile();

    const std::string& Path() const { return _path; }
    // Changes nothing on the disk. Damaged only when the disk gave every byte and they make no sense.
    Result Read(Contents& contents);
    // In one transaction. Of `values` only the changed keys are written, or without such a list all of them in
    // place of what was there.
    Result Write(const Contents& contents, const std::set<std::string>* changed);
    // Waits until the disk has all that was written.
    Result Secure();
    // The same for the file at that path while it is open: from any thread, and whatever is written meanwhile.
    static bool SyncChanges(const std::string& path);
    // Replaces the file at that path, but only by one that reads back as these values.
    Result CopyTo(const std::string& path, const Values& values);
    // Closes it and keeps it under another name; the next write begins a new one.
    void SetAside();

private:
    struct Close {
        void operator()(sqlite3* database) const;
    };

    int Open();
    int ReadEntries(Contents& contents);
    int WriteEntries(const Contents& contents, const std::set<std::string>* changed);
    Result Explain(int code) const;

    std::string _path;
    std::unique_ptr<sqlite3, Close> _database;
    std::unordered_map<std::string, uint64_t> _sums; // of each entry as it was last written
    bool _hasTables = false;
};

}
