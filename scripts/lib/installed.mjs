import { readFileSync } from "node:fs";
import { join } from "node:path";

function packagesIn(file) {
  const { "": _project, ...packages } = JSON.parse(readFileSync(file, "utf8")).packages;
  return packages;
}

/** Of an optional package: whether it is made for this system. Its `libc` is left to npm. */
const isForHere = ({ os, cpu, libc }) =>
  os?.includes(process.platform) && cpu?.includes(process.arch) && !libc;

/** Whether npm has installed the lock file of this project: at the very end of an install it leaves a list of what is there. */
export function isInstalled(project) {
  try {
    const wanted = packagesIn(join(project, "package-lock.json"));
    const there = packagesIn(join(project, "node_modules/.package-lock.json"));
    const isThere = ([path, one]) => {
      const found = there[path];
      // What is for other systems is left out, which some versions of npm say by this word.
      if (!found || found.ideallyInert) return one.optional && !isForHere(one);
      return found.version === one.version && found.integrity === one.integrity;
    };
    // What an older lock file has left would still be found by its neighbours.
    return Object.entries(wanted).every(isThere) && Object.keys(there).every((path) => path in wanted);
  } catch {
    // There is no list yet, or only a part of one.
    return false;
  }
}
