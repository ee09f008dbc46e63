// All that needs the renderer, which is installed last when the game is built for the first time.

#include "compiler/Drawing.h"
#include "compiler/Image.h"

#include <cmath>
#include <cstring>
#include <librsvg/rsvg.h>
#include <memory>

namespace content
{
namespace
{

// Makes a C function that releases an object into a deleter type, so that the objects below are
// freed on every way out, also when Throw() is called.
template <auto Free>
struct Freeing
{
    void operator()(auto* object) const { Free(object); }
};
template <class T, auto Free = g_object_unref>
using Owned = std::unique_ptr<T, Freeing<Free>>;

// The message is copied first, since it is freed together with the error.
[[noreturn]] void Throw(GError* error)
{
    const std::string text = error->message;
    g_error_free(error);
    throw DrawingError::Of(text);
}

// Cairo keeps colours multiplied by their opacity.
Image Straight(cairo_surface_t* surface)
{
    Image image(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
    // Finishes pending drawing before the bytes are read directly.
    cairo_surface_flush(surface);
    const unsigned char* const bytes = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            uint32_t pixel = 0;
            std::memcpy(&pixel, bytes + static_cast<size_t>(y) * stride + 4 * x, 4);
            const uint32_t a = pixel >> 24;
            const auto part = [&](int shift) {
                // Divides by the opacity, rounded to the nearest: a stored 64 at opacity 128 gives
                // (64 * 255 + 64) / 128 = 128.
                return static_cast<uint8_t>(((pixel >> shift & 255) * 255 + a / 2) / a);
            };
            // Nothing can be divided by an opacity of 0, so such pixels are left as the image
            // began.
            if (a > 0)
                image.At(x, y) = {part(16), part(8), part(0), static_cast<uint8_t>(a)};
        }
    }
    return image;
}

} // namespace

Image Draw(const std::string& svg, double width, double height, double pixelsPerUnit)
{
    // The stream does not copy the text, which has to live as long as the stream does.
    const Owned<GInputStream> stream(
        g_memory_input_stream_new_from_data(svg.data(), static_cast<gssize>(svg.size()), nullptr));
    GError* error = nullptr;
    const Owned<RsvgHandle> drawing(
        rsvg_handle_new_from_stream_sync(stream.get(), nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error));
    if (!drawing)
        Throw(error);
    // Rounded up, so that a part of a pixel at the edge is not lost: 10.5 units at 2 pixels each
    // give 21, at 1 pixel 11.
    const Owned<cairo_surface_t, cairo_surface_destroy> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, static_cast<int>(std::ceil(width * pixelsPerUnit)),
                                   static_cast<int>(std::ceil(height * pixelsPerUnit))));
    const Owned<cairo_t, cairo_destroy> pen(cairo_create(surface.get()));
    cairo_scale(pen.get(), pixelsPerUnit, pixelsPerUnit);
    // In SVG units, because the pen is already scaled.
    const RsvgRectangle whole{0, 0, width, height};
    if (!rsvg_handle_render_document(drawing.get(), pen.get(), &whole, &error))
        Throw(error);
    return Straight(surface.get());
}

} // namespace content
