#include "engine/data/record.h"

#include "engine/data/json_document.h"
#include "engine/data/text.h"

#include <boost/json/monotonic_resource.hpp>

#include <charconv>
#include <cmath>
#include <ostream>

namespace engine {

namespace {

constexpr bool IsPlain(char c) { return c >= 0x20 && c != '"' && c != '\\' && static_cast<unsigned char>(c) < 0x80; }

template <class T>
void AppendNumber(std::string& text, T value)
{
    if (!std::isfinite(value)) value = 0; // JSON has no word for these
    const bool plain = value == 0 || (std::abs(value) >= T(1e-7) && std::abs(value) < T(1e17));
    char digits[64];
    const auto end = plain ? std::to_chars(digits, std::end(digits), value, std::chars_format::fixed)
                           : std::to_chars(digits, std::end(digits), value);
    text.append(digits, end.ptr);
}

} // namespace

void JsonWriter::Flag(bool value) { text += value ? "true" : "false"; }
void JsonWriter::Whole(int64_t value) { text += std::to_string(value); }
void JsonWriter::Number(float value) { AppendNumber(text, value); }
void JsonWriter::Number(double value) { AppendNumber(text, value); }
void JsonWriter::Null() { text += "null"; }

void JsonWriter::Text(std::string_view value)
{
    text += '"';
    size_t at = 0;
    while (at < value.size()) {
        const size_t from = at;
        while (at < value.size() && IsPlain(value[at])) ++at;
        text.append(value, from, at - from);
        if (at == value.size()) break;
        const unsigned char c = value[at];
        if (c >= 0x80) {
            // A text cut or damaged elsewhere must not make the whole file unreadable.
            AppendCharacter(text, NextCharacter(value, at));
            continue;
        }
        ++at;
        switch (c) {
        case '"':
            text += "\\\"";
            break;
        case '\\':
            text += "\\\\";
            break;
        case '\n':
            text += "\\n";
            break;
        case '\r':
            text += "\\r";
            break;
        case '\t':
            text += "\\t";
            break;
        default:
            static constexpr char Hex[] = "0123456789abcdef";
            text += "\\u00";
            text += Hex[c >> 4];
            text += Hex[c & 15];
        }
    }
    text += '"';
}

void JsonWriter::NewLine()
{
    if (style == JsonStyle::Compact) return;
    text += '\n';
    text.append(size_t(depth) * 4, ' ');
}

void JsonWriter::End(char bracket)
{
    --depth;
    if (!first) NewLine();
    text += bracket;
    first = false;
}

void JsonWriter::BeginList()
{
    text += '[';
    ++depth;
    first = true;
}

void JsonWriter::NextElement()
{
    if (!first) text += ',';
    first = false;
    NewLine();
}

void JsonWriter::EndList() { End(']'); }

void JsonWriter::Record(std::span<const Field> fields, const void* record)
{
    text += '{';
    ++depth;
    first = true;
    for (const Field& field : fields) {
        const void* value = field.in(const_cast<void*>(record)); // only its address is taken
        if (field.type->absent && field.type->absent(value)) continue;
        NextElement();
        text += '"';
        text += field.name;
        text += style == JsonStyle::Compact ? "\":" : "\": ";
        field.type->write(*this, value);
        first = false;
    }
    End('}');
}

namespace json {

bool ReadFlag(const boost::json::value& from, bool& value)
{
    const bool* flag = from.if_bool();
    if (flag) value = *flag;
    return flag != nullptr;
}

bool ReadWhole(const boost::json::value& from, int64_t least, int64_t most, int64_t& value)
{
    int64_t whole = 0;
    if (const int64_t* exact = from.if_int64()) {
        whole = *exact;
    } else if (const double* number = from.if_double()) {
        if (!(std::abs(*number) < 9.2e18)) return false;
        whole = int64_t(*number);
    } else {
        return false;
    }
    if (whole < least || whole > most) return false;
    value = whole;
    return true;
}

bool ReadNumber(const boost::json::value& from, double& value)
{
    if (const double* number = from.if_double())
        value = *number;
    else if (const int64_t* whole = from.if_int64())
        value = double(*whole);
    else if (const uint64_t* large = from.if_uint64())
        value = double(*large);
    else
        return false;
    return true;
}

bool ReadText(const boost::json::value& from, std::string& value)
{
    const boost::json::string* text = from.if_string();
    if (text) value.assign(text->data(), text->size());
    return text != nullptr;
}

bool ReadRecord(const boost::json::value& from, std::span<const Field> fields, void* record)
{
    const boost::json::object* object = from.if_object();
    if (!object) return false;
    size_t next = 0; // members mostly come in the order of the fields
    for (const auto& member : *object) {
        const std::string_view name(member.key().data(), member.key().size());
        for (size_t tried = 0; tried < fields.size(); ++tried, ++next) {
            const Field& field = fields[next % fields.size()];
            if (field.name != name) continue;
            field.type->read(member.value(), field.in(record));
            ++next;
            break;
        }
    }
    return true;
}

bool ReadList(const boost::json::value& from, void* list, void (*add)(void* list, const boost::json::value& element))
{
    const boost::json::array* array = from.if_array();
    if (!array) return false;
    for (const boost::json::value& element : *array)
        if (!element.is_null()) add(list, element);
    return true;
}

JsonError ReadValue(std::string_view text, const ValueType& type, void* value, bool& blank)
{
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    blank = text.find_first_not_of(" \t\r\n") == text.npos;
    if (blank) return {};
    std::array<unsigned char, 16384> buffer;
    boost::json::monotonic_resource memory(buffer.data(), buffer.size());
    JsonError error;
    const boost::json::value document = ReadDocument(text, error, &memory);
    if (error.type.empty() && !type.read(document, value)) error = {"JsonError", "not the kind of value expected here"};
    return error;
}

} // namespace json

void PrintJson(const std::string& json, std::ostream* out) { *out << json; }

} // namespace engine
