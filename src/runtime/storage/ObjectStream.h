// The binary form in which records are kept. A record says in one line what it is called there and which of
// its members are kept:
//
//     struct MapData {
//         int playCount = 0, starEarned = 0;
//         STREAMED("Data.MapData", playCount, starEarned)
//     };
//     const std::string bytes = ObjectStream::Write(data);
//     data = ObjectStream::Read<MapData>(bytes);  // raises DataError if they are damaged or another record
//
// A member that an older file does not have keeps its first value.
// Members may be whole numbers, flags, floats, texts, lists (std::vector), arrays, dictionaries and other
// such records. Any of them may be std::optional where nothing must be told from something empty.
#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <variant>
#include <vector>

#include "runtime/base/Data.h"

#define STREAMED(name, ...)                                    \
    static constexpr std::string_view kStreamName = name;      \
    static constexpr std::string_view kMembers = #__VA_ARGS__; \
    auto Members() { return std::tie(__VA_ARGS__); }           \
    auto Members() const { return std::tie(__VA_ARGS__); }

namespace runtime {

// What is kept as a plain array; a std::vector is kept as a list.
template <class T>
struct Array : std::vector<T> {
    using std::vector<T>::vector;
};

// For a few dozen keys. They stay in the order in which they were added.
template <class K, class V>
class Dictionary {
public:
    const V* Find(const K& key) const {
        for (const auto& [k, value] : entries)
            if (k == key) return &value;
        return nullptr;
    }
    V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
    V& operator[](const K& key) {  // added if missing
        if (V* value = Find(key)) return *value;
        return entries.emplace_back(key, V()).second;
    }
    void Clear() { entries.clear(); }
    size_t Size() const { return entries.size(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }

private:
    std::vector<std::pair<K, V>> entries;
};

namespace ObjectStream {

// How a member, or the elements of an array, are declared.
struct Type {
    enum Kind : std::uint8_t {
        Plain,
        Text,
        Anything,
        SystemClass,
        GameClass,
        AnythingArray,
        TextArray,
        PlainArray
    };
    enum PlainKind : std::uint8_t { None, Flag = 1, Int = 8, Float = 11 };
    Kind kind = Anything;
    PlainKind plain = None;
    std::string name = {};  // of a class
};

struct Class {
    std::string name;
    bool ofTheGame = false;
    std::vector<std::pair<std::string, Type>> members;
    bool inPlace = false;  // its objects stand where they are used, not behind a reference
};

struct Object;
using Value = std::variant<std::monostate, int, bool, float, Object*>;

struct Object {
    enum Form { Missing, Text, Record, Array };
    Form form = Missing;
    std::string text;
    const Class* type = nullptr;  // of a record
    Type elements;                // of an array
    std::vector<Value> values;    // of both

    const Value* Find(std::string_view name) const;  // a record's member; none if there is no such
    const Value& Member(std::string_view name) const;
};

// The objects of one stream.
class Graph {
public:
    Graph() = default;
    explicit Graph(std::string_view bytes);
    std::string Write() const;

    Value root;

    Object* AddText(const std::string& text);
    Object* AddRecord(const Class& type);
    Object* AddArray(const Type& elements);

