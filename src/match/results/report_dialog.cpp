#include "match/results/report_dialog.h"

#include "device/account_session.h"
#include "device/game_api.h"
#include "device/server_address.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/net/http.h"
#include "kit/button.h"
#include "kit/field.h"
#include "kit/window.h"
#include "languages/arabic_shaping.h"
#include "wire/addresses.h"
#include "wire/report.h"

using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;
using Session = VantrelSocialAuthRuntime;

namespace {

constexpr float Width = 741, Height = 700, Header = 60;
constexpr float Side = 36, RowWidth = 968; // pixels of the sheet, as all places below
constexpr float TimeoutSeconds = 16;
constexpr size_t LongestReply = 1024;
constexpr Color Cream = Color::Hex(0xedd4a0), Ink = Color::Hex(0xfaf6e9), Faint = Color::Hex(0xb8c7dd);

struct Failure {
    int status;
    const char* text;
};
constexpr Failure Failures[] = {
    {400, "Invalid report data (400). Check player ID."}, {401, "Login expired (401). Sign in again."},
    {403, "Request blocked (403). Check site origin."},   {413, "Report too large (413)."},
    {429, "Too many reports (429). Try later."},          {502, "Telegram delivery failed (502). Check bot."},
    {503, "Server unavailable (503). Check hosting."},
};

} // namespace

Ref<ReportDialog> ReportDialog::OpenPlayerReportPopupV134(Ref<Object> canvas, Target target)
{
    const auto screen = ui::Build(canvas, {"PLAYER REPORT DIALOG V135", ui::Empty{}, ui::Fill{}});
    return screen->Add<ReportDialog>(std::move(target));
}

void ReportDialog::Awake()
{
    panel = kit::BuildWindow(&Owner(), {.name = "REPORT PANEL V135",
                                        .title = "REPORT PLAYER",
                                        .place = {0, 0, Width, Height},
                                        .close = [this] { ClosePlayerReportPopupV134(); },
                                        .isWrittenIn = true,
                                        .header = Header,
                                        .cross = "CLOSE REPORT"});
    const kit::Sheet at{kit::SheetPixel(*panel)};
    ui::Build(panel, {"REPORT SUBTITLE", kit::Words("Player: " + target.name, 34), at(Side, 96, RowWidth, 50)});
    BuildReasons();
    BuildDetails();
    const float letters = 38 * at.pixel;
    const auto made =
        ui::Build(panel, {{"Cancel",
                           kit::Button(
                               "Cancel", [this] { ClosePlayerReportPopupV134(); }, kit::Style::Plain, letters),
                           at(Side, 828, 476, 84)},
                          {"Send report",
                           kit::Button(
                               "Send report", [this] { SendPlayerReportClickedV134(); }, kit::Style::Gold, letters),
                           at(Side + 492, 828, 476, 84)},
                          {"REPORT STATUS", kit::Words("", 30, Anchor::MiddleCenter, Color::Hex(0xf6c577)),
                           at(Side, 918, RowWidth, 50)}});
    send = made[1]->Get<ui::Button>();
    status = made[2]->Get<ui::Text>();
    SelectPlayerReportReasonV134(0);
    RefreshReportArabicInputV135("");
}

ui::Made ReportDialog::Heading(const char* text) const { return kit::Words(text, 32, Anchor::MiddleLeft, Cream); }

void ReportDialog::BuildReasons()
{
    const kit::Sheet at{kit::SheetPixel(*panel)};
    ui::Build(panel, {"REPORT REASON HEADING", Heading("CHOOSE A REASON"), at(Side, 150, RowWidth, 46)});
    for (const ReportReason& reason : ReportReasons) {
        const int index = int(reasons.size());
        const bool isLast = index + 1 == int(std::size(ReportReasons));
        const auto choose = [this, index] { SelectPlayerReportReasonV134(index); };
        reasons.push_back(ui::Build(
            panel, {reason.label, kit::Button(reason.label, choose, kit::Style::Plain, 34 * at.pixel),
                    at(Side + (index % 2 == 0 ? 0 : 492), 200 + 92 * float(index / 2), isLast ? RowWidth : 476, 78)}));
    }
}

