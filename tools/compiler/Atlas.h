#pragma once

#include "compiler/Job.h"

#include <filesystem>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

namespace content
{

// The largest texture that any phone can show.
constexpr int LargestPage = 2048;

// Pictures that share textures: what is drawn together belongs together.
struct AtlasGroup
{
    struct Picture
    {
        std::string name;           // the game asks for it by this
        std::filesystem::path file; // the SVG
        std::string svg = {};       // its text, when it differs from the file's, such as in other colours
        bool copies = true;         // in a group with copies: false where another picture of the same shape has them
    };

    std::string asset;   // "Assets/GameMain/Pictures/ui" gives ui-0.png, ui-1.png, …
    double pixels = 1;   // for each SVG unit
    bool alone = false;  // each picture gets a texture of its own, loaded while it is shown
    bool whileShown = false; // the same for all of them together
    bool ofAge = false;      // only needed while the player is in one age, and dropped when he leaves it
    bool opaque = false;     // a hole in one of them is a fault: nothing lies behind
    int copies = 0;          // beside each picture: a white one for flashes, and a grey one for stone
    std::vector<Picture> pictures;
};

// A group for each age that has pictures in this one, by the numbers in their names; what belongs to none stays
// together.
std::vector<AtlasGroup> SplitByAge(const AtlasGroup& group);

// Draws and packs the pictures, writes the pages and returns the index that tells where each one is:
//
//   {"pages": [{"file": "Assets/GameMain/Pictures/ui-0.png", "size": [1024, 800], "alone": true}],    or "age": true
//    "sprites": {"ui/coin": {"page": 0,
//                            "at": [x, y, w, h],                pixels on the page, from its top left
//                            "size": [W, H],                    the whole picture
//                            "crop": [left, bottom, w, h],      the part of it that is on the page
//                            "pivot": [x, y],                   omitted for the middle
//                            "border": [left, bottom, right, top],   omitted for a plain picture
//                            "white": [x, y], "grey": [x, y]}}} corners of the copies on the page, if there are any
//
// All but the places on pages are in SVG units, y up. Faulty drawings are reported and left out.
nlohmann::ordered_json PackAtlas(Job& job, const AtlasGroup& group);

} // namespace content
