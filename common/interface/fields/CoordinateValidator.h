#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/interface/Interface.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace Tovu::Interface {

enum class CoordinateType { Degrees, Minutes, Seconds };

// One field of a coordinate and what its text says.
struct CoordinateField {
    Engine::Ref<EditText> editText;
    Engine::Ref<Colored> substrate;    // the background, whose colour shows the state
    Engine::Ref<Colored> placeholder;  // likewise
    CoordinateType type = CoordinateType::Degrees;
    double minimum = 0;  // what the field accepts, both ends included
    double maximum = 0;

    std::optional<double> parseResult;
    bool isEmpty = false;

    bool IsValid() const;
};

// Reads the fields of one coordinate below its object as they change, and shows whether they make sense.
class CoordinateValidator : public Engine::Component {
public:
    // Styles of the backgrounds and of the placeholders.
    std::string defaultColor = "FieldBackground";
    std::string validColor = "FieldValid";
    std::string nonValidColor = "FieldInvalid";
    std::string placeholderValidColor = "Placeholder";
    std::string placeholderNonValidColor = "PlaceholderInvalid";

    std::vector<CoordinateField> fields;
    int decimals = 3;  // as many as a field takes, unless only whole numbers count

    // After every change of a text.
    Engine::Event<> TextChanged;

    virtual bool IsValid() const = 0;
    virtual bool IsEmpty() const = 0;
    virtual std::optional<double> ParseResult() const = 0;
    // Reads all fields anew.
    void Validate();

    void OnCreate() override;

    // Digits with an optional minus, and up to so many decimals; without any only whole numbers count.
    static std::optional<double> Parse(std::string_view text, int decimals);

protected:
    virtual bool ReadsWholeNumbers(const CoordinateField& field) const = 0;
    virtual void Colorize();

private:
    void OnValidateData(const EditText& editText, const std::string& text);
};

// A single field with decimals. It may be empty.
class CoordinateValidatorDDD : public CoordinateValidator {
public:
    bool IsValid() const override { return fields.front().IsValid(); }
    bool IsEmpty() const override { return fields.front().isEmpty; }
    std::optional<double> ParseResult() const override { return fields.front().parseResult; }

protected:
    bool ReadsWholeNumbers(const CoordinateField&) const override { return false; }
};

// Degrees, minutes and seconds, which together make one value. At least one field must have a number.
class CoordinateValidatorDMS : public CoordinateValidator {
public:
    double maxValue = 0;

    bool IsValid() const override;
    bool IsEmpty() const override;
    std::optional<double> ParseResult() const override;

protected:
    bool ReadsWholeNumbers(const CoordinateField& field) const override {
        return field.type != CoordinateType::Seconds;
    }
    // If the whole makes no sense, all fields show it.
    void Colorize() override;
};

}  // namespace Tovu::Interface
