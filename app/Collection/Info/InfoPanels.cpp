/*
 * Fills two panels about a character: who it is, and where it is found. Each Setup copies its
 * arguments into the widgets at once and registers for nothing, so the caller has to call it again
 * when the data changes. Only the countdown of a limited offer takes something from a service.
 */
#include "app/Collection/Info/InfoPanels.h"

#include "app/Widgets/TimerText.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Collection/CharacterResource.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Shop/LimitedTimeStoreService.h"

namespace Snorb {

void InfoPanel::Setup(const CharacterResource& character) {
    _nameText->SetText(character.Name);
    _collectorNumberText->SetText("#" + character.CollectorNumber);
    _bioText->SetText(character.Bio);
}

void SourcePanel::Setup(const CharacterSourceDescription& description, bool isVip, bool isLeaderboard,
                        bool isCurrentOffer) {
    _panelImage->SetColor(description.foundInBannerColor);
    _panelText->SetText(LocalisedText("Collection", isLeaderboard ? "won_in" : "found_in"));
    _panelText->SetColor(description.foundInBannerTextColor);
    _characterPoolName->SetText(description.sourceName);
    // A description without a banner shows its source icon instead, so that the image does not
    // keep the sprite of the character before.
    _characterPoolBanner->SetSprite(description.foundInBanner ? description.foundInBanner.Get()
                                                              : description.sourceIcon.Get());
    // The VIP and leaderboard pictures take the place of the banner, so it is hidden when either
    // flag is set.
    _characterPoolBanner->Owner().SetActive(!isVip && !isLeaderboard);
    _characterPoolLogo->SetSprite(description.logo.Get());
    // The logo is optional; its image is turned off where there is none.
    _characterPoolLogo->SetEnabled(description.logo != nullptr);
    _vipImage->SetActive(isVip);
    _leaderboardImage->SetActive(isLeaderboard);
    _cornerGradient->SetGradient(GradientKind::Vertical, description.foundInBannerCornerGradientTintTop,
                                 description.foundInBannerCornerGradientTintBottom);
    // Both must hold: other sources show no countdown even if the caller reports an offer, and a
    // pool character that is not on offer now has nothing to count down to.
    const bool isTimed = isCurrentOffer && description.source == CharacterSource::LtsPool;
    _timerObject->SetActive(isTimed);
    // The store tells the time left, while the timer takes the end as Unix seconds, so the present
    // is added: 60 seconds left at 1000 gives 1060. When not timed, the timer keeps its old end,
    // hidden with its object.
    if (isTimed)
        _sourceTimer->Init(
            "", int((Clock::UtcNow() + _limitedTimeStore->GetRefreshTimeRemaining()).UnixSeconds()));
}

DESCRIBE(InfoPanel) {
    Field<&Self::_nameText>("nameText");
    Field<&Self::_collectorNumberText>("collectorNumberText");
    Field<&Self::_bioText>("bioText");
}

DESCRIBE(SourcePanel) {
    Inject(&Self::_limitedTimeStore);
    Field<&Self::_panelImage>("panelImage");
    Field<&Self::_characterPoolLogo>("characterPoolLogo");
    Field<&Self::_panelText>("panelText");
    Field<&Self::_characterPoolBanner>("characterPoolBanner");
    Field<&Self::_characterPoolName>("characterPoolName");
    Field<&Self::_cornerGradient>("cornerGradient");
    Field<&Self::_sourceTimer>("sourceTimer");
    Field<&Self::_timerObject>("timerObject");
    Field<&Self::_leaderboardImage>("leaderboardImage");
    Field<&Self::_vipImage>("vipImage");
}

}
