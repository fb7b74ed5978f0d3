/*
 * Drives whole tables on a simulated phone by tapping, scrolling, turning the screen and changing
 * place, language and clock, and looks at the rows, titles and marks that come of it. SetUp builds
 * the services and the tables, Open shows a kind fully and lets it settle, and Row and Text then
 * read what stands in view. Changes take effect in the frames that follow, so tests run Frame
 * between such a change and its check. The clock belongs to the services, so an open table follows
 * it without being opened again.
 */
#include <algorithm>
#include <string>

#include "app/core/providers/ServiceProvider.h"
#include "app/core/test/Days.h"
#include "app/tables/TableController.h"
#include "app/tables/TableListItem.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/look/Styles.h"
#include "common/screens/test/ScreensFixture.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Quenvar::UI::Tables {
namespace {

using Engine::Global;
using Interface::Control;

// A phone with bars of 56 and 212 points, in Berlin on the afternoon of 17 July 2026.
class TablesTest : public Interface::ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        // Redirects the folders before the services start, so that what they read and write stays
        // with this test.
        Global<Engine::Folders>().KeepAllIn(data.Path());
        Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
        ServiceProvider::LocationProvider()->SetCurrentLocation(
            {52.52, 13.4, 0, "Europe/Berlin", LocationService::Location::Type::User});
        // In Berlin's summer time this is 16:05.
        Clock().SetJd(Utc(2026, 7, 17, 14, 5));
        tables = root->Object().Instantiate(BuildTables, "Tables").Get<TableController>();
        tables->topBar = &Make(*root, "Top", {0, 56});
        tables->bottomBar = &Make(*root, "Bottom", {0, 212});
        root->SetForcedScaleRecursive(1);
    }

    static TimeProvider& Clock() { return *ServiceProvider::TimeProvider(); }

    void Open(TableKind kind) {
        tables->ShowTable(kind);
        tables->SetShowProgress(1);
        // Rows come into being in a layout, so without these frames Row would find none.
        Frame(2);
    }
    TableList& List() { return *tables->tableContainer->table; }
    // Null for a row out of view, as the list keeps no item for it. Text therefore needs a row
    // that is in view.
    TableListItem* Row(int index) { return dynamic_cast<TableListItem*>(List().GetItem(0, index)); }
    std::string Text(int row, std::size_t column) { return Row(row)->columns[column]->text->Text(); }

    // Meant for a screen 320 wide, which the last check measures against: a cell has to end 8
    // before the right edge. The 0.05 allows for rounding in the measured widths.
    void CheckRoom(const TableListItem& row, const std::string& where) {
        constexpr float unseen = 0.05f;
        for (Interface::SpriteText* line : row.Object().GetAllBelow<Interface::SpriteText>()) {
            Interface::SpriteText& text = *line;
            const Control* cell = text.Parent();
            EXPECT_EQ(text.DisplayString().find("..."), std::string::npos) << where << ": " << text.DisplayString();
            EXPECT_LE(text.RealTextWidth(), text.Size().x + unseen) << where << ": " << text.Text();
            EXPECT_LE(cell->borderMin.x + cell->designSize.x, 320 - 8) << where << ": " << text.Text();
        }
    }

    Engine::TemporaryFolder data;
    TableController* tables = nullptr;
};

TEST_F(TablesTest, MovesInBehindTheUpperBarAndFromTheRight) {
    // Of the 28 frames 0.3 is 8.4: the bar, which starts at 10, has not moved, and the rows, which
    // go from 8 to 28, are 0.4 / 20 = 0.02 in. ProgressX is compared as set, before the curve that
    // Layout applies.
    const struct { float progress, bar, list; } cases[] = {{0.3f, 0, 0.02f}, {0.5f, 1 / 3.0f, 0.3f}, {1, 1, 1}};
    tables->ShowTable(TableKind::Sun_DayInfo);
    for (const auto& c : cases) {
        tables->SetShowProgress(c.progress);
        Frame();
        const Control& navigation = *tables->tableContainer->tableNavigation;
        EXPECT_NEAR(navigation.borderMax.y, (c.bar - 1) * navigation.designSize.y, 0.01f) << c.progress;
        EXPECT_NEAR(List().ProgressX(), c.list, 0.001f) << c.progress;
    }
    EXPECT_NEAR(List().Position().x, 0, 1);
    tables->SetShowProgress(0);
    EXPECT_FALSE(tables->tableContainer->Object().IsActiveInHierarchy());
}

