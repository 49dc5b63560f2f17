#include "table/physics/venue_tables.h"

#include <algorithm>
#include <stdexcept>

namespace physics {

namespace {

using Layout = VantrelPlusDonorGeometryV1::Layout;

// Most tables are symmetric: the top left quarter says it all, the rest is its mirror image about the centre.
struct Quarter {
    double centreX, centreY;
    float rails[2][4];        // left half of the top rail, left end rail
    float cornerJaws[3][4];   // from the top rail, the back, from the end rail
    float middleJaws[5][4];   // slope, side, back, side, slope
    float cornerPocket[3][2]; // capture, inside, pivot
    float middlePocket[3][2];
};

constexpr Quarter Venue1{595.95,
                         332,
                         {{180, 103, 558, 103}, {136.5f, 152.5f, 136.5f, 511.5f}},
                         {{180, 103, 120.548416f, 49.46955f},
                          {120.548416f, 49.46955f, 79.93146f, 95.93146f},
                          {136.5f, 152.5f, 79.93146f, 95.93146f}},
                         {{558, 103, 568.3528f, 64.36297f},
                          {568.3528f, 64.36297f, 568.3528f, 24.362967f},
                          {568.3528f, 24.362967f, 623.54724f, 24.362967f},
                          {623.54724f, 64.36297f, 623.54724f, 24.362967f},
                          {633.9f, 103, 623.54724f, 64.36297f}},
                         {{116.25f, 85.75f}, {173.25f, 142.75f}, {158.25f, 127.75f}},
                         {{595.95f, 63.1f}, {595.95f, 118}, {595.95f, 103}}};

constexpr Quarter Venue3{594.95,
                         331.5,
                         {{184, 106, 557, 106}, {142, 155.5f, 142, 507.5f}},
                         {{184, 106, 127.43146f, 49.431458f},
                          {127.43146f, 49.431458f, 92.747086f, 92.45914f},
                          {142, 155.5f, 92.747086f, 92.45914f}},
                         {{557, 106, 567.3528f, 67.36297f},
                          {567.3528f, 67.36297f, 567.3528f, 27.362967f},
                          {567.3528f, 27.362967f, 622.54724f, 27.362967f},
                          {622.54724f, 67.36297f, 622.54724f, 27.362967f},
                          {632.9f, 106, 622.54724f, 67.36297f}},
                         {{118, 85.75f}, {178, 145.75f}, {163, 130.75f}},
                         {{594.95f, 63.25f}, {594.95f, 121}, {594.95f, 106}}};

constexpr Quarter Venue5{597.35,
                         329.5,
                         {{150, 83, 564, 83}, {106.5f, 125, 106.5f, 534}},
                         {{150, 83, 111.69778f, 50.86062f},
                          {111.69778f, 50.86062f, 74.36062f, 86.69778f},
                          {106.5f, 125, 74.36062f, 86.69778f}},
                         {{564, 83, 570.47046f, 58.851856f},
                          {570.47046f, 58.851856f, 570.47046f, 33.851856f},
                          {570.47046f, 33.851856f, 624.22955f, 33.851856f},
                          {624.22955f, 58.851856f, 624.22955f, 33.851856f},
                          {630.7f, 83, 624.22955f, 58.851856f}},
                         {{94.25f, 70}, {143.25f, 119}, {128.25f, 104}},
                         {{597.35f, 50.7f}, {597.35f, 98}, {597.35f, 83}}};

constexpr Quarter Venue7{594.05,
                         334.5,
                         {{140, 86, 563, 86}, {99.5f, 125, 99.5f, 544}},
                         {{140, 86, 101.69778f, 53.86062f},
                          {101.69778f, 53.86062f, 70.821175f, 84.0424f},
                          {99.5f, 125, 70.821175f, 84.0424f}},
                         {{563, 86, 569.47046f, 61.851856f},
                          {569.47046f, 61.851856f, 569.47046f, 36.851856f},
                          {569.47046f, 36.851856f, 618.6295f, 36.851856f},
                          {618.6295f, 61.851856f, 618.6295f, 36.851856f},
                          {625.1f, 86, 618.6295f, 61.851856f}},
                         {{85.75f, 71.5f}, {134.75f, 120.5f}, {119.75f, 105.5f}},
                         {{594.05f, 53.7f}, {594.05f, 101}, {594.05f, 86}}};

constexpr Quarter Venue9{
    597.9,
    328,
    {{123, 74, 568, 74}, {93, 107, 93, 549}},
    {{123, 74, 87.64466f, 38.64466f}, {87.64466f, 38.64466f, 60.86062f, 68.69778f}, {93, 107, 60.86062f, 68.69778f}},
    {{568, 74, 574.47046f, 49.851856f},
     {574.47046f, 49.851856f, 574.47046f, 24.851854f},
     {574.47046f, 24.851854f, 621.3295f, 24.851854f},
     {621.3295f, 49.851856f, 621.3295f, 24.851854f},
     {627.8f, 74, 621.3295f, 49.851856f}},
    {{74, 56.5f}, {123, 105.5f}, {108, 90.5f}},
    {{597.9f, 41.7f}, {597.9f, 89}, {597.9f, 74}}};

constexpr Quarter Venue13{
    596,
    330,
    {{103, 70, 573, 70}, {76, 95.5f, 76, 564.5f}},
    {{103, 70, 79.85965f, 42.4224f}, {79.85965f, 42.4224f, 44.823086f, 77.5f}, {76, 95.5f, 44.823086f, 77.5f}},
    {{573, 70, 582.8035f, 54.90393f},
     {582.8035f, 54.90393f, 582.8035f, 36.90393f},
     {582.8035f, 36.90393f, 609.1965f, 36.90393f},
     {609.1965f, 54.90393f, 609.1965f, 36.90393f},
     {619, 70, 609.1965f, 54.90393f}},
    {{66.5f, 59.75f}, {104.5f, 97.75f}, {89.5f, 82.75f}},
    {{596, 48.15f}, {596, 85}, {596, 70}}};

constexpr Quarter Venue15{
    594.9,
    327.5,
    {{118, 88, 565, 88}, {89.5f, 121, 89.5f, 534}},
    {{118, 88, 82.64466f, 52.64466f}, {82.64466f, 52.64466f, 57.36062f, 82.69778f}, {89.5f, 121, 57.36062f, 82.69778f}},
    {{565, 88, 571.47046f, 63.851856f},
     {571.47046f, 63.851856f, 571.47046f, 38.851856f},
     {571.47046f, 38.851856f, 618.3295f, 38.851856f},
     {618.3295f, 63.851856f, 618.3295f, 38.851856f},
     {624.8f, 88, 618.3295f, 63.851856f}},
    {{69.75f, 70.5f}, {118.75f, 119.5f}, {103.75f, 104.5f}},
    {{594.9f, 55.7f}, {594.9f, 103}, {594.9f, 88}}};

constexpr Quarter MiniSnooker{585.95,
                              338,
                              {{129, 98, 548, 98}, {96, 138.5f, 96, 537.5f}},
                              {{129, 98, 72.43146f, 41.431458f},
                               {72.43146f, 41.431458f, 42.46955f, 79.048416f},
                               {96, 138.5f, 42.46955f, 79.048416f}},
                              {{548, 98, 568, 63.358982f},
                               {568, 63.358982f, 568, 23.358984f},
                               {568, 23.358984f, 603.9f, 23.358984f},
                               {603.9f, 63.358982f, 603.9f, 23.358984f},
                               {623.9f, 98, 603.9f, 63.358982f}},
                              {{77.5f, 83.25f}, {112.5f, 118.25f}, {112.5f, 118.25f}},
                              {{585.95f, 64.75f}, {585.95f, 98}, {585.95f, 98}}};

// The nine-ball table was drawn by hand and is not quite symmetric; only its pockets are.
constexpr float Venue11Rails[24]{122, 78,  568,  78,  623, 78,  1069, 78,  122,     582, 568,     582,
                                 623, 582, 1069, 582, 89,  113, 89,   549, 1101.4f, 112, 1101.4f, 549};
constexpr float Venue11Jaws[88]{
    122,     78,         104,     61,         86.1427f,   46.53398f, 56.86062f,  72.69778f,  // top left
    89,      113,        71,      95,                                                        //
    568,     78,         571,     63,         571,        63,        571,        28.851854f, // top middle
    571,     28.851854f, 620,     28.851854f, 620,        63,        620,        28.851854f, //
    623,     78,         620,     63,                                                        //
    1069,    78,         1088,    62,         1104.2573f, 46.53398f, 1133.5394f, 72.69778f,  // top right
    1101.4f, 112,        1116.4f, 97,                                                        //
    122,     582,        104,     599,        86.1427f,   613.466f,  56.86062f,  587.30225f, // bottom left
    89,      549,        72,      566,                                                       //
    568,     582,        571,     597,        571,        597,       571,        631.14813f, // bottom middle
    571,     631.14813f, 620,     631.14813f, 620,        597,       620,        631.14813f, //
    623,     582,        620,     597,                                                       //
    1069,    582,        1087,    599,        1104.2573f, 613.466f,  1133.5394f, 587.30225f, // bottom right
    1101.4f, 549,        1117.4f, 566};
constexpr Quarter Venue11Pockets{
    595.2, 330, {}, {}, {}, {{73, 60.5f}, {122, 109.5f}, {107, 94.5f}}, {{595.2f, 45.7f}, {595.2f, 93}, {595.2f, 78}}};

constexpr float RoyalRails[24]{122, 75,  568,  75,  629, 75,  1074, 75,  122,  581, 568,  581,
                               629, 581, 1074, 581, 94,  105, 94,   551, 1102, 105, 1102, 551};
constexpr float RoyalJaws[88]{122,  75,  103,  58,  103,  58,  76,   84,  94,   105, 76,   84,   // top left
                              568,  75,  576,  59,  576,  59,  576,  36,  576,  36,  620,  36,   // top middle
                              620,  59,  620,  36,  629,  75,  620,  59,                         //
                              1074, 75,  1092, 58,  1092, 58,  1119, 84,  1102, 105, 1119, 84,   // top right
                              122,  581, 103,  599, 103,  599, 76,   572, 94,   551, 76,   572,  // bottom left
                              568,  581, 576,  599, 576,  599, 576,  625, 576,  625, 620,  625,  // bottom middle
                              620,  599, 620,  625, 629,  581, 620,  599,                        //
                              1074, 581, 1092, 599, 1092, 599, 1119, 572, 1102, 551, 1119, 572}; // bottom right

// Writes points one after another, mirrored about the centre. In doubles, so that the mirror image of a
// drawn point rounds to the very float that the drawing has there.
class MirrorWriter {
public:
    MirrorWriter(const Quarter& quarter, float* target) : quarter(quarter), target(target) {}

