/*
 * Turns JSON into trees of authored objects and makes copies of them. Text is parsed, Extend
 * merges in what it extends, PutAllValues fills the placeholders, and Builder creates the objects
 * and reads their fields; the finished tree is kept by path and handed out again by Load.
 * DormantCopy then builds a second tree in the same depth-first order and copies only the fields
 * that the data set. That shared order is what lets a reference inside the template be turned into
 * one inside the copy, so AddObject and BuildCopy must keep walking alike.
 */
#include "runtime/scene/Template.h"

#include <map>

#include "runtime/base/Log.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Describe.h"

namespace runtime {

namespace {

// Never destroyed, so the trees stay reachable until the process ends. The comparator std::less<>
// allows a lookup by string_view without making a string first.
std::map<std::string, SceneObject*, std::less<>>& Loaded() {
    static auto* all = new std::map<std::string, SceneObject*, std::less<>>;
    return *all;
}

// Only ever grows; CheckAll takes the difference between two readings.
int faults = 0;

// --- from file to complete data ------------------------------------------------------------------------------

void Append(Data& list, const Data& more) {
    // A single value becomes the first item of a new list, and nothing at all becomes an empty
    // one: "a" joined by "b" gives ["a", "b"], nothing joined by "b" gives ["b"].
    if (!list.IsList()) {
        Data first = std::exchange(list, Data());
        list.kind = Data::Kind::List;
        if (!first.IsNone()) list.items.push_back(std::move(first));
    }
    if (more.IsList())
        list.items.insert(list.items.end(), more.items.begin(), more.items.end());
    else
        list.items.push_back(more);
}

// Members of `over` replace those of `base`; records are merged, null takes a member away, "+name" adds to a
// list.
void Merge(Data& base, const Data& over) {
    // Only two records are merged member by member. In any other pairing the later value wins
    // whole, so a list or a number is never mixed with the inherited one.
    if (!base.IsRecord() || !over.IsRecord()) {
        base = over;
        return;
    }
    for (size_t i = 0; i < over.names.size(); ++i) {
        if (over.names[i].starts_with('+'))
            Append(base.Member(over.names[i].substr(1)), over.items[i]);
        else if (over.items[i].IsNone())
            base.Remove(over.names[i]);
        else
            Merge(base.Member(over.names[i]), over.items[i]);
    }
}

// A text is used as it is, without going through ToText, since it is put in the middle of another
// text or becomes a name.
std::string PlainText(const Data& value) { return value.IsText() ? value.text : value.ToText(); }

// Fills the placeholders in one piece of data and all that lies below it, names of members
// included. A name without a value throws, which ends the reading of the whole template.
void PutValues(Data& data, const Data& values, const std::string& source) {
    if (data.IsText()) {
        std::string& text = data.text;
        for (size_t at = 0; (at = text.find("${", at)) != text.npos;) {
            const size_t end = text.find('}', at);
            const std::string name = end == text.npos ? "" : text.substr(at + 2, end - at - 2);
            const Data* value = values.Find(name);
            if (!value) throw DataError(source + ": no value for \"" + text + "\"");
            // A text that is nothing but one placeholder takes over the value with its kind: with
            // id 3, "${id}" becomes the number 3, while "tower_${id}" becomes the text "tower_3".
            if (at == 0 && end + 1 == text.size()) {
                data = Data(*value);
                return;
            }
            const std::string plain = PlainText(*value);
            text.replace(at, end + 1 - at, plain);
            // Goes on behind what was put in, so a value that itself contains "${" is not filled
            // again and can't keep the loop running.
            at += plain.size();
        }
    }
    for (Data& item : data.items) PutValues(item, values, source);
    for (size_t i = 0; i < data.names.size(); ++i) {
        if (data.names[i].find("${") == std::string::npos) continue;
        Data name(data.names[i]);
        PutValues(name, values, source);
        // Emptied for the moment, so that the search for the plain name can't find this very
        // member.
        data.names[i].clear();
        // An extending file may have written more under the plain name.
        if (const Data* more = data.Find(PlainText(name))) {
            // What stands under the plain name is laid over what stands under the placeholder.
            // With id 3, a member "Body3" thus overrides the inherited "Body${id}", and only one
            // of them remains.
            Merge(data.items[i], Data(*more));
            // Removing an earlier member moves this one down by one place. As the other lies
            // before it, `i` is at least 1 here and can't fall below zero.
            if (more < &data.items[i]) --i;
            data.Remove(PlainText(name));
        }
        data.names[i] = PlainText(name);
    }
}

const Data& Base(const std::string& path, const std::string& source, int depth);

// Resolves "extends" here and in all children, and then puts in the values.
void Extend(Data& data, const std::string& source, int depth) {
    // Dropped before anything else, so that a template that extends this one does not inherit the
    // mark, and AddObject does not report it as an unknown property.
    data.Remove("needs");
    if (const Data* base = data.Find("extends")) {
        if (!base->IsText()) throw DataError(source + ": \"extends\" must name a template");
        // A circle is not found in the cache of Base, because an entry is only stored once it is
        // complete. So the depth ends it: it starts at 0, grows by one with each template
        // extended, and throws at 21.
        if (depth > 20) throw DataError(source + ": extends itself");
        // A copy, since the cached data serves others too. It is made before "extends" is removed,
        // because `base` points into `data`.
        Data whole = Base(base->text, source, depth + 1);
        data.Remove("extends");
        Merge(whole, data);
        data = std::move(whole);
    }
    // Comes after the merge, so a child that names a template of its own lays both its inherited
    // and its new members over that template. Children stay at the same depth, since nesting is no
    // circle.
    if (Data* children = data.Find("children"))
        for (Data& child : children->items) Extend(child, source, depth);
}

// The placeholders are still open in the result. That is why Base can keep it: those who extend it
// fill the same text with different values.
Data Complete(std::string_view path, int depth) {
    const std::string source = std::string(path) + ".json";
    Data data = Data::Parse(Resources::Text(source), source);
    Extend(data, source, depth);
    return data;
}

// Hundreds of objects extend the same few templates, which are read once.
const Data& Base(const std::string& path, const std::string& source, int depth) {
    static auto* all = new std::map<std::string, Data>;
    if (const auto known = all->find(path); known != all->end()) return known->second;
    if (!Resources::Exists(path + ".json"))
        throw DataError(source + ": there is no template \"" + path + "\" to extend");
    // The reference stays good while further templates are added, since a std::map does not move
    // its entries. If Complete throws, nothing is stored.
    return all->emplace(path, Complete(path, depth)).first->second;
}

// Values reach down to all children, which may have their own.
void PutAllValues(Data& data, const Data& outer, const std::string& source) {
    Data values = outer;
    if (data.Find("values")) {
        Data own = *data.Find("values");
        // Taken out once read, since AddObject knows no such property and would complain.
        data.Remove("values");
        // A child's own values may use those from outside, but not one another: only `outer` is
        // looked at here.
        PutValues(own, outer, source);
        // Merging into an empty record, not into nothing, makes null and "+name" work among the
        // values as elsewhere; into nothing they would be copied as they stand.
        Merge(values.IsNone() ? values = Data::Record() : values, own);
    }
    // Children go first, with their own values. The call below walks through them again, and would
    // otherwise have filled their placeholders with the values of this object.
    if (Data* children = data.Find("children"))
        for (Data& child : children->items) PutAllValues(child, values, source);
    PutValues(data, values, source);
}

// --- from data to authored objects -----------------------------------------------------------------------------

class Builder {
public:
    Builder(std::string source) : source(std::move(source)) {}

