#pragma once

#include "common/interface/lists/KineticList.h"

namespace Tovu::Interface {

class DynamicList;

// The content of a DynamicList, which may move and change its lengths while the list scrolls. Lengths are in design
// points; the index -1 stands for a section's header.
class IListProvider {
public:
    virtual ~IListProvider() = default;
    virtual void SetOwner(DynamicList& owner) = 0;

    virtual int SectionCount() const = 0;
    virtual int ItemCount(int section) const = 0;
    virtual float TotalSpace() const = 0;
    virtual float GetSpace(int section, int index) const = 0;
    // From the beginning of the content.
    virtual float GetOffset(int section, int index) const = 0;
    // How far the content has moved since the last call, which comes once a frame.
    virtual float GetDisplacement() = 0;

    // New controls, or null for an empty place.
    virtual Control* CreateHeader(int section) = 0;
    virtual Control* CreateItem(int section, int index) = 0;
    // False keeps a row that has left the view: it is only inactive.
    virtual bool WillHeaderDestroy(Control& control, int section) = 0;
    virtual bool WillItemDestroy(Control& control, int section, int index) = 0;
};

// Hears the taps on a DynamicList that no row took itself.
class IListDelegate {
public:
    virtual ~IListDelegate() = default;
    virtual void OnItemClick(int section, int index) = 0;
    virtual void OnHeaderClick(int section) = 0;
    virtual void OnBesideClick() = 0;
};

// A list whose content lives in a provider; without one it is empty. The provider and the delegate outlive the list.
class DynamicList : public KineticList {
public:
    void SetProvider(IListProvider& provider);
    void SetDelegate(IListDelegate& delegate) { delegate_ = &delegate; }

    double TotalSpace() const override { return provider_ ? provider_->TotalSpace() : 0; }
    void OnLayout() override;

private:
    int SectionCount() const override { return provider_ ? provider_->SectionCount() : 0; }
    int ItemCount(int section) const override { return provider_->ItemCount(section); }
    Extent ExtentOf(int section, int index) const override {
        return {provider_->GetOffset(section, index), provider_->GetSpace(section, index)};
    }
    // It has one place to rest: with its first item at the beginning.
    double NearestStop(double) const override { return provider_->GetOffset(0, 0); }

    Control* CreateHeader(int section) override { return Adopt(provider_->CreateHeader(section)); }
    Control* CreateItem(int section, int index) override { return Adopt(provider_->CreateItem(section, index)); }
    bool WillHeaderDestroy(Control& row, int section) override { return provider_->WillHeaderDestroy(row, section); }
    bool WillItemDestroy(Control& row, int section, int index) override {
        return provider_->WillItemDestroy(row, section, index);
    }
    void OnItemClick(int section, int index) override;
    void OnHeaderClick(int section) override;
    void OnBesideClick() override;
    Control* Adopt(Control* row);

    IListProvider* provider_ = nullptr;
    IListDelegate* delegate_ = nullptr;
    float settledSpace_ = 0;  // the length of the content when it last stood still
};

}  // namespace Tovu::Interface
