/*
 * Turns what cameras see, and single quads and meshes, into recordings that are then drawn through
 * OpenGL. For a frame, DrawFrame lets the cameras note their work one after the other and draws
 * the result only when it differs from the last one; outside a frame an operation is drawn as soon
 * as it ends. A camera collects the scene, sorts it into items, combines these into commands and
 * records them with their shader values. All of this shares one State, so target, viewport, clip
 * and matrices must be set before a shape is added.
 */
#include "engine/render/Graphics.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <tuple>
#include <vector>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/Screen.h"
#include "engine/math/Rounding.h"
#include "engine/render/ActiveCameras.h"
#include "engine/render/Batch.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Programs.h"
#include "engine/render/Recording.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

// Larger meshes keep buffers of their own and are drawn alone.
constexpr int kMostBatchedVertices = 4096;
// Distances that differ by less than this part of a pixel count as equal, so that rounding errors change no order.
constexpr float kDepthSteps = 64;

// One material of one renderer, with the triangles it covers. As order differs for every item of a
// pass, no two are equal, and std::sort, which may swap equal ones, gives the same result for the
// same scene.
struct Item {
    int queue;
    float depth;  // lower ones are drawn first
    unsigned order;
    const Detail::DrawList::Entry* entry;
    const Material* material;
    Mesh::Range triangles;

    bool operator<(const Item& other) const {
        return std::tie(queue, depth, order) < std::tie(other.queue, other.depth, other.order);
    }
};

// Neighbours that look alike.
struct Command {
    const Material* material;
    MeshRenderer* alone;  // null for a part of the batch
    std::uint32_t first;
    std::uint32_t count;
    int clip;
};

// What looking at the scene for one camera needs. It is kept, so that a steady frame allocates nothing.
struct CameraPass {
    std::shared_ptr<const Shader> replacement;  // of all materials' shaders, or null
    // A deque, because items and commands point to its elements and adding at the end must not
    // move them.
    std::deque<Material> replaced;
    Detail::DrawList list;
    std::vector<Item> items;
    std::vector<Command> commands;

    bool Draws(const Material& material) const {
        const auto& shader = material.GetShader();
        return shader && (!replacement || replacement->Replaces(shader->RenderType()));
    }
    // Call it only after Draws said yes, since a replacement needs the material's own shader. The
    // copy gets that shader's render type as a keyword, by which the replacement can tell what it
    // draws.
    const Material* Look(const Material& material) {
        if (!replacement) return &material;
        Material& copy = replaced.emplace_back(material);
        copy.EnableKeyword(material.GetShader()->RenderType());
        copy.SetShader(replacement);
        return &copy;
    }
};

bool HoldsFloats(TargetFormat format) {
    return format != TargetFormat::R8 && format != TargetFormat::Rgba8;
}

// From the corners -1 and 1 of a picture.
Matrix4x4 ToPixels(const Rect& area) {
    return {{{area.width / 2, 0, 0, area.Center().x},
             {0, area.height / 2, 0, area.Center().y},
             {0, 0, 1, 0},
             {0, 0, 0, 1}}};
}

bool IsTransparent(const Mesh& mesh) {
    return mesh.Colors().size() >= mesh.Positions().size() &&
           std::ranges::all_of(mesh.Colors(), [](const Color32& color) { return color.a == 0; });
}

}  // namespace

struct Graphics::State {
    std::shared_ptr<RenderTexture> target;
    Rect viewport;
    Matrix4x4 pixelMatrix;
    Detail::Programs programs;
    Properties own;  // what the graphics side itself tells each shader
    Detail::Area cut;
    bool isFading = false;  // at an edge of the clip area
    // One for each depth of nesting, used again by later cameras. They are held by pointer, so
    // that a nested camera can lengthen the list while the outer one still works with its own.
    std::vector<std::unique_ptr<CameraPass>> passes;
    std::size_t nesting = 0;  // a camera may be drawn by what another one raises
    std::vector<Ref<Camera>> cameras;

