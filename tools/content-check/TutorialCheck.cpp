/*
 * Gathers the objects of all given trees into one flat list, looks up there what the tutorials ask
 * for by name, and returns a text for each miss. Overlay tutorials come first: the levels and
 * hooks that start them, then their stages. That order is needed, because the walk over the levels
 * also keeps each level under its tutorial's name, and tile targets are judged by that level's
 * board. The tutorials of the main menu need nothing but the object list.
 */
#include "tools/content-check/TutorialCheck.h"

#include "app/Tutorials/TutorialDefinition.h"
#include "app/Tutorials/TutorialTargets.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/TutorialKit/TutorialHook.h"
#include "common/TutorialKit/TutorialTarget.h"
#include "common/Values/TextUtility.h"
#include "engine/Assets/Assets.h"
#include "engine/UI/Widgets/Selectable.h"
#include "match3/Levels/LevelConfigFile.h"

#include <regex>

using namespace Snorb;

namespace {

const std::string OverlayTable = "Match3TutorialDescriptions";

class TutorialCheck {
public:
    explicit TutorialCheck(const std::vector<SceneObject*>& trees) {
        for (SceneObject* root : trees) Gather(*root);
    }

    std::set<std::string> Run() {
        // Without this table the overlay checks are left out, the starters' too: they read
        // _overlays, which would still be null.
        if (Assets::Text("tables/" + OverlayTable + ".json")) {
            _overlays = Assets::Load<TutorialDataAsset>(OverlayTable);
            CheckStarters();
            for (const TutorialData& tutorial : _overlays->Tutorials) CheckOverlay(tutorial);
        }
        for (const TutorialDefinition* tutorial : TutorialConfiguration::Instance().TutorialDefinitions)
            CheckMenu(*tutorial);
        return _mistakes;
    }

private:
    void Gather(SceneObject& object) {
        _objects.push_back(&object);
        for (SceneObject* child : object.Children()) Gather(*child);
    }

    void Require(bool holds, const std::string& what) {
        if (!holds) _mistakes.insert(_place + ": there is no " + what);
    }

    // ---- overlay tutorials

    void RequireOverlay(const std::string& name) {
        Require(std::ranges::count(_overlays->Tutorials, name, &TutorialData::Name) > 0, "tutorial " + name);
    }

    void CheckStarters() {
        for (const std::string& file : Assets::Names("Match3")) {
            if (!file.ends_with(".qoconfig")) continue;
            auto level = LoadLevelConfig::LoadLevelAddressable<LevelConfigFile>(file);
            // A level that did not load is treated like one that starts no tutorial.
            const std::string name = level != nullptr ? level->TutorialGameInfo.Name : "";
            if (name.empty()) continue;
            _place = file;
            RequireOverlay(name);
            // If several levels start the same tutorial, the last one visited stays, and tiles are
            // looked up on its board. The name is a copy, so it outlives the move.
            _levels[name] = std::move(level);
        }
        for (const SceneObject* object : _objects) {
            const TutorialHook* hook = object->GetComponent<TutorialHook>();
            if (hook == nullptr) continue;
            _place = "templates: " + object->Path();
            for (const TutorialLevelNameInfo& row : hook->Tutorials()) RequireOverlay(row.Name);
        }
    }

