#include "match/replay/player.h"

#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/ui/build.h"
#include "kit/back_key.h"
#include "kit/layers.h"
#include "kit/news_strip.h"
#include "match/replay/film.h"

#include <algorithm>

using engine::Input;
using engine::Key;

namespace {

constexpr float TallestTable = 440, RoomForTabs = 70, Sides = 12, KeyStep = 5, NearEnd = 0.01f, KeyRises = 0.15f;

} // namespace

void VRXReplayTvPlayerV30::Open(const std::shared_ptr<VRXReplayTapeV30>& tape)
{
    if (!tape || engine::FindFirst<VRXReplayTvPlayerV30>()) return;
    tape->Finish();
    if (!tape->IsPlayable()) return;
    Object::Create("VANTREL GLOBAL - REPLAY TV V30 PLAYER")->Add<VRXReplayTvPlayerV30>(tape);
    engine::LogInfo({"VRX_REPLAY_TV_V30: opened, frames=", tape->frames.size(), ", tracks=", tape->tracks.size(),
                     ", duration=", engine::Decimals(tape->duration, 1), "s, plate=", bool(tape->room)});
}

void VRXReplayTvPlayerV30::Awake()
{
    covered = engine::Camera::Main();
    if (covered) coveredLayers = std::exchange(covered->layers, 0);
    canvas = ui::CreateCanvas("REPLAY TV V30 - UI", ui::Canvas::Scaling::Expand, {870, 720}, kit::layer::Replay);
    const Ref<Object> screen(&canvas->Owner());
    screen->SetParent(&Owner());
    kit::OnBack(Owner(), [this] { Close(); });
    ui::Build(screen, {"Replay backdrop", ui::Box{engine::Black, ui::Touchable}, ui::Fill{}});
    view = ui::Build(screen, {"Replay table view", ui::Empty{}, ui::Fill{0, ReplayPanels::Below}})->Add<ui::RawImage>();
    view->isTarget = false;
    stage.emplace(*tape, &Owner());
    voices.emplace(*tape, &Owner());
    panels.emplace(*tape, screen);
    controls.emplace(*this, *tape, screen);
    controls->ShowMuted(voices->IsMuted());
    LayOut();
    Show();
}

void VRXReplayTvPlayerV30::OnDestroy()
{
    if (covered) covered->layers = coveredLayers;
    stage.reset();
}

void VRXReplayTvPlayerV30::Close() { engine::Destroy(Ref<Object>(&Owner())); }

void VRXReplayTvPlayerV30::Update()
{
    if (canvas->Size() * canvas->ScaleFactor() != laidOutFor) LayOut();
    if (saving) return;
    HandleKeys();
    Advance(std::min(engine::Time::UnscaledDelta(), 0.1f));
    Show();
}

void VRXReplayTvPlayerV30::HandleKeys()
{
    if (Input::WentDown(Key::Space)) OnPill();
    if (Input::WentDown(Key::Left)) Jump(-KeyStep);
    if (Input::WentDown(Key::Right)) Jump(KeyStep);
}

void VRXReplayTvPlayerV30::Advance(float seconds)
{
    if (introLeft > 0) {
        introLeft -= seconds;
        if (introLeft <= 0) playing = true;
    } else if (playing && !dragging) {
        clock += seconds;
        voices->PlayUntil(clock);
        if (clock >= tape->duration) StopAtEnd();
    }
}

void VRXReplayTvPlayerV30::Show()
{
    const auto moment = tape->At(clock);
    stage->Show(moment);
    panels->Show(moment.frame, introLeft <= 0, clock > 0.3f);
    panels->FadeIntro(introLeft * 4);
    panels->FadeEnd(endedAt < 0 ? -1 : engine::Time::Unscaled() - endedAt);
    controls->Show(clock, endedAt >= 0 ? "Restart" : playing ? "Pause" : "Play");
}

// The table stands on the timeline, with faces and tabs above it. Enlarged it takes the faces' room.
void VRXReplayTvPlayerV30::LayOut()
{
    const Vec2 size = canvas->Size();
    laidOutFor = size * canvas->ScaleFactor();
    const Vec2 seen(size.x, size.y - ReplayPanels::Below);
    const float aspect = tape->table.w / tape->table.h;
    float height = std::min((seen.x - 2 * Sides) / aspect, seen.y - RoomForTabs);
    if (!zoomed) height = std::min(height, TallestTable);
    stage->Frame(seen, height, canvas->ScaleFactor());
    view->texture = stage->Picture();
    panels->LayOut({(size.x - height * aspect) / 2, seen.y - height, height * aspect, height}, !zoomed);
    controls->LayOut(size.x);
}

