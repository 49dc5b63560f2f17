#include "home/top_players/panel.h"

#include "device/flags.h"
#include "device/player_identity.h"
#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "home/top_players/friends.h"
#include "kit/button.h"
#include "online/online_runtime.h"
#include "online/session/ranking_sync.h"

#include <algorithm>
#include <chrono>

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Time;
using engine::Vec2;
using ranking::Tab;
using Panel = VantrelGlobalTopPlayersDonorV114;

namespace {

constexpr float Width = 1250, Height = 445.3f, PageTurn = 1090, SlideSeconds = 0.3f, ChoicesFoot = 23;
constexpr float FirstOfFive = 83.2f, StepOfFive = 222, FirstOfSix = 78, StepOfSix = 186;
constexpr Color Chosen = Color::Hex(0xdce6ef), Other = Color::Hex(0x5b80bd);
constexpr const char* Tabs[] = {"Friends", "Country", "World"};
constexpr const char* Results[] = {"Current", "Previous"};
constexpr const char *TabWords[] = {"FRIENDS", "COUNTRY", "WORLD"},
                     *ResultWords[] = {"CURRENT RESULTS", "PREVIOUS RESULTS"};
constexpr struct {
    const char *key, *caption;
    float x, width;
} Periods[] = {{"daily", "DAILY", 129, 70}, {"weekly", "WEEKLY", 244, 90}, {"alltime", "ALL-TIME", 364.5f, 104}};

// Middles from the panel's upper left corner, y down.
constexpr ui::Centre At(float x, float y, float w, float h) { return {x - Width / 2, Height / 2 - y, w, h}; }
Ref<engine::Sprite> Art(const std::string& name)
{
    return engine::Assets::Sprite("vantrelglobal/Texture2D/VRXTop " + name);
}

} // namespace

void Panel::Awake()
{
    const Ref<Object> host(&Owner());
    root = ui::Build(host, {"VANTREL GLOBAL TOP PLAYERS DONOR V114", ui::Empty{}, ui::Centre{0, 0, Width, Height}});
    ui::Build(root,
              {"VRX TOP PANEL V1", ui::Picture{"vantrelglobal/Texture2D/VRXTop Panel"}, At(625, 238.5f, 1234, 431)});
    BuildChoices();
    BuildPages();
    // Another list than the shown one may have changed: then the cards stay, and so do their faces.
    const auto follow = [this] {
        if (Rows() != shown) RefreshCards();
    };
    changed = PoolOnlineRuntime::Ensure()->rankings.RankingsChanged.Subscribe(follow);
    newFriends = PoolTopPlayersFriendServiceV114W::Changed.Subscribe(follow);
    RefreshChoices();
    RefreshCards();
}

void Panel::BuildChoices()
{
    const auto button = [&](const std::string& name, const char* words, float left, std::function<void()> press) {
        const ui::Label label{words, 18, ui::Bold, {}, engine::Anchor::MiddleCenter, {}, 9};
        const auto object = ui::Build(
            root,
            {name, ui::Press{"", "", std::move(press)}, ui::Centre{}, {{"WORDS", label, ui::Fill{left, 0, 6, 0}}}});
        object->Get<ui::Image>()->color = engine::White;
        kit::AddClickSound(*object);
        return object->Get<ui::Image>();
    };
    for (size_t i = 0; i < tabs.size(); ++i)
        tabs[i] = button("VRX TAB " + std::string(Tabs[i]), TabWords[i], Tab(i) == Tab::Country ? 46 : 6,
                         [this, i] { Select(Tab(i), period, showsPrevious); });
    for (size_t i = 0; i < results.size(); ++i)
        results[i] = button("VRX RESULTS " + std::string(Results[i]), ResultWords[i], 6,
                            [this, i] { Select(tab, period, i == 1); });
    flag = ui::Build(root, {"VRX TAB COUNTRY FLAG V2", ui::Box{}, ui::Centre{}})->Get<ui::Image>();
    country = PlayerIdentity::ShownCountry().code;
    ZQOriginalFlags::Show(*flag, country);

    for (size_t i = 0; i < periods.size(); ++i) {
        const auto& p = Periods[i];
        const auto text = ui::Build(
            root, {"VRX SORT " + std::string(p.caption), ui::Label{p.caption, 18, ui::Bold}, At(p.x, 60, p.width, 34)});
        periods[i] = text->Get<ui::Text>();
        periods[i]->isTarget = true;
        text->Add<ui::Button>()->OnClick([this, key = p.key] { Select(tab, key, showsPrevious); });
    }
    for (const float x : {177.6f, 298.6f})
        ui::Build(root, {"VRX SORT SEPARATOR", ui::Label{"|", 18, ui::Bold, Other}, At(x, 59, 16, 28)});
    timer =
        ui::Build(root, {"DONOR GMT TIMER", ui::Label{"", 25, ui::Bold, Color::Hex(0x7f9cc8)}, At(1155, 60, 160, 34)})
            ->Get<ui::Text>();
}

