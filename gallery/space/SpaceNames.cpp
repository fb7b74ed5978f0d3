#include "gallery/space/SpaceNames.h"

#include <algorithm>
#include <cmath>

#include "common/interface/display/SpriteText.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "gallery/guide/CatalogueMissions.h"
#include "gallery/guide/GuideCard.h"
#include "gallery/space/Signposts.h"
#include "gallery/space/SkyWindow.h"
#include "gallery/space/SpaceStand.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Sky {
namespace {

using Engine::Rect;
using Engine::SceneObject;
using Engine::Vector2;
using Interface::Control;
using MathLib::Vector3D;

// Where the caption of a voyage stands, from the middle of a screen: below its way, or beside it.
Vector2 CaptionPlace(Vector2 screen) {
    return {screen.x > screen.y ? -0.33f * screen.x : 0, -0.37f * screen.y};
}

// The name of a body, beside it; below the one that is visited.
struct NameTag : SkyTag {
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;
    Space* space = nullptr;
    const SolarObject* body = nullptr;
    Control* chosen = nullptr;
    Control* other = nullptr;
    std::shared_ptr<std::vector<NameTag*>> all;  // in the order in which they take their room
    Rect room;                                   // in points from the middle of the screen

    // Whoever watches a voyage is with the spacecraft, and not yet at the body that it goes around.
    void OnClick(Vector2) override {
        const bool isThere = body == space->flight.Target() && !space->Voyager();
        isThere ? space->Replay(*body) : space->FlyTo(*body);
    }

    virtual bool IsWanted() { return true; }

    void OnUpdate() override {
        constexpr float kFadeTime = 0.25f;
        const bool isWanted = IsWanted();
        const bool isShown = (isWanted || alpha > 0) && Stand() && isWanted;
        const float step = Engine::Global<Engine::Clock>().FrameTime() / kFadeTime;
        alpha = std::clamp(alpha + (isShown ? step : -step), 0.0f, 1.0f);
    }

    // False where it cannot be read.
    bool Stand() {
        const bool isChosen = space->flight.Target() == body;
        const double jd = space->time.Jd();
        const SpaceViewer& viewer = space->viewer;
        const Vector3D place = viewer.WorldToScreenCenteredPoint(body->GetPosition(jd, viewer.navigator));
        const float scale = PixelScale();
        const float radius = viewer.PixelSize(*body, jd) / 2 / scale;
        chosen->SetActive(isChosen);
        other->SetActive(!isChosen);
        const Control& text = isChosen ? *chosen : *other;
        designSize = {text.Size(true).x + 12, 32};
        const Vector2 middle{static_cast<float>(place.x) / scale, static_cast<float>(place.y) / scale};
        const float aside = radius + 5 + text.Size(true).x / 2;
        const bool isAtEdge = middle.x + aside + designSize.x / 2 > space->names->Size(true).x / 2;
        const bool isLeft = isAtEdge || IsOnGlobe(jd, middle + Vector2{aside, 0});
        const Vector2 beside = isChosen ? Vector2{0, -radius * Height(jd) - 28} : Vector2{isLeft ? -aside : aside, 0};
        borderMin = (middle + beside) * 2;
        if (place.z <= 0) alpha = 0;
        return place.z > 0 && StandsOut(jd, place) && !IsCovered(jd) && HasRoom(middle + beside) &&
               !IsOnGlobe(jd, middle + beside);
    }

    // That of a body behind the visited one does not belong there.
    bool IsOnGlobe(double jd, Vector2 middle) const {
        const SpaceViewer& viewer = space->viewer;
        const SolarObject& target = *space->flight.Target();
        const auto away = [&](const SolarObject& other) {
            return Vector3D::Distance(other.GetPosition(jd, viewer.navigator), viewer.place);
        };
        return !space->flight.IsFlying() && !space->IsLookingAway() && away(*body) > away(target) &&
               !IsBesideGlobe(RoomAt(middle), viewer.PixelSize(target, jd) / 2 / PixelScale());
    }

    Rect RoomAt(Vector2 middle) const {
        constexpr float kLine = 14;
        return Rect{middle.x, middle.y, 0, 0}.Grown({designSize.x / 2, kLine / 2});
    }

    // How far down it reaches, with its rings, in radii.
    float Height(double jd) const {
        const Vector3D pole = body->LocalRotation(jd) * Vector3D::up;
        const double tilt = Vector3D::Dot(pole, space->viewer.Up());
        return static_cast<float>(std::max(SpaceFlight::Reach(*body) * std::sqrt(1 - tilt * tilt), 1.0));
    }

