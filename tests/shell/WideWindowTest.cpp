/*
 * Takes a picture of a window wider than the game and checks that its sides are not left black.
 */
#include "driver/Driver.h"

#include <SDL_image.h>
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace
{

TEST(WideWindow, ShowsTheSceneBesideTheGame)
{
    Driver game({.width = 1600, .height = 900});
    game.Until("StartBtn", 30);
    const std::string file = std::filesystem::temp_directory_path() / ("wide-" + std::to_string(getpid()) + ".png");
    game.Picture(file);
    SDL_Surface* picture = IMG_Load(file.c_str());
    std::filesystem::remove(file);
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->w, 1600);
    for (const int x : {10, 1590}) {
        // Row 300, three bytes to a pixel, ten pixels from either edge. Black would add up to 0.
        const auto* pixel = static_cast<const Uint8*>(picture->pixels) + 300 * picture->pitch + x * 3;
        EXPECT_GT(pixel[0] + pixel[1] + pixel[2], 100) << x;
    }
    SDL_FreeSurface(picture);
}

} // namespace
