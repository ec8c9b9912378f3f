/*
 * Turns a graph of linked records, texts and arrays into one run of marked binary parts, and such
 * bytes back into a graph. Graph::Write hands its objects to a Writer, which starts at the root,
 * numbers what it meets and queues what it doesn't write on the spot. The constructor from bytes
 * hands them to a Reader, which files objects by those numbers, so a reference may come before its
 * object. The layout is spelled out on both sides, so a change in the Writer needs its match in
 * the Reader.
 */
#include "runtime/storage/ObjectStream.h"

#include <bit>

namespace runtime::ObjectStream {

// What a record of the stream begins with.
enum Mark : std::uint8_t {
    // These numbers stand in the stream itself; changing one makes files already kept unreadable.
    kHeader = 0,
    kObjectOfKnownClass = 1,
    kObjectOfSystemClass = 4,
    kObjectOfGameClass = 5,
    kText = 6,
    kArray = 7,
    kReference = 9,
    kNothing = 10,
    kEnd = 11,
    kLibrary = 12,
    // A run of empty places in an array, its length in one byte here and in four for the next. The
    // Writer puts one kNothing for each place instead.
    kFewTimesNothing = 13,
    kManyTimesNothing = 14,
    kPlainArray = 15,
    kTextArray = 17
};

constexpr std::string_view kSystemLibrary =
    "mscorlib, Version=2.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
constexpr std::string_view kGameLibrary =
    "Assembly-CSharp, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";

// Each argument gets brackets of its own within an outer pair, so a List of System.Int32 ends in
// 1[[System.Int32, mscorlib, ...]], where the 1 counts the arguments.
std::string GenericName(std::string_view name,
                        std::initializer_list<std::pair<std::string, bool>> arguments) {
    std::string all;
    for (const auto& [argument, ofTheGame] : arguments) {
        if (!all.empty()) all += ",";
        all += "[" + argument + ", " + std::string(ofTheGame ? kGameLibrary : kSystemLibrary) + "]";
    }
    return "System.Collections.Generic." + std::string(name) + "`" + std::to_string(arguments.size()) + "[" +
           all + "]";
}

// Steps over a comma and one space, as the STREAMED macro leaves them. From "first, second" it
// takes 5 letters and drops 7; the last name has no comma and leaves `names` empty.
std::string_view NextName(std::string_view& names) {
    const size_t end = std::min(names.find(','), names.size());
    const std::string_view name = names.substr(0, end);
    names.remove_prefix(std::min(names.size(), end + 2));
    return name;
}

// For records only, as texts and arrays have no type. Values stand in the order of the type's
// members, so one index serves both.
const Value* Object::Find(std::string_view name) const {
    for (size_t i = 0; i < type->members.size(); ++i)
        if (type->members[i].first == name) return &values[i];
    return nullptr;
}
// For what a list or dictionary can't do without; a record's own members go through Find, where a
// missing one is no error.
const Value& Object::Member(std::string_view name) const {
    if (const Value* value = Find(name)) return *value;
    throw DataError("holds a " + type->name + " without " + std::string(name));
}

// Equal texts share one object, which the Writer spells out once and then refers to. The pointers
// last because a deque doesn't move its elements when it grows at the end.
Object* Graph::AddText(const std::string& text) {
    Object*& object = texts[text];
    if (!object) object = &objects.emplace_back(Object{Object::Text, text, nullptr, {}, {}});
    return object;
}
// Keeps the address of `type`, which must outlive the graph. The caller fills in one value per
// member, in their order.
Object* Graph::AddRecord(const Class& type) {
    return &objects.emplace_back(Object{Object::Record, {}, &type, {}, {}});
}
Object* Graph::AddArray(const Type& elements) {
    return &objects.emplace_back(Object{Object::Array, {}, nullptr, elements, {}});
}

const Object& Graph::Get(const Value& value, Object::Form form) {
    Object* const* held = std::get_if<Object*>(&value);
    // Also refuses an object that was referred to but never described: its form is still Missing.
    if (!held || (*held)->form != form) throw DataError("holds an object of another kind than expected");
    // References may name an object many times; all that is read together stays in proportion to the stream.
    const size_t size = (*held)->text.size() + (*held)->values.size() + 1;
    // Every call is charged, also for an object read before. A graph not made from bytes has
    // nothing to spend, so this raises at once there.
    if (size > mayStillBeRead) throw DataError("holds references that add up to more than it can stand for");
    mayStillBeRead -= size;
    return **held;
}

// --- writing -----------------------------------------------------------------------------------------------

namespace {

class Writer {
public:
    std::string Write(const std::deque<Object>& objects, const Object& root) {
        bytes += char(kHeader);
        Int(IdOf(root));
        Int(-1);
        Int(1);
        Int(0);
        // The library must be written before the classes that name it by its id, and once is
        // enough for all of them.
        for (const Object& object : objects)
            if (object.type && object.type->ofTheGame && !library) {
                library = ++lastId;
                bytes += char(kLibrary);
                Int(library);
                Text(kGameLibrary);
            }
        waiting.push_back(&root);
        // Writing an object may add others at the back, so the front one is dropped only
        // afterwards. The queue keeps long chains of references from becoming deep recursion.
        for (; !waiting.empty(); waiting.pop_front()) Write(*waiting.front());
        bytes += char(kEnd);
        return std::move(bytes);
    }

private:
    // Asking is what gives an object its id. Whoever asks first must also write the object or
    // queue it, or references to it lead nowhere.
    int IdOf(const Object& object) {
        int& id = ids[&object];
        if (id == 0) id = ++lastId;
        return id;
    }

