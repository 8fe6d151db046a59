// Before all tests: their temporary files go into one folder, which is removed when Jest ends. A listener for the end of
// the process in a test never runs, since tests get a copy of `process`.
import { scratchFolder } from "../scripts/lib/run.mjs";

process.env.TMPDIR = scratchFolder("tests");
// Otherwise these signals end Jest without the "exit" event that removes the folder.
for (const signal of ["SIGINT", "SIGTERM"]) process.once(signal, () => process.exit(1));

/** Jest needs a function, and calls it for each run of `--watch`. */
export default () => undefined;
