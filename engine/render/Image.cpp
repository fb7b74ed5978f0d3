/*
 * Decodes PNG and JPEG files into rows of bytes that begin at the bottom of the picture, encodes
 * PNG files from such rows, and drops the fourth channel on request. Each decoder reads the header
 * first, checks the size against the limits and only then reads the pixels. Both libraries report
 * damage by a longjmp, so each step is a function with a setjmp of its own that answers false,
 * while readers and buffers belong to the caller, whose destructors still run.
 */
#include "engine/render/Image.h"

#include <png.h>

#include <algorithm>
#include <csetjmp>
#include <cstdio>
#include <utility>
// After <cstdio>, whose types it needs.
#include <jpeglib.h>

namespace Engine {
namespace {

constexpr unsigned kLongestSide = 16384;
constexpr std::size_t kMostPixels = std::size_t{8192} * 8192;
// Some files must be held whole while they are read, however small the picture gets.
constexpr std::size_t kMostHeldBytes = std::size_t{128} << 20;
// Each scan goes over the whole picture again; ordinary files have some ten.
constexpr int kMostJpegScans = 100;
constexpr unsigned kLargestReduction = 8;  // a JPEG file can be read up to so many times smaller

bool IsPossible(unsigned width, unsigned height) {
    return width > 0 && height > 0 && width <= kLongestSide && height <= kLongestSide &&
           std::size_t{width} * height <= kMostPixels;
}

// How many times smaller a picture may get so that its shorter side still has enough pixels.
unsigned Reduction(unsigned width, unsigned height, int enough) {
    // Doubles while the next step still leaves enough: 4000 by 3000 with 500 wanted passes 1500
    // and 750, stops before 375 and gives 4. A reduced side never becomes 0, as the shorter one
    // keeps at least the wanted pixels; with 0 wanted the size stays.
    unsigned reduction = 1;
    while (enough > 0 && reduction < kLargestReduction &&
           std::min(width, height) / (2 * reduction) >= static_cast<unsigned>(enough)) {
        reduction *= 2;
    }
    return reduction;
}

Image Allocate(unsigned width, unsigned height, int channels) {
    Image image{static_cast<int>(width), static_cast<int>(height), channels, {}};
    image.pixels.resize(std::size_t{width} * height * static_cast<std::size_t>(channels));
    return image;
}

// Takes the rows of a picture from the top, and makes one of several where it gets smaller.
class Reducer {
public:
    Reducer(Image& image, unsigned reduction)
        : image_(image), reduction_(reduction), sums_(image.pixels.size() / static_cast<std::size_t>(image.height)) {}

    // Collects sums until a block of reduction_ by reduction_ pixels is complete. Columns and rows
    // that fill no whole block are left out: of 1003 rows at a reduction of 4, 250 come out and
    // the last 3 have no effect.
    void Add(const std::uint8_t* row) {
        if (reduction_ == 1) {
            std::copy_n(row, sums_.size(), NextRow());
            return;
        }
        const auto channels = static_cast<std::size_t>(image_.channels);
        for (std::size_t pixel = 0; pixel < sums_.size(); pixel += channels) {
            for (unsigned x = 0; x < reduction_; ++x) {
                for (std::size_t c = 0; c < channels; ++c) sums_[pixel + c] += *row++;
            }
        }
        if (++added_ % reduction_ != 0) return;
        std::uint8_t* target = NextRow();
        // The exchange leaves the sums at 0 for the next block. The mean is rounded down: 10, 20,
        // 30 and 41 give 101 / 4 = 25.
        for (unsigned& sum : sums_)
            *target++ = static_cast<std::uint8_t>(std::exchange(sum, 0) / (reduction_ * reduction_));
    }

private:
    // Counts down before use, so the first row from the top lands at the end of the pixels.
    std::uint8_t* NextRow() { return image_.pixels.data() + --rowsLeft_ * sums_.size(); }

    Image& image_;
    unsigned reduction_;
    std::size_t rowsLeft_ = static_cast<std::size_t>(image_.height);
    unsigned added_ = 0;
    std::vector<unsigned> sums_;
};

// Gives libpng a pointer to itself, so it must stay where it is, and only views the file's bytes,
// which have to outlive it.
struct PngReader {
    std::string_view rest;
    png_structp png;
    png_infop info;

