/*
 * Builds the runtime descriptions through which code that knows only void pointers can handle C++
 * values. For each kind of type a template wraps the typed operations in plain functions, gathers
 * their addresses in an access table and points a Type at it. TypeMaker picks the wrapper by
 * specialization, and types without one go through their FieldConverter. The tables are constants
 * made at compile time, so they can be used before any dynamic initializer has run. The void
 * pointers are not checked: each must point to exactly the type its table was made for.
 */
#pragma once
// The part of Reflect.h that makes the tables of C++ types; nobody else includes it.

namespace engine::detail {

// Puts a value back to its initial state in the same memory, so its address stays valid while all
// it owned is released.
template <class T>
void Renew(void* value) {
    static_cast<T*>(value)->~T();
    new (value) T();
}

template <class T>
bool IsExact(const void* value) {
    // For a polymorphic T typeid looks at the living object, so this is false if value is really
    // of a class derived from T.
    return typeid(*static_cast<const T*>(value)) == typeid(T);
}

// Measures how far the Base part lies from the start of a T, using only an address; no T is ever
// built in place. It is not zero for a second base, for example. The casts cannot run at compile
// time, so the table stores this function and not its result.
template <class T, class Base>
std::size_t BaseOffset() {
    alignas(T) static char place[sizeof(T)];
    return reinterpret_cast<char*>(static_cast<Base*>(reinterpret_cast<T*>(place))) - place;
}

template <class T>
constexpr Type RecordType(std::string_view name, const FieldEntry* entries, TypeGetter base,
                          std::size_t (*baseOffset)()) {
    void (*renew)(void*) = nullptr;
    // Stays null for types without a default constructor, so test it before a call.
    if constexpr (__is_constructible(T)) renew = &Renew<T>;
    bool (*isExact)(const void*) = nullptr;
    if constexpr (__is_polymorphic(T)) isExact = &IsExact<T>;
    return {.name = name,
            .kind = TypeKind::Record,
            .size = sizeof(T),
            .renew = renew,
            .isExact = isExact,
            .base = base,
            .baseOffset = baseOffset,
            .entries = entries};
}

// Size and sign come from the underlying type and tell how to widen the stored bytes: the byte FF
// is -1 if signed and 255 if not.
template <class E>
constexpr Type EnumType(std::string_view name, const FieldEntry* entries, bool enumNames) {
    return {.name = name,
            .kind = TypeKind::Enum,
            .isSigned = std::is_signed_v<std::underlying_type_t<E>>,
            .size = sizeof(E),
            .enumNames = enumNames,
            .entries = entries};
}

template <class T, class Converter>
struct CustomMaker {
    static void Read(JsonReader& reader, void* value) { Converter::Read(reader, *static_cast<T*>(value)); }
    static void Write(JsonWriter& writer, const void* value) {
        Converter::Write(writer, *static_cast<const T*>(value));
    }
    static void Copy(void* to, const void* from) {
        // For a type that cannot be assigned this does nothing, and the target keeps its old
        // value.
        if constexpr (std::is_copy_assignable_v<T>) *static_cast<T*>(to) = *static_cast<const T*>(from);
    }
    static bool Equal(const void* a, const void* b) {
        if constexpr (requires(const T& value) { value == value; }) {
            return *static_cast<const T*>(a) == *static_cast<const T*>(b);
        }
        // Without an == of its own, a value equals only itself, by address.
        return a == b;
    }
    static bool IsEmpty(const void* value) {
        // Empty means equal to a freshly made T; a type without == never counts as empty.
        if constexpr (requires(const T& value) { value == T(); }) return *static_cast<const T*>(value) == T();
        return false;
    }
    static constexpr CustomAccess access{&Read, &Write, &Copy, &Equal, &IsEmpty};
    static constinit inline const Type type{
        .name = "value", .kind = TypeKind::Custom, .size = sizeof(T), .renew = &Renew<T>, .custom = &access};
};

/// Types that are neither records nor enumerations; those not listed below have a FieldConverter.
template <class T>
struct TypeMaker : CustomMaker<T, FieldConverter<T>> {};

// Has no body, as it is used only inside decltype: the compiler reads T off the second parameter
// of the converter's Write. That Write must therefore have the form void(JsonWriter&, const T&).
template <class T>
T WrittenType(void (*write)(JsonWriter&, const T&));
template <class Converter>
const Type& ConverterType() {
    return CustomMaker<decltype(WrittenType(&Converter::Write)), Converter>::type;
}

template <class H, class T>
struct HolderMaker {
    static void* Get(void* holder) {
        H& value = *static_cast<H*>(holder);
        // The const is taken off so that a shared_ptr to const T fits the same table; an empty
        // holder gives null.
        return value ? const_cast<std::remove_const_t<T>*>(&*value) : nullptr;
    }
    static void Reset(void* holder) { static_cast<H*>(holder)->reset(); }
    // Holders that cannot share their value leave share null; here only shared_ptr sets it.
    static constexpr HolderAccess Access(void* (*make)(void*), void (*share)(void*, const void*) = nullptr) {
        return {&Get, make, &Reset, share};
    }
};

template <class T>
struct TypeMaker<std::optional<T>> {
    // Destroys a value already held and starts from a new one.
    static void* Make(void* holder) { return &static_cast<std::optional<T>*>(holder)->emplace(); }
    static constexpr HolderAccess access = HolderMaker<std::optional<T>, T>::Access(&Make);
    static constinit inline const Type type{
        .name = "optional", .kind = TypeKind::Holder, .element = &TypeOf<T>, .holder = &access};
};

template <class T>
struct TypeMaker<std::shared_ptr<T>> {
    static void* Make(void* holder) {
        auto value = std::make_shared<std::remove_const_t<T>>();
        // The address is taken before the move empties the local pointer. It is also free of
        // const, so the caller can fill an object the holder shows as const.
        void* made = value.get();
        *static_cast<std::shared_ptr<T>*>(holder) = std::move(value);
        return made;
    }
    // Both holders then own the same object; nothing is copied but the pointer.
    static void Share(void* to, const void* from) {
        *static_cast<std::shared_ptr<T>*>(to) = *static_cast<const std::shared_ptr<T>*>(from);
    }
    static constexpr HolderAccess access = HolderMaker<std::shared_ptr<T>, T>::Access(&Make, &Share);
    static constinit inline const Type type{
        .name = "pointer", .kind = TypeKind::Holder, .element = &TypeOf<std::remove_const_t<T>>, .holder = &access};
};

// The single owner is why there is no Share here.
template <class T>
struct TypeMaker<std::unique_ptr<T>> {
    static void* Make(void* holder) {
        auto& value = *static_cast<std::unique_ptr<T>*>(holder);
        value = std::make_unique<T>();
        return value.get();
    }
    static constexpr HolderAccess access = HolderMaker<std::unique_ptr<T>, T>::Access(&Make);
    static constinit inline const Type type{
        .name = "pointer", .kind = TypeKind::Holder, .element = &TypeOf<T>, .holder = &access};
};

template <class T>
struct TypeMaker<std::vector<T>> {
    using List = std::vector<T>;
    static void Clear(void* list) { static_cast<List*>(list)->clear(); }
    // The address holds only until the list grows again, since a vector may move its elements.
    static void* Append(void* list) { return &static_cast<List*>(list)->emplace_back(); }
    static std::size_t Count(const void* list) { return static_cast<const List*>(list)->size(); }
    // Does not check the index, which must be below Count.
    static void* At(void* list, std::size_t index) { return static_cast<List*>(list)->data() + index; }
    static constexpr ListAccess access{&Clear, &Append, &Count, &At};
    // Only the address of TypeOf is stored, not its result, so an element type may contain a list
    // of itself.
    static constinit inline const Type type{
        .name = "list", .kind = TypeKind::List, .element = &TypeOf<T>, .list = &access};
};

/// Its elements have no places of their own.
template <>
struct TypeMaker<std::vector<bool>> : CustomMaker<std::vector<bool>, FieldConverter<std::vector<bool>>> {};

template <class Map>
struct MapMaker {
    using Key = typename Map::key_type;
    static_assert(std::is_integral_v<Key> || std::is_enum_v<Key> || std::is_same_v<Key, std::string>,
                  "keys of maps are texts, integers or enumerations");
    static void Clear(void* map) { static_cast<Map*>(map)->clear(); }
    static std::size_t Count(const void* map) { return static_cast<const Map*>(map)->size(); }
    static void* Insert(void* map, const void* key) {
        // An existing key keeps its value; a new one gets a default value for the caller to fill.
        return &(*static_cast<Map*>(map))[*static_cast<const Key*>(key)];
    }
    static void* Find(void* map, const void* key) {
        auto found = static_cast<Map*>(map)->find(*static_cast<const Key*>(key));
        return found == static_cast<Map*>(map)->end() ? nullptr : &found->second;
    }
    // Hands context through untouched, so a plain function can carry state. The visitor must not
    // erase the entry it is given, as the loop still steps on from it.
    static void Walk(void* map, void* context, void (*visit)(void*, const void*, void*)) {
        for (auto& [key, value] : *static_cast<Map*>(map)) visit(context, &key, &value);
    }
    static constexpr MapAccess access{&Clear, &Count, &Insert, &Find, &Walk};
    static constinit inline const Type type{.name = "map",
                                            .kind = TypeKind::Map,
                                            .element = &TypeOf<typename Map::mapped_type>,
                                            .key = &TypeOf<Key>,
                                            .map = &access};
};
template <class K, class V, class Less>
struct TypeMaker<std::map<K, V, Less>> : MapMaker<std::map<K, V, Less>> {};
// Matches only the default hash and comparison; a map with others falls back to its
// FieldConverter.
template <class K, class V>
struct TypeMaker<std::unordered_map<K, V>> : MapMaker<std::unordered_map<K, V>> {};
template <class K, class V>
struct TypeMaker<OrderedMap<K, V>> : MapMaker<OrderedMap<K, V>> {};

} // namespace engine::detail
