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
    const float right = Engine::Global<Engine::Screen>().Size().x - textMargin;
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
    slidingPoints_.ForEach(placeNameOf);
    if (MilkyWayOn() && milkyWay->Caption()) placeName(milkyWay->Caption(), milkyWay->Caption()->Object().Position());

    const auto placeSides = [&](std::size_t first) {
        for (std::size_t side = first; side < horizon->worldSideLabels.size(); side += 2) {
            const std::optional<Rect> box = horizon->BoxOfSide(side, *mainCamera);
            horizon->SetSideHidden(side, box && !places.Take(*box));
        }
    };
    placeSides(0);  // the main ones

    const Vector2 middle = mainCamera->WorldToScreen(targetObject->Position()).XY();
    const auto placeNumbers = [&](bool areMain) {
        staticPoints_.ForEach([&](const DynamicPoint& point) {
            Caption* number = point.caption.Get();
            const Vector3 place = point.Object().Position();
            if (!number || number->isMain != areMain || (!insideMode_ && place.y < kLowestNumber)) return;
            const Vector3 seen = mainCamera->WorldToScreen(place);
            const Vector2 direction = insideMode_ ? Vector2{0, 1} : Normalized(seen.XY() - middle);
            number->SetHidden(seen.z > 0 && !places.Take(number->BoxTowards(seen.XY(), direction)));
        });
    };
    placeNumbers(true);
    placeNumbers(false);
    placeSides(1);
}

}  // namespace Tovu::Quenvar
