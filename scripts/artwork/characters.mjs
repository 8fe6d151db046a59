// The mascot in its poses and the two people of the first steps: one build, posed and dressed.
// A picture is 200 by 250, the feet on its lower edge.
import { tsImport } from "tsx/esm/api";

const mark = await tsImport("../../src/ui/artwork/mark.ts", import.meta.url);

const SLATE = "#4B5A6D";
const SLATE_DARK = "#3A4656";
const AMBER = "#FFBE3D";
const WHITE = "#F4F6F9";

const stroke = (d, color, width) =>
  `<path fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" d="${d}"/>`;
const fill = (d, color) => `<path fill="${color}" d="${d}"/>`;
const dot = (x, y, r, color) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${color}"/>`;

/** The mark as a face. A wink closes the eye on the right, as the moving mark does. */
const face = ({ y, size, color, grin = mark.MARK_STROKE_WIDTH, wink = false }) => {
  const at = ([px, py]) => [100 + (px - 50) * size, y + (py - 50) * size];
  const r = mark.MARK_DOT_RADIUS * size * (grin < mark.MARK_STROKE_WIDTH ? 0.9 : 1);
  const [left, right] = [at(mark.MARK_LEFT_EYE), at(mark.MARK_RIGHT_EYE)];
  const closed = `M${right[0] - r * 1.3} ${right[1] + 1}Q${right[0]} ${right[1] - r} ${right[0] + r * 1.3} ${right[1] + 1}`;
  return (
    dot(...left, r, color) +
    (wink ? stroke(closed, color, r * 0.9) : dot(...right, r, color)) +
    stroke(mark.markPath(mark.MARK_GRIN_POINTS.map(at)), color, grin * size)
  );
};

// Arms on the left as lines from shoulder to wrist, with the hand and the way its thumb points.
const ARMS = {
  down: { path: "M80 149C64 154 56 167 54 183", hand: [53, 189], thumb: [64, 193] },
  up: { path: "M80 150C58 150 37 138 29 113", hand: [27, 106], thumb: [39, 97] },
  flexed: { path: "M80 153C66 157 50 157 36 154C32 143 33 132 38 122", hand: [40, 116], thumb: [45, 110] },
  hip: { path: "M80 149C60 150 46 159 43 168C47 176 57 180 70 180", hand: [73, 181] },
};

const onTheRight = (drawing) => `<g transform="matrix(-1 0 0 1 200 0)">${drawing}</g>`;

const arm = (pose, { skin, sleeve, width = 17 }) => {
  const { path, hand, thumb } = ARMS[pose];
  const [shoulder, toElbow] = path.match(/[\d.]+ [\d.]+/g);
  return (
    stroke(path, skin, width) +
    (pose === "flexed" ? fill("M70 154C68 138 47 136 42 152z", skin) : "") +
    (thumb ? stroke(`M${hand.join(" ")}L${thumb.join(" ")}`, skin, width * 0.42) : "") +
    dot(...hand, width * 0.68, skin) +
    (sleeve ? stroke(`M${shoulder}L${toElbow}`, sleeve, width + 5) : "")
  );
};

const shoe = (x, y, color) =>
  fill(`M${x - 19} ${y + 8}c-1-9 6-14 13-16h14c3 4 3 11 2 16z`, color) +
  fill(`M${x - 20} ${y + 7}h31c1.5 0 1.5 6-1 6h-27c-3 0-4-4-3-6z`, WHITE);

const leg = ({ skin, shoes, width = 17 }, jump) =>
  jump
    ? stroke("M86 192C80 202 76 212 75 222", skin, width) + shoe(75, 228, shoes)
    : stroke("M85 192V228", skin, width) + shoe(85, 234, shoes);

const SHORTS =
  fill(
    "M74 175H126C127.5 175 128.5 176 128.700 177.5L131.5 203C131.700 205 130.5 206 129 206H106.5C105 206 104 205.300 103.5 204L100 194L96.5 204C96 205.300 95 206 93.5 206H71C69.5 206 68.300 205 68.5 203L71.300 177.5C71.5 176 72.5 175 74 175z",
    SLATE,
  ) +
  fill(
    "M71.300 177.5C71.5 176 72.5 175 74 175H126C127.5 175 128.5 176 128.700 177.5L129 181H71z",
    SLATE_DARK,
  );

const SHADOW = '<ellipse cx="100" cy="245" rx="48" ry="4.5" fill="#8E96A0" fill-opacity=".35"/>';

const RED = "#D83036";
const RED_DARK = "#B9262C";

