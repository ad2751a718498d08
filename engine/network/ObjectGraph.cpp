/*
 * Turns reflected values into a stream of numbered records and back, led by the type tables of the
 * listed classes, of which the first is the root's. The writer queues what a member refers to and
 * writes it later, so references point forwards. The reader therefore takes two passes: it lists
 * the records by id, then builds from the root downward along the fields of the target types. Both
 * passes draw on one memory budget. A class without a listed form is a logic error when writing,
 * while a stream that doesn't fit is a BadMessage.
 */
#include "engine/network/ObjectGraph.h"

#include "engine/network/Wire.h"

#include <algorithm>
#include <deque>

namespace engine {
namespace {

enum class GraphRecord : std::uint8_t {
    Header = 0,
    ClassWithId = 1,
    ClassWithMembersAndTypes = 5,
    String = 6,
    TypedPrimitive = 8,
    Reference = 9,
    Null = 10,
    End = 11,
    Library = 12,
    PrimitiveArray = 15,
    ObjectArray = 16,
};
// These values are bytes of the stream: ObjectArray counts on from Class and is 5.
enum class MemberKind : std::uint8_t { Primitive, String, Object, Class = 4, ObjectArray, PrimitiveArray = 7 };
enum class Primitive : std::uint8_t { None = 0, Boolean = 1, Int32 = 8, Single = 11 };

/// References may lead to one object any number of times, so a short stream could ask for a copy of it at each.
constexpr std::size_t largestGraph = 16 << 20; // bytes in memory

constexpr std::int32_t noHeaders = -1, majorVersion = 1, minorVersion = 0;

// Types are compared by the address of their table. None stands for whatever isn't a bare
// primitive here, which includes integers of other widths.
Primitive PrimitiveOf(const Type& type) {
    if (&type == &TypeOf<bool>()) return Primitive::Boolean;
    if (&type == &TypeOf<std::int32_t>()) return Primitive::Int32;
    return &type == &TypeOf<float>() ? Primitive::Single : Primitive::None;
}

const GraphClass& ClassOf(std::span<const GraphClass> classes, const Type& type) {
    const auto found = std::ranges::find(classes, &type, [](const GraphClass& listed) { return &listed.type; });
    if (found == classes.end()) throw std::logic_error(std::string(type.name) + " has no form in an object graph");
    return *found;
}

/// Writes breadth first: a member refers to its object, which follows later.
class GraphWriter {
public:
    explicit GraphWriter(std::span<const GraphClass> classes) : classes(classes) {}

    std::string Write(void* root) {
        // The root gets id 1, as ids are counted up before use. The class list must not be empty.
        waiting.push_back({++lastId, classes.front().type, root});
        Begin(GraphRecord::Header, lastId);
        for (std::int32_t number : {noHeaders, majorVersion, minorVersion}) out.Raw(number);
        // Object may append to the queue while it works on the front. A deque keeps references to
        // its elements valid through that, and the front is removed only afterwards.
        for (; !waiting.empty(); waiting.pop_front()) Object(waiting.front());
        out.Raw(GraphRecord::End);
        return std::move(out.bytes);
    }

private:
    struct Waiting {
        std::int32_t id;
        const Type& type;
        void* value;
    };

    void Begin(GraphRecord record, std::int32_t id) {
        out.Raw(record);
        out.Raw(id);
    }
    void Count(std::size_t count) { out.Raw(static_cast<std::int32_t>(count)); }
    // Writes the length seven bits at a time, the lowest first, with the top bit set while more
    // follow: 300 becomes the bytes AC 02.
    void Text(std::string_view text) {
        std::size_t length = text.size();
        for (; length >= 0x80; length >>= 7) out.Raw(static_cast<std::uint8_t>(length | 0x80));
        out.Raw(static_cast<std::uint8_t>(length));
        out.bytes += text;
    }
    void Bare(const Type& primitive, const void* value) {
        out.bytes.append(static_cast<const char*>(value), primitive.size);
    }

