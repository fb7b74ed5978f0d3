/*
 * Keeps the OpenGL ES objects behind textures, render targets and meshes, making them at first use
 * and sending only what is marked as changed. GpuTexture::Bind and GpuMesh::Draw read those marks,
 * upload, and then clear them. A target may be drawn with several samples a pixel, beside its
 * texture, so DrawTo remembers the current target in the shared Context and Finish brings the
 * samples into the texture before another target takes over or the picture is read. The calls need
 * a current context, and they lean on bindings left by the call before, so their order matters.
 */
#include "engine/render/Gpu.h"

#include <GLES2/gl2ext.h>

#include <algorithm>
#include <utility>

#include "engine/base/Global.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTexture.h"

namespace Engine::Detail {
namespace {

// What is shared by all objects of one OpenGL context; GpuObject::ForgetAll replaces it as a
// whole.
struct Context {
    // Lives as long as the objects of the context may be used.
    std::shared_ptr<const int> life = std::make_shared<const int>(0);
    // Shared ownership keeps the last target alive until DrawTo moves on, so that it can still be
    // finished then.
    std::shared_ptr<RenderTexture> target;  // whose picture may still lie beside the texture itself
};

// Makes the name only; Bind gives the texture its storage.
GpuObject NewTexture() {
    GLuint name = 0;
    glGenTextures(1, &name);
    return {name, [](GLuint n) { glDeleteTextures(1, &n); }};
}

// Leaves the new framebuffer bound, which the attachments made right after it rely on.
GpuObject NewFramebuffer() {
    GLuint name = 0;
    glGenFramebuffers(1, &name);
    glBindFramebuffer(GL_FRAMEBUFFER, name);
    return {name, [](GLuint n) { glDeleteFramebuffers(1, &n); }};
}

// For the framebuffer that is bound.
GpuObject NewSamples(const Texture& texture, GLenum format, GLenum attachment) {
    constexpr GLint kSamples = 4;  // a pixel
    GLint most = 0;
    // The driver lists its sample counts from the highest down, so asking for one value gives the
    // maximum. With 8 the storage gets 4 samples, with 2 it gets 2; where nothing is reported, the
    // 0 asks for plain storage.
    glGetInternalformativ(GL_RENDERBUFFER, format, GL_SAMPLES, 1, &most);
    GLuint name = 0;
    glGenRenderbuffers(1, &name);
    glBindRenderbuffer(GL_RENDERBUFFER, name);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, std::min(kSamples, most), format, texture.Width(),
                                     texture.Height());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, name);
    return {name, [](GLuint n) { glDeleteRenderbuffers(1, &n); }};
}

// The three values that glTexImage2D takes together; OpenGL ES accepts only certain combinations,
// so they are chosen as a set.
struct Format {
    GLint internal;
    GLenum format;
    GLenum type;
};

// Compressed formats end at the last line too, but Upload does not use the result for them.
Format FormatOf(PixelFormat format) {
    if (format == PixelFormat::R8) return {GL_R8, GL_RED, GL_UNSIGNED_BYTE};
    if (format == PixelFormat::Rgb24) return {GL_RGB8, GL_RGB, GL_UNSIGNED_BYTE};
    return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
}

// 0 for pixels that are not compressed.
GLenum CompressedFormatOf(PixelFormat format) {
    switch (format) {
        case PixelFormat::Dxt1:
            return GL_COMPRESSED_RGBA_S3TC_DXT1_EXT;
        case PixelFormat::Dxt5:
            return GL_COMPRESSED_RGBA_S3TC_DXT5_EXT;
        // ETC2 decoders also read ETC1 data, so the older format needs no extension of its own.
        case PixelFormat::Etc1:
            return GL_COMPRESSED_RGB8_ETC2;
        case PixelFormat::PvrtcRgb2:
            return GL_COMPRESSED_RGB_PVRTC_2BPPV1_IMG;
        case PixelFormat::PvrtcRgba2:
            return GL_COMPRESSED_RGBA_PVRTC_2BPPV1_IMG;
        case PixelFormat::PvrtcRgb4:
            return GL_COMPRESSED_RGB_PVRTC_4BPPV1_IMG;
        case PixelFormat::PvrtcRgba4:
            return GL_COMPRESSED_RGBA_PVRTC_4BPPV1_IMG;
        default:
            return 0;
    }
}