    // First all objects and components, then their fields, so that these find what they refer to.
    SceneObject& Build(const std::string& name, const Data& data, SceneObject& object) {
        root = &object;
        object.name = name;
        AddObject(object, data);
        for (const auto& read : fields) ReadFields(read);
        return object;
    }

private:
    struct Fields {
        SceneObject* object;
        Component* component;
        // The index of the component's entry in Authored::fields. A pointer would dangle when the
        // list grows with the next component.
        size_t place;
        const Data* data;
    };

    void Complain(const SceneObject& object, const std::string& where, const std::string& what) const {
        Template::Fault(source + ": " + object.Path() + (where.empty() ? "" : ": " + where) + ": " + what);
    }

    // Numbers the object before its children and counts them all afterwards. A fault costs only
    // the property it is in: it is logged with the object's path, and the loop goes on with the
    // next one.
    void AddObject(SceneObject& object, const Data& data) {
        Authored(object).index = count++;
        Authored(object).root = root;
        if (!data.IsRecord()) {
            Complain(object, "", "expected a record, found " + data.ToText());
            return;
        }
        Reading reading(object);
        for (size_t i = 0; i < data.names.size(); ++i) {
            const std::string& name = data.names[i];
            const Data& value = data.items[i];
            try {
                if (name == "tag")
                    ReadValue(value, object.tag, reading);
                else if (name == "layer")
                    ReadValue(value, object.layer, reading);
                else if (name == "active")
                    ReadActive(object, value, reading);
                else if (name == "position")
                    ReadPlace(object, &Transform::SetLocalPosition, value, reading);
                else if (name == "scale")
                    ReadPlace(object, &Transform::SetLocalScale, value, reading);
                else if (name == "rotation")
                    ReadRotation(object, value, reading);
                else if (name == "components")
                    AddComponents(object, value);
                else if (name == "children")
                    AddChildren(object, value);
                else if (name != "about")
                    throw DataError("is no property of an object");
            } catch (const std::exception& error) {
                Complain(object, name, error.what());
            }
        }
        // All numbers given out since this object got its own belong to it and those below. For a
        // root with children A and C, and B below A, the numbers are 0, 1, 3 and 2, and A counts 3
        // - 1 = 2.
        Authored(object).count = count - Authored(object).index;
    }

