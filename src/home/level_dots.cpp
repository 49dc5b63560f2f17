#include "home/level_dots.h"

#include "home/room_lock.h"
#include "home/waiting_badges.h"
#include "kit/button.h"
#include "table/rules/levels.h"

void LevelDots::Awake()
{
    std::vector<VRXLobbyWaitingBadgesV1::Place> places;
    for (size_t i = 0; i < dots.size(); ++i) {
        const int position = int(i) + 1, level = VenueCarousel::RealLevelV1(position);
        const bool isLeague = i + 1 == dots.size();
        const std::string picture = isLeague ? "VRXOrig trophiesicon" : "VRXOrig pageIndicator";
        const float size = isLeague ? look.leagueSize : look.size;
        ui::Centre place = look.first;
        place.x += look.apart * float(i);
        const auto dot = ui::Build(
            &Owner(), {look.name + std::to_string(level),
                       ui::Press{"", "", [this, position] { choose(position); }},
                       place,
                       {{"DOT", ui::Fitted("vantrelglobal/Texture2D/" + picture), ui::Centre{0, 0, size, size}}}});
        dot->Get<ui::Image>()->color = engine::Clear;
        dots[i] = dot->Child(0)->Get<ui::Image>();
        kit::AddClickSound(*dot);
        places.push_back({level, dot->Child(0)});
    }
    Owner().Add<VRXLobbyWaitingBadgesV1>(places);
}

void LevelDots::ShowLocks()
{
    firstLocked = RoomLock::FirstLocked();
    Show(chosen);
}

void LevelDots::Show(int position)
{
    chosen = position;
    constexpr engine::Color Other{0.66f, 0.72f, 0.80f, 0.88f};
    constexpr float Locked = 0.42f;
    for (size_t i = 0; i < dots.size(); ++i) {
        const int level = VenueCarousel::RealLevelV1(int(i) + 1);
        const bool isChosen = int(i) + 1 == chosen, isLocked = level >= firstLocked && rules::IsVenue(level);
        dots[i]->color = isChosen ? engine::White : isLocked ? Other.WithAlpha(Locked) : Other;
        dots[i]->Pose().SetLocalScale(isChosen ? look.chosenScale : 1);
    }
}