    template <size_t Count, size_t Size>
    MirrorWriter& Add(const float (&rows)[Count][Size], bool mirrorX, bool mirrorY)
    {
        for (const auto& row : rows) {
            for (size_t i = 0; i < Size; i += 2) {
                *target++ = mirrorX ? float(2 * quarter.centreX - row[i]) : row[i];
                *target++ = mirrorY ? float(2 * quarter.centreY - row[i + 1]) : row[i + 1];
            }
        }
        return *this;
    }

private:
    const Quarter& quarter;
    float* target;
};

std::array<float, 36> Pockets(const Quarter& q)
{
    std::array<float, 36> all;
    MirrorWriter(q, all.data())
        .Add(q.cornerPocket, false, false)
        .Add(q.middlePocket, false, false)
        .Add(q.cornerPocket, true, false)
        .Add(q.cornerPocket, false, true)
        .Add(q.middlePocket, false, true)
        .Add(q.cornerPocket, true, true);
    return all;
}

Layout Complete(const Quarter& q)
{
    std::array<float, 88> jaws;
    MirrorWriter(q, jaws.data())
        .Add(q.cornerJaws, false, false)
        .Add(q.middleJaws, false, false)
        .Add(q.cornerJaws, true, false)
        .Add(q.cornerJaws, false, true)
        .Add(q.middleJaws, false, true)
        .Add(q.cornerJaws, true, true);
    const auto& [top, end] = q.rails;
    auto right = [&](float x) { return float(2 * q.centreX - x); };
    float bottom = float(2 * q.centreY - top[1]);
    const float rails[24]{top[0],        top[1], top[2],        top[1], // top left
                          right(top[2]), top[1], right(top[0]), top[1], // top right
                          top[0],        bottom, top[2],        bottom, // bottom left
                          right(top[2]), bottom, right(top[0]), bottom, // bottom right
                          end[0],        end[1], end[2],        end[3], // left end
                          right(end[0]), end[1], right(end[2]), end[3]};
    return Layout(rails, jaws, Pockets(q));
}

} // namespace

TableLayout::TableLayout(std::span<const float> rails, std::span<const float> jaws, std::span<const float> pockets)
{
    if (rails.size() != Rails.size() || jaws.size() != Jaws.size() || pockets.size() != Pockets.size())
        throw std::logic_error("Invalid extracted VantrelPlus geometry data.");
    std::ranges::copy(rails, Rails.begin());
    std::ranges::copy(jaws, Jaws.begin());
    std::ranges::copy(pockets, Pockets.begin());
}

Layout VantrelPlusDonorGeometryV1::ForVenue(int donorPairStart)
{
    switch (donorPairStart) {
    case 1:
        return Complete(Venue1);
    case 3:
        return Complete(Venue3);
    case 5:
        return Complete(Venue5);
    case 7:
        return Complete(Venue7);
    case 9:
        return Complete(Venue9);
    case 11:
        return Layout(Venue11Rails, Venue11Jaws, Pockets(Venue11Pockets));
    case 13:
        return Complete(Venue13);
    case 15:
        return Complete(Venue15);
    }
    throw std::out_of_range("donorPairStart: Unknown VantrelPlus donor table venue.");
}

Layout RoyalArtLayout() { return Layout(RoyalRails, RoyalJaws, Pockets(Venue11Pockets)); }
Layout MiniSnookerArtLayout() { return Complete(MiniSnooker); }

} // namespace physics
