/*
 * Lays out the pictures whose names begin with a prefix in rows, then paints them from their pages
 * onto one image and saves it as PNG. The layout comes first, because the height of the sheet is
 * known only when the last row is. Painting then goes page by page and not cell by cell, so that a
 * page is read and converted once, however many cells show a part of it.
 */
#include "tools/packer/ContactSheet.h"

#include "engine/Content/Pack.h"
#include "engine/Content/Palette.h"
#include "engine/Content/Pictures.h"

#include <cairo.h>

namespace Packing {

namespace {

constexpr int SheetWidth = 1400, Gap = 16, LabelHeight = 18;

struct Cell {
    const Engine::Picture* picture;
    double scale;
    int x, y;
};

// The page's pixels are straight, cairo wants them multiplied.
uint32_t Multiplied(uint32_t pixel) {
    const uint32_t alpha = pixel >> 24;
    // Adding 127 rounds to the nearest: in 0x80FF0000 alpha is 128, red becomes (255 * 128 + 127)
    // / 255 = 128, and the answer is 0x80800000.
    const auto part = [&](int shift) { return ((pixel >> shift & 0xFF) * alpha + 127) / 255 << shift; };
    return alpha << 24 | part(16) | part(8) | part(0);
}

}

bool DrawContactSheet(const std::string& packFolder, std::string prefix, const std::string& png) {
    const Engine::Pack pack(packFolder);
    const Engine::Pictures pictures(pack);
    const Engine::Palette palette(pack.Read("palette.json").value_or("{}"));
    double most = SheetWidth - 2 * Gap, largest = 1;
    // Without "@" nothing is drawn above its own size; with it, small pictures may grow up to
    // eight times. "Pieces@64" leaves the prefix "Pieces", and a picture of 16 by 8 gets the scale
    // 64 / 16 = 4.
    if (const size_t at = prefix.find('@'); at != prefix.npos) {
        most = std::atof(prefix.c_str() + at + 1);
        prefix.resize(at);
        largest = 8;
    }
    std::vector<Cell> cells;
    int x = Gap, y = Gap, rowHeight = 0;
    for (const Engine::Picture& picture : pictures.All()) {
        if (!picture.name.starts_with(prefix)) continue;
        const double scale = std::min(largest, most / std::max(picture.fullWidth, picture.fullHeight));
        // At least 90 wide, so that a tiny picture still has room for its name.
        const int width = std::max(90, int(picture.fullWidth * scale)),
                  height = int(picture.fullHeight * scale) + LabelHeight;
        if (x + width > SheetWidth) x = Gap, y += rowHeight + Gap, rowHeight = 0;
        cells.push_back({&picture, scale, x, y});
        x += width + Gap;
        rowHeight = std::max(rowHeight, height);
    }
    if (cells.empty()) {
        std::fprintf(stderr, "packer: no packed picture begins with \"%s\"\n", prefix.c_str());
        return false;
    }

    cairo_surface_t* sheet = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, SheetWidth, y + rowHeight + Gap);
    cairo_t* cairo = cairo_create(sheet);
    const Engine::Color back = palette.Find("board").value_or(Engine::Color(0.5f, 0.5f, 0.5f));
    cairo_set_source_rgb(cairo, back.r, back.g, back.b);
    cairo_paint(cairo);
    for (size_t number = 0; number < pictures.Pages().size(); number++) {
        const bool used = std::any_of(cells.begin(), cells.end(), [&](const Cell& c) {
            return c.picture->places[0].page == int(number);
        });
        auto page = used ? Engine::Pictures::ReadPage(pack, pictures.Pages()[number]) : std::nullopt;
        if (!page) continue;
        std::transform(page->pixels.get(), page->pixels.get() + page->width * page->height,
                       page->pixels.get(), Multiplied);
        // The surface borrows the pixels of the page, so it is finished and destroyed before the
        // page goes at the end of this round.
        cairo_surface_t* surface = cairo_image_surface_create_for_data(
            reinterpret_cast<unsigned char*>(page->pixels.get()), CAIRO_FORMAT_ARGB32, page->width,
            page->height, page->width * 4);
        for (const Cell& cell : cells) {
            const Engine::Picture& p = *cell.picture;
            if (p.places[0].page != int(number)) continue;
            cairo_save(cairo);
            cairo_translate(cairo, cell.x, cell.y);
            cairo_scale(cairo, cell.scale, cell.scale);
            // The clip keeps out the neighbours on a shared page.
            cairo_rectangle(cairo, p.offsetX, p.offsetY, p.width, p.height);
            cairo_clip(cairo);
            // Moves the whole page so that the picture's corner meets its offset: with a place at
            // 100 and an offset of 3, the page starts at -97.
            cairo_set_source_surface(cairo, surface, p.offsetX - p.places[0].x, p.offsetY - p.places[0].y);
            cairo_pattern_set_filter(cairo_get_source(cairo), CAIRO_FILTER_GOOD);
            cairo_paint(cairo);
            cairo_restore(cairo);
            cairo_set_source_rgb(cairo, 1, 1, 1);
            cairo_set_font_size(cairo, 11);
            cairo_move_to(cairo, cell.x, cell.y + p.fullHeight * cell.scale + 13);
            cairo_show_text(cairo, p.name.substr(p.name.find('/') + 1).c_str());
        }
        cairo_surface_finish(surface);
        cairo_surface_destroy(surface);
    }
    const bool written = cairo_surface_write_to_png(sheet, png.c_str()) == CAIRO_STATUS_SUCCESS;
    cairo_destroy(cairo);
    cairo_surface_destroy(sheet);
    return written;
}

}
