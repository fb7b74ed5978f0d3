/*
 * Fills one page with samples that move or change: moons at five phases, a dial, hours on an arc,
 * a blurred bar over a landscape and a button with three states. BuildMotionPage sets them at
 * fixed places from top to bottom and wires those that act on one another, such as the button that
 * resumes the dial. Painted computes the dial's strip and mask, while the glass is drawn by a
 * camera into a texture that a sprite then shows. Click handlers hold plain references to
 * components, so these must live as long as the buttons that call them.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/interface/buttons/MultistateButton.h"
#include "common/interface/display/BlurManager.h"
#include "common/interface/display/EternalRotation.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/sliders/CurveRoll.h"
#include "common/interface/sliders/Spinner.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Landscape.h"
#include "gallery/interface/Pages.h"
#include "gallery/interface/SymbolsTest.h"

namespace Tovu::Interface {
namespace {

using Engine::Image;
using Engine::SceneObject;
using Engine::Texture;

constexpr float kPi = std::numbers::pi_v<float>;
constexpr Vector2 kView{288, 184};

// A picture from a colour for each place, 0 to 1 from the upper left corner.
template <class Paint>
std::shared_ptr<Texture> Painted(int width, int height, const Paint& paint) {
    Image image{width, height, 4, {}};
    // The rows are pushed from the lowest to the uppermost, since paint counts y from above while
    // the image begins with its bottom row. Without the backward loop the picture would stand on
    // its head.
    for (int y = height - 1; y >= 0; --y) {
        for (int x = 0; x < width; ++x) {
            // The half takes the middle of a pixel: with a width of 256, x runs from about 0.002
            // to 0.998 and meets neither edge.
            const Engine::Color color = paint((static_cast<float>(x) + 0.5f) / static_cast<float>(width),
                                              (static_cast<float>(y) + 0.5f) / static_cast<float>(height));
            for (const float channel : {color.r, color.g, color.b, color.a}) {
                // Clamped before the cast, as a value beyond 255 would wrap around in eight bits.
                // A channel of 0.5 gives 127.5, which is stored as 128.
                image.pixels.push_back(static_cast<std::uint8_t>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255)));
            }
        }
    }
    return std::make_shared<Texture>(std::move(image));
}

// --- A dial with a line each 10 points

constexpr float kPeriod = 80;
constexpr float kDialHeight = 56;
constexpr int kBlurLevels = 2;

// The sharp strip below, the blurred ones above it.
std::shared_ptr<Texture> DialStrip() {
    constexpr int kStrips = kBlurLevels + 1;
    // Four pixels to a point across but one down: 320 by 168 pixels for 80 by 168 points.
    auto strip = Painted(static_cast<int>(kPeriod) * 4, static_cast<int>(kDialHeight) * kStrips, [](float x, float y) {
        const float row = y * kStrips;
        // The upper third gets blur 2, the middle one 1 and the lowest 0.
        const float blur = kStrips - 1 - std::floor(row);
        const float inStrip = row - std::floor(row);
        const float place = x * kPeriod;
        // The distance to the nearest multiple of 10, measured in line widths: 0.6 points in the
        // sharp strip, 2.1 and 3.6 in the blurred ones. At place 12 a sharp line has all but
        // vanished, while at blur 2 its alpha is still about 0.33.
        const float distance = (place - std::round(place / 10) * 10) / (0.6f + 1.5f * blur);
        // Long lines stand at 0, 40 and 80. As the period of 80 is a multiple of 40, the strip
        // joins its own beginning when the texture repeats.
        const bool isLong = std::lround(place / 10) % 4 == 0;
        const bool isInside = std::abs(inStrip - 0.5f) < (isLong ? 0.28f : 0.16f);
        return Engine::Color{1, 1, 1, isInside ? std::exp(-distance * distance) / (1 + 0.6f * blur) : 0};
    });
    strip->SetWrap(Engine::TextureWrap::Repeat);
    return strip;
}

void BuildDial(SceneObject& object) {
    auto& dial = object.Add<Spinner>();
    dial.designSize = {kView.x, kDialHeight};
    dial.SetMouseControl(true);
    dial.sliderType = Spinner::SliderType::Horizontal;
    // These two follow the picture: 10 points from line to line, 80 until the strip repeats.
    // Change them together with DialStrip, or the dial would stop between its lines.
    dial.discretization = 10;
    dial.repeat_pos = kPeriod;
    dial.uv_size = {kPeriod, kDialHeight * (kBlurLevels + 1)};
    // Skips the two blurred strips, 2 * 56 = 112 points, to begin at the sharp one.
    dial.uv_top = kDialHeight * kBlurLevels;
    dial.uv_left = 36;  // a long line stands in the middle
    dial.uv_width = kView.x;
    dial.uv_height = kDialHeight;
    dial.uv_blur_levels = kBlurLevels;
    dial.back_uv = {0, 0, dial.uv_size.x, dial.uv_size.y};
    dial.colorTag = "Text";
    // Its ends fade out.
    dial.material = std::make_shared<Engine::Material>("MaskedSprite");
    // The power steepens the fade: the mask is near 0 at the ends, 0.59 at a quarter of the width
    // and 1 in the middle.
    dial.material->SetTexture("_MaskTex", Painted(256, 1, [](float x, float) {
                                  return Engine::Color{1, 1, 1, std::pow(std::sin(x * kPi), 1.5f)};
                              }));
    dial.optionalTexture = DialStrip();

    SceneObject& sight = object.Instantiate(MakeBox({.radius = 0, .colorTag = "Accent"}), "Sight");
    auto& line = *sight.Get<Control>();
    line.anchor = {Anchor::Center, Anchor::Center};
    line.designSize = {2, 44};
}

// --- The hours of a night on an arc

struct Hour : Control, ICurveRollItem {
    // The factor of 1.2 with the outer clamp keeps an hour opaque from about 0.31 to 0.69 of the
    // arc, and it fades to nothing at both ends. The inner clamp covers progress outside 0 to 1,
    // where the sine would turn negative.
    void VisualProgressDidChanged(float progress) override {
        alpha = std::clamp(1.2f * std::sin(std::clamp(progress, 0.0f, 1.0f) * kPi), 0.0f, 1.0f);
    }
};

struct HourRoll : CurveRoll {
    HourRoll() {
        anchor = {Anchor::BothSides, Anchor::Center};
        designSize.y = 96;
        SetMouseControl(true);
    }

    // Otherwise the page would turn.
    bool HasHorizontalRespond() const override { return true; }
    Control* CreateItem(int index) override {
        SceneObject& item = Object().Instantiate(
            [&](SceneObject& object) {
                object.Add<Hour>();
                SceneObject& disc =
                    object.Instantiate(MakeIcon({.picture = "circle", .colorTag = "CardBackground"}), "Disc");
                disc.Get<Control>()->anchor = {Anchor::BothSides, Anchor::BothSides};
                // Index 0 is 18 o'clock and index 6 is 0. The second remainder is for negative
                // indices: -20 gives -2, then 22.
                object.Instantiate(MakeText({.text = std::to_string(((index + 18) % 24 + 24) % 24),
                                             .sizeTag = "SizeTitle",
                                             .alignment = SpriteText::HorizontalAlignment::Center}),
                                   "Text");
                UIUtils::ChangeStyleRecursively(object);
            },
            "Hour");
        return item.Get<Hour>();
    }
    // Asks for the item half the visible count before the tapped one, so ScrollToItem does not get
    // the tapped index itself.
    void OnItemClick(int index) override { ScrollToItem(index - visibleCount / 2, true); }
    // Progress runs evenly across the width, while y rises from 28 at the ends to 68 in the
    // middle.
    Vector2 CurveOffset(float progress) const override {
        return {Size(true).x * progress, 28 + 40 * std::sin(progress * kPi)};
    }
    // A disc is 36 points wide at the ends of the arc and 60 at its middle.
    Vector2 CurveSize(float progress) const override {
        const float size = 36 + 24 * std::sin(progress * kPi);
        return {size, size};
    }
};

void BuildReminder(SceneObject& object) {
    auto& reminder = object.Add<MultistateButton>();
    reminder.designSize = {48, 48};
    const char* const pictures[] = {"bell", "clock", "check"};
    for (int i = 0; i < 3; ++i) {
        auto& button =
            *object.Instantiate(MakeIconButton({.picture = pictures[i], .look = ButtonLook::Raised}), pictures[i])
                 .Get<Button>();
        // A tap on button i leads to the next state, and from 2 back to 0. This needs stateButtons
        // in the order of pictures, as ChangeState gets an index.
        button.OnButtonClick.Add([&reminder, i](Button&) { reminder.ChangeState((i + 1) % 3); });
        reminder.stateButtons.emplace_back(&button);
    }
}

// --- A picture behind frosted glass

void BuildGlass(SceneObject& object) {
    constexpr int kScale = 3;
    constexpr int kWidth = static_cast<int>(kView.x) * kScale;
    constexpr int kHeight = static_cast<int>(kView.y) * kScale;
    // Shared by the camera, which draws into it, and the sprite, which shows it: 864 by 552 pixels
    // for 288 by 184 points.
    const auto target = std::make_shared<Engine::RenderTexture>(kWidth, kHeight);

    auto& view = object.Add<MaskedSprite>();
    view.designSize = kView;
    view.optionalTexture = target;
    view.material = std::make_shared<Engine::Material>("MaskedSprite");
    view.material->SetTexture("_MaskTex", AppropriateTexture("box12", kInterfaceTextures, 1));
    view.SetMaskBorders(12);

    SceneObject& eye = object.AddChild("Eye");
    auto& camera = eye.Add<Engine::Camera>();
    camera.SetTarget(target);
    camera.SetLayers(0);
    camera.SetDepth(-1);
    auto& blur = eye.Add<BlurManager>();
    blur.screenTexture = MakeLandscape(kWidth, kHeight);
    blur.downsample = 4;
    blur.blurSize = 16;
    constexpr float kBar = 56;
    // The rectangle is in pixels of the target, the bar below in points. Both come from kBar, so
    // that the text lies on the blurred part: 56 * 3 = 168 pixels, beginning at 552 - 168 = 384.
    blur.SetBlurredRects({{0, static_cast<float>(kHeight) - kBar * kScale, static_cast<float>(kWidth), kBar * kScale}});

    auto& bar = object.AddChild("Bar").Add<Control>();
    bar.anchor = {Anchor::BothSides, Anchor::MinSide};
    bar.designSize.y = kBar;
    bar.Object().Instantiate(MakeText({.text = "Sunset at 19:42", .sizeTag = "SizeLabel", .left = 16}), "Text");
}

}  // namespace

void BuildMotionPage(SceneObject& page) {
    AddCaption(page, "Each with its own light", {0, 16});
    constexpr float kMoon = 48;
    for (int i = 0; i < 5; ++i) {
        auto& moon = AddSample(page, MakeMoonPhase(kMoon), {60 * static_cast<float>(i), 36});
        // From a young Moon to an old one.
        const float phaseAngle = kPi * (0.75f - 0.375f * static_cast<float>(i));
        moon.Object().Get<MoonPhaseControl>()->UpdateState(phaseAngle, -0.35f);
    }

    AddCaption(page, "To drag, fling, stop and resume", {0, 128});
    auto& dial = *AddSample(page, BuildDial, {0, 140}).Object().Get<Spinner>();
    AddSample(page, MakeIconButton({.picture = "play"}), {kView.x - 36, 104})
        .Object()
        .Get<Button>()
        ->OnButtonClick.Add([&dial](Button&) { dial.Continue(); });

    AddCaption(page, "Along a curve", {0, 228});
    AddSample(page, [](SceneObject& object) { object.Add<HourRoll>(); }, {0, 244});

    AddCaption(page, "Behind glass", {0, 372});
    AddSample(page, BuildGlass, {0, 392});

    AddCaption(page, "Turning, in three states, and rare letters", {0, 600});
    Control& wheel = AddSample(page, MakeIcon({.picture = "now", .colorTag = "Accent"}), {12, 628});
    wheel.Object().Add<EternalRotation>();
    AddSample(page, BuildReminder, {48, 616});
    Control& symbols = AddSample(page, MakeParagraph({.sizeTag = "SizeSmall", .left = 112}), {0, 616});
    // The paragraph is made without a text. SymbolsTest writes it in OnStart, and does so only if
    // this reference has been set by then.
    symbols.Object().Add<SymbolsTest>().text = symbols.Object().Get<SpriteText>();
}

}  // namespace Tovu::Interface
