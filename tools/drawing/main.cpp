// Shows and measures the drawing layer.
//   drawing sheet FILE.png [software | display] [WIDTH HEIGHT]   everything the painter can do, on one page
//   drawing measure [software | display]                         3,000 sprites against a bare SDL loop of the
//   same pictures
#include "engine/Core/Json.h"
#include "engine/Graphics/Fonts.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Graphics/TextLayout.h"
#include "engine/Graphics/Window.h"
#include "tools/Arguments.h"

#include <SDL2/SDL.h>
#include <cstdio>

using namespace Engine;

namespace {

// A distance answers how far a place lies outside a shape, in pixels.
using Shape = std::function<float(float x, float y)>;

// Negative inside, 0 on the edge. The shape copies its numbers, since it is used after this call
// has returned.
Shape Disc(float x, float y, float radius) {
    return [=](float px, float py) { return std::hypot(px - x, py - y) - radius; };
}

// Measures from an inner box that is smaller by the radius on each side, then takes the radius
// off. For Box({2, 2, 92, 92}, 34) the middle of the right side, (94, 48), gives 34 - 34 = 0,
// while the square corner (94, 94) gives 48.1 - 34 = 14.1 and so lies outside the rounding.
Shape Box(Rect box, float radius) {
    return [=](float x, float y) {
        const float dx = std::max(std::abs(x - box.Center().x) - box.width / 2 + radius, 0.0f);
        const float dy = std::max(std::abs(y - box.Center().y) - box.height / 2 + radius, 0.0f);
        return std::hypot(dx, dy) - radius;
    };
}

Shape Star(float x, float y, float radius) {
    return [=](float px, float py) {
        // The angle runs clockwise from straight up, as rows count downwards. The added full turn
        // keeps it positive for fmod, whose result would otherwise take the minus sign.
        const float angle = std::atan2(px - x, y - py) + Pi * 2;
        // Folds all ten half points onto one, so that a single side has to be measured. A turn of
        // 0 is a tip and 36 degrees a notch: 72 degrees folds to 0, and 100 degrees to 28.
        const float step = Pi * 2 / 5, turn = std::abs(std::fmod(angle + step / 2, step) - step / 2);
        const float distance = std::hypot(px - x, py - y);
        // The side from a tip to the notch beside it.
        const Vector2 tip(radius, 0),
            notch = Vector2(std::cos(step / 2), std::sin(step / 2)) * radius * 0.55f;
        const Vector2 p = Vector2(std::cos(turn), std::sin(turn)) * distance, side = notch - tip;
        // The cross product divided by the side's length is the distance from the line through tip
        // and notch, negative towards the middle.
        const float away = (side.y * (p.x - tip.x) - side.x * (p.y - tip.y)) / side.Length();
        // Pushes each side out by 3 pixels. As the sides meet at a slant, the tips move by about
        // 6: a star of radius 56 around y = 64 reaches up to about y = 2, just inside its picture
        // of 120.
        return away - 3;
    };
}

// Lays a shape over what the image already holds, so the order of the calls is the order of the
// layers. Pixels are 0xAARRGGBB, with colours not multiplied by their alpha.
void Add(Bitmap& image, const Shape& shape, Color color) {
    for (int y = 0; y < image.height; y++) {
        for (int x = 0; x < image.width; x++) {
            // Measured at the pixel's centre, which smooths the edge over one pixel: a distance of
            // -0.5 or less covers it fully, 0 covers half, and 0.5 or more nothing.
            const float cover = Clamp01(0.5f - shape(float(x) + 0.5f, float(y) + 0.5f)) * color.a;
            if (cover <= 0) continue;
            uint32_t& pixel = image.At(x, y);
            // What is below shows only through the part left uncovered. Half a cover on an opaque
            // pixel gives 0.5 + 0.5 = 1; on an empty one it gives 0.5 and the pure new colour.
            // Skipping a cover of 0 above also keeps alpha from being 0 in the division.
            const float below = float(pixel >> 24) / 255 * (1 - cover), alpha = cover + below;
            uint32_t result = uint32_t(alpha * 255 + 0.5f) << 24;
            // Blue comes first because it sits in the lowest byte.
            const float parts[3] = {color.b, color.g, color.r};
            for (int i = 0; i < 3; i++) {
                const float value = (parts[i] * cover + float(pixel >> (i * 8) & 255) / 255 * below) / alpha;
                result |= uint32_t(value * 255 + 0.5f) << (i * 8);
            }
            pixel = result;
        }
    }
    // Empty places carry a colour too, or smoothing would draw dark seams.
    for (uint32_t& pixel : image.pixels) {
        if (pixel >> 24 == 0)
            pixel = uint32_t(color.r * 255) << 16 | uint32_t(color.g * 255) << 8 | uint32_t(color.b * 255);
    }
}

// Draws the five test pictures and places them side by side on one page. Their places and sizes
// are repeated as numbers in AddSprites, and those of the coin and the star again in Measure, so a
// change here has to be made there too.
Bitmap Page() {
    // Replaces pixels, alpha included, and does not blend. The picture must lie wholly within the
    // page.
    const auto part = [](Bitmap& page, int x, int y, const Bitmap& image) {
        for (int row = 0; row < image.height; row++) {
            for (int column = 0; column < image.width; column++)
                page.At(x + column, y + row) = image.At(column, row);
        }
    };
    Bitmap page(512, 512);
    Bitmap coin(120, 120);
    Add(coin, Disc(60, 60, 57), {0.85f, 0.52f, 0.1f});
    // Smaller and 3 pixels higher than the disc below it, which leaves a dark rim of 7 pixels at
    // the bottom but only 1 at the top.
    Add(coin, Disc(60, 57, 53), {1, 0.78f, 0.2f});
    Add(coin, Disc(60, 57, 40), {0.95f, 0.65f, 0.13f});
    Add(coin, Star(60, 58, 32), {1, 0.9f, 0.5f});
    part(page, 0, 0, coin);
    Bitmap star(120, 120);
    Add(star, Star(60, 64, 56), {0.95f, 0.45f, 0.35f});
    Add(star, Star(60, 62, 44), {1, 0.62f, 0.45f});
    part(page, 128, 0, star);
    Bitmap panel(96, 96);
    Add(panel, Box({2, 2, 92, 92}, 34), {0.87f, 0.72f, 0.55f});
    // The same box, 6 pixels shorter at the bottom, so the brown one shows there as a rim.
    Add(panel, Box({2, 2, 92, 86}, 34), {1, 0.97f, 0.9f});
    part(page, 256, 0, panel);
    Bitmap bar(64, 48);
    Add(bar, Box({1, 1, 62, 46}, 22), {1, 1, 1});
    part(page, 360, 0, bar);
    Bitmap tile(48, 48);
    // The box reaches 9 pixels beyond the picture on every side, so its rounded corners fall
    // outside and the tile is filled to its edges. Repeated tiles then join without gaps.
    Add(tile, Box({-9, -9, 66, 66}, 9), {0.55f, 0.78f, 0.85f});
    Add(tile, Disc(24, 24, 12), {0.68f, 0.87f, 0.92f});
    part(page, 430, 0, tile);
    return page;
}

void AddSprites(Sprites& sprites) {
    SpritePage* page = sprites.AddPage([] { return std::optional(Page()); });
    sprites.Add({"Coin", page, {0, 0, 120, 120}, {}, {120, 120}});
    sprites.Add({"Star", page, {128, 0, 120, 120}, {}, {120, 120}});
    sprites.Add({"Panel", page, {256, 0, 96, 96}, {}, {96, 96}, {40, 44, 40, 40}});
    sprites.Add({"Bar", page, {360, 0, 64, 48}, {}, {64, 48}, {23, 23, 23, 23}});
    sprites.Add({"Tile", page, {430, 0, 48, 48}, {}, {48, 48}});
}

// Draws the sample page in fixed coordinates, with y growing upwards, so a shadow is moved down by
// taking something off its y. Draw paints the background first and then each group over what is
// there already.
struct Sheet {
    Painter& painter;
    Fonts& fonts;
    Sprites& sprites;
    std::unique_ptr<Texture> blurred = {};

