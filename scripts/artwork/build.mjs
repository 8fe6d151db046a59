// Writes the vector artwork anew: `node scripts/artwork/build.mjs`.
import { writeFigure } from "./figure.mjs";

await writeFigure();
