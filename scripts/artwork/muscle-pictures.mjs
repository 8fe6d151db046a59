// Close-ups of the figure with some muscles lit, for filters and covers.
import { cutToCircle } from "./figure/clip.mjs";
import { relative } from "./figure/curve.mjs";
import { CLOSE_UP_VIEWS, FIGURE } from "./figure.mjs";

const LIT = "#D83036";
const BODY = "#C6CBD1";
const RESTING = "#A9B0B9";
const GROUND = '<circle cx="50" cy="50" r="50" fill="#8E96A0" fill-opacity=".2"/>';
const SIZE = 100;

const BACK_MUSCLES = ["trapezius", "infraspinatus", "lats", "erectors"];

const CLOSE_UPS = {
  abs: { view: "front", lit: ["abs"], x: 201, y: 275, r: 84 },
  biceps: { view: "front", lit: ["biceps"], x: 274, y: 212, r: 80 },
  calves: { view: "lowerLegs", lit: ["calves", "soleus"], x: 201, y: 624, r: 92 },
  chip_back: { view: "back", lit: BACK_MUSCLES, x: 201, y: 214, r: 122 },
  chip_chest: { view: "front", lit: ["pectoralis"], x: 201, y: 178, r: 104 },
  chip_shoulders: { view: "front", lit: ["deltoid"], x: 201, y: 164, r: 118 },
  chip_triceps: { view: "back", lit: ["triceps"], x: 276, y: 214, r: 80 },
  forearms: { view: "front", lit: ["forearm"], x: 306, y: 304, r: 92 },
  hamstrings: { view: "back", lit: ["hamstrings"], x: 201, y: 462, r: 100 },
  hips: { view: "back", lit: ["glutes"], x: 201, y: 356, r: 92 },
  neck: { view: "front", lit: ["scm", "trapezius"], x: 201, y: 100, r: 82 },
  quadriceps: { view: "front", lit: ["quadriceps"], x: 201, y: 438, r: 104 },
};

const closeUp = ({ view, lit, ...circle }) => {
  const { body, muscles } = CLOSE_UP_VIEWS[view];
  const cut = (paths) =>
    paths
      .flatMap(({ d }) => d.match(/M[^M]+/g))
      .map((path) => cutToCircle(path, { ...circle, size: SIZE }))
      .filter(Boolean)
      .map((path) => relative(path))
      .join("");
  const isLit = ({ muscle }) => lit.includes(muscle);
  return `<svg viewBox="0 0 ${SIZE} ${SIZE}">${GROUND}<path fill="${BODY}" d="${cut([{ d: body }])}"/><path fill="${RESTING}" d="${cut(muscles.filter((piece) => !isLit(piece)))}"/><path fill="${LIT}" d="${cut(muscles.filter(isLit))}"/></svg>`;
};

const wholeBody = () => {
  const { body, muscles } = FIGURE.front;
  // Whole units are fine enough: this one is never shown larger than it is drawn.
  const coarse = (path) => relative(path, 1);
  return `<svg viewBox="0 0 402 729"><path fill="${BODY}" d="${coarse(body)}"/><path fill="${LIT}" d="${muscles.map(({ d }) => coarse(d)).join("")}"/></svg>`;
};

export const MUSCLE_PICTURES = {
  ...Object.fromEntries(
    Object.entries(CLOSE_UPS).map(([name, look]) => [`/exercises/filter/${name}.svg`, closeUp(look)]),
  ),
  "/musculature/front.svg": wholeBody(),
};
