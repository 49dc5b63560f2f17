#pragma once

#include "engine/ui/build.h"

// Where things stand on the home at a desk: a page of 1920 x 1080, upper left corner and size, y down.
namespace desk {

constexpr float Width = 1920, Height = 1080, Narrowest = 1680; // narrower windows show everything smaller
constexpr float HeadHeight = 104, PageHeight = 1890;           // the page scrolls below the head
struct Place {
    float x, y, w, h;
    constexpr operator ui::Centre() const { return {x + w / 2 - Width / 2, Height / 2 - y - h / 2, w, h}; }
    // The same for what stands in another piece, and counts from its corner.
    constexpr ui::Centre In(const Place& outer) const { return {x + (w - outer.w) / 2, (outer.h - h) / 2 - y, w, h}; }
};

constexpr Place Room{528, 157, 864, 576};
constexpr Place Sign{28, 3, 170, 208}, Stand{22, 368, 178, 196}, Host{179, 182, 280, 420},
    HostWords{386, 138, 242, 108};  // in the room
constexpr float HostInLeague = 228; // further right: cups stand there
constexpr Place LeagueTitle{560, 178, 800, 110}, LeagueFacts{1416, 157, 464, 576}, LeagueStatus{760, 900, 400, 22};
constexpr Place Previous{50, 430, 76, 76}, Next{1794, 430, 76, 76}, NumberBefore{47, 335, 82, 82},
    NumberAfter{1791, 335, 82, 82};
constexpr Place Dots{660, 737, 604, 40}, Strip{528, 107, 864, 42};
constexpr float DotStep = 40;
constexpr Place ButtonRow{352, 792, 1216, 98}, WithFriend{362, 802, 380, 78}, Play{752, 784, 416, 114},
    Tournaments{1178, 802, 380, 78}, Shop{0, 0, 140, 42}, GetCoins{150, 0, 228, 42}, Invite{388, 0, 140, 42},
    Slots{538, 0, 176, 42}, Like{724, 0, 140, 42}; // the last five on the strip
constexpr Place Avatar{40, 11, 86, 86}, WinnerBar{142, 31, 286, 46}, AccountLevel{424, 13, 82, 82},
    WinnerHint{140, 92, 392, 78}, Pass{1196, 21, 224, 66}, DailyWheel{1446, 12, 84, 84}, FreeCoins{1546, 14, 80, 80},
    Rewards{1658, 21, 222, 66}, RewardsDrawer{1416, 106, 464, 878};
constexpr Place Cups{-480, 152, Width + 960, 764}; // as wide as any window, from the strip to the tabs
constexpr Place Help{1724, 1008, 52, 52}, Settings{1786, 1008, 52, 52}, FullScreen{1848, 1008, 52, 52};
constexpr Place WeeklyRewards{489, 1036, 942, 220}, TopPlayers{285, 1307, 1350, 481};
constexpr float DrawerPush = 245, RoomForDrawer = 1880; // so far left goes the page for it, in wide windows

} // namespace desk
