/*
 * Builds the scene trees of the day, hour and year lines. Each builder puts a line view on the
 * given object, adds a Band child that leaves room for the title, and fills it with backgrounds,
 * ticks, labels, marks and needles. Views made through AddView are also entered in the line's
 * timeViews, in the order of the calls. Some views hold references to others, so a builder has to
 * create both before it links them. Band adapts its rows to the height of the line at layout.
 */
#include "app/timeline/LineTemplates.h"

#include "app/timeline/decorations/Backgrounds.h"
#include "app/timeline/decorations/DayCurves.h"
#include "app/timeline/decorations/EventLines.h"
#include "app/timeline/decorations/EventMark.h"
#include "common/interface/look/Typefaces.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Quenvar::UI {
namespace {

using namespace Interface;
using Engine::SceneObject;
using Alignment = SpriteText::HorizontalAlignment;

constexpr float kTitleRow = 20;  // above the band: the name of the light
// Just enough for a title, which starts 2 below the upper edge: 2 + kTextHeight = 17.
constexpr float kLowTitleRow = 17;
constexpr float kLabelRow = 28;  // below the middle of a band: numbers and ticks
constexpr float kNameRow = 22;   // the names of events on the hour line
constexpr float kTextHeight = 15;

// Sets the anchors alone. Borders stay free, so a caller can still inset the control afterwards,
// as the event lines do with borderMin.y.
void Fill(Control& control) {
    control.anchor = {Anchor::BothSides, Anchor::BothSides};
}

// Creates the child, stretches it over its parent and enters it in timeViews. The scene object
// owns the view; the list and the returned reference only point to it. A control added in another
// way does not get into the list.
template <class T>
T& AddView(TimeLineView& line, SceneObject& parent, const char* name) {
    T& view = parent.AddChild(name).Add<T>();
    Fill(view);
    line.timeViews.emplace_back(&view);
    return view;
}

Control& AddBox(SceneObject& parent, const char* name, const char* colorTag) {
    return *parent.Instantiate(MakeBox({.radius = 0, .colorTag = colorTag}), name).Get<Control>();
}

// A line from top to bottom whose place is set by its owner.
Control& AddLine(SceneObject& parent, const char* name, float width, const char* colorTag) {
    // Only the horizontal axis is set here. The vertical one keeps what MakeBox gave it, and the
    // full height rests on that.
    Control& line = AddBox(parent, name, colorTag);
    line.anchor[0] = Anchor::MinSide;
    line.designSize.x = width;
    return line;
}

// The label starts out at the lower left corner. Callers that want it at the upper edge change
// anchor[1] to MaxSide and set borderMax.y. The size tag and the font have to name the same size.
SpriteText& MakeLabel(SceneObject& object, Vector2 size, Alignment alignment, const char* colorTag = "Text") {
    auto& text = object.Add<SpriteText>();
    text.anchor = {Anchor::MinSide, Anchor::MinSide};
    text.designSize = size;
    text.horizontalAlignment = alignment;
    text.SetCharacterSizeTag("SizeTimeLine");
    text.font = &FontOfSize("SizeTimeLine");
    text.colorTag = colorTag;
    return text;
}

// Marks along the lower edge.
void AddTicks(TimeLineView& line, SceneObject& band, const char* name, int count, float width, float height,
              const char* colorTag) {
    auto& grid = AddView<TimePeriodGrid>(line, band, name);
    grid.objectCount = count;
    // Captures by value, because the grid keeps the function after AddTicks has returned. The
    // colour tag is copied as a pointer only, so it has to be a literal or live as long.
    grid.itemTemplate = [=](SceneObject& object) {
        MakeBox({.radius = 0, .colorTag = colorTag})(object);
        auto& tick = *object.Get<Control>();
        tick.anchor = {Anchor::MinSide, Anchor::MinSide};
        tick.designSize = {width, height};
    };
}

// The text spans 7 to 22 above the lower edge (7 + kTextHeight). That clears the marks, which are
// 6 high, and ends where the needle of the day line begins.
template <class Grid>
void AddLabels(TimeLineView& line, SceneObject& band, int count, float width) {
    auto& grid = AddView<Grid>(line, band, "Labels");
    grid.objectCount = count;
    grid.itemTemplate = [=](SceneObject& object) {
        MakeLabel(object, {width, kTextHeight}, Alignment::Center).borderMin.y = 7;
    };
}

// One unit higher than the text and with the same upper border of 2, so it reaches just below the
// text. The width is left to the owner.
Control& AddPlate(SceneObject& parent, const std::string& name) {
    auto& plate = *parent.Instantiate(MakeBox({.radius = 4, .colorTag = "TimeLinePlate"}), name).Get<Control>();
    plate.anchor = {Anchor::MinSide, Anchor::MaxSide};
    plate.designSize.y = kTextHeight + 1;
    plate.borderMax.y = 2;
    return plate;
}

// Creates two borders, each with a plate, a line and two texts, all as direct children of the
// mark, so that each can be placed on its own.
template <class Mark>
Mark& AddPeriodMark(TimeLineView& line, SceneObject& band) {
    auto& mark = AddView<Mark>(line, band, "Periods");
    const auto addBorder = [&](const std::string& name) {
        // The left text is aligned right and the right one left, so both run towards the border
        // between them.
        const auto addText = [&](const char* side, Alignment alignment) {
            SpriteText& text = MakeLabel(mark.Object().AddChild(name + side), {90, kTextHeight}, alignment);
            text.anchor[1] = Anchor::MaxSide;
            text.borderMax.y = 2;
            return Engine::Ref(&text);
        };
        Control& plate = AddPlate(mark.Object(), name + " plate");
        Control& border = AddLine(mark.Object(), name.c_str(), 1, "TextQuiet");
        // 28 - 6 = 22, the upper end of the number labels, so the line does not cross them.
        border.borderMin.y = kLabelRow - 6;
        // The order has to match the fields of Border. Braces evaluate from left to right, so the
        // left text is created first.
        return PeriodMark::Border{&plate, &border, addText(" left", Alignment::Right),
                                  addText(" right", Alignment::Left)};
    };
    mark.currentLine = addBorder("Current");
    mark.nextLine = addBorder("Next");
    return mark;
}

// Returns the whole view and not the thin line in it, so that Band can lower its upper edge. The
// bottom value keeps the needle off the labels.
Control& AddNeedle(TimeLineView& line, SceneObject& band, float bottom) {
    auto& center = AddView<CenterMark>(line, band, "Needle");
    Control& needle = AddLine(center.Object(), "Mark", 2, "Text");
    needle.borderMin.y = bottom;
    center.mark = &needle;
    return center;
}

// Expects the object of the line, not the band, since the title stands in the strip that Band
// leaves free above itself.
template <class Mark>
SpriteText& AddTitle(TimeLineView& line, SceneObject& object) {
    auto& mark = AddView<Mark>(line, object, "Title");
    SpriteText& title = MakeLabel(mark.Object().AddChild("Text"), {100, kTextHeight}, Alignment::Center);
    title.anchor[1] = Anchor::MaxSide;
    title.borderMax.y = 2;
    mark.title = &title;
    return title;
}

template <class Background>
void AddBackground(TimeLineView& line, SceneObject& band) {
    auto& background = AddView<Background>(line, band, "Background");
    auto& gradient = background.Object().AddChild("Gradient").template Add<GradientMesh>();
    Fill(gradient);
    background.gradient = &gradient;
}

// The part below the titles.
struct Band : Control {
    // The day line sets only this reference, the hour line only the ones below, and the year line
    // none. Once names is set, nameRow and dates have to be set too.
    Engine::Ref<Control> ground;  // fills the lower half
    Engine::Ref<Control> nameRow;
    Engine::Ref<Control> names;
    std::vector<Engine::Ref<Control>> belowNames;
    Engine::Ref<Control> dates;  // below them, too, if there is room

