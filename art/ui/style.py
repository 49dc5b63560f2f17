"""The look that all drawn pictures share: colours, buttons, shape and type. Change a value here, run the scripts again."""

NIGHT = (0x0D1B2E, 0x152F66, 0x23538D)  # dark to light
CARD, EDGE = 0x1C3256, 0x2D6AA7
NEUTRAL, NEUTRAL_EDGE = 0x181819, 0x33393B
TEXT, TEXT_SECOND, TEXT_DIM = 0xF4F7FF, 0xB4D1FB, 0x999999
GOLD_TRIM, GOLD_SELECTED, GOLD_AMOUNT = 0xCB9F38, 0xF5BE00, 0xE4B300
GOLD_RIM = (0xFCE9A8, 0x8C6420, 0xE3B95A)  # light, dark, light across the rim

# Three stops from top to bottom.
BUTTONS = {
    "go": (0x7CBB32, 0x409306, 0x187501),
    "blue": (0x5CB2F5, 0x2A78D6, 0x1554B0),
    "warm": (0xFFC642, 0xFF8B00, 0xB93A00),
    "leave": (0xFF8A5C, 0xEE4B26, 0xA91E09),
    "dark": (0x3A3F47, 0x22262C, 0x121417),
}

BALLS = {
    0: 0xF6F1E4,
    1: 0xF5BD16,
    2: 0x1D3F9E,
    3: 0xD22B20,
    4: 0x5A2A86,
    5: 0xEF7B1A,
    6: 0x0B6B3A,
    7: 0x7A1A1C,
    8: 0x17191D,
}
SNOOKER = {
    "White": 0xF6F1E4,
    "Red": 0xB8141B,
    "Yellow": 0xF4C81E,
    "Green": 0x0A4F30,
    "Brown": 0x6E3B1C,
    "Blue": 0x1F57C8,
    "Pink": 0xEE8FA8,
    "Black": 0x17191D,
}

CONDENSED, BLACK = "Roboto Condensed", "Roboto Black"
