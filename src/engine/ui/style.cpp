/*
 * Reads the style files into one book of colours, box styles, text styles and sorting layers, and
 * answers lookups by name. ReadBook merges the files, IndexedBook adds indices that point into the
 * result, and TheBook builds both at the first call and keeps them. Whichever lookup needs the
 * book first therefore pays for the reading.
 */
#include "engine/ui/style.h"

#include <set>

#include "engine/core/content.h"
#include "engine/core/log.h"

namespace talmo {
namespace {

constexpr const char* kFile = "styles.yaml";
constexpr const char* kFolder = "styles";  // what one feature alone wears: styles/party.yaml

struct StyleBook {
    RECORD(StyleBook)
    FIELD(Dict<Color>, colors);
    FIELD(Dict<BoxStyle>, boxes);
    FIELD(Dict<TextStyle>, texts);
    FIELD(std::vector<std::string>, sortingLayers);  // lowest first
};

StyleBook ReadBook() {
    StyleBook book;
    Value::Map boxes, texts;
    std::vector<std::string> files = Content::FilesIn(kFolder);
    // The common file goes first: where a feature's file sets the same name, the later one wins,
    // and the common sorting layers stay lowest.
    files.insert(files.begin(), kFile);
    for (const std::string& file : files) {
        const std::string path = "content/" + file;
        Value written = Content::Load(file);
        if (written.IsMap()) {
            // The two maps outlive the loop, so FillIn gets the same ones for each file. It runs
            // before the typed read below.
            Content::FillIn(written.Members().Find("boxes"), boxes, path);
            Content::FillIn(written.Members().Find("texts"), texts, path);
        }
        const StyleBook part = Content::Read<StyleBook>(written, path);
        for (const auto& [name, color] : part.colors) book.colors[name] = color;
        for (const auto& [name, style] : part.boxes) book.boxes[name] = style;
        for (const auto& [name, style] : part.texts) book.texts[name] = style;
        book.sortingLayers.insert(book.sortingLayers.end(), part.sortingLayers.begin(), part.sortingLayers.end());
    }
    return book;
}

// Looked up for each graphic in each frame.
template <class Style>
using Index = std::unordered_map<std::string_view, const Style*>;

template <class Style>
Index<Style> MakeIndex(const Dict<Style>& styles) {
    Index<Style> index;
    // Keys and pointers refer into the Dict itself, which must outlive the index and stay
    // unchanged.
    for (const auto& [name, style] : styles) index[name] = &style;
    return index;
}

struct IndexedBook {
    explicit IndexedBook(StyleBook all) : book(std::move(all)) {}
    // Must be declared before the indices, as members are initialised in this order. A copy of the
    // whole would still point into the old book.
    const StyleBook book;
    const Index<BoxStyle> boxes = MakeIndex(book.boxes);
    const Index<TextStyle> texts = MakeIndex(book.texts);
};

const IndexedBook& TheBook() {
    // Never deleted, so the styles handed out by reference stay valid until the program ends, even
    // in static destructors.
    static const IndexedBook& book = *new IndexedBook(ReadBook());
    return book;
}

template <class Style>
const Style& Find(const Index<Style>& styles, std::string_view name) {
    if (const auto found = styles.find(name); found != styles.end()) return *found->second;
    // One set for each Style type, so a missing name is reported once, not in each frame. An empty
    // name gets the plain style without a message.
    static std::set<std::string, std::less<>> missed;
    if (!name.empty() && missed.emplace(name).second)
        Log::Error("There is no style '" + std::string(name) + "' in content/styles.yaml");
    static const Style plain;
    return plain;
}

const ContentKind styles("styles", [](const std::string&) { TheBook(); });

}  // namespace

const BoxStyle& Styles::Box(std::string_view name) { return Find(TheBook().boxes, name); }
const TextStyle& Styles::Text(std::string_view name) { return Find(TheBook().texts, name); }
// The Has functions only ask and log nothing.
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
    // The place in the list is the layer's number: of [back, front], front is 1. An unknown or
    // empty name shares 0 with the lowest layer.
    return found == layers.end() ? 0 : int(found - layers.begin());
}

Color Styles::ColorOf(std::string_view nameOrCode, Color fallback) {
    Color color;
    // A code that can't be read is still tried as a name, and then gives the fallback without a
    // message.
    if (nameOrCode.starts_with('#') && TypeOf<Color>().read(&color, Value(nameOrCode))) return color;
    const Color* named = TheBook().book.colors.Find(nameOrCode);
    return named ? *named : fallback;
}

}  // namespace talmo
