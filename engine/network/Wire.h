#pragma once
#include "engine/assets/Reference.h"
#include "engine/data/Vectors.h"
#include "engine/network/Connection.h"

#include <cstring>
#include <glm/gtc/quaternion.hpp>
#include <stdexcept>

/// The bytes of network messages. The writer and the reader walk the type tables, so a record needs only its `REFLECT`.
///
///     bool, byte          one byte; only 1 is true
///     integer, enum       zig-zag, then seven bits a byte, lowest first
///     float, vector       IEEE 754, little-endian; must be finite
///     rotation            four bytes: the three smallest components
///     text, list          the count, then the elements; a missing one (`std::optional`) is the count -1
///     map                 a byte that is 1 when it is missing, the count, then keys and values in order
///     record              its own fields, then those of its base
///     optional record     a byte that is 1 when it is missing, then the record
///     `Ref`               a spawned object's id and the component's index in it; an unknown one reads as none
///     `ConnectionId`      two bytes
///
/// A parameter of a remote call may have an encoding of its own instead, in two members:
///     void WriteTo(WireWriter& writer) const;
///     void ReadFrom(WireReader& reader);
namespace engine {

/// Bytes that no writer makes. It fails the read of one message and nothing else.
struct BadMessage : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class WireWriter {
public:
    template <class T>
    void Write(const T& value) {
        if constexpr (requires { value.WriteTo(*this); }) {
            value.WriteTo(*this);
        } else {
            Value(TypeOf<T>(), &value);
        }
    }
    /// A number of fixed width.
    template <class T>
    void Raw(T value) {
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void Packed(std::int64_t number);
    /// Any bytes behind their count.
    void Text(std::string_view text);
    void Rotation(glm::quat rotation);
    void Value(const Type& type, const void* value);

    std::string bytes;

private:
    void Optional(const Type& type, void* holder);
    void Map(const Type& type, void* map);
    void Custom(const Type& type, void* value);
};

/// Reads from bytes that must outlive it. Throws `BadMessage`.
class WireReader {
public:
    explicit WireReader(std::string_view bytes) : bytes(bytes) {}

    template <class T>
    void Read(T& value) {
        if constexpr (requires { value.ReadFrom(*this); }) {
            value.ReadFrom(*this);
        } else {
            Value(TypeOf<T>(), &value);
        }
    }
    template <class T>
    T Read() {
        T value{};
        Read(value);
        return value;
    }
    template <class T>
    T Raw() {
        T value;
        std::memcpy(&value, Take(sizeof value).data(), sizeof value);
        return value;
    }
    std::int64_t Packed();
    /// The length of a text or list, never more than there are bytes left. A missing one has none.
    std::size_t Count() { return CountIfPresent().value_or(0); }
    std::string_view Text() { return Take(Count()); }
    std::string_view Take(std::size_t count);
    glm::quat Rotation();
    void Value(const Type& type, void* value);

    bool IsAtEnd() const { return bytes.empty(); }
    void ExpectEnd() const;

    /// On the server: the only connection that the message may name.
    ConnectionId sender = ConnectionId::None;

private:
    std::optional<std::size_t> CountIfPresent();
    void Connection(ConnectionId& connection);
    void Integer(const Type& type, void* value);
    void Optional(const Type& type, void* holder);
    void Map(const Type& type, void* map);
    void Custom(const Type& type, void* value);

    std::string_view bytes;
};

template <>
struct FieldConverter<glm::quat> {
    static void Read(JsonReader& reader, glm::quat& rotation);
    static void Write(JsonWriter& writer, const glm::quat& rotation);
};

} // namespace engine
