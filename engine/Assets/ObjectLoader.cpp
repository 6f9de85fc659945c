/*
 * Makes scenes, templates and tables out of JSON. Objects are made in two passes: Build creates
 * the tree with its components and notes each object beside its JSON, then Fill goes through these
 * notes and sets fields, overrides, events and references. The split lets a reference name
 * something that stands further down in the file. Errors in a value start as JsonError with a line
 * and become ContentError once the file and the object are known. Until a load succeeds, the
 * loader owns the finished roots and deletes them if it is left by an exception.
 */
#include "engine/Assets/ObjectLoader.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Binding.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/Copier.h"

namespace Engine {

namespace {

// The parser knows the line but not the file, so its error is turned into one that names both.
Json Parse(const std::string& text, const std::string& file) {
    try {
        return Json::Parse(text);
    } catch (const JsonError& error) {
        throw ContentError(file, error.line, error.what());
    }
}

std::string Text(const std::string& file, const char* kind) {
    std::optional<std::string> text = Assets::Text(file);
    if (!text) throw ContentError(file, 0, std::string("there is no such ") + kind);
    return *std::move(text);
}

// Checks the count after reading, with both ends included: limits of 2 and 3 complain with
// "expected 2 to 3 numbers", limits of 4 and 4 with "expected 4 numbers".
std::vector<float> Numbers(const Json& json, size_t least, size_t most) {
    std::vector<float> numbers;
    for (const Json& item : json.Items()) numbers.push_back(float(item.AsNumber()));
    if (numbers.size() < least || numbers.size() > most) {
        throw JsonError("expected " + std::to_string(least) +
                            (most > least ? " to " + std::to_string(most) : "") + " numbers",
                        json.Line());
    }
    return numbers;
}

Vector2 Pair(const Json& json) {
    const std::vector<float> n = Numbers(json, 2, 2);
    return {n[0], n[1]};
}

// The third number may be left out and is then taken from rest: [3, 4] with a rest of 0 gives (3,
// 4, 0).
Vector3 Triple(const Json& json, float rest) {
    const std::vector<float> n = Numbers(json, 2, 3);
    return {n[0], n[1], n.size() > 2 ? n[2] : rest};
}

// The corners are fractions of the parent's area, with y growing upwards, so "top" has y 1. Where
// min and max are equal on an axis the rectangle hangs on a point; where they differ it stretches
// with the parent.
struct Anchors {
    const char* name;
    Vector2 min, max;
};
constexpr Anchors AnchorNames[] = {
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}},
    {"top", {0.5f, 1}, {0.5f, 1}},
    {"bottom", {0.5f, 0}, {0.5f, 0}},
    {"left", {0, 0.5f}, {0, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}},
    {"top-left", {0, 1}, {0, 1}},
    {"top-right", {1, 1}, {1, 1}},
    {"bottom-left", {0, 0}, {0, 0}},
    {"bottom-right", {1, 0}, {1, 0}},
    {"stretch", {0, 0}, {1, 1}},
    {"stretch-top", {0, 1}, {1, 1}},
    {"stretch-bottom", {0, 0}, {1, 0}},
    {"stretch-left", {0, 0}, {0, 1}},
    {"stretch-right", {1, 0}, {1, 1}},
    {"stretch-middle", {0, 0.5f}, {1, 0.5f}},
    {"stretch-center", {0.5f, 0}, {0.5f, 1}},
};

}

ObjectLoader::~ObjectLoader() {
    for (SceneObject* root : _roots) delete root; // left here by an error
}

std::vector<SceneObject*> ObjectLoader::LoadScene(const std::string& name) {
    ObjectLoader loader("scenes/" + name + ".json");
    const Json json = Parse(Text(loader._file, "scene"), loader._file);
    try {
        for (const auto& [key, value] : json.Members()) {
            if (key != "objects")
                throw JsonError("unknown field \"" + key + "\", expected: objects", value.Line());
        }
        for (const Json& object : json["objects"].Items())
            loader._roots.push_back(loader.Build(object, nullptr));
    } catch (const JsonError& error) {
        throw ContentError(loader._file, error.line, error.what());
    }
    // All roots have to stand before the first is filled, since a field of the first object may
    // refer to the last. The notes point into json, which therefore has to live until this loop is
    // through.
    for (const Node& node : loader._nodes) loader.Fill(node);
    // Emptying the list hands the objects to the caller; otherwise the loader's destructor would
    // delete them.
    return std::exchange(loader._roots, {});
}

