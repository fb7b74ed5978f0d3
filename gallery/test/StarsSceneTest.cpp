/*
 * Drives the star map as a person would, with typed commands, taps and dragging fingers, and
 * checks the outcome in the rendered picture, in the projection of known directions and in the
 * state of the sky. Tests of the map begin with Open, which builds the scene and stops the
 * twinkling; two others build the scene of a single figure instead. Moves and fades take frames,
 * so a check comes after enough of them have run, and many steps rest on the view, choice or
 * switch that the step before has left.
 */
#include "gallery/stars/StarsScene.h"

#include <algorithm>

#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/CheckBox.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/display/SpriteText.h"
#include "gallery/stars/FigureScene.h"
#include "gallery/stars/NightSky.h"
#include "gallery/test/SkySceneFixture.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/render/deepsky/DeepSpaceModelSceneObject.h"
#include "sky/render/stars/StarGraph.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::Vector2;
using MathLib::Vector3D;

class StarsSceneTest : public SkySceneTest {
protected:
    // Returns the sky for changing, though nearly all callers hold it as const: only the test that
    // calls Drag and Zoom directly needs more.
    NightSky& Open() {
        scene_ = &Global<Engine::Scene>().Root().Instantiate(BuildStarsScene, "Stars");
        // Twinkling is off before the first frame, because brightness is later compared between
        // two pictures of the same view, once even for equality.
        still_.emplace().SupportStarTwinkle = [] { return false; };
        Frame(2);
        return *scene_->Find("Sky")->Get<NightSky>();
    }
    // Gives pixels from the middle of the screen, the same measure that Tap and At take, so a
    // projected star can be tapped or looked up in a picture without conversion.
    static Vector2 PlaceOf(const NightSky& sky, const Vector3D& direction) {
        const Vector3D place = sky.viewer.WorldToScreenCenteredPoint(direction);
        return {static_cast<float>(place.x), static_cast<float>(place.y)};
    }
    // On a screen of 720 by 1280 this leaves 10 pixels at each edge, more than the 4 that
    // MiddleOfLight looks beyond a place.
    static bool IsOnScreen(Vector2 place) { return std::abs(place.x) < 350 && std::abs(place.y) < 630; }
    static int At(const Engine::Image& light, Vector2 place) {
        // The casts cut off the fraction, so every place within one pixel reads the same value;
        // nothing is blended between neighbours.
        const Vector2 pixel = Pixel(place);
        return light.At(static_cast<int>(pixel.x), static_cast<int>(pixel.y))[1];
    }
    // Of what is near a place and brighter than the sky, in pixels from there.
    static Vector2 MiddleOfLight(const Engine::Image& light, Vector2 place) {
        // Takes the mean of 81 offsets, each weighted by its light. Two neighbouring pixels of 120
        // and 70 weigh 100 and 50, so the middle lies a third of the way from the first to the
        // second.
        Vector2 sum;
        float all = 0;
        for (int y = -4; y <= 4; ++y) {
            for (int x = -4; x <= 4; ++x) {
                const Vector2 pixel = Pixel(place) + Vector2{static_cast<float>(x), static_cast<float>(y)};
                // The offset is measured from the centre of the pixel that is really read. Without
                // this the result would be off by up to half a pixel, much of the one pixel that
                // the test allows.
                const Vector2 here{std::floor(pixel.x) + 0.5f, std::floor(pixel.y) + 0.5f};
                // At adds the middle of the screen again, so it is taken off first; this holds as
                // long as Pixel merely shifts a place. Values up to 20 count as sky and weigh
                // nothing.
                const auto part = static_cast<float>(std::max(At(light, here - Pixel({})) - 20, 0));
                sum += (here - Pixel(place)) * part;
                all += part;
            }
        }
        // Where there is no light, the answer is a place about 141 pixels away, so that a missing
        // star fails the check instead of passing as a perfect hit.
        return all > 0 ? sum / all : Vector2{100, 100};
    }
    // The stars at the ends of a figure's lines.
    static std::vector<std::shared_ptr<const Data::Star>> StarsOf(const NightSky& sky, int figure) {
        // The two ends of a line stay next to each other, in order, and
        // DrawsLinesBetweenTheStarsAndLeavesThoseFree steps through them in pairs. A star where
        // several lines meet is in the list once for each of them.
        std::vector<std::shared_ptr<const Data::Star>> stars;
        for (const auto& [from, to] : sky.records->Get<Data::Constellation>(figure)->StarPairs) {
            stars.push_back(sky.records->Get<Data::Star>(from));
            stars.push_back(sky.records->Get<Data::Star>(to));
        }
        return stars;
    }

