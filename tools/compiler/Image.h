/*
 * Holds a picture in memory as one run of pixels, row after row, and declares its way from and to
 * PNG.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace content
{

// Image.cpp hands these to libpng as raw RGBA bytes, so order and size must stay.
struct Pixel
{
    uint8_t r = 0, g = 0, b = 0, a = 0;
};

struct Image
{
    int width = 0, height = 0;
    std::vector<Pixel> pixels; // rows from the top

    Image() = default;
    Image(int w, int h) : width(w), height(h), pixels(static_cast<size_t>(w) * h) {}

    Pixel& At(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
    const Pixel& At(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }
};

// Both throw std::runtime_error.
Image DecodePng(std::string_view png);
std::string EncodePng(const Image& image);

} // namespace content
