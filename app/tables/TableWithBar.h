#pragma once

#include <optional>

#include "app/tables/BaseTableProvider.h"
#include "app/tables/TableListItem.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/lists/ListControl.h"

namespace Tovu::Quenvar::UI::Tables {

// The rows. They come in from the right.
class TableList : public Interface::ListControl {
public:
    const ITableProvider* provider = nullptr;

    float ProgressX() const { return progressX_; }
    void SetProgressX(float progress) { progressX_ = progress; }

    // Puts a row first, as far as there are enough behind it: the next layout knows how many are in view.
    void BeginAt(int row) { begin_ = row; }

    void Layout(const Interface::Control* parent) override;
    void OnLayout() override;

private:
    int ItemCount(int) const override { return provider->ItemCount(); }
    float GetItemSpace(int, int) const override { return provider->ItemSpace(); }
    Interface::Control* CreateItem(int, int index) override { return provider->CreateItem(Object(), index); }

    float progressX_ = 0;
    std::optional<int> begin_;
};

// The table's name beside the way back.
class TableBar : public Interface::Control {
public:
    const ITableBarProvider* provider = nullptr;
    Engine::Ref<Interface::SpriteText> title;
    Engine::Ref<Interface::Button> backButton;

    void ResetContent() { title->SetText(provider->TableTitle()); }
};

// The titles of the columns.
class TableHeader : public Interface::Control {
public:
    const ITableHeaderProvider* provider = nullptr;

    void UpdateHeader();
    // Null before the first one is made.
    TableListItem* Titles() const { return titles_.Get(); }

private:
    Engine::Ref<TableListItem> titles_;
};

// The whole table between the bars of its screen: the rows, and above them the navigation with bar and header, which
// comes down from the upper edge. On a phone that lies on its side the two share a line.
class TableWithBar : public Interface::Control {
public:
    Engine::Ref<TableList> table;
    Engine::Ref<TableBar> bar;
    Engine::Ref<TableHeader> header;
    Engine::Ref<Interface::Control> tableNavigation;
    Engine::Ref<Interface::Control> navigationShadow;

    void SetProvider(BaseTableProvider& provider);
    // How much of its parent the bars above and below take.
    void UpdateBorders(float maxBorder, float minBorder);
    // From 0, out of sight, to 1.
    void SetXProgress(float progress);

    // It reaches from one edge of the screen to the other, also where its parent keeps clear of a notch.
    void Layout(const Control* parent) override;
    void OnLayout() override;
    // Afterwards the times may have to be written for other clocks.
    void OnPause(bool /*paused*/) override { room_ = {}; }

private:
    void UpdateTitles();

    BaseTableProvider* provider_ = nullptr;
    Engine::Vector2 room_;  // that the columns were laid out for: their left end, and their width
    bool isLow_ = false;
};

}  // namespace Tovu::Quenvar::UI::Tables