    // Null until Open has run, and it stays so in the tests that build a figure scene themselves.
    Engine::SceneObject* scene_ = nullptr;
    // A member and not a local of Open, so that the override lasts as long as the test.
    std::optional<SkyHost> still_;
};

TEST_F(StarsSceneTest, PutsTheStarsOfAFigureWhereTheModelHasThem) {
    const NightSky& sky = Open();
    // Switches the lines off: their light would pull the measured middle away from the star.
    Type("lines");
    for (const char* name : {"Orion", "Crux", "Summer Triangle"}) {
        Type(name);
        const Engine::Image light = Light(*sky.camera);
        int seen = 0;
        for (const auto& star : StarsOf(sky, sky.Figure())) {
            const Vector2 place = PlaceOf(sky, Star(*star).Direction());
            if (!IsOnScreen(place)) continue;
            ++seen;
            EXPECT_LT(Length(MiddleOfLight(light, place)), 1) << name << ": " << star->Name << " " << star->Id;
        }
        // Stars off the screen are skipped, so without this count a view in the wrong direction
        // would pass with nothing checked. Crux has two lines and so just four ends: all of them
        // have to be in view.
        EXPECT_GE(seen, 4) << name;
    }
}

// Nebulae and clusters come in over some frames.
TEST_F(StarsSceneTest, OpensInTheDark) {
    const NightSky& sky = Open();
    auto& scene = Global<Engine::Scene>();
    for (int i = 0; i < 30; ++i) {
        // The frame is taken apart here, because the picture has to be drawn after Update and
        // before EndFrame, in each of the 30 frames.
        Global<Engine::Clock>().NextFrame();
        scene.BeginFrame();
        scene.Update();
        const Engine::Image light = Light(*sky.camera);
        int bright = 0;
        // Looks at 21 points across the middle. A few may happen to lie on a star, hence fewer
        // than five and not none; a flash over the whole view would light them all.
        for (int x = -200; x <= 200; x += 20) bright += At(light, {static_cast<float>(x), 0}) > 100;
        EXPECT_LT(bright, 5) << i;
        scene.EndFrame();
    }
}

TEST_F(StarsSceneTest, DrawsLinesBetweenTheStarsAndLeavesThoseFree) {
    const NightSky& sky = Open();
    Type("Crux");
    const Engine::Image with = Light(*sky.camera);
    Type("lines");
    const Engine::Image without = Light(*sky.camera);
    const auto stars = StarsOf(sky, sky.Figure());
    // Two lines with two ends each; the loop below relies on the even number.
    ASSERT_EQ(stars.size(), 4u);
    for (std::size_t i = 0; i < stars.size(); i += 2) {
        const Vector2 from = PlaceOf(sky, Star(*stars[i]).Direction());
        const Vector2 way = PlaceOf(sky, Star(*stars[i + 1]).Direction()) - from;
        int drawn = 0;
        // Three points well away from both ends: at each the picture with lines has to be brighter
        // than the one without.
        for (const float part : {0.3f, 0.5f, 0.7f}) {
            drawn += At(with, from + way * part) > At(without, from + way * part);
        }
        EXPECT_EQ(drawn, 3);
        // Seven pixels from the star towards the other end both pictures have to be equal, so the
        // line does not reach the star.
        EXPECT_EQ(At(with, from + way / Length(way) * 7), At(without, from + way / Length(way) * 7));
    }
}