    // The name must be one that AddSprites has added, as the result of Find is used without a
    // test.
    const Sprite& Get(const char* name) { return *sprites.Find(name); }

    void Write(std::string_view text, const char* style, Rect box,
               HorizontalAlign align = HorizontalAlign::Center, const Matrix& place = {}, float size = 0) {
        // The layout gets the sprites as well, for texts that name a picture, such as
        // <sprite=Coin>.
        TextLayout layout(fonts, &sprites);
        TextFormat format{.style = &fonts.Style(style),
                          .size = size,
                          .horizontal = align,
                          .vertical = VerticalAlign::Middle};
        layout.Set(text, format, box);
        painter.Draw(layout, place);
    }

    void Card(Rect rect) {
        // The shadow comes first and 10 units lower, so that the panel covers all but what sticks
        // out.
        painter.DrawShadow({rect.x, rect.y - 10, rect.width, rect.height}, 40, 26, {},
                           {0.25f, 0.1f, 0.1f, 0.35f});
        painter.DrawSliced(Get("Panel"), rect, {});
    }

    void Draw() {
        const Gradient sky = Gradient::Vertical({0.99f, 0.78f, 0.62f}, {0.93f, 0.52f, 0.55f});
        painter.FillRect(painter.CurrentView().units, {}, {.gradient = &sky});
        DrawWords();
        DrawBar();
        DrawButton({720, 1100, 300, 120}, {0.55f, 0.88f, 0.45f}, {0.25f, 0.68f, 0.4f}, "Play");
        DrawVariants();
        DrawParts();
        DrawMasked();
        // Has to follow DrawWords: the blurred picture starts at y = 1580, and the card there
        // reaches up to 1600, so they overlap by 20 units.
        DrawBlurred();
        DrawLetters();
    }

private:
    void DrawWords() {
        Write("Level Complete!", "Title", {40, 1720, 1000, 160});
        Write("Sweet Victory", "Title", {40, 1620, 1000, 110}, HorizontalAlign::Center, {}, 64);

        Card({60, 1230, 960, 370});
        Write("You found <b>12 paper stars</b> and earned <sprite=Coin> <color=#D9622B><b>1,250</b></color> "
              "coins. "
              "Trade them at the <link=shop><color=#2C7FB8>Teacup Shop</color></link> for <i>rare</i> "
              "friends, or keep "
              "them safe for <size=130%><color=#7A2E8D>Season 4</color></size>!",
              "Body", {120, 1260, 840, 310});
    }

