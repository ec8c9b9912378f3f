// How a class tells what authored data may set and event lists may call. Once, at the end of its source file:
//
//     COMPONENT(BuildRegionController) {
//         Field("regionID", &Self::regionID);
//         Call("TryToClick", &Self::TryToClick);
//     }
//
// COMPONENT(Derived, Base) also has all that Base describes. A plain record used in fields is described by
// RECORD in the same way. Fields may be flags, numbers, texts, vectors, colours, enumerations, references,
// event lists, records, and lists of these; other types join by a ReadValue of their own.
#pragma once

#include <map>

#include "runtime/base/Data.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/EventList.h"

namespace runtime {

// Where a value is read: knows how to find what a text refers to, and where to complain.
class Reading {
public:
    Reading(SceneObject& object) : object(object) {}

    SceneObject& object;  // the one whose component is being read

    // "Name" or "Name/Below": below this object, else below its parent, and so on outward. "": this object.
    // "@Towers/tower_0_0": another template.
    SceneObject& FindObject(std::string_view text) const;
    StoredCall ReadCall(std::string_view text) const;
    [[noreturn]] void Fail(std::string_view what) const { throw DataError(std::string(what)); }
};

// From authored objects to those of a copy.
class Copying {
public:
    Copying(const SceneObject& source, const std::vector<SceneObject*>& copies)
        : source(source), copies(copies) {}
    Object* CopyOf(Object* authored) const;  // none if it lies outside of what is being copied

private:
    const SceneObject& source;
    const std::vector<SceneObject*>& copies;
};

// --- values -------------------------------------------------------------------------------------------------

void ReadValue(const Data& data, bool& value, Reading&);
void ReadValue(const Data& data, int& value, Reading&);
void ReadValue(const Data& data, float& value, Reading&);
void ReadValue(const Data& data, double& value, Reading&);
void ReadValue(const Data& data, std::string& value, Reading&);
void ReadValue(const Data& data, Vector2& value, Reading&);
void ReadValue(const Data& data, Vector3& value, Reading&);  // one number stands for all three
void ReadValue(const Data& data, Color& value, Reading&);    // "#rrggbb", "#rrggbbaa"
void ReadValue(const Data& data, EventList& value, Reading&);

template <class T>
requires std::is_enum_v<T>
void ReadValue(const Data& data, T& value, Reading& reading);
template <class T>
void ReadValue(const Data& data, Ref<T>& value, Reading& reading);
template <class T>
void ReadValue(const Data& data, std::vector<T>& value, Reading& reading);
template <class T>
requires requires { T::DescribedFields(); }
void ReadValue(const Data& data, T& value, Reading& reading);

// After a value was copied: lets its references point into the copy.
template <class T>
void Relink(T&, const Copying&) {}
void Relink(EventList& value, const Copying&);
template <class T>
void Relink(Ref<T>& value, const Copying& copying);
template <class T>
void Relink(std::vector<T>& value, const Copying& copying);
template <class T>
requires requires { T::DescribedFields(); }
void Relink(T& value, const Copying& copying);

// --- fields and operations ----------------------------------------------------------------------------------

class Field {
public:
    explicit Field(std::string name) : name(std::move(name)) {}
    virtual ~Field() = default;
    const std::string name;

    // `owner` is the component, or the record for fields of records.
    virtual void Read(const Data& data, void* owner, Reading& reading) const = 0;
    virtual void Copy(const void* from, void* to, const Copying& copying) const = 0;
    virtual void Relink(void* owner, const Copying& copying) const = 0;
};

template <class Owner, class T>
class FieldOf final : public Field {
public:
    FieldOf(std::string name, T Owner::*member) : Field(std::move(name)), member(member) {}

    void Read(const Data& data, void* owner, Reading& reading) const override {
        ReadValue(data, static_cast<Owner*>(owner)->*member, reading);
    }
    void Copy(const void* from, void* to, const Copying& copying) const override {
        static_cast<Owner*>(to)->*member = static_cast<const Owner*>(from)->*member;
        Relink(to, copying);
    }
    void Relink(void* owner, const Copying& copying) const override {
        using runtime::Relink;
        Relink(static_cast<Owner*>(owner)->*member, copying);
    }

private:
    T Owner::*member;
};

class Call {
public:
    explicit Call(std::string name) : name(std::move(name)) {}
    virtual ~Call() = default;
    const std::string name;

    virtual Argument ReadArgument(const Data* data, Reading& reading) const = 0;  // no data: none was given
    virtual void Run(Object& target, const Argument& argument) const = 0;
};

template <class Owner, class... A>
class CallOf final : public Call {
public:
    using Operation = void (Owner::*)(A...);
    CallOf(std::string name, Operation operation) : Call(std::move(name)), operation(operation) {}

