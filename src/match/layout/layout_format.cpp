/*
 * Turns the element records of a screen into JSON or into single settings and back, steered by the
 * format's table of names. Fields lays that table over the fields of ElementState; Write and Read
 * wrap the result in a Page, while WriteSettings and ReadSettings keep a setting for each value.
 * TellAll fills in what the author left alone and notes it in asBuilt. Check, which both readers
 * call, takes those values out again and brings the rest within the limits. A format with
 * functions of its own leaves Write and Read before any of this.
 */
#include "match/layout/layout_format.h"

#include "device/prefs.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"
#include "match/layout/piece_look.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <utility>

using engine::Field;
using engine::Preferences;
using State = UnifiedLayout::ElementState;
using LayoutFile = UnifiedLayout::LayoutFile;
using Name = LayoutFormat::Name;

namespace {

// A text that says nothing is left out.
constexpr engine::ValueType TextIfAny{engine::TypeOf<std::string>.write, engine::TypeOf<std::string>.read,
                                      [](const void* at) { return static_cast<const std::string*>(at)->empty(); }};

bool IsNamed(std::span<const Name> names, std::string_view field)
{
    return std::ranges::find(names, field, &Name::field) != names.end();
}

template <class T>
T* As(const Field& field, State& state)
{
    // Types are told apart by the address of their description. A field that Fields has switched
    // to TextIfAny is therefore no std::string here, and ReadOne and WriteOne ask for it
    // separately.
    return field.type == &engine::TypeOf<T> ? static_cast<T*>(field.in(&state)) : nullptr;
}

template <class T>
bool TellOne(const Field& field, State& state, State& built)
{
    T* value = As<T>(field, state);
    // A value of the author's own stays and yields false, so it isn't noted as built and Check
    // won't empty it.
    if (!value || *value != T{}) return false;
    *value = *As<T>(field, built);
    return *value != T{};
}

template <class T>
void ForgetOne(const Field& field, State& state)
{
    if (T* value = As<T>(field, state)) *value = T{};
}

// A line for one value, such as width=100.
std::string LineOf(const Field& field, State& state)
{
    engine::JsonWriter out(engine::JsonStyle::Compact);
    field.type->write(out, field.in(&state));
    return std::string(field.name) + "=" + out.text + "\n";
}

struct Page {
    // Carried along because WriteElements and ReadElements get nothing but a pointer to the page.
    // It has to come first, as the initializers in Write and Read go by position.
    std::vector<Field> ofElement{};
    std::string version{};
    float width = 0, height = 0;
    std::vector<State> elements{};

    static void WriteElements(engine::JsonWriter& out, const void* at)
    {
        const Page& page = *static_cast<const Page*>(at);
        out.BeginList();
        for (const State& state : page.elements) {
            out.NextElement();
            out.Record(page.ofElement, &state);
        }
        out.EndList();
    }
    static bool ReadElements(const boost::json::value& from, void* at)
    {
        return engine::json::ReadList(from, at, [](void* to, const boost::json::value& element) {
            Page& page = *static_cast<Page*>(to);
            State state;
            if (engine::json::ReadRecord(element, page.ofElement, &state)) page.elements.push_back(std::move(state));
        });
    }
};
constexpr engine::ValueType ElementsType{Page::WriteElements, Page::ReadElements, nullptr};

std::vector<Field> FieldsOfPage(const LayoutFormat& format)
{
    std::vector<Field> fields;
    if (*format.version)
        fields.push_back({"version", &engine::TypeOf<std::string>,
                          [](void* page) -> void* { return &static_cast<Page*>(page)->version; }});
    if (format.page.x > 0) {
        fields.push_back({"referenceWidth", &engine::TypeOf<float>,
                          [](void* page) -> void* { return &static_cast<Page*>(page)->width; }});
        fields.push_back({"referenceHeight", &engine::TypeOf<float>,
                          [](void* page) -> void* { return &static_cast<Page*>(page)->height; }});
    }
    // Must stay last: Read takes the list from the back to accept it under the usual name too. Its
    // pointer is the page itself, since the elements need ofElement beside them.
    fields.push_back({format.list, &ElementsType, [](void* page) { return page; }});
    return fields;
}

// The name of each setting: values have "_" before those that the format doesn't name.
std::vector<Field> FieldsInSettings(const LayoutFormat& format, std::set<std::string>& names)
{
    std::vector<Field> fields = format.Fields();
    // The key is already part of the setting's name. The count below relies on the format not
    // naming the key, as is so for PageNames and RechargeNames.
    std::erase_if(fields, [](const Field& field) { return field.name == "key"; });
    for (size_t i = format.names.size(); i < fields.size(); ++i)
        fields[i].name = *names.insert("_" + std::string(fields[i].name)).first;
    return fields;
}

void ReadOne(const std::string& key, const Field& field, State& state)
{
    if (!Preferences::Has(key)) return;
    if (auto* value = As<std::optional<float>>(field, state)) *value = Preferences::GetFloat(key);
    if (auto* value = As<float>(field, state)) *value = Preferences::GetFloat(key);
    if (auto* value = As<std::optional<int>>(field, state)) *value = Preferences::GetInt(key);
    if (auto* value = As<std::optional<bool>>(field, state)) *value = Preferences::GetInt(key) != 0;
    if (field.type == &TextIfAny) *static_cast<std::string*>(field.in(&state)) = Preferences::GetString(key);
}

void WriteOne(const std::string& key, const Field& field, State& state)
{
    // Writes only what says something: an optional 0 gets a setting, but an empty optional, a
    // plain float of 0 and an empty text get none.
    if (const auto* value = As<std::optional<float>>(field, state); value && *value) VRXPrefsV1::SetFloat(key, **value);
    if (const auto* value = As<float>(field, state); value && *value != 0) VRXPrefsV1::SetFloat(key, *value);
    if (const auto* value = As<std::optional<int>>(field, state); value && *value) VRXPrefsV1::SetInt(key, **value);
    if (const auto* value = As<std::optional<bool>>(field, state); value && *value) VRXPrefsV1::SetInt(key, **value);
    if (field.type != &TextIfAny) return;
    if (const auto& text = *static_cast<std::string*>(field.in(&state)); !text.empty())
        VRXPrefsV1::SetString(key, text);
}

} // namespace