    explicit PngReader(std::string_view bytes)
        : rest(bytes),
          png(png_create_read_struct(
              PNG_LIBPNG_VER_STRING, nullptr, [](png_structp reader, png_const_charp) { png_longjmp(reader, 1); },
              [](png_structp, png_const_charp) {})),
          info(png_create_info_struct(png)) {
        png_set_read_fn(png, this, [](png_structp reader, png_bytep target, std::size_t size) {
            std::string_view& rest = static_cast<PngReader*>(png_get_io_ptr(reader))->rest;
            if (size > rest.size()) png_error(reader, "it ends too early");
            rest.copy(reinterpret_cast<char*>(target), size);
            rest.remove_prefix(size);
        });
    }
    ~PngReader() { png_destroy_read_struct(&png, &info, nullptr); }

    unsigned Width() const { return png_get_image_width(png, info); }
    unsigned Height() const { return png_get_image_height(png, info); }
};

// All that read a file leave by longjmp when it is damaged, so they hold nothing that needs a destructor.
bool ReadPngHeader(PngReader& reader) {
    // A jump may only lead into a function that is still running, so each function that calls the
    // library sets the target anew.
    if (setjmp(png_jmpbuf(reader.png))) return false;
    png_read_info(reader.png, reader.info);
    return true;
}

bool PreparePngRows(PngReader& reader, int& passes, bool withCoverage) {
    if (setjmp(png_jmpbuf(reader.png))) return false;
    png_set_alpha_mode(reader.png, PNG_ALPHA_PNG, PNG_DEFAULT_sRGB);
    png_set_expand(reader.png);
    png_set_scale_16(reader.png);
    png_set_gray_to_rgb(reader.png);
    // After the steps above a row has 3 or 4 channels of 8 bits. A file with transparency keeps
    // its fourth channel even when none is asked for, hence DecodePng takes the count from the
    // library.
    if (withCoverage) png_set_add_alpha(reader.png, 255, PNG_FILLER_AFTER);
    passes = png_set_interlace_handling(reader.png);
    png_read_update_info(reader.png, reader.info);
    return true;
}

// `held` has room for one row, or for all where several passes go over them.
bool ReadPngRows(PngReader& reader, int passes, std::uint8_t* held, Reducer& reducer) {
    if (setjmp(png_jmpbuf(reader.png))) return false;
    // With one pass every row goes to the same place. An interlaced file fills in the rows bit by
    // bit, so they are kept and handed on only in the last pass, when they are complete.
    const std::size_t step = passes > 1 ? png_get_rowbytes(reader.png, reader.info) : 0;
    for (int pass = 1; pass <= passes; ++pass) {
        for (std::size_t y = 0; y < reader.Height(); ++y) {
            png_read_row(reader.png, held + y * step, nullptr);
            if (pass == passes) reducer.Add(held + y * step);
        }
    }
    png_read_end(reader.png, nullptr);
    return true;
}

std::optional<Image> DecodePng(std::string_view bytes, int enough, bool withCoverage) {
    PngReader reader(bytes);
    int passes = 0;
    if (!ReadPngHeader(reader) || !IsPossible(reader.Width(), reader.Height()) ||
        !PreparePngRows(reader, passes, withCoverage)) {
        return std::nullopt;
    }
    const std::size_t rowSize = png_get_rowbytes(reader.png, reader.info);
    // 8192 by 8192 pixels of 4 channels take 256 MiB when interlaced, which is over the limit, but
    // only 32 KiB as a single row.
    const std::size_t heldSize = rowSize * (passes > 1 ? reader.Height() : 1);
    if (heldSize > kMostHeldBytes) return std::nullopt;
    std::vector<std::uint8_t> held(heldSize);
    const unsigned reduction = Reduction(reader.Width(), reader.Height(), enough);
    Image image =
        Allocate(reader.Width() / reduction, reader.Height() / reduction, png_get_channels(reader.png, reader.info));
    Reducer reducer(image, reduction);
    if (!ReadPngRows(reader, passes, held.data(), reducer)) return std::nullopt;
    return image;
}

// Holds pointers to its own members, so it must not be moved. libjpeg requires that error_exit
// doesn't return, hence the jump.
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

bool ReadJpegHeader(JpegReader& reader, std::string_view bytes, int enough, bool withCoverage) {
    if (setjmp(reader.failed)) return false;
    jpeg_create_decompress(&reader.info);
    // Has to follow the creation, which sets everything but the error handler and client_data to
    // zero.
    reader.info.progress = &reader.progress;
    reader.info.mem->max_memory_to_use = static_cast<long>(kMostHeldBytes);
    jpeg_mem_src(&reader.info, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&reader.info, TRUE);
    // The library turns ink colours only into CMYK, so InkToLight does the rest.
    const bool isInInk = reader.info.jpeg_color_space == JCS_CMYK || reader.info.jpeg_color_space == JCS_YCCK;
    reader.info.out_color_space = isInInk ? JCS_CMYK : withCoverage ? JCS_EXT_RGBA : JCS_RGB;
    // The library shrinks while it decodes, so no Reducer is needed. Unlike there, sides are
    // rounded up: 1003 at 4 gives 251.
    reader.info.scale_denom = Reduction(reader.info.image_width, reader.info.image_height, enough);
    jpeg_calc_output_dimensions(&reader.info);
    return true;
}

bool ReadJpegRows(JpegReader& reader, Image& image) {
    if (setjmp(reader.failed)) return false;
    jpeg_start_decompress(&reader.info);
    const std::size_t stride = std::size_t{reader.info.output_width} * static_cast<std::size_t>(image.channels);
    while (reader.info.output_scanline < reader.info.output_height) {
        JSAMPROW row = image.pixels.data() + (reader.info.output_height - 1 - reader.info.output_scanline) * stride;
        jpeg_read_scanlines(&reader.info, &row, 1);
    }
    jpeg_finish_decompress(&reader.info);
    return true;
}

// Files for print say how much of four inks a pixel takes; most of them, how much of the paper stays free.
void InkToLight(Image& image, bool saysWhatIsFree) {
    const auto light = [&](std::uint8_t value) { return saysWhatIsFree ? value : 255 - value; };
    for (std::size_t i = 0; i < image.pixels.size(); i += 4) {
        std::uint8_t* pixel = image.pixels.data() + i;
        // Taken before the fourth byte is overwritten. A colour of 200 and a black of 128, both as
        // free paper, give 200 * 128 / 255 = 100; said as ink, 55 and 127 give the same.
        const int black = light(pixel[3]);
        for (int c = 0; c < 3; ++c) pixel[c] = static_cast<std::uint8_t>(light(pixel[c]) * black / 255);
        pixel[3] = 255;
    }
}

std::optional<Image> DecodeJpeg(std::string_view bytes, int enough, bool withCoverage) {
    JpegReader reader;
    if (!ReadJpegHeader(reader, bytes, enough, withCoverage) ||
        !IsPossible(reader.info.image_width, reader.info.image_height)) {
        return std::nullopt;
    }
    Image image = Allocate(reader.info.output_width, reader.info.output_height, reader.info.out_color_components);
    if (!ReadJpegRows(reader, image)) return std::nullopt;
    if (reader.info.out_color_space != JCS_CMYK) return image;
    // Files with an Adobe marker are taken as those that say what stays free.
    InkToLight(image, reader.info.saw_Adobe_marker);
    return withCoverage ? image : WithoutCoverage(std::move(image));
}

}  // namespace

std::optional<Image> DecodeImage(std::string_view bytes, int enough, bool withCoverage) {
    if (bytes.starts_with("\x89PNG")) return DecodePng(bytes, enough, withCoverage);
    if (bytes.starts_with("\xff\xd8")) return DecodeJpeg(bytes, enough, withCoverage);
    return std::nullopt;
}

Image WithoutCoverage(Image image) {
    const std::size_t count = image.pixels.size() / 4;
    for (std::size_t i = 0; i < count; ++i) {
        // Works in place from the front, as a pixel's new position is never after its old one:
        // pixel 2 moves from byte 8 to byte 6. The image must have four channels.
        for (std::size_t c = 0; c < 3; ++c) image.pixels[i * 3 + c] = image.pixels[i * 4 + c];
    }
    image.channels = 3;
    image.pixels.resize(count * 3);
    return image;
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
    // The negative stride tells libpng that the rows begin at the bottom. An empty string means
    // failure.
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, image.pixels.data(), -stride, nullptr)) return {};
    bytes.resize(size);
    return bytes;
}

}  // namespace Engine