    // One that fills, its frame and a counter on it.
    void DrawBar() {
        painter.DrawSliced(Get("Bar"), {60, 1130, 620, 64}, {}, {.color = {0.42f, 0.18f, 0.25f}});
        const Gradient green = Gradient::Vertical({0.62f, 0.9f, 0.4f}, {0.3f, 0.7f, 0.35f});
        // The bar is drawn at its full 604 units and the mask shows the first 63 percent, about
        // 380. The rounded left end so keeps its shape at any value, where a narrower bar would
        // squeeze it.
        painter.PushMask({68, 1138, 604 * 0.63f, 48}, {}, 0);
        painter.DrawSliced(Get("Bar"), {68, 1138, 604, 48}, {}, {.gradient = &green});
        painter.PopMask();
        // Written after PopMask, or the number would be cut off with the bar.
        Write("63 / 100", "Counter", {60, 1130, 620, 64}, HorizontalAlign::Center, {}, 40);
    }

    void DrawButton(Rect rect, Color top, Color low, std::string_view text) {
        painter.DrawShadow({rect.x, rect.y - 8, rect.width, rect.height}, 44, 18, {}, {0.2f, 0, 0.1f, 0.35f});
        // The darker body fills the whole rectangle. The shaded face above it starts 10 units
        // higher and ends at the same top, which leaves a dark lip below; the text is centred on
        // the face and not on the whole button.
        painter.FillRound(rect, 44, {}, {.color = Lerp(low, {0, 0, 0}, 0.25f)});
        const Gradient shade = Gradient::Vertical(top, low);
        painter.FillRound({rect.x, rect.y + 10, rect.width, rect.height - 10}, 42, {}, {.gradient = &shade});
        Write(text, "Button", {rect.x, rect.y + 10, rect.width, rect.height - 10});
    }

