import { type Looks, looksOf } from "./looks";
import { type Colour, type Drawing, drawnPicture, type Line } from "./picture";

/** Half the width of each body part, in percent of the photo. */
export type Build = {
  shoulders: number;
  chest: number;
  waist: number;
  hips: number;
  arms: number;
  legs: number;
};

/** The motif of a demo photo. */
export type Motif = { personId: string } & (
  | { kind: "portrait" | "training" | "gym" }
  | { kind: "progress"; angle: "front" | "back" | "side_left"; build: Build }
);

type Point = readonly [x: number, y: number];

const INK: Colour = [52, 44, 48];
const LIPS: Colour = [176, 84, 80];

/** Darkens a colour if `share` is below 1, and lightens it above. */
const shaded = ([red, green, blue]: Colour, share: number): Colour => [
  Math.min(255, red * share),
  Math.min(255, green * share),
  Math.min(255, blue * share),
];

const line = (from: Point, to: Point, width: number, colour: Colour, endWidth = width): Line => ({
  from,
  to,
  width,
  endWidth,
  colour,
});
const dot = (at: Point, width: number, colour: Colour) => line(at, at, width, colour);

/** A line and its mirror image; x is the distance from the centre. */
const pair = (from: Point, to: Point, width: number, colour: Colour, endWidth = width): Line[] =>
  [-1, 1].map((side) =>
    line([50 + side * from[0], from[1]], [50 + side * to[0], to[1]], width, colour, endWidth),
  );

/** Scales a drawing around (50, 50) and moves its centre. */
const placed = (lines: readonly Line[], [x, y]: Point, scale: number): Line[] => {
  const moved = (point: Point): Point => [x + (point[0] - 50) * scale, y + (point[1] - 50) * scale];
  return lines.map(({ from, to, width, endWidth = width, colour }) =>
    line(moved(from), moved(to), width * scale, colour, endWidth * scale),
  );
};

/** The hair behind face and neck. */
function hairBehind({ hair, hairdo }: Looks): Line[] {
  if (hairdo === "long") return pair([11, 42], [13, 78], 13, hair, 9);
  if (hairdo === "bun") return [dot([50, 20], 9, hair)];
  return hairdo === "scarf" ? [line([50, 44], [50, 82], 25, hair, 24)] : [];
}

const CURLS: Point[] = [
  [-20, 42],
  [-17, 32],
  [-9, 25],
  [0, 23],
  [9, 25],
  [17, 32],
  [20, 42],
];

/** A head from the front, centred on (50, 50) and 40 high. */
function face(looks: Looks): Line[] {
  const { skin, hair, hairdo, beard, glasses } = looks;
  const shadow = shaded(skin, 0.86);
  const cap = hairdo === "bald" ? [] : [line([50, 43], [50, 46], 21, hair)];
  const curls = hairdo === "curls" ? CURLS.map(([x, y]) => dot([50 + x, y], 7.5, hair)) : [];
  const fringe =
    hairdo === "short"
      ? [line([37, 35], [60, 32], 5, hair, 6.5)]
      : [line([45, 31], [55, 31], 5, hair), ...pair([3, 32], [14, 39], 4.5, hair, 2.5)];
  return [
    ...cap,
    ...curls,
    ...(hairdo === "scarf" || hairdo === "long" ? [] : pair([18.5, 52], [18.5, 54], 3.6, shadow)),
    ...(beard ? [line([50, 54], [50, 60], 18.6, hair, 16)] : []),
    line([50, 47], [50, 57], 17.5, skin, 14.5),
    ...(beard ? [line([43, 66], [57, 66], 6.5, hair)] : []),
    ...(hairdo === "bald" || hairdo === "scarf" ? [] : fringe),
    ...(hairdo === "scarf" ? [line([37, 33], [63, 33], 4.5, hair)] : []),
    ...pair([10, 43.5], [5, 43], 0.9, shaded(hairdo === "scarf" ? INK : hair, 0.8)),
    ...(glasses
      ? [
          line([36, 50], [64, 50], 0.6, INK),
          ...pair([7.2, 50.3], [7.2, 50.3], 5.2, INK),
          ...pair([7.2, 50.3], [7.2, 50.3], 4.2, skin),
        ]
      : []),
    ...pair([7.2, 50], [7.2, 50.6], 1.7, INK),
    line([50, 52], [49, 57], 0.9, shadow),
    line([44.5, 62], [47.5, 64], 1, LIPS),
    line([47.5, 64], [52.5, 64], 1, LIPS),
    line([52.5, 64], [55.5, 62], 1, LIPS),
  ];
}