    Argument ReadArgument(const Data* data, Reading& reading) const override {
        if constexpr (sizeof...(A) == 0) {
            if (data) reading.Fail(name + " takes no argument");
            return {};
        } else {
            if (!data) reading.Fail(name + " needs an argument");
            return Read<std::decay_t<A>...>(*data, reading);
        }
    }
    void Run(Object& target, const Argument& argument) const override {
        Owner& owner = static_cast<Owner&>(target);
        if constexpr (sizeof...(A) == 0)
            (owner.*operation)();
        else
            (owner.*operation)(Get<std::decay_t<A>>(argument)...);
    }

private:
    template <class T>
    struct IsRef : std::false_type {};
    template <class T>
    struct IsRef<Ref<T>> : std::true_type {
        using Target = T;
    };

    template <class T>
    static Argument Read(const Data& data, Reading& reading) {
        T value{};
        ReadValue(data, value, reading);
        if constexpr (IsRef<T>::value)
            return Ref<Object>(value.Get());
        else if constexpr (std::is_enum_v<T>)
            return int(value);
        else
            return value;
    }
    template <class T>
    static T Get(const Argument& argument) {
        if constexpr (IsRef<T>::value)
            return dynamic_cast<typename IsRef<T>::Target*>(std::get<Ref<Object>>(argument).Get());
        else if constexpr (std::is_enum_v<T>)
            return T(std::get<int>(argument));
        else
            return std::get<T>(argument);
    }
    Operation operation;
};

// The body of COMPONENT is a member of a class derived from this one.
template <class T>
class Description {
public:
    using Self = T;

protected:
    ComponentType& type = ComponentType::Of<T>();