    // One picture in many ways.
    void DrawVariants() {
        const float y = 900;
        const Sprite &coin = Get("Coin"), &star = Get("Star");
        painter.DrawShadow(star, {60, y - 10, 150, 150}, 14, {}, {0.2f, 0, 0.1f, 0.5f});
        painter.Draw(star, {60, y, 150, 150}, {});
        painter.Draw(star, {230, y, 150, 150}, {}, {.grey = 1});
        painter.Draw(star, {400, y, 150, 150}, {}, {.hue = 120});
        painter.Draw(star, {570, y, 150, 150}, {}, {.hue = 220});
        const Gradient two{{1, 0.3f, 0.5f}, {1, 1, 0.4f}, {0.4f, 1, 1}, {0.5f, 0.4f, 1}};
        painter.Draw(Get("Bar"), {745, y + 20, 140, 110}, {}, {.gradient = &two});
        // Turns the coin by 20 degrees about its own middle, (965, 975): one matrix moves that
        // point to the origin, the other turns and moves it back. Without the pair it would swing
        // around the corner of the page.
        painter.Draw(coin, {890, y, 150, 150},
                     Matrix::Make({965, y + 75, 0}, Quaternion::FromEuler({0, 0, 20}), {1, 1, 1}) *
                         Matrix::Make({-965, -y - 75, 0}, {}, {1, 1, 1}));
        Write("plain", "Small", {60, y - 60, 150, 50});
        Write("grey-out", "Small", {230, y - 60, 150, 50});
        // One label for both coloured stars: it spans 400 to 720, from the left edge of the first
        // to the right edge of the second.
        Write("hue", "Small", {400, y - 60, 320, 50});
        Write("gradient", "Small", {730, y - 60, 170, 50});
        painter.DrawShine(coin, {890, y, 150, 150}, {}, 0.45f);
        Write("shine", "Small", {890, y - 60, 150, 50});
    }

    void DrawParts() {
        const Sprite& coin = Get("Coin");
        const float z = 640;
        for (int i = 0; i < 4; i++) {
            const Rect rect{60 + float(i) * 170, z, 150, 150};
            // A faint whole coin goes below, so that the part left out by the filled one still
            // shows.
            painter.Draw(coin, rect, {}, {.color = {0.3f, 0.1f, 0.15f, 0.35f}});
            // One entry for each turn of the loop, so the loop's limit and this list have to
            // change together.
            static const Fill fills[] = {{Fill::Method::Radial, Side::Top, true, 0.35f},
                                         {Fill::Method::Radial, Side::Bottom, false, 0.8f},
                                         {Fill::Method::Horizontal, Side::Left, true, 0.6f},
                                         {Fill::Method::Vertical, Side::Bottom, true, 0.5f}};
            painter.DrawFilled(coin, rect, {}, fills[i]);
        }
        painter.DrawTiled(Get("Tile"), {750, z, 270, 150}, {});
        Write("radial, bars", "Small", {60, z - 60, 660, 50});
        Write("tiled", "Small", {750, z - 60, 270, 50});
    }