    // Writes a member whose type the reader can't foresee, so a record kind goes in front. A
    // holder vanishes: its content is written in its place, or Null. Text is written on the spot,
    // while larger things get an id now and their record later. Objects aren't recognised again,
    // so one that is reached twice is written twice.
    void Value(const Type& type, void* value) {
        if (type.kind == TypeKind::Holder) {
            void* held = type.holder->get(value);
            return held ? Value(type.element(), held) : out.Raw(GraphRecord::Null);
        }
        if (PrimitiveOf(type) != Primitive::None) {
            out.Raw(GraphRecord::TypedPrimitive);
            out.Raw(PrimitiveOf(type));
            return Bare(type, value);
        }
        if (type.kind == TypeKind::Text) {
            Begin(GraphRecord::String, ++lastId);
            return Text(*static_cast<std::string*>(value));
        }
        Begin(GraphRecord::Reference, ++lastId);
        waiting.push_back({lastId, type, value});
    }

    void Object(const Waiting& object) {
        if (object.type.kind == TypeKind::List) return List(object);
        if (object.type.kind == TypeKind::Map) return Map(object);
        // The first object of a class carries the description and later ones point to it. If
        // object 1 described the class, object 5 begins with ClassWithId, 5, 1.
        if (const auto [first, isNew] = described.emplace(&object.type, object.id); isNew) {
            Describe(object);
        } else {
            Begin(GraphRecord::ClassWithId, object.id);
            out.Raw(first->second);
        }
        for (const Field& field : object.type.Fields()) {
            void* member = field.In(object.value);
            // A primitive needs no record kind, because the class description has named its type.
            // ListInstance in the reader makes the same distinction.
            PrimitiveOf(*field.type) == Primitive::None ? Value(*field.type, member) : Bare(*field.type, member);
        }
    }

    void List(const Waiting& list) {
        const Type& element = list.type.element();
        if (PrimitiveOf(element) == Primitive::None) throw std::logic_error("a graph's lists hold primitives only");
        const std::size_t count = list.type.list->count(list.value);
        Begin(GraphRecord::PrimitiveArray, list.id);
        Count(count);
        out.Raw(PrimitiveOf(element));
        for (std::size_t i = 0; i < count; ++i) Bare(element, list.type.list->at(list.value, i));
    }

    // A map becomes a flat array of keys and values in turn, so two entries are counted as four
    // elements.
    void Map(const Waiting& map) {
        Begin(GraphRecord::ObjectArray, map.id);
        Count(2 * map.type.map->count(map.value));
        auto writeEntry = [&](const void* key, void* value) {
            Value(map.type.key(), const_cast<void*>(key));
            Value(map.type.element(), value);
        };
        // The walk takes a plain function and a pointer, so the lambda travels as that pointer and
        // is cast back inside.
        map.type.map->walk(map.value, &writeEntry, [](void* write, const void* key, void* value) {
            (*static_cast<decltype(writeEntry)*>(write))(key, value);
        });
    }

    void Describe(const Waiting& object) {
        const FieldList& fields = object.type.Fields();
        // A library is declared before the record that names it.
        const std::int32_t library = LibraryOf(object.type);
        // DescribeMember asks for these libraries in the middle of the class record. They must be
        // declared by then, or a Library record would land inside it.
        for (const Field& field : fields) {
            if (KindOf(*field.type) == MemberKind::Class) LibraryOf(Held(*field.type));
        }
        Begin(GraphRecord::ClassWithMembersAndTypes, object.id);
        Text(ClassOf(classes, object.type).name);
        Count(fields.size());
        // Names, kinds and details stand in three separate runs, which DescribedClass reads in the
        // same order.
        for (const Field& field : fields) Text(field.name);
        for (const Field& field : fields) out.Raw(KindOf(*field.type));
        for (const Field& field : fields) DescribeMember(*field.type);
        out.Raw(library);
    }

