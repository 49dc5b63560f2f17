// What each screen's record calls the values.
#include "match/layout/layout_format.h"

#include "match/layout/league_file.h"
#include "match/layout/navigation_settings.h"
#include "match/layout/screen_keys.h"

using Name = LayoutFormat::Name;

namespace {

// Rows stand in the order in which they are written. An entry whose hasSiblingIndex is false loses
// its siblingIndex in Check, and its view decides whether it belongs to this screen. Values
// without a row, such as alpha, go under their own names.
constexpr Name CardNames[]{{"view", "view"},
                           {"path", "key"},
                           {"x", "x"},
                           {"y", "y"},
                           {"width", "width"},
                           {"height", "height"},
                           {"scaleX", "sx"},
                           {"scaleY", "sy"},
                           {"rotationZ", "rz"},
                           {"fontSize", "textSize"},
                           {"textAlignment", "textAlignment"},
                           {"hasSiblingIndex", "hasSiblingIndex"},
                           {"siblingIndex", "siblingIndex"}};
// There is no row for hasSiblingIndex; as the format sets nothingIsOwn, a siblingIndex below 0
// leaves the place to the game. Rows also choose what TellAll may fill in, so alpha can be told
// here but not for Card.
constexpr Name SummaryNames[]{{"path", "key"},
                              {"x", "x"},
                              {"y", "y"},
                              {"width", "width"},
                              {"height", "height"},
                              {"scaleX", "sx"},
                              {"scaleY", "sy"},
                              {"rotationZ", "rz"},
                              {"alpha", "alpha"},
                              {"fontSize", "textSize"},
                              {"textAlignment", "textAlignment"},
                              {"preserveAspect", "preserveAspect"},
                              {"siblingIndex", "siblingIndex"}};
// The row for objectName is what makes TellAll write the object's name, and Check leaves that name
// alone, as it isn't noted in asBuilt. From a record of version 1, Read drops scaleX, scaleY and
// siblingIndex, whatever they hold.
constexpr Name HomeNames[]{{"path", "key"},
                           {"objectName", "objectName"},
                           {"active", "visible"},
                           {"anchoredX", "x"},
                           {"anchoredY", "y"},
                           {"width", "width"},
                           {"height", "height"},
                           {"rotationZ", "rz"},
                           {"textSize", "textSize"},
                           {"text", "text"},
                           {"scaleX", "sx"},
                           {"scaleY", "sy"},
                           {"siblingIndex", "siblingIndex"}};
// What gets written is w and h, but FieldsToRead makes width and height readable as well. With no
// rows for text and textSize, TellAll doesn't fill them in.
constexpr Name ShopNames[]{{"id", "key"},
                           {"x", "x"},
                           {"y", "y"},
                           {"w", "width"},
                           {"h", "height"},
                           {"sx", "sx"},
                           {"sy", "sy"},
                           {"rz", "rz"},
                           {"active", "visible"},
                           {"locked", "locked"},
                           {"sibling", "siblingIndex"}};
// The key has no row. Write and Read hand this format over to league_file before they build a list
// of fields, yet TellAll still picks the values to fill in by these rows.
constexpr Name LeagueNames[]{{"initialized", "initialized"},
                             {"visible", "visible"},
                             {"x", "x"},
                             {"y", "y"},
                             {"width", "width"},
                             {"height", "height"},
                             {"scaleX", "sx"},
                             {"scaleY", "sy"},
                             {"rotationZ", "rz"},
                             {"alpha", "alpha"},
                             {"fontSize", "textSize"},
                             {"siblingOrder", "siblingIndex"}};
// One scale stands for both ways until an author draws a piece out.
constexpr Name PageNames[]{{"_X", "x"},  {"_Y", "y"},  {"_W", "width"}, {"_H", "height"},
                           {"_S", "sx"}, {"_S", "sy"}, {"_SY", "sy"}};
// The second part is an object's name here, not a field of ElementState. Such a table belongs in
// pieces.renamed; given as names, it would make Fields search for a field that doesn't exist.
constexpr Name ProfileElements[]{{"WINNING_ICON", "WINNINGS_ICON"}};
// The left side is what a saved layout holds, so a change there cuts saved entries off from their
// pieces, while the right side has to follow the object's name. As a setting, the x of BUY CART
// ends in BUY_BUTTON_X.
constexpr Name AvatarElements[]{{"SHOP_PAGE_BACKGROUND", "SHOP PAGE"},
                                {"GET_ACCESSORIES_TITLE", "SHOP TITLE"},
                                {"ADJUST_POSITION_BUTTON", "ADJUST POSITION"},
                                {"CHECKOUT_LABEL", "CHECKOUT"},
                                {"SHOP_BALANCE_COINS_ICON", "COINS MARK"},
                                {"SHOP_BALANCE_GOLD_ICON", "GOLD MARK"},
                                {"SHOP_BALANCE_COINS_VALUE", "COINS"},
                                {"SHOP_BALANCE_GOLD_VALUE", "GOLD"},
                                {"AVATAR_PREVIEW_GROUP", "TRYING ON"},
                                {"SPEECH_BUBBLE", "SHOP SPEECH BUBBLE"},
                                {"PRODUCT_GRID", "AVATAR SHOP PRODUCT GRID"},
                                {"PRODUCT_SCROLLBAR", "AVATAR SHOP SCROLLBAR"},
                                {"SHOPPING_CART_PANEL", "AVATAR SHOPPING CART"},
                                {"SHOPPING_CART_TITLE", "CART TITLE"},
                                {"BUY_BUTTON", "BUY CART"},
                                {"BUY_TOTAL_COINS_ICON", "COIN SUM MARK"},
                                {"BUY_TOTAL_COINS_VALUE", "COIN SUM"},
                                {"BUY_TOTAL_GOLD_ICON", "GOLD SUM MARK"},
                                {"BUY_TOTAL_GOLD_VALUE", "GOLD SUM"},
                                {"SHOP_STATUS", "AVATAR STATUS"},
                                {"MODE_SELECT_BUTTON", "SELECT AVATAR BUTTON"},
                                {"MODE_EDIT_BUTTON", "EDIT AVATAR BUTTON"},
                                {"MODE_SHOP_BUTTON", "SHOP AVATAR BUTTON"}};
// Neither these nor the value names below bring an underscore, so Close and Rot join to CloseRot,
// which ReadSettings takes apart again by its ending.
constexpr Name RechargeElements[]{{"Panel", "RECHARGE PAGE"},   {"Backdrop", "RECHARGE BACKDROP"},
                                  {"Close", "CLOSE RECHARGE"},  {"Cue", "RECHARGED CUE"},
                                  {"Battery", "BATTERY EMPTY"}, {"Energy", "SHOTS LEFT"},
                                  {"Section", "TITLE"},         {"Status", "RECHARGE STATUS"}};
// The scales have no row and so get the underscore of unnamed values in settings: PanelX holds x,
// but Panel_sx the scale.
constexpr Name RechargeNames[]{{"X", "x"},    {"Y", "y"},           {"W", "width"},    {"H", "height"},
                               {"Rot", "rz"}, {"Font", "textSize"}, {"Alpha", "alpha"}};

} // namespace

