/*
 * Reads what an SVG tells the game beside its shapes, checks it against the rules for drawings,
 * and renders it to a cropped PNG. ReadDrawing() parses the text and fills in size, border and
 * pivot, all brought to the same units. Render() takes such a drawing, hides its pivot mark, and
 * has the pixels drawn, cropped and encoded, unless the cache already has them. Faults are thrown
 * as DrawingError, with the line where one is known.
 */
#include "compiler/Drawing.h"

#include "compiler/Digest.h"
#include "compiler/Files.h"
#include "compiler/Image.h"
#include "compiler/Job.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <fmt/format.h>
#include <pugixml.hpp>
#include <regex>
#include <sstream>
#include <vector>

namespace content
{
namespace
{

// Numbers apart by spaces or commas, as SVG writes them; a "px" behind one is ignored. Empty when something else stands
// between them.
std::vector<double> Numbers(std::string_view text)
{
    std::vector<double> numbers;
    const char* at = text.data();
    const char* const end = at + text.size();
    while (true) {
        while (at < end && std::strchr(" ,\t\n", *at))
            ++at;
        if (at == end)
            return numbers;
        double number = 0;
        const auto [next, error] = std::from_chars(at, end, number);
        // One bad part discards the whole list, so the caller sees a wrong count: "10%" gives no
        // numbers, not 10.
        if (error != std::errc())
            return {};
        numbers.push_back(number);
        at = std::string_view(next, end - next).starts_with("px") ? next + 2 : next;
    }
}

// Fills in the drawing that it was given. The size has to be read first, because border and pivot
// are converted with the scale and height that it finds.
class Reader
{
public:
    explicit Reader(Drawing& drawing) : m_Drawing(drawing) {}

    void Read()
    {
        pugi::xml_document document;
        const auto result = document.load_buffer(m_Drawing.svg.data(), m_Drawing.svg.size());
        if (!result)
            throw DrawingError(LineAt(m_Drawing.svg, result.offset), result.description());
        const pugi::xml_node root = document.document_element();
        if (root.name() != std::string_view("svg"))
            Fail(root, "this is no SVG");
        ReadSize(root);
        if (const auto attribute = root.attribute("data-border")) {
            std::array<double, 4>& border = m_Drawing.border.emplace(ReadNumbers<4>(root, attribute));
            for (double& side : border)
                side *= m_Scale;
            // Left and right, then bottom and top, must leave a middle part.
            if (border[0] + border[2] >= m_Drawing.width || border[1] + border[3] >= m_Drawing.height)
                Fail(root, "the borders leave nothing between them that could be stretched");
        }
        Check(root);
    }

private:
    [[noreturn]] void Fail(pugi::xml_node node, const std::string& text) const
    {
        throw DrawingError(LineAt(m_Drawing.svg, node.offset_debug()), text);
    }

    // An attribute that is absent has an empty value and so no numbers, which fails here like a
    // wrong count.
    template <size_t N>
    std::array<double, N> ReadNumbers(pugi::xml_node node, pugi::xml_attribute attribute) const
    {
        const std::vector<double> numbers = Numbers(attribute.value());
        std::array<double, N> result;
        if (numbers.size() != N)
            Fail(node, fmt::format("{}=\"{}\" should be {} numbers", attribute.name(), attribute.value(), N));
        std::ranges::copy(numbers, result.begin());
        return result;
    }

    // Width and height fall back on the viewBox, and the scale leads from its units to those of
    // the drawing. A viewBox "0 0 100 50" with width 200 gives scale 2, and the height then has to
    // be 100. Without a viewBox the scale stays 1 and the origin 0.
    void ReadSize(pugi::xml_node root)
    {
        const auto width = root.attribute("width"), height = root.attribute("height"), box = root.attribute("viewBox");
        std::array<double, 4> inner{};
        if (box)
            inner = ReadNumbers<4>(root, box);
        m_Left = inner[0];
        m_Top = inner[1];
        m_Drawing.width = width ? ReadNumbers<1>(root, width)[0] : inner[2];
        m_Drawing.height = height ? ReadNumbers<1>(root, height)[0] : inner[3];
        if (m_Drawing.width <= 0 || m_Drawing.height <= 0)
            Fail(root, "the drawing has no size: give the svg element a viewBox");
        if (!box)
            return;
        m_Scale = m_Drawing.width / inner[2];
        if (std::abs(inner[3] * m_Scale - m_Drawing.height) > 0.01)
            Fail(root, "width and height have other proportions than the viewBox");
    }

