// Authored data as the game reads it: JSON with comments, members in the order of the file.
// A member that stands twice is an error, since one of the two would be lost.
// What the game itself keeps as JSON is put together and written here, too:
//
//     Data player = Data::Record();
//     player.Member("name") = "Wren";
//     player.Member("premium") = true;
//     player.ToJson();  // {"name":"Wren","premium":true}
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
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
    template <class T>
    requires std::is_arithmetic_v<T> Data(T value) {
        if constexpr (std::is_same_v<T, bool>) {
            kind = Kind::Flag;
            flag = value;
        } else {
            kind = Kind::Number;
            number = double(value);
        }
    }
    Data(std::string text) : kind(Kind::Text), text(std::move(text)) {}
    Data(const char* text) : Data(std::string(text)) {}
    static Data Record() { return Empty(Kind::Record); }
    static Data List() { return Empty(Kind::List); }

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

    // On one line. Whole numbers up to 2^53 stay whole.
    std::string ToJson() const;
    // For messages: as JSON, but lists and records are only named.
    std::string ToText() const;

    // `source` names the text in errors, for example "Towers/tower_0_0.json".
    static Data Parse(std::string_view text, std::string_view source);

private:
    static Data Empty(Kind kind) {
        Data data;
        data.kind = kind;
        return data;
    }
};

}  // namespace runtime
