/*
 * Places holes, arrows, popups and gesture hands at targets found by name, and draws a dark layer
 * with holes in it. Init stores the data and sets the look; SetToTarget then finds the target,
 * moves the element and answers a Status. UI and world targets both pass through OnScreen, so the
 * placing works in screen coordinates alone. A gesture needs SetToTarget before Play, as that sets
 * the path it runs. The darkening takes its holes in SetHoles, and its drawing cuts the screen
 * into cells at their edges.
 */
#include "common/TutorialKit/TutorialElements.h"

#include "common/Flourishes/UIParticleFactory.h"
#include "common/Styles/FontsManager.h"
#include "common/TutorialKit/TutorialTarget.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Image.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Text.h"
#include "engine/View/Camera.h"
#include "engine/View/Screen.h"
#include "engine/View/SpriteRenderer.h"

#include <numbers>

namespace Common {

using Status = TutorialUIElement::Status;

static Vector2 Outwards(Side side) {
    // In the order of Side, with y upwards. Free has no way, so Beside would put it on the
    // target's middle.
    constexpr Vector2 Ways[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}, {0, 0}};
    return Ways[int(side)];
}

// The middle of something of this size that stands on that side of the target.
static Vector2 Beside(Rect target, Side side, float spacing, Vector2 size) {
    // Above a target 100 high, a popup 200 high with spacing 10 has its middle 50 + 100 + 10 = 160
    // above the target's.
    return target.Center() + Outwards(side) * ((Vector2(target.width, target.height) + size) * 0.5f +
                                               Vector2(spacing, spacing));
}

