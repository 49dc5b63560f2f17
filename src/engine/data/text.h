#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// Texts are UTF-8. Limits are counted in units of UTF-16, as peers and stored records count them: letters beyond the
// basic plane, most emoji among them, are two units.

// The character at `at`, which moves behind it; U+FFFD for each byte that belongs to none.
char32_t NextCharacter(std::string_view text, size_t& at);
void AppendCharacter(std::string& text, char32_t character);

void EraseLastCharacter(std::string& text); // as Backspace does, however many bytes it has

size_t Utf16Length(std::string_view text);
// The longest beginning of at most that many units, never ending inside a character.
std::string_view CutUtf16(std::string_view text, size_t units);

// One letter for one letter over all scripts, the same in every language of the device.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
bool EqualIgnoringCase(std::string_view a, std::string_view b);
bool IsLetter(char32_t character);
bool IsBlank(char32_t character);
bool IsBlank(std::string_view text); // nothing but blanks, or empty
std::string_view Trim(std::string_view text);

// Numbers as text, alike on every device: "." before decimals, "," between thousands.
std::string Grouped(int64_t value); // 1,234,567
// Exactly or at most that many decimals, as people expect: half away from zero on the decimal digits, so that 1.25
// gives 1.3 and 2.675 gives 2.68.
std::string Decimals(double value, int decimals);
std::string UpToDecimals(double value, int decimals);
// 999, 1.5K, 2M, 3.2B: at most one decimal, or with `write` exactly one.
std::string Shortened(int64_t value, std::string (*write)(double, int) = UpToDecimals);

int64_t RoundToEven(double value); // halves to the even neighbour

} // namespace engine
