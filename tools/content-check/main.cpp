// Loads every scene, template, table, animator and level there is with the game's own classes, and names each mistake by
// file, line and place. The build runs it over the content folder:  content-check CONTENT_DIR
#include "common/Events/Screens/EventDingDongs.h"
#include "common/Events/SeasonPass/SeasonPassEventDataAsset.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Progression/GameLevelsConfigDataAsset.h"
#include "common/Rewards/MergedRewards.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorTable.h"
#include "engine/Assets/Assets.h"
#include "engine/Assets/ContentError.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Container/Container.h"
#include "engine/Container/Installer.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Json.h"
#include "engine/Core/Log.h"
#include "engine/Core/MathValues.h"
#include "engine/Graphics/Fonts.h"
#include "engine/Localisation/Localisation.h"
#include "engine/Text/Format.h"
#include "engine/UI/Layout/LayoutGroup.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Selectable.h"
#include "match3/GameMode/Match3GameSettings.h"
#include "match3/Levels/LevelConfigFile.h"
#include "player/Claw/AreaData.h"
#include "tools/content-check/TutorialCheck.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

using namespace Engine;
namespace fs = std::filesystem;

namespace {

// A set, so that a mistake met on several ways is printed once and the output is in a fixed order.
// The filter at the end of main looks texts up in it as well.
std::set<std::string> mistakes;

// CheckObjects lowers it while templates and scenes are walked, and CheckSpots reads it for the
// tables afterwards. As long as no panel has been met, no list of rewards can exceed it.
size_t fewestSpots = SIZE_MAX; // for reward notices, in any panel

// Turns a ContentError into a mistake and lets the program go on behind the load that failed. A
// JsonError is not handled here: it knows its line but not its file, so the loop over the files in
// main adds that.
void Try(const std::function<void()>& load) {
    try {
        load();
    } catch (const ContentError& error) {
        mistakes.insert(error.what());
    }
}

// What the game would survive with a line in its log is a mistake here.
void Listen(const std::string& place, const std::function<void()>& use) {
    // The result of the use does not matter here, just what it logs meanwhile. Each captured line
    // whose level is not Info becomes a mistake under this place.
    LogCapture log;
    use();
    for (const LogCapture::Line& line : log.Lines()) {
        if (line.level != LogLevel::Info) mistakes.insert(place + ": " + line.text);
    }
}

// An animation event calls an operation on the animator's own object.
void CheckEvent(const std::string& place, const SceneObject& object, const AnimatorTable::TimedEvent& event) {
    // The first component that has the operation decides, in the order of the object's components.
    // The operation itself is not called; its argument, if the event gives one, goes through the
    // operation's own check, which reports a bad one as a JsonError.
    const Operation* operation = nullptr;
    for (const Component* component : object.Components()) {
        if (operation == nullptr) operation = component->GetType().FindOperation(event.call);
    }
    if (operation == nullptr) {
        mistakes.insert(place + "calls " + event.call + ", but no component there has that operation");
    } else if (event.hasArgument && operation->checkArgument == nullptr) {
        mistakes.insert(place + "gives " + event.call + " an argument, which takes none");
    } else if (event.hasArgument) {
        try {
            operation->checkArgument(event.argument);
        } catch (const JsonError& error) {
            mistakes.insert(place + "calls " + event.call + ": " + error.what());
        }
    }
}

// A track moves a part of the animator's object, or a field of a component there; what it shows must be there, too.
void CheckTrack(const std::string& place, const SceneObject& owner, const AnimatorTable::Target& target,
                const AnimatorTable::Track& track) {
    // An empty path means the animator's own object. If the part is missing, the loop below has no
    // components to visit, and the report at the end is reached.
    const SceneObject* part = target.path.empty() ? &owner : owner.FindChild(target.path);
    const std::string& name = target.property;
    // These belong to the object itself, so no component needs to have a field of that name.
    if (part != nullptr &&
        (name == "position" || name == "offset" || name == "rotation" || name == "scale" || name == "active"))
        return;
    for (const Component* component : part != nullptr ? part->Components() : std::vector<Component*>()) {
        const Field* field = component->GetType().FindField(name);
        if (field == nullptr) continue;
        const ValueType& value = *field->value;
        for (const AnimatorTable::Key& key : track.keys) {
            // Just keys that refer to an asset have something to load. Numbers, texts and
            // references to other things pass, and so does an empty reference, which shows
            // nothing.
            if (value.kind != ValueKind::Reference || !value.type->IsA(Asset::StaticType) || key.text.empty())
                continue;
            try {
                // Caught key by key, so that a track with two missing pictures has both of them
                // named.
                Assets::Require(*value.type, key.text);
            } catch (const ContentError& error) {
                mistakes.insert(place + "shows " + error.what());
            }
        }
        // The first component with such a field settles the matter; later ones are not asked.
        return;
    }
    mistakes.insert(place + "moves " + target.path + "." + name + ", which is not there");
}

void CheckWidgets(const std::string& file, const SceneObject& root) {
    for (const LayoutGroup* layout : root.GetComponentsInChildren<LayoutGroup>(true)) {
        // Asks each layout for one such child, so a layout with several of them is named once per
        // run.
        if (const SceneObject* child = layout->ChildWithoutRect())
            mistakes.insert(file + ": " + child->Path() + ": a child of a layout needs a \"rect\"");
    }
    for (const Selectable* widget : root.GetComponentsInChildren<Selectable>(true)) {
        if (std::ranges::none_of(widget->Owner().GetComponentsInChildren<Graphic>(true),
                                 &Graphic::IsTouchTarget))
            mistakes.insert(file + ": " + widget->Owner().Path() +
                            ": nothing of it can be touched; give it a TouchArea");
    }
}

// Each area has its picture, and so has the endless mode behind them.
void CheckAreaImages(const std::string& file, const Json& images) {
    // Twelve areas, for example, need 13 pictures.
    const size_t needed =
        Snorb::RequireTable<Snorb::AreaDataContainer>("GameData/AreaData").AreaDataList.size() + 1;
    if (images.Size() == needed) return;
    const std::string mistake =
        Format("areaImages: {0} pictures, but {1} are needed: one for each area, and the endless mode's last",
               images.Size(), needed);
    // The error is built for its wording of file and line and is not thrown, so the rest of the
    // file is still walked.
    mistakes.insert(ContentError(file, images.Line(), mistake).what());
}

// Works on the bare JSON and not on loaded objects, so it covers every kind of file that main
// walks and knows the line of each value. Lists and objects are followed down to their texts.
void CheckValues(const std::string& file, const Json& json) {
    if (json.IsArray()) {
        for (const Json& item : json.Items()) CheckValues(file, item);
    } else if (json.IsObject()) {
        for (const auto& [name, value] : json.Members()) {
            if (name == "areaImages") CheckAreaImages(file, value);
            CheckValues(file, value);
        }
    } else if (json.IsText()) {
        const std::string& text = json.AsText();
        // Colours are named, so that each changes in one place.
        if ((text.starts_with('#') && ParseColor(text)) || text.find("<color=#") != text.npos) {
            const std::string advice =
                "name a colour of palette.json, such as \"ink\", or \"ink/40\" for 40 % of it";
            mistakes.insert(ContentError(file, json.Line(), text + ": " + advice).what());
        }
    }
}

// What the game's container will hold. Nothing of it is made here.
const Container& Bindings() {
    static AppStatic<std::unique_ptr<Container>> bindings;
    // Made at the first call and kept for the later ones. If the template is broken, the error
    // leaves before anything is kept, so the next caller tries again and gets the same error
    // instead of half a container. Without a template the container stays empty.
    if (*bindings == nullptr) {
        auto container = std::make_unique<Container>();
        if (Assets::Text("templates/Boot/ProjectContext.json"))
            Assets::RequireTemplate("Boot/ProjectContext")
                .GetComponent<Installer>()
                ->InstallBindings(*container);
        *bindings = std::move(container); // only once it is whole
    }
    return **bindings;
}

// Declared ahead because the two overloads call each other: this one walks the fields of a record,
// the other takes a single value and goes by its kind.
void CheckWords(const std::string& place, const Type& type, const void* record);

// Finds each text that a value names: "Shop/free_offer" as a LocalisedText, "@Shop/free_offer" among plain texts.
void CheckWords(const std::string& place, const ValueType& type, const void* value) {
    // The text is fetched for the sake of the log alone: what is said there about a missing entry
    // becomes a mistake at this place.
    const auto find = [&place](const LocalisedText& text) { Listen(place, [&text] { text.Text(); }); };
    // Recognised by its descriptor's address and before any kind is looked at, so that it is taken
    // whole and never field by field.
    if (&type == &ValueOf<LocalisedText>::value) {
        find(*static_cast<const LocalisedText*>(value));
    } else if (type.kind == ValueKind::Text) {
        const std::string_view text = *static_cast<const std::string*>(value);
        if (text.starts_with('@')) find(LocalisedText(text.substr(1)));
    } else if (type.kind == ValueKind::Record) {
        CheckWords(place, *type.type, value);
    } else if (type.kind == ValueKind::Pointer) {
        // The object is walked by the type that it reports itself, not by the one the field was
        // declared with. A null pointer has no texts to check.
        if (const Object* object = type.get(value)) CheckWords(place, object->GetType(), object);
    } else if (type.each != nullptr) {
        // The callback below captures nothing. The closure, which knows the place and the type of
        // the elements, travels as its untyped first argument and is cast back there; this works
        // because the call is over before the closure dies. The cast that drops const serves the
        // signature: items are just read. The callback's second argument is ignored.
        std::function<void(void*)> each = [&](void* item) { CheckWords(place, *type.element, item); };
        type.each(const_cast<void*>(value), &each, [](void* each, const void*, void* item) {
            (*static_cast<std::function<void(void*)>*>(each))(item);
        });
    }
}

void CheckWords(const std::string& place, const Type& type, const void* record) {
    for (const Field& field : type.Fields()) CheckWords(place, *field.value, field.In(record));
}

void CheckServices(const std::string& file, const SceneObject& root) {
    for (const Component* component : root.GetComponentsInChildren<Component>(true)) {
        // Asks by the component's type what it would need injected, so no service has to be made
        // to find a gap.
        for (const std::string& service : Bindings().Missing(component->GetType()))
            mistakes.insert(file + ": " + component->Owner().Path() + ": nothing binds the service " +
                            service);
    }
}

void CheckObjects(const std::string& file, const SceneObject& root) {
    // The first call of Bindings loads a template, which can fail. Guarded by itself, that failure
    // does not keep the checks below from running on this object.
    Try([&] { CheckServices(file, root); });
    for (const Component* component : root.GetComponentsInChildren<Component>(true)) {
        // The record travels on as a void pointer, which no longer adjusts to a base class. It is
        // therefore turned into an Object pointer first, the same form that pointers and tables
        // are handed over in.
        CheckWords(file + ": " + component->Owner().Path(), component->GetType(),
                   static_cast<const Object*>(component));
    }
    CheckWidgets(file, root);
    for (const auto* spots : root.GetComponentsInChildren<Common::DingDongContainer_UI>(true))
        fewestSpots = std::min(fewestSpots, spots->SpotCount());
    for (const Animator* animator : root.GetComponentsInChildren<Animator>(true)) {
        const std::string place = file + ": " + animator->Owner().Path() + ": ";
        const AnimatorTable* table = animator->Table();
        if (table == nullptr) {
            mistakes.insert(place + "the animator has no table");
            // The states below need the table; the other animators of this tree are still looked
            // at.
            continue;
        }
        for (const AnimatorTable::State& state : table->states) {
            const std::string inState = place + "in the state " + state.name + " its animator ";
            for (const AnimatorTable::TimedEvent& event : state.events)
                CheckEvent(inState, animator->Owner(), event);
            for (const AnimatorTable::Track& track : state.tracks) {
                // A track names its target by an index into the table's own list, where path and
                // property stand.
                CheckTrack(inState, animator->Owner(), table->targets[size_t(track.target)], track);
            }
        }
    }
    // To measure a text, its words and its style must be there.
    for (const Text* text : root.GetComponentsInChildren<Text>(true)) {
        Listen(file + ": " + text->Owner().Path(), [text] { text->PreferredSize(); });
    }
}

void CheckTexts(const std::string& file) {
    const Json json = Json::Parse(*Assets::Text(file));
    for (const auto& [entry, value] : json.Members()) {
        const std::string& message = value.AsText();
        // A text that is no valid LocalisedText gets a second chance: it is filled with ten zeros,
        // for the places 0 to 9. If no brace is left, as with "{0:n0} pulls", it passes; a brace
        // without its partner remains and is reported.
        const std::string mistake = LocalisedText::FindMistake(message);
        // Texts that code fills with Format have forms of their own: "{0:n0}".
        if (mistake.empty() ||
            Format(message, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0).find_first_of("{}") == std::string::npos)
            continue;
        // Ends the file at its first bad text, so a second one shows up once the first is mended.
        // The file's name is added in main.
        throw JsonError(entry + ": " + mistake, value.Line());
    }
}

// Each reward of an event's step pops up in a spot of its own. So do those of all looping steps, claimed at once.
void CheckSpots(const std::string& file, const Common::BaseEventDataAsset& event) {
    const auto check = [&file](const Common::EventRewardList& rewards) {
        // As many rewards as spots still fit: with 6 spots, 6 pass and 7 are a mistake.
        if (rewards.size() > fewestSpots)
            mistakes.insert(Format("{0}: {1} rewards are shown at once, but a panel has only {2} spots", file,
                                   rewards.size(), fewestSpots));
    };
    for (const Common::BaseEventStepData* step : event.BaseEventSteps()) check(step->StepRewards);
    const auto* pass = dynamic_cast<const Common::SeasonPassEventDataAsset*>(&event);
    // Other events have neither VIP rewards nor looping steps.
    if (pass == nullptr) return;
    for (const auto& step : pass->SeasonPassEventSteps()) check(step.VipStepRewards);
    Common::EventRewardList looping;
    for (const auto& step : pass->LoopingEventSteps())
        looping.insert(looping.end(), step.StepRewards.begin(), step.StepRewards.end());
    // Counted after merging: three looping steps with two rewards each put six entries into the
    // list, but what matters is how many MergedRewards leaves of them.
    check(Common::MergedRewards(looping));
}

void CheckTable(const std::string& file, const std::string& path) {
    const Json json = Json::Parse(*Assets::Text(file));
    const Json* named = json.Find("asset");
    // The class is the one given under "asset", or else the last part of the path:
    // "GameData/AreaData" gives "AreaData". Without a slash rfind returns npos, and adding 1 wraps
    // round to 0, so the whole path is taken.
    const std::string name = named != nullptr ? named->AsText() : path.substr(path.rfind('/') + 1);
    const Type* type = Type::Find(name);
    // A name that is no class, or the class of something other than a table, is not a mistake yet:
    // the table may already have been loaded by a template or scene that refers to it. This is why
    // main walks the tables after those.
    const bool isNamed = type != nullptr && type->IsA(DataAsset::StaticType);
    // What refers to it knows its class, too.
    const Asset* table = isNamed ? &Assets::Require(*type, path) : Assets::LoadedTable(path);
    if (table == nullptr)
        throw ContentError(
            file, 1, "there is no table class called " + name + "; say which it is with \"asset\": \"...\"");
    CheckWords(file, table->GetType(), static_cast<const Object*>(table));
    if (const auto* event = dynamic_cast<const Common::BaseEventDataAsset*>(table)) CheckSpots(file, *event);
}

// The game leaves out what it does not know in a level. Here that is a mistake.
void CheckLevel(const std::string& file, const std::string&) {
    const auto& settings = Snorb::RequireTable<Match3::Match3GameSettings>("Match3GameSettings");
    Match3::LevelConfigFile level;
    // Read straight into a local record, since strict reading is wanted here. It throws at the
    // first thing that does not fit, so the two checks below see just levels that were read to the
    // end.
    ReadRecord(level.GetType(), static_cast<Object*>(&level), Json::Parse(*Assets::Text(file)),
               {.strict = true});
    const std::string mistake = level.FindMistake(settings.MaxBoardSize);
    if (!mistake.empty()) mistakes.insert(file + ": " + mistake);
    for (const std::string& name : level.FindUnknownNames())
        mistakes.insert(file + ": nobody knows \"" + name + "\"");
}

// Each level has its file, and the areas cost the stars that all levels bring: one each, but for the last.
void CheckLevelCount() {
    const std::string levels = "GameLevelsConfigDataAsset", areas = "GameData/AreaData";
    // Content without this table has no count to compare, and the areas are not looked at either.
    if (!Assets::Text("tables/" + levels + ".json")) return;
    const int last = Snorb::RequireTable<Common::GameLevelsConfigDataAsset>(levels).MaxLevel();
    for (int level = 1; level <= last; level++) {
        const std::string file = Common::LoadLevelConfig::GetLevelAddressableKey("Match3", level);
        if (Assets::Text(file)) continue;
        mistakes.insert(Format("tables/{0}.json: _maxLevel is {1}, but there is no {2}", levels, last, file));
        break; // the others, too, would be many
    }
    // The last area's TotalLevels is taken as the price of all areas together. With 100 levels it
    // has to be 99, because the last level brings no star.
    const int cost = Snorb::RequireTable<Snorb::AreaDataContainer>(areas).AreaDataList.back().TotalLevels;
    if (cost != last - 1)
        mistakes.insert(Format("tables/{0}.json: all pulls cost {1} stars, but {2} levels bring {3}", areas,
                               cost, last, last - 1));
}

}

