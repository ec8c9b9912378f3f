// A table may have several rows for one thing: then the last one counts. None: it has no such row.
#pragma once

#include <algorithm>
#include <vector>

namespace varnholt {

template <class Row, class Test>
const Row* LastRow(const std::vector<Row>& rows, Test isWanted) {
    const auto found = std::find_if(rows.rbegin(), rows.rend(), isWanted);
    return found == rows.rend() ? nullptr : &*found;
}
template <class Row, class Field, class Value>
const Row* LastRow(const std::vector<Row>& rows, Field Row::*field, const Value& value) {
    return LastRow(rows, [&](const Row& row) { return row.*field == value; });
}

}  // namespace varnholt
