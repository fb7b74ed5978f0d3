/*
 * Shows the sections and items of a search tab as headers and rows made from templates. The
 * provider decides on templates, spaces, colours and what a tap does. CreateItem() gets a row from
 * TakeRow(), a parked one or a new one, and Fill() dresses it for its item; WillItemDestroy()
 * parks it again under the path of its template. Without a tab there are no sections, and the
 * methods that take a section count on that.
 */
#include "common/screens/search/SearchList.h"

#include "common/foundation/sound/IAudio.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/UIUtils.h"
#include "common/screens/search/SearchView.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface::Search {
namespace {

using Engine::SceneObject;

// What a row brought from its template.
struct Origin : Engine::Component {
    std::string path;
    // The tags of the template, noted before Fill() first replaces them. An item without a tag of
    // its own gets these back.
    std::string titleTag;
    std::string commentTag;
    std::string backgroundTag;
};

Colored* Background(const ListItem& row) {
    return GetChild<Colored>(row, "normal");
}

const std::string& Or(const std::string& tag, const std::string& other) {
    return tag.empty() ? other : tag;
}

SceneObject* MakeFrom(const std::string& path, SceneObject& parent) {
    SceneObject* object = Engine::Global<Engine::Templates>().Instantiate(path, parent);
    if (!object) Engine::Log::Error("SearchList: there is no template " + path);
    return object;
}

}  // namespace

void SearchList::SetTab(std::shared_ptr<SearchTab> tab) {
    // The tab changes before the reset, so whatever the list asks from then on is answered from
    // the new one.
    tab_ = std::move(tab);
    KineticList::ResetContent();
}

// --- The content

int SearchList::SectionCount() const {
    return tab_ ? static_cast<int>(tab_->Sections().size()) : 0;
}

int SearchList::ItemCount(int section) const {
    return static_cast<int>(tab_->Sections()[static_cast<std::size_t>(section)].items.size());
}

float SearchList::GetHeaderSpace(int section) const {
    return provider_->GetSectionSpace(tab_->Sections()[static_cast<std::size_t>(section)], *tab_);
}

float SearchList::GetItemSpace(int section, int index) const {
    return provider_->GetItemSpace(*tab_->Item(section, index), *tab_);
}

void SearchList::OnUpdate() {
    ListControl::OnUpdate();
    if (tab_) provider_->SetSearchInfo(VisibleItems(), *tab_);
}

// --- Rows

Control* SearchList::CreateHeader(int section) {
    // A space of 0 stands for a section without a header; Separator() goes by the same rule.
    if (GetHeaderSpace(section) == 0) return nullptr;
    SceneObject* header = MakeFrom(provider_->SectionHeaderTemplatePath(), Object());
    if (!header) return nullptr;
    auto* control = header->Get<Control>();
    if (auto* title = GetChild<SpriteText>(*control, "title")) {
        title->SetText(tab_->Sections()[static_cast<std::size_t>(section)].title);
    }
    UIUtils::ChangeStyleRecursively(*header);
    return control;
}

ListItem* SearchList::TakeRow(const SearchItem& item) {
    const std::string path = provider_->ItemTemplatePath(item, *tab_);
    auto& parked = parked_[path];
    // A parked row may have been destroyed in the meantime. Its reference is then empty and is
    // dropped, until a living row turns up or none is left.
    while (!parked.empty()) {
        const Engine::Ref<ListItem> row = parked.back();
        parked.pop_back();
        if (row) return row.Get();
    }
    SceneObject* object = MakeFrom(path, Object());
    auto* row = object ? object->Get<ListItem>() : nullptr;
    if (!row) return nullptr;
    auto& origin = object->Add<Origin>();
    origin.path = path;
    if (row->text) origin.titleTag = row->text->colorTag;
    if (row->comment) origin.commentTag = row->comment->colorTag;
    if (const Colored* background = Background(*row)) origin.backgroundTag = background->colorTag;
    // Details are made once, together with the row. A parked row comes back with the ones it has,
    // and Fill() brings them up to date.
    const std::string detailsPath = provider_->ItemDetailsTemplatePath(item, *tab_);
    if (SceneObject* details = detailsPath.empty() ? nullptr : MakeFrom(detailsPath, *object)) {
        row->SetRight(details->Get<Control>());
    }
    return row;
}

// Keeps the row for TakeRow() under the path in its Origin, which every row made there carries. It
// has to live on for that, hence the answer false.
bool SearchList::WillItemDestroy(Control& row, int /*section*/, int /*index*/) {
    parked_[row.Object().Get<Origin>()->path].push_back(dynamic_cast<ListItem*>(&row));
    return false;
}

