/*
 * Fills an object with moving samples of what the renderer draws, laid out around it in pixels.
 * AddSprite is the common piece: a child with a coloured rectangle and a material, which several
 * sprites may share. The solid takes a longer way, as a camera of its own draws it into a texture
 * that a sprite then shows. Building happens once; after that two components keep the scene
 * moving, Turning by adding a small turn per frame and ScrollingList by placing its content from
 * the running clock.
 */
#include "gallery/engine/RenderBench.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/ClipArea.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;

MeshRenderer& AddSprite(SceneObject& parent, const Vector3& place, Vector2 size, const Color& color,
                        std::shared_ptr<Material> material) {
    SceneObject& object = parent.AddChild("Sprite");
    object.SetLocalPosition(place);
    auto& renderer = object.Add<MeshRenderer>();
    renderer.GetMesh().SetRectangle(size);
    renderer.GetMesh().SetColor(color);
    renderer.SetMaterial(std::move(material));
    return renderer;
}

struct Turning : Component {
    Vector3 axis{0, 0, 1};
    float degreesPerSecond = 20;
    void OnUpdate() override { Object().Rotate(degreesPerSecond * Global<Clock>().FrameTime(), axis); }
};

// A ring round the z axis: its tube of radius 0.4 follows a circle of radius 1, so that reach goes
// from 0.6 to 1.4. It has 64 * 24 = 1536 corners, and as many squares of two triangles.
std::shared_ptr<Mesh> MakeRing() {
    constexpr int kAround = 64;
    constexpr int kAcross = 24;
    std::vector<Vector3> positions;
    std::vector<std::uint32_t> triangles;
    for (int i = 0; i < kAround; ++i) {
        for (int j = 0; j < kAcross; ++j) {
            const float a = kTurn * static_cast<float>(i) / kAround;
            const float b = kTurn * static_cast<float>(j) / kAcross;
            const float reach = 1 + 0.4f * std::cos(b);
            positions.emplace_back(reach * std::cos(a), reach * std::sin(a), 0.4f * std::sin(b));
            // The corner's number in the order of the loops. The remainders close the ring both
            // ways: at(64, 3) is corner 3 again, so the last squares join the first ones and share
            // their corners.
            const auto at = [](int around, int across) {
                return static_cast<std::uint32_t>(around % kAround * kAcross + across % kAcross);
            };
            for (const std::uint32_t corner :
                 {at(i, j), at(i + 1, j), at(i, j + 1), at(i, j + 1), at(i + 1, j), at(i + 1, j + 1)}) {
                triangles.push_back(corner);
            }
        }
    }
    auto mesh = std::make_shared<Mesh>();
    mesh->SetPositions(positions);
    mesh->SetTriangles(triangles);
    mesh->ComputeNormals();
    return mesh;
}

// The solid stands far from the interface and shows there as a picture.
void AddSolidBehindGlass(SceneObject& parent, const Vector3& place) {
    constexpr int kSize = 400;
    constexpr Vector3 kStage{0, 1e5f, 0};
    SceneObject& solid = parent.AddChild("Solid");
    solid.SetPosition(kStage);
    auto& renderer = solid.Add<MeshRenderer>();
    renderer.SetMesh(MakeRing());
    renderer.SetMaterial(std::make_shared<Material>("Lit"));
    renderer.OwnMaterial()->SetColor("_Color", {1, 0.7f, 0.3f});
    solid.SetLocalRotation(Quaternion::Euler(30, 20, 0));
    solid.Add<Turning>().axis = {0, 1, 0};

    SceneObject& eye = parent.AddChild("Solid camera");
    eye.SetPosition(kStage + Vector3{0, 0, -5});
    auto& camera = eye.Add<Camera>();
    camera.SetPerspective(35);
    camera.SetDepth(-1);
    camera.SetBackground({0.1f, 0.12f, 0.2f});
    camera.SetTarget(std::make_shared<RenderTexture>(kSize, kSize, RenderTexture::DepthBuffer::Bits24));

    const auto picture = std::make_shared<Material>("Sprite");
    picture->SetMainTexture(camera.Target());
    AddSprite(parent, place, {kSize, kSize}, {}, picture);
    AddSprite(parent, place + Vector3{60, -100, -1}, {kSize, kSize / 2.0f}, {0.5f, 0.7f, 1, 0.4f},
              std::make_shared<Material>("Sprite"));
}

void AddMoons(SceneObject& parent, const Vector3& place) {
    constexpr int kCount = 8;
    for (int i = 0; i < kCount; ++i) {
        const float phase = kTurn * static_cast<float>(i) / kCount;
        const auto moon = std::make_shared<Material>("MoonDisc");
        // The light goes round in steps of 45 degrees: (0, 0, 1) at first, (1, 0, 0) for the third
        // moon, (0, 0, -1) for the fifth. It sits in the material, so these sprites can't share
        // one.
        moon->SetVector("_Light", {std::sin(phase), 0, std::cos(phase), 0});
        AddSprite(parent, place + Vector3{static_cast<float>(i) * 110, 0}, {100, 100}, {0.95f, 0.93f, 0.85f}, moon);
    }
}

