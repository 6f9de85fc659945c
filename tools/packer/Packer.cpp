/*
 * Drives a run in stages: read stamps and sources, sort the sources into jobs and texts, skip jobs
 * whose key and files still fit, run the parts of the others, then their ends, and write the pack.
 * Jobs and texts point into the lists of sources and pictures, so those lists are full before
 * anything refers to them. Threads work only inside RunAll, which returns when its works are done.
 * Mistakes in the content are collected, and Run counts them after the parts, before a result is
 * written, and again after the ends.
 */
#include "tools/packer/Packer.h"

#include "engine/Content/Pack.h"
#include "tools/packer/Atlas.h"
#include "tools/packer/Score.h"

#include <atomic>
#include <thread>

namespace Packing {

using Engine::Json;
using Engine::JsonError;
using Engine::Pack;

namespace {

constexpr const char* StampFile = "stamps.json";

// Runs all, on as many threads as there are cores.
void RunAll(const std::vector<std::function<void()>>& works) {
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t i; (i = next++) < works.size();) works[i]();
    };
    // Declared after what the threads use: a jthread joins when it is destroyed, so the counter
    // and the lambda outlive them, and RunAll waits here for the last work.
    std::vector<std::jthread> threads;
    const size_t count = std::min<size_t>(works.size(), std::max(1u, std::thread::hardware_concurrency()));
    // Starts at 1 because the caller works too: three works on eight cores make two threads. With
    // no works there are none, and the caller's own loop ends at once.
    for (size_t i = 1; i < count; i++) threads.emplace_back(work);
    work();
}

// A member that stands twice would silently win or lose.
void FindDoubles(const Json& json, const std::string& path, Mistakes& mistakes) {
    if (json.IsArray()) {
        for (const Json& item : json.Items()) FindDoubles(item, path, mistakes);
    }
    if (!json.IsObject()) return;
    std::set<std::string_view> names;
    for (const auto& [name, value] : json.Members()) {
        // The set is new for each object, so the same name may stand in two of them. The mistake
        // carries the line of the later member.
        if (!names.insert(name).second)
            mistakes.Add(path, value.Line(), "\"" + name + "\" stands here twice, expected it once");
        FindDoubles(value, path, mistakes);
    }
}

}

Packer::Packer(std::filesystem::path content, std::filesystem::path out)
    : _content(std::move(content)), _out(std::move(out)) {}

bool Packer::Run() {
    const auto start = std::chrono::steady_clock::now();
    ReadStamps();
    ReadSources();
    AddJobs();

    // Pointers and references to jobs are taken from here on, which holds because AddJobs is done
    // and _jobs no longer grows.
    std::vector<Job*> changed;
    std::vector<std::function<void()>> works, ends;
    for (Job& job : _jobs) {
        if (IsUpToDate(job)) continue;
        changed.push_back(&job);
        works.insert(works.end(), job.parts.begin(), job.parts.end());
        ends.push_back([this, &job] { Finish(job); });
    }
    // Texts have no stamp, so they are checked in each run, even when no job has changed.
    for (const Source* text : _texts) works.push_back([this, text] { CheckText(*text); });
    RunAll(works);
    // Count takes no lock; it is read here because RunAll has joined its workers.
    const bool hasWritten = _mistakes.Count() == 0;
    if (hasWritten) RunAll(ends);
    if (_mistakes.Count() > 0) {
        std::error_code ignored; // some pages may be new already, and their stamps are not
        // WAV files keep their names, and IsUpToDate compares only sizes. With the old stamps
        // still there, a source turned back to its old text could pass a newer WAV of equal size
        // as its own.
        if (hasWritten) std::filesystem::remove(_out / StampFile, ignored);
        _mistakes.Print();
        std::fprintf(stderr, "content: %zu mistake%s, nothing was packed\n", _mistakes.Count(),
                     _mistakes.Count() == 1 ? "" : "s");
        return false;
    }
    WritePack();
    _cache.Tidy();

    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
    std::string made;
    for (const Job* job : changed) made += (made.empty() ? ", made " : " ") + job->name;
    if (changed.size() > 8)
        made = ", made " + std::to_string(changed.size()) + " groups of pictures and sounds";
    std::printf("content: packed %zu texts%s (%.1f s)\n", _texts.size(), made.c_str(), took.count());
    return true;
}

