/*
 * Renders the pictures of a group, lays them out on texture pages, writes these as PNG and returns
 * a JSON index of where each sprite lies. PackAtlas runs one Atlas, which draws into m_Pieces,
 * places them on m_Pages, writes the pages in parallel and then lists both. Placing needs the
 * rendered sizes, and pages keep pointers into m_Pieces, so that vector must not change its size
 * once placing has begun. A drawing that fails is reported to the Job and left out, while the rest
 * goes on. SplitByAge divides a group into smaller ones by the numbers in the pictures' names.
 */
#include "compiler/Atlas.h"

#include "compiler/Age.h"
#include "compiler/Drawing.h"
#include "compiler/Files.h"
#include "compiler/Image.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <map>
#include <nlohmann/json.hpp>
#include <numeric>
#include <optional>
#include <ranges>

namespace content
{
namespace
{

using Json = nlohmann::ordered_json;

// Neighbours on a page lie 4 pixels apart, as each brings its own padding. Bleed also takes its
// number of rounds from here.
constexpr int Padding = 2; // on each side, for smooth scaling

// The picture belongs to the group, which must outlive the piece. On a page of its own x and y
// stay 0.
struct Piece
{
    const AtlasGroup::Picture* picture = nullptr;
    Drawing drawing;
    Rendering rendering;
    int page = 0, x = 0, y = 0; // of the drawn part
};

// Knows all free rectangles of a page, which overlap each other, and puts each new piece where it ends highest up.
class Packer
{
public:
    // Begins with a single free area of the greatest height allowed. How much of it is really used
    // is told by Height().
    explicit Packer(int width) : m_Free{{0, 0, width, LargestPage}}, m_Width(width) {}

    // Picks the fitting area with the smallest top, then the smallest left, and uses its upper
    // left corner: top 0, left 50 beats top 10, left 0. If nothing fits it returns false and
    // leaves x and y untouched.
    bool Place(int width, int height, int& x, int& y)
    {
        const Area* best = nullptr;
        for (const Area& area : m_Free)
            if (area.right - area.left >= width && area.bottom - area.top >= height &&
                (!best || std::pair(area.top, area.left) < std::pair(best->top, best->left)))
                best = &area;
        if (!best)
            return false;
        // The corner is read before Take changes m_Free, after which best no longer points to a
        // valid area.
        x = best->left;
        y = best->top;
        Take({x, y, x + width, y + height});
        m_Height = std::max(m_Height, y + height);
        return true;
    }

    int Width() const { return m_Width; }
    int Height() const { return m_Height; }

private:
    // Right and bottom lie just outside, so the width is right - left and areas that share only an
    // edge do not overlap.
    struct Area
    {
        int left, top, right, bottom;

        bool Contains(const Area& o) const
        {
            return left <= o.left && top <= o.top && right >= o.right && bottom >= o.bottom;
        }
    };

    // Replaces each free area that the piece touches by up to four strips around it, each as long
    // as the area allows. Taking 30 x 20 from the corner of a 100 x 100 area leaves the strip from
    // x = 30 at full height and the strip from y = 20 at full width.
    void Take(Area taken)
    {
        // Collected apart, because m_Free must not grow while erase_if goes through it.
        std::vector<Area> rests;
        std::erase_if(m_Free, [&](const Area& area) {
            if (taken.left >= area.right || taken.right <= area.left || taken.top >= area.bottom ||
                taken.bottom <= area.top)
                return false;
            if (taken.left > area.left)
                rests.push_back({area.left, area.top, taken.left, area.bottom});
            if (taken.right < area.right)
                rests.push_back({taken.right, area.top, area.right, area.bottom});
            if (taken.top > area.top)
                rests.push_back({area.left, area.top, area.right, taken.top});
            if (taken.bottom < area.bottom)
                rests.push_back({area.left, taken.bottom, area.right, area.bottom});
            return true;
        });
        for (const Area& rest : rests) {
            // Keeps the rule that no free area lies within another: a rest inside an existing area
            // is dropped, and areas inside the rest are removed. Otherwise the list would fill up
            // with useless strips.
            if (std::ranges::any_of(m_Free, [&](const Area& area) { return area.Contains(rest); }))
                continue;
            std::erase_if(m_Free, [&](const Area& area) { return rest.Contains(area); });
            m_Free.push_back(rest);
        }
    }