    // By a round mask, and by a picture.
    void DrawMasked() {
        const Sprite &coin = Get("Coin"), &star = Get("Star");
        // The mask ends at x = 360 and begins at y = 350, while the coin reaches from 200 to 440
        // and down to 300, so it is cut on the right and at the bottom.
        painter.PushMask({60, 350, 300, 210}, {}, 60);
        painter.DrawTiled(Get("Tile"), {60, 350, 300, 210}, {});
        painter.Draw(coin, {200, 300, 240, 240}, {});
        painter.PopMask();
        painter.PushMask(star, {400, 330, 250, 250}, {});
        painter.DrawTiled(Get("Tile"), {400, 330, 250, 250}, {});
        Write("masked", "Heading", {400, 330, 250, 250}, HorizontalAlign::Center, {}, 40);
        // Each PushMask needs its PopMask before the next group, or what follows would be cut by
        // this star as well.
        painter.PopMask();
        painter.Draw(coin, {700, 350, 200, 200}, {}, {.color = {1, 1, 1, 0.6f}, .blend = Blend::Additive});
        // Overlaps the additive coin between x = 830 and 900, so there it multiplies what that one
        // left.
        painter.Draw(coin, {830, 350, 200, 200}, {}, {.blend = Blend::Multiply});
    }

    void DrawBlurred() {
        if (!blurred) blurred = painter.Renderer().CreateTarget(120, 120);
        // Until PopTarget everything goes into the small texture, in its own coordinates from 0 to
        // 120. The blur has to come after the drawing and before PopTarget, as it works on the
        // current target; only then is the result drawn onto the page.
        painter.PushTarget(*blurred, {0, 0, 120, 120});
        painter.Renderer().Clear({0, 0, 0, 0});
        painter.DrawTiled(Get("Tile"), {0, 0, 120, 120}, {});
        painter.Draw(Get("Star"), {10, 10, 100, 100}, {});
        painter.BlurTarget(6);
        painter.PopTarget();
        painter.DrawTexture(*blurred, {905, 1580, 120, 120}, {});
    }