SceneObject* ObjectLoader::LoadTemplate(const std::string& name) {
    const std::string file = "templates/" + name + ".json";
    return ReadTemplate(Text(file, "template"), file);
}

SceneObject* ObjectLoader::ReadTemplate(const std::string& text, const std::string& file) {
    ObjectLoader loader(file);
    const Json json = Parse(text, file);
    loader._roots.push_back(loader.Build(json, nullptr));
    for (const Node& node : loader._nodes) loader.Fill(node);
    return std::exchange(loader._roots, {}).front();
}

std::unique_ptr<DataAsset> ObjectLoader::LoadAsset(const Type& type, const std::string& text,
                                                   const std::string& file) {
    const Json json = Parse(text, file);
    const Json* name = json.Find("asset");
    const Type* named = name != nullptr && name->IsText() ? Type::Find(name->AsText()) : nullptr;
    // The file may pick a class derived from the one asked for. An unknown or unrelated name falls
    // back to the class asked for, and FillAsset then refuses it because the names differ.
    const Type& made = named != nullptr && named->IsA(type) ? *named : type;
    std::unique_ptr<DataAsset> asset(static_cast<DataAsset*>(made.Create()));
    if (asset == nullptr)
        throw ContentError(file, 0, "say which " + made.Name() + " it is with \"asset\": \"...\"");
    FillAsset(*asset, json, file);
    return asset;
}

void ObjectLoader::ReadAsset(DataAsset& asset, const std::string& text, const std::string& file) {
    FillAsset(asset, Parse(text, file), file);
}

void ObjectLoader::FillAsset(DataAsset& asset, const Json& json, const std::string& file) {
    ObjectLoader loader(file);
    // A table stands on no object, but the reading of references needs one to start from. Paths of
    // assets and names with "template:" are resolved without searching it.
    SceneObject nowhere;
    asset.OnMade();
    try {
        if (const Json* kind = json.Find("asset");
            kind != nullptr && kind->AsText() != asset.GetType().Name()) {
            throw JsonError("this is a " + kind->AsText() + ", not a " + asset.GetType().Name(),
                            kind->Line());
        }
        JsonOptions options = loader.Options(nowhere);
        // This key chose the class and is no field of the record, so the strict reading has to
        // pass over it.
        options.ignored = "asset";
        ReadRecord(asset.GetType(), &asset, json, options);
    } catch (const JsonError& error) {
        throw ContentError(file, error.line, error.what());
    }
    try {
        asset.OnLoaded();
    } catch (const ContentError& error) {
        // An error from the asset's own check has no place in this file's JSON, so it gets the
        // file's name and no line.
        throw ContentError(file, 0, error.what());
    }
}

// Doesn't return. ComponentType and ComponentOf rely on that: what follows their call needs no
// further check for null.
void ObjectLoader::Fail(const SceneObject& object, int line, const std::string& message) const {
    throw ContentError(_file, line, object.Path() + ": " + message);
}

// ---- first pass: objects and components

