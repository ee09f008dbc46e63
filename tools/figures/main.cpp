// Shows figures without a battle: a row each, standing in all their skins, or the moments of a movement.

#include "compiler/Build.h"
#include "compiler/FigureBook.h"
#include "compiler/FigurePortrait.h"
#include "compiler/Files.h"
#include "compiler/Program.h"
#include "engine/anim/SkeletonRig.h"

#include <cmath>
#include <fmt/format.h>
#include <iostream>

namespace
{

constexpr int Moments = 12;
constexpr double Wide = 340, High = 430, Ground = 300, Pixels = 0.5;

std::string s_Picture, s_Movement;
std::vector<std::string> s_Names; // or how they begin

bool IsWanted(const content::Figure& figure)
{
    const auto begins = [&](const std::string& name) { return figure.name.starts_with(name); };
    return s_Names.empty() || std::ranges::any_of(s_Names, begins);
}

void DrawSheet(content::Job& job)
{
    const content::FigureBook book(job);
    std::string cells;
    int rows = 0, columns = 0;
    for (content::Figure figure : book.Figures()) {
        if (!IsWanted(figure))
            continue;
        const engine::SkeletonRig rig(book.Rigs().at(figure.rig));
        const engine::SkeletonClip* clip = rig.FindClip(figure.clips.value(s_Movement, s_Movement));
        const double zoom = figure.rig == "giant" ? 0.55 : 1;
        int column = 0;
        const auto add = [&](const std::string& skin, float time) {
            const std::string name = figure.name;
            figure.name = fmt::format("{}-{}", name, column); // two of a kind share no gradients
            cells += fmt::format("<g transform=\"translate({} {}) scale({})\">{}</g>", Wide * (column + 0.45),
                                 High * rows + Ground, zoom, Portrait(book, rig, figure, skin, s_Movement, time));
            figure.name = name;
            columns = std::max(columns, ++column);
        };
        if (clip)
            for (int i = 0; i < Moments; ++i)
                add("",
                    clip->Length() * static_cast<float>(i) / static_cast<float>(clip->Loops() ? Moments : Moments - 1));
        else
            for (const auto& [skin, worn] : figure.skins)
                add(skin, 0);
        ++rows;
    }
    const std::string svg = fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {} {}\">"
                                        "<rect width=\"100%\" height=\"100%\" fill=\"#e3c583\"/>{}</svg>",
                                        Wide * columns, High * rows, cells);
    content::WriteFile(s_Picture,
                       content::RunProgram({"rsvg-convert", "--unlimited", "--zoom", fmt::format("{}", Pixels)}, svg));
}

} // namespace

int main(int count, char** arguments)
{
    if (count < 3) {
        std::cerr << "Usage: figure-sheet <content folder> <picture.png> [movement or -] [figure…]\n";
        return 2;
    }
    s_Picture = arguments[2];
    s_Movement = count > 3 ? arguments[3] : "";
    s_Names.assign(arguments + std::min(count, 4), arguments + count);
    const auto scratch = std::filesystem::temp_directory_path() / fmt::format("figure-sheet-{}", getpid());
    const bool done =
        content::Build(arguments[1], scratch, {{"figures", {"figures/**"}, DrawSheet}}, std::cout, std::cerr);
    std::filesystem::remove_all(scratch);
    return done ? 0 : 1;
}
