/*
 * Builds the layers that the host draws above the application, and the cards and texts on them.
 * AddPanel makes a layer whose units are pixels, OnScreen and ToPanel bring places and touches
 * into its coordinates, and AddCard and AddText hang children below it. Text is measured with
 * TextLayout before it is drawn, so that Shorten can cut it to a height and AddText can place it
 * by its upper corner.
 */
#include "engine/host/Panels.h"

#include <cmath>
#include <memory>
#include <numbers>
#include <vector>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/base/Utf8.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/ReadingOrder.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextMesh.h"

namespace Engine {
namespace {

// Hebrew and Arabic run from the right within each of their lines, and all is drawn from left to right.
std::string AsSeen(const std::string& text, const TextStyle& style) {
    const std::u32string stored = ToCodePoints(text);
    // Text whose order on the screen equals its stored order needs no lines of its own and goes on
    // unchanged.
    if (ReadingOrder(stored).Shown() == stored) return text;
    std::u32string seen;
    // The lines are broken in stored order first and turned one by one; turning the whole text at
    // once would put its end on the first line.
    for (const TextLine& line : TextLayout(text, style).Lines()) {
        std::u32string part =
            stored.substr(static_cast<std::size_t>(line.begin), static_cast<std::size_t>(line.end - line.begin));
        while (part.ends_with(U' ') || part.ends_with(U'\n')) part.pop_back();
        // Takes the place of the break that was stripped above, or of one that came from wrapping.
        if (line.begin > 0) seen += U'\n';
        seen += ReadingOrder(part).Shown();
    }
    return ToUtf8(seen);
}

}  // namespace

SceneObject& AddPanel(std::string name, float depth) {
    // Each far away from the others and from all that the application's cameras see.
    constexpr float kDistance = 100;
    SceneObject& panel = Global<Scene>().Add(std::move(name));
    panel.SetLocalPosition({depth * kDistance, 0});
    auto& camera = panel.Add<Camera>();
    // Half the height of the screen above and below the middle makes one unit one pixel.
    camera.SetOrthographic(Global<Screen>().Size().y / 2);
    camera.SetRange(-10, 10);
    camera.SetDepth(depth);
    // Keeps the colors drawn so far, so the application stays visible around the panel's content.
    camera.SetClear(ClearMode::DepthOnly);
    return panel;
}

Rect OnScreen(const Rect& place) {
    // The lower edge given with y down becomes the y of the result: on a height of 2340, y 10 and
    // height 80 give 2340 - 90 = 2250.
    return {place.x, Global<Screen>().Size().y - place.Top(), place.width, place.height};
}

Vector2 ToPanel(Vector2 position) {
    return position - Global<Screen>().Size() / 2;
}

void AddCard(SceneObject& parent, const Rect& place, float radius, const Color& color) {
    constexpr int kSteps = 8;  // in each corner
    std::vector<Vector3> points;
    std::vector<std::uint32_t> triangles;
    for (int corner = 0; corner < 4; ++corner) {
        // Centers of the corner arcs, counterclockwise from the upper right. A radius of 0 lets
        // the nine points of each arc coincide, which leaves a plain rectangle.
        const Vector2 middle{corner == 1 || corner == 2 ? place.x + radius : place.Right() - radius,
                             corner < 2 ? place.Top() - radius : place.y + radius};
        for (int i = 0; i <= kSteps; ++i) {
            const float angle =
                (static_cast<float>(corner) + static_cast<float>(i) / kSteps) * std::numbers::pi_v<float> / 2;
            points.emplace_back(middle + Vector2{std::cos(angle), std::sin(angle)} * radius);
        }
    }
    // A fan around point 0: 4 x 9 = 36 points give 34 triangles. This works because the outline is
    // convex, which needs a radius of at most half the shorter side.
    for (std::uint32_t i = 2; i < points.size(); ++i) triangles.insert(triangles.end(), {0, i, i - 1});
    auto& renderer = parent.AddChild("Card").Add<MeshRenderer>();
    renderer.GetMesh().SetPositions(points);
    renderer.GetMesh().SetColor(color);
    renderer.GetMesh().SetTriangles(triangles);
    renderer.SetMaterial(std::make_shared<Material>("Sprite"));
}

float AddText(SceneObject& parent, const std::string& text, const TextStyle& style, Vector2 corner,
              const Color& color) {
    const float height = TextLayout(text, style).Size().y;
    SceneObject& object = parent.AddChild(text);
    // The anchor is the middle of the left edge, so the object sits half the height below the
    // given corner.
    object.SetLocalPosition(Vector3{corner - Vector2{0, height / 2}});
    auto& mesh = object.Add<TextMesh>();
    const std::string seen = AsSeen(text, style);
    TextStyle own = style;
    own.wraps &= seen == text;  // else it has its lines
    mesh.SetStyle(own);
    mesh.SetAnchor(TextAlignment::Left);
    mesh.SetColor(color);
    mesh.SetText(seen);
    return height;
}

float Pixels(float length) {
    const float density = Global<Screen>().Density();
    // At a density of 420, a length of 24 gives 63 pixels. Without a known density, a unit is a
    // pixel.
    return std::round(length * (density > 0 ? density : 160) / 160);
}

TextStyle SystemText(float size, float width, bool bold) {
    return {.font = &Global<Fonts>().Default(),
            .pixelSize = static_cast<int>(Pixels(size)),
            .bold = bold,
            .width = width,
            .wraps = true};
}

std::string Shorten(const std::string& text, const TextStyle& style, float height) {
    const auto fits = [&](const std::string& part) { return TextLayout(part, style).Size().y <= height; };
    if (fits(text)) return text;
    const std::u32string characters = ToCodePoints(text);
    const auto begin = [&](std::size_t count) { return ToUtf8(characters.substr(0, count)) + "…"; };
    std::size_t enough = 0;
    // Halves the range between a count that fits and one that does not. Of 10 characters with room
    // for 6, it tries 5, 7 and 6. A count of 0 is not tested, so the ellipsis comes back even
    // where it has no room itself. Counting code points keeps UTF-8 sequences whole.
    for (std::size_t tooMany = characters.size(); tooMany - enough > 1;) {
        const std::size_t middle = (enough + tooMany) / 2;
        (fits(begin(middle)) ? enough : tooMany) = middle;
    }
    return begin(enough);
}

}  // namespace Engine