// Sets up the sources first, since all checks read through Assets, then walks the folders one kind
// after another, and at last prints what was gathered. It returns 2 for a wrong call, 1 if there
// are mistakes and 0 if there are none.
int main(int argc, char** argv) {
    if (argc != 2 || !fs::is_directory(argv[1])) {
        std::cerr << "Usage: content-check CONTENT_DIR\n";
        return 2;
    }
    Log::SetPrinted(LogLevel::Exception); // each file that the log names is checked by itself
    const fs::path folder = argv[1];
    std::vector<std::string> all;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        // The generic form has forward slashes on each platform, which the prefixes below rely on.
        std::string name = entry.path().lexically_relative(folder).generic_string();
        const bool isSound = name.starts_with("sounds/") || name.starts_with("music/");
        // "sounds/click.json" is listed as "sounds/click.wav": the last four letters go and the
        // dot stays.
        if (isSound && name.ends_with(".json")) name.replace(name.size() - 4, 4, "wav"); // what is made of it
        all.push_back(std::move(name));
    }
    // The search by prefix needs this order, and it makes the walk independent of how the file
    // system lists its entries.
    std::sort(all.begin(), all.end());
    const auto names = [&all](std::string_view prefix) {
        std::vector<std::string> found;
        // In sorted order all names with the same prefix stand side by side, beginning at the
        // lower bound, so the loop can stop at the first that differs.
        for (auto name = std::ranges::lower_bound(all, prefix);
             name != all.end() && name->starts_with(prefix); ++name)
            found.push_back(*name);
        return found;
    };
    // A file that cannot be opened gives nullopt, which keeps it apart from an empty one. The
    // folder is captured by value, as copies of this function are handed on to the assets, the
    // texts and the fonts.
    const auto read = [folder](std::string_view name) -> std::optional<std::string> {
        std::ifstream file(folder / name, std::ios::binary);
        if (!file) return std::nullopt;
        std::stringstream text;
        text << file.rdbuf();
        return text.str();
    };
    Assets::SetSource({read, names});
    Localisation::SetLoader([read](const std::string& locale, const std::string& table) {
        return read("texts/" + locale + "/" + table + ".json");
    });

    size_t count = 0;
    // Runs a check over each file with this prefix and ending, and then the check of its values.
    // The check gets the full name and the path that the game would use:
    // "templates/Boot/ProjectContext.json" and "Boot/ProjectContext".
    const auto each = [&](const std::string& prefix,
                          const std::function<void(const std::string& file, const std::string& path)>& check,
                          std::string_view ending = ".json") {
        for (const std::string& file : Assets::Names(prefix)) {
            if (!file.ends_with(ending)) continue;
            const std::string path = file.substr(prefix.size(), file.size() - prefix.size() - ending.size());
            count++;
            try {
                // Two separate tries, so that a ContentError in the first does not spare the file
                // the second. A JsonError leaves both: a file that cannot be parsed has no values
                // to walk.
                Try([&] { check(file, path); });
                Try([&] { CheckValues(file, Json::Parse(*Assets::Text(file))); });
            } catch (const JsonError& error) {
                mistakes.insert(ContentError(file, error.line, error.what()).what());
            }
        }
    };
    each("fonts/", [read](const std::string& file, const std::string&) {
        // A name that begins with a slash is a path on the machine itself; any other lies in the
        // content's own folder.
        const auto font = [read](const std::string& name) {
            return name.starts_with('/') ? Fonts::Folder("")(name) : read("fonts/" + name);
        };
        Listen(file, [&] { const Fonts fonts(Json::Parse(*Assets::Text(file)), font); });
    });
    each("texts/", [](const std::string& file, const std::string&) { CheckTexts(file); });
    each("animators/", [](const std::string& file, const std::string& path) {
        const auto& table =
            static_cast<const AnimatorTable&>(Assets::Require(AnimatorTable::StaticType, path));
        for (const std::string& mistake : table.Mistakes()) mistakes.insert(file + ": " + mistake);
    });
    // Keeps each template and scene root for the tutorials' check at the end. These pointers own
    // nothing: scene roots belong to sceneRoots.
    std::vector<SceneObject*> trees;
    std::vector<std::unique_ptr<SceneObject>> sceneRoots;
    each("templates/", [&](const std::string& file, const std::string& path) {
        // If the template fails to load, the error comes before anything is added, so no null
        // pointer gets into the list.
        CheckObjects(file, *trees.emplace_back(&Assets::RequireTemplate(path)));
    });
    each("scenes/", [&](const std::string& file, const std::string& path) {
        const std::vector<SceneObject*> roots = ObjectLoader::LoadScene(path);
        // All roots get their owner before the first is checked, so an error in one check cannot
        // leak the others.
        for (SceneObject* root : roots) trees.push_back(sceneRoots.emplace_back(root).get());
        for (const SceneObject* root : roots) CheckObjects(file, *root);
    });
    // By now fewestSpots is final, too, as all panels in templates and scenes have been seen.
    each("tables/", CheckTable); // after all that refers to them, see there
    each("Match3", CheckLevel, ".qoconfig");
    Try(CheckLevelCount);
    // This check loads tables and levels outside of Try, where an error would end the program. It
    // therefore waits until all else is in order, and its mistakes show up once the others are
    // gone.
    if (mistakes.empty()) mistakes = FindTutorialMistakes(trees);
    // From here on the pointers in trees to scene roots dangle; nothing may use them any more.
    sceneRoots.clear();

    // A broken file is met by all who use it, but named once: their mistakes end with its own.
    std::erase_if(mistakes, [](const std::string& mistake) {
        // Tries what follows each ": " as a mistake of its own. "scenes/A.json: tables/B.json:
        // bad" goes if "tables/B.json: bad" is in the set. That one may already have been erased
        // without harm: it then ended with a third mistake, with which this text ends as well.
        for (size_t at = mistake.find(": "); at != mistake.npos; at = mistake.find(": ", at + 2)) {
            if (mistakes.contains(mistake.substr(at + 2))) return true;
        }
        return false;
    });
    for (const std::string& mistake : mistakes) std::cerr << "content/" << mistake << "\n";
    if (mistakes.empty()) std::cerr << "content: checked " << count << " files\n";
    // Done while main still runs, and not left to the destruction of statics, whose order across
    // files is not fixed. The mistakes are a plain global, so the exit code can still be taken
    // from them.
    AppStaticBase::ResetAll();
    return mistakes.empty() ? 0 : 1;
}
