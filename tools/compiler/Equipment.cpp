#include "compiler/Equipment.h"

#include "compiler/Drawing.h"
#include "compiler/FigurePortrait.h"
#include "engine/anim/SkeletonRig.h"

#include <cmath>
#include <fmt/format.h>
#include <numbers>

namespace content
{
namespace
{

// Hats and weapons are drawn as large as their wearers need them. Here the thing fills the frame, as far as its pose
// wants it to: clothes leave room for their sleeves.
void FillFrame(const FigureBook& book, Figure& item)
{
    constexpr double Frame = 126, Largest = 1.35;
    const Drawing thing = ReadDrawing(book.Draw(item.skins.at("").at("thing")));
    nlohmann::ordered_json& bone = *item.bones.emplace("thing", nlohmann::ordered_json::object()).first;
    const double turn = bone.value("turn", 0.0) * std::numbers::pi / 180, cosine = std::cos(turn),
                 sine = std::sin(turn);
    const double wide = thing.width * std::abs(cosine) + thing.height * std::abs(sine);
    const double tall = thing.width * std::abs(sine) + thing.height * std::abs(cosine);
    const double zoom = std::min({Frame / wide, Frame / tall, Largest}) * bone.value("tall", 1.0);
    const double x = thing.width / 2 - thing.pivot->at(0), y = thing.height / 2 - thing.pivot->at(1);
    bone["wide"] = bone["tall"] = zoom;
    bone["x"] = bone.value("x", 0.0) - (x * cosine - y * sine) * zoom / 100;
    bone["y"] = bone.value("y", 0.0) - (x * sine + y * cosine) * zoom / 100;
}

} // namespace

std::string DrawEquipment(const FigureBook& book, const engine::SkeletonRig& rig, const Figure& item)
{
    Figure fitting = item;
    FillFrame(book, fitting);
    return fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"-72 -72 144 144\">{}</svg>",
                       Portrait(book, rig, fitting));
}

} // namespace content
