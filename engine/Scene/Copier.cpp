/*
 * Copies trees in two passes that share the list _copies: CopyObject builds the objects and
 * components and remembers each pair, then Copy fills in the components' described fields. The
 * order matters, since a reference may lead to something that stands later in the tree and can be
 * turned to its copy only once that is remembered. CopyValue brings one value over and Remap turns
 * the references in it; those that lead out of the tree stay as they are. Bequeath uses the same
 * lookup with the pair of an old component and its heir.
 */
#include "engine/Scene/Copier.h"

#include "engine/Core/Binding.h"
#include "engine/Scene/World.h"

namespace Engine {

namespace {

// Where the copy of each source stands in the list of copies, by the source's slot. Only what the running copy has
// written counts, which the list itself tells; so nothing needs clearing.
std::vector<uint32_t> places;

}

void Copier::Remember(const Object& source, Object& copy) {
    // Slot 200 gives 200 + 100 + 64 = 364 places. New places read 0, which is a real index, so
    // CopyOf has to compare the source as well.
    if (source._slot >= places.size()) places.resize(source._slot + source._slot / 2 + 64);
    // Before the push, as the size is then the index that the new pair gets.
    places[source._slot] = uint32_t(_copies.size());
    _copies.push_back({&source, &copy});
}

// A place may be left over from an earlier copy. Place 7 in a list of 3 pairs is out of range, and
// place 2 may hold the pair of another source; both count as no copy.
Object* Copier::CopyOf(const Object& source) const {
    if (source._slot >= places.size()) return nullptr;
    const uint32_t place = places[source._slot];
    return place < _copies.size() && _copies[place].first == &source ? _copies[place].second : nullptr;
}

SceneObject* Copier::CopyObject(const SceneObject& source) {
    SceneObject* copy = new SceneObject();
    Remember(source, *copy);
    copy->_name = source._name;
    copy->_tag = source._tag;
    copy->_layer = source._layer;
    copy->_activeSelf = source._activeSelf;
    copy->_asleep = true;
    // Through the getter, which brings a rectangle's position up to date first; the z that a later
    // UIRect::Update keeps comes from here, too.
    copy->_localPosition = source.LocalPosition();
    copy->_localRotation = source._localRotation;
    copy->_localScale = source._localScale;
    if (const UIRect* rect = source._rect.get()) {
        // Not through MakeRect, which would report a resize and take the anchored position from
        // the object. The new rectangle starts out dirty, so its size is computed when first asked
        // for.
        copy->_rect.reset(new UIRect(*copy));
        copy->_rect->_anchorMin = rect->_anchorMin;
        copy->_rect->_anchorMax = rect->_anchorMax;
        copy->_rect->_pivot = rect->_pivot;
        copy->_rect->_anchoredPosition = rect->_anchoredPosition;
        copy->_rect->_sizeDelta = rect->_sizeDelta;
    }
    copy->_components.reserve(source._components.size());
    for (const Component* component : source._components) {
        // Made by its actual type and not through AddComponent, so nothing is injected and no hook
        // runs while the tree is half built.
        Component* made = static_cast<Component*>(component->GetType().Create());
        made->_owner = copy;
        made->_enabled = component->_enabled;
        copy->_components.push_back(made);
        Remember(*component, *made);
    }
    copy->_children.reserve(source._children.size());
    for (const SceneObject* child : source._children) {
        SceneObject* made = CopyObject(*child);
        // Linked by hand: Enter would count up the tree version. The scene stays null throughout
        // the copy.
        made->_parent = copy;
        copy->_children.push_back(made);
    }
    return copy;
}

SceneObject* Copier::Copy(const SceneObject& source) {
    SceneObject* copy = CopyObject(source);
    for (size_t i = 0; i < _copies.size(); i++) {
        // Scene objects stand in the list so that references to them are found; CopyObject has
        // already filled them in.
        if (As<Component>(_copies[i].second) != nullptr) CopyFields(*_copies[i].first, *_copies[i].second);
    }
    return copy;
}

// The pair is not remembered, but references from the record into a tree being copied still turn
// to the copies, as CopyFields uses the same list.
Object* Copier::CopyAlone(const Object& source) {
    Object* copy = source.GetType().Create();
    if (copy != nullptr) CopyFields(source, *copy);
    return copy;
}

void Copier::Bequeath(const Component& old, Component& heir, SceneObject& tree) {
    // First, so that a field of the old component that leads to itself leads to the heir once
    // copied.
    Remember(old, heir);
    heir._enabled = old._enabled;
    for (const Field& field : old.GetType().Fields()) {
        const Field* same = heir.GetType().FindField(field.name);
        // Both fields must share one value type, not just a name; otherwise the heir keeps its own
        // value.
        if (same == nullptr || same->value != field.value) continue;
        CopyValue(*field.value, field.In(static_cast<const Object*>(&old)),
                  same->In(static_cast<Object*>(&heir)));
    }
    tree.VisitTree([this](SceneObject& object) {
        for (Object* component : object._components) {
            for (const Field& field : component->GetType().Fields()) {
                if (field.value->kind == ValueKind::Event) {
                    // Remap passes events over, so the event is copied onto itself: CopyValue
                    // builds a new list with turned targets and puts it in place of the old one.
                    CopyValue(*field.value, field.In(component), field.In(component));
                } else {
                    Remap(*field.value, field.In(component));
                }
            }
        }
    });
}

void Copier::CopyFields(const Object& from, Object& to) {
    CopyRecord(from.GetType(), &from, &to);
}

// Both sides must be of this type, since the same field is looked up in each.
void Copier::CopyRecord(const Type& type, const void* from, void* to) {
    for (const Field& field : type.Fields()) CopyValue(*field.value, field.In(from), field.In(to));
}

void Copier::CopyValue(const ValueType& type, const void* from, void* to) {
    switch (type.kind) {
    case ValueKind::Event: {
        // Only what content has bound belongs to the object; listeners of code belong to those who added them.
        const auto& bindings = static_cast<const EventBase*>(from)->bindings;
        // Without bindings the target event keeps what it has.
        if (bindings == nullptr) break;
        // A list of its own, since turning targets in a shared one would change the source's
        // event, too.
        auto copies = std::make_shared<std::vector<Binding>>(*bindings);
        for (Binding& binding : *copies) {
            const Object* target = binding.target;
            if (Object* copy = target != nullptr ? CopyOf(*target) : nullptr) binding.target = copy;
        }
        static_cast<EventBase*>(to)->bindings = std::move(copies);
        break;
    }
    case ValueKind::Record:
        CopyRecord(*type.type, from, to);
        break;
    default:
        // Being plain is not enough: a reference has to reach Remap, or the copy would still point
        // into the source tree.
        if (type.isPlain && type.kind != ValueKind::Reference) {
            std::memcpy(to, from, type.size);
            break;
        }
        // The value is copied first and its references turned in the copy, so the source stays
        // untouched. A list of references, say, is duplicated whole, then Remap goes through the
        // new items.
        type.assign(to, from);
        Remap(type, to);
    }
}

// Works in place on a value that already belongs to the copy or, from Bequeath, to the tree. Kinds
// without a case here are left as they are.
void Copier::Remap(const ValueType& type, void* value) {
    switch (type.kind) {
    case ValueKind::Reference: {
        Ref<Object>& reference = *static_cast<Ref<Object>*>(value); // all references look alike
        const Object* target = reference;
        if (Object* copy = target != nullptr ? CopyOf(*target) : nullptr) reference = copy;
        break;
    }
    case ValueKind::Record:
        // Records get here from inside lists, maps and optionals or from Bequeath; CopyValue takes
        // a direct record field by field itself.
        if (!type.type->HasReferences()) break;
        for (const Field& field : type.type->Fields()) Remap(*field.value, field.In(value));
        break;
    case ValueKind::Pointer: {
        // The copy gets a record of its own, else both would change one.
        const Object* record = type.get(value);
        if (record == nullptr) break;
        // If the record can't be made, the value keeps the pointer it has.
        if (Object* made = CopyAlone(*record)) type.set(value, made);
        break;
    }
    case ValueKind::List:
    case ValueKind::Map:
    case ValueKind::Optional: {
        // Plain items hold nothing to turn, so a list of numbers is skipped whole, while a list of
        // references is walked.
        if (type.element->isPlain && type.element->kind != ValueKind::Reference) break;
        // The callback captures nothing, so the copier and the item type travel through its void
        // pointer.
        struct Context {
            Copier& copier;
            const ValueType& element;
        } context{*this, *type.element};
        type.each(value, &context, [](void* c, const void*, void* item) {
            static_cast<Context*>(c)->copier.Remap(static_cast<Context*>(c)->element, item);
        });
        break;
    }
    default:
        break;
    }
}

SceneObject* Instantiate(const SceneObject& source, const CopyOptions& options) {
    // A fresh Copier each time: its list is not emptied, so a second Copy on the same one would go
    // over the first tree's components again.
    SceneObject* copy = Copier().Copy(source);
    return World::Place(*copy, source.Name() + "Clone", options);
}

}