// Without them, or after a change of the packer, all is made anew.
void Packer::ReadStamps() {
    std::error_code missing;
    if (!std::filesystem::exists(_out / StampFile, missing)) return;
    try {
        const Json stamps = Json::Parse(ReadFile(_out / StampFile));
        // A checksum is unsigned but goes into Json as int64_t, here as in WritePack, so that
        // equal ones compare equal. If they differ, _oldStamps stays an empty object and no job
        // finds its stamp.
        if (stamps["program"] == Json(int64_t(Cache::Program()))) _oldStamps = stamps["results"];
    } catch (const JsonError&) { // cut short or damaged
    }
}

void Packer::ReadSources() {
    namespace fs = std::filesystem;
    for (auto it = fs::recursive_directory_iterator(_content); it != fs::recursive_directory_iterator();
         ++it) {
        const bool hidden = it->path().filename().string().starts_with('.');
        // Skips a hidden folder with all that lies in it; the line below would pass over the
        // folder itself only.
        if (hidden && it->is_directory()) it.disable_recursion_pending();
        if (hidden || !it->is_regular_file() || it->path().extension() == ".md") continue;
        _sources.push_back({it->path().lexically_relative(_content).generic_string(),
                            it->path().generic_string(), ReadFile(it->path())});
    }
    // AddJobs relies on this order: "instruments/" comes before "music/", so _instruments is set
    // when the first music asks for it. It also keeps the keys of picture groups the same from run
    // to run, whatever order the folder is listed in.
    std::sort(_sources.begin(), _sources.end(),
              [](const Source& a, const Source& b) { return a.name < b.name; });
}

void Packer::AddJobs() {
    for (const Source& source : _sources) {
        const std::string_view name = source.name;
        // The palette is no branch of the chain below, so it also reaches the last else and goes
        // into the pack as a text. If it cannot be read, the return leaves no picture jobs, and
        // Run stops at the mistake.
        if (name == "palette.json") {
            try {
                _palette = Engine::Palette(source.text);
            } catch (const JsonError& error) { // each colour of each picture would be a mistake, too
                return _mistakes.Add(source.path, error.line, error.what());
            }
        }
        if (name == "instruments/instruments.sf3") {
            _instruments = &source;
        } else if (name == "shapes.svg") {
            std::string text = source.text;
            // The colours are put in before the definitions are cut out, so _shapes holds the
            // finished text.
            SvgPicture::PutColors(text, source.path, _palette, _mistakes);
            const size_t begin = text.find("<defs"), end = text.rfind("</defs>");
            if (begin == text.npos || end == text.npos) {
                _mistakes.Add(source.path, 1,
                              "there is no <defs> element, expected the definitions for all pictures");
                continue;
            }
            const size_t first = text.find('>', begin) + 1;
            _shapes = Shapes(std::string_view(text).substr(first, end - first));
        } else if (name.starts_with("pictures/") && name.ends_with(".svg")) {
            // Cuts "pictures/" (9) and ".svg" (4): "pictures/Pieces/Blue.svg" has 24 characters,
            // and the 11 from the ninth on are "Pieces/Blue". Preparing waits for AddPictures,
            // since "shapes.svg" sorts after the pictures.
            _pictures.emplace_back(source.path, source.name.substr(9, name.size() - 13), source.text);
        } else if ((name.starts_with("sounds/") || name.starts_with("music/")) && name.ends_with(".json")) {
            AddSound(source, name.starts_with("music/"));
        } else {
            _texts.push_back(&source);
        }
    }
    AddPictures();
}