    // Cameras only note what they draw. A frame that equals the one before needs no drawing.
    Detail::Recording shown;
    Detail::Recording frame;
    Detail::Recording atOnce;
    bool isInFrame = false;
    bool isFrameWhole = false;     // nothing was drawn while it was noted
    bool isScreenUnknown = true;   // it shows something else than the last frame
    bool isPictureInReach = true;  // ... which can be read, and drawn upon

    Vector2 TargetSize() const {
        if (target) return {static_cast<float>(target->Width()), static_cast<float>(target->Height())};
        return Global<Screen>().Size();
    }
    Detail::Recording& Current() { return isInFrame ? frame : atOnce; }
    void Begin(Detail::Recording::Stage stage);
    void End();

    void SetClip(const Detail::Clip* clip);
    void Add(const Material& material, int pass, Detail::Recording::Shape shape, bool canWait = false);

    void Sort(CameraPass& pass, const Camera& camera);
    void Combine(CameraPass& pass);
    void Record(CameraPass& pass, const Camera& camera);

    void BringBackPicture();
    void PrepareReading();
    void DrawRecorded();
};

Graphics::Graphics() : state_(std::make_unique<State>()) {}
Graphics::~Graphics() = default;

// --- Materials

bool Graphics::Prepare(const Material& material) {
    const std::size_t before = state_->programs.Count();
    state_->programs.Get(material, {});
    return state_->programs.Count() > before;
}

void Graphics::AllowNewLooks(std::optional<std::size_t> count) {
    state_->programs.AllowNew(count);
}

// Goes before the Add that it is meant for, and after the viewport is set, because the area is cut
// to that. Without a clip the whole viewport is open, which also undoes what an earlier clip left
// behind.
void Graphics::State::SetClip(const Detail::Clip* clip) {
    cut = Detail::Area::Of(clip ? clip->visible.Intersection(viewport) : viewport);
    const Rect edges = clip ? clip->fadeEdges : Rect{};
    const FadeWidths fade = clip ? clip->fade : FadeWidths{};
    own.SetVector("_ClipEdges", {edges.x, edges.y, edges.Right(), edges.Top()});
    own.SetVector("_ClipFade", {fade.left, fade.bottom, fade.right, fade.top});
    isFading = fade != FadeWidths{};
}

// Needs a material with a shader, and the matrices, clip and viewport already in place, because it
// hands own and cut over as they are now.
void Graphics::State::Add(const Material& material, int pass, Detail::Recording::Shape shape, bool canWait) {
    const Shader& shader = *material.GetShader();
    const std::shared_ptr<Texture> picture = material.MainTexture();
    // Fading edges let the background through, so they rule out a solid shape but not a plain one:
    // a solid shader with a white picture at such an edge has isSolid false and isPlain true.
    const bool isSolid = shader.IsSolid() && !isFading && (!picture || picture->IsSolid());
    const bool isPlain = shader.IsSolid() && (!picture || picture->IsWhite());
    const Detail::Program* program = programs.Get(material, {pass, isFading, isPlain}, canWait && isInFrame);
    if (!program || !*program) return;
    const Material& original = material.Original() ? *material.Original() : material;
    // From the nearest to the most general: graphics side, material, its original, global values,
    // shader defaults. A material without an original stands here twice, which keeps the list at
    // five entries.
    const Properties* sources[] = {&own, &material.Values(), &original.Values(), &Global<GlobalProperties>(),
                                   &shader.Defaults()};
    Current().Add({program, &shader, cut, isSolid}, sources, std::move(shape));
}

// --- Frames

