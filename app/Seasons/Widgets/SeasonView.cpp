#include "app/Seasons/Widgets/SeasonView.h"

#include "app/Widgets/TimerText.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Seasons/SeasonDescriptionService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

void SeasonView::OnStarted() {
    RefreshOn(SeasonProgressService::OnSeasonRemoteConfigRead()); // which also ends every change of season
    Refresh();
}

void SeasonView::Refresh() {
    if (_seasonProgressService->State() != SeasonProgressServiceState::SeasonFound) return;
    ShowSeason(*_seasonProgressService->Current());
}

// Counts down to the season's end, and is seen once that is known.
class SeasonPassTimer : public SeasonView {
    DESCRIBED(SeasonPassTimer, SeasonView)
protected:
    void OnStarted() override {
        Owner().SetActive(false);
        SeasonView::OnStarted();
    }
    void ShowSeason(const Season& season) override {
        Owner().SetActive(true);
        _timerText->Init("", season.EndTimestamp());
    }

private:
    Ref<TimerText> _timerText;
};

// Writes the season's name into the text of its own object, outlined in the season's darkest colour.
class SeasonNameText : public SeasonView {
    DESCRIBED(SeasonNameText, SeasonView)
protected:
    void ShowSeason(const Season& season) override {
        const SeasonInfoDescriptions& looks = _descriptions->GetSeasonInfoDescriptions();
        Text& text = *GetComponent<Text>();
        text.SetText(looks.GetSeasonDescription(season.Index())->Name);
        if (_tintsOutline)
            text.SetOutlineColor(
                looks.GetSeasonArtDescription(season.Index(), SeasonArtID::ColorDark1)->Color);
    }

private:
    bool _tintsOutline = true;
    SeasonDescriptionService* _descriptions = nullptr;
};

DESCRIBE(SeasonView) {
    Inject(&Self::_seasonProgressService);
}
DESCRIBE(SeasonPassTimer) {
    Field<&Self::_timerText>("timerText");
}
DESCRIBE(SeasonNameText) {
    Inject(&Self::_descriptions);
    Field<&Self::_tintsOutline>("tintsOutline");
}

}
