/*
 * Finds the scenery that belongs to a level and shows it behind the board. Of looks it up in a
 * table asset, Show hands the backdrop and the small sprites to the images, and OnFrame keeps
 * those images drifting to the right.
 */
#include "match3/UI/LevelBackdrop.h"

#include "common/Widgets/BackgroundImage.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Image.h"

namespace Match3 {

const LevelScenery& LevelSceneries::Of(int levelIndex, bool isBonus) {
    const LevelSceneries& all = *Assets::Load<LevelSceneries>("Match3Sceneries");
    if (isBonus) return all.Bonus;
    // Levels count from 1 and wrap: if the last area ends at 100, level 100 stays 100, 101 becomes
    // 1, and 0 also gives 1. The search below needs the areas in rising order of LastLevel and at
    // least one of them.
    const int level = std::max(levelIndex - 1, 0) % all.Areas.back().LastLevel + 1;
    return *std::ranges::find_if(all.Areas,
                                 [level](const LevelScenery& area) { return level <= area.LastLevel; });
}

void LevelBackdrop::Show(const LevelScenery& scenery) {
    _backgroundImage->SetImage(scenery.Backdrop);
    for (size_t i = 0; i < _drifters.size(); i++) {
        _drifters[i]->Owner().SetActive(!scenery.Drifters.empty());
        // With fewer sprites than images the sprites repeat: two sprites on five images go 0, 1,
        // 0, 1, 0.
        if (!scenery.Drifters.empty()) _drifters[i]->SetSprite(scenery.Drifters[i % scenery.Drifters.size()]);
    }
}

void LevelBackdrop::OnFrame() {
    const float step = float(Clock::StepSeconds());
    _time += step;
    for (float phase = _time; Image * drifter : _drifters) {
        // Sets neighbours two radians apart, so that they don't bob in step.
        phase += 2;
        UIRect& rect = *drifter->Owner().GetRect();
        // Half of both widths: a drifter 200 wide on a backdrop 1000 wide turns back at 600 and
        // comes in again at -600.
        const float width = rect.Size().x, edge = (Owner().GetRect()->Size().x + width) / 2;
        Vector2 place = rect.AnchoredPosition() + Vector2(_speed, 0.2f * std::cos(phase)) * (width * step);
        if (place.x > edge) place.x = -edge;
        rect.SetAnchoredPosition(place);
    }
}

DESCRIBE(LevelScenery) {
    Field<&Self::LastLevel>();
    Field<&Self::Backdrop>();
    Field<&Self::Drifters>();
}

DESCRIBE(LevelSceneries) {
    Field<&Self::Areas>();
    Field<&Self::Bonus>();
}

DESCRIBE(LevelBackdrop) {
    Field<&Self::_backgroundImage>();
    Field<&Self::_drifters>();
    Field<&Self::_speed>();
}

}
