/*
 * Compares where short analytic theories place planets and moons with the bodies that
 * AlternativeBodies creates, and charts the largest angle of each year. A layout of the page asks
 * for a picture of the chosen subject in the size at hand. A pool thread then works out the
 * errors, their scale and the drawing, and the dispatcher brings them back to the page. Several
 * requests can be under way, so a result is shown only if it still matches the last wish.
 */
#include "gallery/sky/TheoriesScene.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <ranges>

#include "astronomy/mechanics/bodies/AlternativeBodies.h"
#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/orbits/AnalyticPlanetOrbit.h"
#include "astronomy/mechanics/orbits/LunarOrbit.h"
#include "astronomy/mechanics/orbits/MarsMoonsOrbit.h"
#include "astronomy/mechanics/orbits/TritonOrbit.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/TabControl.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "engine/render/Camera.h"
#include "gallery/guide/Canvas.h"
#include "gallery/guide/GuideCard.h"
#include "gallery/interface/Gallery.h"
#include "mathlib/MathEx.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using Astronomy::BodyMath;
using Engine::SceneObject;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;
using std::make_shared;
using Alignment = SpriteText::HorizontalAlignment;

// --- What is compared

struct Subject {
    // Also the name of the choice on the page, by which Ask finds the subject again, and part of
    // the key of its translation.
    const char* name;
    int id;
};
constexpr int kMars = 4, kPluto = 9, kMoon = 31, kPhobos = 41, kDeimos = 42, kTriton = 81;
constexpr Subject kSubjects[] = {{"Mercury", 1},     {"Venus", 2},    {"Earth", 3},        {"Mars", kMars},
                                 {"Jupiter", 5},     {"Saturn", 6},   {"Uranus", 7},       {"Neptune", 8},
                                 {"Pluto", kPluto},  {"Moon", kMoon}, {"Phobos", kPhobos}, {"Deimos", kDeimos},
                                 {"Triton", kTriton}};

// The equator of Mars, as the theory of its moons counts along it.
class MarsMoonsFrame : public Astronomy::ReferenceFrame {
public:
    MathLib::QuaternionD GetOrientation(double tdb) const override {
        constexpr double node = 317.681;
        // Only the equator's orientation changes with time; the turn along it is fixed.
        return MathLib::QuaternionD::YRotation(node * Deg2Rad) * mars_->GetEquatorOrientation(tdb);
    }

private:
    Astronomy::BodyPtr mars_ = Astronomy::AlternativeBodies::Create(kMars);
};

// Pairs each theory with the frame that its coordinates are turned by; a wrong pair would show up
// as a large error. A new moon needs a branch of its own, since what is left at the end counts as
// Deimos.
BodyMath PlacedByShortTheory(int id) {
    using namespace Astronomy::Planets::Theory;
    if (id <= kPluto) {
        // The ids of the planets start at 1 and the enumeration at 0, so Mars goes from 4 to 3.
        const auto planet = static_cast<AnalyticPlanetOrbit::Planet>(id - 1);
        return {make_shared<AnalyticPlanetOrbit>(planet), nullptr, nullptr,
                make_shared<Astronomy::DateEclipticFrame>()};
    }
    if (id == kMoon) return {make_shared<LunarOrbit>(), nullptr, nullptr, BodyMath::EquatorFrame()};
    if (id == kTriton) return {make_shared<TritonOrbit>(), nullptr, nullptr, BodyMath::EquatorFrame()};
    const auto moon = id == kPhobos ? MarsMoonsOrbit::Phobos : MarsMoonsOrbit::Deimos;
    return {make_shared<MarsMoonsOrbit>(moon), nullptr, nullptr, make_shared<MarsMoonsFrame>()};
}

// Both years count, which gives 201 values.
constexpr int kFirstYear = 1900, kLastYear = 2100;

