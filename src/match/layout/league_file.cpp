/*
 * Turns a league layout into JSON text and back. Both ways pass through one Page record: Write
 * files each state under the field whose name equals its key and puts the rest in a list, and Read
 * gives those fields their keys back and joins them to the list. Fields() swaps the record's usual
 * handlers for ones that treat a State by the League format, and both directions go through it so
 * that they agree on the text.
 */
#include "match/layout/league_file.h"

#include "match/layout/layout_format.h"

using engine::Field;
using engine::JsonWriter;
using engine::ValueType;
using State = UnifiedLayout::ElementState;
using LayoutFile = UnifiedLayout::LayoutFile;

namespace {

constexpr const char* Version = "378";

// The field names double as the pieces' keys, so renaming one cuts off the states that carry the
// old key. A new State must be named in RECORD as well, or the lookups by name pass it over.
struct Page {
    std::string version;
    State weeklyRoot, introText, infoPanel, infoTitle, infoSeparator, remainingLabel, remainingValue, prizeLabel,
        prizeValue, payoutLabel, payoutValue, weekLabel, weekValue, matchesLabel, matchesValue, scoreLabel, scoreValue,
        recordLabel, recordValue, leaderboardPanel, leaderboardTitle, leaderboardSeparator, leaderboardValues,
        rankLabel, rankValue, registeredLabel, registeredValue, statusText, registerPlayBar, registerPlayText;
    std::vector<State> elements;
    RECORD(Page, version, weeklyRoot, introText, infoPanel, infoTitle, infoSeparator, remainingLabel, remainingValue,
           prizeLabel, prizeValue, payoutLabel, payoutValue, weekLabel, weekValue, matchesLabel, matchesValue,
           scoreLabel, scoreValue, recordLabel, recordValue, leaderboardPanel, leaderboardTitle, leaderboardSeparator,
           leaderboardValues, rankLabel, rankValue, registeredLabel, registeredValue, statusText, registerPlayBar,
           registerPlayText, elements)
};

constexpr ValueType Entry{[](JsonWriter& out, const void* at) { out.Record(LayoutFormat::League.Fields(), at); },
                          [](const boost::json::value& from, void* at) {
                              return engine::json::ReadRecord(from, LayoutFormat::League.FieldsToRead(), at);
                          },
                          nullptr};
constexpr ValueType Others{[](JsonWriter& out, const void* at) {
                               out.BeginList();
                               for (const State& state : *static_cast<const std::vector<State>*>(at)) {
                                   out.NextElement();
                                   Entry.write(out, &state);
                               }
                               out.EndList();
                           },
                           [](const boost::json::value& from, void* at) {
                               return engine::json::ReadList(
                                   from, at, [](void* list, const boost::json::value& element) {
                                       // A fresh State for each element keeps values of one from
                                       // leaking into the next. An element that Entry can't read
                                       // is left out, and the list goes on without it.
                                       State state;
                                       if (Entry.read(element, &state))
                                           static_cast<std::vector<State>*>(list)->push_back(std::move(state));
                                   });
                           },
                           [](const void* at) { return static_cast<const std::vector<State>*>(at)->empty(); }};

std::vector<Field> Fields()
{
    const auto all = engine::FieldsOf<Page>();
    std::vector<Field> fields(all.begin(), all.end());
    // Only this copy of the field table changes: weeklyRoot gets Entry, elements gets Others, and
    // version keeps its own handler.
    for (Field& field : fields)
        if (field.type == &engine::TypeOf<State>)
            field.type = &Entry;
        else if (field.type == &engine::TypeOf<std::vector<State>>)
            field.type = &Others;
    return fields;
}

} // namespace

std::string league_file::Write(const LayoutFile& file)
{
    Page page{.version = Version};
    // Stands in for a piece that the file says nothing about. Its initialized = false is what
    // makes Read skip it later.
    const State unset{.x = 0,
                      .y = 0,
                      .sx = 1,
                      .sy = 1,
                      .rz = 0,
                      .alpha = 1,
                      .visible = true,
                      .textSize = 18,
                      .width = 100,
                      .height = 40,
                      .siblingIndex = 0,
                      .initialized = false};
    // Has to run before the states are filed, or it would wipe them. The fields version and
    // elements are no States, so the lookup gives null and they stay as they are.
    for (const Field& field : engine::FieldsOf<Page>())
        if (State* entry = engine::FieldNamed<State>(page, field.name)) *entry = unset;
    for (const State& state : file.elements)
        if (State* entry = engine::FieldNamed<State>(page, state.key)) {
            *entry = state;
            // The field's name already tells the key, and Read restores it from there. Of two
            // states with the same named key the later one replaces the earlier, while the list
            // keeps both.
            entry->key.clear();
        } else {
            page.elements.push_back(state);
        }
    JsonWriter out(engine::JsonStyle::Indented);
    out.Record(Fields(), &page);
    // A member of a local variable is not moved out by a plain return, so the move saves a copy of
    // the whole text.
    return std::move(out.text);
}

engine::Result<LayoutFile> league_file::Read(std::string_view text)
{
    constexpr ValueType Whole{
        nullptr, [](const boost::json::value& from, void* at) { return engine::json::ReadRecord(from, Fields(), at); },
        nullptr};
    Page page;
    bool isBlank = false;
    engine::Result<LayoutFile> result;
    result.error = engine::json::ReadValue(text, Whole, &page, isBlank);
    // Blank or unreadable text leaves the record empty, so a caller must test for it before use.
    if (isBlank || !result.error.type.empty()) return result;
    result.record = LayoutFile{.elements = std::move(page.elements)};
    // The named places count only if the version matches exactly; the states of the list are taken
    // whatever it says.
    if (page.version == Version)
        for (const Field& field : engine::FieldsOf<Page>())
            if (State* entry = engine::FieldNamed<State>(page, field.name); entry && entry->initialized == true) {
                entry->key = field.name;
                result.record->elements.push_back(*entry);
            }
    // Comes last so that states from the list and from the named fields both go through the check.
    for (State& state : result.record->elements) LayoutFormat::League.Check(state);
    return result;
}