TEST_F(TablesTest, OnlyRowsInViewExist) {
    Open(TableKind::Sun_DayInfo);
    const std::string today = Text(0, 0);
    std::size_t most = 0;
    for (double place = 0; place < List().TotalSpace(); place += 30) {
        List().ScrollToPos(place, false, false);
        Frame();
        most = std::max(most, List().VisibleItems().size());
    }
    EXPECT_GT(most, 8u);
    EXPECT_LT(most, 12u);
    // From 17 July to 17 January there are 184 days, so 183 is the last row. It exists at the end
    // of the scrolling, while row 0 is gone.
    EXPECT_NE(Row(183), nullptr);
    EXPECT_EQ(List().GetItem(0, 0), nullptr);
    EXPECT_NE(Text(183, 0), today);
}

TEST_F(TablesTest, ATappedTimeSetsTheClock) {
    Open(TableKind::Sun_DayInfo);
    TableItemValue& sunset = *Row(3)->columns[2];
    Tap(sunset.Position());
    EXPECT_EQ(Clock().Jd(), Row(3)->values[2]);
    EXPECT_FALSE(Clock().Now());

    // It is lit for a moment.
    const Control& light = *Interface::GetChildRecursively<Control>(sunset, "Light");
    float brightest = 0;
    for (int i = 0; i < 6; ++i, Frame()) brightest = std::max(brightest, light.alpha);
    EXPECT_EQ(brightest, 1);
    Frame(8);
    EXPECT_EQ(light.alpha, 0);

    // The rows stay, and the one of the clock is marked.
    for (int i = 0; i < 6; ++i) EXPECT_EQ(Row(i)->currentMark->Object().IsActive(), i == 3) << i;
    // Lengths cannot be tapped.
    const double before = Clock().Jd();
    Tap(Row(5)->columns[3]->Position());
    EXPECT_EQ(Clock().Jd(), before);
}

// In Iceland the golden hour of a June morning begins on the evening before, and so does that of the first row.
TEST_F(TablesTest, ATappedTimeOfTheDateBeforeStaysUnderTheFinger) {
    ServiceProvider::LocationProvider()->SetCurrentLocation(
        {64.15, -21.94, 0, "Atlantic/Reykjavik", LocationService::Location::Type::User});
    Clock().SetJd(Utc(2026, 6, 20, 18));
    Open(TableKind::Sun_GoldenHour);
    const Engine::Vector2 place = Row(0)->columns[1]->Position();
    const double tapped = Row(0)->values[1];
    EXPECT_LT(tapped, Row(0)->values.front());
    // The place was fixed before the first tap. That tap moves the clock to the date before, and
    // if the rows began anew there, the second one would hit another time.
    for (int i = 0; i < 3; ++i) {
        Tap(place);
        Frame(30);
        EXPECT_EQ(Clock().Jd(), tapped) << i;
    }
    List().ScrollToItem(0, 0, false);
    Frame(2);
    // A row is marked while the clock is inside it, so row 0 must now be that of the date before,
    // put ahead of the row that was tapped.
    EXPECT_TRUE(Row(0)->currentMark->Object().IsActive()) << "its date is there, too";

    Open(TableKind::Sun_GoldenHour);
    EXPECT_EQ(List().FirstVisibleItem().second, 0);
}

TEST_F(TablesTest, WhatDoesNotHappenCannotBeTapped) {
    Open(TableKind::Sun_AstronomicalTwilight);
    // In July Berlin has no astronomical night, so the cell shows a dash, and its missing moment
    // must not reach the clock.
    EXPECT_EQ(Text(2, 1), "-");
    const double before = Clock().Jd();
    Tap(Row(2)->columns[1]->Position());
    EXPECT_EQ(Clock().Jd(), before);
}

