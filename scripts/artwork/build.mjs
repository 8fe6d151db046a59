// Generates all pictures from their sources: `node scripts/artwork/build.mjs`. Equipment needs a chromium; `--text`
// leaves it out.
import { writeDrawings, writeEquipment } from "./drawings.mjs";
import { writeFigure } from "./figure.mjs";

await writeFigure();
await writeDrawings();
if (!process.argv.includes("--text")) await writeEquipment();
