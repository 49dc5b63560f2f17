#pragma once

#include "engine/data/record.h"

#include <string>
#include <string_view>

// Something that the server does once for an account, however often it is asked: a sale, a gift, the turn of a wheel.
// These fields stand in the question beside its own.
struct ErrandHead {
    std::string errand, requestId; // its id, twice: servers of earlier versions know the second name, in some questions
    // Only to hear what became of it. One that never came is void, also if it comes yet.
    bool settles = false;
    RECORD(ErrandHead, errand, requestId, settles)
};

// And this beside each answer, also a refusal's: all that the account has now, as the link tells it.
struct ErrandTail {
    std::string accountNow;
    RECORD(ErrandTail, accountNow)
};

std::string BesideEachOther(std::string_view first, std::string_view second); // the fields of two records, as one

inline constexpr const char* VoidErrand = "NOT PAID"; // what a void one is answered
