#include "app/tables/TableWithBar.h"

#include <algorithm>

#include "app/legend/LegendUtils.h"
#include "common/foundation/device/SafeZones.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Quenvar::UI::Tables {
namespace {

constexpr float kSide = 16;
constexpr int kFrames = 28;  // of the whole way in

}  // namespace

void TableList::Layout(const Control* parent) {
    const float hidden = 1 - MathLib::ProgressCurveValue(progressX_, MathLib::Curve::InOutCubic);
    const float width = parent->Size(true).x;
    borderMin.x = WholePixel(hidden * width);
    borderMax.x = -borderMin.x;
    Control::Layout(parent);
}

void TableBar::OnCreate() {
    shareButton->OnButtonClick.Add([](Interface::Button&) { Engine::Log::Info("ShareTable"); });
}

void TableHeader::UpdateHeader() {
    if (currentHeader_) currentHeader_->Object().Destroy();
    currentHeader_ = provider->CreateTableHeader(Object());
}

void TableWithBar::SetProvider(BaseTableProvider& provider) {
    provider_ = &provider;
    table->provider = &provider;
    bar->provider = &provider;
    header->provider = &provider;
    provider.OnConfigured.Add([this] {
        ResetContent();
        bar->ResetContent();
        header->UpdateHeader();
    });
}

void TableWithBar::UpdateBorders(float maxBorder, float minBorder) {
    borderMax.y = maxBorder;
    borderMin.y = minBorder;
    table->borderMax.y = tableNavigation->designSize.y;
}

void TableWithBar::ResetContent() {
    table->ResetContent();
    table->ScrollToItem(0, provider_->NearestRow(), false);
}

void TableWithBar::SetXProgress(float progress) {
    const float shown = LegendUtils::FrameRecalc(progress, 10, 22, kFrames);
    tableNavigation->borderMax.y = (shown - 1) * tableNavigation->designSize.y;
    navigationShadow->alpha = shown;
    table->SetProgressX(LegendUtils::FrameRecalc(progress, 8, kFrames, kFrames));
    if (Object().IsActive() != (progress != 0)) SetActive(progress != 0);
}

// The columns keep clear of notches and corners; the screen may have been turned.
void TableWithBar::OnLayout() {
    const Engine::Insets insets = GetInterfaceSafeZoneInsets();
    const float left = std::max(kSide, insets.left / PixelScale());
    const float right = std::max(kSide, insets.right / PixelScale());
    const Engine::Vector2 room{left, Size(true).x - left - right};
    if (room == room_ || !provider_) return;
    room_ = room;
    provider_->SetRoom(room.x, room.y, PixelScale());
    table->ResetContent();
    header->UpdateHeader();
}

}  // namespace Tovu::Quenvar::UI::Tables
