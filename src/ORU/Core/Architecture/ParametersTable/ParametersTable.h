// Tuning values under names: a component that holds them, and fields by which other components read them.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Architecture::ParametersTable {

enum class PrimitiveValueType { Integer, Float, Bool, String };
constexpr auto NamesOf(PrimitiveValueType) {
    using enum PrimitiveValueType;
    using Name = std::pair<std::string_view, PrimitiveValueType>;
    return std::array{Name("Integer", Integer), Name("Float", Float), Name("Bool", Bool),
                      Name("String", String)};
}
using PrimitiveValue = std::variant<int, float, bool, std::string>;
template <class T>
constexpr PrimitiveValueType kTypeOf = std::is_same_v<T, int>     ? PrimitiveValueType::Integer
                                       : std::is_same_v<T, float> ? PrimitiveValueType::Float
                                       : std::is_same_v<T, bool>  ? PrimitiveValueType::Bool
                                                                  : PrimitiveValueType::String;

// Each type has its own keys. One that is missing gives the default.
class IParametersTable {
public:
    virtual ~IParametersTable() = default;
    virtual int GetInt(std::string_view key, int defaultValue) const = 0;
    virtual float GetFloat(std::string_view key, float defaultValue) const = 0;
    virtual bool GetBool(std::string_view key, bool defaultValue) const = 0;
    virtual std::string GetString(std::string_view key, std::string_view defaultValue) const = 0;
};

class IParametersTableListableKeys : public virtual IParametersTable {
public:
    virtual std::vector<std::string> GetIntKeys() const = 0;
    virtual std::vector<std::string> GetFloatKeys() const = 0;
    virtual std::vector<std::string> GetBoolKeys() const = 0;
    virtual std::vector<std::string> GetStringKeys() const = 0;
};

class IParametersTableSetable : public virtual IParametersTable {
public:
    virtual void SetInt(std::string_view key, int value) = 0;
    virtual void SetFloat(std::string_view key, float value) = 0;
    virtual void SetBool(std::string_view key, bool value) = 0;
    virtual void SetString(std::string_view key, std::string_view value) = 0;
    virtual void Clear() = 0;
};

// Components that want to know when the table on their object, or above it, has changed.
class IParametersTableChangeListener {
public:
    virtual ~IParametersTableChangeListener() = default;
    virtual void OnParametersTableChanged(const IParametersTable& table) = 0;
};

namespace ParametersTableExtension {

// Both raise std::invalid_argument for a type that there is not.
PrimitiveValue GetValueOfType(const IParametersTable& table, std::string_view key, PrimitiveValueType type,
                              const PrimitiveValue& defaultValue);
std::vector<std::string> GetKeysOfType(const IParametersTableListableKeys& table, PrimitiveValueType type);

template <class T>
T GetValueOfType(const IParametersTable& table, std::string_view key, const T& defaultValue) {
    return std::get<T>(GetValueOfType(table, key, kTypeOf<T>, defaultValue));
}
template <class T>
std::vector<std::string> GetKeysOfType(const IParametersTableListableKeys& table) {
    return GetKeysOfType(table, kTypeOf<T>);
}

void CopyFromOtherTable(IParametersTableSetable& destination, const IParametersTableListableKeys& source);

}  // namespace ParametersTableExtension

// A field that takes its value from a table, or has one of its own.
template <class T>
class ParameterGetter {
public:
    std::string key;
    bool useKey = true;
    T value{};         // its own, or what UpdateValue read last
    T defaultValue{};  // for a table without the key

    PrimitiveValueType PrimeValueType() const { return kTypeOf<T>; }
    T GetValue(const IParametersTable& table) const {
        return useKey ? ParametersTableExtension::GetValueOfType(table, key, defaultValue) : value;
    }
    const T& UpdateValue(const IParametersTable& table) { return value = GetValue(table); }
    operator const T&() const { return value; }

    DESCRIBED_RECORD();
};
using IntParameterGetter = ParameterGetter<int>;
using FloatParameterGetter = ParameterGetter<float>;
using BoolParameterGetter = ParameterGetter<bool>;
using StringParameterGetter = ParameterGetter<std::string>;

// One parameter; only the value of its type counts.
struct ParameterSetter {
    std::string key;
    int intValue = 0;
    float floatValue = 0;
    bool boolValue = false;
    std::string stringValue = {};
    PrimitiveValueType primeValueType = PrimitiveValueType::Integer;
    int minIntValue = 0, maxIntValue = 0;  // for whoever edits it; nothing is held to them
    float minFloatValue = 0, maxFloatValue = 0;

    DESCRIBED_RECORD();
};

namespace ParametersTableHelper {

void CopyValue(const ParameterSetter& source, ParameterSetter& destination);  // the one of the source's type
bool SettersHaveSameValue(const ParameterSetter& a, const ParameterSetter& b);
bool IdenticalSetter(const ParameterSetter& a, const ParameterSetter& b);  // same key and type
bool IndenticalKeys(std::string_view a, std::string_view b);               // but for blanks around them

}  // namespace ParametersTableHelper

class EditorParametersTable : public runtime::Component,
                              public IParametersTableListableKeys,
                              public IParametersTableSetable {
public:
    bool dispatchEventOnChange = true;
    bool dispatchEventToChildren = true;
    bool dispatchEventToInActiveChildren = true;
    std::vector<ParameterSetter> parameterSetters;

    ParameterSetter* FindParameter(std::string_view key, PrimitiveValueType type);
    const ParameterSetter* FindParameter(std::string_view key, PrimitiveValueType type) const;

    int GetInt(std::string_view key, int defaultValue) const override;
    float GetFloat(std::string_view key, float defaultValue) const override;
    bool GetBool(std::string_view key, bool defaultValue) const override;
    std::string GetString(std::string_view key, std::string_view defaultValue) const override;
    std::vector<std::string> GetIntKeys() const override;
    std::vector<std::string> GetFloatKeys() const override;
    std::vector<std::string> GetBoolKeys() const override;
    std::vector<std::string> GetStringKeys() const override;
    void SetInt(std::string_view key, int value) override;
    void SetFloat(std::string_view key, float value) override;
    void SetBool(std::string_view key, bool value) override;
    void SetString(std::string_view key, std::string_view value) override;
    void Clear() override { parameterSetters.clear(); }

    // Tells the listeners. Setting a value does not do that by itself.
    void DispatchChangeEvent();
    void DispatchChangeEvent(bool toChildren, bool toInactiveChildren);

private:
    std::vector<std::string> KeysOf(PrimitiveValueType type) const;
    ParameterSetter& FindOrAdd(std::string_view key, PrimitiveValueType type);
};

}  // namespace varnholt::ORU::Core::Architecture::ParametersTable