    // On the screen, and beside the names that came before. That of the visited body comes first.
    bool HasRoom(Vector2 middle) {
        const Vector2 screen = Engine::Global<Engine::Screen>().Size() / PixelScale();
        room = RoomAt(middle);
        const SolarObject* target = space->flight.Target();
        const bool isWhole = std::abs(middle.x) + room.width / 2 < screen.x / 2 &&
                             std::abs(middle.y) + room.height / 2 < screen.y / 2 &&
                             !Overlap(room, RoomOf(*space->switches));
        if (target == body) return isWhole;
        const Vector2 fromCaption = middle - CaptionPlace(screen);
        if (space->Voyager() && std::abs(fromCaption.x) < 110 + room.width / 2 && std::abs(fromCaption.y) < 28)
            return false;
        bool isBefore = true;
        return isWhole && std::ranges::none_of(*all, [&](const NameTag* other) {
                   isBefore = isBefore && other != this;
                   if (other == this || other->alpha == 0 || !(isBefore || other->body == target)) return false;
                   return Overlap(room, other->room);
               });
    }

    // Moons have no name where they stand close to their planet, or are too small to be more than a speck of dust.
    bool StandsOut(double jd, const Vector3D& place) const {
        constexpr float kSpeck = 0.07f;  // points
        const SolarObject* parent = body->IsMoon() ? body->Parent(jd) : nullptr;
        if (!parent || space->flight.Target() == body) return true;
        const SpaceViewer& viewer = space->viewer;
        if (viewer.PixelSize(*body, jd) < kSpeck * PixelScale()) return false;
        const Vector3D there = viewer.WorldToScreenCenteredPoint(parent->GetPosition(jd, viewer.navigator));
        return std::hypot(there.x - place.x, there.y - place.y) > 40 * PixelScale();
    }
    // By the hills or the light of the day, or by the body that is visited or left, or the one that it is at.
    bool IsCovered(double jd) const {
        const SpaceViewer& viewer = space->viewer;
        if (!space->ground->IsUp(body->GetPosition(jd, viewer.navigator) - viewer.place)) return true;
        if (space->IsTooFaint(*body)) return true;
        const SolarObject* target = space->flight.Target();
        const auto covers = [&](const SolarObject* other) {
            return other && other != body && viewer.IsBehind(*body, *other, jd);
        };
        return covers(target) || covers(target->Parent(jd)) ||
               (space->flight.IsFlying() && covers(space->flight.Start()));
    }
};

// Asteroids, comets and spacecraft are too many to name them all, and dwarf planets too dim from afar: the one that is
// visited has its name.
bool IsSmall(const SolarObject& body) {
    return body.type() == SkyObjectType::Asteroid || body.type() == SkyObjectType::Dwarf ||
           body.type() == SkyObjectType::Comet || SpaceStand::IsCraft(body);
}

struct SmallNameTag : NameTag {
    bool IsWanted() override {
        const SolarObject* target = space->flight.Target();
        if (!IsSmall(*target)) return false;
        if (body != target) {
            // The other one shows while the name fades.
            for (Control* text : {chosen, other}) static_cast<Interface::SpriteText*>(text)->SetText(NameOf(*target));
        }
        body = target;
        return true;
    }
};

// Spacecraft have theirs while the body that they are at shows its missions.
struct MissionNameTag : NameTag {
    bool IsWanted() override {
        return space->missions.NamedAt() && space->missions.NamedAt() == body->Parent(space->time.Jd());
    }
};

// Below the way of a spacecraft: whose it is, and how far the time has gone.
struct VoyageCaption : Control {
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;
    const Space* space = nullptr;
    Interface::SpriteText* name = nullptr;
    Interface::SpriteText* date = nullptr;