    // The object behind a value; raises DataError if it is none of that form.
    const Object& Get(const Value& value, Object::Form form);

private:
    friend class Reader;
    std::deque<Object> objects;
    std::deque<Class> classes;
    std::map<std::string, Object*, std::less<>> texts;
    size_t mayStillBeRead = 0;
};

// What is known of each type that can be kept: its name in the stream, how it is declared, how it is put into
// a graph and taken out again.
template <class T>
struct Kept;

// Of a class with type arguments, each of them named together with its library.
std::string GenericName(std::string_view name, std::initializer_list<std::pair<std::string, bool>> arguments);
template <class... T>
std::string GenericName(std::string_view name) {
    return GenericName(name, {{Kept<T>::Name(), Kept<T>::kOfTheGame}...});
}

template <class T, Type::PlainKind kind>
struct KeptPlain {
    static constexpr bool kOfTheGame = false;
    static Type Declared() { return {Type::Plain, kind}; }
    static Value Save(T value, Graph&) { return value; }
    static void Load(const Value& value, T& target, Graph&) {
        const T* held = std::get_if<T>(&value);
        if (!held) throw DataError("holds a value of another kind than " + Kept<T>::Name());
        target = *held;
    }
};
template <>
struct Kept<int> : KeptPlain<int, Type::Int> {
    static std::string Name() { return "System.Int32"; }
};
template <>
struct Kept<bool> : KeptPlain<bool, Type::Flag> {
    static std::string Name() { return "System.Boolean"; }
};
template <>
struct Kept<float> : KeptPlain<float, Type::Float> {
    static std::string Name() { return "System.Single"; }
};

template <>
struct Kept<std::string> {
    static constexpr bool kOfTheGame = false;
    static std::string Name() { return "System.String"; }
    static Type Declared() { return {Type::Text}; }
    static Value Save(const std::string& text, Graph& graph) { return graph.AddText(text); }
    static void Load(const Value& value, std::string& target, Graph& graph) {
        target = value.index() == 0 ? std::string() : graph.Get(value, Object::Text).text;
    }
};

template <class T>
struct Kept<std::optional<T>> : Kept<T> {
    static Value Save(const std::optional<T>& held, Graph& graph) {
        return held ? Kept<T>::Save(*held, graph) : Value();
    }
    static void Load(const Value& value, std::optional<T>& target, Graph& graph) {
        target.reset();
        if (value.index() != 0) Kept<T>::Load(value, target.emplace(), graph);
    }
};

template <class T>
Value SaveArray(const std::vector<T>& items, Graph& graph) {
    Object* array = graph.AddArray(Kept<T>::Declared());
    for (const T& item : items) array->values.push_back(Kept<T>::Save(item, graph));
    return array;
}
template <class T>
void LoadArray(const Value& value, std::vector<T>& target, Graph& graph, std::optional<int> size = {}) {
    const Object& array = graph.Get(value, Object::Array);
    const size_t count = size ? size_t(*size) : array.values.size();
    if (count > array.values.size()) throw DataError("holds a list that is longer than its items");
    for (size_t i = 0; i < count; ++i) {
        T item{};
        Kept<T>::Load(array.values[i], item, graph);
        target.push_back(std::move(item));
    }
}

template <class T>
struct Kept<Array<T>> {
    static constexpr bool kOfTheGame = Kept<T>::kOfTheGame;
    static std::string Name() { return std::string(Kept<T>::Name()).append("[]"); }
    static Type Declared() {
        const Type element = Kept<T>::Declared();
        if (element.kind == Type::Plain) return {Type::PlainArray, element.plain};
        if (element.kind == Type::Text) return {Type::TextArray};
        return {element.kind, Type::None, Name()};
    }
    static Value Save(const Array<T>& items, Graph& graph) { return SaveArray(items, graph); }
    static void Load(const Value& value, Array<T>& target, Graph& graph) {
        target.clear();
        if (value.index() != 0) LoadArray(value, target, graph);
    }
};

template <class T>
struct Kept<std::vector<T>> {
    static constexpr bool kOfTheGame = false;
    static std::string Name() { return GenericName<T>("List"); }
    static Type Declared() { return {Type::SystemClass, Type::None, Name()}; }
    static Value Save(const std::vector<T>& items, Graph& graph) {
        static const Class type{Name(),
                                false,
                                {{"_items", Kept<Array<T>>::Declared()},
                                 {"_size", Kept<int>::Declared()},
                                 {"_version", Kept<int>::Declared()}}};
        Object* list = graph.AddRecord(type);
        list->values = {SaveArray(items, graph), int(items.size()), 0};
        return list;
    }
    static void Load(const Value& value, std::vector<T>& target, Graph& graph) {
        target.clear();
        if (value.index() == 0) return;
        const Object& list = graph.Get(value, Object::Record);
        int size = 0;
        Kept<int>::Load(list.Member("_size"), size, graph);
        LoadArray(list.Member("_items"), target, graph, size);
    }
};

template <class K, class V>
struct Kept<Dictionary<K, V>> {
    static constexpr bool kOfTheGame = false;
    static std::string Name() { return GenericName<K, V>("Dictionary"); }
    static Type Declared() { return {Type::SystemClass, Type::None, Name()}; }