void Packer::AddPictures() {
    // Not a vector of bool, which packs several into one byte: the threads write neighbouring
    // elements at the same time.
    std::vector<char> isDrawable(_pictures.size());
    std::vector<std::function<void()>> works;
    for (size_t i = 0; i < _pictures.size(); i++)
        works.push_back([&, i] { isDrawable[i] = _pictures[i].Prepare(_palette, _shapes, _mistakes); });
    RunAll(works);

    std::map<std::string, std::vector<SvgPicture*>> folders;
    for (size_t i = 0; i < _pictures.size(); i++) {
        SvgPicture& svg = _pictures[i];
        if (!isDrawable[i]) continue;
        const std::string name = "pictures/" + svg.picture.name;
        // The ending stays in the job's name, so a large picture "Pieces" and a folder "Pieces"
        // are two jobs with two stamps. Small ones are grouped by what stands before the last
        // slash.
        if (svg.IsLarge())
            AddPages(name + ".svg", {&svg});
        else
            folders[name.substr(0, name.rfind('/'))].push_back(&svg);
    }
    for (const auto& [folder, pictures] : folders) AddPages(folder, pictures);
}

void Packer::AddPages(const std::string& name, const std::vector<SvgPicture*>& pictures) {
    Job job;
    job.name = name;
    for (SvgPicture* svg : pictures) {
        // Each checksum goes on from the one before, so a picture that is added, removed, renamed
        // or changed gives the whole group a new key.
        job.key = Pack::Checksum(svg->picture.name + std::to_string(svg->Key()), job.key);
        // A large one is drawn only when its turn comes: hundreds of them do not fit into memory together.
        if (!svg->IsLarge()) job.parts.push_back([this, svg] { svg->Draw(_cache, _mistakes); });
    }
    job.end = [this, pictures, name](Json& record) {
        std::vector<Result> results;
        // The first speaks for all, because AddPictures hands over either a single large picture
        // or only small ones.
        const bool isAlone = pictures.front()->IsLarge();
        if (isAlone && !pictures.front()->Draw(_cache, _mistakes)) return results;
        std::vector<const Engine::PagePixels*> all;
        for (const SvgPicture* svg : pictures) {
            for (const Engine::PagePixels& size : svg->sizes) all.push_back(&size);
        }
        const Atlas atlas(all, !isAlone);
        Json pages = Json::Array(), places = Json::Object();
        for (const Engine::PagePixels& page : atlas.pages) {
            // A changed page is another file, since a game that is still open goes on with the one that it knows.
            std::string bytes = page.Compress();
            // Braces are evaluated from left to right, so the checksum is taken before the bytes
            // are moved away.
            results.push_back(
                {"pages/" + name + "." + std::to_string(Pack::Checksum(bytes)), std::move(bytes)});
            pages.Add(results.back().name);
        }
        for (SvgPicture* svg : pictures) {
            for (const Engine::PagePixels& size : svg->sizes)
                svg->picture.places.push_back(atlas.places.at(&size));
            // The atlas knows the sizes by their addresses, so they may go only after their places
            // were looked up. Clearing them here frees the pixels before the next large picture
            // needs room.
            svg->sizes.clear();
            places.Set(svg->picture.name, svg->picture.ToJson());
        }
        record.Set("pages", std::move(pages));
        record.Set("pictures", std::move(places));
        return results;
    };
    _jobs.push_back(std::move(job));
}

void Packer::AddSound(const Source& source, bool music) {
    Job job;
    job.name = source.name.substr(0, source.name.size() - 5);
    job.key = Pack::Checksum(source.text, Pack::Checksum(source.name));
    if (music && _instruments == nullptr)
        return _mistakes.Add(source.path, 1, "there is no instruments/instruments.sf3 to play it");
    if (music) job.key = Pack::Checksum(_instruments->text, job.key);
    // Shared between the part, which fills it, and the end, which moves it out; the end can
    // therefore run only once.
    const auto wav = std::make_shared<std::string>();
    job.parts.push_back([this, &source, music, wav, key = job.key] {
        try {
            *wav = *_cache.Get(key, [&] {
                const Json json = Json::Parse(source.text);
                return (music ? Score::Render(json, _instruments->path) : Synth::Render(Recipe::Read(json)))
                    .ToWav();
            });
        } catch (const JsonError& error) {
            _mistakes.Add(source.path, error.line, error.what());
        }
    });
    job.end = [wav, name = job.name + ".wav"](Json&) { return std::vector<Result>{{name, std::move(*wav)}}; };
    _jobs.push_back(std::move(job));
}

