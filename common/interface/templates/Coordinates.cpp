/*
 * Builds the entry of a place: tabs for the mode on top and below them three lines, for latitude,
 * longitude and elevation. Each line has a title and two sections in the same spot under it, one
 * for a decimal number and one for parts, and the CoordinateControl gets pointers to them all. A
 * section carries its validator on its own object, and AddFields makes the text fields and enters
 * them there with their ranges. The pointers lead to children of the control's object, so these
 * must not be removed while the control is in use.
 */
#include "common/interface/templates/Coordinates.h"

#include <string>
#include <vector>

#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/fields/CoordinateControl.h"
#include "common/interface/fields/CoordinateSection.h"
#include "common/interface/fields/CoordinateValidator.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/templates/Switches.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr float kTabs = 48;
constexpr float kTitle = 24;
constexpr float kField = 48;
constexpr float kGap = 12;
// 24 + 48 + 12 = 84 from the top of one line to the top of the next.
constexpr float kLine = kTitle + kField + kGap;
constexpr float kHemispheres = 88;

// An object that fills its parent's width, at this distance from its top.
template <class T = Control>
T& AddRow(SceneObject& parent, const std::string& name, float top, float height) {
    T& row = parent.AddChild(name).Add<T>();
    row.anchor = {Anchor::BothSides, Anchor::MaxSide};
    row.borderMax.y = top;
    row.designSize.y = height;
    return row;
}

struct FieldRange {
    CoordinateType type;
    double minimum;
    double maximum;
    const char* unit;
};

// Makes one field for each range and enters them in the validator in the same order, so degrees
// come before minutes and seconds.
void AddFields(CoordinateSection& section, CoordinateValidator& validator, const std::vector<FieldRange>& ranges) {
    section.validator = &validator;
    for (const FieldRange& range : ranges) {
        // Several fields share the width of one section, so each gets a smaller inset.
        SceneObject& box = section.Object().Instantiate(
            MakeField({.unit = range.unit, .inset = ranges.size() > 1 ? 7.0f : 12.0f, .numeric = true}), "Field");
        // "Edit" and "Background" are the names that MakeField gives to its children.
        auto& edit = *box.Find("Edit")->Get<EditText>();
        validator.fields.push_back({.editText = &edit,
                                    .substrate = box.Find("Background")->Get<Colored>(),
                                    .placeholder = edit.Placeholder(),
                                    .type = range.type,
                                    .minimum = range.minimum,
                                    .maximum = range.maximum});
    }
}

CoordinateSection& AddDecimalSection(SceneObject& line, const std::string& name, const FieldRange& range) {
    auto& section = AddRow<CoordinateSection>(line, name, kTitle, kField);
    auto& validator = section.Object().Add<CoordinateValidatorDDD>();
    validator.decimals = 15;  // maps copy up to as many
    AddFields(section, validator, {range});
    return section;
}

SceneObject& AddLine(CoordinateControl& control, CoordinateControl::Line& line, const std::string& name, int index) {
    // The lines start at 60, 144 and 228; each is 72 high, so the last ends at 300.
    SceneObject& object =
        AddRow(control.Object(), name, kTabs + kGap + static_cast<float>(index) * kLine, kTitle + kField).Object();
    auto& title =
        *object.Instantiate(MakeText({.colorTag = "TextQuiet", .sizeTag = "SizeSmall"}), "Title").Get<SpriteText>();
    title.anchor[1] = Anchor::MaxSide;
    title.designSize.y = kTitle;
    line.title = &title;
    return object;
}

// The limit is that of the whole coordinate, in degrees.
void AddAngle(CoordinateControl& control, CoordinateControl::Line& line, const std::string& name, int index,
              double limit, int negativeTab) {
    SceneObject& object = AddLine(control, line, name, index);
    // The decimal number carries its own sign, so its range goes below zero.
    line.ddd = &AddDecimalSection(object, "Decimal", {CoordinateType::Degrees, -limit, limit, "°"});

    auto& section = AddRow<CoordinateSection>(object, "Parts", kTitle, kField);
    auto& validator = section.Object().Add<CoordinateValidatorDMS>();
    // The ranges of the fields do not suffice: 90, 59 and 60 are each allowed for a latitude, but
    // together they exceed 90 degrees. This is the limit for the sum.
    validator.maxValue = limit;
    AddFields(section, validator,
              {{CoordinateType::Degrees, 0, limit, "°"},
               {CoordinateType::Minutes, 0, 59, "′"},
               {CoordinateType::Seconds, 0, 60, "″"}});
    auto& hemispheres = *section.Object().Instantiate(MakeTabs({}), "Hemisphere").Get<AnimatedTabControl>();
    hemispheres.anchor[0] = Anchor::MaxSide;
    hemispheres.designSize.x = kHemispheres;
    // The parts start at 0 and have no sign; the switcher supplies it. The negative tab is 1 for
    // latitude, the south, and 0 for longitude, the west.
    section.switcher = &hemispheres;
    section.negativeTab = negativeTab;
    line.dms = &section;
}

}  // namespace

Engine::Template MakeCoordinateControl() {
    return [](SceneObject& object) {
        auto& control = object.Add<CoordinateControl>();
        control.anchor[0] = Anchor::BothSides;
        // 48 + 3 * 84 = 300, which is where the last line ends. A further line needs a larger
        // factor here.
        control.designSize.y = kTabs + 3 * kLine;
        control.SetMouseControl(true);

        auto& tabs = *object.Instantiate(MakeTabs({}), "Mode").Get<AnimatedTabControl>();
        tabs.anchor[1] = Anchor::MaxSide;
        control.tabControl = &tabs;
        // Tabs read from left to right: north and south, west and east.
        AddAngle(control, control.latitude, "Latitude", 0, 90, 1);
        AddAngle(control, control.longitude, "Longitude", 1, 180, 0);

        SceneObject& elevation = AddLine(control, control.elevation, "Elevation", 2);
        // Heights are entered as a single number, for which the type is Degrees here too, though
        // the unit is metres.
        const FieldRange heights{CoordinateType::Degrees, -1000, 100000, "m"};
        control.elevation.ddd = &AddDecimalSection(elevation, "Decimal", heights);
        // A height has no parts, so it gets a second decimal section for that mode. Thus all three
        // lines have both sections filled.
        control.elevation.dms = &AddDecimalSection(elevation, "Parts", heights);
        control.elevation.ddd->format = control.elevation.dms->format = "0.##";
    };
}

}  // namespace Tovu::Interface