TEST_F(TablesTest, ADayOpensAtTheRowOfTheClockAndChangesWithIt) {
    Open(TableKind::Sun_CurrentInfo);
    const int nearest = List().FirstVisibleItem().second;
    EXPECT_TRUE(Row(nearest)->currentMark->Object().IsActive());
    EXPECT_EQ(Text(nearest, 0), "16:00");
    // Exactly the start of the next row: the edge belongs to the later row.
    Clock().SetJd(Row(nearest + 1)->values.front());
    Frame();
    for (int i : {0, 1, 2}) EXPECT_EQ(Row(nearest + i)->currentMark->Object().IsActive(), i == 1) << i;

    // Within the day the table rests, at midnight another one begins.
    Clock().SetJd(Clock().Jd() + 2 * Hour);
    Frame(2);
    EXPECT_EQ(List().FirstVisibleItem().second, nearest);
    // This is 0:01 on 18 July in Berlin, so the day of the table is over and the new one starts at
    // the top.
    Clock().SetJd(Utc(2026, 7, 17, 22, 1));
    Frame(3);
    EXPECT_EQ(List().FirstVisibleItem().second, 0);
    EXPECT_TRUE(Row(0)->currentMark->Object().IsActive());

    ServiceProvider::LocationProvider()->SetCurrentLocation(
        {28.61, 77.21, 0, "Asia/Kolkata", LocationService::Location::Type::User});
    Frame(3);
    // 22:01 UTC is 3:31 in India, and the row that holds it begins at 3:30.
    EXPECT_EQ(Text(List().FirstVisibleItem().second, 0), "3:30");
}

// In winter a third of these times fall a hair before the rows that begin with them.
TEST_F(TablesTest, TheRowOfAChosenTimeIsLit) {
    const auto& zone = ServiceProvider::LocationProvider()->TimeZone();
    // This kind has rows of ten minutes and none for events, so every sixth one begins on a full
    // hour: row 42 is 7:00.
    for (int row = 0; row < 144; row += 6) {
        Clock().SetJd(Astronomy::AstroDate(2026, 12, 5, row / 6, 0, 0, zone).JulianDate());
        Open(TableKind::MilkyWay_CurrentInfo);
        EXPECT_TRUE(Row(row)->currentMark->Object().IsActive()) << Text(row, 0);
    }
}

TEST_F(TablesTest, AnOpenTableFollowsThePlace) {
    Open(TableKind::Sun_DayInfo);
    const int today = List().FirstVisibleItem().second;
    EXPECT_EQ(Text(today, 1), "5:04");
    ServiceProvider::LocationProvider()->SetCurrentLocation(
        {28.61, 77.21, 0, "Asia/Kolkata", LocationService::Location::Type::User});
    Frame(3);
    EXPECT_EQ(Text(today, 1), "5:34");
}

// A new position may come at any time, and a finger is on its way to a row.
TEST_F(TablesTest, StaysWhereItIsWhenTheDeviceHasMovedOn) {
    Open(TableKind::Sun_DayInfo);
    List().ScrollToItem(0, 40, false);
    Frame(2);
    const Engine::Vector2 place = Row(42)->columns[2]->Position();
    Tap(place);
    const double sunset = Clock().Jd();
    ServiceProvider::LocationProvider()->SetCurrentLocation(
        {54.3, 13.4, 0, "Europe/Berlin", LocationService::Location::Type::User});
    Frame(60);
    Tap(place);
    EXPECT_NE(Clock().Jd(), sunset);
    // Sunsets of neighbouring rows lie about a day apart, so a difference under 20 minutes shows
    // that the finger met the same date, and the inequality above that its figures are new.
    EXPECT_NEAR(Clock().Jd(), sunset, 20 * Minute);
}

TEST_F(TablesTest, AnOpenTableMakesRoomForEarlyYears) {
    Localization::SetActiveLanguage("de");
    Global<Engine::Screen>().Set(390, 844, 160, {});
    Open(TableKind::Sun_DayInfo);
    // Changes the year while the table is open. The date has to stay whole, and the titles have to
    // stand where the columns now do.
    Clock().SetJd(Utc(-279, 12, 22, 14, 5));
    Frame(3);
    const int today = List().FirstVisibleItem().second;
    EXPECT_EQ(Row(today)->columns[0]->text->DisplayString(), Text(today, 0));
    const auto* titles = tables->tableContainer->header->Object().GetBelow<TableListItem>();
    EXPECT_EQ(titles->columns[1]->Position().x, Row(today)->columns[1]->Position().x);
}

