#include "engine/render/Image.h"

#include <png.h>

#include <csetjmp>
#include <cstdio>
// After <cstdio>, whose types it needs.
#include <jpeglib.h>

namespace Engine {
namespace {

constexpr unsigned kLongestSide = 16384;
constexpr std::size_t kMostPixels = std::size_t{8192} * 8192;
// Each scan goes over the whole picture again; ordinary files have some ten.
constexpr int kMostJpegScans = 100;

bool IsPossible(unsigned width, unsigned height) {
    return width > 0 && height > 0 && width <= kLongestSide && height <= kLongestSide &&
           std::size_t{width} * height <= kMostPixels;
}

Image Allocate(unsigned width, unsigned height, int channels) {
    Image image{static_cast<int>(width), static_cast<int>(height), channels, {}};
    image.pixels.resize(std::size_t{width} * height * static_cast<std::size_t>(channels));
    return image;
}

std::optional<Image> DecodePng(std::string_view bytes) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return std::nullopt;
    if (!IsPossible(png.width, png.height)) {
        png_image_free(&png);
        return std::nullopt;
    }
    const bool hasAlpha = (png.format & PNG_FORMAT_FLAG_ALPHA) != 0;
    png.format = hasAlpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
    Image image = Allocate(png.width, png.height, hasAlpha ? 4 : 3);
    const auto stride = static_cast<png_int_32>(PNG_IMAGE_ROW_STRIDE(png));
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), -stride, nullptr)) return std::nullopt;
    return image;
}

struct JpegReader {
    jpeg_decompress_struct info{};
    jpeg_error_mgr errors{};
    jpeg_progress_mgr progress{};
    std::jmp_buf failed;

    JpegReader() {
        info.err = jpeg_std_error(&errors);
        info.client_data = this;
        errors.error_exit = [](j_common_ptr common) {
            std::longjmp(static_cast<JpegReader*>(common->client_data)->failed, 1);
        };
        errors.output_message = [](j_common_ptr) {};
        progress.progress_monitor = [](j_common_ptr common) {
            if (reinterpret_cast<j_decompress_ptr>(common)->input_scan_number > kMostJpegScans) {
                std::longjmp(static_cast<JpegReader*>(common->client_data)->failed, 1);
            }
        };
    }
    ~JpegReader() { jpeg_destroy_decompress(&info); }
};

// These two leave by longjmp when the file is damaged, so they hold nothing that needs a destructor.
bool ReadJpegHeader(JpegReader& reader, std::string_view bytes) {
    if (setjmp(reader.failed)) return false;
    jpeg_create_decompress(&reader.info);
    reader.info.progress = &reader.progress;
    jpeg_mem_src(&reader.info, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&reader.info, TRUE);
    reader.info.out_color_space = JCS_RGB;
    return true;
}

bool ReadJpegRows(JpegReader& reader, Image& image) {
    if (setjmp(reader.failed)) return false;
    jpeg_start_decompress(&reader.info);
    const std::size_t stride = std::size_t{reader.info.output_width} * 3;
    while (reader.info.output_scanline < reader.info.output_height) {
        JSAMPROW row = image.pixels.data() + (reader.info.output_height - 1 - reader.info.output_scanline) * stride;
        jpeg_read_scanlines(&reader.info, &row, 1);
    }
    jpeg_finish_decompress(&reader.info);
    return true;
}

std::optional<Image> DecodeJpeg(std::string_view bytes) {
    JpegReader reader;
    if (!ReadJpegHeader(reader, bytes) || !IsPossible(reader.info.image_width, reader.info.image_height)) {
        return std::nullopt;
    }
    Image image = Allocate(reader.info.image_width, reader.info.image_height, 3);
    if (!ReadJpegRows(reader, image)) return std::nullopt;
    return image;
}

}  // namespace

std::optional<Image> DecodeImage(std::string_view bytes) {
    if (bytes.starts_with("\x89PNG")) return DecodePng(bytes);
    if (bytes.starts_with("\xff\xd8")) return DecodeJpeg(bytes);
    return std::nullopt;
}

std::string EncodePng(const Image& image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(image.width);
    png.height = static_cast<png_uint_32>(image.height);
    png.format = image.channels == 1 ? PNG_FORMAT_GRAY : image.channels == 3 ? PNG_FORMAT_RGB : PNG_FORMAT_RGBA;
    const auto stride = static_cast<png_int_32>(PNG_IMAGE_ROW_STRIDE(png));
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, image.pixels.data(), -stride, nullptr)) return {};
    bytes.resize(size);
    return bytes;
}

}  // namespace Engine
