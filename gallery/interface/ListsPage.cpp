/*
 * Shows two ways to scroll: an endless strip of six pictures above a list of settings in sections.
 * The list takes its content from a constant table, makes all its rows when it is created and then
 * hands out the same ones again. The strip has only six pictures too, but moves them round as it
 * scrolls and shifts its own displacement by whole periods, so it doesn't come to an end. Both are
 * stretched over the page's margins, and each has its own clipping panel.
 */
#include <array>
#include <cmath>
#include <map>

#include "common/interface/buttons/Switcher.h"
#include "common/interface/control/FadeClippingPanel.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/lists/ListItem.h"
#include "common/interface/lists/ListItemDetails.h"
#include "common/interface/lists/ScrollView.h"
#include "common/interface/templates/Lists.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Switches.h"
#include "common/interface/templates/Texts.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Landscape.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

// --- A list of settings

enum class End { None, Off, On, Check, More, Button };

// The order of the fields matters, because most entries of the table fill them by position. An
// empty string means that the part is left out.
struct Setting {
    const char* text;
    const char* comment = "";
    const char* icon = "";
    const char* accent = "";  // "Sun" for SunColor and SunTint
    End end = End::None;
    const char* value = "";
    // Unlike the other texts, a missing description is null, and MakeRow tests for that.
    const char* description = nullptr;
    bool hasPicture = false;
};

struct Section {
    const char* title;
    std::vector<Setting> settings;
};

// Made at the first call and kept until the program ends, so references to its sections and
// settings stay valid. Rows are found by their place in it, so it must not change.
const std::vector<Section>& AllSettings() {
    static const std::vector<Section> sections = {
        {"On the map",
         {{"Sun", "Path, rise and set", "sun", "Sun", End::On},
          {"Moon", "Path, phase and age", "moon", "Moon", End::On},
          {"Milky Way", "Core and arc", "milkyWay", "MilkyWay", End::Off},
          {"Light of the day", "", "goldenHour", "Sun", End::More, "6 phases"}}},
        {"Reminders",
         {{"Before the event", "", "bell", "", End::More, "15 min"},
          {"Blue hour", "", "goldenHour", "Moon", End::On, "",
           "Comes with the weather of your place. Clouds above 60 % keep it silent."},
          {"Rare events", "Eclipses, conjunctions, showers", "star", "", End::Button}}},
        {"Places",
         {{.text = "Lake Tekapo", .comment = "44.0° S, 170.5° E", .end = End::More, .hasPicture = true},
          {.text = "Tre Cime", .comment = "46.6° N, 12.3° E", .end = End::More, .hasPicture = true}}},
        {"Units", {{"Metres", "", "", "", End::Check}, {"Feet"}}},
        {"About",
         {{"Help", "", "help", "", End::More}, {"Write to us", "", "edit", "", End::More}, {"Version", "1.0", "info"}}},
    };
    return sections;
}

// Adds the control at the right end of a row and returns it for SetRight, or null where the row
// has none.
Control* AddEnd(SceneObject& row, const Setting& setting) {
    const std::string accent = setting.accent;
    switch (setting.end) {
        case End::None:
            return nullptr;
        case End::Check:
            return row.Instantiate(MakeIcon({.picture = "check", .colorTag = "Accent"}), "Right").Get<Control>();
        case End::On:
        case End::Off: {
            // On and Off need an accent, as the colour key is built from it: "Moon" gives
            // "MoonColor", but an empty accent would give just "Color".
            auto& switcher = *row.Instantiate(MakeSwitcher(accent + "Color"), "Right").Get<Switcher>();
            switcher.SetOn(setting.end == End::On, false);
            return &switcher;
        }
        case End::More:
        case End::Button:
            break;
    }
    // More and Button share this control, and Button only changes its type.
    auto& details = *row.Instantiate(MakeListItemDetails(setting.value), "Right").Get<ListItemDetails>();
    if (setting.end == End::Button) details.SetCurrentType(ItemDetailsType::SelectableGroup);
    return &details;
}

