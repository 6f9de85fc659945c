#pragma once
#include <set>
#include <string>
#include <vector>

namespace Engine {
class SceneObject;
}

// Tutorials find all that they need by name, and one that misses something ends without a word. This names every
// target, button and tutorial that is asked for and stands in none of these scenes and templates, nor in a table.
std::set<std::string> FindTutorialMistakes(const std::vector<Engine::SceneObject*>& trees);