TEST_F(TablesTest, EventsShowTheirNameAndColour) {
    const struct {
        TableKind kind;
        std::string name, colorTag;
    } cases[] = {{TableKind::Sun_CurrentInfo, "Sunset", "Sun_DayInfo_Color"},
                 {TableKind::Moon_CurrentInfo, "Moonset", "Moon_DayInfo_Color"}};
    for (const auto& [kind, name, colorTag] : cases) {
        Open(kind);
        bool isFound = false;
        // Goes down in steps of 200 until the name turns up or the end is reached; the Frame in
        // the head of the loop lays out the rows before the next look.
        for (; !isFound && List().ScrollPosition() + List().InsetedSize() < List().TotalSpace(); Frame()) {
            List().UpdateVisibleItems([&](Control& row, auto) {
                for (const auto* text : row.Object().GetAllBelow<Interface::SpriteText>()) {
                    if (text->Text() != name) continue;
                    isFound = true;
                    const auto* mark = Interface::GetChild<Interface::Colored>(row, "Event");
                    ASSERT_NE(mark, nullptr);
                    EXPECT_EQ(mark->color, Global<Interface::Styles>().ColorByKey(colorTag));
                }
            });
            List().ScrollToPos(List().ScrollPosition() + 200, false, false);
        }
        EXPECT_TRUE(isFound) << name;
    }
}

TEST_F(TablesTest, TimesOfAnotherDateHaveASign) {
    ServiceProvider::LocationProvider()->SetCurrentLocation(
        {32.65, -16.92, 0, "Atlantic/Madeira", LocationService::Location::Type::User});
    Open(TableKind::MilkyWay_Visibility);
    const auto sign = [&](std::size_t column) {
        // Times of the row's own date have no child of this name, which is read as an empty sign.
        const auto* text = Interface::GetChild<Interface::SpriteText>(*Row(0)->columns[column], "Date");
        return text ? text->Text() : "";
    };
    EXPECT_EQ(Text(0, 1), "22:53");
    EXPECT_EQ(sign(1), "");
    EXPECT_EQ(Text(0, 2), "4:47");
    EXPECT_EQ(sign(2), "⁺¹");
}

TEST_F(TablesTest, ASignKeepsClearOfTheNextColumn) {
    Global<Engine::Screen>().Set(360, 780, 160, {});
    ServiceProvider::LocationProvider()->SetCurrentLocation(
        {78.22, 15.64, 0, "Arctic/Longyearbyen", LocationService::Location::Type::User});
    Clock().SetJd(Utc(2026, 4, 17, 10));
    Open(TableKind::Sun_DayInfo);
    EXPECT_EQ(Text(0, 2), "0:11");
    auto* sign = Interface::GetChild<Interface::SpriteText>(*Row(0)->columns[2], "Date");
    ASSERT_NE(sign, nullptr);
    // The sign may be narrower than its box, so its end is counted from the left edge of the box
    // by the width of the text. The sunset at 0:11 falls on the date after and thus has a sign.
    const float end = sign->Position().x - sign->Size().x / 2 + sign->GetTextWidth(sign->Text());
    const Control& next = *Row(0)->columns[3];
    EXPECT_LT(end, next.Position().x - next.Size().x / 2);
}

TEST_F(TablesTest, EveningsStandBelowMornings) {
    Open(TableKind::Sun_GoldenHour);
    const auto& cells = Row(0)->columns;
    ASSERT_EQ(cells.size(), 7u);
    // Cells 1 to 3 are the morning's start, end and length, and 4 to 6 those of the evening in the
    // same columns. Heights grow upwards, so the difference is positive where evenings stand
    // below.
    for (std::size_t i = 1; i < 4; ++i) {
        EXPECT_EQ(cells[i]->Position().x, cells[i + 3]->Position().x);
        EXPECT_GE(cells[i]->Position().y - cells[i + 3]->Position().y, 44);
    }
}

