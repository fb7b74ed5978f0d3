/*
 * Checks what is drawn along the time line by building views in a scene, feeding them moments and
 * periods, and reading back texts, places, colors and alphas. Make gives a view 300 points of
 * width unless a test changes it, so a period takes 100 points and expected places can be worked
 * out by hand. Views mostly get UpdatePeriod with the start of the three periods, then, where they
 * follow the moment, UpdateCenter. Many days are chosen for what is hard: clock changes, polar
 * days and nights, the equator, a leap year.
 */
#include "app/core/test/CoreFixture.h"
#include "app/core/test/Days.h"
#include "app/timeline/decorations/Backgrounds.h"
#include "app/timeline/decorations/DayCurves.h"
#include "app/timeline/decorations/EventLines.h"
#include "app/timeline/decorations/EventMark.h"
#include "app/timeline/decorations/PeriodGrids.h"
#include "app/timeline/decorations/UpperCase.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/look/Styles.h"
#include "engine/render/MeshRenderer.h"

namespace Tovu::Quenvar::UI {
namespace {

class DecorationsTest : public CoreTest {
protected:
    // 300 points wide: 100 for each period.
    template <class T>
    T& Make(const std::function<void(T&)>& prepare = {}) {
        // The builder fills this in. `prepare` comes after the usual size and scale, so a test can
        // replace them, and before the layout, which then sees the parts it added.
        T* made = nullptr;
        Root().Instantiate(
            [&](Engine::SceneObject& object) {
                made = &object.Add<T>();
                made->designSize = {300, 60};
                made->forcedScale = 1;
                if (prepare) prepare(*made);
            },
            "View");
        made->Layout(nullptr);
        return *made;
    }
    template <class Background>
    static void AddGradient(Background& background) {
        auto& gradient = background.Object().AddChild("Gradient").template Add<GradientMesh>();
        gradient.anchor = {Interface::Anchor::BothSides, Interface::Anchor::BothSides};
        gradient.forcedScale = 1;
        background.gradient = &gradient;
    }
    static void AddBorders(PeriodMark& view) {
        const auto box = [&] { return &view.Object().AddChild("Box").Add<Interface::Control>(); };
        const auto text = [&] { return &view.Object().AddChild("Text").Add<Interface::SpriteText>(); };
        // Braces are evaluated from left to right, so the parts are made in the order of the
        // fields: plate, line, left text, right text.
        for (PeriodMark::Border* border : {&view.currentLine, &view.nextLine}) {
            *border = {box(), box(), text(), text()};
        }
    }
    static Engine::SceneObject& Root() { return Engine::Global<Engine::Scene>().Root(); }

    // Keeps the place and time zone of `day`; `days` may be negative or a fraction.
    static SkyParams After(const SkyParams& day, double days) { return {day.Jd + days, day}; }

