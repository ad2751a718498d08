/*
 * Builds the objects of a template from its JSON text in two phases. ReadObjects makes the tree,
 * sets what belongs to the objects themselves and attaches components, noting where the values of
 * each stand. FillFields must come afterwards and reads those values, since a reference may name
 * an object that stands later in the text. Members are kept as keys with positions, and a new
 * reader starts wherever a value is needed. Most mistakes are reported with the file name, and the
 * rest is still read.
 */
#include "engine/assets/TemplateReader.h"

#include "engine/assets/AssetReading.h"
#include "engine/assets/AssetStore.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/LayoutRect.h"
#include "engine/core/App.h"
#include "engine/core/Faults.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/core/TypeName.h"
#include "engine/data/JsonReader.h"
#include "engine/physics/Layers.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"

namespace engine {
namespace {

constexpr std::string_view enabledKey = "enabled";

/// One number for all axes, or one for each.
glm::vec3 ReadAxes(JsonReader& reader) {
    // A scale of 2 becomes (2, 2, 2). In a list that is too short the missing axes stay 0.
    if (reader.Peek() != Json::Kind::List) return glm::vec3(static_cast<float>(reader.ReadReal()));
    glm::vec3 value{0};
    int axis = 0;
    reader.BeginList();
    while (reader.NextItem()) {
        // Checked before writing, so that a fourth number cannot land outside the vector.
        if (axis == 3) reader.Fail("expected three numbers");
        value[axis++] = static_cast<float>(reader.ReadReal());
    }
    return value;
}

/// The first object below, parents first, that has the path.
SceneObject* FindBelow(const SceneObject& above, std::string_view path) {
    // Goes down one child's whole branch before the next child, so of several objects that match,
    // one deep in the first branch comes before one in the second.
    if (SceneObject* found = above.Find(path)) return found;
    for (SceneObject* child : above.Children()) {
        if (SceneObject* found = FindBelow(*child, path)) return found;
    }
    return nullptr;
}

// A capital letter marks the key as a component class; other keys are words for the object itself.
bool IsClassName(std::string_view key) {
    return !key.empty() && key[0] >= 'A' && key[0] <= 'Z';
}

} // namespace

SceneObject& TemplateReader::ReadObjects(std::string name) {
    std::vector<Member> members = MembersAt(0);
    // The nested template is made before any member is applied, wherever "template" stands in the
    // text, so that members change the copy.
    top = Begin(members, nullptr);
    // A child without its template is merely left out, but here nothing would remain to return.
    if (!top) throw JsonError("begins with a template that is missing");
    // Set before the members, so that a "name" in the text still replaces it.
    top->SetName(std::move(name));
    for (const Member& member : members) Apply(member, *top);
    return *top;
}

// This reader has no context, and reading a reference through it fails. FillFields therefore makes
// its own.
JsonReader TemplateReader::At(std::size_t position) const {
    return JsonReader(text, {}, position);
}

std::vector<TemplateReader::Member> TemplateReader::MembersAt(std::size_t position) const {
    std::vector<Member> members;
    JsonReader reader = At(position);
    std::string_view key;
    reader.BeginObject();
    while (reader.NextKey(key)) {
        // The position is noted before the value is skipped. The same value can so be read several
        // times, as "copies" needs.
        members.push_back({std::string(key), reader.Position()});
        reader.Skip();
    }
    return members;
}

void TemplateReader::Report(std::size_t position, std::string_view mistake) const {
    AssetReading{.file = fileName}.Report(At(position), mistake);
}

// The result points into `members` and is valid only as long as that list is neither changed nor
// gone.
const TemplateReader::Member* TemplateReader::Find(const std::vector<Member>& members, std::string_view key) {
    auto found = std::find_if(members.begin(), members.end(), [&](const Member& member) { return member.key == key; });
    return found == members.end() ? nullptr : &*found;
}

// Makes the bare object, or a copy of the template it names, in the scene for templates. Null
// means that the named template is missing, which has then been reported.
SceneObject* TemplateReader::Begin(const std::vector<Member>& members, SceneObject* parent) {
    Scene& scene = App::Current().GetScenes().Templates();
    const Member* nested = Find(members, "template");
    if (!nested) return &SceneObject::Create("", {.parent = parent, .scene = &scene});

    std::string path = At(nested->position).ReadText();
    SceneObject* original = assetStore->LoadTemplate(path);
    // Members are applied to a copy, so the nested template itself stays as it is for others who
    // use it.
    if (original) return Instantiate({original}, parent, scene, ReadSwaps(Find(members, "classes"))).front();
    Report(nested->position, fmt::format("there is no template '{}'", path));
    return nullptr;
}

std::vector<ClassSwap> TemplateReader::ReadSwaps(const Member* member) const {
    std::vector<ClassSwap> swaps;
    if (!member) return swaps;
    for (const Member& swap : MembersAt(member->position)) {
        std::string derived = At(swap.position).ReadText();
        const Class* from = classes->Find(swap.key);
        const Class* to = classes->Find(derived);
        // The copier calls makeComponent of the new class without a check, so classes that cannot
        // make one are turned away here.
        if (from && to && to->makeComponent) {
            swaps.push_back({from, to});
        } else {
            Report(swap.position, fmt::format("there is no component {}", from ? derived : swap.key));
        }
    }
    return swaps;
}

SceneObject* TemplateReader::ReadObject(const std::vector<Member>& members, SceneObject& parent) {
    SceneObject* object = Begin(members, &parent);
    if (!object) return nullptr;
    // Comes before the members, so that components and "rect" find the rectangle already there.
    if (parent.rect && !object->rect) object->AddComponent<UiRect>();
    for (const Member& member : members) Apply(member, *object);
    // Without a name the object is called after its last component, so that a path can still find
    // it. A name from a nested template is kept.
    if (object->Name().empty() && !object->Components().empty()) {
        const Component& main = *object->Components().back();
        object->SetName(TypeName(typeid(main)));
    }
    return object;
}

void TemplateReader::ReadChildren(std::size_t position, SceneObject& parent) {
    JsonReader reader = At(position);
    reader.BeginList();
    while (reader.NextItem()) {
        std::vector<Member> members = MembersAt(reader.Position());
        reader.Skip();
        // With "copies": 3, an object named Slot becomes Slot 1, Slot 2 and Slot 3. Zero or less
        // makes none.
        const Member* copies = Find(members, "copies");
        if (!copies) {
            ReadObject(members, parent);
            continue;
        }
        auto count = At(copies->position).ReadInteger();
        for (int number = 1; number <= count; ++number) {
            SceneObject* object = ReadObject(members, parent);
            // The number is added before FillFields runs, so references have to use the numbered
            // name.
            if (object) object->SetName(fmt::format("{} {}", object->Name(), number));
        }
    }
}

void TemplateReader::Apply(const Member& member, SceneObject& object) {
    // Caught for each member, so that a mistake in one does not keep the following ones from being
    // applied.
    try {
        if (IsClassName(member.key)) {
            SetComponents(member, object);
        } else if (member.key == "children") {
            // Members are applied in the order of the text, so a "change" finds new children only
            // if "children" stands before it. Those of a nested template are there from the start.
            ReadChildren(member.position, object);
        } else if (member.key == "change") {
            // These three were used when the object was made. They are passed over here, as SetOwn
            // would report them as unknown.
            ChangeInner(member.position, object);
        } else if (member.key != "template" && member.key != "copies" && member.key != "classes") {
            SetOwn(member, object);
        }
    } catch (const JsonError& error) {
        Faults::Report("{}: {}", fileName, error.what());
    }
}

void TemplateReader::SetOwn(const Member& member, SceneObject& object) {
    JsonReader reader = At(member.position);
    if (member.key == "name") {
        object.SetName(reader.ReadText());
    } else if (member.key == "tag") {
        object.tag = reader.ReadText();
    } else if (member.key == "layer") {
        bool isName = reader.Peek() == Json::Kind::Text;
        object.SetLayer(isName ? Layers::Find(reader.ReadText()) : static_cast<int>(reader.ReadInteger()));
    } else if (member.key == "active") {
        object.SetActive(reader.ReadBool());
    } else if (member.key == "rect") {
        if (!object.rect) object.AddComponent<UiRect>();
        ReadRect(reader, *object.rect);
    } else if (member.key == "position") {
        object.GetTransform().SetLocalPosition(ReadAxes(reader));
    } else if (member.key == "rotation") {
        object.GetTransform().SetLocalRotation(Rotation::FromEuler(ReadAxes(reader)));
    } else if (member.key == "scale") {
        object.GetTransform().SetLocalScale(ReadAxes(reader));
    } else {
        Report(member.position, fmt::format("objects have no '{}'", member.key));
    }
}

void TemplateReader::ChangeInner(std::size_t position, SceneObject& object) {
    for (const Member& change : MembersAt(position)) {
        // Looked up anew for each change, so a rename by an earlier one already counts.
        SceneObject* inner = FindBelow(object, change.key);
        if (!inner) {
            Report(change.position, fmt::format("there is no '{}' to change", change.key));
            continue;
        }
        // Inner objects take the same members as any other: components, further children and
        // changes of their own.
        for (const Member& member : MembersAt(change.position)) Apply(member, *inner);
    }
}

void TemplateReader::SetComponents(const Member& member, SceneObject& object) {
    const Class* found = classes->Find(member.key);
    if (!found || !found->makeComponent) {
        return Report(member.position, fmt::format("there is no component {}", member.key));
    }
    // One value stands for one component; a list holds the values of several of the same class.
    std::vector<std::size_t> values{member.position};
    JsonReader reader = At(member.position);
    if (reader.Peek() == Json::Kind::List) {
        values.clear();
        reader.BeginList();
        while (reader.NextItem()) {
            values.push_back(reader.Position());
            reader.Skip();
        }
    }

    // Those that came with a nested template are changed, further ones added.
    std::vector<Component*> present;
    for (Component* component : object.Components()) {
        // Only the exact class counts. After a swap by "classes", a component is therefore found
        // under its new class, not the old one.
        if (classes->Of(*component) == found) present.push_back(component);
    }
    for (std::size_t i = 0; i < values.size(); ++i) {
        // With two present and three values, the first two are changed and a third is attached.
        // The list grows along, so present[i] exists below.
        if (i == present.size()) {
            object.Attach(*found->makeComponent(), found->hooks);
            present.push_back(object.Components().back());
            // What is seen on screen needs a rectangle. One that is missing is added to cover the
            // parent; a "rect" that follows in the text can still change it.
            if (!object.rect && (dynamic_cast<Visual*>(present.back()) || dynamic_cast<Screen*>(present.back())))
                object.AddComponent<UiRect>().Fill();
        }
        // Only the place of the values is noted here; reading them now would miss objects that are
        // not made yet.
        fillings.push_back({present[i], found, values[i]});
    }
}

void TemplateReader::FillFields() {
    for (const Filling& filling : fillings) {
        // "." and the nearest names start from the component's own object, the wider search from
        // the top.
        AssetReading reading{.file = fileName, .object = &filling.component->GetObject(), .top = top};
        try {
            std::vector<Member> members = MembersAt(filling.position);
            // Being enabled is set through the component, not as a field, so ReadFields is given
            // this key too.
            if (const Member* enabled = Find(members, enabledKey)) {
                filling.component->SetEnabled(At(enabled->position).ReadBool());
            }
            JsonReader reader(text, reading.Options(), filling.position);
            AssetReading::ReadFields(reader, *filling.type->type, dynamic_cast<void*>(filling.component), enabledKey);
        } catch (const JsonError& error) {
            Faults::Report("{}: {}", fileName, error.what());
        }
    }
}

} // namespace engine
