#pragma once

#include <memory>

#include "app/tables/ISkyDataProvider.h"
#include "app/tables/ITableProvider.h"
#include "app/tables/TableLayout.h"
#include "engine/base/Event.h"

namespace Tovu::Quenvar::UI::Tables {

// The table of one layer at a time, for the screen that shows it: where its columns stand, and its rows as they are
// needed. Before the first Configure it is empty.
class BaseTableProvider : public ITableProvider, public ITableHeaderProvider, public ITableBarProvider {
public:
    // All rows are new ones, of the same days or of others, and the columns may stand elsewhere.
    Engine::Event<bool> Refilled;

    void Configure(TableKind kind);
    // The room for the columns, from one edge to the other, in design points. Rows that exist stay as they are.
    void SetRoom(float left, float width, float pixelScale);

    // Another day or place is shown.
    void ApplyTime(double startOfDay);
    void ApplyLocation();

    int NearestRow() const { return rows_ ? rows_->NearestRow() : 0; }
    int ItemCount() const override { return rows_ ? rows_->Count() : 0; }
    float ItemSpace() const override { return rows_ ? layout_.RowHeight() : 0; }
    Interface::Control* CreateItem(Engine::SceneObject& list, int index) const override;
    TableListItem* CreateTableHeader(Engine::SceneObject& parent) const override;
    std::string TableTitle() const override;

private:
    bool IsReady() const { return rows_ && width_ > 0; }
    void Fill();
    void Layout();

    std::unique_ptr<ISkyDataProvider> rows_;
    TableLayout layout_;
    float left_ = 0;
    float width_ = 0;  // 0 before the screen was laid out
    float pixelScale_ = 1;
};

}  // namespace Tovu::Quenvar::UI::Tables