    std::vector<Area> m_Free;
    int m_Width, m_Height = 0;
};

uint8_t Luminance(Pixel pixel)
{
    // The weights add up to 256, so the shift brings the sum back to 0 to 255 and white stays 255.
    return static_cast<uint8_t>((pixel.r * 54 + pixel.g * 183 + pixel.b * 19) >> 8);
}

// For flashes. Dark outlines take little of it, so that somebody who is hit stays a figure and does not turn to fog.
Pixel White(Pixel pixel)
{
    // Pixels up to a luminance of 40 keep 60/255 of their alpha, since (40 - 20) * 3 = 60, and
    // from 105 on they keep all of it.
    const int share = std::clamp((Luminance(pixel) - 20) * 3, 60, 255);
    return {255, 255, 255, static_cast<uint8_t>(pixel.a * share / 255)};
}

Pixel Grey(Pixel pixel)
{
    const uint8_t shade = Luminance(pixel);
    return {shade, shade, shade, pixel.a};
}

// The drawn part with its padding. Where the drawing reaches the picture's own edge, the edge is repeated, so that
// pictures laid side by side show no seam.
Image Padded(const Rendering& drawn)
{
    const Image image = DecodePng(drawn.png);
    // A side is cut if the drawn part touches it: in a picture 100 wide, a part with left 60 and
    // width 40 is cut on the right.
    const bool leftCut = drawn.left == 0, topCut = drawn.top == 0;
    const bool rightCut = drawn.left + drawn.width == drawn.pictureWidth;
    const bool bottomCut = drawn.top + drawn.height == drawn.pictureHeight;
    Image padded(image.width + 2 * Padding, image.height + 2 * Padding);
    for (int y = 0; y < padded.height; ++y) {
        for (int x = 0; x < padded.width; ++x) {
            const int fromX = x - Padding, fromY = y - Padding;
            // Padding beside an uncut side is left empty. A corner is filled only if both of its
            // sides are cut.
            if ((fromX < 0 && !leftCut) || (fromX >= image.width && !rightCut) || (fromY < 0 && !topCut) ||
                (fromY >= image.height && !bottomCut))
                continue;
            padded.At(x, y) = image.At(std::clamp(fromX, 0, image.width - 1), std::clamp(fromY, 0, image.height - 1));
        }
    }
    return padded;
}

// Gives transparent pixels the colour of their neighbours; scaling would mix in black otherwise.
void Bleed(Image& image)
{
    std::vector<bool> known(image.pixels.size());
    for (size_t i = 0; i < known.size(); ++i)
        known[i] = image.pixels[i].a > 0;
    // Colour moves on by one pixel in each round, so this many rounds reach the outer edge of the
    // padding.
    for (int round = 0; round < Padding; ++round) {
        // Only pixels known before the round give colour. With the current state, a colour would
        // run on to the right and downwards within a single round.
        const std::vector<bool> before = known;
        for (int y = 0; y < image.height; ++y) {
            for (int x = 0; x < image.width; ++x) {
                if (before[static_cast<size_t>(y) * image.width + x])
                    continue;
                int r = 0, g = 0, b = 0, count = 0;
                for (int nearY = std::max(y - 1, 0); nearY <= std::min(y + 1, image.height - 1); ++nearY) {
                    for (int nearX = std::max(x - 1, 0); nearX <= std::min(x + 1, image.width - 1); ++nearX) {
                        if (!before[static_cast<size_t>(nearY) * image.width + nearX])
                            continue;
                        const Pixel near = image.At(nearX, nearY);
                        r += near.r, g += near.g, b += near.b, ++count;
                    }
                }
                if (count == 0)
                    continue;
                // Alpha stays 0, so the visible shape does not change and only scaling sees the
                // colour.
                image.At(x, y) = {static_cast<uint8_t>(r / count), static_cast<uint8_t>(g / count),
                                  static_cast<uint8_t>(b / count), 0};
                known[static_cast<size_t>(y) * image.width + x] = true;
            }
        }
    }
}

// Serves for one run and holds references to the job and the group, so both must outlive it.
class Atlas
{
public:
    Atlas(Job& job, const AtlasGroup& group) : m_Job(job), m_Group(group) {}

