/*
 * Puts names beside stars, figures and clouds of the night sky so that they cover neither stars
 * nor each other. At creation each gets a text, the stars and clouds sorted by brightness. In each
 * frame OnUpdate collects the obstacles, then the Show methods offer places in order of
 * preference, and Show takes the cheapest and adds its box to the obstacles. So whoever comes
 * first keeps the room: the selected star, then stars, figures and clouds. At answers the other
 * way round, which name is at a place of the screen.
 */
#include "gallery/stars/StarNames.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "common/foundation/device/PixelScale.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/base/Utf8.h"
#include "mathlib/MathEx.h"
#include "sky/info/SkyObjectsInfoProvider.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {
namespace {

using Engine::Vector2;
using Interface::SpriteText;
using MathLib::Vector3D;

// All in points from the middle of the screen.
struct Box {
    Vector2 middle;
    Vector2 size;

    // Boxes that only touch do not overlap. Widths of 8 and 40 do so while the middles are less
    // than 24 apart. A box without size works as a point, which At uses.
    bool Overlaps(const Box& other) const {
        return 2 * std::abs(middle.x - other.middle.x) < size.x + other.size.x &&
               2 * std::abs(middle.y - other.middle.y) < size.y + other.size.y;
    }
};

struct Line {
    Vector2 from;
    Vector2 to;

    // Probes 25 points, both ends among them, so the gap between probes grows with the line: 10
    // points for a line of 240.
    bool Crosses(const Box& box) const {
        constexpr int kSteps = 24;
        for (int i = 0; i <= kSteps; ++i) {
            const Vector2 at = from + (to - from) * (static_cast<float>(i) / kSteps);
            if (std::abs(at.x - box.middle.x) * 2 < box.size.x && std::abs(at.y - box.middle.y) * 2 < box.size.y) {
                return true;
            }
        }
        return false;
    }
};

// A name, which may stand in several places around what it names.
struct Label {
    SpriteText* text;
    SkyObjectKey key;
    Vector3D direction;
    float magnitude = 0;
    std::vector<int> figures = {};  // that a star belongs to
    double radius = 0;              // degrees
    // Index of the place chosen last, in the list that the Show method of its kind builds. Show
    // favours it, so these lists must keep their order from frame to frame.
    std::size_t place = 0;
};

// Letters stand apart where there are capitals.
std::string Spaced(const std::string& name) {
    constexpr char32_t kFirstWithoutCapitals = 0x2E80;
    std::u32string spaced;
    for (const char32_t letter : Engine::ToCodePoints(name)) {
        // One such letter, wherever it stands, gives back the whole name as it was, without
        // spaces.
        if (letter >= kFirstWithoutCapitals) return name;
        if (!spaced.empty()) spaced += U'\u2009';
        spaced += letter;
    }
    return Engine::ToUtf8(spaced);
}

class StarNames : public Engine::Component {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;

    NightSky* sky = nullptr;

    void OnCreate() override;
    void OnUpdate() override;

private:
    SpriteText& AddText(const Interface::TextOptions& look);
    Vector2 OnScreen(const Vector3D& direction) const;
    bool IsInView(const Vector3D& direction) const;
    std::vector<Line> LinesInView() const;
    bool IsWanted(const Label& star) const;
    void ShowStar(Label& star);
    void ShowFigure(Label& figure);
    void ShowCloud(Label& cloud);
    std::optional<SkyObjectKey> At(Vector2 pos) const;
    void ShowSelected();
    void Show(Label& name, const std::vector<Vector2>& places, bool isWanted);