    // Lowest byte first on every platform: 300 becomes 44, 1, 0, 0.
    void Int(int number) {
        for (int shift = 0; shift < 32; shift += 8) bytes += char(unsigned(number) >> shift);
    }
    // The length in bytes goes first, seven bits at a time from the lowest, with 128 added while
    // more follow: 300 becomes 172, 2.
    void Text(std::string_view text) {
        size_t length = text.size();
        for (; length > 127; length >>= 7) bytes += char(length | 128);
        bytes += char(length);
        bytes += text;
    }
    // The type held decides what is written, not the declared one. If they differ, the Reader
    // loses its place, as nothing marks a plain value.
    void Plain(const Value& value) {
        if (const int* number = std::get_if<int>(&value)) Int(*number);
        if (const bool* flag = std::get_if<bool>(&value)) bytes += char(*flag);
        if (const float* number = std::get_if<float>(&value)) Int(std::bit_cast<int>(*number));
    }

    // What follows the kind of a declared type.
    void Details(const Type& type) {
        // A plain kind gives one byte, a system class its name, a game class its name and library,
        // a text nothing.
        if (type.plain != Type::None) bytes += char(type.plain);
        if (!type.name.empty()) Text(type.name);
        if (type.kind == Type::GameClass) Int(library);
    }

    void Write(const Object& object) {
        const int id = IdOf(object);
        if (object.form == Object::Record) {
            // The values follow without a count; the Reader takes one for each member of the
            // class, so both must be equally many.
            WriteClass(*object.type, id);
            for (size_t i = 0; i < object.values.size(); ++i)
                Write(object.values[i], object.type->members[i].second);
            return;
        }
        const Type& elements = object.elements;
        const bool plain = elements.kind == Type::Plain, texts = elements.kind == Type::Text;
        bytes += char(plain ? kPlainArray : texts ? kTextArray : kArray);
        Int(id);
        if (!plain && !texts) {
            bytes += '\0';  // of one dimension, from 0 on
            Int(1);
        }
        Int(int(object.values.size()));
        // Arrays of plain values and of texts already tell the kind of their elements by their
        // mark.
        if (!plain && !texts) bytes += char(elements.kind);
        if (!texts) Details(elements);
        for (const Value& value : object.values) Write(value, elements);
    }

