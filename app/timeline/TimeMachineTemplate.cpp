/*
 * Builds the panel's tree of objects and hands TimeMachine the references it works with. Small
 * helpers make parts, buttons and looks, larger ones assemble the strip, the texts, the scale
 * button and the bell, and BuildTimeMachine puts them together. Most positions are left open here:
 * the layouts of TimeMachine and TimeControl move and size the parts later, starting from the
 * widths given here. State and texts come from those classes as well, so names and order of looks
 * and states have to match what they expect.
 */
#include "app/timeline/TimeMachineTemplate.h"

#include "app/timeline/LineTemplates.h"
#include "app/timeline/TimeMachine.h"
#include "common/interface/look/Typefaces.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Quenvar::UI {
namespace {

using namespace Interface;
using Engine::SceneObject;

// Lower than both button rows, 56 and 52, which leaves 6 or 4 above and below.
constexpr float kButtonHeight = 44;
constexpr float kTouch = 44;

// Anchored to both sides in both directions, so the part fills its parent and follows its size.
Control& AddPart(SceneObject& parent, const char* name) {
    auto& part = parent.AddChild(name).Add<Control>();
    part.anchor = {Anchor::BothSides, Anchor::BothSides};
    return part;
}

// Anchored to the lower left corner, so that a layout can place the button by borderMin alone. The
// width is the full one, from which TimeMachine may shrink it.
template <class T>
T& AddButton(SceneObject& parent, const char* name, float width) {
    auto& button = parent.AddChild(name).Add<T>();
    button.anchor = {Anchor::MinSide, Anchor::MinSide};
    button.designSize = {width, kButtonHeight};
    button.SetMouseControl(true);
    return button;
}

// The label fills its look except for 6 on the left and right, and centres its text there.
SpriteText& AddLabel(SceneObject& look, const std::string& text, const char* colorTag) {
    SceneObject& label = look.Instantiate(MakeText({.text = text,
                                                    .colorTag = colorTag,
                                                    .sizeTag = "SizeLabel",
                                                    .alignment = SpriteText::HorizontalAlignment::Center,
                                                    .left = 6,
                                                    .right = 6}),
                                          "Text");
    return *label.Get<SpriteText>();
}

void AddIcon(SceneObject& look, const char* picture, const char* colorTag) {
    look.Instantiate(MakeIcon({.picture = picture, .colorTag = colorTag}), "Icon");
}

// A look is whole: its box and what stands on it.
SceneObject& AddLook(SceneObject& button, const char* name, const char* boxTag) {
    SceneObject& look = AddPart(button, name).Object();
    // A tag without characters means a look without a box. The first character is read, so the tag
    // must not be null.
    if (*boxTag) look.Instantiate(MakeBox({.radius = 12, .colorTag = boxTag}), "Box");
    return look;
}

// With a box, the button is framed at rest too. Without one, its icon is quieter and a tinted box
// shows only in the pressed look.
Button& AddIconButton(SceneObject& parent, const char* name, const char* picture, float width, bool hasBox) {
    auto& button = AddButton<Button>(parent, name, width);
    AddIcon(AddLook(button.Object(), "normal", hasBox ? "ButtonNormal" : ""), picture, hasBox ? "Text" : "TextQuiet");
    AddIcon(AddLook(button.Object(), "pressed", hasBox ? "ButtonPressed" : "AccentTint"), picture, "Accent");
    return button;
}

// Builds two whole looks, each with its own title and dots, because ScaleControl updates both at
// once and doesn't ask which of them is visible.
ScaleControl& AddScale(SceneObject& parent) {
    constexpr float kDot = 5;
    constexpr float kFromDotToDot = 10;
    constexpr float kBelowDots = 7;
    constexpr float kForDots = 9;
    auto& scale = AddButton<ScaleControl>(parent, "Scale", 64);
    const auto addLook = [&](const char* name, const char* boxTag, const char* colorTag) {
        SceneObject& object = AddLook(scale.Object(), name, boxTag);
        ScaleControl::Look look{.title = &AddLabel(object, "", colorTag), .dots = {}};
        // Lifts the title's lower edge to make room for the dots beneath it.
        look.title->borderMin.y = kForDots;
        for (std::size_t i = 0; i < look.dots.size(); ++i) {
            SceneObject& dot = object.Instantiate(MakeIcon({.picture = "circle", .colorTag = colorTag, .size = kDot}),
                                                  "Dot " + std::to_string(i));
            look.dots[i] = dot.Get<Control>();
            // Vertically the dot counts from the bottom edge; horizontally it stays centred.
            look.dots[i]->anchor[1] = Anchor::MinSide;
            // A centred control moves by half of its border.
            look.dots[i]->borderMin = {2 * kFromDotToDot * (static_cast<float>(i) - 1), kBelowDots};
        }
        // UpdateView reaches just the looks that are in this list, so each has to be added to get
        // its title and its lit dot.
        scale.looks.push_back(look);
    };
    addLook("normal", "ButtonNormal", "Text");
    addLook("pressed", "ButtonPressed", "Accent");
    return scale;
}

// TimeMachine switches the button off while the clock runs with the present, so the off look is
// the faint one. Both carry the same text, and the width doesn't depend on the state.
CheckBox& AddNow(SceneObject& parent) {
    auto& now = AddButton<CheckBox>(parent, "Now", 76);
    AddLabel(AddLook(now.Object(), "on", "ButtonNormal"), "%%TIME_NOW%%", "Accent");
    AddLabel(AddLook(now.Object(), "off", "ButtonDisabled"), "%%TIME_NOW%%", "TextFaint");
    return now;
}

// Two buttons share one place: the reminder, which can be on or off, and a faint bell for moments
// that are too late.
void AddBell(SceneObject& parent, TimeMachine& machine) {
    auto& bell = parent.AddChild("Bell").Add<MultistateButton>();
    bell.anchor = {Anchor::MinSide, Anchor::MinSide};
    bell.designSize = {kTouch, kButtonHeight};
    auto& notification = bell.Object().AddChild("Reminder").Add<CheckBox>();
    notification.anchor = {Anchor::BothSides, Anchor::BothSides};
    AddIcon(AddLook(notification.Object(), "on", ""), "bellFilled", "Accent");
    AddIcon(AddLook(notification.Object(), "off", ""), "bell", "Text");
    auto& past = bell.Object().AddChild("Past").Add<Button>();
    past.anchor = {Anchor::BothSides, Anchor::BothSides};
    past.SetMouseControl(true);
    AddIcon(AddLook(past.Object(), "normal", ""), "bell", "TextFaint");
    // The order is the state's number: TimeMachine::OnUpdate asks for 0 to show the reminder and 1
    // to show the faint bell.
    bell.stateButtons = {&notification, &past};
    machine.notification = &notification;
    machine.notificationDisable = &past;
    machine.notificationMultistateButton = &bell;
}

// Has no width yet. TimeControl::OnLayout sets it together with the left border, while the height
// follows the parent.
SpriteText& AddTimeText(SceneObject& parent, const char* name, const char* sizeTag) {
    auto& text = parent.AddChild(name).Add<SpriteText>();
    text.anchor = {Anchor::MinSide, Anchor::BothSides};
    text.horizontalAlignment = SpriteText::HorizontalAlignment::Center;
    text.SetCharacterSizeTag(sizeTag);
    text.font = &FontOfSize(sizeTag);
    // The colour at the start; UpdateTime gives the text of the current scale another one.
    text.colorTag = "TimeMachineTimeNormalColor";
    return text;
}

// Hangs from the upper edge, so TimeMachine::Layout can lower it into the button row through
// borderMax.y alone.
TimeControl& AddTime(SceneObject& parent) {
    auto& time = parent.AddChild("Time").Add<TimeControl>();
    time.anchor = {Anchor::BothSides, Anchor::MaxSide};
    SceneObject& object = time.Object();
    // AddButton anchors to the bottom, but the arrows have to stay in the middle of a row whose
    // height changes.
    const auto center = [](Button& button) -> Button& {
        button.anchor[1] = Anchor::Center;
        return button;
    };
    time.prev = &center(AddIconButton(object, "Previous event", "eventBefore", kTouch, false));
    time.next = &center(AddIconButton(object, "Next event", "nextEvent", kTouch, false));
    time.year = &AddTimeText(object, "Year", "SizeLabel");
    time.day = &AddTimeText(object, "Day", "SizeLabel");
    time.hour = &AddTimeText(object, "Hour", "SizeTimeMachine");
    // Starts without a width, as TimeControl::OnLayout stretches it over the three texts. It is
    // added after them because it has to lie above them to get the taps.
    auto& set = AddButton<Button>(object, "Set time", 0);
    set.anchor[1] = Anchor::BothSides;
    // The only look it has, so at rest the texts show without a veil.
    set.Object().Instantiate(MakeBox({.radius = 12, .colorTag = "PressedVeil"}), "pressed");
    time.setTimeButton = &set;
    return time;
}

TimeLine& AddLine(SceneObject& parent) {
    auto& line = parent.AddChild("Line").Add<TimeLine>();
    line.anchor = {Anchor::BothSides, Anchor::MaxSide};
    // Only the builders are stored. TimeLine runs one when its scale is first chosen, and each
    // TimeLineType that can be chosen needs its entry here.
    line.viewTemplates = {
        {TimeLineType::Day, BuildDayLine}, {TimeLineType::Hour, BuildHourLine}, {TimeLineType::Year, BuildYearLine}};
    auto& scroll = line.Object().AddChild("Scroll").Add<ScrollView>();
    scroll.anchor = {Anchor::BothSides, Anchor::BothSides};
    scroll.dimension = 0;
    scroll.SetMouseControl(true);
    line.scrollView = &scroll;
    return line;
}

}  // namespace

// TimeMachine::OnCreate attaches its handlers through these references, so all of them have to be
// set before it runs.
void BuildTimeMachine(SceneObject& object) {
    auto& machine = object.Add<TimeMachine>();
    machine.anchor = {Anchor::BothSides, Anchor::MinSide};
    machine.SetMouseControl(true);  // a tap beside its buttons is not one on the sky
    Control& background = AddPart(object, "Background");
    background.Object().Instantiate(MakeShadow(kPageShadow), "Shadow");
    background.Object().Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Box");
    machine.background = &background;
    machine.timeLine = &AddLine(object);
    machine.time = &AddTime(object);
    machine.scale = &AddScale(object);
    machine.prev = &AddIconButton(object, "Previous", "chevronLeft", 60, true);
    machine.now = &AddNow(object);
    machine.next = &AddIconButton(object, "Next", "chevronRight", 60, true);
    // Sets its three references in the machine itself, unlike the helpers above that return one
    // control.
    AddBell(object, machine);
}

}  // namespace Tovu::Quenvar::UI
