/*
 * Lays out and moves in a table: rows that slide in from the right below a navigation that comes
 * down from the upper edge. SetProvider has to come first, since rows, bar and header read from
 * that provider; without one OnLayout stops before it fills anything. A Refilled event brings new
 * figures, while a change of room makes OnLayout call SetRoom and then rebuild rows and titles, so
 * that both use the same columns. room_ and isLow_ remember what that layout was made for.
 */
#include "app/tables/TableWithBar.h"

#include <algorithm>

#include "app/legend/LegendUtils.h"
#include "common/foundation/device/SafeZones.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Quenvar::UI::Tables {
namespace {

constexpr float kSide = 16;
constexpr float kButtonInset = 4;
constexpr float kButton = 56;  // what a button takes of the bar
constexpr float kLow = 260;
constexpr int kFrames = 28;  // of the whole way in

}  // namespace

void TableList::Layout(const Control* parent) {
    const float hidden = 1 - MathLib::ProgressCurveValue(progressX_, MathLib::Curve::InOutCubic);
    const float width = parent->Size(true).x;
    // Equal and opposite borders shift the rows without changing their width.
    borderMin.x = WholePixel(hidden * width);
    borderMax.x = -borderMin.x;
    Control::Layout(parent);
}

void TableList::OnLayout() {
    // A row asked for by BeginAt waits in begin_ until here, so it outlasts a ResetContent in
    // between. It is then dropped, so that later layouts do not undo what the finger has scrolled.
    if (begin_) ScrollToItem(0, *begin_, false);
    begin_.reset();
    ListControl::OnLayout();
}

void TableHeader::UpdateHeader() {
    if (titles_) titles_->Object().Destroy();
    titles_ = provider->CreateTableHeader(Object());
}

void TableWithBar::SetProvider(BaseTableProvider& provider) {
    provider_ = &provider;
    table->provider = &provider;
    bar->provider = &provider;
    header->provider = &provider;
    provider.Refilled.Add([this](bool isOfSameDays) {
        if (isOfSameDays) {  // the device has moved on, at any time: the rows stay under the finger
            table->RenewContent();
        } else {
            table->ResetContent();
            table->BeginAt(provider_->NearestRow());
        }
        bar->ResetContent();
        UpdateTitles();
    });
}

void TableWithBar::UpdateBorders(float maxBorder, float minBorder) {
    borderMax.y = maxBorder;
    borderMin.y = minBorder;
}

void TableWithBar::SetXProgress(float progress) {
    // Frames 10 to 22 of 28 belong to the navigation and 8 to 28 to the rows: at 0.5, which is
    // frame 14, they have come 4/12 and 6/20 of their way.
    const float shown = LegendUtils::FrameRecalc(progress, 10, 22, kFrames);
    tableNavigation->borderMax.y = (shown - 1) * tableNavigation->designSize.y;
    navigationShadow->alpha = shown;
    table->SetProgressX(LegendUtils::FrameRecalc(progress, 8, kFrames, kFrames));
    if (Object().IsActive() != (progress != 0)) SetActive(progress != 0);
}

// The name of the table says more than "Date" where there is room for one of them.
void TableWithBar::UpdateTitles() {
    header->UpdateHeader();
    if (!header->Titles()) return;
    const auto& columns = header->Titles()->columns;
    columns[0]->SetActive(!isLow_);
    Interface::SpriteText& title = *bar->title;
    using enum Interface::SpriteText::HorizontalAlignment;
    title.horizontalAlignment = isLow_ ? Left : Center;
    title.borderMin.x = isLow_ ? room_.x : kButton;
    title.borderMax.x = isLow_ ? Size(true).x - columns[1]->borderMin.x : kButton;
    title.Restart();
}

void TableWithBar::Layout(const Control* parent) {
    // With a screen 780 wide and a parent 700 wide whose centre lies 40 to the right, at a scale
    // of 1, the borders become -80 and 0.
    const float middle = static_cast<float>(Engine::Global<Engine::Screen>().Width()) / 2;
    const float half = parent->Size().x / 2;
    borderMin.x = -(middle + parent->Position().x - half) / PixelScale();
    borderMax.x = -(middle - parent->Position().x - half) / PixelScale();
    Control::Layout(parent);
}

// All keeps clear of notches and corners; the screen may have been turned.
void TableWithBar::OnLayout() {
    const Engine::Insets insets = GetInterfaceSafeZoneInsets();
    const float notchLeft = insets.left / PixelScale(), notchRight = insets.right / PixelScale();
    const Engine::Vector2 size = Size(true);
    const bool isLow = size.y < kLow && size.x > 2 * size.y;
    const float left = isLow ? notchLeft + kButton : std::max(notchLeft, kSide);
    const float right = std::max(notchRight, kSide);
    const Engine::Vector2 room{left, size.x - left - right};
    bar->backButton->borderMin.x = notchLeft + kButtonInset;
    tableNavigation->designSize.y = bar->designSize.y + (isLow ? 0 : header->designSize.y);
    header->borderMin.y = isLow ? (bar->designSize.y - header->designSize.y) / 2 : 0;
    table->borderMax.y = tableNavigation->designSize.y;
    // Keeps a layout with unchanged room from throwing the rows away. OnPause empties room_, and
    // as left is at least 16, the next layout then gets past here.
    if ((room == room_ && isLow == isLow_) || !provider_) return;
    room_ = room;
    isLow_ = isLow;
    provider_->SetRoom(room.x, room.y, PixelScale());
    table->ResetContent();
    UpdateTitles();
}

}  // namespace Tovu::Quenvar::UI::Tables