SceneObject* ObjectLoader::Build(const Json& json, SceneObject* parent) {
    if (!json.IsObject())
        throw ContentError(_file, json.Line(), "expected an object with a name, components, ...");
    SceneObject* object = nullptr;
    if (const Json* name = json.Find("template")) {
        try {
            // The template is shared, so the tree gets a copy of its own; the overrides that
            // follow change the copy alone.
            object = Copier().Copy(Assets::RequireTemplate(name->AsText()));
        } catch (const ContentError& error) {
            throw ContentError(_file, name->Line(),
                               std::string("template ") + name->AsText() + ": " + error.what());
        }
    } else {
        object = new SceneObject();
        object->_asleep = true;
        // A new object starts on its parent's layer, while the copy of a template keeps the layers
        // it came with.
        if (parent != nullptr) object->_layer = parent->_layer;
    }
    // Hung in the tree before anything else is read, so that an error below can name the full path
    // and a search can climb to the parents.
    if (parent != nullptr) {
        object->_parent = parent;
        parent->_children.push_back(object);
    }
    try {
        if (const Json* name = json.Find("name")) object->_name = name->AsText();
        // Noted before its children are built, so parents are filled before them and a child's own
        // settings come after what its parent spread over the tree.
        _nodes.push_back({object, &json});
        // The order matters. Replacing comes first, so that a new class named again under
        // "components" is found there and not added a second time. Parts are changed before the
        // listed children exist, so the structural keys in "set" reach what the template brought,
        // not these children.
        if (const Json* replaced = json.Find("replace")) ReplaceComponents(*object, *replaced, *object);
        if (const Json* components = json.Find("components")) BuildComponents(*object, *components);
        if (const Json* settings = json.Find("set")) BuildParts(*object, *settings);
        if (const Json* children = json.Find("children")) {
            const Json* into = json.Find("into");
            // With "into" the children go below an object inside the copied template instead of
            // directly below this one.
            SceneObject* room = into != nullptr ? &PartOf(*object, into->AsText(), into->Line()) : object;
            for (const Json& child : children->Items()) Build(child, room);
        }
    } catch (const std::exception& error) {
        const int line =
            dynamic_cast<const JsonError*>(&error) != nullptr ? static_cast<const JsonError&>(error).line : 0;
        // Taken before the deletion, as the path is read from the object. A failed root has not
        // reached _roots yet, so nobody else would delete it; a failed child already hangs on its
        // parent and is left to the root.
        const std::string path = object->Path();
        if (parent == nullptr) delete object;
        // The innermost level has already named the file and the place, so the outer levels pass
        // the error on unchanged.
        if (dynamic_cast<const ContentError*>(&error) != nullptr) throw;
        throw ContentError(_file, line, path + ": " + error.what());
    }
    return object;
}

SceneObject& ObjectLoader::PartOf(SceneObject& object, const std::string& path, int line) const {
    SceneObject* part = path.empty() ? &object : FindObject(object, path);
    // FindObject also climbs to the parents and looks through other roots, so a find outside this
    // object has to be refused here.
    if (part == nullptr || !part->IsChildOf(object))
        throw JsonError("there is no object \"" + path + "\" below it", line);
    return *part;
}

void ObjectLoader::BuildParts(SceneObject& object, const Json& settings) {
    for (const auto& [path, value] : settings.Members()) {
        const size_t dot = path.rfind('.');
        // Only changes to the structure are made in this pass. "Panel/Label.components" splits at
        // its last dot into the part "Panel/Label" and the key "components"; a path with a colon
        // names a field of a component and waits for Set.
        if (dot == path.npos || path.find(':') != path.npos) continue;
        const std::string field = path.substr(dot + 1);
        if (field != "replace" && field != "components" && field != "children") continue;
        SceneObject& part = PartOf(object, path.substr(0, dot), value.Line());
        if (field == "replace") {
            ReplaceComponents(part, value, object);
        } else if (field == "components") {
            BuildComponents(part, value);
        } else {
            for (const Json& child : value.Items()) Build(child, &part);
        }
    }
}

const Type& ObjectLoader::ComponentType(const SceneObject& object, const std::string& name, int line) const {
    const Type* type = Type::Find(name);
    if (type == nullptr || !type->IsA(Component::StaticType) || type->IsAbstract())
        Fail(object, line, "there is no component called " + name);
    return *type;
}

// Answers the slot in the list and not just the component, so that ReplaceComponents can put
// another into the same place. The class name must match exactly; a derived class doesn't count.
Component*& ObjectLoader::ComponentOf(SceneObject& object, const std::string& name, int line) const {
    for (Component*& component : object._components) {
        if (component->GetType().Name() == name) return component;
    }
    Fail(object, line, "it has no " + name + " to take away");
}

void ObjectLoader::ReplaceComponents(SceneObject& object, const Json& json, SceneObject& tree) {
    for (const auto& [name, value] : json.Members()) {
        Component*& place = ComponentOf(object, name, value.Line());
        const Type& type = ComponentType(object, value.AsText(), value.Line());
        // The new component takes over the slot of the old, so the order of the components stays
        // as it was.
        Component* old = std::exchange(place, static_cast<Component*>(type.Create()));
        place->_owner = &object;
        _made.insert(place);
        // Only a class derived from the old one takes over from it, and this has to happen while
        // the old component still lives.
        if (type.IsA(old->GetType())) Copier().Bequeath(*old, *place, tree);
        delete old;
    }
}

