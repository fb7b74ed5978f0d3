/*
 * Checks that texts in the sky don't cover one another, first on the bare TextPlaces and then on
 * the whole compass. The first test hands out boxes by hand. The others let the compass lay out
 * its captions for two frames, work out the boxes of those still shown and intersect them with
 * names, points or arrows. Hidden captions don't count as overlaps, so the tests also ask for a
 * minimum number of hidden or shown ones.
 */
#include "app/compass/sphere/TextPlaces.h"

#include <gtest/gtest.h>

#include "app/compass/test/CompassFixture.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Rect;

TEST(TextPlaces, WhoComesFirstStands) {
    // Boxes have to keep 2 apart. The first ends at 50, so one beginning at 51 is refused and one
    // at 52 fits; the refused box leaves nothing behind that could block it.
    TextPlaces places(2);
    EXPECT_TRUE(places.Take({0, 0, 50, 10}));
    EXPECT_FALSE(places.Take({51, 5, 20, 10}));  // too near
    EXPECT_TRUE(places.Take({52, 0, 20, 10}));
    // Here y grows upwards. The box spans 5 to 15 and its top has to come down to -2, 2 below the
    // first box, so it moves by 17.
    EXPECT_EQ(places.TakeBelow({10, 5, 20, 10}), 17);  // below the first one
    // The box moved down now holds -12 to -2, and this one from -15 to -10 runs into it.
    EXPECT_FALSE(places.Take({10, -15, 5, 5}));
    EXPECT_EQ(places.TakeBelow({200, 0, 20, 10}), 0);
}

using SkyTextsTest = CompassTest;

// The names of Sun and Moon always show, also where both stand together; numbers under them don't.
TEST_F(SkyTextsTest, NumbersMakeWayForNames) {
    SetAll(true);
    Time().SetJd(2461264.24);  // an eclipse: 2026-08-12 17:45 UTC
    GoTo(42.3, -3.7);
    Frames(2);
    struct Shown {
        std::string text;
        Rect box;
    };
    std::vector<Shown> names;
    for (const char* body : {"SunCurrent dynamic", "MoonCurrent dynamic"}) {
        Caption& name = *sphere_->pointsFolder->Find(body)->Get<DynamicPoint>()->caption;
        const auto& renderer = *name.Object().Get<Engine::MeshRenderer>();
        EXPECT_TRUE(renderer.IsActiveAndEnabled()) << body;
        Rect box = name.BoxBeside(sphere_->mainCamera->WorldToScreen(PlaceOf(body)).XY(),
                                  renderer.SharedMaterial()->GetFloat("_IsLeft") > 0);
        // The material shifts the text when it is drawn, and the box doesn't contain that shift
        // yet.
        box.y += renderer.SharedMaterial()->GetFloat("_OffsetY");
        names.push_back({body, box});
    }
    const Rect common = names[0].box.Intersection(names[1].box);
    EXPECT_EQ(common.width * common.height, 0);
    int hidden = 0;
    for (int i = 0; i < sphere_->pointsFolder->ChildCount(); ++i) {
        const auto* point = sphere_->pointsFolder->Child(i)->Get<DynamicPoint>();
        // Children without a point or a caption are passed over; the others count when their text
        // is switched off.
        if (point && point->caption)
            hidden += !point->caption->Object().Get<Engine::MeshRenderer>()->IsActiveAndEnabled();
    }
    EXPECT_GT(hidden, 2);
}

TEST_F(SkyTextsTest, HoursWithAmAndPmLeaveTheirWayFree) {
    Phone().facts.uses24HourClock = false;
    SetAll(true);
    GoTo(48.9, 2.3);
    const auto seen = [&](const Engine::SceneObject& object) {
        return sphere_->mainCamera->WorldToScreen(object.Position()).XY();
    };
    int shown = 0;
    for (const auto* point : sphere_->pointsFolder->GetAllBelow<DynamicPoint>()) {
        if (!point->caption || !point->Object().Name().ends_with("M")) continue;
        const auto& renderer = *point->caption->Object().Get<Engine::MeshRenderer>();
        // Leaves out hours that are hidden or under the ground.
        if (!renderer.IsActiveAndEnabled() || point->Object().Position().y < 0) continue;
        const Engine::Vector2 place = seen(point->Object());
        // The text of an hour stands on the outer side of its point, away from the middle of the
        // sphere.
        Rect hour = point->caption->BoxTowards(place, Normalized(place - seen(*sphere_->targetObject)));
        hour.x += renderer.SharedMaterial()->GetFloat("_OffsetX");
        const Rect box = point->caption->BoxOfPoint(place);
        // The corners of the box around a round point are empty. The square inside a circle has
        // about 0.71 of its width, so the box is made smaller before the comparison.
        const Rect common = hour.Intersection(box.Grown({-0.15f * box.width, -0.15f * box.width}));  // it is round
        EXPECT_EQ(common.width * common.height, 0) << point->Object().Name();
        ++shown;
    }
    // Guards against a run in which no hour was compared at all.
    EXPECT_GT(shown, 10);
}

TEST_F(SkyTextsTest, NoNumberLiesOnABodyOrUnderAnArrow) {
    SetAll(true);
    sphere_->SetMode(true, false, 0);
    int shown = 0;
    for (int azimuth = 0; azimuth < 360; azimuth += 5) {
        sphere_->Viewer().userRotation = MathLib::QuaternionD::EulerDeg(40, -azimuth, 0);
        Frames(2);
        std::vector<Rect> taken;
        for (const auto* arrow : sphere_->arrowsFolder->GetAllBelow<AimArrow>()) {
            // An arrow that has no box at the moment takes no place.
            if (const auto box = arrow->Box()) taken.push_back(*box);
        }
        // Keeps the depth as well: z above 0 means in front of the camera, and points behind it
        // are skipped below.
        const auto seen = [&](const DynamicPoint& point) {
            return sphere_->mainCamera->WorldToScreen(point.Object().Position());
        };
        const auto points = sphere_->pointsFolder->GetAllBelow<DynamicPoint>();
        // The bodies are gathered in a pass of their own, so that each number is compared with all
        // of them, whatever the order of the points.
        for (const auto* point : points) {
            const bool isBody = point->Object().Name().ends_with("Current dynamic");
            if (isBody && seen(*point).z > 0) taken.push_back(point->caption->BoxOfPoint(seen(*point).XY()));
        }
        for (const auto* point : points) {
            if (!point->caption || point->Object().Name().ends_with("Current dynamic") || seen(*point).z <= 0) continue;
            if (!point->caption->Object().Get<Engine::MeshRenderer>()->IsActiveAndEnabled()) continue;
            const Rect number = point->caption->BoxTowards(seen(*point).XY(), {0, 1});
            for (const Rect& other : taken) {
                const Rect common = number.Intersection(other);
                // Boxes that merely touch have no common area and are allowed.
                EXPECT_FALSE(common.width > 0 && common.height > 0) << azimuth << ": " << point->Object().Name();
            }
            ++shown;
        }
    }
    // There are 72 views, so this asks for about seven numbers in each.
    EXPECT_GT(shown, 500);
}

}  // namespace
}  // namespace Tovu::Quenvar