    // The border has to be known before the base class does the layout, and OnLayout relies on
    // isLow. A parent 79 high gives a border of 17, one of 80 gives 20.
    void Layout(const Control* parent) override {
        isLow = parent->Size(true).y < 80;
        borderMax.y = isLow ? kLowTitleRow : kTitleRow;
        Control::Layout(parent);
    }
    void OnLayout() override {
        if (ground) ground->borderMax.y = Size(true).y / 2;
        if (!names) return;
        // In a low line the row shrinks from 22 to 15, and the views below it start higher by the
        // same amount.
        nameRow->designSize.y = isLow ? kTextHeight : kNameRow;
        for (const auto& view : belowNames) view->borderMax.y = nameRow->designSize.y;
        // In a low line the dates share the row of the names; otherwise they start 22 down,
        // beneath it. The names are centred in the full row by (22 - 15) / 2 = 3.5.
        dates->borderMax.y = isLow ? 0 : kNameRow;
        names->borderMax.y = isLow ? 0 : (kNameRow - kTextHeight) / 2;
    }

    bool isLow = false;
};

// The line fills the height, while its width is left to its owner. Both references point to things
// held by the scene, so they outlast this call.
template <class Line>
std::pair<Line&, SceneObject&> AddLineView(SceneObject& object) {
    Line& line = object.Add<Line>();
    line.anchor = {Anchor::MinSide, Anchor::BothSides};
    SceneObject& band = object.AddChild("Band");
    Fill(band.Add<Band>());
    return {line, band};
}

// The plot is not entered in timeViews; the view that holds it has to reach it through its own
// reference.
PlotControl& AddPlot(SceneObject& parent, const char* name, const char* colorTag) {
    auto& plot = parent.AddChild(name).Add<PlotControl>();
    Fill(plot);
    plot.lineColorTag = colorTag;
    auto& mesh = plot.Object().AddChild("Line").Add<PlaneLineMesh>();
    mesh.lineWidth = 2;
    plot.lineMesh = &mesh;
    return plot;
}

// What the upper edge stands for. The horizon has its line, and all else would be in the way of the curves.
AltitudeTexts& AddAltitudes(TimeLineView& line, SceneObject& band) {
    auto& scale = AddView<AltitudeTexts>(line, band, "Altitudes");
    SpriteText& text = MakeLabel(scale.Object().AddChild("Top"), {40, kTextHeight}, Alignment::Left, "TextQuiet");
    text.anchor[1] = Anchor::MaxSide;
    text.borderMax.y = 2;
    scale.texts.emplace_back(&text);
    return scale;
}

// A disc with a dark rim, which holds against every light.
Control& AddBody(SceneObject& parent, const char* name, const char* colorTag, float size) {
    // The disc is 3 smaller than the rim's circle: a size of 13 gives a disc of 10 and a rim of
    // 1.5 on each side.
    SceneObject& body =
        parent.Instantiate(MakeIcon({.picture = "circle", .colorTag = "ScreenBackground", .size = size}), name);
    body.Instantiate(MakeIcon({.picture = "circle", .colorTag = colorTag, .size = size - 3}), "Disc");
    auto& control = *body.Get<Control>();
    control.anchor = {Anchor::MinSide, Anchor::MaxSide};
    return control;
}

}  // namespace

