#pragma once

#include "engine/core/routine.h"
#include "engine/ui/build.h"

#include <string>
#include <vector>

namespace engine {
struct HttpReply;
}

// Where a player tells what an online opponent has done. It stays until the server has answered: what was refused is
// never shown as sent.
class ReportDialog final : public engine::Component {
public:
    struct Target {
        std::string id, name, country, matchId;
    };
    static engine::Ref<ReportDialog> OpenPlayerReportPopupV134(engine::Ref<engine::Object> canvas, Target target);
    explicit ReportDialog(Target target) : target(std::move(target)) {}

    void Awake() override;
    void Update() override;

    static std::string FailureOf(const engine::HttpReply& reply); // for the player; empty when the report was taken

private:
    void BuildReasons();
    void BuildDetails();
    ui::Made Heading(const char* text) const;
    void ClosePlayerReportPopupV134();
    void SelectPlayerReportReasonV134(int index);
    void RefreshReportArabicInputV135(const std::string& raw);
    void SendPlayerReportClickedV134();
    engine::Routine PostPlayerReportV134();
    void FinishPlayerReportV134(const std::string& failure);

    Target target;
    engine::Ref<engine::Object> panel;
    std::vector<engine::Ref<engine::Object>> reasons; // their keys
    int reportReasonSelectedV134 = 0;
    engine::Ref<ui::InputField> details;
    engine::Ref<ui::Text> rightToLeftView, counter, status;
    engine::Ref<ui::Button> send;
    bool reportSendingV134 = false;
};
