#pragma once

#include "engine/core/event.h"
#include "engine/ui/widgets.h"

#include <functional>
#include <string>

class RariviZavevivaraVervice;

// The knockout cups' own screen, above all others and kept across scenes: the cups on offer, or the bracket of the one
// that the player is in, and over them one dialog at a time. Round a match it stays up until the table is there, and is
// back before the home is seen.
class LegendTournamentUI final : public engine::Component {
public:
    static inline const std::string Background = "PoolUI/TourCarousel/MainBackground";
    static void LoadPicturesAhead(); // so that a tap opens it at once
    static void OpenShared();
    static void CloseShared();
    static bool IsShown();
    // A home whose page scrolls has room for the cups on it: they stand there then, without a header and tabs of their
    // own, for as long as the place exists.
    static void StandOn(engine::Ref<engine::Object> homesPlace) { place = homesPlace; }

    static inline std::function<void()> goToLeague; // told by the home; empty where there is no way

    static void StartMatch(int level);
    static void ReturnFromMatch();    // at home; nothing unless the result of a cup's match is still to be seen
    static void LeaveCanceledMatch(); // whether its table is open already or not
    static void NotifyPendingMatchAvailableV160();

    // Takes the place of the dialog before it.
    template <class Dialog, class... Args>
    static void OpenDialog(Args&&... args)
    {
        NewDialog()->Add<Dialog>(std::forward<Args>(args)...);
    }
    static void CloseDialog();
    static void Redraw() { Ensure()->Render(); }

    void Awake() override;
    void Update() override;

private:
    static engine::Ref<LegendTournamentUI> Ensure();
    static engine::Ref<engine::Object> NewDialog();
    void Show(bool isWish = false); // pressed, not opened by itself after a match
    void Hide();
    void Render();
    void ShowWhatIsDue();
    bool IntroducesPlayers() const; // of a match whose table opens
    std::string WhatIsShown() const;

    engine::Ref<RariviZavevivaraVervice> service;
    engine::Ref<ui::Canvas> canvas;
    engine::Ref<engine::Object> background, content, dialog;
    static inline engine::Ref<engine::Object> place;
    engine::Subscription changed, sceneLoaded;
    std::string drawn;         // what the content was made of
    std::string congratulated; // the last cup whose winners were announced
    bool stale = false, standsOnHome = false;
};

// A dialog of the cups darkens what lies behind it, and the phone's back key answers it.
class CupDialog : public engine::Component {
public:
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

protected:
    // A frame of that size in the middle, enlarged if need be.
    engine::Ref<engine::Object> AddFrame(const char* name, engine::Vec2 size, float scale = 1);
    virtual void Build() = 0;
    virtual void Back() { LegendTournamentUI::CloseDialog(); }
    virtual void Follow() {} // each frame

private:
    engine::Ref<engine::Object> frame;
};