void Packer::CheckText(const Source& source) {
    // Other texts go into the pack unread. One that does not parse gives a single mistake, and its
    // doubles are not looked for.
    if (!source.name.ends_with(".json") && !source.name.ends_with(".qoconfig")) return;
    try {
        FindDoubles(Json::Parse(source.text), source.path, _mistakes);
    } catch (const JsonError& error) {
        _mistakes.Add(source.path, error.line, error.what());
    }
}

// Compares the key and the sizes of the files, without reading them. On success the old stamp
// moves into the job, so WritePack need not know which jobs were made anew.
bool Packer::IsUpToDate(Job& job) const {
    const Json* stamp = _oldStamps.Find(job.name);
    if (stamp == nullptr || (*stamp)["key"] != Json(int64_t(job.key))) return false;
    for (const Json& file : (*stamp)["files"].Items()) {
        std::error_code error;
        const auto size = std::filesystem::file_size(_out / file["name"].AsText(), error);
        if (error || int64_t(size) != file["size"].AsInteger()) return false;
    }
    job.stamp = *stamp;
    return true;
}

void Packer::Finish(Job& job) {
    Json record = Json::Object(), files = Json::Array();
    // The end fills the record before the loop begins. Several Finish calls run side by side, each
    // changing the stamp of its own job.
    for (const Result& result : job.end(record)) {
        Write(result.name, result.bytes);
        Json file;
        file.Set("name", result.name);
        file.Set("size", int64_t(result.bytes.size()));
        file.Set("checksum", int64_t(Pack::Checksum(result.bytes)));
        files.Add(std::move(file));
    }
    job.stamp.Set("key", int64_t(job.key));
    job.stamp.Set("files", std::move(files));
    job.stamp.Set("record", std::move(record));
}

void Packer::WritePack() {
    std::vector<Pack::Content> contents;
    for (const Source* text : _texts) contents.push_back({text->name, text->text});
    Json pictures = Json::Object(), stamps = Json::Object();
    std::set<std::string> kept; // also what the pack before names, for a game that is still open
    // Must come before the new pack is written over the old one, or the old names would be lost
    // and RemoveOthers would delete their files.
    if (std::filesystem::exists(_out / Pack::FileName)) {
        for (const std::string& name : Pack(_out.string()).Names()) kept.insert(name);
    }
    for (const Job& job : _jobs) {
        stamps.Set(job.name, job.stamp);
        if (job.name.starts_with("pictures")) pictures.Set(job.name, job.stamp["record"]);
        for (const Json& file : job.stamp["files"].Items()) {
            const std::string& name = file["name"].AsText();
            // A result lies in a file beside the pack, so its entry carries size and checksum but
            // no text.
            contents.push_back(
                {name, "", true, uint64_t(file["size"].AsInteger()), uint64_t(file["checksum"].AsInteger())});
            kept.insert(name);
        }
    }
    contents.push_back({"pictures.json", pictures.ToText()});
    // The order matters: Finish has written the files that the pack names, and the stamps follow
    // it. If the run ends in between, the changed jobs do not match the older stamps and are made
    // again.
    Write(Pack::FileName, Pack::Join(contents));
    Json all;
    all.Set("program", int64_t(Cache::Program()));
    all.Set("results", std::move(stamps));
    Write(StampFile, all.ToText());
    RemoveOthers(kept);
}

// Results that neither this pack nor the one before it names.
void Packer::RemoveOthers(const std::set<std::string>& kept) const {
    for (const char* folder : {"pages", "sounds", "music"}) {
        std::error_code missing;
        std::vector<std::filesystem::path> others;
        // With the error code, a folder that does not exist gives an empty loop. The files are
        // gathered first, because removing them during the walk could disturb it.
        for (const auto& entry : std::filesystem::recursive_directory_iterator(_out / folder, missing)) {
            const bool known = kept.contains(entry.path().lexically_relative(_out).generic_string());
            if (entry.is_regular_file() && !known) others.push_back(entry.path());
        }
        for (const std::filesystem::path& other : others) std::filesystem::remove(other);
    }
}

void Packer::Write(const std::string& name, const std::string& bytes) const {
    if (!WriteFile(_out / name, bytes)) throw std::runtime_error("cannot write " + (_out / name).string());
}

}