    // Strings, maps and plain objects need no details beyond their kind.
    void DescribeMember(const Type& type) {
        if (KindOf(type) == MemberKind::Primitive) out.Raw(PrimitiveOf(type));
        if (KindOf(type) == MemberKind::PrimitiveArray) out.Raw(PrimitiveOf(Held(type).element()));
        if (KindOf(type) != MemberKind::Class) return;
        Text(ClassOf(classes, Held(type)).name);
        out.Raw(LibraryOf(Held(type)));
    }

    /// Declares it at the first call.
    std::int32_t LibraryOf(const Type& record) {
        // The next id is offered on trial and is used up only if the library is new.
        const auto [library, isNew] = libraries.emplace(ClassOf(classes, record).library, lastId + 1);
        if (isNew) {
            Begin(GraphRecord::Library, ++lastId);
            Text(library->first);
        }
        return library->second;
    }

    static const Type& Held(const Type& type) { return type.kind == TypeKind::Holder ? type.element() : type; }
    static MemberKind KindOf(const Type& type) {
        if (PrimitiveOf(type) != Primitive::None) return MemberKind::Primitive;
        switch (Held(type).kind) {
        case TypeKind::Text: return MemberKind::String;
        case TypeKind::Record: return MemberKind::Class;
        case TypeKind::List: return MemberKind::PrimitiveArray;
        case TypeKind::Map: return MemberKind::ObjectArray;
        // A holder of a primitive ends here: it may be null, so it is declared as an object and
        // written with its type in front.
        default: return MemberKind::Object;
        }
    }

    std::span<const GraphClass> classes;
    WireWriter out;
    std::int32_t lastId = 0;
    std::deque<Waiting> waiting;
    std::map<const Type*, std::int32_t> described; // the id of each class's first object
    // The names are not copied, so the class list has to outlive the writer.
    std::map<std::string_view, std::int32_t> libraries;
};

/// Lists the stream's objects first, since references lead forwards. The root's fields then decide what is built.
class GraphReader {
public:
    GraphReader(std::span<const GraphClass> classes, std::string_view stream) : classes(classes), in(stream) {}

    void Read(void* root) {
        Expect(in.Raw<GraphRecord>() == GraphRecord::Header, "no object graph");
        const auto rootId = in.Raw<std::int32_t>();
        in.Raw<std::int32_t>(); // the id of its headers
        // The left side of && is read first, so the major version comes before the minor one.
        Expect(in.Raw<std::int32_t>() == majorVersion && in.Raw<std::int32_t>() == minorVersion, "another version");
        for (GraphRecord record; (record = in.Raw<GraphRecord>()) != GraphRecord::End;) ListObject(record);
        in.ExpectEnd();
        // The root is built as if a member had referred to it, so it passes the same checks as
        // other objects.
        Build(classes.front().type, root, {.id = rootId});
    }

private:
    /// A primitive, a reference, or null.
    struct Member {
        Primitive primitive = Primitive::None;
        // A view into the stream, which must stay in place until the building is done.
        std::string_view bytes;
        std::optional<std::int32_t> id;
    };
    // The kind is the one a target type must have: a primitive array is listed as List, an object
    // array as Map. `record` is set for class objects, `text` for strings, and `members` for the
    // others.
    struct Listed {
        TypeKind kind = TypeKind::Record;
        const Type* record = nullptr;
        std::string_view text;
        std::vector<Member> members;
    };

    static void Expect(bool holds, const char* otherwise) {
        if (!holds) throw BadMessage(otherwise);
    }
    void Spend(std::size_t bytes) {
        // Compares with what is left instead of adding up a total, so a huge size can't overflow
        // the sum.
        Expect(bytes <= memoryLeft, "a graph that is too large");
        memoryLeft -= bytes;
    }

