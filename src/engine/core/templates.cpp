/*
 * Builds trees of objects from template and scene files and keeps each tree under its name.
 * Templates::Get loads a file at first use and hands it to a TemplateBuilder, which makes the
 * objects from the top down and clones what `use` names. The filling of components is queued until
 * the whole tree stands, so that references and signal bindings may point anywhere in it. A `use`
 * goes through Get again, so templates load one another recursively, and `loading` catches a
 * cycle.
 */
#include "engine/core/templates.h"

#include <map>
#include <set>

#include "engine/core/cloner.h"
#include "engine/core/layers.h"
#include "engine/core/words_read.h"

namespace talmo {

// Builds one template file. Components are filled last, when all objects that they refer to stand.
class TemplateBuilder {
public:
    explicit TemplateBuilder(std::string file) : file_(std::move(file)) {}

    GameObject* Build(const std::string& name, const Value& root) {
        const WordsFile words(file_);
        GameObject* object = Make(name, root, nullptr);
        // Components are added while the objects are made and only their fields wait, so this
        // check can come before the filling.
        if (file_.starts_with("content/scenes/") && !object->components_.empty())
            Fail(root, "a scene's top holds no components, only `children`");
        for (auto& fill : unfilled_) fill();
        return object;
    }

private:
    [[noreturn]] void Fail(const Value& at, const std::string& message) const {
        throw ContentError(file_, at.line, message);
    }

    GameObject* Make(const std::string& name, const Value& node, GameObject* parent) {
        const Value& use = node["use"];
        GameObject* object;
        if (use.IsNull()) {
            object = new GameObject();
            object->prototype_ = true;
        } else {
            if (!Templates::Exists(use.AsText())) Fail(use, "there is no template '" + use.AsText() + "'");
            object = Cloner().Clone(Templates::Get(use.AsText()), true, ClassesIn(node));
        }
        // Replaces the name that a clone brought, and comes before Fill so that a `name` entry has
        // the last word.
        object->name = name;
        object->parent_ = parent;
        if (parent) parent->children_.push_back(object);
        Fill(*object, node);
        return object;
    }

    // Looks up the whole key, without cutting off a `#2` as FillComponent does. Unknown names are
    // passed over here, since Fill reports them.
    static std::vector<const Type*> ClassesIn(const Value& node) {
        std::vector<const Type*> classes;
        for (const auto& [key, value] : node.Members())
            if (const Type* type = std::isupper(static_cast<unsigned char>(key[0])) ? FindType(key) : nullptr; type && type->create)
                classes.push_back(type);
        return classes;
    }

    // Applies the entries one after another. A path key therefore reaches only children that a
    // `use` or an earlier entry has brought. A null node changes nothing.
    void Fill(GameObject& object, const Value& node) {
        if (node.IsNull()) return;
        if (!node.IsMap()) Fail(node, object.name + ": an object is a list of named entries");
        for (const auto& [key, value] : node.Members()) {
            // Must be tested first: `Panel/Title/Text` begins with a capital too and would be
            // taken for a class. It is split at the last slash, so the object `Panel/Title` is
            // filled with the entry `Text` as if that stood in its own node.
            if (std::size_t slash = key.rfind('/'); slash != key.npos) {
                GameObject* below = FindAnywhere(object, std::string_view(key).substr(0, slash));
                if (!below) Fail(value, "there is no '" + key.substr(0, slash) + "' below '" + object.name + "'");
                Value entry = Value::Map();
                entry[key.substr(slash + 1)] = value;
                Fill(*below, entry);
            } else if (std::isupper(static_cast<unsigned char>(key[0]))) FillComponent(object, key, value);
            else if (key == "use") continue;
            else if (key == "name") object.name = value.AsText();
            else if (key == "tag") object.tag = value.AsText();
            else if (key == "layer") object.layer = ReadLayer(value);
            else if (key == "active") object.activeSelf_ = Content::Read<bool>(value, file_);
            else if (key == "position") object.position_ = Content::Read<Vec3>(value, file_);
            else if (key == "rotation") object.rotation_ = EulerToQuat(Content::Read<Vec3>(value, file_));
            else if (key == "scale") object.scale_ = ReadScale(value);
            else if (key == "children") FillChildren(object, value);
            else Fail(value, "an object has no '" + key + "'; component classes begin with a capital");
        }
    }

    // A scale may also be a single value, which is read as one float.
    Vec3 ReadScale(const Value& value) {
        return value.IsText() ? Vec3(Content::Read<float>(value, file_)) : Content::Read<Vec3>(value, file_);
    }

    int ReadLayer(const Value& value) {
        int layer = Layers::Number(value.AsText());
        if (layer < 0) Fail(value, "there is no layer '" + value.AsText() + "'");
        return layer;
    }