// Hands the blocks over as they are where the device reads the format, and otherwise unpacks them
// to four channels first. If the unpacking fails, the level gets no upload.
void UploadCompressed(PixelFormat format, GLint level, int width, int height, const std::vector<std::uint8_t>& pixels) {
    if (GpuTexture::Reads(format)) {
        glCompressedTexImage2D(GL_TEXTURE_2D, level, CompressedFormatOf(format), width, height, 0,
                               static_cast<GLsizei>(pixels.size()), pixels.data());
    } else if (const auto image = Decode(format, width, height, pixels)) {
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, image->pixels.data());
    }
}

Format FormatOf(TargetFormat format) {
    switch (format) {
        case TargetFormat::R8:
            return {GL_R8, GL_RED, GL_UNSIGNED_BYTE};
        case TargetFormat::R16F:
            return {GL_R16F, GL_RED, GL_HALF_FLOAT};
        case TargetFormat::Rgba16F:
            return {GL_RGBA16F, GL_RGBA, GL_HALF_FLOAT};
        case TargetFormat::R32F:
            return {GL_R32F, GL_RED, GL_FLOAT};
        case TargetFormat::Rgba32F:
            return {GL_RGBA32F, GL_RGBA, GL_FLOAT};
        default:
            return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
    }
}

GLint MinFilter(TextureFilter filter, bool hasMipLevels) {
    // Point filtering must still choose a mip filter when there are levels, or the smaller ones
    // would not be used.
    if (filter == TextureFilter::Point) return hasMipLevels ? GL_NEAREST_MIPMAP_NEAREST : GL_NEAREST;
    if (!hasMipLevels) return GL_LINEAR;
    // Trilinear blends two neighbouring levels; the other smooth filter takes the nearer level and
    // blends only within it.
    return filter == TextureFilter::Trilinear ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR_MIPMAP_NEAREST;
}

}  // namespace

// --- Objects

GpuObject::GpuObject(GLuint name, Release release) : name_(name), release_(release), context_(Global<Context>().life) {}

// Swapping hands the old object to the other side, which releases it when it is destroyed. For a
// temporary, as in an assignment from NewTexture() or {}, that is at the end of the statement.
GpuObject& GpuObject::operator=(GpuObject&& other) noexcept {
    std::swap(name_, other.name_);
    std::swap(release_, other.release_);
    std::swap(context_, other.context_);
    return *this;
}

GpuObject::~GpuObject() {
    if (*this) release_(name_);
}

GpuObject NewBuffer() {
    GLuint name = 0;
    glGenBuffers(1, &name);
    return {name, [](GLuint n) { glDeleteBuffers(1, &n); }};
}

void GpuObject::ForgetAll() {
    // Objects made earlier keep the old life token. Members are assigned in their order, so the
    // new token is in place before the remembered target is let go.
    Global<Context>() = {};
}

// --- Textures

void GpuTexture::Bind(Texture& texture, int unit) {
    GpuTexture& gpu = *texture.gpu_;
    const bool isNew = !gpu.texture_;
    if (isNew) {
        gpu.texture_ = NewTexture();
        // A new texture has neither pixels nor sampling settings, so both must be sent whatever
        // was sent before.
        texture.changed_.NothingIsKnown();
    }
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, gpu.texture_.Name());
    // A render target has no pixels to upload: it gets empty storage once, and its contents come
    // from drawing.
    if (auto* target = dynamic_cast<RenderTexture*>(&texture)) {
        if (isNew) {
            const Format format = FormatOf(target->Target());
            glTexImage2D(GL_TEXTURE_2D, 0, format.internal, texture.Width(), texture.Height(), 0, format.format,
                         format.type, nullptr);
        }
    } else if (texture.changed_ & Texture::kPixels) {
        Upload(texture, isNew);
    }
    if (texture.changed_ & Texture::kSampling) {
        const auto wrap = [](bool repeats) { return repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE; };
        // The two tests differ on purpose of effect: a mode that is neither Clamp nor Repeat
        // repeats sideways but clamps upwards.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap(texture.Wrap() != TextureWrap::Clamp));
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap(texture.Wrap() == TextureWrap::Repeat));
        // A filter that uses mip levels needs all of them to be there; with a single level, the
        // plain filter is chosen.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, MinFilter(texture.Filter(), texture.MipLevels() > 1));
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER,
                        texture.Filter() == TextureFilter::Point ? GL_NEAREST : GL_LINEAR);
    }
    // Comes last, because both the pixel mark and the sampling mark are tested above.
    texture.changed_.AllIsKnown();
}