void ObjectLoader::BuildComponents(SceneObject& object, const Json& json) {
    for (const auto& [name, value] : json.Members()) {
        if (value.IsNull()) {
            // A copy of the pointer and not a reference to its slot: erasing moves the slots, and
            // the deletion would hit the neighbour.
            Component* unwanted = ComponentOf(object, name, value.Line());
            std::erase(object._components, unwanted);
            delete unwanted;
            continue;
        }
        const Type* type = &ComponentType(object, name, value.Line());
        // A list asks for as many components of the class as it has entries. With one there
        // already and three entries, two are added; with more there than entries, none is taken
        // away.
        const size_t wanted = value.IsArray() ? value.Items().size() : 1;
        size_t there = 0;
        for (const Component* component : object._components) there += &component->GetType() == type;
        for (; there < wanted; there++) {
            Component* component = static_cast<Component*>(type->Create());
            component->_owner = &object;
            object._components.push_back(component);
            _made.insert(component);
        }
    }
}

// ---- second pass: fields, overrides, events

JsonOptions ObjectLoader::Options(const SceneObject& from) {
    JsonOptions options;
    options.strict = true;
    // The function keeps references to the loader and to the object from which names are searched,
    // so the options must not outlive either.
    options.readReference = [this, &from](const ValueType& type, void* reference, const Json& json) {
        ReadReference(from, type, reference, json);
    };
    return options;
}

void ObjectLoader::Fill(const Node& node) {
    SceneObject& object = *node.object;
    for (const auto& [name, value] : node.json->Members()) {
        try {
            // These were dealt with in the first pass, and the children have notes of their own.
            if (name == "name" || name == "template" || name == "children" || name == "into" ||
                name == "replace")
                continue;
            if (name == "components") {
                FillComponents(object, value);
            } else if (name == "set") {
                // In the order of the file, so where two entries set the same field the later one
                // wins.
                for (const auto& [path, item] : value.Members()) Set(object, path, item);
            } else if (name == "on") {
                BindEvents(object, value);
            } else if (!SetObjectField(object, name, value)) {
                Fail(object, value.Line(),
                     "unknown field \"" + name +
                         "\", expected one of: name, tag, layer, active, position, rotation, " +
                         "scale, rect, template, set, replace, components, on, children");
            }
        } catch (const JsonError& error) {
            // An error without a line of its own gets that of the value. The ContentError that
            // Fail throws above isn't caught here and keeps its text.
            Fail(object, error.line != 0 ? error.line : value.Line(), name + ": " + error.what());
        }
    }
}

void ObjectLoader::FillComponents(SceneObject& object, const Json& all) {
    std::map<const Type*, size_t> counts;
    // The loop runs over a copy of the list, so a change to the list during the filling can't
    // disturb it.
    for (Component* component : std::vector(object._components)) {
        const Json* json = all.Find(component->GetType().Name());
        const size_t index = counts[&component->GetType()]++;
        // The entries of a list are dealt out in turn among the components of one class: the
        // second of two gets entry 1, and one beyond the end of the list gets nothing. A value
        // that isn't a list goes to each component of that class.
        if (json != nullptr && json->IsArray()) json = index < json->Size() ? &json->Items()[index] : nullptr;
        if (json != nullptr && !json->IsNull()) FillComponent(*component, *json);
    }
}

void ObjectLoader::FillComponent(Component& component, const Json& json) {
    const Type& type = component.GetType();
    const JsonOptions options = Options(*component._owner);
    // Links first: an empty reference of a kind that is found on its own object takes the first
    // sibling that fits. A reference that the JSON names is left alone, even if it names null,
    // which is how a file keeps one empty.
    for (const Field& field : type.Fields()) {
        if (field.value->kind != ValueKind::Reference || !field.value->type->IsFoundOnOwnObject()) continue;
        if (json.Find(field.name) != nullptr) continue;
        Ref<Object>& reference = *static_cast<Ref<Object>*>(field.In(static_cast<Object*>(&component)));
        if (reference != nullptr) continue;
        for (Component* sibling : component._owner->_components) {
            // What the template had to offer and left unset stays unset.
            const bool isNewPair = _made.contains(&component) || _made.contains(sibling);
            if (isNewPair && sibling != &component && field.value->accepts(*sibling)) {
                reference = sibling;
                break;
            }
        }
    }
    try {
        for (const auto& [name, value] : json.Members()) {
            // Every component has this switch although it is no described field, unless the class
            // describes a field of the same name, which then goes first.
            if (name == "enabled" && type.FindField(name) == nullptr) {
                component._enabled = value.AsBool();
                continue;
            }
            // The members are read one by one, each as a record of its own, so that "enabled" can
            // be kept from the strict reading.
            Json one = Json::Object();
            one.Set(name, value);
            ReadRecord(type, static_cast<Object*>(&component), one, options);
        }
    } catch (const JsonError& error) {
        throw JsonError(type.Name() + "." + error.what(), error.line != 0 ? error.line : json.Line());
    }
}