    void OnUpdate() override {
        const SolarObject* craft = space->Voyager();
        alpha = craft ? 1 : 0;
        if (!craft) return;
        borderMin = CaptionPlace(space->names->Size(true)) * 2;
        name->SetText(NameOf(*craft));
        date->SetText(AstroDateFormatter::FormatDate({space->time.Jd(), {}}, AstroDateFormatter::Style::Long));
    }
};

void AddVoyageCaption(Space& space) {
    auto& caption = space.names->Object().AddChild("Voyage").Add<VoyageCaption>();
    caption.space = &space;
    const auto line = [&](float y, const Interface::TextOptions& options) {
        auto* text = caption.Object().Instantiate(Interface::MakeLabel(options), "Text").Get<Interface::SpriteText>();
        text->borderMin.y = 2 * y;
        return text;
    };
    caption.name = line(10, {.sizeTag = "SizeSmall", .bold = true});
    caption.date = line(-10, {.colorTag = "TextQuiet", .sizeTag = "SizeCaption"});
}

using Tags = std::shared_ptr<std::vector<NameTag*>>;

template <class Tag>
void AddName(Space& space, const SolarObject& body, const Tags& all) {
    SceneObject& object = space.names->Object().AddChild(body.name);
    auto& tag = object.Add<Tag>();
    tag.space = &space;
    tag.body = &body;
    tag.all = all;
    all->push_back(&tag);
    const auto text = [&](const Interface::TextOptions& options) {
        auto* label = object.Instantiate(Interface::MakeLabel(options), "Text").Get<Interface::SpriteText>();
        AddEdge(*label);
        return label;
    };
    const std::string name = NameOf(body);
    tag.chosen = text({.text = name, .sizeTag = "SizeSmall", .bold = true});
    const char* color = body.type() == SkyObjectType::Mission ? "Text" : "TextQuiet";  // most stand before their body
    tag.other = text({.text = name, .colorTag = color, .sizeTag = "SizeCaption"});
}

// --- What is beyond the screen

// Of the world that one is at: its largest moons, the worlds next to it, the Sun, and a ship that is on its way.
std::vector<const SolarObject*> NeighboursOf(const SolarObject& visited, const Space& space) {
    constexpr std::size_t kMostMoons = 3;
    const double jd = space.time.Jd();
    const bool belongs = visited.IsMoon() || SpaceStand::IsCraft(visited);
    const SolarObject& world = belongs ? *visited.Parent(jd) : visited;
    const int place = world.type() == SkyObjectType::Planet ? world.id : 2;  // whoever is far out finds back
    std::vector<const SolarObject*> neighbours;
    std::vector<const SolarObject*> moons;
    for (const auto& body : space.bodies) {
        const SolarObject* parent = body->Parent(jd);
        const bool isFerry = body->type() == SkyObjectType::Mission && body->id == CatalogueMissions::MoonFerry;
        if (body.get() == &visited || (body->type() != SkyObjectType::Planet && !isFerry)) continue;
        const bool isNext = body->IsSun() || (!body->IsMoon() && std::abs(body->id - place) == 1);
        if (isFerry ? parent == &world || parent->Parent(jd) == &world : isNext || body.get() == &world) {
            neighbours.push_back(body.get());
        } else if (body->IsMoon() && parent == &world) {
            moons.push_back(body.get());
        }
    }
    std::ranges::sort(moons, std::ranges::greater{}, &SolarObject::Radius);
    moons.resize(std::min(moons.size(), kMostMoons));
    neighbours.insert(neighbours.end(), moons.begin(), moons.end());
    return neighbours;
}

void ShowNeighbours(Space& space, const Tags& names, Signposts& all) {
    const SolarObject& visited = *space.flight.Target();
    const double jd = space.time.Jd();
    const SpaceViewer& viewer = space.viewer;
    const Vector2 screen = Engine::Global<Engine::Screen>().Size();
    const float scale = all.PixelScale();
    all.signs.clear();
    const auto reach = static_cast<float>(std::max(SpaceFlight::Reach(visited), 1.0));  // with its rings
    all.radius = viewer.PixelSize(visited, jd) / 2 / scale * reach;
    if (space.flight.IsFlying() || space.IsLookingAway() || space.Voyager()) return;
    all.kept = {RoomOf(*space.switches)};
    all.passing.clear();
    for (const NameTag* name : *names) {
        if (name->body == &visited) {
            all.kept.push_back(name->room);
        } else if (name->alpha > 0) {
            all.passing.push_back(name->room);
        }
    }
    for (const SolarObject* body : NeighboursOf(visited, space)) {
        const Vector3D place = body->GetPosition(jd, viewer.navigator);
        const Vector3D seen = viewer.WorldToScreenCenteredPoint(place);
        const bool isInSight = seen.z > 0 && 2 * std::abs(seen.x) < screen.x && 2 * std::abs(seen.y) < screen.y &&
                               !viewer.IsBehind(*body, visited, jd);
        const Vector3D way = viewer.turn.Inverse() * (place - viewer.place).Normalized();
        all.signs.push_back({NameOf(*body),
                             isInSight ? Vector2{} : Vector2{static_cast<float>(way.x), static_cast<float>(way.y)},
                             [&space, body] { space.FlyTo(*body); }});
    }
}

}  // namespace

std::string NameOf(const SolarObject& body) {
    // Phoenix is a constellation, too, and Juno an asteroid; real spacecraft have the same name everywhere.
    if (body.type() == SkyObjectType::Mission) {
        return body.id == CatalogueMissions::MoonFerry ? Quenvar::GuideText("MOON_FERRY") : body.name;
    }
    std::string tag = body.name;
    std::ranges::replace(tag, '/', '_');
    if (body.type() == SkyObjectType::Satellite) tag = std::to_string(body.id);
    const std::string name = LocalizationExtensions::Localize("name_", {tag}, "name");
    return name.empty() ? body.name : name;
}

void AddNames(Space& space) {
    const auto all = std::make_shared<std::vector<NameTag*>>();
    for (const auto& body : space.bodies) {
        if (!IsSmall(*body)) AddName<NameTag>(space, *body, all);
        if (body->type() == SkyObjectType::Mission) AddName<MissionNameTag>(space, *body, all);
    }
    AddName<SmallNameTag>(space, *space.bodies.front(), all);
    AddVoyageCaption(space);
    space.names->Object().AddChild("Neighbours").Add<Signposts>().Update = [&space, all](Signposts& signposts) {
        ShowNeighbours(space, all, signposts);
    };
}

}  // namespace Tovu::Sky