    static SceneObject::Authored& Authored(SceneObject& object);

    static void ReadActive(SceneObject& object, const Data& value, Reading& reading) {
        bool active = true;
        ReadValue(value, active, reading);
        object.SetActive(active);
    }
    static void ReadPlace(SceneObject& object, void (Transform::*set)(const Vector3&), const Data& value,
                          Reading& reading) {
        Vector3 place;
        ReadValue(value, place, reading);
        (object.*set)(place);
    }
    // A single number turns about z only, so 10 sets angles.z and leaves the other two as Vector3
    // makes them; otherwise all three are read.
    static void ReadRotation(SceneObject& object, const Data& value, Reading& reading) {
        Vector3 angles;
        if (value.IsNumber())
            ReadValue(value, angles.z, reading);
        else
            ReadValue(value, angles, reading);
        object.SetLocalAngles(angles);
    }

    void AddChildren(SceneObject& object, const Data& data) {
        if (!data.IsRecord()) throw DataError("expected a record of named objects, found " + data.ToText());
        for (size_t i = 0; i < data.names.size(); ++i) {
            SceneObject& child = NewChild(object, data.names[i]);
            AddObject(child, data.items[i]);
        }
    }
    static SceneObject& NewChild(SceneObject& parent, const std::string& name);

    void AddComponents(SceneObject& object, const Data& data) {
        if (!data.IsRecord()) throw DataError("expected a record of components, found " + data.ToText());
        for (size_t i = 0; i < data.names.size(); ++i) {
            // Without a space, find answers npos and substr takes the whole name, so "TowerSkill"
            // and "TowerSkill 2" both name the class TowerSkill.
            const std::string name = data.names[i].substr(0, data.names[i].find(' '));
            const ComponentType* type = ComponentType::Find(name);
            if (!type || !type->make) {
                Complain(object, name, type ? "is abstract" : "there is no such component class");
                continue;
            }
            Component& component = object.AddComponent(*type);
            // DormantCopy reads fields[i] for components[i]. So an entry is added along with the
            // component, even if no field is ever set, and a class that was skipped above gets
            // none.
            Authored(object).fields.emplace_back();
            fields.push_back({&object, &component, Authored(object).fields.size() - 1, &data.items[i]});
        }
    }

    // A value that stands in a file of its own: "=Parameters/Sheets/petConfig".
    static bool IsInFile(const Data& value) { return value.IsText() && value.text.starts_with('='); }
    static Data ReadFile(const Data& value) {
        const std::string file = value.text.substr(1) + ".json";
        return Data::Parse(Resources::Text(file), file);
    }