void ReportDialog::BuildDetails()
{
    const kit::Sheet at{kit::SheetPixel(*panel)};
    ui::Build(panel, {"REPORT DETAILS LABEL", Heading("DETAILS (OPTIONAL)"), at(Side, 482, RowWidth, 46)});
    const float letters = 34 * at.pixel;
    const ui::Fill inside{16, 9, 16, 9};
    const auto field = ui::Build(
        panel, {"REPORT DETAILS INPUT V135",
                kit::Field({.hint = ui::Label{"Describe what happened...", letters, false, Faint, Anchor::UpperLeft},
                            .text = ui::Label{"", letters, false, Ink, Anchor::UpperLeft},
                            .inside = inside,
                            .limit = LongestReport}),
                at(Side, 532, RowWidth, 240),
                {{"RTL ARABIC INPUT VIEW V135", ui::Label{"", letters, false, Ink, Anchor::UpperRight}, inside}}});
    details = field->Get<ui::InputField>();
    details->multiline = true;
    rightToLeftView = field->Find("RTL ARABIC INPUT VIEW V135")->Get<ui::Text>();
    rightToLeftView->foreign = true;
    counter = ui::Build(panel,
                        {"REPORT COUNTER", kit::Words("", 28, Anchor::MiddleRight, Faint), at(Side, 776, RowWidth, 42)})
                  ->Get<ui::Text>();
}

void ReportDialog::SelectPlayerReportReasonV134(int index)
{
    reportReasonSelectedV134 = index;
    for (size_t i = 0; i < reasons.size(); ++i) kit::SetChosen(*reasons[i], int(i) == index);
}

// Arabic is typed letter by letter and read joined, from the right: so a second text shows it.
void ReportDialog::RefreshReportArabicInputV135(const std::string& raw)
{
    details->hidesOwnText = VRXArabicV1::NeedsShaping(raw);
    rightToLeftView->SetValue(details->hidesOwnText ? raw : "");
    counter->SetValue(std::to_string(engine::Utf16Length(raw)) + " / " + std::to_string(LongestReport));
}

void ReportDialog::Update() { RefreshReportArabicInputV135(details->Value()); }

void ReportDialog::ClosePlayerReportPopupV134()
{
    if (!reportSendingV134) ui::Vanish(&Owner());
}

void ReportDialog::SendPlayerReportClickedV134()
{
    if (reportSendingV134) return;
    if (!Session::HasAuthenticatedSession()) return status->SetValue("Login is required to report.");
    if (engine::IsBlank(target.id) || target.id == Session::Current().userId)
        return status->SetValue("Player ID unavailable.");
    reportSendingV134 = true;
    send->interactable = false;
    status->SetValue("Sending...");
    Session::RefreshIdToken([dialog = Ref<ReportDialog>(this)](bool fresh) {
        if (!dialog) return;
        if (!fresh)
            return dialog->FinishPlayerReportV134(Session::IsExpired ? "Login expired; sign in again."
                                                                     : GameApi::NoAnswer);
        dialog->StartRoutine(dialog->PostPlayerReportV134());
    });
}

engine::Routine ReportDialog::PostPlayerReportV134()
{
    const GameAccount& account = Session::Current();
    engine::HttpRequest request{"POST", GameServerAddress::Url(address::ReportPlayer)};
    request.headers = {{"Content-Type", "application/json; charset=utf-8"}};
    request.timeoutSeconds = TimeoutSeconds;
    request.body = engine::ToJson(ReportPostDataV134{
        account.idToken, account.displayName, target.id, target.name, target.country, target.matchId,
        ReportReasons[reportReasonSelectedV134].code, std::string(engine::CutUtf16(details->Value(), LongestReport))});
    const engine::HttpTransfer transfer = engine::HttpTransfer::Start(std::move(request));
    co_await transfer.Done();
    FinishPlayerReportV134(FailureOf(transfer.Reply()));
}

std::string ReportDialog::FailureOf(const engine::HttpReply& reply)
{
    ReportServerReplyV136 said;
    if (reply.body.size() <= LongestReply)
        said = engine::FromJson<ReportServerReplyV136>(reply.body).record.value_or(said);
    if (reply.Ok() && said.ok.value_or(true)) return {};
    engine::LogWarning("VRX_REPORT_V136 HTTP " + std::to_string(reply.status) + " / " +
                       std::string(engine::CutUtf16(said.message, 100)));
    if (!reply.error.empty() || reply.status == 0) return "Network/CORS error (0). Check the site.";
    if (reply.status == 503 && engine::Trim(said.message) == "Report service not configured")
        return "Server config missing (503).";
    for (const Failure& failure : Failures)
        if (failure.status == reply.status) return failure.text;
    const std::string number = std::to_string(reply.status);
    return reply.status > 499 ? "Server error (" + number + "). Check PHP logs."
                              : "Report failed (HTTP " + number + ").";
}

void ReportDialog::FinishPlayerReportV134(const std::string& failure)
{
    reportSendingV134 = false;
    send->interactable = !failure.empty();
    status->SetValue(failure.empty() ? "Report sent. Thank you." : failure);
}