    // The first object of a class carries its description; later ones give only the id of that
    // first object. Classes are told apart by address, not by name.
    void WriteClass(const Class& type, int id) {
        const auto [known, isNew] = classes.try_emplace(&type, id);
        if (!isNew) {
            bytes += char(kObjectOfKnownClass);
            Int(id);
            Int(known->second);
            return;
        }
        bytes += char(type.ofTheGame ? kObjectOfGameClass : kObjectOfSystemClass);
        Int(id);
        Text(type.name);
        Int(int(type.members.size()));
        // All names, then all kinds, then all details: three passes, because the stream keeps them
        // apart.
        for (const auto& [name, declared] : type.members) Text(name);
        for (const auto& [name, declared] : type.members) bytes += char(declared.kind);
        for (const auto& [name, declared] : type.members) Details(declared);
        if (type.ofTheGame) Int(library);
    }

    void Write(const Value& value, const Type& declared) {
        if (declared.kind == Type::Plain) return Plain(value);
        if (value.index() == 0) {
            bytes += char(kNothing);
            return;
        }
        const Object& object = *std::get<Object*>(value);
        // Must be asked before IdOf, which would make every object look known.
        const bool isNew = !ids.contains(&object);
        const int id = IdOf(object);
        if (isNew && object.form == Object::Text) {
            bytes += char(kText);
            Int(id);
            Text(object.text);
        } else if (isNew && object.type && object.type->inPlace) {
            Write(object);
        } else {
            bytes += char(kReference);
            Int(id);
            if (isNew) waiting.push_back(&object);
        }
    }

    std::string bytes;
    std::deque<const Object*> waiting;  // referred to and not yet written
    std::map<const Object*, int> ids;
    std::map<const Class*, int> classes;  // with the object that describes each
    int lastId = 0;
    int library = 0;
};

}  // namespace

// Writes what can be reached from the root, which must hold an object; std::get raises otherwise.
std::string Graph::Write() const { return Writer().Write(objects, *std::get<Object*>(root)); }

// --- reading -----------------------------------------------------------------------------------------------

// Reads any bytes whatever: each length is held against what is left of them before anything is made for it.
class Reader {
public:
    Reader(std::string_view bytes, Graph& graph) : graph(graph), all(bytes.size()), rest(bytes), slots(all) {}

    void Read() {
        if (Byte() != kHeader) Fail("does not begin as a stream of objects");
        Object& root = At(Int());
        Int();
        if (Int() != 1 || Int() != 0) Fail("is of another version");
        while (true) {
            const std::uint8_t mark = Byte();
            if (mark == kEnd) break;
            ReadMarked(mark);
        }
        if (!rest.empty()) Fail("goes on after its end");
        // If no part described the root, it is still Missing and Graph::Get refuses it later.
        graph.root = &root;
    }

private:
    // The position is how much has been taken so far, so it lies just behind the part that was
    // found wrong.
    [[noreturn]] void Fail(std::string_view what) const {
        throw DataError(std::string(what) + " (byte " + std::to_string(all - rest.size()) + " of " +
                        std::to_string(all) + ")");
    }

    // All reading passes through here, which keeps `rest` within the stream. The result is a view
    // into the caller's bytes.
    std::string_view Take(size_t count) {
        if (count > rest.size()) Fail("ends too early");
        const std::string_view taken = rest.substr(0, count);
        rest.remove_prefix(count);
        return taken;
    }
    std::uint8_t Byte() { return std::uint8_t(Take(1)[0]); }
    int Int() {
        unsigned number = 0;
        const std::string_view four = Take(4);
        // Without the cast to an unsigned byte, one above 127 could turn negative and fill all
        // higher bits.
        for (int i = 0; i < 4; ++i) number |= unsigned(std::uint8_t(four[size_t(i)])) << (8 * i);
        return int(number);
    }
    std::string Text() {
        size_t length = 0;
        for (int shift = 0;; shift += 7) {
            const std::uint8_t part = Byte();
            length |= size_t(part & 127) << shift;
            if (part < 128) break;
            // A fifth byte may end the length but not continue it.
            if (shift == 28) Fail("has a text of impossible length");
        }
        return std::string(Take(length));
    }
    // A number of things that take at least a byte each.
    size_t Count() {
        const int count = Int();
        if (count < 0 || size_t(count) > rest.size()) Fail("has an impossible number of members");
        return size_t(count);
    }

