#pragma once

#include <string>

#include "common/interface/control/Control.h"

// What the parts of a table's screen ask for. New controls are made below the given object.
namespace Tovu::Quenvar::UI::Tables {

class TableListItem;

class ITableProvider {
public:
    virtual ~ITableProvider() = default;
    virtual int ItemCount() const = 0;
    virtual float ItemSpace() const = 0;  // the height of a row
    virtual Interface::Control* CreateItem(Engine::SceneObject& list, int index) const = 0;
};

class ITableHeaderProvider {
public:
    virtual ~ITableHeaderProvider() = default;
    virtual TableListItem* CreateTableHeader(Engine::SceneObject& parent) const = 0;
};

class ITableBarProvider {
public:
    virtual ~ITableBarProvider() = default;
    virtual std::string TableTitle() const = 0;
};

}  // namespace Tovu::Quenvar::UI::Tables
