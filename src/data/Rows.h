// How the tables' stores keep their rows: by position, from 0 without gaps. A row out of order raises
// std::out_of_range, which the reader of the table turns into a message with file and line.
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

namespace varnholt {

template <class Row>
using Levels = std::vector<std::vector<Row>>;  // [id][level]

template <class Row>
const Row* Find(const std::vector<Row>& rows, int position) {
    return position >= 0 && position < int(rows.size()) ? &rows[size_t(position)] : nullptr;
}
template <class Row>
const Row* Find(const Levels<Row>& rows, int id, int level) {
    const std::vector<Row>* levels = Find(rows, id);
    return levels ? Find(*levels, level) : nullptr;
}

// What a lookup answers for a row that is not there: one with every number 0 and every text empty.
template <class Row>
const Row& OrEmpty(const Row* row) {
    static const Row kEmpty{};
    return row ? *row : kEmpty;
}

// For lookups whose callers must know that the row exists.
template <class Row>
const Row& Get(const std::vector<Row>& rows, int position) {
    if (const Row* row = Find(rows, position)) return *row;
    throw std::out_of_range("there is no row " + std::to_string(position) + " among " +
                            std::to_string(rows.size()));
}

// The row and those behind it move up.
template <class Row>
void Insert(std::vector<Row>& rows, int position, Row row) {
    if (position < 0 || position > int(rows.size()))
        throw std::out_of_range("number " + std::to_string(position) + " comes before its turn, after " +
                                std::to_string(rows.size()) + " rows");
    rows.insert(rows.begin() + position, std::move(row));
}

// A new id starts its own list, with level 0.
template <class Row>
void Insert(Levels<Row>& rows, int id, int level, Row row) {
    if (id >= 0 && id < int(rows.size())) return Insert(rows[size_t(id)], level, std::move(row));
    std::vector<Row> first;
    Insert(first, level, std::move(row));
    Insert(rows, id, std::move(first));
}

// As Insert, but a row takes the place of an earlier one of its id and level.
template <class Row>
void Put(Levels<Row>& rows, int id, int level, Row row) {
    if (Find(rows, id, level))
        rows[size_t(id)][size_t(level)] = std::move(row);
    else
        Insert(rows, id, level, std::move(row));
}

}  // namespace varnholt
