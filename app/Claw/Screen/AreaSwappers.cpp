#include "app/Claw/BonusLevelService.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Claw/AreaService.h"
#include "player/Claw/PluskModeService.h"
#include "player/Inventory/InventoryService.h"

// Parts of the home page that change with the area. Only content names them.
namespace Snorb {

// Follows the player's area, or the one so many after it. What lies beyond the last looks like the Plusk mode.
class AreaSwapper : public Component {
    DESCRIBED(AreaSwapper, Component)
protected:
    void OnStarted() override {
        InventoryService::OnAreaChanged().Add(*this, [this](const AreaChangedArgs&) {
            if (_delay > 0) {
                StartRoutine(ShowLater());
            } else {
                Show(AreaIndex());
            }
        });
        Show(AreaIndex());
    }
    virtual void Show(int areaIndex) = 0;
    int AreaIndex() const { return _inventory->AreaIndex() + _areaIndexOffset; }
    bool IsBeyond(int areaIndex) const { return areaIndex >= _areas->TotalAreas(); }

    AreaService* _areas = nullptr;

private:
    Routine ShowLater() {
        co_await Seconds(_delay);
        Show(AreaIndex());
    }

    InventoryService* _inventory = nullptr;
    int _areaIndexOffset = 0;
    float _delay = 0; // for a dialog that is still seen closing when the area changes
};

// Dresses the image on its object as one part of the area's claw machine.
class AreaImageByIdSwapper : public AreaSwapper {
    DESCRIBED(AreaImageByIdSwapper, AreaSwapper)
protected:
    void OnStarted() override {
        AreaSwapper::OnStarted();
        BonusLevelService::OnBonusLevelStateChanged().Add(*this, [this](bool isEntering) {
            if (!isEntering) return Show(AreaIndex());
            if (_bonusLevelBackground) GetComponent<Image>()->SetSprite(_bonusLevelBackground);
        });
    }

    void Show(int areaIndex) override {
        const AreaArtDescription* art =
            IsBeyond(areaIndex) ? _areas->PluskInfoDescriptions().GetAreaArtDescription(areaIndex, _areaArtID)
                                : _areas->GetArtDescription(areaIndex, _areaArtID);
        if (art == nullptr) return;
        Image& image = *GetComponent<Image>();
        image.SetSprite(art->Sprite);
        if (art->OverrideColor) image.SetColor(art->Color);
        if (_areaArtID == AreaArtID::MagnetPanelStroke) image.SetColor(art->MagnetPanelStrokeColor);
        if (_areaArtID == AreaArtID::MagnetPanelBacking) image.SetColor(art->MagnetPanelBackingColor);
        if (_areaArtID == AreaArtID::ClawMachineSilhouettes) {
            const size_t index = size_t(_silhouetteId);
            if (index < art->Silhouettes.size() && art->Silhouettes[index])
                image.SetSprite(art->Silhouettes[index]);
            image.SetColor(art->SilhouetteTint);
        }
        image.SetEnabled(!art->ForceHide);
    }

private:
    AreaArtID _areaArtID = AreaArtID::Background;
    Ref<Sprite> _bonusLevelBackground;
    int _silhouetteId = 0;
};

// Shows one picture of a list for each area, and the last for those beyond it.
class AreaImageSwapper : public AreaSwapper {
    DESCRIBED(AreaImageSwapper, AreaSwapper)
protected:
    void OnCreated() override { Show(AreaIndex()); } // an animation may switch it on just before it is drawn
    void Show(int areaIndex) override {
        if (_areaImages.empty()) return;
        if (PluskModeService::IsPluskModeActive()) areaIndex = _areas->TotalAreas();
        GetComponent<Image>()->SetSprite(
            _areaImages[size_t(std::clamp(areaIndex, 0, int(_areaImages.size()) - 1))]);
    }

private:
    std::vector<Ref<Sprite>> _areaImages;
};

// Writes the area's name into the text on its object.
class AreaTitleSwapper : public AreaSwapper {
    DESCRIBED(AreaTitleSwapper, AreaSwapper)
protected:
    void Show(int areaIndex) override {
        const std::string name =
            IsBeyond(areaIndex) ? _areas->PluskInfoDescriptions().GetAreaDescription(areaIndex)->Name.Text()
                                : _areas->GetAreaName(areaIndex);
        if (name.empty())
            return Log::Error("Area title is empty or null for area index: " + ToText(areaIndex));
        GetComponent<Text>()->SetText(name);
    }
};

// What the player is told of a new area. Beyond the last there are no new Snorbels.
class AreaWordsSwapper : public AreaSwapper {
    DESCRIBED(AreaWordsSwapper, AreaSwapper)
protected:
    void Show(int areaIndex) override {
        GetComponent<Text>()->SetText(
            LocalisedText("Rewards", IsBeyond(areaIndex) ? "plusk_unlocked_words" : "area_unlocked_words"));
    }
};

DESCRIBE(AreaSwapper) {
    Inject(&Self::_areas, &Self::_inventory);
    Field<&Self::_delay>("delay");
    Field<&Self::_areaIndexOffset>("areaIndexOffset");
}

DESCRIBE(AreaImageByIdSwapper) {
    Field<&Self::_areaArtID>("areaArtID");
    Field<&Self::_bonusLevelBackground>("bonusLevelBackground");
    Field<&Self::_silhouetteId>("silhouetteId");
}

DESCRIBE(AreaImageSwapper) {
    Field<&Self::_areaImages>("areaImages");
}

DESCRIBE(AreaTitleSwapper) {}
DESCRIBE(AreaWordsSwapper) {}

}