void Panel::BuildPages()
{
    const auto clip = ui::Build(root, {"VRX CARDS CLIP V3", ui::Empty{}, At(625, 276, 1106, 352)});
    clip->Add<ui::RectMask>();
    cardsRoot = ui::Build(clip, {"VRX CARDS V2", ui::Empty{}, ui::Centre{0, 0, 1106, 352}});
    const auto arrow = [&](const char* name, float x, int by) {
        const auto object =
            ui::Build(root, {name, ui::Press{"vantrelglobal/Texture2D/VRXTop Arrow", "", [this, by] { TurnPage(by); }},
                             At(x, 272, 32, 65)});
        object->Get<ui::Image>()->type = ui::Image::Type::Simple;
        object->Get<ui::Button>()->transition = ui::Button::Transition::Swap;
        object->Get<ui::Button>()->pressedSprite = Art("Arrow Hover");
        if (by > 0) object->transform.SetLocalScale({-1, 1, 1});
        kit::AddClickSound(*object);
        return object;
    };
    previousArrow = arrow("VRX PREV PAGE V2", 38, -1);
    nextArrow = arrow("VRX NEXT PAGE V2", 1212, 1);
}

void Panel::ShowCardsAPage(int count)
{
    if (std::exchange(cardsAPage, count) != count) RefreshCards();
}

void Panel::Select(Tab newTab, const std::string& newPeriod, bool previous)
{
    if (newTab == tab && newPeriod == period && previous == showsPrevious) return;
    if (previous && (newPeriod != period || !showsPrevious))
        PoolOnlineRuntime::Ensure()->rankings.RequestPreviousLeaderboardV1(newPeriod);
    tab = newTab;
    period = newPeriod;
    showsPrevious = previous;
    page = 0;
    nextPoll = 0;
    RefreshChoices();
    RefreshCards();
}

// All stand on one line; the chosen one is taller.
void Panel::RefreshChoices()
{
    const auto show = [](ui::Image& image, const std::string& name, bool isChosen, float x, float w, float h) {
        image.sprite = Art(name + (isChosen ? " Selected" : ""));
        image.Owner().Child(0)->Get<ui::Text>()->color = isChosen ? engine::White : Color::Hex(0xb4d1fb);
        ui::Put(image.Owner(), At(x, ChoicesFoot - h / 2, w, h));
    };
    constexpr float TabX[] = {78.5f, 230.5f, 383.5f}, ResultX[] = {880, 1122}, ResultWidth[] = {227, 234};
    for (size_t i = 0; i < tabs.size(); ++i)
        show(*tabs[i], Tabs[i], tab == Tab(i), TabX[i], 141, tab == Tab(i) ? 52 : 40);
    for (size_t i = 0; i < results.size(); ++i)
        show(*results[i], Results[i], showsPrevious == (i == 1), ResultX[i], ResultWidth[i],
             showsPrevious == (i == 1) ? 46 : 36);
    ui::Put(flag->Owner(), At(190.5f, tab == Tab::Country ? -3 : 3, 27, 18));
    for (size_t i = 0; i < periods.size(); ++i) periods[i]->color = period == Periods[i].key ? Chosen : Other;
}

void Panel::TurnPage(int by)
{
    page += by;
    slideFrom = float(by) * PageTurn;
    slideSince = Time::Unscaled();
    RefreshCards();
}

std::vector<LeaderboardRowV86> Panel::Rows() const
{
    return ranking::Shown(PoolOnlineRuntime::Ensure()->rankings.Rows(period, showsPrevious), tab);
}

void Panel::RefreshCards()
{
    shown = Rows();
    const int count = int(shown.size());
    page = std::clamp(page, 0, std::max((count - 1) / cardsAPage, 0));
    for (const auto& old : cardsRoot->Children()) engine::Destroy(old);
    cards.clear();
    nearby.clear();
    const int first = page * cardsAPage;
    const float left = cardsAPage == 6 ? FirstOfSix : FirstOfFive, step = cardsAPage == 6 ? StepOfSix : StepOfFive;
    for (int i = first; i < std::min(first + 2 * cardsAPage, count); ++i) {
        const auto& row = shown[size_t(i)];
        if (i < first + cardsAPage) AddCard(row, i + 1, left + step * float(i - first));
        if (!ranking::IsMe(row)) nearby.push_back(row.userId);
    }
    previousArrow->SetActive(page > 0);
    nextArrow->SetActive(first + cardsAPage < count);
    RefreshFaces();
}

// The player may have moved meanwhile.
void Panel::FollowCountry()
{
    const std::string now = PlayerIdentity::ShownCountry().code;
    if (now == std::exchange(country, now)) return;
    ZQOriginalFlags::Show(*flag, now);
    if (tab == Tab::Country) page = 0;
    RefreshCards();
}

void Panel::Update()
{
    root->transform.SetLocalScale(Pose().LocalRect().w / Width);
    const float since = Time::Unscaled() - slideSince, left = 1 - std::min(since / SlideSeconds, 1.0f);
    cardsRoot->transform.SetAnchoredPosition({slideFrom * left * left * left, 0});

    if (Time::Unscaled() < nextPoll) return;
    constexpr float PollEvery = 0.25f;
    nextPoll = Time::Unscaled() + PollEvery;
    FollowCountry();
    const auto online = PoolOnlineRuntime::Ensure();
    if (!showsPrevious) online->rankings.PollCurrentLeaderboardV28(period);
    online->rankings.RequestTopAvatarsV1225659(nearby);
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    timer->SetValue(period == "alltime" ? "" : ranking::TimeLeft(period, std::chrono::duration<double>(now).count()));
    RefreshFaces();
}
