#pragma once

#include "engine/ui/build.h"

#include <functional>
#include <vector>

// All countries to choose from. Whoever opens it closes it, unless a country is chosen before.
class CountryList final : public engine::Component {
public:
    static engine::Ref<CountryList> Open(engine::Ref<engine::Object> parent, const ui::Centre& place,
                                         std::function<void()> chosen);
    explicit CountryList(std::function<void()> chosen) : chosen(std::move(chosen)) {}
    void Awake() override;
    void ShowChosen(); // it may change elsewhere
    void Close();

private:
    std::function<void()> chosen;
    std::vector<engine::Ref<ui::Image>> rows;
};