std::vector<Field> LayoutFormat::Fields() const
{
    std::vector<Field> fields;
    const auto all = engine::FieldsOf<State>();
    // Each field in the table must exist in ElementState, as the result of the search is used
    // unchecked. One field may stand there twice, as sy does in PageNames.
    for (const auto& [written, field] : names)
        fields.emplace_back(*std::ranges::find(all, field, &Field::name)).name = written;
    for (const Field& field : all) {
        if (IsNamed(names, field.name)) continue;
        fields.push_back(field);
        if (field.type == &engine::TypeOf<std::string>) fields.back().type = &TextIfAny;
    }
    return fields;
}

// Files of older games have all values under the names that they have here.
std::vector<Field> LayoutFormat::FieldsToRead() const
{
    std::vector<Field> fields = Fields();
    const auto all = engine::FieldsOf<State>();
    fields.insert(fields.begin(), all.begin(), all.end());
    return fields;
}

void LayoutFormat::TellAll(State& state, const Object& piece) const
{
    const LocalPose pose = LocalPose::Of(piece);
    const Rect rect = piece.transform.LocalRect();
    const auto text = piece.Get<ui::Text>();
    const auto image = piece.Get<ui::Image>();
    State built{.x = pose.position.x,
                .y = pose.position.y,
                .sx = pose.scale.x,
                .sy = pose.scale.y,
                .rz = pose.Turn(),
                .alpha = 1,
                .visible = piece.IsActive(),
                .text = PieceLook::IsWrittenByGame(piece) ? "" : TextOn(piece),
                .textSize = TextSizeOn(piece),
                .width = std::max(rect.w, 1.0f),
                .height = std::max(rect.h, 1.0f),
                .siblingIndex = int(piece.SiblingIndex()),
                .textAlignment = text ? int(text->alignment) : -1,
                .locked = false,
                .preserveAspect = image && image->keepAspect,
                .initialized = true,
                .hasSiblingIndex = true};
    if (IsNamed(names, "objectName")) state.objectName = piece.Name();
    if (pieces.view) state.view = pieces.view;
    std::string told;
    for (const Field& field : engine::FieldsOf<State>()) {
        if (!IsNamed(names, field.name)) continue;
        if (TellOne<std::optional<float>>(field, state, built) || TellOne<std::optional<int>>(field, state, built) ||
            TellOne<std::optional<bool>>(field, state, built) || TellOne<float>(field, state, built) ||
            TellOne<std::string>(field, state, built))
            told += LineOf(field, state);
    }
    if (!told.empty()) state.asBuilt = told;
}

void LayoutFormat::Check(State& state) const
{
    // Taking asBuilt out keeps the note from outliving this check. The line breaks on both sides
    // make whole lines match, so x=5 is found neither in sx=5 nor in x=50.
    const std::string told = "\n" + std::exchange(state.asBuilt, {}).value_or("");
    for (const Field& field : engine::FieldsOf<State>()) {
        // With width=100 told, a width that is still 100 is emptied, while 120 stays as the
        // author's.
        if (told.find("\n" + LineOf(field, state)) == told.npos) continue; // never told, or changed by hand since then
        ForgetOne<std::optional<float>>(field, state);
        ForgetOne<std::optional<int>>(field, state);
        ForgetOne<std::optional<bool>>(field, state);
        ForgetOne<float>(field, state);
        ForgetOne<std::string>(field, state);
    }
    if (state.hasSiblingIndex == false) state.siblingIndex.reset(), state.hasSiblingIndex.reset();
    // An entry without a view counts as this screen's. Where this view is Full, an entry A/B of a
    // view Half gets the key Half|A/B, and given keeps A/B.
    if (pieces.view && state.view.value_or(pieces.view) != pieces.view) { // kept for the other screen
        state.given = state.key;
        state.key = *state.view + "|" + state.key;
    }
    constexpr float LeastLetters = 6, MostLetters = 180, Nothing = 0.001f;
    if (state.textSize > 0) state.textSize = std::clamp(state.textSize, LeastLetters, MostLetters);
    // An empty optional also compares as less than 0; the reset then changes nothing.
    if (limits.nothingIsOwn && state.siblingIndex < 0) state.siblingIndex.reset();
    for (auto* size : {&state.width, &state.height})
        if (*size) *size = std::max(**size, limits.size);
    for (auto* scale : {&state.sx, &state.sy}) {
        // Comes before the clamp, which would raise a 0 to the least scale. The clamp works on the
        // size alone and copysign restores the sign, so a mirrored piece stays mirrored: with a
        // least scale of 0.01, -0.005 becomes -0.01.
        if (limits.nothingIsOwn && *scale && std::abs(**scale) < Nothing) scale->reset();
        if (*scale) *scale = std::copysign(std::clamp(std::abs(**scale), limits.scale, limits.mostScale), **scale);
    }
}

