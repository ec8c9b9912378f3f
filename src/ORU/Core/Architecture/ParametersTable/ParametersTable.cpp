#include "ORU/Core/Architecture/ParametersTable/ParametersTable.h"

#include <stdexcept>

namespace varnholt::ORU::Core::Architecture::ParametersTable {

using enum PrimitiveValueType;

[[noreturn]] static void FailForType() { throw std::invalid_argument("there is no such type of parameter"); }

PrimitiveValue ParametersTableExtension::GetValueOfType(const IParametersTable& table, std::string_view key,
                                                        PrimitiveValueType type,
                                                        const PrimitiveValue& defaultValue) {
    switch (type) {
        case Integer:
            return table.GetInt(key, std::get<int>(defaultValue));
        case Float:
            return table.GetFloat(key, std::get<float>(defaultValue));
        case Bool:
            return table.GetBool(key, std::get<bool>(defaultValue));
        case String:
            return table.GetString(key, std::get<std::string>(defaultValue));
    }
    FailForType();
}

std::vector<std::string> ParametersTableExtension::GetKeysOfType(const IParametersTableListableKeys& table,
                                                                 PrimitiveValueType type) {
    switch (type) {
        case Integer:
            return table.GetIntKeys();
        case Float:
            return table.GetFloatKeys();
        case Bool:
            return table.GetBoolKeys();
        case String:
            return table.GetStringKeys();
    }
    FailForType();
}

void ParametersTableExtension::CopyFromOtherTable(IParametersTableSetable& destination,
                                                  const IParametersTableListableKeys& source) {
    for (const std::string& key : source.GetBoolKeys()) destination.SetBool(key, source.GetBool(key, false));
    for (const std::string& key : source.GetIntKeys()) destination.SetInt(key, source.GetInt(key, 0));
    for (const std::string& key : source.GetFloatKeys()) destination.SetFloat(key, source.GetFloat(key, 0));
    for (const std::string& key : source.GetStringKeys())
        destination.SetString(key, source.GetString(key, ""));
}

void ParametersTableHelper::CopyValue(const ParameterSetter& source, ParameterSetter& destination) {
    switch (source.primeValueType) {
        case Integer:
            destination.intValue = source.intValue;
            break;
        case Float:
            destination.floatValue = source.floatValue;
            break;
        case Bool:
            destination.boolValue = source.boolValue;
            break;
        case String:
            destination.stringValue = source.stringValue;
            break;
    }
}

bool ParametersTableHelper::SettersHaveSameValue(const ParameterSetter& a, const ParameterSetter& b) {
    if (a.primeValueType != b.primeValueType) return false;
    switch (a.primeValueType) {
        case Integer:
            return a.intValue == b.intValue;
        case Float:
            return a.floatValue == b.floatValue;
        case Bool:
            return a.boolValue == b.boolValue;
        case String:
            return a.stringValue == b.stringValue;
    }
    FailForType();
}

bool ParametersTableHelper::IdenticalSetter(const ParameterSetter& a, const ParameterSetter& b) {
    return IndenticalKeys(a.key, b.key) && a.primeValueType == b.primeValueType;
}

static std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view kBlanks = " \t\r\n\v\f";
    const size_t first = text.find_first_not_of(kBlanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(kBlanks) + 1 - first);
}

bool ParametersTableHelper::IndenticalKeys(std::string_view a, std::string_view b) {
    return Trimmed(a) == Trimmed(b);
}

// --- the component ---

const ParameterSetter* EditorParametersTable::FindParameter(std::string_view key,
                                                            PrimitiveValueType type) const {
    for (const ParameterSetter& setter : parameterSetters)
        if (setter.key == key && setter.primeValueType == type) return &setter;
    return nullptr;
}
ParameterSetter* EditorParametersTable::FindParameter(std::string_view key, PrimitiveValueType type) {
    return const_cast<ParameterSetter*>(std::as_const(*this).FindParameter(key, type));
}