    // Reads the fields of one component, after all objects of the template exist. As with objects,
    // a faulty field is logged and the others are still read.
    void ReadFields(const Fields& read) {
        const std::string& type = read.component->Type().name;
        if (IsInFile(*read.data)) {
            try {
                const Data file = ReadFile(*read.data);
                // `file` is a local that lives until the inner call returns, which is long enough,
                // as nothing keeps a pointer to it.
                ReadFields({read.object, read.component, read.place, &file});
            } catch (const std::exception& error) {
                Complain(*read.object, type, error.what());
            }
            return;
        }
        if (!read.data->IsRecord()) {
            Complain(*read.object, type, "expected a record of fields, found " + read.data->ToText());
            return;
        }
        Reading reading(*read.object);
        for (size_t i = 0; i < read.data->names.size(); ++i) {
            const std::string& name = read.data->names[i];
            try {
                // Not a field of the class, so it is not listed among those to copy; BuildCopy
                // takes it over by itself.
                if (name == "enabled") {
                    bool enabled = true;
                    ReadValue(read.data->items[i], enabled, reading);
                    read.component->SetEnabled(enabled);
                    continue;
                }
                const Field* field = read.component->Type().FindField(name);
                if (!field) throw DataError("there is no such field");
                const Data& value = read.data->items[i];
                if (IsInFile(value))
                    field->Read(ReadFile(value), read.component, reading);
                else
                    field->Read(value, read.component, reading);
                // Noted only after the reading succeeded. A field whose reading threw is not
                // copied, and the copies keep what their constructor gave it.
                Authored(*read.object).fields[read.place].push_back(field);
            } catch (const std::exception& error) {
                Complain(*read.object, type + "." + name, error.what());
            }
        }
    }