TEST_F(StarsSceneTest, FollowsFingers) {
    const NightSky& sky = Open();
    // Polaris stands next to the celestial pole, where turning the view about the pole alone would
    // hardly move it.
    for (const char* name : {"Betelgeuse", "Polaris"}) {
        Type(name);
        const Vector3D star = sky.Selected()->Direction();
        Press({0, 0});
        for (int i = 1; i <= 10; ++i) MoveTo({10.0f * static_cast<float>(i), -8.0f * static_cast<float>(i)});
        Lift();
        // Typing the name has brought the star to the middle, and the finger went from there to
        // (100, -80). The star has to end up within 15 pixels of the finger.
        EXPECT_LT(Length(PlaceOf(sky, star) - Vector2{100, -80}), 15) << name;
    }

    const float lens = sky.viewer.fieldOfView;
    // The fingers start 200 pixels apart and end 400 apart. Twice the distance has to give half
    // the field of view, within a tenth of that half.
    Press({-100, 0}, 1);
    Press({100, 0}, 2);
    for (int i = 1; i <= 10; ++i) {
        Global<Engine::Input>().MoveTouch(1, Pixel({-100.0f - 10 * static_cast<float>(i), 0}));
        MoveTo({100.0f + 10 * static_cast<float>(i), 0}, 2);
    }
    Lift(1);
    Lift(2);
    EXPECT_NEAR(sky.viewer.fieldOfView, lens / 2, lens / 20);
}

TEST_F(StarsSceneTest, TheSkyStaysAsLargeWhenTheScreenIsTurned) {
    const NightSky& sky = Open();
    // The order matters: Rigel becomes the chosen star, then Orion moves the view without changing
    // the choice. That leaves Rigel away from the middle, and its distance from there is the
    // measure of scale.
    Type("Rigel");
    Type("Orion");
    const float before = Length(PlaceOf(sky, sky.Selected()->Direction()));
    for (const auto& [width, height] : {std::pair{1280, 720}, {720, 1280}}) {
        Global<Engine::Screen>().Set(width, height, 320, {});
        Frame(2);
        EXPECT_NEAR(Length(PlaceOf(sky, sky.Selected()->Direction())), before, 1) << width;
    }
}

TEST_F(StarsSceneTest, FliesToAStarThatIsTappedTwice) {
    const NightSky& sky = Open();
    Type("Orion");
    ASSERT_FALSE(sky.Selected());
    const auto records = sky.records->GetAll<Data::Star>();
    const auto rigel =
        *std::ranges::find(records, std::string("Rigel"), [](const auto& star) { return star->L10nTag; });
    const Vector3D direction = Star(*rigel).Direction();
    // The tap misses the star by 15 pixels, since 12 and 9 are the sides of a right triangle with
    // that hypotenuse, and still has to choose it. A first tap only chooses: the radius stays 0.
    Tap(PlaceOf(sky, direction) + Vector2{12, 9});
    ASSERT_TRUE(sky.Selected());
    EXPECT_EQ(sky.Selected()->id, rigel->Id);
    EXPECT_EQ(sky.GetVisit().Radius(), 0);
    Frame(30);
    // The place is worked out again, as the view may have moved during the 30 frames.
    Tap(PlaceOf(sky, direction));
    Frame(300);
    const auto& globe = *scene_->Find("Sky/StarSurface")->Get<StarSurface>();
    // The surface gets ready in its own time, not after a fixed number of frames, and the picture
    // below needs it.
    WaitFor([&] { return globe.IsReady(); });
    EXPECT_LT(Length(PlaceOf(sky, direction)), 1);
    EXPECT_NEAR(sky.GetVisit().Radius(), 216, 1);
    const Engine::Image light = Light(*sky.camera);
    // With a radius of about 216, the point at 150 lies on the globe and the one at 240 beside it.
    EXPECT_GT(At(light, {150, 0}), 3 * At(light, {240, 0})) << "a globe with an edge";
    // The same command leads there and back: here it ends the visit, and further down it begins
    // another.
    Type("visit");
    Frame(100);
    EXPECT_EQ(sky.GetVisit().Radius(), 0);

    Type("visit", 300);
    // 80 pixels from the middle is well within the globe.
    Tap({0, 80});
    Frame(100);
    EXPECT_EQ(sky.GetVisit().Radius(), 0) << "a tap on the globe returns";
    ASSERT_TRUE(sky.Selected());
    EXPECT_EQ(sky.Selected()->id, rigel->Id);
}

