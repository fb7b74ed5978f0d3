/*
 * Keeps the rows and the column layout of one table in step with its kind, the room on the screen,
 * the day and the place, and builds row and header objects from them on request.
 */
#include "app/tables/BaseTableProvider.h"

#include "app/tables/TableListItem.h"
#include "app/tables/TableTexts.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar::UI::Tables {

void BaseTableProvider::Configure(TableKind kind) {
    layout_.kind = kind;
    rows_ = MakeSkyDataProvider(kind);
    Fill();
}

void BaseTableProvider::Fill() {
    const double begin = rows_->JD1();
    rows_->Recalculate();
    // The layout is renewed before Refilled is raised, so that listeners already find the new
    // columns.
    Layout();  // early years are longer
    Refilled(rows_->JD1() == begin);
}

void BaseTableProvider::SetRoom(float left, float width, float pixelScale) {
    left_ = left;
    width_ = width;
    pixelScale_ = pixelScale;
    Layout();
}

void BaseTableProvider::Layout() {
    // The kind is carried over from the old layout, which is why Configure stores it there first.
    // Without rows or width the old layout stays.
    if (IsReady()) layout_ = LayoutTable(layout_.kind, left_, width_, pixelScale_);
}

void BaseTableProvider::ApplyTime(double startOfDay) {
    // The rows cover JD1 up to but not including JD2, so a day that starts exactly at JD2 refills
    // the table.
    if (rows_ && (startOfDay < rows_->JD1() || rows_->JD2() <= startOfDay)) Fill();
}

void BaseTableProvider::ApplyLocation() {
    if (rows_) Fill();
}

Interface::Control* BaseTableProvider::CreateItem(Engine::SceneObject& list, int index) const {
    if (!IsReady()) return nullptr;
    const TableRow row{index, rows_->GetData(index), rows_->GetEventType(index)};
    return list.Instantiate(MakeTableRow(layout_, row), "Item_" + std::to_string(index)).Get<TableListItem>();
}

TableListItem* BaseTableProvider::CreateTableHeader(Engine::SceneObject& parent) const {
    if (!IsReady()) return nullptr;
    return parent.Instantiate(MakeTableHeader(layout_), "Header").Get<TableListItem>();
}

std::string BaseTableProvider::TableTitle() const {
    return Tables::TableTitle(layout_.kind);
}

}  // namespace Tovu::Quenvar::UI::Tables