bool Graphics::DrawFrame() {
    State& state = *state_;
    SetTarget(nullptr);
    // What a camera raises may destroy others, so the frame walks a list of its own.
    std::vector<Ref<Camera>>& cameras = state.cameras;
    cameras.clear();
    for (Camera* camera : Global<ActiveCameras>().all) {
        const auto depth = [](const Ref<Camera>& other) { return other->Depth(); };
        // upper_bound puts a camera behind those of equal depth, so these keep their order: a
        // second camera of depth 0 lands after the first and before one of depth 1.
        cameras.insert(std::ranges::upper_bound(cameras, camera->Depth(), {}, depth), camera);
    }
    state.frame.Clear();
    state.isInFrame = state.isFrameWhole = true;
    for (const Ref<Camera>& camera : cameras) {
        if (camera) Draw(*camera);
    }
    state.isInFrame = false;

    // Only a whole frame can be compared with the last one; where something was drawn in between,
    // the recording has lost its beginning.
    const bool isNew = state.isScreenUnknown || !state.isFrameWhole || !(state.frame == state.shown);
    if (isNew) {
        state.frame.Draw();
        std::swap(state.frame, state.shown);
        // After a frame drawn in pieces, shown holds only the last piece, so the next frame must
        // be drawn in any case.
        state.isScreenUnknown = !state.isFrameWhole;
        RenderTexture::ReleaseIdle();
    }
    state.isPictureInReach = isNew;
    return isNew;
}

void Graphics::ForgetFrame() {
    state_->isScreenUnknown = true;
}

void Graphics::ForgetAll() {
    // Comes before the old State goes, because its members release what they own, and names from
    // the lost context must not be released in a new one.
    Detail::GpuObject::ForgetAll();
    state_ = std::make_unique<State>();
    // The new State has no viewport yet. The event comes last, so that its listeners can draw at
    // once.
    SetTarget(nullptr);
    PicturesLost();
}

// Draws what was noted until now. Then the rest of a frame can't be compared any more.
void Graphics::State::DrawRecorded() {
    Detail::Recording& recorded = Current();
    if (isInFrame) isFrameWhole = false;
    recorded.Draw();
    recorded.Clear();
}

void Graphics::State::Begin(Detail::Recording::Stage stage) {
    if (!isInFrame) {
        BringBackPicture();
        if (target) {
            Detail::GpuTexture::MarkChanged(*target);
        } else {
            // What is drawn now lies over the last frame, so an equal one must not be skipped next
            // time.
            isScreenUnknown = true;
        }
    }
    stage.target = target;
    stage.viewport = Detail::Area::Of(viewport);
    Current().Begin(std::move(stage));
}

// A frame is drawn as a whole, when all is known.
void Graphics::State::End() {
    if (!isInFrame) DrawRecorded();
}

// The screen loses its picture when it is shown.
void Graphics::State::BringBackPicture() {
    if (target || isInFrame || isPictureInReach) return;
    shown.Draw();
    isPictureInReach = true;
}

