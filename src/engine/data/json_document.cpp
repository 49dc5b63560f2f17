#include "engine/data/json_document.h"

#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/value_stack.hpp>

#include <charconv>

namespace engine {

namespace {

namespace bj = boost::json;
using Error = bj::error_code;

// Builds the tree from the parser's events. Numbers with a fraction or an exponent are read once more from their own
// characters: the parser's quick arithmetic may miss the nearest double by one step.
struct TreeBuilder {
    static constexpr size_t max_object_size = bj::object::max_size();
    static constexpr size_t max_array_size = bj::array::max_size();
    static constexpr size_t max_key_size = bj::string::max_size();
    static constexpr size_t max_string_size = bj::string::max_size();

    bool on_document_begin(Error&) { return true; }
    bool on_document_end(Error&) { return true; }
    bool on_object_begin(Error&) { return true; }
    bool on_array_begin(Error&) { return true; }
    bool on_comment_part(bj::string_view, Error&) { return true; }
    bool on_comment(bj::string_view, Error&) { return true; }
    bool on_object_end(size_t n, Error&) { return stack.push_object(n), true; }
    bool on_array_end(size_t n, Error&) { return stack.push_array(n), true; }
    bool on_key_part(bj::string_view s, size_t, Error&) { return stack.push_chars(s), true; }
    bool on_key(bj::string_view s, size_t, Error&) { return stack.push_key(s), true; }
    bool on_string_part(bj::string_view s, size_t, Error&) { return stack.push_chars(s), true; }
    bool on_string(bj::string_view s, size_t, Error&) { return stack.push_string(s), true; }
    bool on_bool(bool b, Error&) { return stack.push_bool(b), true; }
    bool on_null(Error&) { return stack.push_null(), true; }

    bool on_number_part(bj::string_view s, Error&) { return number.append(s.data(), s.size()), true; }
    bool on_int64(int64_t i, bj::string_view, Error&) { return number.clear(), stack.push_int64(i), true; }
    bool on_uint64(uint64_t u, bj::string_view, Error&) { return number.clear(), stack.push_uint64(u), true; }
    bool on_double(double d, bj::string_view s, Error&)
    {
        number.append(s.data(), s.size());
        std::from_chars(number.data(), number.data() + number.size(), d);
        number.clear();
        return stack.push_double(d), true;
    }

    bj::value_stack stack;
    std::string number;
};

} // namespace

bj::value ReadDocument(std::string_view text, JsonError& error, bj::storage_ptr memory)
{
    bj::parse_options options;
    options.max_depth = 64;
    bj::basic_parser<TreeBuilder> parser(options);
    parser.handler().stack.reset(std::move(memory));
    Error code;
    size_t read = parser.write_some(false, text.data(), text.size(), code);
    if (!code && read < text.size()) code = bj::error::extra_data;
    if (code) {
        error = {"JsonError", code.message() + " at character " + std::to_string(read)};
        return {};
    }
    return parser.handler().stack.release();
}

} // namespace engine