    // The object of that id, which may come later.
    Object& At(int id) {
        // The first mention of an id makes an empty object, whether by a reference or by the
        // object itself; later mentions find the same one.
        Object*& object = objects[id];
        if (!object) object = &graph.objects.emplace_back();
        return *object;
    }
    Object& Begin(int id, Object::Form form) {
        Object& object = At(id);
        // A second description would otherwise add its values to those of the first.
        if (object.form != Object::Missing) Fail("has two objects of the same id");
        object.form = form;
        return object;
    }

    Type::Kind KindOfType() {
        const std::uint8_t kind = Byte();
        if (kind > Type::PlainArray) Fail("has a member of an unknown kind");
        return Type::Kind(kind);
    }
    void ReadDetails(Type& type) {
        // Any number is accepted as a plain kind here; an unknown one fails in Skip once a value
        // of it is read.
        if (type.kind == Type::Plain || type.kind == Type::PlainArray) type.plain = Type::PlainKind(Byte());
        if (type.kind == Type::SystemClass || type.kind == Type::GameClass) type.name = Text();
        if (type.kind == Type::GameClass) Int();
    }

    Value ReadPlain(Type::PlainKind kind) {
        switch (kind) {
            case Type::Flag:
                return Byte() != 0;
            case Type::Int:
                return Int();
            case Type::Float:
                return std::bit_cast<float>(Int());
            default:
                // Stepping over the value keeps the place in the stream. It counts as nothing, so
                // loading it into a plain member raises.
                Skip(kind);
                return {};
        }
    }
    // Values of kinds that no record here has, but that one of a newer version may have.
    void Skip(int kind) {
        constexpr int kLetter = 3, kDecimal = 5;
        // Indexed by the kind; 0 marks one that has no fixed size here and is refused.
        static constexpr std::uint8_t sizes[] = {0, 1, 1, 0, 0, 0, 8, 2, 4, 8, 1, 4, 8, 8, 2, 4, 8};
        if (kind == kDecimal) {
            Text();
        } else if (kind == kLetter) {
            // In UTF-8 the first byte tells how many follow: 0xe2 lies below 0xf0, so two more are
            // taken.
            const std::uint8_t first = Byte();  // of one to four
            Take(first < 0xc0 ? 0 : first < 0xe0 ? 1 : first < 0xf0 ? 2 : 3);
        } else {
            if (size_t(kind) >= std::size(sizes) || sizes[kind] == 0) Fail("has a number of an unknown kind");
            Take(sizes[kind]);
        }
    }
    Value ReadValue(const Type& declared) {
        return declared.kind == Type::Plain ? ReadPlain(declared.plain) : ReadMarked(Byte());
    }

