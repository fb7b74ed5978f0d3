#pragma once

#include <vector>

#include "common/interface/lists/KineticList.h"

namespace Tovu::Interface {

// A list that asks its subclass how many rows there are, how long each is, and for the controls of those in view:
//
//   struct Cities : ListControl {
//       int ItemCount(int) const override { return static_cast<int>(names.size()); }
//       float GetItemSpace(int, int) const override { return ListItem::Height; }
//       Control* CreateItem(int, int index) override { ... }
//       void OnItemClick(int, int index) override { ... }
//   };
//
// It measures the rows once, and again in another width; ResetContent tells it that they have changed.
class ListControl : public KineticList {
public:
    double TotalSpace() const override { return totalSpace_; }
    void CalculateOffsets();

    using KineticList::ResetContent;
    void ResetContent(int fromSection, int fromItem) override;
    // The same for a change that comes by itself: a row that is touched would take the tap along, so all stay until the
    // finger has left it.
    void RenewContent();
    // Only measures anew; all rows stay.
    void SimpleResetContent() { isMeasured_ = false; }

    void OnLayout() override;

protected:
    virtual float GetHeaderSpace(int /*section*/) const { return 0; }
    virtual float GetItemSpace(int /*section*/, int /*index*/) const { return 0; }

private:
    int Sections() const override { return static_cast<int>(sections_.size()); }
    int Items(int section) const override { return static_cast<int>(At(section).size()) - 1; }
    Extent ExtentOf(int section, int index) const override { return At(section)[static_cast<std::size_t>(index + 1)]; }
    double NearestStop(double pos) const override;
    void Measure() override;
    void Place(Control& row, double pos, float space) override;
    // Its size across the rows, in which their texts wrap.
    float Breadth() const { return dimension == 1 ? Size(true).x : Size(true).y; }
    bool NeedsMeasuring() const;
    void MeasureInPlace();

    const std::vector<Extent>& At(int section) const { return sections_[static_cast<std::size_t>(section)]; }

    std::vector<std::vector<Extent>> sections_;  // of each the header, then the items
    double totalSpace_ = 0;
    float measuredBreadth_ = 0;
    bool isMeasured_ = false;
    bool hasNews_ = false;  // which wait for a finger
};

}  // namespace Tovu::Interface
