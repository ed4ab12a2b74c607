/*
 * Turns JSON text into Value trees and records, and both back into text. Parse lets rapidjson
 * drive a TreeBuilder, which grows the tree; ReadInto then walks the tree and the Type description
 * side by side and writes into the record's memory. In the other direction RecordWriter walks a
 * Value or a record and feeds a rapidjson writer. A JsonError travels back up through the callers,
 * which put the member path in front. JsonOptions choose the names, the treatment of missing
 * values and the strictness.
 */
#include "engine/core/json.h"

#include <charconv>

#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>

namespace talmo {
namespace {

// Also bounds the stack: the parser does not recurse, but ReadInto and RecordWriter::Write go
// deeper with the levels of the tree.
constexpr int kMaxDepth = 128;
constexpr std::size_t kMaxSize = 64u << 20;
// The engine's dialect writes an object for a missing record; records that contain themselves end here.
constexpr int kMaxInvented = 8;

// --- Reading text ---------------------------------------------------------------------------------

class TreeBuilder {
public:
    explicit TreeBuilder(Value& root) : root_(root) {}

    bool Null() { return Put(Value()); }
    bool Bool(bool value) { return Put(value); }
    // The library's own conversion reads foreign memory for exponents such as 3E-354000000, so it is left out.
    bool RawNumber(const char* text, rapidjson::SizeType length, bool) {
        const char* end = text + length;
        std::int64_t whole = 0;
        // Whole numbers stay exact as 64-bit integers. 12 is read to its end and kept; 1.5 stops
        // at the point and 9223372036854775808 is out of range, so both go on as floating point.
        if (auto read = std::from_chars(text, end, whole); read.ec == std::errc() && read.ptr == end) return Put(whole);
        double number = 0;
        if (std::from_chars(text, end, number).ec == std::errc()) return Put(number);
        number = std::strtod(std::string(text, length).c_str(), nullptr);  // too small or too big
        if (std::isinf(number)) return Refuse("Number too big to be stored in double.");
        return Put(number);
    }
    bool Int(int) { return false; }  // all numbers come raw
    bool Uint(unsigned) { return false; }
    bool Int64(std::int64_t) { return false; }
    bool Uint64(std::uint64_t) { return false; }
    bool Double(double) { return false; }
    bool String(const char* text, rapidjson::SizeType length, bool) { return Put(std::string(text, length)); }
    bool Key(const char* text, rapidjson::SizeType length, bool) {
        key_.assign(text, length);
        return true;
    }
    bool StartObject() { return Open(Value::Map()); }
    bool StartArray() { return Open(Value::List()); }
    bool EndObject(rapidjson::SizeType) { return Close(); }
    bool EndArray(rapidjson::SizeType) { return Close(); }

    const char* refusal = "";  // why a handler said no

private:
    bool Refuse(const char* why) {
        refusal = why;
        return false;
    }
    Value& Place(Value value) {
        if (open_.empty()) return root_ = std::move(value);
        Value& parent = *open_.back();
        if (parent.IsList()) return parent.Items().emplace_back(std::move(value));
        // A repeated member replaces the earlier one; few members make the search cheap.
        auto& entries = parent.Members().Entries();
        // With fewer than 64 entries a repeated name is found and overwritten. From then on
        // members are appended without a search, so a large object does not cost quadratic time,
        // and a repeated name becomes a second entry.
        if (entries.size() < 64) return parent.Members()[key_] = std::move(value);
        return entries.emplace_back(std::move(key_), std::move(value)).second;
    }
    bool Put(Value value) {
        Place(std::move(value));
        return true;
    }
    bool Open(Value container) {
        if (open_.size() >= kMaxDepth) return Refuse("The text is nested too deeply");
        // Stable while it is open: its parent only grows after it has been closed.
        open_.push_back(&Place(std::move(container)));
        return true;
    }
    bool Close() {
        open_.pop_back();
        return true;
    }