    std::string_view Text() {
        std::size_t length = 0;
        // Five bytes at most, with shifts from 0 to 28. AC 02 gives 44 + 256 = 300.
        for (int shift = 0; shift < 35; shift += 7) {
            const auto byte = in.Raw<std::uint8_t>();
            length |= static_cast<std::size_t>(byte & 0x7F) << shift;
            if (byte < 0x80) return in.Take(length);
        }
        throw BadMessage("number too long");
    }
    /// Every element takes a byte at least.
    std::size_t Count() {
        // Read as unsigned, so a negative count turns into a huge one and fails below.
        const auto count = in.Raw<std::uint32_t>();
        // Takes from a copy of the reader: this tests that enough bytes are left without using
        // them up, before a loop runs that many times.
        WireReader(in).Take(count);
        return count;
    }
    Listed& Add(std::int32_t id, TypeKind kind) {
        Spend(sizeof(Listed));
        const auto [entry, isNew] = objects.emplace(id, Listed{kind});
        Expect(isNew, "two objects of one id");
        // The reference stays good while ListInstance adds strings to the same map, as std::map
        // doesn't move its entries.
        return entry->second;
    }
    const Listed& Find(std::optional<std::int32_t> id, TypeKind kind) const {
        const auto found = id ? objects.find(*id) : objects.end();
        Expect(found != objects.end() && found->second.kind == kind, "a member of another kind");
        return found->second;
    }

    void ListObject(GraphRecord record) {
        const auto id = in.Raw<std::int32_t>();
        switch (record) {
        case GraphRecord::Library: Text(); return;
        case GraphRecord::ClassWithMembersAndTypes: return ListInstance(id, DescribedClass());
        // The class is taken from an object listed earlier, so a description has to come before
        // the records that point to it.
        case GraphRecord::ClassWithId: return ListInstance(id, *Find(in.Raw<std::int32_t>(), TypeKind::Record).record);
        case GraphRecord::PrimitiveArray: return ListPrimitives(Add(id, TypeKind::List));
        case GraphRecord::ObjectArray: return ListValues(Add(id, TypeKind::Map));
        default: throw BadMessage("an unknown record");
        }
    }

    // The class must have the same members in the same order as its table, because ListInstance
    // then reads the values by that table and not by the stream's description.
    const Type& DescribedClass() {
        const auto listed = std::ranges::find(classes, Text(), &GraphClass::name);
        Expect(listed != classes.end(), "a class that is not listed");
        const FieldList& fields = listed->type.Fields();
        Expect(Count() == fields.size(), "a class with other members");
        for (const Field& field : fields) Expect(Text() == field.name, "a class with other members");
        const std::string_view kinds = in.Take(fields.size());
        for (std::size_t i = 0; i < fields.size(); ++i) {
            const auto kind = static_cast<MemberKind>(kinds[i]);
            const Primitive primitive = kind == MemberKind::Primitive ? in.Raw<Primitive>() : Primitive::None;
            // For members that aren't primitive both sides are None. Their kind is compared later,
            // when Build looks up the object.
            Expect(primitive == PrimitiveOf(*fields[i].type), "a member of another kind");
            // The array names its element type again in its own record.
            if (kind == MemberKind::PrimitiveArray) in.Raw<Primitive>();
            if (kind != MemberKind::Class) continue;
            Text();                 // the member's class, which its object names again
            in.Raw<std::int32_t>(); // and that class's library
        }
        in.Raw<std::int32_t>(); // its library
        return listed->type;
    }

    void ListInstance(std::int32_t id, const Type& record) {
        Listed& object = Add(id, TypeKind::Record);
        object.record = &record;
        for (const Field& field : record.Fields()) {
            const Primitive primitive = PrimitiveOf(*field.type);
            object.members.push_back(primitive == Primitive::None ? Value() : Bare(primitive));
        }
    }
    void ListPrimitives(Listed& array) {
        std::size_t left = Count();
        for (const auto primitive = in.Raw<Primitive>(); left > 0; --left) array.members.push_back(Bare(primitive));
    }
    void ListValues(Listed& array) {
        for (std::size_t left = Count(); left > 0; --left) array.members.push_back(Value());
    }

