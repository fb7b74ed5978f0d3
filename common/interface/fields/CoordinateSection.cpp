/*
 * Shows one number in one or three fields and reads it back, with the sign on the switch if there
 * is one. SetSectionValue remembers the value together with the entry it produced, and
 * SectionValue parses the fields only once the entry differs. Thus rounding for display costs no
 * precision.
 */
#include "common/interface/fields/CoordinateSection.h"

#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/fields/CoordinateValidator.h"
#include "common/interface/fields/EditText.h"
#include "common/services/place/Location.h"
#include "engine/base/NumberText.h"

namespace Tovu::Interface {
namespace {

constexpr float kGap = 6;
constexpr float kDigit = 12;

}  // namespace

std::string CoordinateSection::Entry() const {
    std::string entry = switcher ? switcher->Selected : "";
    // The spaces keep entries apart: without them "1" and "23" would look like "12" and "3".
    for (const CoordinateField& field : validator->fields) entry += ' ' + field.editText->GetText();
    return entry;
}

double CoordinateSection::SectionValue() const {
    // With the format "0.###", 48.85837 is shown as 48.858 but still returned in full. Typing the
    // same text again brings the exact value back too.
    if (Entry() == entryOfValue_) return value_;
    const double value = validator->ParseResult().value_or(0);
    return switcher && switcher->Selected == std::to_string(negativeTab) ? -value : value;
}

void CoordinateSection::SetSectionValue(double value) {
    const auto& fields = validator->fields;
    if (fields.size() == 1) {
        fields[0].editText->SetText(Engine::FormatNumber(value, format));
    } else {
        const auto degrees = LocationService::Location::DecToDeg(value);
        const int parts[] = {degrees.deg, degrees.min, degrees.sec};
        for (std::size_t i = 0; i < fields.size(); ++i) fields[i].editText->SetText(std::to_string(parts[i]));
        // DecToDeg gives the sign separately, so it goes to the switch and not into the degrees.
        const int tab = degrees.signIndex != 0 ? negativeTab : 1 - negativeTab;
        if (switcher) switcher->SelectElement(std::to_string(tab), false);
    }
    value_ = value;
    // Read back from the fields after they are written, and before Validate, whose listeners may
    // already ask for SectionValue.
    entryOfValue_ = Entry();
    validator->Validate();
}

void CoordinateSection::SetTextChanged(const std::function<void()>& callback) {
    validator->TextChanged.Assign(callback);
    if (switcher) switcher->OnElementSelected.Assign([callback](TabControl&, CheckBox&) { callback(); });
}

void CoordinateSection::OnLayout() {
    const auto count = static_cast<float>(validator->fields.size());
    const float room = Size(true).x - (switcher ? switcher->designSize.x + kGap : 0);
    // Degrees have three digits, minutes and seconds two.
    const float more = count > 1 ? kDigit : 0;
    // Three fields in a room of 252 get (252 - 12 - 12) / 3 = 76 each, and the first one 12 more:
    // 88 + 6 + 76 + 6 + 76 = 252.
    const float width = (room - kGap * (count - 1) - more) / count;
    float x = 0;
    for (const CoordinateField& field : validator->fields) {
        Control& box = *field.editText->Parent();
        box.anchor[0] = Anchor::MinSide;
        box.borderMin.x = x;
        box.designSize.x = width + (x == 0 ? more : 0);
        x += box.designSize.x + kGap;
    }
}

}  // namespace Tovu::Interface
