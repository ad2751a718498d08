#include "engine/network/Wire.h"

#include "engine/network/Network.h"

#include <bit>
#include <cmath>

namespace engine {
namespace {

static_assert(std::endian::native == std::endian::little, "numbers of fixed width are copied as they lie in memory");

constexpr float largestSmallComponent = 0.70710678f; // of a unit quaternion, beside its largest
constexpr int rotationSteps = 511;                   // to each side, so that zero stays zero and nothing upright leans

bool IsByte(const Type& type) {
    return type.kind == TypeKind::Integer && type.size == 1;
}

/// Texts and lists say that they are missing in their count.
bool HasCount(const Type& type) {
    return type.kind == TypeKind::Text || type.kind == TypeKind::List;
}

/// How many floats a vector has; 0 for every other type.
int FloatsIn(const Type& type) {
    if (&type == &TypeOf<glm::vec2>()) return 2;
    if (&type == &TypeOf<glm::vec3>()) return 3;
    return &type == &TypeOf<glm::vec4>() ? 4 : 0;
}

const ReferenceAccess& NetworkedReference(const Type& type) {
    const ReferenceAccess* access = ReferenceOf(type);
    if (!access) throw std::logic_error("this type has no encoding on the wire");
    return *access;
}

template <class Visit>
void ForEachFieldOwnFirst(const Type& record, void* value, Visit visit) {
    char* start = static_cast<char*>(value);
    for (const FieldEntry* entry = record.entries; entry->name; ++entry) visit(entry->type(), start + entry->place);
    if (record.base) ForEachFieldOwnFirst(record.base(), start + record.baseOffset(), visit);
}

template <class Real>
void ReadFinite(WireReader& reader, void* value) {
    auto real = reader.Raw<Real>();
    if (!std::isfinite(real)) throw BadMessage("not a finite number");
    *static_cast<Real*>(value) = real;
}

} // namespace

void WireWriter::Packed(std::int64_t number) {
    std::uint64_t rest = (static_cast<std::uint64_t>(number) << 1) ^ static_cast<std::uint64_t>(number >> 63);
    for (; rest >= 0x80; rest >>= 7) bytes += static_cast<char>(rest | 0x80);
    bytes += static_cast<char>(rest);
}

void WireWriter::Text(std::string_view text) {
    Packed(std::ssize(text));
    bytes += text;
}

void WireWriter::Rotation(glm::quat rotation) {
    rotation = glm::normalize(rotation);
    int largest = 0;
    for (int i = 1; i < 4; ++i) {
        if (std::abs(rotation[i]) > std::abs(rotation[largest])) largest = i;
    }
    if (rotation[largest] < 0) rotation = -rotation;
    auto bits = static_cast<std::uint32_t>(largest);
    for (int i = 0; i < 4; ++i) {
        if (i == largest) continue;
        long steps = std::lround(rotation[i] / largestSmallComponent * rotationSteps);
        bits = bits << 10 | (std::clamp<long>(steps, -rotationSteps, rotationSteps) + rotationSteps);
    }
    Raw(bits);
}

void WireWriter::Value(const Type& type, const void* constant) {
    void* value = const_cast<void*>(constant); // the type tables have one set of accessors for reading and changing
    if (&type == &TypeOf<ConnectionId>()) return Raw(*static_cast<ConnectionId*>(value));
    if (IsByte(type)) return Raw(*static_cast<std::uint8_t*>(value));
    switch (type.kind) {
    case TypeKind::Bool: return Raw(*static_cast<bool*>(value));
    case TypeKind::Integer:
    case TypeKind::Enum: return Packed(GetInteger(type, value));
    case TypeKind::Real: bytes.append(static_cast<char*>(value), type.size); return;
    case TypeKind::Text: return Text(*static_cast<std::string*>(value));
    case TypeKind::Record:
        return ForEachFieldOwnFirst(type, value, [this](const Type& of, void* field) { Value(of, field); });
    case TypeKind::Holder: return Optional(type, value);
    case TypeKind::List:
        Packed(static_cast<std::int64_t>(type.list->count(value)));
        for (std::size_t i = 0; i < type.list->count(value); ++i) Value(type.element(), type.list->at(value, i));
        return;
    case TypeKind::Map: Raw(false); return Map(type, value);
    case TypeKind::Custom: return Custom(type, value);
    }
}

void WireWriter::Optional(const Type& type, void* holder) {
    const Type& element = type.element();
    void* held = type.holder->get(holder);
    if (!held) return HasCount(element) ? Packed(-1) : Raw(true);
    if (!HasCount(element) && element.kind != TypeKind::Map) Raw(false);
    Value(element, held);
}

void WireWriter::Map(const Type& type, void* map) {
    Packed(static_cast<std::int64_t>(type.map->count(map)));
    auto writeEntry = [&](const void* key, void* value) {
        Value(type.key(), key);
        Value(type.element(), value);
    };
    type.map->walk(map, &writeEntry, [](void* write, const void* key, void* value) {
        (*static_cast<decltype(writeEntry)*>(write))(key, value);
    });
}

void WireWriter::Custom(const Type& type, void* value) {
    if (&type == &TypeOf<glm::quat>()) return Rotation(*static_cast<glm::quat*>(value));
    if (FloatsIn(type) > 0) {
        bytes.append(static_cast<char*>(value), type.size);
        return;
    }
    auto* component = dynamic_cast<NetworkComponent*>(NetworkedReference(type).get(value));
    bool isKnown = component && component->IsSpawned();
    Raw(isKnown ? component->ObjectId() : noObject);
    Raw<std::uint8_t>(isKnown ? component->ComponentIndex() : 0);
}

std::string_view WireReader::Take(std::size_t count) {
    if (count > bytes.size()) throw BadMessage("cut short");
    std::string_view taken = bytes.substr(0, count);
    bytes.remove_prefix(count);
    return taken;
}

void WireReader::ExpectEnd() const {
    if (!IsAtEnd()) throw BadMessage("too long");
}

std::int64_t WireReader::Packed() {
    std::uint64_t folded = 0;
    for (int shift = 0; shift < 64; shift += 7) {
        auto byte = Raw<std::uint8_t>();
        folded |= static_cast<std::uint64_t>(byte & 0x7F) << shift;
        if (byte < 0x80) return static_cast<std::int64_t>(folded >> 1) ^ -static_cast<std::int64_t>(folded & 1);
    }
    throw BadMessage("number too long");
}

std::optional<std::size_t> WireReader::CountIfPresent() {
    std::int64_t count = Packed();
    if (count == -1) return std::nullopt;
    // Every element takes a byte at least, so no count can make the reader allocate or loop beyond the message.
    if (count < 0 || count > std::ssize(bytes)) throw BadMessage("impossible count");
    return count;
}

glm::quat WireReader::Rotation() {
    auto bits = Raw<std::uint32_t>();
    int largest = static_cast<int>(bits >> 30);
    glm::quat rotation(0, 0, 0, 0);
    for (int i = 3; i >= 0; --i) {
        if (i == largest) continue;
        rotation[i] = (static_cast<float>(bits & 1023) - rotationSteps) / rotationSteps * largestSmallComponent;
        bits >>= 10;
    }
    rotation[largest] = std::sqrt(std::max(0.0f, 1 - glm::dot(rotation, rotation)));
    return glm::normalize(rotation);
}

void WireReader::Value(const Type& type, void* value) {
    if (&type == &TypeOf<ConnectionId>()) return Connection(*static_cast<ConnectionId*>(value));
    switch (type.kind) {
    case TypeKind::Bool: *static_cast<bool*>(value) = Raw<std::uint8_t>() == 1; return;
    case TypeKind::Integer:
    case TypeKind::Enum: return Integer(type, value);
    case TypeKind::Real:
        return type.size == sizeof(float) ? ReadFinite<float>(*this, value) : ReadFinite<double>(*this, value);
    case TypeKind::Text: *static_cast<std::string*>(value) = Text(); return;
    case TypeKind::Record:
        return ForEachFieldOwnFirst(type, value, [this](const Type& of, void* field) { Value(of, field); });
    case TypeKind::Holder: return Optional(type, value);
    case TypeKind::List:
        type.list->clear(value);
        for (std::size_t left = Count(); left > 0; --left) Value(type.element(), type.list->append(value));
        return;
    case TypeKind::Map:
        type.map->clear(value);
        if (!Read<bool>()) Map(type, value);
        return;
    case TypeKind::Custom: return Custom(type, value);
    }
}

void WireReader::Connection(ConnectionId& connection) {
    connection = Raw<ConnectionId>();
    if (sender != ConnectionId::None && connection != sender) throw BadMessage("names another connection");
}

void WireReader::Integer(const Type& type, void* value) {
    if (IsByte(type)) {
        *static_cast<std::uint8_t*>(value) = Raw<std::uint8_t>();
        return;
    }
    std::int64_t number = Packed();
    if (!FitsInteger(type, number)) throw BadMessage("number out of range");
    SetInteger(type, value, number);
}

void WireReader::Optional(const Type& type, void* holder) {
    const Type& element = type.element();
    WireReader behindMark = *this;
    bool isMissing = HasCount(element) ? !behindMark.CountIfPresent() : behindMark.Read<bool>();
    // Texts, lists and maps read their own mark.
    if (isMissing || (!HasCount(element) && element.kind != TypeKind::Map)) *this = behindMark;
    if (isMissing) return type.holder->reset(holder);
    Value(element, type.holder->make(holder));
}

void WireReader::Map(const Type& type, void* map) {
    std::string text;
    std::int64_t number = 0; // room for an integer or enumeration of any width
    void* key = type.key().kind == TypeKind::Text ? static_cast<void*>(&text) : &number;
    for (std::size_t left = Count(); left > 0; --left) {
        Value(type.key(), key);
        Value(type.element(), type.map->insert(map, key));
    }
}

void WireReader::Custom(const Type& type, void* value) {
    if (&type == &TypeOf<glm::quat>()) {
        *static_cast<glm::quat*>(value) = Rotation();
    } else if (int floats = FloatsIn(type); floats > 0) {
        for (int i = 0; i < floats; ++i) ReadFinite<float>(*this, static_cast<float*>(value) + i);
    } else {
        auto objectId = Raw<std::uint16_t>();
        NetworkComponent* component = network->Find(objectId, Raw<std::uint8_t>());
        if (!NetworkedReference(type).set(value, component)) throw BadMessage("a reference to another class");
    }
}

void FieldConverter<glm::quat>::Read(JsonReader& reader, glm::quat& rotation) {
    glm::vec4 parts{0, 0, 0, 1};
    FieldConverter<glm::vec4>::Read(reader, parts);
    rotation = {parts.w, parts.x, parts.y, parts.z};
}

void FieldConverter<glm::quat>::Write(JsonWriter& writer, const glm::quat& rotation) {
    FieldConverter<glm::vec4>::Write(writer, {rotation.x, rotation.y, rotation.z, rotation.w});
}

} // namespace engine
