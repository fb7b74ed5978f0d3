#pragma once

#include <string>
#include <vector>

#include "common/interface/lists/ListControl.h"
#include "common/screens/menus/MenuDescription.h"

namespace Tovu::Interface::Menu {

// The rows of one page. Their controls stay: a row that leaves the view is only hidden.
class NewMenuList : public ListControl {
public:
    void Init(std::string listName, std::vector<SectionDescription> sections, IMenuController& controller);

    // The rows learn that their page appears or vanishes.
    void Open();
    void Close();

    // Without what a row at the end may fill.
    float Height() const;
    float SpaceLeft() const { return std::floor(InsetedSize()) - Height(); }
    bool FitsInHeight() const { return SpaceLeft() >= 0; }
    bool IsSectionVisible(int section) const;

    void OnUpdate() override;
    void OnLayout() override;

protected:
    int SectionCount() const override { return static_cast<int>(sections_.size()); }
    int ItemCount(int section) const override { return static_cast<int>(At(section).items.size()); }
    float GetHeaderSpace(int section) const override;
    float GetItemSpace(int section, int index) const override { return SpaceOf(section, index, true); }
    Control* CreateHeader(int section) override;
    Control* CreateItem(int section, int index) override;
    bool WillItemDestroy(Control&, int, int) override { return false; }

private:
    const SectionDescription& At(int section) const { return sections_[static_cast<std::size_t>(section)]; }
    IMenuItem& Row(int section, int index) const { return *At(section).items[static_cast<std::size_t>(index)]; }
    float SpaceOf(int section, int index, bool considerLeftover) const;
    void SetSeparators(ListItem& item, int section, int index) const;

    std::string name_;
    std::vector<SectionDescription> sections_;
    IMenuController* controller_ = nullptr;
    float headerHeight_ = 0;
    float measuredLength_ = 0;
    Engine::Subscription turned_;
};

}  // namespace Tovu::Interface::Menu
