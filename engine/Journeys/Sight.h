#pragma once
#include "engine/Core/Math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class SceneObject;

// What a player can see and reach on the screen now, by the names of the objects. It changes nothing.
//
// A path is an object's name, with as many of those above it as are needed to tell it from others:
// "Continue", "LevelComplete/Continue". A copy answers to its name with or without "Clone", and "=Play" stands
// for any object whose text reads Play. "Row#2" is the second of those seen, "Row#2/Claim" something in it.
class Sight {
public:
    // Those that are seen, in the order of the tree. One that lies behind a dialog is seen, too.
    static std::vector<SceneObject*> Find(std::string_view path);
    // Where a finger would really reach the object; none while it is covered, off the screen or disabled.
    static std::optional<Vector2> PlaceToTouch(const SceneObject& object);
    // Every widget that a finger can reach, in the order of the tree.
    struct Control {
        const SceneObject* object;
        Vector2 place;
    };
    static std::vector<Control> Controls();
    // Whether a path of plain names leads to this object.
    static bool IsAt(const SceneObject& object, std::string_view path);
    static Vector2 Middle(const SceneObject& object);
    // The texts seen on the object and below it, without their markup.
    static std::vector<std::string> Texts(const SceneObject& object);
    // A line for each thing that can be touched or read.
    static std::string Describe();

    // "*" in the pattern stands for any text.
    static bool Matches(std::string_view text, std::string_view pattern);

private:
    static std::vector<SceneObject*> Roots();
};

}
