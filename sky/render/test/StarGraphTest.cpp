/*
 * Checks the figure that is built from a constellation's lines and the scene object that lights it
 * up with sounds. StarFigure turns pairs of stars into vertices with a place in depth and a step,
 * and into lines between them; these tests need no scene. StarGraph is then run on a real
 * constellation with a fixed clock, a counting audio service and a host that names the selected
 * object. Services and host functions must be in place before the template is instantiated, and
 * Set gives the graph its constellation before the first frame.
 */
#include "sky/model/frames/SkyHost.h"
#include "sky/render/stars/StarGraph.h"

#include "common/foundation/sound/IAudio.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/test/RenderFixture.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/search/TimeManager.h"
#include "sky/render/test/BodyFixture.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Initializer::ServiceInitializer;

// Right ascension is in hours and the declination is 0, so these stars lie along the equator. Each
// call makes a new object, even for an id used before.
std::shared_ptr<Star> StarAt(int id, float ra, float distance, float magnitude = 0) {
    auto star = std::make_shared<Star>();
    star->id = id;
    star->SetRaDec(ra, 0);
    star->SetMagnitude(magnitude);
    star->Distance = distance;
    return star;
}

// Its middle stands over the right ascension of 6 hours.
struct Winter : Constellation {
    Winter() {
        SetRaDec(6, 0);
        Scale = 1;
    }
};

TEST(StarFigureTest, StarsStandByTheirPlaceAmongTheDistances) {
    StarFigure::Pairs pairs;
    // A chain of four lines through five stars, at distances of 10 to 50 in one direction. The
    // inner stars occur in two pairs each.
    for (int i = 1; i < 5; ++i) {
        pairs.emplace_back(StarAt(i, 6, 10.0f * static_cast<float>(i)),
                           StarAt(i + 1, 6, 10.0f * static_cast<float>(i + 1)));
    }
    const Winter constellation;
    const StarFigure figure(constellation, pairs);
    const double radius = constellation.RadiusInScene();
    // The nearest star stands at 50. The others follow evenly behind it: 20 is a quarter of the
    // way from 10 to 50 and gets a quarter of the whole depth.
    const double base = 1.25 * 40;
    EXPECT_NEAR(figure.FakeDistance(10), base, 1e-9);
    EXPECT_NEAR(figure.FakeDistance(20), base + radius, 1e-9);
    EXPECT_NEAR(figure.FakeDistance(30), base + 2 * radius, 1e-9);
    EXPECT_NEAR(figure.FakeDistance(50), base + 4 * radius, 1e-9);
    // The figure's radius is half its depth, which is four constellation radii from the nearest
    // star to the farthest.
    EXPECT_NEAR(figure.radius, 2 * radius, 1e-9);
}

TEST(StarFigureTest, EqualDistancesMakeAFlatFigure) {
    // There is no span between the distances to divide by, yet the stars must get a place: the
    // front one, at 50. The constellation is a temporary and gone after this line, so what is read
    // below must not refer to it.
    const StarFigure figure(Winter(), {{StarAt(1, 6, 12), StarAt(2, 7, 12)}});
    EXPECT_EQ(figure.radius, 0);
    for (const auto& vertex : figure.stars) EXPECT_NEAR(Length(vertex.place), 50, 1e-4);
}

// Stars by their places in a row; the one nearest to 6 hours begins.
TEST(StarFigureTest, TurnsGoFromTheMiddleOutwards) {
    // A star's number is both its id and its right ascension in hours, so star 6 lies exactly in
    // the constellation's middle.
    struct Case {
        std::vector<std::pair<int, int>> lines;
        std::vector<int> stars;  // in the order of their turns
        std::vector<int> steps;
    };
    // From 6 the order goes along the lines: first its neighbours 5 and 7, then their neighbours 4
    // and 8. With twelve stars the steps end at 8; they match index * 8 / 11 rounded down, but at
    // least 1 after the first. Star 9 has index 8 and so gets 64 / 11, which is 5.
    const Case cases[] = {
        {{{6, 7}}, {6, 7}, {0, 1}},
        {{{4, 5}, {5, 6}, {6, 7}, {7, 8}}, {6, 5, 7, 4, 8}, {0, 1, 2, 3, 4}},
        // Two groups: when nobody is reached any more, the next star goes on.
        {{{6, 7}, {9, 10}}, {6, 7, 9, 10}, {0, 1, 2, 3}},
        // Of many, some have the same turn.
        {{{6, 1}, {6, 2}, {6, 3}, {6, 4}, {6, 5}, {6, 7}, {6, 8}, {6, 9}, {6, 10}, {6, 11}, {6, 12}},
         {6, 1, 2, 3, 4, 5, 7, 8, 9, 10, 11, 12},
         {0, 1, 1, 2, 2, 3, 4, 5, 5, 6, 7, 8}},
        // One alone has no line.
        {{{6, 6}}, {6}, {0}},
    };
    for (const Case& c : cases) {
        StarFigure::Pairs pairs;
        for (const auto& [a, b] : c.lines) {
            // Star 6 is a different object in each pair but is expected once in the figure, so
            // comparing pointers would not be enough to join the lines.
            pairs.emplace_back(StarAt(a, static_cast<float>(a), 1), StarAt(b, static_cast<float>(b), 1));
        }
        const StarFigure figure(Winter(), pairs);
        std::vector<int> stars;
        std::vector<int> steps;
        for (const auto& vertex : figure.stars) {
            stars.push_back(vertex.star->id);
            steps.push_back(vertex.step);
        }
        EXPECT_EQ(stars, c.stars);
        EXPECT_EQ(steps, c.steps);
        // A line runs from the earlier star to the later one, never between equal steps. A line
        // from a star to itself would break this, so the last case must have none.
        for (const auto& line : figure.lines) EXPECT_LT(figure.stars[line.from].step, figure.stars[line.to].step);
    }
}

