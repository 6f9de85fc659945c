#pragma once
#include "app/Seasons/Widgets/SeasonView.h"

namespace Engine {
class Image;
class Text;
}

namespace Snorb {

class ITutorials;
class SeasonPassProgressService;
class TimerText;

// The home page's way to the pass while the season runs, and to what is left of it afterwards. Its ring shows the way
// to the next step, its badge the rewards that wait.
class SeasonPassEnterButton : public SeasonView {
    DESCRIBED(SeasonPassEnterButton, SeasonView)
public:
    void Initialize() { Refresh(); }
    void OpenSeasonPass();
    void SetProgress(float progress, bool hasEnded, bool hideCompletedText);
    void SetBadge(int claimableRewardCount);
    void TryShowIntro();
    void ShowSeasonPassIntroDialog();
    bool HasSeasonPassEnded() const { return _season != nullptr && _season->Ended(); }
    bool HasUnclaimedSeasonPassRewards() const;

protected:
    void OnStarted() override;
    void OnFrame() override;
    void ShowSeason(const Season& season) override;

private:
    Routine AnnounceSeason();
    void TrySendSeasonPassOpenEventAnalytics() const;
    bool IsAtFirstStep(int seasonId) const;

    Ref<TimerText> _counterText;
    Ref<SceneObject> _badge, _progressFillComplete, _openButton, _finishedButton;
    Ref<Text> _badgeNumberText;
    Ref<Image> _progressFill;
    SeasonPassProgressService* _seasonPassProgressService = nullptr;

    std::shared_ptr<const Season> _season; // that is shown; none until one is found
    bool _showsEnd = false;
    ITutorials* _tutorials = nullptr;
};

}