const mascot = ({ left, right, jump = false, wink = false, extra = "" }) => {
  const limbs = { skin: RED_DARK, shoes: AMBER };
  const body =
    leg(limbs, jump) +
    onTheRight(leg(limbs, jump)) +
    arm(left, limbs) +
    onTheRight(arm(right, limbs)) +
    fill("M71 152C71 138 82 128 100 128S129 138 129 152L126 182H74z", RED_DARK) +
    SHORTS +
    dot(100, 78, 58, RED) +
    fill("M58 37.5C80 29 120 29 142 37.5L149.5 48C122 38.5 78 38.5 50.5 48z", AMBER) +
    stroke("M50.5 78C50.5 72 51.5 67 53.5 62", "#F07A7E", 5) +
    face({ y: 87, size: 0.8, color: "#fff", wink });
  return `<svg viewBox="0 0 200 250">${SHADOW}${jump ? `<g transform="translate(0 -10)">${body}</g>` : body}${extra}</svg>`;
};

const HAIR = "#5A3A29";
const HAIR_LIGHT = "#7A5340";

const MAN = {
  skin: "#E3A57C",
  skinDark: "#CC8960",
  cheek: "#E59675",
  top: "#3A86D0",
  sleeve: "#2F72B5",
  build: "M69 153C69 139 80 131 100 131S131 139 131 153L127 182H73z",
  arms: ["down", "down"],
  behind: "",
  hair:
    fill(
      "M53 84C45 48 62 25 96 24C108 17 126 21 132 30C149 38 153 60 147 84C144 76 142 69 137 62C118 64 92 60 78 50C72 60 57 66 53 84z",
      HAIR,
    ) + stroke("M86 36C96 31 110 31 120 36", HAIR_LIGHT, 4),
  brows: 4.5,
};

const WOMAN = {
  skin: "#EDB48C",
  skinDark: "#D6966C",
  cheek: "#ECA083",
  top: "#D83036",
  build:
    "M76 150C77 138 84 132 88 131C92 139 108 139 112 131C116 132 123 138 124 150C124 160 120 164 121 170L126 182H74L79 170C80 164 76 160 76 150z",
  long: true,
  arms: ["down", "hip"],
  behind:
    fill(
      "M128 38C146 20 178 30 178 62C178 84 168 92 174 112C154 110 148 92 151 74C153 60 148 50 134 52z",
      HAIR,
    ) + stroke("M160 48C167 58 163 72 162 84", HAIR_LIGHT, 4),
  hair:
    fill(
      "M53 88C44 50 64 25 100 25S156 50 147 88C146 72 136 58 117 47C106 60 80 66 64 64C57 70 54 78 53 88z",
      HAIR,
    ) +
    fill("M131 33C136 30 144 37 146 43C142 48 136 49 132 46C129 42 128 36 131 33z", AMBER) +
    stroke("M76 40C84 34 94 32 103 33", HAIR_LIGHT, 4),
  brows: 3.2,
};

const person = ({ skin, skinDark, cheek, top, sleeve, build, long, arms, behind, hair, brows }) => {
  const limbs = { skin, sleeve, shoes: AMBER, width: 16 };
  const legs = leg({ ...limbs, skin: long ? SLATE : skin });
  return `<svg viewBox="0 0 200 250">${
    SHADOW +
    behind +
    legs +
    onTheRight(legs) +
    arm(arms[0], limbs) +
    onTheRight(arm(arms[1], limbs)) +
    stroke("M100 120V136", skinDark, 22) +
    fill(build, top) +
    (long ? fill("M75 180H125C129 190 126 200 123.5 208H76.5C74 200 71 190 75 180z", SLATE) : SHORTS) +
    dot(55, 86, 8.5, skinDark) +
    dot(145, 86, 8.5, skinDark) +
    `<ellipse cx="100" cy="80" rx="46" ry="49" fill="${skin}"/>` +
    hair +
    dot(70, 100, 6.5, cheek) +
    dot(130, 100, 6.5, cheek) +
    stroke("M80 71C84 68 89 68 92 70M108 70C111 68 116 68 120 71", HAIR, brows) +
    face({ y: 97, size: 0.62, color: "#43291E", grin: 7.5 })
  }</svg>`;
};

const confetti = [
  [12, 62, AMBER, 20],
  [34, 34, "#3A86D0", -25],
  [60, 8, "#2E9C6A", 40],
  [140, 6, AMBER, -30],
  [168, 34, RED, 15],
  [188, 64, "#2E9C6A", -20],
]
  .map(([x, y, color, turn]) => {
    const place = `rotate(${turn} ${x} ${y})`;
    return `<rect x="${x - 5}" y="${y - 3}" width="10" height="6" rx="2" fill="${color}" transform="${place}"/>`;
  })
  .join("");

const greeting = stroke("M180 87C185 89 188 93 189 98M184 77C191 80 196 86 197.5 93", AMBER, 4.5);

export const CHARACTERS = {
  "/onboarding/gender-female.svg": person(WOMAN),
  "/onboarding/gender-male.svg": person(MAN),
  "/onboarding/mascot-stand.svg": mascot({ left: "down", right: "hip" }),
  "/onboarding/mascot-wave.svg": mascot({ left: "down", right: "up", extra: greeting }),
  "/onboarding/mascot-cheer.svg": mascot({ left: "up", right: "up", jump: true, extra: confetti }),
  "/onboarding/mascot-flex.svg": mascot({ left: "flexed", right: "flexed", wink: true }),
};
