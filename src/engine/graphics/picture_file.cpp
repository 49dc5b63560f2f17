// PNG and JPEG, to and from memory. Sizes are read and checked before any memory is taken for the pixels.
#include "engine/graphics/texture.h"

#include <csetjmp>
#include <cstdio>
#include <cstring>

#include <jpeglib.h>
#include <png.h>

namespace engine {

namespace {

std::optional<DecodedPicture> DecodePng(std::span<const std::byte> file, int longestSide)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return {};
    DecodedPicture picture;
    picture.width = int(image.width);
    picture.height = int(image.height);
    if (image.width == 0 || image.height == 0 || image.width > unsigned(longestSide) ||
        image.height > unsigned(longestSide)) {
        png_image_free(&image);
        return {};
    }
    image.format = PNG_FORMAT_RGBA;
    picture.pixels.resize(size_t(image.width) * image.height);
    // A negative row length: the last row comes first.
    if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), -png_int_32(image.width * 4), nullptr))
        return {};
    return picture;
}

struct JpegError {
    jpeg_error_mgr manager;
    std::jmp_buf leave;
};

void LeaveJpeg(j_common_ptr info) { std::longjmp(reinterpret_cast<JpegError*>(info->err)->leave, 1); }

std::optional<DecodedPicture> DecodeJpeg(std::span<const std::byte> file, int longestSide)
{
    jpeg_decompress_struct info{};
    JpegError error{};
    DecodedPicture picture; // lives outside the part that errors jump out of
    std::vector<uint8_t> row;
    info.err = jpeg_std_error(&error.manager);
    error.manager.error_exit = LeaveJpeg;
    error.manager.output_message = [](j_common_ptr) {};
    if (setjmp(error.leave)) {
        jpeg_destroy_decompress(&info);
        return {};
    }
    jpeg_create_decompress(&info);
    jpeg_mem_src(&info, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&info, TRUE);
    if (info.image_width > unsigned(longestSide) || info.image_height > unsigned(longestSide))
        std::longjmp(error.leave, 1);
    info.out_color_space = JCS_RGB;
    jpeg_start_decompress(&info);
    picture.width = int(info.output_width);
    picture.height = int(info.output_height);
    picture.pixels.resize(size_t(picture.width) * size_t(picture.height));
    row.resize(size_t(picture.width) * 3);
    while (info.output_scanline < info.output_height) {
        const size_t y = info.output_height - 1 - info.output_scanline;
        uint8_t* line = row.data();
        jpeg_read_scanlines(&info, &line, 1);
        Color32* to = picture.pixels.data() + y * size_t(picture.width);
        for (int x = 0; x < picture.width; ++x) to[x] = {line[x * 3], line[x * 3 + 1], line[x * 3 + 2], 255};
    }
    jpeg_finish_decompress(&info);
    jpeg_destroy_decompress(&info);
    return picture;
}

} // namespace

std::optional<DecodedPicture> DecodePicture(std::span<const std::byte> file, int longestSide)
{
    if (file.size() > 8 && std::memcmp(file.data(), "\x89PNG", 4) == 0) return DecodePng(file, longestSide);
    if (file.size() > 3 && std::memcmp(file.data(), "\xff\xd8", 2) == 0) return DecodeJpeg(file, longestSide);
    return {};
}

std::vector<std::byte> EncodePng(int width, int height, std::span<const Color32> pixels)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width);
    image.height = png_uint_32(height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::vector<std::byte> file(size);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, pixels.data(), -width * 4, nullptr)) return {};
    file.resize(size);
    return file;
}

std::vector<std::byte> EncodeJpeg(int width, int height, std::span<const Color32> pixels, int quality)
{
    jpeg_compress_struct info{};
    jpeg_error_mgr error{};
    info.err = jpeg_std_error(&error);
    jpeg_create_compress(&info);
    unsigned char* memory = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&info, &memory, &size);
    info.image_width = JDIMENSION(width);
    info.image_height = JDIMENSION(height);
    info.input_components = 3;
    info.in_color_space = JCS_RGB;
    jpeg_set_defaults(&info);
    jpeg_set_quality(&info, quality, TRUE);
    jpeg_start_compress(&info, TRUE);
    std::vector<uint8_t> row(size_t(width) * 3);
    while (info.next_scanline < info.image_height) {
        const Color32* from = pixels.data() + size_t(height - 1 - int(info.next_scanline)) * size_t(width);
        for (int x = 0; x < width; ++x) {
            row[size_t(x) * 3] = from[x].r;
            row[size_t(x) * 3 + 1] = from[x].g;
            row[size_t(x) * 3 + 2] = from[x].b;
        }
        uint8_t* line = row.data();
        jpeg_write_scanlines(&info, &line, 1);
    }
    jpeg_finish_compress(&info);
    jpeg_destroy_compress(&info);
    const auto* bytes = reinterpret_cast<const std::byte*>(memory);
    std::vector<std::byte> file(bytes, bytes + size);
    std::free(memory);
    return file;
}

} // namespace engine
