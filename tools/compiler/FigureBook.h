#pragma once

#include "compiler/Job.h"

#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace content
{

// A drawn part in the colours of its wearer. Only colours that the part really has are listed, so that figures share
// what looks the same on them.
struct FigurePicture
{
    std::string texture;                        // the folder of its name; see FigureTexture
    std::string part;                           // below figures/parts, without ending
    std::map<std::string, std::string> colours; // what to colour → name of the colour

    std::string Name() const; // "figures/hat/mop hair=black"
    auto operator<=>(const FigurePicture&) const = default;
};

// Where the pictures of a rig are packed. Units share one texture; what is apart has its own, without copies for
// flashes.
struct FigureTexture
{
    std::string name = "figures";
    double pixels = 0.6; // for each SVG unit. A phone shows 0.48, but large soldiers wear the same hats as small ones
    bool apart = false;
    bool whileShown = false; // given back as soon as nobody shows it any more
    int age = 0;             // of its wearers: given back when the player leaves it
};

struct Figure
{
    using Skin = std::map<std::string, FigurePicture>; // by slot

    std::string name;
    std::filesystem::path file; // where it stands
    std::string rig;
    nlohmann::ordered_json bones = nlohmann::ordered_json::object(); // what stands differently from the rig
    nlohmann::ordered_json clips =
        nlohmann::ordered_json::object(); // movement that the game asks for → the one that this figure makes
    std::string tint;                     // multiplies all its colours; empty for none
    std::map<std::string, Skin> skins;    // "" is its own
    bool isLarge = false;                 // seen from close by
    int age = 0;                          // whose people he stands among; 0 for none
    bool isInCrowds = false;              // of all ages
};

// Everything that content/figures says: how bodies are built and move, and who wears what.
class FigureBook
{
public:
    explicit FigureBook(Job& job);

    const std::map<std::string, nlohmann::ordered_json>& Rigs() const { return m_Rigs; }

    // Whether most players never see it, or only now and then: scenes, and who talks in stories.
    bool IsRare(const std::string& rig) const { return m_Textures.at(rig).whileShown; }

    // Large figures come one at a time and leave again: each has a texture of its own. Those of an age share one, on
    // which lies all that they wear, so that a crowd is drawn in one go.
    FigureTexture Texture(const Figure& figure) const;

    const std::vector<Figure>& Figures() const { return m_Figures; }
    const Figure* Find(std::string_view name) const;

    // The same figure with its pictures on the texture of an age.
    Figure InAge(const Figure& figure, int age) const;

    std::filesystem::path File(const FigurePicture& picture) const;

    // The SVG of a part in its colours.
    std::string Draw(const FigurePicture& picture) const;

private:
    friend class FigureReader;

    void ChooseTexture(Figure& figure) const;

    Job& m_Job;
    std::map<std::string, nlohmann::ordered_json> m_Rigs;
    std::map<std::string, FigureTexture> m_Textures; // by rig
    std::vector<Figure> m_Figures;
    std::map<std::string, std::map<std::string, std::string>> m_Colours; // name → shade → "#rrggbb"
    std::map<std::string, std::string> m_Parts;                          // name → SVG
};

} // namespace content