// On the narrowest phone and in every language, also with clocks of 12 hours and before Christ: nothing is cut, nothing
// overlaps.
TEST_F(TablesTest, FiguresHaveRoom) {
    for (const std::string& language : Localization::SupportedLanguages()) {
        for (const auto& [is24Hours, year] : {std::pair{true, 2026}, {false, 2026}, {false, -979}}) {
            // Each combination starts from a new scene. Language, clock format and screen are then
            // set before a table is opened, since the texts and the width of the columns depend on
            // them.
            TearDown();
            SetUp();  // dates keep the language that they were first written in
            Localization::SetActiveLanguage(language);
            Global<Engine::SimulatedDevice>().facts.uses24HourClock = is24Hours;
            Global<Engine::Screen>().Set(320, 780, 160, {});
            Clock().SetJd(Utc(year, 12, 17, 14, 5));
            for (const TableKind kind : TableKinds) {
                Open(kind);
                const Interface::SpriteText& title = *tables->tableContainer->bar->title;
                EXPECT_EQ(title.DisplayString().find("..."), std::string::npos) << title.DisplayString();
                // Evenings have the longest names.
                const std::string where =
                    language + (is24Hours ? " " : " 12 hours ") + std::to_string(year) + " " + std::string(Name(kind));
                for (int page = 0; page < 6; ++page) {
                    List().UpdateVisibleItems(
                        [&](Control& row, auto) { CheckRoom(dynamic_cast<TableListItem&>(row), where); });
                    List().ScrollToPos(List().ScrollPosition() + 400, false, false);
                    Frame();
                }
            }
        }
    }
}

TEST_F(TablesTest, TitlesAreWholeInEveryLanguage) {
    const struct {
        int width, height;
        bool is24Hours;
    } phones[] = {{320, 568, true}, {568, 320, true}, {568, 320, false}};
    // On a screen of 568 by 320 this leaves 320 - 56 - 116 = 148 for the table. That is below 260
    // and less than half the width, so name and titles share a line there; at 320 by 568 they do
    // not.
    tables->bottomBar->designSize.y = 116;
    for (const std::string& language : Localization::SupportedLanguages()) {
        Localization::SetActiveLanguage(language);
        for (const auto& [width, height, is24Hours] : phones) {
            Global<Engine::SimulatedDevice>().facts.uses24HourClock = is24Hours;
            Global<Engine::Screen>().Set(width, height, 160, {});
            for (const TableKind kind : TableKinds) {
                Open(kind);
                const Interface::SpriteText& title = *tables->tableContainer->bar->title;
                std::string shown = title.DisplayString();
                const auto lines = 1 + std::ranges::count(shown, '\n');
                // Line breaks become spaces again, so the comparison fails when the name is cut or
                // broken inside a word.
                std::ranges::replace(shown, '\n', ' ');
                EXPECT_EQ(shown, InCapitals(title.Text())) << language << " " << width;
                EXPECT_LE(lines, 2) << language << " " << width << ": " << shown;
            }
        }
    }
}

TEST_F(TablesTest, TimesStayOnOneLineWhereThePhoneIsWideEnough) {
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    Global<Engine::Screen>().Set(360, 780, 160, {});
    Open(TableKind::Moon_DayInfo);
    for (int row = 0; row < 30; ++row) {
        List().ScrollToItem(0, row, false);
        Frame();
        for (const std::size_t column : {2, 3}) {
            // DisplayString holds the line breaks and cuts that the layout made, Text does not, so
            // the two are equal where a time is whole and on one line.
            EXPECT_EQ(Row(row)->columns[column]->text->DisplayString(), Text(row, column));
        }
    }
}

TEST_F(TablesTest, ATimeAfterMidnightStandsApartFromTheNext) {
    Localization::SetActiveLanguage("es");
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    Global<Engine::Screen>().Set(360, 780, 160, {});
    Clock().SetJd(Utc(2027, 3, 12, 20, 30));
    Open(TableKind::MilkyWay_Visibility);
    const auto& cells = Row(0)->columns;
    const auto& sign = *cells[1]->Object().Find("Date")->Get<Interface::SpriteText>();
    Interface::SpriteText& next = *cells[2]->text;
    // At least 2 must be free between the right edge of the sign and the left end of the next
    // time, which is counted back from the right edge of its cell.
    const float end = sign.Position().x + sign.Size().x / 2;
    EXPECT_GE(next.Position().x + next.Size().x / 2 - next.RealTextWidth() - end, 2) << next.Text();
}

