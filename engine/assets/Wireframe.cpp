/*
 * Makes a default screen out of a class's type table. Build attaches the component to a dormant
 * root and picks page, dialog or plain part; then FillFields walks the fields. FillValue sends
 * each to the method for its kind, and records, lists and maps lead back to it until FillReference
 * finds or makes an object and stores it in the field. References that are already set stay.
 * `within` holds the chain of components being filled and `header` the header of a page or dialog,
 * so both must be set before the walk. Heights are settled after it, from the inside to the
 * outside.
 */
#include "engine/assets/Wireframe.h"

#include "engine/assets/AssetStore.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/WireframeParts.h"
#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"

#include <cctype>
#include <cxxabi.h>

namespace engine {
namespace {

constexpr int listLength = 5;        // entries of lists that a layout would have filled
constexpr float partMargin = 24;     // units
constexpr float partWidth = 1016;    // units, of cells before their list sizes them
constexpr float emptyHolderSize = 8; // units, of an object that is only there to be filled

constexpr std::string_view partFolder = "Parts/";

bool Contains(std::string_view text, std::string_view part) {
    auto sameLetter = [](char a, char b) { return std::tolower(a) == std::tolower(b); };
    return std::search(text.begin(), text.end(), part.begin(), part.end(), sameLetter) != text.end();
}

/// Whether a field refers to something that is copied, and not to a part of the screen.
bool IsOriginal(std::string_view fieldName) {
    // Letter case does not matter, so "rowPrefab" and "PrefabRow" both count.
    return Contains(fieldName, "prefab") || Contains(fieldName, "template") || Contains(fieldName, "cellView");
}

// There is no object to try a dynamic_cast on, only type information, so this climbs the
// inheritance data of the Itanium C++ ABI: one kind of record for a single plain base, another for
// several or virtual bases.
bool IsDerived(const std::type_info& type, const std::type_info& base) {
    if (type == base) return true;
    if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type)) {
        return IsDerived(*single->__base_type, base);
    }
    if (const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
        for (unsigned i = 0; i < several->__base_count; ++i) {
            if (IsDerived(*several->__base_info[i].__base_type, base)) return true;
        }
    }
    return false;
}

/// The class to make for a reference; where a template is wanted, also any class that fits an abstract one.
const Class* ClassFor(const std::type_info& wanted, bool isOriginal) {
    // A registered class of exactly this type wins. Without one, only an original may take a
    // derived class: the first in the order of All() that can be made.
    const Class* found = classes->Find(std::type_index(wanted));
    if (found || !isOriginal) return found;
    for (const Class& other : classes->All()) {
        if (other.makeComponent && IsDerived(*other.info, wanted)) return &other;
    }
    return nullptr;
}

/// The fields of toolkit widgets are no parts of a screen, those of classes derived from them are.
std::size_t FirstOwnField(const Type& type) {
    // Climbs from the class to its nearest toolkit base and returns how many fields that one has.
    // This relies on Fields() listing inherited fields first: with 6 in the toolkit base and 8 in
    // the class, filling starts at index 6. A toolkit class itself yields its full count, so none
    // of its fields are filled.
    for (const Type* base = &type; base; base = base->base ? &base->base() : nullptr) {
        if (classes->IsToolkitType(*base)) return base->Fields().size();
    }
    return 0;
}

// Looks through records, lists and maps for a reference; of a map only the values count, not the
// keys. For a record that holds nothing but a list of itself, the search goes record 0, list 1,
// record 2 and so on, and gives up at the list at depth 5.
bool HoldsReferences(const Type& type, int depth = 0) {
    constexpr int maxDepth = 4; // records may hold lists of themselves
    if (ReferenceOf(type)) return true;
    if (depth > maxDepth) return false;
    if (type.kind == TypeKind::List || type.kind == TypeKind::Map) return HoldsReferences(type.element(), depth + 1);
    if (type.kind != TypeKind::Record) return false;
    return std::any_of(type.Fields().begin(), type.Fields().end(),
                       [&](const Field& field) { return HoldsReferences(*field.type, depth + 1); });
}

/// A field's name without what it says of its type: "btnClose" and "closeButton" are "Close" and "close".
std::string_view WithoutKind(std::string_view name) {
    constexpr std::string_view prefixes[]{"btn", "txt", "tmp", "img",  "ipf", "tgl", "sld",
                                          "lst", "obj", "go",  "rect", "ui",  "item"};
    constexpr std::string_view endings[]{"Button", "Btn", "Text",   "Txt",   "Image", "Img",   "Toggle",
                                         "Slider", "Obj", "Window", "Popup", "Panel", "Prefab"};
    while (name.starts_with('_')) name.remove_prefix(1);
    // At most one prefix goes, and only before a capital or '_'. So "goldAmount" keeps its "go".
    for (std::string_view prefix : prefixes) {
        bool isPrefix = name.size() > prefix.size() && name.starts_with(prefix) &&
                        (std::isupper(name[prefix.size()]) || name[prefix.size()] == '_');
        if (!isPrefix) continue;
        name.remove_prefix(prefix.size());
        break;
    }
    // Endings go one after another in the listed order: "closeWindowButton" loses "Button", then
    // "Window". A name that is nothing but an ending keeps it.
    for (std::string_view ending : endings) {
        if (name.size() > ending.size() && name.ends_with(ending)) name.remove_suffix(ending.size());
    }
    return name;
}

