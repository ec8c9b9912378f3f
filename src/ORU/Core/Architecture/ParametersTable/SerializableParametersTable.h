// A copy of a table that can be kept in a file.
#pragma once

#include "ORU/Core/Architecture/ParametersTable/ParametersTable.h"
#include "runtime/storage/ObjectStream.h"

namespace varnholt::ORU::Core::Architecture::ParametersTable {

namespace DictionaryListConverter {

using runtime::Dictionary;

// Entry i of one list belongs to entry i of the other, so both lists are emptied first and then
// filled in the same pass.
template <class V>
void DictionaryToList(std::vector<std::string>& keys, std::vector<V>& values,
                      const Dictionary<std::string, V>& dictionary) {
    keys.clear();
    values.clear();
    for (const auto& [key, value] : dictionary) {
        keys.push_back(key);
        values.push_back(value);
    }
}

// The first of equal keys counts. Where there are fewer values than keys, the rest get 0, false or "".
template <class V>
void ListToDictionary(const std::vector<std::string>& keys, const std::vector<V>& values,
                      Dictionary<std::string, V>& dictionary) {
    // Entries from before must go first, or the Find below would take them for earlier duplicates
    // and keep their old values.
    dictionary.Clear();
    // Keys a, b, a with values 1, 2 give a=1 and b=2, as the third key is found already and
    // skipped. Keys a, b with the single value 1 give a=1 and b=V().
    for (size_t i = 0; i < keys.size(); ++i)
        if (!dictionary.Find(keys[i])) dictionary[keys[i]] = i < values.size() ? V(values[i]) : V();
}

// The values of those keys that the dictionary has.
template <class V>
void DictionaryToListWithKeysAtList(const std::vector<std::string>& keys, std::vector<V>& values,
                                    const Dictionary<std::string, V>& dictionary) {
    // A key that is absent leaves no gap, so index i matches the key list only if the dictionary
    // has all keys. For keys a, b, c without b, the value of c lands at index 1.
    values.clear();
    for (const std::string& key : keys)
        if (const V* value = dictionary.Find(key)) values.push_back(*value);
}

}  // namespace DictionaryListConverter

// Each type has its own dictionary, so one key can stand in several of them with unrelated values.
class SerializableParametersTable : public IParametersTableListableKeys {
public:
    runtime::Dictionary<std::string, int> intDictionary;
    runtime::Dictionary<std::string, float> floatDictionary;
    runtime::Dictionary<std::string, bool> boolDictionary;
    runtime::Dictionary<std::string, std::string> stringDictionary;

    SerializableParametersTable() = default;
    explicit SerializableParametersTable(const IParametersTableListableKeys& source);

    int GetInt(std::string_view key, int defaultValue) const override;
    float GetFloat(std::string_view key, float defaultValue) const override;
    bool GetBool(std::string_view key, bool defaultValue) const override;
    std::string GetString(std::string_view key, std::string_view defaultValue) const override;
    std::vector<std::string> GetIntKeys() const override;
    std::vector<std::string> GetFloatKeys() const override;
    std::vector<std::string> GetBoolKeys() const override;
    std::vector<std::string> GetStringKeys() const override;
};

}  // namespace varnholt::ORU::Core::Architecture::ParametersTable

// This specialisation must be seen before the stream is first used with the table, since C++ does
// not allow one to follow an implicit instantiation.
template <>
struct runtime::ObjectStream::Kept<
    varnholt::ORU::Core::Architecture::ParametersTable::SerializableParametersTable> {
    using Table = varnholt::ORU::Core::Architecture::ParametersTable::SerializableParametersTable;
    static constexpr bool kOfTheGame = true;
    static std::string Name();
    static Type Declared();
    static Value Save(const Table& table, Graph& graph);
    static void Load(const Value& value, Table& table, Graph& graph);
};