    std::string source;
    SceneObject* root = nullptr;
    int count = 0;
    std::vector<Fields> fields;
};

}  // namespace

// The builder's way to what only authored objects have.
struct AuthoredAccess {
    // `authored` must exist before AddObject, which writes number and root through it. Its
    // presence also tells an authored object from a copy, as Template::Copy does.
    static SceneObject& NewRoot() {
        auto* object = new SceneObject("");
        object->authored = std::make_unique<SceneObject::Authored>();
        return *object;
    }
    static SceneObject& NewChild(SceneObject& parent, const std::string& name) {
        SceneObject& child = NewRoot();
        child.name = name;
        child.parent = &parent;
        parent.children.push_back(&child);
        return child;
    }
    static SceneObject::Authored& Of(const SceneObject& object) { return *object.authored; }
};
SceneObject::Authored& Builder::Authored(SceneObject& object) { return AuthoredAccess::Of(object); }
SceneObject& Builder::NewChild(SceneObject& parent, const std::string& name) {
    return AuthoredAccess::NewChild(parent, name);
}

static SceneObject& BuildTemplate(std::string_view path, const Data& data, const std::string& source) {
    // It is known before it is filled: templates may refer to one another in a circle.
    SceneObject& root = AuthoredAccess::NewRoot();
    SceneObject*& known = Loaded()[std::string(path)];
    // One that is replaced lives on: copies were made from it.
    static auto* replaced = new std::vector<SceneObject*>;
    if (known) replaced->push_back(known);
    known = &root;
    const size_t slash = path.rfind('/');
    // Without a slash, npos + 1 is 0 and the whole path is the name; "Towers/tower_0_1" gives
    // "tower_0_1".
    return Builder(source).Build(std::string(path.substr(slash + 1)), data, root);
}

void Template::Fault(const std::string& message) {
    ++faults;
    Log::Error(message);
}

SceneObject& Template::Load(std::string_view path) {
    if (const auto known = Loaded().find(path); known != Loaded().end()) return *known->second;
    const std::string source = std::string(path) + ".json";
    Data data;
    try {
        data = Complete(path, 0);
        PutAllValues(data, {}, source);
    } catch (const std::exception& error) {
        // The empty tree that follows is stored like a good one, so the next Load finds it and
        // neither reads the file nor logs the fault again.
        Fault(error.what());
        data = Data::Record();
    }
    return BuildTemplate(path, data, source);
}

bool Template::Exists(std::string_view path) {
    return Loaded().contains(path) || Resources::Exists(std::string(path) + ".json");
}

// Unlike Load, it lets errors in parsing, extending and filling reach the caller. It always builds
// anew, and from then on Load answers this tree for the same name.
SceneObject& Template::FromText(std::string_view name, std::string_view text) {
    const std::string source(name);
    Data data = Data::Parse(text, source);
    Extend(data, source, 0);
    PutAllValues(data, {}, source);
    return BuildTemplate(name, data, source);
}

// Counts only what is found during this call; a template that was loaded before is not read again
// and adds nothing.
int Template::CheckAll() {
    const int before = faults;
    for (const std::string& file : Resources::List(".json")) {
        const std::string path = file.substr(0, file.size() - 5);
        // Other documents lie beside the templates; only these have objects in them.
        try {
            const Data data = Data::Parse(Resources::Text(file), file);
            // The raw file is looked at here, since Extend would already have removed the mark.
            // Alone, such a template would fail for want of its values.
            if (data.Find("needs")) continue;  // checked in those that extend it
            if (data.Find("components") || data.Find("children") || data.Find("extends")) Load(path);
        } catch (const std::exception& error) {
            Fault(error.what());
        }
    }
    return faults - before;
}

// --- copies ---------------------------------------------------------------------------------------------------

SceneObject& Template::Copy(const SceneObject& wanted, Transform* parent, const Vector3* localPosition,
                            Pool* pool) {
    // A copy leads back to the authored object it was made from, so copying it gives the authored
    // state and not what has changed in it since.
    const SceneObject* source = wanted.authored ? &wanted : wanted.source;
    if (!source)
        throw std::logic_error("\"" + wanted.Path() + "\" was not made from a template and cannot be copied");
    // Checked before anything is created, so that a dead parent leaves no half-placed copy behind.
    if (parent) parent->object().RequireAlive();
    SceneObject& copy = DormantCopy(*source);
    copy.pool = pool;
    copy.parent = parent;
    copy.EditableSiblings().push_back(&copy);
    copy.TellAllPlaced();
    if (localPosition) copy.SetLocalPosition(*localPosition);
    // Last, so that parent, siblings and position are settled before the copy's activity follows
    // that of its parent.
    copy.FollowParentActivity();
    return copy;
}

// Works in two passes: the whole tree first, then the fields, because a field may refer to an
// object that comes later in the tree. `source` must be authored, but may be any object within its
// template.
SceneObject& Template::DormantCopy(const SceneObject& source) {
    SceneObject& copy = *new SceneObject(source.name + "(Clone)");
    std::vector<SceneObject*> copies;
    copies.reserve(size_t(source.authored->count));
    BuildCopy(source, copy, copies);

    const Copying copying(source, copies);
    for (SceneObject* object : copies) {
        const SceneObject& from = *object->source;
        // Component i of the copy matches component i of its source, as BuildCopy adds them in the
        // same order.
        for (size_t i = 0; i < from.components.size(); ++i)
            for (const Field* field : from.authored->fields[i])
                field->Copy(from.components[i], object->components[i], copying);
    }
    return copy;
}

// Adds the object to `copies` before its children, as AddObject numbers them, so that copies[k]
// belongs to the object numbered k places behind the source. The state is written directly into
// the members, without the setters.
void Template::BuildCopy(const SceneObject& source, SceneObject& copy, std::vector<SceneObject*>& copies) {
    copies.push_back(&copy);
    copy.source = &source;
    copy.tag = source.tag;
    copy.layer = source.layer;
    copy.activeSelf = source.activeSelf;
    copy.localPosition = source.localPosition;
    copy.localAngles = source.localAngles;
    copy.localScale = source.localScale;
    for (const Component* component : source.components) {
        copy.NewComponent(component->Type());
        copy.components.back()->enabled = component->enabled;
    }
    for (const SceneObject* child : source.children) {
        auto* below = new SceneObject(child->name);
        below->parent = &copy;
        copy.children.push_back(below);
        BuildCopy(*child, *below, copies);
    }
}

Object* Copying::CopyOf(Object* authored) const {
    const auto* component = dynamic_cast<Component*>(authored);
    const SceneObject* object = component ? &component->object() : dynamic_cast<SceneObject*>(authored);
    // Also the way out for null, for which both casts give null.
    if (!object) return nullptr;
    const size_t index = Template::IndexBelow(source, *object);
    // Catches objects of other templates as well as those of the same one that lie outside the
    // copied part.
    if (index >= copies.size()) return nullptr;
    SceneObject* copy = copies[index];
    if (!component) return copy;
    // Components have no number of their own, so the place in the object's list identifies them in
    // the copy.
    const auto& all = object->Components();
    for (size_t i = 0; i < all.size(); ++i)
        if (all[i] == component) return copy->Components()[i];
    return nullptr;
}

size_t Template::IndexBelow(const SceneObject& source, const SceneObject& object) {
    if (!object.authored || object.authored->root != source.authored->root) return size_t(-1);
    // An object ahead of the source gives a negative difference, which becomes a huge size_t. With
    // source 3 and two copies, object 4 gives 1 and is found; object 5 gives 2 and object 1 a huge
    // number, both beyond the end.
    return size_t(object.authored->index - source.authored->index);
}

}  // namespace runtime
