/*
 * Answers what a player could see, read and touch now, by walking the searched scenes. VisitShown
 * is the common walk and leaves out what is hidden; Find, Controls, Texts and Describe are built
 * on it. Find narrows a set of objects name by name along a path, while IsAt checks a single
 * object from the path's end upwards. PlaceToTouch asks the real hit test whether a finger would
 * land on an object. Nothing is kept between calls, so an answer holds only until the world
 * changes.
 */
#include "engine/Journeys/Sight.h"

#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Text.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/Selectable.h"
#include "engine/View/Camera.h"
#include "engine/View/Screen.h"

namespace Engine {

namespace {

// Goes down only where something can be seen: closed dialogs and hidden lists are most of a menu.
template <class Visit>
void VisitShown(SceneObject& object, const Visit& visit) {
    if (!object.IsActive()) return;
    const Canvas* canvas = object.GetComponent<Canvas>();
    const CanvasGroup* group = object.GetComponent<CanvasGroup>();
    if (canvas != nullptr && !canvas->IsEnabled()) return;
    // An invisible group hides itself and what is below it, except a direct child whose own group
    // ignores outer ones: there the walk goes on. An object is visited before its children, and
    // Find counts in that order.
    const bool isHidden = group != nullptr && group->Alpha() <= 0;
    if (!isHidden) visit(object);
    for (SceneObject* child : object.Children()) {
        const CanvasGroup* own = isHidden ? child->GetComponent<CanvasGroup>() : nullptr;
        if (!isHidden || (own != nullptr && own->IgnoresOuterGroups())) VisitShown(*child, visit);
    }
}

// (0, 0) is the lower left corner of the object's rectangle, (1, 1) the upper right one.
Vector2 OnScreen(const SceneObject& object, Vector2 share) {
    if (object.GetRect() == nullptr)
        return Camera::Main() != nullptr ? Camera::Main()->WorldToScreen(object.Position()) : Vector3();
    const Rect rect = object.GetRect()->LocalRect();
    const Vector3 local(Lerp(rect.x, rect.Right(), share.x), Lerp(rect.y, rect.Top(), share.y));
    return PointerEvents::ToScreen(object, object.ToWorld(local));
}

bool IsOnScreen(const SceneObject& object) {
    if (object.GetRect() == nullptr) return true;
    const Vector2 a = OnScreen(object, {0, 0}), b = OnScreen(object, {1, 1}), size = Screen::Size();
    // The corners may be swapped when an object is turned or mirrored, hence min and max. An
    // object must reach more than 1 unit into the screen, so one that merely touches the edge
    // doesn't count.
    return std::max(a.x, b.x) > 1 && std::min(a.x, b.x) < size.x - 1 && std::max(a.y, b.y) > 1 &&
           std::min(a.y, b.y) < size.y - 1;
}

std::optional<std::string> OwnText(const SceneObject& object) {
    const Text* text = object.GetComponent<Text>();
    if (text == nullptr || !text->IsEnabled()) return std::nullopt;
    std::string plain;
    const std::string& marked = text->GetText();
    for (size_t i = 0; i < marked.size(); i++) {
        // Markup from < to > is dropped and a line break becomes a space, but a < with no > after
        // it stays as text.
        const size_t end = marked[i] == '<' ? marked.find('>', i) : marked.npos;
        if (end != marked.npos) {
            i = end;
        } else {
            plain += marked[i] == '\n' ? ' ' : marked[i];
        }
    }
    return plain;
}

bool Answers(const SceneObject& object, std::string_view name) {
    if (name.starts_with('=')) {
        const std::optional<std::string> text = OwnText(object);
        return text && Sight::Matches(*text, name.substr(1));
    }
    // "RowClone" answers to "Row" and also to "RowClone", as the loop stops once the names are
    // equal.
    std::string_view own = object.Name();
    while (own != name && own.ends_with("Clone")) own.remove_suffix(5);
    return own == name;
}

const SceneObject* WidgetOf(const SceneObject* object) {
    while (object != nullptr && object->GetComponent<Selectable>() == nullptr) object = object->Parent();
    return object;
}

}

std::vector<SceneObject*> Sight::Roots() {
    std::vector<SceneObject*> roots;
    for (const Scene* scene : Scenes::Searched()) {
        for (SceneObject* root : scene->Roots()) roots.push_back(root);
    }
    return roots;
}

std::vector<SceneObject*> Sight::Find(std::string_view path) {
    std::vector<SceneObject*> found = Roots();
    for (bool isFirst = true; !path.empty(); isFirst = false) {
        // A text takes the whole rest of the path, so it may hold a slash; a name ends at the next
        // one.
        std::string_view name = path.starts_with('=') ? path : path.substr(0, path.find('/'));
        path.remove_prefix(std::min(name.size() + 1, path.size()));
        // "Row#2" gives mark 3, number 2 and the name "Row". Without a number, or with one that
        // atoi reads as 0, all matches stay.
        const size_t mark = name.starts_with('=') ? name.npos : name.rfind('#');
        const size_t number =
            mark != name.npos ? size_t(std::atoi(std::string(name.substr(mark + 1)).c_str())) : 0;
        name = name.substr(0, mark);

        std::vector<SceneObject*> next;
        for (SceneObject* above : found) {
            VisitShown(*above, [&](SceneObject& object) {
                // The first name may be a root itself; later ones must lie below what was found,
                // at any depth. A text may also stand on the found object itself.
                const bool isBelow = isFirst || &object != above || name.starts_with('=');
                // Found objects can lie inside each other, so the same object may be visited
                // twice, but it must count once.
                if (isBelow && Answers(object, name) &&
                    std::find(next.begin(), next.end(), &object) == next.end())
                    next.push_back(&object);
            });
        }
        // Counts from 1, before objects off the screen are dropped: if the second row is off the
        // screen, "Row#2" finds nothing.
        if (number > 0)
            next = number <= next.size() ? std::vector{next[number - 1]} : std::vector<SceneObject*>();
        found = std::move(next);
    }
    std::erase_if(found, [](const SceneObject* object) { return !IsOnScreen(*object); });
    return found;
}

std::vector<Sight::Control> Sight::Controls() {
    std::vector<Control> controls;
    for (SceneObject* root : Roots()) {
        VisitShown(*root, [&](const SceneObject& object) {
            if (object.GetComponent<Selectable>() == nullptr || !IsOnScreen(object)) return;
            if (const std::optional<Vector2> place = PlaceToTouch(object))
                controls.push_back({&object, *place});
        });
    }
    return controls;
}

bool Sight::IsAt(const SceneObject& object, std::string_view path) {
    const size_t slash = path.rfind('/');
    if (!Answers(object, path.substr(slash + 1))) return false;
    if (slash == path.npos) return true;
    // The rest of the path may fit at any height above, so names in between can be left out, as in
    // Find.
    for (const SceneObject* above = object.Parent(); above != nullptr; above = above->Parent()) {
        if (IsAt(*above, path.substr(0, slash))) return true;
    }
    return false;
}

Vector2 Sight::Middle(const SceneObject& object) {
    return OnScreen(object, {0.5f, 0.5f});
}

std::optional<Vector2> Sight::PlaceToTouch(const SceneObject& object) {
    // What lies in the world is reached where no widget is in the way.
    if (object.GetRect() == nullptr)
        return UnderFinger::At(Middle(object)) == nullptr ? std::optional(Middle(object)) : std::nullopt;
    const SceneObject* widget = WidgetOf(&object);
    if (widget != nullptr && !widget->GetComponent<Selectable>()->IsInteractable()) return std::nullopt;
    // The middle comes first; the others serve when it is covered, the last two being close to the
    // upper left and lower right corners.
    static constexpr Vector2 Shares[] = {{0.5f, 0.5f}, {0.5f, 0.8f},   {0.5f, 0.2f},  {0.2f, 0.5f},
                                         {0.8f, 0.5f}, {0.05f, 0.97f}, {0.95f, 0.03f}};
    const Vector2 size = Screen::Size();
    for (const Vector2 share : Shares) {
        const Vector2 place = OnScreen(object, share);
        if (place.x < 0 || place.y < 0 || place.x > size.x || place.y > size.y) continue;
        const SceneObject* hit = UnderFinger::At(place);
        if (hit == nullptr) continue;
        // The label of a button takes no touches itself, and a button must not be taken for one that lies on it.
        if (widget != nullptr ? WidgetOf(hit) == widget : hit->IsChildOf(object) || object.IsChildOf(*hit))
            return place;
    }
    return std::nullopt;
}

std::vector<std::string> Sight::Texts(const SceneObject& object) {
    std::vector<std::string> texts;
    VisitShown(const_cast<SceneObject&>(object), [&](const SceneObject& part) {
        if (std::optional<std::string> text = OwnText(part)) texts.push_back(std::move(*text));
    });
    return texts;
}

std::string Sight::Describe() {
    std::string lines;
    for (SceneObject* root : Roots()) {
        VisitShown(*root, [&](const SceneObject& object) {
            if (object.GetComponent<Selectable>() != nullptr && PlaceToTouch(object))
                lines += "  touch " + object.Path() + "\n";
            const std::optional<std::string> text = OwnText(object);
            if (text && !text->empty() && IsOnScreen(object))
                lines += "  read  " + object.Path() + ": " + *text + "\n";
        });
    }
    return lines;
}

bool Sight::Matches(std::string_view text, std::string_view pattern) {
    const size_t star = pattern.find('*');
    if (star == pattern.npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    // The star may take nothing or all that is left, hence <= size. For "Level 12" and "Level *"
    // star is 6, and the empty rest at 8 is what equals the empty pattern after the star.
    for (size_t rest = star; rest <= text.size(); rest++) {
        if (Matches(text.substr(rest), pattern.substr(star + 1))) return true;
    }
    return false;
}

}
