/*
 * Compresses an image in memory with libjpeg and returns the bytes of the finished JPEG.
 */
#include "tools/shared/Jpeg.h"

#include <cstdio>
#include <cstdlib>
// After <cstdio>, whose types it needs.
#include <jpeglib.h>

std::string EncodeJpeg(const Engine::Image& image, int quality, JpegColors colors) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = static_cast<JDIMENSION>(image.width);
    jpeg.image_height = static_cast<JDIMENSION>(image.height);
    jpeg.input_components = image.channels;
    // The defaults below depend on the colour space of the input, so it is set before them.
    jpeg.in_color_space = image.channels == 1 ? JCS_GRAYSCALE : JCS_RGB;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, quality, TRUE);
    // The defaults sample brightness twice as densely each way as colour; a factor of 1 makes them
    // equal. It must follow jpeg_set_defaults, which would reset it.
    if (colors == JpegColors::Full) jpeg.comp_info[0].h_samp_factor = jpeg.comp_info[0].v_samp_factor = 1;
    jpeg.optimize_coding = TRUE;
    jpeg_start_compress(&jpeg, TRUE);
    // JPEG stores the top row first, so the image's rows go in from last to first.
    for (int y = image.height - 1; y >= 0; --y) {
        JSAMPROW row = const_cast<JSAMPROW>(image.At(0, y));
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    // Buffer and size are final only after jpeg_finish_compress. The library leaves the buffer to
    // the caller, hence the copy and the free.
    std::string content(reinterpret_cast<const char*>(bytes), size);
    jpeg_destroy_compress(&jpeg);
    std::free(bytes);
    return content;
}
