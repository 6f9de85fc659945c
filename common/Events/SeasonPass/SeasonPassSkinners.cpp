// What dresses a screen for the current season pass. Only content names these; they change nothing in the event.
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Screens/Showing.h"
#include "common/Events/SeasonPass/IdleSkinDataFetcher.h"
#include "common/Events/SeasonPass/SeasonPassEventOrganizer.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"

namespace Common {

// Keeps one pass until its end, and applies its skin whenever it has found another.
class SeasonPassSkinner : public Component {
    // Follow runs on enabling and on each frame, but its test mostly returns at once, so ApplySkin
    // runs once for each pass taken up. A subclass cannot count on a second call for the same
    // pass: what it could not set then stays unset.
    DESCRIBED(SeasonPassSkinner, Component)

protected:
    void OnEnabled() override { Follow(); }
    void OnFrame() override { Follow(); }
    // True lets go of a pass at its end so that the next one can be found; false keeps the first
    // pass found, even past its end.
    virtual bool MovesOn() const { return true; }
    virtual void ApplySkin(const SeasonPassEventOrganizer& pass) = 0;

    bool _checkQueuedPasses = false, _checkExpiredPasses = false;

private:
    void Follow() {
        // A search happens only while there is no pass, or when the kept one has ended and MovesOn
        // allows a change.
        if (_currentSeasonPassOrganizer != nullptr &&
            !(MovesOn() && _currentSeasonPassOrganizer->IsPastEndTime()))
            return;
        SeasonPassEventOrganizer* pass =
            SeasonPassEventOrganizer::First(_checkExpiredPasses, _checkQueuedPasses);
        // With nothing new to show, the old pass and its skin stay, and the search is repeated on
        // the next frame.
        if (pass == nullptr || pass == _currentSeasonPassOrganizer) return;
        // Noted before ApplySkin, which may disable or destroy this component.
        _currentSeasonPassOrganizer = pass;
        ApplySkin(*pass);
    }

    Ref<SeasonPassEventOrganizer> _currentSeasonPassOrganizer;
};

// ---- themes

// A text's material is the colour of its outline, an image's its tint.
struct SeasonPassDialogSkinningData {
    RECORD(SeasonPassDialogSkinningData)
    struct MaterialImagePair {
        RECORD(MaterialImagePair)
        Color ImageMaterial{1, 1, 1, 1};
        Ref<Image> GameImage;
    };
    // The member bears the name of its type, so the type has to be written with its namespace.
    struct SpriteImagePair {
        RECORD(SpriteImagePair)
        Ref<Engine::Sprite> Sprite;
        Ref<Image> GameImage;
    };