    Value& root_;
    std::vector<Value*> open_;
    std::string key_;
};

// --- Values into records --------------------------------------------------------------------------

std::string_view JsonName(const Field& field, const JsonOptions& options) {
    return options.engineDialect || options.content ? field.name : field.jsonName;
}

JsonError Misfit(const Value& value, const std::string& wanted) {
    std::string text = Json::Print(value);
    if (text.size() > 60) text = text.substr(0, 57) + "...";
    return {wanted + " expected, but found " + text, 0, "", value.line};
}

JsonError ReadInto(const Type& type, void* at, const Value& value, const JsonOptions& options);

// Builds the path from the inside out while the calls return: id, then [3].id, then items[3].id.
// No dot is put at the end of the path or before a bracket.
JsonError InMember(JsonError error, std::string_view name) {
    if (error) {
        bool joined = error.member.empty() || error.member[0] == '[';
        error.member = std::string(name) + (joined ? "" : ".") + error.member;
    }
    return error;
}

// Content files may write a small record as a list: [1, 0, 2] for x, y and z.
JsonError ReadTuple(const Type& type, char* record, const Value& value, const JsonOptions& options) {
    // A shorter list is fine: [1, 0] for x, y and z leaves z as it was. The fields of a base class
    // are not reached this way.
    if (value.Items().size() > type.fields.size()) return Misfit(value, type.name);
    for (std::size_t i = 0; i < value.Items().size(); ++i) {
        const Field& field = type.fields[i];
        if (JsonError error = ReadInto(field.type(), record + field.offset, value.Items()[i], options))
            return InMember(std::move(error), field.name);
    }
    return {};
}

// Called before the first field is written. ReadRecord looks for fields and not for members, so
// without this check a misspelt name would be passed over in silence.
JsonError CheckNames(const Type& type, const Value& value) {
    for (const auto& [key, member] : value.Members()) {
        std::size_t offset;
        if (!type.FindField(key, offset)) return {type.name + " has no field '" + key + "'", 0, "", member.line};
    }
    return {};
}

// `whole` is the class that is read; a field of it hides one of the same name in a base.
JsonError ReadRecord(const Type& type, char* record, const Value& value, const JsonOptions& options,
                     const Type& whole) {
    if (type.base)
        if (JsonError error = ReadRecord(*type.base, record + type.baseOffset, value, options, whole)) return error;
    const auto& entries = value.Members().Entries();
    std::size_t next = 0;  // members mostly come in the order of the fields
    for (const Field& field : type.fields) {
        std::string_view name = JsonName(field, options);
        const Value* member = nullptr;
        // Tries a member once at most, starting behind the last hit. In matching order one
        // comparison is enough; for an absent field the search goes full circle, and next is back
        // where the following field begins.
        for (std::size_t tried = 0; tried < entries.size() && !member; ++tried) {
            if (next == entries.size()) next = 0;
            const auto& entry = entries[next++];
            if (entry.first == name) member = &entry.second;
        }
        if (!member) continue;
        // While a base is read, whole is asked which field owns the name. If that is another one,
        // the value is left to it.
        if (std::size_t offset; &type != &whole && whole.FindField(field.name, offset) != &field) continue;
        const Type& fieldType = field.type();
        char* at = record + field.offset;
        // In the general dialect, {"x": 1} for a point that held x 5 and y 7 gives y its
        // constructed value, not 7. The engine's dialect and content files merge and would keep 7.
        // A null is no map, so it does not reset the old record.
        if (fieldType.kind == Kind::Record && member->IsMap() && !options.engineDialect && !options.content) {
            fieldType.destroy(at);  // replaced, not merged into
            fieldType.construct(at);
        }
        if (JsonError error = ReadInto(fieldType, at, *member, options)) return InMember(std::move(error), name);
    }
    return {};
}

JsonError ReadList(const Type& type, void* at, const Value& value, const JsonOptions& options) {
    const Type& element = type.element();
    // Emptied first so that the elements start out fresh. Otherwise members absent from an item
    // could keep what an old element at that place held.
    type.resize(at, 0);
    type.resize(at, value.Items().size());
    for (std::size_t i = 0; i < value.Items().size(); ++i)
        if (JsonError error = ReadInto(element, type.at(at, i), value.Items()[i], options))
            return InMember(std::move(error), "[" + std::to_string(i) + "]");
    return {};
}

JsonError ReadInto(const Type& type, void* at, const Value& value, const JsonOptions& options) {
    // Plain fields have no null: containers and texts become empty, the others keep what they had.
    if (value.IsNull() && type.kind != Kind::Custom && type.kind != Kind::Ref) {
        if (type.kind == Kind::Text) static_cast<std::string*>(at)->clear();
        // Optional and Pointer lose their element here as well, so further down they can count on
        // a value to read. Custom and Ref skip this branch, because their read and bind get to see
        // the null themselves.
        if (type.resize) type.resize(at, 0);
        return {};
    }
    switch (type.kind) {
        case Kind::Bool:
            // AsBool gives its argument back where a value has no truth of its own. Asking with
            // both answers shows that: if they differ, nothing was understood.
            if (!value.IsBool() && !value.IsInt() && value.AsBool(true) != value.AsBool(false))
                return Misfit(value, "true or false");
            *static_cast<bool*>(at) = value.AsBool();
            return {};
        case Kind::Enum:
            // A name is tried first; a text that names no constant falls through and gets a second
            // chance as a number.
            if (value.IsText())
                if (auto number = EnumValue(type, value.Text())) {
                    WriteInteger(type, at, *number);
                    return {};
                }
            [[fallthrough]];
        case Kind::Int: {
            double number = value.AsFloat(std::nan(""));
            // What is no number came back as NaN, which equals nothing, itself included, so it is
            // not whole. 3.0 passes and 3.5 does not; the bound keeps infinity away from AsInt.
            bool whole = number == std::floor(number) && std::abs(number) < 9.3e18;
            if (whole && WriteInteger(type, at, value.AsInt())) return {};
            return Misfit(value, type.kind == Kind::Enum ? "one of " + std::string(type.enumText) : "whole number in range");
        }
        case Kind::Float: {
            double number = value.AsFloat(std::nan(""));
            if (std::isnan(number)) return Misfit(value, "number");
            if (type.size == sizeof(float)) *static_cast<float*>(at) = float(number);
            else *static_cast<double*>(at) = number;
            return {};
        }
        case Kind::Text:
            if (value.IsList() || value.IsMap()) return Misfit(value, "text");
            *static_cast<std::string*>(at) = value.AsText();
            return {};
        case Kind::Record:
            if (type.read && type.read(at, value)) return {};
            if (options.content && value.IsList()) return ReadTuple(type, static_cast<char*>(at), value, options);
            if (!value.IsMap()) return Misfit(value, "object");
            if (options.content)
                if (JsonError error = CheckNames(type, value)) return error;
            return ReadRecord(type, static_cast<char*>(at), value, options, type);
        case Kind::List:
            if (!value.IsList()) return Misfit(value, "list");
            return ReadList(type, at, value, options);
        case Kind::Dict:
            if (!value.IsMap()) return Misfit(value, "object");
            type.resize(at, 0);
            for (const auto& [key, member] : value.Members())
                if (JsonError error = ReadInto(type.element(), type.insert(at, key), member, options))
                    return InMember(std::move(error), key);
            return {};
        case Kind::Optional:
        case Kind::Pointer:
            type.resize(at, 1);
            return ReadInto(type.element(), type.at(at, 0), value, options);
        case Kind::Custom:
            if (!type.read(at, value)) return Misfit(value, type.name);
            return {};
        case Kind::Ref:
        case Kind::Signal:  // these live in scenes, not in records
            if (options.bind) (*options.bind)(type, at, value);
            return {};
    }
    return {};
}

// --- Writing --------------------------------------------------------------------------------------

// The reader refuses a text with a broken letter, and whatever is saved must be readable again: a name that was
// cut in the middle of a letter must not cost the player's whole record.
std::string_view WholeLetters(std::string_view text, std::string& repaired) {
    // Plain ASCII comes back as the same view with no copy. Otherwise the result points into
    // repaired, so the caller must keep that string alive as long as the view.
    if (std::all_of(text.begin(), text.end(), [](unsigned char byte) { return byte < 0x80; })) return text;
    struct Nowhere {
        void Put(char) {}
    } nowhere;
    while (!text.empty()) {
        // A new stream for the rest makes Tell the byte length of one letter. A broken byte gives
        // way to U+FFFD and the search goes on one byte later: an a followed by a lone 0xC3
        // becomes a and U+FFFD. The stream yields zero at its end, so a cut letter fails instead
        // of reading on.
        rapidjson::MemoryStream rest(text.data(), text.size());
        const bool isWhole = rapidjson::UTF8<>::Validate(rest, nowhere);
        const std::size_t size = isWhole ? rest.Tell() : 1;
        repaired += isWhole ? text.substr(0, size) : "\uFFFD";
        text.remove_prefix(size);
    }
    return repaired;
}

template <class Writer>
class RecordWriter {
public:
    RecordWriter(Writer& out, const JsonOptions& options) : out_(out), options_(options) {}