void BuildDayLine(SceneObject& object) {
    auto [line, band] = AddLineView<DayLineView>(object);
    AddBackground<DayBackground>(line, band);

    auto& plots = AddView<DayPlots>(line, band, "Plots");
    plots.moonPlot = &AddPlot(plots.Object(), "Moon", "MoonColor");
    plots.sunPlot = &AddPlot(plots.Object(), "Sun", "SunColor");

    band.Get<Band>()->ground = &AddBox(band, "Ground", "TimeLineShade");
    Control& horizon = AddBox(band, "Horizon", "Separator");
    // Lies at half height, where the upper edge of the ground also ends up after Band's layout.
    horizon.anchor[1] = Anchor::Center;
    horizon.designSize.y = 1;

    AddTicks(line, band, "Hours", 72, 1, 3, "TextFaint");
    AddTicks(line, band, "Marks", 24, 1, 6, "Text");
    AddLabels<DayPeriodGrid>(line, band, 24, 44);
    AltitudeTexts& altitudes = AddAltitudes(line, band);
    AddNeedle(line, band, 22);
    // The altitudes are created before the mark, so their reference to it can only be filled in
    // now. The bodies get the same one below.
    altitudes.dates = &AddPeriodMark<DayMark>(line, band);

    auto& centers = AddView<DayObjectCenters>(line, band, "Bodies");
    centers.moonCenter = &AddBody(centers.Object(), "Moon", "MoonColor", 13);
    centers.sunCenter = &AddBody(centers.Object(), "Sun", "SunColor", 15);
    centers.dates = altitudes.dates;
    AddTitle<EventMark>(line, object);
}

