/*
 * Lets a person type a place in two ways of writing, with one set of sections for each, and keeps
 * both sets filled from the same location. SetState must come first, as it sets up the handlers,
 * the fields and the tab. Changes in a section come back through OnTextChanged as a single
 * verdict, while a change of tab carries what was typed over to the other set. The return key only
 * notes a wish to move on, which the next layout carries out.
 */
#include "common/interface/fields/CoordinateControl.h"

#include <algorithm>
#include <utility>

#include "common/foundation/device/Device.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/fields/CoordinateSection.h"
#include "common/interface/fields/CoordinateValidator.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"

namespace Tovu::Interface {
namespace {

using LocationService::Location;

constexpr const char* kDecimal = "0";

std::string Text(const std::string& key) {
    return Localization::Localize("COORDINATES_ALERT_" + key, "alerts");
}

}  // namespace

// Read from the tabs each time, so there is no second copy of the mode to keep in step. In
// OnChangeMode it is already the new one.
bool CoordinateControl::IsModeDDD() const {
    return tabControl->Selected == kDecimal;
}

// The order of latitude, longitude and elevation is fixed: callers pick sections by index.
std::vector<CoordinateSection*> CoordinateControl::Sections(bool modeDDD) const {
    std::vector<CoordinateSection*> sections;
    for (const Line* line : {&latitude, &longitude, &elevation}) {
        sections.push_back((modeDDD ? line->ddd : line->dms).Get());
    }
    return sections;
}

// Also the order in which the return key walks through the fields and in which SetPlaceholders
// lists its texts.
std::vector<EditText*> CoordinateControl::Fields(bool modeDDD) const {
    std::vector<EditText*> fields;
    for (const CoordinateSection* section : Sections(modeDDD)) {
        for (const CoordinateField& field : section->validator->fields) fields.push_back(field.editText.Get());
    }
    return fields;
}

// --- Texts and handlers

void CoordinateControl::Init() {
    // SetState may be called again and again, but texts and handlers are set up once.
    if (isInitialised_) return;
    isInitialised_ = true;
    latitude.title->SetText(Text("LATITUDE"));
    longitude.title->SetText(Text("LONGITUDE"));
    elevation.title->SetText(Text("ELEVATION"));
    latitude.dms->switcher->Init({Text("TAB_N"), Text("TAB_S")});
    // West comes first here while south comes second above, so the negativeTab of the two sections
    // has to differ: 0 for longitude, 1 for latitude.
    longitude.dms->switcher->Init({Text("TAB_W"), Text("TAB_E")});
    tabControl->Init({Text("TAB_DDD"), Text("TAB_DMS")});

    const float scale = Engine::Global<Device>().IsTablet() ? 1.1f : 1.0f;
    const auto size = static_cast<float>(Engine::Global<Styles>().FontSizeByKey(fieldTextSize));
    for (const bool mode : {true, false}) {
        for (EditText* field : Fields(mode)) {
            // On a tablet a style size of 20 becomes 22.
            field->textSize = Engine::RoundHalfToEven(size * scale);
            // Returning false keeps EditText from closing the keyboard, so that FocusNextField can
            // decide about it in the next OnLayout.
            field->OnReturn = [this](EditText& who) {
                lastField_ = &who;
                movesFocus_ = true;
                return false;
            };
            field->OnFocusChanged.Assign([this](EditText& who, bool on, bool) {
                // Losing the focus is ignored, so lastField_ still names the field that the
                // keyboard was opened for.
                if (on) lastField_ = &who;
            });
        }
        for (CoordinateSection* section : Sections(mode)) section->SetTextChanged([this] { OnTextChanged(); });
    }
    // The fields are hidden while the tabs move; OnChangeMode shows those of the new mode again.
    tabControl->OnTabAnimationStart.Assign([this](TabControl&, CheckBox&) { SetVisibilityFields(false); });
    tabControl->OnElementSelected.Assign([this](TabControl&, CheckBox&) { OnChangeMode(); });
}

void CoordinateControl::SetPlaceholders(const std::string& heightUnitTag) {
    constexpr std::string_view kUnit = "%{RT_HEIGHT_UNIT}";
    std::string height = Text("PLACEHOLDER_ELEVATION");
    if (const std::size_t at = height.find(kUnit); at != height.npos) height.replace(at, kUnit.size(), heightUnitTag);

    const auto set = [&](const std::vector<EditText*>& fields, const std::vector<std::string>& texts) {
        // Goes by index, so there must be at least as many texts as fields: three in decimal mode,
        // seven in the other.
        for (std::size_t i = 0; i < fields.size(); ++i) fields[i]->Placeholder()->SetText(texts[i]);
        // The last field belongs to the elevation, so its box is where a label for the unit may
        // be.
        auto* unit = GetChild<SpriteText>(*fields.back()->Parent(), "Unit");
        if (unit) unit->SetText(heightUnitTag);
    };
    const std::string decimal = Text("PLACEHOLDER_DECIMAL_DEGREES");
    set(Fields(true), {decimal, decimal, height});
    const std::string degrees = Text("PLACEHOLDER_DEGREES");
    const std::string minutes = Text("PLACEHOLDER_MINUTES");
    const std::string seconds = Text("PLACEHOLDER_SECONDS");
    set(Fields(false), {degrees, minutes, seconds, degrees, minutes, seconds, height});
}

// --- The place

void CoordinateControl::SetState(const Location& location, double heightUnit, const std::string& heightUnitTag,
                                 const std::string& mode) {
    heightUnit_ = heightUnit;
    Init();
    SetPlaceholders(heightUnitTag);
    // A location of the default type names no place, so the fields start from zeros.
    location_ = location.type == Location::Type::Default ? Location(0, 0, 0) : location;
    // From metres to display units, in the control's own copy: 100 m at 3.28 a metre are kept as
    // 328, and the public GetLocation divides by 3.28 again.
    location_.Altitude *= heightUnit;
    SetCoordinates(location_);
    tabControl->SelectElement(mode.empty() ? kDecimal : mode, false);
    ShowMode();
}

// Fills the hidden mode too. Each section validates itself on the way, so TextChanged fires from
// here as well.
void CoordinateControl::SetCoordinates(const Location& location) {
    for (const bool mode : {true, false}) {
        const std::vector<CoordinateSection*> sections = Sections(mode);
        sections[0]->SetSectionValue(location.Latitude);
        sections[1]->SetSectionValue(location.Longitude);
        sections[2]->SetSectionValue(location.Altitude);
    }
}

// Gives the altitude as it is typed, in display units; the overload without a mode turns it into
// metres.
Location CoordinateControl::GetLocation(bool modeDDD) const {
    const std::vector<CoordinateSection*> sections = Sections(modeDDD);
    return {sections[0]->SectionValue(), sections[1]->SectionValue(), sections[2]->SectionValue()};
}

Location CoordinateControl::GetLocation() const {
    Location location = GetLocation(IsModeDDD());
    location.Altitude /= heightUnit_;
    return location;
}

void CoordinateControl::OnTextChanged() {
    const std::vector<CoordinateSection*> sections = Sections(IsModeDDD());
    const auto isThere = [&](int i) {
        const CoordinateValidator& validator = *sections[static_cast<std::size_t>(i)]->validator;
        return validator.IsValid() && !validator.IsEmpty();
    };
    // Latitude and longitude must be filled in and valid. The elevation need only be valid, which
    // a single empty field is.
    TextChanged(isThere(0) && isThere(1) && sections[2]->validator->IsValid());
}

// --- The way of writing

void CoordinateControl::ShowMode() {
    for (const bool mode : {true, false}) {
        for (CoordinateSection* section : Sections(mode)) section->SetActive(mode == IsModeDDD());
    }
}

void CoordinateControl::OnChangeMode() {
    // The tab has changed by now, so the fields the person typed in are those of the other mode.
    const bool left = !IsModeDDD();
    const std::vector<CoordinateSection*> typed = Sections(left);
    const auto isEmpty = [](const CoordinateSection* section) { return section->validator->IsEmpty(); };
    const auto isMistyped = [](const CoordinateSection* section) { return !section->validator->IsValid(); };
    // If everything was cleared, location_ stays untouched and the old place is written back.
    if (!std::ranges::all_of(typed, isEmpty)) {
        // Sections without a readable number give 0 here, hence the old values are kept at hand.
        // With a maximum of 90, a latitude of 95 gives way to the former one, while an emptied
        // elevation does become 0.
        const Location before = std::exchange(location_, GetLocation(left));
        // A slip of the finger does not lead to the equator, down to the sea, or over a pole to the other side.
        if (isEmpty(typed[0]) || isMistyped(typed[0])) location_.Latitude = before.Latitude;
        if (isEmpty(typed[1]) || isMistyped(typed[1])) location_.Longitude = before.Longitude;
        if (isMistyped(typed[2])) location_.Altitude = before.Altitude;
    }
    // Must follow the corrections above, so that both modes show the location that was settled on.
    SetCoordinates(location_);
    ShowMode();
    SetVisibilityFields(true);
    ModeChanged(tabControl->Selected);
}

// The fields of the mode not chosen stay hidden even when all are to be shown.
void CoordinateControl::SetVisibilityFields(bool onAll) {
    for (const bool mode : {true, false}) {
        for (EditText* field : Fields(mode)) field->SetVisibility(onAll && mode == IsModeDDD());
    }
}

// --- The keyboard

void CoordinateControl::OnBegin(Vector2) {
    // A touch on the control closes the keyboard and forgets the field, so a return still waiting
    // finds nothing to move from.
    if (lastField_) lastField_->TurnKeyboard(false);
    lastField_ = nullptr;
}

void CoordinateControl::OnLayout() {
    if (movesFocus_) FocusNextField();
    movesFocus_ = false;
}

void CoordinateControl::FocusNextField() {
    const std::vector<EditText*> fields = Fields(IsModeDDD());
    // Finds nothing if there is no last field or it belongs to the other mode; the focus then
    // stays as it is.
    const auto field = std::ranges::find(fields, lastField_.Get());
    if (field == fields.end()) return;
    // With shift the focus goes back and stops at the first field; without it, the keyboard closes
    // after the last one.
    if (lastField_->HasReturnedWithShift()) {
        if (field != fields.begin()) field[-1]->TurnKeyboard(true);
    } else if (field + 1 == fields.end()) {
        (*field)->TurnKeyboard(false);
    } else {
        field[1]->TurnKeyboard(true);
    }
}

}  // namespace Tovu::Interface
