#include "ORU/Core/Architecture/ParametersTable/SerializableParametersTable.h"

namespace varnholt::ORU::Core::Architecture::ParametersTable {

using runtime::Dictionary;

template <class V>
static void FillDictionaryByOtherTable(Dictionary<std::string, V>& dictionary,
                                       const IParametersTableListableKeys& source) {
    for (const std::string& key : ParametersTableExtension::GetKeysOfType<V>(source))
        dictionary[key] = ParametersTableExtension::GetValueOfType(source, key, V());
}

SerializableParametersTable::SerializableParametersTable(const IParametersTableListableKeys& source) {
    FillDictionaryByOtherTable(intDictionary, source);
    FillDictionaryByOtherTable(floatDictionary, source);
    FillDictionaryByOtherTable(boolDictionary, source);
    FillDictionaryByOtherTable(stringDictionary, source);
}

template <class V>
static V Find(const Dictionary<std::string, V>& dictionary, std::string_view key, const V& defaultValue) {
    const V* found = dictionary.Find(std::string(key));
    return found ? *found : defaultValue;
}

template <class V>
static std::vector<std::string> KeysOf(const Dictionary<std::string, V>& dictionary) {
    std::vector<std::string> keys;
    for (const auto& [key, value] : dictionary) keys.push_back(key);
    return keys;
}

int SerializableParametersTable::GetInt(std::string_view key, int defaultValue) const {
    return Find(intDictionary, key, defaultValue);
}
float SerializableParametersTable::GetFloat(std::string_view key, float defaultValue) const {
    return Find(floatDictionary, key, defaultValue);
}
bool SerializableParametersTable::GetBool(std::string_view key, bool defaultValue) const {
    return Find(boolDictionary, key, defaultValue);
}
std::string SerializableParametersTable::GetString(std::string_view key,
                                                   std::string_view defaultValue) const {
    return Find(stringDictionary, key, std::string(defaultValue));
}
std::vector<std::string> SerializableParametersTable::GetIntKeys() const { return KeysOf(intDictionary); }
std::vector<std::string> SerializableParametersTable::GetFloatKeys() const { return KeysOf(floatDictionary); }
std::vector<std::string> SerializableParametersTable::GetBoolKeys() const { return KeysOf(boolDictionary); }
std::vector<std::string> SerializableParametersTable::GetStringKeys() const {
    return KeysOf(stringDictionary);
}

// In a file each dictionary also stands as two lists, and those are what counts when it is read.
struct KeptTable {
    std::vector<std::string> intKeys, floatKeys, boolKeys, stringKeys;
    std::vector<int> intValues;
    std::vector<float> floatValues;
    std::vector<bool> boolValues;
    std::vector<std::string> stringValues;
    Dictionary<std::string, int> intDictionary;
    Dictionary<std::string, float> floatDictionary;
    Dictionary<std::string, bool> boolDictionary;
    Dictionary<std::string, std::string> stringDictionary;
    STREAMED("ORU.Core.Architecture.ParametersTable.SerializableParametersTable", intKeys, floatKeys,
             boolKeys, stringKeys, intValues, floatValues, boolValues, stringValues, intDictionary,
             floatDictionary, boolDictionary, stringDictionary)
};

}  // namespace varnholt::ORU::Core::Architecture::ParametersTable

namespace runtime::ObjectStream {

using namespace varnholt::ORU::Core::Architecture::ParametersTable;
using KeptAsTable = Kept<SerializableParametersTable>;

std::string KeptAsTable::Name() { return Kept<KeptTable>::Name(); }
Type KeptAsTable::Declared() { return Kept<KeptTable>::Declared(); }

Value KeptAsTable::Save(const Table& table, Graph& graph) {
    KeptTable kept;
    kept.intDictionary = table.intDictionary;
    kept.floatDictionary = table.floatDictionary;
    kept.boolDictionary = table.boolDictionary;
    kept.stringDictionary = table.stringDictionary;
    DictionaryListConverter::DictionaryToList(kept.intKeys, kept.intValues, table.intDictionary);
    DictionaryListConverter::DictionaryToList(kept.floatKeys, kept.floatValues, table.floatDictionary);
    DictionaryListConverter::DictionaryToList(kept.boolKeys, kept.boolValues, table.boolDictionary);
    DictionaryListConverter::DictionaryToList(kept.stringKeys, kept.stringValues, table.stringDictionary);
    return Kept<KeptTable>::Save(kept, graph);
}

void KeptAsTable::Load(const Value& value, Table& table, Graph& graph) {
    KeptTable kept;
    Kept<KeptTable>::Load(value, kept, graph);
    DictionaryListConverter::ListToDictionary(kept.intKeys, kept.intValues, table.intDictionary);
    DictionaryListConverter::ListToDictionary(kept.floatKeys, kept.floatValues, table.floatDictionary);
    DictionaryListConverter::ListToDictionary(kept.boolKeys, kept.boolValues, table.boolDictionary);
    DictionaryListConverter::ListToDictionary(kept.stringKeys, kept.stringValues, table.stringDictionary);
}

}  // namespace runtime::ObjectStream