    void Write(const Value& value) {
        if (value.IsNull()) out_.Null();
        else if (value.IsBool()) out_.Bool(value.AsBool());
        else if (value.IsInt()) out_.Int64(value.AsInt());
        else if (value.IsNumber()) Number(value.AsFloat());
        else if (value.IsText()) String(value.Text());
        else if (value.IsList()) {
            out_.StartArray();
            for (const Value& item : value.Items()) Write(item);
            out_.EndArray();
        } else {
            out_.StartObject();
            for (const auto& [key, member] : value.Members()) {
                Key(key);
                Write(member);
            }
            out_.EndObject();
        }
    }

    void Write(const Type& type, const void* at) {
        switch (type.kind) {
            case Kind::Bool: out_.Bool(*static_cast<const bool*>(at)); return;
            case Kind::Int:
            case Kind::Enum: out_.Int64(ReadInteger(type, at)); return;
            case Kind::Float:
                if (type.size == sizeof(float)) Number(*static_cast<const float*>(at));
                else Number(*static_cast<const double*>(at));
                return;
            case Kind::Text: String(*static_cast<const std::string*>(at)); return;
            case Kind::Record:
                out_.StartObject();
                Members(type, static_cast<const char*>(at));
                out_.EndObject();
                return;
            case Kind::List:
            case Kind::Dict: {
                type.keyAt ? out_.StartObject() : out_.StartArray();
                const Type& element = type.element();
                for (std::size_t i = 0, count = type.count(at); i < count; ++i) {
                    if (type.keyAt) Key(type.keyAt(at, i));
                    Write(element, type.at(const_cast<void*>(at), i));
                }
                type.keyAt ? out_.EndObject() : out_.EndArray();
                return;
            }
            case Kind::Optional:
            case Kind::Pointer:
                if (type.count(at)) Write(type.element(), type.at(const_cast<void*>(at), 0));
                else if (options_.engineDialect) Invent(type.element());
                else out_.Null();
                return;
            case Kind::Custom: Write(type.write(at)); return;
            case Kind::Ref:
            case Kind::Signal: out_.Null(); return;
        }
    }

private:
    void Members(const Type& type, const char* record) {
        if (type.base) Members(*type.base, record + type.baseOffset);
        for (const Field& field : type.fields) {
            const Type& fieldType = field.type();
            if (fieldType.kind == Kind::Ref || fieldType.kind == Kind::Signal) continue;
            const bool mayBeNull = fieldType.kind == Kind::Optional || fieldType.kind == Kind::Pointer;
            if (options_.leaveOutNulls && mayBeNull && !fieldType.count(record + field.offset)) continue;
            Key(JsonName(field, options_));
            Write(fieldType, record + field.offset);
        }
    }