// The name of the chosen one has moved below it.
TEST_F(StarsSceneTest, ASecondTapOnANameFliesThere) {
    const NightSky& sky = Open();
    for (const char* name : {"Rigel", "Betelgeuse"}) {
        // Finds a name only when it is fully opaque. If there is none, the test is marked as
        // failed but goes on with the middle of the screen.
        const auto place = [&] {
            for (const auto* text : sky.names->Object().GetAllBelow<Interface::SpriteText>()) {
                if (text->Text() == name && text->alpha == 1) return text->Position();
            }
            ADD_FAILURE() << name << " is not there";
            return Vector2{};
        };
        // The pause between the two taps, from none at all to one long enough for the name to have
        // settled in its new place.
        for (const int frames : {0, 6, 15, 60}) {
            Type("look 5.6 0");
            // A tap on empty sky drops the choice of the round before, so that the next tap is
            // again a first one.
            Tap({300, 500});
            ASSERT_FALSE(sky.Selected());
            Frame(30);
            const Vector2 before = place();
            Tap(before);
            ASSERT_TRUE(sky.Selected());
            const int star = sky.Selected()->id;
            Frame(frames);
            // After a short pause the finger comes down where the name was, even if that has moved
            // on; after 60 frames it goes to where the name is now.
            Tap(frames < 20 ? before : place());
            Frame(30);
            EXPECT_TRUE(sky.Selected() && sky.Selected()->id == star) << name << frames;
            EXPECT_GT(sky.GetVisit().Way(), 0) << name << frames;
            Type("visit", 100);
        }
    }
}

TEST_F(StarsSceneTest, AQuickTapElsewhereIsNoSecondOne) {
    const NightSky& sky = Open();
    Type("Orion");
    const auto tap = [&](const char* name) {
        const auto names = sky.names->Object().GetAllBelow<Interface::SpriteText>();
        const auto text = std::ranges::find(names, name, &Interface::SpriteText::Text);
        // An ASSERT within a lambda leaves only the lambda, not the test, so the choice is
        // asserted again after the taps.
        ASSERT_TRUE(text != names.end() && (*text)->alpha == 1) << name;
        Tap((*text)->Position());
    };
    tap("Betelgeuse");
    tap("Rigel");
    ASSERT_TRUE(sky.Selected());
    EXPECT_EQ(sky.records->Get<Data::Star>(sky.Selected()->id)->L10nTag, "Rigel");
    EXPECT_EQ(sky.GetVisit().Way(), 0);
}

TEST_F(StarsSceneTest, AnotherChoiceLeavesTheGlobeOfAStar) {
    const NightSky& sky = Open();
    Type("Bellatrix");
    const Vector3D bellatrix = sky.Selected()->Direction();
    // One tap on Bellatrix leaves the globe of Rigel and only chooses the other star, which stays
    // off the middle. Two taps fly on, so Bellatrix ends up in the middle with a globe of its own.
    // The last two checks turn round with the flag.
    for (const bool isTappedTwice : {false, true}) {
        Type("Rigel");
        Type("visit", 300);
        ASSERT_GT(sky.GetVisit().Radius(), 200);
        const Vector2 place = PlaceOf(sky, bellatrix);
        Tap(place);
        if (isTappedTwice) Tap(place);
        Frame(400);
        EXPECT_EQ(sky.Selected()->Direction(), bellatrix);
        EXPECT_EQ(sky.GetVisit().Radius() > 200, isTappedTwice) << "one flies there instead";
        EXPECT_EQ(Length(PlaceOf(sky, bellatrix)) < 1, isTappedTwice);
    }
}