static Rect Between(Vector2 a, Vector2 b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

// ---- all of them

void TutorialUIElement::Init(const TutorialElementData& data, const TutorialConfigData& config) {
    _targetName = data.TargetName;
    _cameraName = data.TargetCameraName.empty() ? config.CameraName : data.TargetCameraName;
    WaitForGraphicAnimation = data.WaitForGraphicAnimation;
}

SceneObject* TutorialUIElement::FindTarget() const {
    SceneObject* target = TutorialTarget::Find(_targetName);
    if (target == nullptr) {
        Log::Info("<color=#FD6CFD>[Tutorial UI Element] Cannot find game object with the name " +
                  _targetName + ". Ignoring object</color>");
    }
    return target;
}

// Falls back to the main camera when the name finds no object or one without a Camera.
Camera* TutorialUIElement::FindCamera(const std::string& name) {
    const SceneObject* named =
        name.empty() || EqualsIgnoreCase(name, "main") ? nullptr : World::FindObject(name);
    return named != nullptr && named->GetComponent<Camera>() ? named->GetComponent<Camera>() : Camera::Main();
}

// An object without a UI rectangle goes through the target's camera: the bounds of its picture, or
// else its bare position, which gives a rectangle without size. With no camera the answer is an
// empty rectangle, not a failure.
Rect TutorialUIElement::OnScreen(const SceneObject& object) const {
    if (object.GetRect() != nullptr) return PointerEvents::ScreenRect(object);
    const Camera* camera = FindCamera(_cameraName);
    if (camera == nullptr) return {};
    const SpriteRenderer* picture = object.GetComponentInChildren<SpriteRenderer>();
    const Rect world = picture != nullptr ? picture->Bounds() : Between(object.Position(), object.Position());
    return Between(camera->WorldToScreen({world.x, world.y}),
                   camera->WorldToScreen({world.Right(), world.Top()}));
}

void TutorialUIElement::MoveTo(Vector2 screen) {
    Owner().SetPosition(PointerEvents::ToWorld(Owner(), screen));
}

// ---- highlights and arrows

void TutorialHighlight::Init(const TutorialHighlightData& data, const TutorialConfigData& config) {
    TutorialUIElement::Init(data, config);
    _data = data;
}

// Both failures return before the old holes are cleared, so a highlight that fails here keeps its
// last holes and place.
Status TutorialHighlight::SetToTarget() {
    SceneObject* target = FindTarget();
    if (target == nullptr) return Status::NO_TARGET;
    const Vector2 middle = OnScreen(*target).Center();
    if (_data.CheckIfInView && !Between({}, Screen::Size()).Contains(middle)) return Status::OUT_OF_VIEW;
    _holes.clear();
    AddHoles(*target);
    Show();
    MoveTo(middle);
    return Status::SUCCESS;
}

// Padding is the whole growth, half to each side: 20 around a part 100 wide gives a hole 120 wide
// that starts 10 earlier. Children add holes of their own, level by level; one that is inactive or
// has a QuorUIParticle is left out with all below it.
void TutorialHighlight::AddHoles(const SceneObject& part) {
    const Rect rect = OnScreen(part);
    const float padding = _data.Padding;
    _holes.push_back(
        {rect.x - padding / 2, rect.y - padding / 2, rect.width + padding, rect.height + padding});
    for (const SceneObject* child : part.Children()) {
        if (_data.IncludeAllChildren && child->IsActive() && child->GetComponent<QuorUIParticle>() == nullptr)
            AddHoles(*child);
    }
}

bool TutorialHighlight::Contains(Vector2 screen) const {
    return std::ranges::any_of(_holes, [screen](const Rect& hole) { return hole.Contains(screen); });
}

void TutorialArrow::Init(const TutorialArrowData& data, const TutorialConfigData& config) {
    TutorialUIElement::Init(data, config);
    _data = data;
    if (config.ArrowImage != nullptr) _image->SetSprite(config.ArrowImage.Get());
    Owner().GetRect()->SetSize(config.ArrowSize);
}

Status TutorialArrow::SetToTarget() {
    // By Side, for a picture that points right: above the target it turns by -90 to point down, on
    // the right by 180 to point left.
    constexpr float Turns[] = {-90, 180, 90, 0, 0};
    const SceneObject* target = FindTarget();
    if (target == nullptr) return Status::NO_TARGET;
    Show();
    Owner().SetLocalEulerAngles({0, 0, Turns[int(_data.TargetSide)]});
    MoveTo(Beside(OnScreen(*target), _data.TargetSide, _data.Spacing, Owner().GetRect()->Size()));
    return Status::SUCCESS;
}

// ---- popups

static void Lay(SceneObject& part, Vector2 anchorMin, Vector2 anchorMax, Vector2 pivot, Vector2 position) {
    UIRect& rect = *part.GetRect();
    rect.SetAnchorMin(anchorMin);
    rect.SetAnchorMax(anchorMax);
    rect.SetPivot(pivot);
    rect.SetAnchoredPosition(position);
}

static void Dress(Image& part, bool isShown, const CharacterizationComponent& look) {
    part.Owner().SetActive(isShown);
    // Without an image in the data the part keeps the sprite it has.
    if (look.Image != nullptr) part.SetSprite(look.Image.Get());
    Lay(part.Owner(), look.AnchorMin, look.AnchorMax, look.Pivot, look.LocalPosition);
    part.Owner().GetRect()->SetSizeDelta(look.Size);
    part.Owner().SetLocalScale(look.LocalScale);
}

void TutorialPopup::Init(const TutorialPopupData& data, const TutorialConfigData& config) {
    TutorialUIElement::Init(data, config);
    _data = data;
    // Shares become pixels: 0.1 and 0.9 of a screen 1000 wide give bounds from 100 to 900.
    const auto limit = [&](float x, float y) { return Vector2(Clamp01(x), Clamp01(y)) * Screen::Size(); };
    _bounds = Between(limit(config.PopupConstraintsX.x, config.PopupConstraintsY.x),
                      limit(config.PopupConstraintsX.y, config.PopupConstraintsY.y));
    // A template brings its own look, so the panel is hidden and the styling below is left out.
    // PopupTemplate must be set, and must hold a TutorialPopup if SetTemplateText is on.
    if (data.UseTemplate) {
        _panel->SetActive(false);
        TutorialPopup* own =
            Instantiate(*data.PopupTemplate, {.parent = &Owner()})->GetComponent<TutorialPopup>();
        if (data.SetTemplateText) own->SetText(data.Text);
        return;
    }
    SetTextures(data.OverrideDefaultConfig ? data.OverrideConfig : config.PopupPanelConfig);
    SetText(data.Text);
    const TutorialPopupFreeStandData& free = data.FreeStandData;
    if (data.TargetSide == Side::Free)
        Lay(*_panel, free.AnchorMin, free.AnchorMax, free.Pivot, free.Position);
    const CharacterizationData& speaker = data.CharacterizationData;
    // Components is a sum of bits: 5 shows the bubble and the tail and hides the nameplate.
    Dress(*_bubble, speaker.Components & CharacterizationData::Bubble, speaker.BubbleComponent);
    Dress(*_nameplate, speaker.Components & CharacterizationData::Nameplate, speaker.NameplateComponent);
    Dress(*_tail, speaker.Components & CharacterizationData::Tail, speaker.TailComponent);
    _nameText->SetText(speaker.NameplateComponent.TextData);
}

void TutorialPopup::SetTextures(const PopupPanelConfig& look) {
    _panel->GetRect()->SetSize(look.Size);
    if (look.PanelImage != nullptr) _panelImage->SetSprite(look.PanelImage.Get());
    // The offsets want the lower left corner and then the upper right one, the latter negative to
    // go inwards: a padding of 40, 30, 20, 10 gives (40, 10) and (-30, -20). A list of another
    // length is ignored.
    if (const auto& padding = look.InnerPadding; padding && padding->size() == 4)
        _text->Owner().GetRect()->SetOffsets({(*padding)[0], (*padding)[3]},
                                             {-(*padding)[1], -(*padding)[2]});
    if (look.FixedFontSize > -1) _text->SetSizes(look.FixedFontSize, look.FixedFontSize);
    _text->GetComponent<QuorText>()->SetFont(look.FontKey);
}

void TutorialPopup::SetText(const std::string& text) {
    _text->SetText(text);
}

Status TutorialPopup::SetToTarget() {
    // These stay where they were laid and need no target, so a missing one does not matter.
    if (_data.UseTemplate || _data.TargetSide == Side::Free) {
        Show();
        return Status::SUCCESS;
    }
    const SceneObject* target = FindTarget();
    if (target == nullptr) return Status::NO_TARGET;
    Show();
    const Vector2 size = _panel->GetRect()->Size();
    Vector2 place = Beside(OnScreen(*target), _data.TargetSide, _data.Spacing, size);
    // Above or below, the popup is centred on the screen and not on the target; to the left or
    // right it keeps the target's height. SpacingLateral shifts it from there.
    if (Outwards(_data.TargetSide).x == 0) {
        place.x = Screen::Size().x / 2 + _data.SpacingLateral;
    } else {
        place.y += _data.SpacingLateral;
    }
    // The lower limit comes last and so wins where the panel does not fit. A panel 800 wide keeps
    // its middle within 400 to 600 in bounds from 0 to 1000; in bounds from 0 to 600 it ends at
    // 400 and sticks out on the right.
    place.x = std::max(std::min(place.x, _bounds.Right() - size.x / 2), _bounds.x + size.x / 2);
    place.y = std::max(std::min(place.y, _bounds.Top() - size.y / 2), _bounds.y + size.y / 2);
    _panel->SetPosition(PointerEvents::ToWorld(*_panel, place));
    return Status::SUCCESS;
}

// ---- gestures

void TutorialGesture::Init(const TutorialGestureData& data, const TutorialConfigData& config) {
    TutorialUIElement::Init(data, config);
    _data = data;
    Owner().GetRect()->SetSize(data.SizeDelta);
    const Sprite* sprite = data.CustomSprite != nullptr ? data.CustomSprite.Get() : config.GestureImage.Get();
    if (sprite != nullptr && data.AnimationType != AnimationType::CUSTOM) _image->SetSprite(sprite);
    // A hand that points keeps half its size from the target, so it must fill its rectangle to reach it.
    if (UIRect* hand = _image->Owner().GetRect(); data.AnimationType == AnimationType::OSCILLATE)
        hand->SetAnchoredPosition({hand->AnchoredPosition().x, 0});
}

Status TutorialGesture::SetToTarget() {
    // By Side, for a picture that points up: above the target it turns by -180 to point down, on
    // the left by -90 to point right.
    constexpr float Turns[] = {-180, 90, 0, -90, 0};
    const SceneObject* target = FindTarget();
    if (target == nullptr) return Status::NO_TARGET;
    const Vector2 place = OnScreen(*target).Center();
    // The stroke keeps the bare middles, while the path gets Offset on top. Equal ends make a hand
    // that stands still.
    _stroke = {place, place};
    _origin = _destination = place + _data.Offset;
    if (_data.AnimationType == AnimationType::OSCILLATE) {
        // The hand swings between a whole and half its length from the target's middle: 100 long,
        // from below and without Offset, it goes from 100 to 50 below. Offset moves only the far
        // end. Free would give no way at all, so Left stands in.
        const Vector2 way =
            Outwards(_data.Side == Side::Free ? Side::Left : _data.Side) * (_data.SizeDelta.y / 2);
        _destination = place + way;
        _origin = _destination + _data.Offset + way;
    } else if (_data.AnimationType == AnimationType::LINEAR_MOVEMENT) {
        const SceneObject* destination = TutorialTarget::Find(_data.DestinationName);
        if (destination == nullptr) {
            Log::Warning(
                "<color=#FD6CFD>[Tutorial Manager: Gesture] </color>Cannot find game object with the name " +
                _data.DestinationName + ". Hiding gesture for " + _data.TargetName);
            return Status::WARNING;
        }
        _stroke.second = OnScreen(*destination).Center();
        _destination = _stroke.second + _data.Offset;
    }
    Show();
    Owner().SetLocalEulerAngles({0, 0, Turns[int(_data.Side)]});
    MoveTo(_origin);
    return Status::SUCCESS;
}

void TutorialGesture::Play() {
    Stop();
    // Move hides the picture during its pause, and a run cut short there would leave it hidden.
    _image->SetEnabled(true);
    if (_origin != _destination && _data.Duration > 0) StartRoutine(Move());
}

// Each leg reads the ends afresh, so a new SetToTarget takes effect at the next one. ONCE_ONLY
// ends visible at the destination, PING_PONG goes back the same way, and LOOP hides for HideTime
// and starts again from the origin.
Routine TutorialGesture::Move() {
    const auto go = [this](Vector2 from, Vector2 to) {
        // Holds copies of both ends, as the tween still needs them after go has returned.
        return Tween(_data.Duration, Easing::Linear, [=, this](float t) { MoveTo(Lerp(from, to, t)); });
    };
    while (true) {
        co_await go(_origin, _destination);
        if (_data.AnimationSetting == AnimationSetting::ONCE_ONLY) co_return;
        if (_data.AnimationSetting == AnimationSetting::PING_PONG) {
            co_await go(_destination, _origin);
            continue;
        }
        _image->SetEnabled(false);
        co_await Seconds(_data.HideTime);
        _image->SetEnabled(true);
    }
}

// ---- the darkening

void TutorialDarkBackground::Init(bool show, float alpha) {
    ToggleActive(show);
    SetColor(GetColor().WithAlpha(alpha));
    _holes.clear();
}

// Edges less than 4 apart become one, so that holes that almost touch leave no sliver of dark
// between them: with 100 known, 103 turns into 100 and 104 stays. A hole narrower than 4 shrinks
// to nothing.
void TutorialDarkBackground::SetHoles(std::vector<std::pair<Rect, float>> holes) {
    constexpr float Near = 4;
    const auto join = [](std::set<float>& edges, float edge) {
        const auto known = edges.upper_bound(edge - Near);
        return known != edges.end() && *known < edge + Near ? *known : *edges.insert(edge).first;
    };
    Edges edges;
    for (auto& [hole, clearness] : holes)
        hole = Between({join(edges.x, hole.x), join(edges.y, hole.y)},
                       {join(edges.x, hole.Right()), join(edges.y, hole.Top())});
    _holes = std::move(holes);
}

namespace {

constexpr float CornerRadius = 26;

// A corner of a hole: the middle of the arc that rounds it, and the way from there to its tip.
struct Corner {
    Vector2 middle, outwards;

    // Shortens a straight line that runs into the arc.
    void Trim(Rect& line, float lineWidth) const {
        // Only a line that covers the tip is cut. With the tip at (100, 100), up and to the right,
        // the middle is (74, 74), so a level line that ended at 102 now ends at 74. A line counts
        // as level if its height is the line width.
        if (!line.Contains(middle + outwards * CornerRadius)) return;
        Vector2 low(line.x, line.y), high(line.Right(), line.Top());
        if (line.height == lineWidth)
            (outwards.x > 0 ? high.x : low.x) = middle.x;
        else
            (outwards.y > 0 ? high.y : low.y) = middle.y;
        line = Between(low, high);
    }

    // Bands between quarter circles, each a radius and its colour. None reaches beyond the limit to either side.
    void Draw(Painter& painter, const Matrix& place, Vector2 origin, float limit,
              std::initializer_list<std::pair<float, Color>> rings) const {
        constexpr int Slices = 8;
        const int count = int(rings.size());
        std::vector<Painter::Point> points;
        std::vector<int> indices;
        for (int slice = 0; slice <= Slices; ++slice) {
            const float angle = std::numbers::pi_v<float> / 2 * float(slice) / Slices;
            const Vector2 way(std::cos(angle) * outwards.x, std::sin(angle) * outwards.y);
            // Keeps the ray within a square around the middle. With a limit of 26 it may go 26
            // along an axis and 26 / 0.707 = 36.8 along the diagonal, which is just the tip.
            const float farthest = limit / std::max(std::abs(way.x), std::abs(way.y));
            for (const auto& [radius, color] : rings) {
                const int at = int(points.size());
                points.push_back({origin + middle + way * std::min(radius, farthest), {}, color});
                // Two triangles join this point to the ring before it and to the slice before it,
                // so the first of either has nothing to join. With two rings, point 3 gives 3, 2,
                // 1 and 2, 0, 1.
                if (slice > 0 && at % count > 0)
                    indices.insert(indices.end(),
                                   {at, at - 1, at - count, at - 1, at - count - 1, at - count});
            }
        }
        painter.DrawMesh(nullptr, points, indices, place);
    }
};

}

// Overlapping holes do not add up: 0.5 and 0.8 give 0.8. Zero is full darkness.
float TutorialDarkBackground::ClearnessAt(Vector2 place) const {
    float most = 0;
    for (const auto& [hole, clearness] : _holes) {
        if (hole.Contains(place)) most = std::max(most, clearness);
    }
    return most;
}

void TutorialDarkBackground::Fill(Painter& painter, Rect rect, Color color) const {
    // Callers count from the lower left corner, but the local rectangle may start elsewhere, such
    // as at -500 if it is 1000 wide around a middle pivot.
    const Rect all = Owner().GetRect()->LocalRect();
    painter.FillRect({all.x + rect.x, all.y + rect.y, rect.width, rect.height}, Owner().World(),
                     {.color = color});
}

void TutorialDarkBackground::Draw(Painter& painter, Color visible) {
    const Rect all = Owner().GetRect()->LocalRect();
    // The screen's own edges are in from the start, so without holes one cell covers it all.
    Edges edges{{0, all.width}, {0, all.height}};
    for (const auto& [hole, clearness] : _holes) {
        edges.x.insert({std::round(hole.x), std::round(hole.Right())});
        edges.y.insert({std::round(hole.y), std::round(hole.Top())});
    }
    // The lines are only collected here, because RoundCorners must shorten them before they are
    // filled.
    std::vector<Rect> lines = DarkenCells(painter, visible, edges);
    RoundCorners(painter, visible, edges, lines);
    for (const Rect& line : lines) Fill(painter, line, _lineColor);
}

// The edges cut the screen into cells, each of which is dark or not as a whole. Answers the lines between the two.
std::vector<Rect> TutorialDarkBackground::DarkenCells(Painter& painter, Color visible,
                                                      const Edges& edges) const {
    const float half = _lineWidth / 2;
    std::vector<Rect> lines;
    for (auto x = edges.x.begin(); std::next(x) != edges.x.end(); ++x) {
        for (auto y = edges.y.begin(); std::next(y) != edges.y.end(); ++y) {
            const Rect cell = Between({*x, *y}, {*std::next(x), *std::next(y)});
            const Vector2 middle = cell.Center();
            const float clearness = ClearnessAt(middle);
            if (clearness < 1) Fill(painter, cell, visible.WithAlpha(visible.a * (1 - clearness)));
            if (clearness == 0) continue;
            // Looks 2 beyond the edge, more than the half pixel by which Draw may have rounded it.
            // Only full darkness there gives a line, so holes that touch share one outline. Each
            // line is half a width longer at both ends to close the corners.
            for (const auto& [edge, beyond] : {std::pair{cell.x, -2.f}, {cell.Right(), 2.f}}) {
                if (ClearnessAt({edge + beyond, middle.y}) == 0)
                    lines.push_back({edge - half, cell.y - half, _lineWidth, cell.height + _lineWidth});
            }
            for (const auto& [edge, beyond] : {std::pair{cell.y, -2.f}, {cell.Top(), 2.f}}) {
                if (ClearnessAt({middle.x, edge + beyond}) == 0)
                    lines.push_back({cell.x - half, edge - half, cell.width + _lineWidth, _lineWidth});
            }
        }
    }
    return lines;
}

// Wherever two edges meet in the corner of a hole.
void TutorialDarkBackground::RoundCorners(Painter& painter, Color visible, const Edges& edges,
                                          std::vector<Rect>& lines) const {
    const Rect all = Owner().GetRect()->LocalRect();
    const float half = _lineWidth / 2, inner = CornerRadius - half, outer = CornerRadius + half;
    const Color faint = _lineColor.WithAlpha(0);
    for (const float x : edges.x) {
        for (const float y : edges.y) {
            for (const Vector2 outwards : {Vector2(1, 1), Vector2(1, -1), Vector2(-1, 1), Vector2(-1, -1)}) {
                const auto isClear = [&](float alongX, float alongY) {
                    return ClearnessAt({x + outwards.x * alongX, y + outwards.y * alongY}) > 0;
                };
                // Clear inside and dark to both sides is a corner that sticks out; one that bends
                // inwards stays square. A step of 0.6 outdoes the rounding of the edges.
                if (!isClear(-0.6f, -0.6f) || isClear(0.6f, -0.6f) || isClear(-0.6f, 0.6f)) continue;
                const Corner corner{Vector2(x, y) - outwards * CornerRadius, outwards};
                for (Rect& line : lines) corner.Trim(line, _lineWidth);
                // The cell already has its share of the darkness, so only the rest is added: of
                // 0.6, all in a fully clear hole and 0.3 in a half clear one.
                const Color dark = visible.WithAlpha(visible.a * ClearnessAt(corner.middle));
                // The outer radius is cut to the corner's square, so this fills just what lies
                // between the arc and the tip.
                corner.Draw(painter, Owner().World(), {all.x, all.y}, CornerRadius,
                            {{CornerRadius, dark}, {CornerRadius * 2, dark}});
                // With a line width of 4 the colour fades in from 23 to 25, is full up to 27 and
                // fades out towards 29.
                corner.Draw(painter, Owner().World(), {all.x, all.y}, outer,
                            {{inner - 1, faint},
                             {inner + 1, _lineColor},
                             {outer - 1, _lineColor},
                             {outer + 1, faint}});
            }
        }
    }
}

DESCRIBE(TutorialUIElement) {}
DESCRIBE(TutorialHighlight) {}
DESCRIBE(TutorialArrow) {
    Field<&Self::_image>();
}
// Init uses these parts without a test for null, so they must be set before it runs.
DESCRIBE(TutorialPopup) {
    Field<&Self::_panel>();
    Field<&Self::_panelImage>();
    Field<&Self::_bubble>();
    Field<&Self::_nameplate>();
    Field<&Self::_tail>();
    Field<&Self::_text>();
    Field<&Self::_nameText>();
}
DESCRIBE(TutorialGesture) {
    Field<&Self::_image>();
}
DESCRIBE(TutorialDarkBackground) {
    Field<&Self::_lineColor>();
    // Half of this width lies on either side of a hole's edge.
    Field<&Self::_lineWidth>();
}

}
