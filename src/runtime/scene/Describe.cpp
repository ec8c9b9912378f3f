/*
 * Turns authored data into member values and into calls that can be run later, and keeps the
 * registry of component classes by name. Each ReadValue checks the kind of data first and leaves
 * through Reading::Fail, which throws DataError, when it does not fit. A text in an event list
 * goes to ReadCall, which finds the object, the class and the operation and converts the argument,
 * so that running the StoredCall needs no more text. Classes must be registered before a text can
 * name them. After a copy, Relink turns references to authored objects into references to their
 * copies.
 */
#include "runtime/scene/Describe.h"

#include <algorithm>

#include "runtime/scene/Template.h"

namespace runtime {

#define RUNTIME_HERE(Value) template class FieldOf<Component, Value>;
// These match the extern templates at the end of Describe.h. Field types share one list, but the
// CallOf lines are paired by hand: one declared extern there and not instantiated here fails at
// link time.
RUNTIME_COMMON_VALUES(RUNTIME_HERE)
template class CallOf<Component>;
template class CallOf<Component, bool>;
template class CallOf<Component, int>;

// --- component classes ----------------------------------------------------------------------------------------

ComponentType::ComponentType() = default;
// Defined here because Field and Call are only declared in ComponentType.h, and the unique_ptrs
// need the whole types to delete them.
ComponentType::~ComponentType() = default;
ComponentType::ComponentType(ComponentType&&) noexcept = default;

// A static inside a function, since COMPONENT registers from constructors of static objects and
// their order across source files is not fixed. The first caller creates the map. std::less<>
// allows a search by string_view without building a string.
static std::map<std::string, ComponentType*, std::less<>>& Registered() {
    static std::map<std::string, ComponentType*, std::less<>> all;
    return all;
}

// Takes ownership of the pointer.
void ComponentType::Add(Field* field) { fields.emplace_back(field); }
void ComponentType::Add(Call* call) { calls.emplace_back(call); }

// Keeps only the address, so the type must outlive the registry; those from Of() are never
// deleted. A second type of the same name replaces the first.
void ComponentType::Register(ComponentType& type) { Registered()[type.name] = &type; }

const ComponentType* ComponentType::Find(std::string_view name) {
    const auto found = Registered().find(name);
    return found == Registered().end() ? nullptr : found->second;
}

// Sorted by name. The one list is refilled at each call, so do not call this again while walking
// an earlier result.
const std::vector<ComponentType*>& ComponentType::All() {
    static std::vector<ComponentType*> all;
    all.clear();
    for (const auto& [name, type] : Registered()) all.push_back(type);
    return all;
}

template <class T>
static const T* FindNamed(const std::vector<std::unique_ptr<T>>& all, std::string_view name) {
    for (const auto& one : all)
        if (one->name == name) return one.get();
    return nullptr;
}

// The class's own fields come first, so a field described again under the same name hides that of
// the base.
const Field* ComponentType::FindField(std::string_view wanted) const {
    const Field* found = FindNamed(fields, wanted);
    return found || !base ? found : base->FindField(wanted);
}

const Call* ComponentType::FindCall(std::string_view wanted) const {
    // What every component can do.
    static const std::vector<std::unique_ptr<Call>> common = [] {
        std::vector<std::unique_ptr<Call>> all;
        all.push_back(std::make_unique<CallOf<Component, bool>>("SetEnabled", &Component::SetEnabled));
        return all;
    }();
    // The common list is asked only at the end of the base chain, so a class may describe a
    // SetEnabled of its own.
    if (const Call* found = FindNamed(calls, wanted)) return found;
    return base ? base->FindCall(wanted) : FindNamed(common, wanted);
}

// --- references and stored calls ----------------------------------------------------------------------------------

SceneObject& Reading::FindObject(std::string_view text) const {
    if (text.empty()) return object;
    if (text.front() == '@') return Template::Load(text.substr(1));
    // The nearest match wins: at each step outward the object's own name is compared before what
    // lies below it.
    for (Transform* t = &object; t; t = t->Parent()) {
        if (t->object().name == text) return t->object();
        if (SceneObject* found = t->object().FindChild(text)) return *found;
    }
    throw DataError("there is no object \"" + std::string(text) + "\"");
}

// Kept apart from component operations because these cast their target to SceneObject; ReadCall
// must pair them with the object itself.
static const Call* FindObjectCall(std::string_view name) {
    static const std::vector<std::unique_ptr<Call>> all = [] {
        std::vector<std::unique_ptr<Call>> calls;
        calls.push_back(std::make_unique<CallOf<SceneObject, bool>>("SetActive", &SceneObject::SetActive));
        calls.push_back(std::make_unique<CallOf<SceneObject>>("Destroy", &SceneObject::Destroy));
        return calls;
    }();
    return FindNamed(all, name);
}

// Follows the bases given to COMPONENT, so a derived component answers to the name of its base.
// The first in component order is taken.
static Component* FindOfType(const SceneObject& object, const ComponentType& type) {
    for (Component* component : object.Components())
        for (const ComponentType* t = &component->Type(); t; t = t->base)
            if (t == &type) return component;
    return nullptr;
}

StoredCall Reading::ReadCall(std::string_view text) const {
    const std::string whole(text);
    StoredCall stored;

    // "Target: Class.Operation(argument)"
    Data argument;
    bool hasArgument = false;
    // The argument is cut off first, so that a colon or dot inside it cannot be taken for part of
    // the target or class. In "Open(3)" the bracket is at 4 and the size is 7, which leaves one
    // character, "3". Empty brackets count as no argument.
    if (const size_t open = text.find('('); open != text.npos) {
        if (text.back() != ')') Fail("\"" + whole + "\" has no closing bracket");
        const std::string inner(text.substr(open + 1, text.size() - open - 2));
        hasArgument = !inner.empty();
        try {
            argument = Data::Parse(inner, whole);
        } catch (const DataError&) {
            argument = Data(inner);  // a bare word is a text
        }
        text = text.substr(0, open);
    }
    SceneObject* target = &object;
    bool targetNamed = false;
    // The space matters: "HeroCamp::UpgradeButtonController.Open" holds colons but no ": ", so it
    // names no target.
    if (const size_t colon = text.find(": "); colon != text.npos) {
        target = &FindObject(text.substr(0, colon));
        targetNamed = true;
        text.remove_prefix(colon + 2);
    }
    const size_t dot = text.rfind('.');
    const std::string_view operation = text.substr(dot == text.npos ? 0 : dot + 1);
    if (dot != text.npos) {
        const std::string_view className = text.substr(0, dot);
        const ComponentType* type = ComponentType::Find(className);
        if (!type) Fail("there is no component class \"" + std::string(className) + "\"");
        // Looked up in the class as written, not in the component found later: an operation that
        // only a derived class describes is not reachable through its base's name.
        stored.call = type->FindCall(operation);
        if (!stored.call) Fail(type->name + " has no operation \"" + std::string(operation) + "\"");
        stored.target = FindOfType(*target, *type);
        // Only a call without a named target may search the parents; a named one must have the
        // component itself.
        for (Transform* t = target->Parent(); t && !stored.target && !targetNamed; t = t->Parent())
            stored.target = FindOfType(t->object(), *type);
        if (!stored.target) {
            if (targetNamed || !type->single) Fail("\"" + target->Path() + "\" has no " + type->name);
            // Stores the type, not the instance, which is then asked for at each run.
            stored.single = type;
        }
    } else if ((stored.call = FindObjectCall(operation))) {
        // Object operations go before those of components, so a plain "SetActive(false)" switches
        // the whole object.
        stored.target = target;
    } else {
        // The first component with the operation wins. As all have SetEnabled, that one without a
        // class name reaches just the first component.
        for (Component* component : target->Components()) {
            if (!(stored.call = component->Type().FindCall(operation))) continue;
            stored.target = component;
            break;
        }
        if (!stored.call)
            Fail("nothing on \"" + target->Path() + "\" has an operation \"" + std::string(operation) + "\"");
    }
    // References in the argument are searched from the object being read, not from the target.
    Reading at(object);
    stored.argument = stored.call->ReadArgument(hasArgument ? &argument : nullptr, at);
    return stored;
}

// A call whose target yields null does nothing.
void StoredCall::operator()() const {
    if (single)
        call->Run(*single->single(), argument);
    else if (Object* object = target)
        call->Run(*object, argument);
}

// --- values -------------------------------------------------------------------------------------------------------

void ReadValue(const Data& data, bool& value, Reading& reading) {
    if (!data.IsFlag()) reading.Fail("expected true or false, found " + data.ToText());
    value = data.flag;
}

void ReadValue(const Data& data, int& value, Reading& reading) {
    // The range is checked before the cast, as converting a double that does not fit an int is
    // undefined. 3.0 passes, 1.5 does not.
    if (!data.IsNumber() || data.number != std::floor(data.number) || std::abs(data.number) > 2147483647.0)
        reading.Fail("expected a whole number, found " + data.ToText());
    value = int(data.number);
}

void ReadValue(const Data& data, double& value, Reading& reading) {
    if (!data.IsNumber()) reading.Fail("expected a number, found " + data.ToText());
    value = data.number;
}

void ReadValue(const Data& data, float& value, Reading& reading) {
    double number = 0;
    ReadValue(data, number, reading);
    value = float(number);
}

void ReadValue(const Data& data, std::string& value, Reading& reading) {
    if (!data.IsText()) reading.Fail("expected a text, found " + data.ToText());
    value = data.text;
}

// `values` must have room for `most` numbers; those beyond the end of the list keep what they
// held.
static void ReadNumbers(const Data& data, float* values, size_t least, size_t most, Reading& reading) {
    if (!data.IsList() || data.items.size() < least || data.items.size() > most)
        reading.Fail("expected [x, y], found " + data.ToText());
    for (size_t i = 0; i < data.items.size(); ++i) ReadValue(data.items[i], values[i], reading);
}

void ReadValue(const Data& data, Vector2& value, Reading& reading) {
    float numbers[2];
    ReadNumbers(data, numbers, 2, 2, reading);
    value = {numbers[0], numbers[1]};
}

void ReadValue(const Data& data, Vector3& value, Reading& reading) {
    if (data.IsNumber()) {
        const float all = float(data.number);
        value = {all, all, all};
        return;
    }
    // Starts from the present value, so [1, 2] read over (7, 8, 9) gives (1, 2, 9).
    float numbers[3] = {value.x, value.y, value.z};
    ReadNumbers(data, numbers, 2, 3, reading);
    value = {numbers[0], numbers[1], numbers[2]};
}

void ReadValue(const Data& data, Color& value, Reading& reading) {
    const std::string& text = data.text;
    // Digits are checked up front because std::stoi would accept signs and spaces. "#ffe08a" gives
    // 255, 224 and 138, each divided by 255, and alpha 1.
    const bool fits = data.IsText() && (text.size() == 7 || text.size() == 9) && text[0] == '#' &&
                      text.find_first_not_of("0123456789abcdefABCDEF", 1) == text.npos;
    if (!fits) reading.Fail("expected a colour such as \"#ffe08a\", found " + data.ToText());
    const auto part = [&](size_t at) { return float(std::stoi(text.substr(at, 2), nullptr, 16)) / 255; };
    value = {part(1), part(3), part(5), text.size() == 9 ? part(7) : 1};
}

// Only appends, so nested lists are flattened in order: [a, [b, c]] becomes a, b, c.
static void AddCalls(const Data& data, EventList& value, Reading& reading) {
    if (data.IsText())
        value.calls.push_back(reading.ReadCall(data.text));
    else if (data.IsList())  // in which a value may have put another list
        for (const Data& call : data.items) AddCalls(call, value, reading);
    else
        reading.Fail("expected a call such as \"Popup: Open\", or a list of them, found " + data.ToText());
}

void ReadValue(const Data& data, EventList& value, Reading& reading) {
    // Cleared here and not in AddCalls, whose recursion would drop the calls already read.
    value.calls.clear();
    AddCalls(data, value, reading);
}

void Relink(EventList& value, const Copying& copying) {
    for (StoredCall& call : value.calls) {
        // What lies outside the copied objects has no copy, and the call keeps its authored
        // target. A reference passed as argument is treated alike.
        if (Object* copy = copying.CopyOf(call.target)) call.target = copy;
        if (auto* object = std::get_if<Ref<Object>>(&call.argument))
            if (Object* copy = copying.CopyOf(*object)) *object = copy;
    }
}

}  // namespace runtime