TEST_F(TablesTest, DurationsStayOnOneLineInEveryLanguage) {
    for (const std::string& language : Localization::SupportedLanguages()) {
        Localization::SetActiveLanguage(language);
        for (const bool is24Hours : {true, false}) {
            Global<Engine::SimulatedDevice>().facts.uses24HourClock = is24Hours;
            Global<Engine::Screen>().Set(320, 568, 160, {});
            Open(TableKind::Sun_GoldenHour);
            List().ScrollToItem(0, 0, false);
            Frame();
            EXPECT_EQ(Row(0)->columns[3]->text->DisplayString(), Text(0, 3)) << language;
        }
    }
}

TEST_F(TablesTest, FollowsTheClocksOfThePhoneAndStaysWhereItIs) {
    Open(TableKind::Sun_DayInfo);
    List().ScrollToItem(0, 40, false);
    Frame(2);
    const std::string time = Text(42, 2);
    // The clock format changes while the app is paused. OnPause empties the room that the table
    // remembers, so the next layout writes the times again. That row 42 can still be read shows
    // that the list has not gone back to the top.
    Global<Engine::Scene>().Pause(true);
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    Global<Engine::Scene>().Pause(false);
    Frame(3);
    EXPECT_NE(Text(42, 2), time);
    EXPECT_TRUE(Text(42, 2).ends_with("PM")) << Text(42, 2);
}

TEST_F(TablesTest, FiguresAreAsLargeAsThereIsRoom) {
    // 328 is what a phone 360 wide leaves after a margin of 16 on both sides. At 200 the size has
    // reached its lower bound.
    const auto size = [](float width) { return LayoutTable(TableKind::Sun_DayInfo, 16, width, 1).fontSize; };
    EXPECT_EQ(size(1000), static_cast<float>(Global<Interface::Styles>().FontSizeByKey("SizeTable")));
    EXPECT_LT(size(328), size(1000));
    EXPECT_EQ(size(200), TableLayout::kSmallest);
}

TEST_F(TablesTest, FollowsATurnOfTheScreen) {
    Open(TableKind::Moon_DayInfo);
    const float upright = Row(0)->columns.back()->Position().x;
    Global<Engine::Screen>().Set(780, 360, 160, {});
    Frame(3);
    EXPECT_GT(Row(0)->columns.back()->Position().x, upright + 150);
    const Control& header = *tables->tableContainer->header;
    const auto* titles = header.Object().GetBelow<TableListItem>();
    EXPECT_EQ(titles->columns.back()->Position().x, Row(0)->columns.back()->Position().x);
}

TEST_F(TablesTest, OpensAtTheRowOfTheClockAfterATurnOfTheScreen) {
    tables->bottomBar->designSize.y = 116;
    Clock().SetJd(Utc(2026, 7, 17, 21, 5));
    Open(TableKind::Sun_CurrentInfo);
    // The screen turns while the table is closed, and 360 - 56 - 116 = 188 makes it a low one. The
    // change of room resets the rows, and the start row that was asked for has to outlast that.
    tables->SetShowProgress(0);
    Global<Engine::Screen>().Set(780, 360, 160, {});
    Frame();
    Open(TableKind::Sun_CurrentInfo);
    EXPECT_TRUE(Row(List().FirstVisibleItem().second)->currentMark->Object().IsActive());
}

TEST_F(TablesTest, TheBackKeyClosesAnOpenTable) {
    int closed = 0;
    const auto token = tables->CloseRequested.Subscribe([&] { ++closed; });
    // A closed table leaves the key to others.
    EXPECT_FALSE(tables->OnBackButtonPressed());
    Open(TableKind::Sun_DayInfo);
    // While touches are off the key counts as handled but asks for nothing.
    Global<Interface::MouseManager>().SetActive(false);
    EXPECT_TRUE(tables->OnBackButtonPressed());
    EXPECT_EQ(closed, 0);
    Global<Interface::MouseManager>().SetActive(true);
    EXPECT_TRUE(tables->OnBackButtonPressed());
    EXPECT_EQ(closed, 1);
    // Nobody here closes the table on the request, so it is still open and its button can be
    // tapped.
    Tap(tables->tableContainer->bar->backButton->Position());
    EXPECT_EQ(closed, 2);
}

}  // namespace
}  // namespace Tovu::Quenvar::UI::Tables