std::string LayoutFormat::Write(const LayoutFile& file, engine::JsonStyle style) const
{
    if (own.write) return own.write(file);
    const Page written{Fields(), version, page.x, page.y, file.elements};
    engine::JsonWriter out(style);
    out.Record(FieldsOfPage(*this), &written);
    return std::move(out.text);
}

engine::Result<LayoutFile> LayoutFormat::Read(std::string_view text) const
{
    if (own.read) return own.read(text);
    std::vector<Field> ofPage = FieldsOfPage(*this);
    if (std::string_view(list) != Usual.list) ofPage.push_back({Usual.list, &ElementsType, ofPage.back().in});
    struct Whole {
        Page page;
        const std::vector<Field>& fields;
    } whole{{FieldsToRead()}, ofPage};
    constexpr engine::ValueType Type{nullptr,
                                     [](const boost::json::value& from, void* at) {
                                         auto& read = *static_cast<Whole*>(at);
                                         return engine::json::ReadRecord(from, read.fields, &read.page);
                                     },
                                     nullptr};
    bool isBlank = false;
    engine::Result<LayoutFile> result;
    result.error = engine::json::ReadValue(text, Type, &whole, isBlank);
    // A blank text gives neither a record nor an error, which tells it apart from a damaged one.
    if (isBlank || !result.error.type.empty()) return result;
    result.record = LayoutFile{.elements = std::move(whole.page.elements)};
    // Compares addresses, so it holds for Home itself and not for a copy. A missing version counts
    // as 1.
    const bool isFirst = this == &Home && (whole.page.version.empty() || whole.page.version == "1");
    for (State& state : result.record->elements) {
        if (isFirst) state.sx = state.sy = {}, state.siblingIndex = {}; // it wrote down neither as they were
        Check(state);
    }
    return result;
}

LayoutFile LayoutFormat::ReadSettings(const std::string& prefix) const
{
    std::set<std::string> names, elements;
    const std::vector<Field> fields = FieldsInSettings(*this, names);
    for (const std::string& key : Preferences::KeysFrom(prefix)) {
        // With the prefix P, PTITLE_W ends in _W and so belongs to the element TITLE. Settings
        // that end in no known name, or leave nothing for the element, are passed over.
        size_t end = 0; // the longest name that the setting ends with
        for (const Field& field : fields)
            if (key.ends_with(field.name)) end = std::max(end, field.name.size());
        if (end > 0 && key.size() > prefix.size() + end)
            elements.insert(key.substr(prefix.size(), key.size() - prefix.size() - end));
    }
    LayoutFile file;
    for (const std::string& element : elements) {
        State& state = file.elements.emplace_back(State{.key = element});
        // The order of the fields matters where they share a setting: with PageNames, _S sets both
        // sx and sy, and then _SY, if there, replaces sy. So _S=2 and _SY=3 give 2 by 3.
        for (const Field& field : fields) ReadOne(prefix + element + std::string(field.name), field, state);
        Check(state);
    }
    return file;
}

void LayoutFormat::WriteSettings(const std::string& prefix, const LayoutFile& file) const
{
    // Clears all under the prefix first, or elements and values that the file no longer has would
    // come back with the next ReadSettings.
    for (const std::string& key : Preferences::KeysFrom(prefix)) VRXPrefsV1::DeleteKey(key);
    std::set<std::string> names;
    const std::vector<Field> fields = FieldsInSettings(*this, names);
    for (State state : file.elements)
        for (auto field = fields.begin(); field != fields.end(); ++field) {
            // The first field of a name writes it. With sx 2 and sy 3, _S gets 2, its second row
            // is skipped, and _SY gets 3. Without this test sy would overwrite _S, and sx would be
            // lost.
            const bool isSaid = std::find_if(fields.begin(), field,
                                             [&](const Field& other) { return other.name == field->name; }) != field;
            if (!isSaid) WriteOne(prefix + state.key + std::string(field->name), *field, state);
        }
    VRXPrefsV1::Save();
}