    const SkyParams june = Day("Europe/Berlin", 52.5, 13.4, 2026, 6, 21);
    const SkyParams polarDay = Day("Arctic/Longyearbyen", 78.2, 15.6, 2026, 6, 21);
    const SkyParams polarNight = Day("Arctic/Longyearbyen", 78.2, 15.6, 2026, 12, 21);
};

TEST_F(DecorationsTest, TheTitleNamesTheEventOfTheMinuteOrElseTheLight) {
    auto& mark = Make<EventMark>([](EventMark& view) {
        view.title = &view.Object().AddChild("Title").Add<Interface::SpriteText>();
        view.mark = &view.Object().AddChild("Mark").Add<Interface::Control>();
    });
    const double rise = ServiceProvider::SkyDataProvider()->SunDataCalculator().RiseSet(june).Rise;
    // Starts the three periods a day before the moment, then lets some frames pass for the title
    // to change. A title that has faded out may still hold its old text, so alpha decides whether
    // it counts.
    const auto titleAt = [&](const SkyParams& now) {
        mark.UpdatePeriod(After(now, -1), 3, 1);
        mark.UpdateCenter(now, now.Jd, 1);
        for (int i = 0; i < 6; ++i) {
            Frame();
            mark.OnLayout();
        }
        return mark.title->alpha > 0 ? mark.title->Text() : "";
    };
    const SkyParams atRise(rise, june);
    EXPECT_EQ(titleAt(After(atRise, 50 * Second)), "SUNRISE");
    EXPECT_EQ(titleAt(After(atRise, 2 * Minute)), "GOLDEN HOUR");
    EXPECT_EQ(titleAt(After(june, 0.5)), "DAYLIGHT");
    EXPECT_FALSE(mark.mark->Object().IsActive());
    // The noon Sun stands at 90 - 78.2 - 23.4 = -11.6 degrees, still above the -12 where nautical
    // twilight ends.
    EXPECT_EQ(titleAt(After(polarNight, 0.51)), "NAUTICAL TWILIGHT") << "noon brings no day there";
    // At 88 degrees north the Sun gets no higher than 90 - 88 - 23.4 = -21.4 degrees, below the
    // -18 of the last twilight, so there is no light to name and the mark shows.
    const SkyParams nearThePole = Day("Arctic/Longyearbyen", 88, 15.6, 2026, 12, 21);
    EXPECT_EQ(titleAt(After(nearThePole, 0.7)), "") << "the title of the place before must go";
    EXPECT_TRUE(mark.mark->Object().IsActive());
}

TEST_F(DecorationsTest, NamesStandBesideEachOtherWhicheverHoursAreShown) {
    constexpr float kHour = 360;  // points
    auto& names = Make<EventTitles>([](EventTitles& view) {
        view.designSize.x = 3 * kHour;
        view.light = &view.Object().AddChild("Light").Add<Interface::SpriteText>();
        view.needle = &view.Object().AddChild("Needle").Add<Interface::Control>();
        view.dates = &view.Object().AddChild("Dates").Add<HourMark>();
        for (auto* border : {&view.dates->currentLine, &view.dates->nextLine}) {
            border->plate = &view.dates->Object().AddChild("Plate").Add<Interface::Control>();
        }
        view.itemTemplate = [](Engine::SceneObject& item) {
            auto& name = item.Add<Interface::SpriteText>();
            name.SetBaseCharacterSize(11);
            name.designSize = {20, 10};
            name.forcedScale = 1;
        };
    });
    const auto& sun = ServiceProvider::SkyDataProvider()->SunDataCalculator();
    // At the equator near an equinox the Sun sinks steeply, so the evening's events follow each
    // other fast and their names have little room.
    for (const SkyParams& day : {june, Day("America/Guayaquil", -0.2, -78.5, 2026, 3, 20)}) {
        std::map<std::string, double> places;
        std::map<std::string, double> lines;
        // From noon for 19.2 hours, which covers the latest window, from 22:00 to 1:00.
        for (const EventData& event : sun.ShortEventsData(After(day, 0.5), 0.8)) {
            lines[UpperCase(Localization::Localize(std::string(Name(event.Type))))] = event.Jd();
        }
        for (int hour = 15; hour < 23; ++hour) {
            const SkyParams start = After(day, hour * Hour);
            names.UpdatePeriod(start, 3 * Hour, Hour);
            Frame();
            float end = -1e9f;
            for (const auto* name : names.Object().GetAllBelow<Interface::SpriteText>()) {
                if (name == names.light.Get()) continue;
                EXPECT_GT(name->borderMin.x, end) << name->Text();
                end = name->borderMin.x + name->designSize.x;
                // Counted from midnight instead of the window's start. A name at 720 in the window
                // from 15:00 should be at 360 in the one from 16:00, and both give 6120.
                const double place = name->borderMin.x + kHour * static_cast<double>(hour);
                if (name->borderMin.x < 0 || name->borderMin.x > 3 * kHour) continue;
                const double line = (lines.at(name->Text()) - start.Jd) / Hour * kHour;
                // The event's line has to pass through its name, though the name needn't be
                // centered on it.
                EXPECT_NEAR(line, name->borderMin.x + name->designSize.x / 2, name->designSize.x / 2) << name->Text();
                // emplace keeps the first place found for a name, so later hours are compared with
                // that one; the tolerance leaves a point for rounding.
                EXPECT_NEAR(places.emplace(name->Text(), place).first->second, place, 1.01) << name->Text();
            }
        }
        // Without this the checks above could pass with no names at all.
        EXPECT_GE(places.size(), 4u);
    }

    const SkyParams set(sun.RiseSet(june).Set, june);
    // Sunset lies in the middle of the window, at 540 of 1080 points.
    names.UpdatePeriod(After(set, -1.5 * Hour), 3 * Hour, Hour);
    const auto all = names.Object().GetAllBelow<Interface::SpriteText>();
    const auto* name = *std::ranges::find(all, "SUNSET", [](const auto* text) { return text->Text(); });
    names.UpdateCenter(set, set.Jd, Hour);
    EXPECT_EQ(name->alpha - names.needle->alpha, 1) << "the needle makes way";
    names.light->SetText("SUNSET");
    names.UpdateCenter(set, set.Jd, Hour);
    EXPECT_EQ(names.needle->alpha - name->alpha, 1) << "it is said above already";

    // Undoes the case before, so that just the plate can hide the name.
    names.light->SetText("");
    Interface::Control& plate = *names.dates->currentLine.plate;
    plate.borderMin.x = name->borderMin.x;
    plate.designSize.x = 10;
    names.UpdateCenter(set, set.Jd, Hour);
    EXPECT_EQ(name->alpha, 0) << "a date stands there";
    names.dates->borderMax.y = 20;
    names.UpdateCenter(set, set.Jd, Hour);
    EXPECT_EQ(name->alpha, 1) << "the date stands below";
}

TEST_F(DecorationsTest, EveryLightHasItsGround) {
    struct Case {
        const char* what;
        SkyParams day;
        std::size_t fewestColors;
        const char* colorAtBegin;
    };
    const Case cases[] = {
        {"summer in Berlin", june, 12, "TimeLineGroundNautical"},
        {"midnight sun", polarDay, 2, "TimeLineGroundGoldenHours"},
        {"polar night", polarNight, 2, "TimeLineGroundAstronomical"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        auto& view = Make<DayBackground>(AddGradient<DayBackground>);
        view.UpdatePeriod(c.day, 3, 1);
        const Engine::Mesh& mesh = view.gradient->Object().Get<Engine::MeshRenderer>()->GetMesh();
        // Two vertices share a color at each place, hence the halving.
        EXPECT_GE(mesh.Colors().size() / 2, c.fewestColors);
        // Mesh coordinates count from the middle, so 300 points reach from -150 to 150.
        EXPECT_LE(mesh.Positions().front().x, -150);
        EXPECT_GE(mesh.Positions().back().x, 150);
        const auto color = Engine::Global<Interface::Styles>().ColorByKey(c.colorAtBegin);
        EXPECT_TRUE(mesh.Colors().front() == Engine::Color32(color));
    }
}

// Tromsø: in May the Sun stays up and is golden at midnight, in November it stays down and noon is brighter than dawn.
TEST_F(DecorationsTest, ALowSunHasItsLightAlsoWhereItNeitherRisesNorSets) {
    const Engine::Color32 golden(Engine::Global<Interface::Styles>().ColorByKey("TimeLineGroundRiseSet"));
    // About when the Sun is lowest and highest by the clock. Tromsø lies 11 degrees west of the
    // meridian of its summer time, at 4 minutes a degree, so midnight by the Sun comes some 40
    // minutes late.
    const std::pair<SkyParams, double> days[] = {{Day("Europe/Oslo", 69.65, 18.96, 2026, 5, 21), 40 * Minute},
                                                 {Day("Europe/Oslo", 69.65, 18.96, 2026, 11, 29), 11.5 * Hour}};
    for (const auto& [day, hour] : days) {
        auto& view = Make<DayBackground>(AddGradient<DayBackground>);
        view.UpdatePeriod(After(day, -1), 3, 1);
        const Engine::Mesh& mesh = view.gradient->Object().Get<Engine::MeshRenderer>()->GetMesh();
        // The window begins a day earlier, so the day itself runs from -50 to 50, and `hour` is a
        // part of a day: 40 minutes give 2.8 - 50 = -47.2.
        const auto x = static_cast<float>(100 * hour - 50);
        const auto nearest = std::ranges::min_element(
            mesh.Positions(), {}, [x](const Engine::Vector3& position) { return std::abs(position.x - x); });
        const Engine::Color32 color = mesh.Colors()[static_cast<std::size_t>(nearest - mesh.Positions().begin())];
        EXPECT_NEAR(color.r, golden.r, 25);
        EXPECT_NEAR(color.b, golden.b, 25);
    }
}

TEST_F(DecorationsTest, YearsBeginInWinter) {
    auto& view = Make<YearBackground>(AddGradient<YearBackground>);
    view.UpdatePeriod(june, 3 * 365, 365);
    const Engine::Mesh& mesh = view.gradient->Object().Get<Engine::MeshRenderer>()->GetMesh();
    // Three years need seven places, half a year or 50 points apart, with two vertices each:
    // winter at -150, summer at -100 and so on, although the span given starts in June.
    ASSERT_EQ(mesh.Colors().size(), 14u);
    const auto& styles = Engine::Global<Interface::Styles>();
    EXPECT_TRUE(mesh.Colors()[0] == Engine::Color32(styles.ColorByKey("TimeMachineYearWinter")));
    EXPECT_TRUE(mesh.Colors()[2] == Engine::Color32(styles.ColorByKey("TimeMachineYearSummer")));
    EXPECT_NEAR(mesh.Positions()[2].x, -100, 0.01);
}

TEST_F(DecorationsTest, AGridKeepsWhatItCanAndLabelsByTheClock) {
    auto& grid = Make<DayPeriodGrid>([](DayPeriodGrid& view) {
        view.designSize.x = 3000;
        view.objectCount = 24;
        view.itemTemplate = [](Engine::SceneObject& item) {
            item.Add<Interface::SpriteText>().designSize = {20, 10};
            item.Get<Interface::Control>()->forcedScale = 1;
        };
    });
    const auto labels = [&] {
        std::string all;
        for (const auto* text : grid.Object().GetAllBelow<Interface::SpriteText>()) all += text->Text() + " ";
        // The first 20 characters are about one day; a hidden label would show as an extra space.
        return all.substr(0, 20);
    };
    grid.UpdatePeriod(june, 3, 1);
    EXPECT_EQ(labels(), "0 3 6 9 12 15 18 21 ");
    // Items stand 3000 / 24 = 125 points apart and are 20 wide: 8 * 125 - 10 = 990.
    EXPECT_EQ(grid.Object().Child(8)->Get<Interface::Control>()->borderMin.x, 990)
        << "its middle at the second midnight";
    grid.UpdatePeriod(Day("Europe/Berlin", 52.5, 13.4, 2026, 3, 29), 3, 1);
    EXPECT_EQ(labels(), "0 4 7 10 13 16 19 22") << "at two the clocks are put forward";
    // Here the clocks go forward by half an hour, so the labels need minutes.
    grid.UpdatePeriod(Day("Australia/Lord_Howe", -31.55, 159.08, 2026, 10, 4), 3, 1);
    EXPECT_EQ(labels(), "0 3:30 6:30 9:30 12:");
    auto& months = Make<YearPeriodGrid>([&](YearPeriodGrid& view) {
        view.designSize.x = 3000;
        view.objectCount = 36;
        view.itemTemplate = grid.itemTemplate;
    });
    // 2028 has a leap day, so the three years have 365 + 366 + 365 = 1096 days, and 36 months fill
    // them.
    months.UpdatePeriod(Day("Europe/Berlin", 52.5, 13.4, 2027, 1, 1), 1096, 365.2425);
    const auto names = months.Object().GetAllBelow<Interface::SpriteText>();
    for (std::size_t i = 0; i < 36; ++i) EXPECT_EQ(names[i]->Text(), names[i % 12]->Text()) << i;
    EXPECT_EQ(names[1]->Text() + names[35]->Text(), "FebDec");
    // Spanish with a twelve-hour clock writes "a. m.", which the grid shortens to "AM". The
    // settings stay changed for the rest of the test, so this comes after the 24-hour checks.
    Localization::SetActiveLanguage("es");
    Phone().facts.uses24HourClock = false;
    grid.UpdatePeriod(june, 3, 1);
    EXPECT_EQ(labels(), "12 AM 3 AM 6 AM 9 AM");
    // The newest of 24 items: when 21 are removed from the front, it becomes the third.
    const Engine::SceneObject* last = grid.Object().Child(23);
    grid.objectCount = 3;
    grid.UpdatePeriod(june, 3, 1);
    Frame();
    EXPECT_EQ(grid.Object().ChildCount(), 3);
    EXPECT_EQ(grid.Object().Child(2), last);
}

TEST_F(DecorationsTest, DatesMeetAtMidnightByTheClock) {
    const auto change = Day("Europe/Berlin", 52.5, 13.4, 2026, 10, 25);
    auto& days = Make<DayMark>(AddBorders);
    days.UpdatePeriod(After(change, -1), 3, 1);
    EXPECT_EQ(days.currentLine.line->borderMin.x, 100);
    // The second border is 24 + 25 = 49 hours after the start: 49 / 24 * 100 = 204.2, rounded to
    // 204.
    EXPECT_EQ(days.nextLine.line->borderMin.x, 204) << "a day of 25 hours";
    EXPECT_EQ(days.nextLine.leftText->Text() + " " + days.nextLine.rightText->Text(), "Oct 25 Oct 26");

    auto& hours = Make<HourMark>(AddBorders);
    // From 23:00 to 2:00: the first border is midnight, the second 1:00.
    hours.UpdatePeriod(After(june, -Hour), 3 * Hour, Hour);
    EXPECT_TRUE(hours.currentLine.line->Object().IsActive());
    EXPECT_EQ(hours.currentLine.leftText->Text(), "Jun 20");
    EXPECT_FALSE(hours.nextLine.line->Object().IsActive()) << "one o'clock parts no days";
}

TEST_F(DecorationsTest, TheMoonStandsOnNoDate) {
    auto& dates = Make<DayMark>(AddBorders);
    dates.UpdatePeriod(After(june, -1), 3, 1);
    auto& moon = Make<Interface::Control>([](auto& mark) { mark.designSize = {13, 13}; });
    const auto& [plate, line, left, right] = dates.currentLine;
    plate->designSize.y = 18;
    const float leftWidth = left->GetTextWidth(left->Text());
    const float rightWidth = right->GetTextWidth(right->Text());
    for (float x = 0; x < 200; ++x) {
        moon.borderMin.x = x;
        dates.MakeWayFor(moon);
        const float leftEnd = left->borderMin.x + left->designSize.x;
        const float rightStart = right->borderMin.x;
        // Either the name ends before the Moon begins, or the Moon ends before the name begins.
        EXPECT_TRUE(leftEnd <= x || x + 13 <= leftEnd - leftWidth) << x;
        EXPECT_TRUE(rightStart + rightWidth <= x || x + 13 <= rightStart) << x;
    }
    // From 94 to 107 it would push both names aside if it were higher, but 30 points down is below
    // the plate, which is 18 high.
    moon.borderMin.x = 94;
    moon.borderMax.y = 30;
    dates.MakeWayFor(moon);
    EXPECT_EQ(right->borderMin.x, 100 + dates.textBorder) << "the Moon is low";
}

TEST_F(DecorationsTest, TheScaleOfAltitudesStaysAtTheLeftOfWhatShowsUnlessADateStandsThere) {
    auto& dates = Make<DayMark>(AddBorders);
    // Placed by hand around 100, where the scale stands at the moment itself but not half a day
    // before or 0.3 days after.
    dates.nextLine.plate->borderMin.x = 90;
    dates.nextLine.plate->designSize.x = 20;
    Make<Interface::Control>([&](Interface::Control& line) {
        auto& scale = line.Object().AddChild("Altitudes").Add<AltitudeTexts>();
        scale.forcedScale = 1;
        for (int i = 0; i < 4; ++i) {
            scale.texts.emplace_back(&scale.Object().AddChild("Text").Add<Interface::SpriteText>());
        }
        scale.dates = &dates;
        scale.OnCreate();
        line.Layout(nullptr);
        std::string shown;
        for (const auto& text : scale.texts) shown += text->Text() + " ";
        EXPECT_EQ(shown, "90° 45° 0° -45° ");
        // The middle of the 100 points that show is the moment itself.
        for (const double days : {-0.5, 0.0, 0.3}) {
            // With june.Jd as the center the moment stands at 150 + 100 * days, and the 100 points
            // that show begin 50 before it.
            scale.UpdateCenter(After(june, days), june.Jd, 1);
            EXPECT_NEAR(scale.borderMin.x, 100 + 100 * days + scale.border, 0.01) << days;
            EXPECT_EQ(scale.texts[0]->alpha, days == 0 ? 0 : 1) << days;
        }
    });
}

TEST_F(DecorationsTest, TheSunsMarkLiesOnItsCurve) {
    auto& plot = Make<PlotControl>([](PlotControl& view) {
        view.lineMesh = &view.Object().AddChild("Line").Add<PlaneLineMesh>();
        view.lineColorTag = "SunColor";
        view.calculator = &ServiceProvider::SkyDataProvider()->SunDataCalculator();
    });
    plot.UpdatePlot(june, 3);
    const Engine::Mesh& mesh = plot.lineMesh->Object().Get<Engine::MeshRenderer>()->GetMesh();
    // 101 points with four vertices each, 3 / 100 = 0.03 days apart, which is the step used below.
    ASSERT_EQ(mesh.VertexCount(), 4 * 101);

    auto& centers = Make<DayObjectCenters>([](DayObjectCenters& view) {
        view.sunCenter = &view.Object().AddChild("Sun").Add<Interface::Control>();
        view.moonCenter = &view.Object().AddChild("Moon").Add<Interface::Control>();
    });
    for (const int i : {0, 17, 50, 99}) {
        const SkyParams now = After(june, 0.03 * i);
        centers.UpdateCenter(now, june.Jd + 1.5, 1);
        // The first of the four vertices of point i, moved from the mesh's own coordinates to
        // those of the plot.
        const Engine::Vector3 point =
            mesh.Positions()[static_cast<std::size_t>(4 * i)] + plot.lineMesh->Object().LocalPosition();
        EXPECT_NEAR(centers.sunCenter->borderMin.x - 150, point.x, 0.6);
        // The mark counts from the top downwards, the mesh from the middle upwards, hence half of
        // the 60 points.
        EXPECT_NEAR(30 - centers.sunCenter->borderMax.y, point.y, 0.8);
    }
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