    Json Pack()
    {
        Draw();
        if (m_Group.alone)
            PlaceAlone();
        else
            PlaceTogether();
        // Pages can be written side by side because WritePage changes no member and each call has
        // a page of its own.
        m_Job.Parallel(m_Pages.size(), [&](size_t page) { WritePage(page); });
        return Index();
    }

private:
    // The pieces point into m_Pieces and are not owned here. Both ways of placing put at least one
    // on each page.
    struct Page
    {
        std::string asset;
        int width, height;
        std::vector<const Piece*> pieces;
    };

    void Draw()
    {
        // Each task fills only its own slot, so no lock is needed and the pieces keep the order of
        // the group, whichever is finished first. A slot stays empty if its drawing failed.
        std::vector<std::optional<Piece>> pieces(m_Group.pictures.size());
        m_Job.Parallel(pieces.size(), [&](size_t i) {
            const AtlasGroup::Picture& picture = m_Group.pictures[i];
            try {
                // Text that comes with the picture goes before its file, which is then used only
                // to name the place of an error.
                Piece piece{&picture, ReadDrawing(picture.svg.empty() ? ReadFile(picture.file) : picture.svg)};
                piece.rendering = Render(m_Job, piece.drawing, m_Group.pixels);
                if (piece.rendering.width == 0)
                    throw DrawingError(0, "nothing is drawn");
                // Measured with padding and copies, as that is what has to fit. PlaceTogether
                // relies on this: a block larger than any page would be left over in every round,
                // and its loop would never end.
                if (!m_Group.alone && std::max(BlockWidth(piece), BlockHeight(piece)) > LargestPage)
                    throw DrawingError(0, "too large to share a texture; list it in a group that is `alone`");
                pieces[i] = std::move(piece);
            } catch (const DrawingError& error) {
                m_Job.Error(picture.file, error.line, error.what());
            }
        });
        for (std::optional<Piece>& piece : pieces)
            if (piece)
                m_Pieces.push_back(std::move(*piece));
    }

    void PlaceAlone()
    {
        for (Piece& piece : m_Pieces) {
            // Taken before the push, so it is the index that the new page gets.
            piece.page = static_cast<int>(m_Pages.size());
            const std::filesystem::path folder = std::filesystem::path(m_Group.asset).parent_path();
            // The picture's name takes the place of the last part of the asset: "ui/big" with the
            // picture "sky" gives "ui/sky.png". The outer padding is left off, but the one between
            // copies stays: 100 x 50 with one copy below needs a page of 100 x 104.
            m_Pages.push_back({(folder / piece.picture->name).string() + ".png",
                               BlockWidth(piece) - 2 * Padding,
                               BlockHeight(piece) - 2 * Padding,
                               {&piece}});
        }
    }

    void PlaceTogether()
    {
        // High ones first leaves the fewest holes.
        std::vector<Piece*> order;
        // Sorting pointers leaves m_Pieces in the order of the group, which is also the order of
        // the index.
        for (Piece& piece : m_Pieces)
            order.push_back(&piece);
        // Stable, so that blocks of equal height keep their order and the same input gives the
        // same pages.
        std::ranges::stable_sort(order, std::ranges::greater(),
                                 [&](const Piece* piece) { return BlockHeight(*piece); });

        // Each round fills one page and passes on what did not fit. The first block of a round
        // always finds room, since the page is at least as wide as the widest one, and so the
        // rounds come to an end.
        while (!order.empty()) {
            double area = 0;
            int widest = 0;
            for (const Piece* piece : order) {
                area += static_cast<double>(BlockWidth(*piece)) * BlockHeight(*piece);
                widest = std::max(widest, BlockWidth(*piece));
            }
            // Aims at a square with 5% to spare: blocks of 10000 pixels in total give the root of
            // 10500, a width of 102. The widest block can raise this, and LargestPage limits it.
            Packer packer(std::min(LargestPage, std::max(widest, static_cast<int>(std::sqrt(area * 1.05)))));
            const int page = static_cast<int>(m_Pages.size());
            std::vector<Piece*> left;
            std::vector<const Piece*> placed;
            for (Piece* piece : order) {
                if (packer.Place(BlockWidth(*piece), BlockHeight(*piece), piece->x, piece->y)) {
                    piece->page = page;
                    // Place returns the corner of the block; from here on x and y mean the drawn
                    // part inside its padding.
                    piece->x += Padding;
                    piece->y += Padding;
                    placed.push_back(piece);
                } else
                    left.push_back(piece);
            }
            // The height is only what the blocks reached, not the full height that the packer
            // started with.
            m_Pages.push_back(
                {fmt::format("{}-{}.png", m_Group.asset, page), packer.Width(), packer.Height(), std::move(placed)});
            order = std::move(left);
        }
    }

