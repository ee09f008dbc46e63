/*
 * Builds a still picture of a figure as SVG: the bones are placed for one moment of a movement,
 * and the drawing of each visible slot is put on its bone. The result is a row of groups without
 * an <svg> around them, which the caller has to add.
 */
#include "compiler/FigurePortrait.h"

#include "engine/anim/SkeletonRig.h"

#include <fmt/format.h>
#include <pugixml.hpp>
#include <sstream>

namespace content
{
namespace
{

// Two parts may call their gradients the same.
void Rename(pugi::xml_node parent, const std::string& prefix)
{
    // The names get a prefix where they are given and where they are used: "url(#" has five
    // characters, so "url(#glow)" becomes "url(#hat-glow)".
    for (pugi::xml_node node : parent.children()) {
        for (pugi::xml_attribute attribute : node.attributes()) {
            std::string value = attribute.value();
            if (attribute.name() == std::string_view("id"))
                value = prefix + value;
            else if (const size_t at = value.find("url(#"); at != value.npos)
                value.insert(at + 5, prefix);
            attribute = value.c_str();
        }
        Rename(node, prefix);
    }
}

pugi::xml_node FindPivot(pugi::xml_node drawing)
{
    return drawing.find_node(
        [](pugi::xml_node node) { return node.attribute("id").value() == std::string_view("pivot"); });
}

} // namespace

std::string Portrait(const FigureBook& book, const engine::SkeletonRig& rig, const Figure& figure,
                     const std::string& skin, const std::string& clipName, float time)
{
    engine::SkeletonPose pose = rig.Rest();
    rig.Adjust(pose, figure.bones);
    const std::string movement = figure.clips.value(clipName, clipName);
    const engine::SkeletonClip* clip = rig.FindClip(movement);
    // Without such a movement the figure stands in its adjusted rest pose, and `hidden` decides
    // what is seen.
    if (clip)
        clip->AddTo(pose, time, 1);
    std::vector<engine::BonePlace> places(rig.Bones().size());
    rig.Place(pose, places);

    const Figure::Skin& worn = figure.skins.at(skin);
    std::string result;
    // SVG paints in order, so later slots cover earlier ones.
    for (size_t i = 0; i < rig.Slots().size(); ++i) {
        const engine::SkeletonSlot& slot = rig.Slots()[i];
        const auto picture = worn.find(slot.name);
        const float alpha = clip ? clip->Alpha(i, time) : slot.hidden ? 0 : 1;
        if (picture == worn.end() || alpha <= 0)
            continue;

        pugi::xml_document document;
        document.load_string(book.Draw(picture->second).c_str());
        pugi::xml_node drawing = document.document_element();
        const engine::BonePlace& place = places[slot.bone];
        // The rig's y points up and SVG's down, hence the minus signs; one unit of the rig is 100
        // here. A quarter turn, x (0, 1) and y (-1, 0), at (0.5, 1.2) gives matrix(0 -1 1 0 50
        // -120).
        std::string transform = fmt::format("matrix({:.4f} {:.4f} {:.4f} {:.4f} {:.2f} {:.2f})", place.x.x, -place.x.y,
                                            -place.y.x, place.y.y, place.origin.x * 100, -place.origin.y * 100);
        // The pivot is moved onto the bone and removed, being a mark and not part of the drawing.
        // Without one the middle counts: "0 0 144 144" is shifted by -72 -72.
        if (pugi::xml_node pivot = FindPivot(drawing)) {
            const bool round = pivot.attribute("cx");
            transform += fmt::format(" translate({} {})", -pivot.attribute(round ? "cx" : "x").as_double(),
                                     -pivot.attribute(round ? "cy" : "y").as_double());
            pivot.parent().remove_child(pivot);
        } else {
            std::istringstream box(drawing.attribute("viewBox").value());
            double left = 0, top = 0, width = 0, height = 0;
            box >> left >> top >> width >> height;
            transform += fmt::format(" translate({} {})", -left - width / 2, -top - height / 2);
        }
        // Only now, since the prefix would also change the id that FindPivot looks for.
        Rename(drawing, fmt::format("{}-{}-", figure.name, slot.name));
        drawing.set_name("g");
        drawing.remove_attribute("viewBox");
        drawing.remove_attribute("xmlns");
        drawing.append_attribute("transform") = transform.c_str();
        if (alpha < 1)
            drawing.append_attribute("opacity") = alpha;

        struct Writer : pugi::xml_writer
        {
            std::string& text;
            explicit Writer(std::string& text) : text(text) {}
            void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
        } writer(result);
        drawing.print(writer, "", pugi::format_raw);
    }
    return result;
}

} // namespace content
