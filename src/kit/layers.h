#pragma once

// Which window lies above which: the canvases of the whole game, from below to above. Among equals, the one that was
// opened last lies on top. Nothing can lie above 32767.
namespace kit::layer {

enum : int {
    BannerLine = 0,
    PrototypeWall = 5,
    PrototypePage = 10,
    PrototypeMenu = 50,
    DeskMatchGround = 100,
    CueFan = 1500,        // under names, faces and buttons, which stay bright
    DeskMatchPage = 1990, // under the trophies, the battery and all panels
    MatchTrophies = 2000,
    TournamentsUnderShop = 9000,
    Celebration = 9200,
    CaromSigns = 9300,
    MatchStatus = 30000,
    CueBattery = 30990,
    CuesButton = 31000,
    SignIn = 31000,
    SkinsWindow = 31400,
    SkinsButtons = 31401, // they stay bright, to change the window
    CelebrationMessage = 31500,
    TrophyList = 31500, // over names and buttons, under the settings
    Home = 31900,
    LevelUp = 32000,
    VideoLink = 32000,
    DeskShop = 32000,
    DeskShopBalances = 32001,
    Leaderboard = 32003,
    Profile = 32050,
    ComingSoon = 32060,
    AuthorsPage = 32060,
    DeskHomePage = 32065,
    DeskTrophies = 32070,
    DeskHomeSettings = 32080,
    TopPlayers = 32080,
    AvatarShop = 32150,
    Slots = 32200,
    GoldenWheel = 32201,
    RoyalPass = 32300,
    DeskMatchButtons = 32500,
    DeskMatchSettings = 32550,
    LevelTrophies = 32620,
    Credits = 32700,
    FaceCard = 32700,
    Tournaments = 32700,
    DailySpin = 32710,
    OlderCuePages = 32740, // over a desk's round buttons, too
    PlayerCard = 32764,
    MatchSettings = 32765,
    LeaveMatch = 32765,
    CueRecharge = 32766,
    VictoryMoment = 32766, // over the menu button; the summary opens when this has gone
    MatchSummary = 32766,
    MatchCover = 32766,  // under the effects of the wallet
    UpdateOffer = 32767, // it comes back over whatever has been opened meanwhile
    Replay = 32767,
    Shop = 32767,
    CueCard = 32767,     // with the shop
    TrophyToast = 32767, // a won game earns trophies when its summary is open already
    Rematch = 32767,     // also over a replay
    MatchStandsStill = 32767,
    QuickMatchDrop = 32767,
    WalletEffects = 32767,
    FrameRateNotice = 32767,
    News = 32767,
    RequiredUpdate = 32767,
    Rehearsal = 32767, // what a full page covers isn't drawn
};

} // namespace kit::layer
