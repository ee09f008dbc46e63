// Shows figures without a battle: how they stand in all their skins, the moments of a movement, or only their outlines.

#include "compiler/Build.h"
#include "compiler/Drawing.h"
#include "compiler/FigureBook.h"
#include "compiler/FigurePortrait.h"
#include "compiler/Files.h"
#include "compiler/Image.h"
#include "engine/anim/SkeletonRig.h"

#include <algorithm>
#include <fmt/format.h>
#include <iostream>

namespace
{

// In units of the SVG: a row is 430 high, and feet stand 300 below its top.
constexpr int Moments = 12, SoldiersOfHome = 3;
constexpr double Wide = 340, High = 430, Ground = 300, Pixels = 0.5;

// A step gets nothing but the job, so main leaves its arguments here before it calls Build.
std::string s_Picture, s_Movement;
std::vector<std::string> s_Names; // or how they begin

bool IsWanted(const content::Figure& figure)
{
    const auto begins = [&](const std::string& name) { return figure.name.starts_with(name); };
    return s_Names.empty() || std::ranges::any_of(s_Names, begins);
}

// Collects figures as SVG text and grows to fit them; nothing is drawn until Write. It keeps a
// reference to the book, which must outlive it.
class Sheet
{
public:
    explicit Sheet(const content::FigureBook& book) : m_Book(book) {}

    // With his feet on the ground of a row. `x` is the middle of his body.
    void Add(content::Figure figure, double x, int row, const std::string& skin = "", float time = 0)
    {
        // Scaling comes after the move to the ground, so a smaller giant still stands on the same
        // line as the others.
        const double zoom = figure.rig == "giant" ? 0.55 : 1;
        const engine::SkeletonRig rig(m_Book.Rigs().at(figure.rig));
        figure.name += fmt::format("-{}", ++m_Count); // two of a kind share no gradients
        m_Figures += fmt::format("<g transform=\"translate({} {}) scale({})\">{}</g>", x, High * row + Ground, zoom,
                                 Portrait(m_Book, rig, figure, skin, s_Movement, time));
        // Callers with columns put the middle at 0.45 of a cell, so 0.55 more reaches its right
        // edge: 153 + 187 = 340 for the first.
        m_Width = std::max(m_Width, x + Wide * 0.55);
        m_Height = std::max(m_Height, High * (row + 1));
    }

    void Write(std::string_view ground, std::string_view filter = "") const
    {
        // The filter sets red, green and blue to 0 and keeps alpha, which leaves a black shape. It
        // works only where `filter` refers to it.
        const std::string svg = fmt::format(
            "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {} {}\">"
            "<filter id=\"black\"><feColorMatrix values=\"0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 1 0\"/></filter>"
            "<rect width=\"100%\" height=\"100%\" fill=\"{}\"/><g {}>{}</g></svg>",
            m_Width, m_Height, ground, filter, m_Figures);
        content::WriteFile(s_Picture, content::EncodePng(content::Draw(svg, m_Width, m_Height, Pixels)));
    }

private:
    const content::FigureBook& m_Book;
    std::string m_Figures;
    double m_Width = 0, m_Height = 0;
    int m_Count = 0;
};

// An age a row, a home beside the other. So the player sees an enemy: the skin takes his colours away.
void DrawOutlines(const content::FigureBook& book)
{
    Sheet sheet(book);
    std::string age;
    int row = -1, count = 0;
    double x = 0;
    for (content::Figure figure : book.Figures()) {
        if (!IsWanted(figure))
            continue;
        // `exchange` stores the new first three letters and returns the old ones. `age` starts
        // empty, so the first figure moves `row` from -1 to 0. Figures of one age must follow each
        // other in the book, or the age gets a second row.
        if (figure.name.substr(0, 3) != std::exchange(age, figure.name.substr(0, 3))) {
            ++row;
            x = count = 0;
        }
        // Room is left before and after the middle, by the width of the ground bone. At size 1 the
        // middles are 120, 340 and 560; then 60 more part the homes, and the fourth stands at 840.
        const double size = figure.bones.contains("ground") ? figure.bones["ground"].value("wide", 1.0) : 1;
        x += 120 * size;
        // The filter would blacken the shadow as well and spoil the outline. The loop takes each
        // figure by value, so the book keeps its shadow.
        figure.skins.at("").erase("shadow");
        sheet.Add(figure, x, row);
        x += 100 * size + (++count % SoldiersOfHome == 0 ? 60 : 0);
    }
    sheet.Write("#ffffff", "filter=\"url(#black)\"");
}

void DrawMovement(const content::FigureBook& book)
{
    Sheet sheet(book);
    int row = 0;
    for (const content::Figure& figure : book.Figures()) {
        const engine::SkeletonRig rig(book.Rigs().at(figure.rig));
        // A figure may name another clip for this movement; otherwise the movement's own name is
        // looked up. Without a clip the figure is left out and takes no row.
        const engine::SkeletonClip* clip = rig.FindClip(figure.clips.value(s_Movement, s_Movement));
        if (!clip || !IsWanted(figure))
            continue;
        // The end of a loop is its beginning again, so its last moment stops one step short: a
        // loop of 1.2 seconds is shown from 0 to 1.1. Other clips divide by 11, so the last moment
        // is their very end.
        const float steps = static_cast<float>(clip->Loops() ? Moments : Moments - 1);
        for (int i = 0; i < Moments; ++i)
            sheet.Add(figure, Wide * (i + 0.45), row, "", clip->Length() * static_cast<float>(i) / steps);
        ++row;
    }
    sheet.Write("#dfe7d3");
}

// A home a row.
void DrawSkins(const content::FigureBook& book)
{
    Sheet sheet(book);
    int count = 0, column = 0;
    for (const content::Figure& figure : book.Figures()) {
        if (!IsWanted(figure))
            continue;
        // `count` counts wanted figures only, and `column` runs on through the skins of three of
        // them. The fourth, with `count` at 3, begins row 1 at column 0. A choice of names that
        // splits a home therefore mixes homes in a row.
        if (count % SoldiersOfHome == 0)
            column = 0;
        for (const auto& [skin, worn] : figure.skins)
            sheet.Add(figure, Wide * (column++ + 0.45), count / SoldiersOfHome, skin);
        ++count;
    }
    sheet.Write("#dfe7d3");
}

// Runs as the only step of the build. "-" means no movement, so that names of figures can still
// follow it.
void DrawSheet(content::Job& job)
{
    const content::FigureBook book(job);
    if (s_Movement == "outlines")
        DrawOutlines(book);
    else if (s_Movement.empty() || s_Movement == "-")
        DrawSkins(book);
    else
        DrawMovement(book);
}

} // namespace

int main(int count, char** arguments)
{
    if (count < 3) {
        std::cerr << "Usage: figure-sheet <content folder> <picture.png> [movement, outlines or -] [figure…]\n";
        return 2;
    }
    s_Picture = arguments[2];
    s_Movement = count > 3 ? arguments[3] : "";
    // With three arguments the range must be empty; starting at 4 would put its beginning behind
    // its end.
    s_Names.assign(arguments + std::min(count, 4), arguments + count);
    // The process number keeps two runs at once out of each other's folder.
    const auto scratch = std::filesystem::temp_directory_path() / fmt::format("figure-sheet-{}", getpid());
    // Build needs an output folder, but the picture goes straight to `s_Picture`, so the folder
    // can be thrown away afterwards.
    const bool done =
        content::Build(arguments[1], scratch, {{"figures", {"figures/**"}, DrawSheet}}, std::cout, std::cerr);
    std::filesystem::remove_all(scratch);
    return done ? 0 : 1;
}
