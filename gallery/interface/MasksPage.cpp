/*
 * Shows ways to cut a picture: rounded corners, crop modes, a soft mask and a movable window of
 * blurred background. Most samples share one photograph, made once and held by shared pointers.
 * The soft mask ties a picture and a text to a mask sprite, which also answers touches with the
 * share it lets through at that point. The window brings its own larger landscape and changes only
 * its borders when pushed.
 */
#include <fmt/format.h>

#include "common/interface/display/BlurredInterfaceDynamicObject.h"
#include "common/interface/display/CroppedSprite.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/display/SpriteMask.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/templates/Pictures.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/TextMesh.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Landscape.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;
using Photo = std::shared_ptr<Engine::Texture>;

// The middle of the photograph, which is half as wide again as it is high.
void AddRounded(SceneObject& page, const Photo& photo, const Engine::Rect& place, int radius) {
    page.Instantiate(
        [&](SceneObject& object) {
            auto& picture = object.Add<MaskedSprite>();
            PlaceOnPage(picture, place);
            picture.optionalTexture = photo;
            picture.uv_size = {1, 1};
            // Takes the full height and as much of the width as keeps the proportions. A place of
            // 80 by 96 shows 0.83 / 1.5 = 0.56 of the width, starting at 0.22. This holds for
            // places up to 1.5 times as wide as high; beyond that the part would be wider than the
            // photograph.
            picture.uv_width = place.width / place.height / 1.5f;
            picture.uv_height = 1;
            picture.uv_left = (1 - picture.uv_width) / 2;
            SetRoundMask(picture, radius);
        },
        "Rounded");
}

void AddCropped(SceneObject& page, const Photo& photo, const Engine::Rect& place, CropMode mode, const char* name) {
    AddCaption(page, name, {place.x, place.y - 12}, "SizeCaption");
    SceneObject& frame = page.AddChild(name);
    PlaceOnPage(frame.Add<Control>(), place);
    // Lies behind the picture and shows wherever a crop mode leaves part of the frame empty.
    frame.Instantiate(MakeBox({.radius = 0, .colorTag = "CardBackground"}), "Ground");
    frame.Instantiate(
        [&](SceneObject& object) {
            auto& cropped = object.Add<CroppedSprite>();
            cropped.anchor = {Anchor::BothSides, Anchor::BothSides};
            cropped.cropMode = mode;
            // The photograph goes on a child, while the CroppedSprite above it carries the mode
            // and the size.
            object.AddChild("Sprite").Add<Sprite>().optionalTexture = photo;
        },
        "Picture");
}

// Says how much a mask lets through where one touches it.
struct Probe : Sprite9 {
    Engine::Ref<SpriteText> answer;

    void OnClick(Vector2 pos) override {
        // Reads the SpriteMask on the same object, so a Probe needs one by the time it is touched.
        // Where the mask has no answer, the last text stays. A sample of 0.5 reads "50 % shows
        // here".
        const auto part = Object().Get<SpriteMask>()->Parameters().SampleMask(FromMiddle(pos));
        if (part) answer->SetText(fmt::format("{:.0f} % shows here", *part * 100));
    }
};

// A picture and a text that show only where the ring covers them.
void AddSoftMask(SceneObject& page, const Photo& photo, float y) {
    SceneObject& frame = page.AddChild("Soft mask");
    PlaceOnPage(frame.Add<Control>(), {0, y, 288, 128});
    SceneObject& picture = frame.Instantiate(
        [&](SceneObject& object) {
            auto& sprite = object.Add<Sprite>();
            sprite.anchor = {Anchor::BothSides, Anchor::BothSides};
            // The picture and the text each need this material and a place in the mask's list of
            // masked objects.
            sprite.material = std::make_shared<Engine::Material>("SoftMask");
            sprite.optionalTexture = photo;
            sprite.uv_size = {1, 1};
            // Leaves out a fifth at the top and at the bottom, as the frame of 288 by 128 is
            // flatter than the photograph.
            sprite.uv_top = 0.2f;
            sprite.uv_width = 1;
            sprite.uv_height = 0.6f;
        },
        "Masked picture");
    Control& text = AddCaption(frame, "21:29", {108, 56}, "SizeDisplay", "Text");
    // A text is drawn by the renderer of its mesh, so the material is set there.
    text.Object().Get<SpriteText>()->TextMesh().Renderer().SetMaterial(std::make_shared<Engine::Material>("SoftMask"));
    // Made last because it refers to the picture and the text.
    frame.Instantiate(
        [&](SceneObject& object) {
            auto& mask = object.Add<Probe>();
            mask.SetMouseControl(true);
            // The answer belongs to the page and stands 12 below the frame, outside the masked
            // objects, so it stays readable.
            mask.answer = AddCaption(page, "Touch it", {0, y + 140}, "SizeCaption").Object().Get<SpriteText>();
            mask.designSize = {264, 120};
            mask.textureName = "softBox";
            // With no opacity the mask's own sprite doesn't show, but it still takes touches.
            mask.color = {1, 1, 1, 0};
            object.Add<SpriteMask>().maskedObjects = {&picture, &text.Object()};
        },
        "Mask");
}

// A window that one pushes over a picture as large as the screen.
struct Window : Sprite {
    bool HasHorizontalRespond() const override { return true; }
    bool HasVerticalRespond() const override { return true; }
    void OnMove(Vector2, Vector2 delta) override {
        // The movement comes in pixels and the borders are in layout units: 30 pixels at a scale
        // of 3 move the window by 10. The upper border grows downwards, so its sign is turned
        // round.
        borderMin.x += delta.x / PixelScale();
        borderMax.y -= delta.y / PixelScale();
    }
};

void BuildWindow(SceneObject& object) {
    auto& window = object.Add<Window>();
    window.designSize = {136, 96};
    window.color = {1, 1, 1, 1};
    window.SetMouseControl(true);
    window.SetMaterial(std::make_shared<Engine::Material>("Backdrop"));
    window.optionalTexture = MakeLandscape(540, 1170);
    object.Add<BlurredInterfaceDynamicObject>();
}

}  // namespace

void BuildMasksPage(SceneObject& page) {
    // The size must keep the proportion of 3 to 2 that AddRounded counts on.
    const Photo photo = MakeLandscape(600, 400);
    AddRounded(page, photo, {0, 8, 144, 96}, 16);
    AddRounded(page, photo, {152, 8, 80, 96}, 24);
    // A radius of half the side turns the square into a circle.
    AddRounded(page, photo, {240, 8, 48, 48}, 24);

    // Two flat frames and two nearly square ones, so the modes meet places both wider and narrower
    // than the photograph.
    AddCropped(page, photo, {0, 144, 136, 72}, CropMode::CropAll, "CropAll");
    AddCropped(page, photo, {152, 144, 136, 72}, CropMode::CropX, "CropX");
    AddCropped(page, photo, {0, 248, 136, 120}, CropMode::CropY, "CropY");
    AddCropped(page, photo, {152, 248, 136, 120}, CropMode::HorizontalBanner, "HorizontalBanner");
    AddSoftMask(page, photo, 392);
    AddCaption(page, "Push the window up to see the evening sky", {0, 564});
    AddSample(page, BuildWindow, {0, 580});
}

}  // namespace Tovu::Interface