struct Bells : IAudio, Initializer::Service {
    int count = 0;
    void PlayClick() override {}
    // Counts only sounds of the category Stars, which is what the tests compare with the figure's
    // steps.
    void PlayOneOfCategory(const std::string& category) override { count += category == "Stars"; }
    void PlayOneMusicOfCategory(const std::string&) override {}
    void StopMusic() override {}
    void StopSound() override {}
    float Volume() const override { return 1; }
    void SetVolume(float) override {}
    float InterfaceVolume() const override { return 1; }
    void SetInterfaceVolume(float) override {}
    void SetExternalAudio() override {}
};

class StarGraphTest : public Engine::RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        Dispatcher::Instance();
        Global<Engine::Folders>().KeepAllIn(folder / "own");
        Global<Engine::Clock>().SetFixedStep(kStep);
        auto records = std::make_shared<SkyObjectsDataProvider>();
        ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(records);
        ServiceInitializer::RegisterInstance<IAudio>(bells);
        // The constellation comes from the catalogue, so the number of its steps is read from the
        // graph and not fixed in the tests.
        orion = std::make_shared<Constellation>(*records->Get<Data::Constellation>(kOrion));
        host.GetViewer = [this] { return &viewer; };
        host.GetNavigator = [this] { return &navigator; };
        host.GetSelectedObject = [this] { return selected; };
        RegisterStarGraphTemplate();
        graph = Global<Engine::Templates>().Instantiate("Templates/StarGraph", Root())->Get<StarGraph>();
        graph->Set(orion, time);
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            Global<Engine::Clock>().NextFrame();
            // The parameters are handed over before the scene's update, which then works with
            // those of the same frame.
            graph->UpdateParameters(true, false, 0);
            Global<Engine::Scene>().BeginFrame();
            Global<Engine::Scene>().Update();
        }
    }

    static constexpr int kOrion = 46;
    static constexpr double kStep = 0.05;
    Engine::TemporaryFolder folder;
    std::shared_ptr<Bells> bells = std::make_shared<Bells>();
    std::shared_ptr<Constellation> orion;
    StillViewer viewer;
    SunNavigator navigator;
    SkyHost host;
    TimeManager time;
    const SkyObject* selected = nullptr;
    StarGraph* graph = nullptr;
};

TEST_F(StarGraphTest, AStarSoundsAtEachStepOnceTheFigureIsSelected) {
    // Steps count from 0, hence one more than the last.
    const int steps = graph->Figure().lastStep + 1;
    EXPECT_GE(steps, 9);
    Frames(30);
    EXPECT_EQ(graph->Alpha(), 1);
    EXPECT_EQ(bells->count, 0);
    selected = orion.get();
    // One step's time in frames, and three more for the start and rounding.
    Frames(static_cast<int>(graph->StepTime() / kStep) + 3);
    EXPECT_EQ(bells->count, 1);
    Frames(60);
    EXPECT_EQ(bells->count, steps);
    // A single frame without selection is enough to start the row of sounds anew.
    selected = nullptr;
    Frames(1);
    selected = orion.get();
    Frames(60);
    EXPECT_EQ(bells->count, 2 * steps) << "again when it is selected again";
    selected = nullptr;
    Frames(1);
    selected = orion.get();
    Frames(2);
    // One frame now spans four steps. The two short frames before it must be silent, or the count
    // would be higher by more than one.
    Global<Engine::Clock>().SetFixedStep(4 * graph->StepTime());
    Frames(1);
    EXPECT_EQ(bells->count, 2 * steps + 1) << "several steps in a frame are one sound";
}

TEST_F(StarGraphTest, KnowsItsStars) {
    const Star& first = *graph->Figure().stars.front().star;
    EXPECT_TRUE(graph->Contains(first));
    EXPECT_EQ(graph->GetStarPos(first), MathLib::Vector3D(graph->Figure().stars.front().place));
    EXPECT_FALSE(graph->Contains(*StarAt(-5, 0, 1)));

    Data::Constellation empty;
    empty.Id = -1;
    // A constellation without lines leaves the graph as it was, both its figure and the object
    // whose selection makes it sound.
    graph->Set(std::make_shared<Constellation>(empty), time);
    EXPECT_TRUE(graph->Contains(first)) << "one without lines has nothing to show";
    selected = orion.get();
    Frames(60);
    EXPECT_GT(bells->count, 0) << "it is still Orion";
}

}  // namespace
}  // namespace Tovu::Sky