/** A profile photo: head and shoulders. */
function portrait(looks: Looks): Drawing {
  const { skin, shirt, wall } = looks;
  const lines = [
    dot([50, 46], 40, shaded(wall, 1.05)),
    ...placed(hairBehind(looks), [50, 45], 1),
    line([50, 60], [50, 80], 8, shaded(skin, 0.86)),
    ...pair([20, 94], [22, 112], 14, shirt, 18),
    line([34, 92], [66, 92], 11, shirt),
    looks.hairdo === "scarf"
      ? line([42, 76], [58, 76], 13, looks.hair)
      : line([50, 74], [50, 79], 8, shaded(skin, 0.92), 7),
    ...placed(face(looks), [50, 45], 1),
  ];
  return { wall, lines, size: { width: 300, height: 300 } };
}

const SHORTS: Colour = [58, 66, 84];

/** Front and back view, always in the same place, so that two photos can be compared. */
function standing(looks: Looks, build: Build, { isBack = false, hasSleeves = false }): Line[] {
  const { skin, hair, hairdo, shirt } = looks;
  const [arm, leg] = hasSleeves ? [shirt, SHORTS] : [skin, skin];
  const { shoulders, chest, waist, hips, arms, legs } = build;
  const backOfHead = [
    dot([50, 19.5], 7.2, hairdo === "bald" ? skin : hair),
    ...(hairdo === "long" ? [line([50, 22], [50, 38], 6.4, hair, 5)] : []),
    ...(hairdo === "bun" ? [dot([50, 11], 3, hair)] : []),
  ];
  return [
    ...(isBack ? [] : placed(hairBehind(looks), [50, 20], 0.34)),
    line([50, 26], [50, 34], 3.3, shaded(skin, 0.9)),
    ...pair([hips - 6.4, 74], [6.2, 97], legs, leg, legs * 0.68),
    ...pair([6.2, 97], [6.4, 118], legs * 0.7, leg, 2.4),
    ...pair([shoulders + 3.5, 71], [shoulders + 3.2, 73], 2.4, skin),
    ...pair([shoulders, 37], [shoulders + 3, 54], arms, arm, arms * 0.8),
    ...pair([shoulders + 3, 54], [shoulders + 3.5, 69], arms * 0.8, arm, 2),
    ...pair([4, 35], [shoulders, 37], 3.4, arm, arms),
    ...pair([chest - 6, 43], [waist - 5, 59], 6, shirt, 5),
    ...pair([waist - 5, 59], [hips - 6, 70], 5, shirt, 6),
    line([50, 43], [50, 70], 6, shirt),
    ...pair([6.5, 34.5], [chest - 4, 43], 1.9, shirt, 4),
    ...pair([hips - 6.2, 73], [hips - 6, 87], 6.6, SHORTS, legs + 0.9),
    line([50, 74], [50, 79], 5, SHORTS),
    line([52 - hips, 69], [48 + hips, 69], 2.2, SHORTS),
    ...(isBack ? backOfHead : placed(face(looks), [50, 20], 0.34)),
  ];
}

