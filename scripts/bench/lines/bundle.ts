import { readdirSync, statSync } from "node:fs";
import { join } from "node:path";
import type { Line } from "../line";

const scriptsIn = (folder: string): number =>
  readdirSync(folder, { withFileTypes: true }).reduce((sum, entry) => {
    const path = join(folder, entry.name);
    if (entry.isDirectory()) return sum + scriptsIn(path);
    return sum + (entry.name.endsWith(".js") ? statSync(path).size / 1000 : 0);
  }, 0);

export const bundle: Line = {
  name: "size of the browser bundle",
  unit: "kB",
  times: 1,
  measure: async ({ builds }) => ({ app: scriptsIn(builds.plain), empty: scriptsIn(builds.empty) }),
};