// "Panel/Label.text", "Panel/Label:Text.size", "active"
void ObjectLoader::Set(SceneObject& object, const std::string& path, const Json& value) {
    // The last dot ends the place and the first colon in it splits off the component.
    // "Panel/Label:Text.size" gives the child "Panel/Label", the type "Text" and the field "size";
    // "active" gives only a field, and the target is then the object itself.
    const size_t dot = path.rfind('.');
    const std::string field = path.substr(dot == path.npos ? 0 : dot + 1);
    const std::string place = dot == path.npos ? "" : path.substr(0, dot);
    const size_t colon = place.find(':');
    const std::string child = place.substr(0, colon),
                      type = colon == place.npos ? "" : place.substr(colon + 1);

    SceneObject* target = &PartOf(object, child, value.Line());
    if (!child.empty() && type.empty()) {
        if (field == "replace" || field == "children") return; // done in the first pass
        if (field == "components") return FillComponents(*target, value);
        // Without an object as its value, "on" is taken for an ordinary field of that name and
        // sought further below.
        if (field == "on" && value.IsObject()) return BindEvents(*target, value);
    }
    // Without a named component the object's own fields go first, so "Panel.position" moves the
    // object even if one of its components has a field called position; the form with a colon
    // reaches that one.
    if (type.empty() && SetObjectField(*target, field, value)) return;
    for (Component* component : target->_components) {
        if (!type.empty() && component->GetType().Name() != type) continue;
        // The first component that fits gets the value and ends the search. As "enabled" fits them
        // all, it switches the first component unless the path names another.
        if (component->GetType().FindField(field) == nullptr && field != "enabled") continue;
        Json one = Json::Object();
        one.Set(field, value);
        return FillComponent(*component, one);
    }
    throw JsonError("nothing on " + target->Path() + " has a field \"" + field + "\"", value.Line());
}

// Answers false for a name that isn't a field of objects, which lets Set go on to the components
// and Fill complain.
bool ObjectLoader::SetObjectField(SceneObject& object, const std::string& name, const Json& value) {
    if (name == "active") {
        object._activeSelf = value.AsBool();
    } else if (name == "tag") {
        object._tag = value.AsText();
    } else if (name == "layer") {
        const int64_t layer = value.AsInteger();
        // Checked in the wide type, because the narrowing to 8 bits below would turn 256 into 0.
        if (layer < 0 || layer > 31) throw JsonError("expected a layer from 0 to 31", value.Line());
        // The layer goes to the whole tree. An object below with a layer of its own in the file is
        // filled later and so keeps that one.
        object.VisitTree([layer](SceneObject& inner) { inner._layer = uint8_t(layer); });
    } else if (name == "position") {
        object.SetLocalPosition(Triple(value, 0));
    } else if (name == "rotation") {
        // A single number turns about the z axis: 30 means (0, 0, 30).
        object.SetLocalEulerAngles(value.IsArray() ? Triple(value, 0)
                                                   : Vector3(0, 0, float(value.AsNumber())));
    } else if (name == "scale") {
        // A single number scales all axes alike, so 2 gives (2, 2, 2), while [2, 3] gives (2, 3,
        // 1).
        object.SetLocalScale(value.IsArray() ? Triple(value, 1) : Vector3(1, 1, 1) * float(value.AsNumber()));
    } else if (name == "rect") {
        SetRect(object, value);
    } else {
        return false;
    }
    return true;
}