    SeasonPassThemeOption ThemeOption = SeasonPassThemeOption::BLUE;
    // Without a value the text keeps the outline it has.
    std::optional<Color> FontMaterial;
    Ref<Text> GameText;
    std::vector<MaterialImagePair> MaterialAndImagePairs;
    std::vector<SpriteImagePair> SpriteAndImagePairs;
};

// Applies the option whose theme is the pass's. Nothing is reset first, so whatever an option
// leaves out keeps the look that the layout or the pass before gave it.
class SeasonPassDialogThemeSkinner : public SeasonPassSkinner {
    DESCRIBED(SeasonPassDialogThemeSkinner, SeasonPassSkinner)

protected:
    void ApplySkin(const SeasonPassEventOrganizer& pass) override {
        const auto* skin = FindBy(_skinningOptions, &SeasonPassDialogSkinningData::ThemeOption,
                                  pass.EventData().SeasonPassTheme());
        // A theme without an option leaves the screen as it is.
        if (skin == nullptr) return;
        if (skin->GameText != nullptr && skin->FontMaterial)
            skin->GameText->SetOutlineColor(*skin->FontMaterial);
        for (const auto& pair : skin->MaterialAndImagePairs) {
            if (pair.GameImage != nullptr) pair.GameImage->SetColor(pair.ImageMaterial);
        }
        for (const auto& pair : skin->SpriteAndImagePairs) Picture(pair.GameImage, pair.Sprite);
    }

private:
    std::vector<SeasonPassDialogSkinningData> _skinningOptions;
};

class SeasonPassEventDialogHeaderBackgroundSkinner : public SeasonPassSkinner {
    DESCRIBED(SeasonPassEventDialogHeaderBackgroundSkinner, SeasonPassSkinner)

public:
    // Together with MovesOn being false, this lets the header take up a pass that has already
    // ended and then stay with it.
    SeasonPassEventDialogHeaderBackgroundSkinner() { _checkExpiredPasses = true; }

protected:
    bool MovesOn() const override { return false; }
    void ApplySkin(const SeasonPassEventOrganizer& pass) override {
        // The sprite is chosen by event and not by theme. If there are no sprites at this moment
        // the image stays as it is, since the pass is not applied twice.
        if (const auto* sprites = EventManager::Instance()->SeasonPassSprites())
            Picture(_headerBackgroundImage, sprites->GetHeaderBackgroundSprite(pass.EventID()));
    }

private:
    Ref<Image> _headerBackgroundImage;
};

struct SeasonPassPromoPanelSkinningData {
    RECORD(SeasonPassPromoPanelSkinningData)
    SeasonPassThemeOption ThemeOption = SeasonPassThemeOption::BLUE;
    Ref<Sprite> SpriteAsset;
    Ref<Image> GameImage;
};

// Works as the dialog's theme skinner does, but each option dresses a single image.
class SeasonPassPromoPanelThemeSkinner : public SeasonPassSkinner {
    DESCRIBED(SeasonPassPromoPanelThemeSkinner, SeasonPassSkinner)

protected:
    void ApplySkin(const SeasonPassEventOrganizer& pass) override {
        if (const auto* skin = FindBy(_skinningOptions, &SeasonPassPromoPanelSkinningData::ThemeOption,
                                      pass.EventData().SeasonPassTheme()))
            Picture(skin->GameImage, skin->SpriteAsset);
    }

private:
    std::vector<SeasonPassPromoPanelSkinningData> _skinningOptions;
};

// ---- idle skins

// What stands on the right looks to the left, and all else to the right. The three kinds of direction agree in their names.
template <class Direction>
static bool MustBeMirrored(Direction facing, bool standsOnTheRight) {
    // An asset facing RIGHT is flipped on the right and one facing LEFT on the left, so both end
    // up looking inwards. Any other value, such as DO_NOT_USE_CLOSEUP, equals neither and is never
    // flipped.
    return facing == (standsOnTheRight ? Direction::RIGHT : Direction::LEFT);
}

// Shows the skin that the pass lists for its place.
class SeasonPassIdleSkinSkinner : public SeasonPassSkinner {
    // ApplySkin clears what the last pass showed, finds the first skin that lists this place,
    // writes its details, and then shows it either as a reward icon (ShowIcon) or as a sprite on
    // an image of the layout (ShowPicture).
    DESCRIBED(SeasonPassIdleSkinSkinner, SeasonPassSkinner)
    using Skin = SeasonPassIdleSkinSkinningData;
    using enum Skin::IdleSkinLocation;

protected:
    // A widget that is not persistent keeps the pass it began with.
    bool MovesOn() const override { return _widgetIsPersistent; }

    void ApplySkin(const SeasonPassEventOrganizer& pass) override {
        const auto& skins = pass.EventData().IdleSkins();
        // A pass without such a list is left to SeasonPassIdleTileSkinner, which in turn disables
        // itself when there is one.
        if (!skins) return SetEnabled(false);
        // The old icon and picture go before the search, so that a pass with no skin for this
        // place leaves it blank instead of showing the last pass's skin.
        if (_currentRewardIcon != nullptr) _currentRewardIcon->Owner().Destroy();
        Show(_idleSkinImage, false);
        const auto skin = std::ranges::find_if(*skins, [this](const Skin& one) {
            return std::ranges::count(one.SkinLocations, _skinLocation) > 0;
        });
        // NONE is the value of a place that was not set, and it shows nothing even if a skin lists
        // NONE. The object itself stays, so a later pass can still fill it.
        if (skin == skins->end() || _skinLocation == NONE) return;

        // The fetcher and the icon both work from a reward, so the skin is put into the form of
        // one.
        const EventRewardParameter reward{.EventReward = EventRewardType::IdleSkin,
                                          .IdleBusinessName = skin->IdleBusinessName,
                                          .IdleDecorationName = skin->IdleDecorationName,
                                          .IdleSkinName = skin->IdleSkinName};
        const IdleSkinDataFetcher* fetcher = IdleSkinDataFetcher::Instance();
        // The string's arguments are, in order, the skin's name, its points and its business. They
        // are written before the way of showing is chosen, so both ways get them.
        if (fetcher != nullptr)
            Write(_skinDetailsText, _skinDetailsString,
                  {ToUpper(fetcher->GetSkinName(reward)), fetcher->GetSkinPoints(reward),
                   ToUpper(fetcher->GetBusinessName(reward))});
        // This goes by the order of the enumeration: MOVES_LEFT and every place after it get a
        // reward icon, those before it a picture. A new place must be put on the right side of
        // that line, here and in PrefersCloseup.
        if (_skinLocation >= MOVES_LEFT) return ShowIcon(*skin, reward);
        if (_idleSkinImage == nullptr) return Owner().Destroy();
        // Without the fetcher there is no sprite to be had, and the picture stays hidden.
        if (fetcher != nullptr) ShowPicture(*skin, reward, *fetcher);
    }

private:
    bool IsAt(std::initializer_list<Skin::IdleSkinLocation> places) const {
        return std::ranges::count(places, _skinLocation) > 0;
    }
    // Says what the place asks for; UsesCloseup then lets the skin refuse it, in which case the
    // full icon is shown.
    bool PrefersCloseup() const {
        return _skinLocation >= MOVES_LEFT || IsAt({ICON, HEADER, EVENT_DIALOG_LEFT, EVENT_DIALOG_RIGHT});
    }
    bool UsesCloseup(const Skin& skin) const {
        return PrefersCloseup() &&
               skin.CloseupIconDirection != Skin::CloseupIconAssetDirection::DO_NOT_USE_CLOSEUP;
    }

