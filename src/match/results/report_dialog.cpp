#include "match/results/report_dialog.h"

#include "device/account_session.h"
#include "device/server_address.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/net/http.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/window.h"
#include "languages/arabic_shaping.h"
#include "wire/report.h"

using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;
using Session = VantrelSocialAuthRuntime;

namespace {

constexpr float Width = 514, Height = 504, Scale = 1.1f; // of the table's names and figures: a thumb must hit it
constexpr float TimeoutSeconds = 16;
constexpr size_t LongestReply = 1024;
constexpr Color Ground = Color::Hex(0x19191e), Gold = Color::Hex(0xb7843e), Burgundy = Color::Hex(0x461d1e),
                Heading = Color::Hex(0xedd4a0), ReasonColor = Color::Hex(0x2f313a), ChosenReason = Color::Hex(0x6b3c2d),
                Field = Color::Hex(0x0c0e14), Faint = Color::Hex(0xa09e99);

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
    const auto shield = kit::Shield(canvas, "PLAYER REPORT DIALOG V135", Color::Hex(0x060709).WithAlpha(0.87f));
    return shield->Add<ReportDialog>(std::move(target));
}

void ReportDialog::Awake()
{
    BuildPanel();
    BuildReasons();
    BuildDetails();
    AddButton("Cancel", {-113, -201, 217, 43}, Color::Hex(0x3e414a), [this] { ClosePlayerReportPopupV134(); });
    const auto key =
        AddButton("Send report", {113, -201, 217, 43}, Color::Hex(0xa97937), [this] { SendPlayerReportClickedV134(); });
    key->Child(0)->Get<ui::Text>()->color = Color::Hex(0x15110f);
    send = key->Get<ui::Button>();
    status = ui::Build(panel, {"REPORT STATUS",
                               ui::Label{"", 14, ui::Bold, Color::Hex(0xf6c577), Anchor::MiddleCenter, {}, 10},
                               ui::Centre{0, -236, 490, 22}})
                 ->Get<ui::Text>();
    SelectPlayerReportReasonV134(0);
    RefreshReportArabicInputV135("");
    kit::OnBack(Owner(), [this] { ClosePlayerReportPopupV134(); });
}

void ReportDialog::BuildPanel()
{
    const auto root = ui::Build(Ref<Object>(&Owner()), {"REPORT", ui::Empty{}, ui::Centre{0, 0, Width, Height}});
    root->transform.SetLocalScale(Scale);
    kit::Board(root, "Soft dialog shadow", {0, -7, Width + 10, Height + 12}, engine::Black.WithAlpha(0.65f));
    kit::Board(root, "Warm gold edge", {0, 0, Width + 6, Height + 6}, Gold);
    panel = kit::Board(root, "REPORT PANEL V135", {0, 0, Width, Height}, Ground, true);
    kit::Board(panel, "Burgundy title panel", {0, 204, 500, 84}, Burgundy);
    ui::Build(panel,
              {{"Header gold dividing line", ui::Box{Gold}, ui::Centre{0, 161, 475, 2}},
               {"Footer fine separator", ui::Box{Gold.WithAlpha(0.5f)}, ui::Centre{0, -173, 452, 1}},
               {"REPORT HEADING", ui::Label{"REPORT PLAYER", 25, ui::Bold, Color::Hex(0xffecbd)},
                ui::Centre{0, 220, 400, 34}},
               {"REPORT SUBTITLE",
                ui::Label{"Player: " + target.name, 15, false, Color::Hex(0xdfd1bd), Anchor::MiddleCenter, {}, 9},
                ui::Centre{0, 184, 430, 24}}});
    ui::Build(panel,
              {"CLOSE REPORT", kit::Cross([this] { ClosePlayerReportPopupV134(); }), ui::Centre{224, 218, 38, 38}});
}

