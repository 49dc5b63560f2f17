#pragma once

#include "engine/ui/build.h"
#include "wire/golden_wheel.h"

#include <array>
#include <string>

class CoinFlight;
class WheelCuePanel;

// The golden wheel. The game server draws each prize, counts the gems and changes the balances; the page turns the
// wheel to what was drawn. A closed page is only hidden, so that its wheel stops and its prize is fetched all the same.
class SGWGoldenWheelPage final : public engine::Component {
public:
    static void Open();
    static bool IsOpen();
    static int SpinPrice();         // in gold, as the server last told it
    static float TurnTo(int index); // degrees, clockwise, six turns among them

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    enum class Phase : uint8_t { Idle, Asking, Turning, TakingCue };

    void Show();
    void Hide();
    bool IsVisible() const;
    void BuildWheel();
    void BuildPrize();
    void BuildSpinButton();

    void Apply(const SGWWheelState& news);
    void Refresh();
    void OnSpinClicked();
    engine::Routine Turn(SGWWheelState won);
    void Claim(engine::Ref<engine::Object> who);
    void ShowPrize(const std::string& prize);
    void TakeCue();

    void ShowMessage(const std::string& text);
    std::string Hint() const;
    void ShowGems(int count);
    engine::Vec2 GemPlace(int slot) const;

    engine::Ref<engine::Object> wheelGroup, prizeGroup, wheel, spin;
    engine::Ref<ui::Image> prizePicture;
    engine::Ref<ui::Text> prizeAmount, message, price, freeSpin;
    std::array<engine::Ref<engine::Object>, 10> dots, gems;
    engine::Ref<WheelCuePanel> cue;
    engine::Ref<CoinFlight> flights;

    Phase phase = Phase::Idle;
    SGWWheelState state;
    bool isAsking = false; // for the state alone
    float angle = 0, messageUntil = 0;
};
