#pragma once

#include <array>
#include <optional>
#include <stdexcept>
#include <string>

namespace content
{

class Job;
struct Image;

class DrawingError : public std::runtime_error
{
public:
    DrawingError(int line, const std::string& text) : std::runtime_error(text), line(line) {}
    static DrawingError Of(const std::string& text); // the renderer's own words, which name the line
    int line;
};

// An SVG with what it tells the game beyond its shapes. All measures are in its own units, y up from the bottom left.
struct Drawing
{
    std::string svg;
    double width = 0, height = 0;
    std::optional<std::array<double, 2>> pivot;
    std::optional<std::array<double, 4>> border; // left, bottom, right, top
};

// Throws DrawingError when the text is no SVG, or breaks a rule of content/README.md.
Drawing ReadDrawing(std::string svg);

// An SVG of this size in pixels. Throws DrawingError when it is none.
Image Draw(const std::string& svg, double width, double height, double pixelsPerUnit);

// A drawing in pixels, without its transparent edges.
struct Rendering
{
    int pictureWidth = 0, pictureHeight = 0;      // with the edges
    int left = 0, top = 0, width = 0, height = 0; // the drawn part; empty when nothing is drawn
    std::string png;                              // of the drawn part
    std::string digest;                           // names these pixels
};

// Throws DrawingError when the renderer finds a fault.
Rendering Render(Job& job, const Drawing& drawing, double pixelsPerUnit);

} // namespace content
