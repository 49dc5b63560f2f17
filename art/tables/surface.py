"""Builds a table as pictures: height, colour and gloss of every point, seen from above."""

import numpy as np

import shape
from fields import linear, mix, noise, step
from wood import board

WOOD_RISE = 10  # of the wood over the cushions' tops


class Surface:
    """What lies at each sample. Lengths and heights in source pixels."""

    def __init__(self, table, look, scale, seed):
        self.table, self.look, self.scale, self.seed = table, look, scale, seed
        self.x, self.y = shape.grid(scale)
        self.size = (self.y.size, self.x.size)
        self.ball = table["ballRadius"]
        self.cushion = self.ball + 10  # from the nose to the wood
        self.margin = table["top"] - 5  # from the nose to the wood's outer edge
        self.collar = 4 + 0.42 * self.ball  # width of the leather round a hole
        self.brass = 3.0 if self.ball > 14 else 2.4
        self._regions()
        self._heights()
        self._colours()

    def _box(self, grow, radius=0.0):
        t = self.table
        return shape.box_distance(
            self.x, self.y, t["left"] - grow, t["top"] - grow, t["right"] + grow, t["bottom"] + grow, radius
        )

    def _regions(self):
        nose = shape.polygon_distance(shape.play_line(self.table), min(2, self.scale))
        self.nose = shape.upsample(nose, self.scale)  # distance from the cushion's edge, negative over the bed
        self.wood_edge = self._box(self.cushion)  # negative inside the wood's opening
        self.outer = self._box(self.margin, 24 + 0.6 * self.ball)
        hole = np.full(self.size, 1e9, np.float32)
        self.hole_x, self.hole_y = np.zeros(self.size, np.float32), np.zeros(self.size, np.float32)
        self.hole_radius = np.ones(self.size, np.float32)
        for pocket in self.table["pockets"]:
            dx, dy = self.x - pocket["capture"][0], self.y - pocket["capture"][1]
            distance = np.hypot(dx, dy) - pocket["holeRadius"]
            near = distance < hole
            hole = np.where(near, distance, hole)
            self.hole_x, self.hole_y = np.where(near, dx, self.hole_x), np.where(near, dy, self.hole_y)
            self.hole_radius = np.where(near, pocket["holeRadius"], self.hole_radius)
        self.rim = hole  # distance from the nearest hole's edge, negative inside it
        self.is_hole = hole < 0
        opening = (self.wood_edge < 0) & ~self.is_hole
        self.is_bed = opening & (self.nose < 0)
        self.is_cushion = opening & ~self.is_bed
        beyond = ~opening & ~self.is_hole & (self.outer < 0)
        self.is_collar = beyond & (hole < self.collar)
        self.is_brass = beyond & ~self.is_collar & (hole < self.collar + self.brass)
        self.is_wood = beyond & ~self.is_collar & ~self.is_brass

    def _heights(self):
        nose_height = 1.34 * self.ball
        along = np.clip(self.nose / np.maximum(self.nose - self.wood_edge, 1e-3), 0, 1)
        rounding = np.clip(self.nose / 4, 0, 1)
        cushion = nose_height - 4 * (1 - np.sqrt(1 - (1 - rounding) ** 2)) + 9.5 * along
        bed = -6 * np.clip(1 - self.rim / 4, 0, 1) ** 2
        # Wood: crowned along its middle, falling away in a quarter round at the outer edge.
        top = nose_height + 9.5 + WOOD_RISE
        width = self.margin - self.cushion
        across = np.clip(self.wood_edge / width, 0, 1)
        inside = np.clip(-self.outer, 0, None)
        fall = 12.0
        edge = np.clip(1 - inside / fall, 0, 1)
        groove = np.clip(1 - self.wood_edge / 2.2, 0, 1)
        wood = (
            top
            + 1.4 * (1 - (2 * across - 1) ** 2)
            - fall * (1 - np.sqrt(1 - edge**2))
            - 2.2 * (1 - np.sqrt(1 - groove**2))
        )
        leather_at = np.clip(self.rim / self.collar, 0, 1)
        leather = top - 3 + 0.45 * self.collar * np.sqrt(np.clip(1 - (2 * leather_at - 0.8) ** 2 / 1.44, 0, 1))
        brass_at = np.clip((self.rim - self.collar) / self.brass, 0, 1)
        brass = top - 0.5 + 0.5 * self.brass * np.sqrt(np.clip(1 - (2 * brass_at - 1) ** 2, 0, 1))
        wall = -14 * np.ones(self.size, np.float32)
        self.height = np.select(
            [self.is_bed, self.is_cushion, self.is_wood, self.is_collar, self.is_brass],
            [bed, cushion, wood, leather, brass],
            wall,
        ).astype(np.float32)

    def _grain(self):
        """Boards along the four rails, joined in mitres at the corners."""
        t, s = self.table, self.scale
        ring = self.look["ring"]
        tone, pores = np.zeros(self.size, np.float32), np.zeros(self.size, np.float32)
        reach = int((self.margin + 2) * s)
        edges = dict(
            top=t["top"] - self.margin,
            bottom=t["bottom"] + self.margin,
            left=t["left"] - self.margin,
            right=t["right"] + self.margin,
        )
        from_top, from_bottom = self.y - edges["top"], edges["bottom"] - self.y
        from_left, from_right = self.x - edges["left"], edges["right"] - self.x
        upright = np.minimum(from_left, from_right) < np.minimum(from_top, from_bottom)
        for k, side in enumerate(("top", "bottom", "left", "right")):
            lying = side in ("top", "bottom")
            length = shape.WIDTH if lying else shape.HEIGHT
            t_board, p_board = board(length, reach / s, s, self.seed + 40 * k, ring)
            start = int(edges[side] * s) if side in ("top", "left") else int(edges[side] * s) - t_board.shape[0]
            start = max(0, start)
            if lying:
                part = (slice(start, start + t_board.shape[0]), slice(None))
            else:
                part = (slice(None), slice(start, start + t_board.shape[0]))
                t_board, p_board = t_board.T, p_board.T
            room = tone[part].shape
            mask = upright[part] != lying
            tone[part] = np.where(mask, t_board[: room[0], : room[1]], tone[part])
            pores[part] = np.where(mask, p_board[: room[0], : room[1]], pores[part])
        seam = np.abs(np.minimum(from_left, from_right) - np.minimum(from_top, from_bottom))
        return tone, pores, seam

    def _cloth(self):
        """Nap: fine fibres brushed along the table, and broad patches where the hand brushed otherwise."""
        s, n = self.scale, self.seed
        fibre = 0.6 * noise(self.size, 3.2 * s, 0.8 * s, n + 1) + 0.5 * noise(self.size, 0.6 * s, 0.6 * s, n + 2)
        fibre += 0.55 * noise(self.size, 7 * s, 2.2 * s, n + 3)
        broad = noise(self.size, 60 * s, 26 * s, n + 4) + noise(self.size, 240 * s, 130 * s, n + 5)
        return 1 + 0.042 * fibre + 0.016 * broad

    def _marks(self):
        """Spots where the break is set up; on the snooker table the baulk line and the D as well."""
        t, marks = self.table, np.zeros(self.size, np.float32)
        dot = lambda p, radius: step(radius + 0.4, radius - 0.4, np.hypot(self.x - p[0], self.y - p[1]))
        if "spots" not in t:
            return np.maximum(dot(t["headSpot"], 2.3), dot(t["footSpot"], 2.3)) * 0.85
        for spot in t["spots"].values():
            marks = np.maximum(marks, dot(spot, 1.6))
        x, y = t["spots"]["brown"]
        bend = abs(t["spots"]["yellow"][1] - y)
        line = step(1.1, 0.5, np.abs(self.x - x) + np.zeros_like(self.y))
        half = step(1.1, 0.5, np.abs(np.hypot(self.x - x, self.y - y) - bend)) * (self.x < x)
        return np.maximum(marks * 0.9, np.maximum(line, half) * 0.62)

    def _colours(self):
        s = self.scale
        cloth = linear(self.look["cloth"]) * self._cloth()[..., None]
        bed = mix(cloth, linear("#F2E6C4") * 0.8, self._marks()[..., None])
        # From straight above cushions and bed are one green: these lines are what keeps them apart.
        nose_line = np.exp(-(((self.nose - 1.9) / 1.1) ** 2))
        seam = np.exp(-np.clip(-self.wood_edge, 0, None) / 1.3)
        plain, bright, dim = self.look.get("rail", (1.06, 0.24, 0.75))
        rail_cloth = cloth * (plain + bright * nose_line - dim * seam)[..., None]

        dark, light = (linear(c) for c in self.look["wood"])
        tone, pores, mitre = self._grain()
        t = np.clip(0.5 + 0.34 * tone, 0, 1.25)[..., None]
        wood = mix(dark, light, t) * (1 - 0.5 * pores)[..., None]
        wood = wood * (1 - 0.6 * np.exp(-((mitre / 0.7) ** 2)))[..., None]
        wood = wood * (1 - 0.75 * np.exp(-np.clip(self.wood_edge, 0, None) / 1.4))[..., None]

        metal = linear(self.look["metal"])
        inset = 0.24 * (self.margin - self.cushion)
        inlay = np.abs(self._box(self.margin - inset, 24 + 0.6 * self.ball - 0.6 * inset)) < 0.75
        self.is_inlay = self.is_wood & inlay & (self.rim > self.collar + self.brass + 2.5)
        pearl, sight_rim = self._sights()
        leather = np.full(self.size, 0.020, np.float32) * (1 + 0.12 * noise(self.size, 0.8 * s, 0.8 * s, self.seed + 8))
        leather = leather[..., None] * np.array([1.25, 1.0, 0.82], np.float32)
        stitch = self._stitches()
        leather = mix(leather, linear("#B98B4A") * 0.55, stitch[..., None])

        self.colour = np.zeros(self.size + (3,), np.float32)
        for mask, colour in (
            (self.is_bed, bed),
            (self.is_cushion, rail_cloth),
            (self.is_wood, wood),
            (self.is_collar, leather),
        ):
            self.colour[mask] = colour[mask]
        self.is_metal = self.is_brass | self.is_inlay | sight_rim
        self.colour[self.is_metal] = metal
        self.brass_at = np.clip((self.rim - self.collar) / self.brass, 0, 1)
        shimmer = 0.80 + 0.10 * noise(self.size, 2.5 * s, 2.5 * s, self.seed + 9)
        self.colour[pearl] = (shimmer[..., None] * np.array([0.86, 0.80, 0.68], np.float32))[pearl]
        self.is_pearl = pearl

    def _stitches(self):
        at = (self.rim - 0.70 * self.collar) / 0.8
        around = np.arctan2(self.hole_y, self.hole_x) * (self.hole_radius + 0.7 * self.collar)
        dash = step(0.25, 0.4, np.abs((around / 5.2) % 1 - 0.5) * 2)
        return np.exp(-(at**2)) * dash * self.is_collar

    def _sights(self):
        """Marks on the wood at every eighth of the length and quarter of the width, as players aim by them."""
        t, kind = self.table, self.look["sight"]
        pearl, rim = np.zeros(self.size, bool), np.zeros(self.size, bool)
        if not kind:
            return pearl, rim
        wood = self.margin - self.cushion
        out, large = self.cushion + 0.40 * wood, 0.6 + 0.4 * min(1, wood / 69)
        length, width = t["right"] - t["left"], t["bottom"] - t["top"]
        places = [
            (t["left"] + length * k / 8, y, 0) for k in (1, 2, 3, 5, 6, 7) for y in (t["top"] - out, t["bottom"] + out)
        ]
        places += [(x, t["top"] + width * k / 4, 1) for k in (1, 2, 3) for x in (t["left"] - out, t["right"] + out)]
        for cx, cy, turned in places:
            dx, dy = self.x - cx, self.y - cy
            if turned:
                dx, dy = dy, dx
            if kind == "round":
                distance = np.hypot(dx, dy) - 4.6 * large
            elif kind == "diamond":
                distance = (np.abs(dx) / 5.0 + np.abs(dy) / 8.6 - large) * 4.3
            else:
                distance = np.maximum(np.abs(dx) - 1.6, np.abs(dy) - 8.5 * large)
            pearl |= distance < 0
            rim |= (distance >= 0) & (distance < 1.1)
        return pearl & self.is_wood, rim & self.is_wood