std::uint64_t GpuTexture::StateOf(const Texture& texture) {
    return texture.changed_.Number();
}

void GpuTexture::MarkChanged(RenderTexture& texture) {
    // Bind uploads nothing for this mark on a render target, and clears it with the others.
    static_cast<Texture&>(texture).changed_ |= Texture::kPixels;
}

bool GpuTexture::Reads(PixelFormat format) {
    GLint count = 0;
    glGetIntegerv(GL_NUM_COMPRESSED_TEXTURE_FORMATS, &count);
    std::vector<GLint> known(static_cast<std::size_t>(std::max(count, 0)));
    // The driver writes as many values as it counted, so the list must have its full size before
    // this call.
    if (!known.empty()) glGetIntegerv(GL_COMPRESSED_TEXTURE_FORMATS, known.data());
    // Uncompressed formats pass without a look at the list, where their value of 0 would not be a
    // format.
    return !IsCompressed(format) || std::ranges::count(known, static_cast<GLint>(CompressedFormatOf(format))) > 0;
}

// Works on the texture that Bind has just bound. A new one gets all levels in full; a known one
// gets only what its levels mark as changed.
void GpuTexture::Upload(Texture& texture, bool isNew) {
    const Format format = FormatOf(texture.Format());
    // Rows lie without padding: three Rgb24 pixels take 9 bytes, where the default alignment of 4
    // would step by 12.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (isNew) {
        // The pixels were given up after an earlier upload, so a texture that must be made anew
        // fetches them again through again_.
        if (texture.again_ && texture.Pixels().empty()) {
            if (const auto same = texture.again_()) texture.levels_ = std::move(same->levels_);
        }
        // Without this limit OpenGL expects levels down to a single pixel and treats a shorter
        // chain as incomplete. Three levels give 2 here.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, texture.MipLevels() - 1);
        if (texture.Format() == PixelFormat::R8) {
            // One channel reads as white with that coverage.
            for (const GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B}) {
                glTexParameteri(GL_TEXTURE_2D, channel, GL_ONE);
            }
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
        }
    }
    GLint number = 0;
    for (Texture::Level& level : texture.levels_) {
        if (IsCompressed(texture.Format())) {
            // Any change to a compressed level sends the whole level again.
            if (isNew || level.changedRight > 0) {
                UploadCompressed(texture.Format(), number, level.width, level.height, level.pixels);
            }
        } else if (isNew) {
            glTexImage2D(GL_TEXTURE_2D, number, format.internal, level.width, level.height, 0, format.format,
                         format.type, level.pixels.data());
        } else if (level.changedRight > 0) {
            // The pointer stays at the start of the level, and these settings find the changed
            // part in it. With columns 10 to 20 and rows 5 to 9 changed in a level 64 wide, 10 by
            // 4 pixels are read, each row 64 after the last.
            glPixelStorei(GL_UNPACK_ROW_LENGTH, level.width);
            glPixelStorei(GL_UNPACK_SKIP_PIXELS, level.changedLeft);
            glPixelStorei(GL_UNPACK_SKIP_ROWS, level.changedBottom);
            glTexSubImage2D(GL_TEXTURE_2D, number, level.changedLeft, level.changedBottom,
                            level.changedRight - level.changedLeft, level.changedTop - level.changedBottom,
                            format.format, format.type, level.pixels.data());
            // These settings belong to the context, not to the texture, and would shift the next
            // upload if they stayed.
            for (const GLenum setting : {GL_UNPACK_ROW_LENGTH, GL_UNPACK_SKIP_PIXELS, GL_UNPACK_SKIP_ROWS}) {
                glPixelStorei(setting, 0);
            }
        }
        // A right edge of 0 is what marks a level as unchanged.
        level.changedLeft = level.changedBottom = level.changedRight = level.changedTop = 0;
        // A texture that can be fetched again need not keep a second copy in memory; the emptied
        // list is what the test at the start of a new upload looks for.
        if (texture.again_) Texture::Release(std::exchange(level.pixels, {}));
        ++number;
    }
}