void ReportDialog::BuildReasons()
{
    ui::Build(panel, {"REPORT REASON HEADING", ui::Label{"CHOOSE A REASON", 16, ui::Bold, Heading, Anchor::MiddleLeft},
                      ui::Centre{0, 137, 444, 25}});
    for (const ReportReason& reason : ReportReasons) {
        const int index = int(reasons.size());
        const bool isLast = index + 1 == int(std::size(ReportReasons));
        const float width = isLast ? 447 : 220, x = isLast ? 0 : index % 2 == 0 ? -113.5f : 113.5f;
        const auto button = AddButton(reason.label, {x, 99 - 50 * float(index / 2), width, 42}, ReasonColor,
                                      [this, index] { SelectPlayerReportReasonV134(index); });
        reasons.push_back({button->Get<ui::Image>(),
                           kit::Board(button, "Selected gold tick", {9 - width / 2, 0, 4, 23}, Color::Hex(0xf2c067))});
    }
}

void ReportDialog::BuildDetails()
{
    ui::Build(panel,
              {"REPORT DETAILS LABEL", ui::Label{"DETAILS (OPTIONAL)", 16, ui::Bold, Heading, Anchor::MiddleLeft},
               ui::Centre{0, -38, 444, 25}});
    kit::Board(panel, "REPORT DETAILS OUTLINE V135", {0, -102, 456, 94}, Color::Hex(0x775b3e));
    const auto field = kit::Board(panel, "REPORT DETAILS INPUT V135", {0, -102, 452, 90}, Field, true);
    const ui::Fill inside{16, 7, 16, 7};
    const auto texts = ui::Build(
        field,
        {{"RAW EDITABLE TEXT", ui::Label{"", 18, false, Color::Hex(0xfaf6e9), Anchor::UpperLeft}, inside},
         {"INPUT PLACEHOLDER", ui::Label{"Describe what happened...", 17, false, Faint, Anchor::UpperLeft}, inside},
         {"RTL ARABIC INPUT VIEW V135", ui::Label{"", 18, false, Color::Hex(0xfaf6e9), Anchor::UpperRight}, inside}});
    details = field->Add<ui::InputField>();
    details->text = texts[0]->Get<ui::Text>();
    details->placeholder = texts[1]->Get<ui::Text>();
    details->limit = LongestReport;
    details->multiline = true;
    rightToLeftView = texts[2]->Get<ui::Text>();
    rightToLeftView->foreign = true;
    counter = ui::Build(panel, {"REPORT COUNTER", ui::Label{"", 12, false, Faint, Anchor::MiddleRight},
                                ui::Centre{190, -160, 70, 19}})
                  ->Get<ui::Text>();
}

Ref<Object> ReportDialog::AddButton(const std::string& label, const ui::Centre& place, const Color& tint,
                                    std::function<void()> press)
{
    const auto button = kit::Board(panel, label, place, tint, true);
    ui::Build(button,
              {label + " Label", ui::Label{label, 17, ui::Bold, Color::Hex(0xfaf4e4), Anchor::MiddleCenter, {}, 11},
               ui::Fill{14, 2, 8, 2}});
    button->Add<ui::Button>()->OnClick(std::move(press));
    kit::AddClickSound(*button);
    return button;
}

void ReportDialog::SelectPlayerReportReasonV134(int index)
{
    reportReasonSelectedV134 = index;
    for (size_t i = 0; i < reasons.size(); ++i) {
        reasons[i].body->color = int(i) == index ? ChosenReason : ReasonColor;
        reasons[i].tick->SetActive(int(i) == index);
    }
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
    if (!reportSendingV134) engine::Destroy(Ref<Object>(&Owner()));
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
        if (!fresh) return dialog->FinishPlayerReportV134("Login expired; sign in again.");
        dialog->StartRoutine(dialog->PostPlayerReportV134());
    });
}

engine::Routine ReportDialog::PostPlayerReportV134()
{
    const GameAccount& account = Session::Current();
    engine::HttpRequest request{"POST", GameServerAddress::Url("/api/report.php")};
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