Control* SearchList::CreateItem(int section, int index) {
    const SearchItemPtr item = tab_->Item(section, index);
    ListItem* row = item ? TakeRow(*item) : nullptr;
    if (!row) return nullptr;
    Fill(*row, item);
    row->SetBottomSeparatorState(Separator(section, index));
    return row;
}

// The row may have shown another item before, so texts, colours, icon and handlers are all set
// again. An empty tag leads back to the template's colour, not to what the last item left behind.
void SearchList::Fill(ListItem& row, const SearchItemPtr& item) {
    const Origin& origin = *row.Object().Get<Origin>();
    const SearchColorTags tags = provider_->GetColorTags(*item, *tab_);
    row.SetText(item->displayName);
    row.SetComment(item->comment);
    if (row.text) row.text->colorTag = Or(tags.title, origin.titleTag);
    if (row.comment) row.comment->colorTag = Or(tags.comment, origin.commentTag);
    row.SetNormalColorTag(Or(tags.background, origin.backgroundTag));
    ShowIcon(row, *item, tags.icon);
    if (auto* details = dynamic_cast<ListItemDetails*>(row.Right())) {
        details->SetCurrentType(provider_->GetItemDetailType(*item, *tab_));
        details->SetOnDetailClick([this, item](Button&) { Tap(item, true); });
        row.UpdateBorders();
    }
    // The handler shares ownership of the item, which therefore lives on even while the row is
    // parked. Whether the tap opens a group is asked when it happens, not when the row is filled.
    row.OnButtonClick.Assign([this, item](Button&) { Tap(item, provider_->ShouldOpenGroup(*item)); });
    row.SetMouseControl(item->isAccessible);
    provider_->SetSearchInfo(row, *item);
    // Comes last, so that the icon and the colour tags of this item are in place when the style is
    // applied.
    UIUtils::ChangeStyleRecursively(row.Object());
}

void SearchList::ShowIcon(ListItem& row, const SearchItem& item, const std::string& colorTag) {
    // A reused row still has the icon of its last item. It is detached before it is destroyed, so
    // the row does not hold on to it.
    if (Control* old = row.Left()) {
        row.SetLeft(nullptr);
        old->Object().Destroy();
    }
    // The provider's icon goes first, and the colour tag is meant for it; the item's own image
    // steps in when there is none and is not given the tag.
    Control* icon = provider_->GetCustomIcon(item, row.Object());
    if (auto* picture = icon ? GetChild<Colored>(*icon, "Icon") : nullptr; picture && !colorTag.empty()) {
        picture->colorTag = colorTag;
    }
    if (!icon && item.itemImage) {
        SceneObject* object = MakeFrom(provider_->ItemIconTemplatePath(item, *tab_), row.Object());
        auto* picture = object ? object->GetBelow<SpriteBase>() : nullptr;
        if (!picture) return;
        picture->SetTexture(item.itemImage);
        icon = object->Get<Control>();
    }
    if (icon) row.SetLeft(icon);
}

// Rows stand between lines; a header needs none above it, nor does the end.
SeparatorState SearchList::Separator(int section, int index) const {
    const bool isLast = IsLastItemInSection(section, index);
    // The last row of a section gets a line only if the next section follows without a header.
    // With header spaces of 40, 0 and 40, section 0 ends with a line, and sections 1 and 2 end
    // without.
    const bool goesOn = section + 1 < SectionCount() && GetHeaderSpace(section + 1) == 0;
    return !isLast || goesOn ? SeparatorState::Bordered : SeparatorState::None;
}

// --- Taps

void SearchList::Tap(const SearchItemPtr& item, bool onDetails) {
    // Taps are dropped while the view closes or changes tabs. The list also works outside a
    // SearchView, but then there is nowhere to open children, and a tap on details goes to
    // DetailClick().
    auto* view = Object().GetUpward<SearchView>();
    if (view && (view->IsClosing() || view->IsSwitchingTabs())) return;
    const std::shared_ptr<SearchProvider> provider = provider_;  // what follows may change the list
    auto* audio = Initializer::ServiceInitializer::Instance<IAudio>();
    if (audio && provider->PlaysClick(*item)) audio->PlayClick();
    if (!onDetails) {
        provider->SelectItem(item);
    } else if (item->children && view) {
        view->OpenTab(item->children, true);
    } else {
        provider->DetailClick(item);
    }
}

}  // namespace Tovu::Interface::Search