// What a format doesn't set keeps the default from the struct, such as scales from 0.01 to 100. A
// scale of 0.05 thus stays in Shop but becomes 0.1 in Avatar and 0.15 in Profile, and one of 7
// becomes 4 in the latter two. With nothingIsOwn a scale of 0 is emptied instead of raised. An
// empty version or page size is left out of the file. Read looks at the version for Home alone,
// and it accepts the list name of Usual for the others too.
const LayoutFormat LayoutFormat::Usual{.version = "287"},
    LayoutFormat::Card{
        .names = CardNames, .version = "1", .limits = {.nothingIsOwn = true}, .pieces = {.view = "Full"}},
    LayoutFormat::Summary{
        .names = SummaryNames, .version = "139", .limits = {.nothingIsOwn = true}, .pieces = {.whole = "@ROOT"}},
    LayoutFormat::Home{.names = HomeNames,
                       .version = "2",
                       .page = {1520, 1600},
                       .limits = {.nothingIsOwn = true},
                       .pieces = {.byLastName = true, .keyOf = screen_keys::Places}},
    LayoutFormat::Shop{.names = ShopNames,
                       .list = "items",
                       .limits = {.size = 4, .scale = 0.05f},
                       .pieces = {.whole = "SYSTEM/SHOP_PANEL_ROOT", .keyOf = screen_keys::OfShop}},
    LayoutFormat::Profile{.names = PageNames,
                          .limits = {.size = 8, .scale = 0.15f, .mostScale = 4},
                          .pieces = {.renamed = ProfileElements}},
    LayoutFormat::Avatar{.names = PageNames,
                         .limits = {.size = 8, .scale = 0.1f, .mostScale = 4},
                         .pieces = {.renamed = AvatarElements}},
    LayoutFormat::Recharge{.names = RechargeNames, .pieces = {.renamed = RechargeElements}},
    LayoutFormat::TopPlayers{.version = "287",
                             .pieces = {.byLastName = true},
                             .beside = {navigation_settings::Read, navigation_settings::Write}},
    LayoutFormat::League{.names = LeagueNames,
                         .pieces = {.whole = "weeklyRoot", .keyOf = screen_keys::OfLeague},
                         .own = {league_file::Write, league_file::Read}};
