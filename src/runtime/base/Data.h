// Authored data as the game reads it: JSON with comments, members in the order of the file.
// A member that stands twice is an error, since one of the two would be lost.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace runtime {

class DataError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

struct Data {
    enum class Kind { None, Flag, Number, Text, List, Record };

    Kind kind = Kind::None;
    bool flag = false;
    double number = 0;
    std::string text;
    std::vector<std::string> names;  // of a record's items
    std::vector<Data> items;

    Data() = default;
    Data(double number) : kind(Kind::Number), number(number) {}
    Data(std::string text) : kind(Kind::Text), text(std::move(text)) {}
    static Data Record() {
        Data data;
        data.kind = Kind::Record;
        return data;
    }

    bool IsNone() const { return kind == Kind::None; }
    bool IsFlag() const { return kind == Kind::Flag; }
    bool IsNumber() const { return kind == Kind::Number; }
    bool IsText() const { return kind == Kind::Text; }
    bool IsList() const { return kind == Kind::List; }
    bool IsRecord() const { return kind == Kind::Record; }

    const Data* Find(std::string_view name) const;  // none if this is no record or has no such member
    Data* Find(std::string_view name) { return const_cast<Data*>(std::as_const(*this).Find(name)); }
    Data& Member(std::string_view name);  // added if missing
    void Remove(std::string_view name);

    // As a person would write it, for messages.
    std::string ToText() const;

    // `source` names the text in errors, for example "Towers/tower_0_0.json".
    static Data Parse(std::string_view text, std::string_view source);
};

}  // namespace runtime
