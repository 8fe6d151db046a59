// The muscle figure, both views, out of its halves.
import { BACK } from "./figure/back.mjs";
import { BACK_OUTLINE, FRONT_OUTLINE } from "./figure/body.mjs";
import { closedPath, grown, mirrored, points, relative } from "./figure/curve.mjs";
import { FRONT } from "./figure/front.mjs";
import { writeModule } from "./lib.mjs";

const MIDDLE = 201;

/** The muscles' outlines have gaps, and are grown by this much to close them: the screen draws the seams. */
const CLOSER = 0.7;

const grownPoints = (text) => grown(points(text), CLOSER);

/** Body first, then each muscle and its mirror image. `muscle` is the name that only the scripts use. */
const view = (outline, muscles) => {
  const path = (list) => closedPath(list, { x: MIDDLE });
  return {
    body: path([...outline, ...mirrored(outline).reverse().slice(1, -1)]),
    muscles: muscles.flatMap(([muscle, group, text]) => {
      const half = grownPoints(text);
      return [half, mirrored(half)].map((list) => ({ muscle, group, d: path(list) }));
    }),
  };
};

export const FIGURE = { front: view(FRONT_OUTLINE, FRONT), back: view(BACK_OUTLINE, BACK) };

/** Both lower legs from behind, standing together: in a close-up they would be too far apart. */
const lowerLegs = () => {
  const outline = BACK_OUTLINE.filter(({ y }) => y > 470);
  const step = 34;
  const both = (list) =>
    closedPath(list, { x: MIDDLE - step }) + closedPath(mirrored(list), { x: MIDDLE + step });
  return {
    body: both(outline),
    muscles: BACK.filter(([, group]) => group === "lower legs").map(([muscle, group, text]) => ({
      muscle,
      group,
      d: both(grownPoints(text)),
    })),
  };
};

export const CLOSE_UP_VIEWS = { ...FIGURE, lowerLegs: lowerLegs() };

const records = ({ body, muscles }) => [
  { d: relative(body), fill: "silhouette", stroke: "silhouette", strokeWidth: 1.5, fillRule: null },
  ...muscles.map(({ d, group }) => ({
    d: relative(d),
    fill: "muscle",
    stroke: null,
    strokeWidth: null,
    fillRule: null,
    group,
  })),
];

export const writeFigure = () =>
  writeModule(
    "src/ui/artwork/musculature-shapes.ts",
    `// Written by scripts/artwork/build.mjs.

export type MuscleGroup = ${[...new Set([...FRONT, ...BACK].map(([, group]) => JSON.stringify(group)))].join(" | ")};

/** A piece of the figure in a space 402 wide and 729 high. Muscles lie on the body and name their group. */
export type MusculatureShape = {
  readonly d: string;
  readonly fill: "silhouette" | "muscle";
  readonly stroke: "silhouette" | null;
  readonly strokeWidth: number | null;
  readonly fillRule: "evenodd" | "nonzero" | null;
  readonly group?: MuscleGroup;
};

export const MUSCULATURE_SHAPES: Readonly<Record<"front" | "back", readonly MusculatureShape[]>> = ${JSON.stringify(
      {
        front: records(FIGURE.front),
        back: records(FIGURE.back),
      },
    )};
`,
  );
