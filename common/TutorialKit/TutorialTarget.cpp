/*
 * Turns the text by which a tutorial names an object into that object. Both ways in look up the
 * path without its "#" part and leave the choice among siblings of one name to Numbered.
 */
#include "common/TutorialKit/TutorialTarget.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/SceneObject.h"
#include "engine/Scene/World.h"
#include "engine/Text/Numbers.h"

namespace Common {

// "Boosters/Booster#2" is the second of its name beside "Boosters/Booster".
static SceneObject* Numbered(SceneObject* first, std::string_view path) {
    const size_t mark = path.find('#');
    if (first == nullptr || first->Parent() == nullptr || mark == path.npos) return first;
    // For "#2" the first namesake brings the count to 1 and the second to 0, which is the hit. A
    // number that can't be read counts as 0, falls below it at once and finds nothing.
    int left = ParseNumber<int>(path.substr(mark + 1)).value_or(0);
    for (SceneObject* sibling : first->Parent()->Children()) {
        if (sibling->Name() == first->Name() && --left == 0) return sibling;
    }
    return nullptr;
}

SceneObject* TutorialTarget::Find(std::string_view path) {
    std::string plain(path.substr(0, path.find('#')));
    SceneObject* found = World::FindObject(plain);
    // "Boosters/Booster" is tried again as "BoostersClone/Booster"; a path without a slash gets
    // the word at its end.
    if (found == nullptr)
        found = World::FindObject(plain.insert(std::min(plain.find('/'), plain.size()), "Clone"));
    found = Numbered(found, path);
    return found != nullptr && found->IsActive() ? found : nullptr;
}

SceneObject* TutorialTarget::From(SceneObject& first, std::string_view path) {
    const std::string_view plain = path.substr(0, path.find('#'));
    const size_t slash = plain.find('/');
    if (first.Name() != plain.substr(0, slash)) return nullptr;
    return Numbered(slash == plain.npos ? &first : first.FindChild(plain.substr(slash + 1)), path);
}

DESCRIBE(TutorialHold) {}

}
