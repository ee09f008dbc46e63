/*
 * Recognises heroes by the names of their figures and draws their heads and shoulders as an SVG in
 * a round frame. The last digit of the name decides both the name of the picture and its colours.
 * DrawAvatar works out where the head is in the resting pose, then moves and scales the whole
 * portrait so that the head sits at a fixed spot.
 */
#include "compiler/HeroAvatar.h"

#include "compiler/FigurePortrait.h"
#include "engine/anim/SkeletonRig.h"

#include <array>
#include <fmt/format.h>

namespace content
{
namespace
{

constexpr std::string_view Heroes = "1990"; // figures 19901 to 19909

struct Backdrop
{
    const char *top, *bottom;
};
// Sets off the figure's own colours.
constexpr std::array<Backdrop, 9> Backdrops = {{
    {"#8fe3d0", "#2f9c93"}, // Kaya
    {"#ffe08a", "#e0952f"}, // Bront
    {"#c7a2f2", "#7448b8"}, // Nefra
    {"#ffb98a", "#d3592f"}, // Titan Orm
    {"#9fd2ff", "#3f78c9"}, // Aurel
    {"#ffe98f", "#d9a427"}, // Zeph
    {"#bfe58a", "#5d9a3a"}, // Grom
    {"#9fe0f2", "#3a93b8"}, // Lio
    {"#ff9f94", "#b83a3a"}, // Vex
}};

} // namespace

std::string AvatarName(std::string_view figure)
{
    // Exactly one character may follow the prefix: '19903' gives 'equipment/Hero-avatar003'.
    const bool isHero = figure.size() == Heroes.size() + 1 && figure.starts_with(Heroes);
    return isHero ? fmt::format("equipment/Hero-avatar00{}", figure.back()) : "";
}

std::string DrawAvatar(const FigureBook& book, const engine::SkeletonRig& rig, const Figure& armed)
{
    // A copy, so that the figure in the book keeps its weapons.
    Figure hero = armed;
    for (const char* weapon : {"weapon", "offhand", "shield"})
        hero.skins.at("").erase(weapon);

    engine::SkeletonPose pose = rig.Rest();
    // The figure's own bones change the pose before the places are worked out, so the size of the
    // head below is his own.
    rig.Adjust(pose, hero.bones);
    std::vector<engine::BonePlace> places(rig.Bones().size());
    rig.Place(pose, places);
    const engine::BonePlace& head = places[engine::FindNamed(rig.Bones(), "head")];

    // Whatever his size, the head fills the frame; hats and hair may look out of its upper edge.
    constexpr double HeadWide = 0.66, NeckAt = 106;
    // A head of scale 1 is zoomed by 0.66 and one of 1.5 by 0.44, which makes both equally large.
    const double zoom = HeadWide / head.x.Length();
    const Backdrop& colours = Backdrops[hero.name.back() - '1'];
    // World units become 100 drawing units, and y changes its sign because SVG counts downwards.
    // The lower half of the ring is drawn once more after the figure, so the shoulders end behind
    // it.
    return fmt::format(R"svg(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 144 144">
<defs>
<linearGradient id="back" x1="0" y1="0" x2="0" y2="1">
  <stop offset="0" stop-color="{}"/><stop offset="1" stop-color="{}"/></linearGradient>
<linearGradient id="gold" gradientUnits="userSpaceOnUse" x1="0" y1="10" x2="0" y2="134">
  <stop offset="0" stop-color="#ffe77a"/><stop offset="1" stop-color="#f0a822"/></linearGradient>
<clipPath id="inside"><path d="M0 0H144V72H132A60 60 0 0 1 12 72H0Z"/></clipPath>
</defs>
<circle cx="72" cy="72" r="62" fill="url(#back)"/>
<circle cx="72" cy="72" r="62" fill="none" stroke="#3b2417" stroke-width="14"/>
<circle cx="72" cy="72" r="62" fill="none" stroke="url(#gold)" stroke-width="6"/>
<g clip-path="url(#inside)"><g transform="translate(72 {}) scale({:.3f}) translate({:.1f} {:.1f})">{}</g></g>
<path d="M10 72A62 62 0 0 0 134 72" fill="none" stroke="#3b2417" stroke-width="14"/>
<path d="M10 72A62 62 0 0 0 134 72" fill="none" stroke="url(#gold)" stroke-width="6"/>
</svg>)svg",
                       colours.top, colours.bottom, NeckAt, zoom, -head.origin.x * 100, head.origin.y * 100,
                       Portrait(book, rig, hero));
}

} // namespace content
