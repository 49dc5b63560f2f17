#pragma once

#include "engine/ui/widgets.h"

class DeskHead;
class DeskHost;
class DeskPlayRow;
class DeskRooms;
class HomeMatches;
class PoolAppBootstrap;
class PoolTourManualLayout;

// The screen between matches, for players at a desk. Its sections are made one after the other in `Awake`. What opens
// as on the phone does so on `stage`, which has the phone's units.
class DeskHome final : public engine::Component {
public:
    explicit DeskHome(PoolAppBootstrap& app) : app(app) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    engine::Object& Screen() const { return *screen; }
    bool HasWindowAt(engine::Vec2 at) const; // a point of the screen

private:
    void BindLayout();
    void BindRoom();
    void BuildPage();
    void BuildStrip();
    void BuildMatches();
    void Play();
    void PlayWithFriend();
    void ShowWhatBelongsToRoom();
    void PlaceMatches();

    PoolAppBootstrap& app;
    engine::Ref<engine::Object> screen, column, page, windows, stage, strip, lower, league;
    engine::Ref<ui::ScrollView> scroll;
    engine::Ref<DeskHead> head;
    engine::Ref<DeskRooms> rooms;
    engine::Ref<HomeMatches> matches;
    engine::Ref<DeskPlayRow> row;
    engine::Ref<DeskHost> host;
    engine::Ref<PoolTourManualLayout> layout;
    engine::Subscription landed, placed;
    float shift = 0; // of the page to the left
};
