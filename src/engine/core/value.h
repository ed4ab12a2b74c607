#pragma once
// Any data of unknown shape: what JSON and template files hold before a type takes it.
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

class Value {
public:
    using List = std::vector<Value>;
    using Map = Dict<Value>;

    Value() = default;
    Value(std::nullptr_t) {}
    Value(bool value) : data_(value) {}
    template <class T>
        requires(std::is_integral_v<T> && !std::is_same_v<T, bool>)
    Value(T value) : data_(std::int64_t(value)) {}
    Value(double value) : data_(value) {}
    Value(float value) : data_(double(value)) {}
    Value(std::string value) : data_(std::move(value)) {}
    Value(std::string_view value) : data_(std::string(value)) {}
    Value(const char* value) : data_(std::string(value)) {}
    Value(List value) : data_(std::move(value)) {}
    Value(Map value) : data_(std::move(value)) {}

    bool IsNull() const { return data_.index() == 0; }
    bool IsBool() const { return std::holds_alternative<bool>(data_); }
    bool IsInt() const { return std::holds_alternative<std::int64_t>(data_); }
    bool IsNumber() const { return IsInt() || std::holds_alternative<double>(data_); }
    bool IsText() const { return std::holds_alternative<std::string>(data_); }
    bool IsList() const { return std::holds_alternative<List>(data_); }
    bool IsMap() const { return std::holds_alternative<Map>(data_); }

    // Lenient readers: text that holds a number counts as one; what does not fit gives the fallback.
    bool AsBool(bool fallback = false) const;
    std::int64_t AsInt(std::int64_t fallback = 0) const;
    double AsFloat(double fallback = 0) const;
    std::string AsText(std::string_view fallback = "") const;  // numbers and booleans as written in JSON

    const std::string& Text() const { return std::get<std::string>(data_); }
    List& Items() { return std::get<List>(data_); }
    const List& Items() const { return std::get<List>(data_); }
    Map& Members() { return std::get<Map>(data_); }
    const Map& Members() const { return std::get<Map>(data_); }

    // A member or null; never fails. The writing form makes a map of a null value.
    const Value& operator[](std::string_view key) const;
    Value& operator[](std::string_view key);

    bool operator==(const Value& other) const { return data_ == other.data_; }

    int line = 0;  // where it stood in its file, from 1; 0 when unknown

private:
    std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Map> data_;
};

}  // namespace talmo
