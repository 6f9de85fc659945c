/*
 * Collects the registered types and completes their descriptions together on first use.
 * Constructors just link each Type into a list; FillAll then runs the fillers, works out names and
 * lineages, and copies inherited members down from base to subclass. Lookups start that pass when
 * needed and search the finished data.
 */
#include "engine/Core/Type.h"

namespace Engine {

namespace {

// Types register themselves before main runs, in any order, so this list must need no construction.
constinit Type* first = nullptr;

std::vector<const Type*>& AllTypes() {
    static std::vector<const Type*> all;
    return all;
}

std::string_view SimpleName(std::string_view name) {
    // With no separator find_last_of returns npos, and npos + 1 is 0, so the whole name stays.
    // "Match3.Piece" becomes "Piece".
    return name.substr(name.find_last_of(".:+") + 1);
}

bool HoldsReferences(const ValueType& value) {
    switch (value.kind) {
    case ValueKind::Reference:
    case ValueKind::Event:
        return true;
    case ValueKind::Record:
    case ValueKind::Pointer:
        return true; // may hold a subclass; looked at when it is copied
    case ValueKind::List:
    case ValueKind::Set:
    case ValueKind::Map:
    case ValueKind::Optional:
        // A container is judged by its elements, through any nesting; for a map these are the
        // values, not the keys.
        return HoldsReferences(*value.element);
    default:
        return false;
    }
}

}

// Stores the base's address without reading it, since the base may not have been constructed yet.
Type::Type(const Type* base, Filler fill) : _base(base), _fill(fill), _next(first) {
    first = this;
}

Type::~Type() = default;

Field& Type::AddField(std::string_view name, uint32_t offset, const ValueType& value) {
    // The reference holds until the next AddField, which may move the vector's contents.
    return _fields.emplace_back(std::string(name), offset, &value);
}

void Type::AddOperation(std::string_view name, void (*checkArgument)(const Json&),
                        void (*call)(Object&, const Json&)) {
    _operations.emplace_back(std::string(name), checkArgument, call);
}

void Type::FillAll() {
    std::vector<Type*> types;
    for (Type* type = first; type != nullptr; type = type->_next) types.push_back(type);
    // Emptied before the fillers run, so that a call to All from one of them does not start a
    // second pass. Types that register later begin a new list.
    first = nullptr;
    // Each constructor put itself in front, so reversing restores the order of registration.
    std::reverse(types.begin(), types.end());
    for (Type* type : types) type->_ready = true; // filling asks for other types' addresses only

    for (Type* type : types) {
        // The index is the position in AllTypes, which lets other code use it to index arrays as
        // long as All().
        type->_index = uint32_t(AllTypes().size());
        AllTypes().push_back(type);
        type->_fill(*type);
        for (size_t at; (at = type->_fullName.find("::")) != std::string::npos;)
            type->_fullName.replace(at, 2, ".");
        type->_name = SimpleName(type->_fullName);
    }
    // What is inherited, from the roots down.
    for (Type* type : types) {
        // Walking up and inserting in front leaves the root first, so a type stands at its own
        // depth in its lineage. IsA needs just one comparison at that place.
        for (const Type* t = type; t != nullptr; t = t->_base)
            type->_lineage.insert(type->_lineage.begin(), t);
        type->_depth = uint32_t(type->_lineage.size()) - 1;
    }
    // Bases must come before subclasses: the copying below takes a base's lists as complete, with
    // all that it inherited. The index settles ties, so the order is fixed.
    std::sort(types.begin(), types.end(), [](Type* a, Type* b) {
        return std::pair(a->_depth, a->_index) < std::pair(b->_depth, b->_index);
    });
    for (Type* type : types) {
        // Operations are not copied down, because FindOperation walks the bases itself.
        if (type->_base != nullptr) {
            const Type& base = *type->_base;
            type->_fields.insert(type->_fields.begin(), base._fields.begin(), base._fields.end());
            type->_properties.insert(type->_properties.begin(), base._properties.begin(),
                                     base._properties.end());
            type->_injections.insert(type->_injections.begin(), base._injections.begin(),
                                     base._injections.end());
            type->_madeOnDemand = type->_madeOnDemand || base._madeOnDemand;
        }
        // Done after the merge, so that references in inherited fields count too.
        type->_hasReferences = std::any_of(type->_fields.begin(), type->_fields.end(),
                                           [](const Field& field) { return HoldsReferences(*field.value); });
    }
}

const Field* Type::FindField(std::string_view name) const {
    // The first match wins, and inherited fields come first, so a base's field hides a later one
    // of the same name or alias.
    for (const Field& field : Fields()) {
        if (field.name == name || (!field.alias.empty() && field.alias == name)) return &field;
    }
    return nullptr;
}

const Operation* Type::FindOperation(std::string_view name) const {
    // Starts at the class itself, so its own operation wins over one of that name in a base.
    for (const Type* type = &Filled(); type != nullptr; type = type->_base) {
        for (const Operation& operation : type->_operations) {
            if (operation.name == name) return &operation;
        }
    }
    return nullptr;
}

const std::vector<const Type*>& Type::All() {
    // Also true when types have registered since the last pass; they are then filled and appended.
    if (first != nullptr) FillAll();
    return AllTypes();
}

const Type* Type::Find(std::string_view name) {
    // Built once, on the first call, from the types known by then. The keys are views into each
    // type's _name, which must stay unchanged; emplace keeps the first type of a name.
    static const std::unordered_map<std::string_view, const Type*> byName = [] {
        std::unordered_map<std::string_view, const Type*> map;
        for (const Type* type : All()) map.emplace(type->_name, type);
        return map;
    }();
    const auto found = byName.find(SimpleName(name));
    return found != byName.end() ? found->second : nullptr;
}

}