    // Goes through all levels below the node, so a forbidden element is found inside groups too.
    void Check(pugi::xml_node parent)
    {
        for (const pugi::xml_node node : parent.children()) {
            const std::string_view name = node.name();
            if (name == "text")
                Fail(node, "a drawing holds no text, it could not be translated");
            if (name == "filter" || name == "image")
                Fail(node, fmt::format("a drawing holds no <{}>", name));
            if (node.attribute("id").value() == std::string_view("pivot"))
                ReadPivot(node);
            Check(node);
        }
    }

    void ReadPivot(pugi::xml_node node)
    {
        // The coordinates are taken as written, so a transform on the mark or on anything above it
        // would put the pivot in the wrong place.
        for (pugi::xml_node above = node; above; above = above.parent())
            if (above.attribute("transform"))
                Fail(node, "the pivot stands below a transform; move it out to the svg element");
        // Circles and ellipses give their centre; anything else has to have x and y.
        const bool round = node.attribute("cx");
        const double x = ReadNumbers<1>(node, node.attribute(round ? "cx" : "x"))[0];
        const double y = ReadNumbers<1>(node, node.attribute(round ? "cy" : "y"))[0];
        // Turns y upside down, as SVG counts from the top. In a viewBox "0 0 100 50" drawn 200 by
        // 100, a mark at 50, 10 becomes 100, 80.
        m_Drawing.pivot = {(x - m_Left) * m_Scale, m_Drawing.height - (y - m_Top) * m_Scale};
    }

    Drawing& m_Drawing;
    double m_Left = 0, m_Top = 0, m_Scale = 1;
};

// Right and bottom lie one past the last drawn pixel: columns 2 to 4 give left 2, right 5 and a
// width of 3.
Rendering Crop(const Image& image)
{
    int left = image.width, right = 0, top = image.height, bottom = 0;
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            if (image.At(x, y).a == 0)
                continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = y + 1;
        }
    }
    // Still at the starting values, so no pixel is visible: only the picture's size is returned,
    // with an empty PNG.
    if (left >= right)
        return {image.width, image.height};
    Image drawn(right - left, bottom - top);
    for (int y = 0; y < drawn.height; ++y)
        std::copy_n(&image.At(left, top + y), drawn.width, &drawn.At(0, y));
    return {image.width, image.height, left, top, drawn.width, drawn.height, EncodePng(drawn)};
}

// The pivot may be drawn, so that one sees it at work; the game does not show it.
std::string HidePivot(std::string svg)
{
    // Goes in before the last closing tag, that of the root, and overrides what the mark says
    // about its own display. A text without such a tag stays as it is.
    if (const size_t end = svg.rfind("</svg>"); end != std::string::npos)
        svg.insert(end, "<style>#pivot{display:none!important}</style>");
    return svg;
}

} // namespace

DrawingError DrawingError::Of(const std::string& text)
{
    // "… on line 3 column 7 of data: …" or "… in (null):3:21: …"
    static const std::regex s_Place("(?: on line (\\d+) column \\d+ of data| in \\(null\\):(\\d+):\\d+): ([^\\n]*)");
    std::smatch found;
    if (!std::regex_search(text, found, s_Place))
        return {0, text};
    // Only one of the two forms can match, so the line is in the first group or in the second.
    return {std::stoi(found[1].matched ? found[1] : found[2]), found[3]};
}

Drawing ReadDrawing(std::string svg)
{
    Drawing drawing{std::move(svg)};
    Reader(drawing).Read();
    return drawing;
}

Rendering Render(Job& job, const Drawing& drawing, double pixelsPerUnit)
{
    // The key holds the scale and the text, but nothing of how they are drawn. Whoever changes the
    // drawing, the cropping or the layout of the result has to change the words in front too, or
    // old entries will still be used.
    const std::string input = fmt::format("drawing 1, {} pixels a unit\n{}", pixelsPerUnit, drawing.svg);
    const std::string result = job.Cached(input, [&] {
        const Rendering made = Crop(Draw(HidePivot(drawing.svg), drawing.width, drawing.height, pixelsPerUnit));
        return fmt::format("{} {} {} {} {} {}\n{}", made.pictureWidth, made.pictureHeight, made.left, made.top,
                           made.width, made.height, made.png);
    });

    // Fresh and cached results are both read back from the same text: six numbers, a line break,
    // then the PNG.
    Rendering made;
    std::istringstream(result) >> made.pictureWidth >> made.pictureHeight >> made.left >> made.top >> made.width >>
        made.height;
    // The first line break ends the numbers; later ones belong to the PNG.
    made.png = result.substr(result.find('\n') + 1);
    // Made from the input, not from the pixels, so it is the same whether or not the cache had the
    // result.
    made.digest = Digest(input);
    return made;
}

} // namespace content
