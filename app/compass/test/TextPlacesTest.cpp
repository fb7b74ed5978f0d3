#include "app/compass/sphere/TextPlaces.h"

#include <gtest/gtest.h>

#include "app/compass/test/CompassFixture.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Rect;

TEST(TextPlaces, WhoComesFirstStands) {
    TextPlaces places(2);
    EXPECT_TRUE(places.Take({0, 0, 50, 10}));
    EXPECT_FALSE(places.Take({51, 5, 20, 10}));  // too near
    EXPECT_TRUE(places.Take({52, 0, 20, 10}));
    EXPECT_EQ(places.TakeBelow({10, 5, 20, 10}), 17);  // below the first one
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
        box.y += renderer.SharedMaterial()->GetFloat("_OffsetY");
        names.push_back({body, box});
    }
    const Rect common = names[0].box.Intersection(names[1].box);
    EXPECT_EQ(common.width * common.height, 0);
    int hidden = 0;
    for (int i = 0; i < sphere_->pointsFolder->ChildCount(); ++i) {
        const auto* point = sphere_->pointsFolder->Child(i)->Get<DynamicPoint>();
        if (point && point->caption)
            hidden += !point->caption->Object().Get<Engine::MeshRenderer>()->IsActiveAndEnabled();
    }
    EXPECT_GT(hidden, 2);
}

}  // namespace
}  // namespace Tovu::Quenvar
