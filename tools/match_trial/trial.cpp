#include "trial.h"

#include "verdict.h"

#include <algorithm>
#include <csignal>
#include <iomanip>

namespace {

constexpr double LeastAtHome = 3, LongestAtHome = 170; // a balance may come two minutes after somebody gave up
constexpr double SlowLink = 2;
constexpr double EnterAt = 40, NextEntersAfter = 0.5; // a cup
constexpr double LongestNotice = 60; // of a link that is lost or a turn that is let pass, when all are back

} // namespace

Trial::Trial(Plan given)
    : plan(std::move(given)), server("bots off", false), notes(server.folder + "/trial"), awaited(plan.troubles)
{
    server.Do("hurry 1"); // a cup waits for both
    book = std::make_unique<Book>(server.folder);
    for (const size_t side : {0, 1}) {
        phones[side] = std::make_unique<Phone>(io, time, side == 0 ? "Ann" : "Ben", server.folder, server.port);
        phones[side]->heard = [this, side](const Word& word) { Hear(side, word); };
    }
    phones[1]->tricks = plan.tricks;
    if (HasChangedPhone()) happened.push_back("Ben's phone is a changed one: " + plan.tricks);
}

void Trial::Run()
{
    for (const size_t side : {0, 1})
        if (side == 0 || plan.IsOfCup()) phones[side]->Open(plan.cup, plan.level, false);
    Follow();
    time.RunUntil([this] { return isOver || !IsRunning(); });
}

void Trial::Follow()
{
    const std::string& id = diaries[diaries[0].matchId.empty() ? 1 : 0].matchId;
    if (!id.empty() && book->Look(id, time.Now())) {
        const Book::Entry& now = book->Story().back();
        Note("Server " + now.Describe());
        // What Ann sees must then be the server's own.
        if (HasChangedPhone()) diaries[1].tables[{now.Strokes(), now.Fouls()}] = {now.match.table, now.at};
    }
    for (const size_t side : {0, 1})
        if (phones[side]->HasCrashed()) diaries[side].troubles.push_back("the game has ended by itself");
    if (!isServerDown && server.HasEnded()) diaries[0].troubles.push_back("the server has ended by itself");
    // The result is home with both, and so is the money, sooner or later.
    const bool areHome =
        book->End() && diaries[0].home && diaries[1].home && !phones[0]->IsAway() && !phones[1]->IsAway();
    if (!areHome) homeSince.reset();
    if (areHome && !homeSince) homeSince = time.Now();
    const double waited = areHome ? time.Now() - *homeSince : 0;
    isOver = !JudgeSoFar(*this).empty() || waited > LongestAtHome || (waited > LeastAtHome && AreBooksEqual(*this));
    if (isOver && BeginRematch()) isOver = false;
    if (IsRematchOff()) {
        diaries = before->diaries;
        book = std::move(before->book);
        isOver = true;
    }
    time.After(0.2, [this] { Follow(); });
}

bool Trial::BeginRematch()
{
    if (!plan.hasRematch || before || !Judge(*this).empty()) return false;
    before =
        Chapter{std::exchange(diaries, {}), std::exchange(book, std::make_unique<Book>(server.folder)), time.Now()};
    return true;
}

// Whoever has closed his game can't ask any more.
bool Trial::IsRematchOff() const
{
    if (!before || !diaries[0].matchId.empty() || !diaries[1].matchId.empty()) return false;
    const bool canAsk = hasAskedAgain && diaries[0].home && diaries[0].home->prize >= 0;
    return !canAsk && time.Now() - before->endedAt > LongestAtHome;
}

void Trial::Note(const std::string& line)
{
    notes << std::fixed << std::setprecision(1) << time.Now() << ' ' << line << std::endl;
}

void Trial::Hear(size_t side, const Word& word)
{
    Diary& diary = diaries[side];
    Note(phones[side]->name + ' ' + engine::ToJson(word));
    if (word.what == word::Moment) {
        Reach(side, word.text);
    } else if (word.what == word::Seat) {
        diary.matchId = word.text;
        diary.seat = word.seat;
        diary.home.reset();
    } else if (word.what == word::Struck) {
        diary.struck.push_back({word.strokes, word.fouls, time.Now()});
    } else if (word.what == word::Decided) {
        diary.decided = {word.strokes, word.seat, ""};
    } else if (word.what == word::Table) {
        diary.tables[{word.strokes, word.fouls}] = {word.text, time.Now()};
    } else if (word.what == word::Unsure) {
        diary.tables.erase({word.strokes, word.fouls});
    } else if (word.what == word::Reads) {
        if (HasChangedPhone() && !book->Story().empty()) { // it may let its turns run out
            const Book::Entry& now = book->Story().back();
            quietSince = now.at + now.turnSeconds;
        }
        if (time.Now() - quietSince > LongestNotice)
            diary.troubles.push_back("reads \"" + word.text + "\", and all is well since " +
                                     std::to_string(int(time.Now() - quietSince)) + " s");
    } else if (word.what == word::Result) {
        diary.result = {word.strokes, word.seat, word.text};
    } else if (word.what == word::Home) {
        diary.home = word;
        if (word.seat > 0) diary.home->seat = 1 - diary.seat;
        if (word.seat == 0) diary.home->seat = diary.seat;
    } else {
        diary.troubles.push_back(word.text);
    }
}