// The largest angle of each year between the two places, seen from what the body circles, in arcseconds.
std::vector<double> Errors(int id) {
    // One look in about 15 days, so a short peak between two looks can be missed.
    constexpr int looks = 24;  // a year
    // Both bodies are made anew for each call, which runs on a pool thread.
    const BodyMath brief = PlacedByShortTheory(id);
    const Astronomy::BodyPtr shown = Astronomy::AlternativeBodies::Create(id);
    std::vector<double> errors;
    for (int year = kFirstYear; year <= kLastYear; ++year) {
        double& largest = errors.emplace_back(0);
        for (int i = 0; i < looks; ++i) {
            // Counts in years of 365.25 days from J2000: 1900 starts 36525 days before it, and
            // each look adds 365.25 / 24 days.
            const double jd = Astronomy::AstroConstants::J2000 + (year - 2000 + i / double{looks}) * 365.25;
            // Only the directions count here; a difference in distance alone gives no angle.
            const double angle = MathLib::Vector3D::Angle(brief.GetPosition(jd), shown->GetPosition(jd));
            largest = std::max(largest, angle * Rad2Deg * 3600);
        }
    }
    return errors;
}

// --- The chart

// Round values at even distances, in a unit that suits them.
struct Scale {
    // Also sets how many texts the page keeps for the values, one more than the steps.
    static constexpr int kMostSteps = 4;

    double unit = 1;  // in arcseconds
    const char* sign = "″";
    double step = 1;  // in units
    int steps = 1;

    explicit Scale(double largest) {
        // A unit is taken only above two of it, so 120 arcseconds stay seconds and 150 become 2.5
        // minutes. The larger unit is checked last, as it has to win.
        if (largest > 2 * 60) unit = 60, sign = "′";
        if (largest > 2 * 3600) unit = 3600, sign = "°";
        // The smallest step that gets by with four, and the power of ten below it. For 150
        // arcseconds that is 2.5 / 4 = 0.625 minutes and a power of 0.1.
        const double least = largest / unit / kMostSteps, power = std::pow(10, std::floor(std::log10(least)));
        // Goes downwards, so the last factor that is enough is the smallest. With 0.625 and 0.1,
        // only 10 is enough: the step is 1 minute, three steps are needed and the top is 180
        // arcseconds.
        for (const double factor : {10, 5, 2, 1}) {
            if (factor * power >= least) step = factor * power;
        }
        steps = static_cast<int>(std::ceil(largest / unit / step));
    }
    // In arcseconds, like the errors, and not below the largest of them, so that the curve stays
    // inside the chart.
    double Top() const { return steps * step * unit; }
    std::string Text(double arcseconds) const { return Localization::Number(arcseconds / unit, "0.#") + sign; }
};

std::shared_ptr<Engine::Texture> DrawErrors(const std::vector<double>& errors, const Scale& scale, int width,
                                            int height, float point) {
    constexpr Canvas::Color line{66, 80, 108}, curve{92, 212, 192};
    Canvas canvas(width, height);
    // The curve and the outer lines keep their whole width.
    const float margin = 1.5f * point, room = static_cast<float>(height) - 2 * margin;
    for (int i = 0; i <= scale.steps; ++i) {
        const float y = margin + room * static_cast<float>(i) / static_cast<float>(scale.steps);
        canvas.Polyline({{{0, y}, point}, {{static_cast<float>(width), y}, point}}, line);
    }
    std::vector<Canvas::Point> points;
    for (std::size_t i = 0; i < errors.size(); ++i) {
        // The first year lies on the left edge and the last on the right, so at least two values
        // are needed.
        const float x = static_cast<float>(width) * static_cast<float>(i) / static_cast<float>(errors.size() - 1);
        points.push_back({{x, margin + room * static_cast<float>(errors[i] / scale.Top())}, 2 * point});
    }
    // Shades the area under the curve before the curve is drawn over it. The middle of a column
    // always falls short of the last point, so i + 1 exists: in a picture 400 wide, column 399
    // lies at 199.75 between points 199 and 200.
    for (int x = 0; x < width; ++x) {
        const float place =
            (static_cast<float>(x) + 0.5f) / static_cast<float>(width) * static_cast<float>(points.size() - 1);
        const auto i = static_cast<std::size_t>(place);
        const float top = std::lerp(points[i].at.y, points[i + 1].at.y, place - static_cast<float>(i));
        for (int y = static_cast<int>(margin); static_cast<float>(y) < top; ++y) canvas.Blend(x, y, curve, 0.12f);
    }
    canvas.Polyline(points, curve);
    return canvas.Finish();
}

// --- The page

// As many in a row as their names allow.
class Subjects : public TabControl {
public:
    void OnCreate() override {
        for (const Subject& subject : kSubjects) {
            const std::string name = Localization::Localize("name_" + std::string(subject.name), "name");
            const auto& choice = *Object().Instantiate(MakeChoice({.text = name}), subject.name).Get<Control>();
            // The widest name decides for all, as the columns are equally wide.
            widest_ = std::max(widest_, choice.designSize.x);
        }
        TabControl::OnCreate();
    }