    // Goes by the direction of the asset that is really shown, as the two can face different ways.
    // At EVENT_DIALOG_RIGHT a closeup facing RIGHT is mirrored; if the skin refuses closeups and
    // its full icon faces LEFT, that one is not. STARTING_DIALOG_BEHIND counts as the right side.
    bool IsMirrored(const Skin& skin) const {
        const bool isRight = IsAt(
            {STARTING_DIALOG_RIGHT, STARTING_DIALOG_BEHIND, EVENT_DIALOG_RIGHT, MOVES_RIGHT, SHOP_RIGHT});
        return UsesCloseup(skin) ? MustBeMirrored(skin.CloseupIconDirection, isRight)
                                 : MustBeMirrored(skin.FullIconDirection, isRight);
    }

    void ShowIcon(const Skin& skin, const EventRewardParameter& reward) {
        _currentRewardIcon = BaseEventRewardIcon::Create(reward, *_idleSkinParent);
        // With no icon to show, the whole widget goes, not just its empty parent.
        if (_currentRewardIcon == nullptr) return Owner().Destroy();
        if (IsMirrored(skin)) _currentRewardIcon->FlipVisual();
    }

    void ShowPicture(const Skin& skin, const EventRewardParameter& reward,
                     const IdleSkinDataFetcher& fetcher) {
        SceneObject& picture = _idleSkinImage->Owner();
        // Only a full icon standing in for a closeup is moved; a place that wants the full icon
        // anyway is laid out for it.
        const float lift = PrefersCloseup() && !UsesCloseup(skin) ? _fullIconPosYAdjustment : 0;
        // Moves by the difference from the lift already applied, so that lifts do not add up from
        // pass to pass. With an adjustment of 20, the first full icon moves by 20 - 0 = 20, a
        // second one by 20 - 20 = 0, and a closeup after it by 0 - 20 = -20, back to where the
        // layout had it.
        picture.GetRect()->SetAnchoredPosition(picture.GetRect()->AnchoredPosition() +
                                               Vector2(0, lift - std::exchange(_lift, lift)));
        // Sets the whole scale, so any other scale given to this object in the layout is lost.
        picture.SetLocalScale({IsMirrored(skin) ? -1.f : 1.f, 1, 1});
        picture.SetActive(true);
        _idleSkinImage->SetSprite(UsesCloseup(skin) ? fetcher.GetCloseupIcon(reward)
                                                    : fetcher.GetFullIcon(reward));
    }

