"""The eight venues: one cloth, one wood, one lamp and one accent each. Nothing else tells their tables apart.

cloth and wood are surface colours under white light, cooler and darker than they look in the room, since the lamps
are warm and bright. wood runs from the dark rings to the light wood between them."""

VENUES = {
    "Pair_01_02": dict(
        venue="cornerPub",
        cloth="#257E56",
        wood=("#220E07", "#8C4F2E"),
        ring=5.0,
        metal="#C9973B",
        sight="round",
        lamps=dict(kind="discs", places=[(-320, 0), (0, 0), (320, 0)], height=400, colour="#FFE3BE"),
    ),
    "Pair_03_04": dict(
        venue="railAndChalkBar",
        cloth="#1B706C",
        wood=("#4A2C14", "#B98A55"),
        ring=9.0,
        metal="#B9B2A6",
        sight="round",
        lamps=dict(kind="discs", places=[(-320, 0), (0, 0), (320, 0)], height=400, colour="#FFE6C4"),
    ),
    "Pair_05_06": dict(
        venue="oldTownPoolHall",
        cloth="#3A70AE",
        wood=("#140A07", "#5E3B2C"),
        ring=5.0,
        metal="#C9A45B",
        sight="diamond",
        lamps=dict(kind="discs", places=[(-320, 0), (0, 0), (320, 0)], height=400, colour="#EEF3FF"),
    ),
    "Pair_07_08": dict(
        venue="harbourSkyloft",
        cloth="#45697F",
        wood=("#101318", "#464D57"),
        ring=4.0,
        metal="#B8C6CF",
        sight="bar",
        lamps=dict(kind="box", places=[(0, 0)], size=(1020, 70), height=430, colour="#E4F2FF"),
    ),
    "Pair_09_10": dict(
        venue="villaBilliard",
        cloth="#6F9279",
        wood=("#34160B", "#A2603C"),
        ring=7.0,
        metal="#D2A957",
        sight="diamond",
        lamps=dict(kind="discs", places=[(-320, 0), (0, 0), (320, 0)], height=430, colour="#FFEFD8"),
    ),
    "Pair_11_12": dict(
        venue="nineBallHall",
        cloth="#237DB2",
        wood=("#0C0C10", "#34343E"),
        ring=4.0,
        metal="#D8DCE4",
        sight="diamond",
        lamps=dict(kind="box", places=[(0, 0)], size=(1020, 260), height=470, colour="#F4F7FF"),
    ),
    "Pair_13_14": dict(
        venue="dezirAdivov",
        cloth="#7E6A50",
        wood=("#2E0F08", "#95502C"),
        ring=6.0,
        metal="#D8A63A",
        sight="diamond",
        lamps=dict(kind="ring", places=[(0, 0)], height=470, power=1.45, colour="#FFF0DA"),
    ),
    "Pair_15_16": dict(
        venue="crownSnookerClub",
        cloth="#258455",
        wood=("#27120A", "#85502F"),
        ring=6.5,
        metal="#D0A038",
        sight=None,
        lamps=dict(kind="box", places=[(0, 0)], size=(1020, 150), height=430, colour="#FFEBC8"),
    ),
}

# Tables of the cups; they are played on in the rooms named here.
CUPS = {
    "Carom": dict(
        venue="villaBilliard",
        cloth="#2A629A",
        wood=("#260E07", "#9A5230"),
        ring=6.0,
        metal="#D2A957",
        sight="diamond",
        # Without pockets the cushions are all that frames the bed: they stand out more than elsewhere.
        lamps=dict(kind="discs", places=[(-320, 0), (0, 0), (320, 0)], height=430, colour="#FFEFD8", power=1.42),
        strips=(22, 15),
        foot=(0.46, 0.30),
        rail=(1.16, 0.42, 0.80),
    ),
    "MiniSnooker": dict(
        venue="crownSnookerClub",
        cloth="#26785E",
        wood=("#1B0D08", "#6B3F28"),
        ring=6.0,
        metal="#D0A038",
        sight=None,
        lamps=dict(kind="box", places=[(0, 0)], size=(1020, 150), height=430, colour="#FFEBC8"),
    ),
}

# A table that authors may try on level 11. It has the shape of the 9-ball hall's.
TRIAL = {
    "Level_17": dict(
        shape="Pair_11_12",
        venue="nineBallHall",
        cloth="#7C2F45",
        wood=("#1C0F0A", "#7A5236"),
        ring=5.0,
        metal="#D8C08A",
        sight="bar",
        lamps=dict(kind="box", places=[(0, 0)], size=(1020, 260), height=470, colour="#FFF0DE"),
    ),
}


def seed(name):
    """Each table has its own trees and threads, the same in every picture."""
    return 1000 * (1 + [*VENUES, *CUPS, *TRIAL].index(name))
