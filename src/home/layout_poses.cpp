#include "home/layout_poses.h"

#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/storage/assets.h"

#include <algorithm>
#include <charconv>

using engine::Object;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;
using Controls = VRXMobileHomeLayoutControlsV355076;
using Element = VRXMobileHomeLayoutElementV355076;

namespace {

constexpr float FindEvery = 0.35f, SmallestSize = 5, Same = 0.0001f;

template <class V>
bool Differ(V a, V b)
{
    const V d = a - b;
    return glm::dot(d, d) >= Same;
}

// "NAME", or "NAME#2" for the third child of that name.
Ref<Object> FindDirectChild(const Ref<Object>& parent, std::string_view segment)
{
    int index = 0; // which of them
    const size_t mark = segment.rfind('#');
    if (mark != segment.npos && mark > 0) {
        const char* end = segment.data() + segment.size();
        const auto [stop, error] = std::from_chars(segment.data() + mark + 1, end, index);
        if (error == std::errc() && stop == end)
            segment = segment.substr(0, mark);
        else
            index = 0;
    }
    const bool isFirst = index == 0;
    for (const auto& child : parent->Children())
        if (child->Name() == segment && index-- == 0) return child;
    return isFirst ? parent->FindBelow(segment) : Ref<Object>{}; // a button's words may stand in a line of their own
}

Ref<Object> FindByPath(Ref<Object> at, std::string_view path)
{
    while (at) {
        const size_t slash = path.find('/');
        at = FindDirectChild(at, path.substr(0, slash));
        if (slash == path.npos) break;
        path.remove_prefix(slash + 1);
    }
    return at && at->transform.IsRect() ? at : Ref<Object>{};
}

VRXMobileHomeLayoutSettingsV355076 ReadPackaged(const char* name)
{
    const auto text = engine::Assets::Text(name);
    if (!text) return {};
    auto read = engine::FromJson<VRXMobileHomeLayoutSettingsV355076>(*text);
    if (!read) engine::LogWarning(std::string(name) + " cannot be read: " + read.error.message);
    return read ? std::move(*read) : VRXMobileHomeLayoutSettingsV355076{};
}

auto SavedPoses(const VRXMobileHomeLayoutSettingsV355076& settings)
{
    return std::ranges::count(settings.elements, true, &Element::hasSavedPose);
}

} // namespace

bool Element::HasChanges() const
{
    constexpr float Least = 0.0001f;
    for (const float change : {moveX, moveY, extraWidth, extraHeight, scaleX - 1, scaleY - 1})
        if (std::abs(change) > Least) return true;
    return hasSavedPose;
}

void Controls::Awake()
{
    constexpr int FewPoses = 39; // an approved record has more
    settings = ReadPackaged(AssetName);
    if (SavedPoses(settings) == 0)
        if (auto approved = ReadPackaged(ApprovedAssetName); SavedPoses(approved) > FewPoses) {
            settings = std::move(approved);
            engine::LogInfo({"VRX V35.50.86 HOME approved fallback ACTIVE; saved poses=", SavedPoses(settings)});
        }
    if (!settings.elements.empty()) engine::LogInfo({"VRX V35.50.86 HOME loaded saved poses=", SavedPoses(settings)});
}

std::vector<Ref<Object>> Controls::Resolve(const std::string& path) const
{
    const Ref<Object> stage(&Owner());
    const bool isSigns = path == "@SIGNS";
    std::vector<Ref<Object>> found;
    if (isSigns || path == "@CARDS")
        for (int i = 0; i < 5; ++i) {
            const auto card = FindByPath(stage, "ORIGINAL APK 16 LEVEL CAROUSEL/APK VENUE CARD " + std::to_string(i));
            found.push_back(card && isSigns ? card->FindBelow("APK AIM / NO AIM SIGN") : card);
        }
    else
        found.push_back(FindByPath(stage, path));
    std::erase(found, Ref<Object>());
    return found;
}

void Controls::LateUpdate()
{
    const bool looks = engine::Time::Unscaled() >= nextFindTime;
    if (looks) nextFindTime = engine::Time::Unscaled() + FindEvery;
    for (const Element& element : settings.elements) {
        if (!element.HasChanges()) continue;
        auto& targets = bindings[element.path];
        const bool isBuiltAnew = std::erase_if(targets, [](const ElementBinding& b) { return !b.rect; }) > 0;
        if (targets.empty() && (looks || isBuiltAnew))
            for (const auto& target : Resolve(element.path)) {
                const auto& t = target->transform;
                const Pose now{t.AnchoredPosition(), t.SizeDelta(), t.LocalScale()};
                targets.push_back({target, now, now});
            }
        for (ElementBinding& binding : targets) ApplyOne(binding, element);
    }
}

void Controls::ApplyOne(ElementBinding& binding, const Element& element)
{
    auto& t = binding.rect->transform;
    const Vec3 factor(std::clamp(element.scaleX, 0.15f, 5.0f), std::clamp(element.scaleY, 0.15f, 5.0f), 1);
    const Vec2 move(element.moveX, element.moveY), extra(element.extraWidth, element.extraHeight);
    Pose wanted;
    if (element.hasSavedPose) {
        wanted = {element.savedPosition + move, element.savedSize + extra, element.savedScale * factor};
    } else {
        Pose& base = binding.base;
        if (Differ(t.AnchoredPosition(), binding.last.position)) base.position = t.AnchoredPosition();
        if (Differ(t.SizeDelta(), binding.last.size)) base.size = t.SizeDelta();
        if (Differ(t.LocalScale(), binding.last.scale)) base.scale = t.LocalScale();
        wanted = {base.position + move, glm::max(base.size + extra, Vec2(SmallestSize)), base.scale * factor};
    }
    t.SetAnchoredPosition(wanted.position);
    t.SetSizeDelta(wanted.size);
    t.SetLocalScale(wanted.scale);
    binding.last = wanted;
}