int EditorParametersTable::GetInt(std::string_view key, int defaultValue) const {
    const ParameterSetter* found = FindParameter(key, Integer);
    return found ? found->intValue : defaultValue;
}
float EditorParametersTable::GetFloat(std::string_view key, float defaultValue) const {
    const ParameterSetter* found = FindParameter(key, Float);
    return found ? found->floatValue : defaultValue;
}
bool EditorParametersTable::GetBool(std::string_view key, bool defaultValue) const {
    const ParameterSetter* found = FindParameter(key, Bool);
    return found ? found->boolValue : defaultValue;
}
std::string EditorParametersTable::GetString(std::string_view key, std::string_view defaultValue) const {
    const ParameterSetter* found = FindParameter(key, String);
    return found ? found->stringValue : std::string(defaultValue);
}

std::vector<std::string> EditorParametersTable::KeysOf(PrimitiveValueType type) const {
    std::vector<std::string> keys;
    for (const ParameterSetter& setter : parameterSetters)
        if (setter.primeValueType == type) keys.push_back(setter.key);
    return keys;
}
std::vector<std::string> EditorParametersTable::GetIntKeys() const { return KeysOf(Integer); }
std::vector<std::string> EditorParametersTable::GetFloatKeys() const { return KeysOf(Float); }
std::vector<std::string> EditorParametersTable::GetBoolKeys() const { return KeysOf(Bool); }
std::vector<std::string> EditorParametersTable::GetStringKeys() const { return KeysOf(String); }

ParameterSetter& EditorParametersTable::FindOrAdd(std::string_view key, PrimitiveValueType type) {
    if (ParameterSetter* found = FindParameter(key, type)) return *found;
    ParameterSetter& added = parameterSetters.emplace_back();
    added.key = key;
    added.primeValueType = type;
    return added;
}
void EditorParametersTable::SetInt(std::string_view key, int value) {
    FindOrAdd(key, Integer).intValue = value;
}
void EditorParametersTable::SetFloat(std::string_view key, float value) {
    FindOrAdd(key, Float).floatValue = value;
}
void EditorParametersTable::SetBool(std::string_view key, bool value) {
    FindOrAdd(key, Bool).boolValue = value;
}
void EditorParametersTable::SetString(std::string_view key, std::string_view value) {
    FindOrAdd(key, String).stringValue = value;
}

void EditorParametersTable::DispatchChangeEvent() {
    if (dispatchEventOnChange) DispatchChangeEvent(dispatchEventToChildren, dispatchEventToInActiveChildren);
}

void EditorParametersTable::DispatchChangeEvent(bool toChildren, bool toInactiveChildren) {
    std::vector<IParametersTableChangeListener*> listeners;
    if (toChildren)
        listeners = GetComponentsInChildren<IParametersTableChangeListener>(toInactiveChildren);
    else
        for (Component* component : object().Components())
            if (auto* listener = dynamic_cast<IParametersTableChangeListener*>(component))
                listeners.push_back(listener);
    for (IParametersTableChangeListener* listener : listeners) listener->OnParametersTableChanged(*this);
}

// --- descriptions ---

template <class T>
const std::vector<std::unique_ptr<runtime::Field>>& ParameterGetter<T>::DescribedFields() {
    struct Names : runtime::RecordDescription<ParameterGetter> {
        Names() {
            this->Field("key", &ParameterGetter::key);
            this->Field("useKey", &ParameterGetter::useKey);
            this->Field("value", &ParameterGetter::value);
            this->Field("defaultValue", &ParameterGetter::defaultValue);
        }
    };
    static const Names description;
    return description.fields;
}
template class ParameterGetter<int>;
template class ParameterGetter<float>;
template class ParameterGetter<bool>;
template class ParameterGetter<std::string>;

RECORD(ParameterSetter) {
    FIELDS(key, intValue, floatValue, boolValue, stringValue, primeValueType, minIntValue, maxIntValue,
           minFloatValue, maxFloatValue);
}
COMPONENT(EditorParametersTable) {
    FIELDS(dispatchEventOnChange, dispatchEventToChildren, dispatchEventToInActiveChildren, parameterSetters);
    Call("DispatchChangeEvent", static_cast<void (Self::*)()>(&Self::DispatchChangeEvent));
    CALLS(Clear);
}

}  // namespace varnholt::ORU::Core::Architecture::ParametersTable
