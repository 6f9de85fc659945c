#pragma once
#include "common/Posts/FeedPost.h"
#include "engine/Scene/Component.h"
#include "engine/Tasks/Task.h"
#include "engine/UI/Question.h"

namespace Snorb {

class DailyCoinsService;
class DailyMissionPostOnFeedCommand;
class LimitedTimeStoreService;
class PostEditorCollection;
class ShowTextToastCommand;

// What the server is told about a picture besides the picture.
class PlacementDataExtensions {
public:
    // From 1, small, to 3, large or more; 0 without a Snorbel.
    static int GetMaxCharacterSize(const PlacementData& data);
    // Until when one of its Snorbels is on sale, in Unix seconds; long ago where none is.
    static int GetMonetizingTimeRemaining(const PlacementData& data, const LimitedTimeStoreService& store);
};

// Sends the picture to the server, for a week, and leads to it in the feed. It can be pressed while a Snorbel stands on
// the picture and nothing is being sent. When sharing fails the picture stays, and a notice says so.
class ShareButton : public Component {
    DESCRIBED(ShareButton, Component)
public:
    static constexpr int PostExpiryTime = 604800, Slots = 4;

protected:
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    Task<void> Share();
    // Until the server has answered or the editor is closed: another picture need not wait.
    bool IsSending() const { return _sending && !_sending->IsOver(); }

    Ref<PostEditorCollection> collection;
    Ref<SceneObject> _failureNotice;
    DailyCoinsService* _dailyCoinsService = nullptr;
    LimitedTimeStoreService* _limitedTimeStoreService = nullptr;
    std::shared_ptr<DailyMissionPostOnFeedCommand> _dailyMissionPostOnFeedCommand;

    std::shared_ptr<ShowTextToastCommand> _showTextToastCommand;

    // With the same expiry the same picture is one post, however often it has to be sent.
    struct {
        std::string picture;
        int64_t expiry = 0;
    } _sent;
    std::optional<Question> _sending;
};

}