// Returns false when the device cannot draw to the texture's format. Otherwise the framebuffer to
// draw into is left bound, the one with samples if there is one.
bool GpuTexture::BindAsTarget(RenderTexture& texture, bool needsDepth) {
    // Makes sure the texture has a name and storage before it is attached. It also takes the place
    // of whatever was bound to unit 0.
    Bind(texture, 0);
    GpuTexture& gpu = *static_cast<Texture&>(texture).gpu_;
    if (!gpu.framebuffer_) {
        gpu.framebuffer_ = NewFramebuffer();
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, gpu.texture_.Name(), 0);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
            // Dropped again, so that a later call does not take it for a usable one.
            gpu.framebuffer_ = {};
            return false;
        }
    }
    using enum RenderTexture::DepthBuffer;
    // Depth and smoothing come together: Bits24 has both at all times, WhenNeeded only while depth
    // is asked for. The plain framebuffer has colour alone.
    const bool isSmooth = texture.Depth() == Bits24 || (texture.Depth() == WhenNeeded && needsDepth);
    if (isSmooth && !gpu.smoothFramebuffer_) {
        gpu.smoothFramebuffer_ = NewFramebuffer();
        const auto format = static_cast<GLenum>(FormatOf(texture.Target()).internal);
        // Attaches to the framebuffer bound one step earlier, so that one has to be made first.
        gpu.smoothColor_ = NewSamples(texture, format, GL_COLOR_ATTACHMENT0);
        gpu.smoothDepth_ = NewSamples(texture, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
    }
    if (!isSmooth && gpu.smoothFramebuffer_) {
        // Frees the sample storage. The picture is not lost, because DrawTo finishes a target when
        // it leaves it and asks for depth again while the same target still has samples.
        for (GpuObject* part : {&gpu.smoothFramebuffer_, &gpu.smoothColor_, &gpu.smoothDepth_}) *part = {};
    }
    glBindFramebuffer(GL_FRAMEBUFFER, (gpu.smoothFramebuffer_ ? gpu.smoothFramebuffer_ : gpu.framebuffer_).Name());
    return true;
}

bool GpuTexture::DrawTo(const std::shared_ptr<RenderTexture>& target, bool needsDepth) {
    std::shared_ptr<RenderTexture>& previous = Global<Context>().target;
    // Must come before the new target is bound, as Finish copies from the framebuffer that is
    // still bound for reading.
    if (previous && previous != target) Finish(*previous);
    // Whoever adds to a picture finds it where it lies.
    const bool hasSamples = target && target == previous && static_cast<Texture&>(*target).gpu_->smoothFramebuffer_;
    // Writes into the shared Context through the reference, so the comparisons with the old target
    // have to come first.
    previous = target;
    if (target) return BindAsTarget(*target, needsDepth || hasSamples);
    // Without a target, framebuffer 0 is the screen.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return true;
}

void GpuTexture::ReadFrom(const std::shared_ptr<RenderTexture>& target) {
    // Goes through DrawTo so that another target still waiting with samples is finished first.
    // Afterwards the plain framebuffer is bound, from which pixels can be read.
    DrawTo(target, false);
    if (target) Finish(*target);
}