    Value ReadMarked(std::uint8_t mark) {
        // Bounds the recursion, so that damaged bytes can't exhaust the stack. A dictionary as
        // written here reaches 3: the array, a pair in it, a text in the pair.
        constexpr int kDeepest = 20;
        if (++depth > kDeepest) Fail("has objects too deep in one another");
        const Value value = ReadObject(mark);
        --depth;
        return value;
    }
    Value ReadObject(std::uint8_t mark) {
        // Library parts may stand before an object. They are dropped, as classes are known by name
        // alone.
        while (mark == kLibrary) {
            Int();
            Text();
            mark = Byte();
        }
        switch (mark) {
            case kNothing:
                return {};
            case kReference:
                return &At(Int());
            case kText: {
                Object& text = Begin(Int(), Object::Text);
                text.text = Text();
                return &text;
            }
            case kObjectOfKnownClass:
            case kObjectOfSystemClass:
            case kObjectOfGameClass:
                return ReadRecord(mark);
            case kPlainArray:
            case kTextArray:
            case kArray:
                return ReadArray(mark);
            default:
                Fail("has a part of an unknown kind");
        }
    }

    Object* ReadRecord(std::uint8_t mark) {
        const int id = Int();
        Object& record = Begin(id, Object::Record);
        if (mark == kObjectOfKnownClass) {
            const auto known = classes.find(Int());
            if (known == classes.end()) Fail("has an object of an unknown class");
            record.type = known->second;
        } else {
            // The class is filed before the values are read, since an object among them may
            // already refer to it.
            record.type = classes[id] = ReadClass(mark == kObjectOfGameClass);
        }
        for (const auto& [name, declared] : record.type->members)
            record.values.push_back(ReadValue(declared));
        return &record;
    }

    const Class* ReadClass(bool ofTheGame) {
        Class type{Text(), ofTheGame, {}};
        // Count has held the number against the bytes left, so damaged input can't ask for a huge
        // table.
        type.members.resize(Count());
        for (auto& [name, declared] : type.members) name = Text();
        for (auto& [name, declared] : type.members) declared.kind = KindOfType();
        for (auto& [name, declared] : type.members) ReadDetails(declared);
        if (ofTheGame) Int();
        return &graph.classes.emplace_back(std::move(type));
    }

    Object* ReadArray(std::uint8_t mark) {
        Object& array = Begin(Int(), Object::Array);
        if (mark == kArray && (Byte() != 0 || Int() != 1)) Fail("has an array of several dimensions");
        // Only empty places take no bytes of their own; lists have fewer of them than the stream has bytes.
        const int length = Int();
        if (length < 0 || size_t(length) > slots) Fail("has an array of impossible length");
        // One allowance for all arrays together: in a stream of 1000 bytes, an array of 600 leaves
        // 400 for the rest.
        slots -= size_t(length);

        Type& elements = array.elements;
        elements.kind = mark == kArray ? KindOfType() : mark == kTextArray ? Type::Text : Type::Plain;
        ReadDetails(elements);
        while (array.values.size() < size_t(length)) {
            if (elements.kind == Type::Plain) {
                array.values.push_back(ReadPlain(elements.plain));
                continue;
            }
            const std::uint8_t next = Byte();
            if (next != kFewTimesNothing && next != kManyTimesNothing) {
                array.values.push_back(ReadMarked(next));
                continue;
            }
            const int empty = next == kFewTimesNothing ? Byte() : Int();
            // The run must fit what is left: with length 4 and one value read, at most 3 places
            // may be empty.
            if (empty < 1 || size_t(empty) > size_t(length) - array.values.size())
                Fail("has an array with too many empty places");
            // The new places hold nothing. A list may have such spare places behind its items; its
            // _size tells how many count.
            array.values.resize(array.values.size() + size_t(empty));
        }
        return &array;
    }

    Graph& graph;
    // Must stay declared before `slots`, which is set from it.
    const size_t all;
    std::string_view rest;
    size_t slots;  // that arrays may still have
    int depth = 0;
    std::map<int, Object*> objects;
    // By the id of the object that carried the description.
    std::map<int, const Class*> classes;
};

// Allows 20 units per byte: 1000 bytes give 20000, and a text of 499 letters costs 500 each time,
// so it can be fetched 40 times.
Graph::Graph(std::string_view bytes) : mayStillBeRead(20 * bytes.size()) { Reader(bytes, *this).Read(); }

}  // namespace runtime::ObjectStream
