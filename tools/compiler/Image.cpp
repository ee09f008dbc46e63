/*
 * Converts between PNG data and rows of RGBA pixels with libpng's simplified interface.
 */
#include "compiler/Image.h"

#include <png.h>
#include <stdexcept>

namespace content
{

Image DecodePng(std::string_view png)
{
    png_image header{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_memory(&header, png.data(), png.size()))
        throw std::runtime_error(header.message);
    // Asking for this format makes libpng convert greyscale, palette or 16-bit pictures as well,
    // so the buffer always gets four bytes a pixel.
    header.format = PNG_FORMAT_RGBA;
    Image image(static_cast<int>(header.width), static_cast<int>(header.height));
    if (!png_image_finish_read(&header, nullptr, image.pixels.data(), 0, nullptr))
        throw std::runtime_error(header.message);
    return image;
}

std::string EncodePng(const Image& image)
{
    png_image header{.version = PNG_IMAGE_VERSION,
                     .width = static_cast<png_uint_32>(image.width),
                     .height = static_cast<png_uint_32>(image.height),
                     .format = PNG_FORMAT_RGBA,
                     .flags = PNG_IMAGE_FLAG_FAST};
    // This is an upper bound for the compressed size. Writing sets the variable to the bytes
    // really used, and the string is cut to that.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(header);
    std::string png(size, '\0');
    if (!png_image_write_to_memory(&header, png.data(), &size, 0, image.pixels.data(), 0, nullptr))
        throw std::runtime_error(header.message);
    png.resize(size);
    return png;
}

} // namespace content