    // What the engine's dialect writes for something missing: a new one.
    void Invent(const Type& type) {
        // Counts how deep inventions nest, not how many there are, as it goes down again at the
        // end. A record with a missing member of its own type gives eight nested objects, and {}
        // inside the eighth.
        if (++invented_ > kMaxInvented) {
            out_.StartObject();
            out_.EndObject();
        } else {
            void* made = ::operator new(type.size);
            type.construct(made);
            Write(type, made);
            type.destroy(made);
            ::operator delete(made);
        }
        --invented_;
    }

    void Key(std::string_view key) {
        // Must live until the writer has taken the text, as key may point into it.
        std::string repaired;
        key = WholeLetters(key, repaired);
        out_.Key(key.data(), key.size());
    }
    void String(std::string_view text) {
        std::string repaired;
        text = WholeLetters(text, repaired);
        out_.String(text.data(), text.size());
    }

    template <class T>
    void Number(T value) {
        if (!std::isfinite(value)) value = 0;  // JSON has no word for it
        if (options_.floatDecimals >= 0) {
            // nearbyint rounds ties to even in the default mode: with 2 decimals 0.125 becomes
            // 12.5, then 12, then 0.12.
            double scale = std::pow(10.0, options_.floatDecimals);
            return Digits(std::nearbyint(double(value) * scale) / scale);
        }
        Digits(value);
    }
    // T stays float for a float, so to_chars finds the shortest text that gives back that float:
    // 0.1 and not 0.10000000149. The longest double needs 24 characters, so 32 are enough. 3.0 is
    // written as 3 and is read back as an integer.
    template <class T>
    void Digits(T value) {
        if (value == 0) value = 0;  // no "-0"
        char digits[32];
        auto end = std::to_chars(digits, digits + sizeof digits, value).ptr;
        out_.RawValue(digits, end - digits, rapidjson::kNumberType);
    }

