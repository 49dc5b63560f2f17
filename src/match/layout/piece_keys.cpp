/*
 * Names pieces for saved files, keeps their locks and decides which editor owns an object.
 * BuildKey makes the exact key, and the two functions that loosen it let StatesByKey match entries
 * after siblings have shifted. Locks are preferences named by a prefix and a digest of the key.
 * Ownership is judged from names alone or from names with components, always in lower case, so the
 * word lists here must be lower case too.
 */
#include "match/layout/piece_keys.h"

#include "engine/core/scenes.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "match/core/prototype_ball.h"

#include <algorithm>
#include <cstdio>
#include <initializer_list>

namespace {

using Words = std::initializer_list<std::string_view>;

bool HasAny(std::string_view text, Words words)
{
    return std::ranges::any_of(words, [=](std::string_view word) { return text.find(word) != text.npos; });
}
bool StartsWithAny(std::string_view text, Words words)
{
    return std::ranges::any_of(words, [=](std::string_view word) { return text.starts_with(word); });
}

std::string LowerName(const Object& object) { return engine::ToLower(engine::Trim(object.Name())); }

template <class Test>
bool AnyAbove(const Object& object, Test test)
{
    // Begins with the object itself and goes up to its root, so a match on a parent covers all
    // that hangs below it.
    for (Ref<Object> o = const_cast<Object*>(&object); o; o = o->Parent())
        if (test(LowerName(*o))) return true;
    return false;
}

bool IsOfCues(const std::string& name)
{
    return HasAny(name, {"cues source only", "cues wheel - original source", "cues wheel combined", "cues open menu",
                         "cues open background", "cues all sticks group", "cues open item", "cues open pivot",
                         "left cues button", "right cues button"}) ||
           name.starts_with("cues source");
}

bool IsOfSpinAndPower(const std::string& name)
{
    return name == "original spin ball" || name == "original spin hit point" || name == "original power arc" ||
           name == "original cue ball view v78 - outside design" ||
           HasAny(name, {"source aim", "power start circle preview", "activated power fill layer",
                         "cue power limit v397", "cue spin limit v397"});
}

bool IsOfLayout(const Object& object)
{
    const std::string path = RuntimeEditorOwnership::GetHierarchyPathLower(object), name = LowerName(object);
    // These names decide before the tests below, so "pocket - ball" belongs to the layout although
    // it has "ball" in it.
    if (HasAny(path, {"runtime added images - f2 editor", "new table system v264 - one group", "speech"}) ||
        name.starts_with("effect -") || name.starts_with("pocket -") || HasAny(name, {"hi button", "character"}))
        return true;
    // "ball" is sought anywhere in the name, so a cabinet for balls has to be excepted by name.
    const bool isBall = HasAny(name, {"ball"}) && !HasAny(name, {"cabinet"});
    return object.Get<SpriteRenderer>() && !isBall && !RuntimeEditorOwnership::IsTechnicalAimOrHelper(object);
}

} // namespace

// Names differ between devices only by what stands in them, so their digest does for a lock.
static std::string StableKeyHash(std::string_view key)
{
    // This is FNV-1a in 32 bits, fed with UTF-16 units instead of bytes; the product wraps around
    // by design. Saved locks hang on the result, so any change here loses them.
    uint32_t hash = 0x811c9dc5;
    const auto add = [&](uint32_t unit) { hash = (hash ^ unit) * 16777619u; };
    for (size_t at = 0; at < key.size();) {
        const auto c = uint32_t(engine::NextCharacter(key, at));
        // A character beyond 0xffff goes in as two units, high one first: 0x1F3B1 gives 0xD83C and
        // then 0xDFB1.
        if (c > 0xffff) add(0xd7c0 + (c >> 10)); // as UTF-16 counts
        add(c > 0xffff ? 0xdc00 + (c & 0x3ff) : c);
    }
    char digits[12];
    std::snprintf(digits, sizeof digits, "%08X", hash);
    return digits;
}

