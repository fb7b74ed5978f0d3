#pragma once

#include <optional>
#include <vector>

#include "app/legend/LegendListItem.h"
#include "common/interface/lists/DynamicList.h"

namespace Tovu::Quenvar::UI::Legend {

// The cards of the legend as a list shows them, one for each layer. All are made at once and stay: those out of sight
// wait in a place of their own.
class LegendProvider : public Interface::IListProvider {
public:
    // They belong to this object.
    void Create(Engine::SceneObject& owner);
    const std::vector<Engine::Ref<LegendListItem>>& Items() const { return items_; }

    // This card stays where it is on the screen while the others grow or shrink; only when it would grow out of view,
    // the list makes room for it.
    void FixItem(int index);
    void UnfixItem() { fixedItem_.reset(); }

    void SetOwner(Interface::DynamicList& owner) override { list_ = &owner; }
    int SectionCount() const override { return 1; }
    int ItemCount(int /*section*/) const override { return static_cast<int>(items_.size()); }
    float TotalSpace() const override { return GetOffset(0, ItemCount(0)); }
    float GetSpace(int section, int index) const override;
    float GetOffset(int section, int index) const override;
    float GetDisplacement() override;

    Interface::Control* CreateHeader(int /*section*/) override { return nullptr; }
    Interface::Control* CreateItem(int section, int index) override;
    bool WillHeaderDestroy(Interface::Control& /*control*/, int /*section*/) override { return true; }
    bool WillItemDestroy(Interface::Control& control, int section, int index) override;

private:
    struct FixedItem {
        int index;
        float offset;
    };

    Engine::Ref<Interface::DynamicList> list_;
    Engine::Ref<Engine::SceneObject> cache_;
    std::vector<Engine::Ref<LegendListItem>> items_;
    std::optional<FixedItem> fixedItem_;
};

}  // namespace Tovu::Quenvar::UI::Legend