    Writer& out_;
    const JsonOptions& options_;
    int invented_ = 0;
};

template <class... Args>
std::string WriteText(const JsonOptions& options, const Args&... what) {
    rapidjson::StringBuffer buffer;
    if (options.indented) {
        rapidjson::PrettyWriter<rapidjson::StringBuffer> out(buffer);
        out.SetIndent(' ', 2);
        RecordWriter(out, options).Write(what...);
    } else {
        rapidjson::Writer<rapidjson::StringBuffer> out(buffer);
        RecordWriter(out, options).Write(what...);
    }
    return {buffer.GetString(), buffer.GetSize()};
}

}  // namespace

// A misfit is told by its path, a broken text by its byte. A set line means that a value was at
// fault and not the text, so the position, left at 0, is not shown.
std::string JsonError::Text() const {
    if (!Failed()) return "";
    if (!member.empty()) return member + ": " + message;
    return line ? message : message + " (at byte " + std::to_string(position) + ")";
}

namespace Json {

JsonError Parse(std::string_view text, Value& into) {
    if (text.size() > kMaxSize) return {"The text is too large"};
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    // Knows its end: a letter cut off there must not make the reader go on behind it.
    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::Reader reader;
    Value parsed;
    TreeBuilder builder(parsed);
    // The iterative reader does not recurse, however deep the text. Numbers as strings end up in
    // RawNumber, which leaves the other number handlers uncalled.
    constexpr unsigned kFlags = rapidjson::kParseIterativeFlag | rapidjson::kParseNumbersAsStringsFlag |
                                rapidjson::kParseValidateEncodingFlag;
    rapidjson::ParseResult result = reader.Parse<kFlags>(stream, builder);
    if (result.IsError()) {
        // Termination is the code for a handler that returned false; its reason stands in refusal.
        // After an error into is untouched, as the tree was built in parsed.
        const char* message = result.Code() == rapidjson::kParseErrorTermination
                                  ? builder.refusal
                                  : rapidjson::GetParseError_En(result.Code());
        return {message, result.Offset()};
    }
    into = std::move(parsed);
    return {};
}

std::string Print(const Value& value, const JsonOptions& options) { return WriteText(options, value); }

std::string WriteAs(const Type& type, const void* record, const JsonOptions& options) {
    return WriteText(options, type, record);
}

// On failure the fields read so far stay changed, so the Read templates hand in a copy.
JsonError FromValue(const Type& type, void* record, const Value& value, const JsonOptions& options) {
    // Deeper down a null leaves a record as it is; at the top that would report success without
    // reading anything.
    if (value.IsNull() && type.kind == Kind::Record) return Misfit(value, "object");
    return ReadInto(type, record, value, options);
}

JsonError ReadAs(const Type& type, void* record, std::string_view text, const JsonOptions& options) {
    Value value;
    if (JsonError error = Parse(text, value)) return error;
    return FromValue(type, record, value, options);
}

// Goes through text, so names, rounding and left-out nulls follow the same options as in WriteAs.
// If Parse refuses the text, the result is a null value.
Value ToValue(const Type& type, const void* record, const JsonOptions& options) {
    Value value;
    Parse(WriteAs(type, record, options), value);
    return value;
}

}  // namespace Json
}  // namespace talmo
