/*
 * Turns JSON text into a tree of Data and back. Parse lets the JSON library report each value to
 * Parser, which puts it straight into the innermost open list or record; what goes wrong on the
 * way is raised as DataError. JsonOf walks the tree the other way for ToJson. In a finished record
 * `names` and `items` run in parallel, so whatever changes one must change the other.
 */
#include "runtime/base/Data.h"

#include <cmath>
#include <cstdint>
#include <nlohmann/json.hpp>
#include <utility>

namespace runtime {

const Data* Data::Find(std::string_view name) const {
    for (size_t i = 0; i < names.size(); ++i)
        if (names[i] == name) return &items[i];
    return nullptr;
}

// Anything but a record is replaced by an empty one, and its old value is lost. The reference
// holds only until the next member is added or removed, as `items` may move.
Data& Data::Member(std::string_view name) {
    if (Data* found = Find(name)) return *found;
    if (!IsRecord()) *this = Record();
    names.emplace_back(name);
    return items.emplace_back();
}

void Data::Remove(std::string_view name) {
    for (size_t i = 0; i < names.size(); ++i) {
        if (names[i] != name) continue;
        names.erase(names.begin() + long(i));
        items.erase(items.begin() + long(i));
        return;
    }
}

static nlohmann::ordered_json JsonOf(const Data& data) {
    using Json = nlohmann::ordered_json;
    constexpr double kMostWhole = 1ll << 53;
    switch (data.kind) {
        case Data::Kind::None:
            return {};
        case Data::Kind::Flag:
            return data.flag;
        case Data::Kind::Number:
            // Whole numbers go out as integers, 3 and not 3.0. The limit also keeps the cast in
            // range: 1e300 is whole, but stays a double.
            if (data.number == std::floor(data.number) && std::abs(data.number) <= kMostWhole)
                return std::int64_t(data.number);
            return data.number;
        case Data::Kind::Text:
            return data.text;
        case Data::Kind::List: {
            Json list = Json::array();
            for (const Data& item : data.items) list.push_back(JsonOf(item));
            return list;
        }
        case Data::Kind::Record: {
            Json record = Json::object();
            for (size_t i = 0; i < data.items.size(); ++i) record[data.names[i]] = JsonOf(data.items[i]);
            return record;
        }
    }
    return {};
}

std::string Data::ToJson() const {
    // Text that is no valid UTF-8 gets replacement characters here, where the library would
    // otherwise throw.
    return JsonOf(*this).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

std::string Data::ToText() const { return IsList() ? "a list" : IsRecord() ? "a record" : ToJson(); }

namespace {

// Builds the tree while the parser reads, and sees members that stand twice.
class Parser : public nlohmann::json_sax<nlohmann::json> {
public:
    Parser(Data& root, std::string_view source) : source(source) { open.push_back(&root); }

    bool null() override { return Put({}); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(number_integer_t value) override { return Put(value); }
    bool number_unsigned(number_unsigned_t value) override { return Put(value); }
    bool number_float(number_float_t value, const string_t&) override { return Put(value); }
    bool string(string_t& value) override { return Put(std::move(value)); }
    bool binary(binary_t&) override { return false; }

    bool start_object(size_t) override { return Open(Data::Kind::Record); }
    bool start_array(size_t) override { return Open(Data::Kind::List); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool key(string_t& name) override {
        if (open.back()->Find(name))
            throw DataError(std::string(source) + ": \"" + name + "\" stands twice in one record");
        // The name comes first and Place adds its item with the value, so in between `names` is
        // one longer.
        open.back()->names.push_back(std::move(name));
        return true;
    }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& error) override {
        std::string what =
            error.what();  // "[json.exception.parse_error.101] parse error at line 3, column 7: ..."
        if (const size_t at = what.find("] "); at != std::string::npos) what.erase(0, at + 2);
        throw DataError(std::string(source) + ": " + what);
    }

private:
    // The root takes the first value; afterwards `open` holds the lists and records around the next one.
    Data& Place() {
        Data& parent = *open.back();
        return parent.IsList() || parent.IsRecord() ? parent.items.emplace_back() : parent;
    }
    bool Put(Data value) {
        Place() = std::move(value);
        return true;
    }
    bool Open(Data::Kind kind) {
        constexpr size_t kDeepest = 100;  // whoever walks through the tree calls himself for each step down
        // `open` holds the root from the start, so 100 levels pass and the 101st raises the error.
        if (open.size() > kDeepest) throw DataError(std::string(source) + ": too many lists in one another");
        Data& place = Place();
        place.kind = kind;
        open.push_back(&place);
        return true;
    }
    bool Close() {
        open.pop_back();
        return true;
    }

    std::string_view source;
    // These pointers into `items` stay valid because only the innermost list or record grows; the
    // ones around it get no new item until it is closed.
    std::vector<Data*> open;
};

}  // namespace

Data Data::Parse(std::string_view text, std::string_view source) {
    Data root;
    Parser parser(root, source);
    // The last two arguments forbid anything after the first value and skip comments. The result
    // can be ignored, since parse_error throws.
    nlohmann::json::sax_parse(text, &parser, nlohmann::json::input_format_t::json, true, true);
    return root;
}

}  // namespace runtime
