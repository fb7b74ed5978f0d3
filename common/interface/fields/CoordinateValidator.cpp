/*
 * Turns the texts of coordinate fields into numbers and colours the fields by whether these are
 * acceptable. A text change is parsed into its field, then the style tags are set and applied, and
 * last TextChanged tells the listeners, who therefore see the new state. The subclasses decide how
 * the fields combine.
 */
#include "common/interface/fields/CoordinateValidator.h"

#include <algorithm>
#include <charconv>

#include "common/interface/display/UIUtils.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {
namespace {

// Sets only the tag; the colour follows when OnValidateData runs ColorizeRecursively.
void SetTag(const Engine::Ref<Colored>& control, const std::string& tag) {
    if (control) control->colorTag = tag;
}

}  // namespace

// An empty field counts as valid, whereas a text that could not be read has no result and does
// not.
bool CoordinateField::IsValid() const {
    return isEmpty || (parseResult && *parseResult >= minimum && *parseResult <= maximum);
}

// --- All coordinates

std::optional<double> CoordinateValidator::Parse(std::string_view text, int decimals) {
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    const auto begin = text.begin() + (text.starts_with('-') ? 1 : 0);
    const auto point = std::find_if_not(begin, text.end(), isDigit);
    if (point != text.end()) {
        // The rest includes the point itself: with 3 decimals, ".3456" has 5 characters, more than
        // the 4 allowed.
        if (decimals == 0 || *point != '.' || text.end() - point > 1 + decimals) return std::nullopt;
        if (!std::all_of(point + 1, text.end(), isDigit)) return std::nullopt;
    }
    double value = 0;
    // The checks above are needed because from_chars stops quietly at the first character it
    // cannot use and would accept exponents or "inf". What has no digits, such as "" or "-", fails
    // here.
    const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
    if (result.ec != std::errc()) return std::nullopt;
    return value;
}

void CoordinateValidator::OnCreate() {
    for (const CoordinateField& field : fields) {
        field.editText->OnTextChanged.Assign(
            [self = Engine::Ref<CoordinateValidator>(this)](EditText& sender, const std::string& text) {
                if (self) self->OnValidateData(sender, text);
            });
    }
}

void CoordinateValidator::Validate() {
    // Fires TextChanged once for each field, so until the last call some fields may still hold
    // their former results.
    for (const CoordinateField& field : fields) OnValidateData(*field.editText, field.editText->GetText());
}

void CoordinateValidator::OnValidateData(const EditText& editText, const std::string& text) {
    for (CoordinateField& field : fields) {
        if (!(field.editText == &editText)) continue;
        field.parseResult = Parse(text, ReadsWholeNumbers(field) ? 0 : decimals);
        field.isEmpty = text.empty();
    }
    Colorize();
    const Styles& styles = Engine::Global<Styles>();
    UIUtils::ColorizeRecursively(Object(), [&](const std::string& tag) { return styles.ColorByKey(tag); });
    TextChanged();
}

void CoordinateValidator::Colorize() {
    for (const CoordinateField& field : fields) {
        SetTag(field.substrate, field.isEmpty ? defaultColor : field.IsValid() ? validColor : nonValidColor);
        SetTag(field.placeholder, field.IsValid() ? placeholderValidColor : placeholderNonValidColor);
    }
}

// --- Degrees, minutes and seconds

bool CoordinateValidatorDMS::IsEmpty() const {
    return std::ranges::all_of(fields, &CoordinateField::isEmpty);
}

// Each field may be within its range and the whole still too large: with a maxValue of 90, 90
// degrees and 1 second are refused. If all are empty there is no value, so that is not valid
// either.
bool CoordinateValidatorDMS::IsValid() const {
    const std::optional<double> value = ParseResult();
    return std::ranges::all_of(fields, &CoordinateField::IsValid) && value && *value <= maxValue;
}

std::optional<double> CoordinateValidatorDMS::ParseResult() const {
    // In seconds, so that 89, 59 and 60 are exactly 90 degrees.
    std::optional<double> seconds;
    double unit = 3600;
    for (const CoordinateField& field : fields) {
        if (field.parseResult) seconds = seconds.value_or(0) + *field.parseResult * unit;
        // The unit shrinks for empty fields too, so each number keeps its place: 30 in the minutes
        // alone gives 1800 seconds, or 0.5 degrees.
        unit /= 60;
    }
    if (!seconds) return std::nullopt;
    return *seconds / 3600;
}

void CoordinateValidatorDMS::Colorize() {
    // The base marks each field by itself first; a bad whole then overrides even the good ones.
    CoordinateValidator::Colorize();
    if (IsValid()) return;
    for (const CoordinateField& field : fields) {
        SetTag(field.substrate, nonValidColor);
        SetTag(field.placeholder, placeholderNonValidColor);
    }
}

}  // namespace Tovu::Interface