    // The copies follow the picture to the right, or below a wide one.
    bool CopiesBelow(const Piece& piece) const { return piece.rendering.width > piece.rendering.height; }
    int Copies(const Piece& piece) const { return piece.picture->copies ? 1 + m_Group.copies : 1; } // with itself
    // Each copy brings its own padding. A picture of 30 x 50 with two copies makes a block 3 * 34
    // = 102 wide and 54 high.
    int BlockWidth(const Piece& piece) const
    {
        return (piece.rendering.width + 2 * Padding) * (CopiesBelow(piece) ? 1 : Copies(piece));
    }
    int BlockHeight(const Piece& piece) const
    {
        return (piece.rendering.height + 2 * Padding) * (CopiesBelow(piece) ? Copies(piece) : 1);
    }
    // Copy 0 is the picture itself. The step is its size plus the padding on both sides, as in the
    // block's measures.
    std::array<int, 2> CopyPlace(const Piece& piece, int copy) const
    {
        return CopiesBelow(piece) ? std::array{piece.x, piece.y + copy * (piece.rendering.height + 2 * Padding)}
                                  : std::array{piece.x + copy * (piece.rendering.width + 2 * Padding), piece.y};
    }

    void WritePage(size_t number) const
    {
        const Page& page = m_Pages[number];
        // Describes the page to Cached by size, opacity, the digests of the drawings, their places
        // and their copies. How pixels are painted does not show in it, so after a change to Bleed
        // or White, for example, this text has to change too, or an earlier page may be used
        // again.
        std::string input =
            fmt::format("page 3, {} x {}{}\n", page.width, page.height, m_Group.opaque ? ", opaque" : "");
        for (const Piece* piece : page.pieces)
            input += fmt::format("{} {} {} {}\n", piece->rendering.digest, piece->x, piece->y, Copies(*piece));
        try {
            m_Job.Write(page.asset, m_Job.Cached(input, [&] {
                Image image(page.width, page.height);
                for (const Piece* piece : page.pieces)
                    Paint(image, *piece);
                return EncodePng(image);
            }));
        } catch (const DrawingError& error) {
            m_Job.Error(page.pieces.front()->picture->file, error.line, error.what());
        }
    }

    void RefuseHoles(const Image& padded) const
    {
        // The padding is searched as well, so this has to run on the padded image and not on the
        // page.
        const auto hole = std::ranges::find_if(padded.pixels, [](Pixel pixel) { return pixel.a < 255; });
        if (hole == padded.pixels.end())
            return;
        const auto at = static_cast<int>(hole - padded.pixels.begin());
        // Turns a pixel of the padded image into units of the drawing: with 2 pixels to a unit,
        // pixel 42 is (42 - 2) / 2 = 20. A hole in the left or upper padding is reported as 0.
        const auto unit = [this](int pixel) { return std::lround(std::max(pixel - Padding, 0) / m_Group.pixels); };
        throw DrawingError(0, fmt::format("one sees through it at ({}, {}), and nothing lies behind",
                                          unit(at % padded.width), unit(at / padded.width)));
    }