    Member Bare(Primitive primitive) {
        Spend(sizeof(Member));
        // One byte for a Boolean and four for the other codes. Whether the code fits the target is
        // tested in BuildPrimitive.
        return {primitive, in.Take(primitive == Primitive::Boolean ? 1 : 4)};
    }
    Member Value() {
        Spend(sizeof(Member));
        switch (in.Raw<GraphRecord>()) {
        case GraphRecord::Null: return {};
        case GraphRecord::TypedPrimitive: return Bare(in.Raw<Primitive>());
        case GraphRecord::Reference: return {.id = in.Raw<std::int32_t>()};
        case GraphRecord::String: {
            const auto id = in.Raw<std::int32_t>();
            // The string is listed under its own id and the member refers to it, so Build treats
            // it like other references.
            Add(id, TypeKind::Text).text = Text();
            return {.id = id};
        }
        default: throw BadMessage("an unknown record");
        }
    }

    void Build(const Type& type, void* value, const Member& member) {
        // Charged at each visit and not once per object, so an object with ten references to it is
        // paid for ten times.
        Spend(type.size);
        // Stands before the test for null, because a primitive can't be null: BuildPrimitive
        // refuses it.
        if (PrimitiveOf(type) != Primitive::None) return BuildPrimitive(type, value, member);
        if (!member.id && member.primitive == Primitive::None) return; // null leaves the field empty
        // The same member is built again into the new content. Null has returned above, so the
        // holder stays empty for it.
        if (type.kind == TypeKind::Holder) return Build(type.element(), type.holder->make(value), member);
        // A primitive where an object is wanted has no id and fails here as well.
        const Listed& object = Find(member.id, type.kind);
        switch (type.kind) {
        case TypeKind::Text:
            Spend(object.text.size());
            *static_cast<std::string*>(value) = object.text;
            return;
        case TypeKind::Map: return BuildMap(type, value, object.members);
        case TypeKind::List:
            // Each element is built before the next is appended, since growing the list may move
            // the earlier ones.
            for (const Member& element : object.members) Build(type.element(), type.list->append(value), element);
            return;
        default: return BuildRecord(type, value, object);
        }
    }
    static void BuildPrimitive(const Type& type, void* value, const Member& member) {
        Expect(member.primitive == PrimitiveOf(type), "a member of another kind");
        WireReader bytes(member.bytes);
        type.kind == TypeKind::Integer ? SetInteger(type, value, bytes.Raw<std::int32_t>()) : bytes.Value(type, value);
    }
    void BuildRecord(const Type& type, void* value, const Listed& object) {
        Expect(object.record == &type, "a member of another class");
        auto member = object.members.begin();
        // ListInstance has added one member for each field of this same type, so the iterator
        // can't run past the end.
        for (const Field& field : type.Fields()) Build(*field.type, field.In(value), *member++);
    }
    void BuildMap(const Type& type, void* map, std::span<const Member> members) {
        Expect(members.size() % 2 == 0, "a key without a value");
        for (std::size_t i = 0; i < members.size(); i += 2) {
            std::int32_t number = 0;
            std::string text;
            // The key is built in a local first, with room for a text or a four-byte number,
            // because the map needs the finished key to insert its entry.
            void* key = type.key().kind == TypeKind::Text ? static_cast<void*>(&text) : &number;
            Build(type.key(), key, members[i]);
            // Tested before the insertion, so the order in the stream doesn't decide between two
            // values.
            Expect(!type.map->find(map, key), "a key comes twice");
            Build(type.element(), type.map->insert(map, key), members[i + 1]);
        }
    }

    std::span<const GraphClass> classes;
    WireReader in;
    std::map<std::int32_t, Listed> objects;
    std::size_t memoryLeft = largestGraph;
};

} // namespace

std::string WriteObjectGraph(std::span<const GraphClass> classes, const void* root) {
    // The type tables have one set of accessors for reading and changing.
    return GraphWriter(classes).Write(const_cast<void*>(root));
}

void ReadObjectGraph(std::span<const GraphClass> classes, std::string_view stream, void* root) {
    // A null member leaves its field as it is, so old contents have to go first. If the reading
    // fails, they don't come back, and the root may be partly built.
    classes.front().type.renew(root);
    GraphReader(classes, stream).Read(root);
}

} // namespace engine
