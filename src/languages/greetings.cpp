#include "languages/greetings.h"

#include "table/rules/levels.h"

const char* GreetingOf(int venue)
{
    static constexpr const char* Greetings[rules::VenueCount] = {
        "Welcome to Corner Pub! Win matches here to begin your tour.",
        "Ready for a tougher table? Play without aim assist and prove your control.",
        "Welcome to Rail & Chalk. Keep your shots clean and build your win streak.",
        "No aim assist this time. Trust your angles and take the table.",
        "Welcome to Old Town Hall. The competition gets sharper from here.",
        "Think you know the table? Win without aim assist to move on.",
        "Welcome to Harbour Sky Loft. Every win brings you closer to the top.",
        "Sky-high pressure, no aim assist. Show what you've learned.",
        "Villa Billiard awaits. Precision matters on every shot.",
        "No aim assist at the Villa. Read the cushions and stay in control.",
        "Nine Ball Hall is open. Plan ahead and make every shot count.",
        "No aim assist in the Hall. Play smart and finish strong.",
        nullptr,
        nullptr,
        "Welcome to Grand Snooker Club. Only the best make it this far.",
        "Final challenge: no aim assist. Win here and complete the tour.",
    };
    return rules::IsVenue(venue) ? Greetings[venue - 1] : nullptr;
}