/// The layout of a widget class; none when nobody has made one.
SceneObject* AuthoredPart(const Class& widget) {
    if (widget.name == "Button") return nullptr; // a plain button gets its colour and its place from its field's name
    std::string path = fmt::format("{}{}", partFolder, widget.name);
    AssetStore& store = *assetStore;
    // Null makes FillReference put the widget together itself.
    return store.FindFile(path, templateFile) ? store.LoadTemplate(path) : nullptr;
}

// Offers the components to the reference in turn and stops at the first that it accepts.
bool SetToPartOf(const SceneObject& object, const ReferenceAccess& access, void* reference) {
    const auto& parts = object.Components();
    return std::any_of(parts.begin(), parts.end(), [&](Component* part) { return access.set(reference, part); });
}

// The class must have `makeComponent`. The result relies on the new component being the last of
// the object.
Component& Attach(const Class& of, SceneObject& object) {
    object.Attach(*of.makeComponent(), of.hooks);
    return *object.Components().back();
}

} // namespace

std::string Wireframe::LabelOf(std::string_view fieldName) {
    std::string label;
    char before = '\0';
    auto isGap = [](char letter) { return letter == '_' || letter == ' '; };
    for (char letter : WithoutKind(fieldName)) {
        // A word begins after a gap, at a capital after a non-capital and at a digit after a
        // non-digit. "hero_level2" becomes "Hero Level 2", while capitals in a row stay together,
        // as in "HPBar".
        bool beginsWord = isGap(before) || (std::isupper(letter) && !std::isupper(before)) ||
                          (std::isdigit(letter) && !std::isdigit(before));
        before = letter;
        if (isGap(letter)) continue;
        if (beginsWord && !label.empty()) label += ' ';
        label += beginsWord || label.empty() ? static_cast<char>(std::toupper(letter)) : letter;
    }
    return label;
}

SceneObject& Wireframe::Build(const Class& of, std::string_view path) {
    SceneObject& root = SceneObject::Create(std::string(of.name), {.scene = &App::Current().GetScenes().Templates()});
    Component& component = Attach(of, root);
    auto isIn = [path](auto... folders) { return ((path.find(folders) != std::string_view::npos) || ...); };
    // A path with a slash but none of these folders ends here. One without a slash goes on, and
    // the name of the class alone decides the look.
    if (isIn("/") && !isIn("UI/", "Windows/", "Popups/", "Panels/", partFolder)) return root;

    Wireframe wireframe;
    // The outermost entry, so that inner parts with a reference to the screen get this component.
    wireframe.within.push_back(&component);
    root.AddComponent<UiRect>();
    std::string title = LabelOf(of.name);
    auto endsWith = [&](auto... endings) { return (of.name.ends_with(endings) || ...); };
    bool isDialog = isIn("Popups/") || endsWith("Popup", "Dialog");
    bool isPage = isIn("Windows/", "Panels/") || endsWith("Window", "Screen");
    if (!isDialog && !isPage) {
        wireframe.FillPart(component, *of.type, "", root);
        root.rect->sizeDelta.x = partWidth;
        return root;
    }
    // Sets the header, so it must come before FillFields, which looks there for the title and for
    // the place of the close button. What fits both kinds becomes a dialog.
    SceneObject& column = (isDialog ? MakeDialog : MakePage)(root, title, wireframe.header);
    wireframe.FillFields(*of.type, dynamic_cast<void*>(&component), column);
    // The dialog takes its height from the column, so the column is settled first.
    SettleColumn(column);
    if (isDialog) SettleDialog(root, column);
    return root;
}

void Wireframe::FillPart(Component& component, const Type& type, const std::string& caption, SceneObject& object) {
    MakeColumn(object, partMargin);
    if (!caption.empty()) AddCaption(object, caption);
    // Counted after the caption, so that a caption alone does not pass for content.
    std::size_t withoutFields = object.Children().size();
    FillFields(type, dynamic_cast<void*>(&component), object);
    if (object.Children().size() > withoutFields) {
        object.AddComponent<Image>().style = "panel.light";
        // Must come before SettleColumn, as it moves rows and changes heights.
        PutPictureAside(object);
        SettleColumn(object);
        return;
    }
    // Nothing to see: sounds, animations and the like.
    object.rect->sizeDelta.y = 0;
    // The object stays, since the field already refers to its component; it only takes no part in
    // the layout.
    object.AddComponent<LayoutElement>().ignoresLayout = true;
    for (SceneObject* child : object.Children()) child->SetActive(false);
}