    // Tiles are named after their places in the level. What stands in a list may get its number from there.
    bool Exists(const TutorialData& tutorial, const std::string& target, bool isWidget) const {
        if (target.find('{') != target.npos) return true; // its starter fills it in
        // Tile_8_0 exists on a board 9 wide, Tile_9_0 does not, since places count from 0. The
        // range is tested before the level is asked about the tile. With no level known for the
        // tutorial, the tile counts as missing.
        if (int x = 0, y = 0; std::sscanf(target.c_str(), "Tile_%d_%d", &x, &y) == 2) {
            const auto found = _levels.find(tutorial.Name);
            return found != _levels.end() && x >= 0 && x < found->second->Width && y >= 0 &&
                   y < found->second->Height && !found->second->IsMissingTile(x, y);
        }
        // Drops the number at the end of a path part if a small letter stands before it:
        // "List/item12/Icon" becomes "List/item/Icon", while "Row_2" stays as it is.
        const std::string unnumbered = std::regex_replace(target, std::regex("([a-z])[0-9]+(/|$)"), "$1$2");
        return std::ranges::any_of(_objects, [&](SceneObject* first) {
            // The exact name goes first, so that an object which really carries a number is found
            // under it. If a button is wanted and the object found is no Selectable, the search
            // goes on from the next object.
            const SceneObject* object = TutorialTarget::From(*first, target);
            if (object == nullptr) object = TutorialTarget::From(*first, unnumbered);
            return object != nullptr && (!isWidget || object->GetComponent<Selectable>() != nullptr);
        });
    }

    void CheckOverlay(const TutorialData& tutorial) {
        _place = "tables/" + OverlayTable + ".json: " + tutorial.Name;
        const auto require = [&](const std::string& target) {
            Require(Exists(tutorial, target, false), "target " + target);
        };
        Require(!tutorial.StageInfos.empty(), "stage");
        for (const TutorialStageData& stage : tutorial.StageInfos) {
            for (const TutorialHighlightData& highlight : stage.HighlightInfos) require(highlight.TargetName);
            for (const TutorialArrowData& arrow : stage.ArrowInfos) require(arrow.TargetName);
            for (const TutorialPopupData& popup : stage.PopupInfos) {
                // A popup made from a template, or one with a free side, does not need its target.
                if (!popup.UseTemplate && popup.TargetSide != Side::Free) require(popup.TargetName);
            }
            for (const TutorialGestureData& gesture : stage.GestureInfos) {
                require(gesture.TargetName);
                if (gesture.AnimationType == AnimationType::LINEAR_MOVEMENT) require(gesture.DestinationName);
            }
            // One trigger may list several buttons, parted by commas; each of them must be there.
            for (const std::string& button :
                 TextUtility::Split(stage.TriggerNextStageAction.TargetTriggerName, ','))
                Require(Exists(tutorial, button, true), "button " + button);
        }
    }

    // ---- those of the main menu

    template <class Target>
    void RequireId(const std::string& id) {
        // An object without this component is passed over, so the same id on a component of
        // another class does not count.
        const auto carriesIt = [&id](const SceneObject* object) {
            const Target* target = object->GetComponent<Target>();
            return target != nullptr && target->TutorialId == id;
        };
        Require(std::ranges::any_of(_objects, carriesIt), Target::StaticType.Name() + " " + id);
    }

    void CheckMenu(const TutorialDefinition& tutorial) {
        _place = "tables/" + tutorial.Path() + ".json";
        for (const auto& step : tutorial.Steps) {
            // A guide must have its button, so even an empty id is looked up. A narrative may
            // leave its highlight empty. Steps of other classes pass unchecked.
            if (const auto* guide = As<TutorialGuideDefinition>(step.get()))
                RequireId<TutorialButton>(guide->TutorialButtonId);
            const auto* words = As<TutorialNarrativeDefinition>(step.get());
            if (words != nullptr && !words->HighlightTargetId.empty())
                RequireId<TutorialHighlightTarget>(words->HighlightTargetId);
        }
    }

    // Borrowed: the trees must outlive the check.
    std::vector<SceneObject*> _objects;
    const TutorialDataAsset* _overlays = nullptr;
    std::map<std::string, std::unique_ptr<LevelConfigFile>> _levels; // by their tutorials
    // Heads the text of each mistake, so it is set before the requirements of a new file, object
    // or tutorial are tested.
    std::string _place;
    std::set<std::string> _mistakes;
};

}

std::set<std::string> FindTutorialMistakes(const std::vector<SceneObject*>& trees) {
    return TutorialCheck(trees).Run();
}