// A window of the screen whose content moves up and down, or to and fro.
struct ScrollingList : Component, ClipArea {
    Vector2 size;
    Vector2 reach;
    FadeWidths fade;
    // AddList sets this right after adding the component. OnUpdate uses it without a check, so it
    // has to be there before the first frame.
    SceneObject* content = nullptr;

    void OnUpdate() override {
        // The remainder is taken in double before it becomes a float, so the movement stays smooth
        // however long the clock has run. Eight seconds are one full turn of the sine, which joins
        // end and start: with a reach of 200 the content is at +200 after 2 seconds and at -200
        // after 6.
        const auto time = static_cast<float>(std::fmod(Global<Clock>().RunningTime(), 8.0));
        content->SetLocalPosition(reach * std::sin(time / 8 * kTurn));
    }
    const SceneObject* ContentRoot() const override { return IsActiveAndEnabled() ? content : nullptr; }
    int ContentLayer() const override { return LayerByName("List"); }
    Rect ScreenRect() const override {
        // From a place counted from the middle of the screen to the corner of a window centred
        // there. At (240, 200) on a screen of 1000 x 900, a list of 500 x 400 has its corner at
        // (490, 450).
        const Vector2 corner = Object().Position().XY() + (Global<Screen>().Size() - size) / 2;
        return {corner.x, corner.y, size.x, size.y};
    }
    FadeWidths Fade() const override { return fade; }
};

ScrollingList& AddList(SceneObject& parent, const Vector3& place, Vector2 size) {
    SceneObject& object = parent.AddChild("List");
    object.SetLocalPosition(place);
    auto& list = object.Add<ScrollingList>();
    list.size = size;
    list.content = &object.AddChild("Content");
    list.content->SetLayer(list.ContentLayer());
    return list;
}

void AddLists(SceneObject& parent, const Vector3& place) {
    const auto plain = std::make_shared<Material>("Sprite");
    AddSprite(parent, place, {500, 400}, {1, 1, 1, 0.08f}, plain);
    ScrollingList& rows = AddList(parent, place + Vector3{0, 0, -1}, {500, 400});
    rows.reach = {0, 200};
    rows.fade = {0, 60, 0, 60};
    // Thirteen rows, 70 apart, reach 450 from the middle either way. The window shows 200 and the
    // content moves by 200, so 400 are needed and the end of the rows stays out of view.
    for (int i = -6; i <= 6; ++i) {
        const float shade = static_cast<float>(i + 6) / 12;
        const Vector3 row{0, static_cast<float>(i) * 70};
        AddSprite(*rows.content, row, {480, 60}, {0.2f + 0.6f * shade, 0.3f, 0.8f - 0.6f * shade}, plain);
    }
    // One row holds a list of its own, which is cut to both.
    ScrollingList& columns = AddList(*rows.content, {0, 0, -1}, {300, 60});
    columns.reach = {100, 0};
    for (int i = -5; i <= 5; ++i) {
        AddSprite(*columns.content, {static_cast<float>(i) * 50, 0}, {40, 40}, {1, 0.9f, 0.5f}, plain);
    }
}

void AddTurningSprites(SceneObject& parent, const Vector3& place) {
    constexpr int kSquares = 4;
    Image squares{kSquares, kSquares, 4, {}};
    for (int i = 0; i < kSquares * kSquares; ++i) {
        // Adding the row number shifts the pattern by one from row to row. With the even width of
        // 4, i alone would give stripes: pixel 3 is dark, and so is pixel 4, the first of the next
        // row.
        const bool isDark = (i + i / kSquares) % 2 == 1;
        const std::uint8_t shade = isDark ? 60 : 255;
        squares.pixels.insert(squares.pixels.end(), {shade, shade, shade, 255});
    }
    const auto checkered = std::make_shared<Material>("Sprite");
    checkered->SetMainTexture(std::make_shared<Texture>(std::move(squares)));
    checkered->MainTexture()->SetFilter(TextureFilter::Point);
    for (int i = 0; i < 10; ++i) {
        const float part = static_cast<float>(i) / 10;
        MeshRenderer& sprite = AddSprite(parent, place + Vector3{static_cast<float>(i) * 95, 0}, {70, 70},
                                         {1 - part, 0.6f, part, 0.3f + 0.7f * part}, checkered);
        // Ten steps of 36 degrees make a full turn. The sprites turn at the same speed, so the
        // steps between them remain.
        sprite.Object().SetLocalRotation(Quaternion::Euler(0, 0, 36 * static_cast<float>(i)));
        sprite.Object().Add<Turning>();
    }
}

}  // namespace

void BuildRenderBench(SceneObject& parent) {
    AddSolidBehindGlass(parent, {-290, 200});
    AddLists(parent, {240, 200});
    AddMoons(parent, {-385, -140});
    AddTurningSprites(parent, {-430, -270});
}

}  // namespace Engine
