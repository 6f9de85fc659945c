#pragma once
#include "engine/Content/Palette.h"
#include "engine/Core/Json.h"
#include "tools/packer/Cache.h"
#include "tools/packer/Mistakes.h"
#include "tools/packer/Shapes.h"
#include "tools/packer/SvgPicture.h"

#include <filesystem>

namespace Packing {

// Turns the content folder into what the game loads: pictures/**.svg into pages (the small pictures of a folder
// share theirs), sounds/**.json and music/*.json into WAV files, and everything else, checked, into the pack file.
// Results whose sources have not changed since the last run are kept.
class Packer {
public:
    Packer(std::filesystem::path content, std::filesystem::path out);

    // False when the content has mistakes; they were printed and no new pack was written.
    bool Run();

private:
    struct Source {
        std::string name, path; // "pictures/Pieces/Blue.svg", and with the content folder before it
        std::string text;
    };
    struct Result {
        std::string name, bytes;
    };
    // One result or several that depend on the same sources. The parts may run side by side, the end runs
    // after them.
    struct Job {
        std::string name;
        uint64_t key = 0;
        std::vector<std::function<void()>> parts;
        std::function<std::vector<Result>(Engine::Json& record)> end;
        Engine::Json stamp; // key, files and record: what the next run needs if nothing changes
    };

    void ReadStamps();
    void ReadSources();
    void AddJobs();
    void AddPictures();
    void AddPages(const std::string& name, const std::vector<SvgPicture*>& pictures);
    void AddSound(const Source& source, bool music);
    void CheckText(const Source& source);
    bool IsUpToDate(Job& job) const;
    void Finish(Job& job);
    void WritePack();
    void RemoveOthers(const std::set<std::string>& kept) const;
    void Write(const std::string& name, const std::string& bytes) const;

    std::filesystem::path _content, _out;
    std::vector<Source> _sources;
    std::vector<const Source*> _texts;
    const Source* _instruments = nullptr; // of the music
    std::vector<Job> _jobs;
    Engine::Json _oldStamps = Engine::Json::Object();
    Engine::Palette _palette;
    Shapes _shapes;
    std::vector<SvgPicture> _pictures;
    Cache _cache;
    Mistakes _mistakes;
};

}