    void FillChildren(GameObject& object, const Value& list) {
        if (!list.IsList()) Fail(list, "children are a list: '- Name: {...}'");
        for (const Value& item : list.Items()) {
            if (item.IsText()) {
                // A bare `- Name` has no entries: it makes an empty child, or leaves one that is
                // there as it is.
                FillChild(object, item.Text(), Value());
                continue;
            }
            if (!item.IsMap() || item.Members().Count() != 1) Fail(item, "a child is one name with its entries");
            const auto& [name, node] = item.Members().Entries().front();
            FillChild(object, name, node);
        }
    }

    void FillChild(GameObject& object, const std::string& name, const Value& node) {
        // A child that is there already is changed in place, so the same name twice in a list
        // gives one child, filled twice. A path such as `Row/Icon` can only reach an existing
        // object; it never makes one.
        if (GameObject* existing = object.Find(name)) {
            if (!node["use"].IsNull()) Fail(node, "'" + name + "' is there already and cannot `use` a template");
            Fill(*existing, node);
        } else if (name.find('/') != name.npos) {
            Fail(node, "there is no '" + name + "' below '" + object.name + "'");
        } else {
            Make(name, node, &object);
        }
    }

    // A child by path, or else by the name of one that lies deeper.
    static GameObject* FindAnywhere(const GameObject& object, std::string_view path) {
        if (GameObject* found = object.Find(path)) return found;
        // For `Row/Icon`, `Row` is looked for at every depth, but `Icon` must then be found from
        // that first `Row`. No other `Row` is tried.
        const std::size_t slash = path.find('/');
        GameObject* first = object.FindDeep(path.substr(0, slash));
        return slash == path.npos || !first ? first : first->Find(path.substr(slash + 1));
    }

    // "Image", or "Image#2" for the second of its class. A derived one answers to its base's name too, so that
    // `Button: {onClick: ...}` fits whatever kind of button a template brings.
    void FillComponent(GameObject& object, const std::string& key, const Value& value) {
        // `Image` has no '#', so both sizes are equal and the number is 1. `Image#2` gives 2,
        // while `Image#` and `Image#x` give 0 and are refused below.
        std::string className = key.substr(0, key.find('#'));
        std::size_t number = key.size() > className.size() ? std::strtoul(&key[className.size() + 1], nullptr, 10) : 1;
        const Type* type = FindType(className);
        if (!type || !type->create) Fail(value, "there is no component class '" + className + "'");
        if (number == 0) Fail(value, "'" + key + "' names no component: the first of a class is number 1");

        std::vector<Component*> sameClass;
        for (Component* component : object.components_)
            if (component->GetType().Is(*type)) sameClass.push_back(component);
        // With two Images present, `Image#2` picks the second and `Image#3` adds one. A number
        // further beyond the count adds just one as well.
        Component* component = sameClass.size() >= number ? sameClass[number - 1] : object.AddComponent(*type);
        if (value.IsNull()) return;

        Value fields = value;
        // Short form: a value that is no map goes to the first field of the class that the key
        // names. The line is carried over for error messages.
        if (!value.IsMap() && !type->fields.empty()) {
            fields = Value(Value::Map());
            fields[type->fields.front().name] = value;
            fields.line = value.line;
        }
        // From here on the component's real class counts, which may be derived from the named one
        // and have more fields.
        type = &component->GetType();
        // Set at once rather than queued, and taken out so that the filling doesn't meet it. A
        // class with a field `enabled` of its own gets the entry as a normal field instead.
        if (fields.IsMap() && fields.Members().Has("enabled") && !HasField(*type, "enabled")) {
            component->enabled_ = Content::Read<bool>(fields["enabled"], file_);
            fields.Members().Remove("enabled");
        }
        // Build runs this while the builder still lives, which the captured `this` relies on. The
        // fields are moved in, as the node they came from is not held here.
        unfilled_.push_back([this, component, type, className, fields = std::move(fields)] {
            const std::function bind = [&](const Type& fieldType, void* at, const Value& from) {
                Settle(*component, fieldType, at, from);
            };
            const JsonOptions options{.content = true, .bind = &bind};
            // The cast to void* gives the start of the whole object, whatever base class the
            // pointer has. BindSignal measures its offset from the same address.
            if (JsonError error = Json::FromValue(*type, dynamic_cast<void*>(component), fields, options))
                throw ContentError(file_, error.line ? error.line : fields.line, className + ": " + error.Text());
        });
    }

    static bool HasField(const Type& type, std::string_view name) {
        std::size_t offset;
        return type.FindField(name, offset);
    }