TEST_F(StarsSceneTest, FindsNoStarUnderTheHills) {
    const NightSky& sky = Open();
    // This chooses a figure but no star, so anything selected below comes from the taps.
    Type("Orion");
    Tap(sky.switches->Object().Find("hills")->Get<Interface::CheckBox>()->Position());
    Frame(70);
    ASSERT_TRUE(sky.IsStanding());
    for (float x = -300; x <= 300; x += 60) {
        Tap({x, -560});
        EXPECT_FALSE(sky.Selected()) << x;
    }
}

TEST_F(StarsSceneTest, ANameLeadsThereAndTheKeyReturns) {
    const NightSky& sky = Open();
    Type("Rigel");
    Type("Orion");
    Type("lens 40");
    const Vector3D before = sky.viewer.Forward();
    // Kept as a pointer: the key has to bring back the very same choice, not just one that looks
    // alike.
    const SkyObject* selected = sky.Selected();
    ASSERT_TRUE(selected);
    const float lens = sky.viewer.fieldOfView;
    for (const auto* text : sky.names->Object().GetAllBelow<Interface::SpriteText>()) {
        if (text->Text() == "Orion Nebula") Tap(text->Position());
    }
    Frame(70);
    EXPECT_LT(Length(PlaceOf(sky, SkyUtils::RaDecToWorld(5.588, -5.39))), 30);
    // From a field of 40 the view has to come down to less than 8.
    EXPECT_LT(sky.viewer.fieldOfView, lens / 5);
    EXPECT_FALSE(sky.Selected());
    Global<Interface::HardwareInputManager>().ExternalClick(Interface::HardwareInputManager::HardwareButton::Back);
    Frame(70);
    EXPECT_LT(Length(PlaceOf(sky, before)), 1);
    EXPECT_NEAR(sky.viewer.fieldOfView, lens, 0.01);
    EXPECT_EQ(sky.Selected(), selected);
}

TEST_F(StarsSceneTest, ANameThatIsTappedTwiceIsOneStepAway) {
    const NightSky& sky = Open();
    const auto& back = Global<Interface::HardwareInputManager>().BackPressed;
    Type("Orion");
    Type("lens 40");
    const auto names = sky.names->Object().GetAllBelow<Interface::SpriteText>();
    const auto name = std::ranges::find(names, "Orion Nebula", &Interface::SpriteText::Text);
    ASSERT_NE(name, names.end());
    // Taken once, before the view moves. The second tap goes to the same spot while the flight may
    // already be under way, and must not add a second step back.
    const Vector2 place = (*name)->Position();
    for (const int frames : {0, 6}) {
        Tap(place);
        Frame(frames);
        Tap(place);
        Frame(70);
        EXPECT_FALSE(sky.Selected()) << frames;
        back();
        // A second entry, left by the second tap, would still be here after one call.
        EXPECT_TRUE(back.Empty()) << frames;
        Frame(70);
    }
}

TEST_F(StarsSceneTest, HiddenNamesLeadNowhere) {
    const NightSky& sky = Open();
    Type("Orion");
    Type("lens 40");
    const auto names = sky.names->Object().GetAllBelow<Interface::SpriteText>();
    const auto name = std::ranges::find(names, "Orion Nebula", &Interface::SpriteText::Text);
    ASSERT_NE(name, names.end());
    // Proves that the name could be tapped before it was hidden; otherwise the test would pass for
    // a name that never showed.
    ASSERT_EQ((*name)->alpha, 1);
    const Vector2 place = (*name)->Position();
    Type("names");
    Tap(place);
    Frame(70);
    EXPECT_NEAR(sky.viewer.fieldOfView, 40, 0.01);
}

TEST_F(StarsSceneTest, LooksAboveTheGroundForWhatHasSet) {
    const NightSky& sky = Open();
    Type("Rigel");
    EXPECT_EQ(sky.records->Get<Data::Constellation>(sky.Figure())->L10nTag, "Orion") << "the Hare is as near";
    Type("stand 28.8 -18");
    for (const char* name : {"Rigel", "Polaris", "Octans", "Vega", "Crux"}) {
        Type(name);
        // The field is in degrees. The direction tested is 0.45 of it from the middle, where half
        // a field would be the edge: with a field of 40 that is 18 degrees out of 20.
        const double up = 0.45 * sky.viewer.fieldOfView * MathLib::MathEx::Deg2Rad;
        EXPECT_TRUE(sky.IsUp(sky.viewer.turn * MathLib::QuaternionD::XRotation(-up) * Vector3D::forward)) << name;
    }
}

