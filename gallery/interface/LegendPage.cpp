/*
 * Shows a scrolling list of sections whose rows fold away under their headers. One Legend
 * component is both the provider, which gives the list its sizes and rows, and the delegate, which
 * hears the taps. A tap only starts an animation of the section's openness. OnUpdate moves that on
 * each frame, and row heights, offsets and opacity are all worked out from its current value. The
 * list has to be handed over through SetOwner before the first update or the first row is made.
 */
#include <array>
#include <vector>

#include "common/interface/display/UIUtils.h"
#include "common/interface/lists/DynamicList.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr float kHeader = 52;
constexpr float kRow = 40;

// What the sky does now. A tap on a body's name folds and unfolds its values, while the list goes on scrolling.
struct Legend : Engine::Component, IListProvider, IListDelegate {
    struct Value {
        const char* name;
        const char* value;
    };
    struct Body {
        const char* name;
        const char* icon;
        const char* color;
        std::vector<Value> values;
        // 0 is folded and 1 is open. It scales both the height and the opacity of the section's
        // rows.
        MathLib::AnimatedFloat openness{};
    };
    std::array<Body, 4> bodies{{
        {"Sun",
         "sun",
         "SunColor",
         {{"Altitude", "12.4°"}, {"Azimuth", "287° WNW"}, {"Sunset", "21:29"}, {"Shadow of 1 m", "4.5 m"}}},
        {"Moon",
         "moon",
         "MoonColor",
         {{"Altitude", "-8.1°"}, {"Moonrise", "23:48"}, {"Lit", "61 %"}, {"Distance", "384 400 km"}}},
        {"Milky Way",
         "milkyWay",
         "MilkyWayColor",
         {{"Core rises", "22:51"}, {"Highest", "2:10"}, {"Core sets", "5:26"}}},
        {"Light",
         "goldenHour",
         "Text",
         {{"Golden hour", "20:44–21:42"}, {"Blue hour", "21:42–21:57"}, {"Night", "23:36–3:12"}}},
    }};
    DynamicList* list = nullptr;

    Legend() {
        // Begins open, with 1 as start and target and no duration. The target matters too:
        // OnHeaderClick reads it, so the first tap folds.
        for (Body& body : bodies) body.openness.StartAnimation(1, 1, MathLib::Curve::Linear, 0);
    }

    void OnUpdate() override {
        for (Body& body : bodies) {
            if (body.openness.Processing()) body.openness.Update(Engine::Global<Engine::Clock>().FrameTime());
        }
        // The opacity is set after the animations have moved, so it matches the row heights of the
        // same frame. The first part of the index is the section.
        list->UpdateVisibleItems([this](Control& row, KineticList::ItemIndex index) { row.alpha = Open(index.first); });
    }

    const Body& At(int section) const { return bodies[static_cast<std::size_t>(section)]; }
    float Open(int section) const { return At(section).openness.Current(); }
    // The Sun with four values takes 52 + 4 * 40 = 212 when open, 132 when half open and 52 when
    // folded.
    float SectionSpace(int section) const {
        return kHeader + static_cast<float>(ItemCount(section)) * GetSpace(section, 0);
    }

    void SetOwner(DynamicList& owner) override { list = &owner; }
    int SectionCount() const override { return static_cast<int>(bodies.size()); }
    // Stays the same when a section is folded: its rows shrink to no height instead of leaving the
    // list.
    int ItemCount(int section) const override { return static_cast<int>(At(section).values.size()); }
    // The header place of the section after the last is the end of the list, 212 + 212 + 172 + 172
    // = 768 with all open. That section doesn't exist, which is fine only because a negative index
    // keeps GetOffset from looking it up.
    float TotalSpace() const override { return GetOffset(SectionCount(), -1); }
    // A negative index stands for the header, which keeps its full height so that a folded section
    // can still be tapped.
    float GetSpace(int section, int index) const override { return index < 0 ? kHeader : kRow * Open(section); }
    // Adds up the sections above and then the way within this one. With all open, row 2 of section
    // 1 begins at 212 + 52 + 2 * 40 = 344.
    float GetOffset(int section, int index) const override {
        float offset = index < 0 ? 0 : kHeader + static_cast<float>(index) * GetSpace(section, index);
        for (int i = 0; i < section; ++i) offset += SectionSpace(i);
        return offset;
    }
    float GetDisplacement() override { return 0; }

    // Taps on both reach the list.
    Control* CreateHeader(int section) override {
        const Body& body = At(section);
        const auto build = [&](SceneObject& object) {
            AddRow(object, kHeader);
            object.Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Background");
            Control& icon =
                *object.Instantiate(MakeIcon({.picture = body.icon, .colorTag = body.color}), "Icon").Get<Control>();
            // Holds the icon at the left, in the 36 that the name leaves free.
            icon.anchor[0] = Anchor::MinSide;
            object.Instantiate(
                MakeText({.text = body.name, .colorTag = body.color, .sizeTag = "SizeLabel", .left = 36}), "Name");
        };
        return Make(build, body.name);
    }
    Control* CreateItem(int section, int index) override {
        const Value& value = At(section).values[static_cast<std::size_t>(index)];
        const auto build = [&](SceneObject& object) {
            // A row made while its section is folding starts with the right opacity instead of
            // flashing up until the next update.
            AddRow(object, kRow).alpha = Open(section);
            object.Instantiate(MakeText({.text = value.name, .colorTag = "TextQuiet", .left = 36}), "Name");
            object.Instantiate(MakeText({.text = value.value, .alignment = SpriteText::HorizontalAlignment::Right}),
                               "Value");
        };
        return Make(build, value.name);
    }
    // Headers and rows may both go, as no pointer to them is kept here and the Create methods
    // build a new one on each call.
    bool WillHeaderDestroy(Control&, int) override { return true; }
    bool WillItemDestroy(Control&, int, int) override { return true; }

    static Control& AddRow(SceneObject& object, float height) {
        auto& row = object.Add<Control>();
        row.anchor[0] = Anchor::BothSides;
        row.designSize.y = height;
        return row;
    }
    // Needs the list, under whose object the row is put. The styles are applied once the row's
    // children exist, so that they reach all of them.
    Control* Make(const Engine::Template& build, const char* name) const {
        SceneObject& row = list->Object().Instantiate(build, name);
        UIUtils::ChangeStyleRecursively(row);
        return row.Get<Control>();
    }

    void OnHeaderClick(int section) override {
        auto& openness = bodies[static_cast<std::size_t>(section)].openness;
        // Asks for the target, not the current value, so a tap in mid-animation turns it round. A
        // section folding at 0.6 opens again from 0.6 without a jump. The exact comparison holds
        // because only 0 and 1 are ever set as targets.
        const float target = openness.Target() == 1 ? 0 : 1;
        openness.StartAnimation(target, openness.Current(), MathLib::Curve::InOutQuad, 0.25f);
    }
    void OnItemClick(int, int) override {}
    void OnBesideClick() override {}
};

}  // namespace

void BuildLegendPage(SceneObject& page) {
    AddCaption(page, "Tap a name to fold its values", {0, 16});
    SceneObject& object = page.AddChild("Legend");
    auto& list = object.Add<DynamicList>();
    list.anchor = {Anchor::BothSides, Anchor::BothSides};
    // Leaves room at the top for the caption.
    list.borderMax.y = 40;
    list.discreteMagnet = false;
    list.SetMouseControl(true);
    auto& legend = object.Add<Legend>();
    // The same component takes both roles and sits on the list's own object.
    list.SetProvider(legend);
    list.SetDelegate(legend);
}

}  // namespace Tovu::Interface
