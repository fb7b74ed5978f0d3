/*
 * Keeps a table with the offset and length of each row, headers included. A reset only marks the
 * table as stale; the next layout or jump measures again. A layout also shifts the position, so
 * that the content in view seems to stay put.
 */
#include "common/interface/lists/ListControl.h"

#include <cmath>

#include "common/interface/control/MouseManager.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {

void ListControl::CalculateOffsets() {
    sections_.resize(static_cast<std::size_t>(SectionCount()));
    totalSpace_ = 0;
    for (int section = 0; section < Sections(); ++section) {
        std::vector<Extent>& rows = sections_[static_cast<std::size_t>(section)];
        const int count = ItemCount(section);
        rows.clear();
        rows.reserve(static_cast<std::size_t>(count) + 1);
        for (int index = kHeader; index < count; ++index) {
            // Slot 0 is the header, so item i sits in slot i + 1: a header of 30 and two items of
            // 50 give the offsets 0, 30 and 80 and a total of 130.
            rows.push_back({totalSpace_, index == kHeader ? GetHeaderSpace(section) : GetItemSpace(section, index)});
            totalSpace_ = rows.back().End();
        }
    }
    isMeasured_ = true;
    measuredBreadth_ = Breadth();
}

void ListControl::ResetContent(int fromSection, int fromItem) {
    KineticList::ResetContent(fromSection, fromItem);
    isMeasured_ = false;
}

void ListControl::RenewContent() {
    const auto& mouse = Engine::Global<MouseManager>();
    // When a control other than the list itself has the touch, a reset could remove it under the
    // finger, so the news waits and OnLayout tries again.
    hasNews_ = mouse.IsHeld(*this) && mouse.CurrentControl() != this;
    if (!hasNews_) ResetContent();
}

// An empty list keeps asking, its rows may come without a word.
bool ListControl::NeedsMeasuring() const {
    return !isMeasured_ || totalSpace_ == 0 || measuredBreadth_ != Breadth();
}

void ListControl::Measure() {
    if (NeedsMeasuring()) CalculateOffsets();
}

// The first row in view stays where it is, whatever happens to the lengths before it; only the beginning stays the
// beginning, even when a header comes.
void ListControl::MeasureInPlace() {
    int section = 0;
    int index = 0;
    for (; section < Sections(); ++section) {
        index = FirstItemInView(section);
        if (index < Items(section)) break;
    }
    const Extent before = section < Sections() ? ExtentOf(section, index) : Extent{};
    CalculateOffsets();
    if (position_ <= 0 || before.space == 0 || section >= Sections() || index >= Items(section)) return;
    const Extent after = ExtentOf(section, index);
    const double hidden = position_ - before.offset;
    // The hidden share of the row is kept: at position 100, a row at 80 of length 40 is half
    // hidden; if it is now at 120 and 60 long, the position becomes 150. A gap before the row
    // keeps its length.
    Shift(ClampPos(after.offset + (hidden > 0 ? hidden / before.space * after.space : hidden)) - position_);
}

void ListControl::OnLayout() {
    if (hasNews_) RenewContent();
    if (NeedsMeasuring()) MeasureInPlace();
    KineticList::OnLayout();
}

void ListControl::Place(Control& row, double pos, float space) {
    KineticList::Place(row, pos, space);
    (dimension == 1 ? row.designSize.y : row.designSize.x) = space;
}

double ListControl::NearestStop(double pos) const {
    double nearest = 0;
    const auto consider = [&](double stop) {
        // On a tie the later stop wins: a floating header of 30 and two items of 50 give the stops
        // 0, 50 and 100, and 25 leads to 50.
        if (std::abs(stop - pos) <= std::abs(nearest - pos)) nearest = stop;
    };
    for (const std::vector<Extent>& rows : sections_) {
        // An item stops right below its floating header; without one, headers are rows like others.
        const float header = floatingHeader ? rows.front().space : 0;
        for (std::size_t i = floatingHeader ? 1 : 0; i < rows.size(); ++i) consider(rows[i].offset - header);
        if (floatingHeader) consider(rows.back().End() - header);
    }
    return nearest;
}

}  // namespace Tovu::Interface