    // Whatever is not a Ref is treated as a signal, with one binding or a list of them. An empty
    // list binds nothing.
    void Settle(Component& component, const Type& type, void* at, const Value& from) {
        if (type.kind == Kind::Ref) SetReference(component, type, at, from);
        else if (from.IsList()) for (const Value& one : from.Items()) BindSignal(component, type, at, one);
        else BindSignal(component, type, at, from);
    }

    void SetReference(Component& component, const Type& type, void* ref, const Value& from) {
        // Cleared first, so that a null entry removes a reference that a used template brought
        // along.
        type.refSet(ref, nullptr);
        if (from.IsNull()) return;
        std::string path = from.AsText();
        constexpr std::string_view kTemplate = "template:";
        GameObject* object = nullptr;
        if (path.starts_with(kTemplate)) {
            std::string name = path.substr(kTemplate.size());
            if (!Templates::Exists(name)) Fail(from, "there is no template '" + name + "'");
            // Get may have to build that template now. One that refers to itself this way is still
            // marked as loading and fails as a cycle.
            object = &Templates::Get(name);
        } else {
            object = Resolve(component.Owner(), path);
        }
        if (!object) Fail(from, "there is no object '" + path + "' near " + component.Owner().Path());
        // refSet answers false when the type doesn't fit. The object itself is tried first, then
        // its components in order, and the first that fits is taken.
        if (type.refSet(ref, object)) return;
        for (Component* part : object->components_)
            if (type.refSet(ref, part)) return;
        Fail(from, "'" + path + "' has no " + type.refTarget().name);
    }

    // Looked for below the object itself, then below each parent; a parent's own name counts too.
    static GameObject* Resolve(GameObject& from, std::string_view path) {
        if (path == ".") return &from;
        std::size_t slash = path.find('/');
        // The nearest match wins. From `Menu/Buttons/Ok`, the path `Menu/Title` finds nothing at
        // `Ok` or `Buttons`; at `Menu` the object's own name matches the first part, and `Title`
        // is looked up below it.
        for (GameObject* object = &from; object; object = object->parent_) {
            if (object->name == path.substr(0, slash)) {
                if (slash == path.npos) return object;
                if (GameObject* found = object->Find(path.substr(slash + 1))) return found;
            }
            if (GameObject* found = object->Find(path)) return found;
        }
        return nullptr;
    }

    // "[path/]Class.Operation(argument)"
    void BindSignal(Component& component, const Type& type, void* signal, const Value& from) {
        std::string text = from.AsText();
        // Each search starts at the one before and goes backwards, so dots and slashes in the
        // argument don't count. `Panel/Popup.Show(a.b)` has open 16, dot 11 and slash 5, which
        // gives the class `Popup`, the operation `Show` and the argument `a.b`.
        std::size_t open = text.find('('), dot = text.rfind('.', open), slash = text.rfind('/', dot);
        if (open == text.npos || dot == text.npos || text.back() != ')')
            Fail(from, "a binding is written [path/]Class.Operation(argument), not '" + text + "'");
        std::size_t classStart = slash == text.npos ? 0 : slash + 1;
        std::string className = text.substr(classStart, dot - classStart);
        std::string operationName = text.substr(dot + 1, open - dot - 1);

        const Type* targetType = FindType(className);
        if (!targetType) Fail(from, "there is no component class '" + className + "'");
        const Operation* operation = targetType->FindOperation(operationName);
        if (!operation) Fail(from, className + " has no operation '" + operationName + "'");

        // Without a path the target may be anywhere in the tree, nearest parents first. With one,
        // only the object that it names is asked.
        Component* target = slash == text.npos ? FindNearest(component.Owner(), *targetType)
                                               : FindOn(Resolve(component.Owner(), text.substr(0, slash)), *targetType);
        if (!target) Fail(from, "no object near " + component.Owner().Path() + " has the " + text.substr(0, dot));
        // The signal is named by its place within the component, not by a pointer to it.
        std::size_t offset = static_cast<char*>(signal) - static_cast<char*>(dynamic_cast<void*>(&component));
        component.Bind({offset, &type, target, operation, text.substr(open + 1, text.size() - open - 2)});
    }

    static Component* FindOn(GameObject* object, const Type& type) {
        // Resolve gives null when it finds nothing, and BindSignal passes that straight on.
        if (!object) return nullptr;
        for (Component* component : object->components_)
            if (component->GetType().Is(type)) return component;
        return nullptr;
    }

    // The object and its parents come first. Only then is the whole tree searched from its root,
    // each object before its children.
    static Component* FindNearest(GameObject& from, const Type& type) {
        for (GameObject* object = &from; object; object = object->parent_)
            if (Component* found = FindOn(object, type)) return found;
        return FindBelow(*from.Root(), type);
    }
    static Component* FindBelow(GameObject& object, const Type& type) {
        if (Component* found = FindOn(&object, type)) return found;
        for (GameObject* child : object.children_)
            if (Component* found = FindBelow(*child, type)) return found;
        return nullptr;
    }

