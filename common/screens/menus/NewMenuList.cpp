/*
 * Shows the sections of one menu page and lets the controller decide which rows are visible and
 * enabled. Init has to come first, as it stores the controller that measuring and row making rely
 * on. The base list then gets its spaces from SpaceOf and its controls from CreateItem, which both
 * ask the controller anew, so that a row's state is current whenever it is measured or shown.
 */
#include "common/screens/menus/NewMenuList.h"

#include <fmt/format.h>

#include "common/foundation/metrics/CrashlyticsHelper.h"
#include "common/foundation/startup/Identity.h"
#include "common/interface/display/UIUtils.h"

namespace Tovu::Interface::Menu {
namespace {

constexpr float kHeaderHeight = 28;

template <class F>
void ForEach(const std::vector<SectionDescription>& sections, const F& action) {
    for (const SectionDescription& section : sections) {
        for (const MenuItemPtr& item : section.items) action(*item);
    }
}

}  // namespace

void NewMenuList::Init(std::string listName, std::vector<SectionDescription> sections, IMenuController& controller) {
    name_ = std::move(listName);
    controller_ = &controller;
    const float height = controller.DefaultSectionHeaderHeight();
    headerHeight_ = height > 0 ? height : kHeaderHeight;
    Metrics::CrashlyticsHelper::Log("NewMenuList.Init: " + name_);
    // The rows are set up while the sections are still local: if one throws, sections_ stays as it
    // was and the caller gets the error.
    ForEach(sections, [&](IMenuItem& item) { item.Init(controller, *this); });
    sections_ = std::move(sections);
    turned_ = controller.OrientationChanged.Subscribe([this] {
        // Some rows take their height from the width of the list, so the offsets from before the
        // turn no longer hold.
        ScrollToItem(0, 0, false);
        CalculateOffsets();
    });
}

void NewMenuList::Open() {
    ForEach(sections_, [](IMenuItem& item) { item.Open(); });
}

void NewMenuList::Close() {
    ForEach(sections_, [](IMenuItem& item) { item.Close(); });
}

// --- Measuring

bool NewMenuList::IsSectionVisible(int section) const {
    // Decides about the header alone; the rows of a section without one are still measured and
    // made.
    const std::string& name = At(section).name;
    return !name.empty() && controller_->IsItemVisible(name);
}

float NewMenuList::GetHeaderSpace(int section) const {
    return IsSectionVisible(section) ? headerHeight_ : 0;
}

float NewMenuList::SpaceOf(int section, int index, bool considerLeftover) const {
    IMenuItem& row = Row(section, index);
    // The state is set before Space is asked, because a hidden text row answers 0.
    row.SetIsEnabled(controller_->IsItemEnabled(row.Name()));
    row.SetIsVisible(controller_->IsItemVisible(row.Name()));
    const float space = row.Space();
    // A negative space marks a row that fills the rest. With 600 points in view and a Height of
    // 450, in which this row counts with its least 50, it gets 50 + 150 = 200. Height passes false
    // for considerLeftover; otherwise SpaceOf and SpaceLeft would call each other without end.
    if (space >= 0) return space;
    const float least = row.GetControl()->initialSize.y;
    return considerLeftover ? least + std::max(0.0f, SpaceLeft()) : least;
}

float NewMenuList::Height() const {
    float height = 0;
    for (int section = 0; section < SectionCount(); ++section) {
        height += GetHeaderSpace(section);
        for (int index = 0; index < ItemCount(section); ++index) height += SpaceOf(section, index, false);
    }
    return height;
}

void NewMenuList::OnLayout() {
    maxInset = CoveredSize();
    if (measuredLength_ != InsetedSize()) {
        measuredLength_ = InsetedSize();
        SimpleResetContent();  // the last row may fill another height
    }
    ListControl::OnLayout();
}

// --- Rows

Control* NewMenuList::CreateHeader(int section) {
    if (!IsSectionVisible(section)) return nullptr;
    auto& header = MenuBuilder::Create(controller_->GetMenuSectionHeaderPath(), *this);
    if (auto* title = GetChildRecursively<SpriteText>(header, "title")) {
        title->SetText(ReplaceAppName(MenuUtils::Localize(At(section).name)));
    }
    return &header;
}

Control* NewMenuList::CreateItem(int section, int index) {
    IMenuItem& row = Row(section, index);
    const bool isVisible = controller_->IsItemVisible(row.Name());
    row.SetIsVisible(isVisible);
    if (!isVisible) return nullptr;
    row.SetIsEnabled(controller_->IsItemEnabled(row.Name()));
    Control& control = *row.GetControl();
    // Controls are kept and only hidden, so one that comes back into view must be switched on
    // again.
    control.SetActive(true);
    if (auto* item = dynamic_cast<ListItem*>(&control)) SetSeparators(*item, section, index);
    row.Update(*this);  // which may decide otherwise
    UIUtils::ChangeStyleRecursively(control.Object());
    return &control;
}

void NewMenuList::SetSeparators(ListItem& item, int section, int index) const {
    // The neighbour is the one in the description, even if it is hidden; the first row of a
    // section has none.
    const SeparatorArgs args{.index = index,
                             .sectionLength = ItemCount(section),
                             .currentItem = &Row(section, index),
                             .previousItem = index > 0 ? &Row(section, index - 1) : nullptr};
    item.SetTopSeparatorState(controller_->ItemSeparatorState(SeparatorPosition::Top, args));
    item.SetBottomSeparatorState(controller_->ItemSeparatorState(SeparatorPosition::Bottom, args));
}

void NewMenuList::OnUpdate() {
    if (!controller_) return;
    ListControl::OnUpdate();
    std::string row;
    try {
        ForEach(sections_, [&](IMenuItem& item) {
            // Noted before the update, so that the log can name the row that threw. The rows after
            // it wait for the next frame.
            row = item.Name();
            item.Update(*this);
        });
    } catch (const std::exception& error) {
        Metrics::CrashlyticsHelper::Log(fmt::format("NewMenuList.Update: {}, row {}: {}", name_, row, error.what()));
    }
}

}  // namespace Tovu::Interface::Menu
