/*
 * Checks the reading of typed numbers and the verdict on a group of fields. Parsing is tested
 * alone on plain text; the validators run on real edit fields, whose texts are set and then
 * processed in the next frame. After that frame a test compares validity, the parsed value where
 * there is one, and the colour behind each field. The decimal validator judges its one field,
 * while the other joins degrees, minutes and seconds into one value and also limits their sum.
 */
#include "common/interface/fields/CoordinateValidator.h"

#include "common/interface/display/SpriteText.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/look/Styles.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;

TEST(CoordinateValidator, KnowsHowNumbersAreWritten) {
    struct Case {
        const char* text;
        int decimals;
        std::optional<double> value;
    };
    // The second column is the largest number of decimals allowed, and an empty result means the
    // text is refused. Zero decimals refuse "12.5". A point may stand first or last but not alone,
    // and there is no plus sign, exponent, comma or space. The last number is too large for 32
    // bits.
    const Case kCases[] = {
        {"12.345", 3, 12.345},
        {"12.3456", 3, {}},
        {"46.5475289", 7, 46.5475289},
        {"-33.5", 3, -33.5},
        {".5", 3, 0.5},
        {"5.", 3, 5},
        {".", 3, {}},
        {"-0", 3, -0.0},
        {"-", 0, {}},
        {"", 0, {}},
        {"+5", 0, {}},
        {"1e3", 3, {}},
        {"1,5", 3, {}},
        {"12.5", 0, {}},
        {"45", 0, 45},
        {"- 5", 0, {}},
        {"1.2.3", 3, {}},
        {"inf", 3, {}},
        {" 5", 0, {}},
        {"9999999999", 0, 9999999999},
    };
    for (const Case& c : kCases) EXPECT_EQ(CoordinateValidator::Parse(c.text, c.decimals), c.value) << c.text;
}

class ValidatorTest : public InterfaceTest {
protected:
    // Builds a validator with one box per range. The fields are filled inside the template
    // callback, so they are complete before the object becomes active.
    template <class T>
    T& Add(const std::vector<std::pair<CoordinateType, double>>& ranges, double maxValue = 0) {
        T* made = nullptr;
        root->Object().Instantiate(
            [&](Engine::SceneObject& object) {
                object.Add<Control>();
                made = &object.Add<T>();
                for (const auto& [type, maximum] : ranges) {
                    Engine::SceneObject& box = object.AddChild("box");
                    auto& edit = box.AddChild("edit").Add<EditText>();
                    // Each range starts at 0; only its upper end comes from the caller.
                    made->fields.push_back({&edit, &box.Add<SpriteText>(), nullptr, type, 0, maximum});
                }
            },
            "coordinate");
        // The limit on the joined value is set for this validator alone; for others the argument
        // has no effect.
        if constexpr (std::is_same_v<T, CoordinateValidatorDMS>) made->maxValue = maxValue;
        return *made;
    }
    // By the person, so that it arrives a frame later.
    static void Enter(const CoordinateValidator& validator, const std::vector<std::string>& texts) {
        for (std::size_t i = 0; i < texts.size(); ++i) validator.fields[i].editText->SetText(texts[i]);
        Frame();
    }
    // One letter per field: x for the refused colour, v for the accepted one and - for anything
    // else.
    static std::string Colors(const CoordinateValidator& validator) {
        std::string result;
        for (const CoordinateField& field : validator.fields) {
            const Engine::Color color = field.substrate->color;
            const auto is = [&](const std::string& tag) { return color == Global<Styles>().ColorByKey(tag); };
            result += is(validator.nonValidColor) ? 'x' : is(validator.validColor) ? 'v' : '-';
        }
        return result;
    }
};

TEST_F(ValidatorTest, ADecimalFieldMayBeEmptyOrWithinItsRange) {
    auto& validator = Add<CoordinateValidatorDDD>({{CoordinateType::Degrees, 90}});
    // Gives untouched fields a colour of their own, so that an empty field can be told from an
    // accepted one.
    validator.defaultColor = "Accent";
    int changes = 0;
    validator.TextChanged.Add([&] { ++changes; });
    // Both ends of the range are accepted. Empty is valid too, but keeps the default colour.
    const std::tuple<const char*, bool, const char*> kCases[] = {
        {"90", true, "v"}, {"90.001", false, "x"}, {"", true, "-"}, {"-0.001", false, "x"}, {"0", true, "v"},
    };
    for (const auto& [text, isValid, colors] : kCases) {
        Enter(validator, {text});
        EXPECT_EQ(validator.IsValid(), isValid) << text;
        EXPECT_EQ(Colors(validator), colors) << text;
    }
    // One notice for each text entered, valid or not.
    EXPECT_EQ(changes, 5);
}

TEST_F(ValidatorTest, DegreesMinutesAndSecondsAreOneValue) {
    auto& validator = Add<CoordinateValidatorDMS>(
        {{CoordinateType::Degrees, 90}, {CoordinateType::Minutes, 60}, {CoordinateType::Seconds, 60}}, 90);
    struct Case {
        std::vector<std::string> texts;
        std::optional<double> value;
        bool isValid;
        const char* colors;
    };
    // Sixty seconds are allowed: 89 + 59 / 60 + 60 / 3600 is exactly 90. In the second case only
    // the sum exceeds 90, so all three fields turn red together. Minutes must be whole, and "30.5"
    // adds nothing to the value. Missing minutes and seconds count as zero, but without any number
    // there is no value at all.
    const Case kCases[] = {
        {{"89", "59", "60"}, 90, true, "vvv"},
        {{"90", "0", "0.001"}, 90 + 0.001 / 3600, false, "xxx"},  // each one alone is fine
        {{"45", "30", "30.25"}, 45 + 30 / 60.0 + 30.25 / 3600, true, "vvv"},
        {{"45", "30.5", "0"}, 45, false, "xxx"},
        {{"12", "", ""}, 12, true, "v--"},
        {{"", "", ""}, {}, false, "xxx"},
    };
    validator.defaultColor = "Accent";
    for (const Case& c : kCases) {
        Enter(validator, c.texts);
        // Whether there is a value is compared first, because the fallback to 0 below would hide a
        // missing one.
        ASSERT_EQ(validator.ParseResult().has_value(), c.value.has_value());
        EXPECT_DOUBLE_EQ(validator.ParseResult().value_or(0), c.value.value_or(0));
        EXPECT_EQ(validator.IsValid(), c.isValid) << c.texts[0];
        EXPECT_EQ(Colors(validator), c.colors) << c.texts[0];
    }
    // Relies on the last case, which leaves all three fields empty.
    EXPECT_TRUE(validator.IsEmpty());
}

}  // namespace
}  // namespace Tovu::Interface
