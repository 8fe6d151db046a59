// Draws app icon, adaptive icon, favicon and the pictures of the native splash from the mark:
// `node scripts/artwork/app-icons.mjs`.
import { tsImport } from "tsx/esm/api";
import { writeAsset } from "./lib.mjs";
import { withRenderer } from "./render.mjs";

const mark = await tsImport("../../src/ui/artwork/mark.ts", import.meta.url);

const BRAND = "#D83036";
const BRAND_ON_DARK = "#EE4248";

/** The mark in one colour, `share` of the picture wide, its drawn part in the very middle. */
const picture = ({
  color,
  share,
  ground = "",
  strokeWidth = mark.MARK_STROKE_WIDTH,
  dot = mark.MARK_DOT_RADIUS,
}) => {
  const half = strokeWidth / 2;
  const left = mark.MARK_GRIN_POINTS[6][0] - half;
  const right = mark.MARK_GRIN_POINTS[0][0] + half;
  const top = mark.MARK_LEFT_EYE[1] - dot;
  const bottom = mark.MARK_GRIN_POINTS[3][1] + half;
  const size = (right - left) / share;
  const x = (left + right - size) / 2;
  const y = (top + bottom - size) / 2;
  const eyes = [mark.MARK_LEFT_EYE, mark.MARK_RIGHT_EYE];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="100%" height="100%" viewBox="${x} ${y} ${size} ${size}">
    ${ground && `<g transform="translate(${x} ${y}) scale(${size / 100})">${ground}</g>`}
    ${eyes.map(([cx, cy]) => `<circle cx="${cx}" cy="${cy}" r="${dot}" fill="${color}"/>`).join("")}
    <path d="${mark.markPath(mark.MARK_GRIN_POINTS)}" fill="none" stroke="${color}" stroke-width="${strokeWidth}" stroke-linecap="round"/>
  </svg>`;
};

const PICTURES = [
  {
    file: "icon",
    size: 1024,
    color: "#fff",
    share: 0.56,
    ground: `<rect width="100" height="100" fill="${BRAND}"/>`,
  },
  // Launchers cut the adaptive icon down to a circle of two thirds: the mark stays well inside it.
  { file: "adaptive-foreground", size: 1024, color: "#fff", share: 0.4 },
  { file: "adaptive-monochrome", size: 1024, color: "#fff", share: 0.4 },
  // Android shows only its shape.
  { file: "notification", size: 96, color: "#fff", share: 0.8 },
  {
    file: "favicon",
    size: 48,
    color: "#fff",
    share: 0.68,
    ground: `<rect width="100" height="100" rx="24" fill="${BRAND}"/>`,
    strokeWidth: 14,
    dot: 7.5,
  },
  { file: "splash", size: 640, color: BRAND, share: 0.6 },
  { file: "splash-dark", size: 640, color: BRAND_ON_DARK, share: 0.6 },
];

await withRenderer(async (shoot) => {
  for (const { file, size, ...look } of PICTURES) {
    writeAsset(`assets/app/${file}.png`, await shoot(picture(look), { width: size, height: size }));
  }
});
