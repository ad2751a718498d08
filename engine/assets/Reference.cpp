/*
 * Finds what a reference in JSON names, and writes references as names. A text is looked up within
 * the template being read, first around the component's own object and then from the top, and
 * after that among data assets and templates by path. Whether a candidate fits is decided by
 * trying to set it, so the search can go on past objects of the wrong kind.
 */
#include "engine/assets/Reference.h"

#include "engine/assets/AssetReading.h"
#include "engine/assets/AssetStore.h"
#include "engine/core/SceneObject.h"
#include "engine/core/TypeName.h"
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"

namespace engine {
namespace {

/// Points the reference at the object itself or, if that is what is wanted, at one of its components.
bool SetTo(const ReferenceAccess& access, void* reference, SceneObject& object) {
    // A failed try changes nothing, so it doubles as the test. Of several components that fit, the
    // first is taken.
    if (access.set(reference, &object)) return true;
    for (Component* component : object.Components()) {
        if (access.set(reference, component)) return true;
    }
    return false;
}

/// The first object below, parents first, that has the path and fits the reference.
bool SetToBelow(const ReferenceAccess& access, void* reference, const SceneObject& above, std::string_view path) {
    SceneObject* found = above.Find(path);
    // An object with the right path but the wrong kind does not end the search; the children are
    // still tried.
    if (found && SetTo(access, reference, *found)) return true;
    for (SceneObject* child : above.Children()) {
        if (SetToBelow(access, reference, *child, path)) return true;
    }
    return false;
}

bool SetWithinTemplate(const ReferenceAccess& access, void* reference, const AssetReading& reading,
                       std::string_view path) {
    // Without an object there is no template to look in, and the text is then taken as the path of
    // an asset.
    if (!reading.object) return false;
    if (path == ".") return SetTo(access, reference, *reading.object);
    if (SetToBelow(access, reference, *reading.object, path)) return true;
    // The searches start below an object, so the top is compared by its own name here.
    if (path == reading.top->Name() && SetTo(access, reference, *reading.top)) return true;
    return SetToBelow(access, reference, *reading.top, path);
}

bool SetToAsset(const ReferenceAccess& access, void* reference, std::string_view path) {
    AssetStore& store = *assetStore;
    // A data asset settles it even when it does not fit: a template of the same path is then not
    // tried.
    if (DataAsset* asset = store.LoadData(path)) return access.set(reference, asset);
    SceneObject* original = store.LoadTemplate(path);
    return original && SetTo(access, reference, *original);
}

} // namespace

const ReferenceAccess* ReferenceOf(const Type& type) {
    // Compares addresses, not letters, so another custom type with an equal name is not mistaken
    // for a reference. The cast below relies on that.
    bool isReference = type.name.data() == detail::referenceName;
    return isReference ? static_cast<const ReferenceAccess*>(type.custom) : nullptr;
}

void detail::ReadReference(JsonReader& reader, const ReferenceAccess& access, void* reference) {
    // Emptied first, so that null, an empty text or a path that leads nowhere does not leave an
    // earlier value standing.
    access.set(reference, nullptr);
    if (!reader.HasContext()) reader.Fail("references only work in templates and data assets");
    auto& reading = reader.Context<AssetReading>();

    if (reader.Peek() == Json::Kind::Null) return reader.Skip();
    if (reader.Peek() == Json::Kind::Object) {
        access.set(reference, assetStore->GetData().ReadInline(reader, access));
        return;
    }
    std::string path = reader.ReadText();
    if (path.empty() || SetWithinTemplate(access, reference, reading, path)) return;
    if (SetToAsset(access, reference, path)) return;
    reading.Report(reader, fmt::format("there is no {} '{}'", TypeName(access.target()), path));
}

void detail::WriteReference(JsonWriter& writer, Destroyable* object) {
    // Writes the bare name, not a path. An empty reference passes all three casts and becomes
    // null.
    if (auto* sceneObject = dynamic_cast<SceneObject*>(object)) return writer.WriteText(sceneObject->Name());
    if (auto* component = dynamic_cast<Component*>(object)) return writer.WriteText(component->Name());
    if (auto* asset = dynamic_cast<DataAsset*>(object)) return writer.WriteText(asset->Name());
    writer.WriteNull();
}

} // namespace engine
