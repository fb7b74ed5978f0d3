#include "engine/render/PixelCopy.h"

#include <algorithm>
#include <atomic>

#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "engine/render/Gpu.h"

namespace Engine {

struct PixelCopy::OnGraphicsSide {
    Detail::GpuObject buffer = Detail::NewBuffer();
    GLsync end = nullptr;

    ~OnGraphicsSide() {
        if (buffer) glDeleteSync(end);
    }
};

// Where the picture goes. To get that much memory takes longer than to fill it, so another thread does it.
struct PixelCopy::Room {
    Image image;
    std::atomic<bool> isThere = false;
};

PixelCopy::PixelCopy(int width, int height)
    : copy_(std::make_shared<OnGraphicsSide>()), room_(std::make_shared<Room>()) {
    const std::size_t size = std::size_t{4} * static_cast<std::size_t>(width) * static_cast<std::size_t>(height);
    glBindBuffer(GL_PIXEL_PACK_BUFFER, copy_->buffer.Name());
    glBufferData(GL_PIXEL_PACK_BUFFER, static_cast<GLsizeiptr>(size), nullptr, GL_STREAM_READ);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
    copy_->end = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    Global<ThreadPool>().Run([room = room_, width, height, size] {
        room->image = {width, height, 4, std::vector<std::uint8_t>(size)};
        room->isThere = true;
    });
}

bool PixelCopy::IsLost() const {
    return !copy_->buffer;
}

bool PixelCopy::IsDone() const {
    return IsLost() ||
           (room_->isThere && glClientWaitSync(copy_->end, GL_SYNC_FLUSH_COMMANDS_BIT, 0) != GL_TIMEOUT_EXPIRED);
}

std::optional<Image> PixelCopy::Take() {
    if (IsLost() || !room_->isThere) return std::nullopt;
    Image image = std::move(room_->image);
    glBindBuffer(GL_PIXEL_PACK_BUFFER, copy_->buffer.Name());
    const void* pixels =
        glMapBufferRange(GL_PIXEL_PACK_BUFFER, 0, static_cast<GLsizeiptr>(image.pixels.size()), GL_MAP_READ_BIT);
    if (pixels) std::copy_n(static_cast<const std::uint8_t*>(pixels), image.pixels.size(), image.pixels.data());
    const bool isWhole = pixels && glUnmapBuffer(GL_PIXEL_PACK_BUFFER);  // some devices overwrite it meanwhile
    glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
    return isWhole ? std::optional(std::move(image)) : std::nullopt;
}

}  // namespace Engine