// Its rows are made once and stay: their descriptions decide on their heights.
struct SettingsList : ListControl {
    // Owns no rows but has to know each of them: OnCreate fills it, and the methods below use
    // at(), which throws for an index that isn't there.
    std::map<ItemIndex, Engine::Ref<ListItem>> rows;

    SettingsList() {
        anchor = {Anchor::BothSides, Anchor::BothSides};
        discreteMagnet = false;
        maxInset = 24;
        SetMouseControl(true);
    }

    // Makes every row before the list can ask for a height. The last row of a section is marked,
    // as it gets no line below it.
    void OnCreate() override {
        for (int section = 0; section < SectionCount(); ++section) {
            for (int index = 0; index < ItemCount(section); ++index) {
                rows[{section, index}] = &MakeRow(SettingAt(section, index), index + 1 == ItemCount(section));
            }
        }
    }

    static const Section& SectionAt(int section) { return AllSettings()[static_cast<std::size_t>(section)]; }
    static const Setting& SettingAt(int section, int index) {
        return SectionAt(section).settings[static_cast<std::size_t>(index)];
    }
    ListItem& MakeRow(const Setting& setting, bool isLast) {
        const std::string accent = setting.accent;
        ListItemOptions options{.text = setting.text, .comment = setting.comment, .icon = setting.icon};
        // Without an accent the options keep their own default colours. "Sun" sets SunColor for
        // the icon and SunTint for the disc.
        if (!accent.empty()) {
            options.colorTag = accent + "Color";
            options.discColorTag = accent + "Tint";
        }
        // The chosen template is run on this same object first, because the lines after it need
        // the ListItem that it adds. Each row with a picture gets a landscape of its own.
        const auto build = [&](SceneObject& object) {
            (setting.hasPicture ? MakeImageListItem(options, MakeLandscape(216, 122)) : MakeListItem(options))(object);
            auto& row = *object.Get<ListItem>();
            row.SetRight(AddEnd(object, setting));
            if (setting.description) row.SetDescription(setting.description);
            row.SetBottomSeparatorState(isLast ? SeparatorState::None : SeparatorState::LeftBorder);
            // Comes after the right-hand control and the description, so that they are styled as
            // well.
            UIUtils::ChangeStyleRecursively(object);
            // All rows are made ahead of their use, so they must not show until the list takes
            // them.
            object.SetActive(false);
        };
        return *Object().Instantiate(build, setting.text).Get<ListItem>();
    }

    int SectionCount() const override { return static_cast<int>(AllSettings().size()); }
    int ItemCount(int section) const override { return static_cast<int>(SectionAt(section).settings.size()); }
    float GetHeaderSpace(int) const override { return 40; }
    // Asks the row each time instead of keeping a number, because an opened description makes it
    // higher.
    float GetItemSpace(int section, int index) const override {
        return rows.at({section, index})->GetHeightWithDescription(ListItem::Height);
    }
    // Headers, unlike rows, are made anew on each call and aren't kept.
    Control* CreateHeader(int section) override {
        SceneObject& header = Object().Instantiate(MakeListHeader(SectionAt(section).title), SectionAt(section).title);
        UIUtils::ChangeStyleRecursively(header);
        return header.Get<Control>();
    }
    Control* CreateItem(int section, int index) override { return rows.at({section, index}).Get(); }
    // The list must leave the rows alive. If it destroyed one, the map would still offer it the
    // next time the row scrolls into view.
    bool WillItemDestroy(Control&, int, int) override { return false; }
};

// --- An endless strip of pictures

struct Pictures : ScrollView {
    // A step is 200 + 12 = 212 and a period of six pictures 1272. The content is three periods
    // long, 3816.
    static constexpr Vector2 kPicture{200, 124};
    static constexpr float kStep = kPicture.x + 12;
    static constexpr int kCount = 6;
    static constexpr float kPeriod = kStep * kCount;

    // In the order of the strip, since the index decides the place. The sprites are children of
    // this object, which owns them.
    std::vector<Control*> pictures;

