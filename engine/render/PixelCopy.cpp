/*
 * Reads pixels into a buffer on the graphics side and hands them over later, so that the frame
 * need not wait. The constructor starts the read and puts a fence behind it, IsDone polls that
 * fence, and Take maps the buffer. A lost buffer counts as done, so that waiting ends, and Take
 * then gives nothing.
 */
#include "engine/render/PixelCopy.h"

#include <cstdint>

#include "engine/render/Gpu.h"

namespace Engine {

struct PixelCopy::OnGraphicsSide {
    int width;
    int height;
    Detail::GpuObject buffer = Detail::NewBuffer();
    GLsync end = nullptr;

    GLsizeiptr Size() const { return GLsizeiptr{4} * width * height; }
    ~OnGraphicsSide() {
        if (buffer) glDeleteSync(end);
    }
};

PixelCopy::PixelCopy(int width, int height) : copy_(std::make_shared<OnGraphicsSide>(width, height)) {
    glBindBuffer(GL_PIXEL_PACK_BUFFER, copy_->buffer.Name());
    glBufferData(GL_PIXEL_PACK_BUFFER, copy_->Size(), nullptr, GL_STREAM_READ);
    // With a pack buffer bound, the null pointer means offset 0 in that buffer.
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
    copy_->end = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
}

bool PixelCopy::IsLost() const {
    return !copy_->buffer;
}

bool PixelCopy::IsDone() const {
    // The timeout of 0 only asks. The flush sends the fence off; without it the polling might not
    // end.
    return IsLost() || glClientWaitSync(copy_->end, GL_SYNC_FLUSH_COMMANDS_BIT, 0) != GL_TIMEOUT_EXPIRED;
}

std::optional<Image> PixelCopy::Take() {
    if (IsLost()) return std::nullopt;
    std::optional<Image> image;
    glBindBuffer(GL_PIXEL_PACK_BUFFER, copy_->buffer.Name());
    if (const void* pixels = glMapBufferRange(GL_PIXEL_PACK_BUFFER, 0, copy_->Size(), GL_MAP_READ_BIT)) {
        const auto* first = static_cast<const std::uint8_t*>(pixels);
        image = Image{copy_->width, copy_->height, 4, {first, first + copy_->Size()}};
        if (!glUnmapBuffer(GL_PIXEL_PACK_BUFFER)) image.reset();  // some devices overwrite it meanwhile
    }
    glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
    return image;
}

}  // namespace Engine
