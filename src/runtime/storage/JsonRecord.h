// Plain records as JSON: one member for each field, under the field's name.
//
//     struct Guest {
//         std::string name;
//         int chairs = 1;
//         JSON_RECORD(name, chairs)
//     };
//     const Data data = ToData(guest);        // {"name":"Wren","chairs":1}
//     guest = FromData<Guest>(data, "Wren");  // raises DataError where a value doesn't fit; the text tells where
//
// What the data lack keeps its first value, and members that no field asks for are passed over.
// Fields may be numbers, flags, texts, lists, dictionaries by text, and other such records.
#pragma once

#include <algorithm>
#include <limits>

#include "runtime/storage/ObjectStream.h"

#define JSON_RECORD(...)                                       \
    static constexpr std::string_view kMembers = #__VA_ARGS__; \
    auto Members() { return std::tie(__VA_ARGS__); }           \
    auto Members() const { return std::tie(__VA_ARGS__); }

namespace runtime {

namespace json_record {

template <class T>
concept Record = requires {
    T::kMembers;
};

inline Data Write(bool value) { return value; }
inline Data Write(const std::string& value) { return value; }
template <class T>
requires std::is_arithmetic_v<T> Data Write(T value) { return value; }
template <class T>
Data Write(const std::vector<T>& values);
template <class T>
Data Write(const Dictionary<std::string, T>& values);
template <Record T>
Data Write(const T& record) {
    Data data = Data::Record();
    std::string_view names = T::kMembers;
    std::apply(
        [&](const auto&... member) { ((data.Member(ObjectStream::NextName(names)) = Write(member)), ...); },
        record.Members());
    return data;
}
template <class T>
Data Write(const std::vector<T>& values) {
    Data data = Data::List();
    for (const T& value : values) data.items.push_back(Write(value));
    return data;
}
template <class T>
Data Write(const Dictionary<std::string, T>& values) {
    Data data = Data::Record();
    for (const auto& [key, value] : values) data.Member(key) = Write(value);
    return data;
}

inline void Expect(bool fits, const Data& data, std::string_view what) {
    if (!fits) throw DataError("expected " + std::string(what) + ", found " + data.ToText());
}

inline void Read(const Data& data, bool& value) {
    Expect(data.IsFlag(), data, "true or false");
    value = data.flag;
}
inline void Read(const Data& data, std::string& value) {
    Expect(data.IsText(), data, "a text");
    value = data.text;
}
template <class T>
requires std::is_arithmetic_v<T>
void Read(const Data& data, T& value) {
    Expect(data.IsNumber(), data, "a number");
    if constexpr (std::is_integral_v<T>) {
        constexpr double kExact = 9007199254740992;  // more than that a number can't hold to the last digit
        constexpr double kMost = double(std::numeric_limits<T>::max());
        Expect(data.number == double(std::int64_t(std::clamp(data.number, -kExact, kExact))) &&
                   data.number >= -kMost - 1 && data.number <= kMost,
               data, "a whole number");
    }
    value = T(data.number);
}
template <class T>
void Read(const Data& data, std::vector<T>& values);
template <class T>
void Read(const Data& data, Dictionary<std::string, T>& values);
template <Record T>
void Read(const Data& data, T& record) {
    Expect(data.IsRecord(), data, "a record");
    std::string_view names = T::kMembers;
    const auto readMember = [&](auto& member) {
        const Data* found = data.Find(ObjectStream::NextName(names));
        if (found && !found->IsNone()) Read(*found, member);
    };
    std::apply([&](auto&... member) { (readMember(member), ...); }, record.Members());
}
template <class T>
void Read(const Data& data, std::vector<T>& values) {
    Expect(data.IsList(), data, "a list");
    values.clear();
    for (const Data& item : data.items) {
        T value{};
        Read(item, value);
        values.push_back(std::move(value));
    }
}
template <class T>
void Read(const Data& data, Dictionary<std::string, T>& values) {
    Expect(data.IsRecord(), data, "a record");
    values.Clear();
    for (size_t i = 0; i < data.items.size(); ++i) Read(data.items[i], values[data.names[i]]);
}

}  // namespace json_record

template <class T>
Data ToData(const T& value) {
    return json_record::Write(value);
}

template <class T>
T FromData(const Data& data, std::string_view source) {
    T value{};
    try {
        json_record::Read(data, value);
    } catch (const DataError& error) {
        throw DataError(std::string(source) + ": " + error.what());
    }
    return value;
}

// Takes out of the data what a T couldn't take over, so that the rest can be read.
template <json_record::Record T>
void RemoveMisfits(Data& data) {
    if (!data.IsRecord()) data = Data::Record();
    T value{};
    std::string_view names = T::kMembers;
    const auto check = [&](auto& member) {
        const std::string_view name = ObjectStream::NextName(names);
        const Data* found = data.Find(name);
        try {
            if (found && !found->IsNone()) json_record::Read(*found, member);
        } catch (const DataError&) {
            data.Remove(name);
        }
    };
    std::apply([&](auto&... member) { (check(member), ...); }, value.Members());
}

}  // namespace runtime