    std::unique_ptr<SkyObjectsInfoProvider> info_;
    std::vector<Label> stars_;  // the brightest first
    std::vector<Label> figures_;
    std::vector<Label> clouds_;  // nebulae, clusters and galaxies that one could see without a telescope
    SpriteText* selected_ = nullptr;
    std::vector<Line> lines_;
    std::vector<Box> taken_;
};

SpriteText& StarNames::AddText(const Interface::TextOptions& look) {
    auto& text = *Object().Instantiate(Interface::MakeLabel(look), look.text).Get<SpriteText>();
    text.roundPixel = true;
    // Unseen at first, so that Show fades it in.
    text.alpha = 0;
    AddEdge(text);
    return text;
}

void StarNames::OnCreate() {
    // Reads sky and its records, so both have to be set before this runs.
    info_ = std::make_unique<SkyObjectsInfoProvider>();
    for (const auto& star : sky->records->GetAll<Data::Star>()) {
        const SkyObjectKey key = KeyOf(*star);
        stars_.push_back({&AddText({.text = info_->GetTitle(key), .colorTag = "TextQuiet", .sizeTag = "SizeCaption"}),
                          key, SkyUtils::RaDecToWorld(star->Ra, star->Dec), static_cast<float>(star->Magnitude),
                          star->ConstellationIds});
    }
    // A smaller magnitude is brighter. Labels move here, but their texts stay where they are, as a
    // label only points to its text.
    std::ranges::sort(stars_, {}, &Label::magnitude);
    for (const auto& figure : sky->records->GetAll<Data::Constellation>()) {
        const SkyObjectKey key = KeyOf(*figure);
        SpriteText& text = AddText(
            {.text = Spaced(info_->GetTitle(key)), .colorTag = "TextQuiet", .sizeTag = "SizeCaption", .bold = true});
        text.inCapitals = true;
        text.SetBaseCharacterSize(11);
        figures_.push_back({&text, key, SkyUtils::RaDecToWorld(figure->Ra, figure->Dec)});
    }
    for (const auto& record : sky->records->GetAll<Data::DeepSpace>()) {
        constexpr double kFaintest = 6.5;
        if (!record->Catalogs.M || record->Magnitude > kFaintest) continue;
        const DeepSpaceObject cloud(*record);
        // The last value is the radius in degrees, from a full width in minutes of arc: 60 / 120
        // is half a degree. Without a known size it counts as one minute wide.
        clouds_.push_back(
            {&AddText({.text = info_->GetTitle(KeyOf(cloud)), .colorTag = "TextQuiet", .sizeTag = "SizeCaption"}),
             KeyOf(cloud),
             cloud.Direction(),
             cloud.Magnitude(),
             {},
             cloud.MajorSize.value_or(1) / 120});
    }
    std::ranges::sort(clouds_, {}, &Label::magnitude);
    selected_ = &AddText({.sizeTag = "SizeSmall", .bold = true});
    // Captures this, so the function is good only as long as this component lives.
    sky->NameAt = [this](Vector2 pos) { return At(pos); };
}

// --- What there is on the screen

Vector2 StarNames::OnScreen(const Vector3D& direction) const {
    // The viewer gives pixels; dividing by the scale makes points of them, the unit of boxes and
    // lines here.
    const Vector3D place = sky->viewer.WorldToScreenCenteredPoint(direction) / PixelScale(1);
    return {static_cast<float>(place.x), static_cast<float>(place.y)};
}

bool StarNames::IsInView(const Vector3D& direction) const {
    // Leaves out what is behind the viewer or more than about 84 degrees off the axis, before it
    // is projected: a direction behind could otherwise land on the screen too.
    if (Vector3D::Dot(direction, sky->viewer.Forward()) < 0.1 || !sky->IsUp(direction)) return false;
    const Vector2 place = OnScreen(direction);
    const Vector2 screen = sky->names->Size(true);
    return 2 * std::abs(place.x) < screen.x && 2 * std::abs(place.y) < screen.y;
}

std::vector<Line> StarNames::LinesInView() const {
    std::vector<Line> lines;
    if (!sky->lines->Object().IsActive()) return lines;
    for (const auto& [from, to] : sky->lines->Lines()) {
        const Vector3D begin(from);
        const Vector3D end(to);
        // One end in view is enough, and the line then goes in with both.
        if (IsInView(begin) || IsInView(end)) lines.push_back({OnScreen(begin), OnScreen(end)});
    }
    return lines;
}

// --- Names

void StarNames::OnUpdate() {
    lines_ = LinesInView();
    const Engine::Rect switches = RoomOf(*sky->switches);
    taken_ = {{switches.Center(), {switches.width, switches.height}}};
    for (const Label& star : stars_) {
        // All stars in view take their room before the first name is placed, also those that get
        // no name.
        if (IsInView(star.direction)) taken_.push_back({OnScreen(star.direction), {8, 8}});
    }
    // Goes before the others because its place is fixed: it does not ask what is taken, the others
    // have to give way.
    ShowSelected();
    for (Label& star : stars_) ShowStar(star);
    for (Label& figure : figures_) ShowFigure(figure);
    for (Label& cloud : clouds_) ShowCloud(cloud);
}

std::optional<SkyObjectKey> StarNames::At(Vector2 pos) const {
    // Hidden names cannot be tapped, though their texts keep their last places.
    if (!Object().IsActiveInHierarchy()) return std::nullopt;
    const Vector2 finger{10, 14};
    const Vector2 place = (pos - Engine::Global<Engine::Screen>().Size() / 2) / PixelScale(1);
    const auto isOn = [&](const SpriteText& text) {
        // borderMin holds twice the middle, as Show and ShowSelected set it. The finger adds 5
        // points at the left and right and 7 above and below.
        const Box box{text.borderMin / 2, text.Size(true) + finger};
        // A name that fades out can thus still be tapped for half of its fade, an eighth of a
        // second.
        return text.alpha > 0.5f && box.Overlaps({place, {}});
    };
    if (sky->Selected() && isOn(*selected_)) return KeyOf(*sky->Selected());
    for (const auto* names : {&stars_, &figures_, &clouds_}) {
        for (const Label& name : *names) {
            if (isOn(*name.text)) return name.key;
        }
    }
    return std::nullopt;
}

// Those of the figure before others, and more of them in a longer lens. Where many stand together, none has a name.
bool StarNames::IsWanted(const Label& star) const {
    if (!IsInView(star.direction)) return false;
    // The selected star has a text of its own, see ShowSelected.
    if (const Star* selected = sky->Selected(); selected && selected->id == star.key.second) return false;
    if (sky->GetVisit().Way() > 0) return false;
    // Decides alone while the stars are arcs: brightness and neighbours no longer count, only a
    // place within 2 degrees of a pole.
    if (sky->IsTrailing()) return std::abs(SkyUtils::WorldToRaDec(star.direction).dec) > 88;  // it hardly moves
    const bool isInFigure = std::ranges::count(star.figures, sky->Figure()) > 0;
    // Magnitudes gained by the lens: 0 at 60 degrees, 1.2 at 30, 4 at 6. At 30 degrees the limits
    // below are 3.7 within the figure and 1.8 elsewhere.
    const float nearer = 4 * std::log10(60 / sky->viewer.fieldOfView);
    if (star.magnitude > (isInFigure ? 2.5f : 0.6f) + nearer) return false;
    const Vector2 place = OnScreen(star.direction);
    // A neighbour within 30 points counts if it is brighter or less than one magnitude fainter.
    // Stars of 1.0 and 1.5 both lose their names; of 1.0 and 2.5 the brighter one keeps its own.
    // The star is told from the others by its address, so it must be the element of stars_ itself:
    // a copy would be its own neighbour.
    return std::ranges::none_of(stars_, [&](const Label& other) {
        return &other != &star && other.magnitude < star.magnitude + 1 && IsInView(other.direction) &&
               Length(OnScreen(other.direction) - place) < 30;
    });
}

void StarNames::ShowStar(Label& star) {
    const bool isWanted = IsWanted(star);
    if (!isWanted) return Show(star, {}, false);
    const Vector2 middle = OnScreen(star.direction);
    // From the star to the middle of its name, hence half the width. Bright stars get a wider gap:
    // 10 points at magnitude -1, and 7 from magnitude 2 on.
    const float beside = 7 + std::max(2 - star.magnitude, 0.0f) + star.text->Size(true).x / 2;
    std::vector<Vector2> places;
    for (const float side : {1.0f, -1.0f}) {
        // Level with the star first, then lower, then higher, and all of these on the right before
        // the left.
        for (const float height : {0.0f, -9.0f, 9.0f}) places.push_back(middle + Vector2{side * beside, height});
    }
    Show(star, places, true);
}

void StarNames::ShowFigure(Label& figure) {
    const bool isHidden = sky->IsTrailing() || sky->GetVisit().Way() > 0;
    if (figure.key.second != sky->Figure() || isHidden || !IsInView(figure.direction)) return Show(figure, {}, false);
    const Vector2 middle = OnScreen(figure.direction);
    std::vector<Vector2> places;
    for (const float away : {0.0f, 20.0f, 40.0f, 60.0f, 80.0f}) {
        // With 0 away the four sides are the same place; the first of them has the lowest index
        // and is the cheapest.
        for (const Vector2& side : {Vector2{0, 1}, {0, -1}, {1, 0}, {-1, 0}}) places.push_back(middle + side * away);
    }
    Show(figure, places, true);
}

// The brightest ones from afar, and others as one comes nearer.
void StarNames::ShowCloud(Label& cloud) {
    const float nearer = 4 * std::log10(60 / sky->viewer.fieldOfView);
    const bool isHidden = sky->IsTrailing() || sky->GetVisit().Way() > 0;
    // At 30 degrees the limit is 5.9. From about 21 degrees down it is beyond 6.5, so that all the
    // clouds chosen in OnCreate pass.
    if (isHidden || cloud.magnitude > 4.7f + nearer || !IsInView(cloud.direction)) return Show(cloud, {}, false);
    const Vector2 middle = OnScreen(cloud.direction);
    // The share of half the screen's height that the radius covers. With a lens of 60 degrees,
    // half a degree gives 0.015, or 6 points on a screen 800 points high.
    const double size = std::tan(cloud.radius * MathLib::MathEx::Deg2Rad) / sky->viewer.Tan();
    const float radius = static_cast<float>(size) * sky->viewer.Height() / 2 / PixelScale(1);
    const float beside = 6 + radius + cloud.text->Size(true).x / 2;
    const float below = 16 + radius;
    Show(cloud, {middle + Vector2{beside, 0}, middle - Vector2{0, below}, middle + Vector2{0, below}}, true);
}

void StarNames::ShowSelected() {
    const Star* star = sky->Selected();
    const bool isShown = star && IsInView(star->Direction());
    selected_->alpha = isShown ? 1 : 0;
    if (!isShown) return;
    // Has to come before the size is read below, which depends on the text.
    selected_->SetText(info_->GetTitle(KeyOf(*star)));
    // Moves down as the globe of a visit grows, so that the name stays 28 points below its edge.
    const Vector2 place = OnScreen(star->Direction()) - Vector2{0, 28 + sky->GetVisit().Radius() / PixelScale(1)};
    selected_->borderMin = place * 2;
    taken_.push_back({place, selected_->Size(true)});
}

// Weighs the places by cost and fades the name in at the cheapest, or out where it was last. An
// empty list leaves the cost at kNever, so nothing is shown.
void StarNames::Show(Label& name, const std::vector<Vector2>& places, bool isWanted) {
    constexpr float kFadeTime = 0.25f;
    constexpr float kNever = 100;
    const Vector2 size = name.text->Size(true);
    const Vector2 screen = sky->names->Size(true);
    float least = kNever;
    std::size_t best = 0;
    for (std::size_t i = 0; i < places.size(); ++i) {
        const Box box{places[i], size};
        const auto count = [&](const auto& all, auto isInWay) {
            return static_cast<float>(std::ranges::count_if(all, isInWay));
        };
        // Each crossing line costs 1, each later place 0.1 more. A figure's name at place 0 with
        // one line through it costs 1, a free place 4 costs 0.4 and 0.5 for the move, so it moves.
        // When place 0 is free again it costs 0.5 against 0.4, and the name stays.
        float cost = count(lines_, [&](const Line& line) { return line.Crosses(box); }) + 0.1f * static_cast<float>(i);
        cost += kNever * count(taken_, [&](const Box& other) { return other.Overlaps(box); });
        const Vector2 reach = Vector2{std::abs(box.middle.x), std::abs(box.middle.y)} * 2 + size;
        // Compares doubled distances from the middle, so 16 here is a margin of 8 points at each
        // edge.
        if (reach.x > screen.x - 16 || reach.y > screen.y - 16) cost += kNever;
        if (i != name.place) cost += 0.5f;  // it should not jump
        // Must stand before least is lowered, or it would never be true. Of equal costs the first
        // wins.
        if (cost < least) best = i;
        least = std::min(least, cost);
    }
    const bool isShown = isWanted && least < kNever;
    const float step = Engine::Global<Engine::Clock>().FrameTime() / kFadeTime;
    name.text->alpha = std::clamp(name.text->alpha + (isShown ? step : -step), 0.0f, 1.0f);
    name.text->Object().SetActive(name.text->alpha > 0);
    // A name that fades out takes no room, so another may already come in its place.
    if (!isShown) return;
    name.place = best;
    name.text->borderMin = places[best] * 2;
    taken_.push_back({places[best], size});
}

}  // namespace

// Needs sky.names. The component sits on that very object, so hiding it also makes At answer
// nothing.
void AddStarNames(NightSky& sky) {
    sky.names->Object().Add<StarNames>().sky = &sky;
}

}  // namespace Tovu::Sky