void ObjectLoader::SetRect(SceneObject& object, const Json& json) {
    UIRect& rect = object.MakeRect();
    const Json* margins = nullptr;
    for (const auto& [name, value] : json.Members()) {
        if (name == "anchor" && value.IsText()) {
            const auto found =
                std::find_if(std::begin(AnchorNames), std::end(AnchorNames),
                             [&value](const Anchors& anchors) { return value.AsText() == anchors.name; });
            if (found == std::end(AnchorNames)) {
                std::string known;
                for (const Anchors& anchors : AnchorNames)
                    known += std::string(known.empty() ? "" : ", ") + anchors.name;
                throw JsonError("expected an anchor of: " + known, value.Line());
            }
            rect.SetAnchorMin(found->min);
            rect.SetAnchorMax(found->max);
            if (found->min != found->max && json.Find("size") == nullptr && json.Find("margins") == nullptr) {
                // The size counts on top of the stretched area, so an old size would make the
                // rectangle stick out. It is cleared only along the stretched axis: "stretch-top"
                // sets the width to 0 and keeps the height.
                rect.SetSizeDelta({found->min.x == found->max.x ? rect.SizeDelta().x : 0,
                                   found->min.y == found->max.y ? rect.SizeDelta().y : 0});
            }
        } else if (name == "anchor") {
            // In the order min x, min y, max x, max y.
            const std::vector<float> n = Numbers(value, 4, 4);
            rect.SetAnchorMin({n[0], n[1]});
            rect.SetAnchorMax({n[2], n[3]});
        } else if (name == "pivot") {
            rect.SetPivot(Pair(value));
        } else if (name == "size") {
            rect.SetSizeDelta(Pair(value));
        } else if (name == "position") {
            rect.SetAnchoredPosition(Pair(value));
        } else if (name == "margins") {
            // Put off to the end, since offsets are measured from the anchors and the file may
            // name those after the margins.
            margins = &value;
        } else {
            throw JsonError("unknown field \"" + name +
                                "\", expected one of: anchor, pivot, position, size, margins",
                            value.Line());
        }
    }
    if (margins == nullptr) return;
    const std::vector<float> n = Numbers(*margins, 4, 4); // left, bottom, right, top
    // Margins count inwards on all sides, offsets towards the right and up, hence the signs: [10,
    // 20, 30, 40] becomes (10, 20) and (-30, -40).
    rect.SetOffsets({n[0], n[1]}, {-n[2], -n[3]});
}

// ---- events

void ObjectLoader::BindEvents(SceneObject& object, const Json& json) {
    for (const auto& [name, value] : json.Members()) {
        EventBase* event = nullptr;
        std::string known;
        for (Component* component : object._components) {
            for (const Field& field : component->GetType().Fields()) {
                if (field.value->kind != ValueKind::Event) continue;
                known += (known.empty() ? "" : ", ") + field.name;
                // The search goes on after a find, so that the list of known names is complete; if
                // several components have an event of this name, the last one gets the binding.
                if (field.name == name)
                    event = static_cast<EventBase*>(field.In(static_cast<Object*>(component)));
            }
        }
        if (event == nullptr)
            throw JsonError("there is no event \"" + name + "\" here, only: " + known, value.Line());
        if (value.IsArray()) {
            for (const Json& item : value.Items()) Bind(object, *event, item);
        } else {
            Bind(object, *event, value);
        }
    }
}

// "Controller.Operation", "Panel/Chest:Controller.Operation", or { "call": ..., "argument": 3 }
void ObjectLoader::Bind(SceneObject& object, EventBase& event, const Json& json) {
    const std::string& call = json.IsText() ? json.AsText() : json["call"].AsText();
    const size_t dot = call.rfind('.'), colon = call.find(':');
    if (dot == call.npos)
        throw JsonError("expected \"Component.Operation\", found \"" + call + "\"", json.Line());
    // In "Panel/Chest:Controller.Operation" the colon is at 11 and the dot at 22, so the type is
    // the 10 letters from 12 on, "Controller", and the rest after the dot is the operation.
    const size_t begin = colon == call.npos ? 0 : colon + 1;
    const std::string type = call.substr(begin, dot - begin), operation = call.substr(dot + 1);

    const SceneObject* from = colon == call.npos ? &object : FindObject(object, call.substr(0, colon));
    if (from == nullptr) throw JsonError("there is no object \"" + call.substr(0, colon) + "\"", json.Line());
    Component* target = FindTarget(*from, type);
    if (target == nullptr) throw JsonError("no object here or above has a component " + type, json.Line());

    Binding binding{
        .target = target, .operation = target->GetType().FindOperation(operation), .argument = {}};
    if (binding.operation == nullptr) throw JsonError(type + " has no operation " + operation, json.Line());
    if (const Json* argument = json.Find("argument")) {
        if (binding.operation->checkArgument == nullptr)
            throw JsonError(call + " takes no argument", argument->Line());
        // Checked while loading, so that a wrong argument is reported with its place in the file
        // and not first when the event fires.
        binding.operation->checkArgument(*argument);
        binding.hasArgument = true;
        binding.argument = *argument;
    }
    // The list is made with the first binding. Later ones are added behind those already there and
    // replace none.
    if (event.bindings == nullptr) event.bindings = std::make_shared<std::vector<Binding>>();
    event.bindings->push_back(std::move(binding));
}

