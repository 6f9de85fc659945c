#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Text;
}

namespace Snorb {

class PostEditorCollection;
struct TasksUpdatedArgs;

// The screen where a post is composed, which lies over the main menu's pages. Template: Feed/Editor/Screen.
class PostEditorCanvas : public Component {
    DESCRIBED(PostEditorCanvas, Component)
public:
    // None outside the main menu.
    static PostEditorCanvas* Instance() { return _instance.Get(); }

    // With the wish of the mission that leads here, if one does.
    void ShowPostEditor(bool wasOpenedFromFeed, std::string wish = {});
    // The picture is emptied. It returns to the feed if it came from there.
    void HidePostEditor() { HidePostEditor(_wasOpenedFromFeed); }
    void HidePostEditor(bool openFeed);
    bool IsVisible() const;

protected:
    void OnCreated() override;

private:
    void OnTasksUpdated(const TasksUpdatedArgs& args);
    void SetShown(bool shown);

    Ref<SceneObject> postEditorPage, _paidPost;
    Ref<Text> _wish;
    Ref<PostEditorCollection> collection;
    bool _wasOpenedFromFeed = false;
    static inline InstanceSlot<PostEditorCanvas> _instance;
};

}