void Wireframe::FillFields(const Type& type, void* record, SceneObject& column) {
    const FieldList& fields = type.Fields();
    for (std::size_t i = FirstOwnField(type); i < fields.size(); ++i) {
        FillValue(*fields[i].type, fields[i].In(record), fields[i].name, column);
    }
}

void Wireframe::FillValue(const Type& type, void* value, std::string_view name, SceneObject& column) {
    // Without this test FillList would append five empty entries to a plain list of numbers or
    // strings.
    if (!HoldsReferences(type)) return;
    if (const ReferenceAccess* reference = ReferenceOf(type)) {
        FillReference(*reference, value, name, column);
    } else if (type.kind == TypeKind::Record) {
        FillFields(type, value, column);
    } else if (type.kind == TypeKind::List) {
        FillList(type, value, name, column);
    } else if (type.kind == TypeKind::Map && type.key().kind == TypeKind::Enum) {
        FillMap(type, value, name, column);
    }
}

void Wireframe::FillList(const Type& type, void* list, std::string_view name, SceneObject& column) {
    // Only an empty list gets entries.
    if (type.list->count(list) > 0) return;
    std::string label = LabelOf(name);
    for (int number = 1; number <= listLength; ++number) {
        // Entries of originals keep the field's name, because FillReference knows them by words
        // such as "prefab", which LabelOf cuts off. Others are numbered: "btnTabs" gives "Tabs 1"
        // to "Tabs 5".
        std::string entry = IsOriginal(name) ? std::string(name) : fmt::format("{} {}", label, number);
        FillValue(type.element(), type.list->append(list), entry, column);
    }
}

void Wireframe::FillMap(const Type& type, void* map, std::string_view name, SceneObject& column) {
    const Type& key = type.key();
    // The table of enum constants ends with an entry without a name. Each constant gets a value in
    // the map, labelled with the field and the constant.
    for (const FieldEntry* entry = key.entries; entry->name; ++entry) {
        std::int64_t value = 0;
        SetInteger(key, &value, entry->place);
        FillValue(type.element(), type.map->insert(map, &value), fmt::format("{} {}", LabelOf(name), entry->name),
                  column);
    }
}

void Wireframe::FillReference(const ReferenceAccess& access, void* reference, std::string_view name,
                              SceneObject& column) {
    if (access.get(reference)) return;
    const std::type_info& wanted = access.target();
    bool isOriginal = IsOriginal(name);
    if (wanted == typeid(SceneObject) || wanted == typeid(UiRect)) {
        SceneObject& holder = AddHolder(name, column);
        // `set` tells whether the object fits, so the second call runs only when the field does
        // not take a SceneObject.
        access.set(reference, &holder) || access.set(reference, holder.rect);
        return;
    }
    const Class* widget = ClassFor(wanted, isOriginal);
    if (!widget || !widget->makeComponent) return;
    if (isOriginal) {
        SceneObject* original = assetStore->LoadTemplate(fmt::format("{}{}", partFolder, widget->name));
        // The field refers to the template itself, not to a copy, and nothing is added to the
        // column.
        if (original) SetToPartOf(*original, access, reference);
        return;
    }

    // Parts often know the screen around them. One of its own kind would go on for ever.
    for (Component* outer : within) {
        // If a popup has a row and the row refers to the popup, `within` is popup, row: the popup
        // is not the last entry, so the row's field gets it. A row that refers to another row
        // meets itself as the last entry, and its field stays empty.
        if (classes->Of(*outer) != widget) continue;
        if (outer != within.back()) access.set(reference, outer);
        return;
    }
    std::string label = LabelOf(name);
    // If the field cannot hold a Text, `set` fails and the field gets an object of its own below.
    if (header && label == "Title" && access.set(reference, &TitleOf(*header))) return;
    if (SceneObject* authored = AuthoredPart(*widget)) {
        SceneObject& part = *Instantiate({authored}, &column, *column.GetScene()).front();
        part.SetName(std::string(name));
        SetToPartOf(part, access, reference);
        return PlacePart(part, label, column);
    }
    // The height of 0 is only a start; DressWidget or FillPart decides the size.
    SceneObject& object = AddToColumn(column, name, 0);
    Component& component = Attach(*widget, object);
    access.set(reference, &component);
    if (DressWidget(component, label, column, header)) {
        // A class derived from a toolkit widget can have references of its own. Their objects go
        // into the same column, not inside the widget.
        FillFields(*widget->type, dynamic_cast<void*>(&component), column);
        return;
    }
    // Listed only while its own fields are filled, so the next field of the same class in the
    // outer part gets a box as well.
    within.push_back(&component);
    FillPart(component, *widget->type, label, object);
    within.pop_back();
}

/// An object that the screen shows, hides or fills itself.
SceneObject& Wireframe::AddHolder(std::string_view name, SceneObject& column) {
    SceneObject& holder = AddToColumn(column, name, emptyHolderSize);
    MakeColumn(holder, 0);
    return holder;
}

} // namespace engine