// With all that was drawn to the target.
void Graphics::State::PrepareReading() {
    // In a frame the shapes are only noted so far and would be missing from what is read. Outside
    // one, End has drawn them already.
    if (isInFrame) DrawRecorded();
    BringBackPicture();
    Detail::GpuTexture::ReadFrom(target);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

// --- Cameras

void Graphics::Draw(Camera& camera, const std::shared_ptr<const Shader>& replacement) {
    State& state = *state_;
    const std::shared_ptr<RenderTexture> previous = state.target;
    // Done once more after the events, whose listeners may have set another target or viewport.
    const auto aim = [&] {
        SetTarget(camera.Target());
        SetViewport(camera.PixelViewport());
    };
    aim();
    camera.BeforeRender(camera);

    if (state.viewport.width > 0 && state.viewport.height > 0) {
        // The outermost camera uses the first pass, one that is drawn from its BeforeDraw events
        // the second, and so on.
        if (state.passes.size() == state.nesting) state.passes.push_back(std::make_unique<CameraPass>());
        CameraPass& pass = *state.passes[state.nesting++];
        pass.replacement = replacement;
        pass.list.Collect(Global<Scene>().Root());
        // Before anything is noted, because this may change materials and meshes.
        for (const auto& entry : pass.list.Entries()) {
            const auto isDrawn = [&](const auto& material) { return pass.Draws(*material); };
            // Told are only renderers on a layer that the camera sees and, with a replacement,
            // with a material that it draws. Whether they are active is left to Sort, as a
            // listener may change it.
            if ((camera.Layers() & LayerMask(entry.layer)) && !entry.renderer->BeforeDraw.Empty() &&
                (!replacement || std::ranges::any_of(entry.renderer->SharedMaterials(), isDrawn))) {
                entry.renderer->BeforeDraw(camera);
            }
        }
        aim();
        // No event is raised between Combine and End: a camera drawn at once in between would draw
        // and clear the recording in which Combine has placed its vertices.
        state.Sort(pass, camera);
        state.Combine(pass);
        state.Record(pass, camera);
        pass.replaced.clear();
        --state.nesting;
        state.End();
    }

    camera.AfterScene(camera);
    camera.AfterRender(camera);
    SetTarget(previous);
}

void Graphics::State::Sort(CameraPass& pass, const Camera& camera) {
    pass.items.clear();
    const Vector3 forward = camera.Object().Rotation() * Vector3{0, 0, 1};
    const Vector3 eye = camera.Object().Position();
    unsigned order = 0;
    for (const auto& entry : pass.list.Entries()) {
        if (!(camera.Layers() & LayerMask(entry.layer)) || !entry.renderer->IsActiveAndEnabled() ||
            entry.renderer->GetMesh().IsEmpty()) {
            continue;
        }
        if (entry.clip >= 0) {
            const Rect& visible = pass.list.GetClip(entry.clip).visible;
            if (visible.width <= 0 || visible.height <= 0) continue;
        }
        // Measured along the view direction to the object's position, not to its nearest triangle:
        // an object at (3, 0, 10) is 10 away for a camera at the origin that looks along z.
        float distance = Dot(entry.renderer->Object().Position() - eye, forward);
        if (!std::isfinite(distance)) continue;
        // A distance of 2 and one of 2.001 both become 128, and so keep the order of the scene.
        if (camera.IsOrthographic()) distance = RoundHalfUp(distance * kDepthSteps);
        for (std::size_t i = 0; i < entry.renderer->SharedMaterials().size(); ++i) {
            const Material& own = *entry.renderer->SharedMaterials()[i];
            const Mesh::Range triangles = entry.renderer->GetMesh().TrianglesFor(i);
            if (!pass.Draws(own) || triangles.count == 0) continue;
            const Material* material = pass.Look(own);
            // Negated, so that the farthest comes first and nearer ones are drawn over it:
            // distances 5 and 10 give -5 and -10, and 10 goes first.
            Item item{0, -distance, order++, &entry, material, triangles};
            if (!camera.IsOrthographic()) {
                item.queue = material->Queue();
                // Opaque things go from near to far instead: the depth test can then reject hidden
                // pixels before they are shaded.
                if (!material->GetShader()->IsTransparent()) item.depth = distance;
            }
            pass.items.push_back(item);
        }
    }
    if (!std::is_sorted(pass.items.begin(), pass.items.end())) std::sort(pass.items.begin(), pass.items.end());
}

void Graphics::State::Combine(CameraPass& pass) {
    pass.commands.clear();
    Detail::Batch& batch = Current().Vertices();
    for (const Item& item : pass.items) {
        MeshRenderer& renderer = *item.entry->renderer;
        const Mesh& mesh = renderer.GetMesh();
        const int clip = item.entry->clip;
        if (item.material->GetShader()->IsTinted() && IsTransparent(mesh)) continue;
        if (!item.material->GetShader()->AllowsBatches() || mesh.VertexCount() > kMostBatchedVertices) {
            pass.commands.push_back({item.material, &renderer, item.triangles.first, item.triangles.count, clip});
            continue;
        }
        const std::uint32_t first = batch.Size();
        if (!batch.Add(mesh, item.triangles, renderer.Object().LocalToWorld())) continue;
        const std::uint32_t count = batch.Size() - first;
        Command* last = pass.commands.empty() ? nullptr : &pass.commands.back();
        // Only the last command may grow: joining an earlier one would draw the item before things
        // that belong beneath it. Looks A, A, B, A give three commands. Neighbours lie one behind
        // the other in the batch, so a range of 6 that gets 6 more just becomes 12 long.
        if (last && !last->alone && last->clip == clip && last->material->LooksLike(*item.material)) {
            last->count += count;
        } else {
            pass.commands.push_back({item.material, nullptr, first, count, clip});
        }
    }
}

void Graphics::State::Record(CameraPass& pass, const Camera& camera) {
    const Matrix4x4 viewProjection = camera.ProjectionMatrix() * camera.ViewMatrix();
    // Depth is cleared even where the colour stays, unless the camera clears nothing. Orthographic
    // scenes rely on their sorted order and not on a depth test.
    Detail::Recording::Stage stage{.clearsDepth = camera.Clear() != ClearMode::Nothing,
                                   .testsDepth = !camera.IsOrthographic()};
    if (camera.Clear() == ClearMode::Color) stage.background = camera.Background();
    if (camera.IsOrthographic()) stage.toPixels = ToPixels(viewport) * viewProjection;
    Begin(std::move(stage));
    own.SetMatrix("_ViewProjection", viewProjection);
    const Vector3 eye = camera.Object().Position();
    own.SetVector("_Eye", {eye.x, eye.y, eye.z, 1});
    for (const Command& command : pass.commands) {
        SetClip(command.clip < 0 ? nullptr : &pass.list.GetClip(command.clip));
        // Batched vertices are in the world already, while a mesh drawn alone still has its own
        // coordinates.
        own.SetMatrix("_ObjectToWorld", command.alone ? command.alone->Object().LocalToWorld() : Matrix4x4{});
        for (int i = 0; i < command.material->GetShader()->PassCount(); ++i) {
            Add(*command.material, i,
                {command.alone ? command.alone->SharedMesh() : nullptr, command.first, command.count}, true);
        }
    }
}

// --- Targets

const std::shared_ptr<RenderTexture>& Graphics::Target() const {
    return state_->target;
}

void Graphics::SetTarget(std::shared_ptr<RenderTexture> target) {
    state_->target = std::move(target);
    const Vector2 size = state_->TargetSize();
    SetViewport({0, 0, size.x, size.y});
    SetPixelMatrix(0, size.x, 0, size.y);
}

// Tries it out: a small target is cleared to red and read back. Within a frame the reading draws
// what was noted so far, so the frame no longer counts as whole.
bool Graphics::Supports(TargetFormat format) {
    const std::shared_ptr<RenderTexture> previous = state_->target;
    const Rect viewport = state_->viewport;
    const Matrix4x4 pixelMatrix = state_->pixelMatrix;
    const auto probe = std::make_shared<RenderTexture>(2, 2, RenderTexture::DepthBuffer::None, format);
    const bool isDrawn = Detail::GpuTexture::DrawTo(probe);
    if (isDrawn) {
        SetTarget(probe);
        Clear({1, 0, 0, 1});
    }
    const bool isSupported = isDrawn && ReadPixels().pixels[0] == 255;
    // SetTarget resets viewport and pixel matrix, so these are put back after it.
    SetTarget(previous);
    SetViewport(viewport);
    state_->pixelMatrix = pixelMatrix;
    return isSupported;
}

bool Graphics::Supports(PixelFormat format) {
    return Detail::GpuTexture::Reads(format);
}

void Graphics::Clear(const Color& color) {
    state_->Begin({.background = color, .clearsDepth = true});
    state_->End();
}

Image Graphics::ReadPixels(int channels) {
    const Vector2 size = state_->TargetSize();
    // Four channels are read in any case, because OpenGL ES takes GL_RGBA for targets of bytes and
    // of floats alike.
    Image all{static_cast<int>(size.x), static_cast<int>(size.y), 4, {}};
    all.pixels.resize(static_cast<std::size_t>(all.width) * static_cast<std::size_t>(all.height) * 4);
    state_->PrepareReading();
    if (state_->target && HoldsFloats(state_->target->Target())) {
        std::vector<float> values(all.pixels.size());
        glReadPixels(0, 0, all.width, all.height, GL_RGBA, GL_FLOAT, values.data());
        // Cuts to 0 to 1 before scaling: 0.5 becomes 128, 3.0 becomes 255, and negative values and
        // NaN become 0.
        std::ranges::transform(values, all.pixels.begin(), [](float value) {
            return Truncate<std::uint8_t>(RoundHalfUp(value > 0 ? std::min(value, 1.0f) * 255 : 0));
        });
    } else {
        glReadPixels(0, 0, all.width, all.height, GL_RGBA, GL_UNSIGNED_BYTE, all.pixels.data());
    }
    return channels == 4 ? all : WithoutCoverage(std::move(all));
}

PixelCopy Graphics::CopyPixels() {
    const Vector2 size = state_->TargetSize();
    state_->PrepareReading();
    return {static_cast<int>(size.x), static_cast<int>(size.y)};
}

// --- At once

void Graphics::Blit(const std::shared_ptr<Texture>& source, std::shared_ptr<RenderTexture> target) {
    Blit(source, std::move(target), Material("Copy"));
}

void Graphics::Blit(const std::shared_ptr<Texture>& source, std::shared_ptr<RenderTexture> target,
                    const Material& material, int pass) {
    const std::shared_ptr<RenderTexture> previous = state_->target;
    SetTarget(std::move(target));
    const Vector2 size = state_->TargetSize();
    Material withSource = material;
    withSource.SetMainTexture(source);
    DrawQuad({{0, 0, size.x, size.y}}, withSource, pass);
    SetTarget(previous);
}

void Graphics::SetViewport(const Rect& pixels) {
    state_->viewport = pixels;
    state_->own.SetVector("_TargetArea", {pixels.x, pixels.y, pixels.width, pixels.height});
}

void Graphics::SetPixelMatrix(float left, float right, float bottom, float top) {
    const float width = right - left;
    const float height = top - bottom;
    // Takes left to -1 and right to 1, and likewise bottom and top: with 0 and 800, x = 200
    // becomes 2 / 800 * 200 - 1 = -0.5. The two ends must differ, because their distance is a
    // divisor.
    state_->pixelMatrix = {{{2 / width, 0, 0, -(left + right) / width},
                            {0, 2 / height, 0, -(bottom + top) / height},
                            {0, 0, 1, 0},
                            {0, 0, 0, 1}}};
}

void Graphics::DrawQuad(const Quad& quad, const Material& material, int pass) {
    State& state = *state_;
    if (!material.GetShader()) return;
    state.Begin({});
    Detail::Batch& batch = state.Current().Vertices();
    const std::uint32_t first = batch.Size();
    const auto corner = [&](bool right, bool top) {
        const auto at = [&](const Rect& r) { return Vector2{right ? r.Right() : r.x, top ? r.Top() : r.y}; };
        return Detail::Batch::Vertex{at(quad.place), quad.color, at(quad.uv), at(quad.uv2)};
    };
    batch.AddQuad({corner(false, false), corner(false, true), corner(true, false), corner(true, true)});
    // Set before Add, which passes own on. The corners count in the pixel matrix, so no object's
    // matrix applies.
    state.own.SetMatrix("_ViewProjection", state.pixelMatrix);
    state.own.SetMatrix("_ObjectToWorld", {});
    state.SetClip(nullptr);
    state.Add(material, pass, {nullptr, first, batch.Size() - first});
    state.End();
}

void Graphics::DrawMesh(const std::shared_ptr<Mesh>& mesh, const Matrix4x4& toScreen, const Material& material,
                        int pass) {
    State& state = *state_;
    if (!material.GetShader() || mesh->IsEmpty()) return;
    state.Begin({});
    state.own.SetMatrix("_ViewProjection", toScreen);
    state.own.SetMatrix("_ObjectToWorld", {});
    state.SetClip(nullptr);
    state.Add(material, pass, {mesh, 0, static_cast<std::uint32_t>(mesh->Triangles().size())});
    state.End();
}

}  // namespace Engine