    static Value Save(const Dictionary<K, V>& entries, Graph& graph) {
        static const Class comparer{GenericName<K>("GenericEqualityComparer"), false, {}};
        static const Class pair{GenericName<K, V>("KeyValuePair"),
                                false,
                                {{"key", Kept<K>::Declared()}, {"value", Kept<V>::Declared()}},
                                true};
        static const Type pairs{Type::SystemClass, Type::None, pair.name + "[]"};
        static const Class filled = Described(comparer, pairs), empty = Described(comparer, {});

        const int size = int(entries.Size());
        Object* dictionary = graph.AddRecord(size > 0 ? filled : empty);
        dictionary->values = {0, graph.AddRecord(comparer), size, {}};
        if (size == 0) return dictionary;
        Object* array = graph.AddArray({Type::SystemClass, Type::None, pair.name});
        dictionary->values[3] = array;
        for (const auto& [key, value] : entries) {
            Object* entry = graph.AddRecord(pair);
            entry->values = {Kept<K>::Save(key, graph), Kept<V>::Save(value, graph)};
            array->values.push_back(entry);
        }
        return dictionary;
    }
    static void Load(const Value& value, Dictionary<K, V>& target, Graph& graph) {
        target.Clear();
        if (value.index() == 0) return;
        const Value& pairs = graph.Get(value, Object::Record).Member("KeyValuePairs");
        if (pairs.index() == 0) return;
        for (const Value& pair : graph.Get(pairs, Object::Array).values) {
            const Object& entry = graph.Get(pair, Object::Record);
            K key{};
            Kept<K>::Load(entry.Member("key"), key, graph);
            if (target.Find(key)) throw DataError("holds a dictionary with the same key twice");
            Kept<V>::Load(entry.Member("value"), target[key], graph);
        }
    }

private:
    static Class Described(const Class& comparer, const Type& pairs) {
        return {Name(),
                false,
                {{"Version", Kept<int>::Declared()},
                 {"Comparer", {Type::SystemClass, Type::None, comparer.name}},
                 {"HashSize", Kept<int>::Declared()},
                 {"KeyValuePairs", pairs}}};
    }
};

// The next of "first, second, third"; what is left stays in `names`.
std::string_view NextName(std::string_view& names);

template <class T>
requires requires { T::kStreamName; }
struct Kept<T> {
    static constexpr bool kOfTheGame = true;
    static std::string Name() { return std::string(T::kStreamName); }
    static Type Declared() { return {Type::GameClass, Type::None, Name()}; }

    static Value Save(const T& record, Graph& graph) {
        static const Class type = Described();
        Object* object = graph.AddRecord(type);
        std::apply([&](const auto&... member) { (object->values.push_back(SaveMember(member, graph)), ...); },
                   record.Members());
        return object;
    }
    static void Load(const Value& value, T& target, Graph& graph) {
        const Object& object = graph.Get(value, Object::Record);
        if (object.type->name != T::kStreamName)
            throw DataError("holds a " + object.type->name + " in place of a " + Name());
        // An older version may lack members, a newer one have more. Where both is so, a name is damaged.
        std::string_view names = T::kMembers;
        size_t found = 0;
        std::apply(
            [&](auto&... member) { (LoadMember(object.Find(NextName(names)), member, graph, found), ...); },
            target.Members());
        if (found < std::tuple_size_v<decltype(target.Members())> && found < object.values.size())
            throw DataError("holds a " + Name() + " with members of other names");
    }

private:
    template <class M>
    static Value SaveMember(const M& member, Graph& graph) {
        return Kept<M>::Save(member, graph);
    }
    template <class M>
    static void LoadMember(const Value* value, M& member, Graph& graph, size_t& found) {
        if (!value) return;
        Kept<M>::Load(*value, member, graph);
        ++found;
    }
    template <class M>
    static Type DeclaredMember(const M&) {
        return Kept<M>::Declared();
    }

    static Class Described() {
        Class type{Name(), true, {}};
        std::string_view names = T::kMembers;
        const T any{};
        std::apply(
            [&](const auto&... member) {
                (type.members.emplace_back(NextName(names), DeclaredMember(member)), ...);
            },
            any.Members());
        return type;
    }
};

template <class T>
std::string Write(const T& record) {
    Graph graph;
    graph.root = Kept<T>::Save(record, graph);
    return graph.Write();
}

template <class T>
T Read(std::string_view bytes) {
    Graph graph(bytes);
    T record{};
    Kept<T>::Load(graph.root, record, graph);
    return record;
}

}  // namespace ObjectStream
}  // namespace runtime