void Trial::Reach(size_t side, const std::string& moment)
{
    Phone& phone = *phones[side];
    // Who comes first has the first seat: always Ann, however long her game takes to open.
    if (moment == "before a cup") // or a computer would sit between them
        return phone.Say({.ponders = std::max(EnterAt + NextEntersAfter * double(side) - time.Now(), 0.0)});
    if (moment == "searches" && side == 0) phones[1]->Open(plan.cup, plan.level, false);
    if (moment == "entered") {
        if (++entered == 2) server.Do("hurry 20"); // computers take the other places of the cup
        return phone.Say({});
    }
    if (moment == "at rest" && std::exchange(looksFirst[side], false)) {
        phone.Close();
        phone.door.Turn(Door::Way::Open);
        return Reopen(phone, 1);
    }
    double ponders = 0;
    const auto now = std::ranges::find_if(
        awaited, [&](Trouble& trouble) { return trouble.moment == moment && trouble.after-- == 0; });
    if (now != awaited.end()) {
        const Trouble trouble = *now;
        awaited.erase(now);
        happened.push_back(trouble.Describe(phone.name, phones[1 - side]->name));
        Note(happened.back());
        ponders = trouble.ponders;
        quietSince = std::max(quietSince, time.Now() + std::max(trouble.seconds, ponders));
        Happen(trouble, side);
    }
    const bool asksAgain = moment == "home" && side == 0 && before && diaries[0].matchId.empty();
    hasAskedAgain |= asksAgain;
    phone.Say({.ponders = ponders, .asksAgain = asksAgain}); // after a wish to sleep, if there was one
}

void Trial::Happen(const Trouble& trouble, size_t side)
{
    using Kind = Trouble::Kind;
    using Whom = Trouble::Whom;
    if (trouble.kind == Kind::ServerKilled) return KillServer(trouble.seconds);
    if (trouble.kind == Kind::ServerClock) {
        server.Do("clock 10");
        time.After(trouble.seconds, [this] {
            if (!isServerDown) server.Do("clock 0");
        });
        return;
    }
    if (trouble.kind == Kind::LooksFirst) looksFirst[side] = true;
    if (trouble.whom != Whom::Other) Happen(trouble, *phones[side]);
    if (trouble.whom != Whom::Self) Happen(trouble, *phones[1 - side]);
}

void Trial::Happen(const Trouble& trouble, Phone& phone)
{
    using Kind = Trouble::Kind;
    const double seconds = trouble.seconds;
    const auto shut = [&](Door::Way way, double lasts) {
        phone.door.Turn(way);
        time.After(lasts, [&phone] { phone.door.Turn(Door::Way::Open); });
    };
    switch (trouble.kind) {
    case Kind::Cut:
        return shut(Door::Way::Cut, seconds);
    case Kind::Silent:
        return shut(Door::Way::Silent, seconds);
    case Kind::Lost:
    case Kind::LooksFirst:
        return shut(Door::Way::Lost, seconds);
    case Kind::Again:
    case Kind::Glimpse:
        phone.door.LoseAgain(seconds, trouble.kind == Kind::Glimpse);
        return shut(Door::Way::Cut, SlowLink);
    case Kind::Moved: // when he goes on
        return time.After(trouble.ponders, [shut] { shut(Door::Way::Lost, 0); });
    case Kind::Slow:
        phone.door.Turn(Door::Way::Slow);
        return time.After(seconds, [&phone] { phone.door.Turn(Door::Way::Open); });
    case Kind::Asleep:
        return phone.Sleep(seconds);
    case Kind::Closed:
        phone.Close();
        return Reopen(phone, seconds);
    case Kind::PhoneClock:
        phone.SetAhead(600);
        return time.After(seconds, [&phone] { phone.SetAhead(0); });
    case Kind::ServerKilled:
    case Kind::ServerClock:
        return;
    }
}

void Trial::Reopen(Phone& phone, double after)
{
    phone.BeginAbsence();
    time.After(after, [this, &phone] {
        phone.EndAbsence();
        if (!phone.IsOpen()) phone.Open(plan.cup, plan.level, true);
    });
}

void Trial::KillServer(double seconds)
{
    if (std::exchange(isServerDown, true)) return;
    server.End(SIGKILL);
    time.After(seconds, [this] {
        time.GiveDice();
        server.Start();
        isServerDown = false;
    });
}

std::string Trial::KeepFolder()
{
    server.keepsFolder = true;
    return server.folder;
}

int Trial::Strokes() const
{
    int most = 0;
    for (const Book::Entry& entry : book->Story()) most = std::max(most, entry.Strokes());
    return most;
}

int Trial::Refused() const
{
    constexpr std::string_view Refusals[] = {"a game doesn't tell what its turn has done",
                                             "a stroke was aimed at another table"};
    std::ifstream log(server.folder + "/log");
    const std::string ofLiar = HasChangedPhone() ? "seat " + std::to_string(diaries[1].seat) + ": " : "nobody";
    int times = 0;
    for (std::string line; std::getline(log, line);)
        times += std::ranges::any_of(Refusals, [&](auto refusal) { return line.find(refusal) != line.npos; }) &&
                 line.find(ofLiar) == line.npos;
    return times;
}

std::string Trial::FirstError(const Phone& phone) const
{
    std::ifstream log(server.folder + "/" + phone.name + ".log");
    for (std::string line; std::getline(log, line);)
        if (line.starts_with("error: ") || line.starts_with("exception: ")) return line;
    return "";
}

std::string Trial::Story() const
{
    const server::Match* end = book->End();
    std::string text = std::to_string(Strokes()) + " strokes in " + std::to_string(int(time.Now() / 60)) + " min, ";
    if (!end) return text + "no end";
    if (end->winnerSeat < 0) return text + "nobody has won";
    text += phones[end->winnerSeat == diaries[0].seat ? 0 : 1]->name + " has won";
    return text + (end->isRematch ? " the rematch" : "");
}
