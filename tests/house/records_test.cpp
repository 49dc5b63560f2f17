// A record names its fields twice: where they are declared, and in its list. One that is missing from the list
// compiles, and is neither sent nor stored.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>
#include <set>
#include <string>
#include <vector>

namespace {

using Names = std::vector<std::string>;

// What is worked out anew after a start, or told otherwise.
const Names LeftOutOnPurpose{"Cup::hurryMs", "Cup::roundSince",     "Cup::steppedMs",     "Cup::keptUntilMs",
                             "Cup::againMs", "ElementState::times", "ElementState::given"};

std::string WithoutComments(const std::filesystem::path& file)
{
    std::ifstream stream(file);
    std::string text;
    for (std::string line; std::getline(stream, line);) text += line.substr(0, line.find("//")) + '\n';
    return text;
}

// What stands within brackets goes; a function leaves its brackets, and ends like a field.
Names Statements(const std::string& body)
{
    Names statements(1);
    int depth = 0;
    for (const char c : body) {
        std::string& statement = statements.back();
        if (std::string_view("({[<").find(c) != std::string_view::npos && depth++ == 0) statement += c;
        if (depth == 0 && c != ';') statement += c;
        if (std::string_view(")}]>").find(c) != std::string_view::npos) --depth;
        const bool endsFunction = c == '}' && statement.find('(') != statement.npos;
        if (depth == 0 && (c == ';' || endsFunction)) statements.emplace_back();
    }
    return statements;
}

Names FieldsIn(const std::string& body)
{
    static const std::regex NoField(R"(^\s*(using|static|friend|struct|enum|template|.*operator)\b)"),
        Name(R"((\w+)[\s<{\[]*$)");
    Names fields;
    for (const std::string& statement : Statements(body)) {
        if (std::regex_search(statement, NoField)) continue;
        const std::string plain = std::regex_replace(statement, std::regex("=[^,]*"), "");
        if (plain.find('(') != plain.npos) continue;
        std::istringstream parts(plain);
        std::smatch found;
        for (std::string part; std::getline(parts, part, ',');)
            if (std::regex_search(part, found, Name)) fields.push_back(found[1]);
    }
    return fields;
}

std::string Bracket(const std::string& text) // to where the first one closes
{
    size_t at = text.find('(') + 1;
    for (int depth = 1; depth > 0 && at < text.size(); ++at) depth += (text[at] == '(') - (text[at] == ')');
    return text.substr(0, at);
}

std::set<std::string> WordsOf(const std::string& text)
{
    static const std::regex Word(R"(\w+)");
    std::set<std::string> words;
    for (std::sregex_iterator at(text.begin(), text.end(), Word), end; at != end; ++at) words.insert(at->str());
    return words;
}

} // namespace

TEST(House, RecordsListAllTheirFields)
{
    static const std::regex Record(R"(\n\s+(?:FLAT_)?RECORD\((\w+),)");
    int records = 0;
    Names leftOut;
    for (const auto& entry :
         std::filesystem::recursive_directory_iterator(std::filesystem::path(SOURCE_FOLDER) / "src")) {
        if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
        const std::string text = WithoutComments(entry.path());
        for (std::sregex_iterator at(text.begin(), text.end(), Record), end; at != end; ++at) {
            const std::string name = (*at)[1];
            const size_t list = size_t(at->position()), begin = text.rfind("struct " + name + " ", list);
            ASSERT_NE(begin, text.npos) << entry.path() << " " << name;
            const size_t body = text.find('{', begin) + 1;
            const auto listed = WordsOf(Bracket(text.substr(list)));
            for (const std::string& field : FieldsIn(text.substr(body, list - body)))
                if (!listed.contains(field)) leftOut.push_back(name + "::" + field);
            ++records;
        }
    }
    EXPECT_GT(records, 200);
    EXPECT_THAT(leftOut, testing::UnorderedElementsAreArray(LeftOutOnPurpose));
}