    void Paint(Image& page, const Piece& piece) const
    {
        Image padded = Padded(piece.rendering);
        if (m_Group.opaque)
            RefuseHoles(padded);
        // Done once for all copies, as White and Grey below are made from the result and take over
        // its alpha of 0.
        Bleed(padded);
        for (int copy = 0; copy < Copies(piece); ++copy) {
            const auto [left, top] = CopyPlace(piece, copy);
            for (int y = 0; y < padded.height; ++y) {
                for (int x = 0; x < padded.width; ++x) {
                    // The place is that of the drawn part, so the padding begins before it;
                    // without the step back each picture would sit 2 pixels off its entry in the
                    // index.
                    const int toX = left - Padding + x, toY = top - Padding + y;
                    if (toX < 0 || toY < 0 || toX >= page.width || toY >= page.height)
                        continue; // a picture on a page of its own needs no padding
                    const Pixel from = padded.At(x, y);
                    // Every copy after the white one is grey.
                    page.At(toX, toY) = copy == 0 ? from : copy == 1 ? White(from) : Grey(from);
                }
            }
        }
    }

    // Three decimals say more than a screen can show.
    static Json Number(double value)
    {
        // 1.23456 becomes 1.235, and what is whole after rounding is written as an integer, 3 and
        // not 3.0.
        const double rounded = std::round(value * 1000) / 1000;
        if (rounded == std::floor(rounded))
            return static_cast<int64_t>(rounded);
        return rounded;
    }
    template <class Numbers>
    static Json List(const Numbers& values)
    {
        Json list = Json::array();
        for (const double value : values)
            list.push_back(Number(value));
        return list;
    }

    Json Index() const
    {
        Json index = {{"pages", Json::array()}, {"sprites", Json::object()}};
        for (const Page& page : m_Pages) {
            index["pages"].push_back({{"file", page.asset}, {"size", {page.width, page.height}}});
            // Marks are written only where they hold, so a reader has to take an absent one for
            // false. The same goes for the pivot and border of sprites.
            if (m_Group.alone || m_Group.whileShown)
                index["pages"].back()["alone"] = true;
            if (m_Group.ofAge)
                index["pages"].back()["age"] = true;
        }
        for (const Piece& piece : m_Pieces) {
            const Drawing& drawing = piece.drawing;
            const Rendering& drawn = piece.rendering;
            const double unit = 1 / m_Group.pixels;
            // The name is the key, so names must differ within a group.
            Json& sprite = index["sprites"][piece.picture->name];
            sprite["page"] = piece.page;
            sprite["at"] = {piece.x, piece.y, drawn.width, drawn.height};
            sprite["size"] = List(std::array{drawing.width, drawing.height});
            // Pixels count from the top, the crop from the bottom, in units of the drawing. With a
            // height of 100, 2 pixels to a unit, top 20 and 60 rows drawn, the lower edge is at
            // 100 - 80 / 2 = 60.
            sprite["crop"] = List(std::array{drawn.left * unit, drawing.height - (drawn.top + drawn.height) * unit,
                                             drawn.width * unit, drawn.height * unit});
            if (drawing.pivot)
                sprite["pivot"] = List(*drawing.pivot);
            if (drawing.border)
                sprite["border"] = List(*drawing.border);
            // Only the corner is stored, as a copy has the same size as the picture in "at".
            for (int copy = 1; copy < Copies(piece); ++copy)
                sprite[copy == 1 ? "white" : "grey"] = CopyPlace(piece, copy);
        }
        return index;
    }

    Job& m_Job;
    const AtlasGroup& m_Group;
    std::vector<Piece> m_Pieces;
    std::vector<Page> m_Pages;
};

} // namespace

// Groups come out by rising age, with 0 first, and pictures keep their order within each. The
// asset "units" becomes "units/3" for age 3 and stays "units" for age 0. A group without pictures
// gives an empty list.
std::vector<AtlasGroup> SplitByAge(const AtlasGroup& group)
{
    std::map<int, AtlasGroup> ages;
    for (const AtlasGroup::Picture& picture : group.pictures) {
        const int age = AgeOf(picture.name);
        AtlasGroup& own = ages[age];
        // Empty pictures mean that this age has just been created by the lookup, since every pass
        // adds one below. It then takes over all settings of the group, but not its pictures.
        if (own.pictures.empty()) {
            own = group;
            own.pictures.clear();
            own.ofAge = age > 0;
            if (own.ofAge)
                own.asset += fmt::format("/{}", age);
        }
        own.pictures.push_back(picture);
    }
    const auto groups = std::views::values(ages);
    return {groups.begin(), groups.end()};
}

Json PackAtlas(Job& job, const AtlasGroup& group)
{
    return Atlas(job, group).Pack();
}

} // namespace content
