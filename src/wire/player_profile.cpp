#include "wire/player_profile.h"

void PlayerProfile::Take(const PlayerProfile& told)
{
    PlayerProfile news = told;
    for (const engine::Field& field : RecordFields()) {
        std::string& text = *engine::FieldNamed<std::string>(news, field.name);
        if (!text.empty()) *engine::FieldNamed<std::string>(*this, field.name) = text == TakenBack ? "" : text;
    }
}