    // Gives the height that they need.
    float Arrange(float width) {
        constexpr float kRow = 44, kGap = 6, kSparePadding = 12;
        const auto count = static_cast<int>(Elements().size());
        // A choice may give up 12 of its width before a column is dropped. With a width of 360 and
        // a widest choice of 100, 366 / 94 allows three. There are at least three even where they
        // are tight.
        const int most = std::clamp(static_cast<int>((width + kGap) / (widest_ - kSparePadding + kGap)), 3, count);
        // Both divisions round up, and the second evens out the rows: if 12 of the 13 fit, two
        // rows are needed, and they take 7 and 6 instead of 12 and 1.
        const int rows = (count + most - 1) / most, columns = (count + rows - 1) / rows;
        const float step = (width + kGap) / static_cast<float>(columns);
        for (int i = 0; i < count; ++i) {
            PlaceOnPage(
                *Elements()[static_cast<std::size_t>(i)].second,
                {static_cast<float>(i % columns) * step, static_cast<float>(i / columns) * kRow, step - kGap, kRow});
        }
        return static_cast<float>(rows) * kRow;
    }

private:
    float widest_ = 0;
};

// Holds the choices, the chart and its labels. The labels are controls of their own around the
// picture, which holds only the lines and the curve.
class TheoriesPage : public Control {
public:
    void OnStart() override {
        subjects_ = &Object().AddChild("Subjects").Add<Subjects>();
        subjects_->SelectElement(kSubjects[0].name, false);
        largest_ = AddText({.sizeTag = "SizeLabel", .bold = true});
        measure_ = AddText({.text = GuideText("THEORY_MEASURE"), .colorTag = "TextQuiet", .sizeTag = "SizeCaption"});
        chart_ = &Object().AddChild("Chart").Add<Sprite9>();
        chart_->color = {1, 1, 1, 1};
        // Hidden until Show has the first picture for it.
        chart_->Object().SetActive(false);
        for (SpriteText*& value : values_)
            value = AddText({.colorTag = "TextQuiet", .sizeTag = "SizeCaption", .alignment = Alignment::Right});
        for (std::size_t i = 0; i < years_.size(); ++i) {
            // Five labels at even distances: 1900, 1950, 2000, 2050 and 2100.
            const int year = std::lerp(kFirstYear, kLastYear, static_cast<double>(i) / (years_.size() - 1));
            years_[i] = AddText({.text = std::to_string(year),
                                 .colorTag = "TextQuiet",
                                 .sizeTag = "SizeCaption",
                                 .alignment = Alignment::Center});
        }
        UIUtils::ChangeStyleRecursively(Object());
    }

    void OnLayout() override {
        constexpr float kTop = kTitleBarHeight + 12, kTitle = 26, kLine = 18, kValue = 36;
        const Vector2 size = Size(true);
        const bool isWide = size.x > size.y;
        const float whole = size.x - 2 * kSide, beside = isWide ? whole * 0.57f : 0;
        const float left = kSide + beside, width = whole - beside;
        // The choices come first because their height decides where the rest starts on an upright
        // page. On a wide one they keep to the left and the chart stands beside them.
        const float choices = subjects_->Arrange(isWide ? beside - kSide : whole);
        PlaceOnPage(*subjects_, {kSide, kTop, whole, choices});
        float y = kTop + (isWide ? 0 : choices + kSide);
        PlaceOnPage(*largest_, {left, y, width, kTitle});
        // Moves y down to this line as well; the next statement counts from there.
        PlaceOnPage(*measure_, {left, y += kTitle, width, kLine});
        y += kLine + kSide;
        // Leaves room on the left for the values and below for the years. The height is three
        // quarters of the width, or less where the page ends sooner.
        const Engine::Rect chart{left + kValue, y, width - kValue - kSide,
                                 std::min(size.y - y - kLine - kSide, width * 0.75f)};
        PlaceOnPage(*chart_, chart);
        for (std::size_t i = 0; i < values_.size(); ++i) {
            // steps_ is 0 before the first picture, hence the 1. Values beyond the steps land
            // above the chart, but Show leaves their texts empty.
            const float part = static_cast<float>(i) / static_cast<float>(std::max(1, steps_));
            PlaceOnPage(*values_[i], {left, y + chart.height * (1 - part) - kLine / 2, kValue - 6, kLine});
        }
        for (std::size_t i = 0; i < years_.size(); ++i) {
            const float part = static_cast<float>(i) / static_cast<float>(years_.size() - 1);
            PlaceOnPage(*years_[i], {chart.x + chart.width * part - kValue / 2, y + chart.height + 4, kValue, kLine});
        }
        // Asked in pixels, so that the picture is drawn at the size in which it appears. Every
        // layout comes through here, and Ask drops a repeated wish.
        Ask({subjects_->Selected, static_cast<int>(chart.width * PixelScale()),
             static_cast<int>(chart.height * PixelScale())});
    }

private:
    // What tells one request from another; the comparison covers all three fields.
    struct Wish {
        std::string name;
        int width = 0;  // in pixels
        int height = 0;
        bool operator==(const Wish&) const = default;
    };