bool IsPieceLocked(const std::string& prefix, std::string_view key, bool isLockedInFile)
{
    // The file's own lock is only the fallback. Once a preference is stored it wins, even a 0
    // against a file that says locked.
    return engine::Preferences::GetInt(prefix + StableKeyHash(key), isLockedInFile) != 0;
}

void LockPiece(const std::string& prefix, std::string_view key, bool locked)
{
    // Unlocking stores a 0 instead of removing the entry, as otherwise a lock from the file would
    // take hold again.
    engine::Preferences::SetInt(prefix + StableKeyHash(key), locked);
    engine::Preferences::Save();
}

std::string BuildKey(const Object& object, std::string_view componentType)
{
    std::string chain;
    // Climbs from the object to the root and puts each step in front. In scene "Main" the result
    // may read "Main|/Canvas[2]/Title[0]|Text". The scene is the active one, whichever the object
    // is in.
    for (Ref<Object> o = const_cast<Object*>(&object); o; o = o->Parent())
        chain = "/" + o->Name() + "[" + std::to_string(o->SiblingIndex()) + "]" + chain;
    return engine::Scenes::Active().name + "|" + chain + "|" + std::string(componentType);
}

std::string NormalizeUnifiedKeyIgnoringSiblingIndexes(std::string_view key)
{
    std::string out;
    for (size_t at = 0; at < key.size(); ++at) {
        const size_t end = key.find_first_not_of("0123456789", at + 1);
        // Only brackets with nothing but digits between them count as a place: "[12]" becomes
        // "[*]", while "[]" and "[a]" stay part of the name.
        if (key[at] == '[' && end != key.npos && end > at + 1 && key[end] == ']') {
            out += "[*]";
            at = end;
        } else {
            out += key[at];
        }
    }
    const size_t bar = out.find('|');
    // What stands before the first bar is the scene, which gives way to "*". A key without a bar
    // keeps its beginning.
    return bar == out.npos ? out : "*" + out.substr(bar);
}

std::string KeyOnAnyRoot(std::string_view key)
{
    // Splits before the second slash: "Main|/Canvas[2]/Title[0]|Text" becomes
    // "*|/Canvas[*]/Title[0]|Text". For a root itself there is no second slash, and the whole key
    // is loosened.
    const size_t root = key.find('/'), below = std::min(key.find('/', root + 1), key.size());
    return NormalizeUnifiedKeyIgnoringSiblingIndexes(key.substr(0, below)).append(key.substr(below));
}

std::string RuntimeEditorOwnership::GetHierarchyPathLower(const Object& object)
{
    // The slash before each name lets a search for "/aim " find it only at the start of a name.
    // Names are not trimmed here, unlike in LowerName.
    const std::string own = "/" + engine::ToLower(object.Name());
    return object.Parent() ? GetHierarchyPathLower(*object.Parent()) + own : own;
}

bool RuntimeEditorOwnership::IsTechnicalAimOrHelper(const Object& object)
{
    // The last test looks at the whole path, so everything below an aim system counts as technical
    // as well.
    return StartsWithAny(LowerName(object), {"aim ", "aim_", "aim-"}) ||
           HasAny(LowerName(object), {"source aim", " editor helper", "debug helper", "runtime helper", "layout proxy",
                                      "selection handle", "layer scanner"}) ||
           HasAny(GetHierarchyPathLower(object),
                  {"/aim ", "/aim_", "/aim-", "aim system", "aim helper", "runtime only", "shadow edit circle"});
}

RuntimeEditorOwnership::Owner RuntimeEditorOwnership::GetOwner(const Object& object)
{
    // The order decides where several tests hold: something of the cues stays with F11 even below
    // "user design objects". What no test claims falls to F2.
    if (AnyAbove(object, IsOfCues)) return Owner::F11;
    if (AnyAbove(object, IsOfSpinAndPower) || object.GetAbove<PrototypeBall>()) return Owner::F12;
    if (AnyAbove(object, [](const std::string& name) { return name == "user design objects"; })) return Owner::F2;
    return IsOfLayout(object) ? Owner::F10 : Owner::F2;
}