    template <class Owner, class Value>
    requires std::is_base_of_v<Owner, T>
    void Field(std::string name, Value Owner::*member) {
        using Member = Value Component::*;
        type.Add(new FieldOf<Component, Value>(std::move(name), static_cast<Member>(member)));
    }
    // An operation may have at most one argument: a flag, number, text, colour, enumeration or reference.
    template <class Owner, class Result, class... A>
    requires(std::is_base_of_v<Owner, T> && sizeof...(A) <= 1) void Call(std::string name,
                                                                         Result (Owner::*operation)(A...)) {
        if constexpr (std::is_void_v<Result>) {
            using Operation = void (Component::*)(A...);
            type.Add(new CallOf<Component, A...>(std::move(name), static_cast<Operation>(operation)));
        } else {
            static_assert(std::is_void_v<Result>, "event lists call operations without a result");
        }
    }
    // Lower classes are created, started and stepped earlier than others; 0 is usual.
    void Order(int order) { type.order = order; }
    // Event lists may call the class's one instance without naming its object.
    template <T& (*instance)()>
    void Single() {
        type.single = []() -> Component* { return &instance(); };
    }
};

// Of a record: the list that RECORD fills.
template <class T>
class RecordDescription {
public:
    using Self = T;
    std::vector<std::unique_ptr<runtime::Field>> fields;

protected:
    template <class Owner, class Value>
    void Field(std::string name, Value Owner::*member) {
        fields.emplace_back(new FieldOf<T, Value>(std::move(name), static_cast<Value T::*>(member)));
    }
};

// Put into a record's class to allow RECORD for it.
#define DESCRIBED_RECORD() static const std::vector<std::unique_ptr<runtime::Field>>& DescribedFields()

// FIELDS(regionID, buildableImage) stands for Field("regionID", &Self::regionID) and so on; CALLS likewise.
#define FIELDS(...) RUNTIME_EACH(RUNTIME_FIELD, __VA_ARGS__)
#define CALLS(...) RUNTIME_EACH(RUNTIME_CALL, __VA_ARGS__)
#define RUNTIME_FIELD(member) this->Field(#member, &Self::member);
#define RUNTIME_CALL(operation) this->Call(#operation, &Self::operation);
#define RUNTIME_EACH(apply, ...) __VA_OPT__(RUNTIME_4(RUNTIME_NEXT(apply, __VA_ARGS__)))
#define RUNTIME_NEXT(apply, first, ...) \
    apply(first) __VA_OPT__(RUNTIME_AGAIN RUNTIME_PARENS(apply, __VA_ARGS__))
#define RUNTIME_AGAIN() RUNTIME_NEXT
#define RUNTIME_PARENS ()
#define RUNTIME_4(...) RUNTIME_3(RUNTIME_3(RUNTIME_3(RUNTIME_3(__VA_ARGS__))))
#define RUNTIME_3(...) RUNTIME_2(RUNTIME_2(RUNTIME_2(RUNTIME_2(__VA_ARGS__))))
#define RUNTIME_2(...) RUNTIME_1(RUNTIME_1(RUNTIME_1(RUNTIME_1(__VA_ARGS__))))
#define RUNTIME_1(...) __VA_ARGS__

#define RUNTIME_JOIN_(a, b) a##b
#define RUNTIME_JOIN(a, b) RUNTIME_JOIN_(a, b)

#define COMPONENT(...) RUNTIME_COMPONENT(RUNTIME_JOIN(ComponentDescription, __COUNTER__), __VA_ARGS__)
#define RUNTIME_COMPONENT(Name, ...)                     \
    namespace {                                          \
    struct Name : runtime::DescriptionFor<__VA_ARGS__> { \
        Name() {                                         \
            Describe();                                  \
            runtime::ComponentType::Register(type);      \
        }                                                \
        void Describe();                                 \
    } const RUNTIME_JOIN(Name, Instance);                \
    }                                                    \
    void Name::Describe()

#define RECORD(Type) RUNTIME_RECORD(RUNTIME_JOIN(RecordDescription, __COUNTER__), Type)
#define RUNTIME_RECORD(Name, Type)                                                \
    namespace {                                                                   \
    struct Name : runtime::RecordDescription<Type> {                              \
        Name() { Describe(); }                                                    \
        void Describe();                                                          \
    };                                                                            \
    }                                                                             \
    const std::vector<std::unique_ptr<runtime::Field>>& Type::DescribedFields() { \
        static const Name description;                                            \
        return description.fields;                                                \
    }                                                                             \
    void Name::Describe()

template <class T, class Base = void>
class DescriptionFor : public Description<T> {
protected:
    DescriptionFor() {
        if constexpr (!std::is_void_v<Base>) {
            static_assert(std::is_base_of_v<Base, T>);
            this->type.base = &ComponentType::Of<Base>();
        }
    }
};

// --- how the templates above read ------------------------------------------------------------------------------

template <class T>
requires std::is_enum_v<T>
void ReadValue(const Data& data, T& value, Reading& reading) {
    // An enumeration with a function NamesOf(T) can be written by name.
    if constexpr (requires { NamesOf(value); }) {
        if (data.IsText()) {
            std::string known;
            for (const auto& [name, member] : NamesOf(value)) {
                if (name == data.text) {
                    value = member;
                    return;
                }
                known += (known.empty() ? "" : ", ") + std::string(name);
            }
            reading.Fail(data.ToText() + " is none of " + known);
        }
    }
    int number = 0;
    ReadValue(data, number, reading);
    value = T(number);
}

template <class T>
void ReadValue(const Data& data, Ref<T>& value, Reading& reading) {
    value = nullptr;
    if (data.IsNone()) return;
    if (!data.IsText()) reading.Fail("expected the name of an object, found " + data.ToText());
    SceneObject& found = reading.FindObject(data.text);
    if constexpr (std::is_base_of_v<T, SceneObject>)
        value = &found;
    else
        value = found.GetComponent<T>();
    if (!value) reading.Fail("\"" + found.Path() + "\" has no " + std::string(NameOf<T>()));
}

template <class T>
void ReadValue(const Data& data, std::vector<T>& value, Reading& reading) {
    value.clear();
    if (!data.IsList()) reading.Fail("expected a list, found " + data.ToText());
    value.reserve(data.items.size());
    for (const Data& item : data.items) {
        T element{};
        ReadValue(item, element, reading);
        value.push_back(std::move(element));
    }
}

template <class T>
requires requires { T::DescribedFields(); }
void ReadValue(const Data& data, T& value, Reading& reading) {
    if (!data.IsRecord()) reading.Fail("expected a record, found " + data.ToText());
    for (size_t i = 0; i < data.names.size(); ++i) {
        const runtime::Field* found = nullptr;
        for (const auto& field : T::DescribedFields())
            if (field->name == data.names[i]) found = field.get();
        if (!found) reading.Fail("has no field \"" + data.names[i] + "\"");
        found->Read(data.items[i], &value, reading);
    }
}

template <class T>
void Relink(Ref<T>& value, const Copying& copying) {
    if constexpr (std::is_base_of_v<Object, T>) {
        if (Object* copy = copying.CopyOf(value.Get())) value = dynamic_cast<T*>(copy);
    } else {
        if (Object* copy = copying.CopyOf(dynamic_cast<Object*>(value.Get()))) value = dynamic_cast<T*>(copy);
    }
}

template <class T>
void Relink(std::vector<T>& value, const Copying& copying) {
    if constexpr (!std::is_arithmetic_v<T>)
        for (T& element : value) Relink(element, copying);
}

template <class T>
requires requires { T::DescribedFields(); }
void Relink(T& value, const Copying& copying) {
    for (const auto& field : T::DescribedFields()) field->Relink(&value, copying);
}

// What most classes have is compiled once, in Describe.cpp.
#define RUNTIME_COMMON_VALUES(apply)                                                                \
    apply(bool) apply(int) apply(float) apply(std::string) apply(EventList) apply(std::vector<int>) \
        apply(Ref<SceneObject>) apply(Ref<Transform>) apply(std::vector<Ref<SceneObject>>)
#define RUNTIME_ELSEWHERE(Value) extern template class FieldOf<Component, Value>;
RUNTIME_COMMON_VALUES(RUNTIME_ELSEWHERE)
extern template class CallOf<Component>;
extern template class CallOf<Component, bool>;
extern template class CallOf<Component, int>;

}  // namespace runtime