    SpriteText* AddText(const TextOptions& options) {
        return Object().Instantiate(MakeText(options), "Text").Get<SpriteText>();
    }

    void Ask(const Wish& wish) {
        // A page too small for a chart can give a size of zero or less, for which nothing can be
        // drawn.
        if (wish == wish_ || wish.width <= 0 || wish.height <= 0) return;
        wish_ = wish;
        largest_->SetText("…");
        // The name has to be one of kSubjects, as the result of the search is used unchecked.
        const int id = std::ranges::find(kSubjects, wish.name, &Subject::name)->id;
        // All that the thread needs is copied into the task, and the scale of the pixels is read
        // before it starts. The page itself is touched only in the dispatcher's callback.
        Engine::Global<Engine::ThreadPool>().Run([self = Engine::Ref(this), wish, id, point = PixelScale()] {
            const std::vector<double> errors = Errors(id);
            const auto largest = std::ranges::max_element(errors);
            // The place in the list counts the years: place 50 is 1950. Among equal errors the
            // earliest year is named.
            const int year = kFirstYear + static_cast<int>(largest - errors.begin());
            const Scale scale(*largest);
            // The picture is drawn while this capture is made, so still on the pool thread; the
            // callback only has to show it.
            Dispatcher::Add([self, wish, year, scale, error = *largest,
                             picture = DrawErrors(errors, scale, wish.width, wish.height, point)] {
                // The page may be gone by now, or may have asked for another subject or size.
                if (self && self->wish_ == wish) self->Show(picture, scale, error, year);
            });
        });
    }

    void Show(const std::shared_ptr<Engine::Texture>& picture, const Scale& scale, double error, int year) {
        chart_->SetTexture(picture);
        chart_->Object().SetActive(true);
        largest_->SetText(GuideText("THEORY_ERROR", {{"ANGLE", scale.Text(error)}, {"YEAR", std::to_string(year)}}));
        steps_ = scale.steps;
        // Goes through all five texts, so that those left from a scale with more steps are
        // emptied. Text expects arcseconds, hence the unit.
        for (int i = 0; i <= Scale::kMostSteps; ++i) {
            values_[static_cast<std::size_t>(i)]->SetText(i > steps_ ? "" : scale.Text(i * scale.step * scale.unit));
        }
    }

    Subjects* subjects_ = nullptr;
    SpriteText* largest_ = nullptr;
    SpriteText* measure_ = nullptr;
    Sprite9* chart_ = nullptr;
    std::array<SpriteText*, Scale::kMostSteps + 1> values_{};
    std::array<SpriteText*, 5> years_{};
    int steps_ = 0;
    Wish wish_;  // only what was asked for last is shown
};

}  // namespace

void BuildTheoriesScene(SceneObject& root) {
    Dispatcher::Instance();
    root.Add<Engine::Camera>().SetBackground(Engine::Global<Styles>().ColorByKey("ScreenBackground"));
    root.Add<BaseInterface>();
    // The page lies inside the safe area and leaves the height of the title bar free itself; the
    // bar is added to the root, outside that area.
    AddFilling<TheoriesPage>(AddFilling<SafeZoneControl>(root, "Safe area").Object(), "Theories");
    const TitleBarOptions title{.title = GuideText("HEADING_THEORIES"), .left = "", .isTopmost = true};
    UIUtils::ChangeStyleRecursively(root.Instantiate(MakeTitleBar(title), "Bar"));
}

}  // namespace Tovu::Quenvar