    std::string file_;
    std::vector<std::function<void()>> unfilled_;
};

namespace Templates {
namespace {

// Get hands out references to these objects. Define may put another object under a name, but the
// former one is not deleted here.
std::map<std::string, GameObject*, std::less<>> loaded;
std::set<std::string, std::less<>> loading;

// Scenes are templates too; their top object holds the scene's roots.
std::string FileOf(std::string_view name) {
    // `scenes/intro` becomes `scenes/intro.yaml`, and `shop/item` becomes
    // `templates/shop/item.yaml`.
    return (name.starts_with("scenes/") ? "" : "templates/") + std::string(name) + ".yaml";
}

void TryOne(const std::string& name) { TryComponents(Get(name), "content/" + FileOf(name)); }
const ContentKind templates("templates/", &TryOne);
// The name comes without its folder here, and Get needs the folder to find a scene.
const ContentKind scenes("scenes/", [](const std::string& name) { TryOne("scenes/" + name); });

// Built at first use, as Trial objects in other files may be constructed before this file's
// globals. The same goes for Higher.
std::vector<std::pair<const Type*, Trial::Try>>& Trials() {
    static std::vector<std::pair<const Type*, Trial::Try>> trials;
    return trials;
}

std::map<std::string, std::string, std::less<>>& Higher() {
    static std::map<std::string, std::string, std::less<>> higher;  // by the lower one's name
    return higher;
}

// Without a slash, npos + 1 wraps to 0 and the whole name is kept.
std::string LastPart(std::string_view name) { return std::string(name.substr(name.rfind('/') + 1)); }

}  // namespace

// Asks about the name itself, not about the one that InPlaceOf puts in its place.
bool Exists(std::string_view name) {
    return loaded.contains(name) || Content::Has(FileOf(name));
}

Trial::Trial(const Type& type, Try tryOne) { Trials().push_back({&type, tryOne}); }

// A trial for a base class runs on derived components too, so one component may go through
// several. Only std::invalid_argument is turned into a ContentError with the object's path; other
// exceptions pass through as they are.
void TryComponents(GameObject& root, const std::string& file) {
    for (Component* component : root.GetComponentsInChildren<Component>(true))
        for (const auto& [type, tryOne] : Trials()) {
            if (!component->GetType().Is(*type)) continue;
            try {
                tryOne(*component);
            } catch (const std::invalid_argument& error) {
                throw ContentError(file, 0, component->Owner().Path() + ": " + error.what());
            }
        }
}

InPlaceOf::InPlaceOf(std::string lower, std::string higher) { Higher()[std::move(lower)] = std::move(higher); }

GameObject& Get(std::string_view name) {
    // Comes before the lookup in `loaded`, so a replacement wins even over a template that is
    // already built. Chains are followed to their end: with A to B and B to C, A gives C. They
    // must not form a ring, or this would never return.
    if (const auto higher = Higher().find(name); higher != Higher().end()) return Get(higher->second);
    if (auto found = loaded.find(name); found != loaded.end()) return *found->second;
    std::string file = FileOf(name), key(name);
    if (!loading.insert(key).second) throw ContentError("content/" + file, 0, "the template uses itself");
    // Takes the mark away when the build throws as well, or the next Get would report a cycle. It
    // is set up after the insertion, so that a refused inner call leaves the outer call's mark in
    // place.
    struct Done {
        const std::string& key;
        ~Done() { loading.erase(key); }
    } done{key};
    Value root = Content::Load(file);
    // The right side is evaluated first, so a build that throws leaves no entry in `loaded`.
    return *(loaded[key] = TemplateBuilder("content/" + file).Build(LastPart(name), root));
}

// The result is not put into `loaded`: each call builds a new tree that Get doesn't know.
GameObject& Parse(std::string_view text, std::string file) {
    Value root = Content::Parse(text, file);
    return Build(root["name"].AsText("Template"), root, std::move(file));
}

// Replaces what stood under the name. Later calls of Get return this object without reading a
// file, unless InPlaceOf sends the name elsewhere.
GameObject& Define(const std::string& name, std::string_view text) {
    const std::string file = "content/" + FileOf(name);
    return *(loaded[name] = &Build(LastPart(name), Content::Parse(text, file), file));
}

GameObject& Build(const std::string& name, const Value& root, std::string file) {
    return *TemplateBuilder(std::move(file)).Build(name, root);
}

}  // namespace Templates
}  // namespace talmo
