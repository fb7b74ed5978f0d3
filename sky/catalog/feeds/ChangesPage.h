#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string>

#include "common/foundation/basics/Json.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Sky {

// One page of what a server has changed since a cursor.
template <class Changes>
struct ChangesPage {
    int TotalCount = 0;
    int Offset = 0;
    std::string FeedCursor;  // the end of this page; empty when there was nothing new
    Changes Content;         // a map from what was changed to its new record, or to nothing when it was removed

    bool HasMoreBehind() const { return static_cast<long long>(Offset) + std::ssize(Content) < TotalCount; }
};

// read(changes, node, isRemoved) takes one change in. Nothing for what is no page.
template <class Changes, class Read>
std::optional<ChangesPage<Changes>> ParsePage(const Json& node, Read read) {
    using JsonHelper::Member;
    const auto total = JsonHelper::ParseInt(Member(node, "totalCount"));
    const auto offset = JsonHelper::ParseInt(Member(node, "offset"));
    const auto& edges = Member(node, "edges");
    if (!total || !offset || !edges.is_array()) return std::nullopt;
    ChangesPage<Changes> page{*total, *offset};
    for (const auto& edge : edges) read(page.Content, Member(edge, "node"), Member(edge, "removed") == true);
    if (!edges.empty()) page.FeedCursor = JsonHelper::ParseString(Member(edges.back(), "cursor")).value_or("");
    return page;
}

}  // namespace Tovu::Sky
