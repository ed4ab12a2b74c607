#include "engine/ui/style.h"

#include <set>

#include "engine/core/content.h"
#include "engine/core/log.h"

namespace talmo {
namespace {

constexpr const char* kFile = "content/styles.yaml";

struct StyleBook {
    RECORD(StyleBook)
    FIELD(Dict<Color>, colors);
    FIELD(Dict<BoxStyle>, boxes);
    FIELD(Dict<TextStyle>, texts);
    FIELD(std::vector<std::string>, sortingLayers);  // lowest first
};

// `like: green` takes another style's values for those that are not written.
void FillIn(Value& styles) {
    if (!styles.IsMap()) return;
    for (auto& [name, style] : styles.Members()) {
        if (!style.IsMap() || !style.Members().Has("like")) continue;
        const std::string like = style["like"].AsText();
        const Value* other = styles.Members().Find(like);
        if (!other || other == &style) throw ContentError(kFile, style.line, "there is no style '" + like + "'");
        style.Members().Remove("like");
        for (const auto& [key, value] : other->Members())
            if (!style.Members().Has(key)) style[key] = value;
    }
}

// Looked up for each graphic in each frame.
template <class Style>
using Index = std::unordered_map<std::string_view, const Style*>;

template <class Style>
Index<Style> MakeIndex(const Dict<Style>& styles) {
    Index<Style> index;
    for (const auto& [name, style] : styles) index[name] = &style;
    return index;
}

struct IndexedBook {
    explicit IndexedBook(StyleBook all) : book(std::move(all)) {}
    const StyleBook book;
    const Index<BoxStyle> boxes = MakeIndex(book.boxes);
    const Index<TextStyle> texts = MakeIndex(book.texts);
};

const IndexedBook& TheBook() {
    static const IndexedBook& book = *[] {
        Value file = Content::Load("styles.yaml");
        FillIn(file["boxes"]);
        FillIn(file["texts"]);
        return new IndexedBook(Content::Read<StyleBook>(file, kFile));
    }();
    return book;
}

template <class Style>
const Style& Find(const Index<Style>& styles, std::string_view name) {
    if (const auto found = styles.find(name); found != styles.end()) return *found->second;
    static std::set<std::string, std::less<>> missed;
    if (!name.empty() && missed.emplace(name).second)
        Log::Error("There is no style '" + std::string(name) + "' in " + kFile);
    static const Style plain;
    return plain;
}

const ContentKind styles("styles.yaml", [](const std::string&) { TheBook(); });

}  // namespace

const BoxStyle& Styles::Box(std::string_view name) { return Find(TheBook().boxes, name); }
const TextStyle& Styles::Text(std::string_view name) { return Find(TheBook().texts, name); }
bool BoxStyleNames::Has(std::string_view name) { return TheBook().boxes.contains(name); }
bool TextStyleNames::Has(std::string_view name) { return TheBook().texts.contains(name); }
bool SortingLayerNames::Has(std::string_view name) {
    const auto& layers = TheBook().book.sortingLayers;
    return std::find(layers.begin(), layers.end(), name) != layers.end();
}

int Styles::SortingLayer(std::string_view name) {
    const auto& layers = TheBook().book.sortingLayers;
    const auto found = std::find(layers.begin(), layers.end(), name);
    if (found == layers.end() && !name.empty()) Log::Error("There is no sorting layer '" + std::string(name) + "'");
    return found == layers.end() ? 0 : int(found - layers.begin());
}

Color Styles::ColorOf(std::string_view nameOrCode, Color fallback) {
    Color color;
    if (nameOrCode.starts_with('#') && TypeOf<Color>().read(&color, Value(nameOrCode))) return color;
    const Color* named = TheBook().book.colors.Find(nameOrCode);
    return named ? *named : fallback;
}

}  // namespace talmo
