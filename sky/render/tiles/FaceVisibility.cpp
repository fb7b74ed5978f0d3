/*
 * Decides which tiles of a face are worth showing, by walking down from the one tile of level 0.
 * PrepareVertex has to run first for a view: it computes the shared places that
 * PrepareVisibilityLists then judges tile by tile. The outcome is appended to the two lists of the
 * view, which are not emptied here.
 */
#include "sky/render/tiles/FaceVisibility.h"

#include <algorithm>
#include <array>
#include <span>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/tiles/Polygon.h"
#include "sky/render/tiles/TileUtils.h"

namespace Tovu::Sky::HiRes {

using Engine::Vector3;
using MathLib::Vector3D;
using Vertex = FaceVisibility::Vertex;

namespace {

// Tiles of these levels bulge too much to be judged by their corners alone.
constexpr int kFirstFlatLevel = 3;
// Measured where the whole screen is 1 by 1, so on 1920 x 1080 it is 51840 pixels.
constexpr float kLeastSquare = 0.025f;  // of the screen

// Cosines between the ground's normal and the way to the viewer, or the view. Somewhat more of a tile shows than its
// corners tell, and even more when the viewer looks down on it.
constexpr double kNormalDotCamPntLimit = -0.1;
// Counts only together with kNormalDotCamFwdLimitStrong: a cosine of -0.2 towards the viewer
// passes if the one with the view is below -0.75.
constexpr double kNormalDotCamPntLimitWeak = -0.25;
constexpr double kNormalDotCamFwdLimit = -0.1;
constexpr double kNormalDotCamFwdLimitStrong = -0.75;

// The corners of a tile and, unless it has none, the places between them: below, above, left, right and in the middle.
using Points = std::span<const Vertex>;
constexpr std::size_t kCorners = 4;
constexpr std::size_t kPoints = 9;
using Quad = std::array<std::size_t, kCorners>;
constexpr Quad kWhole{0, 1, 2, 3};
// Each quarter names its corners in the order of kWhole: below left, below right, above left,
// above right.
constexpr std::array<Quad, 4> kQuarters{{{0, 4, 6, 8}, {4, 1, 8, 7}, {6, 8, 2, 5}, {8, 7, 5, 3}}};

Vector3 WorldToViewportPoint(const Vector3D& place) {
    const auto& screen = Engine::Global<Engine::Screen>();
    const int width = screen.Width();
    const int height = screen.Height();
    const Vector3D p = SkyCoreBase::Viewer()->WorldToScreenCenteredPoint(place);
    // The centred point has 0 in the middle of the screen: at a width of 1920, -960 becomes 0 and
    // 960 becomes 1. The depth stays as it is.
    return Vector3(Vector3D{(p.x + width / 2) / width, (p.y + height / 2) / height, p.z});
}

bool FacesCamera(const Vertex& point, const TileView& view) {
    const double height = Vector3D::Dot(point.normal, (view.camPos - point.place).Normalized());
    return height >= kNormalDotCamPntLimit ||
           (height >= kNormalDotCamPntLimitWeak &&
            Vector3D::Dot(point.normal, view.camForward) < kNormalDotCamFwdLimitStrong);
}

bool IsInView(const Vertex& point, const TileView& view) {
    const Vector3& p = point.onScreen;
    return p.x >= 0 && p.x <= 1 && p.y >= 0 && p.y <= 1 && p.z >= 0 &&
           Vector3D::Dot(point.normal, view.camForward) < kNormalDotCamFwdLimit;
}

Polygon OnScreen(Points points, const Quad& quad) {
    const auto at = [&](std::size_t i) { return points[quad[i]].onScreen.XY(); };
    return Polygon({at(0), at(1), at(2), at(3)});
}

float Square(Points points, bool bulges) {
    if (!bulges) return OnScreen(points, kWhole).Square();
    // The middle of a bulging tile stands out from the plane of its corners, so its quarters are
    // measured one by one. They need all nine points, not just the corners.
    float sum = 0;
    for (const Quad& quarter : kQuarters) sum += OnScreen(points, quarter).Square();
    return sum;
}

// For a tile of which a part lies behind the viewer, where the screen has no places: whether all of it is beyond the
// same edge.
bool IsBeyondAnEdge(Points points) {
    const auto all = [&](const auto& isBeyond) {
        return std::ranges::all_of(points, [&](const Vertex& point) {
            const Vector3& p = point.onScreen;
            // Times the depth, a place can be compared on both sides of the viewer. With x = 1.5
            // at depth 2 it is 3 > 2, beyond the right edge; x = -3 at depth -1 gives 3 > -1,
            // beyond the same edge, though -3 alone looks like the left.
            return isBeyond(Vector3{p.x * p.z, p.y * p.z, p.z});
        });
    };
    return all([](const Vector3& p) { return p.z <= 0; }) || all([](const Vector3& p) { return p.x < 0; }) ||
           all([](const Vector3& p) { return p.x > p.z; }) || all([](const Vector3& p) { return p.y < 0; }) ||
           all([](const Vector3& p) { return p.y > p.z; });
}

}  // namespace

Vertex FaceVisibility::Look(const TileView& view, int index) const {
    const Engine::SceneObject& object = face_.Object();
    const Engine::Matrix4x4& world = object.LocalToWorld();
    // The length of the matrix's first column is the scale along x, taken as the radius of the
    // whole ball.
    const double radius = Length(Vector3{world.m[0][0], world.m[1][0], world.m[2][0]});
    const Vector3 outward = object.Rotation() * face_.Vertices()[static_cast<std::size_t>(index)];
    const Vector3D normal = SkyCoreBase::Viewer()->SceneToAstro(outward, true, true).Normalized();
    // The first place is relative to the centre of the object, as view.camPos has to be; only the
    // screen needs the position of the object added.
    return {normal * radius, normal, WorldToViewportPoint(view.solarObjectPosition + normal * radius)};
}

// Every second one of each row and column, which is all that most tiles need.
void FaceVisibility::PrepareVertex(const TileView& view) {
    vertices_.resize(face_.Vertices().size());
    // With a MaxLevel of 4 there are 17 places a side, 289 in all, of which 81 are computed here.
    // Odd rows and columns matter only to tiles of the last two levels.
    const int side = (1 << face_.MaxLevel()) + 1;
    for (int row = 0; row < side; row += 2) {
        for (int column = 0; column < side; column += 2) {
            const int index = row * side + column;
            vertices_[static_cast<std::size_t>(index)] = Look(view, index);
        }
    }
}

// The others are computed when somebody asks for them.
const Vertex& FaceVisibility::At(const TileView& view, int index) {
    const int side = (1 << face_.MaxLevel()) + 1;
    Vertex& vertex = vertices_[static_cast<std::size_t>(index)];
    // An odd place may still hold what an earlier view left there, so it is computed at each
    // request.
    if (index / side % 2 == 1 || index % side % 2 == 1) vertex = Look(view, index);
    return vertex;
}

void FaceVisibility::PrepareVisibilityLists(TileView& view, int objIndex, int drawLevel) {
    drawLevel_ = drawLevel;
    hasWholeTile_ = false;
    CheckTileVisibility(view, {objIndex, 0, 0, 0});
}

TileVisibility FaceVisibility::CheckTileVisibility(TileView& view, const SimpleTile& tile) {
    const auto [a, b, c, d] = TileUtils::GetTileVertices(tile.x, tile.y, tile.level, face_.MaxLevel());
    // The mean of two corner indices is the place between them. With 17 a side, corners 0, 4, 68
    // and 72 give 2, 70, 34, 38 and, in the middle, 36.
    const std::array indices{a, b, c, d, (a + b) / 2, (c + d) / 2, (a + c) / 2, (b + d) / 2, (a + d) / 2};
    std::array<Vertex, kPoints> all;
    // At MaxLevel the corners are direct neighbours in the grid, with no place between them.
    const std::size_t count = tile.level < face_.MaxLevel() ? kPoints : kCorners;
    for (std::size_t i = 0; i < count; ++i) all[i] = At(view, indices[i]);
    const Points points = Points(all).first(count);
    if (std::ranges::none_of(points, [&](const Vertex& p) { return FacesCamera(p, view); })) {
        return TileVisibility::Invisible;
    }

    const bool isDivided = tile.level < drawLevel_;
    const bool bulges = tile.level < kFirstFlatLevel;
    const bool isBehind = std::ranges::any_of(points, [](const Vertex& p) { return p.onScreen.z <= 0; });
    const bool isBeside = isBehind ? IsBeyondAnEdge(points) : !OnScreen(points, kWhole).EQuadCollision();
    // A bulging tile can reach into the screen though its points do not, so its children are asked
    // before it is given up.
    if (isBeside && !(bulges && isDivided)) return TileVisibility::Invisible;
    // Goes into no list, but is not Invisible either, so the parent still counts it as seen.
    if (!isBeside && !isBehind && Square(points, bulges) < kLeastSquare) return TileVisibility::SmallSquare;

    const std::array children = {tile.Child(0, 0), tile.Child(1, 0), tile.Child(0, 1), tile.Child(1, 1)};
    if (std::ranges::all_of(points.first(kCorners), [&](const Vertex& p) { return IsInView(p, view); })) {
        view.totalVisibleTiles.push_back(tile);
        // The children of a tile wholly in view are added untested, one level deep only.
        if (isDivided) view.totalVisibleTiles.insert(view.totalVisibleTiles.end(), children.begin(), children.end());
        hasWholeTile_ = hasWholeTile_ || isDivided;
        return TileVisibility::TotalVisible;
    }
    if (isDivided) {
        bool isSeen = false;
        for (const SimpleTile& child : children) {
            // No early end once one is seen: each call also fills the lists.
            if (CheckTileVisibility(view, child) != TileVisibility::Invisible) isSeen = true;
        }
        // Without a visible child a tile is dropped, except a bulging one whose own outline meets
        // the screen.
        if (!isSeen && (isBeside || !bulges)) return TileVisibility::Invisible;
    }
    view.partlyVisibleTiles.push_back(tile);
    return TileVisibility::PartlyVisible;
}

}  // namespace Tovu::Sky::HiRes