void GpuTexture::CopyToScreen(const std::shared_ptr<RenderTexture>& source, const Area& area) {
    ReadFrom(source);
    // Replaces only the side that is written; the source stays bound for reading.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // The scissor box also cuts copies between framebuffers, so it is set to the same area. It
    // stays that way afterwards.
    glScissor(area.left, area.bottom, area.Width(), area.Height());
    glBlitFramebuffer(area.left, area.bottom, area.right, area.top, area.left, area.bottom, area.right, area.top,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Brings what was drawn into the texture itself.
void GpuTexture::Finish(RenderTexture& texture) {
    const GpuTexture& gpu = *static_cast<Texture&>(texture).gpu_;
    if (gpu.smoothFramebuffer_) {
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, gpu.framebuffer_.Name());
        // The scissor box left from drawing would cut the copy, and the whole picture has to
        // arrive.
        glDisable(GL_SCISSOR_TEST);
        // Copying to a framebuffer without samples merges those of each pixel. OpenGL ES demands
        // the same rectangle on both sides for this.
        glBlitFramebuffer(0, 0, texture.Width(), texture.Height(), 0, 0, texture.Width(), texture.Height(),
                          GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glEnable(GL_SCISSOR_TEST);
    }
    // Binds for reading and drawing alike, so that what follows sees the merged picture.
    glBindFramebuffer(GL_FRAMEBUFFER, gpu.framebuffer_.Name());
}

// --- Meshes

std::uint64_t GpuMesh::StateOf(const Mesh& mesh) {
    return mesh.changed_.Number();
}

// Draws count indices from the index first on, both of which must lie within the triangle list.
// Buffers are made and filled on the way, as far as the mesh has changed.
void GpuMesh::Draw(Mesh& mesh, std::uint32_t first, std::uint32_t count) {
    if (!mesh.gpu_) mesh.gpu_ = std::make_unique<GpuMesh>();
    GpuMesh& gpu = *mesh.gpu_;
    if (!gpu.layout_) {
        GLuint name = 0;
        glGenVertexArrays(1, &name);
        gpu.layout_ = {name, [](GLuint n) { glDeleteVertexArrays(1, &n); }};
        for (GpuObject& part : gpu.parts_) part = NewBuffer();
        gpu.triangles_ = NewBuffer();
        // A new layout has all its inputs switched off, so the notes about them start at false as
        // well.
        gpu.isWhole_ = {};
        mesh.changed_.NothingIsKnown();
    }
    // Bound before the uploads, because the layout records the input settings and the index buffer
    // that are set from here on.
    glBindVertexArray(gpu.layout_.Name());

    const auto upload = [&](Mesh::Part part, Attribute attribute, const auto& list, GLint components, GLenum type) {
        if (mesh.changed_ & part) {
            glBindBuffer(GL_ARRAY_BUFFER, gpu.parts_[attribute].Name());
            glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.size() * sizeof(list[0])), list.data(),
                         GL_DYNAMIC_DRAW);
        }
        // A list that does not reach all vertices counts as missing: its shader input reads as a constant.
        const bool isWhole = list.size() >= mesh.positions_.size();
        // The layout is touched only when a list becomes whole or stops being so. Refilling a
        // buffer keeps its name, so the recorded settings stay valid.
        if (isWhole == std::exchange(gpu.isWhole_[attribute], isWhole)) return;
        if (!isWhole) return glDisableVertexAttribArray(attribute);
        glBindBuffer(GL_ARRAY_BUFFER, gpu.parts_[attribute].Name());
        // Bytes are scaled to the range from 0 to 1, so a colour value of 255 reads as 1; floats
        // pass unchanged.
        glVertexAttribPointer(attribute, components, type, type == GL_UNSIGNED_BYTE, 0, nullptr);
        glEnableVertexAttribArray(attribute);
    };
    upload(Mesh::kPositions, kPosition, mesh.positions_, 3, GL_FLOAT);
    upload(Mesh::kColors, kColor, mesh.colors_, 4, GL_UNSIGNED_BYTE);
    upload(Mesh::kUv, kUv, mesh.uv_, 2, GL_FLOAT);
    upload(Mesh::kUv2, kUv2, mesh.uv2_, 2, GL_FLOAT);
    upload(Mesh::kNormals, kNormal, mesh.normals_, 3, GL_FLOAT);
    upload(Mesh::kTangents, kTangent, mesh.tangents_, 4, GL_FLOAT);
    // New positions matter here too, since fewer of them can leave old indices pointing past the
    // end.
    if (mesh.changed_ & (Mesh::kTriangles | Mesh::kPositions)) {
        const auto& triangles = mesh.triangles_;
        // With 4 positions the highest index allowed is 3. An empty list is not sound either, and
        // max_element must not be read for it.
        gpu.isSound_ = !triangles.empty() && *std::ranges::max_element(triangles) < mesh.positions_.size();
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu.triangles_.Name());
        if (mesh.changed_ & Mesh::kTriangles) {
            glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles.size() * sizeof(triangles[0])),
                         triangles.data(), GL_DYNAMIC_DRAW);
        }
    }
    mesh.changed_.AllIsKnown();
    if (gpu.isSound_) {
        // The constant that shaders read when the mesh has no whole colour list: opaque white,
        // which leaves a product unchanged.
        glVertexAttrib4f(kColor, 1, 1, 1, 1);
        // The offset is in bytes: starting at index 6 gives 24.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(std::size_t{first} * sizeof(std::uint32_t)));
    }
    // Keeps index buffers bound later from being recorded in this mesh's layout.
    glBindVertexArray(0);
}

}  // namespace Engine::Detail
