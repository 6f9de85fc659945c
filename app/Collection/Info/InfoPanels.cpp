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
    _panelText->SetColor(description.foundInBannerTextColor);
    _characterPoolName->SetText(description.sourceName);
    _characterPoolBanner->SetSprite(description.foundInBanner ? description.foundInBanner.Get()
                                                              : description.sourceIcon.Get());
    _characterPoolBanner->Owner().SetActive(!isVip && !isLeaderboard);
    _characterPoolLogo->SetSprite(description.logo.Get());
    _characterPoolLogo->SetEnabled(description.logo != nullptr);
    _vipImage->SetActive(isVip);
    _leaderboardImage->SetActive(isLeaderboard);
    _cornerGradient->SetGradient(GradientKind::Vertical, description.foundInBannerCornerGradientTintTop,
                                 description.foundInBannerCornerGradientTintBottom);
    const bool isTimed = isCurrentOffer && description.source == CharacterSource::LtsPool;
    _timerObject->SetActive(isTimed);
    if (isTimed)
        _sourceTimer->Init(
            "", int((Clock::UtcNow() + _limitedTimeStore->GetRefreshTimeRemaining()).UnixSeconds()));
}

DESCRIBE(InfoPanel) {
    Field("nameText", &Self::_nameText);
    Field("collectorNumberText", &Self::_collectorNumberText);
    Field("bioText", &Self::_bioText);
}

DESCRIBE(SourcePanel) {
    Inject(&Self::_limitedTimeStore);
    Field("panelImage", &Self::_panelImage);
    Field("characterPoolLogo", &Self::_characterPoolLogo);
    Field("panelText", &Self::_panelText);
    Field("characterPoolBanner", &Self::_characterPoolBanner);
    Field("characterPoolName", &Self::_characterPoolName);
    Field("cornerGradient", &Self::_cornerGradient);
    Field("sourceTimer", &Self::_sourceTimer);
    Field("timerObject", &Self::_timerObject);
    Field("leaderboardImage", &Self::_leaderboardImage);
    Field("vipImage", &Self::_vipImage);
}

}