    // Of many scripts, and on an arch.
    void DrawLetters() {
        Card({60, 40, 960, 260});
        Write("مرحبا بالعالم 123 · こんにちは世界 · Привет · Grüße", "Body", {90, 190, 900, 90});
        Write("The quick brown fox jumps over the lazy dog 0123456789", "Small", {90, 140, 900, 50},
              HorizontalAlign::Center, {}, 26);
        TextLayout arch(fonts);
        arch.Set("Arched with effects",
                 {.style = &fonts.Style("Heading"), .horizontal = HorizontalAlign::Center},
                 {90, 50, 900, 80});
        for (TextLayout::Character& character : arch.Characters()) {
            // Runs from 0 at the left end of the text to 1 at the right. It uses the cell, which
            // stays put, and not the corners that are being moved.
            const float t = (character.cell.Center().x - arch.Bounds().x) / arch.Bounds().width;
            // The ends sink by 8 and the middle rises by 24 - 8 = 16. All corners of a character
            // move by the same amount, so the letters stay upright and are not bent.
            for (Vector2& corner : character.corners) corner.y += std::sin(t * Pi) * 24 - 8;
        }
        painter.Draw(arch, {});
    }
};

Fonts LoadFonts() {
    // The path is relative, so the program has to be started in the project's folder.
    const std::optional<std::string> table = Fonts::Folder("content/fonts")("FontStyles.json");
    if (!table) {
        std::fprintf(stderr,
                     "Run this from the project's folder: content/fonts/FontStyles.json is missing.\n");
        std::exit(2);
    }
    return Fonts(Json::Parse(*table), Fonts::Folder("content/fonts"));
}

// The shortest time of each way to draw a frame, taken in turns, since other programs disturb.
std::vector<double> Milliseconds(const std::vector<std::function<void()>>& frames) {
    std::vector<double> shortest(frames.size(), 1e9);
    for (int i = 0; i < 60; i++) {
        for (size_t k = 0; k < frames.size(); k++) {
            const auto start = std::chrono::steady_clock::now();
            frames[k]();
            const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
            // The first six rounds only warm things up and are not counted, which leaves 54. The
            // results keep the order of the frames.
            if (i > 5) shortest[k] = std::min(shortest[k], time.count());
        }
    }
    return shortest;
}

// The same 3,000 pictures of one page; the bare loops are the shortest that SDL allows. Tiny pictures cost
// the card nothing, so that only the program's own work is left.
void Measure(Window& window, Painter& painter, Sprites& sprites, float size) {
    std::vector<Rect> places;
    uint32_t seed = 1;
    const auto random = [&](float limit) {
        // The unsigned product wraps around at 32 bits, which is defined. The upper 24 bits,
        // divided by 2^24, give a number from 0 up to but not including 1, and a float holds 24
        // bits exactly. The seed starts at 1 in every call, so both sizes are measured at the same
        // places.
        return float((seed = seed * 1664525 + 1013904223) >> 8) / float(1 << 24) * limit;
    };
    // With sizes up to 60 the pictures end at 1060 and 1900 at most, so none is cut at the edge of
    // the 1080 by 1920 page.
    for (int i = 0; i < 3000; i++) places.emplace_back(random(1000), random(1840), size, size);
    const Sprite* pictures[] = {sprites.Find("Coin"), sprites.Find("Star")};
    // SDL numbers its windows from 1, so this relies on the measured window being the first that
    // the process creates. The bare loops then draw with the same renderer as the painter.
    SDL_Renderer* bare = SDL_GetRenderer(SDL_GetWindowFromID(1));
    // The card draws while the program goes on: reading a pixel waits for it.
    const auto finish = [&] {
        uint32_t pixel;
        const SDL_Rect place{0, 0, 1, 1};
        SDL_RenderReadPixels(bare, &place, SDL_PIXELFORMAT_ARGB8888, &pixel, 4);
        SDL_RenderPresent(bare);
    };
    const auto ours = [&] {
        window.BeginFrame();
        painter.Begin(window.Screen());
        for (size_t i = 0; i < places.size(); i++) painter.Draw(*pictures[i % 2], places[i], {});
        // Must come before finish, so that the painter's draws are handed over before the pixel is
        // read and count in the time.
        painter.Flush();
        finish();
    };
    const Bitmap page = Page();
    SDL_Texture* texture =
        SDL_CreateTexture(bare, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, page.width, page.height);
    // The pixels go in unchanged, since Bitmap and ARGB8888 both keep alpha in the top byte. The
    // last argument is the length of a row in bytes.
    SDL_UpdateTexture(texture, nullptr, page.pixels.data(), page.width * 4);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    const auto from = [](size_t i) { return SDL_Rect{i % 2 ? 128 : 0, 0, 120, 120}; };
    const auto to = [&](size_t i) {
        // SDL counts y downwards from the upper edge, so a place with its top at 160 begins at
        // 1920 - 160 = 1760.
        return SDL_FRect{places[i].x, 1920 - places[i].Top(), places[i].width, places[i].height};
    };
    const auto copies = [&] {
        SDL_SetRenderDrawColor(bare, 0, 0, 0, 255);
        SDL_RenderClear(bare);
        for (size_t i = 0; i < places.size(); i++) {
            const SDL_Rect source = from(i);
            const SDL_FRect target = to(i);
            SDL_RenderCopyF(bare, texture, &source, &target);
        }
        finish();
    };
    const auto geometry = [&] {
        SDL_SetRenderDrawColor(bare, 0, 0, 0, 255);
        SDL_RenderClear(bare);
        // Static, so that the memory is kept from frame to frame and the time holds no allocation
        // once they have grown. They must be emptied each time, or the pictures of the last frame
        // would be drawn again.
        static std::vector<SDL_Vertex> vertices;
        static std::vector<int> indices;
        vertices.clear();
        indices.clear();
        for (size_t i = 0; i < places.size(); i++) {
            const SDL_FRect t = to(i);
            // Texture coordinates are shares of the 512 pixel page: the star starts at 128 / 512 =
            // 0.25 and is 120 / 512 wide. Both pictures lie at the top of the page, so the
            // vertical ones start at 0.
            const float u = float(from(i).x) / 512, part = 120.0f / 512;
            const int first = int(vertices.size());
            vertices.push_back({{t.x, t.y}, {255, 255, 255, 255}, {u, 0}});
            vertices.push_back({{t.x + t.w, t.y}, {255, 255, 255, 255}, {u + part, 0}});
            vertices.push_back({{t.x + t.w, t.y + t.h}, {255, 255, 255, 255}, {u + part, part}});
            vertices.push_back({{t.x, t.y + t.h}, {255, 255, 255, 255}, {u, part}});
            // Two triangles for each picture, sharing the corners first and first + 2, so four
            // vertices are enough.
            indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
        }
        SDL_RenderGeometry(bare, texture, vertices.data(), int(vertices.size()), indices.data(),
                           int(indices.size()));
        finish();
    };
    // The order here decides what times[0], times[1] and times[2] mean in the line printed below.
    // A ratio above 1 says that the painter took longer than the bare loop.
    const std::vector<double> times = Milliseconds({ours, copies, geometry});
    std::printf("%s, 3,000 sprites of %.0f pixels: painter %.2f ms; bare copies %.2f ms (ratio %.2f); bare "
                "geometry %.2f ms (ratio %.2f)\n",
                window.Renderer().Name().c_str(), size, times[0], times[1], times[0] / times[1], times[2],
                times[0] / times[2]);
    SDL_DestroyTexture(texture);
}

}

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    const bool software = std::ranges::count(arguments, "software") > 0;
    const bool display = std::ranges::count(arguments, "display") > 0;
    const bool measure = !arguments.empty() && arguments[0] == "measure";
    // How many arguments there are without a size. For "sheet a.png software 800 600" it is 3, and
    // two more make a size, which is then read at places 3 and 4; so the size has to come last.
    const size_t words = size_t(measure ? 1 : 2) + software + display;
    const bool hasSize = !measure && arguments.size() == words + 2;
    if (arguments.empty() || (!measure && arguments[0] != "sheet") || (arguments.size() != words && !hasSize))
        Refuse("Usage: drawing sheet FILE.png [software | display] [WIDTH HEIGHT]\n"
               "       drawing measure [software | display]");
    Window::Options options{.width = 1080, .height = 1920};
    // Software wins if both words are given, and without either nothing is shown on a display.
    options.surface = software  ? Window::Surface::Software
                      : display ? Window::Surface::Display
                                : Window::Surface::Offscreen;
    if (hasSize) {
        options.width = ReadNumber("WIDTH", arguments[words]);
        options.height = ReadNumber("HEIGHT", arguments[words + 1]);
    }
    const std::unique_ptr<Window> window = Window::Open(options);
    if (!window) {
        std::fprintf(stderr, "There is no display.\n");
        return 1;
    }
    Fonts fonts = LoadFonts();
    Sprites sprites;
    AddSprites(sprites);
    Painter painter(window->Renderer(), &fonts);
    if (!measure) {
        window->BeginFrame();
        painter.Begin(window->Screen());
        Sheet{painter, fonts, sprites}.Draw();
        // The order counts: Flush hands over what the painter still holds, Capture takes the
        // finished picture, and Present comes last, as SDL does not promise the frame's content
        // after it.
        painter.Flush();
        // Stays false unless the picture arrives and is written, so any failure on the way ends
        // the program with 1.
        bool isWritten = false;
        window->Capture([&](const Bitmap& image) { isWritten = image.WritePng(arguments[1]); });
        std::printf("%s, %d draws\n", window->Renderer().Name().c_str(), window->Renderer().Draws());
        window->Present();
        return isWritten ? 0 : 1;
    }

    for (const float size : {60.0f, 2.0f}) Measure(*window, painter, sprites, size);
    return 0;
}