/** Side view, facing left. */
function inProfile(looks: Looks, { chest, waist, hips, arms, legs }: Build): Line[] {
  const { skin, hair, hairdo, shirt, beard } = looks;
  return [
    ...(hairdo === "long" ? [line([53, 20], [56, 37], 6, hair, 4)] : []),
    ...(hairdo === "bun" ? [dot([57, 12], 3.2, hair)] : []),
    line([51, 26], [51.5, 35], 3.2, shaded(skin, 0.9)),
    line([51, 74], [49.5, 97], legs + 0.6, skin, legs * 0.7),
    line([49.5, 97], [52, 118], legs * 0.72, skin, 2.4),
    line([51, 41], [50.5, 59], chest * 0.58, shirt, waist * 0.62),
    line([50.5, 59], [51.5, 71], waist * 0.62, shirt, hips * 0.6),
    line([51.5, 73], [50.5, 87], hips * 0.62, SHORTS, legs + 1.4),
    line([51.5, 39], [53, 54], arms + 0.4, skin, arms * 0.8),
    line([53, 54], [50, 68], arms * 0.8, skin, 2),
    line([50, 70], [49.6, 72], 2.3, skin),
    dot([51.3, 18.6], 7.4, hairdo === "bald" ? skin : hair),
    line([48.4, 19.5], [48.2, 23.5], 5.4, skin, 4.2),
    ...(beard ? [line([51.5, 22.5], [46.2, 26], 1.6, hair, 2.4)] : []),
    line([43.4, 20.5], [42.4, 22.4], 0.9, skin, 1.1),
    dot([45.6, 19.6], 0.65, INK),
    line([44.4, 24.6], [46, 24.8], 0.4, LIPS),
    dot([52, 21], 1.4, shaded(skin, 0.9)),
  ];
}

/** A progress photo, from the head to below the knees. */
function wholeBody(person: readonly Line[], wall: Colour): Drawing {
  const light = line([50, 56], [50, 140], 38, shaded(wall, 1.05));
  return { wall, lines: [light, ...placed(person, [50, 56], 1.24)], size: { width: 300, height: 400 } };
}

const FIT: Build = { shoulders: 12.5, chest: 12, waist: 10, hips: 11, arms: 3.3, legs: 5.3 };
const IRON: Colour = [72, 80, 96];

/** With a dumbbell in each hand. */
const training = (looks: Looks): Line[] => [
  ...standing(looks, FIT, { hasSleeves: true }),
  ...pair([FIT.shoulders - 0.5, 74], [FIT.shoulders + 7, 74], 1, IRON),
  ...pair([FIT.shoulders - 1.5, 74], [FIT.shoulders - 1, 74], 3.4, IRON),
  ...pair([FIT.shoulders + 7.5, 74], [FIT.shoulders + 8, 74], 3.4, IRON),
];

/** A gym: dumbbells on two shelves. */
function gym({ wall }: Looks): Drawing {
  const shelf = (y: number, size: number) => [
    line([8, y + size + 2], [92, y + size + 2], 1.4, [150, 116, 84]),
    ...[19, 40, 61, 82].flatMap((x, place) => {
      const radius = size - place * 0.8;
      return [
        line([x - 6, y + size - radius], [x + 6, y + size - radius], 1, [170, 178, 190]),
        ...[-6, 6].map((side) => dot([x + side, y + size - radius], radius * 0.8, IRON)),
      ];
    }),
  ];
  const lines = [line([0, 96], [100, 96], 9, shaded(wall, 0.82)), ...shelf(26, 6), ...shelf(56, 7)];
  return { wall, lines, size: { width: 300, height: 300 } };
}

const drawn = new Map<string, Buffer>();

/** Draws a demo photo. Cached, because tests fetch some of them a thousand times. */
export function pictureOf(motif: Motif): Buffer {
  const key = JSON.stringify(motif);
  const picture = drawn.get(key) ?? drawnPicture(drawingOf(motif));
  drawn.set(key, picture);
  return picture;
}

function drawingOf(motif: Motif): Drawing {
  const looks = looksOf(motif.personId);
  if (motif.kind === "progress") {
    const { angle, build } = motif;
    const isBack = angle === "back";
    const person = angle === "side_left" ? inProfile(looks, build) : standing(looks, build, { isBack });
    return wholeBody(person, [222, 218, 210]);
  }
  if (motif.kind === "training") return wholeBody(training(looks), looks.wall);
  return motif.kind === "gym" ? gym(looks) : portrait(looks);
}