    Skin::IdleSkinLocation _skinLocation = NONE;
    bool _widgetIsPersistent = false;
    Ref<Image> _idleSkinImage; // on a child
    // _lift is the part of the picture's present position that came from the adjustment. Only
    // ShowPicture may change it, together with the position.
    float _fullIconPosYAdjustment = 0, _lift = 0;
    // Must be set for places that show an icon, as ShowIcon dereferences it.
    Ref<SceneObject> _idleSkinParent;
    LocalisedText _skinDetailsString;
    Ref<Text> _skinDetailsText;
    Ref<BaseEventRewardIcon> _currentRewardIcon;
};

// For passes that list no places: tempts a player without the premium pass with one of its skins.
class SeasonPassIdleTileSkinner : public SeasonPassSkinner {
    // Takes the first tile for this place whose step has an idle skin among its premium rewards
    // and for which an icon can be made.
    DESCRIBED(SeasonPassIdleTileSkinner, SeasonPassSkinner)
    using Tile = SeasonPassIdleTileSkinningData;
    using enum Tile::IdleSkinTileLocation;

protected:
    void ApplySkin(const SeasonPassEventOrganizer& pass) override {
        if (pass.EventData().IdleSkins()) return SetEnabled(false);
        if (_currentRewardIcon != nullptr) _currentRewardIcon->Owner().Destroy();
        // Checked after the old icon is destroyed, so a player with the premium pass is left with
        // an empty place.
        if (pass.Progress().IsVipActive) return;
        const auto& steps = pass.EventData().SeasonPassEventSteps();
        for (const Tile& tile : pass.EventData().IdleSkinTiles()) {
            // The cast turns a negative index into a huge number, so one comparison rejects both
            // ends: with 10 steps, 0 to 9 pass, while -1 and 10 are skipped.
            if (tile.TileLocation != _tileLocation || size_t(tile.IdleSkinVIPStepIndex) >= steps.size())
                continue;
            const auto* skin = FindBy(steps[size_t(tile.IdleSkinVIPStepIndex)].VipStepRewards,
                                      &EventRewardParameter::EventReward, EventRewardType::IdleSkin);
            _currentRewardIcon =
                skin != nullptr ? BaseEventRewardIcon::Create(*skin, *_idleSkinParent) : nullptr;
            // A step without an idle skin, or a skin without an icon, does not end the search; a
            // later tile may name the same place.
            if (_currentRewardIcon == nullptr) continue;
            if (MustBeMirrored(tile.AssetDirection,
                               _tileLocation == MOVES_RIGHT || _tileLocation == SHOP_RIGHT))
                _currentRewardIcon->FlipVisual();
            // One icon is enough, and another would replace the only reference through which this
            // one can be destroyed.
            return;
        }
    }

private:
    Tile::IdleSkinTileLocation _tileLocation = MOVES_LEFT;
    Ref<SceneObject> _idleSkinParent;
    Ref<BaseEventRewardIcon> _currentRewardIcon;
};

DESCRIBE(IdleSkinDataFetcher) {}
DESCRIBE(SeasonPassSkinner) {
    Field<&Self::_checkQueuedPasses>();
    Field<&Self::_checkExpiredPasses>();
}
DESCRIBE(SeasonPassDialogSkinningData::MaterialImagePair) {
    Field<&Self::ImageMaterial>();
    Field<&Self::GameImage>();
}
DESCRIBE(SeasonPassDialogSkinningData::SpriteImagePair) {
    Field<&Self::Sprite>();
    Field<&Self::GameImage>();
}
DESCRIBE(SeasonPassDialogSkinningData) {
    Field<&Self::ThemeOption>();
    Field<&Self::FontMaterial>();
    Field<&Self::GameText>();
    Field<&Self::MaterialAndImagePairs>();
    Field<&Self::SpriteAndImagePairs>();
}
DESCRIBE(SeasonPassDialogThemeSkinner) {
    Field<&Self::_skinningOptions>();
}
DESCRIBE(SeasonPassEventDialogHeaderBackgroundSkinner) {
    Field<&Self::_headerBackgroundImage>();
}
DESCRIBE(SeasonPassPromoPanelSkinningData) {
    Field<&Self::ThemeOption>();
    Field<&Self::SpriteAsset>();
    Field<&Self::GameImage>();
}
DESCRIBE(SeasonPassPromoPanelThemeSkinner) {
    Field<&Self::_skinningOptions>();
}
// _lift and _currentRewardIcon are left out because they are worked out while running and are not
// settings.
DESCRIBE(SeasonPassIdleSkinSkinner) {
    Field<&Self::_skinLocation>();
    Field<&Self::_widgetIsPersistent>();
    Field<&Self::_idleSkinImage>();
    Field<&Self::_fullIconPosYAdjustment>();
    Field<&Self::_idleSkinParent>();
    Field<&Self::_skinDetailsString>();
    Field<&Self::_skinDetailsText>();
}
DESCRIBE(SeasonPassIdleTileSkinner) {
    Field<&Self::_tileLocation>();
    Field<&Self::_idleSkinParent>();
}

}
