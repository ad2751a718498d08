#pragma once
#include "engine/data/Reflect.h"
#include "engine/data/Vectors.h"
#include "engine/ui/Fields.h"

#include <string>
#include <vector>

namespace engine {

enum class BodyShape {
    Human,
    Round, // a ball with a face: fruit, slimes
    Long,  // a tall one: bananas, trees
    Beast, // broad shoulders, head low in front
    Ghost  // floats without legs
};
enum class HairStyle { None, Short, Long, Spiky, Ponytail, Bun };
enum class HeadWear { None, Hood, Helmet, Crown, Band, Cap, PointedHat, Leaves, Flower, Rotor };
enum class Ears { None, Cat, Rabbit, Pointed };
enum class Horns { None, Short, Long, Bull, Antlers };
enum class Eyes { Plain, Angry, Glowing };
REFLECT_NAMED_ENUM(BodyShape, Human, Round, Long, Beast, Ghost)
REFLECT_NAMED_ENUM(HairStyle, None, Short, Long, Spiky, Ponytail, Bun)
REFLECT_NAMED_ENUM(HeadWear, None, Hood, Helmet, Crown, Band, Cap, PointedHat, Leaves, Flower, Rotor)
REFLECT_NAMED_ENUM(Ears, None, Cat, Rabbit, Pointed)
REFLECT_NAMED_ENUM(Horns, None, Short, Long, Bull, Antlers)
REFLECT_NAMED_ENUM(Eyes, Plain, Angry, Glowing)

enum class ItemShape {
    None,
    // held in a hand
    Sword,
    Dagger,
    Axe,
    Hammer,
    Spear,
    Staff,
    Cane,
    Bow,
    Pistol,
    Rifle,
    Shotgun,
    Cannon,
    Claw,
    Bomb,
    Shield,
    Book,
    Clock,
    // worn, collected or found; upright in pictures
    Glove,
    Armor,
    Trousers,
    Ring,
    Necklace,
    Chest,
    Gem,
    Coin,
    Potion,
    Scroll,
    Ticket,
    Ore
};
REFLECT_NAMED_ENUM(ItemShape, None, Sword, Dagger, Axe, Hammer, Spear, Staff, Cane, Bow, Pistol, Rifle, Shotgun, Cannon,
                   Claw, Bomb, Shield, Book, Clock, Glove, Armor, Trousers, Ring, Necklace, Chest, Gem, Coin, Potion,
                   Scroll, Ticket, Ore)

/// What a weapon, tool or other thing looks like.
struct ItemLook {
    ItemShape shape = ItemShape::None;
    Color color = Rgb(0xE9F1FF);  // of the blade, the barrel, the board
    Color accent = Rgb(0xFFC93C); // of the guard, the gem, the trimmings
    float size = 1;               // 1 suits a figure of its size
    REFLECT(ItemLook, shape, color, accent, size)
};

/// A place on a figure that effects and scripts ask for by name.
struct FigurePoint {
    std::string name;
    std::string part = "Body"; // moves with this one
    glm::vec3 offset{0};       // shares of the figure's height
    REFLECT(FigurePoint, name, part, offset)
};

/// What somebody looks like: drawn small in battles and large in menus from the same few words.
struct FigureLook {
    BodyShape shape = BodyShape::Human;
    float height = 1.1f; // metres
    float width = 1;     // 1.2 is stout
    Color skin = Rgb(0xFFD0A6);
    Color color = Rgb(0x5F8BFF);  // of the clothes, or the whole monster
    Color shade = Rgb(0x2C4AA8);  // of the same in the dark
    Color accent = Rgb(0xFFC93C); // of buckles, gems and trimmings
    Color hairColor = Rgb(0x4A3396);
    HairStyle hair = HairStyle::None;
    HeadWear wear = HeadWear::None;
    Ears ears = Ears::None;
    Horns horns = Horns::None;
    Eyes eyes = Eyes::Plain;
    bool hasCape = false;
    Color capeColor = Rgb(0xD23A58);
    bool hasTail = false;
    bool hasArmor = false;
    ItemLook weapon; // in the right hand
    ItemLook offHand;
    std::vector<FigurePoint> points; // beyond those that every figure has
    REFLECT(FigureLook, shape, height, width, skin, color, shade, accent, hairColor, hair, wear, ears, horns, eyes,
            hasCape, capeColor, hasTail, hasArmor, weapon, offHand, points)
};

} // namespace engine