    Pictures() {
        anchor = {Anchor::BothSides, Anchor::MaxSide};
        designSize.y = kPicture.y;
        dimension = 0;
        SetContentSize(3 * kPeriod);
        SetMouseControl(true);
    }

    void OnLayout() override {
        ScrollView::OnLayout();
        // The middle one of three periods shows.
        if (Displacement() < kPeriod) SetDisplacement(Displacement() + kPeriod);
        // A jump by a whole period can't be seen, as each picture lands where it was: 2600 becomes
        // 1328, and 100 becomes 1372. There is always a full period left to scroll on either side.
        if (Displacement() >= 2 * kPeriod) SetDisplacement(Displacement() - kPeriod);
        for (std::size_t i = 0; i < pictures.size(); ++i) {
            // The place is wrapped into -212 to 1060, so a picture changes sides only when it is
            // fully out at the left. At displacement 1272 the first picture has kSide - 1272 here
            // and comes out at kSide, while the sixth comes out at kSide - 212, just left of it.
            // Six pictures therefore fill a view up to 1060 wide.
            const double place = static_cast<double>(i) * kStep - Displacement() + kSide;
            pictures[i]->borderMin.x =
                static_cast<float>(std::remainder(place - kPeriod / 2 + kStep, kPeriod) + kPeriod / 2 - kStep);
        }
    }
};

void BuildPictures(SceneObject& object) {
    auto& view = object.Add<Pictures>();
    const std::pair<const char*, const char*> kPictures[] = {
        {"Last light", "Text"},           {"Blue hour", "MoonColor"},  {"Moonrise", "TextQuiet"},
        {"First stars", "MilkyWayColor"}, {"Golden hour", "SunColor"}, {"Full Moon", "TextFaint"},
    };
    // One texture serves all six pictures, which differ only in their tint and title.
    const auto landscape = MakeLandscape(600, 372);
    for (const auto& [title, colorTag] : kPictures) {
        SceneObject& picture = object.AddChild(title);
        auto& sprite = picture.Add<MaskedSprite>();
        sprite.anchor = {Anchor::MinSide, Anchor::Center};
        sprite.designSize = Pictures::kPicture;
        sprite.optionalTexture = landscape;
        sprite.colorTag = colorTag;
        SetRoundMask(sprite, 12);
        picture.Instantiate(MakeText({.text = title, .sizeTag = "SizeSmall", .bold = true, .left = 12}), "Title");
        // A top border of 88 in a picture 124 high moves the title down towards the lower edge.
        picture.Find("Title")->Get<Control>()->borderMax.y = 88;
        view.pictures.push_back(&sprite);
    }
    // The strip ends with its page.
    object.AddChild("Window").Add<ClippingPanel>().anchor = {Anchor::BothSides, Anchor::BothSides};
    // Comes last so that it reaches the pictures, their titles and the clipping panel alike.
    object.SetLayerOfSubtree(Engine::LayerByName("List"));
}

}  // namespace

void BuildListsPage(SceneObject& page) {
    // From edge to edge.
    auto& strip = AddSample(page, BuildPictures, {0, 0});
    // Negative borders cancel the page's margins. OnLayout adds kSide again, so the first picture
    // still starts in line with the page.
    strip.borderMin.x = strip.borderMax.x = -kSide;

    SceneObject& list = page.AddChild("Settings");
    auto& settings = list.Add<SettingsList>();
    settings.borderMin = {-kSide, -kSide};
    // The top border is the height of the strip and a gap of 12, so the list begins at 136.
    settings.borderMax = {-kSide, Pictures::kPicture.y + 12};
    const auto window = [](SceneObject& object) {
        auto& panel = object.Add<FadeClippingPanel>();
        panel.anchor = {Anchor::BothSides, Anchor::BothSides};
        panel.bottomFade = 32;
    };
    // The panel is a child of the list, so it can be made only after it and is then handed over.
    // It fades the last 32 at the bottom.
    settings.clippingPanel = list.Instantiate(window, "Window").Get<ClippingPanel>();
}

}  // namespace Tovu::Interface