TEST_F(StarsSceneTest, SwitchesShowHowThingsAre) {
    const NightSky& sky = Open();
    Type("Orion");
    // Each tap toggles, so what it returns depends on the taps before it: "hills" is first
    // switched on and at the end off again, while "figure" and "letter" start out on.
    const auto tap = [&](const char* name) {
        auto& box = *sky.switches->Object().Find(name)->Get<Interface::CheckBox>();
        EXPECT_GE(std::min(box.Size(true).x, box.Size(true).y), 44) << "for a finger";
        Tap(box.Position());
        Frame(70);
        return box.GetOn();
    };
    EXPECT_TRUE(tap("hills"));
    EXPECT_TRUE(sky.IsStanding());
    EXPECT_TRUE(sky.IsUp(sky.viewer.Forward()));
    // The middle of the view is above the ground and a direction further down is not, so the
    // horizon runs between them.
    EXPECT_FALSE(sky.IsUp(sky.viewer.Forward() - sky.viewer.Up() * sky.viewer.Tan())) << "hills are in view";
    EXPECT_TRUE(tap("trails"));
    EXPECT_TRUE(sky.IsTrailing());
    // Ends the trails without touching their box, which has to follow by itself.
    Type("expose 0");
    EXPECT_FALSE(sky.switches->Object().Find("trails")->Get<Interface::CheckBox>()->GetOn());
    EXPECT_FALSE(tap("figure"));
    EXPECT_FALSE(tap("letter"));
    EXPECT_FALSE(sky.names->Object().IsActive());
    EXPECT_TRUE(tap("eye"));
    EXPECT_FALSE(tap("hills"));
    EXPECT_FALSE(sky.IsStanding());
}

// Wherever one looks.
TEST_F(StarsSceneTest, WritesNoNameOverAnother) {
    Localization::SetActiveLanguage("de");
    const NightSky& sky = Open();
    int figures = 0;
    for (const auto& figure : sky.records->GetAll<Data::Constellation>()) {
        Type(figure->L10nTag.c_str());
        std::vector<const Interface::SpriteText*> shown;
        for (int i = 0; i < sky.names->Object().ChildCount(); ++i) {
            const auto* text = sky.names->Object().Child(i)->Get<Interface::SpriteText>();
            // Names that are fading out may still cross others, so only those more than half
            // opaque count.
            if (text && text->alpha > 0.5f) shown.push_back(text);
        }
        for (const auto* a : shown) {
            // Counts names in capitals over all views, so one that shows in several views counts
            // several times.
            figures += a->inCapitals;
            EXPECT_LT(std::abs(a->Position().x) + a->Size().x / 2, 360) << a->Text();
            for (const auto* b : shown) {
                if (a == b) continue;
                const Vector2 apart = a->Position() - b->Position();
                const Vector2 sizes = (a->Size() + b->Size()) / 2;
                // Two names are apart if they clear each other in one direction, with 2 pixels of
                // overlap allowed. Names 100 and 60 wide need more than 78 between their middles,
                // unless they are far enough apart in height.
                EXPECT_TRUE(std::abs(apart.x) > sizes.x - 2 || std::abs(apart.y) > sizes.y - 2)
                    << a->Text() << " and " << b->Text();
            }
        }
    }
    EXPECT_GT(figures, 100) << "nearly each has its name";
}

TEST_F(StarsSceneTest, AFigureThatIsTappedTwiceIsOneStepAway) {
    const auto& scene = Global<Engine::Scene>().Root().Instantiate(BuildFigureScene, "Figure");
    Frame(40);
    const auto names = scene.Find("Window/Neighbours")->GetAllBelow<Interface::SpriteText>();
    const auto shown = std::ranges::find(names, 1, &Interface::SpriteText::FinalAlpha);
    ASSERT_NE(shown, names.end());
    const Vector2 place = (*shown)->Position();
    Tap(place);
    Tap(place);
    const auto& back = Global<Interface::HardwareInputManager>().BackPressed;
    EXPECT_FALSE(back.Empty());
    back();
    EXPECT_TRUE(back.Empty());
}