// On the object, on one above it, and at last anywhere in the file.
Component* ObjectLoader::FindTarget(const SceneObject& from, std::string_view name) const {
    const Type* type = Type::Find(name);
    if (type == nullptr) return nullptr;
    const auto on = [type](const SceneObject& object) -> Component* {
        for (Component* component : object._components) {
            // A derived class counts too, so a call may name a base class; the first fitting
            // component in the list is taken.
            if (component->GetType().IsA(*type)) return component;
        }
        return nullptr;
    };
    for (const SceneObject* object = &from; object != nullptr; object = object->_parent) {
        if (Component* found = on(*object)) return found;
    }
    // Goes through the objects that the file itself lists, in its order. The inner objects of a
    // copied template have no note and aren't found this way.
    for (const Node& node : _nodes) {
        if (Component* found = on(*node.object)) return found;
    }
    return nullptr;
}

// ---- references

SceneObject* ObjectLoader::FindObject(const SceneObject& from, std::string_view path) const {
    if (path == ".") return const_cast<SceneObject*>(&from);
    // Tries the path directly below the object and then, depth first, below each of its children.
    // The lambda is handed itself because it can't name itself.
    const auto below = [path](auto& self, const SceneObject& object) -> SceneObject* {
        if (SceneObject* found = object.FindChild(path)) return found;
        for (const SceneObject* child : object._children) {
            if (SceneObject* found = self(self, *child)) return found;
        }
        return nullptr;
    };
    // Widens the search step by step: below the object, then below its parent and so on up, so
    // that of several objects with the same name one nearby wins. The top object is compared by
    // name, since the search below it never meets it.
    for (const SceneObject* object = &from; object != nullptr; object = object->_parent) {
        if (SceneObject* found = below(below, *object)) return found;
        if (object->_parent == nullptr && object->_name == path) return const_cast<SceneObject*>(object);
    }
    // The tree that Build is working on isn't in this list yet; the climb above has covered it.
    // For "Canvas/Title" a root called "Canvas" is asked for "Title" before the path is sought
    // anywhere below it.
    for (SceneObject* root : _roots) {
        if (root->_name == path) return root;
        const std::string_view first = path.substr(0, path.find('/'));
        if (first.size() < path.size() && root->_name == first) {
            if (SceneObject* found = root->FindChild(path.substr(first.size() + 1))) return found;
        }
        if (SceneObject* found = below(below, *root)) return found;
    }
    return nullptr;
}

void ObjectLoader::ReadReference(const SceneObject& from, const ValueType& type, void* reference,
                                 const Json& json) {
    Ref<Object>& result = *static_cast<Ref<Object>*>(reference);
    // Cleared first, so that null in the file removes what a template had set.
    result = nullptr;
    if (json.IsNull()) return;
    const std::string& name = json.AsText();
    constexpr std::string_view Prefix = "template:";
    SceneObject* object = nullptr;
    try {
        // The field's type decides how the text is read: for an asset it is a path and needs no
        // prefix, otherwise it names an object.
        if (type.type->IsA(Asset::StaticType)) {
            result = &Assets::Require(*type.type, name);
            return;
        }
        object = name.starts_with(Prefix) ? &Assets::RequireTemplate(name.substr(Prefix.size()))
                                          : FindObject(from, name);
    } catch (const ContentError& error) {
        // The error from the other file is wrapped in one with the line of this reference, so that
        // the report leads to the place that asked for it.
        throw JsonError(error.what(), json.Line());
    }
    if (object == nullptr) throw JsonError("there is no object \"" + name + "\"", json.Line());
    // A field for objects takes the object itself; for any other type its components are tried in
    // their order and the first that fits is taken.
    if (type.accepts(*object)) {
        result = object;
        return;
    }
    for (Component* component : object->_components) {
        if (!type.accepts(*component)) continue;
        result = component;
        return;
    }
    throw JsonError("\"" + name + "\" has no " + type.type->Name(), json.Line());
}

}
