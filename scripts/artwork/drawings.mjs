// All built-in pictures under the names by which the app and stored plans know them.
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { CHARACTERS } from "./characters.mjs";
import { fromRoot, writeAsset, writeModule } from "./lib.mjs";
import { MUSCLE_PICTURES } from "./muscle-pictures.mjs";
import { withRenderer } from "./render.mjs";

const HAND_DRAWN = fromRoot("assets/drawings");
const EQUIPMENT = fromRoot("assets/equipment");
const EQUIPMENT_SIZE = 256;

const tight = (svg) => svg.replace(/\s+/g, " ").replace(/> </g, "><").trim();

const handDrawn = () =>
  readdirSync(HAND_DRAWN, { recursive: true })
    .filter((file) => file.endsWith(".svg"))
    .map((file) => [`/${file}`, readFileSync(join(HAND_DRAWN, file), "utf8")]);

export const allDrawings = () =>
  Object.fromEntries(
    [...handDrawn(), ...Object.entries(MUSCLE_PICTURES), ...Object.entries(CHARACTERS)]
      .map(([key, svg]) => [key, tight(svg)])
      .sort(([a], [b]) => (a < b ? -1 : 1)),
  );

export const writeDrawings = () =>
  writeModule(
    "src/ui/artwork/svg-sources.ts",
    `// Written by scripts/artwork/build.mjs.

/**
 * A drawing is the text of one SVG document with a view box. It is flat: shapes with \`fill\` and \`stroke\`
 * attributes, a few groups with a \`transform\`, and neither styles nor ids, because in the browser all drawings
 * share one document. Parse it once, with \`parse\` of react-native-svg, and keep the result.
 */
export type Drawing = \`<svg viewBox=\${string}</svg>\`;

export const SVG_SOURCES: Readonly<Record<string, Drawing>> = ${JSON.stringify(allDrawings())};
`,
  );

const equipment = () => readdirSync(EQUIPMENT).map((file) => file.replace(".svg", ""));

export const writeEquipment = async () => {
  await withRenderer(async (shoot) => {
    for (const name of equipment()) {
      const svg = readFileSync(join(EQUIPMENT, `${name}.svg`), "utf8");
      const size = { width: EQUIPMENT_SIZE, height: EQUIPMENT_SIZE };
      writeAsset(`assets/images/exercise-filter/${name}.png`, await shoot(svg, size));
    }
  });
  const imports = equipment().map(
    (name) => `import ${name} from "@assets/images/exercise-filter/${name}.png";`,
  );
  await writeModule(
    "src/ui/artwork/local-image-assets.ts",
    `// Written by scripts/artwork/build.mjs.
${imports.join("\n")}

/** Pictures of equipment, packaged with the app, by the names under which plans store them. */
export const LOCAL_IMAGE_ASSETS: Readonly<Record<string, number>> = {
${equipment()
  .map((name) => `"/exercises/filter/${name}.png": ${name},`)
  .join("\n")}
};
`,
  );
};
