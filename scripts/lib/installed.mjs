import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { join } from "node:path";

function packagesIn(file) {
  const { "": _project, ...packages } = JSON.parse(readFileSync(file, "utf8")).packages;
  return packages;
}

/** Whether an optional package is made for this system. Those with a `libc` are left to npm. */
const isForHere = ({ os, cpu, libc }) =>
  os?.includes(process.platform) && cpu?.includes(process.arch) && !libc;

/** Whether npm has installed the project's lock file. It writes the list of packages at the very end. */
export function isInstalled(project) {
  try {
    const wanted = packagesIn(join(project, "package-lock.json"));
    const there = packagesIn(join(project, "node_modules/.package-lock.json"));
    const isThere = ([path, one]) => {
      const found = there[path];
      // npm leaves out packages for other systems; some versions list them as `ideallyInert`.
      if (!found || found.ideallyInert) return one.optional && !isForHere(one);
      return found.version === one.version && found.integrity === one.integrity;
    };
    // Packages left over from an older lock file could still be imported by others.
    return Object.entries(wanted).every(isThere) && Object.keys(there).every((path) => path in wanted);
  } catch {
    // The list is missing or incomplete.
    return false;
  }
}

/** Whether this version of Node can load the native packages. Only `better-sqlite3` depends on the version. */
export function isBuilt(project) {
  try {
    const Database = createRequire(join(project, "package.json"))("better-sqlite3");
    new Database(":memory:").close();
    return true;
  } catch {
    return false;
  }
}