TEST_F(StarsSceneTest, AGalaxyThatSomebodyTurnedIsAsBeforeWhenHeHasReadAboutIt) {
    Open();
    Frame(60);
    const auto galaxies = scene_->GetAllBelow<GalaxySceneObject>();
    const auto& galaxy = **std::ranges::find_if(galaxies, [](const auto* g) { return g->dso->Catalogs.M == 31; });
    // A copy of the rotation, while the lambda below reads the present one at each call.
    const MathLib::QuaternionD before(galaxy.Object().Rotation());
    const auto turned = [&] { return MathLib::QuaternionD::Angle(before, galaxy.Object().Rotation()); };
    Type("about M31", 2);
    Type("turn 90 0", 2);
    EXPECT_GT(turned(), 1);
    Type("about M31", 2);  // and goes on
    Type("about nothing", 2);
    EXPECT_LT(turned(), 0.01);
}

// The names of its neighbours stay where the Earth sees them.
TEST_F(StarsSceneTest, AFigureTurnsUnderNoName) {
    auto& scene = Global<Engine::Scene>().Root().Instantiate(BuildFigureScene, "Figure");
    const auto& graph = *scene.GetAllBelow<StarGraph>().front();
    for (int turns = 0; turns < 6; ++turns) {
        Frame(30);
        int names = 0;
        for (const auto* text : scene.GetAllBelow<Interface::SpriteText>()) {
            // Names that cannot be seen may lie over stars.
            if (text->FinalAlpha() == 0) continue;
            ++names;
            for (const auto& star : graph.Figure().stars) {
                const Vector3D seen = SkyCoreBase::Viewer()->WorldToScreenCenteredPoint(Vector3D(star.place));
                const Vector2 place{static_cast<float>(seen.x), static_cast<float>(seen.y)};
                // The star is projected in pixels, and the division brings it into the units of
                // the name's room.
                EXPECT_FALSE(RoomOf(*text).Contains(place / PixelScale(1))) << text->Text() << turns;
            }
        }
        // Without names in view the loop above would have checked nothing.
        EXPECT_GT(names, 2);
        Type("turn 30 0", 1);
    }
}

TEST_F(StarsSceneTest, FingersTakeOverWhileTheViewTurns) {
    NightSky& sky = Open();
    for (const bool isWheel : {false, true}) {
        Type("lens 60");
        // Stops 20 frames into the move, while the view is still turning and coming nearer.
        Type("M42", 20);
        const float lens = sky.viewer.fieldOfView;
        const Vector3D view = sky.viewer.Forward();
        EXPECT_GT(lens, 10) << "it comes nearer";
        isWheel ? sky.Zoom(0.85) : sky.Drag({0.01f, 0});
        Frame();
        // Zooming by 0.85 changes the field by 15 percent, which the limit of 20 lets through. Had
        // the move gone on, field or direction would drift further.
        EXPECT_NEAR(sky.viewer.fieldOfView / lens, 1, 0.2) << isWheel;
        EXPECT_LT(Vector3D::Angle(sky.viewer.Forward(), view), 0.02) << isWheel;
        Frame(70);
    }
}

TEST_F(StarsSceneTest, ATapOnTheGlobeLeavesNothingToTheKey) {
    const NightSky& sky = Open();
    Type("Rigel");
    // The second round shows that the first has left nothing behind that would disturb another
    // visit.
    for (int i = 0; i < 2; ++i) {
        Type("visit", 300);
        Tap({0, 80});
        Frame(100);
        EXPECT_EQ(sky.GetVisit().Radius(), 0);
        EXPECT_TRUE(Global<Interface::HardwareInputManager>().BackPressed.Empty());
    }
}

}  // namespace
}  // namespace Tovu::Sky
