#include <algorithm>
#include <array>

#include "app/compass/sphere/CompassController.h"
#include "app/compass/sphere/TextPlaces.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"

namespace Tovu::Quenvar {

using Engine::Rect;
using Engine::Vector2;
using Engine::Vector3;

void CompassController::ArrangeTexts() const {
    constexpr float kGap = 2;                 // points
    constexpr float kLowestNumber = -0.012f;  // radii of the sphere: from outside none shows below the ground
    constexpr double kSmall = 115;            // points: the radius of a globe without room for each hour
    const Vector2 screen = Engine::Global<Engine::Screen>().Size();
    const float right = screen.x - textMargin;
    TextPlaces places(kGap * scaleFactor_);

    const auto placeName = [&](Caption* name, const Vector3& place) {
        const Vector3 seen = mainCamera->WorldToScreen(place);
        if (!name || seen.z <= 0 || (UpperHalfOnly() && place.y < 0)) return;
        const bool isLeft = name->BoxBeside(seen.XY(), false).Right() > right;
        name->SetSide(isLeft, places.TakeBelow(name->BoxBeside(seen.XY(), isLeft)));
    };
    const auto placeNameOf = [&](const DynamicPoint& point) {
        if (point.Object().IsActive()) placeName(point.caption.Get(), point.Object().Position());
    };
    dynamicPoints_.ForEach(placeNameOf);
    if (MilkyWayOn() && milkyWay->Caption()) placeName(milkyWay->Caption(), milkyWay->Caption()->Object().Position());

    const auto placeSides = [&](std::size_t first) {
        for (std::size_t side = first; side < horizon->worldSideLabels.size(); side += 2) {
            const std::optional<Rect> box = horizon->BoxOfSide(side, *mainCamera);
            horizon->SetSideHidden(side, box && !places.Take(*box));
        }
    };
    placeSides(0);  // the main ones

    // No number lies on a body or under an arrow.
    const auto keepFree = [&](const DynamicPoint& point) {
        if (!point.caption || !point.caption->IsActiveAndEnabled()) return;
        const Vector3 seen = mainCamera->WorldToScreen(point.Object().Position());
        if (seen.z > 0) places.KeepFree(point.caption->BoxOfPoint(seen.XY()));
    };
    dynamicPoints_.ForEach(keepFree);
    slidingPoints_.ForEach(keepFree);
    aimArrows_.ForEach([&](const AimArrow& arrow) {
        if (const auto box = arrow.Box()) places.KeepFree(*box);
    });

    const Vector2 middle = mainCamera->WorldToScreen(targetObject->Position()).XY();
    const auto placeNumber = [&](const DynamicPoint& point, float gap) {
        Caption* number = point.caption.Get();
        const Vector3 place = point.Object().Position();
        if (!insideMode_ && place.y < kLowestNumber) return;
        const Vector3 seen = mainCamera->WorldToScreen(place);
        const Vector2 direction = insideMode_ ? Vector2{0, 1} : Normalized(seen.XY() - middle);
        const Rect box = number->BoxTowards(seen.XY(), direction).Grown({gap, gap});
        number->SetHidden(seen.z > 0 && !places.Take(box));
    };
    slidingPoints_.ForEach([&](const DynamicPoint& point) {
        if (point.caption && point.caption->IsActiveAndEnabled()) placeNumber(point, 0);
    });
    const double radius = std::min(screen.x, screen.y) / 2 / (margin_ * viewer_.UserTan());
    const bool isSmall = !insideMode_ && radius < kSmall * scaleFactor_;
    const auto placeNumbers = [&](bool areMain) {
        staticPoints_.ForEach([&](const DynamicPoint& point) {
            if (!point.caption || point.caption->isMain != areMain) return;
            if (isSmall && !point.caption->isThird) return point.caption->SetHidden(true);
            // Two ways side by side share one row of numbers.
            placeNumber(point, areMain ? 0 : 3 * scaleFactor_);
        });
    };
    placeNumbers(true);
    placeNumbers(false);
    placeSides(1);
}

}  // namespace Tovu::Quenvar
