#include <algorithm>
#include <array>

#include "app/compass/sphere/CompassController.h"
#include "app/compass/sphere/TextPlaces.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"

namespace Tovu::Quenvar {

using Engine::Vector2;
using Engine::Vector3;

// The texts of one frame, from the most important to the least.
class CompassController::TextArranger {
public:
    explicit TextArranger(const CompassController& sphere) : sphere_(sphere) {}

    void PlaceNames() {
        sphere_.dynamicPoints_.ForEach([this](const DynamicPoint& point) {
            if (point.caption && point.Object().IsActive()) PlaceName(*point.caption, point.Object().Position());
        });
        Caption* core = sphere_.MilkyWayOn() ? sphere_.milkyWay->Caption() : nullptr;
        if (core) PlaceName(*core, core->Object().Position());
    }

    // Every second one: 0 for the main ones.
    void PlaceSides(std::size_t first) {
        Horizon& horizon = *sphere_.horizon;
        for (std::size_t side = first; side < horizon.worldSideLabels.size(); side += 2) {
            const std::optional<Engine::Rect> box = horizon.BoxOfSide(side, *sphere_.mainCamera);
            horizon.SetSideHidden(side, box && !places_.Take(*box));
        }
    }

    // No number lies on a body or under an arrow.
    void KeepBodiesFree() {
        const auto keepFree = [this](const DynamicPoint& point) {
            const auto seen = Seen(point.Object().Position());
            if (HasText(point) && seen) places_.KeepFree(point.caption->BoxOfPoint(*seen));
        };
        sphere_.dynamicPoints_.ForEach(keepFree);
        sphere_.slidingPoints_.ForEach(keepFree);
        sphere_.aimArrows_.ForEach([this](const AimArrow& arrow) {
            if (const auto box = arrow.Box()) places_.KeepFree(*box);
        });
    }

    void PlaceNumbers() {
        sphere_.slidingPoints_.ForEach([this](const DynamicPoint& point) {
            if (HasText(point)) PlaceNumber(point, 0);
        });
        const bool hasRoom = HasRoomForEachHour();
        for (const bool areMain : {true, false}) {
            sphere_.staticPoints_.ForEach([&](const DynamicPoint& point) {
                if (!point.caption || point.caption->isMain != areMain) return;
                if (!hasRoom && !point.caption->isThird) return point.caption->SetHidden(true);
                PlaceNumber(point, areMain ? 0 : kBetweenWays * sphere_.scaleFactor_);
            });
        }
    }

private:
    static constexpr float kGap = 2;                   // points
    static constexpr float kBetweenWays = 3;           // points: two ways side by side share one row of numbers
    static constexpr float kBareNumber = 1.5f;         // heights: wider is an hour with AM or PM
    static constexpr float kLowestNumber = -0.012f;    // radii of the sphere: from outside none shows below the ground
    static constexpr double kRadiusForEachHour = 115;  // points: on a smaller globe every third number shows

    static Vector2 Screen() { return Engine::Global<Engine::Screen>().Size(); }
    static bool HasText(const DynamicPoint& point) { return point.caption && point.caption->IsActiveAndEnabled(); }

    // Where on the screen; none for what is behind the eye.
    std::optional<Vector2> Seen(const Vector3& place) const {
        const Vector3 seen = sphere_.mainCamera->WorldToScreen(place);
        return seen.z > 0 ? std::optional(seen.XY()) : std::nullopt;
    }

    bool HasRoomForEachHour() const {
        const Vector2 screen = Screen();
        const double radius = std::min(screen.x, screen.y) / 2 / (sphere_.margin_ * sphere_.viewer_.UserTan());
        return sphere_.insideMode_ || radius >= kRadiusForEachHour * sphere_.scaleFactor_;
    }

    void PlaceName(Caption& name, const Vector3& place) {
        const auto seen = Seen(place);
        if (!seen || (sphere_.UpperHalfOnly() && place.y < 0)) return;
        const bool isLeft = name.BoxBeside(*seen, false).Right() > Screen().x - sphere_.textMargin;
        name.SetSide(isLeft, places_.TakeBelow(name.BoxBeside(*seen, isLeft)));
    }

    // From outside it stands on the outer side of its way.
    void PlaceNumber(const DynamicPoint& point, float gap) {
        const Vector3 place = point.Object().Position();
        if (!sphere_.insideMode_ && place.y < kLowestNumber) return;
        const auto seen = Seen(place);
        const auto isFree = [&] {
            const Vector2 direction = sphere_.insideMode_ ? Vector2{0, 1} : Normalized(*seen - middle_);
            Engine::Rect box = point.caption->BoxTowards(*seen, direction);
            const float aside = Aside(box, direction.x);
            point.caption->SetAside(aside);
            box.x += aside;
            return places_.Take(box.Grown({gap, gap}));
        };
        point.caption->SetHidden(seen && !isFree());
    }

    // How far an hour with AM or PM moves to leave its way as free as a bare number does. It stays on the screen.
    float Aside(const Engine::Rect& box, float direction) const {
        if (box.width < kBareNumber * box.height) return 0;
        const float wanted = std::clamp(1.5f * direction, -1.0f, 1.0f) * std::max(0.0f, box.width - box.height) / 2;
        if (wanted < 0) return std::max(wanted, std::min(0.0f, kGap * sphere_.scaleFactor_ - box.x));
        return std::min(wanted, std::max(0.0f, Screen().x - sphere_.textMargin - box.Right()));
    }

    const CompassController& sphere_;
    const Vector2 middle_ = sphere_.mainCamera->WorldToScreen(sphere_.targetObject->Position()).XY();
    TextPlaces places_{kGap * sphere_.scaleFactor_};
};

void CompassController::ArrangeTexts() const {
    TextArranger texts(*this);
    texts.PlaceNames();
    texts.PlaceSides(0);
    texts.KeepBodiesFree();
    texts.PlaceNumbers();
    texts.PlaceSides(1);
}

}  // namespace Tovu::Quenvar
