// Every picture of the app on one page, at 24 and 200 points, on light and on dark:
// `node scripts/artwork/sheet.mjs` writes it to the system's temporary folder, as a page and as a PNG.
import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { allDrawings } from "./drawings.mjs";
import { fromRoot } from "./lib.mjs";
import { withRenderer } from "./render.mjs";

const COLUMNS = 10;
const CELL = 216;
const CELL_HEIGHT = 252;

const equipment = readdirSync(fromRoot("assets/images/exercise-filter")).map((file) => {
  const data = readFileSync(fromRoot(`assets/images/exercise-filter/${file}`)).toString("base64");
  return `<img src="data:image/png;base64,${data}">`;
});
const pictures = [...Object.values(allDrawings()), ...equipment];

const at = (picture, size) => picture.replace(/^<(svg|img) /, `<$1 width="${size}" height="${size}" `);

const half = (ground) =>
  `<div style="background:${ground};display:flex;flex-wrap:wrap;padding:8px">${pictures
    .map(
      (picture) =>
        `<div style="width:${CELL}px;height:${CELL_HEIGHT}px">${at(picture, 200)}${at(picture, 24)}</div>`,
    )
    .join("")}</div>`;

const page = half("#ffffff") + half("#111111");
const path = join(tmpdir(), "korvane-artwork");
const rows = Math.ceil(pictures.length / COLUMNS);
const size = { width: COLUMNS * CELL + 16, height: 2 * (rows * CELL_HEIGHT + 16) };
writeFileSync(`${path}.html`, `<meta charset="utf-8"><style>body{margin:0}svg{display:block}</style>${page}`);
writeFileSync(`${path}.png`, await withRenderer((shoot) => shoot(page, size)));
console.log(`${path}.html\n${path}.png`);