void VRXReplayTvPlayerV30::GoTo(float time)
{
    clock = std::clamp(time, 0.0f, tape->duration);
    voices->Seek(clock);
    endedAt = -1;
}

void VRXReplayTvPlayerV30::StopAtEnd()
{
    clock = tape->duration;
    playing = false;
    endedAt = engine::Time::Unscaled();
}

void VRXReplayTvPlayerV30::OnPill()
{
    if (saving) return;
    if (introLeft > 0) {
        introLeft = 0;
        playing = true;
    } else if (endedAt >= 0) {
        GoTo(0);
        playing = true;
    } else {
        voices->SetPaused(playing);
        playing = !playing;
    }
}

void VRXReplayTvPlayerV30::Jump(float seconds)
{
    introLeft = 0;
    const bool hadEnded = endedAt >= 0;
    if (hadEnded && seconds > 0) return;
    GoTo(clock + seconds);
    if (clock >= tape->duration - NearEnd)
        StopAtEnd();
    else
        playing = playing || hadEnded;
}

void VRXReplayTvPlayerV30::OnSound()
{
    if (saving) return;
    voices->SetMuted(!voices->IsMuted());
    controls->ShowMuted(voices->IsMuted());
}

void VRXReplayTvPlayerV30::OnEnlarge()
{
    if (saving) return;
    zoomed = !zoomed;
    controls->ShowEnlarged(zoomed);
    LayOut();
}

void VRXReplayTvPlayerV30::SeekBeginV30(float fraction)
{
    if (saving) return;
    introLeft = 0;
    resumeAfterDrag = playing || endedAt >= 0;
    playing = false;
    dragging = true;
    GoTo(fraction * tape->duration);
}

void VRXReplayTvPlayerV30::SeekMoveV30(float fraction)
{
    if (dragging) clock = fraction * tape->duration;
}

void VRXReplayTvPlayerV30::SeekEndV30(float fraction)
{
    if (!std::exchange(dragging, false)) return;
    GoTo(fraction * tape->duration);
    if (clock >= tape->duration - NearEnd)
        StopAtEnd();
    else
        playing = resumeAfterDrag;
}

void VRXReplayTvPlayerV30::OnSaveVideoV35()
{
    if (saving) return saving.Stop();
    saving = StartRoutine(SaveVideo());
}

bool VRXReplayTvPlayerV30::IsFilming()
{
    const auto player = engine::FindFirst<VRXReplayTvPlayerV30>();
    return player && player->saving;
}

// One picture of the film with each picture on the screen, however long they take. Afterwards the replay goes on from
// where it was.
engine::Routine VRXReplayTvPlayerV30::SaveVideo()
{
    if (std::exchange(dragging, false)) playing = resumeAfterDrag; // a thumb may still hold the timeline
    const char* result = ReplayControls::Idle;
    const auto goOn = engine::OnExit(
        [this, &result, wasAt = clock, hadIntro = introLeft, wasPlaying = playing, hadEnded = endedAt >= 0] {
            kit::NewsStrip::Hide(false);
            if (!canvas) return; // closed meanwhile
            GoTo(wasAt);
            introLeft = hadIntro;
            playing = wasPlaying;
            if (hadEnded) StopAtEnd();
            controls->ShowSaving(false);
            controls->SetStatus(result);
        });
    try {
        co_await engine::Seconds(KeyRises); // else each picture would show a part of it pressed
        ReplayFilm film;
        introLeft = 0;
        playing = true;
        GoTo(0);
        controls->SetStatus(ReplayControls::Idle); // the film shows no word of how the one before went
        const int count = std::max(int(std::ceil(tape->duration * ReplayFilm::VideoFpsV35)), 1);
        for (int i = 0; i < count; ++i) {
            clock = std::min(float(i) / ReplayFilm::VideoFpsV35, tape->duration);
            Show();
            kit::NewsStrip::Hide(i == 0); // what lies below it is taken from the first picture
            co_await engine::EndOfFrame();
            std::vector<Rect> kept = controls->SavingTexts();
            if (const Rect news = kit::NewsStrip::Place(); news.w > 0) kept.push_back(news);
            film.AddScreen(kept);
            // From the second picture on, so that the film shows the bar as it is when nobody saves.
            controls->ShowSaving(true);
            controls->SetStatus("Preparing video... " + std::to_string(100 * i / count) + "%");
        }
        film.Finish();
        result = "VIDEO SAVED";
        engine::LogInfo("VRX_REPLAY_VIDEO_V35: saved " + film.Path());
    } catch (const std::exception& e) {
        engine::LogWarning({"VRX_REPLAY_VIDEO_V35: ", e.what()});
        result = "SAVE FAILED - TRY AGAIN";
    }
}
