#include "engine/core/Rotation.h"
#include "engine/data/OrderedMap.h"
#include "engine/security/Encoding.h"
#include "tests/engine/network/NetworkRig.h"

namespace nettest {
namespace {

enum class Shade { Light, Dark };
REFLECT_ENUM(Shade, Light, Dark)

struct Marker {
    int id = 0;
    Shade shade{};
    bool isOn = false;
    std::string name;
    REFLECT(Marker, id, shade, isOn, name)
};

struct Banner : Marker {
    std::string text;
    REFLECT_DERIVED(Banner, Marker, text)
};

template <class T>
std::string BytesOf(const T& value) {
    WireWriter writer;
    writer.Write(value);
    return writer.bytes;
}

/// Also checks that the reader makes the same value of the bytes, and refuses every part of them.
template <class T>
std::string HexOf(const T& value) {
    const std::string bytes = BytesOf(value);
    WireReader reader(bytes);
    EXPECT_EQ(BytesOf(reader.Read<T>()), bytes);
    EXPECT_TRUE(reader.IsAtEnd());
    for (std::size_t size = 0; size < bytes.size(); ++size) {
        EXPECT_THROW(WireReader(std::string_view(bytes).substr(0, size)).Read<T>(), BadMessage);
    }
    return ToHex(bytes);
}

TEST(Wire, ValuesHaveTheirAgreedBytes) {
    using Map = OrderedMap<int, bool>;
    App app;
    const std::pair<std::string, std::string> cases[]{
        {HexOf(0) + HexOf(-1) + HexOf(1) + HexOf(64) + HexOf(300), "0001028001d804"},
        {HexOf(INT64_MIN), "ffffffffffffffffff01"},
        {HexOf(std::uint8_t{200}), "c8"},
        {HexOf(Shade{9}), "12"},
        {HexOf(glm::vec2(1, -2)), "0000803f000000c0"},
        {HexOf(std::string("ab")), "046162"},
        {HexOf(std::optional<std::string>()) + HexOf(std::optional<std::string>("")), "0100"},
        {HexOf(std::vector{1, 2}), "040204"},
        {HexOf(std::optional<std::vector<int>>()) + HexOf(std::optional(std::vector{1})), "010202"},
        {HexOf(std::optional<Map>()) + HexOf(std::optional(Map())) + HexOf(Map()), "0100000000"},
        {HexOf(Map{{2, true}, {1, false}}), "000404010200"},
        {HexOf(std::optional<Marker>()), "01"},
        {HexOf(std::optional(Marker{3, Shade::Dark, true, ""})), "0006020100"},
        {HexOf(std::optional(Banner{{3, Shade::Dark, true, ""}, "a"})), "00026106020100"},
        {HexOf(Ref<Crate>()), "ffff00"},
        {HexOf(ConnectionId{258}), "0201"},
    };
    for (const auto& [bytes, expected] : cases) EXPECT_EQ(bytes, expected);
    EXPECT_FALSE(WireReader("\x02").Read<bool>());
}

TEST(Wire, RefusesWhatNoWriterMakes) {
    EXPECT_THROW(WireReader(BytesOf(1 << 30)).Read<std::vector<int>>(), BadMessage);
    EXPECT_THROW(WireReader(BytesOf(-2)).Read<std::string>(), BadMessage);
    EXPECT_THROW(WireReader(BytesOf(std::int64_t{1} << 40)).Read<int>(), BadMessage);
    EXPECT_THROW(WireReader(std::string(11, '\xff')).Read<std::int64_t>(), BadMessage);
    EXPECT_THROW(WireReader(BytesOf(glm::vec2(0, INFINITY))).Read<glm::vec2>(), BadMessage);
}

TEST(Wire, RotationsStayWithinAQuarterDegree) {
    for (float degrees = 0; degrees < 3600; degrees += 7) {
        glm::quat turn = Rotation::FromEuler({degrees * 0.7f, degrees * 0.1f, 0});
        std::string bytes = BytesOf(turn);
        ASSERT_EQ(bytes.size(), 4u);
        glm::vec3 ahead{0, 0, 1};
        ASSERT_LT(Rotation::Between(WireReader(bytes).Read<glm::quat>() * ahead, turn * ahead), 0.25f);
    }
}

TEST(Wire, AReferenceToAnotherClassFailsAndOneToAVanishedObjectIsNone) {
    NetworkRig rig;
    Crate& crate = *rig.All<Crate>(0)[1];
    std::string bytes = BytesOf(Ref<Crate>(&crate));
    EXPECT_EQ(WireReader(bytes).Read<Ref<Crate>>(), &crate);
    EXPECT_THROW(WireReader(bytes).Read<Ref<Cart>>(), BadMessage);
    network->Despawn(crate);
    EXPECT_FALSE(WireReader(bytes).Read<Ref<Crate>>());
}

} // namespace
} // namespace nettest