void BuildHourLine(SceneObject& object) {
    auto [line, band] = AddLineView<HourLineView>(object);
    AddBackground<HourBackground>(line, band);

    // Gets no height here, because Band sets it to 22 or 15 at each layout.
    Control& names = AddBox(band, "Names", "TimeLineShade");
    names.anchor[1] = Anchor::MaxSide;
    Control& labels = AddBox(band, "Numbers", "TimeLineShade");
    labels.anchor[1] = Anchor::MinSide;
    labels.designSize.y = kLabelRow - 5;

    AddTicks(line, band, "Minutes", 180, 1, 3, "TextFaint");
    AddTicks(line, band, "Marks", 18, 1, 6, "Text");
    AddLabels<HourPeriodGrid>(line, band, 18, 58);

    auto& events = AddView<HourEventLines>(line, band, "Events");
    // Starts at 23, the height of the box behind the numbers, so the event lines stand on its
    // upper edge.
    events.borderMin.y = kLabelRow - 5;
    events.itemTemplate = [](SceneObject& item) {
        MakeBox({.radius = 0, .colorTag = ""})(item);
        item.Get<Control>()->anchor[0] = Anchor::MinSide;
        item.Get<Control>()->designSize.x = 2;
    };
    auto& titles = AddView<EventTitles>(line, band, "Event names");
    titles.itemTemplate = [](SceneObject& item) {
        SpriteText& text = MakeLabel(item, {100, kTextHeight}, Alignment::Center, "");
        text.anchor[1] = Anchor::MaxSide;
    };
    auto& rows = *band.Get<Band>();
    rows.nameRow = &names;
    rows.names = &titles;
    // This needle ends below the name row. The second one, further down, is a child of the names
    // box and continues it through that row from 0.
    rows.belowNames = {&events, &AddNeedle(line, band, kLabelRow - 5)};
    titles.dates = &AddPeriodMark<HourMark>(line, band);
    rows.dates = titles.dates;
    titles.needle = &AddNeedle(line, names.Object(), 0);
    titles.light = &AddTitle<EventMark>(line, object);
}

void BuildYearLine(SceneObject& object) {
    auto [line, band] = AddLineView<YearLineView>(object);
    AddBackground<YearBackground>(line, band);
    AddTicks(line, band, "Months", 36, 1, 6, "Text");
    AddLabels<YearPeriodGrid>(line, band, 36, 30);

    auto& events = AddView<YearEventLines>(line, band, "Events");
    // Leaves 2 units above the labels, which end at 22.
    events.borderMin.y = 24;
    events.itemTemplate = [](SceneObject& item) {
        MakeBox({.radius = 0, .colorTag = ""})(item);
        auto& control = *item.Get<Control>();
        // Unlike in the hour line, the vertical anchor is set as well, so the height of an event
        // line is not fixed here.
        control.anchor = {Anchor::MinSide, Anchor::MinSide};
        control.designSize.x = 1.5f;
    };
    AddNeedle(line, band, 22);
    AddPeriodMark<YearMark>(line, band);
    AddTitle<YearEventMark>(line, object);
}

}  // namespace Tovu::Quenvar::UI
